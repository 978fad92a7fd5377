// The sounds of a figure's animations, which call them by operation and number. It lies beside the animator; there may
// be several, for steps, voice and class.
#pragma once

#include "engine/object.h"

class SoundBank;

class AnimationSoundHandler final : public engine::Component {
public:
	// For figures that are put together by code; templates name the same fields.
	void Init(std::string bankName, std::vector<engine::Weak<engine::Object>> elementLooks = {});
	// Says whether the bank has the operation.
	bool Play(std::string_view operation, int id = 0);

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

private:
	std::string bank; // "ASH_Warrior"
	// The looks of a figure that changes its element. Where there are some, ranges follow the look that is shown.
	std::vector<engine::Weak<engine::Object>> looks;
	const SoundBank *sounds = nullptr;
};
