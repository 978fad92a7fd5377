// Fights in a row, each harder, while the tower can't be played by hand yet.
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/ids/character_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/combat_tile_type.h"
#include "core/ids/scene_type.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "run/combat.h"
#include "run/reward.h"
#include "run/run_steps.h"
#include "skills/skill_set.h"

#include <algorithm>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;

namespace {

int fight = 0; // of this run

// The fights of a run go through the list in order: 0 and 1 are Monster, 2 is People, 3 and 4
// HardMonster, 5 UltraMonster, and from 6 on the index stays at the last entry, Elite.
void EnterFight()
{
	using enum CombatTileType;
	static constexpr CombatTileType kinds[] = {Monster, Monster, People, HardMonster, HardMonster, UltraMonster, Elite};
	월드::PrepareCombatSet(kinds[std::min<std::size_t>(fight++, std::size(kinds) - 1)]);
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Combat);
}

// The old campaign is deleted before a new one is made, and the count goes back to 0 before
// EnterFight reads it; otherwise a new run would begin with the hard fights of the last.
void StartRun()
{
	DeleteCampaign();
	Global_CharacterDataGenerator::ForgetTheGone();
	Global_Random::Init();
	CreateNewCampaign({CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {},
	                  0);
	월드::SetFloor(1);
	fight = 0;
	EnterFight();
}

// Something new is learned between two fights, as soon as the points suffice.
void LearnThenGoOn()
{
	// Up to three skills that can be trained right now. With none of them the next fight begins at
	// once.
	std::vector<Ref<Data_Reward>> cards;
	for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
		if(cards.size() < 3 && 스킬트리::Trainable(skill->id()))
			cards.push_back(Data_Reward::CreateReward_Skill(skill->id()));
	if(cards.empty())
		return EnterFight();
	const Ref<Data_RewardSet> set = new Data_RewardSet(std::move(cards), 0);
	// Training one may leave points for another, so the choice is offered again until nothing is
	// trainable, and that call enters the fight.
	const auto onSelect = [](Data_Reward *chosen, engine::Component *) {
		스킬트리::Train(chosen->skillID());
		LearnThenGoOn();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::보상선택, set.get(), onSelect);
}

void GoOn()
{
	Data_Character *hero = 캐릭터::PlayerCharacter();
	hero->ApplyWorld회복(hero->최대생명력() / 2);
	// Once the rewards have left the screen, and a full bag has been seen to.
	const auto isFree = [] { return !SceneHold::IsAny(); };
	// The hold is first looked at after the delay, so one that is set in the meantime still keeps
	// the next step waiting.
	Global_AsyncDelegate::InvokeDelay([isFree] { Global_AsyncDelegate::WaitUntil(isFree, LearnThenGoOn); }, 0.6f);
}

}

// Puts its own steps in place of what follows a combat, a camp and the end of a campaign, and must
// do so before StartRun leads into the first fight. A won fight goes on through GoOn and
// LearnThenGoOn to the next; the end of a campaign starts a new run.
void StartFights()
{
	RunSteps::전투완료처리 = [](bool backToWorld) {
		// The combat is disposed of in either case, and before GoOn prepares what comes next.
		Master_Combat::GlobalCommand::DisposeCombat();
		if(backToWorld)
			GoOn();
	};
	RunSteps::캠프 = GoOn;
	RunSteps::캠페인종료처리 = [](RecordType, EndingType) {
		UI::Call_UIEvent(UIEventID::Global_ShowMsg, "NOTICE_DEFEAT");
		Global_AsyncDelegate::InvokeDelay(StartRun, 2.5f);
	};
	StartRun();
}
