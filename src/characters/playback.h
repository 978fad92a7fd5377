// What the playback shows beside the figures: texts that fly up, effects, and the work of items, artifacts and effects.
#pragma once

#include "engine/geometry.h"

#include <functional>
#include <string>

struct ActiveEntity;
struct CharacterHud;
enum class OneShotVfxType : int;

enum class TextType : int {
	생명력피해량,
	생명력피해량_크리티컬,
	방어도피해량,
	회복량,
	사망,
	데들리,
	효과,
	AP변동량,
	SP변동량,
	기력,
	금화,
	경험치,
	기타,
};

// Stands behind Instance while fights are shown; otherwise every call does nothing.
struct Global_VfxPool {
	static Global_VfxPool *Instance;

	virtual void EmitText(engine::Vec2 /*position*/, const std::string & /*message*/, TextType) {}
	// One after another.
	virtual void EnqueueVfxText(CharacterHud & /*hud*/, const std::string & /*message*/, TextType) {}
	virtual void LoadOneShotVfx(OneShotVfxType, engine::Vec2 /*position*/) {}
	virtual void ShakeCamera() {}
	// Plays an action that no figure does: onEvent once for each datum, onEnd once.
	virtual void ShowVfxAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd);

protected:
	~Global_VfxPool() = default;
};
