// The hero has learned enough to take one of two ways. Each can be read before it is taken: the artifact that comes
// with it, and the skills that change.
#include "account/settings.h"
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/hero_classes.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/skill_id.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "skills/skill_set.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/show_hide_graphics.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/hyper_text.h"
#include "ui/hud/tooltip_source.h"
#include "ui/run/poster.h"

using namespace Global_CampaignData;
using EnumExtension::DataSheetName;
using UI = Global_UIEventSystem;

namespace {

// --- what a way brings

class SubUI_SkillUpgradePair final : public engine::Component {
public:
	void SetUpgrade(SkillID prevID, SkillID nextID)
	{
		Show(*_prev, prevID);
		Show(*_next, nextID);
	}

private:
	// Both halves of a pair are filled the same way. Each needs children called "Icon" and "Name"
	// with an image and a label on them, since the lookups are used unchecked.
	static void Show(ThingTooltip &skill, SkillID id)
	{
		skill.SetThing(Key::GetKey(id));
		skill.GetObject().Find("Icon")->Get<engine::Image>()->SetPicture(Global_ResourceLoader::LoadIcon(id));
		skill.GetObject().Find("Name")->Get<engine::Label>()->SetText(DataSheetName(id));
	}
	engine::Child<ThingTooltip> _prev{this, "Before"}, _next{this, "After"};
};
const engine::ComponentType<SubUI_SkillUpgradePair> pairType{"SubUI_SkillUpgradePair"};

// Besides the three children below, its own object must carry a ThingTooltip.
class SubUI_ArtifactUpgrade final : public engine::Component {
public:
	void SetArtifactData(ArtifactID artifactID)
	{
		GetObject().Get<ThingTooltip>()->SetThing(Key::GetKey(artifactID)); // which also tells what it teaches
		_imgArtifact->SetPicture(Global_ResourceLoader::LoadIcon(artifactID));
		_txtName->SetText(DataSheetName(artifactID));
		_txtDescription->SetText(DescriptionOf(artifactID));
	}

private:
	engine::Child<engine::Image> _imgArtifact{this, "Icon"};
	engine::Child<engine::Label> _txtName{this, "Name"};
	engine::Child<HyperText> _txtDescription{this, "Text"};
};
const engine::ComponentType<SubUI_ArtifactUpgrade> artifactType{"SubUI_ArtifactUpgrade"};

class SubUI_UpgradeInfo final : public engine::Component {
public:
	void SetUpgrade(CharacterID upgradeID);

private:
	engine::Child<SubUI_ArtifactUpgrade> _upgradeArtifact{this, "Artifact"};
	engine::Children<SubUI_SkillUpgradePair> _upgradeSkillPairs{this, "Pair"};
};
const engine::ComponentType<SubUI_UpgradeInfo> infoType{"SubUI_UpgradeInfo"};

// A better fire arrow is still one, and isn't told.
std::vector<std::pair<SkillID, SkillID>> ReplacedSkills(CharacterID playerClass)
{
	// A copy, so that the erase below changes what is shown and not the class's own list. The
	// class must be known to HeroClass, because the result of Find isn't checked.
	std::vector<std::pair<SkillID, SkillID>> pairs = HeroClass::Find(playerClass)->upgrades;
	// Removes just this exact pair, and does nothing for a class that doesn't have it.
	std::erase(pairs, std::pair(SkillID::Mage_파이어애로우, SkillID::Sorcerer_파이어애로우));
	return pairs;
}

void SubUI_UpgradeInfo::SetUpgrade(CharacterID upgradeID)
{
	// Not every class needs an artifact. Without one the artifact part is left as it was.
	if(const std::optional<ArtifactID> artifact = 유물::직업유물(upgradeID))
		_upgradeArtifact->SetArtifactData(*artifact);
	const auto pairs = ReplacedSkills(upgradeID);
	// The loop runs over the places on the screen, not over the skills. With four places and two
	// pairs, places 0 and 1 are filled and 2 and 3 are hidden; pairs beyond the last place aren't
	// shown.
	for(std::size_t i = 0; i < _upgradeSkillPairs.size(); ++i) {
		_upgradeSkillPairs[i]->GetObject().SetActive(i < pairs.size());
		if(i < pairs.size())
			_upgradeSkillPairs[i]->SetUpgrade(pairs[i].first, pairs[i].second);
	}
}

// --- one of the two

class ClassSide final : public engine::Component {
public:
	void Init(CharacterID itsClass);
	void Appear();
	// Slides only sideways: the current height is passed back in, so the hero keeps it.
	void Move(float x) { MoveAnchoredTo(*_hero, {x, _hero->AnchoredPosition().y}, 0.3f); }
	void ShowPanel(bool isOpen);

	// Set by Init and read by OnClick_Upgrade as the class to become.
	CharacterID playerClass{};
	engine::Child<engine::Button> btnLook{this, "Look"}, btnGoto{this, "Goto"}, btnUpgrade{this, "Become"};

private:
	engine::Child<engine::Object> _hero{this, "Hero"}, _portraitPos{this, "Portrait"}, _shadowPos{this, "Shadow"};
	engine::Child<engine::Label> _name{this, "ClassName"}, _gotoName{this, "Goto/Label"};
	engine::Child<engine::Image> _gotoBadge{this, "Goto/Badge"};
	// This and _info are two components on the same "Panel" object: one shows and hides it, the
	// other fills it.
	engine::Child<Graphic_PopUp> _popUp{this, "Panel"};
	engine::Child<SubUI_UpgradeInfo> _info{this, "Panel"};
	engine::Weak<Graphic_Portrait> _portrait, _shadow;
};
const engine::ComponentType<ClassSide> sideType{"ClassSide"};

void ClassSide::Init(CharacterID itsClass)
{
	playerClass = itsClass;
	_name->SetText(DataSheetName(itsClass));
	_gotoName->SetText(DataSheetName(itsClass));
	_gotoBadge->SetPicture(Global_ResourceLoader::LoadIcon_Badge(itsClass));
	_info->SetUpgrade(itsClass);
	_shadow = LoadPoster(itsClass, *_shadowPos);
	_portrait = LoadPoster(itsClass, *_portraitPos);
	// Posters start out fully transparent for Appear to fade in. Either one may be missing, here
	// and later.
	for(const auto &poster : {_shadow, _portrait})
		if(poster)
			poster->SetColor({1, 1, 1, 0});
	// Neither button nor panel shows until a side has been looked at. From then on ShowPanel
	// decides which of them is visible.
	btnGoto->GetObject().SetActive(false);
	_popUp->GetObject().SetActive(false);
}

void ClassSide::Appear()
{
	// The setting concerns only the portrait. With it off, the shadow still fades in, as
	// half-transparent black.
	if(_portrait && Global_UserData::설정::displayStandingIllust)
		_portrait->DOColor({1, 1, 1, 1}, 0.25f);
	if(_shadow)
		_shadow->DOColor({0, 0, 0, 0.5f}, 0.25f);
}

void ClassSide::ShowPanel(bool isOpen)
{
	// The Goto button is the opposite of the panel: it shows on the side that isn't open, and
	// leads there.
	btnGoto->GetObject().SetActive(!isOpen);
	engine::Object &panel = _popUp->GetObject();
	if(isOpen) {
		// Hiding ends with a callback that switches the panel off. Finishing it now puts that
		// before SetActive below; otherwise it could switch off a panel that has just been
		// reopened.
		engine::Tweens::Complete(*_popUp); // it may still be on its way out
		panel.SetActive(true);
		_popUp->Show(nullptr);
	} else if(panel.IsActiveSelf()) {
		// Reached only if the panel is on, so a side that was never opened has nothing to hide.
		// The panel is held weakly, since the screen may close before the hiding is over.
		_popUp->Hide([object = engine::Weak<engine::Object>(&panel)] {
			if(object)
				object->SetActive(false);
		});
	}
}

// --- the screen

class UI_ClassUpgrade final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("colors", _colors);
	}
	void OnStart() override;

private:
	void OnClick_Goto(int side);
	void OnClick_Upgrade(int side);
	engine::Routine AppearLater();
	const engine::Color &ColorOf(CharacterID way) const;

	// Sorted like HeroClass::All(), leaving out classes without a predecessor, because ColorOf
	// counts its way to the index.
	std::vector<engine::Color> _colors; // of all classes that grow out of another
	engine::Child<engine::Object> _bgParent{this, "Ground"}, _question{this, "Question"};
	engine::Children<engine::Tint> _imgBgColors{this, "Color"};
	engine::Children<ClassSide> _sides{this, "Side"};
};
const engine::ComponentType<UI_ClassUpgrade> screenType{"UI_ClassUpgrade"};

void UI_ClassUpgrade::OnStart()
{
	UI_Base::OnStart();
	const std::vector<CharacterID> ways = HeroClass::After(캐릭터::PlayerCharacter()->characterID());
	// Returns before any side is set up or any button has an action. The close goes through the
	// same event as a normal exit.
	if(ways.size() < _sides.size()) // nowhere to go, so nothing to stay for
		return UI::Call_UIEvent(UIEventID::World_Close전직UI);
	// Two sides are filled. If a class had more ways than that, only the first two would be
	// offered.
	for(int side = 0; side < 2; ++side) {
		_imgBgColors.at(side)->SetColor(ColorOf(ways[side]));
		_sides.at(side)->Init(ways[side]);
		// Look and Goto do the same thing. They differ in when they are visible: Look before the
		// first choice of a side, Goto afterwards on the side that is closed.
		_sides[side]->btnLook->onClick.Set([this, side] { OnClick_Goto(side); });
		_sides[side]->btnGoto->onClick.Set([this, side] { OnClick_Goto(side); });
		_sides[side]->btnUpgrade->onClick.Set([this, side] { OnClick_Upgrade(side); });
	}
	StartRoutine(AppearLater());
}

const engine::Color &UI_ClassUpgrade::ColorOf(CharacterID way) const
{
	const auto isLater = [](const HeroClass &each) { return each.before.has_value(); };
	const auto all = HeroClass::All();
	// Counts the classes with a predecessor that come before this one. In a table of A (none), B
	// (from A) and C (from A), B gets colour 0 and C gets colour 1. A class missing from the table
	// would give the count of all of them, which may lie past the end of the colours.
	return _colors.at(std::count_if(all.begin(), std::ranges::find(all, way, &HeroClass::id), isLater));
}

engine::Routine UI_ClassUpgrade::AppearLater()
{
	co_await engine::Seconds(0.2f);
	for(const auto &side : _sides)
		side->Appear();
}

// The other way stays in sight at the edge, one tap away.
void UI_ClassUpgrade::OnClick_Goto(int side)
{
	Sound_Global::Instance->Play(Sound_Global::UI_책열기);
	_question->SetActive(false);
	// The sign mirrors the movement. With an area 1280 wide, half is 640: going to side 0 moves
	// the ground to 540, its hero to -370 and the other hero to 940. For side 1 the same numbers
	// have the opposite sign.
	const float half = GetObject().Area().size.x / 2, way = side == 0 ? 1.f : -1.f;
	MoveAnchoredTo(*_bgParent, {way * (half - 100), 0}, 0.3f);
	_sides[side]->Move(-way * 370);
	_sides[1 - side]->Move(way * (half + 300));
	for(int i = 0; i < 2; ++i) {
		// Both Look buttons go, also the one on the other side, where ShowPanel puts Goto in its
		// place.
		_sides[i]->btnLook->GetObject().SetActive(false);
		_sides[i]->ShowPanel(i == side);
	}
}

void UI_ClassUpgrade::OnClick_Upgrade(int side)
{
	// Goto is switched off on both sides too, so the view can't move to the other class while the
	// change is under way.
	for(const auto &each : _sides) {
		each->btnUpgrade->SetInteractable(false); // it is done but once
		each->btnGoto->SetInteractable(false);
	}
	Sound_World::Instance->Play(Sound_World::전직완료);
	engine::Guarded([&] { 캐릭터::UpgradePlayerClass(_sides[side]->playerClass); });
	UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 1.f);
	// The function captures nothing, so it doesn't depend on this screen, which its first event
	// closes. The dice are opened only after that.
	Global_AsyncDelegate::InvokeDelay(
	    [] {
		    UI::Call_UIEvent(UIEventID::World_Close전직UI);
		    UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
		    UI::Call_UIEvent(UIEventID::Share_캐릭터초상화갱신);
		    UI::Call_UIEvent(UIEventID::World_RecommendSkill);
	    },
	    1);
}

class Interface_ClassUpgrade final : public Interface_Base<UI_ClassUpgrade> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::World_Open전직UI);
		CloseOn(UIEventID::World_Close전직UI);
	}
	// Music goes down on opening and comes back on closing, so the two must stay paired. This also
	// covers OnStart turning back at once, as that closes by the same event.
	void OnRefObjectOpenedOrPrewarmed() override { SoundPlayer::Instance->ManualFadeOutBGM(); }
	void OnRefObjectClosed() override { SoundPlayer::Instance->ManualFadeInBGM(); }
};
const engine::ComponentType<Interface_ClassUpgrade> controllerType{"Interface_ClassUpgrade"};

}
