// The sounds of a figure's animations, which call them by operation and number. It lies beside the animator; there may
// be several, for steps, voice and class.
#pragma once

#include "engine/object.h"

class SoundBank;

class AnimationSoundHandler final : public engine::Component {
public:
	void Init(std::string bankName); // for figures that are put together by code; templates name it
	// Says whether the bank has the operation.
	bool Play(std::string_view operation, int id = 0);

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	int element = -1; // of a figure that changes it: where there is a sound for each, this one is heard

private:
	std::string bank; // "ASH_Warrior"
	const SoundBank *sounds = nullptr;
};
