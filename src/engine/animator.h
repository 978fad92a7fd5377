// Moves an object and what lies below it: rests, reacts, acts. What it can play stands in a table, see animation.h.
//
//     animator.SetTrigger("Attack", {.data = 3, .onDatum = [ticket] { ticket->Release(); }, .onEnd = ...});
//
// An action strikes once for each datum, however many there are, and ends. Whatever happens to the animation, its cue
// hears of every datum and of the end exactly once.
#pragma once

#include "engine/object.h"
#include "engine/ui/listeners.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class AnimationTable;
struct AnimationEvent;
struct AnimationState;

struct Cue {
	int data = 0;
	std::function<void()> onDatum{}, onEnd{};
};

class Animator : public Component {
public:
	Animator();
	~Animator() override;

	void SetAnimations(const AnimationTable *value);

	// --- parameters
	// Begins the action or reaction of that name. An action that is under way brings its data home first; a reaction is
	// dropped while the figure acts. Where there is no such state, the cue is over at once.
	void SetTrigger(std::string_view name, Cue cue = {});
	void ResetTrigger(std::string_view name);
	// These choose the state of rest. A bool that turns on also begins the action of its name, if there is one.
	void SetBool(std::string_view name, bool on, Cue cue = {});
	void SetInt(std::string_view name, int value);
	bool GetBool(std::string_view name) const { return GetInt(name) != 0; }
	int GetInt(std::string_view name) const;

	// --- states, by name or by path: the "Back" of an attack is "Attack/Back"
	void Play(std::string_view path, float normalizedTime = 0, Cue cue = {}); // at once, whatever it does now
	std::string CurrentState() const;                                         // its path
	float NormalizedTime() const;                                             // 0 to 1

	// --- what happens on the way
	Listeners<const std::string & /*name*/, const std::string & /*path*/> onEnter;
	Listeners<const std::string & /*name*/> onLeave; // an action, after the last of its states
	Listeners<const std::string & /*name*/, float /*value*/> onEvent;

	float speed = 1; // 0 freezes it

	void Describe(Fields &fields) override;
	void OnEnable() override;
	void OnDisable() override;
	void Update() override;

private:
	class Take;
	struct Part;
	struct Trigger {
		const AnimationState *state;
		Ref<Take> take;
	};
	struct Moment {
		float at;
		const AnimationEvent *event; // null for a datum
	};

	void Begin(const AnimationState &first, Ref<Take> newTake);
	void Enter(const AnimationState &next);
	void EndAction();
	void HeedTriggers();
	const AnimationState *RestNow() const; // the state of rest that holds, whatever it does now
	void Rest();
	void Advance(float seconds);
	void ShowPose();
	Part &PartAt(const std::string &path);

	const AnimationTable *table = nullptr;
	Weak<Object> moved; // the thing that most motions move

	const AnimationState *state = nullptr, *action = nullptr; // the action is null at rest
	Ref<Take> take;
	bool restsByName = false; // in a state of rest that was asked for, until something else is
	float time = 0, length = 0, blend = 0;
	float interval = 0; // between the data
	std::vector<Moment> moments;
	std::size_t nextMoment = 0;
	unsigned entered = 0; // how many states so far

	std::vector<std::pair<std::string, int>> parameters;
	std::vector<Trigger> triggers;
	std::vector<Part> parts;
};

}
