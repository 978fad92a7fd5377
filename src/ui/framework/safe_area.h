// Keeps a part of the screen clear of a phone's notch, if the player says that there is one. Its object stretches with
// the canvas.
#pragma once

#include "engine/object.h"

class SafeArea final : public engine::Component {
public:
	void OnCreate() override;
	void LateUpdate() override;

	// On either side. Narrower screens than those of phones have no notch, and no room to spare.
	static float WidthOfNotch(const engine::Object &canvas);

private:
	void Fit();

	float _canvasWidth = 0;
};
