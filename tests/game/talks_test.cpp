// Walks every talk to its end: with everybody whom the party may meet, through every answer. Whoever the game doesn't
// have yet is left out, so this grows with it.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "characters/interpreter.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/shop_type.h"
#include "core/local_save.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "game/screens.h"
#include "items/consumable.h"
#include "player.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "run/condition_keys.h"
#include "run/dialogue.h"
#include "run/fight_dialogue.h"
#include "skills/skill_set.h"
#include "story/talk_finder.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using engine::Object;
using engine::Stage;
using UI = Global_UIEventSystem;
using Instance = Master_Combat::CombatInstance;
using Party = Global_CampaignData::캐릭터;
using enum CharacterID;

namespace {

// Keeps a run going and tries the answers in it. Begin sets up the run and listens for the
// commands that load a row of talk. WalkAll collects rows and has Follow play them, one answer at
// a time. A row that this leads to comes back through Reach and is walked in its turn.
struct Walker : testing::Test, engine::Mortal {
	Walker()
	{
		EffectControl::Activate();
		engine::SetInfoLogged(false);
		engine::SetScreenSize({1280, 720});
	}
	~Walker() override
	{
		Leave();
		engine::SetInfoLogged(true);
	}

	// A new run of this hero, whose standing is so and so.
	void Begin(CharacterID hero, int standing)
	{
		Leave();
		// The seed has to be set before Init, so that each run starts from the same one.
		Global_LocalSaveLoadHelper::SaveRandomSeedData("생성기|7:0");
		Global_Random::Init();
		Global_CampaignData::CreateNewCampaign({CampaignMode::시련의탑, 0, hero, CampaignBonus::None, {}, 0, {}}, {},
		                                       0);
		Global_CampaignData::월드::SetFloor(1);
		Party::성향::SetPlayerVp(standing);
		Global_CampaignData::유물::금화::Add(500, Arrival::Quiet);
		engine::Instantiate("UI/Global");
		engine::Instantiate("Combat/Field");
		engine::Instantiate("UI/Combat/Screens");
		for(auto *side : {&Instance::_alliesPos, &Instance::_enemiesPos}) // nobody looks at their hit points
			for(Instance::Stand &stand : *side)
				stand.hud = nullptr;
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(false);
		// Runs whenever a talk loads a row. The row that Follow starts with comes this way as well
		// as the one after it, so Follow has to tell them apart.
		for(const auto &command : {UIEventID::Combat_LoadDLEvent_FromRootDL, UIEventID::Combat_LoadDLEvent_FromPrevDL})
			UI::Register_UIEvent(command, this, [this](const DLEventTableData *row) {
				Reach(row);
				hasGoneOn = true;
			});
		// The shop is left the moment it opens, or the talk would wait for a customer.
		UI::Register_UIEvent(UIEventID::Share_OpenShopUI, this, [](ShopType, const auto &onEnd) { onEnd(1); });
	}
	static void Leave()
	{
		EndGame();
		Stage::Advance(0.01f); // time goes on as usual
		Global_CharacterDataGenerator::ForgetTheGone();
	}
	static void Meet(const Ref<Data_CombatSet> &fight)
	{
		using Bag = Global_CampaignData::소모품;
		// The bag and the gold are brought back to the same state before an answer is tried, so
		// what an earlier one cost can't rule out the next.
		for(Consumable *item : Bag::availableConsumableList())
			Bag::소모품제거(item);
		if(Members<ConsumableRow>::Find(ConsumableID::비상식량))
			Bag::TryAdd소모품(ConsumableID::비상식량);
		Global_CampaignData::유물::금화::Add(500 - Global_CampaignData::유물::금화::CurrentAmount(), Arrival::Quiet);
		Master_Combat::GlobalCommand::DisposeCombat();
		Global_CampaignData::월드::SetCurrentCombatSet(fight);
		Instance::Init();
		Instance::LoadCharacters(false, false);
	}
	static void Press(Object *object)
	{
		// A lookup gives null for what isn't on the screen, so Follow can press whatever might be
		// there without asking first.
		if(object && object->IsActive())
			object->Get<engine::Button>()->onClick();
	}
	// With all that might have come in its place.
	void Reach(const DLEventTableData *row)
	{
		// A row may have been drawn by chance from several. If it was, the others count as reached
		// too: of three candidates, three are walked though one came up. Otherwise a null row adds
		// nothing.
		const auto &drawn = Global_PossibleDLEventFinder::Finder::PossibleDatas();
		if(std::ranges::count(drawn, row))
			reached.insert(drawn.begin(), drawn.end());
		else if(row)
			reached.insert(row);
	}
	// Says whether the talk comes to its next part, or to its end.
	bool Follow(const DLEventTableData &row, int answer);
	using Rows = std::set<const DLEventTableData *>;
	void WalkAll(const std::function<Ref<Data_CombatSet>()> &meet, Rows toldAnyway = {});

	Rows reached;                      // in the present fight
	std::map<std::string, Rows> walks; // with the same people
	std::set<std::string> walked;      // of all talks
	bool hasGoneOn = false;
	std::set<std::string> errors;
	// Whatever is logged beyond Info fails the test at its end. It is declared after errors, so it
	// stops listening before they are gone.
	std::shared_ptr<void> ear = engine::ListenToLog([this](engine::LogLevel level, std::string_view line) {
		if(level != engine::LogLevel::Info)
			errors.emplace(line);
	});
};

std::string NamesOf(const Master_Combat::Places &people)
{
	// An empty place is written as a dash, so the same people in other places make another key.
	std::string names;
	for(const Ref<Data_Character> &each : people)
		names += each ? each->ToString() + ' ' : "- ";
	return names;
}

bool IsThere(const DLEventTableData::Choice &choice) { return !NullKeyExtension::IsNullKey(choice.text); }

// Whether it can be chosen, and the game has all that it gives.
bool CanBeTaken(const DLEventTableData::Choice &choice)
{
	for(const std::string &trigger : choice.triggers)
		if(trigger.starts_with("GETA_") || trigger.starts_with("REPLACEA_"))
			if(!Members<ArtifactRow>::Find(Key::GetID<ArtifactID>(trigger)))
				return false;
	return ToCondition(choice.conditions)->ConditionCheck();
}

bool Walker::Follow(const DLEventTableData &row, int answer)
{
	UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL, &row);
	// Cleared after the call, because the call itself sets it through the listener in Begin. From
	// here on it means that the talk has moved past this row.
	hasGoneOn = false;
	// Each step is a second, and 300 of them without a next part count as stuck. What might be
	// asked on the way is pressed blindly: the answer, a target, the end of a trade, a password.
	for(int step = 0; step < 300 && !hasGoneOn; ++step) {
		Stage::Advance(1);
		Object &scene = Stage::SceneRoot();
		if(Object *choices = scene.Find("Screens/Talk/Talk/Choices"); choices && choices->IsActive())
			Press(choices->Find(std::to_string(answer + 1)));
		Press(scene.Find("Screens/Talk/Talk/Hurry"));
		for(const char *place : {"Enemy0", "Enemy1", "Enemy2"})
			Press(scene.Find(std::string("Screens/SelectTargetArea/TargetSelection/") + place));
		Press(scene.Find("Screens/Pages/Trade/Trade/End"));
		if(Object *word = scene.Find("Screens/Pages/Password/Password/Board/Input")) {
			word->Get<engine::TextInput>()->SetText("YDHH");
			word->Get<engine::TextInput>()->onChange("YDHH");
			Press(scene.Find("Screens/Pages/Password/Password/Board/Enter"));
		}
	}
	// Kept before the talk is closed, since closing it with null sets hasGoneOn and would make a
	// stuck talk look finished.
	const bool isOver = hasGoneOn;
	if(Dialogue::IsShowing())
		UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromPrevDL, nullptr);
	return isOver;
}

void Walker::WalkAll(const std::function<Ref<Data_CombatSet>()> &meet, Rows toldAnyway)
{
	Meet(meet());
	reached = std::move(toldAnyway);
	for(const FightDialogue &dialogue : DialogueOf(*Instance::_combatSet))
		Reach(Global_PossibleDLEventFinder::GetDLEventTableData(dialogue.eventKey, -1));
	// What these people have already told isn't walked again with them, even in a later run with
	// another standing.
	Rows &done = walks[NamesOf(Instance::Enemies())];
	// Goes on until a round finds nothing new. If two first rows lead to three more, reached grows
	// from 2 to 5, the second round walks those three, and with still 5 at its end the loop stops.
	// No rows at all means no round.
	for(std::size_t before = 0; before != reached.size();) {
		before = reached.size();
		// Goes over a copy, since Follow adds to the set. What it adds waits for the next round.
		for(const DLEventTableData *row : Rows(reached)) {
			if(!done.insert(row).second)
				continue;
			walked.insert(row->key);
			const bool isAuto = row->choicebtn[0].text == "AUTO";
			for(int answer = 0; answer < (isAuto ? 1 : 3); ++answer) {
				if(!isAuto && (!IsThere(row->choicebtn[answer]) || !CanBeTaken(row->choicebtn[answer])))
					continue;
				// Each answer gets a fresh fight, because the one before may have ended it or
				// changed who is in it.
				Meet(meet());
				EXPECT_TRUE(Follow(*row, answer)) << row->key << " stays at answer " << answer;
			}
		}
	}
}

Ref<Data_CombatSet> People(const std::vector<CharacterID> &who, CharacterID captive)
{
	std::array<Ref<Data_Character>, 3> enemies;
	for(std::size_t i = 0; i < who.size(); ++i) {
		enemies[i] = Global_CharacterDataGenerator::GetCharacterData(who[i]);
		enemies[i]->characterSide = CharacterSide::Enemy;
		enemies[i]->characterOrder = static_cast<int>(i);
	}
	const Ref<Data_Character> back = Global_CharacterDataGenerator::GetCharacterData(captive);
	// The captive stands apart from the three enemies: neutral, with -1 for a place.
	back->characterSide = CharacterSide::Nuetral;
	back->characterOrder = -1;
	return new Data_CombatSet(TileType::People, {}, enemies, back, "", "", "");
}

}

// What all peoples have to say, alone and with others. What they say depends on a lot; here they say all of it.
TEST_F(Walker, ComesToTheEndOfTheTalksOfThePeoples)
{
	struct Meeting {
		std::vector<std::string_view> lists;
		std::vector<CharacterID> people;
	};
	const Meeting meetings[] = {
	    {{"hs"}, {Halfrin_SlowHand}},
	    {{"h"}, {Halfrin_SlowHand, Halfrin_SlowHand}},
	    {{"es"}, {Elf_Wanderer}},
	    {{"e"}, {Elf_Wanderer, Elf_Wanderer}},
	    {{"ds"}, {Drokan_Servant}},
	    {{"d"}, {Drokan_Servant, Drokan_Servant}},
	    {{"h", "e", "he"}, {Halfrin_SlowHand, Elf_Wanderer}},
	    {{"h", "d", "hd"}, {Drokan_Servant, Halfrin_SlowHand}},
	    {{"e", "d", "ed"}, {Elf_Wanderer, Drokan_Servant}},
	    {{"h", "e", "d", "he", "hd", "ed", "hed"}, {Drokan_Blacksmith, Elf_Wanderer, Halfrin_SlowHand}},
	    {{"fs"}, {Feline_Private}},
	    {{"f"}, {Feline_Private, Feline_Private}},
	    {{"ss"}, {Slave_Chaser}},
	    {{"s"}, {Slave_Merchant, Slave_Chaser}},
	    {{"zs"}, {Zheral_Layman}},
	    {{"z"}, {Zheral_Priest, Zheral_Layman}},
	};
	Begin(Scarlett_Warrior, 0);
	for(const auto &[lists, people] : meetings)
		for(const CharacterID captive : {Halfrin_SlowHand, Elf_Wanderer, Drokan_Servant}) {
			// These are walked whether or not the finder would bring them up, together with what
			// they lead to.
			Rows rows;
			for(const std::string_view list : lists)
				for(const DLEventTableData *row : pack.GetPossibleDLEvent_PartyCombi(list))
					rows.insert(row);
			WalkAll([&] { return People(people, captive); }, std::move(rows));
		}
	// Sixteen meetings with three captives make 48 walks. This notices if they found too little to
	// say.
	EXPECT_GT(walked.size(), 240u);
	EXPECT_EQ(errors, std::set<std::string>());
}

// Every fight that somebody has something to say in.
TEST_F(Walker, ComesToTheEndOfTheStoryOfEachHero)
{
	for(const auto &[hero, skill] : {std::pair{Scarlett_Warrior, SkillID::Warrior_공격},
	                                 {Jade_Mage, SkillID::Mage_공격},
	                                 {Iris_Ranger, SkillID::Ranger_공격}}) {
		// A hero whose skill has no row isn't in the game yet and is passed over.
		if(!Members<SkillRow>::Find(skill))
			continue;
		for(const int standing : {0, 60}) {
			Begin(hero, standing);
			// The lambda makes the fight anew from its index at each call, so no answer meets what
			// another has left behind.
			for(const BattleSetTableData &set :
			    ReadRows<BattleSetTableData>("", Global_DataSheetLoader::ReadFromPack("battle_sets.csv")))
				WalkAll([&] { return Global_CombatGenerator::GenerateNewCombatSet(set.index); });
		}
	}
	// Compared as sets, so that a failure prints the messages themselves.
	EXPECT_EQ(errors, std::set<std::string>());
}
