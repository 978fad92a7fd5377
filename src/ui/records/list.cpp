// Lists of finished runs to choose from: the latest on this device, or those of the present streak.
#include "core/constants.h"
#include "core/format.h"
#include "core/local_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "ui/framework/interface_base.h"
#include "ui/records/words.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using engine::Json;
using Recorder = Global_LocalSaveLoadHelper::Recorder;
using UI = Global_UIEventSystem;

namespace {

// Shows finished runs as lines, and opens the one that is chosen in the record page. The base
// class makes and removes the lines. One list reads its runs from the ring of saved records, the
// other from the streak handed to Init. Both empty the content before filling it, and both copy
// the chosen record before closing themselves.
class UI_RecordList : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabRow", _prefabRow);
	}

protected:
	// One that can't be read any more has no line.
	void Add(const Json &record, SubUI_Record::OnRecordSelected onClicked)
	{
		// The row has to exist before SetData can fill it. If that throws, this row alone is
		// destroyed and the caller goes on with the next record.
		engine::Object &row = _prefabRow.Make(_content);
		try {
			row.Get<SubUI_Record>()->SetData(record, std::move(onClicked));
		} catch(const std::exception &) {
			row.Destroy();
		}
	}
	void Clear()
	{
		for(const auto &row : _content->Children())
			row->Destroy();
	}
	engine::Child<engine::Label> _txtSummary{this, "Summary"};
	engine::Child<engine::Button> _btnExit{this, "Close"};

private:
	engine::Prefab _prefabRow;
	engine::Child<engine::Object> _content{this, "Content"};
};

class UI_Record_SelectRecord final : public UI_RecordList {
public:
	void Init()
	{
		_btnExit->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Close기록선택UI); });
		_txtSummary->GetObject().SetActive(false);
		Clear();
		const int count = std::max(Recorder::count(), 0);
		for(int i = 0, slot = Recorder::currentHead(); i < count; ++i) {
			Add(engine::TryParseJson(Recorder::Load(slot)), &Choose);
			// Steps back through the ring. With ten slots, slot 0 leads to (0 + 10 - 1) % 10 = 9.
			// The count must not exceed the number of slots, or runs would be listed twice.
			slot = (slot + CONST::RECORD_COUNT_MAX - 1) % CONST::RECORD_COUNT_MAX;
		}
	}

private:
	static void Choose(const Json &record)
	{
		const Json chosen = record; // its line goes with the list
		// Has to come before the next event: the record page closes on this one too and would
		// vanish as soon as it was opened.
		UI::Call_UIEvent(UIEventID::Title_Close프로필메뉴UI);
		UI::Call_UIEvent(UIEventID::Title_Open기록UI, chosen);
		UI::Call_UIEvent(UIEventID::Title_Close기록선택UI);
	}
};
const engine::ComponentType<UI_Record_SelectRecord> listType{"UI_Record_SelectRecord"};

class UI_CurrentRankRecord final : public UI_RecordList {
public:
	void Init(const Json &streak)
	{
		const int wins = std::max(JsonObjectExtension::GetInt(streak, "WinCount"), 0);
		_btnExit->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Close진행중인랭크기록UI); });
		_txtSummary->SetText(Format(KeyExtension::GetText("UI_RANKGAME_RECORDSUMMARY"), wins,
		                            JsonObjectExtension::GetInt(streak, "TotalScore")));
		Clear();
		const Json &runs = streak.at("Datas");
		// Lists no more runs than there are wins: 3 wins and 5 runs give three lines, 4 wins and 2
		// runs give two.
		for(std::size_t i = 0; i < runs.size() && i < static_cast<std::size_t>(wins); ++i)
			Add(runs[i], &Choose);
	}

private:
	static void Choose(const Json &record)
	{
		const Json chosen = record;
		UI::Call_UIEvent(UIEventID::Title_Close캠페인설정UI);
		UI::Call_UIEvent(UIEventID::Title_Open기록UI, chosen);
		UI::Call_UIEvent(UIEventID::Title_Close진행중인랭크기록UI);
	}
};
const engine::ComponentType<UI_CurrentRankRecord> streakType{"UI_CurrentRankRecord"};

// The template takes the event that opens the list, the one that closes it and the method that
// fills it.
const engine::ComponentType<PlainInterface<UI_Record_SelectRecord, UIEventID::Title_Open기록선택UI,
                                           UIEventID::Title_Close기록선택UI, &UI_Record_SelectRecord::Init>>
    listControllerType{"Interface_Record_SelectRecord"};

const engine::ComponentType<PlainInterface<UI_CurrentRankRecord, UIEventID::Title_Open진행중인랭크기록UI,
                                           UIEventID::Title_Close진행중인랭크기록UI, &UI_CurrentRankRecord::Init>>
    streakControllerType{"Interface_CurrentRankRecord"};

}
