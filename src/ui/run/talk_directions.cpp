// What talks of every kind may call for. Scenes of one story stand with its figures.
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/staging.h"
#include "story/stage_directions.h"

// Each track gets a function of its own that fits the table, whose functions take a speaker and no
// track. The speaker isn't used.
template <Sound_Combat::BGMID music> static void PlayMusic(Who *) { PlayMusic(music); }

// The eyes are those of cutscene character 0, whoever speaks. The speaker is handed on only
// because PlayMusic takes one.
static void OpenHerEyes(Who *speaker)
{
	PlayMusic<Sound_Combat::쿠엔전투>(speaker);
	Cue(GetCutSceneCharacter(0), "OpenEye");
}

// The act rows cue the figure of whoever speaks. The vfx rows take no notice of the speaker and
// work on something fixed: the music, the light, an effect or enemy 1.
static const StageDirection rows[] = {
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
// Built from the rows when the program sets up its statics, which goes from top to bottom within a
// file, so it has to stand below them.
static const Members<StageDirection> added(rows);
