/*
 * Holds the account's achievements in one list, made from the ids in the tables and then filled
 * from the backend's record. Queries, uploads and the hooks of a run all work on that list, so it
 * is empty until OnLoadUserData has been through. Progress leaves it in two forms: as JSON for the
 * backend, and as text inside the save of a run. A run enables the unachieved ones when it starts
 * or is loaded and resets them when it is over.
 */
#include "account/achievements.h"

#include "campaign/saved_text.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "online/analytics.h"
#include "online/backend_helper.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using namespace Global_UserData;
using engine::Json;
using Achievements = std::vector<Ref<Achievement>>;

static Achievements all;

void 업적::OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent)
{
	// The new list is complete before the old one is forgotten. If making one achievement fails,
	// the old list stays and the event hears of a failure.
	const bool isWhole = engine::Guarded([] {
		Achievements fresh;
		for(const int id : Global_DataSheetLoader::Instance().GetPossibleAchievementIDs())
			fresh.push_back(Achievement::Create(id));
		Forget();
		all = std::move(fresh);
	});
	if(!isWhole)
		return TellWhen(networkEvent, false, [] {});

	const auto read = [](const std::optional<std::string> &value) {
		// An account without a record leaves the achievements as they were created; the log is
		// uploaded either way.
		if(value && !value->empty()) {
			const Json list = engine::ParseJson(*value).value("AchievementList", Json::object());
			// Goes by the achievements of the game, so a key in the record that fits none is
			// passed over, and one without a key keeps its fresh state.
			for(const Ref<Achievement> &each : all)
				if(const auto found = list.find(each->key()); found != list.end())
					each->Parse(*found);
		}
		Global_AnalyzeHelper::Upload_AchievementLog();
	};
	Global_BackendHelper::LoadSingleUserData("Achievement", read, std::move(networkEvent));
}

void 업적::Forget()
{
	OnResetCampaignData(); // those that go hear nothing more
	all.clear();
}

// Gives a list of its own, so a loop over it is not disturbed when an achievement changes sides
// meanwhile.
static Achievements Those(bool achieved)
{
	Achievements some;
	std::ranges::copy_if(all, std::back_inserter(some),
	                     [achieved](const auto &each) { return each->isAchieved() == achieved; });
	return some;
}

const Achievements &업적::achievementList() { return all; }
Achievements 업적::achievedList() { return Those(true); }
Achievements 업적::notAchievedList() { return Those(false); }
bool 업적::canGetReward()
{
	return std::ranges::any_of(all, [](const auto &each) { return each->canGetReward(); });
}

// The list keeps ownership: don't hold the pointer across Forget or a reload.
Achievement *업적::GetAchievement(int id)
{
	const auto found = std::ranges::find(all, id, [](const auto &each) { return each->id(); });
	return found == all.end() ? nullptr : found->get();
}
bool 업적::IsAchieved(int id)
{
	const Achievement *achievement = GetAchievement(id);
	return achievement && achievement->isAchieved();
}

Json 업적::GetUserRecord()
{
	// Records lie under the achievement's key, the same shape that OnLoadUserData reads.
	Json list = Json::object();
	for(const Ref<Achievement> &each : all)
		list[each->key()] = each->ToRecord();
	return {{"AchievementList", list}};
}

void 업적::UpdateAchievement(std::function<void()> onComplete)
{
	// onComplete runs on success alone; a failure shows the network error instead.
	Global_NetworkHelper::UpdateAchievement(GetUserRecord(), [onComplete = std::move(onComplete)](bool isSuccess, int) {
		if(!isSuccess)
			Global_UIEventSystem::Call_UIEvent(UIEventID::Share_NetworkError);
		else if(onComplete)
			onComplete();
	});
}

void 업적::OnAchieved(const Achievement &achievement)
{
	// Sends just this one, in the shape of the full record, and passes no callback.
	if(로그인됨())
		Global_NetworkHelper::UpdateAchievement({{"AchievementList", {{achievement.key(), achievement.ToRecord()}}}},
		                                        nullptr, false);
}

// --- as a part of the run

void 업적::OnCreateNewCampaign()
{
	for(const Ref<Achievement> &each : notAchievedList())
		each->Enable();
}

std::string 업적::SaveCurrentState()
{
	// LoadLastCampaign splits this at commas and each piece at underscores, so Serialize must put
	// the id first and use no comma.
	return Join(all, ',', [](const auto &each) { return each->Serialize(); });
}

void 업적::LoadLastCampaign(std::string_view saved)
{
	for(const std::string_view one : SplitList(saved, ',')) {
		const std::vector<std::string_view> tokens = Split(one, '_');
		// One that the game no longer has takes no other with it.
		Achievement *const achievement = GetAchievement(ToInt(tokens[0]));
		if(!achievement)
			continue;
		// Compared with the state after reading, this finds what the run had achieved and the
		// account did not know yet. That alone is sent; the rest would be repeats.
		const bool wasKnown = achievement->isAchieved();
		achievement->Deserialize(tokens);
		if(achievement->isAchieved() && !wasKnown)
			OnAchieved(*achievement);
	}
	// Comes after the reading, so what the save has as achieved is not enabled again.
	OnCreateNewCampaign();
}

void 업적::OnResetCampaignData()
{
	for(const Ref<Achievement> &each : notAchievedList())
		each->Reset();
}
