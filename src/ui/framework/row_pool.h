// Rows of a list: made from their template when they are first needed, and only hidden when there are fewer things.
#pragma once

#include "engine/template.h"

#include <vector>

template <class T> class RowPool {
public:
	engine::Prefab prefab;

	// Calls setUp(row, item) for each of them.
	template <class Items, class SetUp> void Fill(engine::Object *parent, const Items &items, SetUp setUp)
	{
		std::size_t count = 0;
		for(const auto &item : items) {
			if(count == _rows.size())
				_rows.push_back(prefab.Make(parent).template Get<T>());
			_rows[count]->GetObject().SetActive(true);
			setUp(*_rows[count++], item);
		}
		for(; count < _rows.size(); ++count)
			_rows[count]->GetObject().SetActive(false);
	}
	void Clear()
	{
		for(const engine::Weak<T> &row : _rows)
			row->GetObject().SetActive(false);
	}

private:
	std::vector<engine::Weak<T>> _rows;
};
