// Keeps a part of the screen clear of the notch and the round corners of a phone. Its object stretches with the canvas.
#pragma once

#include "engine/ui/layout.h"

namespace engine {

class SafeArea final : public Component {
public:
	void Describe(Fields &fields) override;
	void LateUpdate() override { Fit(); }
	void Fit();

	bool sideways = true, upright = true; // which sides it minds

	// What the device hides at the edges, in units of the canvas.
	static void SetHidden(const Margins &edges);
};

}
