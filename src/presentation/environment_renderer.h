// The light of the hour and the weather of the floor, in the world and in fights.
// All static calls are fine without one.
#pragma once

#include "engine/object.h"

#include <vector>

namespace engine {
class Camera;
class Light;
class ParticleEmitter;
}
enum class FloorTheme : int;

class Global_EnvironmentRenderer : public engine::Component {
public:
	static void ChangeTo7thLight();
	// For cut-scenes: the light stays as it is told, whatever the hour.
	static void OverrideThemeLight(engine::Color color);
	static void CancelOverrideThemeLight();
	static void Blizzard(); // in fights only

	engine::Color GetColorOfTime(int currentTime) const;

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

private:
	// Something in the air that comes and goes.
	struct Air {
		engine::Weak<engine::ParticleEmitter> particles;
		engine::RoutineHandle ending;
	};
	void InitEnvironment();
	void RefreshEnvironment();
	void SetThemeOverlay(int floor);
	void RefreshThemeWeather(FloorTheme theme, bool immediatePlay);
	void RefreshLightBugs();
	void FadeLight(engine::Color to);
	void UseLights(bool of7thFloor);
	engine::Routine Hide(Air *air);

	Air _lightBug, _rainParticle, _fogParticle, _hotParticle, _blizzard;
	engine::Weak<engine::Light> _globalLight, _lightOnFigures, _characterLayerLight;
	engine::Weak<engine::Object> _commonLightsParent, _7thLightsParent;
	engine::Color _colorMorning, _colorDay, _colorEvening, _colorNight;
	std::vector<engine::Color> _overlayThemes; // of the figures, by floor
	bool _isOverride진행중 = false;
};

// Takes the colours out of what the camera sees.
struct Global_PP {
	static void SetActiveGrayscale(bool isActive);
};
