// How a companion feels about the hero.
#pragma once

enum class AllyFavorability : int {
	노예_해방거절 = -2,
	노예_굴복 = -1,
	노예_구매 = 0,
	일반 = 1,
	유대감 = 2,
	전우애 = 3,
	맹우 = 4,
	계약관계 = 10
};
