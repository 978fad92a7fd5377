// How an action is shown to the player, written as steps: effects at places, waits, and the moments at which its data
// land.
//
//     using namespace show;
//     {ActiveEntity::폭탄터짐, {OneShot("BombBoom", Target + Up(0.7f)), LandAll(), Shake(), Wait(0.5f)}}
#pragma once

#include "characters/active_entity.h"
#include "engine/geometry.h"
#include "engine/routine.h"

#include <functional>
#include <optional>
#include <vector>

// An action while it is shown. Whoever shows it lets its data land, one after the other, and ends it; what is left out
// is made up for as soon as nobody holds it any more.
class Showing : public Shared<Showing> {
public:
	Showing(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd);
	~Showing() override;

	void Land(int count = 1); // beyond the last datum there is nothing to land
	void LandAll() { Land(action->EventCount()); }
	void End();
	void WhenOver(std::function<void()> call) { whenOver = std::move(call); } // just before others hear of the end

	const Ref<ActiveEntity> action;

private:
	std::function<void()> onEvent, onEnd, whenOver;
	int landed = 0;
};

// A place, as an action sees it. Offsets count from there, x towards the side that the acting one faces.
struct At {
	enum Spot : unsigned char {
		OfSubject,
		OfTarget,        // the character aimed at, else the place
		OfTargetPlace,   // the place aimed at, whoever stands there now
		OfTargetsBlock,  // where the display of the one aimed at shows its block
		OfVictims,       // whom the datum whose turn it is hits, or everybody to whom it brings something
		OfOtherVictims,  // but the one who brings it
		OfFirstVictim,   // the first of them, or the place where nobody stands any more
		OfSecondVictims, // those of the second datum
		OfVictimsSide,   // the middle of the side where the first victim stands
		OfOtherSide,     // the middle of the side that the acting one faces
		OfEnemies,       // the middle of the enemies, whoever acts
		OfParty,         // and of the party
		OfField,         // the middle of the field, as high as the acting one's place
		InFrontOfTarget, // where a blow is struck from
		AtHome,          // the acting one's own place
	};
	Spot spot = OfTarget;
	engine::Vec2 offset{};

	constexpr At operator+(engine::Vec2 more) const { return {spot, offset + more}; }
};
// The places there are; none of somebody who has no figure.
std::vector<engine::Vec2> PlacesOf(const At &at, const ActiveEntity &action, int datum = 0);
std::optional<engine::Vec2> PlaceOf(const At &at, const ActiveEntity &action, int datum = 0); // the first of them

struct Step {
	enum Kind : unsigned char {
		ShowOneShot,
		ShowOneShotOnTarget, // goes along with it
		ShowStream,
		ShowStreamOnTarget, // goes along with it to the end
		ShootBullet,
		ReadyBullet,
		LaunchBullet,
		LandData, // count below 0: all
		WaitFor,  // below 0 seconds: until the last bullet has arrived
		RepeatForEachDatum,
		ShakeCamera,
		ShakeCameraALittle,
		ShakeCameraALot,
		SlowDown,
		StartLightning,
		BringTarget,
		ComesWithNextEvent,
	};
	Kind kind;
	const char *effect = "";
	At at{}, to{};
	float seconds = 0, scale = 1;
	int count = 1;
};
using Steps = std::vector<Step>;

// The words of the tables.
namespace show {

inline constexpr At Subject{At::OfSubject}, Target{At::OfTarget}, TargetPlace{At::OfTargetPlace},
    TargetsBlock{At::OfTargetsBlock}, Victims{At::OfVictims}, OtherVictims{At::OfOtherVictims},
    FirstVictim{At::OfFirstVictim}, SecondVictims{At::OfSecondVictims}, VictimsSide{At::OfVictimsSide},
    OtherSide{At::OfOtherSide}, Enemies{At::OfEnemies}, Party{At::OfParty}, Field{At::OfField},
    Front{At::InFrontOfTarget}, Home{At::AtHome};
constexpr engine::Vec2 Up(float height) { return {0, height}; }

inline Step OneShot(const char *effect, At at) { return {Step::ShowOneShot, effect, at}; }
inline Step OneShotOnTarget(const char *effect, engine::Vec2 at)
{
	return {Step::ShowOneShotOnTarget, effect, Target + at};
}
inline Step Stream(const char *effect, float seconds, At at) { return {Step::ShowStream, effect, at, at, seconds}; }
inline Step StreamOnTarget(const char *effect) { return {Step::ShowStreamOnTarget, effect}; }
inline Step Bullet(const char *effect, At from, At to) { return {Step::ShootBullet, effect, from, to}; }
inline Step Ready(const char *bullet, At at) { return {Step::ReadyBullet, bullet, at}; } // it waits there ...
inline Step Launch(At to) { return {Step::LaunchBullet, "", to, to}; }                   // ... for this
inline Step Land(int count = 1) { return {.kind = Step::LandData, .count = count}; }
inline Step LandAll() { return Land(-1); }
inline Step Wait(float seconds) { return {.kind = Step::WaitFor, .seconds = seconds}; }
inline Step WaitForArrival() { return Wait(-1); }
inline Step ForEachDatum() { return {.kind = Step::RepeatForEachDatum}; } // all that follows
inline Step Shake() { return {.kind = Step::ShakeCamera}; }
inline Step LittleShake() { return {.kind = Step::ShakeCameraALittle}; }
inline Step LargeShake() { return {.kind = Step::ShakeCameraALot}; }
inline Step SlowTime(float scale, float realSeconds)
{
	return {.kind = Step::SlowDown, .seconds = realSeconds, .scale = scale};
}
inline Step LightningFrom(At at) { return {Step::StartLightning, "", at}; } // the chain that comes next
inline Step TargetAppears() { return {.kind = Step::BringTarget}; }
// What follows comes with the next event of the same number, and the last of it with all further ones.
inline Step NextTime() { return {.kind = Step::ComesWithNextEvent}; }

}

// Goes through the steps, which lie in a table, and ends the action. It needs no figure to go on.
void PlaySteps(const Steps &steps, Ref<Showing> showing);
// The steps of the nth event of an animation; its data land by themselves.
void PlayEventSteps(const Steps &steps, const Ref<ActiveEntity> &action, int nth);
