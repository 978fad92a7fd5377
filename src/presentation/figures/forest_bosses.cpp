// The great figures of the forest: Leylia among her fairies, and a machine with a temper.
#include "campaign/party.h"
#include "characters/character.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// --- Leylia: as many fairies as she has gathered fly around her. They darken with her, and for her great spell.

struct Graphic_Leylia final : Graphic_Character {
	// Weak, because a stream can be gone before its entry is. Such an entry still counts as a
	// fairy and keeps its place.
	std::vector<engine::Weak<Vfx_Stream>> fairies;
	// isLost follows the effect 잠식, while areDark tells which stream the present fairies were
	// loaded from. During her great spell the two may differ.
	bool isLost = false, areDark = false;

	// Brings the number of fairies to count, held between 0 and 3: with one fairy, a count of 5
	// adds two, and a count of -1 removes the one.
	void SetActiveFairy(int count)
	{
		static constexpr Vec2 places[] = {{0.95f, 1.5f}, {-0.95f, 1.7f}, {0.1f, 3.9f}};
		// Fairies leave from the back, so the size of the list is also the index of the next free
		// place.
		for(; static_cast<int>(fairies.size()) > std::max(count, 0); fairies.pop_back())
			if(fairies.back())
				fairies.back()->ManualDestroy();
		while(static_cast<int>(fairies.size()) < std::min(count, 3))
			fairies.emplace_back(VfxPool::LoadStreamVfx(areDark ? "Leylia_DarkFairy" : "Leylia_Fairy", -1, GetObject(),
			                                            places[fairies.size()]));
	}
	// A flying stream keeps its look, so all fairies are removed and loaded anew. areDark must
	// change between the two calls, because SetActiveFairy picks the stream by it.
	void DarkenFairies(bool dark)
	{
		if(areDark == dark)
			return;
		const int count = static_cast<int>(fairies.size());
		SetActiveFairy(0);
		areDark = dark;
		SetActiveFairy(count);
	}
	void Clear_RefEffect() override
	{
		Graphic_Character::Clear_RefEffect();
		SetActiveFairy(0);
	}
};

void FliesWithFairies(Graphic_Character &figure, EffectID id, int, int after)
{
	// The cast holds because this function is registered only for the kind below, whose make
	// builds a Graphic_Leylia.
	auto &self = static_cast<Graphic_Leylia &>(figure);
	// Only the step between none and some matters: 잠식 rising from 2 to 3 changes nothing, falling
	// from 1 to 0 brings the light back.
	if(id == EffectID::잠식 && self.isLost != (after > 0)) {
		self.isLost = after > 0;
		self.SetColor(self.isLost ? 1 : 0);
		self.DarkenFairies(self.isLost);
	} else if(id == EffectID::요정) {
		self.SetActiveFairy(after);
	}
}

// The dark version darkens in any case. The other one gives the light back only if she isn't lost,
// so the end of the spell can't undo 잠식.
template <bool dark> void DarkensFairies(Graphic_Character &figure, const ActiveEntity &)
{
	auto &self = static_cast<Graphic_Leylia &>(figure);
	self.DarkenFairies(dark || self.isLost);
}

void SendsDarkness(Graphic_Character &self, const ActiveEntity &explosion) // a bullet for each whom it will hit
{
	// The hits lie under event 1, so there must be at least two events before it may be read.
	if(explosion.EventCount() < 2)
		return;
	for(const ActiveEntity::Node &hit : explosion.GetSubEntities(1))
		if(const Data_Character *victim = hit->대상캐릭터(); victim && victim->graphic)
			VfxPool::LoadBulletVfx("Leylia_Boom", self.GetObject().Position() + Vec2{0, 2.2f},
			                       victim->graphic->GetObject().Position() + Vec2{0, 0.7f});
}

void PlaysHerPart(Graphic_Character &figure, std::string_view cue)
{
	if(cue == "Cure") { // the forest is green again around her, for as long as she needs to wake up
		static_cast<Graphic_Leylia &>(figure).SetActiveFairy(0);
		VfxPool::LoadStreamVfx("Leylia_Spring", 17, figure.GetObject(), {});
	}
	// Every cue has to be passed on here, because PlayCue leaves the trigger to onCue once a kind
	// has one.
	figure.MainAnimator().SetTrigger(cue);
	if(cue == "CureDie")
		figure.Dissolve();
}

// Her white blossoms are fading when Scarlett comes, and gone for Jade.
void WearsBlossoms(Graphic_Character &leylia)
{
	using Party = Global_CampaignData::캐릭터;
	// Runs as the last step of Init. A figure without blossoms, or a time without a player
	// character, leaves the picture as it is.
	engine::Object *blossoms = leylia.GetObject().Find("Body/Graphic/Blossoms");
	if(!blossoms || !Party::PlayerCharacter())
		return;
	if(Party::is스칼렛())
		blossoms->Get<engine::Sprite>()->SetAlpha(0.5f);
	else if(Party::is제이드())
		blossoms->SetActive(false);
}

// The event numbers are those that her animations send through CallCustomEvent. Events 3 and 4
// enclose the time in which the fairies are dark for the spell.
const AddedFigure leylia({
    .name = "Leylia",
    .who = {CharacterID::Leylia},
    .acts =
        {
            {{Leylia_타락의명상}, "Meditation"},
            {{Leylia_송곳뿌리}, "Attack"},
            {{Leylia_죽음의안개}, "Fog"},
            {{Leylia_암흑폭발}, "Ultimate"},
            {{Leylia_잠식}, "Corrupt"},
        },
    .events =
        {
            {0, {Stream("Leylia_Fog", 3, Field + Up(1))}},
            {.number = 1, .rule = SendsDarkness},
            {2, {OneShot("RootAttack", Target)}},
            {.number = 3, .rule = DarkensFairies<true>},
            {.number = 4, .rule = DarkensFairies<false>},
            {.number = 6,
             .rule =
                 [](Graphic_Character &, const ActiveEntity &) {
	                 Global_EnvironmentRenderer::OverrideThemeLight({1, 0.2f, 0.35f, 1});
                 }},
        },
    .auras = {{.effects = {EffectID::잠식}, .stream = "Katsee_Aura"}},
    .make = MakeFigure<Graphic_Leylia>,
    .dress = WearsBlossoms,
    .whenEffect = FliesWithFairies,
    .onCue = PlaysHerPart,
});

// --- JTB sleeps until somebody wakes it

const AddedFigure jtb({
    .name = "JTB",
    .who = {CharacterID::JTB},
    .acts = {{{JTB_잭의로켓펀치}, "Rocket"},
             {{JTB_잭의몸통박치기}, "Tackle"},
             {{JTB_잭의분노}, "Rage", {OneShot("FloorNovaExplosion", OtherSide)}}},
    .moves = {{"Tackle", Front, 0.1f, 0.4f}},
    .events = {{0, {Bullet("RocketPunch", Subject + Vec2{0.8f, 0.9f}, Target + Up(0.7f))}}},
    .auras = {{.effects = {EffectID::웅크림}, .stream = "SleepingZZZ", .offset = {0, -0.6f}, .overHead = true}},
    .bearings = {{EffectID::기절, "isStun"}, {EffectID::웅크림, "isZZZ"}, {EffectID::광포화, "isBerserk"}},
});

}
