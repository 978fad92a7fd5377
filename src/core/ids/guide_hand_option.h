// What the pointing hand of a lesson shows besides itself.
#pragma once

enum class GuideHandOption : int { None = 0, LongTouch = 1, UseGuideBoxForEffectIcon = 2 };
