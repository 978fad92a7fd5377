/*
 * Holds the state of the running fight in static members and answers questions about who stands
 * where. Init ties that state to the prepared combat set, whose own array holds the enemies, while
 * the allies have theirs here. PlacesOf gives the three places of a side, and the searches First,
 * Last and Those walk them, passing over empty places and characters who aren't available. At the
 * camp _isRestPhase changes some answers: the available allies then come from the campaign's
 * party, and positions from the camp's own places.
 */
#include "run/combat.h"

#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/words.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "engine/object.h"
#include "events/in_world_events.h"
#include "run/combat_position.h"
#include "run/combat_set.h"

#include <algorithm>

namespace Master_Combat {

namespace {

// Checks for null first, so it can be used directly on places, which may be empty.
bool IsAvailable(const Ref<Data_Character> &character) { return character && character->IsAvailable(); }

// Walks the places from the front, or from the back, until a character fits.
template <class Fits> Data_Character *First(CharacterSide side, Fits fits)
{
	// The condition is asked only about characters who are there and available, so it needs no
	// checks of its own for that. The pointer given back owns nothing.
	for(const Ref<Data_Character> &character : CombatInstance::PlacesOf(side))
		if(IsAvailable(character) && fits(*character))
			return character.get();
	return nullptr;
}
template <class Fits> Data_Character *Last(CharacterSide side, Fits fits)
{
	const Places &places = CombatInstance::PlacesOf(side);
	for(auto character = places.rbegin(); character != places.rend(); ++character)
		if(IsAvailable(*character) && fits(**character))
			return character->get();
	return nullptr;
}

template <class Fits> Datas::Characters Those(CharacterSide side, Fits fits)
{
	// The result is a separate list in the order of the places. Moving characters later doesn't
	// change it, and it keeps none of them alive.
	const Places &places = CombatInstance::PlacesOf(side);
	Datas::Characters characters;
	characters.reserve(places.size()); // asked for all the time
	for(const Ref<Data_Character> &character : places)
		if(IsAvailable(character) && fits(*character))
			characters.push_back(character.get());
	return characters;
}

constexpr auto anybody = [](const Data_Character &) { return true; };

// The bus shows a fight's beginning to every character in its place.
[[maybe_unused]] const bool busKnowsPlaces = [] {
	// Runs while static variables are set up, so nobody has to call it. The constant exists only
	// to have the assignment run.
	Bus::GetCharacter = Datas::GetCharacter;
	return true;
}();

}

// --- the state

Ref<Data_Character> CombatInstance::_focusedCharacter;
Ref<Data_CombatSet> CombatInstance::_combatSet;
std::vector<Ref<Data_Character>> CombatInstance::_enemiesOnTurnStart, CombatInstance::_alliesOnTurnStart;
Places CombatInstance::_allies;
Ref<Data_Character> CombatInstance::_neutralCharacter;
std::vector<Ref<Data_Character>> CombatInstance::_additionalCutsceneCharacters;
std::array<CombatInstance::Stand, 3> CombatInstance::_alliesPos, CombatInstance::_enemiesPos, CombatInstance::_restPos;
engine::Weak<engine::Object> CombatInstance::_backCharPos, CombatInstance::_skullKeyPos, CombatInstance::_arbiterPos,
    CombatInstance::_restPosPet, CombatInstance::_campFirePos;
std::vector<engine::Weak<engine::Object>> CombatInstance::_infiniteVfxList;

Places &CombatInstance::Enemies()
{
	// A reference must be given back, so without a combat set callers get this lasting array of
	// three null places.
	static Places nobody;
	return _combatSet ? _combatSet->enemyCharacters : nobody;
}

Places &CombatInstance::PlacesOf(CharacterSide side)
{
	switch(side) {
	case CharacterSide::Ally:
		return _allies;
	case CharacterSide::Enemy:
		return Enemies();
	case CharacterSide::Nuetral:
		break;
	}
	// Nobody neutral stands in an array of places. Callers that allow this side have to deal with
	// it before they ask.
	throw TarselException("Ally랑 Enemy 아니면 호출하지마라.");
}

void CombatInstance::Init()
{
	// Checked before anything is changed, so a failed start leaves the previous state as it was.
	if(!Global_CampaignData::월드::currentCombatSet())
		throw InWorldException("no fight is prepared");
	_focusedCharacter = nullptr;
	_currentTurn = 0;
	_진영턴종료됨 = _다음턴스킵됨 = _isAllyTurn = false;
	_combatIsEnd = _skip동료능력개방 = false;
	_전투없이평화적으로끝남 = _canUseConsumable = true;
	_isRestPhase = false;
	_combatSet = Global_CampaignData::월드::currentCombatSet();
	_allies = {};
	_neutralCharacter = _combatSet->backCharacter;
	_alliesOnTurnStart.clear();
	_enemiesOnTurnStart.clear();
	_opponents.clear();
	// Enemies() reads _combatSet, so this has to come after the set is assigned. Clearing the list
	// first keeps out the opponents of the fight before.
	for(const Ref<Data_Character> &enemy : Enemies())
		if(enemy)
			_opponents.push_back(enemy->characterID());
}

void CombatInstance::SetAs전투종료And소모품사용가능상태()
{
	// The fight counts as over and the turn as the allies', with the hero in focus, although no
	// turn is running. The camp relies on this.
	_combatIsEnd = _isAllyTurn = true;
	_focusedCharacter = Global_CampaignData::캐릭터::PlayerCharacter();
}

bool CombatInstance::PlayerIsDead() { return Global_CampaignData::캐릭터::PlayerCharacter()->IsDead(); }

// --- questions

namespace Datas {

const Places &GetSameSideAll(CharacterSide side) { return CombatInstance::PlacesOf(side); }

Data_Character *GetCharacter(CharacterSide side, int index)
{
	// The neutral side is answered first, whatever the index, because PlacesOf throws for it. For
	// the other sides an index such as -1 or 3 gives null.
	if(side == CharacterSide::Nuetral)
		return CombatInstance::_neutralCharacter.get();
	return index >= 0 && index < 3 ? CombatInstance::PlacesOf(side)[index].get() : nullptr;
}

Data_Character *GetIfAvailable(CharacterSide side, int characterOrder)
{
	Data_Character *character = GetCharacter(side, characterOrder);
	return character && character->IsAvailable() ? character : nullptr;
}

Data_Character *TryGetAllyCharacter(CharacterID id)
{
	// Availability isn't asked, so this also finds an ally who can't take part at the moment.
	for(const Ref<Data_Character> &character : CombatInstance::_allies)
		if(character && character->characterID() == id)
			return character.get();
	return nullptr;
}

bool IsEmptyPlace(CharacterSide side, int index)
{
	// A disposed character leaves its place free though it is still stored there, while one who is
	// merely unavailable keeps it. Unlike GetCharacter, at() throws for an index outside 0 to 2.
	const Ref<Data_Character> &character = CombatInstance::PlacesOf(side).at(index);
	return !character || character->IsDisposed();
}

int GetEmptyPlace(CharacterSide side)
{
	for(int index = 0; index < 3; ++index)
		if(IsEmptyPlace(side, index))
			return index;
	return -1;
}

int GetEmptyPlace_Backward(CharacterSide side)
{
	// With only the middle taken this gives 2, where GetEmptyPlace gives 0.
	for(int index = 2; index >= 0; --index)
		if(IsEmptyPlace(side, index))
			return index;
	return -1;
}

int GetEmptyPlace_Random(CharacterSide side)
{
	std::vector<int> empty;
	for(int index = 0; index < 3; ++index)
		if(IsEmptyPlace(side, index))
			empty.push_back(index);
	// A full side returns before the draw, so Pick never gets an empty list and the random
	// sequence isn't moved on.
	if(empty.empty())
		return -1;
	return Global_Random::GetRandom(SeedType::랜덤빈공간)->Pick(empty);
}

int AvailableCount(CharacterSide side)
{
	// Counts the places themselves, even at the camp, where GetSameSideAvailable turns to the
	// party instead.
	return static_cast<int>(std::ranges::count_if(CombatInstance::PlacesOf(side), IsAvailable));
}
int AvailableCountWithCondition(CharacterSide side, const CheckCharacterCondition &condition)
{
	return static_cast<int>(std::ranges::count_if(CombatInstance::PlacesOf(side), [&](const Ref<Data_Character> &each) {
		return IsAvailable(each) && condition(*each);
	}));
}
bool HasAvailable(CharacterSide side) { return First(side, anybody) != nullptr; }
bool HasAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition)
{
	return First(side, condition) != nullptr;
}
bool HasTargetableWithCondition(CharacterSide side, const CheckCharacterCondition &condition)
{
	// Somebody hidden is available but can't be targeted, so the condition isn't even asked about
	// them.
	return First(side, [&](const Data_Character &each) { return !each.Is은신() && condition(each); }) != nullptr;
}
Data_Character *GetFirstAvailable(CharacterSide side) { return First(side, anybody); }
Data_Character *GetLastAvailable(CharacterSide side) { return Last(side, anybody); }
Data_Character *GetFirstAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition)
{
	return First(side, condition);
}
Data_Character *GetLastAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition)
{
	return Last(side, condition);
}

Characters GetSameSideAvailable(CharacterSide side)
{
	if(CombatInstance::_isRestPhase)
		return side == CharacterSide::Ally ? Global_CampaignData::캐릭터::availableAllies() : Characters();
	return Those(side, anybody);
}

Characters GetSameSideAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition)
{
	// std::cref spares a copy of the function object. That holds because Those is done with it
	// before this call returns.
	return Those(side, std::cref(condition));
}

static Data_Character *FirstMarked(const Characters &candidates)
{
	// If several are marked, the first in the list wins, which in a fight is the one furthest in
	// front.
	const auto marked = std::ranges::find_if(
	    candidates, [](const Data_Character *each) { return each->GetEffectValue(EffectID::표적) > 0; });
	return marked == candidates.end() ? nullptr : *marked;
}

Data_Character *GetRandomAvailableCharacter(CharacterSide side, Global_Random::RandomClass *random, bool 표적우선)
{
	const Characters candidates = GetSameSideAvailable(side);
	// A marked character is returned before any draw, so the generator stays where it was. The
	// same goes for an empty side below.
	if(Data_Character *marked = 표적우선 ? FirstMarked(candidates) : nullptr)
		return marked;
	if(candidates.empty())
		return nullptr;
	if(!random)
		random = Global_Random::GetRandom(SeedType::랜덤캐릭터);
	return random->Pick(candidates);
}

Characters GetRandomCandidates(CharacterSide side)
{
	// Follows the same rule as a draw with 표적우선: a marked character stands alone in the list,
	// otherwise everyone available may be picked.
	const Characters candidates = GetSameSideAvailable(side);
	Data_Character *marked = FirstMarked(candidates);
	return marked ? Characters{marked} : candidates;
}
bool IsSurelyPicked(const Data_Character &who)
{
	const Characters candidates = GetRandomCandidates(who.characterSide);
	// True for a marked character who comes first, and also for the last one available on a side.
	// The size is checked first, as the list may be empty.
	return candidates.size() == 1 && candidates[0] == &who;
}

Data_Character *GetRandomAvailableCharacter(CharacterSide side, SeedType seed, bool 표적우선)
{
	return GetRandomAvailableCharacter(side, Global_Random::GetRandom(seed), 표적우선);
}

// These read the enemies for every side but the allies'.
template <class Better> static Data_Character *Extreme(CharacterSide side, const CharacterComparisonValue &value,
                                                       bool frontFirst, Better better)
{
	Data_Character *best = nullptr;
	float bestValue = 0;
	for(const Ref<Data_Character> &character :
	    CombatInstance::PlacesOf(side == CharacterSide::Ally ? side : CharacterSide::Enemy)) {
		if(!IsAvailable(character))
			continue;
		const float its = value(*character);
		// The first available character is always taken, so the starting 0 is never compared. For
		// the lowest of 5, 3 and 3, place 1 wins with frontFirst, since an equal value isn't
		// better. Without it each equal value replaces the one before, and place 2 wins.
		if(!best || better(its, bestValue) || (!frontFirst && its == bestValue)) {
			best = character.get();
			bestValue = its;
		}
	}
	return best;
}

Data_Character *값이가장낮은캐릭터(CharacterSide side, const CharacterComparisonValue &value,
                                   bool 같은값이면앞에높이우선순위)
{
	return Extreme(side, value, 같은값이면앞에높이우선순위, std::less<float>());
}
Data_Character *값이가장높은캐릭터(CharacterSide side, const CharacterComparisonValue &value,
                                   bool 같은값이면앞에높이우선순위)
{
	return Extreme(side, value, 같은값이면앞에높이우선순위, std::greater<float>());
}
Data_Character *생명력비율이가장낮은캐릭터(CharacterSide side, bool 같은값이면앞에높이우선순위)
{
	return 값이가장낮은캐릭터(side, LifeLeft, 같은값이면앞에높이우선순위);
}

int Get동료취급Count()
{
	// At the camp this counts within the party, as GetSameSideAvailable does.
	const Characters allies = GetSameSideAvailable(CharacterSide::Ally);
	return static_cast<int>(std::ranges::count_if(allies, [](Data_Character *each) { return each->Is동료로취급함(); }));
}

engine::Vec2 GetCenterPos(CharacterSide side)
{
	// At the camp the allies' centre lies half a unit off the fire. Without a fire object, as in a
	// fight, it is the middle place.
	if(side == CharacterSide::Ally && CombatInstance::_isRestPhase && CombatInstance::_campFirePos)
		return CombatInstance::_campFirePos->Position() - engine::Vec2{0, 0.5f};
	return GetPosition(side, 1);
}

engine::Vec2 GetPosition(CharacterSide side, int index)
{
	// An object in the scene decides if there is one. Otherwise the position is worked out from
	// side and index, so a fight that isn't shown still has positions, and the neutral side gets
	// zero. At the camp an ally's missing place isn't replaced by the one from the fight.
	if(engine::Object *place = side == CharacterSide::Ally && CombatInstance::_isRestPhase
	                               ? CombatInstance::_restPos.at(index).place.Get()
	                               : GetPlaceParent(side, index))
		return place->Position();
	return side == CharacterSide::Nuetral ? engine::Vec2{} : Data_CombatPosition{side, index}.pos();
}

engine::Object *GetPlaceParent(CharacterSide side, int index)
{
	switch(side) {
	case CharacterSide::Ally:
		return CombatInstance::_alliesPos.at(index).place;
	case CharacterSide::Enemy:
		return CombatInstance::_enemiesPos.at(index).place;
	case CharacterSide::Nuetral:
		return CombatInstance::_backCharPos;
	}
	return nullptr;
}

// Only a weak reference is kept, so being on this list doesn't keep the effect alive.
void RegisterInfiniteStreamVfx(engine::Object &effect) { CombatInstance::_infiniteVfxList.emplace_back(&effect); }

void AddCutSceneCharacter(Data_Character *character)
{
	// Has to be a real character, since OnEndCutScene calls Dispose on each entry without a null
	// check.
	CombatInstance::_additionalCutsceneCharacters.push_back(character);
}
Data_Character *GetCutSceneCharacter(int index)
{
	const auto &characters = CombatInstance::_additionalCutsceneCharacters;
	return index >= 0 && index < static_cast<int>(characters.size()) ? characters[index].get() : nullptr;
}
void OnEndCutScene()
{
	// The disposed characters stay in the list, so the indices of GetCutSceneCharacter still hold
	// until the list is cleared.
	for(const Ref<Data_Character> &character : CombatInstance::_additionalCutsceneCharacters)
		character->Dispose();
}
void ClearCutSceneCharacter()
{
	// Disposing comes before clearing, because the list may hold the last reference to a
	// character.
	OnEndCutScene();
	CombatInstance::_additionalCutsceneCharacters.clear();
}

}

}
