// What a floor looks and sounds like.
#pragma once

enum class FloorTheme : int { 시설, 숲, 동굴, 사막, 용암, 시설_진, 할로윈 };
