// What others have left behind: unlocks for all later climbs, and things to take along. Prices and odds stand there
// before anything is drawn.
#include "account/campaigns.h"
#include "account/inventory.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/consumable_id.h"
#include "core/ids/currency_type.h"
#include "core/ids/gacha_type.h"
#include "core/local_save.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "engine/tween.h"
#include "online/analytics.h"
#include "online/backend_helper.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/tooltip_source.h"
#include "ui/lobby/lobby_page.h"
#include "ui/lobby/purchase_panel.h"
#include "ui/lobby/reveal.h"
#include "ui/run/reward_cards.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using namespace Global_UserData;
using KeyExtension::GetText;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

// The number is part of text keys and picture paths, so changing the values of GachaType means
// renaming those too.
std::string NumberOf(GachaType type) { return std::to_string(static_cast<int>(type)); }
// The price of one draw in ancient coins; callers multiply it by the count.
int PriceOf(GachaType type)
{
	return type == GachaType::컨텐츠해금 ? CONST::GACHA_PRICE_UNLOCK : CONST::GACHA_PRICE_STUFF;
}

// --- a button that draws once or several times

class SubUI_GatchaBtn final : public engine::Component {
public:
	using OnDraw = std::function<void(int count, bool ticketUsed)>;

	// Tickets pay only for the draw of things, and only when they cover the whole count. With
	// three tickets the single draw costs one ticket, while the draw of five still costs five
	// times the coin price. RefreshUI calls this again, so the choice follows the purse.
	void SetData(GachaType type, int count, const OnDraw &onDraw)
	{
		const bool usesTickets =
		    type == GachaType::재화 && 인벤토리::재화::CanSpend(CurrencyType::ExploreTicket, count, false);
		const int price = usesTickets ? count : PriceOf(type) * count;
		const CurrencyType currency = usesTickets ? CurrencyType::ExploreTicket : CurrencyType::AncientCoin;
		_imgCurrency->SetPicture(Global_ResourceLoader::LoadIcon(currency, true));
		_priceText->SetText(std::to_string(price));
		_headText->SetText(Format(GetText("UI_TITLE_LEGACY_GATCHABTN"),
		                          GetText("UI_TITLE_LEGACY_GATCHABTN_" + NumberOf(type)), count));
		auto *button = GetObject().Get<SubUI_ButtonWithCondition>();
		// The choice of currency is captured, so the draw is paid in what the button shows even if
		// the purse has changed since.
		button->SetData([onDraw, count, usesTickets] { onDraw(count, usesTickets); });
		// An empty string means that the condition is met, anything else is the key of the notice.
		// The amount is read anew whenever the condition is asked, but currency and price stay
		// those on the button.
		button->SetCondition(new Data_Condition({[currency, price] {
			return std::string(인벤토리::재화::Amount(currency) >= price ? "" : "NOTICE_NOTENOUGH_ANCIENTCOIN");
		}}));
	}

private:
	engine::Child<engine::Image> _imgCurrency{this, "Currency"};
	engine::Child<engine::Label> _headText{this, "Label"}, _priceText{this, "Amount"};
};
const engine::ComponentType<SubUI_GatchaBtn> buttonType{"SubUI_GatchaBtn"};

// --- the page

class UI_Lobby_Legacy final : public UI_Base {
public:
	void OnStart() override;
	void RefreshUI();

private:
	void OnGatchaCollectionClicked(GachaType type);
	// True when all of a kind are unlocked.
	bool SetProgress(int kind, const std::vector<std::string> &unlocked, const std::vector<std::string> &all);
	void OnClick_GatchaBtn(int count, bool ticketUsed);
	void Gacha_Unlock();
	static void Show_UnlockGachaSelect(const std::string &buffer);
	engine::Routine Gacha_Stuff(int count, bool ticketUsed);

	engine::Children<engine::Button> _gatchaCollections{this, "Draw"};
	engine::Child<engine::Image> _imgGachaIllust{this, "Picture"};
	engine::Child<engine::Object> _paper{this, "Paper"}, _unlockObject{this, "Unlocked"},
	    _txtAllUnlocked{this, "AllUnlocked"};
	engine::Children<engine::Object> _progress{this, "Progress"};
	engine::Child<SubUI_GatchaBtn> _singleGatchaBtn{this, "Once"}, _multiGatchaBtn{this, "FiveTimes"};
	engine::Child<engine::Label> _txtName{this, "Name"}, _txtGachaExplain{this, "About"};
	engine::Child<engine::Button> _btnInfo{this, "Odds"}, _gotoUnlockManage{this, "Manage"};
	// What the page shows now. The draw buttons, the odds and the purchase all go by it, so it has
	// to change before they are refreshed.
	GachaType _curGatchaType{};
};
const engine::ComponentType<UI_Lobby_Legacy> screenType{"UI_Lobby_Legacy"};

void UI_Lobby_Legacy::OnStart()
{
	UI_Base::OnStart();
	// The place of a child in the list is taken as its GachaType, so the order in the layout must
	// match the enum.
	for(int i = 0; i < static_cast<int>(_gatchaCollections.size()); ++i)
		_gatchaCollections[i]->onClick.Set([this, i] {
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			OnGatchaCollectionClicked(static_cast<GachaType>(i));
		});
	_gotoUnlockManage->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Open해금관리UI); });
	_btnInfo->onClick.Set([this] { UI::Call_UIEvent(UIEventID::Title_Open가챠확률UI, _curGatchaType); });
	// Returns to the kind looked at last. This also fills the page for the first time, as the call
	// ends in RefreshUI.
	OnGatchaCollectionClicked(Save::GetRecentShowedGachaType());

	// A choice that was left open waits for the player.
	const auto show = [](bool isSuccess, int error, const std::optional<std::string> &buffer) {
		// No open choice means an absent or empty buffer. That and a failed request pass without a
		// word, since the player has asked for nothing yet.
		if(isSuccess && error == 0 && buffer && !buffer->empty())
			Show_UnlockGachaSelect(*buffer);
	};
	// The answer may come after the page has closed; IfAlive keeps it from opening a choice then.
	Global_BackendHelper::CheckUnlockGachaBuffer(engine::IfAlive(this, show));
}

void UI_Lobby_Legacy::OnGatchaCollectionClicked(GachaType type)
{
	_curGatchaType = type;
	const bool isUnlock = type == GachaType::컨텐츠해금;
	_imgGachaIllust->SetPicture("Background/Legacy/" + NumberOf(type));
	_txtName->SetText(GetText("UI_TITLE_LEGACY_GATCHA_" + NumberOf(type)));
	_txtGachaExplain->SetText(GetText("UI_TITLE_LEGACY_GATCHAEXPLAIN_" + NumberOf(type)));
	_unlockObject->SetActive(isUnlock);
	// The paper is narrower for unlocks to leave room for the progress shown beside it.
	_paper->SetSize({isUnlock ? 376.f : 852.f, 316});
	_multiGatchaBtn->GetObject().SetActive(!isUnlock);
	// The chosen one comes to the front, the other waits behind it.
	for(int i = 0; i < static_cast<int>(_gatchaCollections.size()); ++i) {
		const float away = static_cast<float>(i - static_cast<int>(type));
		engine::Object &entry = _gatchaCollections[i]->GetObject();
		const float height = -92.f * static_cast<float>(static_cast<int>(type)); // between the bar and the menu
		// With the first kind chosen, it sits at (0, 0) and the second at (150, -170), scaled to
		// 0.75. With the second chosen, it sits at (0, -92) and the first at (150, 78). Squaring
		// the distance puts the waiting one to the right both times.
		engine::MoveAnchoredTo(entry, {away * away * 150, height - away * 170}, 0.4f)->With(engine::Ease::OutBack);
		engine::ScaleTo(entry, 1 - 0.25f * std::abs(away), 0.3f);
		entry.Find("Chosen")->SetActive(away == 0);
		if(away == 0)
			entry.SetAsLast();
	}
	Save::SetRecentShowedGachaType(type);
	RefreshUI();
}

// Nothing to unlock is as good as everything unlocked.
bool UI_Lobby_Legacy::SetProgress(int kind, const std::vector<std::string> &unlocked,
                                  const std::vector<std::string> &all)
{
	// A list without unlocks may hold a null key instead of being empty, and its size alone would
	// then count one too many.
	const std::size_t count = NullKeyExtension::IsNullKeyArray(unlocked) ? 0 : unlocked.size();
	const float part = all.empty() ? 1 : static_cast<float>(count) / static_cast<float>(all.size());
	_progress[kind]->Find("Fill")->Get<engine::Image>()->SetFill(part);
	// The cast cuts off the fraction: 2 of 3 reads 66%, and 199 of 200 still reads 99%.
	_progress[kind]->Find("Percent")->Get<engine::Label>()->SetText(std::to_string(static_cast<int>(part * 100)) + "%");
	return count >= all.size();
}

void UI_Lobby_Legacy::RefreshUI()
{
	const auto &data = 캠페인::해금::CurrentUnlockData();
	// All three calls stand in the array so that each bar is drawn. Joined with && they would stop
	// at the first unfinished kind and leave the rest stale.
	const bool isWhole[] = {SetProgress(0, data.unlocked_Artifacts, data.totalUnlockable_Artifacts),
	                        SetProgress(1, data.unlocked_Consumables, data.totalUnlockable_Consumables),
	                        SetProgress(2, data.unlocked_Stats, data.totalUnlockable_Stats)};
	// Things to take along never run out, so only the unlocks can hide the single draw button.
	const bool isAllUnlocked = _curGatchaType == GachaType::컨텐츠해금 && std::ranges::all_of(isWhole, std::identity{});
	_txtAllUnlocked->SetActive(isAllUnlocked);
	_singleGatchaBtn->GetObject().SetActive(!isAllUnlocked);
	const auto draw = [this](int count, bool ticketUsed) { OnClick_GatchaBtn(count, ticketUsed); };
	_singleGatchaBtn->SetData(_curGatchaType, 1, draw);
	_multiGatchaBtn->SetData(_curGatchaType, 5, draw);
}

void UI_Lobby_Legacy::OnClick_GatchaBtn(int count, bool ticketUsed)
{
	const std::string name = GetText("UI_TITLE_LEGACY_GATCHA_" + NumberOf(_curGatchaType));
	// Runs once the purchase is confirmed, which may be long after the click, hence the check that
	// the page still lives.
	const auto draw = engine::IfAlive(this, [this, count, ticketUsed] {
		if(_curGatchaType == GachaType::컨텐츠해금)
			Gacha_Unlock();
		else
			StartRoutine(Gacha_Stuff(count, ticketUsed));
	});
	// The popup gets the total, worked out as on the button: five draws cost five tickets or five
	// times the coin price.
	UI::Call_UIEvent(
	    UIEventID::Share_OpenPurchasePopUp,
	    {name,
	     Format(GetText(ticketUsed ? "UI_TITLE_LEGACY_GATCHANOTICE_ET" : "UI_TITLE_LEGACY_GATCHANOTICE"), name, count),
	     ticketUsed ? CurrencyType::ExploreTicket : CurrencyType::AncientCoin,
	     ticketUsed ? count : count * PriceOf(_curGatchaType), draw, nullptr});
}

// --- unlocks: one of up to three

void UI_Lobby_Legacy::Gacha_Unlock()
{
	const auto show = [](const engine::Json &result) {
		인벤토리::LoadInventory(nullptr); // the coins are gone already
		Show_UnlockGachaSelect(result.value("data", ""));
		Global_AnalyzeHelper::Upload_GatchaRecord("UnlockGatcha", 1);
	};
	// The backend takes the coins and picks the candidates. They come back as one string in the
	// form that CheckUnlockGachaBuffer also delivers, so a fresh choice and one left open go
	// through the same function.
	Global_BackendHelper::UnlockGacha_Call(show, nullptr);
}

// Opens the choice from a list of keys parted by commas. It is static because it needs nothing
// from the page.
void UI_Lobby_Legacy::Show_UnlockGachaSelect(const std::string &buffer)
{
	std::vector<std::string> keys;
	for(const std::string_view key : Split(buffer, ','))
		keys.emplace_back(key);
	const int count = static_cast<int>(keys.size());
	// The backend wants the position in the buffer, the card knows its place on screen. With three
	// cards the two agree. With two, place 0 stays 0 and any higher place becomes 1, so cards at 0
	// and 2 give 0 and 1. A single card is always 0.
	const auto onSelect = [count](Data_Reward *, engine::Component *component) {
		// The event hands over a plain component; the cast holds only as long as the choice screen
		// passes its SubUI_RewardCard.
		auto *card = static_cast<SubUI_RewardCard *>(component);
		engine::Object &object = card->GetObject();
		// In real time, so that the card still moves while game time stands still. It grows,
		// shrinks to nothing and is destroyed only after that, as both tweens need the object.
		engine::ScaleTo(object, 1.15f, 0.5f)->InRealTime()->Then([&object] {
			engine::ScaleTo(object, 0, 0.3f)->InRealTime()->Then([&object] { object.Destroy(); });
		});
		// One card lies in the middle, two lie outside.
		const int index = count == 3 ? card->cardIndex() : count == 2 && card->cardIndex() > 0 ? 1 : 0;
		// Both reloads run whatever the answer was, so that unlocks and inventory here follow what
		// the backend holds.
		Global_BackendHelper::UnlockGacha_Select(index, [](bool, int, const engine::Json &) {
			캠페인::해금::OnLoadUserData(nullptr);
			인벤토리::LoadInventory(nullptr);
		});
	};
	UI::Call_UIEvent(UIEventID::Title_OpenUnlockGachaChoice, ChoiceRewardTitle::보상선택, keys, onSelect);
}

// --- things to take along

engine::Routine UI_Lobby_Legacy::Gacha_Stuff(int count, bool ticketUsed)
{
	// Shared between the routine and the callback. If the routine ends with its page while the
	// request is under way, the callback still has somewhere to write.
	struct Drawn : Shared<Drawn> {
		std::vector<std::string> keys;
	};
	const Ref<Drawn> drawn = new Drawn;
	// Lets the purse drop at once instead of after the answer. Nothing is really taken here; the
	// lobby only shows a smaller amount.
	UI::Call_UIEvent(UIEventID::Title_On재화소모클라이언트눈속임연출,
	                 ticketUsed ? CurrencyType::ExploreTicket : CurrencyType::AncientCoin,
	                 ticketUsed ? count : count * PriceOf(GachaType::재화));
	const Ref<WaitForNetworkEvent> event = new WaitForNetworkEvent;
	Global_NetworkHelper::StuffGachaCall(
	    count, ticketUsed, [drawn, event](bool isSuccess, int error, const std::vector<std::string> &keys) {
		    // The keys must be stored before the event is called, because that lets the routine go
		    // on and read them.
		    drawn->keys = keys;
		    event->Callback(isSuccess, error);
	    });
	co_await event;
	if(event->ShowFailure()) {
		// Makes the lobby show the real amounts again, which takes back the drop from above.
		UI::Call_UIEvent(UIEventID::Title_인벤토리갱신); // nothing was paid
		co_return;
	}
	인벤토리::LoadInventory(nullptr, false);
	Global_AnalyzeHelper::Upload_GatchaRecord("StuffGatcha", count);
	UI::Call_UIEvent(UIEventID::Title_OpenStuffGachaResult, drawn->keys);
}

// Besides being a page of the lobby, it listens for the refresh that the result screen sends on
// closing. Tickets may have run out by then, and the buttons must change to coins.
class Interface_Lobby_Legacy final : public LobbyPage<UI_Lobby_Legacy, LobbyMenu::유산> {
public:
	void OnCreate() override
	{
		LobbyPage::OnCreate();
		DoOn(UIEventID::Title_Refresh가챠UI, &UI_Lobby_Legacy::RefreshUI);
	}
};
const engine::ComponentType<Interface_Lobby_Legacy> controllerType{"Interface_Lobby_Legacy"};

// --- what was drawn, turned over one by one

class UI_StuffGacha final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabCard", _prefabCard);
	}
	// Every card is filled in at once and merely covered, so Reveal and Skip have nothing to load
	// and only take covers off. Close stays hidden until one of them is through.
	void Init(const std::vector<std::string> &keys)
	{
		_btnSkip->onClick.Set(this, &UI_StuffGacha::Skip);
		_close->SetActive(false);
		for(const std::string &key : keys) {
			engine::Object &card = _prefabCard.Make(_cardParent);
			SetData(card, key);
			card.Find("Cover")->SetActive(true);
			_cardList.push_back(&card);
		}
		// Each card takes 205 and the margins 70: five cards make 1095. Fewer than two are
		// measured as two, which gives 480.
		GetObject().SetSize({static_cast<float>(std::max<std::size_t>(keys.size(), 2)) * 205 + 70, 400});
		_routine = StartRoutine(Reveal());
	}

private:
	static void SetData(engine::Object &card, const std::string &key)
	{
		auto *name = card.Find("Name")->Get<engine::Label>();
		auto *icon = card.Find("Icon")->Get<engine::Image>();
		const std::vector<std::string_view> words = Split(key, '_');
		int count = 0;
		// Takes an ArtifactID or a ConsumableID, and the type picks the matching overloads for
		// name, picture, row and count. A missing row leaves the colour as it was.
		const auto show = [&](auto id) {
			name->SetText(EnumExtension::DataSheetName(id));
			icon->SetPicture(Global_ResourceLoader::LoadIcon(id));
			if(const auto *row = Global_DataSheetLoader::Instance().GetTableData(id))
				name->SetColor(RarityMethod::ToColor(row->rarity));
			count = 인벤토리::GetItemCount(id);
		};
		// Keys whose first word has two letters are described by GivenThing. They return early and
		// so get neither a tooltip nor a line on how many are owned.
		if(words[0].size() == 2) {
			const GivenThing given(key);
			name->SetText(given.name);
			icon->SetPicture(given.picture);
			return;
		}
		card.Find("Field")->Get<ThingTooltip>()->SetThing(key);
		if(words[0] == "ARTIFACT")
			show(static_cast<ArtifactID>(Key::ExtractIndex(key)));
		else
			show(static_cast<ConsumableID>(Key::ExtractIndex(key)));
		// Zero owned reads as a first find, any other number is put into the text.
		card.Find("Count")->Get<engine::Label>()->SetText(
		    count ? Format(GetText("UI_TITLE_LEGACY_STUFF_ALREADY"), count) : GetText("UI_TITLE_LEGACY_STUFF_FIRST"));
	}
	// A card narrows to nothing, loses its cover while it can't be seen, and widens again, 0.3
	// seconds in all. The next follows after 0.5, so five cards take about 3.2 seconds with the
	// opening pause.
	engine::Routine Reveal()
	{
		co_await engine::Seconds(0.7f);
		for(engine::Object *card : _cardList) {
			engine::ScaleXTo(*card, 0, 0.15f)->Then([card] {
				card->Find("Cover")->SetActive(false);
				engine::ScaleXTo(*card, 1, 0.15f);
			});
			co_await engine::Seconds(0.5f);
		}
		End();
	}
	// The routine is stopped first, or it would go on turning cards. Then the tweens stop before
	// the scale is set, since a card caught halfway would otherwise stay narrow or go on moving.
	void Skip()
	{
		engine::Routines::Stop(_routine);
		for(engine::Object *card : _cardList) {
			engine::Tweens::Stop(*card);
			card->SetScale(1);
			card->Find("Cover")->SetActive(false);
		}
		End();
	}
	// Reached from Reveal or Skip. Hiding the skip button keeps Skip from running once all is
	// turned over.
	void End()
	{
		_btnSkip->GetObject().SetActive(false);
		_close->SetActive(true);
	}

	engine::Prefab _prefabCard;
	engine::Child<engine::Object> _cardParent{this, "Cards"}, _close{this, "Close"};
	engine::Child<engine::Button> _btnSkip{this, "Skip"};
	// Only points at the cards, which are made under _cardParent.
	std::vector<engine::Object *> _cardList;
	// Kept so that Skip can stop the reveal.
	engine::RoutineHandle _routine;
};
const engine::ComponentType<UI_StuffGacha> stuffType{"UI_StuffGacha"};

struct Interface_StuffGacha final : Interface_Base<UI_StuffGacha> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_OpenStuffGachaResult, &UI_StuffGacha::Init);
	}
	// By now the cards have been seen, so the purse and the draw buttons are brought up to date.
	void OnRefObjectClosed() override
	{
		UI::Call_UIEvent(UIEventID::Title_인벤토리갱신);
		UI::Call_UIEvent(UIEventID::Title_Refresh가챠UI);
	}
};
const engine::ComponentType<Interface_StuffGacha> stuffControllerType{"Interface_StuffGacha"};

// --- the odds

class UI_GachaProbabilty final : public UI_Base {
public:
	// Chooses between two whole texts; the odds themselves are not worked out here.
	void Init(GachaType type)
	{
		_txtDescription->SetText(GetText(type == GachaType::컨텐츠해금 ? "UI_TITLE_LEGACY_EXCAVATIONPERCENTAGE"
		                                                               : "UI_TITLE_LEGACY_TREASUREHUNTPERCENTAGE"));
	}

private:
	engine::Child<engine::Label> _txtDescription{this, "Text"};
};
const engine::ComponentType<UI_GachaProbabilty> oddsType{"UI_GachaProbabilty"};

// Needs no controller of its own: the open event carries the kind that the page shows, and it is
// passed on to Init.
const engine::ComponentType<PlainInterface<UI_GachaProbabilty, UIEventID::Title_Open가챠확률UI,
                                           UIEventID::Title_Close가챠확률UI, &UI_GachaProbabilty::Init>>
    oddsControllerType{"Interface_GachaProbabilty"};

}
