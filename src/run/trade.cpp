/*
 * Draws up to three offers from what the party holds and can pay, and swaps the two sides of one
 * that is accepted. InitAndCreateTrade fills the shared lists with what may be given, settles the
 * number of offers, and has KindOf and Create make two cards for each. Making an offer takes the
 * party's thing out of its list, so a later offer can't promise it again. StartPreladedTrade hands
 * over the finished cards and so has to come second. The peoples' buffers outlast the lists: they
 * stay until a getter resets them or the next trade is created.
 */
#include "run/trade.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/reward_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/species_id.h"
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/reward.h"
#include "run/reward_generator.h"

#include <algorithm>
#include <array>

using 유물 = Global_CampaignData::유물;
using 소모품 = Global_CampaignData::소모품;
using Card = Ref<Data_Reward>;

namespace {

// The value is the number of offers that are not artifact swaps: InitAndCreateTrade takes 3 minus
// it, so the order matters.
enum class TradeType : int { 유물교환3회, 유물교환2회_그외1, 유물교환1회_그외2, 그외3 };
// KindOf draws a number from 2 to 5 and casts it, so the four kinds from 유물구매 to 소모품구매 must stay
// together at these values.
enum class TradeSubType : int {
	유물교환,
	유물판매,
	유물구매,
	소모품교환,
	소모품판매,
	소모품구매,
	특수_겔로트거래 = 100
};

// Owns the cards; StartPreladedTrade gives out bare pointers to them, which hold only until Clear.
std::vector<Card> _거래; // by twos: what the party gives, and what it gets
std::vector<Ref<Artifact>> _거래가능유물리스트;
std::vector<Ref<Consumable>> _거래가능소모품리스트;
std::vector<ArtifactID> _모험가제시유물리스트; // so that nobody offers the same twice

Ref<Consumable> _겔로트담배버퍼;

// What the three peoples like best.
struct Liking {
	SpeciesID species;
	std::vector<ArtifactID> artifacts;
	Ref<Artifact> buffer; // what they have chosen of the party's
};
using enum ArtifactID;
// The getters at the end read these by index, 0 Halfrin, 1 Elf, 2 Drokan, so the order can't
// change alone.
std::array likings{
    Liking{SpeciesID::Halfrin,
           {녹슨단검, 수리검, 황금방석, 다트, 황금곡괭이, 암살자의로브, 대도의복면, 돌바늘, 그림자망토, 광대의동전}},
    Liking{SpeciesID::Elf, {월계관, 환영나비, 분재, 세실문양, 대사제의모자, 란데미르의귀걸이, 정령석, 인내의목걸이}},
    Liking{SpeciesID::Drokan,
           {난쟁이의투구, 미늘창, 월광도, 양날대검, 곰방대, 숫돌, 붉은방패, 화산암, 흑철건틀릿, 절대방패, 블러드레이디,
            폭살검}}};

// The upper end is left out: Draw(0, 3) gives 0, 1 or 2. All draws share the 랜덤보상 sequence, so one
// draw more or less shifts whatever comes after it.
int Draw(int from, int to) { return Global_Random::GetRandom(SeedType::랜덤보상)->Next(from, to); }

// Needs a list that isn't empty; KindOf sees to that through IsFeasible before Create comes here.
template <class T> T TakeAny(std::vector<T> &things)
{
	const auto drawn = things.begin() + Draw(0, static_cast<int>(things.size()));
	const T thing = *drawn;
	things.erase(drawn);
	return thing;
}

// With reset the buffer is emptied and its old content returned, so a second call gets null.
template <class T> Ref<T> Read(Ref<T> &buffer, bool reset) { return reset ? std::exchange(buffer, nullptr) : buffer; }

bool IsThere(SpeciesID people)
{
	return Master_Combat::Datas::HasAvailableWithCondition(
	    CharacterSide::Enemy, [people](const Data_Character &each) { return each.speciesID() == people; });
}

// --- what is exchanged

Card Gold(int amount) { return Data_Reward::CreateReward_Gold(amount, true); }

// One by one the peoples who are there choose; the last word counts.
Ref<Artifact> ChosenByThem()
{
	Ref<Artifact> chosen;
	// A random start among the three, going round: with 2 the order is 2, 0, 1. As the last choice
	// wins, a fixed start would favour the same people whenever several are there.
	const int first = Draw(0, 3);
	for(int i = 0; i < 3; ++i) {
		Liking &liking = likings[(first + i) % 3];
		if(!IsThere(liking.species))
			continue;
		std::vector<Ref<Artifact>> liked;
		for(const ArtifactID id : liking.artifacts)
			if(Artifact *held = 유물::Get활성화된유물(id); held && TradeMaker::Is거래가능한플레이어유물(*held))
				liked.emplace_back(held);
		// Each people that finds something keeps it in its own buffer, even when a later one
		// overrides what is returned.
		if(!liked.empty())
			chosen = liking.buffer = Global_Random::GetRandom(SeedType::랜덤보상)->Pick(liked);
	}
	return chosen;
}

Ref<Artifact> ArtifactToGive(bool first)
{
	// Half of the first offers ask for something liked; if nobody finds anything, it is a random
	// pick after all. Only the first offer may do this, because ChosenByThem looks at what the
	// party holds and not at the list, and could choose what an earlier offer has taken.
	if(first && Draw(0, 2) == 0)
		if(const Ref<Artifact> chosen = ChosenByThem()) {
			std::erase(_거래가능유물리스트, chosen);
			return chosen;
		}
	return TakeAny(_거래가능유물리스트);
}

Card TheirArtifact(Rarity rarity)
{
	const ArtifactID id = Global_RewardGenerator::GetRandomArtifactID(rarity, _모험가제시유물리스트);
	_모험가제시유물리스트.push_back(id);
	return Data_Reward::CreateReward_Artifact(id);
}
Card TheirConsumable(Rarity rarity)
{
	return Data_Reward::CreateReward_Consumable(Global_RewardGenerator::GetRandomConsumableID(rarity));
}

using Offer = std::array<Card, 2>;

Offer Create(TradeSubType type, bool first)
{
	switch(type) {
	case TradeSubType::유물교환: {
		const Ref<Artifact> mine = ArtifactToGive(first);
		return {Data_Reward::CreateReward_Artifact(mine->artifactID()), TheirArtifact(mine->rarity)};
	}
	case TradeSubType::유물구매: {
		// The draw comes before the look at the gold, so it is used up however rich the party is.
		// One time in three the better artifact is offered, if 180 gold can be spent.
		const bool better = Draw(0, 3) == 0 && 유물::금화::CanSpend(TradeMaker::희귀유물거래비용);
		return {Gold(better ? TradeMaker::희귀유물거래비용 : TradeMaker::일반유물거래비용),
		        TheirArtifact(better ? Rarity::Uncommon : Rarity::Common)};
	}
	case TradeSubType::소모품교환: {
		const Ref<Consumable> mine = TakeAny(_거래가능소모품리스트);
		return {Data_Reward::CreateReward_Consumable(mine->id()), TheirConsumable(mine->rarity())};
	}
	case TradeSubType::소모품판매: {
		const Ref<Consumable> mine = TakeAny(_거래가능소모품리스트);
		return {
		    Data_Reward::CreateReward_Consumable(mine->id()),
		    Gold(mine->rarity() == Rarity::Uncommon ? TradeMaker::희귀소모품거래비용 : TradeMaker::일반소모품거래비용)};
	}
	case TradeSubType::소모품구매: {
		const bool better = Draw(0, 3) == 0 && 유물::금화::CanSpend(TradeMaker::희귀소모품거래비용);
		return {Gold(better ? TradeMaker::희귀소모품거래비용 : TradeMaker::일반소모품거래비용),
		        TheirConsumable(better ? Rarity::Uncommon : Rarity::Common)};
	}
	case TradeSubType::특수_겔로트거래:
		_겔로트담배버퍼 = 소모품::GetConsumable(ConsumableID::겔로트담배);
		std::erase(_거래가능소모품리스트, _겔로트담배버퍼); // it can be given away once
		return {Data_Reward::CreateReward_Consumable(ConsumableID::겔로트담배), TheirArtifact(Rarity::Rare)};
	case TradeSubType::유물판매:
		break;
	}
	// Reached by 유물판매, which KindOf never returns.
	throw TarselException("생성실패하는 일은 있어선 안됨");
}

// --- which kinds of offers

bool IsFeasible(TradeSubType type)
{
	switch(type) {
	case TradeSubType::유물교환:
		return !_거래가능유물리스트.empty();
	case TradeSubType::유물구매:
		return 유물::금화::CanSpend(TradeMaker::일반유물거래비용);
	case TradeSubType::소모품교환:
	case TradeSubType::소모품판매:
		return !_거래가능소모품리스트.empty();
	case TradeSubType::소모품구매:
		return 유물::금화::CanSpend(TradeMaker::일반소모품거래비용);
	// The special trade needs no check here, as KindOf has made sure of the consumable and of the
	// Drokan. 유물판매 ends up here too and is refused.
	default:
		return type == TradeSubType::특수_겔로트거래;
	}
}

TradeSubType KindOf(int offer, int exchanges)
{
	// This takes the place of whatever the first offer would have been, an artifact swap included.
	if(offer == 0 && 소모품::HasConsumable(ConsumableID::겔로트담배) && IsThere(SpeciesID::Drokan))
		return TradeSubType::특수_겔로트거래;
	// With exchanges at 2, offers 0 and 1 are artifact swaps and offer 2 is drawn from the other
	// four kinds.
	const TradeSubType kind = offer < exchanges ? TradeSubType::유물교환 : static_cast<TradeSubType>(Draw(2, 6));
	if(IsFeasible(kind))
		return kind;
	// In this order every time: a run that goes on in a new program must be offered the same.
	std::array others{TradeSubType::유물구매, TradeSubType::소모품교환, TradeSubType::소모품구매,
	                  TradeSubType::소모품판매};
	// Mixes the substitutes with four draws, which are made only when the first kind isn't
	// feasible.
	for(TradeSubType &each : others)
		std::swap(each, others[Draw(0, 4)]);
	const auto feasible = std::ranges::find_if(others, IsFeasible);
	// With nothing feasible a consumable is still put up for gold, and RefusalOf turns it down for
	// as long as the gold is short.
	return feasible == others.end() ? TradeSubType::소모품구매 : *feasible;
}

TradeType DrawType()
{
	// Each floor shifts the roll by 5 towards more swaps. On floor 1 it stays 0 to 99, which gives
	// 20, 30, 35 and 15 percent; on floor 4 it runs from -15 to 84, so 그외3 can't come up any more.
	const int chance = Draw(0, 100) - 5 * Global_CampaignData::월드::CurrentFloor() + 5;
	return chance < 20   ? TradeType::유물교환3회
	       : chance < 50 ? TradeType::유물교환2회_그외1
	       : chance < 85 ? TradeType::유물교환1회_그외2
	                     : TradeType::그외3;
}

// Leaves the buffers of the peoples alone, so what they chose can still be asked for after a trade
// has ended.
void Clear()
{
	_거래.clear();
	_거래가능유물리스트.clear();
	_거래가능소모품리스트.clear();
	_모험가제시유물리스트.clear();
	TradeMaker::거래가능개수 = 0;
}

}

bool TradeMaker::Is거래가능한플레이어유물(const Artifact &artifact)
{
	// Rare artifacts count only with the property 모험가선호레어유물; rarities other than these three never
	// do.
	const bool isOfValue = artifact.rarity == Rarity::Common || artifact.rarity == Rarity::Uncommon ||
	                       (artifact.rarity == Rarity::Rare && artifact.Has(ArtifactProperty::모험가선호레어유물));
	return isOfValue && !artifact.IsDisposed() && artifact.value >= 0 && !artifact.Has(ArtifactProperty::거래불가);
}

void TradeMaker::InitAndCreateTrade()
{
	Clear();
	_겔로트담배버퍼 = nullptr; // nobody wants what others have asked for
	for(Liking &liking : likings)
		liking.buffer = nullptr;
	for(const Ref<Artifact> &held : 유물::artifactList())
		if(Is거래가능한플레이어유물(*held))
			_거래가능유물리스트.push_back(held);
	for(Consumable *item : 소모품::GetConsumablesWithCondition([](const Consumable &each) {
		    return !each.Has(ConsumableProperty::Promise) && each.rarity() != Rarity::None;
	    }))
		_거래가능소모품리스트.emplace_back(item);

	const int exchanges = 3 - static_cast<int>(DrawType());
	// An upper bound on what the party can offer: swaps it has artifacts for, one for each
	// consumable, one for 40 gold and two more for 180. With exchanges at 2, one artifact, no
	// consumables and 100 gold that makes 1 + 0 + 1 = 2 offers.
	거래가능개수 = std::min(static_cast<int>(_거래가능유물리스트.size()), exchanges) +
	               static_cast<int>(_거래가능소모품리스트.size()) + 유물::금화::CanSpend(일반소모품거래비용) +
	               2 * 유물::금화::CanSpend(희귀유물거래비용);
	거래가능개수 = std::min(거래가능개수, 3);
	for(int offer = 0; offer < 거래가능개수; ++offer)
		std::ranges::copy(Create(KindOf(offer, exchanges), offer == 0), std::back_inserter(_거래));
}

std::string_view TradeMaker::RefusalOf(const Data_Reward &mine, int promisedGold)
{
	if(mine.rewardType() == RewardType::Gold)
		return 유물::금화::CanSpend(mine.gold() + promisedGold) ? "" : CONSTKEY::MSG_돈부족;
	if(mine.rewardType() == RewardType::Consumable)
		return 소모품::HasConsumable(mine.consumableID()) ? "" : CONSTKEY::MSG_소모품없음;
	// Whatever is neither gold nor a consumable is taken for an artifact.
	const Artifact *held = 유물::Get활성화된유물(mine.artifactID());
	return held && Is거래가능한플레이어유물(*held) ? "" : CONSTKEY::MSG_유물없음;
}

bool TradeMaker::Exchange(Data_Reward &mine, Data_Reward &theirs)
{
	// Asked again at the moment of the swap, since an earlier one may have used up the gold or the
	// thing. On refusal neither side is touched.
	if(!RefusalOf(mine).empty())
		return false;
	mine.RemoveFromMine();
	theirs.AddRewardToMine();
	return true;
}

void TradeMaker::StartPreladedTrade(OnTradeEnd onEnd)
{
	std::vector<Data_Reward *> offers;
	for(const Card &card : _거래)
		offers.push_back(card.get());
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_OpenTrade, offers, [onEnd](int 거래만족도) {
		// The cards are gone before onEnd runs, so it must not use the pointers handed out above.
		Clear();
		onEnd(거래만족도);
	});
}

Ref<Consumable> TradeMaker::GetPriorityConsumable_Gelrot(bool resetBuffer)
{
	return Read(_겔로트담배버퍼, resetBuffer);
}
Ref<Artifact> TradeMaker::GetPriorityArtifact_Halfrin(bool resetBuffer) { return Read(likings[0].buffer, resetBuffer); }
Ref<Artifact> TradeMaker::GetPriorityArtifact_Elf(bool resetBuffer) { return Read(likings[1].buffer, resetBuffer); }
Ref<Artifact> TradeMaker::GetPriorityArtifact_Drokan(bool resetBuffer) { return Read(likings[2].buffer, resetBuffer); }
