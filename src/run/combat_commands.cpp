// What rules may do to the field of a fight.
#include "campaign/party.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "core/ids/seed_type.h"
#include "events/in_world_events.h"
#include "run/combat.h"
#include "run/combat_set.h"

#include <algorithm>

namespace Master_Combat::GlobalCommand {

namespace {

// Any side but Ally reads the enemies' stands, so a neutral character must be kept away from here;
// at() throws for an index outside the table.
const CombatInstance::Stand &StandOf(CharacterSide side, int index)
{
	return (side == CharacterSide::Ally ? CombatInstance::_alliesPos : CombatInstance::_enemiesPos).at(index);
}

// Into another place; the figure follows when the action that did it is shown.
void Settle(const Ref<Data_Character> &character, int index)
{
	// Place and characterOrder are written together because HasPlace compares them. The old place
	// isn't emptied here: the caller must have done that, or the character stands in two.
	CombatInstance::PlacesOf(character->characterSide)[index] = character;
	character->characterOrder = index;
	if(character->graphic) {
		const CombatInstance::Stand &stand = StandOf(character->characterSide, index);
		character->graphic->ReserveMove(character->hud, stand.place, stand.hud);
	}
}

// Somebody else may have come there since a character fell.
bool HasPlace(const Data_Character &character)
{
	return Datas::GetCharacter(character.characterSide, character.characterOrder) == &character;
}

bool CanBeMoved(const Ref<Data_Character> &character)
{
	// Empty places and disposed characters don't hinder a shuffle; either effect above zero does.
	return !character || character->IsDisposed() ||
	       (character->GetEffectValue(EffectID::이동면역) <= 0 && character->GetEffectValue(EffectID::이동저항) <= 0);
}

}

// Walks the gap from the old place to the target, each neighbour stepping back into it. With A, B,
// C and A going from 0 to 2, B settles at 0, C at 1 and A at 2; the result lists A, B, C. An empty
// result means that nothing was moved.
Moved MoveCharacterOrder(Data_Character *mover, int 도착지점)
{
	if(CombatInstance::_isRestPhase || !HasPlace(*mover))
		return {};
	Moved moved{mover};
	Places &places = CombatInstance::PlacesOf(mover->characterSide);
	const int from = mover->characterOrder, step = 도착지점 < from ? -1 : 1;
	places.at(from) = nullptr;
	for(int index = from; index != 도착지점; index += step) {
		// The neighbour's place is emptied as it is read, so that it becomes the next gap; an
		// empty neighbour just moves the gap on.
		const Ref<Data_Character> next = std::exchange(places.at(index + step), nullptr);
		if(next) {
			Settle(next, index);
			moved.push_back(next);
		}
	}
	Settle(mover, 도착지점);
	return moved;
}

void MoveCharacterOrder_WithoutSwap(Data_Character *mover, int 도착지점)
{
	if(CombatInstance::_isRestPhase || !HasPlace(*mover) || Datas::GetIfAvailable(mover->characterSide, 도착지점))
		return;
	// Emptying the place drops its reference, which may be the last, and the mover is still needed
	// below.
	const Ref<Data_Character> keep = mover;
	CombatInstance::PlacesOf(mover->characterSide).at(mover->characterOrder) = nullptr;
	Settle(mover, 도착지점);
}

Moved MoveCharsOrderRandom(CharacterSide targetSide)
{
	// One character who can't be moved keeps the whole side where it is.
	if(CombatInstance::_isRestPhase || !std::ranges::all_of(CombatInstance::PlacesOf(targetSide), CanBeMoved))
		return {};
	std::array<int, 3> to{0, 1, 2};
	// Swapping keeps 0, 1 and 2 each present once. Draws of 1, 1 and 0 turn 0,1,2 into 1,0,2,
	// leave that, then make it 2,0,1: whoever stood at 0 goes to 2.
	for(int &place : to)
		std::swap(place, to[Global_Random::GetRandom(SeedType::랜덤위치섞기)->Next(0, 3)]);

	Moved moved;
	// All are lifted out first, so that Settle can't overwrite somebody who hasn't moved yet.
	const Places before = std::exchange(CombatInstance::PlacesOf(targetSide), {});
	for(int index = 0; index < 3; ++index)
		if(before[index]) {
			Settle(before[index], to[index]);
			moved.push_back(before[index]);
		}
	return moved;
}

// Returns who stood there before, or null. A neutral character gets neither place nor turn, and
// its figure goes to a default stand.
Ref<Data_Character> PlaceNewCharacter(CharacterSide side, int index, Data_Character *newCharacter, bool addToTurnList,
                                      bool replaceBefore, Figure *preLoadedGraphic)
{
	newCharacter->characterOrder = index;
	newCharacter->characterSide = side;
	Ref<Data_Character> before;
	CombatInstance::Stand stand;
	if(side == CharacterSide::Enemy)
		CombatInstance::_opponents.push_back(newCharacter->characterID());
	if(side != CharacterSide::Nuetral) {
		before = std::exchange(CombatInstance::PlacesOf(side).at(index), newCharacter);
		stand = StandOf(side, index);
		auto &turns =
		    side == CharacterSide::Ally ? CombatInstance::_alliesOnTurnStart : CombatInstance::_enemiesOnTurnStart;
		// A replacement inherits the turn entry at the same position in the list. With
		// replaceBefore set and nobody there before, no turn is added, whatever addToTurnList
		// says.
		if(replaceBefore && before)
			std::ranges::replace(turns, before, Ref<Data_Character>(newCharacter));
		else if(!replaceBefore && addToTurnList)
			turns.push_back(newCharacter);
	}
	Figure *figure = preLoadedGraphic;
	if(figure)
		figure->MoveTo(stand.place);
	else
		figure = FigureLoader::Instance->LoadCharacterGraphic(newCharacter->characterID(), stand.place);
	newCharacter->AttachCombatGraphic(figure, FigureLoader::Instance->LoadCombatHUD(stand.hud));
	return before;
}

Data_Character *CreateNewCharacterAt(CharacterSide side, CharacterID id, int place, const OnCreated &onCreated,
                                     bool addToTurnList)
{
	if(Datas::GetIfAvailable(side, place)) // somebody was quicker
		place = Datas::GetEmptyPlace(side);
	if(place < 0)
		return nullptr;
	// Held here until the place has its own reference, on which the returned pointer then depends.
	const Ref<Data_Character> character = Global_CharacterDataGenerator::GetCharacterData(id);
	if(!character)
		return nullptr;
	character->characterSide = side; // it begins its fight on the side it was called to
	character->characterOrder = place;
	// The callback sees side and place already set, but the character isn't on the field yet.
	if(onCreated)
		onCreated(character.get());
	character->OnCreatedDuringCombat(-1);
	PlaceNewCharacter(side, place, character.get(), addToTurnList, false);
	if(character->graphic) { // the action that brings it shows it, with its display
		character->graphic->SetActive(false);
		if(character->hud)
			character->hud->GetObject().SetActive(false);
		// The display is captured itself, so that showing it doesn't depend on what the character
		// holds by then.
		character->graphic->onAppear = [display = character->hud] {
			if(display)
				display->GetObject().SetActive(true);
		};
	}
	Bus::CallOn전투중캐릭터생성(character.get());
	character->SetFullHP();
	return character.get();
}

Data_Character *CreateNewCharacter(CharacterSide side, CharacterID id, const OnCreated &onCreated, bool addToTurnList,
                                   bool 빈자리순방향탐색)
{
	const int place = 빈자리순방향탐색 ? Datas::GetEmptyPlace(side) : Datas::GetEmptyPlace_Backward(side);
	return place < 0 ? nullptr : CreateNewCharacterAt(side, id, place, onCreated, addToTurnList);
}

void SetEscapeCharacter(CharacterSide side, int index)
{
	// Just the place is given up: the character isn't disposed here and keeps its characterOrder.
	if(side != CharacterSide::Nuetral)
		CombatInstance::PlacesOf(side).at(index) = nullptr;
}

void SetForceCombatEnd(bool canGetReward)
{
	CombatInstance::SetAs전투종료And소모품사용가능상태();
	if(!canGetReward)
		CombatInstance::_combatSet->RemoveAllRewards();
}
void 전투없이종료() { CombatInstance::SetAs전투종료And소모품사용가능상태(); }
void SetCombatIsNotEnd() { CombatInstance::_combatIsEnd = false; }
void ForceSideTurnEnd() { CombatInstance::_진영턴종료됨 = true; }
void SkipNextTurn() { CombatInstance::_다음턴스킵됨 = true; }

static void EndEnemies(bool showEscape)
{
	// A copy is walked, since a death may change the places.
	for(const Ref<Data_Character> &enemy : Places(CombatInstance::Enemies()))
		if(enemy && !enemy->IsDisposed())
			enemy->ApplyCombatDead(showEscape);
}
void SetDeadEnemy() { EndEnemies(false); }
void SetEscapeEnemy() { EndEnemies(true); }

void DisposeCombat()
{
	using Party = Global_CampaignData::캐릭터;
	for(const CharacterSide side : {CharacterSide::Enemy, CharacterSide::Ally})
		for(const Ref<Data_Character> &character : Places(CombatInstance::PlacesOf(side)))
			if(character && !character->IsDisposed() && !Party::ContainsAlly(character.get()))
				character->Dispose();
	// A companion that fled comes back, and one that waits in its grave needs to wait no longer.
	for(const Ref<Data_Character> &member : Party::allies()) {
		if(member && member->IsDisposed() && !member->IsDead())
			member->ClearDispose();
		if(member && member->IsDead() && member->HasEffect(EffectID::언데드)) {
			member->ApplyCombatAlive();
			member->SetHP(1);
		}
	}
	if(CombatInstance::_combatSet)
		CombatInstance::_combatSet->Dispose();
	CombatInstance::_combatSet = nullptr;
	Party::CharacterOrder재설정();
	// The list is emptied before the first Destroy, so that it holds nothing already destroyed.
	for(const auto &effect : std::exchange(CombatInstance::_infiniteVfxList, {}))
		if(effect)
			effect->Destroy();
}

}
