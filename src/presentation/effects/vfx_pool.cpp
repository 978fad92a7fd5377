/*
 * Creates effects and texts from templates and decides where they stand and when they show. The
 * newest pool takes over both this source's pointer and the global Instance; the static loaders go
 * through that pointer and give up without it, and OnCreate must have run before an effect without
 * a parent can be placed. Texts take one of two ways: EmitText shows one at once, while the
 * Enqueue calls create it hidden and leave it to a routine for each queue to bring the texts out a
 * quarter of a second apart.
 */
#include "presentation/effects/vfx_pool.h"

#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/ids/one_shot_vfx_type.h"
#include "core/main_camera.h"
#include "engine/drawing/pictures.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "presentation/effects/effect_objects.h"
#include "run/combat.h"

#include <algorithm>
#include <cmath>

using namespace engine;

static const ComponentType<VfxPool> type{"VfxPool"};

static VfxPool *present = nullptr;
// What Instance held when this static was initialised, kept so that the destructor can put it
// back.
static Global_VfxPool *const nobody = Global_VfxPool::Instance;

VfxPool::VfxPool() { Global_VfxPool::Instance = present = this; }

VfxPool::~VfxPool()
{
	// If another pool was constructed before this one is destroyed, both pointers already belong
	// to that one and must stay.
	if(present == this) {
		present = nullptr;
		Global_VfxPool::Instance = nobody;
	}
}

void VfxPool::OnCreate()
{
	_vfxParent = &Object::Create("VFX");
	_vfxParent->Add<SortingGroup>().layer = Layer::Effects;
}

// --- texts

struct TextLook {
	TextType type;
	Color color;
	float size = 1;
};
static constexpr TextLook textLooks[] = {
    {TextType::생명력피해량, {1, 0, 0, 1}},
    {TextType::생명력피해량_크리티컬, {1, 0.3f, 0, 1}, 1.5f},
    {TextType::방어도피해량, {0, 1, 1, 1}},
    {TextType::회복량, {0, 1, 0, 1}},
    {TextType::데들리, {0.8f, 0.2f, 1, 1}},
    {TextType::사망, {1, 0, 0, 1}},
    {TextType::효과, {1, 0.92156863f, 0.015686275f, 1}},
    {TextType::AP변동량, {1, 0.92f, 0.5f, 1}},
    {TextType::SP변동량, {0.3f, 0.3f, 1, 1}},
    {TextType::기력, {1, 0.5f, 0, 1}},
    {TextType::금화, {1, 0.7f, 0.2f, 1}},
    {TextType::경험치, {0, 0.7f, 0, 1}},
    {TextType::기타, {1, 1, 1, 1}},
};
// LookOf dereferences what it finds without a check, so each type needs its row. The count holds
// only while 기타 is the last type and the values run from 0 without gaps.
static_assert(std::size(textLooks) == static_cast<std::size_t>(TextType::기타) + 1, "a text has no row");
static const TextLook &LookOf(TextType type) { return *std::ranges::find(textLooks, type, &TextLook::type); }

Color VfxPool::GetColor(TextType type) { return LookOf(type).color; }
float VfxPool::GetSize(TextType type) { return LookOf(type).size; }

Vfx_DamageText &VfxPool::MakeText(Vec2 position, float size)
{
	Object &text = Instantiate("Vfx/DamageText", &GetObject(), position);
	text.SetScale(size);
	return *text.Get<Vfx_DamageText>();
}

// Those that rest where they are would cover each other: another one stands on top.
void VfxPool::EmitText(Vec2 position, const std::string &message, TextType type)
{
	// Only this type stays in place, and only such texts are remembered as obstacles for later
	// ones.
	const bool rests = type == TextType::방어도피해량;
	if(rests) {
		// Two texts one step of 0.45 apart don't count as covering each other, since the limit is
		// 0.45 * 0.9 = 0.405. With texts resting at heights 0 and 0.45, a new one at 0 rises to
		// 0.45 and then to 0.9, where it is free.
		static constexpr Vec2 room{1, 0.45f};
		const auto covers = [&position](const Weak<Object> &text) {
			const Vec2 way = text->Position() - position;
			return std::abs(way.x) < room.x && std::abs(way.y) < room.y * 0.9f;
		};
		// Must come before the search, because covers dereferences each entry.
		std::erase_if(_restingTexts, [](const Weak<Object> &text) { return !text; });
		while(std::ranges::any_of(_restingTexts, covers))
			position.y += room.y;
	}
	Vfx_DamageText &text = MakeText(position, 1);
	text.Init(message, GetColor(type), !rests);
	if(rests)
		_restingTexts.emplace_back(&text.GetObject());
}

void VfxPool::EnqueueVfxText(CharacterHud &hud, const std::string &message, TextType type)
{
	// The queue is made at the first text for this hud. Emit may keep a pointer to it across its
	// waits, because a std::map doesn't move its entries when others are added.
	Enqueue(_vfxQueues[&hud], hud.GetObject().Position() + Vec2{0, 2}, message, type).GoAlongWith(hud.GetObject());
}

void VfxPool::EnqueueWorldVfxText(Vec2 position, const std::string &message, TextType type)
{
	Enqueue(_worldVfxQueue, position, message, type);
}

Vfx_DamageText &VfxPool::Enqueue(VfxQueue &queue, Vec2 position, const std::string &message, TextType type)
{
	Vfx_DamageText &text = MakeText(position, GetSize(type));
	text.GetObject().SetActive(false);
	text.Init(message, GetColor(type), true);
	queue.waiting.emplace_back(&text);
	// A routine that is still running finds the new text in the queue by itself; a second one
	// would break the spacing.
	if(!queue.routineAlive)
		StartRoutine(Emit(&queue));
	return text;
}

// Those that fly already make room for the next one.
Routine VfxPool::Emit(VfxQueue *queue)
{
	queue->routineAlive = true;
	std::vector<Weak<Object>> flying;
	while(!queue->waiting.empty()) {
		const Weak<Vfx_DamageText> text = queue->waiting.front();
		queue->waiting.pop_front();
		// A text whose bearer is gone is dropped without a wait, so the next one doesn't come
		// later for it.
		if(text && text->BearerIsGone()) {
			text->GetObject().Destroy();
			continue;
		}
		if(text) {
			std::erase_if(flying, [](const Weak<Object> &each) { return !each; });
			// The step grows with the newcomer: at size 1.5 the others move by 0.45 * 1.5 = 0.675.
			for(const Weak<Object> &each : flying)
				MoveBy(*each, {0, 0.45f * text->GetObject().Scale().y}, 0.3f);
			flying.emplace_back(&text->GetObject());
			text->GetObject().SetActive(true);
		}
		// This wait follows the last text too, so one that is queued meanwhile still keeps its
		// distance.
		co_await Seconds(0.25f);
	}
	queue->routineAlive = false;
}

// --- effects

Vfx_OneShot *VfxPool::LoadOneShotVfx(std::string_view name, Vec2 position, Object *parent)
{
	if(!present || name == "None")
		return nullptr;
	return Instantiate("Vfx/OneShot/" + std::string(name), parent ? parent : present->_vfxParent.Get(), position)
	    .Get<Vfx_OneShot>();
}

void VfxPool::LoadOneShotVfx(OneShotVfxType type, Vec2 position) { LoadOneShotVfx(NameOf(type), position); }

void VfxPool::LoadOneShotVfxOnScreen(std::string_view name, Vec2 position, Object &screen)
{
	// Undoes the scale of the canvas: if one of its units were 0.01 in the world, the effect would
	// be scaled by 100.
	if(Vfx_OneShot *effect = LoadOneShotVfx(name, position, &screen))
		effect->GetObject().SetScale(1 / CanvasInWorld.x.x);
}

Vfx_Stream *VfxPool::LoadStreamVfx(std::string_view name, float duration, Object &parent, Vec2 offset)
{
	if(!present)
		return nullptr;
	Object &object = Instantiate("Vfx/Stream/" + std::string(name), &parent);
	object.SetLocalPosition(offset);
	Vfx_Stream *stream = object.Get<Vfx_Stream>();
	stream->Init(duration);
	return stream;
}

Vfx_Stream *VfxPool::LoadStreamVfx(std::string_view name, float duration, Vec2 position)
{
	if(!present)
		return nullptr;
	// The position is passed on as an offset, so it counts from _vfxParent.
	Vfx_Stream *stream = LoadStreamVfx(name, duration, *present->_vfxParent, position);
	if(duration < 0)
		Master_Combat::Datas::RegisterInfiniteStreamVfx(stream->GetObject());
	return stream;
}

Vfx_Bullet *VfxPool::LoadBulletVfx(std::string_view name, Vec2 start)
{
	if(!present)
		return nullptr;
	Vfx_Bullet *bullet = Instantiate("Vfx/Bullet/" + std::string(name), present->_vfxParent, start).Get<Vfx_Bullet>();
	bullet->PlayBirthSFX();
	return bullet;
}

Vfx_Bullet *VfxPool::LoadBulletVfx(std::string_view name, Vec2 start, Vec2 target, bool activate)
{
	if(!present)
		return nullptr;
	Vfx_Bullet *bullet = Instantiate("Vfx/Bullet/" + std::string(name), present->_vfxParent, start).Get<Vfx_Bullet>();
	if(activate) {
		bullet->PlayBirthSFX();
	} else {
		// Hidden before Init gives it a target, and its birth sound is put off instead of played
		// now.
		bullet->GetObject().SetActive(false);
		bullet->ReserveBirthSFX();
	}
	bullet->Init(target);
	return bullet;
}

void VfxPool::LoadSkillLockVfx(Vec2 position, SkillID skill)
{
	if(present)
		Instantiate("Vfx/SkillLock", &present->GetObject(), position).Get<Vfx_SkillLock>()->Init(skill);
}

void VfxPool::ShakeCamera() { MainCamera::ShakeCamera(); }
