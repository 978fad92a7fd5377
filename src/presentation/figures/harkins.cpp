// Harkins. His face tells how often he has risen, and a circle at his feet that the abyss is near.
#include "characters/character.h"
#include "core/random.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/animator.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat.h"
#include "story/dialogue_loader.h"

#include <random>

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// The rows of a kind are shared, so what one figure must remember lives here. The .make below
// creates this type, and ChangesHisFace relies on it.
struct Graphic_Harkins final : Graphic_Character {
	int risen = 0; // as often as his face has changed
};

// --- what he says

void Say(const Data_Character *who, int line)
{
	// The number completes the key: screams use 0 to 2, the abyss uses 3.
	const Ref<Data_Dialog> words =
	    new Data_Dialog(const_cast<Data_Character *>(who), "BATTLEEVENT_HARKINSCHAT_" + std::to_string(line));
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, words.get());
}
void Talk(Data_Character *who, CutSceneDialog scene)
{
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ShowSimpleDialogChain,
	                                   Global_DialogueLoader::LoadDialog_컷씬_메인다이얼로그(who, scene));
}

void OpensTheAbyss(Graphic_Character &harkins, Ref<Showing> showing)
{
	Say(showing->action->주체캐릭터.get(), 3);
	harkins.Play("EternalAbyss", showing);
}
void Screams(Graphic_Character &harkins, Ref<Showing> showing)
{
	// One generator for all screams, seeded once, so each scream takes the next number of the same
	// sequence. The remainder gives 0, 1 or 2.
	static std::minstd_rand luck{std::random_device{}()};
	Say(showing->action->주체캐릭터.get(), static_cast<int>(luck() % 3));
	harkins.Play("Scream", showing);
}
void Rises(Graphic_Character &harkins, Ref<Showing> showing)
{
	constexpr CutSceneDialog talks[] = {CutSceneDialog::하킨스씨앗전투1, CutSceneDialog::하킨스씨앗전투2,
	                                    CutSceneDialog::하킨스씨앗전투3, CutSceneDialog::하킨스씨앗전투4};
	Data_Character *self = showing->action->주체캐릭터.get();
	const int risen = self->GetEffectValue(EffectID::Inv_카운트용공용);
	// The count is 2 at the first talk, so 2 to 5 become 0 to 3 in the list. Any other count keeps
	// him silent, but the animation plays all the same.
	if(risen >= 2 && risen <= 5)
		Talk(self, talks[risen - 2]);
	harkins.Play("Phase", showing);
}
void ShowsWhatHeIs(Graphic_Character &harkins, Ref<Showing> showing)
{
	harkins.SetColor(3);
	harkins.Play("TrueForm", showing);
	// The name is the one in .staysWhile: from here on PlayDie leaves him standing.
	harkins.MainAnimator().SetBool("True", true);
	// The talk starts a second into the change. The Ref goes with it and keeps his data alive
	// until then.
	Global_AsyncDelegate::InvokeDelay(
	    [self = showing->action->주체캐릭터] { Talk(self.get(), CutSceneDialog::하킨스씨앗전투6); }, 1);
}

// --- how he looks

void ChangesHisFace(Graphic_Character &figure, EffectID id, int, int after)
{
	// The old count is compared, then raised: 0, 1 and 2 give face 1, the fourth rise and all
	// later ones face 2. A cast to another type would be wrong here, so this rule belongs only to
	// figures made as Graphic_Harkins.
	if(id == EffectID::Inv_하킨스페이즈전환 && after >= 1)
		figure.SetColor(static_cast<Graphic_Harkins &>(figure).risen++ < 3 ? 1 : 2);
}

void PlaysHisPart(Graphic_Character &figure, std::string_view cue)
{
	// There is no return after this: TDeadly changes the face and is then passed on as a trigger
	// like other cues.
	if(cue == "TDeadly") // also for whoever comes back to this
		figure.SetColor(3);
	// This goes straight to Dissolve, because PlayDie would refuse while "True" is set. The cue is
	// no trigger of the animator, hence the else.
	if(cue == "Vanish") // for good, however he is said to end
		figure.Dissolve();
	else
		figure.MainAnimator().SetTrigger(cue);
}

// The abyss opens under every place, also where nobody stands.
void SwallowsAll(Graphic_Character &harkins, const ActiveEntity &)
{
	// The side he looks at: direction 1 is an ally's, so the enemies' three places are struck.
	// Event 2 of his animation calls this.
	const CharacterSide side = harkins.Direction() == 1 ? CharacterSide::Enemy : CharacterSide::Ally;
	for(int place = 0; place < 3; ++place)
		VfxPool::LoadOneShotVfx("ShadowExplosion", Master_Combat::Datas::GetPosition(side, place) + Vec2{0, 0.7f});
}

// The numbers in .events are those his animation sends. The spell aura needs 2 to light and still
// burns at 1. Because of .runsAway he plays his flight to the end before he dissolves, and
// .isSeenOff holds the action for one second more. .make and .whenEffect go together: without the
// first, the second would cast to a type the figure does not have.
const AddedFigure harkins({
    .name = "Harkins",
    .who = {CharacterID::Harkins},
    .acts =
        {
            {{Harkins_맹독발톱}, "Attack"},
            {{TrueHarkins_맹독발톱}, "TAttack"},
            {{Harkins_주문외우기, Harkins_꼬리재생}, "Spell"},
            {{Harkins_다크스피어즈}, "DarkSpears"},
            {{Harkins_이터널어비스_대사없음}, "EternalAbyss"},
            {.types = {Harkins_이터널어비스}, .rule = OpensTheAbyss},
            {.types = {Harkins_영원한절규}, .rule = Screams},
            {.types = {Harkins_절망의사자}, .rule = Rises},
            {.types = {TrueHarkins_절망의사자}, .rule = ShowsWhatHeIs},
        },
    .moves = {{"Attack", Front}, {"TAttack", Front, 0.7f}, {"TBack", Home, 0.5f}},
    .events =
        {
            {0, {OneShot("Harkins_Spear", Victims)}},
            {1, {OneShot("Harkins_Abyss", OtherSide)}},
            {.number = 2, .rule = SwallowsAll},
            {3, {OneShot("Paladin_ChaosGate", Subject)}},
        },
    .auras = {{.effects = {EffectID::주문}, .stream = "Harkins_SpellReady", .from = 2, .until = 1},
              {.effects = {EffectID::Inv_하킨스}, .stream = "Katsee_Aura"}},
    .reach = 2.5f,
    .runsAway = true,
    .isSeenOff = true,
    .make = MakeFigure<Graphic_Harkins>,
    .whenEffect = ChangesHisFace,
    .onCue = PlaysHisPart,
    .staysWhile = "True",
});

}
