/*
 * Colours the lights by hour and floor and switches the particles in the air. Two paths lead
 * through the same helpers: when a scene loads, InitEnvironment sets everything at once, and when
 * the time changes, RefreshEnvironment fades the lights and lets the weather come and go. While a
 * story overrides the light, the second path does nothing at all, and cancelling the override runs
 * it once to catch up. The static calls reach the renderer that was created last through a weak
 * pointer.
 */
#include "presentation/environment_renderer.h"

#include "campaign/environment.h"
#include "campaign/world.h"
#include "core/ids/floor_theme.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/tween.h"

#include <algorithm>

using namespace engine;
using Global_CampaignData::월드;
using Global_CampaignData::환경;

static const ComponentType<Global_EnvironmentRenderer> type{"Global_EnvironmentRenderer"};
static Weak<Global_EnvironmentRenderer> present;

// Only what is set up from outside is listed; the override flag and the routines in ending are
// state of the running game.
void Global_EnvironmentRenderer::Describe(Fields &fields)
{
	fields("fireflies", _lightBug.particles);
	fields("rain", _rainParticle.particles);
	fields("fog", _fogParticle.particles);
	fields("heat", _hotParticle.particles);
	fields("blizzard", _blizzard.particles);
	fields("light", _globalLight);
	fields("lightOnFigures", _lightOnFigures);
	fields("figureLight", _characterLayerLight);
	fields("commonLights", _commonLightsParent);
	fields("lightsOf7thFloor", _7thLightsParent);
	fields("morning", _colorMorning);
	fields("day", _colorDay);
	fields("evening", _colorEvening);
	fields("night", _colorNight);
	fields("floors", _overlayThemes);
}

void Global_EnvironmentRenderer::OnCreate()
{
	present = this;
	using UI = Global_UIEventSystem;
	UI::Register_UIEvent(UIEventID::WorldCombat_On시간변동, this, &Global_EnvironmentRenderer::RefreshEnvironment);
	UI::Register_UIEvent(UIEventID::World_On월드씬로드, this, &Global_EnvironmentRenderer::InitEnvironment);
	UI::Register_UIEvent(UIEventID::Combat_On전투씬로드, this, &Global_EnvironmentRenderer::InitEnvironment);
}

void Global_EnvironmentRenderer::InitEnvironment()
{
	const FloorTheme theme = 월드::현재테마();
	UseLights(theme == FloorTheme::시설_진);
	// A fade still running would go on writing its own colour over the one set here, so it is
	// stopped first.
	for(Light *light : {_globalLight.Get(), _lightOnFigures.Get()}) {
		Tweens::Stop(*light);
		light->SetColor(GetColorOfTime(환경::currentTimeForGraphic()));
	}
	SetThemeOverlay(월드::CurrentFloor());
	RefreshThemeWeather(theme, true);
	RefreshLightBugs();
}

void Global_EnvironmentRenderer::RefreshEnvironment()
{
	if(_isOverride진행중)
		return;
	FadeLight(GetColorOfTime(환경::currentTimeForGraphic()));
	SetThemeOverlay(월드::CurrentFloor());
	RefreshThemeWeather(월드::현재테마(), false);
	RefreshLightBugs();
}

// --- light

Color Global_EnvironmentRenderer::GetColorOfTime(int currentTime) const
{
	// Eight steps of time make 1. Time 3 gives 0.375, which is 0.9375 of the way from morning to
	// day; time 5 gives 0.625, which is 0.5625 of the way from day to evening. Time 6 falls below
	// the 0.8 where night begins to mix in, and the clamp keeps it at pure evening. From 8 on it
	// is night.
	const float x = static_cast<float>(currentTime) * 0.125f;
	const auto way = [](float value) { return std::clamp(value, 0.f, 1.f); };
	if(x < 0.5f)
		return Lerp(_colorMorning, _colorDay, way(x * 2.5f));
	if(x < 0.75f)
		return Lerp(_colorDay, _colorEvening, way((x - 0.4f) * 2.5f));
	if(x < 1)
		return Lerp(_colorEvening, _colorNight, way((x - 0.8f) * 5));
	return _colorNight;
}

void Global_EnvironmentRenderer::FadeLight(Color to)
{
	const auto fade = [](Light &light, Color color) {
		Tweens::Stop(light); // the newest light wins
		Animate(light, 1, color, &Light::GetColor, &Light::SetColor)->With(Ease::Linear);
	};
	fade(*_globalLight, to);
	// Faces can still be read when a story colours the scene.
	fade(*_lightOnFigures, _isOverride진행중 ? Lerp(to, Color{}, 0.55f) : to);
}

void Global_EnvironmentRenderer::SetThemeOverlay(int floor)
{
	// A floor without an entry leaves the light in the colour it had.
	if(floor >= 0 && floor < static_cast<int>(_overlayThemes.size()))
		_characterLayerLight->SetColor(_overlayThemes[floor]);
}

void Global_EnvironmentRenderer::UseLights(bool of7thFloor)
{
	_commonLightsParent->SetActive(!of7thFloor);
	_7thLightsParent->SetActive(of7thFloor);
}

void Global_EnvironmentRenderer::ChangeTo7thLight()
{
	if(present)
		present->UseLights(true);
}

void Global_EnvironmentRenderer::OverrideThemeLight(Color color)
{
	if(!present)
		return;
	// Set before the fade, because FadeLight reads it to soften the colour on the figures.
	present->_isOverride진행중 = true;
	present->FadeLight(color);
}

void Global_EnvironmentRenderer::CancelOverrideThemeLight()
{
	if(!present)
		return;
	// Cleared first, or RefreshEnvironment would return at once and the story's colour would stay.
	present->_isOverride진행중 = false;
	present->RefreshEnvironment();
}

// --- weather

void Global_EnvironmentRenderer::RefreshThemeWeather(FloorTheme theme, bool immediatePlay)
{
	Air *air = nullptr;
	switch(theme) {
	case FloorTheme::숲:
		air = &_rainParticle;
		break;
	case FloorTheme::동굴:
		air = &_fogParticle;
		break;
	case FloorTheme::사막:
	case FloorTheme::용암:
		air = &_hotParticle;
		break;
	default:
		// Other themes have no weather of their own, and no emitter is touched for them.
		return;
	}
	ParticleEmitter &particles = *air->particles;
	// A Hide left over from an earlier change would switch the emitter off up to a second after it
	// has started again.
	Routines::Stop(air->ending);
	if(환경::기상효과상태() >= 1) {
		// When a scene loads, the air is already full; when the weather turns, it fills bit by
		// bit.
		particles.SetPrewarm(immediatePlay);
		particles.GetObject().SetActive(true);
		particles.Play();
	} else if(immediatePlay) {
		particles.GetObject().SetActive(false);
	} else {
		// The object stays active for another second after the emitter has stopped, so that the
		// weather doesn't vanish at one blow.
		particles.Stop();
		air->ending = StartRoutine(Hide(air));
	}
}

Routine Global_EnvironmentRenderer::Hide(Air *air)
{
	co_await Seconds(1);
	air->particles->GetObject().SetActive(false);
}

void Global_EnvironmentRenderer::RefreshLightBugs() { _lightBug.particles->GetObject().SetActive(환경::is밤()); }

void Global_EnvironmentRenderer::Blizzard()
{
	if(!present || Global_SceneManager::CurrentScene() != SceneType::Combat)
		return;
	// The blizzard takes the place of all other weather, fireflies included, without any fading.
	for(const Air *air : {&present->_lightBug, &present->_rainParticle, &present->_fogParticle, &present->_hotParticle})
		air->particles->GetObject().SetActive(false);
	present->_blizzard.particles->GetObject().SetActive(true);
	Sound_Combat::Instance->PlayBlizzard();
}

// --- colours

void Global_PP::SetActiveGrayscale(bool isActive)
{
	// Without a main camera the call has no effect, and it isn't remembered for a later one.
	if(Camera *camera = Camera::Main())
		camera->grayscale = isActive ? 1.f : 0.f;
}
