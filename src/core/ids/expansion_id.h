// Content that live events add to a run.
#pragma once

enum class ExpansionID : int { 할로윈2021 };
