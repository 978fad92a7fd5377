// Travellers show what they would give for what. Each offer can be taken once; who has seen enough goes on talking.
#include "run/trade.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "core/constants.h"
#include "core/ids/reward_type.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "run/combat.h"
#include "run/reward.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/screen_figure.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

using engine::Weak;
using UI = Global_UIEventSystem;

// One thing that changes hands.
class SubUI_TradeItem final : public TooltipSource {
public:
	SubUI_TradeItem() { _focusUse = true; }
	void Describe(engine::Fields &fields) override
	{
		fields("icon", _icon);
		fields("name", _name);
	}
	void RegisterRefReward(Data_Reward *reward)
	{
		_refReward = reward;
		_icon->SetPicture(reward->GetIcon());
		_name->SetText(reward->ToString());
	}
	// Good only after RegisterRefReward. A card that got no offer has no reward, so IsDisposed
	// must be looked at first.
	Data_Reward &Reward() const { return *_refReward; }

protected:
	void ShowTooltip() override
	{
		UI::Call_UIEvent(UIEventID::ToolTipShow_Reward, _refReward.get(), GetObject().Position());
	}

private:
	Weak<engine::Image> _icon;
	Weak<engine::Label> _name;
	Ref<Data_Reward> _refReward;
};
static const engine::ComponentType<SubUI_TradeItem> itemType{"SubUI_TradeItem"};

// One offer: what the player gives and what the stranger gives. IsDisposed is true for a card that
// got no offer and for one whose trade is done. isTrading is true from the click until the items
// have crossed.
struct SubUI_TradeCard final : engine::Component {
	void Describe(engine::Fields &fields) override
	{
		fields("players", players);
		fields("strangers", strangers);
		fields("btnTrade", btnTrade);
		fields("txtRefusal", txtRefusal);
	}

	Weak<SubUI_TradeItem> players, strangers;
	Weak<SubUI_ConditionalButton> btnTrade;
	Weak<engine::Label> txtRefusal;
	bool IsDisposed = true, isTrading = false;
};
static const engine::ComponentType<SubUI_TradeCard> cardType{"SubUI_TradeCard"};

// Init deals the offers out to the cards, and a click starts Trade for that card alone, so several
// trades may be under way together. What these are about to use up counts as reserved in
// RefusalOf, which decides for the buttons and for the words beneath them. The screen closes only
// when no trade is running, and then reports how many went through.
class UI_Trade final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void Init(const std::vector<Data_Reward *> &tradeList, TradeMaker::OnTradeEnd onEnd);
	void RefreshButtons();

private:
	void ShowPeople();
	std::string RefusalOf(const SubUI_TradeCard &card) const;
	void RepositionCard();
	void OnClickTrade(SubUI_TradeCard &card);
	engine::Routine Trade(SubUI_TradeCard *card);
	void OnClickEnd();

	std::vector<Weak<SubUI_TradeCard>> _tradeCards; // from above
	Weak<engine::Button> _btnEnd;
	Weak<engine::Object> _Endglow; // there is nothing left to do
	engine::Child<engine::Object> _us{this, "Us"}, _them{this, "Them"};
	TradeMaker::OnTradeEnd _onEnd;
	int _완료된거래수 = 0;
};
static const engine::ComponentType<UI_Trade> screenType{"UI_Trade"};

void UI_Trade::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("tradeCards", _tradeCards);
	fields("btnEnd", _btnEnd);
	fields("Endglow", _Endglow);
}

void UI_Trade::Init(const std::vector<Data_Reward *> &tradeList, TradeMaker::OnTradeEnd onEnd)
{
	_onEnd = std::move(onEnd);
	_btnEnd->onClick.Set(this, &UI_Trade::OnClickEnd);
	for(std::size_t i = 0; i < _tradeCards.size(); ++i) {
		SubUI_TradeCard &card = *_tradeCards[i];
		// The list holds pairs, the player's part first: card i takes entries 2i and 2i + 1. Five
		// entries fill cards 0 and 1, while card 2 would need entry 5 and is left out.
		card.IsDisposed = 2 * i + 1 >= tradeList.size();
		if(card.IsDisposed)
			continue;
		card.players->RegisterRefReward(tradeList[2 * i]);
		card.strangers->RegisterRefReward(tradeList[2 * i + 1]);
		card.btnTrade->SetListener([this, &card] { OnClickTrade(card); });
		// The condition is a function and not a fixed answer, because a refusal may come and go
		// with gold, belongings and the other trades.
		card.btnTrade->SetCondition(new Data_Condition({[this, &card] { return RefusalOf(card); }}));
	}
	ShowPeople();
	RepositionCard();
	RefreshButtons();
}

// One of each side stands beside the offers, which cover the field.
void UI_Trade::ShowPeople()
{
	const auto strangers = Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy);
	// The figures stay once they stand, so a second Init doesn't put others on top of them. With
	// no stranger available neither side is shown.
	if(!_us->Children().empty() || strangers.empty())
		return;
	StandOnScreen(*_us, Global_CampaignData::캐릭터::PlayerCharacter()->characterID(), 70);
	StandOnScreen(*_them, strangers.front()->characterID(), 70);
}

// What is changing hands already can't be given again.
std::string UI_Trade::RefusalOf(const SubUI_TradeCard &card) const
{
	const Data_Reward &give = card.players->Reward();
	// Gold is added up over the other trades under way: with 30 and 50 on their way, 80 is
	// reserved when this card's price is judged. The card itself is passed over, or it would stand
	// in its own way.
	int reservedGold = 0;
	bool isReserved = card.IsDisposed;
	for(const Weak<SubUI_TradeCard> &other : _tradeCards) {
		if(!other->isTrading || other.Get() == &card)
			continue;
		const Data_Reward &going = other->players->Reward();
		if(going.rewardType() == RewardType::Gold)
			reservedGold += going.gold();
		isReserved |= going.IsSameConsumableWith(give);
	}
	const std::string_view refusal = TradeMaker::RefusalOf(give, reservedGold);
	// A reason from TradeMaker goes first. The general message is used only when it has none but
	// the thing is already promised elsewhere or the card is done. An empty string means that the
	// trade may go ahead.
	return std::string(refusal.empty() && isReserved ? CONSTKEY::MSG_현재수행불가 : refusal);
}

void UI_Trade::RefreshButtons()
{
	for(const Weak<SubUI_TradeCard> &card : _tradeCards) {
		// Such a card is hidden and may have no reward, which RefusalOf would need.
		if(card->IsDisposed)
			continue;
		card->btnTrade->RefreshColor();
		const std::string refusal = RefusalOf(*card);
		card->txtRefusal->SetText(refusal.empty() ? "" : KeyExtension::GetText(refusal));
	}
}

void UI_Trade::RepositionCard()
{
	std::vector<SubUI_TradeCard *> left;
	for(const Weak<SubUI_TradeCard> &card : _tradeCards) {
		card->GetObject().SetActive(!card->IsDisposed);
		if(!card->IsDisposed)
			left.push_back(card);
	}
	_Endglow->SetActive(left.empty());
	// The row is the number of cards left and the column the place from above. When the middle one
	// of three goes, the first moves from 140 to 70 and the last from -220 to -150. There are
	// heights for three cards at most.
	static constexpr float heights[3][3] = {{-40}, {70, -150}, {140, -40, -220}};
	for(std::size_t i = 0; i < left.size(); ++i) {
		// Two trades may end within the second a move takes; the older move must not pull against
		// the new one.
		engine::Tweens::Stop(left[i]->GetObject());
		engine::MoveAnchoredYTo(left[i]->GetObject(), heights[left.size() - 1][i], 1)->With(engine::Ease::OutBack);
	}
}

void UI_Trade::OnClickTrade(SubUI_TradeCard &card)
{
	// Set before the refresh, so that the other cards already count this price as reserved.
	card.isTrading = true;
	card.btnTrade->SetInteractable(false);
	RefreshButtons();
	StartRoutine(Trade(&card));
}

engine::Routine UI_Trade::Trade(SubUI_TradeCard *card)
{
	engine::Object &mine = card->players->GetObject(), &theirs = card->strangers->GetObject();
	// Both places are noted before anything moves, for the way back if the exchange fails.
	const float from = mine.AnchoredPosition().x, to = theirs.AnchoredPosition().x;
	engine::MoveAnchoredXTo(mine, to, 0.9f)->With(engine::Ease::InOutQuad);
	engine::MoveAnchoredXTo(theirs, from, 0.9f)->With(engine::Ease::InOutQuad);
	// The items cross in 0.9 s and lie still for the rest. Nothing has been paid until this is
	// over.
	co_await engine::Seconds(1.25f);

	// Cleared before the outcome is known, because both outcomes need it: left set, it would keep
	// the price reserved and OnClickEnd would refuse to close.
	card->isTrading = false;
	card->btnTrade->SetInteractable(true);
	if(TradeMaker::Exchange(card->players->Reward(), card->strangers->Reward())) { // or it was used up meanwhile
		card->IsDisposed = true;
		++_완료된거래수;
		RepositionCard();
	} else {
		engine::MoveAnchoredXTo(mine, from, 0.3f);
		engine::MoveAnchoredXTo(theirs, to, 0.3f);
	}
	RefreshButtons();
}

void UI_Trade::OnClickEnd()
{
	// A trade under way is settled only at the end of its routine, so closing now would report a
	// number without it.
	if(std::ranges::any_of(_tradeCards, [](const auto &card) { return card->isTrading; }))
		return;
	// Taken out before the screen closes and told afterwards, so a second click has nobody left to
	// tell.
	const TradeMaker::OnTradeEnd onEnd = std::exchange(_onEnd, nullptr);
	OnClickClose();
	if(onEnd)
		onEnd(_완료된거래수);
}

class Interface_Trade final : public Interface_Base<UI_Trade> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Combat_OpenTrade, &UI_Trade::Init);
		// These events may change what the player can give while the screen is open. Whatever
		// arguments they carry are ignored, so one function does for them all.
		const auto refresh = [](UI_Trade &screen, const auto &...) { screen.RefreshButtons(); };
		DoOn(UIEventID::Global_On소모품갱신, refresh);
		DoOn(UIEventID::Global_On유물갱신, refresh);
		DoOn(UIEventID::Global_On유물제거, refresh);
		DoOn(UIEventID::Global_On유물효과발동, refresh);
		DoOn(UIEventID::Global_On유물수치변동, refresh);
	}
};
static const engine::ComponentType<Interface_Trade> controllerType{"Interface_Trade"};
