/*
 * Makes reward cards from the keys of the tables, and draws artifacts, items and companions by
 * rarity or level. GenerateRewardSet takes the three keys of a row in turn through ToRewardObject,
 * which reads the first word of a key and makes a fixed card, a random one or one from a weighted
 * pool; repeated consumables are then replaced. The artifacts already offered travel along as
 * exceptKeys, so that later draws leave them out. Draws advance seeded streams, so adding,
 * dropping or reordering one changes what later draws of that stream give.
 */
#include "run/reward_generator.h"

#include "campaign/artifacts.h"
#include "campaign/companion_lines.h"
#include "campaign/consumables.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/reward_type.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "items/skill_book.h"
#include "run/reward.h"

#include <algorithm>
#include <array>

using namespace Global_CampaignData;
using Generator = Global_RewardGenerator;
using Card = Ref<Data_Reward>;

// An empty pool fails here instead of reaching the stream. GetRandomArtifactID looks for that case
// itself; the other callers rely on the exception.
template <class ID> static ID Draw(SeedType stream, const std::vector<ID> &pool)
{
	if(pool.empty())
		throw TarselException("there is nothing to draw from");
	return Global_Random::GetRandom(stream)->Pick(pool);
}

// The pool of a rarity, of the four that there are.
template <class ID> static const std::vector<ID> &Choose(Rarity rarity, const std::vector<ID> &common,
                                                         const std::vector<ID> &uncommon, const std::vector<ID> &rare,
                                                         const std::vector<ID> &unique)
{
	// The result refers to one of the arguments. Callers that filter take it with a plain auto,
	// which makes the copy they erase from.
	switch(rarity) {
	case Rarity::Common:
		return common;
	case Rarity::Uncommon:
		return uncommon;
	case Rarity::Rare:
		return rare;
	case Rarity::Unique:
		return unique;
	default:
		throw TarselException("nothing of this rarity is drawn");
	}
}

// --- artifacts and items

// From a copy without those: the order of the run's own pool stays, and with it what a loaded run draws.
ArtifactID Generator::GetRandomArtifactID(Rarity rarity, const std::vector<ArtifactID> &exceptKeys)
{
	auto pool = Choose(rarity, 유물::commonArtifactPool(), 유물::uncommonArtifactPool(), 유물::rareArtifactPool(),
	                   유물::uniqueArtifactPool());
	std::erase_if(pool, [&](ArtifactID id) { return 유물::Has유물(id) || std::ranges::count(exceptKeys, id); });
	if(!pool.empty())
		return Draw(SeedType::랜덤아티팩트, pool);
	// With nothing left to offer, the bar grows with the rarity, and Rare and Unique share the
	// largest. Nothing is drawn on this path, so the stream stays where it was.
	switch(rarity) {
	case Rarity::Common:
		return ArtifactID::금괴_소;
	case Rarity::Uncommon:
		return ArtifactID::금괴_중;
	default:
		return ArtifactID::금괴_대;
	}
}

static bool IsBook(ConsumableID id) { return SkillBook::Taught(id).has_value(); }

ConsumableID Generator::GetRandomConsumableID(Rarity rarity, LeftOut leftOut)
{
	auto pool = Choose(rarity, 소모품::commonConsumablePool(), 소모품::uncommonConsumablePool(),
	                   소모품::rareConsumablePool(), 소모품::uniqueConsumablePool());
	const auto &foods = Global_DataSheetLoader::Instance().randomRewardFoodPool;
	// The flags are tested one by one and may be combined. Food is whatever stands in the food
	// pool of the tables, so a food added there is left out here too.
	std::erase_if(pool, [&](ConsumableID id) {
		return (Has(leftOut, LeftOut::CampingKit) && id == ConsumableID::캠핑키트) ||
		       (Has(leftOut, LeftOut::SalePotion) && id == ConsumableID::판매포션) ||
		       (Has(leftOut, LeftOut::Food) && std::ranges::count(foods, id));
	});
	const auto draw = [&pool] { return Draw(SeedType::랜덤소모품, pool); };
	// There are many skill books, so they are often put back.
	Global_Random::RandomClass &luck = *Global_Random::GetRandom(SeedType::랜덤소모품);
	// Up to four draws, each replacing the one before only if that was a book. If half of a pool
	// were books and picks were even, the chance of ending with one would go from 0.5 to 0.25,
	// then to 0.1875, and above Common to 0.1125. A redraw may give a book again, so books get
	// rarer but stay possible.
	ConsumableID id = draw();
	if(IsBook(id))
		id = draw();
	if(IsBook(id) && luck.Next(0, 2) == 0)
		id = draw();
	// The order of the conditions matters: luck comes from the same stream as the draws, and a
	// number is taken only when a book is still held and the rarity isn't Common. Swapping them
	// would shift the later draws.
	if(IsBook(id) && rarity != Rarity::Common && luck.Next(0, 10) < 8)
		id = draw();
	return id;
}

ConsumableID Generator::GetRandomFishID(Rarity rarity)
{
	const auto &data = Global_DataSheetLoader::Instance();
	return Draw(SeedType::랜덤물고기,
	            Choose(rarity, data.commonFishPool, data.uncommonFishPool, data.rareFishPool, data.uniqueFishPool));
}

ConsumableID Generator::GetRandomFoodID(bool exceptCampThing)
{
	// Draws until something other than 비상식량 comes when that is unwanted, so the pool needs at
	// least one other food. Every try advances the stream.
	for(;;) {
		const ConsumableID id = Draw(SeedType::랜덤음식, Global_DataSheetLoader::Instance().randomRewardFoodPool);
		if(!exceptCampThing || id != ConsumableID::비상식량)
			return id;
	}
}

// --- companions

// Who comes at random. Adventurers stand first.
static constexpr CharacterID lines[] = {CharacterID::Halfrin_SlowHand, CharacterID::Elf_Wanderer,
                                        CharacterID::Drokan_Servant, CharacterID::Zheral_Layman,
                                        CharacterID::Slave_Chaser};
// Where the list is split: places 0 to 2 are adventurers, 3 and 4 the others. A new adventurer
// goes before that border, and this number rises with it.
constexpr int adventurers = 3;

static CharacterID Companion(int level, int line)
{
	if(level < 1)
		throw TarselException("companions begin at level 1");
	return CompanionLine::At(lines[line], level);
}

CharacterID Generator::GetRandomAllyID(int level, bool only모험가)
{
	// The upper bound of Next is exclusive, so this picks from places 0 to 2, or from the whole
	// list.
	return Companion(level, Global_Random::GetRandom(SeedType::랜덤동료)
	                            ->Next(0, only모험가 ? adventurers : static_cast<int>(std::size(lines))));
}

CharacterID Generator::GetRandomNonAdventureAllyID(int level)
{
	// Has a stream of its own, so these draws don't shift those of GetRandomAllyID.
	return Companion(
	    level, Global_Random::GetRandom(SeedType::랜덤일반동료)->Next(adventurers, static_cast<int>(std::size(lines))));
}

CharacterID Generator::GetFelineAllyID(int level) { return CompanionLine::At(CharacterID::Feline_Private, level); }

// --- the keys of rewards

static Card RandomConsumable(Rarity rarity)
{
	return Data_Reward::CreateReward_Consumable(Generator::GetRandomConsumableID(rarity));
}

static Card SelectFromPool(const RewardPoolData &pool, const std::vector<ArtifactID> &exceptKeys)
{
	using enum Rarity;
	// The c weights stand for consumables and the a weights for artifacts, by rising rarity.
	// Unique has no consumable entry, so a pool gives Unique things only as artifacts.
	const struct Choice {
		int weight;
		Rarity rarity;
		bool isArtifact;
	} choices[] = {{pool.c0, Common, false}, {pool.c1, Uncommon, false}, {pool.c2, Rare, false},
	               {pool.a0, Common, true},  {pool.a1, Uncommon, true},  {pool.a2, Rare, true},
	               {pool.a3, Unique, true}};
	// This stream settles just the kind and rarity; the thing itself is then drawn from the stream
	// of its kind. A null result means that there was no weight to pick by.
	const auto *drawn = Global_Random::GetRandom(SeedType::랜덤풀선택)->PickByWeight(choices, &Choice::weight);
	if(!drawn)
		throw TarselException("a pool of rewards without weights: " + pool.key);
	return drawn->isArtifact
	           ? Data_Reward::CreateReward_Artifact(Generator::GetRandomArtifactID(drawn->rarity, exceptKeys))
	           : RandomConsumable(drawn->rarity);
}

// RANDOM, how rare, and what
static Card RandomReward(std::string_view howRare, std::string_view what, const std::vector<ArtifactID> &exceptKeys)
{
	// Any other word counts as Common, misspelt ones included.
	const Rarity rarity = howRare == "UNCOMMON" ? Rarity::Uncommon
	                      : howRare == "RARE"   ? Rarity::Rare
	                      : howRare == "UNIQUE" ? Rarity::Unique
	                                            : Rarity::Common;
	if(what == "ARTIFACT")
		return Data_Reward::CreateReward_Artifact(Generator::GetRandomArtifactID(rarity, exceptKeys));
	if(what == "CONSUMABLE")
		return RandomConsumable(rarity);
	if(what == "FISH")
		return Data_Reward::CreateReward_Consumable(Generator::GetRandomFishID(rarity));
	// Next gives 0 to 99 here, so 51 of 100 outcomes are gold. RANDOM_RARE_FIXEDREWARD gives 70
	// gold for 0 to 50, and a rare consumable for 51 to 99.
	if(what == "FIXEDREWARD")
		return Global_Random::GetRandom(SeedType::랜덤보상고정)->Next(0, 100) <= 50
		           ? Data_Reward::CreateReward_Gold(rarity == Rarity::Common ? 50 : 70, false)
		           : RandomConsumable(rarity);
	return nullptr;
}

Card Generator::ToRewardObject(std::string_view key, const std::vector<ArtifactID> &exceptKeys)
{
	const std::vector<std::string_view> tokens = Split(key, '_');
	const std::string_view word = tokens[0];
	// A key that is too short fails in at(): GOLD without a number throws instead of giving an
	// amount of zero.
	const auto number = [&](std::size_t token) { return ToInt(tokens.at(token)); };
	if(word == "GOLD")
		return Data_Reward::CreateReward_Gold(number(1), false);
	if(word == "SKILLPOINT")
		return Data_Reward::CreateReward_SkillPoint(number(1), false);
	if(word == "EXP")
		return Data_Reward::CreateReward_EXP(number(1));
	if(word == "AC")
		return Data_Reward::CreateReward_AC(number(1));
	// CHAR has its number right after the word, ALLY one token later, so the example gives 2003.
	if(word == "CHAR" || word == "ALLY") // ALLY_ELF_2003
		return Data_Reward::CreateReward_Character_Ally(static_cast<CharacterID>(number(word == "CHAR" ? 1 : 2)));
	// The whole key is kept on the card, and nothing of that set is drawn yet.
	if(word == "REWARDSET")
		return Data_Reward::CreateReward_ChoiceReward(std::string(key));
	if(word == "RANDOM")
		return RandomReward(tokens.at(1), tokens.at(2), exceptKeys);
	if(word == "REWARDPOOL") {
		if(const RewardPoolData *pool = Global_DataSheetLoader::Instance().GetRewardPool(key))
			return SelectFromPool(*pool, exceptKeys);
		throw TarselException("there is no pool of rewards " + std::string(key));
	}
	// Keys that begin with none of the words above name one artifact or consumable. Other types
	// give null, which callers have to expect; GenerateRewardSet turns it into a failure.
	switch(Key::GetKeyType(key)) {
	case Key::Type::Artifact:
		return Data_Reward::CreateReward_Artifact(Key::GetID<ArtifactID>(key));
	case Key::Type::Consumable:
		return Data_Reward::CreateReward_Consumable(Key::GetID<ConsumableID>(key));
	default:
		return nullptr;
	}
}

using Cards = std::array<Card, 3>;

static void ReplaceSameItems(const Cards &cards)
{
	// The array is const but the cards it refers to are not, so they change in place. A, A, A
	// becomes A, skill points, gold; A, A, B becomes A, gold, B; and A, B, B becomes A, B, gold.
	const auto &[first, second, third] = cards;
	if(second->IsSameConsumableWith(*first)) {
		if(third->IsSameConsumableWith(*first)) {
			second->ChangeTo대체보상_스킬포인트();
			third->ChangeTo대체보상_금화();
		} else {
			second->ChangeTo대체보상_금화();
		}
	} else if(third->IsSameConsumableWith(*second)) {
		third->ChangeTo대체보상_금화();
	}
	// Catches A, B, A, which passes both tests above, and it is the first card that turns into
	// gold.
	if(third->IsSameConsumableWith(*first))
		first->ChangeTo대체보상_금화();
}

Ref<Data_RewardSet> Generator::GenerateRewardSet(std::string_view rewardSetKey)
{
	const RewardSetTableData *row = Global_DataSheetLoader::Instance().GetRewardSet(rewardSetKey);
	if(!row)
		throw TarselException("there is no set of rewards " + std::string(rewardSetKey));
	std::vector<ArtifactID> offered;
	// Grows the list between the cards: an artifact on the first card is already left out when the
	// second key is drawn.
	const auto make = [&](const std::string &key) {
		const Card card = ToRewardObject(key, offered);
		if(!card)
			throw TarselException(row->key + " offers nothing with " + key);
		if(card->rewardType() == RewardType::Artifact)
			offered.push_back(card->artifactID());
		return card;
	};
	// The braces guarantee evaluation from left to right. Plain function arguments wouldn't, and
	// the streams and the list of offered artifacts depend on that order.
	const Cards cards{make(row->reward1), make(row->reward2), make(row->reward3)};
	ReplaceSameItems(cards);
	return new Data_RewardSet({cards.begin(), cards.end()}, row->rewardtier);
}
