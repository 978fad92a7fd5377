/*
 * Plays a clip from the figure's bank when an animation event gives an operation's name and a
 * number. The bank is looked up at the first sound and kept until Init names another.
 */
#include "presentation/sound/animation_sounds.h"

#include "core/sound.h"
#include "engine/animator.h"
#include "engine/chance.h"
#include "engine/template.h"
#include "presentation/sound/sound_bank.h"

static const engine::ComponentType<AnimationSoundHandler> type{"AnimationSoundHandler"};

void AnimationSoundHandler::Describe(engine::Fields &fields) { fields("bank", bank); }

void AnimationSoundHandler::Init(std::string bankName)
{
	bank = std::move(bankName);
	sounds = nullptr;
}

void AnimationSoundHandler::OnCreate()
{
	if(auto *animator = GetObject().Get<engine::Animator>())
		animator->onEvent.Add(this,
		                      [this](const std::string &name, float value) { Play(name, static_cast<int>(value)); });
}

bool AnimationSoundHandler::Play(std::string_view operation, int id)
{
	if(!sounds)
		sounds = &SoundBank::Get(bank);
	const SoundBank::Operation *called = sounds->Find(operation);
	if(!called)
		return false;
	// The range overrides the given number: with first 3, element 2 plays clip 5, and a negative
	// element leaves the choice to chance.
	if(called->first >= 0)
		id = element >= 0 ? called->first + element : engine::RandomBetween(called->first, called->last + 1);
	SoundPlayer::Instance->PlaySFX(sounds->Clip(id));
	return true;
}
