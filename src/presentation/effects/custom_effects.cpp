/*
 * Gives single effects a movement or an end of their own on top of the life they share with
 * others. Beams and bolts let the base class build the object Picture first and then stretch it
 * between two places; where a bolt comes from is a static that has to be set before it is created.
 * The rest add tweens or a timer to what the base class already runs.
 */
#include "presentation/effects/custom_effects.h"

#include "engine/chance.h"
#include "engine/drawing/pictures.h"
#include "engine/fade.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/time.h"

#include <cmath>

using namespace engine;

namespace {

const ComponentType<Vfx_ArrowRain> arrowRain{"Vfx_ArrowRain"};
const ComponentType<Vfx_ChainLightning> chainLightning{"Vfx_ChainLightning"};
const ComponentType<Vfx_LightningBolt> lightningBolt{"Vfx_LightningBolt"};
const ComponentType<Vfx_DoctorLaser> doctorLaser{"Vfx_DoctorLaser"};
const ComponentType<Vfx_ClownCoin> clownCoin{"Vfx_ClownCoin"};
const ComponentType<Vfx_MagicMissile> magicMissile{"Vfx_MagicMissile"};

// The picture of an effect reaches from the effect to another place.
void Stretch(Object &effect, Vec2 way, float width = 1)
{
	Object *picture = effect.Find("Picture");
	const Sprite *sprite = picture ? picture->GetBelow<Sprite>() : nullptr;
	if(!sprite)
		return;
	// How long the picture is in the world at scale 1. One of length 2 on a way of 6 is scaled by
	// 3 and put at half the way, so that its ends meet both places.
	const float length = GetPicture(sprite->PicturePath()).Size().x * CanvasInWorld.x.x;
	picture->SetLocalPosition(way / 2);
	picture->SetRotation(std::atan2(way.y, way.x) * 57.29578f);
	picture->SetScale({std::max(way.Length(), 0.01f) / length, width});
}

}

// --- arrows from above

void Vfx_ArrowRain::ActiveRain()
{
	const auto volleys = GetObject().GetAllBelow<ParticleEmitter>(true);
	if(!volleys.empty())
		volleys[_rainCounter++ % volleys.size()]->Play();
	PlaySound(_sound);
	_destroyTimer = 1;
}

void Vfx_ArrowRain::Update()
{
	_destroyTimer -= Time::Delta();
	if(_destroyTimer <= 0 && !std::exchange(_isOver, true))
		ManualDestroy();
}

// --- lightning

void Vfx_ChainLightning::OnCreate()
{
	Vfx_OneShot::OnCreate();
	const Vec2 here = GetObject().Position();
	// Reads the last place and stores this one in a single step. From x 2 to x 5 the way is -3:
	// the bolt reaches back from the new victim, and stays level.
	Stretch(GetObject(), {std::exchange(LastPosition, here).x - here.x, 0});
}

void Vfx_LightningBolt::OnCreate()
{
	Vfx_OneShot::OnCreate();
	Stretch(GetObject(), StartPosition - GetObject().Position());
}

// --- a beam that holds on to somebody

void Vfx_DoctorLaser::OnCreate()
{
	Vfx_Stream::OnCreate();
	Sprite &beam = *GetObject().GetBelow<Sprite>();
	beam.SetColor(_color.WithAlpha(0));
	ColorTo(beam, _color, 1);
}

void Vfx_DoctorLaser::Align(Object &target)
{
	_alignTarget = &target;
	Update();
}

void Vfx_DoctorLaser::ScaleDecrease()
{
	Tweens::Start(*this, 3, [this] { return [this](float way) { _width = 1 - 0.3f * way; }; })->With(Ease::InCubic);
}

void Vfx_DoctorLaser::Update()
{
	if(_alignTarget)
		Stretch(GetObject(), _alignTarget->Position() + Vec2{0, 1} - GetObject().Position(), _width);
}

// --- a coin that has decided

void Vfx_ClownCoin::OnCreate()
{
	Vfx_OneShot::OnCreate();
	// Gone after 1.5 + 0.67 = 2.17 seconds; the life time has to be at least that long for all of
	// it to be seen.
	for(Sprite *sprite : GetObject().GetAllBelow<Sprite>(true))
		Tweens::Start(*sprite, 0.67f, [sprite] { return [sprite](float way) { sprite->SetDissolve(way); }; })
		    ->With(Ease::Linear)
		    ->After(1.5f);
}

// --- a missile with a will of its own

void Vfx_MagicMissile::Describe(Fields &fields)
{
	Vfx_Bullet::Describe(fields);
	fields("blendMin", _blendMin);
	fields("blendMax", _blendMax);
}

void Vfx_MagicMissile::ShootTo(Vec2 target)
{
	TurnTo(target);
	// By a distance rather than to a place, so that the swerve of Activate can add to it.
	MoveBy(GetObject(), target - GetObject().Position(), _flightTime)->With(_ease)->Then([this] { OnArrive(); });
}

void Vfx_MagicMissile::Activate()
{
	Vfx_Bullet::Activate();
	// With the default blend this is 0.9 to 1.5, up or down. What the first tenth of the flight
	// adds, the next eight tenths take back, so the missile is in line again at 0.9 of its way and
	// still meets the target.
	const float swerve = RandomBetween(_blendMin, _blendMax) * (RandomBetween(0, 2) == 1 ? 0.3f : -0.3f);
	Object &object = GetObject();
	MoveBy(object, {0, swerve}, 0.1f * _flightTime)->With(Ease::OutQuad)->Then([this, &object, swerve] {
		MoveBy(object, {0, -swerve}, 0.8f * _flightTime)->With(Ease::InOutCubic);
	});
}
