// Makes the effects of a scene, and the texts that fly up in it. It lies on the scene's canvas for effects.
// Effects are named as in assets/templates/Vfx. All static calls are fine without a pool; they give null then.
#pragma once

#include "characters/playback.h"
#include "engine/geometry.h"
#include "engine/object.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Sprite;
}
class Vfx_Bullet;
class Vfx_DamageText;
class Vfx_OneShot;
class Vfx_Stream;
enum class SkillID : int;

class VfxPool final : public engine::Component, public Global_VfxPool {
public:
	using Object = engine::Object;
	using Vec2 = engine::Vec2;

	VfxPool();
	~VfxPool() override;
	void OnCreate() override;

	// --- texts
	void EmitText(Vec2 position, const std::string &message, TextType type) override;
	void EnqueueVfxText(CharacterHud &hud, const std::string &message, TextType type) override;
	void EnqueueWorldVfxText(Vec2 position, const std::string &message, TextType type);
	static engine::Color GetColor(TextType type);
	static float GetSize(TextType type);

	// --- effects. Without a parent they lie above all figures.
	static Vfx_OneShot *LoadOneShotVfx(std::string_view name, Vec2 position, Object *parent = nullptr);
	void LoadOneShotVfx(OneShotVfxType type, Vec2 position) override;
	// Before the widgets of a screen, whose units are smaller.
	static void LoadOneShotVfxOnScreen(std::string_view name, Vec2 position, Object &screen);
	// Below 0 seconds it lasts until it is ended. It goes along with the parent.
	static Vfx_Stream *LoadStreamVfx(std::string_view name, float duration, Object &parent, Vec2 offset);
	// One that stands by itself ends with the fight at the latest.
	static Vfx_Stream *LoadStreamVfx(std::string_view name, float duration, Vec2 position);
	// One that isn't activated flies as soon as it is shown.
	static Vfx_Bullet *LoadBulletVfx(std::string_view name, Vec2 start, Vec2 target, bool activate = true);
	static Vfx_Bullet *LoadBulletVfx(std::string_view name, Vec2 start); // waits for its Init
	static void LoadSkillLockVfx(Vec2 position, SkillID skill);

	void ShakeCamera() override;
	void ShowVfxAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd) override;

private:
	// Texts over one place, which come one after another.
	struct VfxQueue {
		std::deque<engine::Weak<Vfx_DamageText>> waiting;
		bool routineAlive = false;
	};
	Vfx_DamageText &MakeText(Vec2 position, float size);
	Vfx_DamageText &Enqueue(VfxQueue &queue, Vec2 position, const std::string &message, TextType type);
	engine::Routine Emit(VfxQueue *queue);

	engine::Weak<Object> _vfxParent;
	std::map<const CharacterHud *, VfxQueue> _vfxQueues;
	VfxQueue _worldVfxQueue;
	std::vector<engine::Weak<Object>> _restingTexts;
};
