/*
 * Draws a picture or a set of particles where its object stands in the world. Describe passes the
 * settings through Fields and gives the path or recipe name to SetPicture or SetRecipe, which turn
 * it into what Draw uses. Sprite only points to its picture, while ParticleEmitter owns its
 * particles and steps them by game time.
 */
#include "engine/sprite.h"

#include "engine/drawing/pictures.h"
#include "engine/template.h"
#include "engine/time.h"

namespace engine {

namespace {
const ComponentType<Sprite> spriteType{"Sprite"};
const ComponentType<ParticleEmitter> emitterType{"ParticleEmitter"};
}

void Sprite::Describe(Fields &fields)
{
	Visual::Describe(fields);
	std::string path;
	fields("picture", path);
	SetPicture(path);
	fields("flip", flip);
	fields("additive", additive);
	fields("dissolve", dissolve);
	fields("fill", fill);
}

void Sprite::SetPicture(std::string_view path) { picture = path.empty() ? nullptr : &engine::GetPicture(path); }

std::string Sprite::PicturePath() const { return picture ? picture->Path() : ""; }

void Sprite::Draw(Painter &painter, const Paint &paint) const
{
	if(!picture)
		return;
	// The paint belongs to the caller, so the sprite's settings go into a copy; a fill of 0.25
	// narrows it to a quarter.
	Paint own = paint;
	own.additive = additive;
	own.dissolve = dissolve;
	own.part.size.x = fill;
	Affine place = GetObject().World() * CanvasInWorld;
	if(flip)
		place.x = -place.x;
	painter.Draw(*picture, picture->Natural(), place, own);
}

void ParticleEmitter::Describe(Fields &fields)
{
	Visual::Describe(fields);
	std::string recipe;
	fields("recipe", recipe);
	SetRecipe(recipe);
	fields("playAtOnce", playAtOnce);
}

void ParticleEmitter::SetRecipe(std::string_view name)
{
	particles = Particles(name);
	// While inactive it only takes the recipe; OnEnable starts it later.
	if(playAtOnce && IsActive())
		particles.Play();
}

void ParticleEmitter::OnEnable()
{
	particles.Clear();
	if(playAtOnce)
		particles.Play();
}

void ParticleEmitter::Update() { particles.Step(Time::Delta()); }

void ParticleEmitter::Draw(Painter &painter, const Paint &paint) const
{
	particles.Draw(painter, GetObject().World(), paint.tint);
}

}
