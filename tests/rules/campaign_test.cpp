/*
 * Plays runs of the campaign through the modules that hold their state, and checks that rules,
 * saves and records agree. That state is shared by the whole program, so a test gets its run from
 * Begin or loads one whose parts it has put on the device as text. The table of parts serves as
 * input for loading and as the expected result of saving, and damaged parts replace single entries
 * of it. In the last test a player without any memory of its own goes through a hundred steps
 * twice, once with the run thrown out of memory and loaded back at each save, and both diaries
 * have to be equal.
 */
#include "campaign/campaign.h"

#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/hero_classes.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/scores.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "characters/interpreter.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/adversity_type.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/ending_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/record_type.h"
#include "core/ids/scene_type.h"
#include "core/ids/shop_type.h"
#include "core/ids/tendency.h"
#include "core/ids/tile_type.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "items/consumable.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/condition_keys.h"
#include "run/floor_map.h"
#include "run/rest.h"
#include "run/shop.h"
#include "skills/skill_set.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <filesystem>
#include <fstream>

using namespace Global_CampaignData;
using Run = Global_CampaignSaveLoadHelper;

namespace {

// --- what is saved

struct Slot {
	SaveDataKey key;
	const char *text;
};
// A run as it lies on the device, with something in every part of it.
const Slot savedRun[] = {
    {SaveDataKey::캠페인모드, "1"},
    {SaveDataKey::플레이어, "0,0,-3,0,2"},
    {SaveDataKey::동료, "3012_0_30_15_1_4_1_0_0_0_0,0_1_42"},
    {SaveDataKey::동료스킬, "9999_1_10@Empty@Empty"},
    {SaveDataKey::성향, "25,20,3"},
    {SaveDataKey::전역효과, "10005_3,40000_5"},
    {SaveDataKey::스킬포인트, "4,12,True"},
    {SaveDataKey::스킬업그레이드, "9_15,7_16"},
    {SaveDataKey::스킬트리, "9999_1_10,0_3_10,1_0_10"},
    {SaveDataKey::유물, "9999_250_0,7000_4_0,8007_0_1"},
    {SaveDataKey::유물풀, "7000_8007,,,"},
    {SaveDataKey::소모품, "64,,0,,,"},
    {SaveDataKey::월드, "3,1,1,4,-2,1108,2"},
    {SaveDataKey::플로어맵, "0_0_1_0_1,4_-2_6_0_1"},
    {SaveDataKey::랜덤이벤트기록, ""},
    {SaveDataKey::주사위, "0,1,0"},
    {SaveDataKey::환경, "7,3,1,8,20"},
    {SaveDataKey::점수, "30/8001_2_1,8002_0_0"},
    {SaveDataKey::시련, "2"},
    {SaveDataKey::대헌장, "23,8"},
    {SaveDataKey::추가컨텐츠, "0"},
    {SaveDataKey::시작설정, "2,NULL,CONSUMABLE_0064,False"},
    {SaveDataKey::누적상태, "12.5,8,0,250,0,4,0,1,TILE_MONSTER&TILE_REST,2"},
    {SaveDataKey::누적횟수,
     "TILE_MONSTER&TILE_REST,1&1,CHAR_3012,1,NULL,NULL,NULL,NULL,NULL,NULL,REST_3,2,SKILL_0000,7"},
    {SaveDataKey::패배원인, "NULL,NULL,NULL,NULL,NULL,NULL"},
    {SaveDataKey::업적, ""},
};

// Writes the parts as plain text, past the modules, so that loading is tested apart from saving.
void PutOnDevice()
{
	Run::InitCampaignData();
	for(const Slot &slot : savedRun)
		Run::Save(slot.key, slot.text);
	// Comes last and marks a run that rests in the world. LoadLastCampaign tells it as the state
	// "0".
	Run::PlayState::WriteState_기본();
}

TEST_F(Campaign, EveryPartIsSavedAsItWasLoaded)
{
	PutOnDevice();
	EXPECT_EQ(LoadLastCampaign(), "0");
	// The part of the companions ends in "0_1_42": hero 0 in place 1 with 42 of life.
	EXPECT_EQ(캐릭터::PlayerCharacter()->현재생명력, 42);
	EXPECT_EQ(캐릭터::PlayerCharacter()->characterOrder, 1);
	EXPECT_EQ(캐릭터::동료Count(), 1);
	// The last number of "8007_0_1" says that it was taken away. It is still known as owned once,
	// but no longer works.
	EXPECT_TRUE(유물::Has유물(ArtifactID::지식백과) && !유물::Has활성화된유물(ArtifactID::지식백과));
	EXPECT_EQ(유물::금화::CurrentAmount(), 250);
	EXPECT_EQ(소모품::GetConsumable(2)->id(), ConsumableID::생명력포션);
	EXPECT_EQ(대헌장::totalDifficulty(), 4);
	EXPECT_EQ(월드::CurrentBossBattleSetID(), 4000);

	SaveAll_기본상태();
	// Each part has to come back letter for letter. The message names the key of the module that
	// dropped or changed something.
	for(const Slot &slot : savedRun)
		EXPECT_EQ(Run::Load(slot.key), slot.key == SaveDataKey::누적상태
		                                   ? "12.5,8,0,250,0,4,0,1,TILE_MONSTER&TILE_REST,3" // loaded once more
		                                   : slot.text)
		    << Run::GetSaveKey(slot.key);
}

TEST_F(Campaign, OlderSavesMayTellWhoWasMet)
{
	PutOnDevice();
	// An eighth field is let through when it reads as a list of numbers; "a wolf" in that place is
	// refused further down.
	Run::Save(SaveDataKey::월드, "3,1,1,4,-2,1108,2,305/301/305");
	LoadLastCampaign();
	EXPECT_EQ(월드::CurrentFloor(), 3);
}

TEST_F(Campaign, OffersNothingThatTheGameLacks)
{
	PutOnDevice();
	// The entry 10034 is passed over and the rest of the pool is kept, so this doesn't count as
	// damage.
	Run::Save(SaveDataKey::유물풀, "10034_1,,,"); // has a number, and nothing else
	LoadLastCampaign();
	EXPECT_EQ(유물::commonArtifactPool(), std::vector{ArtifactID(1)});
}

TEST_F(Campaign, ADamagedSaveIsRefusedWhole)
{
	// Each row spoils one part of a sound save: a field too few or too many, an unknown number,
	// the same thing twice, or a value out of range. Some agree with their own format and fail
	// only against another part, like skills of a companion where nobody stands.
	const Slot damages[] = {
	    {SaveDataKey::캠페인모드, ""}, // a fight of the tutorial leaves it so
	    {SaveDataKey::캠페인모드, "4"},
	    {SaveDataKey::플레이어, "0,0,-3,0"},
	    {SaveDataKey::플레이어, "1,0,-3,0,2"},                    // nobody of the party
	    {SaveDataKey::동료, "0_3_42"},                            // beyond the places
	    {SaveDataKey::동료, "0_1_42,3012_1_30_15_1_4_1_0_0_0_0"}, // one place for two
	    {SaveDataKey::동료, "0_1_42_5"},
	    {SaveDataKey::동료, "0_1_42,77777_0_1"},
	    {SaveDataKey::동료스킬, "Empty@Empty"},
	    {SaveDataKey::동료스킬, "Empty@Empty@9999_1_10"}, // nobody's
	    {SaveDataKey::성향, "25,20,3,1"},
	    {SaveDataKey::동료, "0_1_-1"},
	    {SaveDataKey::동료, "3012_0_30_15_1_4_1_0_0_0_2147483647,0_1_42"},
	    {SaveDataKey::전역효과, "77777_1"},
	    {SaveDataKey::전역효과, "0008_1"}, // only somebody can carry it
	    {SaveDataKey::스킬포인트, "four,12,True"},
	    {SaveDataKey::스킬업그레이드, "9"},
	    {SaveDataKey::스킬트리, "77777_1_10"},
	    {SaveDataKey::스킬트리, "149_1_10,149_1_10"},
	    {SaveDataKey::유물, "7000_4_0"}, // no gold
	    {SaveDataKey::유물, "9999_250_0,9999_250_0"},
	    {SaveDataKey::유물, "9999_250_1"}, // it was taken away
	    {SaveDataKey::유물, "9999_-2147483648_0"},
	    {SaveDataKey::유물풀, "7000,,"},
	    {SaveDataKey::소모품, "77777,,,,,"},
	    {SaveDataKey::월드, "9,1,1,4,-2,1108"},
	    {SaveDataKey::월드, "3,1,1,9,9,1108"}, // beside the map
	    {SaveDataKey::월드, "3,1,1,4,-2,1108,a wolf"},
	    {SaveDataKey::주사위, "7"},
	    {SaveDataKey::환경, "12,3,1,8,20"},
	    {SaveDataKey::점수, "30/77777_2_1"},
	    {SaveDataKey::시련, "two"},
	    {SaveDataKey::대헌장, "77777"},
	    {SaveDataKey::시작설정, "2,NULL,NULL,maybe"},
	    {SaveDataKey::누적횟수, "NULL,NULL"},
	    {SaveDataKey::패배원인, "NULL"},
	};
	for(const Slot &damage : damages) {
		// The sound save is written anew for each row, so damages don't add up and the exception
		// comes from the row at hand.
		PutOnDevice();
		Run::Save(damage.key, damage.text);
		SCOPED_TRACE(Run::GetSaveKey(damage.key) + " = " + damage.text);
		EXPECT_THROW(LoadLastCampaign(), TarselStringParseException);
		// Parts before the damaged one may have been loaded already. They have to be undone, or
		// the next run would begin with a stranger in the party or with rules that still listen.
		EXPECT_EQ(캐릭터::PlayerCharacter(), nullptr);
		EXPECT_EQ(캐릭터::GetEmptySlot(), 0);
		EXPECT_TRUE(유물::artifactList().empty());
		EXPECT_FALSE(Bus::on전투종료.IsHeard() || Bus::onCalc소모품칸.IsHeard()); // nobody is left who listens
		// Refusing a save must not repair or delete it.
		EXPECT_EQ(Run::Load(damage.key), damage.text);
	}
	PutOnDevice();
	// All parts are sound here, so it is this number alone that has the load refused.
	device.store.SetInt("vs_vs", 6);
	EXPECT_THROW(LoadLastCampaign(), TarselStringParseException);
}

// --- how a run begins and ends

TEST_F(Campaign, ANewRunHasWhatWasChosen)
{
	// Every choice differs from the default, so that each one leaves a trace that can be checked.
	Begin(CampaignMode::시련의탑, 2,
	      {.신분유물ID = ArtifactID::지식백과,
	       .목적유물ID = ArtifactID::지식백과,
	       .시작소모품ID = ConsumableID::마나포션},
	      {MagnaCartaID::작아진배낭});
	Data_Character *hero = 캐릭터::PlayerCharacter();
	EXPECT_EQ(hero->현재생명력, hero->최대생명력());
	EXPECT_EQ(캐릭터::allies()[1].get(), hero);
	EXPECT_EQ(캐릭터::PlayerStamina(), 12);
	EXPECT_EQ(유물::금화::CurrentAmount(), 0); // the second level takes the gold
	EXPECT_EQ(유물::artifactList().size(), 2); // two answers named the same one
	EXPECT_EQ(소모품::GetConsumable(0)->id(), ConsumableID::마나포션);
	EXPECT_EQ(누적기록::GetGainedConsumable_ForCollection(), (누적기록::Counts{{"CONSUMABLE_0064", 1}}));
	EXPECT_EQ(스킬트리::총획득SP(), 8);
	EXPECT_TRUE(스킬트리::IsTrained(SkillID::Warrior_더블슬래시));
	EXPECT_FALSE(스킬트리::IsTrained(SkillID::Warrior_횡베기));

	SaveAll_기본상태();
	// Comes after the save and has to be lost. Were the loss of gold applied again on loading, or
	// the 40 kept, the amount would not be 0.
	유물::금화::Add(40, Arrival::Quiet);
	LoadLastCampaign();
	EXPECT_EQ(유물::금화::CurrentAmount(), 0); // and takes none on the way back
	EXPECT_TRUE(시련::CheckExist(AdversityType::보상금화감소) && 대헌장::CheckExist(MagnaCartaID::작아진배낭));
}

TEST_F(Campaign, ASaveThatFailsLeavesTheLastOne)
{
	Begin();
	SaveAll_기본상태();
	const std::string before = Run::Serialize();
	유물::금화::Add(40, Arrival::Quiet);
	// The 40 of gold are already in memory. The failure has to come before anything is written, or
	// parts of two moments would lie side by side.
	EXPECT_THROW(SaveOnEnterCombat(), InWorldException); // no fight is prepared
	EXPECT_EQ(Run::Serialize(), before);

	// Fails in the midst of a save, when other modules may have handed over their text already.
	struct Broken : CampaignAccount {
		std::string SaveAchievements() override { throw std::runtime_error("no achievements"); }
	} broken;
	// The replaced account is put back right after the attempt. EXPECT_THROW goes on after a
	// failure, so this happens in either case.
	const auto account = std::exchange(CampaignAccount::Instance, &broken);
	EXPECT_THROW(SaveAll_기본상태(), std::runtime_error);
	CampaignAccount::Instance = account;
	EXPECT_EQ(Run::Serialize(), before);
}

TEST_F(Campaign, TheRecordTellsHowItEnded)
{
	PutOnDevice();
	LoadLastCampaign();
	const auto info = [](RecordType type) {
		engine::Json info = GetCampaignRecord(type, EndingType::True)["RecordInfo"];
		// The date changes from day to day and would spoil the comparison.
		info.erase("RecordedDate");
		return engine::JsonText(info);
	};
	// Floors 0 to 3 bring 175 coins, and 4 of difficulty a tenth more; an unfinished floor brings none.
	EXPECT_EQ(info(RecordType::Clear),
	          R"({"CampaignMode":"MagnaCarta","RecordType":"Clear","AncientCoin":225,"EndingType":"True"})");
	// The score part brings a bonus of 30. Clearing gives (175 + 30) * 1.1 = 225.5, cut to 225.
	// Without floor 3 there are 100 coins instead of 175, and (100 + 30) * 1.1 = 143.
	EXPECT_EQ(info(RecordType::GiveUp), R"({"CampaignMode":"MagnaCarta","RecordType":"GiveUp","AncientCoin":143})");
	EXPECT_EQ(info(RecordType::WorldDefeat),
	          R"({"CampaignMode":"MagnaCarta","RecordType":"Defeat","AncientCoin":143,"DefeatReason":"Trap"})");

	// The fight gives the record its names: the battle set, and EFFECT_7001 from the "1_7001" at
	// the end.
	월드::SetCurrentCombatSet(
	    new Data_CombatSet(TileType::HardMonster, {}, {}, nullptr, "NULL", "BATTLESET_0007", "1_7001"));
	// The companion in place 0 is passed as the one who struck, so the record names CHAR_3012 and
	// no enemy.
	누적기록::RecordDeath(ActiveEntity::Create(캐릭터::allies()[0].get(), 캐릭터::PlayerCharacter()).get());
	EXPECT_EQ(
	    engine::JsonText(누적기록::GetDefeatRecord()),
	    R"({"Defeat_BattleSet":"BATTLESET_0007","Defeat_TitleEffectID":"EFFECT_7001","Defeat_CharacterID":"CHAR_3012"})");

	engine::Json record = GetCampaignRecord(RecordType::Clear, EndingType::True);
	EXPECT_EQ(
	    engine::JsonText(record["Character"]),
	    R"({"PlayerID":"CHAR_0000","AllyList":{"CHAR_3012":1,"CHAR_0000":1},"Formation":{)"
	    R"("0":{"AllyID":"CHAR_3012","AllySkin":99},"1":{"AllyID":"CHAR_0000","AllySkin":99},"2":"NULL"},"Vp":25,"SkinNum":99})");
	// SCORE_8002 was saved with a count of 0 and doesn't appear.
	EXPECT_EQ(engine::JsonText(record["Score"]),
	          R"({"AchievedScoreList":{"SCORE_8001":"2/100"},"TotalScore":2100,"BonusReward":30})");
	// Saved as 12.5; the record has whole numbers only.
	EXPECT_EQ(record["CampaignRecord"]["CampaignStatus"]["PlayTime"], 12);
	// The relic was taken away, which its saved 1 says, and the record marks that with 2.
	EXPECT_EQ(record["Artifact"]["ArtifactList"]["ARTIFACT_8007"], 2);
}

// --- what the modules do

TEST_F(Campaign, TheClockAndTheWeather)
{
	Begin();
	Seed(1);
	월드::SetFloor(3);
	환경::SetCurrentTime(11);
	// A day has 12 hours: 11 + 14 = 25, which is two days and one hour.
	환경::SpendTime(14); // to the hour 1, two days on
	EXPECT_EQ(환경::currentTime(), 1);
	EXPECT_EQ(누적기록::campaignDate(), 2);
	// From 1 to 8, which is night on floor 3. Floor 7 lifts the dark and the way back brings it
	// again, without any time passing.
	환경::SpendTime(7);
	for(const int floor : {3, 7, 3}) { // it is never dark where night doesn't come
		월드::SetFloor(floor);
		EXPECT_EQ(환경::is밤(), floor == 3);
		EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_암전), floor == 3);
	}
	// Sleeping goes to the hour 0 of the next day, and the dark has to go with the night.
	환경::SleepTime();
	EXPECT_EQ(환경::currentTime(), 0);
	EXPECT_EQ(환경::휴식쿨타임(), 10);
	EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_암전), 0);

	// floor, turns before, turns spent, weather then
	constexpr int cases[][4] = {{1, 0, 20, 0}, {2, 0, 7, 0}, {2, 7, 1, 1}, {2, 0, 12, 2}, {3, 0, 5, 0},
	                            {3, 5, 1, 1},  {3, 6, 3, 1}, {3, 9, 1, 2}, {7, 0, 20, 0}};
	// Entering a floor starts the count of turns anew, even on the same floor, so rows don't
	// affect each other. On floor 2 seven turns change nothing and the eighth brings weather 1,
	// while twelve at once arrive at 2 directly.
	for(const auto &[floor, before, spent, weather] : cases) {
		월드::SetFloor(floor);
		환경::SpendTurn(before);
		환경::SpendTurn(spent);
		EXPECT_EQ(환경::기상효과상태(), weather) << floor << ": " << before << " + " << spent;
	}
}

TEST_F(Campaign, GoodAndEvilHaveTheirGrades)
{
	// The pairs stand on both sides of each limit. The two directions are not mirror images: -20
	// already counts as evil, but 20 is still neutral and good begins at 21.
	for(const auto &[vp, grade] : {std::pair(-80, -3),
	                               {-79, -2},
	                               {-50, -2},
	                               {-49, -1},
	                               {-20, -1},
	                               {-19, 0},
	                               {20, 0},
	                               {21, 1},
	                               {49, 1},
	                               {50, 2},
	                               {79, 2},
	                               {80, 3}})
		EXPECT_EQ(static_cast<int>(캐릭터::성향::Calc성향등급(vp)), grade) << vp;

	// The next hero has earned none yet.
	Begin();
	캐릭터::성향::SetPlayerVp(90);
	EXPECT_EQ(static_cast<int>(캐릭터::성향::성향등급), 3);
	DeleteCampaign();
	EXPECT_EQ(static_cast<int>(캐릭터::성향::성향등급), 0);
}

TEST_F(Campaign, StaminaBelowZeroExhausts)
{
	Begin();
	// The steps build on each other from a stamina of 12: 12 - 15 = -3, then -6, -2 and 3. The
	// effect is as strong as the stamina is below zero, and ends at zero or above.
	for(const auto &[change, exhaustion] : {std::pair(-15, 3), {-3, 6}, {4, 2}, {5, 0}}) {
		change < 0 ? 캐릭터::UseStamina(-change) : 캐릭터::RestoreStamina(change);
		EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_탈진), exhaustion);
	}
}

TEST_F(Campaign, CompanionsKeepTheirPlaceAndTheirSkills)
{
	Begin();
	Data_Character *cat = Join(CharacterID::Feline_Private);
	// The hero stands in place 1, so the first companion gets place 0.
	EXPECT_EQ(cat->characterOrder, 0);
	캐릭터::SwapAllies(0, 2);
	// The set belongs to the place in the party and not to the character, so the same pointer has
	// to hold after the promotion.
	const Data_SkillSet *skills = 캐릭터::동료스킬::GetAllySkillSet(cat);
	EXPECT_FALSE(skills->GetSkill(SkillID(4022))->isTrained());
	캐릭터::UpgradeAlly(cat);
	// A promotion puts a new character in the old one's place. The old pointer must not be used
	// after it.
	cat = 캐릭터::allies()[2].get();
	EXPECT_EQ(cat->characterID(), CharacterID::Feline_Mercenary);
	EXPECT_EQ(cat->characterOrder, 2);
	EXPECT_EQ(캐릭터::동료스킬::GetAllySkillSet(cat), skills);
	EXPECT_TRUE(skills->GetSkill(SkillID(4022))->isTrained());

	// With quicker arrows the first plain shot of a turn is free.
	const auto cost = [skills](SkillID id) { return skills->GetSkill(id)->defaultCostAP(); };
	// The skill is trained for the place where the cat stands now, after the swap.
	캐릭터::동료스킬::TrainAllySkill(cat->characterOrder, SkillID::Feline_날렵한화살);
	EXPECT_EQ(cost(SkillID::Feline_멀티샷), 1);
	EXPECT_EQ(cost(SkillID::Feline_공격), 0);

	// What it knows adds to the life that promotion gives.
	Data_Character *dragon = Join(CharacterID::Drokan_Servant);
	캐릭터::동료스킬::TrainAllySkill(dragon->characterOrder, SkillID::Drokan_아머마스터리);
	const int place = dragon->characterOrder;
	// Nearly dead, so that the healing shows. The full life has to include what the trained skill
	// adds.
	dragon->현재생명력 = 1;
	캐릭터::UpgradeAlly(dragon);
	dragon = 캐릭터::allies()[place].get();
	EXPECT_EQ(dragon->현재생명력, dragon->최대생명력());
	// Frees place 0 for the next companion.
	캐릭터::RemoveAlly(dragon);

	// More to learn than there is: the companion keeps the rest.
	const Ref<Data_Character> wise = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Leader);
	// 12 points are spent on the way in, which teaches all there is, and 3 remain.
	dynamic_cast<Data_AllyCharacter &>(*wise).스킬습득포인트 = 15;
	캐릭터::ForceAddNewAlly(wise.get(), true);
	EXPECT_EQ(dynamic_cast<Data_AllyCharacter &>(*wise).스킬습득포인트, 3);
	EXPECT_TRUE(캐릭터::동료스킬::GetRandomThreeUntrainSkill(0).empty());

	캐릭터::RemoveAlly(cat);
	EXPECT_EQ(캐릭터::동료Count(), 1);
	EXPECT_EQ(캐릭터::GetEmptySlot(), 2);
}

TEST_F(Campaign, AContractEndsWithItsCompanion)
{
	// One way for a companion to leave or to stay. The function gets the one under contract, and
	// endsIt tells whether the contract should be over.
	struct Way {
		const char *name;
		void (*go)(Data_Character *who);
		bool endsIt = true;
	};
	static constexpr Way ways[] = {
	    {"makes room or flees", [](Data_Character *who) { 캐릭터::RemoveAlly(who); }},
	    {"dies on the way", [](Data_Character *who) { who->ApplyWorld피해(9999); }},
	    {"is given up in a fight", [](Data_Character *who) { who->ApplyCombatDead(false); }},
	    {"grows up", [](Data_Character *who) { 캐릭터::UpgradeAlly(who); }, false},
	    {"stays, another goes", [](Data_Character *) { 캐릭터::RemoveAlly(캐릭터::allies()[2].get()); }, false}};
	for(const Way &way : ways) {
		SCOPED_TRACE(way.name);
		Begin();
		// The hired one gets place 0 and the elf place 2, around the hero. The last way relies on
		// that when it sends away whoever stands in place 2.
		Data_Character *hired = Join(CharacterID::Feline_Private);
		Join(CharacterID::Elf_Wanderer);
		dynamic_cast<Data_AllyCharacter &>(*hired).SetAs계약관계();
		소모품::TryAdd소모품(ConsumableID::계약_금화);
		way.go(hired);
		// The paper in the bag and the effect on the run have to go together. One without the
		// other would leave a contract with nobody.
		EXPECT_EQ(소모품::Has계약서(), !way.endsIt);
		EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_Inv_금화계약스택) > 0, !way.endsIt);
	}
}

TEST_F(Campaign, ANewClassTakesOver)
{
	Begin();
	Data_Character *warrior = 캐릭터::PlayerCharacter();
	warrior->현재생명력 = 5;
	스킬트리::GetSkill(SkillID::Warrior_생존기술)->Train(); // raises the maximum, also that of the knight
	// Points count once they are spent, so this is enough for the first change of class without
	// training anything.
	스킬트리::ConsumeSkillPoint(52);
	EXPECT_TRUE(스킬트리::플레이어전직가능());
	// Replaces the hero in place 1, heals to the new maximum and hands the skills over. A skill
	// that still belonged to the warrior would act for somebody who is no longer in the party.
	캐릭터::UpgradePlayerClass(CharacterID::Scarlett_Knight);
	Data_Character *knight = 캐릭터::PlayerCharacter();
	EXPECT_NE(knight, warrior);
	EXPECT_EQ(knight->characterOrder, 1);
	EXPECT_EQ(knight->현재생명력, knight->최대생명력());
	EXPECT_EQ(스킬트리::GetSkill(SkillID::Warrior_공격)->Owner(), knight);
	EXPECT_TRUE(스킬트리::IsTrained(SkillID::Warrior_공격)); // the old class let go of them untouched
	EXPECT_FALSE(스킬트리::GetSkill(SkillID::Warrior_공격)->isObsolete());
	EXPECT_EQ(스킬트리::전직필요SP(), 146);
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::수호의방패));
	EXPECT_EQ(캐릭터::전직등급(), 1);
	스킬트리::ConsumeSkillPoint(146);
	EXPECT_TRUE(스킬트리::플레이어전직가능());
	// The refusal has to last: neither the spent points nor a relic that recommends the hero may
	// bring the question back.
	스킬트리::RejectClassUpgrade();
	EXPECT_FALSE(스킬트리::플레이어전직가능());
	유물::AddNew유물(ArtifactID::퀸즈스탬프);
	EXPECT_FALSE(스킬트리::플레이어전직가능()) << "nobody asks again, whoever recommends";
	EXPECT_EQ(스킬트리::전직필요SP(), 146);
}

TEST_F(Campaign, NoNewClassCostsLife)
{
	for(const HeroClass &last : HeroClass::All()) {
		// Only classes that nothing follows are taken, since the way to each of them passes
		// through the earlier ones.
		if(!HeroClass::After(last.id).empty())
			continue;
		const std::vector<CharacterID> way = HeroClass::WayTo(last.id);
		Begin();
		// The first class of the way is skipped, as Begin already gives it.
		for(const CharacterID next : std::span(way).subspan(1)) {
			const int before = 캐릭터::PlayerCharacter()->최대생명력();
			캐릭터::UpgradePlayerClass(next);
			// The life after the change is compared with the full life before it, so a class with
			// a smaller body would fail.
			EXPECT_GE(캐릭터::PlayerCharacter()->현재생명력, before) << NameOf(next);
		}
	}
}

// Whatever a skill remembers of a fight, it lets go of with the run: else its owner would stay for good.
TEST_F(Campaign, NoSkillKeepsItsOwner)
{
	// Nothing is to be seen here, and waiting for animations would hold up each skill.
	Global_GraphicInterpreter::SetInstant(true);
	for(const SkillRow *row : Members<SkillRow>::List()) {
		// Skills without a rule have nothing that could remember anybody.
		if(!row->rule)
			continue;
		Seed(1);
		Begin();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		// Held beyond the end of the run, so that the remaining references can still be counted.
		const Ref<Data_Character> hero = 캐릭터::PlayerCharacter();
		// Most of the tree's skills depend on the class, so a skill that is missing from it is
		// added by hand.
		if(!스킬트리::GetSkill(row->id))
			스킬트리::AddSingleSkill(row->id, false);
		스킬트리::GetSkill(row->id)->Train();
		hero->FightWith(스킬트리::PlayerSkillSet());
		for(Data_Character *who : {hero.get(), static_cast<Data_Character *>(nullptr)}) // the last to be shown
			ActiveEntity::Create(who, hero.get())->Add고정피해(1)->ApplyDataAndGraphic();
		DeleteCampaign();
		EXPECT_LE(hero->use_count(), 2u) << NameOf(row->id); // this test and the list of everybody
	}
}

TEST_F(Campaign, TheBagKeepsWhatLiesOutOfReach)
{
	Begin();
	// Three life potions fill the first places, and the mana potion lands in the fourth.
	for(int i = 0; i < 4; ++i)
		소모품::TryAdd소모품(i == 3 ? ConsumableID::마나포션 : ConsumableID::생명력포션);
	// Takes one place away for as long as it listens, as a relic would.
	struct SmallBag : Listener {
		void Bind() override
		{
			On(Bus::onCalc소모품칸, [](DataEntity *places) { places->Add증가량(-1); });
		}
	};
	const Ref<SmallBag> small = new SmallBag;
	small->Enable();
	// With three places the fourth potion is out of sight. It is not counted, not found, and its
	// place is not offered as empty.
	EXPECT_EQ(소모품::consumableList().size(), 3);
	EXPECT_FALSE(소모품::HasConsumable(ConsumableID::마나포션));
	EXPECT_FALSE(소모품::HasEmptySlot());
	// Removing reaches the hidden place all the same. Once the bag has its size back, place 3 is
	// empty and the other three potions are where they were.
	소모품::소모품제거(ConsumableID::마나포션);
	small->Disable();
	EXPECT_EQ(소모품::GetEmptyIndex(), 3);
	EXPECT_EQ(소모품::GetLastIndex(ConsumableID::생명력포션), 2);
}

TEST_F(Campaign, ArtifactsAreGainedOnce)
{
	Begin();
	유물::AddNew유물(ArtifactID::지식백과);
	유물::Remove유물(ArtifactID::지식백과);
	// Handing over and removing are two ways of losing a relic, and after both it must not be
	// gained again.
	유물::HandOver유물(ArtifactID::수호의방패);
	SaveAll_기본상태();
	// The second look comes after loading, because the ban has to be saved as well.
	for(int look = 0; look < 2; ++look, LoadLastCampaign()) {
		EXPECT_THROW(유물::AddNew유물(ArtifactID::지식백과), TarselException);
		EXPECT_THROW(유물::AddNew유물(ArtifactID::수호의방패), TarselException);
		EXPECT_FALSE(유물::Has활성화된유물(ArtifactID::지식백과) || 유물::Has활성화된유물(ArtifactID::수호의방패));
		// Both are still in the list, only inactive.
		EXPECT_EQ(유물::artifactList().size(), 2);
	}
	Run::Save(SaveDataKey::유물, "9999_250_0,7000_4_2"); // damaged: handed over, but not gone
	LoadLastCampaign();
	EXPECT_FALSE(유물::Has활성화된유물(ArtifactID::수호의방패));
}

// Most rules of an artifact go on once it is given away. What is shown, paid or paid for has to be there.
TEST_F(Campaign, ArtifactsAreOutlastedByTheirRules)
{
	// Each rule is a question that has to be false before the relic is gained and true with it.
	// goesOn is the expected answer once the relic is gone.
	const struct {
		ArtifactID artifact;
		bool (*applies)();
		bool goesOn = true;
	} rules[] = {
	    {ArtifactID::랭크9단계, 환경::is밤},
	    {ArtifactID::아이쇼핑티켓, [] { return ShopShelves(ShopType::일반상점).RefreshPrice() == 0; }},
	    {ArtifactID::마도서, [] { return Consumable::Create(ConsumableID::불화살스크롤)->BecomesMana(); }},
	    {ArtifactID::지식백과, [] { return 스킬트리::Refundable(SkillID::Warrior_카운터디펜스); }},
	    {ArtifactID::혁명가의깃발,
	     [] {
		     // Overloads the skill by two uses and resets it. Some of it remains only under the
		     // rule of this relic, so the question can be asked again and again.
		     Data_Character &hero = *캐릭터::PlayerCharacter();
		     for(int use = 0; use < 2; ++use)
			     hero.Overload(SkillID::Warrior_공격);
		     hero.ResetAllOverload();
		     return hero.GetSkillOverloadAmount(SkillID::Warrior_공격) > 0;
	     }},
	    {ArtifactID::붉은역오망성, [] { return 스킬트리::Trainable(SkillID::Warrior_약점노리기); }, false},
	    {ArtifactID::파이론의반지_저주, [] { return ToConditionDelegate("PYRON")().empty(); }, false},
	    {ArtifactID::생명의씨앗, [] { return ToConditionDelegate("#ARTIFACT_4036")().empty(); }, false},
	    {ArtifactID::ID카드, [] { return DirectCheckConditionAsKey("ARTIFACT_4034"); }, false},
	};
	Begin();
	// The trained skill is what can be given back, and exactly 4 points remain whatever the run
	// began with. So the questions on skills hang on the relic alone.
	스킬트리::GetSkill(SkillID::Warrior_카운터디펜스)->Train();
	스킬트리::AddSkillPoint(4 - 스킬트리::remainSkillPoint());
	// All rows share one run. Rules that go on stay in force for later rows, so no row may depend
	// on an earlier relic being forgotten.
	for(const auto &rule : rules) {
		SCOPED_TRACE(NameOf(rule.artifact));
		EXPECT_FALSE(rule.applies());
		유물::AddNew유물(rule.artifact);
		EXPECT_TRUE(rule.applies());
		유물::Remove유물(rule.artifact);
		EXPECT_EQ(rule.applies(), rule.goesOn);
	}
}

TEST_F(Campaign, ArtifactsTakeTheirDiceWithThem)
{
	for(const ArtifactID id : {ArtifactID::밀랍날개, ArtifactID::점술카드}) {
		Begin();
		// A copy, since the list itself changes. Size and order both have to be back at the end.
		const std::vector<DiceType> before = 월드::주사위::diceList();
		유물::AddNew유물(id);
		EXPECT_EQ(월드::주사위::diceList().size(), before.size() + 1);
		유물::Remove유물(id);
		// The relic is already inactive, so the second removal must not take a die that belongs to
		// the run.
		유물::Remove유물(id); // nothing is left to take
		EXPECT_EQ(월드::주사위::diceList(), before);
	}
}

TEST_F(Campaign, TheMapIsSavedAlsoWhileItIsAway)
{
	// Uses a small map of its own in place of those of the game. The process number keeps test
	// programs that run side by side out of each other's folder.
	const std::filesystem::path assets = engine::AssetsFolder(),
	                            folder = testing::TempDir() + "campaign_assets" + std::to_string(getpid());
	std::filesystem::create_directories(folder / "templates/FloorMap");
	// The four variations are the same, so it doesn't matter which one is drawn.
	for(int variation = 0; variation < 4; ++variation)
		std::ofstream(folder / "templates/FloorMap" / ("1_" + std::to_string(variation) + ".yaml"))
		    << "components: [FloorMap: {map: '@ o o', fill: false}]";
	engine::SetAssetsFolder(folder);

	Begin();
	월드::LoadFloorMap();
	EXPECT_EQ(월드::MovePlayerTo({1, 0}, false), TileType::Empty);
	SaveAll_기본상태();
	// Destroys the board, as a change of scene does. Saving has to fall back on what the world
	// module remembers of the tiles.
	engine::Stage::Clear(); // into a fight
	EXPECT_EQ(월드::CurrentFloorMap(), nullptr);
	SaveAll_기본상태();
	EXPECT_EQ(Run::Load(SaveDataKey::플로어맵), "0_0_1_0_1,1_0_1_0_0,2_0_1_0_0");

	// Kept to show that loading and saving again changes nothing about the position.
	const std::string world = Run::Load(SaveDataKey::월드).value();
	LoadLastCampaign();
	월드::LoadFloorMap();
	EXPECT_EQ(월드::PlayerLogicalPos(), (TilePosition{1, 0}));
	EXPECT_EQ(월드::CurrentFloorMap()->Serialize(), "0_0_1_0_1,1_0_1_0_0,2_0_1_0_0");
	SaveAll_기본상태();
	EXPECT_EQ(Run::Load(SaveDataKey::월드), world);

	월드::PrepareOnlyRest(); // saves nothing else
	engine::Stage::Clear();
	// The map is still needed after this, so it has to come from the run in memory.
	Run::DeleteLastCampaignData(); // the run itself goes on
	월드::LoadFloorMap();
	EXPECT_EQ(월드::CurrentFloorMap()->Serialize(), "0_0_1_0_1,1_0_1_0_0,2_0_1_0_0");

	engine::Stage::Clear();
	// The folder is a setting of the whole program, so later tests would look in vain for their
	// files if it stayed.
	engine::SetAssetsFolder(assets);
	std::filesystem::remove_all(folder);
}

TEST_F(Campaign, AFightIsStillFeltAtTheNextRest)
{
	Begin();
	for(const TileType tile : {TileType::Monster, TileType::Rest}) {
		월드::SetCurrentCombatSet(new Data_CombatSet(tile, {}, {}, nullptr, "", "", ""));
		// The points hang on the last combat set, which therefore has to be part of the save. It
		// is checked after a fight and after a plain rest tile.
		const int points = Resting().points();
		SaveAll_기본상태();
		LoadLastCampaign();
		EXPECT_EQ(Resting().points(), points);
	}
}

// What companions and relics add to a rest is there for whoever spends it.
TEST_F(Campaign, ARestIsSpentByItsRules)
{
	using enum RestSkillType;
	Begin();
	유물::AddNew유물(ArtifactID::곰방대);
	{
		// In a block of its own, so that this rest is over before the one that is spent begins.
		Resting rest;
		EXPECT_FALSE(rest.Refusal(약초찾기).empty()); // nobody knows them
	}
	// The maid's skill is what makes looking for herbs possible, so she has to join before the
	// second rest.
	Data_Skill *lore = Join(CharacterID::Maid)->전투스킬셋->GetSkill(SkillID::Maid_약초학);
	ASSERT_TRUE(lore);
	lore->Train();

	Resting rest;
	// Sets the points to exactly 4, whatever the rules gave, so that one is left after both
	// activities.
	rest.AddPoints(4 - rest.points());
	for(const RestSkillType what : {약초찾기, 수련}) {
		ASSERT_EQ(rest.Refusal(what), "");
		// Paying chooses the activity and blocks all others until it has been carried out.
		rest.Pay(what);
		EXPECT_FALSE(rest.Refusal(휴식없음).empty()); // one thing at a time
		rest.CarryOut(what);
		EXPECT_FALSE(rest.Refusal(what).empty()); // and each once
	}
	// The herbs found have filled the bag.
	EXPECT_FALSE(소모품::HasEmptySlot());
	const int learned = 스킬트리::remainSkillPoint();
	rest.Pay(휴식없음);
	rest.CarryOut(휴식없음);
	EXPECT_EQ(스킬트리::remainSkillPoint(), learned + 2); // the pipe, for the point that is left
	EXPECT_FALSE(Resting::Now());
}

TEST_F(Campaign, ASleepRestoresWhatItSays)
{
	Begin(CampaignMode::시련의탑, 5); // where rests give less
	// The number is read before the sleep, as the player reads it, and has to be what is really
	// added.
	const int before = 캐릭터::PlayerStamina(), told = Resting::NumbersOf(RestSkillType::괜찮은휴식).at(0);
	EXPECT_EQ(told, 8);
	Resting().CarryOut(RestSkillType::괜찮은휴식);
	EXPECT_EQ(캐릭터::PlayerStamina() - before, told);
}

// --- a run that is interrupted

// Plays on its own, by what the run looks like and nothing else. After every step it saves; then an interruption may
// come. What it sees after each step is written down.
class Wanderer {
public:
	// Without an interruption it only plays, saves and writes its diary. The function gives back
	// the state that was loaded.
	explicit Wanderer(std::function<std::string()> interrupt = nullptr) : interrupt(std::move(interrupt)) {}

	// Goes through the steps and gives the diary away, so one Wanderer plays once.
	std::vector<std::string> Play(int steps)
	{
		SaveAll_기본상태(); // as the world is entered
		for(int step = 0; step < steps; ++step) {
			Walk(step);
			캐릭터::OnTileEventEnd(true, true);
			SaveAll_기본상태();
			Rest();
		}
		return std::move(diary);
	}

private:
	// Everything follows from the step and from the run itself. The Wanderer must not keep
	// anything of the run, or an interruption would pass unnoticed.
	void Walk(int step)
	{
		// Goes through the tile numbers 1 to 9. It also sees to it that a tile is on record before
		// the first entry, which Rest searches for.
		누적기록::UpdateData(static_cast<TileType>(1 + step % 9));
		switch(step % 8) {
		case 0:
			return Fight();
		case 1:
			유물::금화::Add(10 + step);
			return;
		case 2:
			return Learn();
		case 3:
			// Step 3 adds a potion, step 11 removes whatever lies in the first place, and both
			// also happen with a full or an empty bag.
			return step % 3 ? 소모품::소모품제거(0) : 소모품::TryAdd소모품(ConsumableID::생명력포션);
		case 4:
			step % 5 ? 캐릭터::성향::AddGood(step) : 캐릭터::성향::AddEvil(2 * step);
			return;
		case 5:
			return Meet(step);
		case 6:
			return 환경::SleepTime();
		case 7:
			// Steps 23, 47, 71 and 95 go one floor down the list, so a run of a hundred steps sees
			// five floors.
			if(step % 24 == 23)
				월드::SetFloor(월드::CurrentFloor() + 1);
			return 캐릭터::RestoreStamina(6);
		}
	}

	static void Learn()
	{
		스킬트리::AddSkillPoint(3);
		for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
			if(스킬트리::Trainable(skill->id()))
				return 스킬트리::Train(skill->id());
	}

	static void Meet(int step)
	{
		if(캐릭터::HasEmptyAllySlot())
			Campaign::Join(step % 16 < 8 ? CharacterID::Feline_Private : CharacterID::Feline_Mercenary);
		else
			캐릭터::RemoveAlly(캐릭터::allies()[2].get());
		캐릭터::SwapAllies(0, 1);
		캐릭터::AllAllyExpUp(3);
	}

	// A few rounds against a walking tree, begun where the save before it was.
	void Fight()
	{
		using namespace Master_Combat;
		const Ref<Data_Character> enemy = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Treant);
		enemy->characterSide = CharacterSide::Enemy;
		월드::SetCurrentCombatSet(
		    new Data_CombatSet(TileType::Monster, {}, {enemy}, nullptr, "NULL", "BATTLESET_0001", ""));
		// Saves the fight before it begins. An interruption after this has to lead back into the
		// same fight.
		SaveOnEnterCombat();
		// The state is empty unless the run was loaded again. Then the local enemy belongs to a
		// forgotten fight, and the set is built anew from the state's text behind its first two
		// characters.
		if(const std::string state = Rest(); !state.empty())
			월드::PrepareCombatSet(std::string_view(state).substr(2));

		CombatInstance::Init();
		for(const Ref<Data_Character> &ally : 캐릭터::allies())
			if(ally) {
				// After loading, characters and skill sets are new objects, so they are joined
				// here for each fight.
				ally->전투스킬셋 =
				    ally->IsPlayer() ? 스킬트리::PlayerSkillSet() : 캐릭터::동료스킬::GetAllySkillSet(ally.get());
				GlobalCommand::PlaceNewCharacter(CharacterSide::Ally, ally->characterOrder, ally.get(), true, false);
			}
		Bus::CallOn전투시작전_초기화();
		Bus::CallOn전투시작();
		// Both are fetched only now, since an interruption replaces hero and enemy alike.
		Data_Character *hero = 캐릭터::PlayerCharacter(), *foe = CombatInstance::Enemies()[0].get();
		// At most five rounds, and the hero stops at 8 of life or less, so that the run can go on
		// after the fight.
		for(int round = 0; round < 5 && foe->IsAvailable() && hero->현재생명력 > 8; ++round)
			for(Data_Character *each : {hero, foe}) {
				Bus::CallOn팀별턴시작(each->characterSide);
				Bus::CallOn개별턴시작전처리(each);
				Bus::CallOn개별턴시작(each);
				if(each == foe)
					each->AutoTurnPlay();
				else
					each->HandleAction(SkillID::Warrior_공격, foe);
				Bus::CallOn개별턴종료(each);
			}
		Bus::CallOn전투종료();
		GlobalCommand::DisposeCombat();
		// Makes up for the wounds, as many fights follow within one run.
		hero->ApplyWorld회복(15);
	}

	// Interrupts first and writes afterwards, so the diary shows what was loaded and not what was
	// saved.
	std::string Rest()
	{
		const std::string state = interrupt ? interrupt() : "";
		std::string run = Run::Serialize();
		// Finds the number of loads, which is the last field of the part with the visited tiles.
		// It goes up with each load and is cut out, as it is the one thing that may differ.
		const std::size_t end = run.find('~', run.find("TILE_")), loads = run.rfind(',', end);
		// The state of the random numbers is written too, so a draw too many shows at once and not
		// only when it changes something.
		diary.push_back(run.erase(loads, end - loads) + Global_Random::ToData());
		return state;
	}

	std::function<std::string()> interrupt;
	std::vector<std::string> diary;
};

TEST_F(Campaign, ARunGoesOnAsIfItHadNeverBeenKilled)
{
	// Deletes, seeds and begins in the same way each time, so two plays can differ only through
	// the interruption.
	const auto play = [](std::function<std::string()> interrupt) {
		DeleteCampaign();
		Seed(7);
		Begin();
		return Wanderer(std::move(interrupt)).Play(100);
	};
	const auto undisturbed = play(nullptr);
	const auto killed = play([] {
		{ // the memory now belongs to somebody else
			// Puts another device in place until the end of the block. The other run then remains
			// in memory, while the store is the first one again, and loading has to replace all of
			// it.
			engine::PlayerData other;
			// Another seed, so the right draws can come only from the save.
			Seed(99);
			Begin(CampaignMode::라스트리대헌장, 2, {}, {MagnaCartaID::작아진배낭});
			// Has no interruption of its own, so this doesn't call itself again.
			Wanderer().Play(3);
		}
		return LoadLastCampaign();
	});
	ASSERT_EQ(undisturbed.size(), killed.size());
	for(std::size_t i = 0; i < killed.size(); ++i) {
		const auto [one, other] = std::ranges::mismatch(undisturbed[i], killed[i]);
		// Stops at the first save that differs, because all later ones would differ as well, and
		// prints both texts from that point on.
		ASSERT_EQ(one, undisturbed[i].end()) << "after save " << i << ", from here on:\n" << &*one << "\n" << &*other;
	}
}

}
