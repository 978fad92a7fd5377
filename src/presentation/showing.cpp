/*
 * Plays what an action looks like and tells the game when its data take effect. PlaySteps runs a
 * whole list together with a Showing, while PlayEventSteps runs one part of a list without one, so
 * only the former can land data. Both start the routine Play, which handles waits, landings and
 * repeats itself and leaves the visible steps to Show, which asks PlacesOf where they belong. The
 * routine holds the Showing by reference, and when the last holder lets go, its destructor lands
 * what is left and calls those who wait for the end.
 */
#include "presentation/showing.h"

#include "characters/character.h"
#include "characters/figure.h"
#include "core/main_camera.h"
#include "core/time_scale.h"
#include "core/waiting.h"
#include "engine/animator.h"
#include "engine/failure.h"
#include "presentation/effects/custom_effects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat.h"
#include "run/combat_position.h"

#include <algorithm>

using engine::Vec2;

// --- an action while it is shown

Showing::Showing(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd)
    : action(action), onEvent(std::move(onEvent)), onEnd(std::move(onEnd))
{
}
Showing::~Showing() { End(); }

void Showing::Land(int count)
{
	for(; count > 0 && landed < action->EventCount(); --count) {
		// Counted before the call, so that an onEvent that comes back into Land goes on with the
		// next datum and doesn't repeat this one.
		++landed;
		if(onEvent)
			engine::Guarded(onEvent);
	}
}

void Showing::End()
{
	// Data that no step has landed still have to take effect before anybody hears that the action
	// is over.
	LandAll();
	// Each callback is emptied before it is called, so a second End, such as the destructor's
	// after an explicit one, calls nobody twice. whenOver comes before onEnd.
	for(auto *call : {&whenOver, &onEnd})
		if(const auto now = std::exchange(*call, {}))
			engine::Guarded(now);
}

// --- places

static bool Hurts(const ActiveEntity &action)
{
	for(int i = 0; i < action.EventCount(); ++i)
		if(const DataEntity *datum = action.GetData(i); datum && datum->type == DataEntity::Type::피해량)
			return true;
	return false;
}

// Who is hit. What hurts nobody is meant for all to whom it brings something.
static std::vector<const Data_Character *> VictimsOf(const ActiveEntity &action, int datum)
{
	std::vector<const Data_Character *> hurt, all;
	if(datum < action.EventCount())
		for(const ActiveEntity::Node &part : action.GetSubEntities(datum))
			if(const Data_Character *who = part->대상캐릭터()) {
				// A character hit by two parts of the datum is listed twice and gets two effects.
				all.push_back(who);
				if(Hurts(*part))
					hurt.push_back(who);
			}
	return hurt.empty() ? all : hurt;
}

std::vector<Vec2> PlacesOf(const At &at, const ActiveEntity &action, int datum)
{
	const Data_Character *subject = action.주체캐릭터.get();
	const Graphic_Character *figure = Graphic_Character::Of(action);
	// The figure's own direction decides, as it may have turned. Without a figure the side does:
	// whoever isn't an ally looks left.
	const bool facesLeft = figure ? figure->Direction() < 0 : subject && subject->characterSide != CharacterSide::Ally;
	// Offsets are written for a figure that looks right, and only x is mirrored: {-3, 0} becomes
	// {3, 0} for one that looks left.
	const Vec2 offset{facesLeft ? -at.offset.x : at.offset.x, at.offset.y};

	std::vector<Vec2> places;
	const auto add = [&](Vec2 place) { places.push_back(place + offset); };
	const auto addFigure = [&](const Data_Character *character) {
		if(character && character->graphic)
			add(character->graphic->GetObject().Position());
	};
	const auto addSide = [&](CharacterSide side) { add(Master_Combat::Datas::GetCenterPos(side)); };
	const auto addPlace = [&] {
		if(const Data_CombatPosition *place = action.대상위치())
			add(place->pos());
	};
	switch(at.spot) {
	case At::OfSubject:
		addFigure(subject);
		// The figure that shows the action stands in when the subject is missing or has no
		// graphic.
		if(places.empty() && figure)
			add(figure->GetObject().Position());
		break;
	case At::OfTarget:
		addFigure(action.대상캐릭터());
		if(places.empty())
			addPlace();
		break;
	case At::OfTargetPlace:
		addPlace();
		if(places.empty())
			addFigure(action.대상캐릭터());
		break;
	case At::OfTargetsBlock:
		if(const Data_Character *target = action.대상캐릭터(); target && target->hud)
			add(target->hud->방어도UI위치());
		break;
	case At::OfVictims:
		for(const Data_Character *victim : VictimsOf(action, datum))
			addFigure(victim);
		break;
	case At::OfOtherVictims:
		for(const Data_Character *victim : VictimsOf(action, datum))
			if(victim != subject)
				addFigure(victim);
		break;
	case At::OfFirstVictim:
		// Takes the first part's place when the datum reaches no character, so a blow at an empty
		// place is still seen.
		if(const auto victims = VictimsOf(action, datum); !victims.empty())
			addFigure(victims.front());
		else if(datum < action.EventCount() && !action.GetSubEntities(datum).empty())
			if(const Data_CombatPosition *place = action.GetSubEntities(datum)[0]->대상위치())
				add(place->pos()); // nobody stands there
		break;
	case At::OfSecondVictims:
		// Always looks at datum 1, whatever datum was asked for, and takes the position of the
		// figure's parent and not its own.
		for(const Data_Character *victim : VictimsOf(action, 1)) // where the first datum has sent them
			if(victim->graphic)
				add(victim->graphic->GetObject().Parent()->Position());
		break;
	case At::OfVictimsSide:
		if(const auto victims = VictimsOf(action, datum); !victims.empty())
			addSide(victims.front()->characterSide == CharacterSide::Ally ? CharacterSide::Ally : CharacterSide::Enemy);
		break;
	case At::OfOtherSide:
		addSide(facesLeft ? CharacterSide::Ally : CharacterSide::Enemy);
		break;
	case At::OfEnemies:
		add(Graphic_Character::enemyCenter);
		break;
	case At::OfParty:
		addSide(CharacterSide::Ally);
		break;
	case At::OfField:
		// The middle of the field is x = 0, at the height of the figure's home if there is a
		// figure.
		add({0, figure ? figure->HomePos().y : Data_CombatPosition::pos_y});
		break;
	case At::InFrontOfTarget:
		if(figure)
			add(figure->ApproachPos());
		break;
	case At::AtHome:
		if(figure)
			add(figure->HomePos());
		break;
	}
	return places;
}

std::optional<Vec2> PlaceOf(const At &at, const ActiveEntity &action, int datum)
{
	const std::vector<Vec2> places = PlacesOf(at, action, datum);
	return places.empty() ? std::nullopt : std::optional(places.front());
}

// --- steps

namespace {

// The bullet belongs to the caller and outlives the single step: ReadyBullet fills it,
// LaunchBullet sends it off, and a later wait asks for its flight time.
void Show(const Step &step, const ActiveEntity &action, int datum, engine::Weak<Vfx_Bullet> &bullet)
{
	using Pool = VfxPool;
	const Graphic_Character *figure = Graphic_Character::Of(action);
	const auto turned = [figure](Vfx_OneShot *effect) {
		if(effect && figure)
			effect->SetDirection(static_cast<float>(figure->Direction()));
	};
	switch(step.kind) {
	case Step::ShowOneShot:
		for(const Vec2 place : PlacesOf(step.at, action, datum))
			turned(Pool::LoadOneShotVfx(step.effect, place));
		break;
	case Step::ShowOneShotOnTarget:
		if(const Data_Character *target = action.대상캐릭터(); target && target->graphic)
			for(const Vec2 place : PlacesOf(step.at, action, datum))
				Pool::LoadOneShotVfx(step.effect, place, &target->graphic->GetObject());
		break;
	case Step::ShowStream:
		for(const Vec2 place : PlacesOf(step.at, action, datum))
			Pool::LoadStreamVfx(step.effect, step.seconds, place);
		break;
	case Step::ShowStreamOnTarget:
		if(const Data_Character *target = action.대상캐릭터(); target && target->graphic)
			Pool::LoadStreamVfx(step.effect, -1, target->graphic->GetObject(), {});
		break;
	case Step::ShootBullet:
		// Every start is paired with every goal, so one shooter and three victims make three
		// bullets. The last one is remembered, and a wait for arrival goes by it.
		for(const Vec2 from : PlacesOf(step.at, action, datum))
			for(const Vec2 place : PlacesOf(step.to, action, datum))
				bullet = Pool::LoadBulletVfx(step.effect, from, place);
		break;
	case Step::ReadyBullet:
		if(const auto from = PlaceOf(step.at, action, datum))
			bullet = Pool::LoadBulletVfx(step.effect, *from);
		break;
	case Step::LaunchBullet:
		if(const auto to = PlaceOf(step.to, action, datum); to && bullet)
			bullet->Init(*to);
		break;
	case Step::ShakeCamera:
		MainCamera::ShakeCamera();
		break;
	case Step::ShakeCameraALittle:
		MainCamera::LittleShakeCamera();
		break;
	case Step::ShakeCameraALot:
		MainCamera::LargeShakeCamera();
		break;
	case Step::SlowDown:
		Global_Time::SetTimeScale(step.scale, step.seconds);
		break;
	case Step::StartLightning:
		if(const auto from = PlaceOf(step.at, action, datum))
			Vfx_ChainLightning::LastPosition = Vfx_LightningBolt::StartPosition = *from;
		break;
	case Step::BringTarget:
		if(const Data_Character *target = action.대상캐릭터(); target && target->graphic) {
			target->graphic->SetActive(true);
			if(const Graphic_Character *newcomer = Graphic_Character::Of(target))
				newcomer->MainAnimator().Play("Appear");
		}
		break;
	default:
		break;
	}
}

// The action and the showing are held by the routine itself, since it goes on long after its
// caller has returned. The steps are only pointed at and have to outlive it, as those of a
// constant figure do. The end, to, isn't played.
engine::Routine Play(const Steps *steps, std::size_t from, std::size_t to, Ref<ActiveEntity> action,
                     Ref<Showing> showing, int datum = 0)
{
	engine::Weak<Vfx_Bullet> bullet;
	std::optional<std::size_t> repeated;
	for(std::size_t i = from; i < to; ++i) {
		const Step &step = (*steps)[i];
		if(step.kind == Step::RepeatForEachDatum) {
			repeated = i;
			// Without data there is nothing to repeat for, so the rest of the list is left out.
			if(action->EventCount() == 0)
				break;
		} else if(step.kind == Step::WaitFor) {
			// Negative seconds mean the flight time of the latest bullet. If none was shot or it
			// is already gone, the wait is 0.
			co_await engine::Seconds(step.seconds >= 0 ? step.seconds : bullet ? bullet->FlightTime() : 0);
		} else if(step.kind == Step::LandData) {
			// Steps of an event have no showing, and their landings are passed over. A negative
			// count lands everything.
			if(showing)
				showing->Land(step.count < 0 ? action->EventCount() : step.count);
		} else {
			Show(step, *action, datum, bullet);
		}
		// After the last step it goes back to the marker, and the loop's own ++i moves on to the
		// step behind it. A marker, a bullet and a landing with three data thus shoot and land
		// three times, for datum 0, 1 and 2.
		if(repeated && i + 1 == to && ++datum < action->EventCount())
			i = *repeated;
	}
}

}

void PlaySteps(const Steps &steps, Ref<Showing> showing)
{
	// Copied first, because showing is moved away in the call below and couldn't be asked for its
	// action there.
	const Ref<ActiveEntity> action = showing->action;
	Global_AsyncDelegate::StartRoutineDelegate(Play(&steps, 0, steps.size(), action, std::move(showing)));
}

void PlayEventSteps(const Steps &steps, const Ref<ActiveEntity> &action, int nth)
{
	// Holds where each part begins. For A, marker, B, C it becomes 0, 2, 5: event 0 plays A, and
	// event 1 plays B and C.
	std::vector<std::size_t> parts{0};
	for(std::size_t i = 0; i < steps.size(); ++i)
		if(steps[i].kind == Step::ComesWithNextEvent)
			parts.push_back(i + 1);
	// One past the size, as if another marker followed, so that the -1 below ends the last part
	// just behind its final step.
	parts.push_back(steps.size() + 1);
	// More events than parts repeat the last part: with two parts, event 5 plays the second one
	// again.
	const std::size_t part = std::min(static_cast<std::size_t>(nth), parts.size() - 2);
	// Later events stay at the last datum, and an action without data gives 0, which PlacesOf
	// answers with no victims.
	const int datum = std::clamp(nth, 0, std::max(action->EventCount() - 1, 0)); // the first event shows the first one
	Global_AsyncDelegate::StartRoutineDelegate(Play(&steps, parts[part], parts[part + 1] - 1, action, nullptr, datum));
}
