// A picture behind everything: it is stretched where the window is wider or higher than the picture. One with people in
// it keeps its shape, and leaves what is above and below it to the ground.
#pragma once

#include "engine/object.h"

namespace engine {

class Backdrop final : public Component {
public:
	void Describe(Fields &fields) override;
	void OnEnable() override { Fit(); }
	void LateUpdate() override { Fit(); }

private:
	void Fit();

	bool keepsShape = false;
};

}
