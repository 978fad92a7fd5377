// The steps that lead from one part of a run to the next: out of a fight, out of a camp, to the next floor, to the end.
#pragma once

#include <functional>

struct Data_CampaignOption;
struct Data_StartQuestionOption;
enum class EndingType : int;
enum class RecordType : int;

struct RunSteps {
	// --- a run begins, or goes on where it was saved
	static void BeginCampaign(const Data_CampaignOption &option, const Data_StartQuestionOption &answers,
	                          int dodgeCount);
	static bool ContinueCampaign(); // false when there is none
	static void TryCampaign();      // fails when the saved run can't go on; nobody else notices
	static void ForgetCampaign();   // once the title is there

	// --- from part to part. Who wants to see where something leads, and not go there, puts a stand-in in its place.
	static std::function<void(bool 씬이동포함)> 전투완료처리; // the scene stays if more follows the fight
	static std::function<void()> 캠프; // the rest after the last fight of a floor, which leads to the next
	static std::function<void(int 다음층)> 층완료처리;
	// Tells an event of the tower, and calls back when it is over.
	static std::function<void(int eventIndex, std::function<void()> onEnd)> 랜덤이벤트;
	static std::function<void(RecordType 캠페인기록타입, EndingType 엔딩)> 캠페인종료처리;
	static std::function<void()> 튜토리얼종료처리; // the first lesson is over, however it ended; the lesson listens

	static void 휴식완료처리(bool 전투를했었음, bool 다음층으로);
	static void 단순타이틀로가기(); // the saved run stays

	// From the moment a run ends, whatever else happens in it leads nowhere, and it isn't saved any more.
	static bool IsCampaignEnding();
};
