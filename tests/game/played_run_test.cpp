// The tower as it is played: by taps, through whatever comes.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/figure.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/consumable_id.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "engine/chance.h"
#include "game/tapper.h"
#include "items/consumable.h"
#include "run/world_scene.h"

namespace {

using namespace Global_CampaignData;

// On the first floor, whose first throw is due. She is sturdy: whether she is clever is asked elsewhere.
struct PlayedRun : Screens {
	PlayedRun()
	{
		if(const char *climb = std::getenv("CLIMB"))
			BeginClimb(std::atoi(climb));
		LeadOn();
		Show("World");
		KeepFresh();
		tapper.PlayUntil(IsOnBoard);
	}

	void BeginClimb(int number)
	{
		using enum CharacterID;
		engine::SetScreenSize(number % 2 ? Vec2{800, 360} : Vec2{1280, 720});
		engine::SeedChance(static_cast<unsigned>(number));
		Global_LocalSaveLoadHelper::SaveRandomSeedData("생성기|" + std::to_string(number) + ":0");
		Global_Random::Init();
		CreateNewCampaign({CampaignMode::시련의탑,
		                   0,
		                   std::array{Scarlett_Warrior, Jade_Mage, Iris_Ranger}.at(number % 3),
		                   CampaignBonus::None,
		                   {},
		                   0,
		                   {}},
		                  {}, 0);
		월드::SetFloor(1);
		tapper = Tapper(static_cast<unsigned>(number));
	}
	static void KeepFresh()
	{
		Hero().최대생명력_Default = 5000;
		Hero().Calc최대생명력();
		Hero().SetFullHP();
		캐릭터::RestoreStamina(20 - 캐릭터::PlayerStamina());
	}
	static bool IsOnBoard()
	{
		return Global_SceneManager::CurrentScene() == SceneType::World && Tapper::CanTap("Roll");
	}
	static bool IsInFight() { return Global_SceneManager::CurrentScene() == SceneType::Combat; }
	static Data_AllyCharacter *Companion()
	{
		for(Data_Character *each : 캐릭터::availableAllies())
			if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each))
				return companion;
		return nullptr;
	}
	static std::string Answer(const char *key) { return KeyExtension::GetText(std::string("DLCHOICE_FOLK_") + key); }

	void Meet(int battleSet, std::vector<std::string> wishes = {})
	{
		Master_World::EnterCombat(battleSet);
		tapper.wishes = std::move(wishes);
		tapper.PlayUntil(IsInFight);
	}
	void PlayOn() // out of it again
	{
		tapper.PlayUntil(IsOnBoard);
		tapper.wishes.clear();
	}

	Tapper tapper;
};

}

// CLIMB=7 is another climb, with another hero; odd ones are played on a phone. Only Scarlett's ends in pictures.
TEST_F(PlayedRun, GoesFromTheFirstStepToAnEnding)
{
	const bool isScarlett = 캐릭터::is스칼렛();
	bool hasEnded = false;
	tapper.PlayUntil(
	    [&] {
		    hasEnded |= Find("Ending") != nullptr;
		    if(IsOnBoard())
			    KeepFresh();
		    if(IsInFight() && Master_Combat::Datas::TurnCount() > 10) // some foes only grow
			    for(Data_Character *foe : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy)) {
				    foe->현재생명력 = std::min(foe->현재생명력, 1); // and the story tells the end of some
				    foe->현재방어도 = 0;
			    }
		    return Global_SceneManager::CurrentScene() == SceneType::Title;
	    },
	    300);
	EXPECT_EQ(hasEnded, isScarlett);
}

// Hired, taken along into fights until there is no higher rank, and sent away.
TEST_F(PlayedRun, TakesCompanyAsFarAsItGrows)
{
	유물::금화::Add(500, Arrival::Quiet);
	Meet(262, {Answer("BUSINESS"), Answer("HIRE"), "TargetSelection/Enemy0", Answer("PAY40")});
	PlayOn();
	ASSERT_TRUE(Companion());
	EXPECT_EQ(Companion()->characterID(), CharacterID::Elf_Wanderer);
	for(const CharacterID rank : {CharacterID::Elf_Pilgrim, CharacterID::Elf_Elder}) {
		Companion()->Add경험치(Companion()->승급필요경험치());
		Meet(101);
		tapper.PlayUntil([rank] { return Companion()->characterID() == rank; });
		EXPECT_EQ(std::ranges::count_if(Stage::SceneRoot().GetAllBelow<CharacterHud>(),
		                                [](const CharacterHud *hud) { return hud->IsActive(); }),
		          2); // the lower rank's display has gone with it
		PlayOn();
		ASSERT_TRUE(Companion());
		EXPECT_EQ(Companion()->characterID(), rank);
	}

	Tap(*Find("Status"));
	Tap(WaitFor(std::string("PartyPage/Window/Places/") +
	            std::array{"Front", "Middle", "Back"}.at(static_cast<std::size_t>(Companion()->characterOrder)) +
	            "/Touch"));
	Tap(WaitFor("MemberPage/Dismiss"));
	Tap(WaitFor("YesNoPanel/Answers/Yes"));
	WaitSeconds(1);
	EXPECT_FALSE(Companion());
}

// Somebody gives up, comes along in ropes, and is let go by the fire, after a meal.
TEST_F(PlayedRun, FreesWhomItBound)
{
	Meet(262, {Answer("FIGHT"), Answer("DRAG")});
	tapper.PlayUntil([] { return Find("Cards"); });
	for(Data_Character *enemy : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy))
		enemy->현재생명력 = enemy->characterOrder == 2 ? enemy->최대생명력() / 4 : 1;
	PlayOn();
	ASSERT_TRUE(Companion());
	EXPECT_TRUE(Companion()->Is노예());
	소모품::TryAdd소모품(ConsumableID::비상식량);
	환경::Debug_SetTime(10); // she isn't tired before
	tapper.wishes = {"Camping", "BattleEvent/BattleEvent/Choices/1"};
	tapper.PlayUntil(IsInFight);
	PlayOn();
	ASSERT_TRUE(Companion());
	EXPECT_FALSE(Companion()->Is노예());
	EXPECT_FALSE(소모품::HasConsumable(ConsumableID::비상식량));
}
