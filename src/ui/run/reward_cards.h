// Rewards as cards: one with its face up, or three in a pack that opens and turns them over. A card doesn't give what
// it shows; that is up to the screen that holds it.
#pragma once

#include "engine/ref.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/hud/tooltip_source.h"

#include <functional>
#include <string>
#include <vector>

struct Data_Reward;
struct Data_RewardSet;
enum class Rarity : int;

using OnClickIndexedSlot = std::function<void(int index)>;

enum class CardCoverType : int { // of a card that lies face down
	NoCover = -1,
	Special,
	RewardTier_1,
	RewardTier_2,
	RewardTier_3,
	RewardTier_4,
	RewardTier_5,
	RewardTier_6,
};

struct SubUI_RewardCard final : TooltipSource {
	void Describe(engine::Fields &fields) override;

	void Init(Ref<Data_Reward> refReward, CardCoverType cardCoverType);
	void SetRewardAppearance(); // turns it over
	Data_Reward *refReward() const { return _refReward.get(); }
	Rarity rarity() const { return _rarity; }
	int cardIndex() const { return _cardIndex; } // its place, from the left

	void SetSelectable(int cardIndex, OnClickIndexedSlot onClickReward);
	void SetUnSelectable() { _onClickReward = nullptr; }
	void SetSelect(bool isSelected);

	// The player may leave it behind, and take it back until the screen closes.
	void SetDiscardable();
	void ShowDiscardCard();
	bool isDiscarded() const { return _isDiscarded; }

	void OnPress(const engine::PointerEvent &event) override;

protected:
	void ShowTooltip() override;

private:
	void ShowFigure();
	void SetRarityColor();

	engine::Weak<engine::Image> _card;
	engine::Child<engine::Image> _imgRewardIcon{this, "Icon"}, _rarityFrame{this, "Rarity"};
	engine::Child<engine::Object> _chosen{this, "Chosen"};
	engine::Child<engine::Label> _txtRewardName{this, "Name"}, _txtRewardType{this, "Kind"};
	engine::Child<engine::Object> _figurePlace{this, "Figure"}, _slaveIcon{this, "Slave"},
	    _promiseIcon{this, "Promise"};
	std::string _cardFace;
	std::vector<std::string> _cardCoverSprites; // from Special on
	engine::Child<engine::Button> _btnDiscard{this, "Discard"};
	engine::Child<engine::Object> _discardPanel{this, "Veil"}, _imgDiscardBtn{this, "Leave"},
	    _imgRegainBtn{this, "Take"};

	Ref<Data_Reward> _refReward;
	Rarity _rarity{};
	int _cardIndex = 0;
	OnClickIndexedSlot _onClickReward;
	bool _isDiscarded = false;
};

struct SubUI_RewardCardBundle final : engine::Component {
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	// With somebody who wants to hear of a click on it, the pack lies closed until then.
	void Init(const Data_RewardSet &rewardSet, std::function<void()> onClickClosedBundle);
	void InitForUnlockGacha(const std::vector<std::string> &rewards); // one to three keys
	const std::vector<engine::Weak<SubUI_RewardCard>> &cards() const { return _cards; }

	void OpenCards(std::function<void()> onOpenComplete);
	void OpenCards_With등장연출(std::function<void()> onOpenComplete); // appears first

private:
	void ShowCards(const std::vector<Ref<Data_Reward>> &rewards, CardCoverType cover);
	void ShowCard(int index, const Ref<Data_Reward> &reward, CardCoverType cover);
	engine::Routine Open(bool appears, std::function<void()> onOpenComplete);

	std::vector<engine::Weak<SubUI_RewardCard>> _cards; // three, from the left
	std::vector<engine::Vec2> _places;                  // where they lie once it is open
	engine::Child<engine::Button> _overlayButton{this, "Open"};
};
