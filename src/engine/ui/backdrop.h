// A picture behind everything: it is stretched where the window is wider or higher than the picture.
#pragma once

#include "engine/object.h"

namespace engine {

class Backdrop final : public Component {
public:
	void OnEnable() override { Fit(); }
	void LateUpdate() override { Fit(); }

private:
	void Fit();
};

}
