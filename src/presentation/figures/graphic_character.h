// The figure of one combatant. What it does for each action stands in the table of its kind, see figure_kind.h.
#pragma once

#include "characters/figure.h"
#include "core/ids/character_side.h"
#include "core/ids/effect_id.h"
#include "core/time_scale.h"
#include "engine/tween.h"
#include "presentation/figures/figure_kind.h"
#include "presentation/showing.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Animator;
class SortingGroup;
class Sprite;
struct Cue;
}
class Vfx_Stream;

class Graphic_Character : public Figure {
public:
	using Object = engine::Object;
	using Vec2 = engine::Vec2;

	static constexpr Vec2 allyCenter{-4.4f, -1}, enemyCenter{4.4f, -1};

	static Graphic_Character *Of(const Data_Character *who);  // null where there is none to see
	static Graphic_Character *Of(const ActiveEntity &action); // who is seen to do it
	static Graphic_Character *
	DroneOf(const ActiveEntity &action); // when it is the arbiter, whose work an artifact does

	// Once it stands on its place; the look is a picture.
	void Init(const FigureKind &itsKind, const std::string &look);

	// --- what the rules tell it
	void SetActive(bool isActive) override;
	void SetDirection(CharacterSide side) override;
	void Face(CharacterSide side) override;
	void SetColor(int color) override;
	void SetResting() override { PlayRest(); }
	void SetBearing(std::string_view bearing, bool on) override;
	std::string Appearance() const override;
	float OverHead() const override;
	void PlayAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd) override;
	void PlayAsObject(ActiveEntity *action, int dataIndex) override;
	void ReserveMove(CharacterHud *hud, Object *place, Object *hudPlace) override;
	void MoveTo(Object *place) override;
	void ShowEffect(EffectID id, int amount) override { OnEffectValueChanged(id, 0, amount); }
	void Clear_RefEffect() override;
	void On플레이어성향변동() override;
	void PlayCue(std::string_view cue) override;

	// --- where it is and aims at
	int Direction() const { return _direction; } // 1 for an ally, who looks to the right
	Vec2 HomePos() const { return _originPos; }
	Vec2 TargetPos() const { return _targetObjectPos; }
	Vec2 ApproachPos() const { return _animationTargetPos; }
	void SetTargetPos(Vec2 floorPos);
	bool AnimationSequenceExist() const { return _acting; }

	// --- for the rules of its kind
	engine::Animator &MainAnimator() const { return *_mainAnimator; }
	void Play(const char *trigger, const Ref<Showing> &showing); // the animation, at whose hits the data land
	void LeaveAtOnce();                                          // without a farewell, once its action is over
	void Dissolve();                                             // and is gone
	void FadeIn();
	void LeaveImage(); // of itself, which fades
	// Marks on the field tell where it will strike. New ones take the place of those before, and they go with it.
	void Mark(const char *stream, const std::vector<Vec2> &places);
	void Mark(const char *stream, const ActiveEntity &action); // the places that the action makes it remember
	std::optional<Vec2> TakeMark();                            // from the first on, null when there is none left
	void DropMarks();
	std::optional<Vec2> TakeAura(EffectID effect); // puts out the last one that shines for it, and says where it was

	// --- on screens and in cut-scenes
	void RefreshSkinOption();
	void StandAmongWidgets(); // behind what lies over its screen
	void SetAsStopedImage_ForUI() { DisableAnimator(); }
	void DisableAnimator();
	void PlayRest();
	void PlayTrigger_ForCutScene(const std::string &trigger, Vec2 targetPos);
	void PlayBool_ForCutScene(const std::string &key, bool isActive);
	void PlayTeleportScale_ForCutScene();

	void Update() override;
	void OnDisable() override;

private:
	struct Data_MoveReserve {
		engine::Weak<Object> Character_ReservePos, HUD_ReservePos;
	};
	struct Aura {
		const FigureKind::Aura *row;
		std::vector<EffectID> effects; // that want it now
		engine::Weak<Vfx_Stream> stream;
	};

	// --- acting
	void Act(const Ref<Showing> &showing);
	void HandleSubjectAction(const Ref<Showing> &showing);
	static engine::Cue CueFor(const Ref<Showing> &showing);
	void PlayLively(const Ref<Showing> &showing);
	void OnEndAnimation();
	void OnEnterState(const std::string &state);
	void OnCustomEvent(int number);
	void OnAnimationEvent(const std::string &name, float value);
	void SetFocus(bool isActive);
	void RaiseWeapon(bool isUp);  // before a blow, if it holds one; an animal leaps
	bool IsAboutToStrike() const; // it has gathered all that its great blow takes
	void PlaceAuras();            // those on its weapon

	// --- being hit
	void HandleObjectAction(const ActiveEntity &action, const DataEntity &datum);
	void FeelHit(const ActiveEntity &action, int damage);
	void Hold(); // stops for a moment, and makes up for it
	void OnEffectValueChanged(EffectID id, int recentValue, int currentValue);

	// --- coming and going
	bool HasLeftField() const;
	void PlayMove(const Ref<Showing> &showing);
	void PlayTeleport(const Ref<Showing> &showing);
	void SetDissolve(float part); // 0 is whole, 1 gone
	void PlayDie();
	void PlayRunaway(const Ref<Showing> &showing);
	static engine::Routine RunAway(engine::Weak<Graphic_Character> figure, Ref<Showing> showing);
	static engine::Routine Leave(engine::Weak<Graphic_Character> figure);
	static engine::Routine DeadlyBlow(engine::Weak<Graphic_Character> figure, Ref<Showing> showing);
	static engine::Routine Promotion(engine::Weak<Graphic_Character> figure, Ref<Showing> showing, bool leaves);

	const FigureKind *kind = nullptr;
	std::string _look;
	engine::Weak<engine::Animator> _mainAnimator;
	engine::Weak<engine::SortingGroup> _graphicSortingGroup;
	engine::Weak<engine::Sprite> _picture, _foot;

	bool _acting = false;
	Ref<ActiveEntity> _action; // the one whose animation plays
	const FigureKind::Act *_act = nullptr;
	std::vector<int> _eventsSeen; // of this action
	Vec2 _originPos, _targetObjectPos, _animationTargetPos;
	Ref<engine::Tween> _moveHome;
	CharacterSide _characterSide = CharacterSide::Nuetral;
	int _direction = -1;
	std::deque<Data_MoveReserve> _reservedMovePosQueue;
	std::vector<Aura> _auras;
	std::deque<engine::Weak<Vfx_Stream>> _marks;
	bool _isDead = false;
	float _heldFor = 0;
	Global_Time::TimeScaleInstance _timeScaleInstance; // of its animation
};

// For kinds of figures that remember something, see FigureKind::make.
template <class Kind> Graphic_Character &MakeFigure(engine::Object &object) { return object.Add<Kind>(); }
