// What is played on the stage while a boss speaks, or somebody with more to hide. Bosses stand in the middle, Gilia in
// front and Croydon at the back; whoever is missing is passed over, and the talk goes on.
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/words.h"
#include "core/ids/character_id.h"
#include "core/ids/skill_id.h"
#include "core/main_camera.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/animator.h"
#include "engine/tween.h"
#include "presentation/combat_background.h"
#include "presentation/effects/custom_effects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/graphic_character.h"
#include "presentation/figures/staging.h"
#include "run/combat_set.h"
#include "run/fight_dialogue.h"
#include "story/stage_directions.h"
#include "story/turning_points.h"

#include <algorithm>

using engine::NextFrame;
using engine::Routine;
using engine::Seconds;
using Vec2 = engine::Vec2;
using Environment = Global_EnvironmentRenderer;
using enum CharacterSide;

// --- who is there

static Who *Boss() { return StoryEnemy(1); }
static Who *Gilia() { return StoryEnemy(0); }
static Who *Croydon() { return StoryEnemy(2); }
// Index 0 of the cutscene cast, so a scene that brings in somebody new clears the list first;
// otherwise this would go on finding the earlier guest.
static Who *Guest() { return GetCutSceneCharacter(0); }

Graphic_Character *FigureOf(const Who *who) { return who ? Graphic_Character::Of(who) : nullptr; }
void Cue(const Who *who, std::string_view cue)
{
	if(Graphic_Character *figure = FigureOf(who))
		figure->PlayCue(cue);
}
static void Enters(const Who *who) // at once from above, before anybody sees her stand there
{
	if(const Graphic_Character *figure = FigureOf(who))
		figure->MainAnimator().Play("Enter");
}
static void CueAt(const Who *who, const char *trigger, const Who *target)
{
	Graphic_Character *figure = FigureOf(who), *aim = FigureOf(target);
	if(figure && aim)
		figure->PlayTrigger_ForCutScene(trigger, aim->GetObject().Position());
}

static void HideHud(Who *who)
{
	if(who && who->hud)
		who->hud->GetObject().SetActive(false);
}
void Hide(Who *who)
{
	HideHud(who);
	if(who && who->graphic)
		who->graphic->SetActive(false);
}
static void HideParty()
{
	for(Who *ally : Allies())
		Hide(ally);
}
static void Remove(Who *who)
{
	// Takes them out of the fight but leaves the figure standing, unlike Hide, so a closing
	// animation can still be cued on it afterwards.
	if(who)
		who->Dispose();
	HideHud(who);
}

Who *Invite(CharacterID id, CharacterSide side, Vec2 at, int order)
{
	const Ref<Who> guest = Global_CharacterDataGenerator::GetCharacterData(id);
	guest->characterSide = side;
	guest->characterOrder = order;
	if(engine::Object *stage = GetPlaceParent(side, 1)) {
		Figure *figure = FigureLoader::Instance->LoadCharacterGraphic(id, stage);
		guest->AttachCombatGraphic(figure, nullptr);
		figure->GetObject().SetPosition(at);
		figure->SetDirection(side);
	}
	// Disposed from the start, so code that skips disposed characters, as Companions does, passes
	// over a guest. The cutscene list still has it, which is how Guest finds it.
	guest->Dispose();
	AddCutSceneCharacter(guest.get());
	return guest.get();
}
void Face(const Who *who, CharacterSide side)
{
	if(Graphic_Character *figure = FigureOf(who))
		figure->Face(side);
}

static void Dark(bool isDark)
{
	Global_UIEventSystem::Call_UIEvent(isDark ? UIEventID::Global_암전 : UIEventID::Global_암전해제);
}
void PlayMusic(Sound_Combat::BGMID music, bool loops) { Sound_Combat::Instance->PlayBGM(music, loops); }

// --- Leylia

static Routine 레일리아잠식해제(bool skips)
{
	// Skipping leaves out the waits and nothing else: the effect, the music and the pitch are set
	// all the same.
	if(!skips)
		co_await Seconds(1);
	Environment::CancelOverrideThemeLight();
	Cue(Boss(), "Cure");
	if(Boss())
		Boss()->GrantSelf({{EffectID::Inv_인간형레일리아}});
	const bool isPious = TurningPoint::IsPious();
	// Both ways last 18 seconds in all: 1 + 14 + 3 for the pious and 1 + 12 + 5 for the rest. What
	// differs is when the music starts, at 15 or at 13.
	if(!skips)
		co_await Seconds(isPious ? 14 : 12);
	PlayMusic(Sound_Combat::치유레일리아, false);
	// Comes after PlayMusic, as it acts on the current track; the other way round, the old one
	// would be changed instead.
	if(isPious)
		SoundPlayer::Instance->ChangePitchOfCurrentBGM(0.9f);
	if(!skips)
		co_await Seconds(isPious ? 3 : 5);
}
static Routine 레일리아사라짐(bool skips)
{
	Cue(Boss(), "CureDie");
	if(!skips)
		co_await Seconds(3);
	Remove(Boss());
	if(!skips)
		co_await Seconds(4);
	Master_Combat::GlobalCommand::SetForceCombatEnd(true);
}

// --- Harkins

static Routine 하킨스씨앗전투시작(bool)
{
	if(Boss())
		ActiveEntity::Create(Boss())->Add효과부여(EffectID::Inv_카운트용공용, 1)->ApplyDataAndGraphic();
	// There is nothing to wait for, but a co_await is what makes this a coroutine.
	co_await NextFrame();
}
static void TheAbyssShines() { Environment::OverrideThemeLight({1, 0.2f, 0.4f, 1}); }
static Routine 하킨스트루폼(bool)
{
	TheAbyssShines();
	PlayMusic(Sound_Combat::하킨스3페이즈);
	// Asked by ID so that the action is cast while the boss is still Harkins; if it has another ID
	// by now, light and music change and the action is left out.
	if(Boss() && Boss()->characterID() == CharacterID::Harkins)
		Boss()->HandleAction(SkillID::TrueHarkins_절망의사자, Boss());
	co_await Seconds(5);
}
static Routine 트루하킨스죽어감(bool)
{
	TheAbyssShines(); // also for whoever comes back to this
	Cue(Boss(), "TDeadly");
	co_await NextFrame();
}
static Routine 트루하킨스죽음(bool)
{
	co_await Seconds(1);
	Cue(Boss(), "TDie");
	HideHud(Boss());
	co_await Seconds(4);
	Cue(Boss(), "Vanish");
	Master_Combat::GlobalCommand::SetDeadEnemy();
	co_await Seconds(3);
}
static Routine 하킨스사망후설원으로화면전환(bool)
{
	// The stage is changed behind a black screen: two seconds for it to close, then the whole
	// swap, then one more second before it opens.
	Dark(true);
	co_await Seconds(2);
	HideParty();
	Environment::OverrideThemeLight({1, 1, 1, 1});
	Environment::Blizzard();
	Graphic_CombatBG::ChangeBG(Graphic_CombatBG::Ice);
	Graphic_CombatBG::SetAsBlizzard();
	ClearCutSceneCharacter();
	// Quen is invited before Jade_Mage, which makes her number 0, the one that Guest finds in
	// later scenes.
	const Who *quen = Invite(CharacterID::Quen, Enemy, {2.06f, -0.27f});
	Enters(quen);
	Cue(quen, "OpenEye");
	Cue(Invite(CharacterID::Jade_Mage, Ally, {-1.4f, 0.13f}), "Appear");
	co_await Seconds(1); // until the red light is gone
	Dark(false);
	co_await Seconds(2);
}

// --- Gilia, before she fights and when she does

static Routine 흰옷길리아가세뇌당함(bool)
{
	Cue(GetFirstAvailable(Enemy), "MindControl");
	co_await Seconds(1.5f);
	Cue(GetFirstAvailable(Enemy), "EyeBlack");
	co_await Seconds(1);
}
static Routine 흰옷길리아가걸어나감(bool)
{
	HideHud(GetFirstAvailable(Enemy));
	Cue(GetFirstAvailable(Enemy), "WalkOut");
	co_await Seconds(0.5f);
}
static Routine 스칼렛이따라달려나감(bool)
{
	HideHud(PlayerCharacter());
	if(Graphic_Character *hero = FigureOf(PlayerCharacter())) {
		hero->PlayBool_ForCutScene("Walk", true);
		// Six units in two seconds at even speed, yet the scene waits for one: it ends when she is
		// three units along, and the run goes on under whatever follows.
		engine::MoveXTo(hero->GetObject(), hero->GetObject().Position().x + 6, 2)->With(engine::Ease::Linear);
	}
	co_await Seconds(1);
}

static Routine 길리아소환(bool)
{
	CallGilia();
	if(Graphic_Character *gilia = FigureOf(Gilia()))
		gilia->FadeIn();
	co_await Seconds(1);
}
static Routine 길리아쓰러짐(bool)
{
	if(Graphic_Character *hero = FigureOf(PlayerCharacter()))
		hero->PlayBool_ForCutScene("CounterMode", false);
	Cue(Gilia(), "KnockDown");
	co_await NextFrame();
}
static Routine 길리아사망(bool)
{
	HideHud(Gilia());
	if(Gilia())
		Gilia()->ApplyCombatDead(false);
	co_await NextFrame();
}

// --- Croydon

static void OrderBeam(const Who *target)
{
	const Graphic_Character *croydon = FigureOf(Croydon()), *aim = FigureOf(target);
	if(croydon && aim)
		VfxPool::LoadBulletVfx("DarkSpear", croydon->GetObject().Position() + Vec2{-0.6f, 1.2f},
		                       aim->GetObject().Position() + Vec2{0, 0.7f});
}
static Routine 크로이덴홀로그램의등장(bool skips)
{
	ClearCutSceneCharacter();
	Cue(Invite(CharacterID::HologramCroydon, Enemy, GetPosition(Enemy, 1), 1), "On");
	if(!skips)
		co_await Seconds(1.2f);
}
static Routine 크로이덴명령모듈(bool skips)
{
	// The beam is for show and changes nothing in the fight, so skipping can drop the whole scene.
	if(skips)
		co_return;
	OrderBeam(PlayerCharacter());
	co_await Seconds(2);
}
static Routine 크로이덴길리아명령(bool)
{
	OrderBeam(Gilia());
	co_await Seconds(1);
}
static Routine 크로이덴죽어감(bool skips)
{
	CueAt(PlayerCharacter(), "Attack", Croydon());
	if(!skips)
		co_await Seconds(1);
	HideHud(Croydon());
	Cue(Croydon(), "Die");
}
static Routine 크로이덴죽음(bool skips)
{
	// Not under the skip, as the fight has to learn of the death either way.
	Master_Combat::GlobalCommand::SetDeadEnemy();
	if(!skips)
		co_await Seconds(2);
}

// --- the slayer, and Quen who sent it

static Who *Slayer()
{
	for(const Ref<Who> &each : GetSameSideAll(Enemy))
		if(each && each->characterID() == CharacterID::LastrySlayer)
			return each.get();
	return nullptr;
}

static Routine 라슬에의해아크로진입(bool)
{
	for(int flash = 0; flash < 2; ++flash) {
		// The pause stands between the flashes and not after them, so the background changes in
		// the white of the second one.
		if(flash > 0)
			co_await Seconds(1);
		Graphic_CombatBG::WhiteOut();
		MainCamera::ShakeCamera();
	}
	Graphic_CombatBG::ChangeBG(Graphic_CombatBG::Floor7);
	if(Who *slayer = Slayer()) {
		slayer->Dispose();
		Hide(slayer);
	}
}

static Routine 라스트리슬레이어처치후쿠엔등장(bool)
{
	ClearCutSceneCharacter();
	Enters(Invite(CharacterID::Quen, Ally, {1, -1}));
	co_await Seconds(2);
}

// What the spell does happens as it leaves her hands.
static void QuenCasts(std::function<void()> effect)
{
	// With a figure, the effect waits for the animation and can run after this function has
	// returned, so it must not hold references to a scene's locals. Without one it runs at once:
	// the slayer has to be removed even if nobody is seen casting.
	if(Graphic_Character *quen = FigureOf(Guest()))
		quen->MainAnimator().SetTrigger("Spell", {1, std::move(effect), [] {}});
	else
		effect();
}
static Routine 쿠엔의라슬증거인멸(bool)
{
	QuenCasts([] {
		Who *slayer = Slayer();
		Remove(slayer);
		Cue(slayer, "Vanish");
	});
	co_await Seconds(3.5f);
	Face(Guest(), Enemy);
}
static Routine 배경변경및쿠엔위치재설정(bool)
{
	Dark(true);
	co_await Seconds(1);
	Graphic_CombatBG::ChangeBG(Graphic_CombatBG::EndOfLava);
	if(Graphic_Character *quen = FigureOf(Guest()))
		quen->GetObject().SetPosition(GetCenterPos(Enemy));
	Face(Guest(), Enemy);
	co_await Seconds(2.5f);
	Dark(false);
}
static Routine 쿠엔의집가는포탈생성(bool)
{
	QuenCasts([] { VfxPool::LoadStreamVfx("Cutscene_Portal", -1, Vec2{0, 0.5f}); });
	co_await Seconds(1);
}

static Routine 본색을드러낸쿠엔(bool) // from now on she fights
{
	// Held by a Ref because the cutscene list is cleared before she joins the enemies; a bare
	// pointer might not outlive that.
	const Ref<Who> quen = Guest();
	if(!quen)
		co_return;
	ClearCutSceneCharacter();
	TurningPoint::JoinEnemies(*quen);
	co_await Seconds(0.5f);
	// If the enemies are already acting, there is no turn to cut short. Otherwise the acting
	// character's turn is ended before that of the side.
	if(!IsAllyTurn())
		co_return;
	if(Who *acting = FocusedCharacter())
		acting->ForceTurnEnd();
	Master_Combat::GlobalCommand::ForceSideTurnEnd();
}

static Routine 쿠엔이사일런스당한후번개맞음(bool)
{
	if(const Graphic_Character *quen = FigureOf(Boss()))
		VfxPool::LoadOneShotVfx("CureBuff", quen->GetObject().Position() + Vec2{0, 0.7f});
	if(Boss() && Boss()->hud)
		Boss()->hud->HideEffectList_ForCutScene();
	co_await Seconds(0.7f);
	Cue(Boss(), "Struck");
}
static Routine 쿠엔번개맞은뒤도망(bool)
{
	Cue(Boss(), "Teleport");
	co_await Seconds(1);
	if(Who *quen = Boss()) {
		quen->SetEscape(false);
		ActiveEntity::Create(ActiveEntity::도망, quen, quen)->ApplyDataAndGraphic();
	}
	co_await Seconds(1.5f);
}

static Routine 쿠엔이뒤돌아보고라슬이일어남(bool)
{
	Face(Guest(), Enemy);
	co_await Seconds(2);
	Cue(Boss(), "Revive");
	co_await Seconds(1);
	Cue(Guest(), "OpenEye");
}
static Routine 쿠엔의봉인시전(bool)
{
	Cue(Guest(), "Seal");
	co_await Seconds(1);
	// One root event with a branch for each ally, put into effect by a single call at the end.
	// Without a guest nobody is sealed, and the scene keeps its timing.
	if(Who *quen = Guest())
		OnEach(Then(quen, quen)->Add추상이벤트(), 0, Allies(), [quen](Who *ally) {
			return Then(quen, ally)->Add효과부여(EffectID::봉인, 99);
		})->ApplyDataAndGraphic();
	co_await Seconds(1);
}
static Routine 라슬차징과쿠엔의백무빙(bool)
{
	Cue(Boss(), "Charge");
	co_await Seconds(2);
	if(Graphic_Character *quen = FigureOf(Guest()))
		engine::MoveXTo(quen->GetObject(), 7.2f, 1)->With(engine::Ease::OutCirc);
	co_await Seconds(1);
}
static Routine 가차없는라슬빔(bool)
{
	Dark(true);
	co_await Seconds(1);
	Cue(Boss(), "Beam");
	co_await Seconds(2);
	HideParty();
	Hide(Boss());
	Hide(Guest());
	Dark(false);
}

// --- the Doctor, who wants the hero for himself

// Two can be sent away: the first, and the last of the others.
static std::vector<Who *> Companions()
{
	std::vector<Who *> found;
	for(const Ref<Who> &ally : GetSameSideAll(Ally)) {
		// The disposed are left out, so those already sent away are not picked again.
		if(!ally || ally->IsDisposed() || ally->IsPlayer())
			continue;
		// Dropping the last one found keeps the first: from A, B, C, D the list goes A B, then A
		// C, then A D. With one companion it is just A, and with none it is empty.
		if(found.size() == 2)
			found.pop_back();
		found.push_back(ally.get());
	}
	return found;
}

static Routine 닥터의스칼렛스캔(bool)
{
	CueAt(Boss(), "Scan", PlayerCharacter());
	co_await Seconds(1);
}
static Routine 닥터의동료전송시작(bool)
{
	Cue(Boss(), "Teleport");
	for(const Who *companion : Companions())
		if(const Graphic_Character *figure = FigureOf(companion))
			VfxPool::LoadOneShotVfx("Teleport", figure->GetObject().Position() + Vec2{0, 0.7f});
	co_await Seconds(2.3f);
	// Asked for again instead of kept over the 2.3 seconds, so that no pointer is carried across
	// the wait. Both calls agree as long as the party stays the same.
	for(const Who *companion : Companions())
		if(Graphic_Character *figure = FigureOf(companion)) {
			VfxPool::LoadOneShotVfx("Cutscene_Warp", figure->GetObject().Position() + Vec2{0, 0.7f});
			figure->PlayTeleportScale_ForCutScene();
		}
}
static Routine 닥터의동료전송완료(bool)
{
	// The list is made before the first is removed, so removing does not disturb the loop. With
	// three companions the middle one stays, and would be picked if this ran a second time.
	for(Who *companion : Companions())
		Remove(companion);
	co_await Seconds(0.5f);
}
static Routine 닥터의스칼렛견인(bool)
{
	CueAt(Boss(), "Laser", PlayerCharacter());
	HideHud(PlayerCharacter()); // it would stay behind
	// Stays empty if either figure is missing or the stream is of another type, hence the tests
	// below, which also cover a beam that has gone during the waits.
	engine::Weak<Vfx_DoctorLaser> beam;
	const Graphic_Character *doctor = FigureOf(Boss());
	if(Graphic_Character *hero = FigureOf(PlayerCharacter()); hero && doctor) {
		engine::Object &drawn = hero->GetObject();
		beam = dynamic_cast<Vfx_DoctorLaser *>(
		    VfxPool::LoadStreamVfx("Doctor_Beam", -1, doctor->GetObject().Position() + Vec2{-0.9f, 1.4f}));
		if(beam)
			beam->Align(drawn);
		// The vertical move takes 4 seconds and the sideways pull 3 after a delay of 1, so both
		// arrive together at 4. The beam starts to shrink at 1, as the pull begins, and is
		// destroyed at 5, one second after the hero has arrived.
		engine::MoveYTo(drawn, -0.3f, 4)->With(engine::Ease::InCubic);
		engine::MoveXTo(drawn, 1, 3)->With(engine::Ease::InCubic)->After(1);
	}
	co_await Seconds(1);
	if(beam)
		beam->ScaleDecrease();
	co_await Seconds(4);
	if(beam)
		beam->ManualDestroy();
	co_await Seconds(1);
}
static Routine 닥터의스칼렛수리(bool)
{
	Cue(Boss(), "Repair");
	if(Graphic_Character *hero = FigureOf(PlayerCharacter()))
		engine::MoveYTo(hero->GetObject(), -0.1f, 2)->With(engine::Ease::InOutCubic)->BackAndForth();
	co_await Seconds(3);
}

// Pairs a tag with the routine it starts. Tags are plain strings, so one changed here and not
// where it is used would go unnoticed by the compiler.
static const StageDirection rows[] = {
    {"<cut_leylia_cure>", 레일리아잠식해제},
    {"<cut_leylia_exit>", 레일리아사라짐},
    {"<cut_harkins_sbstart>", 하킨스씨앗전투시작},
    {"<cut_harkins_trueform>", 하킨스트루폼},
    {"<cut_trueharkins_dying>", 트루하킨스죽어감},
    {"<cut_trueharkins_die>", 트루하킨스죽음},
    {"<cut_changebg_afterthdie>", 하킨스사망후설원으로화면전환},
    {"<cut_gilia_0>", 흰옷길리아가세뇌당함},
    {"<cut_gilia_1>", 흰옷길리아가걸어나감},
    {"<cut_gilia_2>", 스칼렛이따라달려나감},
    {"<cut_ls_warp>", 라슬에의해아크로진입},
    {"<cut_holo_croydon>", 크로이덴홀로그램의등장},
    {"<cut_croydon_order>", 크로이덴명령모듈},
    {"<cut_gilia_load>", 길리아소환},
    {"<cut_croydon_gorder>", 크로이덴길리아명령},
    {"<cut_gilia_down>", 길리아쓰러짐},
    {"<cut_gilia_die>", 길리아사망},
    {"<cut_croydon_dying>", 크로이덴죽어감},
    {"<cut_croydon_die>", 크로이덴죽음},
    {"<cut_quen_warpin>", 라스트리슬레이어처치후쿠엔등장},
    {"<cut_quen_removels>", 쿠엔의라슬증거인멸},
    {"<cut_quen_bgchange>", 배경변경및쿠엔위치재설정},
    {"<cut_quen_homeportal>", 쿠엔의집가는포탈생성},
    {"<cut_quen_truecolor>", 본색을드러낸쿠엔},
    {"<cut_quen_thunder>", 쿠엔이사일런스당한후번개맞음},
    {"<cut_quen_run>", 쿠엔번개맞은뒤도망},
    {"<cut_quen_lsrevive>", 쿠엔이뒤돌아보고라슬이일어남},
    {"<cut_quen_seal>", 쿠엔의봉인시전},
    {"<cut_quen_lscharge>", 라슬차징과쿠엔의백무빙},
    {"<cut_quen_lsbeam>", 가차없는라슬빔},
    {"<cut_doctor_scan>", 닥터의스칼렛스캔},
    {"<cut_doctor_kick>", 닥터의동료전송시작},
    {"<cut_doctor_kickout>", 닥터의동료전송완료},
    {"<cut_doctor_traction>", 닥터의스칼렛견인},
    {"<cut_doctor_fix>", 닥터의스칼렛수리},
};
// Constructed during static initialization, after rows, which has to stand above it; the table
// lives as long as the program does.
static const Members<StageDirection> added(rows);
