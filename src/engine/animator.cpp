/*
 * Plays the states of an animation table on an object and the parts below it. Update looks at the
 * waiting triggers, then at the state of rest, moves time on and shows the pose. Enter lays out a
 * state's events and data as moments in order of time, Advance walks through them, and ShowPose
 * samples the motion and hands the change to the objects. A cue travels in a counted Take, which
 * pays what is still owed when it is finished or let go. Listeners and cues may call back into the
 * animator, which shapes the order of many steps.
 */
#include "engine/animator.h"

#include "engine/animation.h"
#include "engine/chance.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/time.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

const ComponentType<Animator> type{"Animator"};

// From one state to the next a figure glides for a moment.
constexpr float blendSeconds = 0.08f;

struct Pose {
	Vec2 move, scale{1, 1};
	float turn = 0;
	Color tint;
	const std::string *picture = nullptr; // in place of its own
};

Pose Between(const Pose &a, const Pose &b, float t)
{
	return {Lerp(a.move, b.move, t), Lerp(a.scale, b.scale, t), Lerp(a.turn, b.turn, t), Lerp(a.tint, b.tint, t),
	        b.picture};
}

Pose Together(const Pose &a, const Pose &b)
{
	return {a.move + b.move, a.scale * b.scale, a.turn + b.turn, a.tint * b.tint, b.picture ? b.picture : a.picture};
}

template <class Value> Value Sample(const MotionTrack<Value> &track, float at)
{
	// The track needs at least two keys, since the first and the last are left out of the search.
	// With keys at 0, 0.35, 0.5 and 1, a time of 0.4 finds 0.5 and is a third of the way there
	// from 0.35.
	auto next = std::find_if(track.begin() + 1, track.end() - 1, [at](const auto &key) { return key.at > at; });
	const auto &from = *(next - 1);
	const float way = next->at > from.at ? std::clamp((at - from.at) / (next->at - from.at), 0.f, 1.f) : 1;
	return Lerp(from.value, next->value, Eased(next->ease, way));
}

Pose PoseAt(const MotionPart &part, float at)
{
	Pose pose;
	if(!part.move.empty())
		pose.move = Sample(part.move, at);
	if(!part.scale.empty()) {
		// From nothing there is no way back.
		const auto atLeast = [](float scale) { return std::copysign(std::max(std::abs(scale), 0.001f), scale); };
		// Part::Show divides by the scale shown before, so zero must not get there. The sign is
		// kept: -0.0005 becomes -0.001.
		const Vec2 scale = Sample(part.scale, at);
		pose.scale = {atLeast(scale.x), atLeast(scale.y)};
	}
	if(!part.turn.empty())
		pose.turn = Sample(part.turn, at);
	if(!part.tint.empty())
		pose.tint = Sample(part.tint, at);
	for(const auto &key : part.picture)
		if(key.at <= at && (key.at < 1 || at >= 1))
			pose.picture = key.value.empty() ? nullptr : &key.value;
	return pose;
}

}

// An action on its way, for whoever waits for it.
class Animator::Take : public Shared<Take> {
public:
	explicit Take(Cue cue) : cue(std::move(cue)) {}
	// A take that nobody holds any longer pays its cue here, so a dropped trigger needs no code of
	// its own.
	~Take() override { Finish(); }

	int Data() const { return cue.data; }
	bool IsHome() const { return given >= cue.data; }
	void GiveDatum()
	{
		++given;
		if(cue.onDatum)
			Guarded(cue.onDatum);
	}
	void Finish()
	{
		// With 3 data and 1 given, two more come now, then the end. onEnd is emptied first, so a
		// later call from the destructor finds nothing to do.
		while(!IsHome())
			GiveDatum();
		if(const auto end = std::exchange(cue.onEnd, {}))
			Guarded(end);
	}

private:
	Cue cue;
	int given = 0;
};

// Something that motions move. It is changed by what changes in its pose, so that others may move it as well.
struct Animator::Part {
	std::string path;
	Weak<Object> object; // null where a figure has no such part
	Pose shown, from, to;
	Weak<Tint> tint;
	std::string ownPicture;

	void Show(const Pose &pose)
	{
		if(!object)
			return;
		if(pose.move != shown.move)
			object->SetLocalPosition(object->LocalPosition() + pose.move - shown.move);
		// Just the difference is added: from a turn of 10 to one of 4 the object turns by -6,
		// whatever else has turned it.
		if(pose.turn != shown.turn)
			object->SetRotation(object->Rotation() + pose.turn - shown.turn);
		if(pose.scale != shown.scale)
			object->SetScale(object->Scale() * Vec2{pose.scale.x / shown.scale.x, pose.scale.y / shown.scale.y});
		if(pose.tint != shown.tint) {
			if(!tint)
				tint = &object->Add<Tint>();
			tint->color = pose.tint;
		}
		if(pose.picture != shown.picture)
			if(Sprite *sprite = object->Get<Sprite>()) {
				// Read only on leaving the own picture; between two pictures of a motion it would
				// store the wrong one.
				if(!shown.picture)
					ownPicture = sprite->PicturePath();
				sprite->SetPicture(pose.picture ? *pose.picture : ownPicture);
			}
		shown = pose;
	}
};

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::Describe(Fields &fields)
{
	fields("animations", table);
	fields.Optional("moves", moved);
	std::vector<std::string> on;
	fields("on", on);
	for(const std::string &name : on)
		SetInt(name, 1);
}

void Animator::SetAnimations(const AnimationTable *value)
{
	table = value;
	state = nullptr;
}

void Animator::OnEnable()
{
	Rest();
	time = RandomBetween(0.f, length); // a row of figures doesn't breathe as one
}

// Nothing more will come of what was under way.
void Animator::OnDisable()
{
	// Taken out first but let go after EndAction: the action under way ends first, and the waiting
	// cues find the list already empty.
	const std::vector<Trigger> dropped = std::exchange(triggers, {});
	EndAction();
}

// --- parameters

void Animator::SetTrigger(std::string_view name, Cue cue)
{
	const Ref<Take> wanted = new Take(std::move(cue)); // over as soon as nobody plays it
	if(const AnimationState *found = table && IsActive() ? table->Find(name) : nullptr)
		triggers.push_back({found, wanted});
}

void Animator::ResetTrigger(std::string_view name)
{
	std::vector<Trigger> kept, dropped;
	for(const Trigger &trigger : triggers)
		(trigger.state->name == name ? dropped : kept).push_back(trigger);
	triggers.swap(kept);
}

void Animator::SetBool(std::string_view name, bool on, Cue cue)
{
	const Ref<Take> wanted = new Take(std::move(cue));
	const bool turnsOn = on && !GetBool(name);
	SetInt(name, on);
	const AnimationState *found = turnsOn && table && IsActive() ? table->Find(name, true) : nullptr;
	if(found && found->kind == AnimationState::Action)
		triggers.push_back({found, wanted});
}

void Animator::SetInt(std::string_view name, int value)
{
	// An unchanged value doesn't disturb a rest that was begun by name.
	if(GetInt(name) == value)
		return;
	restsByName = false;
	for(auto &[known, now] : parameters)
		if(known == name) {
			now = value;
			return;
		}
	parameters.emplace_back(name, value);
}

int Animator::GetInt(std::string_view name) const
{
	for(const auto &[known, value] : parameters)
		if(known == name)
			return value;
	return 0;
}

// --- states

void Animator::Play(std::string_view path, float normalizedTime, Cue cue)
{
	const Ref<Take> wanted = new Take(std::move(cue));
	const std::size_t slash = path.find('/');
	const AnimationState *first = table && IsActive() ? table->Find(path.substr(0, slash)) : nullptr;
	if(!first)
		return;
	// For "Attack/Back" Attack becomes the action and holds the take; Enter then goes on to Back,
	// which lays out no data, so they come when the action ends.
	Begin(*first, wanted);
	if(slash != path.npos)
		if(const AnimationState *later = table->Find(path.substr(slash + 1)))
			Enter(*later);
	if(normalizedTime > 0) {
		time = std::min(normalizedTime, 1.f) * length;
		// Events before the starting point are skipped, but it stops at the first datum, which
		// must not be lost.
		while(nextMoment < moments.size() && moments[nextMoment].at < time && moments[nextMoment].event)
			++nextMoment;
	}
	blend = blendSeconds;
	ShowPose();
}

std::string Animator::CurrentState() const
{
	if(!state)
		return "";
	return action && action != state ? action->name + "/" + state->name : state->name;
}

// For each datum after the first the strike swings back and comes again.
float Animator::NormalizedTime() const
{
	if(!state)
		return 0;
	// With a strike of 0.35 and 0.5, 0.6 seconds, 3 data and an interval of 0.18, the hit is at
	// 0.3 and again is 0.36, so the swinging lasts from 0.3 to 0.66.
	const float hit = state->motion->strike.y * state->seconds, again = length - state->seconds;
	if(time <= hit)
		return time / state->seconds;
	if(time >= hit + again)
		return std::min((time - again) / state->seconds, 1.f);
	const float round = (time - hit) / interval;
	// Goes from 0 to 1 and back within a beat: in that example it is 1 at 0.39, wound up, and 0 at
	// 0.48, the second hit.
	const float back = 1 - std::abs(1 - 2 * (round - std::floor(round)));
	return Lerp(state->motion->strike.y, state->motion->strike.x, back);
}

void Animator::Enter(const AnimationState &next)
{
	state = &next;
	++entered;
	time = 0;
	blend = 0;
	for(Part &part : parts)
		part.from = part.shown;

	// Data belong to the action's own state; those that follow it get none.
	const int data = take && &next == action ? take->Data() : 0;
	const float again = static_cast<float>(std::max(data - 1, 0));
	// There and back at the motion's own speed: 2 * 0.15 * 0.6 gives 0.18.
	interval = std::clamp(2 * (next.motion->strike.y - next.motion->strike.x) * next.seconds, 0.15f, 0.3f);
	interval = std::min(interval, 2 / std::max(again, 1.f)); // many come fast
	if(next.beat > 0)
		interval = next.beat;
	length = next.seconds + again * interval;

	moments.clear();
	nextMoment = 0;
	for(const AnimationEvent &event : next.events)
		if(!event.each) {
			// What lies after the hit waits for the repeats: 0.8 of 0.6 seconds, with 3 data 0.18
			// apart, comes at 0.48 + 0.36 = 0.84.
			const float part = event.at < 0 ? next.motion->strike.y : event.at;
			moments.push_back({part * next.seconds + (part > next.motion->strike.y ? again * interval : 0), &event});
		}
	for(int i = 0; i < data; ++i) {
		const float at = next.motion->strike.y * next.seconds + static_cast<float>(i) * interval;
		for(const AnimationEvent &event : next.events)
			if(event.each)
				moments.push_back({std::max(at - event.ahead, 0.f), &event});
		moments.push_back({at, nullptr});
	}
	// Must be stable: an event for each datum was put in just before it and has to stay there when
	// the times are equal.
	std::stable_sort(moments.begin(), moments.end(), [](const Moment &a, const Moment &b) { return a.at < b.at; });
	onEnter(next.name, CurrentState());
}

void Animator::Begin(const AnimationState &first, Ref<Take> newTake)
{
	EndAction();
	restsByName = first.kind == AnimationState::Rest;
	if(!restsByName) {
		action = &first;
		take = std::move(newTake);
	}
	Enter(first);
}

void Animator::EndAction()
{
	// Both are emptied before anyone is called, so a callback can't end this action twice. The
	// state stays, and with it the pose, until the next Enter.
	const AnimationState *ended = std::exchange(action, nullptr);
	if(const Ref<Take> last = std::exchange(take, nullptr))
		last->Finish();
	if(ended)
		onLeave(ended->name);
}

void Animator::HeedTriggers()
{
	for(std::size_t i = 0; i < triggers.size();) {
		const Trigger trigger = triggers[i];
		const bool acts = action && action->kind == AnimationState::Action;
		// An action gives way once its data are home and it is past the hit or in a later state.
		// Without data it is home from the start, and the hit alone holds the next one back.
		const bool isFree =
		    !acts || (take->IsHome() && (state != action || NormalizedTime() >= state->motion->strike.y));
		const bool reacts = trigger.state->kind == AnimationState::Reaction;
		if(!reacts && !isFree) {
			++i;
			continue;
		}
		// The next trigger moves into place i, so i stays. A reaction during an action goes no
		// further, and its cue is over.
		triggers.erase(triggers.begin() + static_cast<std::ptrdiff_t>(i));
		if(!reacts || !acts)
			Begin(*trigger.state, trigger.take);
	}
}

const AnimationState *Animator::RestNow() const
{
	const auto holds = [this](const AnimationState *rest) {
		return rest->parameter.empty() || GetInt(rest->parameter) == rest->value;
	};
	const auto rest = std::ranges::find_if(table->Rests(), holds);
	return rest != table->Rests().end() ? *rest : nullptr;
}

void Animator::Rest()
{
	if(!table || restsByName)
		return;
	if(const AnimationState *rest = RestNow(); rest && rest != state)
		Enter(*rest);
}

void Animator::Update()
{
	HeedTriggers();
	if(!action)
		Rest();
	Advance(Time::Delta() * speed);
	ShowPose();
}

void Animator::Advance(float seconds)
{
	while(state) {
		const float end = time + seconds;
		const unsigned now = entered;
		while(nextMoment < moments.size() && moments[nextMoment].at <= end) {
			// Copied and counted before the call, since a listener may enter a state that clears
			// the moments.
			const Moment moment = moments[nextMoment++];
			time = moment.at;
			if(moment.event)
				onEvent(moment.event->name, moment.event->value);
			else if(const Ref<Take> present = take)
				present->GiveDatum();
			if(entered != now) // somebody went on to another state
				return;
		}
		time = std::min(end, length);
		if(end < length)
			return;
		// What is left goes to the next state: 0.59 plus 0.03 in a length of 0.6 carries 0.02
		// over.
		seconds = end - length;
		if(state->kind == AnimationState::Rest) {
			time = 0;
			nextMoment = 0;
		} else if(const AnimationState *next = state->next.empty() ? nullptr : table->Find(state->next)) {
			Enter(*next);
		} else if(action) {
			// Waiting triggers go before the rest, so the next action follows in the same frame.
			EndAction();
			HeedTriggers();
			if(!action)
				Rest();
		} else {
			return; // without a state of rest it stays as it is
		}
	}
}

Animator::Part &Animator::PartAt(const std::string &path)
{
	for(Part &part : parts)
		if(part.path == path)
			return part;
	// A new entry may move the others, so a Part & is good only until the next call.
	Part &part = parts.emplace_back();
	part.path = path;
	part.object = path != MotionPart::main ? GetObject().Find(path) : moved ? moved.Get() : &GetObject();
	return part;
}

void Animator::ShowPose()
{
	if(!state)
		return;
	// Parts that this motion doesn't name go back to where they stood.
	for(Part &part : parts)
		part.to = {};
	const float at = NormalizedTime();
	for(const MotionPart &motion : state->motion->parts)
		PartAt(motion.path).to = PoseAt(motion, at);
	// Whoever lies there is hit where they lie.
	if(const AnimationState *rest = state->kind == AnimationState::Reaction ? RestNow() : nullptr)
		for(const MotionPart &motion : rest->motion->parts) {
			Part &part = PartAt(motion.path);
			part.to = Together(PoseAt(motion, 0), part.to);
		}
	blend = std::min(blend + Time::Delta() * speed, blendSeconds);
	for(Part &part : parts)
		part.Show(blend < blendSeconds ? Between(part.from, part.to, blend / blendSeconds) : part.to);
}

}
