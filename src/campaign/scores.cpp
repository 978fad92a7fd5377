/*
 * Keeps the scores of a run and works out the points and coins it ends with. OnCreateNewCampaign
 * or LoadLastCampaign fills the list through Add, which also enables each score, and
 * OnResetCampaignData disables and drops them. Both ways of filling append, so the list has to be
 * empty before. The totals are worked out anew from the achieved scores and the found coins
 * whenever they are asked for.
 */
#include "campaign/scores.h"

#include "campaign/campaign.h"
#include "campaign/modifiers.h"
#include "campaign/saved_text.h"
#include "campaign/statistics.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/numbers.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "items/score.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using 점수 = Global_CampaignData::점수;

static std::vector<Ref<Score>> scores;
static int bonus; // ancient coins that were found on the way

static void Add(const Ref<Score> &score)
{
	scores.push_back(score);
	score->Enable();
}

static std::string Serialize(const Score *score) { return score->Serialize(); }

template <class Condition> static std::vector<Score *> Those(Condition condition)
{
	std::vector<Score *> list;
	for(const Ref<Score> &score : scores)
		if(condition(*score))
			list.push_back(score.get());
	return list;
}

const std::vector<Ref<Score>> &점수::scoreList() { return scores; }

// Null means the run has no such score; GetScore is for callers who can't go on without it and
// throws.
Score *점수::FindScore(int id)
{
	const auto found = std::ranges::find(scores, id, [](const Ref<Score> &score) { return score->id(); });
	return found == scores.end() ? nullptr : found->get();
}

Score *점수::GetScore(int id)
{
	if(Score *score = FindScore(id))
		return score;
	throw InWorldException("the run has no score " + std::to_string(id));
}

std::vector<Score *> 점수::achievedScoreList()
{
	// A disposed score drops out even if it was achieved, and with that out of the sum and the
	// record too.
	return Those([](const Score &score) { return score.isAchieved() && !score.isDisposed(); });
}
std::vector<Score *> 점수::savableScoreList()
{
	return Those([](const Score &score) { return score.isSavable(); });
}
std::string 점수::serializedAchievedScore() { return Join(achievedScoreList(), ',', Serialize); }

int 점수::scoreSum()
{
	int sum = 0;
	for(const Score *score : achievedScoreList())
		sum += score->ScoreValue();
	return sum;
}

int 점수::GetTotalScore(bool isClear)
{
	switch(캠페인모드) {
	case CampaignMode::시련의탑:
	case CampaignMode::랭크게임: {
		// Each step of adversity adds the same share to a factor that starts at 1, so at 0 the
		// plain sum remains. A negative total becomes 0.
		const float factor = static_cast<float>(시련::CurrentAdvValue()) * CONST::ADVERSITY_SCORE_BONUS + 1;
		return std::max(ToWhole(factor * static_cast<float>(scoreSum())), 0);
	}
	case CampaignMode::라스트리대헌장:
		// Here the difficulty adds a fixed amount instead of a factor, and just for a run that was
		// cleared.
		return std::max(scoreSum() + (isClear ? 대헌장::totalDifficulty() * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY : 0),
		                0);
	default:
		return 0;
	}
}

void 점수::AddReward(int amount) { bonus += amount; }

int 점수::GetTotalReward(int floor, bool isClear)
{
	constexpr int ofFloors[] = {0, 50, 50, 75, 75, 100, 150, 200};
	int coins = bonus;
	// Adds up the floors passed; the present one counts if the run was cleared. Floor 3 gives 75 +
	// 50 + 50 = 175 when cleared and 50 + 50 = 100 otherwise. Floors above 7 count as 7, the last
	// index of the table.
	for(int passed = std::min(floor, 7) - (isClear ? 0 : 1); passed >= 0; --passed)
		coins += ofFloors[passed];

	// The coins are captured here, so the share is taken from found coins and floors together. The
	// doubling at the end covers that share as well.
	const auto share = [coins](int difficulty, float bonusOfEach) {
		return ToWhole(static_cast<float>(difficulty * coins) * bonusOfEach);
	};
	if(캠페인모드 == CampaignMode::시련의탑 || 캠페인모드 == CampaignMode::랭크게임)
		coins += share(시련::CurrentAdvValue(), CONST::ADVERSITY_COIN_BONUS);
	else if(캠페인모드 == CampaignMode::라스트리대헌장)
		coins += share(대헌장::totalDifficulty(), CONST::MAGNACARTA_COIN_BONUS);
	return 누적기록::masterKeyUsed() ? coins * 2 : coins;
}

// --- the module

void 점수::OnCreateNewCampaign(int dodgeCount)
{
	닷지카운트 = dodgeCount;
	for(const int id : Global_DataSheetLoader::Instance().GetPossibleScoreIDs())
		Add(Score::Create(id));
	bonus = 0;
}

void 점수::SaveCurrentState()
{
	// OnSave runs before the texts are made, so whatever it changes in a score is saved with it.
	// It is called for the savable ones, but the whole list is written.
	for(Score *score : savableScoreList())
		score->OnSave();
	Global_CampaignSaveLoadHelper::Save(SaveDataKey::점수,
	                                    std::to_string(bonus) + '/' +
	                                        Join(Those([](const Score &) { return true; }), ',', Serialize));
}

void 점수::LoadLastCampaign()
{
	const std::string text = LoadSlot(SaveDataKey::점수);
	const std::size_t end = text.find('/'); // older saves have no bonus
	bonus = end == text.npos ? 0 : ToInt(std::string_view(text).substr(0, end));
	// Without a '/' end is npos, and npos + 1 wraps around to 0, so the whole text is read as
	// scores.
	for(const std::string_view entry : SplitList(std::string_view(text).substr(end + 1), ','))
		Add(Score::Create(entry));
	// A loop of its own, so that the list is complete before the first score is asked.
	for(const Ref<Score> &score : scores)
		score->SetPrevScoreDispose();
}

void 점수::OnResetCampaignData()
{
	for(const Ref<Score> &score : scores)
		score->Disable();
	scores.clear();
	bonus = 0;
}

engine::Json 점수::GetCampaignRecord(bool isClear)
{
	engine::Json achieved = engine::Json::object();
	// Each entry reads value, '/', points. The points are those of the score alone, while
	// TotalScore includes what the mode adds.
	for(const Score *score : achievedScoreList())
		achieved[Key::Make("SCORE", score->id())] =
		    std::to_string(score->Value()) + '/' + std::to_string(score->ScoreValue());
	return {{"AchievedScoreList", achieved}, {"TotalScore", GetTotalScore(isClear)}, {"BonusReward", bonus}};
}
