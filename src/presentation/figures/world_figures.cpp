/*
 * Moves the hero and Quen on the board by their animators. The hero's class stays hidden here and
 * is registered under the name of its interface, which is what others hold. Quen's spell takes two
 * steps: SetSpell starts the animation, and only its datum 1 brings the healing effect.
 */
#include "presentation/figures/world_figures.h"

#include "engine/animator.h"
#include "engine/template.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/tendency_look.h"
#include "run/world_scene.h"

using engine::Animator;

namespace {

class WorldScarlett final : public Graphic_WorldScarlett {
public:
	void OnCreate() override { _size = GetObject().Scale().y; }

	void SetWalk(bool isWalk) override { Moves().SetBool("Walk", isWalk); }
	void SetOuch() override { Moves().Play("Ouch"); }
	void SetPain() override { Moves().Play("Faint"); }
	void SetPainEnd() override { Moves().SetTrigger("PainEnd"); }
	// Mirrors by a negative width, so the size is kept from creation. An x of 0 looks left.
	void SetDirection(float x) override { GetObject().SetScale({x > 0 ? _size : -_size, _size}); }
	void On플레이어성향변동() override { Graphic_VpCharacter::Refresh(GetObject()); }

private:
	Animator &Moves() const { return *GetObject().GetBelow<Animator>(true); }
	float _size = 1;
};
const engine::ComponentType<WorldScarlett> heroType{"Graphic_WorldScarlett"};
const engine::ComponentType<Graphic_WorldQuen> quenType{"Graphic_WorldQuen"};

}

void Graphic_WorldQuen::SetSpell()
{
	GetObject().GetBelow<Animator>(true)->SetTrigger("Spell", {.data = 1, .onDatum = [this] { CreateMagicEffect(); }});
}

void Graphic_WorldQuen::CreateMagicEffect()
{
	// The animation takes time, and the hero, held weakly, may be gone by then.
	if(_newbie)
		VfxPool::LoadOneShotVfx("Heal", _newbie->GetObject().Position());
}
