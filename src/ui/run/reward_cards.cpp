/*
 * Puts rewards on cards and plays the opening of a pack of three. A card receives its reward in
 * Init and draws either the face at once or only a cover; SetRewardAppearance draws the face later
 * from the reward the card has kept. The pack hands rewards to its cards, hides those left over,
 * and remembers at creation where each card belongs. Its opening routine spreads the cards to
 * those places and turns the visible ones over, one after another. Choosing and discarding change
 * only the card's own state and look, or call back to whoever holds it.
 */
#include "ui/run/reward_cards.h"

#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/reward_type.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "presentation/effects/vfx_pool.h"
#include "run/reward.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/screen_figure.h"

#include <algorithm>

using engine::Vec2;
using KeyExtension::GetText;

static const engine::ComponentType<SubUI_RewardCard> cardType{"SubUI_RewardCard"};
static const engine::ComponentType<SubUI_RewardCardBundle> bundleType{"SubUI_RewardCardBundle"};

// --- one card

void SubUI_RewardCard::Describe(engine::Fields &fields)
{
	fields("card", _card);
	fields("cardFace", _cardFace);
	fields("cardCoverSprites", _cardCoverSprites);
}

void SubUI_RewardCard::Init(Ref<Data_Reward> refReward, CardCoverType cardCoverType)
{
	// The reward is kept even under a cover, because SetRewardAppearance reads it when the card is
	// turned over.
	_refReward = std::move(refReward);
	if(cardCoverType == CardCoverType::NoCover)
		return SetRewardAppearance();
	// Covers are looked up by enum value, so Special takes sprite 0 and RewardTier_1 sprite 1. A
	// template that lists too few makes at() throw.
	_card->SetPicture(_cardCoverSprites.at(static_cast<int>(cardCoverType)));
}

static bool IsCompanion(const Data_Reward &reward)
{
	return reward.rewardType() == RewardType::Character_Ally || reward.rewardType() == RewardType::Character_ObeySlave;
}

void SubUI_RewardCard::SetRewardAppearance()
{
	// Without a reward the card keeps whatever picture it has.
	if(!_refReward)
		return;
	const RewardType type = _refReward->rewardType();
	const bool isArtifact = type == RewardType::Artifact, isItem = type == RewardType::Consumable;
	using 전역효과 = Global_CampaignData::캐릭터::전역효과;
	_card->SetPicture(_cardFace);
	_imgRewardIcon->GetObject().SetActive(true);
	_imgRewardIcon->SetPicture(_refReward->GetIcon());
	_txtRewardName->SetText(_refReward->ToString());
	// Only artifacts and consumables name their kind; for a companion the line stays blank.
	_txtRewardType->SetText(isArtifact ? GetText("ARTIFACT_NAME") : isItem ? GetText("CONSUMABLE_NAME") : "");
	_promiseIcon->SetActive(isArtifact && !_refReward->IsUnlockReward() &&
	                        전역효과::Get효과Value(EffectID::Outer_Inv_유물계약스택) > 0);
	_slaveIcon->SetActive(type == RewardType::Character_ObeySlave);
	if(IsCompanion(*_refReward))
		ShowFigure();
	SetRarityColor();
}

// The companion itself stands on the card.
void SubUI_RewardCard::ShowFigure()
{
	// A figure is made only while the place has no children, so drawing the face twice doesn't
	// stack two of them.
	if(_figurePlace->Children().empty())
		StandOnScreen(*_figurePlace, _refReward->characterID());
}

void SubUI_RewardCard::SetRarityColor()
{
	_rarity = _refReward->Look().rarity;
	// An unlock reward without a rarity of its own counts as Unique, both for the frame and for
	// rarity().
	if(_rarity == Rarity::None && _refReward->IsUnlockReward())
		_rarity = Rarity::Unique;
	// Common gets alpha 0, which makes its frame invisible; other rarities tint it at 0.4.
	_rarityFrame->SetColor(RarityMethod::ToColor(_rarity).WithAlpha(_rarity == Rarity::Common ? 0 : 0.4f));
}

void SubUI_RewardCard::SetSelectable(int cardIndex, OnClickIndexedSlot onClickReward)
{
	_cardIndex = cardIndex;
	_onClickReward = std::move(onClickReward);
}

void SubUI_RewardCard::SetSelect(bool isSelected)
{
	_chosen->SetActive(isSelected);
	ScaleTo(GetObject(), isSelected ? 1.2f : 1, 0.3f)->InRealTime();
}

void SubUI_RewardCard::OnPress(const engine::PointerEvent &event)
{
	TooltipSource::OnPress(event);
	// The callback is copied before it runs, since the holder may call SetUnSelectable or
	// SetSelectable from inside it and so destroy the member in the middle of the call.
	if(const OnClickIndexedSlot onClick = _onClickReward)
		onClick(_cardIndex);
}

void SubUI_RewardCard::ShowTooltip()
{
	if(_refReward)
		Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow_Reward, _refReward.get(), GetObject().Position());
}

void SubUI_RewardCard::SetDiscardable()
{
	_btnDiscard->GetObject().SetActive(true);
	_btnDiscard->onClick.Set(this, &SubUI_RewardCard::ShowDiscardCard);
	_imgDiscardBtn->SetActive(true);
	_imgRegainBtn->SetActive(false);
}

// Works as a switch: the first press marks the card as left behind and veils it, the next undoes
// both. The reward itself isn't touched; the holder has to ask isDiscarded().
void SubUI_RewardCard::ShowDiscardCard()
{
	_isDiscarded = !_isDiscarded;
	_imgDiscardBtn->SetActive(!_isDiscarded);
	_imgRegainBtn->SetActive(_isDiscarded);
	_discardPanel->SetActive(_isDiscarded);
	VfxPool::LoadOneShotVfxOnScreen(_isDiscarded ? "RewardCard_Discard" : "RewardCard_Reactive", GetObject().Position(),
	                                GetObject());
}

// --- a pack of three

void SubUI_RewardCardBundle::Describe(engine::Fields &fields) { fields("cards", _cards); }

// Closed, the cards lie on one another; where the template has them is where they will lie.
void SubUI_RewardCardBundle::OnCreate()
{
	for(std::size_t i = 0; i < _cards.size(); ++i) {
		engine::Object &card = _cards[i]->GetObject();
		// The place has to be read before the card is moved, as Open spreads the cards back to it.
		_places.push_back(card.AnchoredPosition());
		// For cards 0, 1 and 2 this gives (-6, 4), (0, 0) and (6, -4), with rotations of -4, 0 and
		// 4 below.
		card.SetAnchoredPosition({static_cast<float>(i) * 6 - 6, 4 - static_cast<float>(i) * 4});
		card.SetRotation(static_cast<float>(i) * 4 - 4);
	}
}

void SubUI_RewardCardBundle::ShowCard(int index, const Ref<Data_Reward> &reward, CardCoverType cover)
{
	// A null reward hides the card and leaves its old contents alone.
	_cards.at(index)->GetObject().SetActive(reward != nullptr);
	if(reward)
		_cards[index]->Init(reward, cover);
}

void SubUI_RewardCardBundle::ShowCards(const std::vector<Ref<Data_Reward>> &rewards, CardCoverType cover)
{
	// One lies in the middle, two at the sides.
	static const std::vector<int> places[] = {{}, {1}, {0, 2}, {0, 1, 2}};
	// Hiding all three first keeps cards of an earlier, larger set from staying in view.
	for(int i = 0; i < 3; ++i)
		ShowCard(i, nullptr, cover);
	// The table ends at three, so further rewards are dropped. With two, places[2] is {0, 2}: the
	// first goes left, the second right, and the middle card stays hidden.
	const std::size_t count = std::min(rewards.size(), std::size(places) - 1);
	for(std::size_t i = 0; i < count; ++i)
		ShowCard(places[count][i], rewards[i], cover);
}

void SubUI_RewardCardBundle::Init(const Data_RewardSet &rewardSet, std::function<void()> onClickClosedBundle)
{
	// The tier is cast directly, so its numbers must agree with CardCoverType: 1 becomes
	// RewardTier_1, 0 becomes Special, and -1 would show the cards face up.
	ShowCards(rewardSet.rewards, static_cast<CardCoverType>(rewardSet.rewardTier));
	_overlayButton->GetObject().SetActive(onClickClosedBundle != nullptr);
	if(onClickClosedBundle)
		_overlayButton->onClick.Set([this, onClickClosedBundle] {
			// The overlay goes before the callback runs, so the same closed pack isn't reported
			// twice.
			_overlayButton->GetObject().SetActive(false);
			onClickClosedBundle();
		});
}

void SubUI_RewardCardBundle::InitForUnlockGacha(const std::vector<std::string> &rewards)
{
	_overlayButton->GetObject().SetActive(false);
	// With no keys, or more than there are cards, the cards stay as they were; only the overlay
	// has been taken away.
	if(rewards.empty() || rewards.size() > _cards.size())
		return;
	std::vector<Ref<Data_Reward>> unlocked;
	for(const std::string &key : rewards)
		unlocked.push_back(Data_Reward::CreateUnlockGachaReward_FromKey(key));
	ShowCards(unlocked, CardCoverType::Special);
}

void SubUI_RewardCardBundle::OpenCards(std::function<void()> onOpenComplete)
{
	StartRoutine(Open(false, std::move(onOpenComplete)));
}

void SubUI_RewardCardBundle::OpenCards_With등장연출(std::function<void()> onOpenComplete)
{
	StartRoutine(Open(true, std::move(onOpenComplete)));
}

// Comes to the middle, trembles with joy, spreads its cards and turns them over.
engine::Routine SubUI_RewardCardBundle::Open(bool appears, std::function<void()> onOpenComplete)
{
	engine::Object &pack = GetObject();
	if(appears) {
		pack.SetScale(0);
		co_await engine::RealSeconds(1.4f);
	}
	MoveLocalTo(pack, {}, 0.5f)->InRealTime();
	ScaleTo(pack, 1.4f, appears ? 0.5f : 0.3f)->InRealTime();
	Sound_Global::Instance->Play(Sound_Global::선택보상열기);
	// The steps overlap on purpose of timing: the move takes 0.5 s, but the trembling begins after
	// 0.4 s.
	co_await engine::RealSeconds(0.4f);
	// Each swing is waited for in full, and the last one returns to 0, so the pack ends upright.
	for(const auto &[degrees, seconds] : {std::pair(-5.f, 0.2f), std::pair(3.f, 0.15f), std::pair(0.f, 0.1f)}) {
		RotateTo(pack, degrees, seconds)->InRealTime();
		co_await engine::RealSeconds(seconds);
	}
	// Relies on OnCreate having stored one place per card, in the same order.
	for(std::size_t i = 0; i < _cards.size(); ++i) {
		MoveAnchoredTo(_cards[i]->GetObject(), _places[i], 0.35f)->With(engine::Ease::OutBack)->InRealTime();
		RotateTo(_cards[i]->GetObject(), 0, 0.35f)->InRealTime();
	}
	co_await engine::RealSeconds(0.4f);
	for(const auto &card : _cards)
		if(card->GetObject().IsActiveSelf()) {
			// The face is swapped while the card has no width, so the change isn't seen. A whole
			// turn takes 0.24 s, but the next card starts after 0.15 s, so neighbours overlap.
			// Hidden cards are skipped and cost no wait.
			ScaleXTo(card->GetObject(), 0, 0.12f)->InRealTime()->Then([card] {
				card->SetRewardAppearance();
				ScaleXTo(card->GetObject(), 1, 0.12f)->InRealTime();
			});
			co_await engine::RealSeconds(0.15f);
		}
	// Together with the wait in the loop this leaves 0.35 s for the last card's 0.24 s turn, so it
	// lies open before the callback runs.
	co_await engine::RealSeconds(0.2f);
	if(onOpenComplete)
		onOpenComplete();
}
