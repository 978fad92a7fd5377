// Sparks, smoke, snow: many small pictures that live for a moment, as the recipes among the looks say (looks.h).
#pragma once

#include "engine/geometry.h"

#include <memory>
#include <random>
#include <string_view>
#include <vector>

namespace engine {

class Painter;
class Picture;
struct ParticleRecipe;

class Particles {
public:
	// A recipe that doesn't exist gives a plain puff.
	explicit Particles(std::string_view recipe);

	void Play();         // begins to emit, with its burst
	void StopEmitting(); // what is in the air lives on
	void Clear();
	bool IsAlive() const { return emitting || !all.empty(); }

	void SetRate(float perSecond) { rate = perSecond; }
	void SetColor(Color value) { color = value; } // multiplies that of the recipe, for particles that start from now on
	void SetPrewarm(bool on) { prewarm = on; }    // Play begins as if it had been running for a while

	void Step(float seconds);
	// Sizes and places of a recipe are in units of the world.
	void Draw(Painter &painter, const Affine &transform, Color tint = {}) const;

private:
	struct Particle {
		Vec2 position, velocity;
		Color color;
		float size, angle, turn; // degrees, degrees a second
		float age, life;
	};
	void Emit(int count);
	float Among(Vec2 range); // a number from a range

	std::shared_ptr<const ParticleRecipe> recipe;
	const Picture *picture;
	std::vector<Particle> all;
	Color color;
	float rate, due = 0, emittingFor = 0;
	bool emitting = false, prewarm;
	std::minstd_rand random;
};

}
