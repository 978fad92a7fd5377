// The run in progress. Each concern of it is a module with a header of its own; here is what makes them one run: how it
// begins, how it is saved, loaded and left, and its record.
#pragma once

#include "core/ids/campaign_mode.h"
#include "engine/json.h"

#include <functional>
#include <string>

struct Data_CampaignOption;
struct Data_StartQuestionOption;
enum class EndingType : int;
enum class PlayStateType : int;
enum class RecordType : int;

namespace Global_CampaignData {

inline CampaignMode 캠페인모드 = CampaignMode::시련의탑;

// Callers have ended an earlier run and started the random streams.
void CreateNewCampaign(const Data_CampaignOption &campaignOption, const Data_StartQuestionOption &sqOption,
                       int dodgeCount);
// The play state in which the run was saved. A save that can't be used whole is a failure, and there is no run then.
std::string LoadLastCampaign();

void SaveModules(); // into their slots, and no further

// Each of these is one step for the player's data: after a kill at any moment the whole save is there, or the last one.
void SaveAll_기본상태();
void SaveOnEnterCombat(); // with the prepared fight
void SaveAll(PlayStateType where, const std::string &what); // in the middle of something that can go on there
bool IsSaved(PlayStateType where, const std::string &what); // but for the time and the draws since then
// SaveAll in a fight that may go on, without LineUp: nobody loses what it has given them.
void SaveInCombat(PlayStateType where, const std::string &what);

// A load brings everybody back in an order of its own, in which they then act, and nobody remembers what isn't saved.
// So that a run which was never loaded plays like one which was, the same happens at every save and before enemies
// join.
void LineUp();

// Forgets the run; what was saved of it stays.
void ResetCampaignData();
void DeleteCampaign();

engine::Json GetCampaignRecord(RecordType recordType, EndingType endingType);
// Sends a record to the backend, and with localSave keeps its "CampaignData" on this device.
// onEnd, which may be nothing, hears whether it arrived.
void UploadCampaignRecord(const engine::Json &record, std::function<void(bool)> onEnd, bool localSave);

}
