// What an account brought into a run to earn more from it.
#pragma once

#include "core/flags.h"

#include <chrono>

enum class CampaignBonus : int { None = 0, 마스터키사용 = 1, 주말 = 2, 카밀라증서 = 4, 주말의카밀라증서 = 6 };
template <> inline constexpr bool isFlags<CampaignBonus> = true;

// At the inn, whose clocks are nine hours ahead of Greenwich.
inline bool IsWeekend(std::chrono::sys_seconds now)
{
	using namespace std::chrono;
	const weekday day{floor<days>(now + hours(9))};
	return day == Saturday || day == Sunday;
}
