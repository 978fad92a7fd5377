/*
 * Carries an effect from its creation to its end. OnCreate builds picture and particles from the
 * described fields; OnInitialized and OnEnable then both lead to ActivateOnce, which starts the
 * effect a single time, and Activate also arranges how it goes. One-shots initialise themselves as
 * they are created, while streams, bullets, texts and locks wait for their Init. Sounds, fades and
 * arrivals hang on these steps.
 */
#include "presentation/effects/effect_objects.h"

#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/waiting.h"
#include "engine/animation.h"
#include "engine/animator.h"
#include "engine/chance.h"
#include "engine/fade.h"
#include "engine/sound/clip.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

const ComponentType<Vfx_OneShot> oneShot{"Vfx_OneShot"};
const ComponentType<Vfx_Stream> stream{"Vfx_Stream"};
const ComponentType<Vfx_Bullet> bullet{"Vfx_Bullet"};
const ComponentType<Vfx_DamageText> damageText{"Vfx_DamageText"};
const ComponentType<Vfx_SkillLock> skillLock{"Vfx_SkillLock"};

// All sprites and words below an object fade together.
Ref<Tween> FadeOut(Object &object, float seconds)
{
	OpacityGroup *group = object.Get<OpacityGroup>();
	return FadeTo(group ? *group : object.Add<OpacityGroup>(), 0, seconds);
}
}

// --- the life of every effect

void Vfx_Base::OnInitialized()
{
	isInit = true;
	ActivateOnce();
}

void Vfx_Base::ActivateOnce()
{
	// Two conditions have to meet, in either order: OnInitialized sets one, OnEnable comes with
	// the other. An effect initialised while hidden therefore begins when it is shown, and hiding
	// and showing it again starts nothing.
	if(!isInit || isActivated || !GetObject().IsActive())
		return;
	isActivated = true;
	Activate();
}

void Vfx_Base::Activate()
{
	if(LifeTime() > 0)
		GetObject().DestroyAfter(LifeTime());
}

// --- what it looks and sounds like

void Vfx_Pictured::Describe(Fields &fields)
{
	fields("particles", _particles);
	fields("picture", _picture);
	fields("motion", _motion);
	fields("color", _color);
	fields("additive", _additive);
	fields("offset", _offset);
	fields("size", _size);
	fields("turn", _turn);
	fields("sound", _sound);
	fields("life", _maxLifeTime);
}

void Vfx_Pictured::OnCreate()
{
	if(!_picture.empty()) {
		// The outer object carries offset, size and turn, and the inner one is moved by the
		// animation, which thus can't overwrite the placement. The outer name matters, as Stretch
		// and SetActiveStream look it up.
		Object &place = Object::Create("Picture", &GetObject());
		place.SetLocalPosition(_offset);
		place.SetScale(_size);
		place.SetRotation(_turn);
		Object &picture = Object::Create("Moved", &place);
		Sprite &sprite = picture.Add<Sprite>();
		sprite.SetPicture(_picture);
		sprite.SetColor(_color);
		sprite.additive = _additive;
		if(!_motion.empty()) {
			auto &animator = picture.Add<Animator>();
			animator.SetAnimations(FindAnimationTable("Vfx"));
			animator.Play(_motion);
		}
	}
	for(const std::string &recipe : _particles) {
		Object &place = Object::Create("Particles", &GetObject());
		place.SetLocalPosition(_offset);
		place.SetScale(_size);
		place.Add<ParticleEmitter>().SetRecipe(recipe);
	}
}

void Vfx_Pictured::PlaySound(const std::string &name)
{
	if(!name.empty())
		SoundPlayer::Instance->PlaySFX(FindSound(name));
}

// --- those that play by themselves

void Vfx_OneShot::Describe(Fields &fields)
{
	Vfx_Pictured::Describe(fields);
	fields("soundDelay", _sfxDelay);
	fields("scatter", _scatter);
}

void Vfx_OneShot::OnCreate()
{
	// Before the base class reads the offset, so that picture and particles are scattered
	// together.
	_offset = _offset + Vec2{RandomBetween(-_scatter.x, _scatter.x), RandomBetween(-_scatter.y, _scatter.y)};
	Vfx_Pictured::OnCreate();
	OnInitialized();
	Play();
}

void Vfx_OneShot::Play()
{
	// The sound is copied, as the effect may be gone when the delay is over.
	if(_sfxDelay > 0)
		Global_AsyncDelegate::InvokeDelay([sound = _sound] { PlaySound(sound); }, _sfxDelay);
	else
		PlaySound(_sound);
}

void Vfx_OneShot::SetDirection(float directionX) { GetObject().SetScale(GetObject().Scale() * Vec2{directionX, 1}); }

// --- those that last

void Vfx_Stream::Init(float duration)
{
	// Stored first, because OnInitialized may activate at once, and Activate reads it.
	_duration = duration;
	OnInitialized();
}

void Vfx_Stream::Activate()
{
	PlaySound(_sound);
	if(_duration < 0)
		return SetActiveStream(true);
	// With a duration of 1.5 and a life of 1, the stream stops after 1.5 seconds and the object
	// goes after 2.5, which leaves the last particles time to fade.
	Vfx_Base::Activate();
	StartRoutine(Stream());
}

Routine Vfx_Stream::Stream()
{
	SetActiveStream(true);
	co_await Seconds(_duration);
	SetActiveStream(false);
}

void Vfx_Stream::SetActiveStream(bool isActive)
{
	for(ParticleEmitter *emitter : GetObject().GetAllBelow<ParticleEmitter>(true))
		isActive ? emitter->Play() : emitter->Stop();
	// At most 0.4 seconds, and no longer than the life time, or the picture would be cut off as
	// the object goes.
	if(Object *picture = GetObject().Find("Picture"); picture && !isActive)
		FadeOut(*picture, std::min(_maxLifeTime, 0.4f));
}

void Vfx_Stream::ManualDestroy()
{
	SetActiveStream(false);
	GetObject().DestroyAfter(_maxLifeTime);
}

// --- those that fly

void Vfx_Bullet::Describe(Fields &fields)
{
	Vfx_Pictured::Describe(fields);
	fields("flight", _flightTime);
	fields("ease", _ease);
	fields("arrivalSound", _deathSfx);
	fields("arrival", _deathEffect);
	std::string leaving = "None";
	fields("leaves", leaving);
	_destroyType = leaving == "FadeOut" ? FadeOut : leaving == "ScaleDown" ? ScaleDown : None;
	fields("leavingTime", _destroyTime);
	fields("aligned", _alignToTarget);
	fields("arrivalAligned", _alignToDeathEffect);
}

void Vfx_Bullet::Init(Vec2 target)
{
	_targetPos = target;
	OnInitialized();
}

void Vfx_Bullet::OnEnable()
{
	Vfx_Base::OnEnable();
	if(std::exchange(_birthSfxReserved, false))
		PlayBirthSFX();
}

// One that is mirrored turns the other way.
void Vfx_Bullet::TurnTo(Vec2 target)
{
	const Vec2 way = target - GetObject().Position();
	if(_alignToTarget)
		GetObject().SetRotation(std::atan2(way.y, way.x) * 57.29578f * (GetObject().World().x.x > 0 ? 1.f : -1.f));
}

void Vfx_Bullet::ShootTo(Vec2 target)
{
	TurnTo(target);
	MoveTo(GetObject(), target, _flightTime)->With(_ease)->Then([this] { OnArrive(); });
}

void Vfx_Bullet::OnArrive()
{
	Object &object = GetObject();
	if(!_deathEffect.empty()) {
		// Made under the parent of the bullet, not under the bullet, so that it outlives it.
		Object &arrival = Instantiate("Vfx/OneShot/" + _deathEffect, object.Parent(), object.Position());
		if(_alignToDeathEffect)
			arrival.SetRotation(object.Rotation());
	}
	PlaySound(_deathSfx);
	for(ParticleEmitter *emitter : object.GetAllBelow<ParticleEmitter>(true))
		emitter->Stop();
	if(_destroyType == ScaleDown) {
		ScaleTo(object, 0.f, _destroyTime)->Then([&object] { object.Destroy(); });
		return;
	}
	object.DestroyAfter(_destroyTime);
	// The enumerator FadeOut hides the function of that name here, hence the leading colons.
	if(_destroyType == FadeOut)
		::FadeOut(object, _destroyTime);
}

// --- words and numbers

void Vfx_DamageText::Describe(Fields &fields) { fields("text", _refText); }

void Vfx_DamageText::Init(const std::string &message, Color color, bool useUpperMove)
{
	// Light letters stand out from a dark edge, dark ones from that of a sticker.
	const bool isLight = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b > 0.5f;
	// Text and move have to be set before OnInitialized, since Activate measures the one and tests
	// the other.
	_refText->SetText(message);
	_refText->SetColor(color);
	// Pure red weighs 0.3 and gets the pale edge, pure green weighs 0.59 and gets the dark one.
	_refText->outlineColor = isLight ? Color{0.11f, 0.07f, 0.15f, 1} : Color{1, 0.97f, 0.88f, 1};
	_useUpperMove = useUpperMove;
	OnInitialized();
}

void Vfx_DamageText::GoAlongWith(Object &bearer)
{
	_bearer = &bearer;
	_placeOfBearer = bearer.Position();
}

void Vfx_DamageText::LateUpdate()
{
	if(!_bearer)
		return;
	const Vec2 before = std::exchange(_placeOfBearer, _bearer->Position());
	// Adds only what the bearer has moved since the last time, so the text's own rise goes on
	// undisturbed: a bearer going from 2 to 3 shifts it by 1.
	GetObject().SetPosition(GetObject().Position() + _placeOfBearer - before);
}

// It jumps out at its place, as far as its frame has room beside those of others, and is gone when it has arrived.
void Vfx_DamageText::Activate()
{
	Object &object = GetObject();
	constexpr float seconds = 0.7f;
	object.DestroyAfter(seconds);
	if(_useUpperMove)
		MoveBy(object, {0, 1}, seconds);
	Object &text = _refText->GetObject();
	// In a frame of 3, words 2 wide start at 1.5 times their size and words 4 wide at 1. Taking at
	// least 1 as the width keeps an empty text from dividing by zero.
	text.SetScale(std::clamp(text.Area().size.x / std::max(_refText->LaidOut().Size().x, 1.f), 1.f, 1.5f));
	ScaleTo(text, 1.f, 0.16f)->With(Ease::OutBack);
	::FadeOut(object, 0.2f)->After(seconds - 0.2f);
}

void Vfx_SkillLock::Describe(Fields &fields) { fields("icon", _skillIcon); }

void Vfx_SkillLock::Init(SkillID skill)
{
	_skillIcon->SetPicture(Global_ResourceLoader::LoadIcon(skill));
	OnInitialized();
}

void Vfx_SkillLock::Activate()
{
	// LifeTime is 0 here, so it sets its own end rather than call the base.
	GetObject().DestroyAfter(3);
	MoveTo(GetObject(), {0, 2}, 0.3f);
}
