// How good or evil the player has been shows on the hero, on the board and in fights.
#pragma once

#include "engine/object.h"

#include <vector>

class Graphic_VpCharacter final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override { On플레이어성향변동(); }

	void On플레이어성향변동();
	static void Refresh(const engine::Object &figure); // those that have no such look stay as they are

private:
	std::vector<engine::Weak<engine::Object>> _defaultVpObjects, _goodVpObjects, _evilVpObjects;
};
