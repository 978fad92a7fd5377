/*
 * Builds a button row per summary and highlights one at a time, passing its index to the callback
 * of the latest Fill.
 */
#include "ui/lobby/summary_list.h"

static const engine::ComponentType<SummaryList> type{"SummaryList"};

void SummaryList::Fill(const std::vector<std::string> &summaries, std::function<void(int)> onChosen)
{
	for(engine::Button *row : _rows)
		row->GetObject().Destroy();
	_rows.clear();
	_onChosen = std::move(onChosen);
	for(const std::string &summary : summaries) {
		engine::Object &row = _prefabRow.Make(_content);
		row.Find("Label")->Get<engine::Label>()->SetText(summary);
		_rows.push_back(row.Get<engine::Button>());
		// The row is already in the list, so the first gets 1 - 1 = 0.
		_rows.back()->onClick.Set([this, index = static_cast<int>(_rows.size()) - 1] {
			Choose(index);
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		});
	}
	// An empty list never runs the callback.
	if(!_rows.empty())
		Choose(0);
}

void SummaryList::Choose(int index)
{
	for(int i = 0; i < static_cast<int>(_rows.size()); ++i)
		ShowChosen(*_rows[i], i == index);
	_onChosen(index);
}
