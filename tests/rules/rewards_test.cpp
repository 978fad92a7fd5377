/*
 * Checks how reward keys become cards and what taking a card does to a running campaign. The
 * generator turns a key into one card or a set; the card is then taken directly, through a shop or
 * with the rewards of a fight, and the tests read gold, points, items and companions back. All of
 * these live in global campaign state, so the fixture begins a run before each test, and amounts
 * are compared with those read just before. Several random draws are repeated many times or made
 * from a pool that leaves only one result.
 */
#include "run/reward_generator.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/reward_type.h"
#include "core/ids/shop_type.h"
#include "core/ids/skill_id.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "rules/run.h"
#include "run/combat_set.h"
#include "run/fight_rewards.h"
#include "run/reward.h"
#include "run/shop.h"
#include "skills/skill_set.h"

#include <algorithm>

using namespace Global_CampaignData;
using Generator = Global_RewardGenerator;

namespace {

struct Rewards : Campaign {
	Rewards() { Begin(); }

	// What the run may offer, from common to unique.
	static void OfferArtifacts(const char *pools)
	{
		// Commas part the four rarities and underscores the ids within one: ",,8007," makes 8007
		// the only rare artifact. The text has to be saved first, because LoadArtifactPool takes
		// the pool from the save.
		Global_CampaignSaveLoadHelper::Save(SaveDataKey::유물풀, pools);
		유물::LoadArtifactPool();
	}
};

// Turns ids back into keys, so that a card can be compared with the key it was made from. A null
// card reads "nothing", and a kind without a case of its own, such as Character_ObeySlave,
// "something else".
std::string Tell(const Ref<Data_Reward> &card)
{
	if(!card)
		return "nothing";
	switch(card->rewardType()) {
	case RewardType::Gold:
		return "gold " + std::to_string(card->gold());
	case RewardType::SkillPoint:
		return "points " + std::to_string(card->skillPoint());
	case RewardType::EXP:
		return "experience " + std::to_string(card->exp());
	case RewardType::AncientCoin:
		return "coins " + std::to_string(card->ancientCoin());
	case RewardType::Artifact:
		return Key::GetKey(card->artifactID());
	case RewardType::Consumable:
		return Key::GetKey(card->consumableID());
	case RewardType::Character_Ally:
		return Key::GetKey(card->characterID());
	case RewardType::ChoiceReward:
		return card->choiceReward();
	default:
		return "something else";
	}
}

TEST_F(Rewards, CardsSayWhatTheyGive)
{
	constexpr const char *ofTheRun[][2] = {{"GOLD_30", "금화 30"},    {"SKILLPOINT_2", "스킬 포인트 2"},
	                                       {"EXP_5", "경험치 5"},     {"AC_7", "고대 주화 7"},
	                                       {"ARTIFACT_9999", "금화"}, {"REWARDSET_0003", ""}};
	for(const auto &[key, text] : ofTheRun)
		EXPECT_EQ(Generator::ToRewardObject(key)->ToString(), text) << key;
	// The account reads keys in its own way: GOLD_30 above is gold in hand, GOLD_50 here is a
	// bonus at the start of a run, and points are called SP instead of SKILLPOINT.
	constexpr const char *ofTheAccount[][2] = {{"HP_5", "시작 생명력 +5"},
	                                           {"GOLD_50", "시작 금화 +50"},
	                                           {"SP_1", "시작 스킬 포인트 +1"},
	                                           {"ARTIFACT_9999", "금화 해금"}};
	for(const auto &[key, text] : ofTheAccount)
		EXPECT_EQ(Data_Reward::CreateUnlockGachaReward_FromKey(key)->ToString(), text) << key;
}

TEST_F(Rewards, KeysNameThem)
{
	OfferArtifacts("10,11,,");
	// Some keys are understood but lead to no card; they give null, told as "nothing". With only
	// 10 and 11 on offer, the unique list is empty and 3004 comes in its place.
	constexpr const char *cards[][2] = {{"GOLD_30", "gold 30"},
	                                    {"SKILLPOINT_2", "points 2"},
	                                    {"EXP_5", "experience 5"},
	                                    {"AC_7", "coins 7"},
	                                    {"CHAR_3021", "CHAR_3021"},
	                                    {"ALLY_HALFRIN_2000", "CHAR_2000"},
	                                    {"REWARDSET_0003", "REWARDSET_0003"},
	                                    {"ARTIFACT_0025", "ARTIFACT_0025"},
	                                    {"CONSUMABLE_0064", "CONSUMABLE_0064"},
	                                    {"RANDOM_EPIC_ARTIFACT", "ARTIFACT_0010"},
	                                    {"RANDOM_UNCOMMON_ARTIFACT", "ARTIFACT_0011"},
	                                    {"RANDOM_UNIQUE_ARTIFACT", "ARTIFACT_3004"}, // gold, where there is none
	                                    {"REWARDPOOL_9000", "ARTIFACT_3004"},
	                                    {"RANDOM_COMMON_SURPRISE", "nothing"},
	                                    {"EFFECT_0005", "nothing"}};
	for(const auto &[key, card] : cards)
		EXPECT_EQ(Tell(Generator::ToRewardObject(key)), card) << key;
	// An unknown kind, a missing number, a word for a number, an unknown pool and a bare RANDOM
	// must throw. Null would be mistaken for a key that rightly gives nothing.
	for(const char *broken : {"FOO_1", "GOLD", "GOLD_much", "REWARDPOOL_7777", "RANDOM"})
		EXPECT_ANY_THROW(Generator::ToRewardObject(broken)) << broken;

	// The gold in place of an item of that rarity, or one.
	for(int i = 0; i < 20; ++i) {
		const Ref<Data_Reward> card = Generator::ToRewardObject("RANDOM_RARE_FIXEDREWARD");
		EXPECT_TRUE(card->rewardType() == RewardType::Consumable
		                ? EnumExtension::GetRarity(card->consumableID()) == Rarity::Rare
		                : card->gold() == 70);
	}
}

TEST_F(Rewards, ASetOffersNothingTwice)
{
	const auto kinds = [](const char *key) {
		const Ref<Data_RewardSet> set = Generator::GenerateRewardSet(key);
		std::string kinds;
		for(const Ref<Data_Reward> &card : set->rewards)
			kinds += card->rewardType() == RewardType::Gold         ? 'G'
			         : card->rewardType() == RewardType::SkillPoint ? 'S'
			                                                        : 'C';
		return kinds;
	};
	// Of three equal cards the first stays, and the others become points and gold. Of two equal
	// ones a single card becomes gold: the later in 9001 and 9002, but the first in 9003.
	EXPECT_EQ(kinds("REWARDSET_9000"), "CSG"); // three of the same
	EXPECT_EQ(kinds("REWARDSET_9001"), "CGC"); // the first two
	EXPECT_EQ(kinds("REWARDSET_9002"), "CCG"); // the last two
	EXPECT_EQ(kinds("REWARDSET_9003"), "GCC"); // the outer ones

	// The rare list holds just as many artifacts as the set has cards, so each has to appear once
	// and a repeat would show. Their order is left to chance, hence the sorting before the
	// comparison.
	OfferArtifacts(",,10_11_8007,");
	for(int i = 0; i < 20; ++i) {
		const Ref<Data_RewardSet> set = Generator::GenerateRewardSet("REWARDSET_9004");
		std::vector<ArtifactID> offered;
		for(const Ref<Data_Reward> &card : set->rewards)
			offered.push_back(card->artifactID());
		std::ranges::sort(offered);
		EXPECT_EQ(offered, (std::vector{ArtifactID(10), ArtifactID(11), ArtifactID::지식백과}));
	}
	EXPECT_THROW(Generator::GenerateRewardSet("REWARDSET_9005"), TarselException); // one card is nothing
	EXPECT_THROW(Generator::GenerateRewardSet("REWARDSET_7777"), TarselException);
}

TEST_F(Rewards, OfElitesAreWorthTheirFight)
{
	for(int i = 0; i < 50; ++i)
		EXPECT_TRUE(std::ranges::any_of(Generator::GenerateRewardSet("REWARDSET_0100")->rewards,
		                                [](const Ref<Data_Reward> &card) {
			                                // The kind is asked first, since reading a value that
			                                // a card does not have can throw, as gold() does on a
			                                // card of life points. The comparison relies on the
			                                // order of the values in Rarity.
			                                return card->rewardType() == RewardType::Artifact &&
			                                       EnumExtension::GetRarity(card->artifactID()) >= Rarity::Uncommon;
		                                }));
}

TEST_F(Rewards, PointsStayPointsToWhoeverHasLearnedEverything)
{
	캐릭터::UpgradePlayerClass(CharacterID::Scarlett_Knight);
	캐릭터::UpgradePlayerClass(CharacterID::Scarlett_Paladin);
	for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
		if(!skill->isTrained())
			스킬트리::Train_AsDefaultSkill(skill->id());
	const int points = 스킬트리::remainSkillPoint();
	스킬트리::AddSkillPoint(2);
	EXPECT_EQ(스킬트리::remainSkillPoint(), points + 2) << "scores count what is left";

	유물::AddNew유물(ArtifactID::지식백과);
	Data_Skill &skill = *스킬트리::GetSkill(SkillID::Warrior_횡베기);
	// The value is read while the skill is still trained. The second Refund must add nothing,
	// which is why back is counted once in the sum below.
	const int back = 스킬트리::RefundOf(skill);
	스킬트리::Refund(skill.id());
	스킬트리::Refund(skill.id());
	EXPECT_EQ(스킬트리::remainSkillPoint(), points + 2 + back);
}

TEST_F(Rewards, ALoadedRunDrawsTheSameArtifacts)
{
	OfferArtifacts(",,10_11_12_13_14_15_16_17,");
	const auto draw = [] {
		std::vector<ArtifactID> drawn;
		for(int i = 0; i < 10; ++i)
			drawn.push_back(Generator::GetRandomArtifactID(Rarity::Rare, {ArtifactID(10 + i % 8)}));
		return drawn;
	};
	// A draw before saving moves the random state and the pool away from where they began. Without
	// it, a load that merely started them afresh could pass unnoticed.
	draw();
	SaveAll_기본상태();
	const auto undisturbed = draw();
	LoadLastCampaign();
	EXPECT_EQ(draw(), undisturbed);
}

TEST_F(Rewards, ItemsKeepToWhatIsAskedFor)
{
	const auto &foods = Global_DataSheetLoader::Instance().randomRewardFoodPool;
	// One draw could miss an unwanted item by luck, so it is repeated. With LeftOut::All neither
	// the two named items nor anything from the food pool may come.
	for(int i = 0; i < 500; ++i) {
		const ConsumableID item = Generator::GetRandomConsumableID(Rarity::Common, LeftOut::All);
		EXPECT_TRUE(item != ConsumableID::캠핑키트 && item != ConsumableID::판매포션 &&
		            !std::ranges::count(foods, item));
		EXPECT_NE(Generator::GetRandomFoodID(true), ConsumableID::비상식량);
	}
	EXPECT_EQ(EnumExtension::GetRarity(Generator::GetRandomFishID(Rarity::Uncommon)), Rarity::Uncommon);
	EXPECT_THROW(Generator::GetRandomConsumableID(Rarity::Beta), TarselException);
}

TEST_F(Rewards, CompanionsComeByLevel)
{
	using enum CharacterID;
	const auto isOneOf = [](CharacterID id, std::initializer_list<CharacterID> those) {
		return std::ranges::count(those, id) == 1;
	};
	// Levels 1 and 7 lead to two groups without a common member, so a draw that ignored the level
	// would soon land in the wrong one. Level 0 has no group and throws.
	for(int i = 0; i < 50; ++i) {
		EXPECT_TRUE(isOneOf(Generator::GetRandomAllyID(1, true), {Halfrin_SlowHand, Elf_Wanderer, Drokan_Servant}));
		EXPECT_TRUE(isOneOf(Generator::GetRandomAllyID(7, true), {Halfrin_Shadow, Elf_Elder, Drokan_Master}));
		EXPECT_TRUE(isOneOf(Generator::GetRandomNonAdventureAllyID(2), {Zheral_Priest, Slave_Merchant}));
	}
	EXPECT_THROW(Generator::GetRandomAllyID(0, true), TarselException);
}

TEST_F(Rewards, WhatRaisesThemPassesByFixedOnes)
{
	struct Generous : Listener {
		void Bind() override
		{
			On(Bus::onCalc보상수치, [](RewardType type, DataEntity *value) {
				if(type == RewardType::Gold)
					value->Add증가량(10);
			});
		}
	};
	const Ref<Generous> generous = new Generous;
	generous->Enable();
	// The listener makes 30 + 10 = 40 of gold that is not fixed. It looks at gold alone, so the 3
	// points stay, and the flag true keeps the last card at its 30.
	EXPECT_EQ(Tell(Generator::ToRewardObject("GOLD_30")), "gold 40");
	EXPECT_EQ(Tell(Generator::ToRewardObject("SKILLPOINT_3")), "points 3");
	EXPECT_EQ(Tell(Data_Reward::CreateReward_Gold(30, true)), "gold 30");
	generous->Disable();

	월드::SetFloor(2);
	스킬트리::AddSkillPoint(400); // who has so many gets fewer
	EXPECT_EQ(Tell(Generator::ToRewardObject("SKILLPOINT_6")), "points 3");
}

TEST_F(Rewards, TakingOneCallsBackOnce)
{
	int ends = 0;
	const auto take = [&](const Ref<Data_Reward> &card) { card->AddRewardToMine([&] { ++ends; }); };
	const int gold = 유물::금화::CurrentAmount(), points = 스킬트리::remainSkillPoint();
	// Gold and points are marked as fixed, so the sums below are exact whatever else might raise a
	// reward.
	take(Data_Reward::CreateReward_Gold(30, true));
	take(Data_Reward::CreateReward_SkillPoint(2, true));
	take(Data_Reward::CreateReward_Consumable(ConsumableID::생명력포션));
	take(Data_Reward::CreateReward_Artifact(ArtifactID::지식백과));
	take(Data_Reward::CreateReward_EXP(1));
	EXPECT_EQ(ends, 5);
	EXPECT_EQ(유물::금화::CurrentAmount(), gold + 30);
	EXPECT_EQ(스킬트리::remainSkillPoint(), points + 2);
	EXPECT_TRUE(소모품::HasConsumable(ConsumableID::생명력포션));
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::지식백과));

	// These only lead to something; who offers them knows to what.
	take(Data_Reward::CreateReward_HP(5));
	take(Data_Reward::CreateReward_Skill(SkillID::Warrior_횡베기));
	take(Data_Reward::CreateReward_ChoiceReward("REWARDSET_0003"));
	// Still 5: for these three kinds the callback is not run, so a caller that waits for it would
	// wait in vain.
	EXPECT_EQ(ends, 5);
	EXPECT_THROW(Data_Reward::CreateReward_HP(5)->gold(), TarselException);
}

TEST_F(Rewards, CompanionsAreMadeOrComeAsTheyAre)
{
	const Ref<Data_Reward> cat = Data_Reward::CreateReward_Character_Ally(CharacterID::Feline_Private);
	cat->AddRewardToMine();
	cat->AddRewardToMine();
	// Each taking of a card made from an id brings another companion, and the second one stands in
	// slot 2, not 1. The Refs keep both alive, so that first can be given back after its removal.
	const Ref<Data_Character> first = 캐릭터::allies()[0], second = 캐릭터::allies()[2];
	ASSERT_TRUE(first && second && first != second);
	cat->RemoveFromMine(); // of two the first
	EXPECT_FALSE(캐릭터::ContainsAlly(first.get()));
	EXPECT_TRUE(캐릭터::ContainsAlly(second.get()));

	// Made from a character instead of an id, the card brings back this very object, not a new one
	// of its kind.
	const auto back = Data_Reward::CreateReward_Character_Ally(&dynamic_cast<Data_AllyCharacter &>(*first));
	back->AddRewardToMine();
	EXPECT_EQ(캐릭터::allies()[0], first);
	EXPECT_TRUE(first->IsAvailable());

	const Ref<Data_Character> victim = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Private);
	const auto late = Data_Reward::CreateReward_Character_Ally(&dynamic_cast<Data_AllyCharacter &>(*victim));
	// A slot is emptied first, so that a full party cannot be the reason why the dead companion
	// stays out.
	캐릭터::RemoveAlly(first.get());
	victim->SetDead();
	late->AddRewardToMine();
	EXPECT_FALSE(캐릭터::ContainsAlly(victim.get()));
}

// Who has a contract for an artifact gets the next one, and it never comes again.
TEST_F(Rewards, AnArtifactMayBePromised)
{
	OfferArtifacts(",,8007,");
	캐릭터::전역효과::Add효과(EffectID::Outer_Inv_유물계약스택, 1);
	const Ref<Data_Reward> card = Generator::ToRewardObject("RANDOM_RARE_ARTIFACT");
	EXPECT_EQ(Tell(card), "ARTIFACT_8007");
	// The contract takes the artifact: the hero does not get it and the stack falls from 1 to 0.
	// It has left the pool as well, so the next rare draw finds none and gives 금괴_대.
	card->AddWonReward();
	EXPECT_FALSE(유물::Has활성화된유물(ArtifactID::지식백과));
	EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_Inv_유물계약스택), 0);
	EXPECT_EQ(Generator::GetRandomArtifactID(Rarity::Rare), ArtifactID::금괴_대);

	캐릭터::전역효과::Add효과(EffectID::Outer_Inv_유물계약스택, 1);
	const int gold = 유물::금화::CurrentAmount();
	for(int i = 0; i < 3; ++i)
		Generator::ToRewardObject("RANDOM_RARE_ARTIFACT")->AddWonReward();
	// The new contract swallows the first of the three, so 3 - 1 = 2 are paid out.
	EXPECT_EQ(유물::금화::CurrentAmount(), gold + 2 * Artifact::Create(ArtifactID::금괴_대)->EffectValue(0));
}

// What is spent on a relic may bring gifts, and the same relic among them.
TEST_F(Rewards, WhatHasComeMeanwhileIsPaidInGold)
{
	유물::금화::Add(3000, Arrival::Quiet);
	ShopShelves shop(ShopType::일반상점);
	int place = 0;
	// The search has no bound of its own and relies on the shop having at least one artifact on
	// its shelves.
	while(!std::holds_alternative<ArtifactID>(shop[place].thing()))
		++place;
	const auto relic = std::get<ArtifactID>(shop[place].thing());
	const Ref<Listener> gift = new Listener;
	// The gift arrives while Buy is paying, so the relic is already owned when the bought one is
	// handed over. That one turns into gold, which is why more remains than before - price.
	gift->On(Bus::on금화소모, [relic](int) { Data_Reward::CreateReward_Artifact(relic)->AddWonReward(); });
	const int before = 유물::금화::CurrentAmount(), price = shop[place].Price();
	EXPECT_TRUE(shop.Buy(place));
	EXPECT_TRUE(유물::Has유물(relic));
	EXPECT_GT(유물::금화::CurrentAmount(), before - price);
	EXPECT_FALSE(shop[place].IsOnSale());
}

TEST_F(Rewards, PouchesArePricedAnewWithEachSale)
{
	유물::금화::Add(5000, Arrival::Quiet);
	int changes = 0;
	for(int visit = 0; visit < 10; ++visit) {
		ShopShelves shop(ShopType::장물거래);
		const int before = shop[3].Price();
		ASSERT_TRUE(shop.Buy(0));
		// A new price can equal the old one by chance, so a change is counted over ten visits and
		// not demanded of each.
		changes += shop[3].Price() != before;
		// The bought item goes away again, so that it does not pile up over the visits. Shelf 0
		// must hold a consumable, or std::get throws.
		소모품::소모품제거(std::get<ConsumableID>(shop[0].thing()));
	}
	EXPECT_GT(changes, 0);
}

// --- of a fight

struct FightRewardsTest : Rewards {
	// The argument names the member function that decides how he joins; null leaves him as he was
	// generated. The returned Ref shares the object and keeps it alive after the local one is
	// gone.
	static Ref<Data_AllyCharacter> Stranger(void (Data_AllyCharacter::*comesAs)())
	{
		const auto stranger = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Private);
		const Ref<Data_AllyCharacter> companion = dynamic_cast<Data_AllyCharacter *>(stranger.get());
		if(comesAs)
			(companion.get()->*comesAs)();
		return companion;
	}
	static Ref<Data_CombatSet> Fight(std::vector<std::string> rewards)
	{
		return new Data_CombatSet(TileType::Monster, std::move(rewards), {}, nullptr, "", "", "");
	}
	// This hides the free function of the same name, so single cards have to be told through
	// ::Tell. An offer without a card is a pack still to be chosen from and shows its size only.
	static std::string Tell(const FightRewards &rewards)
	{
		std::string text;
		for(const FightRewards::Offer &offer : rewards.offers)
			text += (text.empty() ? "" : ", ") +
			        (offer.card ? ::Tell(offer.card) : "one of " + std::to_string(offer.pack->rewards.size()));
		return text;
	}
};

TEST_F(FightRewardsTest, OfferWhatCanBeGiven)
{
	const Ref<Data_CombatSet> fight =
	    Fight({"", "GOLD_30", "CHAR_0999", "REWARDSET_9001", "ARTIFACT_8007", "REWARDSET_7777", "NULL"});
	fight->additionalCharRewards = {Stranger(nullptr), Stranger(&Data_AllyCharacter::SetAs굴복시킨노예)};
	// Seven keys and two strangers make five offers. The empty key, CHAR_0999, REWARDSET_7777 and
	// NULL are passed over without an exception, so one bad entry does not cost the player the
	// others.
	EXPECT_EQ(Tell(FightRewards(*fight)), "gold 30, one of 3, ARTIFACT_8007, CHAR_3021, something else");
	유물::AddNew유물(ArtifactID::지식백과);
	유물::AddNew유물(ArtifactID::랭크8단계);
	const FightRewards rewards(*fight);
	// With both artifacts owned, ARTIFACT_8007 is no longer offered and the pack is down from
	// three cards to two.
	EXPECT_EQ(Tell(rewards), "gold 30, one of 2, CHAR_3021, something else");
	EXPECT_EQ(rewards.offers.back().card->rewardType(), RewardType::Character_ObeySlave);
	EXPECT_TRUE(FightRewards(*Fight({"", "NULL"})).offers.empty());
}

TEST_F(FightRewardsTest, AreTakenOnceButForWhatIsLeftBehind)
{
	using 전역효과 = 캐릭터::전역효과;
	const Ref<Data_CombatSet> fight = Fight({"GOLD_30", "REWARDSET_9001", "SKILLPOINT_3"});
	const Ref<Data_AllyCharacter> hired = Stranger(&Data_AllyCharacter::SetAs계약관계), friendly = Stranger(nullptr);
	fight->additionalCharRewards = {hired, friendly};
	전역효과::Add효과(EffectID::Outer_Inv_만찬계약스택, 3); // what the hired one would get

	FightRewards rewards(*fight);
	EXPECT_FALSE(rewards.AreChosen());
	// Offers keep the order of the fight: gold 0, pack 1, points 2, the hired one 3, the friendly
	// one 4. Only the pack was undecided, and giving its offer a card settles it.
	rewards.offers[1].card = rewards.offers[1].pack->rewards.back();
	EXPECT_TRUE(rewards.AreChosen());
	for(const int unwanted : {2, 3})
		rewards.offers[unwanted].isLeftBehind = true;

	const int gold = 유물::금화::CurrentAmount(), points = 스킬트리::remainSkillPoint();
	// The second call must change nothing, so gold grows by 30 and not by 60. Leaving the hired
	// one behind disposes of him and brings the stack of 3 down to 0.
	rewards.Take();
	rewards.Take();
	EXPECT_EQ(유물::금화::CurrentAmount(), gold + 30);
	EXPECT_EQ(스킬트리::remainSkillPoint(), points);
	EXPECT_TRUE(소모품::HasConsumable(ConsumableID::행동력포션)) << "the chosen one of the pack";
	EXPECT_TRUE(캐릭터::ContainsAlly(friendly.get()));
	EXPECT_FALSE(캐릭터::ContainsAlly(hired.get()));
	EXPECT_TRUE(hired->IsDisposed());
	EXPECT_EQ(전역효과::Get효과Value(EffectID::Outer_Inv_만찬계약스택), 0) << "nothing is owed";
}

}
