// What an effect is: an object that shows something for a while and then goes. Each is a row of a sheet in
// assets/templates/Vfx, made from particles, a picture that moves, and a sound.
#pragma once

#include "core/ids/skill_id.h"
#include "engine/geometry.h"
#include "engine/object.h"
#include "engine/tween.h"

#include <string>
#include <vector>

namespace engine {
class Label;
class Image;
}

// Begins as soon as it was initialised and is shown, whatever comes last.
class Vfx_Base : public engine::Component {
public:
	void OnInitialized();
	void OnEnable() override { ActivateOnce(); }

protected:
	virtual float LifeTime() const { return 0; }
	virtual void Activate(); // goes after its life time

private:
	void ActivateOnce();
	bool isInit = false, isActivated = false;
};

// The part that all of the sheets share.
class Vfx_Pictured : public Vfx_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

protected:
	static void PlaySound(const std::string &name);

	std::vector<std::string> _particles; // their recipes
	std::string _picture, _motion;       // how the picture moves: a state of the animations "Vfx"
	engine::Color _color;                // of the picture
	bool _additive = false;              // made of light
	engine::Vec2 _offset;                // of particles and picture
	float _size = 1;
	float _turn = 0;    // of the picture, in degrees
	std::string _sound; // as it begins
	float _maxLifeTime = 1;
};

// Plays by itself.
class Vfx_OneShot : public Vfx_Pictured {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	virtual void SetDirection(float directionX); // 1, or -1 to mirror it

protected:
	float LifeTime() const override { return _maxLifeTime + 0.1f; }

private:
	void Play();

	float _sfxDelay = 0;
	engine::Vec2 _scatter; // so far off its place, at the most, to any side
};

// Goes on for a while, or until it is ended; then it dies away for its life time.
class Vfx_Stream : public Vfx_Pictured {
public:
	void Init(float duration); // below 0 there is no end
	void SetActiveStream(bool isActive);
	void ManualDestroy();

protected:
	float LifeTime() const override { return _maxLifeTime + _duration; }
	void Activate() override;

private:
	engine::Routine Stream();
	float _duration = 0;
};

// Flies to its target and arrives there.
class Vfx_Bullet : public Vfx_Pictured {
public:
	void Describe(engine::Fields &fields) override;
	void OnEnable() override;
	void Init(engine::Vec2 target);
	void PlayBirthSFX() const { PlaySound(_sound); }
	void ReserveBirthSFX() { _birthSfxReserved = true; } // until it is shown
	float FlightTime() const { return _flightTime; }

protected:
	void Activate() override { ShootTo(_targetPos); }
	virtual void ShootTo(engine::Vec2 target);
	void TurnTo(engine::Vec2 target);
	void OnArrive();

	float _flightTime = 1;
	engine::Ease _ease = engine::Ease::Linear;

private:
	enum DestroyAnimationType { None, FadeOut, ScaleDown };

	std::string _deathSfx, _deathEffect; // a one-shot at the place where it arrives
	int _destroyType = None;
	float _destroyTime = 0.3f;
	bool _alignToTarget = false, _alignToDeathEffect = false;
	engine::Vec2 _targetPos;
	bool _birthSfxReserved = false;
};

// A word or a number that flies up.
class Vfx_DamageText final : public Vfx_Base {
public:
	void Describe(engine::Fields &fields) override;
	void Init(const std::string &message, engine::Color color, bool useUpperMove);
	void GoAlongWith(engine::Object &bearer); // who may be pushed to another place meanwhile
	bool BearerIsGone() const { return _bearer && !_bearer->IsActive(); }
	void LateUpdate() override;

protected:
	void Activate() override;

private:
	engine::Weak<engine::Label> _refText;
	engine::Weak<engine::Object> _bearer;
	engine::Vec2 _placeOfBearer;
	bool _useUpperMove = true;
};

// The icon of a skill that somebody has lost.
class Vfx_SkillLock final : public Vfx_Base {
public:
	void Describe(engine::Fields &fields) override;
	void Init(SkillID skill);

protected:
	void Activate() override;

private:
	engine::Weak<engine::Image> _skillIcon;
};
