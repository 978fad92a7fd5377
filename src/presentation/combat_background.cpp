/*
 * Builds the scenery behind a fight and lays a timed veil of colour over it. A Graphic_CombatBG
 * notes itself in present when it is created and shows the place of the current floor when it
 * starts; the static calls reach it through that pointer and do nothing while it is empty. Show
 * replaces one instantiated place with another, and CombatPlace builds picture, clouds, air and
 * branches from its described fields. The veil is a routine of its own, so a change of place
 * doesn't disturb it.
 */
#include "presentation/combat_background.h"

#include "campaign/world.h"
#include "core/main_camera.h"
#include "engine/drawing/pictures.h"
#include "engine/fade.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/ui/image.h"
#include "presentation/environment_renderer.h"

#include <iterator>

using namespace engine;

namespace {

// The place itself: a picture with something in the air, clouds that drift, and branches that sway before it.
struct CombatPlace final : Component {
	std::string picture, air, branch;
	Color color;
	float clouds = 0;

	void Describe(Fields &fields) override
	{
		fields("picture", picture);
		fields("color", color);
		fields("clouds", clouds);
		fields("air", air);
		fields("branch", branch);
	}

	void OnCreate() override
	{
		Object &all = GetObject();
		Image &scene = all.Add<Image>();
		scene.SetPicture(picture);
		scene.SetColor(color);
		scene.catchesPointer = false;
		for(int i = 0; i < 3 && clouds > 0; ++i) {
			Image &cloud = AddImage("Vfx/Cloud",
			                        {0.15f + 0.35f * static_cast<float>(i), 0.9f + 0.04f * static_cast<float>(i % 2)});
			cloud.SetAlpha(clouds);
			MoveAnchoredXTo(cloud.GetObject(), 130, 24.f + 7 * static_cast<float>(i))
			    ->With(Ease::InOutSine)
			    ->BackAndForth();
		}
		if(!air.empty()) {
			Object &source = Object::Create("Air", &all);
			source.SetFrame(At({0.5f, 1}));
			// Undoes the scale of the canvas, so that the particles keep the sizes they have in
			// the world.
			source.SetScale(1 / CanvasInWorld.x.x);
			source.Add<ParticleEmitter>().SetRecipe(air);
		}
		for(const float side : {0.f, 1.f})
			if(!branch.empty()) {
				Object &leaves = AddImage(branch, {side, 1}).GetObject();
				// The same picture serves both sides: the right one is mirrored, and swings in 4.1
				// instead of 3.1 so that the two don't sway as one.
				leaves.SetScale({side > 0 ? -1.f : 1.f, 1});
				leaves.SetRotation(-3);
				RotateTo(leaves, 3, 3.1f + side)->With(Ease::InOutSine)->BackAndForth();
			}
	}

	static Frame At(Vec2 anchor)
	{
		Frame frame;
		frame.anchorMin = frame.anchorMax = anchor;
		return frame;
	}
	Image &AddImage(const std::string &path, Vec2 anchor)
	{
		Object &object = Object::Create("Part", &GetObject());
		object.SetFrame(At(anchor));
		Image &image = object.Add<Image>();
		image.SetPicture(path);
		image.SetNativeSize();
		image.catchesPointer = false;
		return image;
	}
};

const ComponentType<CombatPlace> placeType{"CombatPlace"};
const ComponentType<Graphic_CombatBG> type{"Graphic_CombatBG"};
Weak<Graphic_CombatBG> present;

}

const char *PlaceOfFloor()
{
	static constexpr const char *places[] = {"Facility",     "Forest",   "DeepForest", "Cave",
	                                         "SealedCave",   "Desert",   "Lava",       "TrueFacility",
	                                         "TrueFacility", "Facility", "Halloween"};
	const auto floor = static_cast<std::size_t>(Global_CampaignData::월드::CurrentFloor());
	// A floor of 3 gives Cave. One past the end, such as 11, falls back to Facility, and so does a
	// negative one, which the cast makes huge.
	return places[floor < std::size(places) ? floor : 0];
}

void Graphic_CombatBG::Describe(Fields &fields)
{
	fields("overlay", _bgOverlay);
	fields("additiveOverlay", _bgOverlay_Additive);
}

void Graphic_CombatBG::OnCreate() { present = this; }
void Graphic_CombatBG::OnStart() { Show(PlaceOfFloor()); }

void Graphic_CombatBG::Show(const std::string &place)
{
	if(_currentBG)
		_currentBG->Destroy();
	_currentBG = &Instantiate("Combat/Place/" + place, &GetObject());
	_currentBG->SetAsFirst();
	MainCamera::RegisterBGRectForShake(_currentBG);
}

void Graphic_CombatBG::ChangeBG(CombatBgType type)
{
	if(!present)
		return;
	switch(type) {
	case Elf:
		return present->Show("Elf");
	case Floor7:
		Global_EnvironmentRenderer::ChangeTo7thLight();
		return present->Show("TrueFacility");
	case EndOfLava:
		return present->Show("EndOfLava");
	case Ice:
		return present->Show("Ice");
	}
	present->Show(PlaceOfFloor());
}

void Graphic_CombatBG::SetAsBlizzard()
{
	// Show leaves this overlay alone, so the blizzard outlasts a change of place.
	if(present)
		present->_bgOverlay_Additive->GetObject().SetActive(true);
}

// --- the veil

void Graphic_CombatBG::DimBG(float time)
{
	// From clear to 0.7 black in 0.3 seconds, then held, then cleared in 0.3: DimBG(1) is over
	// after 1.6.
	if(present)
		present->Veil({0, 0, 0, 0}, {0, 0, 0, 0.7f}, 0.3f, time, 0.3f);
}
void Graphic_CombatBG::DimBG_SlowEnd(float time)
{
	if(present)
		present->Veil({0, 0, 0, 0}, {0, 0, 0, 0.7f}, 0.3f, time, 2);
}
void Graphic_CombatBG::WhiteOut()
{
	// With no time to fade in or to stay, both waits are skipped and the flash starts to fade at
	// once.
	if(present)
		present->Veil({1, 1, 1, 0.6f}, {1, 1, 1, 0.6f}, 0, 0, 0.5f);
}

void Graphic_CombatBG::Veil(Color from, Color to, float fadeIn, float stay, float fadeOut)
{
	// An older routine left running would hide the veil in the middle of the new one.
	Routines::Stop(_veiling);
	_veiling = StartRoutine(Fade(from, to, fadeIn, stay, fadeOut));
}

Routine Graphic_CombatBG::Fade(Color from, Color to, float fadeIn, float stay, float fadeOut)
{
	Graphic &veil = *_bgOverlay;
	// Stopping the routine doesn't stop the tween it began, which would go on pulling at the
	// colour.
	Tweens::Stop(veil);
	veil.SetColor(from);
	veil.GetObject().SetActive(true);
	if(fadeIn > 0) {
		ColorTo(veil, to, fadeIn);
		co_await Seconds(fadeIn);
	}
	if(stay > 0)
		co_await Seconds(stay);
	// Only the alpha changes, so a white veil stays white while it goes.
	ColorTo(veil, to.WithAlpha(0), fadeOut);
	co_await Seconds(fadeOut);
	veil.GetObject().SetActive(false);
}
