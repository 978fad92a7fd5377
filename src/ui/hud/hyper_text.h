// A label whose text may name things by their key, see rich_text.h, and that knows which: tooltips explain them beside
// the text.
#pragma once

#include "engine/ui/label.h"

#include <string_view>
#include <vector>

class HyperText final : public engine::Label {
public:
	void SetText(std::string_view value);
	const std::vector<std::string> &ReferenceKeys() const { return _referenceKeys; }

private:
	std::vector<std::string> _referenceKeys; // each once
};
