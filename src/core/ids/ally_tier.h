// A companion's rank. Promotion leads to the next one.
#pragma once

enum class AllyTier : int { None, Lv1, Lv2, Lv3 };
