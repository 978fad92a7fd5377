// Something to press. It shows that it is held and does its work when let go.
#pragma once

#include "engine/ui/control.h"

#include <functional>

namespace engine {

class Button : public Control, public PointerListener {
public:
	void Describe(Fields &fields) override;
	void OnDisable() override;

	Listeners<> onClick; // Set replaces what an earlier use of the same button left there

	// The picture that it is known by, for screens that colour it; without one of its own, that of its object.
	Graphic *GetGraphic() const;
	void SetColor(Color color);

	// Answers every click on any button, before its own listeners: for the sound of the whole game.
	static std::function<void(Button &)> onAnyClick;
	bool quiet = false;  // not this one: its work has a sound of its own
	bool isRead = false; // has words to weigh: a finger that rests on them has not decided yet

	void OnPress(const PointerEvent &event) override;
	void OnRelease(const PointerEvent &event) override;
	void OnPressLost() override;
	void OnClick(const PointerEvent &event) override;

private:
	void PushTo(float depth, float seconds);
	void SetDepth(float depth);

	Weak<Graphic> graphic;
	float depth = 0; // how far it is pushed in
	Vec2 size{1, 1}, shown{1, 1};
};

}
