/*
 * Keeps the requests in force in one shared table of slots and hands the engine their product. An
 * instance owns at most one slot, named by its ID, from Apply until Resume or its destruction.
 * Both steps end in Derive, so the engine's scale follows the table at once.
 */
#include "core/time_scale.h"

#include "core/waiting.h"
#include "engine/input.h"
#include "engine/time.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

// The requests in force, multiplied in the order of their slots. An empty slot is taken again.
// Never freed: a request may be held until the very end of the program.
static auto &slots = *new std::vector<std::optional<float>>;

static void Derive()
{
	// Multiplied anew from 1 instead of divided out, so that a request of 0 can be lifted: 0.5 and
	// 0 give 0, and then 0.5 again.
	float scale = 1;
	for(const std::optional<float> &slot : slots)
		if(slot)
			scale *= *slot;
	engine::Time::SetScale(scale);
}

using Instance = Global_Time::TimeScaleInstance;

Instance::TimeScaleInstance(float scale, bool applyNow) : _scale(scale)
{
	if(applyNow)
		Apply();
}

// The source gives up its ID, so its destructor leaves the slot alone.
Instance::TimeScaleInstance(TimeScaleInstance &&other) noexcept
    : _scale(other._scale), _scalerID(std::exchange(other._scalerID, -1))
{
}

Instance &Instance::operator=(TimeScaleInstance &&other) noexcept
{
	std::swap(_scale, other._scale);
	std::swap(_scalerID, other._scalerID);
	other.Resume();
	return *this;
}

void Instance::Apply()
{
	if(IsApplied())
		return;
	const auto empty = std::find(slots.begin(), slots.end(), std::nullopt);
	_scalerID = static_cast<int>(empty - slots.begin());
	if(empty == slots.end())
		slots.push_back(_scale);
	else
		*empty = _scale;
	Derive();
}

void Instance::Resume()
{
	if(!IsApplied())
		return;
	// Emptied, not erased: the IDs of the other requests are indices into the table.
	slots[std::exchange(_scalerID, -1)] = std::nullopt;
	Derive();
}

void Global_Time::SetTimeScale(float timeScale, float duration_UnscaledTime)
{
	// Shared, because std::function needs a callable that can be copied and an instance can only
	// be moved.
	const auto request = std::make_shared<TimeScaleInstance>(timeScale, true);
	Global_AsyncDelegate::InvokeDelay_Unscaled([request] { request->Resume(); }, duration_UnscaledTime);
}

float Global_Time::TimeScale() { return engine::Time::Scale(); }

static engine::Routine FollowKeys()
{
	using engine::Key;
	namespace Input = engine::Input;
	float scale = 1;
	Instance request;
	// The await also runs on continue, so a frame passes in each round.
	for(;; co_await engine::NextFrame()) {
		if(!Input::IsHeld(Key::LeftShift))
			continue;
		const float before = scale;
		if(Input::WentDown(Key::Up))
			scale += 0.2f;
		if(Input::WentDown(Key::Down))
			scale = std::max(scale - 0.2f, 0.f);
		if(Input::WentDown(Key::Left) || Input::WentDown(Key::Right))
			scale = 1;
		if(scale != before)
			request = Global_Time::SetTimeScale(scale);
	}
}

void Global_Time::EnableDebugMode()
{
	static engine::RoutineHandle following;
	if(!following || !following->IsRunning())
		following = Global_AsyncDelegate::StartRoutineDelegate(FollowKeys());
}
