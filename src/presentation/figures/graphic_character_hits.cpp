// What is seen of a figure when something happens to it: hits, and the effects that it carries.
#include "presentation/figures/graphic_character.h"

#include "characters/character.h"
#include "core/main_camera.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/time.h"
#include "presentation/effects/custom_effects.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"

#include <algorithm>

using namespace engine;
using Type = ActiveEntityType;

void Graphic_Character::PlayAsObject(ActiveEntity *action, int dataIndex)
{
	// An index past the last datum is allowed: no change of numbers is shown then, but the picture
	// that belongs to the action's type still appears below.
	const DataEntity *datum = dataIndex < action->EventCount() ? action->GetData(dataIndex) : nullptr;
	if(datum) {
		HandleObjectAction(*action, *datum);
		if(datum->ref효과)
			OnEffectValueChanged(datum->ref효과->id(), datum->효과변화.before, datum->효과변화.after);
	}

	struct Mark {
		Type type;
		std::vector<const char *> effects;
		float height = 0.7f;
		bool slowsTime = false;
	};
	// At most one row holds per action, and a type without a row ends the method here. G_블러드크러쉬
	// puts two effects on the same spot, 1 above the feet instead of 0.7, and slows time.
	static const Mark marks[] = {
	    {Type::돈던지기, {"GoldExplosion"}},         {Type::G_라이트닝소드, {"LightningSword"}},
	    {Type::G_마그마스피어, {"FireExplosion"}},   {Type::G_스파크, {"LightningSword"}},
	    {Type::스파크튀김, {"ChainLightning"}},      {Type::G_블러드크러쉬, {"BloodExplosion", "Doom"}, 1, true},
	    {Type::G_독성격류, {"PoisonWave"}, 1, true}, {Type::G_다크피스톨, {"Reaper_StigmaBoom"}},
	};
	const auto mark = std::ranges::find(marks, action->type, &Mark::type);
	if(mark == std::end(marks))
		return;
	const Vec2 at = GetObject().Position() + Vec2{0, mark->height};
	if(mark->slowsTime)
		Global_Time::SetTimeScale(0.3f, 1);
	for(const char *effect : mark->effects)
		VfxPool::LoadOneShotVfx(effect, at);
	// LastPosition is one value for all figures, so when several are struck, the last one written
	// stays.
	if(action->type == Type::G_스파크)
		Vfx_ChainLightning::LastPosition = at;
}

void Graphic_Character::HandleObjectAction(const ActiveEntity &action, const DataEntity &datum)
{
	// Before minus after: positive is what the hit used up, negative what was gained. Of 8 damage
	// against 5 block and 2 plating, 8 - 5 - 2 = 1 gets through and it cries out; of 7 nothing
	// does, and it blocks.
	const int block = datum.방어도변화.before - datum.방어도변화.after,
	          plating = datum.철갑변화.before - datum.철갑변화.after;
	if(datum.type == DataEntity::Type::방어도 && block < 0)
		VfxPool::LoadOneShotVfx("Shield", GetObject().Position() + Vec2{0, 0.8f}, &GetObject());
	const bool isHit = datum.type == DataEntity::Type::피해량;
	const int damage = isHit ? datum.FinalValue() - block - plating : 0;
	// A hit that does nothing and meets neither block nor plating is no blocked hit: it gives no
	// sparks and no movement.
	const bool isBlocked = isHit && damage < 1 && (block >= 1 || plating >= 1);
	if(damage >= 1 || isBlocked)
		FeelHit(action, damage);
	// Sparks come before this, so a figure is seen to be hit in the middle of its own action too.
	// Only the movement is held back, because it would break into the animation that plays. A kind
	// whose takesHit returns true has shown the hit in its own way.
	if(_acting || (kind->takesHit && kind->takesHit(*this, action, datum)))
		return;
	if(damage >= 1)
		_mainAnimator->SetTrigger("Ouch");
	else if(isBlocked)
		_mainAnimator->SetTrigger("Block");
}

// A hit lands with weight: sparks, a trembling stage, and the one who struck stands still for a moment.
void Graphic_Character::FeelHit(const ActiveEntity &action, int damage)
{
	Graphic_Character *attacker = action.캐릭터is표면주체() ? Of(action.주체캐릭터.get()) : nullptr;
	if(!attacker || attacker == this)
		return;
	// To the side it looks at: at x = -4.4 an ally, with direction 1, has its sparks at -4.05.
	const Vec2 at = GetObject().Position() + Vec2{0.35f * static_cast<float>(_direction), 0.8f};
	VfxPool::LoadOneShotVfx(damage >= 1 ? "Hit" : "Blocked", at);
	if(damage >= 1)
		MainCamera::LittleShakeCamera();
	attacker->Hold();
}

// The time is set, not added, so a blow that strikes three at once stops the attacker no longer
// than one.
void Graphic_Character::Hold() { _heldFor = 0.12f; }

void Graphic_Character::Update()
{
	if(_heldFor <= 0 || !_mainAnimator)
		return;
	_heldFor -= Time::Delta();
	// Of the 0.12, the first half stands still and the second runs at double speed, so the
	// animation ends about when it would have without the stop. Speed 1 is written once at the
	// end; after that the early return leaves the speed to others.
	_mainAnimator->speed = _heldFor > 0.06f ? 0.f : _heldFor > 0 ? 2.f : 1.f;
}

// Rows for every kind of figure. A figure knows a burning aura by the address of its row, so rows
// must not move while the fight runs.
static const FigureKind::Aura auras[] = {
    {{EffectID::기절, EffectID::혼절}, "Stun", {}, true},
    {{EffectID::활력}, "VitalUp", {0, 1}},
    {{EffectID::죽음극복}, "Deadly"},
    {{EffectID::무적}, "Unbeatable"},
    {{EffectID::결투}, "Duel", {0, 0.3f}, true},
    {{EffectID::당황}, "Embarass", {0, 0.3f}, true},
    {{EffectID::미래예지}, "DiaryOfLucie"},
    {{EffectID::보호}, "Protection"},
    {{EffectID::봉인}, "Seal"},
    {{EffectID::정지장}, "Doctor_Field"},
    {{EffectID::표적}, "TargetLock_Target", {0, 0.8f}},
};

void Graphic_Character::OnEffectValueChanged(EffectID id, int recentValue, int currentValue)
{
	if(currentValue > recentValue) {
		if(id == EffectID::강화 || id == EffectID::상급강화)
			VfxPool::LoadOneShotVfx("CommonBuff", GetObject().Position(), &GetObject());
		if(id == EffectID::비틀거림 || id == EffectID::무기력)
			VfxPool::LoadOneShotVfx("CommonDebuff", GetObject().Position(), &GetObject());
	}
	// The remainder keeps the colour between 0 and 2, however high the value climbs.
	if(id == EffectID::Inv_래빗컬러)
		SetColor(currentValue % 3);
	if(id == EffectID::정지장)
		_mainAnimator->SetBool("Frozen", currentValue >= 1);
	// One stream burns for a row as long as at least one of its effects wants it, so Stun goes out
	// only when both of its effects are gone. It is lit at from and kept down to until: with 2 and
	// 1, a value of 1 lights nothing, 2 lights it, 1 again keeps it and 0 puts it out.
	const auto follow = [&](const FigureKind::Aura &row) {
		if(std::ranges::find(row.effects, id) == row.effects.end())
			return;
		auto held = std::ranges::find(_auras, &row, &Aura::row);
		if(held == _auras.end())
			held = _auras.insert(held, Aura{&row, {}, {}});
		// Taken out first and put back if still wanted, so an effect never stands in the list
		// twice.
		std::erase(held->effects, id);
		if(currentValue >= (held->stream ? row.until : row.from))
			held->effects.push_back(id);
		if(held->effects.empty()) {
			if(held->stream)
				held->stream->ManualDestroy();
			_auras.erase(held);
		} else if(!held->stream) {
			held->stream =
			    VfxPool::LoadStreamVfx(row.stream, -1, row.onWeapon && _picture ? _picture->GetObject() : GetObject(),
			                           row.offset + Vec2{0, row.overHead ? OverHead() : 0});
		}
	};
	for(const FigureKind::Aura &row : auras)
		follow(row);
	for(const FigureKind::Aura &row : kind->auras)
		follow(row);
	// This reads _auras, so it follows the loops above. In an action the animation decides how the
	// weapon is held, and only the auras move along with it.
	if(_acting)
		PlaceAuras();
	else
		RaiseWeapon(IsAboutToStrike());
	for(const FigureKind::Bearing &bearing : kind->bearings)
		if(bearing.effect == id)
			_mainAnimator->SetBool(bearing.parameter, currentValue >= 1);
	if(kind->whenEffect)
		kind->whenEffect(*this, id, recentValue, currentValue);
}

bool Graphic_Character::IsAboutToStrike() const
{
	return std::ranges::any_of(_auras, [](const Aura &aura) { return aura.row->announcesBlow; });
}

void Graphic_Character::PlaceAuras()
{
	// The picture tells whether the weapon is up. The place is reckoned from the row's offset each
	// time, so calling this again does not push the aura further.
	const bool isUp = _picture && _picture->PicturePath().starts_with("Raised");
	for(const Aura &aura : _auras)
		if(aura.row->onWeapon && aura.stream)
			aura.stream->GetObject().SetLocalPosition(aura.row->offset + (isUp ? Vec2{0.2f, 0.68f} : Vec2{}));
}

std::optional<Vec2> Graphic_Character::TakeAura(EffectID effect)
{
	for(std::size_t i = _auras.size(); i-- > 0;)
		if(const Weak<Vfx_Stream> stream = _auras[i].stream;
		   stream && std::ranges::find(_auras[i].effects, effect) != _auras[i].effects.end()) {
			// The stream was copied before, because erasing destroys the entry that held it. With
			// the entry gone, the next change of the effect starts from nothing and lights the row
			// only if the value reaches from.
			_auras.erase(_auras.begin() + static_cast<std::ptrdiff_t>(i));
			stream->ManualDestroy();
			return stream->GetObject().Position();
		}
	return {};
}

void Graphic_Character::Clear_RefEffect()
{
	for(const Aura &aura : std::exchange(_auras, {}))
		if(aura.stream)
			aura.stream->ManualDestroy();
	// This one is a state of the animator and has no stream, so it has to be taken back by itself.
	_mainAnimator->SetBool("Frozen", false);
}
