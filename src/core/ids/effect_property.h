// How an effect stacks, and whether it can be dispelled. Some members are combinations of others.
#pragma once

#include "core/flags.h"

enum class EffectProperty : int {
	None = 0,
	중첩가능 = 1,
	음수가능 = 3, // stackable, and the amount may go below zero
	제로가능 = 4, // stays in the list with an amount of zero
	부정적영향 = 8,
	절대적 = 16,  // cannot be dispelled
	타이틀 = 48,  // an elite's title
	고유특성 = 80 // an innate trait
};
template <> inline constexpr bool isFlags<EffectProperty> = true;
