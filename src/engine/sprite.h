// Pictures and particles that stand in the world, measured in its units. Widgets have Image instead.
#pragma once

#include "engine/drawing/particles.h"
#include "engine/visual.h"

#include <string>
#include <string_view>

namespace engine {

class Picture;

class Sprite : public Visual {
public:
	void Describe(Fields &fields) override;
	void Draw(Painter &painter, const Paint &paint) const override;

	void SetPicture(std::string_view path); // "" shows nothing
	std::string PicturePath() const;
	void SetDissolve(float value) { dissolve = value; }

	bool flip = false;     // mirrored, left and right
	bool additive = false; // adds light to what is behind it
	float dissolve = 0;    // 0 is whole, 1 burnt away
	float fill = 1;        // this part of it shows, from the left

private:
	const Picture *picture = nullptr;
};

class ParticleEmitter : public Visual {
public:
	void Describe(Fields &fields) override;
	void OnEnable() override; // begins anew each time it is shown, unless it waits to be played
	void Update() override;
	void Draw(Painter &painter, const Paint &paint) const override;

	void SetRecipe(std::string_view name);
	void Play() { particles.Play(); }
	void Stop() { particles.StopEmitting(); } // what is in the air lives on
	bool IsAlive() const { return particles.IsAlive(); }
	void SetRate(float perSecond) { particles.SetRate(perSecond); }
	void SetPrewarm(bool on) { particles.SetPrewarm(on); }

	bool playAtOnce = true;

private:
	Particles particles{""};
};

}
