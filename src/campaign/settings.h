// What the player has chosen in the settings, as far as the game asks for it.
#pragma once

namespace Global_UserData {

struct 설정 {
	static inline bool smartKey = false; // a choice that has only one answer is made without a tap
	static inline bool notch = false;    // screens keep clear of the device's notch
};

}
