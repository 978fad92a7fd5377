/*
 * Holds turns that choose a skill by place, life left or effects carried, along with colours,
 * summons and growth during a fight. What a monster has to remember is kept as amounts of effects
 * on the character, so it is changed through actions that are built and then applied. SetCubeColor
 * and CloneCube hand back their action unapplied, for the caller to apply or to hang under
 * another. New characters are created first and shown afterwards, and places that stayed empty are
 * null.
 */
#include "characters/monsters.h"

#include "campaign/party.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "core/failures.h"
#include "core/waiting.h"
#include "run/combat_set.h"

#include <algorithm>

// --- turns

bool GuardsSomebody(const Who &self)
{
	return HasAvailableWithCondition(self.characterSide,
	                                 [](const Who &each) { return each.speciesID() != SpeciesID::DefensiveMonster; });
}

bool TakeMark(Who &self, EffectID mark)
{
	// One call uses up one mark: with two of them it answers true twice, then false.
	if(self.GetEffectValue(mark) < 1)
		return false;
	self.ActMyself()->Add효과회수(mark, 1)->ApplyDataAndGraphic();
	return true;
}

static void StepTo(Who &self, int place) { self.ActMyself()->Add이동(place)->ApplyDataAndGraphic(); }
// Places count from 0 at the front, so one more is one step back.
void StepBack(Who &self) { StepTo(self, self.characterOrder + 1); }

void HuntInPack(Who &self, const PackSkills &skills)
{
	const bool canMove = self.GetEffectValue(EffectID::이동불가) == 0;
	// Comes before any attack and takes the whole turn. GetEmptyPlace gives -1 for a full side;
	// the monster then fights on, however badly hurt.
	if(LifeLeft(self) <= 0.3f && GetEmptyPlace(self.characterSide) != -1) {
		if(canMove)
			StepBack(self);
		// The first false stands where Summon passes actsThisTurn: the newcomer waits for the next
		// turn.
		return self.HandleAction(skills.call, Master_Combat::GlobalCommand::CreateNewCharacter(
		                                          self.characterSide, self.characterID(), nullptr, false, true));
	}
	switch(self.characterOrder) {
	case 0:
		self.HandleAction(skills.fromFront, self.GetSingleTarget_MostFront());
		break;
	case 1:
		self.HandleAction(skills.fromMiddle, self.GetSingleTarget_Auto());
		break;
	default:
		self.HandleAction(skills.fromBack, self.GetSingleTarget_Auto());
	}
	// Asked again after the skill, which may have brought the monster down or bound it to its
	// place.
	if(!self.IsAvailable() || self.GetEffectValue(EffectID::이동불가) != 0)
		return;
	// Place 0 gives {1}, place 1 gives {2, 0} and place 2 gives {1}, so Pick always has something
	// to choose from.
	std::vector<int> places;
	if(self.characterOrder < 2)
		places.push_back(self.characterOrder + 1);
	if(self.characterOrder > 0)
		places.push_back(self.characterOrder - 1);
	StepTo(self, self.랜덤_행동->Pick(places));
}

void HuntAsSpider(Who &self, const SpiderSkills &skills)
{
	const auto taunts = [](const Who &each) { return each.GetEffectValue(EffectID::도발) > 0; };
	if(LifeLeft(self) <= 0.3f && self.HasEffect(EffectID::Inv_이빨거미_발악)) {
		self.HandleAction(skills.lastStand, &self);
		// The mark is what keeps the last stand from coming again, so it is taken along with the
		// skill.
		TakeMark(self, EffectID::Inv_이빨거미_발악);
	} else if(self.GetEffectValue(EffectID::분노) > 1) {
		self.HandleAction(skills.feed, &self);
	} else {
		// Null when nobody taunts; the bite then goes to whoever has the least life.
		Who *taunting = self.GetSingleTargetWithCondition(taunts);
		self.HandleAction(skills.bite, taunting ? taunting : self.GetSingleTarget_Lowest현재생명력());
	}
}

void EndTheirTurn()
{
	if(!IsAllyTurn())
		return;
	// The acting character's turn is ended first, then that of its side.
	if(Who *acting = FocusedCharacter())
		acting->ForceTurnEnd();
	Master_Combat::GlobalCommand::ForceSideTurnEnd();
}

// --- colours, summons, stages

MushState GetCurrentMushState(const Who &who)
{
	// Amounts beyond the three colours wrap around: 4 is Green, as 1 is.
	return static_cast<MushState>(who.GetEffectValue(EffectID::Inv_머쉬컬러) % 3);
}

void SetMushColor(Who &who, MushState color)
{
	const int amount = static_cast<int>(color);
	// The old amount goes before the new one is granted, so that they don't add up: from Blue to
	// Green must leave 1, not 3.
	who.ActMyself()
	    ->Add효과제거(EffectID::Inv_머쉬컬러)
	    ->Add효과부여(EffectID::Inv_머쉬컬러, amount)
	    ->ApplyDataAndGraphic();
	ShowMushColor(who, color);
}

void ShowMushColor(Who &who, MushState color)
{
	if(who.graphic)
		who.graphic->SetColor(static_cast<int>(color));
}

void ShowFirstMushColor(Who &who)
{
	// Summoned ones begin Red wherever they stand. Others go by place: 0 Red, 1 Green, 2 Blue. The
	// effect isn't touched.
	ShowMushColor(who, who.HasEffect(EffectID::소환수) ? MushState::Red : static_cast<MushState>(who.characterOrder));
}

void SetAs소환수(Who &who) { who.GrantSelf({{EffectID::소환수}}); }

Who *Summon(Who &summoner, CharacterID id, bool actsThisTurn)
{
	return Master_Combat::GlobalCommand::CreateNewCharacter(
	    summoner.characterSide, id, [](Who *each) { SetAs소환수(*each); }, actsThisTurn, true);
}

void ShowSummons(Who &summoner, ActiveEntityType summoning, ActiveEntityType appearing, std::span<Who *const> summons)
{
	// The abstract event gives the action an event 0 for the appearances to hang on; playback
	// starts them when it lands.
	ActiveEntity::Node action = ActiveEntity::Create(summoning, &summoner, &summoner)->Add추상이벤트();
	for(Who *summoned : summons)
		if(summoned)
			action->AddSubEntity(ActiveEntity::Create(appearing, summoned, summoned), 0);
	action->ApplyDataAndGraphic();
}

ActiveEntity::Node SetCubeColor(Who &cube, int color)
{
	// Only the difference is granted or taken back: from 1 to 3 grants 2, from 3 to 1 takes 2. It
	// is worked out now, so apply the action before the amount changes again.
	const int change = color - cube.GetEffectValue(EffectID::Inv_큐브컬러);
	return change < 1 ? cube.ActMyself()->Add효과회수(EffectID::Inv_큐브컬러, -change)
	                  : cube.ActMyself()->Add효과부여(EffectID::Inv_큐브컬러, change);
}

ActiveEntity::Node CloneCube(Who &cube)
{
	// Brings the amount into 0 to 4: 7 counts as 2.
	const int color = cube.GetEffectValue(EffectID::Inv_큐브컬러) % 5;
	Who *clones[2];
	// The clones join the fight right here. Only their appearance and colour wait for the returned
	// action.
	for(Who *&clone : clones)
		clone = Master_Combat::GlobalCommand::CreateNewCharacter(cube.characterSide, CharacterID::Cube, nullptr, true,
		                                                         true);
	ActiveEntity::Node action = cube.ActMyself()->Add추상이벤트();
	action->AddSubEntity(ActiveEntity::Create(ActiveEntity::Cube_복제, &cube, &cube), 0);
	for(Who *clone : clones)
		if(clone)
			action->AddSubEntity(ActiveEntity::Create(ActiveEntity::Cube_복제완료, clone, clone), 0);
	for(Who *clone : clones)
		if(clone)
			action->AddSubEntity(SetCubeColor(*clone, color), 0);
	return action;
}

void PlayCombatMusicLater(Sound_Combat::BGMID music, float seconds)
{
	// Remembers which fight it was asked in and compares when the time is up, so the music can't
	// start in another one.
	const auto play = [music, fight = Master_Combat::CombatInstance::_combatSet] {
		if(fight && fight == Master_Combat::CombatInstance::_combatSet)
			Sound_Combat::Instance->PlayBGM(music, true);
	};
	Global_AsyncDelegate::InvokeDelay(play, seconds);
}

static CharacterID NextStage(CharacterID id)
{
	switch(id) {
	case CharacterID::Popo_Egg:
		return CharacterID::Popo_Hatchling;
	case CharacterID::Popo_Hatchling:
		return CharacterID::Popo;
	case CharacterID::GoldPopo_Egg:
		return CharacterID::GoldPopo_Hatchling;
	case CharacterID::GoldPopo_Hatchling:
		return CharacterID::GoldPopo;
	default:
		throw InWorldException("this character doesn't grow");
	}
}

Who *CreateNextCharacterAndDiposeSelf(Who &stage)
{
	const Ref<Who> next = Global_CharacterDataGenerator::GetCharacterData(NextStage(stage.characterID()));
	next->characterSide = stage.characterSide; // an enemy starts its fight as one
	next->OnCreatedDuringCombat(stage.현재생명력);
	next->InheritTitleEffect(stage);
	// The new stage takes the exact place of the old one, so side and order are read while that is
	// still intact.
	Master_Combat::GlobalCommand::PlaceNewCharacter(stage.characterSide, stage.characterOrder, next.get(), false, true);
	next->InheritCharacter(stage);
	// With 40 life left and a maximum of 30, it goes on with 30.
	next->SetHP(std::min(stage.현재생명력, next->최대생명력())); // some stages have less life than the one before
	// The party must point to the new stage before the old one is disposed of.
	Global_CampaignData::캐릭터::ReplaceAlly(&stage, next.get());
	stage.Dispose();
	// Hidden for now; while the figure is inactive, the playback shows no texts for it.
	if(next->graphic)
		next->graphic->SetActive(false);
	// Told last, when place, life and inheritance are settled.
	Bus::CallOn전투중캐릭터생성(next.get());
	return next.get();
}
