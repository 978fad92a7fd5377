// The steps that lead from one part of a run to the next: out of a fight, out of a camp, to the next floor, to the end.
// Whoever runs the world sets them; without a world a finished fight is only put away.
#pragma once

#include <functional>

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
};
