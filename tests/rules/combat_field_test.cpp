// The field of a fight: who stands where, who can be asked for, and how places change.
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/active_entity.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_position.h"
#include "run/combat_set.h"
#include "skills/skill_set.h"

#include <algorithm>

using namespace Global_CampaignData;
using namespace Master_Combat;
using enum CharacterSide;

namespace {

// A fight with nobody on the enemy side yet. Fill puts one in each of the three places and
// remembers them in all in the order they were made, and Enemies writes the field down by those
// numbers: "201" means that the third one made stands in place 0.
struct Field : Campaign {
	Field()
	{
		Begin();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
		CombatInstance::Init();
		CombatInstance::LoadCharacters(false, false);
	}

	static Data_Character *Put(int place)
	{
		return GlobalCommand::CreateNewCharacterAt(Enemy, CharacterID::Mushroam, place, nullptr, false);
	}
	// Who stands there by the number that Put has given, '.' for nobody; each knows its place.
	std::string Enemies() const
	{
		std::string text;
		for(int place = 0; place < 3; ++place) {
			const Data_Character *who = Datas::GetCharacter(Enemy, place);
			// Somebody who isn't in all gets the number after the last, so a stranger among three
			// shows up as '3'.
			text += who ? static_cast<char>('0' + (std::ranges::find(all, who) - all.begin())) : '.';
			EXPECT_TRUE(!who || who->characterOrder == place);
		}
		return text;
	}
	void Fill()
	{
		for(int place = 0; place < 3; ++place)
			all.push_back(Put(place));
	}
	std::vector<Data_Character *> all;
};

TEST_F(Field, KnowsWhoIsThere)
{
	EXPECT_FALSE(Datas::HasAvailable(Enemy));
	EXPECT_EQ(Datas::GetFirstAvailable(Enemy), nullptr);
	EXPECT_EQ(Datas::GetRandomAvailableCharacter(Enemy, nullptr, false), nullptr);
	EXPECT_EQ(Datas::GetEmptyPlace(Enemy), 0);
	EXPECT_EQ(Datas::GetEmptyPlace_Backward(Enemy), 2);

	Fill();
	EXPECT_EQ(Datas::GetEmptyPlace_Random(Enemy), -1);
	EXPECT_EQ(GlobalCommand::CreateNewCharacter(Enemy, CharacterID::Mushroam, nullptr, false, true), nullptr);

	// The dead keep their place until somebody takes it.
	all[1]->SetDead();
	EXPECT_EQ(Datas::AvailableCount(Enemy), 2);
	// A place counts as empty while its dead are still found there, so an empty place doesn't mean
	// that GetCharacter gives null.
	EXPECT_TRUE(Datas::IsEmptyPlace(Enemy, 1));
	EXPECT_EQ(Datas::GetCharacter(Enemy, 1), all[1]);
	EXPECT_EQ(GlobalCommand::CreateNewCharacter(Enemy, CharacterID::Mushroam, nullptr, false, true)->characterOrder, 1);

	// A tie between places 0 and 2. The flag says from which end it is broken: true gives the one
	// in 0, false the one in 2.
	all[0]->현재생명력 = all[2]->현재생명력 = 5;
	EXPECT_EQ(Datas::생명력비율이가장낮은캐릭터(Enemy, true), all[0]);
	EXPECT_EQ(Datas::생명력비율이가장낮은캐릭터(Enemy, false), all[2]);
	EXPECT_THROW(Datas::HasAvailable(Nuetral), TarselException);
}

TEST_F(Field, MarkedOnesArePickedWithoutADraw)
{
	Fill();
	// Counts the draws from this seed. A pick that needs no chance must leave the count alone, or
	// later picks from the seed would come out differently.
	const auto draws = [] { return Global_Random::GetRandom(SeedType::랜덤캐릭터)->Count(); };
	const int before = draws();
	all[1]->GrantSelf({{EffectID::표적}});
	all[2]->GrantSelf({{EffectID::표적}});
	EXPECT_EQ(Datas::GetRandomAvailableCharacter(Enemy, nullptr, true), all[1]);
	EXPECT_EQ(draws(), before);
	Datas::GetRandomAvailableCharacter(Enemy, nullptr, false);
	EXPECT_EQ(draws(), before + 1);
}

TEST_F(Field, OthersMakeRoomForWhoMoves)
{
	Fill();
	// The mover passes its neighbours one by one, from "012" by "021" to "201". The list names the
	// mover and then the others in the order they were passed, first 1 and then 0.
	const GlobalCommand::Moved moved = GlobalCommand::MoveCharacterOrder(all[2], 0);
	EXPECT_EQ(Enemies(), "201");
	EXPECT_EQ(moved, (GlobalCommand::Moved{all[2], all[1], all[0]}));
	GlobalCommand::MoveCharacterOrder(all[2], 1);
	EXPECT_EQ(Enemies(), "021");
	// The one in place 1 is number 2, which leaves "0.1". Moving 0 to the back then shifts number
	// 1 into the middle, and the gap ends up in front.
	GlobalCommand::SetEscapeCharacter(Enemy, 1);
	EXPECT_EQ(GlobalCommand::MoveCharacterOrder(all[0], 2).size(), 2u); // across an empty place
	EXPECT_EQ(Enemies(), ".10");
	GlobalCommand::MoveCharacterOrder_WithoutSwap(all[0], 0);
	EXPECT_EQ(Enemies(), "01.");
}

TEST_F(Field, NobodyTakesThePlaceOfWhoStands)
{
	Fill();
	EXPECT_EQ(Put(1), nullptr) << "there is no room";
	all[1]->ApplyCombatDead(false);
	const Ref<Data_Character> fallen = all[1];
	// Place 0 is taken, so the newcomer gets the place of the fallen. It is stored as number 1 to
	// make Enemies read "012" again.
	all[1] = Put(0); // where nobody has fallen
	EXPECT_EQ(Enemies(), "012");
	EXPECT_TRUE(GlobalCommand::MoveCharacterOrder(fallen.get(), 2).empty());
	GlobalCommand::MoveCharacterOrder_WithoutSwap(all[0], 2);
	// The fallen one still remembers a place that belongs to somebody else now. Its escape must
	// not clear that place.
	fallen->SetEscape(false);
	EXPECT_EQ(Enemies(), "012");
}

TEST_F(Field, IsMixedUpUnlessSomebodyStandsFirm)
{
	Fill();
	std::string seen;
	for(int i = 0; i < 30; ++i) {
		EXPECT_EQ(GlobalCommand::MoveCharsOrderRandom(Enemy).size(), 3u);
		// The blank keeps the end of one order and the start of the next from looking like a
		// third.
		seen += Enemies() + ' ';
	}
	for(const char *order : {"012", "021", "102", "120", "201", "210"})
		EXPECT_NE(seen.find(order), seen.npos) << order;

	const std::string before = Enemies();
	const int draws = Global_Random::GetRandom(SeedType::랜덤위치섞기)->Count();
	// Three draws for each of the 30 shuffles. A shuffle that is refused below costs none.
	EXPECT_EQ(draws, 90);
	all[1]->GrantSelf({{EffectID::이동저항, 1}});
	EXPECT_TRUE(GlobalCommand::MoveCharsOrderRandom(Enemy).empty());
	EXPECT_EQ(Enemies(), before);
	EXPECT_EQ(Global_Random::GetRandom(SeedType::랜덤위치섞기)->Count(), draws);
}

TEST_F(Field, WhoHasNothingToLearnKeepsWhatItKnows)
{
	const Data_Character *popo = Join(CharacterID::Popo), *cat = Join(CharacterID::Feline_Private);
	CombatInstance::LoadCharacters(false, false);
	ASSERT_TRUE(popo->전투스킬셋);
	EXPECT_TRUE(popo->전투스킬셋->IsTrained(SkillID::Popo_공격));
	// The very same object, not a copy: what the companion learns in the campaign is what it
	// fights with.
	EXPECT_EQ(cat->전투스킬셋.get(), 캐릭터::동료스킬::GetAllySkillSet(cat));
}

TEST_F(Field, IsClearedForTheWorld)
{
	// Held by Ref here and below, so that they can still be asked after the field has let go of
	// them.
	const Ref<Data_Character> cat = Join(CharacterID::Feline_Private);
	CombatInstance::LoadCharacters(false, false);
	const Ref<Data_Character> summoned =
	    GlobalCommand::CreateNewCharacter(Ally, CharacterID::Mushroam, nullptr, false, true);
	ASSERT_TRUE(summoned);
	Fill();
	const Ref<Data_Character> enemy = all[0];
	cat->현재방어도 = 9;
	cat->SetEscape(false);
	EXPECT_FALSE(cat->IsAvailable());
	GlobalCommand::DisposeCombat();
	EXPECT_TRUE(cat->IsAvailable()); // comes back, with nothing of that fight
	EXPECT_EQ(cat->현재방어도, 0);
	EXPECT_TRUE(캐릭터::PlayerCharacter()->IsAvailable());
	EXPECT_TRUE(summoned->IsDisposed());
	EXPECT_TRUE(enemy->IsDisposed());
}

// Its fight goes on when it lies in its grave, but not for ever.
TEST_F(Field, WhoNeverQuiteDiesRisesWhenAllIsOver)
{
	Data_Character *skeleton = Join(CharacterID::WhiteSkull_Swordsman);
	CombatInstance::LoadCharacters(false, false);
	skeleton->SetHP(1);
	ActiveEntity::Create(skeleton)->Add고정피해(9)->ApplyDataAndGraphic();
	EXPECT_FALSE(skeleton->IsAvailable());
	GlobalCommand::DisposeCombat();
	EXPECT_TRUE(skeleton->IsAvailable());
	EXPECT_EQ(skeleton->현재생명력, 1);
}

// What is given to somebody at the camp reaches them, also when they fled or changed places in the fight before.
TEST_F(Field, EverybodyIsFoundAtTheCamp)
{
	Data_Character *hero = 캐릭터::PlayerCharacter(), *cat = Join(CharacterID::Feline_Private),
	               *maid = Join(CharacterID::Maid);
	CombatInstance::LoadCharacters(false, false);
	GlobalCommand::MoveCharacterOrder(hero, cat->characterOrder);
	maid->SetEscape(false);
	GlobalCommand::DisposeCombat();
	CombatInstance::LoadCharacters(true, true);
	for(Data_Character *each : {hero, cat, maid})
		EXPECT_EQ(Datas::GetCharacter(Ally, each->characterOrder), each);
}

TEST(CombatPosition, SeveralFitInANumber)
{
	using Helper = Global_CombatPositionHelper;
	int mask = 0;
	Helper::AddPosition(mask, Enemy, 2);
	Helper::AddPosition(mask, Ally, 1);
	EXPECT_EQ(mask, Helper::Ally_Middle | Helper::Enemy_Back);
	// The 64 belongs to no place and is passed over. The allies come first in the answer, though
	// the enemy was added before.
	const auto places = Helper::GetCombatPositions(mask | 64);
	ASSERT_EQ(places.size(), 2u);
	EXPECT_NEAR(places[0].pos().x, -4.25f, 1e-5f);
	EXPECT_NEAR(places[1].pos().x, 6.65f, 1e-5f);
	EXPECT_THROW(Helper::ToPrimitiveInt({Nuetral, 0}), TarselException);
	EXPECT_THROW(Helper::ToPosition(Ally, 3), TarselException);
}

}
