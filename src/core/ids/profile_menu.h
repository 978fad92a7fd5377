// The pages of the profile.
#pragma once

enum class ProfileMenu : int { 스킨, 통계, 기록, 인벤토리, 해금 };
