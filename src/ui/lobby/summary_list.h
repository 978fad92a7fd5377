// Headings in a column; the chosen one looks like the paper beside it.
#pragma once

#include "ui/lobby/tab_bar.h"

class SummaryList final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("prefabRow", _prefabRow); }

	// The first is chosen at once.
	void Fill(const std::vector<std::string> &summaries, std::function<void(int)> onChosen)
	{
		for(engine::Button *row : _rows)
			row->GetObject().Destroy();
		_rows.clear();
		_onChosen = std::move(onChosen);
		for(const std::string &summary : summaries) {
			engine::Object &row = _prefabRow.Make(_content);
			row.Find("Label")->Get<engine::Label>()->SetText(summary);
			_rows.push_back(row.Get<engine::Button>());
			_rows.back()->onClick.Set([this, index = static_cast<int>(_rows.size()) - 1] {
				Choose(index);
				Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			});
		}
		if(!_rows.empty())
			Choose(0);
	}
	void Choose(int index)
	{
		for(int i = 0; i < static_cast<int>(_rows.size()); ++i)
			ShowChosen(*_rows[i], i == index);
		_onChosen(index);
	}

private:
	engine::Prefab _prefabRow;
	engine::Child<engine::Object> _content{this, "Content"};
	std::vector<engine::Button *> _rows;
	std::function<void(int)> _onChosen;
};
