// The wardrobe: what each class of the heroes and each family of companions wears.
#include "account/inventory.h"
#include "account/profile.h"
#include "account/settings.h"
#include "account/shop.h"
#include "campaign/companion_lines.h"
#include "core/ids/character_id.h"
#include "core/ids/profile_menu.h"
#include "core/local_save.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/drawing/pictures.h"
#include "engine/ui/toggle.h"
#include "online/backend_helper.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/row_pool.h"
#include "ui/hud/screen_figure.h"
#include "ui/lobby/tab_bar.h"
#include "ui/run/poster.h"

#include <algorithm>

using Global_UserData::인벤토리;
using Global_UserData::프로필;
using KeyExtension::GetText;
using LocalSave = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

// Shows one hero class or companion family with its skins, and changes what it wears.
// OnClick_ClassView sets _currentCharacterID, from which the tabs, the cards, the portrait and the
// main-character button are then filled. Pressing a card starts Wear, which first saves online and
// sets the skin only on success. Wear then raises the portrait event, and the controller passes it
// to RefreshPortrait, which also refreshes the cards. IDs below 2000 are heroes: the last digit is
// the class, the part before it the hero.
bool IsHero(CharacterID id) { return static_cast<int>(id) < 2000; }

// The seven classes of a hero, and the families of the companions, each in a ring.
CharacterID Neighbour(CharacterID id, int steps)
{
	const int number = static_cast<int>(id), count = 7;
	// Only the last digit turns. From 10, one step back gives 10 + (0 - 1 + 7) % 7 = 16, and from
	// 16 one step on gives 10 again. Adding count first matters because % keeps the sign in C++,
	// so -1 % 7 would be -1.
	if(IsHero(id))
		return static_cast<CharacterID>(number / 10 * 10 + (number % 10 + steps + count) % count);
	const auto companions = Data_Skin::CompanionFamilies();
	const auto found = std::ranges::find(companions, id);
	// A companion that heads no family has no neighbours and stays where it is.
	if(found == companions.end())
		return id;
	// Wraps at seven, not at the size of the list, so the list must hold seven families. From
	// index 0 one step back leads to index 6.
	return companions[static_cast<std::size_t>(found - companions.begin() + steps + count) % count];
}

// The hero of that class, or the members of that family.
std::vector<CharacterID> WearersOf(CharacterID id)
{
	// An ID without a companion line is its own only wearer. For a line the order of its stages is
	// kept: the cards show them in that order, and RefreshPortrait takes the last.
	const CompanionLine *line = CompanionLine::Of(id);
	return line ? line->stages : std::vector{id};
}

class SubUI_SkinCard final : public engine::Component {
public:
	// _refSkin has to be set before Refresh, which reads it. The handler holds its own reference
	// to the skin.
	void SetData(const Ref<Data_Skin> &skin, std::function<void(Ref<Data_Skin>)> onSelected)
	{
		// A skin with number 99 counts as owned without a look into the inventory.
		const bool isOwned = skin->uniqueNum == 99 || 인벤토리::HasItem(skin->Key());
		_refSkin = skin;
		_txtName->SetText(GetText(skin->Key() + "_NAME"));
		_notHavingObj->SetActive(!isOwned);
		_btn->GetObject().SetActive(isOwned);
		_btn->onClick.Set([skin, onSelected] { onSelected(skin); });
		Refresh();
	}
	void SetSelect(bool isWorn)
	{
		_txtBtn->SetText(GetText(isWorn ? "UI_SKIN_WEARING" : "UI_SKIN_EXCHANGE"));
		_btn->GetObject().Get<engine::Image>()->SetPicture(isWorn ? "Panel/Button/Green" : "Panel/Slot");
	}
	// Reads afresh who wears what, so it can be called after a change of skin or option without
	// SetData.
	void Refresh()
	{
		const CharacterID whose = _refSkin->characterID;
		SetSelect(프로필::GetCurrentSkin(whose)->id == _refSkin->id);
		const std::vector<CharacterID> wearers = WearersOf(whose);
		// A hero's card shows no looks while the standing picture is switched off in the settings.
		// Otherwise a family of three stages fills three looks and the rest are hidden; stages
		// beyond the number of looks are left out.
		const std::size_t count = IsHero(whose) && !Global_UserData::설정::displayStandingIllust ? 0 : wearers.size();
		for(std::size_t i = 0; i < _looks.size(); ++i) {
			_looks[i]->GetObject().SetActive(i < count);
			if(i < count)
				_looks[i]->SetPicture(LookOf(wearers[i]));
		}
	}

private:
	std::string LookOf(CharacterID wearer) const
	{
		const std::string look =
		    (IsHero(wearer) ? "Poster/" : "Character/") + Global_ResourceLoader::SkinName(wearer, _refSkin->uniqueNum);
		// Asks by the skin's character, not by the wearer, because the option is saved under the
		// character chosen on the page.
		const bool hasOption = LocalSave::SkinOption::GetSkinOption(_refSkin->characterID);
		// Not every look has a picture for the option; without one the plain look stays.
		return hasOption && engine::HasPicture(look + "/Option") ? look + "/Option" : look;
	}

	engine::Child<engine::Label> _txtName{this, "Name"}, _txtBtn{this, "Wear/Label"};
	engine::Child<engine::Object> _notHavingObj{this, "Missing"};
	engine::Children<engine::Image> _looks{this, "Look"}; // one for each who wears it
	engine::Child<engine::Button> _btn{this, "Wear"};
	Ref<Data_Skin> _refSkin;
};
const engine::ComponentType<SubUI_SkinCard> cardType{"SubUI_SkinCard"};

// Goes on when the page has been left.
engine::Routine Wear(Ref<Data_Skin> skin)
{
	// The callback holds a reference as well, so the object lives until the answer is there. The
	// skin is passed by value for the same reason: the card that started this may be gone.
	const Ref<WaitForNetworkEvent> saved = new WaitForNetworkEvent;
	Global_NetworkHelper::UpdateSkin(skin->Key(),
	                                 [saved](bool isSuccess, int errorCode) { saved->Callback(isSuccess, errorCode); });
	co_await saved;
	// After a failure the old skin stays on and no event is sent.
	if(saved->ShowFailure())
		co_return;
	// Must come before the event, as the cards that answer it ask for the current skin.
	프로필::SetSkin(skin);
	UI::Call_UIEvent(UIEventID::Share_캐릭터초상화갱신);
}

class UI_Profile_Skin final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabCard", _skinCardList.prefab);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		// The neighbour is worked out at the time of the press, from whatever character is shown
		// then.
		_btnClassLeft->onClick.Set([this] { OnClick_ClassView(Neighbour(_currentCharacterID, -1)); });
		_btnClassRight->onClick.Set([this] { OnClick_ClassView(Neighbour(_currentCharacterID, 1)); });
		_btnSetMainCharacter->onClick.Set(this, &UI_Profile_Skin::OnClick_SetMainCharacter);
		_toggleSkinOption->onChange.Set([this](bool isOn) {
			LocalSave::SkinOption::UpdateSkinOption(_currentCharacterID, isOn);
			RefreshPortrait();
		});
		// In the order of the Hero buttons. at throws if there are fewer buttons than entries
		// here.
		constexpr CharacterID first[] = {CharacterID::Scarlett_Warrior, CharacterID::Jade_Mage,
		                                 CharacterID::Halfrin_SlowHand};
		for(std::size_t i = 0; i < std::size(first); ++i)
			_heroTabs.at(i)->onClick.Set([this, id = first[i]] { OnClick_ClassView(id); });
		OnClick_ClassView(LocalSave::GetRecentShowedSkinCharacter());
	}
	void RefreshPortrait()
	{
		// Both places are emptied, since going from a hero to a companion or back would leave the
		// earlier figure in the other one.
		for(engine::Object *place : {_parentPortrait.Get(), _stand.Get()})
			for(const auto &earlier : place->Children())
				earlier->Destroy();
		if(IsHero(_currentCharacterID))
			LoadPoster(_currentCharacterID, *_parentPortrait);
		else
			StandOnScreen(*_stand, WearersOf(_currentCharacterID).back(), 110);
		_toggleSkinOption->GetObject().SetActive(_currentCharacterID == CharacterID::Maid);
		// The cards are refreshed here too, because the event after Wear and the option switch
		// both end in this method.
		for(SubUI_SkinCard *card : _cards)
			card->Refresh();
	}

private:
	void OnClick_ClassView(CharacterID next)
	{
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		// Everything below reads this. It must also precede SetOn: should that raise onChange, the
		// value is saved under the new character and not under the one just left.
		_currentCharacterID = next;
		LocalSave::SetRecentShowedSkinCharacter(next);
		// The ID divided by ten is the tab of a hero: 12 gives tab 1. Companions share tab 2.
		for(int i = 0; i < static_cast<int>(_heroTabs.size()); ++i)
			ShowChosen(*_heroTabs[i], i == (IsHero(next) ? static_cast<int>(next) / 10 : 2));
		const std::string name = EnumExtension::DataSheetName(next);
		// A companion is shown by the first word of its name. Without a space, find gives npos and
		// substr returns the whole name.
		_txtClassName->SetText(IsHero(next) ? name : name.substr(0, name.find(' ')));
		_toggleSkinOption->SetOn(LocalSave::SkinOption::GetSkinOption(next));
		_btnSetMainCharacter->GetObject().SetActive(IsHero(next));
		Refresh대표로설정버튼();
		// Comes before RefreshPortrait, which goes through the cards made here.
		RefreshCards();
		RefreshPortrait();
	}
	void RefreshCards()
	{
		// The default skin is always the first card; those from the shop's catalogue follow if
		// they belong to this character.
		std::vector<Ref<Data_Skin>> skins = {Data_Skin::GetDefaultSkin(_currentCharacterID)};
		for(const auto &item : Global_UserData::캐시샵::catalogedSkinList())
			if(const Ref<Data_Skin> skin = new Data_Skin(item->id); skin->characterID == _currentCharacterID)
				skins.push_back(skin);
		_cards.clear();
		_skinCardList.Fill(_posCard, skins, [this](SubUI_SkinCard &card, const Ref<Data_Skin> &skin) {
			card.SetData(skin, [](Ref<Data_Skin> chosen) {
				Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
				Global_AsyncDelegate::StartRoutineDelegate(Wear(chosen));
			});
			_cards.push_back(&card);
		});
	}
	bool IsJade() const { return static_cast<int>(_currentCharacterID) / 10 == 1; }
	// Each of the two heroes has a main class of its own, so the comparison is with the one of the
	// hero on show. For companions the button is hidden.
	void Refresh대표로설정버튼()
	{
		const bool isMain = _currentCharacterID ==
		                    (IsJade() ? LocalSave::GetMainCharacter_Jade() : LocalSave::GetMainCharacter_Scarlett());
		_txtSetMainCharacter->SetText(GetText(isMain ? "UI_SKIN_NOWMAIN" : "UI_SKIN_SETMAIN"));
		_btnSetMainCharacter->GetObject().Get<engine::Image>()->SetPicture(isMain ? "Panel/Button/Green"
		                                                                          : "Panel/Slot");
	}
	void OnClick_SetMainCharacter()
	{
		if(IsJade())
			LocalSave::SetMainCharacter_Jade(_currentCharacterID);
		else
			LocalSave::SetMainCharacter_Scarlett(_currentCharacterID);
		Refresh대표로설정버튼();
	}

	engine::Children<engine::Button> _heroTabs{this, "Hero"}; // Scarlett, Jade, companions
	engine::Child<engine::Button> _btnClassLeft{this, "Previous"}, _btnClassRight{this, "Next"},
	    _btnSetMainCharacter{this, "Main"};
	engine::Child<engine::Label> _txtClassName{this, "Class"}, _txtSetMainCharacter{this, "Main/Label"};
	engine::Child<engine::Object> _parentPortrait{this, "Portrait"}, _stand{this, "Stand"}, _posCard{this, "Cards"};
	engine::Child<engine::Toggle> _toggleSkinOption{this, "Option"};
	RowPool<SubUI_SkinCard> _skinCardList;
	std::vector<SubUI_SkinCard *> _cards; // those that show
	CharacterID _currentCharacterID{};
};
const engine::ComponentType<UI_Profile_Skin> screenType{"UI_Profile_Skin"};

class Interface_Profile_Skin final : public Interface_Base<UI_Profile_Skin> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open프로필메뉴UI,
		       [this](ProfileMenu menu) { menu == ProfileMenu::스킨 ? Open() : Close(); });
		// Wear raises this event once the new skin is set.
		DoOn(UIEventID::Share_캐릭터초상화갱신, &UI_Profile_Skin::RefreshPortrait);
		CloseOn(UIEventID::Title_Close프로필메뉴UI);
	}
};
const engine::ComponentType<Interface_Profile_Skin> controllerType{"Interface_Profile_Skin"};

}
