// Walks the tower without a window: throws the dice, chooses among ways, events and cards, and fights, from the first
// step to the score. Derive from it to answer what your own screens would.
//
//     Climber climber;
//     climber.Begin();
//     while(climber.IsClimbing()) climber.Step();
#pragma once

#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/ids/character_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/dice_type.h"
#include "core/ids/shop_type.h"
#include "core/ids/tile_type.h"
#include "core/popup_data.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/dice.h"
#include "run/fight_rewards.h"
#include "run/floor_map.h"
#include "run/random_event.h"
#include "run/reward.h"
#include "run/run_steps.h"
#include "run/scene_master.h"

#include <gtest/gtest.h>

#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>

// The title, as far as the rules need one.
struct Master_TestTitle : Global_SceneManager::SceneMaster {
	// Makes Title the current scene, which IsClimbing() waits for after the score, and drops the
	// campaign so that the next one begins or continues from nothing in memory.
	void OnCreate() override
	{
		SceneMaster::OnCreate();
		Global_SceneManager::RegisterCurrentScene(SceneType::Title);
		RunSteps::ForgetCampaign();
	}
};

class Climber : public engine::Mortal {
public:
	// Scenes with nothing in them but their masters.
	Climber()
	{
		// Static, so that the component is registered once per process, however many climbers
		// there are.
		static const engine::ComponentType<Master_TestTitle> title{"Master_TestTitle"};
		const std::filesystem::path templates = folder / "templates";
		std::filesystem::create_directories(templates / "Scene");
		for(const auto &[scene, master] :
		    {std::pair("World", "Master_World"), {"Combat", "Master_Combat"}, {"Title", "Master_TestTitle"}})
			std::ofstream(templates / "Scene" / (std::string(scene) + ".yaml")) << "components: [" << master << ": {}]";
		// The floors come from the real assets. They have to be copied before the folder is
		// switched, since nothing is read from the old one afterwards.
		for(const char *boards : {"FloorMap.yaml", "FloorMap"})
			std::filesystem::copy(std::filesystem::path(assets) / "templates" / boards, templates / boards,
			                      std::filesystem::copy_options::recursive |
			                          std::filesystem::copy_options::overwrite_existing);
		engine::SetAssetsFolder(folder);
		// Before the first scene loads, so that no event is raised without somebody to answer it.
		Answer();
		Global_SceneManager::LoadSceneAsync("Title");
		engine::Stage::Advance(0.1f);
	}
	// The old assets folder is set again before the temporary one is deleted, so that the engine
	// isn't left pointing at a folder that is gone.
	virtual ~Climber()
	{
		engine::Stage::Clear();
		Global_UIEventSystem::Clear_SceneLocalUIEvent();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
		RunSteps::ForgetCampaign();
		engine::SetAssetsFolder(assets);
		std::filesystem::remove_all(folder);
	}

	void Begin(CharacterID hero = CharacterID::Scarlett_Warrior, int level = 0,
	           const Data_StartQuestionOption &answers = {})
	{
		// Makes IsClimbing() true again after an earlier run. The other counters go on, and oaths
		// have to be filled in before this call.
		scores = 0;
		RunSteps::BeginCampaign({CampaignMode::시련의탑, level, hero, CampaignBonus::None, oaths, 0, {}}, answers, 0);
	}

	// The program ends without a word, and starts again.
	virtual void StartAgain()
	{
		// These tasks belong to the run that was broken off, and some hold callbacks into its
		// scenes. With answers at 0 too, the same place leads to the same choices as before.
		todo.clear();
		answers = 0;
		engine::Stage::Clear();
		Global_SceneManager::LoadSceneAsync("Title");
		engine::Stage::Advance(0.1f);
	}
	// Comes back through the save, so it fails the test if there is none to continue.
	void BeKilled()
	{
		StartAgain();
		EXPECT_TRUE(RunSteps::ContinueCampaign());
	}

	void Step()
	{
		engine::Stage::Advance(0.3f);
		// Nothing is done while a scene changes; the task waits for a later step.
		if(!todo.empty() && !Global_SceneManager::isSceneChanging) {
			// Taken out of the queue before it runs, because a task may add others or, by way of
			// the score, clear the queue.
			const auto next = std::move(todo.front());
			todo.pop_front();
			next();
		}
	}

	static bool HasSave() { return Global_CampaignSaveLoadHelper::IsFlag(SaveFlagKey::is진행중캠페인존재); }
	// A score alone doesn't end it: the confirmation still has to lead back to the title. Before
	// the first score it is true even on the title.
	bool IsClimbing() const { return scores == 0 || Global_SceneManager::CurrentScene() != SceneType::Title; }

	// Where it stands, for when it stands there for ever.
	std::string Place() const
	{
		using Global_CampaignData::월드;
		const TilePosition at = 월드::PlayerLogicalPos();
		return "floor " + std::to_string(월드::CurrentFloor()) + " at " + std::to_string(at.x) + ", " +
		       std::to_string(at.y) + ", scene " +
		       std::to_string(static_cast<int>(Global_SceneManager::CurrentScene())) + ", fight " +
		       월드::CurrentCombatSetKey() + ", " + std::to_string(tiles) + " throws";
	}

	// Collects the places where a way can end, going down each fork in order. The pointers lead
	// into the way that was given, so that one has to be kept as long as they are used.
	static std::vector<const Data_Path *> EndsOf(const Data_Path &way)
	{
		if(!way.HasSubPath())
			return {&way};
		std::vector<const Data_Path *> ends;
		for(const Ref<Data_Path> &branch : way.subPaths)
			std::ranges::copy(EndsOf(*branch), std::back_inserter(ends));
		return ends;
	}

	int scores = 0, tiles = 0, fights = 0, highestFloor = 0;
	int answers = 0; // in events of this tile or fight, some of which lead back to where they began
	bool isWon = false;
	bool isInvincible = true;        // wins every fight, is never tired, and doesn't die on the way
	std::vector<MagnaCartaID> oaths; // that a run begins with

protected:
	// As a person would, one thing after the other.
	void Do(std::function<void()> what) { todo.push_back(std::move(what)); }

	// Depends on where the run stands and on nothing else, so that it chooses the same when it comes there again.
	static int Choose(std::size_t count, int again = 0)
	{
		using namespace Global_CampaignData;
		const TilePosition at = 월드::PlayerLogicalPos();
		// On floor 1 at 0, 0 just after sleep this is 7919. 7919 ^ 61 makes 7890, so of 4 choices
		// it takes number 2. With again at 1 it is 14070 ^ 109 = 13979, which takes number 3.
		// Unsigned, so that negative coordinates can't give a negative index.
		const unsigned mix = static_cast<unsigned>(월드::CurrentFloor() * 7919 + at.x * 104729 + at.y * 1299709 +
		                                           환경::timeAfterSleep() * 31 + again * 6151);
		// The count must not be 0, as it is what we divide by.
		return static_cast<int>((mix ^ mix >> 7) % count);
	}

	template <class... Args, class Handler> void On(const UIEvent<Args...> &event, Handler handler)
	{
		// Permanent, because the handlers are registered once and have to last through all the
		// scenes of a run.
		Global_UIEventSystem::Register_UIEvent(event, this, handler, EventRegistOption::Permanent);
	}

	virtual void OnScore() {}
	virtual void Sleep() {}
	virtual void Dine() {}
	virtual int Buy(ShopType) { return 0; } // how many things
	// Picks a card for the offers that have a pack and leaves the others as they are. The cards
	// have to be set before Take().
	virtual void TakeRewards(FightRewards &rewards)
	{
		for(FightRewards::Offer &offer : rewards.offers)
			if(offer.pack)
				offer.card = offer.pack->rewards[ChooseCard(*offer.pack)];
		rewards.Take();
	}
	virtual int ChooseCard(const Data_RewardSet &set) { return Choose(set.rewards.size()); }
	// Returns one of the numbers in open, not a position in it. Counting up answers varies the
	// choice when an event leads back to the same question; otherwise it could go round for ever.
	virtual int ChooseAnswer(const Data_RandomEvent &, const std::vector<int> &open)
	{
		return open[Choose(open.size(), answers++)];
	}
	// Returns a position in ends, unlike ChooseAnswer.
	virtual int ChooseEnd(const std::vector<const Data_Path *> &ends) { return Choose(ends.size()); }
	// Who and what makes room in a full party and a full bag; nobody and nothing if the new ones aren't wanted.
	virtual Data_Character *SendAwayFor(Data_Character & /*newcomer*/) { return nullptr; }
	virtual Consumable *LeaveBehindFor(Consumable & /*found*/) { return nullptr; }
	virtual void OnFight() {} // begins, or begins again
	virtual void ThrowDice()
	{
		using namespace Global_CampaignData;
		++tiles;
		answers = 0;
		highestFloor = std::max(highestFloor, 월드::CurrentFloor());
		Data_Character &hero = *캐릭터::PlayerCharacter();
		if(isInvincible) {
			hero.현재생명력 = hero.최대생명력();
			// Only makes up for stamina below zero: -3 gets 3 back, while 2 gets nothing.
			캐릭터::RestoreStamina(std::max(-캐릭터::PlayerStamina(), 0));
		}
		// Before the boss there is nothing to throw; the last tile is handled directly.
		if(월드::needToBossBattle())
			return Global_UIEventSystem::Call_UIEvent(UIEventID::World_HandleTileEvent, 월드::GetLastTile());
		// The dice may already lie there if the game has asked for every number.
		if(dice.empty())
			dice = RollDice();
		if(CanRollAgain() && ThrowsAgain(dice))
			dice = RollAgain();
		std::vector<Ref<Data_Path>> throws; // they keep the ways that branch off them
		std::vector<const Data_Path *> ends;
		std::vector<Data_Dice *> thrown; // for each end
		for(const Ref<Data_Dice> &each : dice) {
			throws.push_back(each->Way());
			std::ranges::copy(EndsOf(*throws.back()), std::back_inserter(ends));
			// Fills only the new places, so a die with two ends and one with a single end give A,
			// A, B. That way an end and its die share an index.
			thrown.resize(ends.size(), each.get());
		}
		const int choice = ChooseEnd(ends);
		ChooseDie(*thrown[choice]);
		Global_UIEventSystem::Call_UIEvent(UIEventID::World_On타일좌표선택, ends[choice]->entirePath().get(),
		                                   thrown[choice]->IsBackwards());
		// Only now, since thrown points to these dice up to the call above.
		dice.clear();
	}

	virtual bool ThrowsAgain(const RolledDice &) { return false; } // for stamina, and every number
	void Tell(Ref<Data_RandomEvent> event)
	{
		std::vector<int> open;
		for(int i = 0; i < 5; ++i)
			if(event->buttons[i] && event->buttons[i]->condition->ConditionCheck())
				open.push_back(i);
		// Leaves the method when it fails, so that ChooseAnswer isn't asked to choose from
		// nothing.
		ASSERT_FALSE(open.empty()) << "no way out of event " << event->eventID;
		// What follows is told in a later step. Without a next part the event is over.
		if(const Ref<Data_RandomEvent> next = ChooseInRandomEvent(*event, ChooseAnswer(*event, open)))
			Do([this, next] { Tell(next); });
	}

private:
	void Answer()
	{
		using enum TileType;
		On(UIEventID::World_OpenDiceUI, [this] {
			dice.clear();
			Do([this] { ThrowDice(); });
		});
		// Doesn't throw by itself, but lays out the dice that the next ThrowDice() finds.
		On(UIEventID::World_RollDiceUI_All, [this] { dice = RollEveryNumber(); });
		On(UIEventID::Share_OpenRestUI, [this](std::function<void()> onEnd) {
			Do([this, onEnd] {
				Sleep();
				onEnd();
			});
		});
		On(UIEventID::Share_OpenFeastUI, [this](std::function<void()> onEnd) {
			Do([this, onEnd] {
				Dine();
				onEnd();
			});
		});
		On(UIEventID::Share_OpenShopUI, [this](ShopType type, const std::function<void(int)> &onEnd) {
			Do([this, type, onEnd] {
				const int bought = Buy(type);
				// A shop that was opened without a callback is one on a tile, and that tile has to
				// be told that its event is over.
				if(onEnd)
					onEnd(bought);
				else
					Global_UIEventSystem::Call_UIEvent(UIEventID::World_OnTileEventEnd, Shop, false, true);
			});
		});
		On(UIEventID::Share_OpenRandomEventUI, [this](Data_RandomEvent *event, std::function<void()> onEnd) {
			// Kept until the event closes, which may be several questions later.
			endOfEvent = onEnd;
			// Wrapped in a Ref, so that the event is still there when the task gets its turn.
			Do([this, event = Ref<Data_RandomEvent>(event)] { Tell(event); });
		});
		On(UIEventID::Share_CloseRandomEventUI, [this] {
			// Emptied before it is called, so that it runs once, and a new event opened by the
			// callback can store its own end here.
			if(const auto onEnd = std::exchange(endOfEvent, nullptr))
				onEnd();
		});
		On(UIEventID::Share_OpenChoiceRewardUI,
		   [this](ChoiceRewardTitle title, Data_RewardSet *set, const UIEventID::OnChooseReward &onSelect) {
			   const auto choose = [this, set = Ref<Data_RewardSet>(set), onSelect] {
				   onSelect(set->rewards.at(ChooseCard(*set)).get());
			   };
			   // This one is answered at once instead of being queued.
			   if(title == ChoiceRewardTitle::흑우상보상) // in the middle of something else
				   choose();
			   else
				   Do(choose);
		   });
		On(UIEventID::Share_OpenChangeConsumableUI, [this](Consumable *found, std::function<void()> onEnd) {
			using Bag = Global_CampaignData::소모품;
			// Without anything left behind, the bag stays as it is and the found thing isn't
			// taken.
			if(const Ref<Consumable> left = LeaveBehindFor(*found))
				Bag::Exchange(left.get(), found);
			if(onEnd)
				Do(onEnd);
		});
		On(UIEventID::Share_OpenChangeAllyUI,
		   [this](Data_Character *newcomer, bool needsSkills, std::function<void()> onEnd) {
			   using Party = Global_CampaignData::캐릭터;
			   // The party changes at once, and only what comes after it waits for the next step.
			   if(Data_Character *leaving = SendAwayFor(*newcomer))
				   Party::Exchange(leaving, newcomer, needsSkills);
			   else
				   Party::TurnAway(newcomer);
			   if(onEnd)
				   Do(onEnd);
		   });

		On(UIEventID::Combat_On전투씬로드, [this] {
			++fights;
			answers = 0;
			// No time passes for graphics that nobody watches.
			Global_GraphicInterpreter::SetInstant(true);
			OnFight();
		});
		On(UIEventID::Combat_OpenActionUI, [this](Data_Character *who) { Fight(*who); });
		On(UIEventID::Combat_OpenCombatRewardUI, [this](Data_CombatSet *fight, std::function<void()> onEnd) {
			Do([this, fight = Ref<Data_CombatSet>(fight), onEnd] {
				FightRewards rewards(*fight);
				TakeRewards(rewards);
				onEnd();
			});
		});

		On(UIEventID::Share_OpenScoreUI, [this](std::function<void()> onConfirm, bool won) {
			++scores;
			isWon = won;
			OnScore();
			// What is still waiting belongs to the run that has ended. It has to go before the
			// confirmation is queued, or that would be lost with it.
			todo.clear();
			Do(onConfirm);
		});
		// Says yes to everything; the function is copied, so the panel may be gone by then.
		On(UIEventID::Share_OpenYesNoPopUp, [this](const Data_YesNoPanel &panel) { Do(panel._onYes); });
		On(UIEventID::Combat_LoadEndingScene,
		   [this](const Data_EndingParameter &, std::function<void()> onEnd) { Do(onEnd); });
	}

	// With isInvincible the enemies are dead before the character passes. Without it the character
	// only passes its turn, so a climber that is to win by itself needs its own version.
	virtual void Fight(Data_Character &who)
	{
		if(isInvincible)
			Master_Combat::GlobalCommand::SetDeadEnemy();
		who.HandleAction_Stay();
		// No screen will ever end the wait for the player's choice, so it is ended here.
		Global_GraphicInterpreter::CancelWait();
	}

	// Read before the constructor's body switches folders, so that the destructor can go back to
	// it.
	const std::string assets = engine::AssetsFolder();
	// Carries the process number, so that tests running side by side don't delete each other's
	// folder.
	const std::filesystem::path folder =
	    std::filesystem::path(testing::TempDir()) / ("climber" + std::to_string(getpid()));
	RolledDice dice; // that lie on the table
	std::deque<std::function<void()>> todo;
	std::function<void()> endOfEvent;
};
