// Headings in a column; the chosen one looks like the paper beside it.
#pragma once

#include "core/sound.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

class SummaryList final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("prefabRow", _prefabRow); }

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

private:
	void Choose(int index)
	{
		for(int i = 0; i < static_cast<int>(_rows.size()); ++i) {
			_rows[i]->GetObject().Get<engine::Image>()->SetPicture(i == index ? "Panel/Paper" : "Panel/Slot");
			_rows[i]->GetObject().Find("Label")->Get<engine::Label>()->SetColor(
			    i == index ? engine::Color{0.17f, 0.13f, 0.22f, 1} : engine::Color{0.81f, 0.77f, 0.86f, 1});
		}
		_onChosen(index);
	}

	engine::Prefab _prefabRow;
	engine::Child<engine::Object> _content{this, "Content"};
	std::vector<engine::Button *> _rows;
	std::function<void(int)> _onChosen;
};
