// A line of a score sheet: what was achieved, and its points.
#pragma once

#include "engine/template.h"
#include "ui/hud/tooltip_source.h"

#include <string>

namespace engine {
class Label;
}
struct Score;
enum class MagnaCartaID : int;

class SubUI_Score final : public TooltipSource {
public:
	void Init(const Score &score);
	void Init(const std::string &key, int score); // as a record has it
	void Init(MagnaCartaID oath);                 // explains nothing

protected:
	void ShowTooltip() override;

private:
	void Show(std::string key, const std::string &name, int value);

	engine::Child<engine::Label> _txtName{this, "Name"}, _txtValue{this, "Value"};
	std::string _scoreKey;
};
