#include "presentation/combat_background.h"

#include "campaign/world.h"
#include "core/ids/floor_theme.h"
#include "core/main_camera.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/ui/graphic.h"
#include "presentation/environment_renderer.h"

using namespace engine;

static const ComponentType<Graphic_CombatBG> type{"Graphic_CombatBG"};
static Weak<Graphic_CombatBG> present;

static std::string PlaceOfFloor()
{
	static constexpr const char *places[] = {"Facility", "Forest",       "Cave",     "Desert",
	                                         "Lava",     "TrueFacility", "Halloween"};
	return places[static_cast<int>(Global_CampaignData::월드::현재테마())];
}

void Graphic_CombatBG::Describe(Fields &fields)
{
	fields("overlay", _bgOverlay);
	fields("additiveOverlay", _bgOverlay_Additive);
}

void Graphic_CombatBG::OnCreate() { present = this; }
void Graphic_CombatBG::OnStart() { Show(PlaceOfFloor()); }

void Graphic_CombatBG::Show(const std::string &place)
{
	if(_currentBG)
		_currentBG->Destroy();
	_currentBG = &Instantiate("Combat/Place/" + place, &GetObject());
	_currentBG->SetAsFirst();
	MainCamera::RegisterBGRectForShake(_currentBG);
}

void Graphic_CombatBG::ChangeBG(CombatBgType type)
{
	if(!present)
		return;
	switch(type) {
	case Elf:
		return present->Show("Elf");
	case Floor7:
		Global_EnvironmentRenderer::ChangeTo7thLight();
		return present->Show("TrueFacility");
	case EndOfLava:
		return present->Show("EndOfLava");
	case Ice:
		return present->Show("Ice");
	}
	present->Show(PlaceOfFloor());
}

void Graphic_CombatBG::SetAsBlizzard()
{
	if(present)
		present->_bgOverlay_Additive->GetObject().SetActive(true);
}

// --- the veil

void Graphic_CombatBG::DimBG(float time)
{
	if(present)
		present->Veil({0, 0, 0, 0}, {0, 0, 0, 0.7f}, 0.3f, time, 0.3f);
}
void Graphic_CombatBG::DimBG_SlowEnd(float time)
{
	if(present)
		present->Veil({0, 0, 0, 0}, {0, 0, 0, 0.7f}, 0.3f, time, 2);
}
void Graphic_CombatBG::WhiteOut()
{
	if(present)
		present->Veil({1, 1, 1, 0.6f}, {1, 1, 1, 0.6f}, 0, 0, 0.5f);
}

void Graphic_CombatBG::Veil(Color from, Color to, float fadeIn, float stay, float fadeOut)
{
	Routines::Stop(_veiling);
	_veiling = StartRoutine(Fade(from, to, fadeIn, stay, fadeOut));
}

Routine Graphic_CombatBG::Fade(Color from, Color to, float fadeIn, float stay, float fadeOut)
{
	Graphic &veil = *_bgOverlay;
	const auto fadeTo = [&veil](Color color, float seconds) {
		Animate(veil, seconds, color, &Graphic::GetColor, &Graphic::SetColor);
	};
	Tweens::Stop(veil);
	veil.SetColor(from);
	veil.GetObject().SetActive(true);
	if(fadeIn > 0) {
		fadeTo(to, fadeIn);
		co_await Seconds(fadeIn);
	}
	if(stay > 0)
		co_await Seconds(stay);
	fadeTo(to.WithAlpha(0), fadeOut);
	co_await Seconds(fadeOut);
	veil.GetObject().SetActive(false);
}
