// What everything that can be worked has in common.
#pragma once

#include "engine/ui/pointer.h"

namespace engine {

class Control : public Component {
public:
	void Describe(Fields &fields) override;
	void OnEnable() override;

	// Whether it can be worked at all; one that can't looks dull.
	bool IsInteractable() const { return interactable; }
	void SetInteractable(bool on);
	// Looks as dull, and is worked all the same: whoever tries is told why it's of no use now.
	void SetRefusing(bool on);
	// Also asks the opacity groups above.
	bool IsUsable() const;

private:
	void Shade();
	bool interactable = true, refusing = false, dull = false;
};

}
