// Where the player plays the turn of a character: its skills as cards, its action points as coins, and the end of its
// turn. The fight waits until an action is played or the turn is over, then opens the panel anew.
#include "campaign/artifacts.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "characters/interpreter.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "skills/skill_set.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/effect_icons.h"
#include "ui/hud/skill_button.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>

using UI = Global_UIEventSystem;
using 유물 = Global_CampaignData::유물;

// One action point.
class Graphic_ApToggle final : public engine::Component {
public:
	// Switches the child and not its own object, so a spent point keeps its place in the row.
	// RefreshAp hides the whole object for points beyond those shown.
	void SetActive(bool on) { _toggleObject->SetActive(on); }

private:
	engine::Child<engine::Object> _toggleObject{this, "Coin"};
};
static const engine::ComponentType<Graphic_ApToggle> coinType{"Graphic_ApToggle"};

// --- what a card or an item does, in full

class SubUI_SkillDescription final : public engine::Component {
public:
	void SetSkillData(Data_Skill *skill);
	void SetScrollData(ConsumableID id);
	void Hide();

private:
	void Show(const std::string &name, const std::string &description);
	void Appear();

	engine::Child<TextRich> _txtSkillName{this, "Name"}, _txtSkillDescription{this, "Text"};
	const Data_Skill *_currentSkill = nullptr; // only to be compared
};
static const engine::ComponentType<SubUI_SkillDescription> descriptionType{"SubUI_SkillDescription"};

// Puts the box back to its starting height and lets it move 10 units into place, keeping its x. A
// tween still running is stopped first, or two of them would move the same box.
void SubUI_SkillDescription::Appear()
{
	engine::Object &box = GetObject();
	const float x = box.AnchoredPosition().x;
	engine::Tweens::Stop(box);
	box.SetAnchoredPosition({x, -170});
	MoveAnchoredYTo(box, -160, 0.5f);
}

void SubUI_SkillDescription::Show(const std::string &name, const std::string &description)
{
	GetObject().SetActive(true);
	_txtSkillName->SetText(name);
	_txtSkillDescription->SetText(description);
	// Comes last, so that the layout is worked out from the new texts and on an active object.
	engine::Layout::Arrange(GetObject());
}

// What the text of the skill can't know: how far it reaches just now, and what using it again costs.
static std::string NotesOn(Data_Skill &skill)
{
	std::string notes;
	// The number becomes part of the text key, so a reach of 2 looks up UI_SKILL_REACH_2. Skills
	// with an aim in their row, and those reaching less than 1 or more than 3, get no such note.
	if(const int reach = skill.range(); !skill.row.aim && reach >= 1 && reach <= 3)
		notes += ' ' + KeyExtension::GetText("UI_SKILL_REACH_" + std::to_string(reach));
	// A skill that costs 1 by default and 3 just now gets the note with a 2. One that is dearer
	// for another reason, without an overload cost of its own, gets none.
	if(const int more = skill.CostNow() - skill.defaultCostAP(); more > 0 && skill.overloadCostAp() > 0)
		notes += '\n' + Format(KeyExtension::GetText("UI_SKILL_OVERLOADED"), more);
	return notes;
}

void SubUI_SkillDescription::SetSkillData(Data_Skill *skill)
{
	// The same skill again only renews its text and leaves the box where it is. The comparison has
	// to come before _currentSkill is overwritten.
	if(skill != _currentSkill)
		Appear();
	_currentSkill = skill;
	Show(EnumExtension::DataSheetName(skill->id()), DescriptionOf(skill->id()) + NotesOn(*skill));
}

void SubUI_SkillDescription::SetScrollData(ConsumableID id)
{
	Appear();
	// An item is no skill, so the next card moves the box in again, even if it is the one shown
	// before the item.
	_currentSkill = nullptr;
	Show(EnumExtension::DataSheetName(id), DescriptionOf(id).main);
}

void SubUI_SkillDescription::Hide()
{
	// Forgotten as well as hidden, so that the same skill moves in anew when it is shown next.
	_currentSkill = nullptr;
	GetObject().SetActive(false);
}

// --- the charges of an elementalist

class SubUI_ElementalCost final : public engine::Component {
public:
	void Init(Data_Character *actor);
	void OnEffectChanged(const Data_Character *character, EffectID id);

private:
	engine::Child<Graphic_EffectIcon> _iconFire{this, "Fire"}, _iconIce{this, "Ice"}, _iconElectric{this, "Electric"},
	    _iconForest{this, "Forest"};
	// The one place that pairs an element with its icon; Init and OnEffectChanged both go through
	// it, so a further element is added here.
	std::vector<std::pair<EffectID, Graphic_EffectIcon *>> Icons() const;
	Ref<Data_Character> _player;
};
static const engine::ComponentType<SubUI_ElementalCost> elementalType{"SubUI_ElementalCost"};

std::vector<std::pair<EffectID, Graphic_EffectIcon *>> SubUI_ElementalCost::Icons() const
{
	return {{EffectID::불원소, _iconFire},
	        {EffectID::얼음원소, _iconIce},
	        {EffectID::전기원소, _iconElectric},
	        {EffectID::숲원소, _iconForest}};
}

void SubUI_ElementalCost::Init(Data_Character *actor)
{
	const CharacterID id = actor->characterID();
	const bool isDruid = id == CharacterID::Jade_Druid;
	// The row is for the player's own character only, and only if it is one of these three; for
	// others the whole object is switched off. The forest icon is left to the druid.
	const bool hasElements =
	    actor->IsPlayer() && (isDruid || id == CharacterID::Jade_Sorcerer || id == CharacterID::Jade_ArchMage);
	GetObject().SetActive(hasElements);
	if(!hasElements)
		return;
	// Set only for somebody with elements. As long as it is empty, OnEffectChanged returns at
	// once.
	_player = actor;
	_iconForest->GetObject().SetActive(isDruid);
	for(const auto &[element, icon] : Icons()) {
		icon->SetEffect(actor, element);
		icon->SetValue(actor->GetEffectValue(element));
	}
}

void SubUI_ElementalCost::OnEffectChanged(const Data_Character *character, EffectID id)
{
	// Changes come for other characters in the fight too; only those of the one shown may touch
	// the icons. An effect that is none of the four elements matches no icon below and changes
	// nothing.
	if(!_player || character != _player.get())
		return;
	for(const auto &[element, icon] : Icons())
		if(element == id)
			icon->SetValue(_player->GetEffectValue(element));
}

// --- the panel

class UI_ActionArea final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void Dispose(std::function<void()> onEndDispose) override;

	// Only the forced skill may be used, if there is one; with forceAp the turn may not end before it has been used as
	// often as it can.
	void Construct_CombatAction(Data_Character *actor, std::optional<SkillID> forced, bool forceAp);
	// Builds the cards alone. It is also called by itself when the skills have changed, without
	// touching coins, portrait or description.
	void ConstructSkillUI(Data_Character *actor, std::optional<SkillID> forced);
	void RefreshAp(std::optional<SkillID> forced, bool forceAp);
	void ShowSkillDescription(Data_Skill *skill) { _skillDescription->SetSkillData(skill); }
	void HideSkillDescription() { _skillDescription->Hide(); }
	void ShowConsumableDescription(Consumable *consumable);
	void OnTargetSelectCanceled();
	void OnEffectChanged(Data_Character *character, Effect *effect, int)
	{
		_elementalCost->OnEffectChanged(character, effect->id());
	}
	Data_Character *CurrentActor() const { return _currentActor.get(); }

private:
	bool CanUse(std::optional<SkillID> id) const;
	void ShowInterface(bool on);
	static int RowsOf(int cards);
	void FitCards(int count);
	void FitCoins(int count);
	void OnClickSkill(Data_Skill *skill);
	void OnClickEye();
	void OnClickTurnEnd();

	engine::Child<engine::Object> _actionInterfaceParent{this, "Interface"}, _turnEndGlow{this, "Glow"},
	    _skillButtonsParent{this, "Cards"};
	engine::Prefab _prefabSkillButton, _prefabSmallSkillButton;
	engine::Child<SubUI_SkillDescription> _skillDescription{this, "Description"};
	engine::Child<engine::Button> _btnTurnEnd{this, "TurnEnd"}, _btnEye{this, "Eye"};
	engine::Child<engine::Label> _txtApRemain{this, "Number"}, _txtActor{this, "Safe/Interface/Actor/Name"};
	engine::Child<engine::Image> _imgActor{this, "Face"};
	std::vector<engine::Weak<Graphic_ApToggle>> _apToggles;
	engine::Child<SubUI_ToolTipableObject> _apToolTip{this, "Points"};
	engine::Child<SubUI_ElementalCost> _elementalCost{this, "Elements"};
	float _widestCard = 152;
	Ref<Data_Character> _currentActor;
	bool _isShowingUI = true;
};
static const engine::ComponentType<UI_ActionArea> screenType{"UI_ActionArea"};

void UI_ActionArea::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("prefabSkillButton", _prefabSkillButton);
	fields("prefabSmallSkillButton", _prefabSmallSkillButton);
	fields("apToggles", _apToggles);
	fields("widestCard", _widestCard);
}

void UI_ActionArea::OnCreate()
{
	UI_Base::OnCreate();
	_btnTurnEnd->onClick.Add(this, &UI_ActionArea::OnClickTurnEnd);
	_btnEye->onClick.Add(this, &UI_ActionArea::OnClickEye);
	_apToolTip->SetData("AP", true, false, false);
}

void UI_ActionArea::Dispose(std::function<void()> onEndDispose)
{
	_skillDescription->Hide(); // it would sink across the figures together with the cards
	UI_Base::Dispose(std::move(onEndDispose));
}

void UI_ActionArea::Construct_CombatAction(Data_Character *actor, std::optional<SkillID> forced, bool forceAp)
{
	// Comes first, since RefreshAp and CanUse read the actor from here and are not handed it.
	_currentActor = actor;
	_txtActor->SetText(EnumExtension::DataSheetName(actor->characterID()));
	_imgActor->SetPicture(Global_ResourceLoader::LoadCharacterIcon(actor->characterID(),
	                                                               actor->graphic ? actor->graphic->Appearance() : ""));
	RefreshAp(forced, forceAp);
	ConstructSkillUI(actor, forced);
	_elementalCost->Init(actor);
	_skillDescription->Hide();
}

// Brings number, coins, glow and the button that ends the turn in line with the points of the
// current actor. Needs Construct_CombatAction to have set that actor.
void UI_ActionArea::RefreshAp(std::optional<SkillID> forced, bool forceAp)
{
	// Points may exceed the maximum. With 2 left of 4, four coins are shown and two are lit; with
	// 5 left of 3, five are shown and all are lit.
	const int remain = _currentActor->현재행동력, shown = std::max(remain, _currentActor->최대행동력());
	_txtApRemain->SetText(std::to_string(remain));
	for(int i = 0; i < static_cast<int>(_apToggles.size()); ++i) {
		_apToggles[i]->GetObject().SetActive(i < shown);
		_apToggles[i]->SetActive(i < remain);
	}
	// There are no more coins than the template lists, so the width is shared among those alone.
	// The number beside them still tells the true count.
	FitCoins(std::min(shown, static_cast<int>(_apToggles.size())));
	_turnEndGlow->SetActive(remain == 0);
	// The turn can't be ended while the forced skill is still usable. Once it is not, or if no
	// skill is forced, CanUse is false and the button works.
	if(forceAp)
		_btnTurnEnd->SetInteractable(!CanUse(forced));
}

bool UI_ActionArea::CanUse(std::optional<SkillID> id) const
{
	// An empty id equals no skill, so the answer is then false. A skill that is there but can't be
	// used just now does not count either.
	return std::ranges::any_of(_currentActor->전투스킬셋->GetAvailableActiveSkills(),
	                           [id](const Ref<Data_Skill> &skill) { return skill->id() == id && skill->UsableNow(); });
}

// Many coins overlap, so that all of them can be seen.
void UI_ActionArea::FitCoins(int count)
{
	// Needs at least one coin in the template, as the first gives the measure for the others.
	const engine::Object &coin = _apToggles.front()->GetObject();
	const float beside = coin.Area().size.x * static_cast<float>(count - 1);
	const float room = coin.Parent()->Area().size.x - coin.Area().size.x;
	// Spacing is what is left of the room, spread over the gaps, and never more than -2. In a row
	// 200 wide with coins of 40, five coins would give 0 and get -2; nine give (160 - 320) / 8 =
	// -20 and fill the 200 exactly. The inner max avoids a division by zero for a single coin.
	coin.Parent()->Get<engine::Row>()->spacing =
	    std::min(-2.f, (room - beside) / static_cast<float>(std::max(count - 1, 1)));
}

// --- the cards

static std::optional<SkillID> OgreSkill(const Data_Character &actor)
{
	// The artifact's value is itself the number of the skill to mark, hence the cast. Without the
	// active artifact, or for somebody other than the player, there is none.
	if(!actor.IsPlayer() || !유물::Has활성화된유물(ArtifactID::오우거파워피스트))
		return {};
	return static_cast<SkillID>(유물::Get유물Value(ArtifactID::오우거파워피스트));
}

static std::optional<SkillID> BlindSkill(const Data_Character &actor)
{
	if(!actor.IsPlayer() || Global_CampaignData::월드::CurrentCombatSetKey() != "BATTLESET_6000")
		return {};
	// In this one battle the value of the effect is the number of a skill, and -1 stands for no
	// skill.
	const int number = actor.GetEffectValue(EffectID::Inv_암막);
	return number == -1 ? std::nullopt : std::optional(static_cast<SkillID>(number));
}

void UI_ActionArea::ConstructSkillUI(Data_Character *actor, std::optional<SkillID> forced)
{
	// Destroyed cards may still be among the children when FitCards runs below, which is why it
	// asks IsOver.
	for(const auto &card : _skillButtonsParent->Children())
		card->Destroy();
	// An actor without a skill set gets an empty list and so a panel without cards; FitCards copes
	// with a count of 0.
	const std::vector<Ref<Data_Skill>> skills =
	    actor->전투스킬셋 ? actor->전투스킬셋->GetAvailableActiveSkills() : std::vector<Ref<Data_Skill>>();
	const std::optional<SkillID> ogre = OgreSkill(*actor), blind = BlindSkill(*actor);
	const int count = static_cast<int>(skills.size());
	// Chosen by the same RowsOf that FitCards uses, so the kind of card and the number of rows
	// agree.
	const engine::Prefab &prefab = RowsOf(count) > 1 ? _prefabSmallSkillButton : _prefabSkillButton;
	for(const Ref<Data_Skill> &skill : skills) {
		auto &card = *prefab.Make(_skillButtonsParent).Get<SubUI_SkillButton>();
		card.SetSkill(skill.get(), [this, skill] { OnClickSkill(skill.get()); });
		// While a skill is forced, each other card is disabled, and so is the forced one itself if
		// it can't be used now. Without a forced skill neither branch is taken.
		if(forced && forced == skill->id() && skill->UsableNow())
			card.MarkAsForced();
		else if(forced)
			card.Disable();
		// An empty optional equals no id. These marks don't depend on the forced skill, so one
		// card can carry several.
		if(ogre == skill->id())
			card.MarkAsOgre();
		if(blind == skill->id())
			card.MarkAsBlind();
	}
	FitCards(count);
}

// Many cards are narrower, and then lower, so that all of them can be seen and hit, and no name breaks within a word.
int UI_ActionArea::RowsOf(int cards) { return cards > 11 ? 2 : 1; }
void UI_ActionArea::FitCards(int count)
{
	auto &grid = *_skillButtonsParent->Get<engine::Grid>();
	const int rows = RowsOf(count);
	// Divides rounding up: 11 cards make one row of 11, 12 make two rows of 6, and 13 need 7
	// columns. No cards still give one column, since the width is divided by it below.
	grid.columns = std::max((count + rows - 1) / rows, 1);
	const auto columns = static_cast<float>(grid.columns), height = static_cast<float>(rows);
	// One spacing is added because n cells have only n - 1 gaps; each cell then takes its share
	// and gives one gap back. With 1000 of room and a spacing of 10, 11 columns give 1010 / 11 -
	// 10, about 82 each.
	const engine::Vec2 room = _skillButtonsParent->Area().size + grid.spacing;
	// The widest size limits a few cards: 4 columns in that room would get 242.5 and stay at 152.
	// With two rows the limit is twice as wide.
	grid.cell = {std::min(_widestCard * height, room.x / columns - grid.spacing.x), room.y / height - grid.spacing.y};
	for(const auto &card : _skillButtonsParent->Children())
		if(!card->IsOver())
			card->Get<SubUI_SkillButton>()->SetWidth(grid.cell.x);
	engine::Layout::Arrange(*_skillButtonsParent);
}

// --- what the player does

void UI_ActionArea::ShowInterface(bool on)
{
	_isShowingUI = on;
	_actionInterfaceParent->SetActive(on);
	// Stopped in both cases, so that an earlier movement neither goes on while hidden nor fights
	// the new one.
	engine::Tweens::Stop(*_actionInterfaceParent);
	if(!on)
		return;
	_actionInterfaceParent->SetAnchoredPosition({0, -24});
	// In real time, so the speed of the fight doesn't change how fast the panel returns.
	MoveAnchoredYTo(*_actionInterfaceParent, 0, 0.15f)->InRealTime();
}

void UI_ActionArea::OnClickSkill(Data_Skill *skill)
{
	// The panel is only hidden while a target is chosen, so that OnTargetSelectCanceled can bring
	// the same cards back without building them anew.
	ShowInterface(false);
	_skillDescription->SetSkillData(skill);
	UI::Call_UIEvent(UIEventID::Combat_OpenTargetSelectUI_Skill, _currentActor.get(), skill);
}

void UI_ActionArea::ShowConsumableDescription(Consumable *consumable)
{
	ShowInterface(false);
	_skillDescription->SetScrollData(consumable->id());
}

void UI_ActionArea::OnTargetSelectCanceled()
{
	ShowInterface(true);
	_skillDescription->Hide();
}

// Turns the state around, whoever set it: after a card was clicked the interface is hidden, so the
// eye shows it again. The choice of a target is ended in either case.
void UI_ActionArea::OnClickEye()
{
	ShowInterface(!_isShowingUI);
	_skillDescription->Hide();
	UI::Call_UIEvent(UIEventID::Combat_CloseSelectTargetUI);
}

void UI_ActionArea::OnClickTurnEnd()
{
	// The action goes to the actor before the wait is cancelled, and closing comes last, so
	// nothing here uses the screen after its close function has run.
	_currentActor->HandleAction_Stay();
	Global_GraphicInterpreter::CancelWait();
	OnClickClose();
}

// --- who opens it

class Interface_ActionArea final : public Interface_Base<UI_ActionArea> {
public:
	void OnCreate() override;

private:
	void Open(Data_Character *actor);
	engine::Routine OpenLater(Ref<Data_Character> actor);
	void RefreshSkills();

	// What the tutorial asks for; it holds for every opening.
	bool _waitsForTutorial = false, _mustUseAp = false;
	std::optional<SkillID> _forcedSkill;
};
static const engine::ComponentType<Interface_ActionArea> controllerType{"Interface_ActionArea"};

// CallOn leads an event to the controller, DoOn to a method of the panel. What concerns opening,
// or needs the tutorial's wishes, has to pass through the controller, which keeps them from one
// panel to the next.
void Interface_ActionArea::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Combat_OpenActionUI, &Interface_ActionArea::Open);
	CallOn(UIEventID::Combat_RefreshSkillUI, &Interface_ActionArea::RefreshSkills);
	DoOn(UIEventID::Combat_OnTargetSelectCanceled, &UI_ActionArea::OnTargetSelectCanceled);
	CloseOn(UIEventID::Combat_CloseAllActionUI);
	DoOn(UIEventID::Combat_OpenDescriptionUI_Consumable, &UI_ActionArea::ShowConsumableDescription);
	// The panel doesn't keep the tutorial's wishes, so they are handed over anew with each change
	// of the points.
	DoOn(UIEventID::Combat_On행동력변동, [this](UI_ActionArea &panel) { panel.RefreshAp(_forcedSkill, _mustUseAp); });
	DoOn(UIEventID::Combat_ShowSkillDescription, &UI_ActionArea::ShowSkillDescription);
	DoOn(UIEventID::Combat_HideSkillDescription, &UI_ActionArea::HideSkillDescription);
	DoOn(UIEventID::Combat_On효과변동_전용UI, &UI_ActionArea::OnEffectChanged);
	CallOn(UIEventID::Tutorial_Combat액션UI딜레이, [this](bool waits) { _waitsForTutorial = waits; });
	// Only noted here. A panel that is already open follows at its next refresh of cards or
	// points.
	CallOn(UIEventID::Tutorial_Combat스킬사용강제하기, [this](SkillID skill) { _forcedSkill = skill; });
	CallOn(UIEventID::Tutorial_Combat스킬사용강제해제, [this] { _forcedSkill.reset(); });
	CallOn(UIEventID::Tutorial_Combat행동력전부소모강제하기, [this] { _mustUseAp = true; });
	CallOn(UIEventID::Tutorial_Combat행동력전부소모강제해제, [this] { _mustUseAp = false; });
}

void Interface_ActionArea::Open(Data_Character *actor)
{
	// Put off and not dropped: OpenLater calls this method again once the tutorial lets go.
	if(_waitsForTutorial) {
		StartRoutine(OpenLater(actor));
		return;
	}
	// The panel of the same actor stays as it is; that of another is closed below before the new
	// one is made.
	if(_refObject && _refObject->CurrentActor() == actor)
		return;
	Close();
	// Named with its class, because the Open of this class, which takes an actor, hides the
	// inherited one. The next line relies on it having filled _refObject.
	ScreenController::Open();
	_refObject->Construct_CombatAction(actor, _forcedSkill, _mustUseAp);
}

// Takes a Ref and not a plain pointer, since the actor has to be held across the wait, which may
// last many frames.
engine::Routine Interface_ActionArea::OpenLater(Ref<Data_Character> actor)
{
	co_await engine::Until([this] { return !_waitsForTutorial; });
	Open(actor.get());
}

void Interface_ActionArea::RefreshSkills()
{
	// Asks the fight for the character in focus and not the panel for its actor. Somebody the user
	// doesn't play gets no cards.
	Data_Character *actor = Master_Combat::Datas::FocusedCharacter();
	if(_refObject && actor && actor->row.playedByUser)
		_refObject->ConstructSkillUI(actor, _forcedSkill);
}
