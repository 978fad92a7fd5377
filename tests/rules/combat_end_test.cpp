// From the last blow to the way out of a fight.
#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "characters/forest_spirit.h"
#include "characters/interpreter.h"
#include "core/ids/character_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "engine/stage.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "run/reward.h"
#include "run/run_steps.h"
#include "skills/skill_set.h"
#include "stand_in.h"

using namespace Global_CampaignData;
using namespace Master_Combat;
using UI = Global_UIEventSystem;

namespace {

std::string Enumerated(auto value) { return std::to_string(static_cast<int>(value)); }

// The screens and steps that come after a fight are replaced by words put down in heard, so a test
// reads the way out as one line, such as "rewards, done, camp". The reward screen stays open until
// the test calls close, while a choice of rewards is answered at once with the first one, so its
// set must not be empty.
struct CombatEnd : Campaign, engine::Mortal {
	CombatEnd()
	{
		Begin();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(true);
		UI::Register_UIEvent(UIEventID::Combat_OpenCombatRewardUI, this,
		                     [this](Data_CombatSet *, const std::function<void()> &onClose) {
			                     Say("rewards");
			                     close = onClose;
		                     });
		UI::Register_UIEvent(UIEventID::Combat_CloseCombatRewardUI, this, [this] { Say("taken back"); });
		UI::Register_UIEvent(UIEventID::Share_OpenChoiceRewardUI, this,
		                     [this](ChoiceRewardTitle, Data_RewardSet *set, const auto &onSelect) {
			                     Say("choice of " + std::to_string(set->rewards.size()));
			                     onSelect(set->rewards[0].get());
		                     });
	}
	void Say(const std::string &word) { heard += (heard.empty() ? "" : ", ") + word; }
	// Reading empties the text, so that tests with several fights in a loop see just the words of
	// the latest one.
	std::string Heard() { return std::exchange(heard, {}); }

	// The third argument of the combat set is the enemies, and there are none at first. The flag
	// for a peaceful end is set back last, so a test that wants one has to set it after this call.
	static void Prepare(TileType tile, const char *event = "")
	{
		월드::SetCurrentCombatSet(new Data_CombatSet(tile, {}, {}, nullptr, event, "", ""));
		CombatInstance::Init();
		CombatInstance::LoadCharacters(false, false);
		CombatInstance::_전투없이평화적으로끝남 = false;
	}

	std::string heard;
	std::function<void()> close; // the reward screen
	const StandIn fight{RunSteps::전투완료처리, [this](bool backToWorld) {
		                    Say(backToWorld ? "world" : "done");
		                    GlobalCommand::DisposeCombat();
	                    }};
	const StandIn run{RunSteps::캠페인종료처리, [this](RecordType record, EndingType ending) {
		                  Say((record == RecordType::Clear ? "clear " : "lost ") + Enumerated(ending));
	                  }};
	const StandIn floor{RunSteps::층완료처리, [this](int next) { Say("floor " + std::to_string(next)); }};
	const StandIn camp{RunSteps::캠프, [this] { Say("camp"); }};
};

// What the story left behind says where the way out leads.
TEST_F(CombatEnd, LeadsOn)
{
	const std::string clear = "clear ";
	// way is what must follow "rewards, ". To the camp or to another floor, the fight is first
	// finished with false, which says "done", and then the next step comes: "GOTO7" gives "done,
	// floor 7". A key unknown to a boss fight leads to the camp, as no key does.
	const struct {
		TileType tile;
		const char *key;
		std::string way;
	} ways[] = {
	    {TileType::Monster, "", "world"},
	    {TileType::People, "", "world"},
	    {TileType::EliteMonster, "", "done, camp"},
	    {TileType::BossMonster, "", "done, camp"},
	    {TileType::BossMonster, "NOSUCHKEY", "done, camp"},
	    {TileType::BossMonster, "DEVEND", clear + Enumerated(EndingType::None)},
	    {TileType::BossMonster, "NOTHIN", clear + Enumerated(EndingType::Nothingness)},
	    {TileType::BossMonster, "NORM", clear + Enumerated(EndingType::Normal)},
	    {TileType::BossMonster, "MEETJADE", clear + Enumerated(EndingType::MeetJade)},
	    {TileType::BossMonster, "SADNORM", clear + Enumerated(EndingType::SadNormal)},
	    {TileType::BossMonster, "HDEAD", clear + Enumerated(EndingType::HarkinsDead)},
	    {TileType::BossMonster, "FIXED", clear + Enumerated(EndingType::FixedNuman)},
	    {TileType::People, "GOTO7", "done, floor 7"},
	};
	for(const auto &[tile, key, way] : ways) {
		Prepare(tile);
		CombatInstance::_cutSceneResultKey = key;
		전투종료처리();
		close();
		EXPECT_EQ(Heard(), "rewards, " + way) << key;
		// The key is used up on the way out; left behind, it could lead the next fight to the
		// wrong ending.
		EXPECT_EQ(CombatInstance::_cutSceneResultKey, "");
	}
}

// What lasts for so many stops: those of events were counted on the map.
TEST_F(CombatEnd, EachStopCountsOnce)
{
	for(const bool isPeaceful : {false, true})
		for(const TileType tile : {TileType::People, TileType::Monster, TileType::RandomEvent}) {
			캐릭터::전역효과::Delete효과(EffectID::Outer_돌비늘);
			캐릭터::전역효과::Add효과(EffectID::Outer_돌비늘, 3);
			Prepare(tile);
			CombatInstance::_전투없이평화적으로끝남 = isPeaceful;
			// A peaceful end has no start to tell of. The count must fall from 3 to 2 without that
			// event, and by no more than one with it.
			if(!isPeaceful)
				Bus::CallOn전투시작();
			전투종료처리();
			close();
			EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_돌비늘), tile == TileType::RandomEvent ? 3 : 2);
		}
	Heard();
}

TEST_F(CombatEnd, ADeadHeroHasLost)
{
	const std::string lost = "lost " + Enumerated(EndingType::None);
	Prepare(TileType::BossMonster);
	// This key would make it a clear run with the normal ending, as in the table above. The hero's
	// death goes before it: no rewards and no step back to the world.
	CombatInstance::_cutSceneResultKey = "NORM";
	캐릭터::PlayerCharacter()->ApplyCombatDead(false);
	전투종료처리();
	EXPECT_EQ(Heard(), lost);
}

// The hero has paid for the devil, who lives on with nothing left. Only the undead wait in their graves.
TEST_F(CombatEnd, WhoHasNoLifeLeftMayStillLiveWhenTheRunGoesOn)
{
	const int devil = Join(CharacterID::LittleDevil)->characterOrder,
	          undead = Join(CharacterID::WhiteSkull_Swordsman)->characterOrder;
	Prepare(TileType::Monster);
	// Two blows of 300 make 600, so with 1000 the hero outlives them even if both came down on the
	// same head. A dead hero would mean a lost run.
	캐릭터::PlayerCharacter()->최대생명력_Default = 1000;
	캐릭터::PlayerCharacter()->SetFullHP();
	for(const int place : {devil, undead})
		캐릭터::allies()[place]->Act()->Add방어무시고정피해(300)->ApplyDataAndGraphic();
	전투종료처리();
	ASSERT_TRUE(RunSteps::ContinueCampaign());
	for(const int place : {devil, undead}) {
		// Both come back with 0 life, so whether somebody is dead can't be told from the life
		// alone.
		EXPECT_EQ(캐릭터::allies()[place]->현재생명력, 0);
		EXPECT_EQ(캐릭터::allies()[place]->IsDead(), place == undead);
	}
}

// The spirit that fights in her place leaves with the fight, and it is the druid who comes back to a talk, with all
// that lies on her: the end of the fight heals and keeps by it.
TEST_F(CombatEnd, ATalkThatIsLeftWaitsForTheHeroHerself)
{
	// This save is from before the effect and the change of places. The 4 found at the end must
	// therefore come from what was kept later.
	SaveAll_기본상태();
	Prepare(TileType::BossMonster);
	const CharacterID hero = 캐릭터::PlayerCharacter()->characterID();
	캐릭터::PlayerCharacter()->GrantSelf({{EffectID::철갑, 4}});
	const Ref<Data_Character> spirit = Global_CharacterDataGenerator::GetCharacterData(CharacterID::ForestSpirit);
	dynamic_cast<Data_ForestSpirit &>(*spirit).TakePlaceOf(*캐릭터::PlayerCharacter());
	KeepTalk("DLEVENT_120901");
	EXPECT_EQ(캐릭터::PlayerCharacter(), spirit);
	ASSERT_TRUE(RunSteps::ContinueCampaign());
	EXPECT_EQ(캐릭터::PlayerCharacter()->characterID(), hero);
	EXPECT_EQ(캐릭터::PlayerCharacter()->GetEffectValue(EffectID::철갑), 4);
}

// Nobody has forgotten or learned anything since, nor lost the life that a relic lends. They had changed places.
TEST_F(CombatEnd, ATalkThatIsLeftIsWithTheSamePeople)
{
	SaveAll_기본상태();
	Prepare(TileType::People);
	Places &enemies = CombatInstance::Enemies();
	for(const CharacterID id : {CharacterID::Zheral_Bishop, CharacterID::Halfrin_Theif}) {
		const Ref<Data_Character> enemy = Global_CharacterDataGenerator::GetCharacterData(id);
		Global_CombatGenerator::동료캐릭터스킬획득처리(enemy.get());
		enemy->characterSide = CharacterSide::Enemy;
		// The comparison is the place: the bishop, made first, gives true and goes to 1, the other
		// goes to 0. So they stand in the opposite order to the one they were made in.
		enemies[id == CharacterID::Zheral_Bishop] = enemy;
	}
	Data_Character &hero = *캐릭터::PlayerCharacter();
	hero.GrantSelf({{EffectID::Inv_생명반지, 30}});
	hero.SetFullHP();
	const int life = hero.현재생명력;
	const std::string known = enemies[0]->전투스킬셋->Serialize() + enemies[1]->전투스킬셋->Serialize();
	KeepTalk("RANDOM_SURRENDER");
	ASSERT_TRUE(RunSteps::ContinueCampaign());
	const Places &found = 월드::currentCombatSet()->enemyCharacters;
	EXPECT_EQ(found[0]->전투스킬셋->Serialize() + found[1]->전투스킬셋->Serialize(), known);
	EXPECT_EQ(캐릭터::PlayerCharacter()->현재생명력, life);
}

// Some items are dangerous, also when the fight is won.
TEST_F(CombatEnd, TheHeroMayDieAfterIt)
{
	Prepare(TileType::Monster);
	전투종료처리();
	engine::Stage::Advance(0.1f);
	캐릭터::PlayerCharacter()->Act()->Add고정회복(1)->ApplyDataAndGraphic();
	engine::Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "rewards");
	// The death comes while the rewards are still open, as close isn't called here. The screen has
	// to be taken back before the run is lost.
	캐릭터::PlayerCharacter()->ApplyCombatDead(false);
	engine::Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "taken back, lost " + Enumerated(EndingType::None));
}

// So is some food. Nobody lies down to sleep then.
TEST_F(CombatEnd, TheHeroMayDieAtDinner)
{
	std::function<void()> rise;
	UI::Register_UIEvent(UIEventID::Share_OpenFeastUI, this, [&](const std::function<void()> &onEnd) { rise = onEnd; });
	UI::Register_UIEvent(UIEventID::Share_OpenRestUI, this, [this](const std::function<void()> &) { Say("night"); });
	for(const bool isDeadly : {false, true}) {
		Prepare(TileType::Monster);
		Rest(true, [] {});
		ASSERT_TRUE(rise);
		if(isDeadly)
			캐릭터::PlayerCharacter()->ApplyCombatDead(false);
		// Emptied before the call, so that in the second round the ASSERT above proves that a new
		// meal was opened, not that the old callback is still there.
		std::exchange(rise, nullptr)();
		// Twenty steps of 0.1 give the night time to come, and in the deadly round show that it
		// doesn't come late either.
		for(int tenths = 0; tenths < 20; ++tenths)
			engine::Stage::Advance(0.1f);
		EXPECT_EQ(Heard(), isDeadly ? "taken back, lost " + Enumerated(EndingType::None) : "night");
	}
}

// The dice of the next floor don't move anybody without life.
TEST_F(CombatEnd, WhoReachesDeathsDoorAtTheCampStandsUp)
{
	Data_Character &hero = *캐릭터::PlayerCharacter();
	for(const int life : {0, 7}) {
		hero.현재생명력 = life;
		RunSteps::휴식완료처리(true, true);
		EXPECT_EQ(Heard(), "floor " + std::to_string(월드::CurrentFloor() + 1));
		EXPECT_EQ(hero.현재생명력, std::max(life, 1));
	}
}

TEST_F(CombatEnd, AnEventMayFollow)
{
	std::function<void()> end;
	const StandIn event(RunSteps::랜덤이벤트, [&](int index, std::function<void()> onEnd) {
		Say("event " + std::to_string(index));
		end = std::move(onEnd);
	});
	for(const bool isDeadly : {false, true}) {
		Prepare(TileType::Monster, "RANDOMEVENT_1050");
		전투종료처리();
		close();
		EXPECT_EQ(Heard(), "rewards, event 1050");
		if(isDeadly)
			캐릭터::PlayerCharacter()->SetDead();
		// Where the way leads is settled when the event ends, not when it begins: in the deadly
		// round the hero falls between the two.
		end();
		EXPECT_EQ(Heard(), isDeadly ? "lost " + Enumerated(EndingType::None) : "world");
	}
}

TEST_F(CombatEnd, CompanionsLearnAndGrow)
{
	auto *cat = dynamic_cast<Data_AllyCharacter *>(Join(CharacterID::Feline_Private));
	const int place = cat->characterOrder;
	const auto learnable = [place] { return 캐릭터::동료스킬::GetRandomThreeUntrainSkill(place).size(); };

	Prepare(TileType::Monster);
	cat->스킬습득포인트 = 2;
	전투종료처리();
	close();
	EXPECT_EQ(Heard(), "rewards, choice of 3, choice of 3, world");
	EXPECT_EQ(cat->스킬습득포인트, 0);

	// Who knows enough is another one from then on, in the same place.
	Prepare(TileType::Monster);
	// Just enough experience for a promotion brings one choice, and then another object takes the
	// companion's place. That is why cat is fetched again by its place before it is looked at.
	cat->Add경험치(cat->승급필요경험치());
	전투종료처리();
	close();
	EXPECT_EQ(Heard(), "rewards, choice of 3, world");
	cat = dynamic_cast<Data_AllyCharacter *>(캐릭터::allies()[place].get());
	EXPECT_EQ(cat->characterID(), CharacterID::Feline_Mercenary);
	EXPECT_EQ(cat->스킬습득포인트, 0);

	// There is an end to what can be learned.
	Prepare(TileType::Monster);
	// Far more points than there are skills. A choice offers three while there are as many, so the
	// last one has a single skill left. Then the choices must stop, whatever points remain, or the
	// way out would not come.
	cat->스킬습득포인트 = 100;
	전투종료처리();
	close();
	EXPECT_TRUE(Heard().ends_with("choice of 1, world"));
	EXPECT_EQ(learnable(), 0u);
}

}
