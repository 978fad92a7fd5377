// What actions do to a character: damage, healing, block, effects, and death.
#include "campaign/party.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/ids/mini_guide_type.h"
#include "core/local_save.h"
#include "core/numbers.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "run/combat.h"
#include "story/mini_guides.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;

// --- damage

void Data_Character::ApplyCombat피해(ActiveEntity *피해Entity, int dataIndex)
{
	if(IsDead())
		return;
	Bus::CallOn피해입힐예정(피해Entity, dataIndex);
	DataEntity &damage = *피해Entity->GetData(dataIndex);
	if(!damage.Has(DataEntity::고정수치) && !damage.Has(DataEntity::크리티컬)) {
		Data_Character *attacker = 피해Entity->주체캐릭터.get();
		Bus::CallOnCalc받는피해량(this, attacker, &damage);
		if((피해Entity->캐릭터is표면주체() || 피해Entity->type == ActiveEntity::반격) && RollCritical(피해Entity))
			damage.Macro_치명타피해로설정(attacker, this, false);
	}
	Bus::CallOn피해입을예정(피해Entity, dataIndex);

	// Block first, then plating, then hit points. The plating takes back its own stacks when it hears of the hit.
	const int amount = std::max(damage.FinalValue(), 0), block = 현재방어도, plating = GetEffectValue(EffectID::철갑),
	          hp = 현재생명력;
	const bool pierces = damage.Has(DataEntity::방어도무시);
	const int blocked = pierces ? 0 : std::min(amount, block),
	          plated = pierces ? 0 : std::min(amount - blocked, plating), through = amount - blocked - plated;
	const int overflow = std::max(through - hp, 0), lost = through - overflow;
	현재방어도 = block - blocked;
	현재생명력 = hp - lost;
	damage.방어도변화 = {block, 현재방어도};
	damage.철갑변화 = {plating, plating - plated};
	damage.생명력변화 = {hp, 현재생명력};
	damage.이시점의최대생명력 = 최대생명력();

	if(amount < 1)
		return;
	Bus::CallOn피해입음(피해Entity, dataIndex);
	if(lost >= 1)
		Bus::CallOn생명력피해입음(피해Entity, dataIndex, lost);
	if(overflow >= 1)
		Bus::CallOn초과피해발생(피해Entity, dataIndex, overflow);
	if(현재생명력 == 0 && through > 0) {
		JudgeDeath(피해Entity, dataIndex);
		if(IsDead())
			return;
	}
	if(blocked + plated >= 1)
		Bus::CallOn방어피해입고생존(피해Entity, dataIndex, blocked + plated);
	if(lost >= 1)
		Bus::CallOn생명력피해입고생존(피해Entity, dataIndex, lost);
	Bus::CallOn피해입고생존(피해Entity, dataIndex);
	if(damage.Has(DataEntity::크리티컬))
		Bus::CallOn크리티컬피해입고생존(피해Entity, dataIndex);
}

// Hits of the same kind on the same character draw from one stream.
bool Data_Character::RollCritical(ActiveEntity *action)
{
	const int chance = Hooked(7, Bus::CallOnCalc치명타율, action->주체캐릭터.get(), this);
	const int kind = action->rootEntity ? static_cast<int>(action->rootEntity->type) : 0, key = Sum(kind, 랜덤_치명);
	auto stream = std::ranges::find(랜덤_치명_데이터, key, &std::pair<int, Ref<Global_Random::RandomClass>>::first);
	if(stream == 랜덤_치명_데이터.end())
		stream = 랜덤_치명_데이터.emplace(stream, key, Global_Random::CreateInstanceBySeed(key));
	return stream->second->Next(0, 100) < chance;
}

// --- healing, block, and values set outright

void Data_Character::ApplyCombat회복(ActiveEntity *회복Entity, int dataIndex)
{
	if(IsDead())
		return;
	Bus::CallOn회복할예정(회복Entity, dataIndex);
	DataEntity &healing = *회복Entity->GetData(dataIndex);
	const int amount = healing.FinalValue(), before = 현재생명력;
	현재생명력 = std::min(Sum(현재생명력, std::max(amount, 0)), 최대생명력());
	healing.생명력변화 = {before, 현재생명력};
	healing.이시점의최대생명력 = 최대생명력();
	if(amount >= 1)
		Bus::CallOn회복(회복Entity, dataIndex);
}

void Data_Character::ApplyCombat방어도(ActiveEntity *방어Entity, int dataIndex)
{
	if(IsDead())
		return;
	Bus::CallOn방어도획득할예정(방어Entity, dataIndex);
	DataEntity &block = *방어Entity->GetData(dataIndex);
	const int amount = block.FinalValue(), before = 현재방어도;
	현재방어도 = Sum(현재방어도, std::max(amount, 0));
	block.방어도변화 = {before, 현재방어도};
	if(amount >= 1)
		Bus::CallOn방어도획득(방어Entity, dataIndex);
}

void Data_Character::ApplyCombat생명력대입(ActiveEntity *entity, int dataIndex)
{
	DataEntity &datum = *entity->GetData(dataIndex);
	datum.생명력변화 = {현재생명력, datum.FinalValue()};
	현재생명력 = datum.생명력변화.after;
	datum.이시점의최대생명력 = 최대생명력();
}

void Data_Character::ApplyCombat방어도대입(ActiveEntity *entity, int dataIndex)
{
	DataEntity &datum = *entity->GetData(dataIndex);
	datum.방어도변화 = {현재방어도, datum.FinalValue()};
	현재방어도 = datum.방어도변화.after;
}

// --- effects

void Data_Character::ApplyCombat효과(ActiveEntity *효과Entity, int dataIndex)
{
	DataEntity &datum = *효과Entity->GetData(dataIndex);
	const Ref<Effect> effect = datum.ref효과;
	if(!effect)
		return; // an identifier without an effect
	const int before = GetEffectValue(effect->id());
	switch(datum.type) {
	case DataEntity::Type::효과부여:
		if(isDisposed)
			break;
		Bus::CallOn효과부여할예정(효과Entity, dataIndex);
		if(datum.is효과무효)
			break;
		effectList.TryAddEffect(*effect);
		Bus::CallOn효과부여(효과Entity, dataIndex);
		break;
	case DataEntity::Type::효과회수:
		if(isDisposed && before == 0)
			break; // what falls below nothing would act on for the dead
		Bus::CallOn효과회수할예정(효과Entity, dataIndex);
		if(datum.is효과무효)
			break;
		if(!effect->is음수가능() && GetEffectValue(effect->id()) <= effect->EffectAmount())
			Bus::CallOn효과완전히회수될예정(효과Entity, dataIndex);
		effectList.TryCollectEffect(*effect);
		Bus::CallOn효과회수(효과Entity, dataIndex);
		break;
	case DataEntity::Type::효과제거:
		if(before == 0)
			break;
		Bus::CallOn효과완전히회수될예정(효과Entity, dataIndex);
		effectList.TryRemoveEffect(effect->id());
		Bus::CallOn효과제거(효과Entity, dataIndex);
		break;
	default:
		break;
	}
	datum.효과변화 = {before, GetEffectValue(effect->id())};
}

// --- death

void Data_Character::JudgeDeath(ActiveEntity *원인영향체, int dataIndex)
{
	if(TryDeadly(원인영향체, dataIndex)) {
		// At death's door it shakes off what ails it, and lives on with nothing left.
		const ActiveEntity::Node deadly =
		    ActiveEntity::Create(ActiveEntity::데들리돌입, this, this)->Add효과부여(EffectID::죽음극복, 3);
		deadly->AddSubEntity(ActMyself()->Add효과제거(Is정화가능), 0);
		원인영향체->AddPreprocessEntity(deadly, dataIndex);
		Bus::CallOn데들리(this, 원인영향체, dataIndex, deadly.get());
		Global_GraphicInterpreter::EnqueueEvent(Global_MiniGuideChecker::Check_On데들리);
		return;
	}

	const bool dies = Hooked(1, Bus::CallOn사망할예정, this, 원인영향체, dataIndex) == 1;
	if(현재생명력 >= 1 || !dies)
		return;
	현재생명력 = 0;
	Bus::CallOn사망_Dispose이전(this, 원인영향체, dataIndex);
	if(HasEffect(EffectID::언데드)) {
		progress.IsDead = true; // stays on the field and may rise again
	} else {
		SetDead();
		if(!원인영향체->HasSubEntity(ActiveEntity::포획당함, dataIndex))
			원인영향체->AddSubEntity(ActiveEntity::Create(ActiveEntity::사망, this, this), dataIndex);
	}
	Bus::CallOn사망(this, 원인영향체, dataIndex);
	if(row.onDeadComplete)
		row.onDeadComplete(*this);
}

bool Data_Character::TryDeadly(ActiveEntity *원인영향체, int dataIndex)
{
	if(GetEffectValue(EffectID::죽음극복) != 0)
		return false;
	const bool isPlayer = IsPlayer();
	int chance = Hooked(isPlayer ? 30 : 0, Bus::CallOnCalc데들리, 원인영향체, dataIndex);
	// Who has never been there survives, so that the guide can tell what it is.
	if(isPlayer && Global_LocalSaveLoadHelper::MiniGuideChecker::NeedToShowGuide(MiniGuideType::데들리))
		chance = 100;
	if(!랜덤_데들리) // at a camp, when there was no fight since the run was loaded
		랜덤_데들리 = Global_Random::CreateInstance();
	return 랜덤_데들리->Next(0, 100) < chance;
}

void Data_Character::SetDead()
{
	const Ref<Data_Character> keep = this;
	현재생명력 = 0;
	progress.IsDead = true;
	if(characterSide == CharacterSide::Ally) {
		progress.WasInParty = Party::ContainsAlly(this);
		Party::RemoveAlly(this);
	}
	if(Global_SceneManager::CurrentScene() == SceneType::Combat)
		Dispose();
}

// Killed without a cause: the action that listeners are shown has no subject, and what they add to it never happens.
static void TellOfDeath(Data_Character *dead)
{
	const ActiveEntity::Node nobodysDoing = ActiveEntity::Create(dead)->Add피해(0);
	Bus::CallOn사망(dead, nobodysDoing.get(), 0);
	if(dead->row.onDeadComplete)
		dead->row.onDeadComplete(*dead);
}

void Data_Character::ApplyCombatDead(bool showEscape)
{
	SetDead();
	ActiveEntity::Create(showEscape ? ActiveEntity::도망 : ActiveEntity::사망, this, this)->ApplyDataAndGraphic();
	TellOfDeath(this);
}

void Data_Character::ApplyCombatDead(ActiveEntity *원인영향체, int dataIndex)
{
	SetDead();
	원인영향체->AddSubEntity(ActiveEntity::Create(ActiveEntity::사망, this, this), dataIndex);
	TellOfDeath(this);
}

void Data_Character::SetEscape(bool excludeFromAlly)
{
	const Ref<Data_Character> keep = this;
	if(IsPlayer()) { // the others won't fight on without the hero, who stays in the party
		Master_Combat::GlobalCommand::SetForceCombatEnd(false);
		return Bus::CallOn도망(this);
	}
	if(excludeFromAlly && characterSide == CharacterSide::Ally)
		Party::RemoveAlly(this);
	Dispose();
	if(Master_Combat::Datas::GetCharacter(characterSide, characterOrder) == this) // and nobody who has come since
		Master_Combat::GlobalCommand::SetEscapeCharacter(characterSide, characterOrder);
	Bus::CallOn도망(this);
}

// --- on the map, and in a fight outside of actions, where no playback moves the bar

void Data_Character::ApplyWorld피해(int amount)
{
	const Ref<Data_Character> keep = this;
	const bool isPlayer = IsPlayer(); // the dead leave the party
	현재생명력 = std::max(현재생명력 - amount, 0);
	CombatRefresh생명력(false);
	if(isPlayer)
		Global_UIEventSystem::Call_UIEvent(UIEventID::World_On생명력변동, -amount);
	if(현재생명력 > 0)
		return;
	SetDead();
	Bus::CallOn월드사망(this);
	if(isPlayer)
		Global_UIEventSystem::Call_UIEvent(UIEventID::World_On플레이어사망);
}

void Data_Character::ApplyWorld회복(int amount)
{
	Bus::CallOn월드회복할예정(this, amount);
	현재생명력 = std::min(현재생명력 + amount, 최대생명력());
	CombatRefresh생명력(false);
	if(amount > 0)
		Bus::CallOn월드회복(this, amount);
	if(IsPlayer())
		Global_UIEventSystem::Call_UIEvent(UIEventID::World_On생명력변동, amount);
}
