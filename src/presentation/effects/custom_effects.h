// Effects with a way of their own.
#pragma once

#include "presentation/effects/effect_objects.h"

// A volley of arrows for each call; it stops raining a second after the last.
class Vfx_ArrowRain final : public Vfx_Stream {
public:
	void ActiveRain();
	void Update() override;

protected:
	void Activate() override {}

private:
	unsigned _rainCounter = 0;
	float _destroyTimer = 1;
	bool _isOver = false;
};

// Lightning that leaps from one victim to the next. It comes from where it struck last.
class Vfx_ChainLightning final : public Vfx_OneShot {
public:
	static inline engine::Vec2 LastPosition;
	void OnCreate() override;
	void SetDirection(float) override {} // it goes where it goes
};

// Lightning out of somebody's hand.
class Vfx_LightningBolt final : public Vfx_OneShot {
public:
	static inline engine::Vec2 StartPosition;
	void OnCreate() override;
	void SetDirection(float) override {}
};

// A beam that comes up slowly and holds on to somebody, wherever they go.
class Vfx_DoctorLaser final : public Vfx_Stream {
public:
	void OnCreate() override;
	void Align(engine::Object &target);
	void ScaleDecrease(); // it narrows
	void Update() override;

private:
	engine::Weak<engine::Object> _alignTarget;
	float _width = 1;
};

// Burns away once it has fallen.
class Vfx_ClownCoin final : public Vfx_OneShot {
public:
	void OnCreate() override;
};

// Swerves up or down on its way.
class Vfx_MagicMissile final : public Vfx_Bullet {
public:
	void Describe(engine::Fields &fields) override;

protected:
	void Activate() override;
	void ShootTo(engine::Vec2 target) override;

private:
	float _blendMin = 3, _blendMax = 5;
};
