// What an animator can play: motions, and tables of states made from them. Both lie in assets/animations/*.yaml.
//
//     motions:
//       Lunge:                                    # draws back, strikes, comes home
//         strike: [0.35, 0.5]                     # wound up, and the moment of the hit: parts of the whole
//         turn:  {0.35: 10, 0.5: [-14, InQuad]}   # at which part of it, how far, and the ease that leads there
//         scale: {0.35: [0.95, 1.05], 0.5: [1.1, 0.92, InQuad]}
//         parts: {Foot: {move: {0.5: [0.4, 0]}}}  # of things below the animator, by their path; "" is itself
//
//     animations:
//       Figure:                                          # for every figure
//         StunIdle: {motion: Reel, seconds: 1.2, is: rest, when: isStun}      # [time, 2]: while that number is 2
//         Idle:     {motion: Breathe, seconds: 2.4, is: rest}                 # the first that holds
//         Ouch:     {motion: Recoil, seconds: 0.4, is: reaction, next: ""}
//         Back:     {motion: Return, seconds: 0.3, next: ""}
//         "*":      {motion: Lunge, seconds: 0.6, next: Back}                 # all others, "*Shot" and "G*" are some
//       Figure/Warrior:                                  # for her, what is said here comes first
//         Across:   {motion: Sweep, events: [CallCustomEvent 0, Shake @0.6, PlaySound 3 @each]}
//
// The data of an action come as fast as its motion can strike again, unless the state has a "beat" in seconds.
// An event may have a value, and a time: a part of the whole, or with each datum, "@each-0.1" so many seconds before
// it. Otherwise it comes with the hit. A state of rest has only those that its own name gives it. Where nothing is
// said, a motion begins and ends with the figure as it stands.
#pragma once

#include "engine/tween.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class FieldValue;

template <class Value> struct MotionKey {
	float at;
	Value value;
	Ease ease; // of the way that leads here
};
template <class Value> using MotionTrack = std::vector<MotionKey<Value>>;

struct MotionPart {
	static constexpr const char *main = "*"; // the path of what the animator mainly moves
	std::string path;
	MotionTrack<Vec2> move, scale;
	MotionTrack<float> turn;
	MotionTrack<Color> tint;
	MotionTrack<std::string> picture;
};

struct Motion {
	std::vector<MotionPart> parts;
	Vec2 strike{0.5f, 0.5f};
};

struct AnimationEvent {
	std::string name;
	float value = 0;
	float at = -1;     // part of the whole; when nothing is said, the moment of the hit
	bool each = false; // with each datum, just before it lands
	float ahead = 0;   // seconds before that
};

struct AnimationState {
	enum Kind : unsigned char {
		Action,   // played once, from a trigger to its end
		Reaction, // like an action, but only heeded while the figure rests
		Rest,     // again and again, while there is nothing else to do
	};
	std::string name;
	const Motion *motion = nullptr;
	float seconds = 0.5f;
	float beat = 0; // between the data; 0 fits them to the motion
	Kind kind = Action;
	std::string next;      // what follows within the same action
	std::string parameter; // a state of rest may be for one value of a parameter only
	int value = 1;
	std::vector<AnimationEvent> events;
};

class AnimationTable {
public:
	// The state of that name; null where no row fits, or none without a star if it must be named.
	const AnimationState *Find(std::string_view name, bool named = false) const;
	// All states of rest, in the order in which they are looked at.
	const std::vector<const AnimationState *> &Rests() const { return rests; }

private:
	friend struct AnimationTables;
	struct Row;
	std::vector<std::shared_ptr<const Row>> rows; // its own, then those of its family
	std::vector<const AnimationState *> rests;
	mutable std::map<std::string, std::unique_ptr<AnimationState>, std::less<>> states;
};

// "Figure/Warrior", else "Figure"; null where there is neither.
const AnimationTable *FindAnimationTable(std::string_view path);
void ReadField(const FieldValue &from, const AnimationTable *&to);

// The tables of another folder, in place of those that were there. Without this call those of the game are read when
// the first animator asks. What can't be read is a DataError.
void LoadAnimations(const std::string &folder);

}
