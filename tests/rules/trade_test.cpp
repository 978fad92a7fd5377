/*
 * Checks what strangers offer in a trade and when an exchange is refused. The fixture stands in
 * for the trade window: it registers for the opening event and keeps the cards and the callback
 * that ends the trade. Meet puts a stranger at e0, sets the gold, adds the goods that are lacking,
 * and lets TradeMaker first create the trades and then open them. The tests read the cards in
 * pairs, what is given at an even index and what is got at the odd one after it.
 */
#include "run/trade.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "core/ids/consumable_id.h"
#include "core/ids/reward_type.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "rules/skirmish.h"
#include "run/reward.h"

#include <set>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;

namespace {

struct Trades : Skirmish, engine::Mortal {
	Trades()
	{
		UI::Register_UIEvent(UIEventID::Combat_OpenTrade, this,
		                     [this](const std::vector<Data_Reward *> &cards, const std::function<void(int)> &onEnd) {
			                     offers.assign(cards.begin(), cards.end());
			                     end = onEnd;
		                     });
	}
	// The registered handler holds this fixture's address and must not outlive it.
	~Trades() override { UI::Clear_SceneLocalUIEvent(); }

	// Who has so much meets people of this kind.
	void Meet(CharacterID people, int gold, const std::vector<ArtifactID> &artifacts,
	          const std::vector<ConsumableID> &items)
	{
		Put("e0", Global_CharacterDataGenerator::GetCharacterData(people));
		// Adds the difference, which may be negative: with 60 held and 39 wanted, -21.
		유물::금화::Add(gold - 유물::금화::CurrentAmount(), Arrival::Quiet);
		// One test meets people up to 200 times, and what is left from the last meeting must not
		// be doubled.
		for(const ArtifactID id : artifacts)
			if(!유물::Has유물(id))
				유물::AddNew유물(id);
		for(const ConsumableID id : items)
			if(!소모품::HasConsumable(id))
				소모품::TryAdd소모품(id);
		TradeMaker::InitAndCreateTrade();
		TradeMaker::StartPreladedTrade([this](int taken) { satisfaction = taken; });
	}

	std::vector<Ref<Data_Reward>> offers;
	std::function<void(int)> end;
	int satisfaction = -1;
};

TEST_F(Trades, TakeWhatIsStillThere)
{
	유물::금화::Add(60 - 유물::금화::CurrentAmount(), Arrival::Quiet);
	const Ref<Data_Reward> gold = Data_Reward::CreateReward_Gold(40, true),
	                       food = Data_Reward::CreateReward_Consumable(ConsumableID::비상식량);
	// Of 60 gold 30 are taken, and the other 30 don't reach 40.
	EXPECT_NE(TradeMaker::RefusalOf(*gold, 30), "") << "promised to somebody else";
	EXPECT_TRUE(TradeMaker::Exchange(*gold, *food));
	// After the first exchange 20 gold are left, too few for a second, and the refusal must take
	// nothing.
	EXPECT_FALSE(TradeMaker::Exchange(*gold, *food));
	EXPECT_EQ(유물::금화::CurrentAmount(), 20);
	EXPECT_TRUE(TradeMaker::Exchange(*food, *gold));
	EXPECT_FALSE(소모품::HasConsumable(ConsumableID::비상식량));
}

// Each offer could be accepted as it stands, and gives something worth as much.
TEST_F(Trades, OfferWhatCanBeAccepted)
{
	std::set<RewardType> given, gained;
	for(int seed = 1; seed <= 200; ++seed) {
		Seed(seed);
		// Floors run from 1 to 7 and gold from 0 to 259: seed 37 gives 259, seed 38 starts over at
		// 6.
		월드::SetFloor(1 + seed % 7);
		Meet(CharacterID::Elf_Wanderer, seed * 7 % 260,
		     {ArtifactID::수리검, ArtifactID::미늘창, ArtifactID::백작의깃발}, {ConsumableID::생명력포션});
		ASSERT_EQ(offers.size(), 2u * static_cast<std::size_t>(TradeMaker::거래가능개수));
		std::set<int> artifacts;
		int potions = 0;
		for(std::size_t i = 0; i < offers.size(); i += 2) {
			const Data_Reward &give = *offers[i], &get = *offers[i + 1];
			given.insert(give.rewardType());
			gained.insert(get.rewardType());
			if(give.rewardType() == RewardType::Artifact) {
				EXPECT_TRUE(artifacts.insert(static_cast<int>(give.artifactID())).second) << "twice";
				EXPECT_NE(give.artifactID(), ArtifactID::백작의깃발) << "too rare to be given away";
			} else if(give.rewardType() == RewardType::Gold) {
				EXPECT_LE(give.gold(), 유물::금화::CurrentAmount()) << seed;
			} else {
				ASSERT_EQ(give.rewardType(), RewardType::Consumable);
				EXPECT_EQ(give.consumableID(), ConsumableID::생명력포션);
				// There is one potion, so only one offer of a meeting may ask for it.
				EXPECT_EQ(++potions, 1);
			}
		}
		end(2);
		EXPECT_EQ(satisfaction, 2);
		EXPECT_EQ(TradeMaker::거래가능개수, 0);
	}
	EXPECT_EQ(given.size(), 3u);
	EXPECT_EQ(gained.size(), 3u);
}

TEST_F(Trades, OfferNoArtifactTwice)
{
	for(int seed = 1; seed <= 200; ++seed) {
		Seed(seed);
		Meet(CharacterID::Drokan_Servant, 0, {ArtifactID::광대의동전, ArtifactID::절대방패, ArtifactID::백작의깃발},
		     {ConsumableID::겔로트담배}); // for which they give a rare one, too
		std::set<int> gained;
		for(std::size_t i = 1; i < offers.size(); i += 2)
			if(offers[i]->rewardType() == RewardType::Artifact)
				EXPECT_TRUE(gained.insert(static_cast<int>(offers[i]->artifactID())).second) << seed;
	}
}

TEST_F(Trades, NeedSomethingToTrade)
{
	// One below the least that brings an offer; 40 gives one, 200 three.
	Meet(CharacterID::Elf_Wanderer, 39, {}, {});
	EXPECT_EQ(TradeMaker::거래가능개수, 0);
	Meet(CharacterID::Elf_Wanderer, 40, {}, {});
	EXPECT_EQ(TradeMaker::거래가능개수, 1);
	Meet(CharacterID::Elf_Wanderer, 200, {}, {});
	EXPECT_EQ(TradeMaker::거래가능개수, 3);
}

// What they have set their eyes on is told beforehand, and then offered for.
TEST_F(Trades, AskForWhatAPeopleLikes)
{
	std::set<ArtifactID> asked;
	for(int seed = 1; seed <= 80; ++seed) {
		Seed(seed);
		Meet(CharacterID::Drokan_Servant, 0,
		     {ArtifactID::수리검, ArtifactID::미늘창, ArtifactID::월광도, ArtifactID::숫돌}, {});
		EXPECT_EQ(TradeMaker::GetPriorityArtifact_Halfrin(false), nullptr);
		const Ref<Artifact> liked = TradeMaker::GetPriorityArtifact_Drokan(true);
		if(!liked)
			continue;
		asked.insert(liked->artifactID());
		// A wish has to be the giving half of the first pair.
		EXPECT_EQ(offers.at(0)->artifactID(), liked->artifactID());
		EXPECT_EQ(TradeMaker::GetPriorityArtifact_Drokan(false), nullptr);
	}
	// 수리검 is carried but never wished for; 80 seeds are enough for each of the other three to come
	// up.
	EXPECT_EQ(asked, (std::set{ArtifactID::미늘창, ArtifactID::월광도, ArtifactID::숫돌}));
}

}
