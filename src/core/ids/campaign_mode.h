// The kinds of runs.
#pragma once

enum class CampaignMode : int { 시련의탑 = 0, 라스트리대헌장 = 1, 시련10스피드런 = 2, 랭크게임 = 3, 튜토리얼 = 99 };
