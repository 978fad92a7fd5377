// Headings in a column; the chosen one looks like the paper beside it.
#pragma once

#include "ui/lobby/tab_bar.h"

class SummaryList final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("prefabRow", _prefabRow); }

	// The first is chosen at once.
	void Fill(const std::vector<std::string> &summaries, std::function<void(int)> onChosen);
	void Choose(int index);

private:
	engine::Prefab _prefabRow;
	engine::Child<engine::Object> _content{this, "Content"};
	std::vector<engine::Button *> _rows;
	std::function<void(int)> _onChosen;
};
