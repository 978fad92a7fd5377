/*
 * Emits, moves and paints the particles of one source by a shared recipe. Play starts the source
 * with its burst; after that a Step moves and ages what exists, drops what has lived out its life
 * and only then emits more, so that new particles start at age 0. Draw changes nothing: it works
 * out size, colour and fading from how much of its life a particle has behind it.
 */
#include "engine/drawing/particles.h"

#include "engine/drawing/looks.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/pictures.h"

#include <algorithm>

namespace engine {

constexpr size_t mostParticles = 500; // of one source

static std::shared_ptr<const ParticleRecipe> RecipeFor(std::string_view name)
{
	if(auto found = FindParticleRecipe(name))
		return found;
	ParticleRecipe puff;
	puff.picture = "Particle/Glow";
	puff.burst = 8;
	puff.duration = 0.1f;
	puff.speed = {0.5f, 1.5f};
	return std::make_shared<ParticleRecipe>(puff);
}

// The seed differs for each, so that two fires side by side don't flicker alike; it is the same in each run.
Particles::Particles(std::string_view name)
    : recipe(RecipeFor(name)), picture(&GetPicture(recipe->picture)), rate(recipe->rate), prewarm(recipe->prewarm)
{
	static unsigned count = 0;
	// Counted up before its first use, as this generator treats the seeds 0 and 1 alike.
	random.seed(++count);
}

float Particles::Among(Vec2 range) { return Lerp(range.x, range.y, static_cast<float>(random() % 10001) / 10000); }

void Particles::Emit(int count)
{
	for(; count > 0 && all.size() < mostParticles; --count) {
		Particle particle{};
		particle.position = {recipe->area.x * Among({-0.5f, 0.5f}), recipe->area.y * Among({-0.5f, 0.5f})};
		particle.velocity = Affine::From({}, Among(recipe->direction), {1, 1}).x * Among(recipe->speed);
		particle.color = color;
		// In a mixed recipe a particle keeps one colour for life. Otherwise Draw leads it through
		// all of them.
		if(recipe->mixed && !recipe->colors.empty())
			particle.color = color * recipe->colors[random() % recipe->colors.size()];
		particle.size = Among(recipe->size);
		particle.angle = Among(recipe->angle);
		particle.turn = Among(recipe->turn);
		particle.life = Among(recipe->life);
		all.push_back(particle);
	}
}

void Particles::Play()
{
	emitting = true;
	emittingFor = due = 0;
	Emit(static_cast<int>(recipe->burst));
	if(prewarm)
		for(float time = 0; time < recipe->life.y; time += 0.1f)
			Step(0.1f);
}

void Particles::StopEmitting() { emitting = false; }

void Particles::Clear()
{
	emitting = false;
	all.clear();
}

void Particles::Step(float seconds)
{
	if(seconds <= 0)
		return;
	// Without the limit, a drag of 3 and a step of half a second would give -0.5 and send the
	// particles backwards.
	const float slower = std::max(0.f, 1 - recipe->drag * seconds);
	for(Particle &particle : all) {
		particle.age += seconds;
		particle.velocity = particle.velocity * slower + recipe->gravity * seconds;
		particle.position += particle.velocity * seconds;
		particle.angle += particle.turn * seconds;
	}
	std::erase_if(all, [](const Particle &particle) { return particle.age >= particle.life; });

	if(!emitting)
		return;
	emittingFor += seconds;
	// At a rate of 30 and 60 steps a second, due goes from 0.5 to 1, so every second step emits
	// one. The fraction is carried over, and the limit keeps a long step from asking for more than
	// a source may have.
	due = std::min(due + rate * seconds, static_cast<float>(mostParticles));
	const int whole = static_cast<int>(due);
	due -= static_cast<float>(whole);
	Emit(whole);
	emitting = recipe->duration <= 0 || emittingFor < recipe->duration;
}

void Particles::Draw(Painter &painter, const Affine &transform, Color tint) const
{
	const float wide = picture->Size().x / picture->Size().y;
	for(const Particle &particle : all) {
		const float way = particle.age / particle.life;
		const float size = particle.size * Lerp(1, recipe->grow, way);
		Paint paint{.tint = particle.color * tint, .additive = recipe->additive};
		if(!recipe->mixed && !recipe->colors.empty()) {
			// With three colours and three quarters of life gone, this is 1.5: halfway between the
			// second and the third.
			const float at = way * static_cast<float>(recipe->colors.size() - 1);
			const size_t from = static_cast<size_t>(at), to = std::min(from + 1, recipe->colors.size() - 1);
			paint.tint = paint.tint * Lerp(recipe->colors[from], recipe->colors[to], at - static_cast<float>(from));
		}
		if(way < recipe->fade.x)
			paint.tint.a *= way / recipe->fade.x;
		if(1 - way < recipe->fade.y)
			paint.tint.a *= (1 - way) / recipe->fade.y;
		const Vec2 box{size * wide, size};
		painter.Draw(*picture, {-box / 2, box}, transform * Affine::From(particle.position, particle.angle, {1, 1}),
		             paint);
	}
}

}
