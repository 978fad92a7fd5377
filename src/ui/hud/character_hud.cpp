// What stands below a combatant on the stage: its name, hit points, block and effects, and whether it has the turn or
// is aimed at. It changes as the actions are played, not as they are applied.
#include "campaign/artifacts.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_select_effect_type.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/gauge.h"
#include "ui/hud/effect_icons.h"
#include "ui/hud/titles.h"

#include <cmath>
#include <utility>

using engine::Vec2;
using UI = Global_UIEventSystem;

// A finger on the display explains the character.
class SubUI_CharacterHUDToolTipHandler final : public LongTouchHandler {
public:
	void SetCharacter(Data_Character *character) { _refCharacter = character; }

	void OnCreate() override
	{
		_onDown.Add(this, [this](const engine::PointerEvent &) {
			// Without a character, as before Init, a touch shows nothing.
			if(_refCharacter)
				UI::Call_UIEvent(UIEventID::ToolTipShow_Character, _refCharacter.get(), GetObject().Position());
		});
		_onUp.Add(this, [](const engine::PointerEvent &) { UI::Call_UIEvent(UIEventID::ToolTipHide_Current); });
	}

private:
	Ref<Data_Character> _refCharacter;
};
static const engine::ComponentType<SubUI_CharacterHUDToolTipHandler> handlerType{"SubUI_CharacterHUDToolTipHandler"};

// So does one on the drone of the Summoner, which has no display.
class UI_ArbiterToolTipHandler final : public LongTouchHandler {
public:
	void OnCreate() override
	{
		// Asked once, on creation. Gaining or losing the artifact later doesn't change it here.
		GetObject().SetActive(Global_CampaignData::유물::Has활성화된유물(ArtifactID::마나제어장치));
		_onDown.Add(this, [this](const engine::PointerEvent &) {
			UI::Call_UIEvent(UIEventID::ToolTipShow_Ally, CharacterID::Arbiter, GetObject().Position());
		});
		_onUp.Add(this, [](const engine::PointerEvent &) { UI::Call_UIEvent(UIEventID::ToolTipHide_Current); });
	}
};
static const engine::ComponentType<UI_ArbiterToolTipHandler> arbiterType{"UI_ArbiterToolTipHandler"};

// Listens from OnCreate on, but knows its character only from Init; until then Serve lets nothing
// through. Changed numbers arrive as arguments of the events and are shown as they come, instead
// of being read from the character, whose state may be ahead of what has been played. Only Init
// reads them directly, for the first picture.
class UI_CharacterHUD final : public CharacterHud {
public:
	void OnCreate() override;
	void LateUpdate() override;

	void Init(Data_Character *character) override;
	Vec2 방어도UI위치() const override { return _panelBlocks->Position() + Vec2{0, 0.4f}; }
	Vec2 철갑UI위치() const override { return _block2->GetObject().Position(); }
	void Refresh철갑(int value) override;
	void SetHp임계점UI(float part) override;
	void SetGlow(std::optional<engine::Color> color) override;
	void HideEffectList_ForCutScene() override { _graphicEffectList->Hide(); }

private:
	template <class... Args>
	void Serve(const UIEvent<Data_Character *, Args...> &event, void (UI_CharacterHUD::*handler)(Args...));
	void SetDirection(CharacterSide side);
	void ShowTitles();
	void RefreshHp(int current, int max);
	void LetTrailFollow(float part);
	void Refresh방어도(int value);
	void RefreshEffect(Effect *effect, int amount);
	void ShowPlace(Data_Character *changed, Effect *effect, int amount);
	void ClearEffects();
	void SetFocus(CharacterSelectEffectType type);
	void ShowTurn() { SetFocus(CharacterSelectEffectType::턴표시); }
	void ResetFocus();
	void SetBearing(std::string_view bearing, bool on);

	engine::Child<engine::Label> _txtName{this, "Name"};
	engine::Child<Graphic_GaugeBar> _graphicHpBar{this, "Health"};
	engine::Child<engine::Image> _glow{this, "Glow"};     // around it
	engine::Child<engine::Image> _hpTrail{this, "Trail"}; // what was just lost
	engine::Child<SubUI_EffectList> _graphicEffectList{this, "Effects"};
	engine::Child<engine::Image> _graphicTitleFrame{this, "Title"}; // around the hit points of an elite
	engine::Child<engine::Object> _hpThreshold{this, "Threshold"}, _panelBlocks{this, "Blocks"};
	engine::Child<Graphic_EffectIcon> _block{this, "Block"}, _block2{this, "Plating"};
	engine::Child<SubUI_CharacterHUDToolTipHandler> _toolTipHandler{this, "Touch"};
	engine::Child<engine::Tint> _selectObject{this, "Select"};
	engine::Child<engine::Object> _overHead{this, "Select/OverHead"};
	Ref<Data_Character> _refCharacter;
	// -1 is no real share, so the first RefreshHp always counts as a change.
	float _hpPart = -1; // as the bar shows it
};
static const engine::ComponentType<UI_CharacterHUD> type{"UI_CharacterHUD"};

// Commands tell of all characters; this one is heeded.
template <class... Args>
void UI_CharacterHUD::Serve(const UIEvent<Data_Character *, Args...> &event, void (UI_CharacterHUD::*handler)(Args...))
{
	UI::Register_UIEvent(event, this, [this, handler](const Data_Character *who, const Args &...args) {
		// The test for null matters before Init: an event without a character would otherwise
		// equal the empty _refCharacter.
		if(who && who == _refCharacter.get())
			(this->*handler)(args...);
	});
}

void UI_CharacterHUD::OnCreate()
{
	Serve(UIEventID::Combat_On생명력변동, &UI_CharacterHUD::RefreshHp);
	Serve(UIEventID::Combat_On방어도변동, &UI_CharacterHUD::Refresh방어도);
	Serve(UIEventID::Combat_On캐릭터선택됨, &UI_CharacterHUD::SetFocus);
	Serve(UIEventID::Combat_On캐릭터선택끝남, &UI_CharacterHUD::ResetFocus);
	Serve(UIEventID::Combat_OpenActionUI, &UI_CharacterHUD::ShowTurn); // again, if somebody has spoken
	// Not tied to a character: a talk that begins takes the pointer from every display. ShowTurn
	// brings it back.
	UI::Register_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL, this, [this](const DLEventTableData *talk) {
		if(talk)
			ResetFocus();
	});
	Serve(UIEventID::Combat_On효과변동, &UI_CharacterHUD::RefreshEffect);
	// The same event is heard twice. RefreshEffect minds changes of its own character, ShowPlace
	// those of anybody, because an effect of the place depends on who else has it.
	UI::Register_UIEvent(UIEventID::Combat_On효과변동, this, &UI_CharacterHUD::ShowPlace);
	Serve(UIEventID::Combat_On효과및방어도초기화, &UI_CharacterHUD::ClearEffects);
	// These two icons keep their effect for good; from here on only their amounts change.
	_block->SetEffect(nullptr, EffectID::방어도);
	_block2->SetEffect(nullptr, EffectID::철갑);
	_block->ShowAmount(0);
	_block2->ShowAmount(0);
}

void UI_CharacterHUD::Init(Data_Character *character)
{
	// Comes first, since RefreshHp and ShowTitles below work on _refCharacter.
	_refCharacter = character;
	SetDirection(character->characterSide);
	_txtName->SetText(EnumExtension::DataSheetName(character->characterID()));
	Bus::CallOnHUD초기화(character);
	RefreshHp(character->현재생명력, character->최대생명력());
	Refresh방어도(character->현재방어도);
	if(character->row.cost)
		_graphicEffectList->RegisterCostEffect(*character->row.cost);
	if(character->row.secondaryCost)
		_graphicEffectList->RegisterSecondaryCostEffect(*character->row.secondaryCost);
	ShowTitles();
	_toolTipHandler->SetCharacter(character);
}

void UI_CharacterHUD::ShowTitles()
{
	const std::vector<EffectID> titles = _refCharacter->GetTitleEffecIDtList();
	const std::optional<engine::Color> color = TitleColor(titles);
	// Without a title that has a colour the frame is hidden, and the name keeps its own colour.
	_graphicTitleFrame->GetObject().SetActive(color.has_value());
	if(!color)
		return;
	_graphicTitleFrame->SetColor(*color);
	_txtName->SetColor(Lerp(*color, engine::Color{}, 0.4f)); // thin letters want to be paler
}

void UI_CharacterHUD::SetDirection(CharacterSide side)
{
	_graphicHpBar->SetDirection(side);
	_hpTrail->fillFrom = side == CharacterSide::Enemy ? engine::Side::Right : engine::Side::Left;
	_graphicEffectList->SetDirection(side);
	// Mirrors the place by turning the sign of x: 40 becomes -40. Another call would turn it back,
	// so a display takes Init for an enemy only once. Refresh철갑 later reads the side from this
	// sign.
	if(side == CharacterSide::Enemy)
		_panelBlocks->SetAnchoredPosition(_panelBlocks->AnchoredPosition() * Vec2{-1, 1});
}

void UI_CharacterHUD::SetHp임계점UI(float part)
{
	const engine::Object &gauge = _graphicHpBar->GetGaugeRect();
	// Measured from the middle of the gauge and mirrored for enemies, whose trail fills from the
	// right. For a part of 0.25 on a gauge 200 wide, an ally's mark stands at -50 and an enemy's
	// at 50. Needs the character, so Init must have run.
	const float fromMiddle = _refCharacter->characterSide == CharacterSide::Ally ? part - 0.5f : 0.5f - part;
	_hpThreshold->SetActive(true);
	_hpThreshold->SetAnchoredPosition({fromMiddle * gauge.Area().size.x, 0});
}

void UI_CharacterHUD::SetGlow(std::optional<engine::Color> color)
{
	_glow->GetObject().SetActive(color.has_value());
	if(color)
		_glow->SetColor(*color);
}

void UI_CharacterHUD::RefreshHp(int current, int max)
{
	_graphicHpBar->SetValue(current, max);
	const float part = static_cast<float>(current) / static_cast<float>(max);
	// exchange stores the new share and tells whether it differs. An event that changes nothing
	// leaves a trail that is already running alone, as a restart would make it wait again.
	if(std::exchange(_hpPart, part) != part)
		LetTrailFollow(part);
	// Strictly less than a third: 9 of 30 is wounded, 10 of 30 isn't. Sent with every refresh, so
	// healing takes it away again.
	SetBearing("Wounded", part < 1 / 3.f);
	Bus::CallOnHUDHP갱신(_refCharacter.get(), current, max);
}

void UI_CharacterHUD::LetTrailFollow(float part)
{
	// Ends the run of an earlier blow. The trail waits 0.35 seconds and then takes 0.4 to reach
	// the new share, so quick blows add up to one trail that starts from where it stood.
	engine::Tweens::Stop(*_hpTrail);
	Animate(*_hpTrail, 0.4f, part, &engine::Image::GetFill, &engine::Image::SetFill)->After(0.35f);
}

void UI_CharacterHUD::Refresh방어도(int value) { _block->ShowAmount(value); }

// Plating stands at the end of the name, which makes room for it.
void UI_CharacterHUD::Refresh철갑(int value)
{
	constexpr float taken = 32;
	_block2->ShowAmount(value);
	engine::Object &name = _txtName->GetObject();
	const float width = GetObject().Area().size.x - (value > 0 ? taken : 0);
	// On a display 200 wide, plating narrows the name to 168 and shifts it by 16 away from the
	// side of the blocks. Half of what was taken keeps the other edge of a centred name in place.
	// At 0 both go back.
	const float aside = value > 0 ? std::copysign(taken / 2, _panelBlocks->AnchoredPosition().x) : 0;
	name.SetSize({width, name.Area().size.y});
	name.SetAnchoredPosition({-aside, name.AnchoredPosition().y});
}

void UI_CharacterHUD::RefreshEffect(Effect *effect, int amount)
{
	// Plating has an icon of its own and is caught before it can enter the list. Of the others, an
	// effect at 0 leaves the list, unless it is Zeroable and stays with its 0.
	if(effect->id() == EffectID::철갑)
		Refresh철갑(amount);
	else if(effect->IsOfThePlace())
		return; // see ShowPlace
	else if(amount == 0 && !effect->Zeroable())
		_graphicEffectList->RemoveEffect(effect->id());
	else
		_graphicEffectList->SetEffect(_refCharacter.get(), effect->id(), amount, effect->Countable());
}

// What everybody has stands above them all. Whether they do changes with each of them.
void UI_CharacterHUD::ShowPlace(Data_Character *, Effect *effect, int)
{
	// Unlike the handlers behind Serve, this can be called before Init, so it has to test for the
	// character itself.
	if(!effect->IsOfThePlace() || !_refCharacter)
		return;
	// Asks its own character and ignores the arguments, as the change may have happened to
	// another. Once the effect holds for all, each display drops its icon; when that ends, those
	// who still have it show it again, without a number.
	if(_refCharacter->HasEffect(effect->id()) && !effect->HoldsForAll())
		_graphicEffectList->SetEffect(_refCharacter.get(), effect->id(), 1, false);
	else
		_graphicEffectList->RemoveEffect(effect->id());
}

void UI_CharacterHUD::ClearEffects()
{
	_block->ShowAmount(0);
	_block2->ShowAmount(0);
	_graphicEffectList->Clear();
}

void UI_CharacterHUD::SetBearing(std::string_view bearing, bool on)
{
	// Talk can reset the focus before Init, and a character may have no figure.
	if(_refCharacter && _refCharacter->graphic)
		_refCharacter->graphic->SetBearing(bearing, on);
}

void UI_CharacterHUD::ResetFocus()
{
	_selectObject->GetObject().SetActive(false);
	// SetFocus gave this bearing together with the pointer, so both end together.
	SetBearing("Ready", false);
}

// The pointer goes along with whoever leaps at somebody.
void UI_CharacterHUD::LateUpdate()
{
	if(_selectObject->GetObject().IsActive() && _refCharacter && _refCharacter->graphic)
		_overHead->SetPosition(_refCharacter->graphic->GetObject().Position() +
		                       Vec2{0, _refCharacter->graphic->OverHead() + 0.24f});
}

void UI_CharacterHUD::SetFocus(CharacterSelectEffectType type)
{
	const bool acts = type == CharacterSelectEffectType::턴표시, aimed = type == CharacterSelectEffectType::타겟팅표시;
	_selectObject->GetObject().SetActive(true);
	// Without a character it counts as no enemy.
	const bool isEnemy = _refCharacter && _refCharacter->characterSide == CharacterSide::Enemy;
	// Having the turn is orange for an enemy and green for the others; being aimed at is red for
	// both sides.
	const engine::Color color = acts    ? isEnemy ? engine::Color{1, 0.6f, 0.2f, 1} : engine::Color{0.45f, 1, 0.4f, 1}
	                               : aimed ? engine::Color{1, 0.3f, 0.25f, 1}
	                                    : engine::Color{};
	// Sent for every type, so a character that is aimed at loses the bearing it had from its turn.
	SetBearing("Ready", acts);
	// The present alpha is carried over, so a new colour doesn't change how opaque the marks are.
	_selectObject->SetColor(color.WithAlpha(_selectObject->GetColor().a));
}
