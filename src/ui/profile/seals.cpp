// Which artifacts can turn up in the tower, and which of them the player has sealed.
#include "account/campaigns.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/profile_menu.h"
#include "core/ids/rarity.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/pointer.h"
#include "online/network_event.h"
#include "run/condition.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/framework/row_pool.h"
#include "ui/hud/descriptions.h"
#include "ui/lobby/tab_bar.h"

#include <algorithm>
#include <map>

using Seals = Global_UserData::캠페인::유물관리;
using KeyExtension::GetText;

namespace {

// Shows the artifacts of one rarity at a time and lets the player seal or unseal the chosen one.
// Init takes a copy of the locked artifacts, sets the conditions of the two buttons and hides
// empty tabs. A tab rebuilds the icons and then chooses an artifact; OnClickArtifact is the one
// place where the icons, the details and the buttons are brought up to date. Sealing and unsealing
// change the ban, start the upload and go through OnClickArtifact again.
constexpr engine::Color unlockedColor{1, 1, 1, 1}, DISABLE_COLOR{0.45f, 0.45f, 0.5f, 0.8f}, globalBanColor{1, 0, 0, 1};

bool IsSealed(ArtifactID id) { return Seals::IsBanned(id) || Seals::IsGlobalBanned(id); }
// A global ban wins over the player's own: an artifact under both gets the red chain.
engine::Color ChainColor(ArtifactID id) { return Seals::IsGlobalBanned(id) ? globalBanColor : unlockedColor; }

// Nothing else can be tapped meanwhile, so no older list comes after this one.
engine::Routine Keep()
{
	// The upload reports to this object, and the routine sleeps until it has. Callers redraw
	// without regard to the outcome.
	const Ref<WaitForNetworkEvent> kept = new WaitForNetworkEvent;
	Seals::UploadUserData(kept);
	co_await kept;
	kept->ShowFailure();
}

class SubUI_SealIcon final : public engine::Component, public engine::PointerListener {
public:
	// Sets what stays the same while the icon is on its shelf. The chain and the mark of choice
	// change with every tap, so they are left to Refresh, which needs the _id stored here.
	void Init(ArtifactID id, bool isUnlocked, std::function<void(ArtifactID)> onPress)
	{
		_id = id;
		_onPress = std::move(onPress);
		_imgIcon->SetPicture(Global_ResourceLoader::LoadIcon(id));
		_imgIcon->SetColor(isUnlocked ? unlockedColor : DISABLE_COLOR);
	}
	void Refresh(ArtifactID chosen)
	{
		_chain->GetObject().SetActive(IsSealed(_id));
		_chain->SetColor(ChainColor(_id));
		_chosen->SetActive(_id == chosen);
	}
	void OnPress(const engine::PointerEvent &) override { _onPress(_id); }

private:
	engine::Child<engine::Image> _imgIcon{this, "Icon"}, _chain{this, "Chain"};
	engine::Child<engine::Object> _chosen{this, "Chosen"};
	ArtifactID _id{};
	std::function<void(ArtifactID)> _onPress;
};
const engine::ComponentType<SubUI_SealIcon> iconType{"SubUI_SealIcon"};

class UI_Profile_UnlockManage final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabIcon", _icons.prefab);
	}
	// Runs after each opening by the controller. _locked comes first, since IsUnlocked, and
	// through it the conditions and the icons, reads that copy.
	void Init()
	{
		_locked = Global_UserData::캠페인::해금::CurrentUnlockData().lockedArtifacts();
		_btnSeal->SetData([this] { OnClick_Seal(); }, "UI_UNLOCKMANAGE_SEAL");
		_btnSeal->SetCondition(new Data_Condition({[this] { return std::string(RefusalToSeal()); }}));
		_btnUnseal->SetData([this] { OnClick_Unseal(); }, "UI_UNLOCKMANAGE_UNSEAL");
		// Differs from a plain "is sealed" test: an artifact under a global ban can't be released,
		// even if the player has sealed it too.
		_btnUnseal->SetCondition(new Data_Condition({[this] {
			return std::string(_target && IsUnlocked(*_target) && Seals::IsBanned(*_target) &&
			                           !Seals::IsGlobalBanned(*_target)
			                       ? ""
			                       : "NOTICE_CANNOTACTION");
		}}));
		// The position of a tab is its Rarity value, here as well as in the handler below.
		for(int i = 0; i < static_cast<int>(_tabs->tabs.size()); ++i)
			_tabs->tabs[i]->GetObject().SetActive(!ArtifactsOf(static_cast<Rarity>(i)).empty());
		_tabs->Init([this](int index) { OnClickTab(static_cast<Rarity>(index)); }, 0, std::nullopt);
	}

private:
	bool IsUnlocked(ArtifactID id) const { return !std::ranges::count(_locked, id); }
	// Takes what is switched on and can come as a random reward. A beta artifact counts as Beta
	// whatever its row says: one with a rare row stands on the Beta shelf and not among the rare
	// ones. Each listed ID must have a row. Sorting keeps the order of the icons independent of
	// the loader's.
	static std::vector<ArtifactID> ArtifactsOf(Rarity rarity)
	{
		std::vector<ArtifactID> found;
		for(const ArtifactID id : Global_DataSheetLoader::Instance().GetAllArtifactIDs()) {
			const auto *row = Global_DataSheetLoader::Instance().GetTableData(id);
			if(row->isonoff && row->randomreward &&
			   (EnumExtension::IsBetaArtifact(id) ? Rarity::Beta : row->rarity) == rarity)
				found.push_back(id);
		}
		std::ranges::sort(found);
		return found;
	}
	void OnClickTab(Rarity rarity)
	{
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		// Must be set before OnClickArtifact and ShowButtons, which both read it.
		_currentSelectedTab = rarity;
		_txtBetaInfo->SetActive(rarity == Rarity::Beta);
		const std::vector<ArtifactID> artifacts = ArtifactsOf(rarity);
		// The old pointers belong to the shelf that is being replaced; Fill hands out the icons
		// for the new one.
		_shown.clear();
		_icons.Fill(_grid, artifacts, [this](SubUI_SealIcon &icon, ArtifactID id) {
			icon.Init(id, IsUnlocked(id), [this](ArtifactID pressed) { OnClickArtifact(pressed); });
			_shown.push_back(&icon);
		});
		_details->SetActive(!artifacts.empty());
		// try_emplace adds the first artifact only if this shelf has no entry yet. On a first
		// visit the front one is chosen; if the third was tapped before leaving, the third comes
		// back. An empty shelf has no target, and then RefusalToSeal refuses the seal button.
		if(artifacts.empty())
			_target.reset();
		else
			return OnClickArtifact(_recent.try_emplace(rarity, artifacts.front()).first->second);
		ShowButtons(false);
	}
	void OnClickArtifact(ArtifactID id)
	{
		// Also remembers the choice for the current shelf, so id must belong to that shelf.
		_target = _recent[_currentSelectedTab] = id;
		for(SubUI_SealIcon *icon : _shown)
			icon->Refresh(id);
		// A locked artifact never counts as sealed here, so its details show neither chain nor ban
		// notice, just as its name and description stay hidden.
		const bool isUnlocked = IsUnlocked(id), isSealed = isUnlocked && IsSealed(id);
		_imgArtifact->SetPicture(Global_ResourceLoader::LoadIcon(id));
		_imgArtifact->SetColor(isUnlocked ? unlockedColor : DISABLE_COLOR);
		_txtArtifactName->SetText(isUnlocked ? EnumExtension::DataSheetName(id) : "???");
		_txtArtifactDesc->SetText(isUnlocked ? DescriptionOf(id) : GetText("UI_UNLOCKMANAGE_NOINFO"));
		_txtArtifactFlavor->SetText(isUnlocked ? Global_DataSheetLoader::Instance().GetFlavorByID(id) : "");
		_sealImage->GetObject().SetActive(isSealed);
		_sealImage->SetColor(ChainColor(id));
		_globalBanNoticeObj->SetActive(isSealed && Seals::IsGlobalBanned(id));
		ShowButtons(isSealed);
	}
	// Shows one of the two buttons and hides the other. Both colours are refreshed because the
	// conditions depend on the target and the bans, which have just changed.
	void ShowButtons(bool isSealed)
	{
		_btnSeal->GetObject().SetActive(!isSealed);
		_btnUnseal->GetObject().SetActive(isSealed);
		_btnSeal->RefreshColor();
		_btnUnseal->RefreshColor();
		// A negative limit means that there is none: -1 is written as "∞", 3 as "3".
		const int most = Seals::BanMaxCount(_currentSelectedTab);
		_txtCurrentState->SetText(Format(
		    GetText("UI_UNLOCKMANAGE_STATE"), Seals::availableBanCardCount(), RarityToString(_currentSelectedTab),
		    Seals::CurrentBanCount(_currentSelectedTab), most < 0 ? "∞" : std::to_string(most)));
	}
	static std::string RarityToString(Rarity rarity)
	{
		static constexpr const char *keys[] = {"UI_COLLECTION_COMMON", "UI_COLLECTION_UNCOMMON", "UI_COLLECTION_RARE",
		                                       "UI_COLLECTION_UNIQUE"};
		// Beta is picked out before the table is read, as the table has no entry for it. Other
		// rarities must be from 0 to 3.
		return GetText(rarity == Rarity::Beta ? "UI_SETTING_BETA" : keys[static_cast<int>(rarity)]);
	}

	// Gives the key of the notice that tells why sealing is refused. The test for a target stands
	// first because the later ones dereference it.
	const char *RefusalToSeal() const
	{
		if(!_target)
			return "NOTICE_ERROR";
		if(!IsUnlocked(*_target) || IsSealed(*_target))
			return "NOTICE_CANNOTACTION";
		// Beta artifacts need no free slot. With 0 slots left a common one is refused here, while
		// a beta one goes on to CanBan.
		if(Seals::availableBanCardCount() < 1 && !EnumExtension::IsBetaArtifact(*_target))
			return "NOTICE_NOTENOUGHBANSLOT";
		return Seals::CanBan(*_target) ? "" : "NOTICE_ARTIFACTFULLBAN";
	}
	// Needs a target that has passed RefusalToSeal, as nothing is tested again. The ban is made
	// before Keep starts, so that the upload contains it. The last call redraws the page and swaps
	// the buttons.
	void OnClick_Seal()
	{
		Sound_Global::Instance->Play(Sound_Global::UI_중요한결정);
		Seals::AddBan(*_target);
		Global_AsyncDelegate::StartRoutineDelegate(Keep());
		OnClickArtifact(*_target);
	}
	void OnClick_Unseal()
	{
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		Seals::RemoveBan(*_target);
		Global_AsyncDelegate::StartRoutineDelegate(Keep());
		OnClickArtifact(*_target);
	}

	engine::Child<TabBar> _tabs{this, "Tabs"};
	engine::Child<engine::Object> _grid{this, "Items"}, _txtBetaInfo{this, "Beta"}, _details{this, "Details"},
	    _globalBanNoticeObj{this, "Details/Banned"};
	engine::Child<engine::Image> _imgArtifact{this, "Details/Picture"}, _sealImage{this, "Details/Chain"};
	engine::Child<engine::Label> _txtArtifactName{this, "Details/Name"}, _txtCurrentState{this, "State"};
	engine::Child<TextRich> _txtArtifactDesc{this, "Details/About"}, _txtArtifactFlavor{this, "Details/Flavor"};
	engine::Child<SubUI_ButtonWithCondition> _btnSeal{this, "Seal"}, _btnUnseal{this, "Unseal"};
	RowPool<SubUI_SealIcon> _icons;
	// Borrowed from _icons and good until the next Fill.
	std::vector<SubUI_SealIcon *> _shown;
	std::vector<ArtifactID> _locked;
	std::map<Rarity, ArtifactID> _recent; // the one that was looked at last on each shelf
	std::optional<ArtifactID> _target;
	Rarity _currentSelectedTab{};
};
const engine::ComponentType<UI_Profile_UnlockManage> screenType{"UI_Profile_UnlockManage"};

class Interface_Profile_UnlockManage final : public Interface_Base<UI_Profile_UnlockManage> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open프로필메뉴UI, [this](ProfileMenu menu) {
			if(menu != ProfileMenu::해금)
				return Close();
			// A second tap on the same page must not run Init again, which would set up the tabs
			// anew.
			if(IsShowing())
				return;
			// Init is called on the page that Open puts up, so the order matters.
			Open();
			_refObject->Init();
		});
		CloseOn(UIEventID::Title_Close프로필메뉴UI);
	}
};
const engine::ComponentType<Interface_Profile_UnlockManage> controllerType{"Interface_Profile_UnlockManage"};

}
