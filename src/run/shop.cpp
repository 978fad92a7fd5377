/*
 * Stocks the shelves of a shop, prices what lies there and sells it. ShopShelves marks the
 * discounts, then fills the places by their kind, passing along the artifacts already offered so
 * that none is drawn twice; ShopItem draws, prices and sells one thing. Prices are worked out when
 * a thing is set and stored until the next refresh, so that the price shown is the one paid. A
 * place without a thing is neither priced nor refilled.
 */
#include "run/shop.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/constants.h"
#include "core/ids/adversity_type.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/seed_type.h"
#include "core/ids/shop_type.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "events/in_world_events.h"
#include "run/reward_generator.h"

using namespace Global_CampaignData;
using Bus = Global_InWorldEventSystem;

static int Draw(SeedType stream, int from, int to) { return Global_Random::GetRandom(stream)->Next(from, to); }
static bool Owns(ArtifactID id) { return 유물::Has유물(id); }

// --- one place on the shelves

ShopItem::Thing ShopItem::Choose(const std::vector<ArtifactID> &offered) const
{
	using Generator = Global_RewardGenerator;
	// Draws 0 to 99; 65 and above, 35 of 100, give the better rarity.
	const auto rarity = [](Rarity usual, Rarity better) {
		return Draw(SeedType::상점레어도, 0, 100) > 64 ? better : usual;
	};
	constexpr LeftOut notSold = LeftOut::CampingKit | LeftOut::SalePotion;
	switch(_kind) {
	case Kind::상점유물:
		return Generator::GetRandomArtifactID(rarity(Rarity::Common, Rarity::Uncommon), offered);
	case Kind::야시장유물:
		return Generator::GetRandomArtifactID(rarity(Rarity::Uncommon, Rarity::Rare), offered);
	case Kind::캠핑키트:
		return ConsumableID::캠핑키트;
	case Kind::상점소모품:
		return Generator::GetRandomConsumableID(rarity(Rarity::Common, Rarity::Uncommon), notSold);
	case Kind::야시장소모품:
		return Generator::GetRandomConsumableID(rarity(Rarity::Uncommon, Rarity::Rare), notSold);
	case Kind::무작위음식:
		return Generator::GetRandomFoodID(true);
	case Kind::생명력포션:
		return ConsumableID::생명력포션;
	// Integer division raises the level every second floor: floors 1 and 2 give 1, floors 3 and 4
	// give 2.
	case Kind::필라인용병:
		return Generator::GetFelineAllyID((월드::CurrentFloor() - 1) / 2 + 1);
	}
	return {};
}

void ShopItem::Fill(std::vector<ArtifactID> &offered)
{
	const Thing next = _is고정품목 && _thing.index() != 0 ? _thing : Choose(offered);
	const auto *drawn = std::get_if<ArtifactID>(&next);
	// A gold bar is what the generator gives when no artifact is left, and then the place stays
	// empty.
	Set(drawn && 유물::IsGoldBar(*drawn) ? Thing() : next); // money isn't for sale
	if(const auto *artifact = As<ArtifactID>())
		offered.push_back(*artifact);
}

void ShopItem::Set(Thing thing)
{
	// Has to come before the price, which is worked out from it.
	_thing = thing;
	_isSold = false;
	if(_thing.index() != 0)
		RefreshPrice();
}

void ShopItem::Refill(std::vector<ArtifactID> &offered)
{
	// These two are offered only in the first stock; a refill turns their places into ordinary
	// ones for consumables.
	if(_kind == Kind::캠핑키트 || _kind == Kind::생명력포션) {
		_kind = Kind::상점소모품;
		_is고정품목 = false;
	}
	Fill(offered);
}

int ShopItem::BuyPrice() const
{
	const auto &tables = Global_DataSheetLoader::Instance();
	if(const auto *artifact = As<ArtifactID>())
		return tables.GetTableData(*artifact)->buyprice;
	if(As<CharacterID>())
		return 300;
	const ConsumableID item = *As<ConsumableID>();
	const int price = tables.GetTableData(item)->buyprice;
	// The upper bound is exclusive, so the first kind varies from -10 to +15, the second from -15
	// to +25 and the third from -20 to +30.
	switch(item) { // pouches cost something else whenever one asks
	case ConsumableID::일반유물주머니:
		return price + Draw(SeedType::랜덤상점할인, -2, 4) * 5;
	case ConsumableID::희귀유물주머니:
		return price + Draw(SeedType::랜덤상점할인, -3, 6) * 5;
	case ConsumableID::레어유물주머니:
		return price + Draw(SeedType::랜덤상점할인, -2, 4) * 10;
	default:
		return price;
	}
}

// What makes it cost nothing.
std::optional<ArtifactID> ShopItem::FreeTicket() const
{
	// Catnip is looked at first, so a mercenary uses it up before 츄르, which makes anything free by
	// day.
	if(As<CharacterID>() && 유물::Get유물Value(ArtifactID::캣닢) > 0)
		return ArtifactID::캣닢;
	if(!환경::is밤() && 유물::Get유물Value(ArtifactID::츄르) > 0)
		return ArtifactID::츄르;
	return std::nullopt;
}

void ShopItem::RefreshPrice()
{
	DataEntity price = DataEntity::고유데이터(BuyPrice());
	Bus::CallOnCalc시련데이터(AdversityType::상점가격, &price);
	if(Owns(ArtifactID::암시장티켓) && 환경::is밤())
		price.Add배수_곱연산(0.5f);
	for(const ArtifactID rank : {ArtifactID::랭크8단계, ArtifactID::랭크10단계})
		if(Owns(rank))
			price.Add배수_곱연산(1.5f);
	// The list price holds what applies to the whole shop, and the discounts below touch only the
	// price paid. A thing of 80 with both rank artifacts lists at 180, and 우대권 brings it to 90.
	_listPrice = price.FinalValue();

	if(FreeTicket()) {
		price.수치초기화(0);
	} else {
		if(유물::Get유물Value(ArtifactID::VIC우대권) > 0)
			price.Add배수_곱연산(0.5f);
		// -1 stands for no discount on this place. The usual 0.5 becomes 0.25 with 주판.
		if(_상점자체할인계수 != -1)
			price.Add배수_곱연산(Owns(ArtifactID::주판) ? _상점자체할인계수 * 0.5f : _상점자체할인계수);
	}
	_price = price.FinalValue();
}

std::string_view ShopItem::Refusal() const
{
	if(!유물::금화::CanSpend(_price))
		return CONSTKEY::MSG_돈부족;
	if(As<ConsumableID>() && !소모품::HasEmptySlot())
		return CONSTKEY::MSG_슬롯없음;
	// It may have come out of a pouch meanwhile.
	const auto *artifact = As<ArtifactID>();
	return artifact && 유물::Has유물(*artifact) ? CONSTKEY::MSG_이미구매한상품 : "";
}

void ShopItem::SpendDiscount() const
{
	const ArtifactID ticket = FreeTicket().value_or(ArtifactID::VIC우대권);
	const int uses = 유물::Get유물Value(ticket);
	// The last use takes two, so 3 becomes 2 but 1 becomes -1. With no uses left nothing happens,
	// which covers purchases without any ticket.
	if(uses > 0) // below nothing it counts as used up
		유물::Get유물(ticket)->ApplyWorld유물수치변동(uses == 1 ? -2 : -1);
}

bool ShopItem::Buy()
{
	if(!IsOnSale() || !Refusal().empty())
		return false;
	유물::금화::ForceSubtract(_price);
	if(const auto *item = As<ConsumableID>())
		소모품::TryAdd소모품(*item);
	else if(const auto *artifact = As<ArtifactID>())
		유물::Give유물(*artifact); // what was spent may have brought the same
	else if(const auto *mercenary = As<CharacterID>())
		캐릭터::TryAddNewAlly(Global_CharacterDataGenerator::GetCharacterData(*mercenary).get(), nullptr, true);
	SpendDiscount();
	// The discount of a place is good for one purchase; what a refill puts there has the full
	// price.
	_상점자체할인계수 = -1;
	_isSold = true;
	return true;
}

// --- all of them

ShopShelves::ShopShelves(ShopType type)
{
	Bus::CallOn상점방문();
	// Comes before the stocking, because filling a place already works out its price.
	할인적용(type);
	ForgetOffers();
	Stock(type);
}

// Listed as offered from the start, so the shop doesn't draw these two.
void ShopShelves::ForgetOffers() { _offered = {ArtifactID::츄르, ArtifactID::VIC우대권}; }

void ShopShelves::할인적용(ShopType type)
{
	if(type == ShopType::장물거래)
		return;
	const auto discount = [this](int from, int to) {
		_items.at(Draw(SeedType::랜덤상점할인, from, to))._상점자체할인계수 = 0.5f;
	};
	// One discount falls on the artifacts at 0 to 2, one on places 3 to 7. Draws may hit the same
	// place again, which changes nothing, as the factor is set and not multiplied.
	discount(0, 3);
	discount(3, 8);
	if(Owns(ArtifactID::주판))
		discount(0, 8);
	if(type == ShopType::필라인특별상점)
		for(int i = 0; i < 3; ++i)
			discount(0, 9);
}

void ShopShelves::Stock(ShopType type)
{
	using enum ShopItem::Kind;
	if(type == ShopType::장물거래)
		return StockStolenGoods();
	const bool isCats = type == ShopType::필라인상점 || type == ShopType::필라인특별상점;
	const bool isGeneral = type == ShopType::일반상점;
	const auto set = [this](int place, ShopItem::Kind kind, bool isFixed = false) {
		ShopItem &item = _items[place];
		item._kind = kind;
		item._is고정품목 = isFixed;
		item.Fill(_offered);
	};
	// Places are filled in a fixed order, since each artifact drawn narrows the next draw.
	for(int place = 0; place < 3; ++place)
		set(place, isGeneral ? 상점유물 : 야시장유물);
	set(3, 캠핑키트, true);
	for(const int place : {4, 5})
		set(place, isGeneral ? 상점소모품 : 야시장소모품);
	set(6, isCats ? 야시장소모품 : 무작위음식);
	set(7, 생명력포션, type != ShopType::야시장);
	// In other shops place 8 stays empty.
	if(isCats)
		set(8, 필라인용병);
}

// Four pouches, and no others.
void ShopShelves::StockStolenGoods()
{
	using enum ConsumableID;
	// 0 gives two common pouches, one 희귀 and one 레어; 1 gives one, two and one; 2 gives one, one
	// and two.
	const int luck = Draw(SeedType::랜덤소모품, 0, 3);
	const ConsumableID pouches[] = {일반유물주머니, luck != 0 ? 희귀유물주머니 : 일반유물주머니,
	                                luck == 2 ? 레어유물주머니 : 희귀유물주머니, 레어유물주머니};
	for(int place = 0; place < 4; ++place)
		_items[place].Set(pouches[place]);
	// Counts as refreshed from the start, so these goods can't be exchanged.
	_isRefreshed = true;
}

bool ShopShelves::Buy(int place)
{
	// Kept from before the purchase, because the refresh below may change the price that the event
	// is to report.
	const int cost = _items.at(place).Price();
	if(!_items[place].Buy())
		return false;
	for(ShopItem &each : _items)
		if(each.thing().index() != 0)
			each.RefreshPrice(); // what made things cheap may be used up
	Bus::CallOn상점구매(cost);
	return true;
}

int ShopShelves::RefreshPrice() const { return Owns(ArtifactID::아이쇼핑티켓) ? 0 : 50; }
bool ShopShelves::CanRefresh() const { return !_isRefreshed && 유물::금화::CanSpend(RefreshPrice()); }

void ShopShelves::Refresh()
{
	if(!CanRefresh())
		return;
	// Artifacts shown before the refresh may be drawn again, except those the party has.
	ForgetOffers();
	유물::금화::ForceSubtract(RefreshPrice());
	_isRefreshed = true;
	// Sold places are filled again as well, and discounts not yet used stay with their places.
	for(ShopItem &each : _items)
		if(each.thing().index() != 0)
			each.Refill(_offered);
}
