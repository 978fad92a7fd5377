// The slayer and its replicas, who lock on to places before they strike there.
#include "engine/animator.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// Defines the slayer and its replica, whose gaze is split over two events that share the marks
// kept by the figure. Event 0 runs LockOn, which marks places; event 1 runs Devour, which takes
// the marks one by one and sets off an effect at each, so the marks have to be laid first. LetsGo
// drops whatever is left when the slayer dies. Story scenes drive the slayer by named cues through
// PlaysItsPart, while OpensTheEye connects the replica's eye to its animation events.
void LockOn(Graphic_Character &slayer, const ActiveEntity &gaze) { slayer.Mark("TargetLock", gaze); }
// The effect is a template argument so that both kinds can share this as a plain rule. It refers
// to a constant with static storage, as a string literal cannot be a template argument itself.
template <const char *const &effect> void Devour(Graphic_Character &slayer, const ActiveEntity &)
{
	// TakeMark removes what it returns, so the loop ends when none are left, and without marks
	// nothing plays.
	while(const auto place = slayer.TakeMark())
		VfxPool::LoadOneShotVfx(effect, *place + Vec2{0, 0.7f});
}
void LetsGo(Graphic_Character &slayer, Ref<Showing>)
{
	slayer.DropMarks();
	slayer.Clear_RefEffect();
}
constexpr const char *const drain = "Lastry_Drain", *const explosion = "NovaExplosion";

// Its eye tells how far it has been driven.
void OpensItsEye(Graphic_Character &slayer, EffectID id, int, int after)
{
	// An effect that ends is passed over, so the eye keeps its last colour.
	if(after < 1)
		return;
	if(id == EffectID::엘프의눈)
		slayer.SetColor(0);
	else if(id == EffectID::엘프의눈_충혈)
		slayer.SetColor(1);
	else if(id == EffectID::엘프의눈_과출혈)
		slayer.SetColor(2);
}

void PlaysItsPart(Graphic_Character &slayer, std::string_view cue)
{
	if(cue == "Vanish")
		return slayer.Dissolve();
	if(cue == "Charge")
		slayer.ShowEffect(EffectID::주문, 2); // both its lights
	// Fallen turns KnockDown on and Revive turns it off; both then fire the trigger of their own
	// name below.
	if(cue == "Fallen" || cue == "Revive")
		slayer.MainAnimator().SetBool("KnockDown", cue == "Fallen");
	slayer.MainAnimator().SetTrigger(cue);
}

const AddedFigure lastrySlayer({
    .name = "LastrySlayer",
    .who = {CharacterID::LastrySlayer},
    .acts =
        {
            {{LastrySlayer_다리찍기}, "Attack"},
            {{LastrySlayer_마나레이저}, "MiniBeam"},
            {{LastrySlayer_포식자의시선}, "TargetLock"},
            {{LastrySlayer_포식}, "Drain"},
            {{LastrySlayer_섬멸모드가동}, "Mode"},
            {{LastrySlayer_라스트리블래스터차징}, "Charge"},
            {{LastrySlayer_라스트리블래스터}, "Beam"},
            {.types = {LastrySlayer_경직}, .turnsOn = "Broken"},
            {.types = {LastrySlayer_페이즈변경2}, .trigger = "Rage", .turnsOff = "Broken"},
            {.types = {LastrySlayer_사망}, .turnsOn = "KnockDown", .steps = {LandAll()}, .rule = LetsGo},
        },
    .moves = {{"Attack", Front}},
    .events =
        {
            {.number = 0, .rule = LockOn},
            {.number = 1, .rule = Devour<drain>},
            {2, {Bullet("Slayer_Beam", Subject + Vec2{0.9f, 1.7f}, Target + Up(0.7f))}},
            {3, // it steps back first, then spares nobody
             {OneShot("Slayer_Blast", OtherSide + Up(0.7f)), NextTime(), OneShot("Slayer_Blast", OtherSide + Up(0.7f)),
              OneShot("BlueFireExplosion", Victims + Up(0.7f))}},
        },
    .auras = {{.effects = {EffectID::주문}, .stream = "Slayer_Charge", .offset = {-0.5f, 2.5f}},
              {.effects = {EffectID::주문}, .stream = "Slayer_Charge", .offset = {0.5f, 2.5f}, .from = 2}},
    .reach = 2.4f,
    .whenEffect = OpensItsEye,
    .onCue = PlaysItsPart,
    .staysWhile = "KnockDown",
});

// Its animations say when its eye gathers light, and when it shines.
void OpensTheEye(Graphic_Character &replica)
{
	engine::Object *eye = replica.MainAnimator().GetObject().Find("Graphic/Eyes");
	if(!eye)
		return;
	engine::Animator &light = *eye->Get<engine::Animator>();
	// The event carries a number, and anything above 0 counts as on: 1 lights the eye, 0 puts it
	// out.
	replica.MainAnimator().onEvent.Add(&light, [&light](const std::string &event, float isOn) {
		if(event == "SetLoadAnimation")
			light.SetBool("IsLoading", isOn > 0);
		else if(event == "SetLight")
			light.SetBool("IsOn", isOn > 0);
	});
}

const AddedFigure slayerReplica({
    .name = "SlayerReplica",
    .who = {CharacterID::SlayerReplica},
    .sounds = {"ASH_LastrySlayer"},
    .acts =
        {
            {{SlayerReplica_다리찍기}, "Attack"},
            {{SlayerReplica_마나레이저}, "MiniBeam"},
            {{SlayerReplica_포식자의시선}, "TargetLock"},
            {{SlayerReplica_포식}, "Drain"},
        },
    .moves = {{"Attack", Front}},
    .events =
        {
            {.number = 0, .rule = LockOn},
            {.number = 1, .rule = Devour<explosion>},
            {2, {Bullet("Slayer_Beam", Subject + Vec2{0.7f, 1.2f}, Target)}},
        },
    .dress = OpensTheEye,
});

}
