// What the screens about finished runs have in common.
#pragma once

#include "engine/json.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

enum class CampaignMode : int;
enum class CharacterID : int;

std::string PlayTimeText(int seconds);       // "1h 2m 5s"
std::string RaceTimeText(int milliseconds);  // "01:02:03.004"
std::string DateText(std::string_view date); // "2031/2/14/21/7/9" as "2031/02/14 - 21:07"
std::string AdversityName(int level);
CampaignMode ModeOf(const engine::Json &record);
CharacterID HeroOf(const engine::Json &record);
bool IsClear(const engine::Json &record);
std::string ResultText(const engine::Json &record); // cleared, fallen or turned back

// Names on the left, and what belongs to them on the right.
class SubUI_Figures final : public engine::Component {
public:
	using Lines = std::vector<std::pair<std::string, std::string>>; // the key of a name, and a value
	void Show(const Lines &lines);

private:
	engine::Child<engine::Label> _names{this, "Names"}, _values{this, "Values"};
};

// The hero of one run out of a streak.
class SubUI_RunFace final : public engine::Component {
public:
	void SetData(CharacterID hero, bool isLost);
	engine::Button &button() const { return *GetObject().Get<engine::Button>(); }

private:
	engine::Child<engine::Image> _face{this, "Face"};
	engine::Child<engine::Object> _lost{this, "Lost"};
};

// A run as a line: who got how far, when, and what for.
class SubUI_Record final : public engine::Component {
public:
	using OnRecordSelected = std::function<void(const engine::Json &record)>;
	void SetData(const engine::Json &record, OnRecordSelected onClicked);

private:
	engine::Child<engine::Image> _imgPortrait{this, "Face"};
	engine::Child<engine::Label> _txtRecordInfo{this, "Info"}, _txtRecordType{this, "Result"},
	    _txtRecordScore{this, "Score"}, _txtRecordDate{this, "Date"};
};
