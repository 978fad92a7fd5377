// The hero's standing between evil and good.
#pragma once

enum class Tendency : int { 인간말종 = -3, 악질적인 = -2, 냉혹한 = -1, 평범 = 0, 상냥한 = 1, 자비로운 = 2, 구원자 = 3 };
