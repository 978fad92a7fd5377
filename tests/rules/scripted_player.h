// A plain player in place of the screens: attacks whoever is weakest, guards itself with what is left, drinks when it
// goes badly, and takes no time over anything.
#pragma once

#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/enum_names.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/consumable_id.h"
#include "core/ids/mini_guide_type.h"
#include "core/ids/record_type.h"
#include "core/ids/skill_id.h"
#include "core/local_save.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "run/reward.h"
#include "run/run_steps.h"
#include "skills/skill_set.h"

#include <algorithm>
#include <functional>
#include <string>

struct ScriptedPlayer : engine::Mortal {
	ScriptedPlayer()
	{
		using Bus = Global_UIEventSystem;
		Global_GraphicInterpreter::SetInstant(true);
		// Whoever has never been at death's door survives it.
		Global_LocalSaveLoadHelper::MiniGuideChecker::SetAsShowed(MiniGuideType::데들리);
		Bus::Register_UIEvent(UIEventID::Combat_OpenActionUI, this, [this](Data_Character *who) { Play(*who); });
		Bus::Register_UIEvent(UIEventID::Combat_OpenCombatRewardUI, this,
		                      [this](Data_CombatSet *, const std::function<void()> &onEnd) {
			                      won = true;
			                      onEnd();
		                      });
		Bus::Register_UIEvent(
		    UIEventID::Share_OpenChoiceRewardUI, this,
		    [](ChoiceRewardTitle, Data_RewardSet *set, const UIEventID::OnSelectRewardCard &onSelect) {
			    onSelect(set->rewards.at(0).get(), nullptr);
		    });
		RunSteps::캠페인종료처리 = [this](RecordType record, EndingType) { lost = record == RecordType::CombatDefeat; };
	}
	~ScriptedPlayer() { RunSteps::캠페인종료처리 = nullptr; }

	// Whether the fight was won. One that is neither won nor lost hangs.
	bool Fight(int battleSet)
	{
		won = lost = false;
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(battleSet));
		Master_Combat::CombatInstance::Init();
		Master_Combat::CombatInstance::LoadCharacters(false, false);
		Master_Combat::StartCombat();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
		return won;
	}

	bool won = false, lost = false;
	int rounds = 0, uses = 0;
	bool log = false; // prints what is done

	// Everybody on the field, with what lies on them.
	static std::string Field()
	{
		std::string text;
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(side)) {
				text += " | " + each->ToString() + ' ' + std::to_string(each->현재생명력) + '+' +
				        std::to_string(each->현재방어도);
				for(const Ref<Effect> &effect : each->effectList.All())
					text += ' ' + std::string(NameOf(effect->id())) + ' ' + std::to_string(effect->EffectAmount());
			}
		return text;
	}

private:
	static bool IsAttack(Data_Skill &skill) { return skill.UseDamagePrediction(); }

	// The weakest that the skill reaches; null for none.
	static Data_Character *WeakestInReach(Data_Skill &skill, Data_Character &who)
	{
		const CombatSelectConstraint aim = skill.GetSelectConstraint();
		Data_Character *weakest = nullptr;
		for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(who.상대진영()))
			if((!weakest || each->현재생명력 < weakest->현재생명력) &&
			   aim.isSelectable(&who, each, each->characterOrder, each->characterSide))
				weakest = each;
		return weakest;
	}

	static Ref<Data_CombatTarget> Aim(Data_Skill &skill, Data_Character &who)
	{
		using Type = CombatSelectConstraint::Type;
		const CombatSelectConstraint aim = skill.GetSelectConstraint();
		const CharacterSide side = IsAttack(skill) ? who.상대진영() : who.characterSide;
		if(aim.type == Type::SelectSide)
			return new Data_CombatTarget(side);
		if(aim.type == Type::None)
			return new Data_CombatTarget(&who);
		if(IsAttack(skill)) {
			Data_Character *target = WeakestInReach(skill, who);
			return target ? new Data_CombatTarget(target) : nullptr;
		}
		return aim.isSelectable(&who, &who, who.characterOrder, who.characterSide) ? new Data_CombatTarget(&who)
		                                                                           : nullptr;
	}

	void Play(Data_Character &who)
	{
		struct Choice {
			Ref<Data_Skill> skill;
			Ref<Data_CombatTarget> target;
			int worth = 0;
		} best;
		for(const Ref<Data_Skill> &skill : who.전투스킬셋->GetAvailableActiveSkills()) {
			if(skill->id() == SkillID::Share_이동 || !skill->UsableNow())
				continue;
			const bool attack = IsAttack(*skill);
			if(!attack && who.현재방어도 > 0) // one guard is enough
				continue;
			const Ref<Data_CombatTarget> target = Aim(*skill, who);
			const int cost = std::max(1, skill->costAP());
			const int worth = attack ? 100 + 10 * skill->MajorMaxDamage() / cost : 50;
			if(target && worth > best.worth)
				best = {skill, target, worth};
		}
		if(!best.skill)
			return who.HandleAction_Stay(), Global_GraphicInterpreter::CancelWait();
		++uses;
		if(log)
			std::fprintf(stderr, "round %d: %s %s\n", Master_Combat::Datas::TurnCount(),
			             std::string(NameOf(best.skill->id())).c_str(), Field().c_str());
		who.HandleAction(best.skill.get(), best.target.get());
	}
};
