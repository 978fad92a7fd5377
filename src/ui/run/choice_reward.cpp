// Opens a pack of cards and lets the player keep one. What that means is up to whoever asked: the card they get is
// theirs.
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/format.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/one_shot_vfx_type.h"
#include "core/ids/rarity.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "presentation/effects/vfx_pool.h"
#include "run/reward.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/run/reward_cards.h"

#include <optional>

using UI = Global_UIEventSystem;
using OnSelectRewardCard = UIEventID::OnSelectRewardCard;

// Control passes through the screen in a fixed order. Init takes over a bundle and starts opening
// it, OnOpenComplete makes the cards selectable, OnClickCard remembers one of them, and
// OnClickConfirm hands that one to _onExit and asks for the screen to close. Init can run again on
// the same screen when one choice leads to another.
class UI_ChoiceReward final : public UI_Base {
public:
	void OnCreate() override;

	void Init(ChoiceRewardTitle title, SubUI_RewardCardBundle &cardBundle, OnSelectRewardCard onExit);
	// Needs Init to have run first, because the title text that Init sets is the pattern the name
	// is put into.
	void Name(const Data_AllyCharacter &learner);
	static const char *TitleToTextKey(ChoiceRewardTitle title);

private:
	void OnOpenComplete();
	void OnClickCard(int cardIndex);
	void OnClickConfirm();

	engine::Child<engine::Label> _txtTitle{this, "Title"};
	engine::Child<engine::Object> _cardBundleParent{this, "Cards"};
	engine::Child<engine::Object> _cow{this, "Cow"};            // the statue whose gift it may be
	engine::Children<TextRich> _txtDescriptions{this, "About"}; // below each card
	engine::Child<engine::Button> _btnSelect{this, "Select"};
	// Weak, because the screen doesn't keep these alive: a bundle is destroyed when the next
	// choice replaces it, and the chosen card is moved out and given to the caller.
	engine::Weak<SubUI_RewardCardBundle> _refCardBundle;
	engine::Weak<SubUI_RewardCard> _currentSelectedCard;
	OnSelectRewardCard _onExit;
};
static const engine::ComponentType<UI_ChoiceReward> screenType{"UI_ChoiceReward"};

void UI_ChoiceReward::OnCreate()
{
	UI_Base::OnCreate();
	_btnSelect->onClick.Add(this, &UI_ChoiceReward::OnClickConfirm);
}

// Two titles share one text. A title without a case gives the string "NULL" as its key, not a null
// pointer, so Init can pass the result on unchecked.
const char *UI_ChoiceReward::TitleToTextKey(ChoiceRewardTitle title)
{
	switch(title) {
	case ChoiceRewardTitle::보상선택:
	case ChoiceRewardTitle::흑우상보상:
		return "UI_REWARD_CHOICE";
	case ChoiceRewardTitle::동료능력개방:
		return "UI_REWARD_ALLYSKILL";
	}
	return "NULL";
}

void UI_ChoiceReward::Init(ChoiceRewardTitle title, SubUI_RewardCardBundle &cardBundle, OnSelectRewardCard onExit)
{
	_txtTitle->SetText(KeyExtension::GetText(TitleToTextKey(title)));
	_onExit = std::move(onExit);
	if(_refCardBundle)
		_refCardBundle->GetObject().Destroy(); // of an earlier choice
	_refCardBundle = &cardBundle;
	// Without this a card of the earlier choice could still count as selected. Together with the
	// disabled button it means that nothing can be confirmed before a card of this bundle is
	// clicked.
	_currentSelectedCard = nullptr;
	for(const auto &description : _txtDescriptions)
		description->SetText("");
	_btnSelect->SetInteractable(false);
	// The cards open over time and report back later, so the callback is tied to this screen,
	// whose labels and bundle it uses.
	const auto onOpenComplete = IfAlive(this, [this] { OnOpenComplete(); });
	const bool isFromStatue = title == ChoiceRewardTitle::흑우상보상;
	_cow->SetActive(isFromStatue);
	// Whoever made the bundle, it hangs under this screen from here on: one made by MakeBundle
	// comes from the controller's object, one from OpenWithBundle from the caller's screen.
	cardBundle.GetObject().SetParent(_cardBundleParent, true);
	if(isFromStatue)
		cardBundle.OpenCards_With등장연출(onOpenComplete);
	else
		cardBundle.OpenCards(onOpenComplete);
}

void UI_ChoiceReward::Name(const Data_AllyCharacter &learner)
{
	// The current title is read back as the format pattern, so this works once per Init: after
	// that the placeholder has been replaced by the name.
	_txtTitle->SetText(Format(_txtTitle->GetText(), EnumExtension::DataSheetName(learner.characterID())));
}

void UI_ChoiceReward::OnOpenComplete()
{
	const auto &cards = _refCardBundle->cards();
	for(int i = 0; i < static_cast<int>(cards.size()); ++i) {
		// The index given here comes back in OnClickCard and also picks the label below the card,
		// so cards and labels must be in the same order, with a label for each card that has a
		// reward. A card without one keeps the empty text from Init.
		cards[i]->SetSelectable(i, [this](int index) { OnClickCard(index); });
		if(const Data_Reward *reward = cards[i]->refReward())
			_txtDescriptions.at(i)->SetText(DescriptionOf(*reward));
	}
}

void UI_ChoiceReward::OnClickCard(int cardIndex)
{
	_btnSelect->SetInteractable(true);
	_currentSelectedCard = _refCardBundle->cards().at(cardIndex);
	// Every card is told its state, not just the clicked one, so clicking card 1 and then card 2
	// leaves only card 2 marked.
	for(const auto &card : _refCardBundle->cards())
		card->SetSelect(card == _currentSelectedCard);
}

static OneShotVfxType TrailOf(Rarity rarity)
{
	switch(rarity) {
	case Rarity::Common:
		return OneShotVfxType::CardTrail_Common;
	case Rarity::Uncommon:
		return OneShotVfxType::CardTrail_Uncommon;
	case Rarity::Rare:
		return OneShotVfxType::CardTrail_Rare;
	case Rarity::Unique:
		return OneShotVfxType::CardTrail_Unique;
	default:
		return OneShotVfxType::CardTrail_None;
	}
}

void UI_ChoiceReward::OnClickConfirm()
{
	// The selection is emptied before anything else happens, so a second click on the button finds
	// nothing and returns, and _onExit runs once for each selection.
	SubUI_RewardCard *selected = std::exchange(_currentSelectedCard, nullptr);
	if(!selected)
		return;
	// Only cards that are left over and still showing get a trail, coloured by their own rarity.
	// The effect is placed under the screen's parent, since the screen itself is about to close.
	for(const auto &card : _refCardBundle->cards())
		if(card.Get() != selected && card->GetObject().IsActive())
			VfxPool::LoadOneShotVfxOnScreen(NameOf(TrailOf(card->rarity())), card->GetObject().Position(),
			                                *GetObject().Parent());
	// Kept only to compare addresses at the end. _onExit may start another choice, whose Init
	// destroys this pack, so it must not be used through this pointer after that.
	const SubUI_RewardCardBundle *pack = _refCardBundle;
	selected->SetUnSelectable();
	// This has to come before _onExit: if the callback leads to a new Init, the old bundle is
	// destroyed, and a card still hanging in it would go too.
	selected->GetObject().SetParent(GetObject().Parent(), true); // it outlives this screen
	engine::Guarded([&] { _onExit(selected->refReward(), selected); });
	Sound_Global::Instance->Play(Sound_Global::선택보상선택);
	UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
	// When _onExit opened a further choice, Init has already put a new bundle here, and closing
	// now would take that choice away from the player.
	if(_refCardBundle.Get() == pack) // unless this choice led to another one
		UI::Call_UIEvent(UIEventID::Share_CloseChoiceRewardUI);
}

// --- who opens it

class Interface_ChoiceReward final : public Interface_Base<UI_ChoiceReward> {
public:
	void Describe(engine::Fields &fields) override
	{
		Interface_Base::Describe(fields);
		fields("prefabCardBundle", _prefabCardBundle);
	}
	void OnCreate() override;
	// Letting go of the hold here covers every way of closing, whether a card was chosen or not.
	void OnRefObjectClosed() override { _gift.reset(); }

private:
	// The bundle starts under the controller's object and is moved to the screen by Init. The
	// prefab must carry a SubUI_RewardCardBundle, since the result is used unchecked.
	SubUI_RewardCardBundle &MakeBundle() const
	{
		return *_prefabCardBundle.Make(&GetObject()).Get<SubUI_RewardCardBundle>();
	}
	void OpenWithSet(ChoiceRewardTitle title, Data_RewardSet *rewardSet, const UIEventID::OnChooseReward &onChoose);
	void OpenWithBundle(ChoiceRewardTitle title, SubUI_RewardCardBundle *cardBundle, const OnSelectRewardCard &onExit);
	void OpenWithKeys(ChoiceRewardTitle title, const std::vector<std::string> &rewardKeys,
	                  const OnSelectRewardCard &onExit);

	engine::Prefab _prefabCardBundle;
	std::optional<SceneHold> _gift; // of the statue, on the board: it isn't in the run yet, and the tile may be over
};
static const engine::ComponentType<Interface_ChoiceReward> controllerType{"Interface_ChoiceReward"};

void Interface_ChoiceReward::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Share_OpenChoiceRewardUI, &Interface_ChoiceReward::OpenWithSet);
	CallOn(UIEventID::Share_OpenChoiceRewardUI_WithCardBundle, &Interface_ChoiceReward::OpenWithBundle);
	CallOn(UIEventID::Title_OpenUnlockGachaChoice, &Interface_ChoiceReward::OpenWithKeys);
	CloseOn(UIEventID::Share_CloseChoiceRewardUI);
}

// The card belongs to whoever asked for the choice. One that nobody cares for leaves by itself.
static OnSelectRewardCard ThenLeave(const OnSelectRewardCard &onExit)
{
	// Tweens are stopped before onExit runs, so one that is running afterwards must have been
	// started by the caller, who then looks after the card. If there is none and the card hasn't
	// been destroyed, it shrinks to nothing in half a second and is destroyed.
	return [onExit](Data_Reward *chosen, engine::Component *card) {
		engine::Object &object = card->GetObject();
		engine::Tweens::Stop(object);
		engine::Guarded([&] { onExit(chosen, card); });
		if(!engine::Tweens::Running(object) && !object.IsOver())
			ScaleTo(object, 0, 0.5f)->With(engine::Ease::InBack)->InRealTime()->Then([&object] { object.Destroy(); });
	};
}

static void PutAway(engine::Object &chosenCard) // it swells, and is gone
{
	// The second tween starts when the first has ended, so the card is destroyed about 0.8 seconds
	// after the choice.
	ScaleTo(chosenCard, 1.15f, 0.5f)->InRealTime()->Then([&chosenCard] {
		ScaleTo(chosenCard, 0, 0.3f)->InRealTime()->Then([&chosenCard] { chosenCard.Destroy(); });
	});
}

void Interface_ChoiceReward::OpenWithSet(ChoiceRewardTitle title, Data_RewardSet *rewardSet,
                                         const UIEventID::OnChooseReward &onChoose)
{
	Open();
	// Only a statue's gift on the board needs the hold. It lasts until OnRefObjectClosed lets it
	// go.
	if(title == ChoiceRewardTitle::흑우상보상 && Global_SceneManager::CurrentScene() == SceneType::World)
		_gift.emplace(SceneHold::SomebodyWaits);
	SubUI_RewardCardBundle &bundle = MakeBundle();
	bundle.Init(*rewardSet, nullptr);
	// The caller gets just the reward, as the card is dealt with here. PutAway only starts the
	// tween, so onChoose runs while the card is still swelling.
	_refObject->Init(title, bundle, [onChoose](Data_Reward *chosen, engine::Component *card) {
		PutAway(card->GetObject());
		onChoose(chosen);
	});
	// After Init, which sets the pattern that Name fills. The learner is read from the first
	// reward, so the set must not be empty and that reward must have an ally.
	if(title == ChoiceRewardTitle::동료능력개방)
		_refObject->Name(*rewardSet->rewards.at(0)->allyCharacter());
}

void Interface_ChoiceReward::OpenWithBundle(ChoiceRewardTitle title, SubUI_RewardCardBundle *cardBundle,
                                            const OnSelectRewardCard &onExit)
{
	Open();
	// The callback goes through unchanged: here the caller receives the card itself and has to
	// move or destroy it.
	_refObject->Init(title, *cardBundle, onExit);
}

void Interface_ChoiceReward::OpenWithKeys(ChoiceRewardTitle title, const std::vector<std::string> &rewardKeys,
                                          const OnSelectRewardCard &onExit)
{
	Open();
	SubUI_RewardCardBundle &bundle = MakeBundle();
	bundle.InitForUnlockGacha(rewardKeys);
	_refObject->Init(title, bundle, ThenLeave(onExit));
}
