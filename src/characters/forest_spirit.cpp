#include "characters/forest_spirit.h"

#include "campaign/party.h"
#include "characters/figure.h"
#include "characters/words.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;

Data_ForestSpirit::~Data_ForestSpirit()
{
	if(druid && druid->standIn == this)
		druid->standIn = nullptr;
}

static void SetShareOfLife(Who &who, float share) // whoever has some left keeps some
{
	who.SetHP(share > 0 ? std::max(Share(who.최대생명력(), share), 1) : 0);
}

static void Hide(engine::Component *shown)
{
	if(shown)
		shown->GetObject().SetActive(false);
}

static void StepIn(Who &next, Who &before, bool acts)
{
	Hide(before.hud.Get());
	Master_Combat::GlobalCommand::PlaceNewCharacter(before.characterSide, before.characterOrder, &next, acts, false);
	Hide(next.graphic.Get());
	Party::ReplacePlayerCharacter(&next);
}

void Data_ForestSpirit::TakePlaceOf(Who &caller)
{
	druid = &caller;
	characterSide = caller.characterSide;
	const float share = LifeLeft(caller);
	OnCreatedDuringCombat(-1);
	StepIn(*this, caller, true);
	InheritCharacter(caller);
	caller.현재방어도 = 0;
	caller.effectList.SetActive(false);
	caller.standIn = this;
	RefreshMaxHP(); // what strengthens the hero strengthens it from now on
	SetShareOfLife(*this, share);
	Bus::CallOn전투중캐릭터생성(this);
	caller.ForceTurnEnd();
}

// One that was raised from the dead stands for nobody: then there is nobody to give back, nor to die with it.
Node Data_ForestSpirit::GiveBack(bool shareOfLife)
{
	if(!druid)
		return ActMyself()->Add추상이벤트();
	const float share = LifeLeft(*this);
	druid->standIn = nullptr;
	StepIn(*druid, *this, false);
	druid->effectList.SetActive(true);
	druid->MergeEffectList(*this);
	if(!HasEffect(EffectID::Inv_아이스버그)) // it has come down
		druid->effectList.TryRemoveEffect(EffectID::Inv_아이스버그);
	druid->ShowEffects();
	druid->현재방어도 = 현재방어도;
	druid->RefreshMaxHP();
	if(shareOfLife)
		SetShareOfLife(*druid, share);
	Dispose();
	return Shows(ActiveEntity::ForestSpirit_강림해제, this)
	    ->Add추상이벤트()
	    ->AddSubEntity(Shows(ActiveEntity::Druid_강림해제, druid.get()), 0);
}

void Data_ForestSpirit::DieWithDruid()
{
	if(!druid)
		return;
	druid->standIn = nullptr;
	druid->SetDead();
	Party::ReplacePlayerCharacter(druid.get());
}

// Before all else that comes with the end: what heals the hero then shall heal her.
static void LeavesAfterFight(Who &self)
{
	self.On(Bus::on전투종료_대역퇴장,
	        [&self] { static_cast<Data_ForestSpirit &>(self).GiveBack(false)->ApplyDataAndGraphic(); });
}

static const CharacterRow rows[] = {
    {.id = CharacterID::ForestSpirit,
     .species = SpeciesID::Jade,
     .cost = EffectID::신령불,
     .innate = {EffectID::신적인존재, EffectID::기절면역, EffectID::이동면역},
     .actionPoints = 6,
     .playedByUser = true,
     .rule = LeavesAfterFight,
     .onDeadComplete = [](Who &self) { static_cast<Data_ForestSpirit &>(self).DieWithDruid(); },
     .make = [](const CharacterRow &row) -> Who * { return new Data_ForestSpirit(row); }},
};
static const Members<CharacterRow> added(rows);
