#pragma once

// What the choice of one card out of several is for.
enum class ChoiceRewardTitle : int { 보상선택, 동료능력개방, 흑우상보상 };
