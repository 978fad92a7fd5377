#include "presentation/sound/animation_sounds.h"

#include "core/sound.h"
#include "engine/animator.h"
#include "engine/chance.h"
#include "engine/template.h"
#include "presentation/sound/sound_bank.h"

static const engine::ComponentType<AnimationSoundHandler> type{"AnimationSoundHandler"};

void AnimationSoundHandler::Describe(engine::Fields &fields)
{
	fields("bank", bank);
	fields("looks", looks);
}

void AnimationSoundHandler::Init(std::string bankName, std::vector<engine::Weak<engine::Object>> elementLooks)
{
	bank = std::move(bankName);
	looks = std::move(elementLooks);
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
	if(called->first >= 0) {
		id = looks.empty() ? engine::RandomBetween(called->first, called->last + 1) : -1;
		for(std::size_t i = looks.size(); i-- > 0;)
			if(looks[i] && looks[i]->IsActive())
				id = called->first + static_cast<int>(i);
	}
	SoundPlayer::Instance->PlaySFX(sounds->Clip(id));
	return true;
}
