// The scenes that stand by themselves, each played by its key: they come to an end whoever is there, and leave the
// fight as they should.
#include "artifacts/artifact.h"
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/ending_type.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/waiting.h"
#include "engine/ui/button.h"
#include "game/screens.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "story/cut_scenes.h"
#include "story/talk_lines.h"

using Instance = Master_Combat::CombatInstance;
using 유물 = Global_CampaignData::유물;

namespace {

// Combat screens and field are put together by hand and the scene is only registered, so that a
// cut scene can be played without the usual beginning of a fight.
struct CutScenes : Screens {
	CutScenes()
	{
		Lay({"UI/Combat/Screens"});
		engine::Instantiate("Combat/Field");
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(false);
	}
	static void Meet(int set)
	{
		// Several fights follow each other within one test, so the old one is disposed of before
		// the next set is chosen. The characters are loaded last, once the set and the new combat
		// stand.
		Master_Combat::GlobalCommand::DisposeCombat();
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(set));
		Instance::Init();
		Instance::LoadCharacters(false, false);
	}
	// Chooses that answer wherever there are several. Gives back who is left, whether the fight is over, and what the
	// party holds of the story's artifacts.
	static std::string Play(const std::string &key, int answer)
	{
		const engine::RoutineHandle scene = Global_AsyncDelegate::StartRoutineDelegate(CutScene::Play(key));
		// Time moves in tenths of a second, at most 2000 of them, so a scene has 200 seconds to
		// end.
		for(int tenths = 0; scene->IsRunning() && tenths < 2000; ++tenths) {
			Stage::Advance(0.1f);
			// Counts down from the wanted answer to the first that exists. With answer 2, a
			// question that offers only one choice is still answered with 1, and the scene doesn't
			// hang.
			for(int choice = answer; choice > 0; --choice)
				if(const Object *button = Find("Dialogue/Dialogue/Choices/" + std::to_string(choice))) {
					button->Get<engine::Button>()->onClick();
					break;
				}
		}
		// This text takes the place of the usual result, so it fails any comparison in the table
		// and is what EndWithoutTheirActors looks for.
		if(scene->IsRunning())
			return "it never ends";
		// The parts always come in the same order, each with a space behind it: enemies, then the
		// end of the fight, then artifacts. "Mushroam Popo_Egg over bangle " means two enemies
		// left, the fight over and the bangle held.
		std::string left;
		for(const Data_Character *enemy : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy))
			left += std::string(NameOf(enemy->characterID())) + ' ';
		if(Instance::_combatIsEnd)
			left += "over ";
		for(const auto &[id, sign] : {std::pair{ArtifactID::생명의씨앗, "seed "},
		                              {ArtifactID::ID카드, "card "},
		                              {ArtifactID::고풍스러운뱅글, "bangle "}}) {
			if(유물::Has활성화된유물(id))
				left += sign;
			// Taken away after it has been noted, so that the next case doesn't find an artifact
			// from this one.
			유물::Remove유물(id);
		}
		return left;
	}
};

}

TEST_F(CutScenes, LeaveTheFightAsTheyShould)
{
	struct Case {
		const char *key;
		int set, answer;
		const char *left;
	};
	// An empty result means that no enemy is left, the fight isn't marked as over and none of the
	// three artifacts is held. HARKINSGS stands here twice because its answer decides: 1 leaves
	// Harkins, 2 ends the fight and gives the card.
	constexpr Case cases[] = {
	    {"LEYLIADIE", 3600, 1, ""},
	    {"LEYLIACURE", 3600, 1, ""},
	    {"HARKINSGS", 4600, 1, "Harkins "},
	    {"HARKINSGS", 4600, 2, "over card "},
	    {"HARKINSES", 4600, 1, "Harkins "},
	    {"HARKINSSP", 4600, 1, "Harkins "},
	    {"HARKINSDEAD", 4600, 1, ""},
	    {"HARKINSDATAP", 2400, 1, "HologramHarkins "},
	    {"HARKINSDATAR", 2401, 1, "HologramHarkins "},
	    {"CROYDON", 6000, 1, "Gilia Croydon "},
	    {"GILIAPHASE", 6000, 1, "Croydon "},
	    {"GILIADIE", 6000, 1, ""},
	    {"GILIANUMAN", 2501, 1, "Gilia_Numan "},
	    {"GILIAPASS", 5600, 1, "LastrySlayer "},
	    {"DOCTOR1", 1700, 1, "Doctor "},
	    {"DOCTOR2", 1700, 1, "Doctor "},
	    {"LSKILL", 5600, 1, ""},
	    {"LSPASS", 5600, 1, ""},
	    {"QUENCAVE", 103, 1, "Mushroam Popo_Egg over bangle "},
	};
	for(const Case &each : cases) {
		Meet(each.set);
		EXPECT_EQ(Play(each.key, each.answer), each.left) << each.key;
	}
}

// Its own blaster has moved it to the back.
TEST_F(CutScenes, FindTheSlayerWhereItFell)
{
	Meet(5600);
	const Ref<Data_Character> slayer = Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 1);
	// The slayer is fetched before the move, so the reference stays with it whatever its place.
	// The speaker's tag must then still lead to the same character.
	Master_Combat::GlobalCommand::MoveCharacterOrder(slayer.get(), 2);
	EXPECT_EQ(TalkLines::화자추출("<x_1>", nullptr), slayer);
	유물::AddNew유물(ArtifactID::고풍스러운뱅글);
	// With the bangle the same key ends differently from the table above, where nobody was left:
	// the slayer still counts as available, though its figure is switched off.
	EXPECT_EQ(Play("LSKILL", 1), "LastrySlayer bangle ");
	EXPECT_FALSE(slayer->graphic->GetObject().IsActive());
}

TEST_F(CutScenes, QuenIsHeardWhereSheStands)
{
	Meet(5600);
	UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL,
	                 Global_DataSheetLoader::Instance().GetDLEventTableData("DLEVENT_120020"));
	Object &bubble = WaitFor("Talk/Talk/Bubble");
	const std::string line = KeyExtension::GetText("DLEVENT_120020_2");
	// Up to 1200 frames. The comparison takes the end of the stored line, since that may hold more
	// in front than the bubble shows.
	for(int frame = 0; frame < 60 * 20 && !line.ends_with(TextOf(*bubble.Find("Bubble/Paper/Text"))); ++frame)
		player::Wait();
	const Data_Character *quen = Master_Combat::Datas::GetCutSceneCharacter(0);
	ASSERT_TRUE(quen);
	// Only the horizontal place is compared; the bubble's height is left open.
	EXPECT_NEAR(bubble.Position().x, quen->graphic->GetObject().Position().x, 0.1f);
}

TEST_F(CutScenes, EndWithoutTheirActors)
{
	// Only the ending is asked for here, not what is left. QUENPHASE and QUENDIE have no row in
	// the table above and are played only in this test.
	for(const char *key :
	    {"LEYLIADIE",    "LEYLIACURE", "HARKINSGS",  "HARKINSES", "HARKINSSP",  "HARKINSDEAD", "HARKINSDATAP",
	     "HARKINSDATAR", "CROYDON",    "GILIAPHASE", "GILIADIE",  "GILIANUMAN", "GILIAPASS",   "QUENCAVE",
	     "QUENPHASE",    "QUENDIE",    "DOCTOR1",    "DOCTOR2",   "LSKILL",     "LSPASS"}) {
		Meet(103);
		EXPECT_NE(Play(key, 1), "it never ends") << key;
	}
}

// Whoever meets Croydon again knows what he has to say: she only appears.
TEST_F(CutScenes, CroydonSpeaksOnce)
{
	struct : engine::Mortal {
	} ear;
	int said = 0;
	UI::Register_UIEvent(UIEventID::Combat_ShowSimpleDialog, &ear, [&said](Data_Dialog *) { ++said; });
	for(int meeting = 0; meeting < 2; ++meeting) {
		Meet(6000);
		// Set back after the fight is loaded and before the scene is played, at both meetings. The
		// check at the end therefore speaks of the second meeting alone; the first may have as
		// many lines as it likes.
		said = 0;
		EXPECT_EQ(Play("CROYDON", 1), "Gilia Croydon ");
	}
	EXPECT_EQ(said, 0);
}

// Somebody who wears the necklace sees who stood before the slayer earlier, and then fights it.
TEST_F(Screens, TheNecklaceRemembersWhoPassedTheSlayer)
{
	// Stands in for the account as long as the test runs, and the destructor puts Nobody back even
	// if a wait throws. The comparison becomes 1 for the Nothingness ending and 0 for the others.
	struct HasBeenHome final : CampaignAccount {
		HasBeenHome() { Instance = this; }
		~HasBeenHome() { Instance = Nobody; }
		int GetEndingStatistic(EndingType type) const override { return type == EndingType::Nothingness; }
	} account;
	Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(5600));
	Show("Combat");
	WaitSeconds(6);
	EXPECT_FALSE(Hero().graphic) << "she isn't there yet";
	EXPECT_TRUE(Find("Dialogue/Dialogue/Bubble"));
	// Looks once a second, for a minute at most, and stops as soon as she has a figure, so the
	// length of the memory isn't fixed here.
	for(int seconds = 0; !Hero().graphic && seconds < 60; ++seconds)
		WaitSeconds(1);
	EXPECT_TRUE(Hero().graphic);
	EXPECT_TRUE(WaitFor("Talk/Talk/Bubble").IsActive());
}
