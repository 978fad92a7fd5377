// The score sheet of a run that ended some time ago.
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/magna_carta_id.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/row_pool.h"
#include "ui/records/record_score.h"
#include "ui/run/score_row.h"

#include <algorithm>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Init works everything out from one RecordScoreInfo: first the rows, then the total, then the two
// bonus labels, which each of its branches sets through ShowBonus.
class UI_Record_Score final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabRow", _rows.prefab);
	}
	void Init(const RecordScoreInfo &info);

private:
	void ShowBonus(std::string score, std::string coins);

	RowPool<SubUI_Score> _rows;
	engine::Child<engine::Button> _btnConfirm{this, "Confirm"};
	engine::Child<engine::Object> _subUIGridTransform{this, "Rows/Content"}, _empty{this, "Empty"};
	engine::Child<engine::Label> _uiNameText{this, "Title"}, _totalScoreText{this, "Total"}, _coinText{this, "Coins"},
	    _scoreBonusText{this, "ScoreBonus"}, _coinBonusText{this, "CoinBonus"};
};
const engine::ComponentType<UI_Record_Score> screenType{"UI_Record_Score"};

void UI_Record_Score::Init(const RecordScoreInfo &info)
{
	_btnConfirm->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Close기록점수UI); });
	_uiNameText->SetText(GetText(info.isClear ? "UI_SCORE_CLEAR" : "UI_SCORE_CAMPAIGNEND"));
	_coinText->SetText(std::to_string(info.coin));

	const bool hasOaths = info.campaignMode == CampaignMode::라스트리대헌장;
	auto rows = info.scores;
	// Oaths get rows only when the run was under them and was cleared. They go into a copy, so
	// info.scores stays free of them for the sum further down.
	if(hasOaths && info.isClear)
		rows.insert(rows.end(), info.cartas.begin(), info.cartas.end());
	_empty->SetActive(rows.empty());
	_rows.Fill(_subUIGridTransform, rows, [](SubUI_Score &row, const std::pair<std::string, int> &score) {
		// A key with the MagnaCartaID prefix is turned back into its id, and the row gets that
		// alone; the difficulty in the pair isn't passed on.
		if(score.first.starts_with(Key::Prefix<MagnaCartaID>()))
			row.Init(Key::GetID<MagnaCartaID>(score.first));
		else
			row.Init(score.first, score.second);
	});

	// Summed from info.scores and not from rows, since rows may also hold oaths, whose numbers are
	// difficulties and not points.
	int total = 0, oaths = 0;
	for(const auto &[key, points] : info.scores)
		total += points;
	for(const auto &[key, difficulty] : info.cartas)
		oaths += difficulty;
	if(!hasOaths) {
		const auto level = static_cast<float>(info.difficulty);
		const auto times = [](float factor) { return Format(GetText("UI_SCORE_ADVERSITYBONUS"), factor); };
		// Adds the sum times the level times the constant, cut to a whole number. Scores of 300
		// and 200 at level 3 make 500, so 1500 times the constant is added, in line with the
		// factor shown below.
		total += static_cast<int>(static_cast<float>(total * info.difficulty) * CONST::ADVERSITY_SCORE_BONUS);
		if(info.difficulty > 0)
			ShowBonus(times(level * CONST::ADVERSITY_SCORE_BONUS + 1), times(level * CONST::ADVERSITY_COIN_BONUS + 1));
		else
			ShowBonus("", "");
	} else if(info.isClear && !info.cartas.empty()) {
		// Difficulties of 3 and -1 count as 2 here. The plus sign is put in by hand, as
		// std::to_string writes only a minus.
		const int points = oaths * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY;
		total += points;
		ShowBonus(Format(GetText("UI_SCORE_CARTABONUS"), (points < 0 ? "" : "+") + std::to_string(points)),
		          Format(GetText("UI_SCORE_CARTABONUS_REWARD"),
		                 static_cast<float>(oaths) * CONST::MAGNACARTA_COIN_BONUS + 1));
	} else
		ShowBonus("", "");
	// Oaths of negative difficulty can pull the sum below zero: 100 with -150 is shown as 0.
	_totalScoreText->SetText(std::to_string(std::max(total, 0)));
}

void UI_Record_Score::ShowBonus(std::string score, std::string coins)
{
	// An empty text hides its label. This has to be asked before the texts are moved from, as
	// their content is unspecified afterwards.
	_scoreBonusText->GetObject().SetActive(!score.empty());
	_coinBonusText->GetObject().SetActive(!coins.empty());
	_scoreBonusText->SetText(std::move(score));
	_coinBonusText->SetText(std::move(coins));
}

const engine::ComponentType<PlainInterface<UI_Record_Score, UIEventID::Title_Open기록점수UI,
                                           UIEventID::Title_Close기록점수UI, &UI_Record_Score::Init>>
    controllerType{"Interface_Record_Score"};

}
