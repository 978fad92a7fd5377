// Shows newcomers one hint at a time when the lobby opens: see guide.cpp.
#pragma once

#include "engine/life.h"

namespace engine {
class Button;
}

enum class LobbyTutorialObjectID : int { 업적버튼, 유산탭버튼 };

struct Global_LobbyGuideChecker {
	static void RegisterTutorialObject(LobbyTutorialObjectID id, engine::Button *button); // the latest one counts
	static engine::Button *GetTutorialObject(LobbyTutorialObjectID id); // null when it isn't there
	static void Check_On로비씬진입();
};
