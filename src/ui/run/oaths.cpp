// Oaths make a run harder, or easier, and its score accordingly. Some can't be sworn together.
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/magna_carta_id.h"
#include "core/local_save.h"
#include "core/magna_carta_option.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/tooltip_source.h"

#include <map>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Lets the player put together a set of oaths on cards and shows what it adds up to. Init loads a
// stored set, makes or reuses a card for each possible oath and gives it a callback. A click only
// reports the wished state; the screen changes _option and calls Refresh, which derives the sums,
// marks and locks from it. So _option is the one state to keep right, and whatever changes it must
// call Refresh. Swearing hands it to the caller before the screen is asked to close.
const MagnaCartaTableData &RowOf(MagnaCartaID id)
{
	return *Global_DataSheetLoader::Instance().GetMagnaCartaTableData(id);
}

class SubUI_MagnaCartaCard final : public engine::Component {
public:
	using OnMagnaCartaCardToggled = std::function<void(bool isOn, MagnaCartaID id)>;

	void Init(MagnaCartaID id, OnMagnaCartaCardToggled onToggled);
	void SetOnOff(bool isOn)
	{
		_isOn = isOn;
		_imgCheck->SetActive(isOn);
	}
	void SetLock(bool isLocked) { _objLock->SetActive(isLocked); }

private:
	engine::Child<engine::Object> _imgCheck{this, "Check"}, _objLock{this, "Lock"};
	engine::Child<engine::Image> _imgDifficulty{this, "Seal"};
	engine::Child<engine::Label> _txtDifficulty{this, "Difficulty"}, _txtCarta{this, "Name"};
	engine::Child<TextRich> _txtDescription{this, "Text"};
	engine::Child<SubUI_ToolTipableObject> _info{this, "Seal"};
	bool _isOn = false;
};
const engine::ComponentType<SubUI_MagnaCartaCard> cardType{"SubUI_MagnaCartaCard"};

void SubUI_MagnaCartaCard::Init(MagnaCartaID id, OnMagnaCartaCardToggled onToggled)
{
	const MagnaCartaTableData &row = RowOf(id);
	const auto &texts = Global_DataSheetLoader::Instance();
	const std::string name = texts.GetNameByKey(row.key);
	// The row's values fill the gaps in the description, so their order in the table matters to
	// the text.
	const std::string description =
	    Format(texts.GetDescriptionByKey(row.key), std::vector<FormatValue>(row.values.begin(), row.values.end()));
	// std::to_string writes a minus but no plus: 2 becomes +2, -1 stays -1, and 0 gets no sign.
	_txtDifficulty->SetText((row.difficulty > 0 ? "+" : "") + std::to_string(row.difficulty));
	_imgDifficulty->SetPicture(row.difficulty < 0 ? "Badge/Oath/Easier" : "Badge/Oath");
	_txtCarta->SetText(name);
	_txtDescription->SetText(description);
	_info->SetData(name, description, std::nullopt, false).SetOption(false, true).SetOffset({0.3f, 0});
	// Asks for the opposite of the current state but leaves _isOn alone; that changes when Refresh
	// calls SetOnOff. Set is used because Init runs again on a card that is reused.
	GetObject().Get<engine::Button>()->onClick.Set([this, id, onToggled] {
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		onToggled(!_isOn, id);
	});
}

class UI_MagnaCarta final : public UI_Base {
public:
	using OnMagnaCartaSelectCompleted = std::function<void(const MagnaCartaOption &)>;

	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabCard", _prefabCard);
	}
	void Init(const OnMagnaCartaSelectCompleted &onCompleted);

private:
	void OnCardToggled(bool isOn, MagnaCartaID id);
	void OnResetClicked();
	void Refresh();
	engine::Routine ScrollLater();

	engine::Prefab _prefabCard;
	engine::Child<engine::Button> _btnExit{this, "Close"}, _btnComplete{this, "Swear"}, _btnReset{this, "Reset"};
	engine::Child<engine::Label> _txtCartaCount{this, "Count"}, _txtDifficulty{this, "Sum"},
	    _txtTotalScore{this, "Score"};
	engine::Child<engine::ScrollView> _scrollRect{this, "Oaths"};
	engine::Child<engine::Object> _parentCards{this, "Oaths/Content"}, _noRewardWarning{this, "Warning"};
	// Kept by id, so that Refresh can find the card of an oath that another one excludes.
	std::map<MagnaCartaID, engine::Weak<SubUI_MagnaCartaCard>> _cards;
	MagnaCartaOption _option;
};
const engine::ComponentType<UI_MagnaCarta> screenType{"UI_MagnaCarta"};

void UI_MagnaCarta::Init(const OnMagnaCartaSelectCompleted &onCompleted)
{
	_option = Global_LocalSaveLoadHelper::LoadRecentMagnaCartaOption();
	_btnExit->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Close서약선택UI); });
	_btnReset->onClick.Set(this, &UI_MagnaCarta::OnResetClicked);
	// The callback is captured by value, since the click comes long after Init has returned. It
	// gets the option before the closing event, while the screen still holds it.
	_btnComplete->onClick.Set([this, onCompleted] {
		onCompleted(_option);
		UI::Call_UIEvent(UIEventID::Title_Close서약선택UI);
	});
	for(const MagnaCartaID id : Global_DataSheetLoader::Instance().GetPossibleMagnaCartaIDs()) {
		// The lookup adds an empty entry for a new id, which is then filled with a fresh card.
		// When Init runs again, a card that is still there is only set up anew, so none appears
		// twice.
		engine::Weak<SubUI_MagnaCartaCard> &card = _cards[id];
		if(!card)
			card = _prefabCard.Make(_parentCards).Get<SubUI_MagnaCartaCard>();
		card->Init(id, [this](bool isOn, MagnaCartaID toggled) { OnCardToggled(isOn, toggled); });
	}
	StartRoutine(ScrollLater());
	Refresh();
}

// The finger that opened it may still be moving.
engine::Routine UI_MagnaCarta::ScrollLater()
{
	_scrollRect->SetEnabled(false);
	co_await engine::Seconds(0.3f);
	_scrollRect->SetEnabled(true);
}

void UI_MagnaCarta::OnCardToggled(bool isOn, MagnaCartaID id)
{
	if(isOn)
		_option.Add(id);
	else
		_option.Remove(id);
	Refresh();
}

void UI_MagnaCarta::OnResetClicked()
{
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	_option.Reset();
	Refresh();
}

void UI_MagnaCarta::Refresh()
{
	// Grows in step with the summed difficulty: a sum of 3 gives three times the constant, a sum
	// of 0 gives 0. Oaths that make it easier count against the others.
	const int score = _option.difficulty * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY;
	_txtCartaCount->SetText(Format(GetText("UI_MAGNACARTA_CARTACOUNT"), _option.magnaCartaIDs.size()));
	_txtDifficulty->SetText(Format(GetText("UI_MAGNACARTA_TOTALDIFFICULTY"), _option.difficulty));
	_txtTotalScore->SetText(Format(GetText("UI_MAGNACARTA_TOTALSCORE"), score));
	_noRewardWarning->SetActive(_option.difficulty < 0);
	// Marks are set and old locks cleared for all cards before any lock is set. In a single pass,
	// a card visited later would lose the lock that an earlier one had just put on it.
	for(const auto &[id, card] : _cards) {
		card->SetOnOff(_option.Contains(id));
		card->SetLock(false);
	}
	// The lock goes one way: it appears on the oaths that a chosen row lists. For two oaths to
	// lock each other, each row has to name the other. Listed oaths without a card are passed
	// over.
	for(const MagnaCartaID chosen : _option.magnaCartaIDs)
		for(const MagnaCartaID excluded : RowOf(chosen).dependency)
			if(const auto card = _cards.find(excluded); card != _cards.end())
				card->second->SetLock(true);
}

// Ties the two events to the screen; the arguments of the opening event have to match what Init
// takes.
const engine::ComponentType<PlainInterface<UI_MagnaCarta, UIEventID::Title_Open서약선택UI,
                                           UIEventID::Title_Close서약선택UI, &UI_MagnaCarta::Init>>
    controllerType{"Interface_MagnaCarta"};

}
