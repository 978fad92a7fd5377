// What can be drawn from the legacy: something for all later runs, or things to take along.
#pragma once

enum class GachaType : int { 컨텐츠해금, 재화 };
