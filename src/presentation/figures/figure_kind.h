// What a family of figures does for each action. Most of it are rows:
//
//     const AddedFigure drokan({
//         .name = "Drokan",
//         .who = {CharacterID::Drokan_Servant, CharacterID::Drokan_Blacksmith, CharacterID::Drokan_Master},
//         .acts = {{{Drokan_공격}, "Attack"},
//                  {{G_파동권}, "GPadong", {OneShot("Padong", Front + Vec2{0.2f, 1})}}},
//         .moves = {{"Attack", Front, 0.15f}},
//         .events = {{0, {OneShot("FireProtect", Victims + Up(0.7f))}}},
//     });
//
// Its animations are called like its triggers and stand in assets/animations, under "Figure/" and the name of the kind;
// what it looks like is a row of assets/looks/figures.csv. An action without a row gets a plain, lively animation.
#pragma once

#include "core/ids/active_entity_type.h"
#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "presentation/showing.h"

#include <string>
#include <string_view>
#include <vector>

class Graphic_Character;
namespace engine {
class Object;
}

struct FigureKind {
	struct Act {
		std::vector<ActiveEntityType> types;
		const char *trigger = "";                 // its animation, at whose hits the data land
		Steps atEvent = {};                       // shown when its animation calls the event -1
		const char *turnsOn = "", *turnsOff = ""; // parameters of its animations
		bool appears = false;                     // a hidden figure comes out
		Steps steps = {};                         // here the data land; the animation is a mere gesture then
		void (*rule)(Graphic_Character &, Ref<Showing>) = nullptr; // shows it all by itself

		bool IsUnseen() const { return !*trigger && !*turnsOn && !*turnsOff && !appears && steps.empty() && !rule; }
	};
	// As an animation comes to a state, the whole figure moves.
	enum Manner {
		Vanishes = 1,    // and comes into view there
		LeavesImage = 2, // which fades where it stood
		Dives = 4,       // all the way, ever faster
	};
	struct Move {
		const char *state;
		At to;
		float seconds = 0.3f, delay = 0;
		int manner = 0;
	};
	struct Event {
		int number; // CallCustomEvent
		Steps steps = {};
		void (*rule)(Graphic_Character &, const ActiveEntity &) = nullptr;
	};
	// Goes on for as long as the effect does.
	struct Aura {
		std::vector<EffectID> effects;
		const char *stream;
		engine::Vec2 offset = {};
		bool overHead = false;
		int from = 1, until = from; // so many stacks begin it, and fewer than these end it
		bool announcesBlow = false; // for as long it stands with its weapon up
		bool onWeapon = false;      // goes where the weapon goes
	};

	// A parameter of its animations that is on for as long as an effect lasts.
	struct Bearing {
		EffectID effect;
		const char *parameter;
	};

	const char *name = ""; // of its animations
	std::vector<CharacterID> who = {};
	std::string_view look = {};           // whoever wears it, it has its own way
	const FigureKind *like = nullptr;     // its rows come after those of this one
	std::vector<std::string> sounds = {}; // banks that its animations call: "ASH_" and its name, unless others are told
	std::vector<Act> acts = {};
	std::vector<Move> moves = {};
	std::vector<Event> events = {};
	std::vector<Aura> auras = {};
	std::vector<Bearing> bearings = {};
	float reach = 1.6f;                                     // how far before the target it strikes from
	bool runsAway = false;                                  // before it is gone
	bool isSeenOff = false;                                 // nobody goes on until it is
	const char *arrival = "None";                           // the effect with which it comes into view
	Graphic_Character &(*make)(engine::Object &) = nullptr; // for the few that remember something
	void (*dress)(Graphic_Character &) = nullptr;           // for those who don't look the same in every run
	// Shows how it takes a hit in place of the usual reactions; false leaves it to them.
	bool (*takesHit)(Graphic_Character &, const ActiveEntity &, const DataEntity &) = nullptr;
	void (*whenEffect)(Graphic_Character &, EffectID, int before, int after) = nullptr;
	// A moment of a story that concerns it; without this the animation of that name.
	void (*onCue)(Graphic_Character &, std::string_view cue) = nullptr;
	const char *staysWhile = ""; // while this parameter is on, its end is told by a story

	// With all that it has from others.
	const Act *FindAct(ActiveEntityType type) const;
	const Event *FindEvent(int number) const;
	std::vector<const Move *> FindMoves(std::string_view state) const;

	// Those that nobody lists are placeholders.
	static const FigureKind &Of(CharacterID id, std::string_view look = {});
	static std::vector<const FigureKind *> All();

private:
	const FigureKind *Next() const; // where to look further
};

// It glows, its weapon raised: what its great blow takes is gathered, and it strikes next turn.
inline FigureKind::Aura StrikesWith(EffectID stacks, int amount)
{
	return {.effects = {stacks}, .stream = "GreatBlow", .from = amount, .announcesBlow = true};
}

// One that the game has, for as long as the program runs.
struct AddedFigure final : FigureKind {
	explicit AddedFigure(FigureKind kind);
	AddedFigure(const AddedFigure &) = delete; // it is known by its place
};
