// The steps that lead from one part of a run to the next: out of a fight, out of a camp, to the next floor, to the end.
// Fights call them through RunSteps; without a world a finished fight is only put away.
#pragma once

#include "core/scene_manager.h"

#include <functional>

struct Data_CampaignOption;
struct Data_StartQuestionOption;
enum class EndingType : int;
enum class RecordType : int;

struct RunSteps {
	// The fight is over; backToWorld leaves its scene, too.
	static inline std::function<void(bool backToWorld)> 전투완료처리;
	static inline std::function<void(RecordType recordType, EndingType endingType)> 캠페인종료처리;
	static inline std::function<void(int nextFloor)> 층완료처리;
	// Tells an event of the tower, and calls back when it is over.
	static inline std::function<void(int eventIndex, std::function<void()> onEnd)> 랜덤이벤트;
	static inline std::function<void()> 캠프; // the rest after the last fight of a floor, which leads to the next

	static inline std::function<void()> 튜토리얼종료처리; // the first lesson is over, however it ended

	static void LeadThroughTower(); // sets them to the steps below

	// From the moment a run ends, whatever else happens in it leads nowhere, and it isn't saved any more.
	static bool IsCampaignEnding();
};

struct Global_SceneManager::Command {
	// --- a run begins, or goes on where it was saved
	static void BeginCampaign(const Data_CampaignOption &option, const Data_StartQuestionOption &answers,
	                          int dodgeCount);
	static bool ContinueCampaign(); // false when there is none
	static void ForgetCampaign();   // once the title is there

	// --- from part to part
	static void 전투완료처리(bool 씬이동포함);
	static void 휴식완료처리(bool 전투를했었음, bool 다음층으로);
	static void 층완료처리(int 다음층);
	static void 캠페인종료처리(RecordType 캠페인기록타입, EndingType 엔딩);
	static void 단순타이틀로가기(); // the saved run stays
};
