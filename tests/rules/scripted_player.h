// A plain player in place of the screens: hits where it hurts most for each action point, guards itself once a turn,
// and takes no time over anything.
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
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "run/fight_dialogue.h"
#include "run/reward.h"
#include "run/run_steps.h"
#include "skills/skill_set.h"
#include "stand_in.h"
#include "story/talk_finder.h"

#include <algorithm>
#include <functional>
#include <string>

// Answers the events that would open a screen, so a whole fight runs through within one call. The
// handlers point back to this object, which therefore has to live as long as fights are fought.
struct ScriptedPlayer : engine::Mortal {
	ScriptedPlayer()
	{
		using Bus = Global_UIEventSystem;
		Global_GraphicInterpreter::SetInstant(true);
		// Whoever has never been at death's door survives it.
		Global_LocalSaveLoadHelper::MiniGuideChecker::SetAsShowed(MiniGuideType::데들리);
		Bus::Register_UIEvent(
		    UIEventID::Combat_OpenActionUI, this, [this](Data_Character *who) { Play(*who); },
		    EventRegistOption::Permanent);
		Bus::Register_UIEvent(
		    UIEventID::Combat_OpenCombatRewardUI, this,
		    [this](Data_CombatSet *, const std::function<void()> &onEnd) {
			    // The reward screen opens after a victory, which makes this the sign of one. The
			    // fight waits for onEnd, so it has to be called here.
			    won = true;
			    onEnd();
		    },
		    EventRegistOption::Permanent);
		Bus::Register_UIEvent(UIEventID::Share_OpenChoiceRewardUI, this,
		                      [](ChoiceRewardTitle, Data_RewardSet *set, const UIEventID::OnChooseReward &onSelect) {
			                      // Takes the first reward offered; an empty set makes at() throw.
			                      onSelect(set->rewards.at(0).get());
		                      });
		// The talks that a fight can't do without: Gilia comes and falls, the Slayer ends, and the
		// Doctor gets done with his patient.
		Bus::Register_UIEvent(
		    UIEventID::Combat_LoadDLEvent_FromRootDL, this,
		    [](const DLEventTableData *talk) {
			    // No talk becomes an empty key, which matches none of those below.
			    const std::string key = talk ? talk->key : "";
			    if(key == "DLEVENT_150000")
				    CallGilia();
			    else if(key == "DLEVENT_150030")
				    Global_PossibleDLEventFinder::GetDLEventTableData("END_RESULTKEY_NORM", -1);
			    else if(key == "DLEVENT_160020")
				    Global_PossibleDLEventFinder::GetDLEventTableData("END_RESULTKEY_FIXED", -1);
			    else if(key == "DLEVENT_120020" || key == "DLEVENT_120901")
				    Global_PossibleDLEventFinder::GetDLEventTableData("END_RESULTKEY_DEVEND", -1);
		    },
		    EventRegistOption::Permanent);
	}

	bool Fight(int battleSet)
	{
		Global_CampaignData::월드::PrepareCombatSet(battleSet);
		return FightPrepared();
	}
	// Whether the fight was won. One that is neither won nor lost hangs.
	bool FightPrepared()
	{
		// The flags belong to one fight and start anew, while uses goes on counting over all
		// fights of this player.
		won = lost = isEndless = false;
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Master_Combat::CombatInstance::Init();
		Master_Combat::CombatInstance::LoadCharacters(false, false);
		// Returns when the fight is over; by then the handlers have set won or lost.
		Master_Combat::StartCombat();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
		// Play ends an endless fight by killing the hero, which is reported as a defeat. That is
		// taken back here, so that neither flag is set.
		if(isEndless)
			won = lost = false;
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
				// Writes life and armour as 30+5, then the name and amount of each effect.
				text += " | " + each->ToString() + ' ' + std::to_string(each->현재생명력) + '+' +
				        std::to_string(each->현재방어도);
				for(const Ref<Effect> &effect : each->effectList.All())
					text += ' ' + std::string(NameOf(effect->id())) + ' ' + std::to_string(effect->EffectAmount());
			}
		return text;
	}

private:
	static constexpr int mostRounds = 300; // against somebody who can't die
	bool isEndless = false;

	// With a worth of 0 to begin with, an action has to promise something to be chosen at all. If
	// none does, skill stays null.
	struct Choice {
		Ref<Data_Skill> skill;
		Ref<Data_CombatTarget> target;
		float worth = 0; // for each action point
	};

	// Nothing follows the fight.
	const StandIn end{RunSteps::캠페인종료처리,
	                  [this](RecordType record, EndingType) { lost = record == RecordType::CombatDefeat; }};
	const StandIn camp{RunSteps::캠프, [] {}};

	// What a hit takes from somebody. What only wears down the armour counts less, and a kill more.
	static float Worth(Data_Skill &skill, Data_Character &who, Data_Character &target)
	{
		// Starts from the middle between the smallest and the largest damage and lets the skill
		// adjust it for this pair.
		DataEntity damage = DataEntity::고유데이터((skill.MajorMinDamage() + skill.MajorMaxDamage()) / 2);
		skill.Calc스킬자체로직(&who, &target, &damage);
		const int hits = skill.id() == SkillID::Warrior_더블슬래시 ? 2 : 1, hit = hits * damage.FinalValue();
		// Block and plating count together as armour. A hit of 15 on 5 armour and 20 life is worth
		// 10 + 0.7 * 5 = 13.5. With 10 life left it kills and is worth 10 + 12 = 22, and anything
		// beyond that life adds nothing.
		const int armour = target.현재방어도 + target.GetEffectValue(EffectID::철갑),
		          through = std::max(hit - armour, 0);
		return through >= target.현재생명력 ? static_cast<float>(target.현재생명력 + 12)
		                                    : static_cast<float>(through) + 0.7f * static_cast<float>(hit - through);
	}

	// Compares what one skill can do with the best so far and replaces that if it is better. Play
	// calls it for each usable skill in turn.
	static void Consider(Data_Skill &skill, Data_Character &who, Choice &best)
	{
		using Type = CombatSelectConstraint::Type;
		const CombatSelectConstraint aim = skill.GetSelectConstraint();
		const auto offer = [&](float worth, auto... target) {
			// A skill that costs nothing counts as if it cost one point, which also avoids a
			// division by zero. Of two equal offers the earlier one stays.
			worth /= static_cast<float>(std::max(1, skill.costAP()));
			if(worth > best.worth)
				best = {&skill, new Data_CombatTarget(target...), worth};
		};
		// A skill without damage prediction is taken for a guard and aimed at the user. It is
		// offered while there is no block. Below two fifths of full life it is worth 11, otherwise
		// 8: with 90 at most, 35 life give 175 < 180 and so 11, but 36 give 8.
		if(!skill.UseDamagePrediction()) { // one guard is enough
			if(who.현재방어도 == 0 &&
			   (aim.type != Type::SelectSingle || aim.isSelectable(&who, &who, who.characterOrder, who.characterSide)))
				offer(who.현재생명력 * 5 < who.최대생명력() * 2 ? 11.f : 8.f, &who);
			return;
		}
		// Adds up what the skill takes from everybody on the other side, for skills that hit the
		// whole side. Those with a single target are offered once for each enemy they can reach.
		float all = 0;
		for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(who.상대진영())) {
			const float worth = Worth(skill, who, *each);
			all += worth;
			if(aim.type == Type::SelectSingle &&
			   aim.isSelectable(&who, each, each->characterOrder, each->characterSide))
				offer(worth, each);
		}
		if(aim.type == Type::SelectSide)
			offer(all, who.상대진영());
	}

	// Runs each time the action screen would open and does one thing, so a turn with several
	// action points comes through here several times.
	void Play(Data_Character &who)
	{
		// Without this a fight that nobody can win would not end. The hero's death closes it, and
		// the flag tells FightPrepared that it was no real defeat.
		if(Master_Combat::Datas::TurnCount() > mostRounds) {
			isEndless = true;
			return Global_CampaignData::캐릭터::PlayerCharacter()->ApplyCombatDead(false);
		}
		Choice best;
		// Moving is left out, so this player changes place only when a skill or somebody else
		// moves it.
		for(const Ref<Data_Skill> &skill : who.전투스킬셋->GetAvailableActiveSkills())
			if(skill->id() != SkillID::Share_이동 && skill->UsableNow())
				Consider(*skill, who, best);
		// With nothing worth doing the turn has to be given up explicitly, or the fight would wait
		// for an action.
		if(!best.skill)
			return who.HandleAction_Stay(), Global_GraphicInterpreter::CancelWait();
		++uses;
		if(log)
			std::fprintf(stderr, "round %d: %s %s\n", Master_Combat::Datas::TurnCount(),
			             std::string(NameOf(best.skill->id())).c_str(), Field().c_str());
		// best holds the skill and the target until the action is through.
		who.HandleAction(best.skill.get(), best.target.get());
	}
};
