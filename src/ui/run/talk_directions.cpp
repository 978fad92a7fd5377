// What talks of every kind may call for. Scenes of one story stand with its figures.
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/staging.h"
#include "story/stage_directions.h"

template <Sound_Combat::BGMID music> static void PlayMusic(Who *) { PlayMusic(music); }

// A third of all life for whoever needs it most.
static void HealTheWeakest(Who *speaker)
{
	if(Who *weakest = 생명력비율이가장낮은캐릭터(CharacterSide::Ally, true); weakest && speaker)
		ActiveEntity::Create(ActiveEntity::Elf_치유의손길, speaker, weakest)
		    ->Add회복(static_cast<int>(static_cast<float>(weakest->최대생명력()) * 0.3f))
		    ->ApplyDataAndGraphic();
}

static void CaptiveRuns(Who *)
{
	if(Who *captive = Master_Combat::CombatInstance::_neutralCharacter.get())
		ActiveEntity::Create(ActiveEntity::도망, captive, captive)->ApplyDataAndGraphic();
}

static void OpenHerEyes(Who *speaker)
{
	PlayMusic<Sound_Combat::쿠엔전투>(speaker);
	Cue(GetCutSceneCharacter(0), "OpenEye");
}

static const StageDirection rows[] = {
    {"<act_elfheal_30>", {}, HealTheWeakest},
    {"<act_run_neut>", {}, CaptiveRuns},
    // A record that flickers.
    {"<act_holo_on>", {}, [](Who *speaker) { Cue(speaker, "On"); }},
    {"<act_holo_off>", {}, [](Who *speaker) { Cue(speaker, "Off"); }},
    {"<act_holo_error>", {}, [](Who *speaker) { Cue(speaker, "Error"); }},
    {"<act_holo_noise>", {}, [](Who *speaker) { Cue(speaker, "Noise"); }},
    {"<act_holo_noiseoff>", {}, [](Who *speaker) { Cue(speaker, "NoiseOff"); }},
    {"<act_holo_red>", {}, [](Who *speaker) { Cue(speaker, "Red"); }},
    {"<act_holo_exit>", {}, [](Who *speaker) { Cue(speaker, "Disappear"); }},
    {"<vfx_bgm_nothingness>", {}, PlayMusic<Sound_Combat::허무>},
    {"<vfx_bgm_selfruin>", {}, PlayMusic<Sound_Combat::자멸>},
    {"<vfx_bgm_catastrophe>", {}, PlayMusic<Sound_Combat::파국>},
    {"<vfx_bgm_sadend>", {}, PlayMusic<Sound_Combat::새드엔딩>},
    {"<vfx_bgm_queneye>", {}, OpenHerEyes},
    {"<vfx_bgm_stop>", {}, [](Who *) { Sound_Combat::Instance->StopBGM(); }},
    {"<vfx_quen_target>", {}, [](Who *) { Cue(GetCharacter(CharacterSide::Enemy, 1), "Targeted"); }},
    {"<vfx_reset_light>", {}, [](Who *) { Global_EnvironmentRenderer::CancelOverrideThemeLight(); }},
    {"<vfx_fieldwarp>", {}, [](Who *) { VfxPool::LoadOneShotVfx("Cutscene_Warp", {}); }},
};
static const Members<StageDirection> added(rows);
