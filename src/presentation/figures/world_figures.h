// Quen as the tutorial meets her on the board; the hero there is a Graphic_WorldScarlett.
#pragma once

#include "engine/object.h"

struct Graphic_WorldScarlett;

class Graphic_WorldQuen final : public engine::Component {
public:
	void Init(Graphic_WorldScarlett *newbie) { _newbie = newbie; }
	void SetSpell(); // heals the hero
	engine::Vec2 GetTextBubblePos() const { return GetObject().Position() + engine::Vec2{-0.1f, 1.45f}; }

private:
	void CreateMagicEffect();

	engine::Weak<Graphic_WorldScarlett> _newbie;
};
