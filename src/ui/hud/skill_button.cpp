/*
 * Fills a card from a skill and fits it to a given width. SetSkill stores the skill, sets
 * pictures, texts and costs, and gives the button its click and a condition that names the reason
 * when the card is disabled. SetWidth belongs after it, because it measures the texts and counts
 * the coins and additional costs that SetSkill has shown. Disabling greys the card and sets a
 * flag, which the condition reads.
 */
#include "ui/hud/skill_button.h"

#include "characters/character.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/resource_loader.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "skills/skill.h"
#include "ui/framework/condition_button.h"

#include <algorithm>

static const engine::ComponentType<SubUI_SkillButton> type{"SubUI_SkillButton"};

void SubUI_SkillButton::Describe(engine::Fields &fields)
{
	fields("card", _card);
	fields("icon", _icon);
	fields("txtName", _txtName);
	fields("txtNumbers", _txtNumbers);
	fields("tint", _tint);
	fields("button", _button);
	fields("costObjs", _costObjs);
	fields("additionalCostIcon", _additionalCostIcon);
	fields("additionalCostText", _additionalCostText);
	fields("secondAdditionalCostIcon", _secondAdditionalCostIcon);
	fields("secondAdditionalCostText", _secondAdditionalCostText);
	fields("spriteCostNormal", _spriteCostNormal);
	fields("spriteCostOverload", _spriteCostOverload);
}

// The few words on the card. A skill without words of its own says at least how hard it hits.
static std::string NumbersOf(Data_Skill &skill)
{
	const Global_DataSheetLoader &data = Global_DataSheetLoader::Instance();
	const std::vector<FormatValue> values(skill.skillValues.begin(), skill.skillValues.end());
	std::string text;
	// The card's own text lies under the skill's key with _CARD at its end. Without one, only a
	// skill that predicts damage gets the general damage text; others leave the line empty.
	if(data.TryGetTextByKey(Key::GetKey(skill.id()) + "_CARD", text))
		return Format(text, values);
	return skill.UseDamagePrediction() ? Format(data.GetTextByKey("UI_SKILL_CARD_DAMAGE"), values) : "";
}

static const char *CardOf(const Data_Skill &skill)
{
	// A kind other than these two gets the spell card.
	constexpr int attack = 1, defence = 2; // of the kinds that skills are recommended as
	return skill.data.skilltype == attack    ? "Panel/Card/Attack"
	       : skill.data.skilltype == defence ? "Panel/Card/Defense"
	                                         : "Panel/Card/Spell";
}

void SubUI_SkillButton::SetSkill(Data_Skill *skill, std::function<void()> onClick)
{
	_refSkill = skill;
	_card->SetPicture(CardOf(*skill));
	_icon->SetPicture(Global_ResourceLoader::LoadIcon(skill->id()));
	_txtName->SetText(EnumExtension::DataSheetName(skill->id()));
	_txtNumbers->SetText(NumbersOf(*skill));
	ShowCost();

	// An effect with an amount below 1 still shows its icon, but without a number: 2 writes "2",
	// while 0 gives an empty text, which ShowAdditionalCost hides.
	const auto show = [](const Image &icon, const Label &text, const SkillCost &cost) {
		if(cost.effect)
			ShowAdditionalCost(icon, text, Global_ResourceLoader::LoadIcon(*cost.effect),
			                   cost.amount >= 1 ? std::to_string(cost.amount) : "");
	};
	show(_additionalCostIcon, _additionalCostText, skill->additionalCost());
	show(_secondAdditionalCostIcon, _secondAdditionalCostText, skill->secondAdditionalCost());
	// These write over the first place, so a sprite from the skill's row replaces an effect cost
	// shown there. The free sprite wins while uses are left; only otherwise does the cost sprite
	// get its turn.
	if(skill->row.freeSprite && skill->usesLeft() > 0)
		ShowAdditionalCost(_additionalCostIcon, _additionalCostText, skill->row.freeSprite, "");
	else if(skill->row.costSprite)
		ShowAdditionalCost(_additionalCostIcon, _additionalCostText, skill->row.costSprite,
		                   skill->row.costText ? skill->row.costText(*skill) : "");

	if(!skill->UsableNow())
		Disable();
	_lockObject->SetActive(skill->isTempLocked());
	_button->SetData(std::move(onClick));
	// The flag is read whenever the condition is asked, not now, so a Disable that comes later
	// counts too. An empty string stands for no objection.
	_button->SetCondition(new Data_Condition({IfAlive(this, [this] { return _isDisabled ? WhyNot() : ""; })}));
}

std::string SubUI_SkillButton::WhyNot() const
{
	// The first reason that holds is the one told: action points, then uses, then the other
	// resources. The last message covers the rest, such as a card that was disabled from outside
	// though its skill could be paid.
	const bool isTooDear = _refSkill->CostNow() > _refSkill->Owner()->현재행동력;
	return std::string(isTooDear                      ? CONSTKEY::MSG_소모값없음
	                   : !_refSkill->HasUsableCount() ? CONSTKEY::MSG_기술횟수없음
	                   : !_refSkill->CanPay()         ? CONSTKEY::MSG_기술자원없음
	                                                  : CONSTKEY::MSG_스킬사용불가);
}

// Points that are waived just now stay to be seen, in grey.
void SubUI_SkillButton::ShowCost()
{
	// With a base of 1, a full cost of 3 and 2 asked now, three coins show: the first normal, the
	// next two in the overload picture, and the third of them greyed. A cost above the number of
	// coins shows no more than all coins.
	const int base = _refSkill->defaultCostAP(), all = _refSkill->costAP(), asked = _refSkill->CostNow();
	for(int i = 0; i < static_cast<int>(_costObjs.size()); ++i) {
		engine::Image &coin = *_costObjs[i];
		coin.GetObject().SetActive(i < all);
		coin.SetPicture(i < base ? _spriteCostNormal : _spriteCostOverload);
		coin.SetColor(i < asked ? engine::Color{} : engine::Color{0.75f, 0.75f, 0.75f, 0.75f});
	}
}

void SubUI_SkillButton::ShowAdditionalCost(const Image &icon, const Label &text, const std::string &picture,
                                           const std::string &amount)
{
	icon->GetObject().SetActive(true);
	icon->SetPicture(picture);
	text->GetObject().SetActive(!amount.empty());
	text->SetText(amount);
}

int SubUI_SkillButton::CountAdditionalCosts() const
{
	// The two truth values add up to 0, 1 or 2; both fitting methods keep that many places free.
	return _additionalCostIcon->GetObject().IsActiveSelf() + _secondAdditionalCostIcon->GetObject().IsActiveSelf();
}

// On a narrow card they overlap, or they would reach over to the next one.
void SubUI_SkillButton::FitCoins(float width)
{
	// Needs at least one coin in the list, and takes them all to be as wide as the first.
	const float coin = _costObjs.front()->GetObject().Area().size.x;
	const auto count = static_cast<float>(
	    std::ranges::count_if(_costObjs, [](const auto &each) { return each->GetObject().IsActiveSelf(); }));
	// Coins and spacing are measured before the row's own scale applies, so the width is divided
	// by it. An additional cost is reckoned as wide as a coin.
	const float room = width / _costLayout->GetObject().Scale().x - coin * static_cast<float>(CountAdditionalCosts());
	// Three coins of 40 in a room of 100 get (100 - 120) / 2 = -10. In a room of 200 the result
	// would be 40, which is held at -5, so coins overlap a little even with room to spare; the
	// other limit is 70% of a coin. The inner max avoids dividing by zero for a single coin. The
	// limits keep their order only for coins at least about 7.2 wide.
	_costLayout->spacing = std::clamp((room - coin * count) / std::max(count - 1, 1.f), coin * -0.7f, -5.f);
}

void SubUI_SkillButton::SetWidth(float width)
{
	FitCoins(width - 4);
	const float height = GetObject().Area().size.y;
	GetObject().SetSize({width, height});
	engine::Object &numbers = _txtNumbers->GetObject(), &name = _txtName->GetObject();
	const engine::Vec2 words = name.Parent()->Area().size;
	// A low card has no room for lines under each other: the name gets its parent's full size, and
	// the numbers go beside the picture.
	if(height < 100) {
		name.SetSize(words);
		return FitBesidePicture(width, height);
	}
	// Letters too small to read help nobody; a finger on the card tells it all.
	const float widest = std::max(_txtName->PreferredSize(0).x, _txtNumbers->PreferredSize(0).x);
	// Texts may shrink to 70%. At a width of 152 there is room for 140, so 200 just fits. The
	// wider of the two decides, so a long name also drives out the numbers.
	const bool hasNumbers = widest * 0.7f <= width - 12;
	numbers.SetActive(hasNumbers);
	// The name takes their room, for two lines of a size to read.
	name.SetSize({words.x, words.y - (hasNumbers ? numbers.Area().size.y : 0)});
}

// On a low card the picture takes what the name leaves, and the numbers stand beside it if there is room for them.
void SubUI_SkillButton::FitBesidePicture(float width, float height)
{
	// The name's box must have its size before this, as its laid-out height decides what is left.
	// A card of 90 with a name of 30 gives a picture of 60 and a middle of 15.
	const float side = height - _txtName->LaidOut().Size().y, middle = (height - side) / 2;
	// Each additional cost keeps 26 free at the side. A width of 200 with a side of 60 and one
	// such cost leaves 200 - 60 - 26 - 12 = 102 for the numbers.
	const float corner = 26 * static_cast<float>(CountAdditionalCosts()), room = width - side - corner - 12;
	const float wanted = _txtNumbers->PreferredSize(0).x, border = 14; // the coloured one above
	// Here the text may shrink to 80% only: 125 needs 100 and fits into 102. An empty text counts
	// as no numbers, so the picture is centred.
	const bool hasNumbers = wanted > 0 && wanted * 0.8f <= room;
	engine::Object &numbers = _txtNumbers->GetObject(), &icon = _icon->GetObject();
	numbers.SetActive(hasNumbers);
	numbers.SetSize({room, side - border});
	// With room 102, side 60 and corner 26 the numbers are centred at 17 and the picture, below,
	// at -64. The numbers then reach from -34 to 68 and the picture from -94 to -34, so they touch
	// without overlapping, and the corner stays free. A change to one shift needs the other
	// changed too.
	numbers.SetAnchoredPosition({(side - corner) / 2, middle - border / 2});
	icon.SetSize({side, side});
	icon.SetAnchoredPosition({hasNumbers ? -(room + corner) / 2 : 0, middle});
}

void SubUI_SkillButton::Disable()
{
	_isDisabled = true;
	_tint->SetColor({0.55f, 0.55f, 0.6f, 1});
}

void SubUI_SkillButton::ShowTooltip()
{
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ShowSkillDescription, _refSkill.get());
	engine::Pointer::BeginReading();
}
void SubUI_SkillButton::HideTooltip() { Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_HideSkillDescription); }
