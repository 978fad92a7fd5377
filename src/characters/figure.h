// What the rules tell the figure of a character and its display on the screen. In a fight without a window nobody
// stands behind them, and every call does nothing.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

struct ActiveEntity;
struct CharacterHud;
struct Data_Character;
struct Graphic_WorldScarlett;
enum class CharacterID : int;
enum class CharacterSide : int;
enum class EffectID : int;

// A character's figure on the combat stage.
struct Figure : engine::Component {
	virtual void SetActive(bool) {}
	virtual void SetDirection(CharacterSide) {} // it belongs to this side, and looks at the other
	virtual void Face(CharacterSide) {}         // looks as those of this side do, whoever it belongs to
	virtual void SetColor(int) {}               // of the kinds that come in several colours
	virtual void SetResting() {}
	virtual void SetBearing(std::string_view, bool) {}    // "Ready" to act, "Wounded"
	virtual std::string Appearance() const { return {}; } // who it is, in which clothes or colour
	virtual float OverHead() const { return 0; }          // where something can hover above its place
	// Plays an action that its character does: calls onEvent once for each datum as it lands, and onEnd once.
	virtual void PlayAsSubject(ActiveEntity *, std::function<void()> onEvent, std::function<void()> onEnd);
	virtual void PlayAsObject(ActiveEntity *, int /*dataIndex*/) {} // reacts to what it gets
	// Moves to the place of its character, with the display, once the action that moved it is played.
	virtual void ReserveMove(CharacterHud *, engine::Object * /*place*/, engine::Object * /*hudPlace*/) {}
	virtual void MoveTo(engine::Object * /*place*/) {} // at once
	virtual void ShowEffect(EffectID, int /*amount*/) {} // that its character had before it was there
	virtual void Clear_RefEffect() {}
	virtual void On플레이어성향변동() {}
	virtual void PlayCue(std::string_view) {} // a moment in a story that its kind knows by name

	std::function<void()> onAppear;  // the first time that a hidden figure is shown
	std::function<void()> onDestroy; // once the figure has left the stage for good
};

// Hit points, block and effects of one character.
struct CharacterHud : engine::Component {
	virtual void Init(Data_Character *) {}
	virtual engine::Vec2 방어도UI위치() const { return {}; } // in the world, where losses of block fly up
	virtual engine::Vec2 철갑UI위치() const { return {}; }
	virtual void Refresh철갑(int /*value*/) {}
	virtual void SetHp임계점UI(float /*part*/) {}         // marks a part of the hit points that matters to a skill
	virtual void SetGlow(std::optional<engine::Color>) {} // so few hit points that a skill would finish them
	virtual void HideEffectList_ForCutScene() {}
};

// Makes them. Null where there are none.
struct FigureLoader {
	static FigureLoader *Instance;
	virtual Figure *LoadCharacterGraphic(CharacterID, engine::Object * /*place*/, std::optional<int> /*skin*/ = {})
	{
		return nullptr;
	}
	virtual CharacterHud *LoadCombatHUD(engine::Object * /*place*/) { return nullptr; }
	virtual Graphic_WorldScarlett *LoadWorldCharacter(CharacterID) { return nullptr; } // the hero on the board

protected:
	~FigureLoader() = default;
};
