// What a won fight gives: a card for each thing, and a closed pack where one of several may be chosen. The player may
// leave cards behind, then takes all others at once.
#include "core/constants.h"
#include "core/ids/choice_reward_title.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/fade.h"
#include "engine/if_alive.h"
#include "engine/tween.h"
#include "engine/ui/label.h"
#include "engine/visual.h"
#include "run/combat_set.h"
#include "run/fight_rewards.h"
#include "run/reward.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/run/reward_cards.h"

#include <algorithm>

using engine::Object;
using engine::Vec2;
using Action = std::function<void()>;
using UI = Global_UIEventSystem;

// A slot number ties everything together: the same index means an offer in _rewards, its card in
// _cards and its place in the row. Init lays out all slots, a pack's slot gets its card later
// through OnChoiceRewardSelect, and GetAllReward reads the slots again to see what is left behind.
class UI_CombatReward final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;

	void Init(FightRewards rewards, bool isPeacefulReward, Action onExit);

private:
	void Lay(int slot);
	Vec2 PlaceOfCard(int cardIndex) const;
	void OnClickBundle(int slot, SubUI_RewardCardBundle &pack);
	void OnChoiceRewardSelect(int slot, SubUI_RewardCard &selectedCard, Vec2 place);
	void PutDown(SubUI_RewardCard &card, Vec2 place);
	void GetAllReward();
	void Fade(bool out);

	// Cards start 200 apart and are 160 wide, which leaves a gap of 40.
	static constexpr int CARD_WIDTH = 160, step = 200;

	std::string _tkGet;
	engine::Prefab _prefabBundle, _prefabCard;
	engine::Child<engine::Label> _txtTitle{this, "Title"};
	engine::Child<Object> _panelRect{this, "Panel"}, _cardParent{this, "Cards"};
	engine::Child<engine::OpacityGroup> _fade{this, "Pivot"};
	engine::Child<SubUI_ButtonWithCondition> _btnGetAll{this, "TakeAll"};

	int _panelWidth = 0;
	FightRewards _rewards;
	std::vector<engine::Weak<SubUI_RewardCard>> _cards; // of each offer; none until one was chosen from the pack
	Action _onExit;
};
static const engine::ComponentType<UI_CombatReward> screenType{"UI_CombatReward"};

void UI_CombatReward::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("tkGet", _tkGet);
	fields("prefabBundle", _prefabBundle);
	fields("prefabCard", _prefabCard);
}

void UI_CombatReward::Init(FightRewards rewards, bool isPeacefulReward, Action onExit)
{
	_rewards = std::move(rewards);
	_onExit = std::move(onExit);
	_txtTitle->SetText(KeyExtension::GetText(isPeacefulReward ? "UI_REWARD_COMMON" : "UI_REWARD_COMBAT"));

	const int count = static_cast<int>(_rewards.offers.size());
	// Three offers give 640: three cards of 160, two gaps of 40 between them and a margin of 40 at
	// each end. Must be set before Lay, since PlaceOfCard works from it.
	_panelWidth = count * step + 40;
	_panelRect->SetSize({static_cast<float>(_panelWidth), _panelRect->Area().size.y});
	// Shrinks a row that is too wide, but never enlarges one. In an area 600 wide, a panel of 640
	// is scaled by 560 / 640 = 0.875.
	_panelRect->SetScale(std::min(1.f, (GetObject().Area().size.x - 40) / static_cast<float>(_panelWidth)));
	// Lay writes by index, so the list needs its full length first.
	_cards.assign(count, nullptr);
	for(int slot = 0; slot < count; ++slot)
		Lay(slot);

	_btnGetAll->SetData([this] { GetAllReward(); }, _tkGet);
	// An empty string means that the button may be used; otherwise it is the key of the message
	// telling why not. This also protects GetAllReward, which reads a card in every slot, while
	// the slot of an unopened pack has none.
	_btnGetAll->SetCondition(
	    new Data_Condition({[this] { return std::string(_rewards.AreChosen() ? "" : CONSTKEY::MSG_보상선택해야함); }}));
}

Vec2 UI_CombatReward::PlaceOfCard(int cardIndex) const
{
	// Counted from the middle of the panel. For three offers, 640 wide, the cards lie at -200, 0
	// and 200.
	return {static_cast<float>(-_panelWidth / 2 + 40 + CARD_WIDTH / 2 + cardIndex * step), 0};
}

void UI_CombatReward::Lay(int slot)
{
	const FightRewards::Offer &offer = _rewards.offers[slot];
	Object &object = (offer.pack ? _prefabBundle : _prefabCard).Make(_cardParent);
	object.SetAnchoredPosition(PlaceOfCard(slot));
	if(offer.pack) {
		SubUI_RewardCardBundle &pack = *object.Get<SubUI_RewardCardBundle>();
		// Returns without a card in this slot; it stays empty until OnChoiceRewardSelect fills it.
		return pack.Init(*offer.pack, [this, slot, &pack] { OnClickBundle(slot, pack); });
	}
	_cards[slot] = object.Get<SubUI_RewardCard>();
	_cards[slot]->Init(offer.card, CardCoverType::NoCover);
	_cards[slot]->SetDiscardable();
}

// --- the pack

void UI_CombatReward::Fade(bool out)
{
	// A fade still running the other way would pull at the same opacity.
	engine::Tweens::Stop(*_fade);
	_fade->blocksPointer = !out;
	_txtTitle->GetObject().SetActive(!out); // at once: the choice has a title of its own
	FadeTo(*_fade, out ? 0 : 1, 0.2f)->InRealTime();
}

void UI_CombatReward::OnClickBundle(int slot, SubUI_RewardCardBundle &pack)
{
	// Noted before the choice opens, because the pack is then moved to the other screen and this
	// place can't be read from it any more.
	const Vec2 place = pack.GetObject().Position();
	// Holds slot and place by value and not the pack, which may be gone by then. The cast relies
	// on the choice screen handing over a SubUI_RewardCard, as it does.
	const auto onSelect = IfAlive(this, [this, slot, place](Data_Reward *, engine::Component *card) {
		OnChoiceRewardSelect(slot, static_cast<SubUI_RewardCard &>(*card), place);
	});
	UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI_WithCardBundle, ChoiceRewardTitle::보상선택, &pack, onSelect);
	Fade(true);
}

void UI_CombatReward::OnChoiceRewardSelect(int slot, SubUI_RewardCard &selectedCard, Vec2 place)
{
	_cards[slot] = &selectedCard;
	_rewards.offers[slot].card = selectedCard.refReward();
	// The choice may have just met the button's condition, so its look has to be worked out again.
	_btnGetAll->RefreshColor();
	// Either the screen or the card may be gone after half a second, so the call depends on both.
	Global_AsyncDelegate::InvokeDelay(
	    IfAlive(this, IfAlive(&selectedCard, [this, &selectedCard, place] { PutDown(selectedCard, place); })), 0.5f);
}

// The chosen card flies to where the pack lay.
void UI_CombatReward::PutDown(SubUI_RewardCard &card, Vec2 place)
{
	Fade(false);
	MoveTo(card.GetObject(), place, 0.5f)->With(engine::Ease::OutCirc)->InRealTime();
	// The card shrinks to the panel's scale on the way, so that it matches the others when it
	// joins them. Until it lands it isn't part of this screen, so if the screen has closed
	// meanwhile, nobody else would remove it. Only a card that has landed can be discarded.
	ScaleTo(card.GetObject(), _panelRect->Scale(), 0.5f)->InRealTime()->Then([screen = engine::Weak(this), &card] {
		if(!screen)
			return card.GetObject().Destroy();
		card.GetObject().SetParent(screen->_cardParent, true);
		card.SetDiscardable();
	});
}

// --- taking them

void UI_CombatReward::GetAllReward()
{
	// Emptying _onExit marks the rewards as taken, so a second press does nothing. It also means
	// that Init must be given a real callback, or nothing could ever be taken.
	const Action onExit = std::exchange(_onExit, nullptr);
	if(!onExit)
		return; // they are taken
	// Must be done before Take, which works on the offers and not on the cards.
	for(std::size_t slot = 0; slot < _cards.size(); ++slot)
		_rewards.offers[slot].isLeftBehind = _cards[slot]->isDiscarded();
	_rewards.Take();
	// Called through the local copy, after the rewards are taken and before the screen is told to
	// close.
	engine::Guarded(onExit);
	UI::Call_UIEvent(UIEventID::Combat_CloseCombatRewardUI);
}

// --- who opens it

class Interface_CombatReward final : public Interface_Base<UI_CombatReward> {
public:
	void OnCreate() override;

private:
	void ShowRewards(Data_CombatSet *combatSet, const Action &onExit);
};
static const engine::ComponentType<Interface_CombatReward> controllerType{"Interface_CombatReward"};

void Interface_CombatReward::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Combat_OpenCombatRewardUI, &Interface_CombatReward::ShowRewards);
	CloseOn(UIEventID::Combat_CloseCombatRewardUI);
}

void Interface_CombatReward::ShowRewards(Data_CombatSet *combatSet, const Action &onExit)
{
	FightRewards rewards(*combatSet);
	// A fight that gives nothing opens no screen and plays no sound: the caller just goes on.
	if(rewards.offers.empty())
		return onExit();
	Open();
	_refObject->Init(std::move(rewards), combatSet->IsPeacefulReward, onExit);
	Sound_Combat::Instance->Play(combatSet->tileType == TileType::BossMonster ? Sound_Combat::보스전투승리
	                                                                          : Sound_Combat::전투승리);
}
