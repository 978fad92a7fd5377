/*
 * Keeps the party's bag as a fixed row of places and builds the four lists of items that a run can
 * offer. In play, items enter through Put and leave through Take; loading and resetting write the
 * bag directly. Looking for a free place or fetching an item by id stops at maxCount, while
 * removal, saving and 식재료List go over the whole bag. The lists must be built by
 * ConstructCounsumable before UpdateCharacterPool thins them out for the hero.
 */
#include "campaign/consumables.h"

#include "campaign/account.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/statistics.h"
#include "characters/data_entity.h"
#include "core/constants.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/run_save.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "events/in_world_events.h"
#include "items/consumable.h"

#include <algorithm>
#include <array>
#include <span>

using 소모품 = Global_CampaignData::소모품;
using UI = Global_UIEventSystem;

namespace {

std::array<Ref<Consumable>, CONST::CONSUMABLE_BAG_SIZE_MAX> bag;

using Pool = std::vector<ConsumableID>;
// The getters hand out references to these very lists, so what a caller holds changes when they
// are rebuilt or thinned out.
Pool pools[4]; // from common to unique

// The places within reach.
std::span<Ref<Consumable>> Places() { return std::span(bag).first(소모품::maxCount()); }

// A stream of its own goes on with every change of the bag.
void CountChange() { Global_Random::GetRandom(SeedType::별모양쿠키)->Next(); }

void Put(int index, Ref<Consumable> consumable)
{
	// The item lies in its place before its callback runs, so the callback already finds it in the
	// bag. Whatever lay there is dropped, so callers pass an empty place.
	bag[index] = consumable;
	consumable->CallOnGetConsumable();
}

// Empties a place and returns its index, or -1 for an index outside the bag. Even then the random
// stream moves on and the display is refreshed.
int Take(std::ptrdiff_t index)
{
	const bool found = index >= 0 && index < std::ssize(bag);
	if(found)
		bag[index] = nullptr;
	CountChange();
	UI::Call_UIEvent(UIEventID::Global_On소모품갱신);
	return found ? static_cast<int>(index) : -1;
}

// Searches beyond maxCount as well. No match gives the size of the bag, not -1, and Take turns
// that down as out of range.
template <class Condition> std::ptrdiff_t FirstPlace(Condition condition)
{
	return std::ranges::find_if(bag, [&](const Ref<Consumable> &each) { return each && condition(*each); }) -
	       bag.begin();
}

}

// --- the bag

int 소모품::maxCount()
{
	const int places = Hooked(CONST::CONSUMABLE_BAG_SIZE_DEFUALT, Bus::CallOnCalc소모품칸);
	// Places() cuts this many from the front of the bag, so no hook may push the number below 0 or
	// past the array.
	return std::clamp(places, 0, CONST::CONSUMABLE_BAG_SIZE_MAX);
}

std::vector<Consumable *> 소모품::consumableList()
{
	std::vector<Consumable *> list;
	for(const Ref<Consumable> &each : Places())
		list.push_back(each.get());
	return list;
}

std::vector<Consumable *> 소모품::availableConsumableList()
{
	return GetConsumablesWithCondition([](const Consumable &) { return true; });
}

std::vector<Consumable *> 소모품::GetConsumablesWithCondition(const std::function<bool(const Consumable &)> &condition)
{
	std::vector<Consumable *> list;
	for(const Ref<Consumable> &each : Places())
		if(each && condition(*each))
			list.push_back(each.get());
	return list;
}

// Reaches places past maxCount too. An index outside the array, negative ones included, makes at()
// throw std::out_of_range.
Consumable *소모품::GetConsumable(int index) { return bag.at(index).get(); }

Consumable *소모품::GetConsumable(ConsumableID id)
{
	const auto found = GetConsumablesWithCondition([id](const Consumable &each) { return each.id() == id; });
	return found.empty() ? nullptr : found.front();
}

static bool IsContract(const Consumable &each) { return each.Has(ConsumableProperty::Promise); }
static bool IsFood(const Consumable &each) { return each.Has(ConsumableProperty::Food); }

bool 소모품::Has계약서() { return !GetConsumablesWithCondition(IsContract).empty(); }
bool 소모품::Has식재료() { return !GetConsumablesWithCondition(IsFood).empty(); }

std::vector<Consumable *> 소모품::식재료List()
{
	std::vector<Consumable *> list;
	for(const Ref<Consumable> &each : bag)
		if(each && IsFood(*each))
			list.push_back(each.get());
	return list;
}

int 소모품::GetEmptyIndex()
{
	const auto places = Places();
	const auto empty = std::ranges::find(places, nullptr);
	return empty == places.end() ? -1 : static_cast<int>(empty - places.begin());
}

// Counts down from the back: of two equal items in places 1 and 3 it gives 3, where removal by id
// takes the one in 1.
int 소모품::GetLastIndex(ConsumableID id)
{
	const auto places = Places();
	for(int index = static_cast<int>(places.size()) - 1; index >= 0; --index)
		if(places[index] && places[index]->id() == id)
			return index;
	return -1;
}

// --- what comes and goes

void 소모품::TryAdd소모품(ConsumableID id, std::function<void()> onAddEnd, Arrival arrival)
{
	const Ref<Consumable> consumable = Consumable::Create(id);
	// With a full bag the callback is handed to the UI; otherwise it runs here, once the item has
	// been added.
	if(!HasEmptySlot()) {
		UI::Call_UIEvent(UIEventID::Share_OpenChangeConsumableUI, consumable.get(), onAddEnd);
		return CountChange();
	}
	ForceAdd소모품(consumable.get(), arrival);
	if(onAddEnd)
		onAddEnd();
}

void 소모품::Exchange(Consumable *left, Consumable *found)
{
	// The removal goes first to free a place, since ForceAdd소모품 turns a newcomer away from a full
	// bag.
	소모품제거(left);
	ForceAdd소모품(found, Arrival::Quiet);
}

void 소모품::ForceAdd소모품(Consumable *consumable, Arrival arrival)
{
	const Ref<Consumable> added = consumable;
	const int index = GetEmptyIndex();
	if(index < 0)
		return;
	Put(index, added);
	if(arrival == Arrival::Seen) {
		Sound_Global::Instance->Play(Sound_Global::UI_랜덤이벤트보상);
		UI::Call_UIEvent(UIEventID::Global_On소모품갱신_With등장연출, added->id(), index);
	} else {
		UI::Call_UIEvent(UIEventID::Global_On소모품갱신);
	}
	CountChange();
	누적기록::UpdateData_GainedConsumable(added->id());
	Bus::CallOn소모품획득(added.get());
}

// Unlike ForceAdd소모품 this plays no sound and sends neither a display event nor a Bus call; the
// random stream and the statistics still count the item.
void 소모품::ForceCombatAdd소모품(ConsumableID id)
{
	const int index = GetEmptyIndex();
	if(index < 0)
		return;
	Put(index, Consumable::Create(id));
	CountChange();
	누적기록::UpdateData_GainedConsumable(id);
}

void 소모품::ReplaceTo마나포션From스크롤(Consumable *srcScroll)
{
	// The freed index is used again directly, so the potion lands where the scroll lay even if an
	// earlier place is empty. A scroll that is not in the bag brings no potion.
	const int index = 소모품제거(srcScroll);
	if(index < 0)
		return;
	const Ref<Consumable> potion = Consumable::Create(ConsumableID::마나포션);
	Put(index, potion);
	Sound_Global::Instance->Play(Sound_Global::스크롤회수);
	Global_AsyncDelegate::InvokeDelay([] { Sound_Global::Instance->Play(Sound_Global::소모품사용_포션공통2); }, 0.1f);
	CountChange();
	UI::Call_UIEvent(UIEventID::Global_On소모품갱신_With스크롤회수연출, potion->id(), index);
	누적기록::UpdateData_GainedConsumable(potion->id());
	Bus::CallOn소모품획득(potion.get());
}

int 소모품::소모품제거(Consumable *consumable)
{
	// Compares addresses, so of several equal items just this one goes. Null matches no place and
	// gives -1.
	return Take(FirstPlace([consumable](const Consumable &each) { return &each == consumable; }));
}
void 소모품::소모품제거(int index) { Take(index); }
void 소모품::소모품제거(ConsumableID id)
{
	Take(FirstPlace([id](const Consumable &each) { return each.id() == id; }));
}

// --- what the run may offer

const std::vector<ConsumableID> &소모품::commonConsumablePool() { return pools[0]; }
const std::vector<ConsumableID> &소모품::uncommonConsumablePool() { return pools[1]; }
const std::vector<ConsumableID> &소모품::rareConsumablePool() { return pools[2]; }
const std::vector<ConsumableID> &소모품::uniqueConsumablePool() { return pools[3]; }

static void TakeFromPools(int first, int last)
{
	for(Pool &pool : pools)
		std::erase_if(pool,
		              [=](ConsumableID id) { return static_cast<int>(id) >= first && static_cast<int>(id) <= last; });
}

void 소모품::ConstructCounsumable()
{
	const Pool locked = CampaignAccount::Instance->CurrentUnlockData().lockedConsumables;
	const auto &data = Global_DataSheetLoader::Instance();
	const Pool *all[] = {&data.commonConsumablePool, &data.uncommonConsumablePool, &data.rareConsumablePool,
	                     &data.uniqueConsumablePool};
	for(int rarity = 0; rarity < 4; ++rarity) {
		pools[rarity].clear();
		// Locked ids and repeats are left out: {5, 7, 5} with 7 locked becomes {5}.
		for(const ConsumableID id : *all[rarity])
			if(!std::ranges::count(locked, id) && !std::ranges::count(pools[rarity], id))
				pools[rarity].push_back(id);
	}
	if(!CampaignAccount::Instance->BetaConsumables())
		TakeFromPools(10000, std::numeric_limits<int>::max());
}

// This only removes, so a change of hero needs ConstructCounsumable first. Id 2100 stays for 스칼렛
// but goes for 제이드 and 아이리스; of these three, 2300 stays only for 제이드.
void 소모품::UpdateCharacterPool()
{
	constexpr int end = std::numeric_limits<int>::max();
	if(캐릭터::is스칼렛())
		TakeFromPools(2300, end);
	else if(캐릭터::is제이드())
		TakeFromPools(2000, 2299);
	else if(캐릭터::is아이리스())
		TakeFromPools(2000, end);
}

// --- the module

void 소모품::SaveCurrentState()
{
	// Empty places are written as empty text so that the others keep their index: A in place 0 and
	// B in place 2 begin as "A,,B".
	Global_CampaignSaveLoadHelper::Save(
	    SaveDataKey::소모품, Join(bag, ',', [](const Ref<Consumable> &each) { return each ? each->Serialize() : ""; }));
}

void 소모품::LoadLastCampaign()
{
	const std::string text = LoadSlot(SaveDataKey::소모품);
	const SavedFields fields(text, ',', 0, bag.size());
	// Items go straight into the bag and not through Put, so loading does not run their arrival
	// callback again. An empty field leaves its place as it was, so the bag has to be reset
	// before.
	for(std::size_t index = 0; index < fields.Count(); ++index)
		if(!fields[index].empty())
			bag[index] = Consumable::Create(fields[index]);
}

void 소모품::OnResetCampaignData() { bag = {}; }
