// The scenes that stand by themselves (story/cut_scenes.h). They are told with the same moments as the talks; what is
// said in them, if anything, is in the texts.
//
// Only GILIAPASS is seen today, before a fight. The others would end battle events that have no rows: what players see
// in their place are the talks of dl_events.csv, with the stage directions of story_scenes.cpp.
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/species_id.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/tween.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/environment_renderer.h"
#include "presentation/figures/graphic_character.h"
#include "presentation/figures/staging.h"
#include "run/combat_set.h"
#include "story/dialogue_loader.h"
#include "story/endings.h"
#include "story/stage_directions.h"
#include "story/turning_points.h"

#include <algorithm>

using engine::Routine;
using engine::Seconds;
using engine::Vec2;
using Lines = Global_DialogueLoader::Lines;
using UI = Global_UIEventSystem;
using 유물 = Global_CampaignData::유물;
using enum CharacterSide;
using enum CutSceneDialog;

// --- who is there, and what they say

static Who *Find(CharacterID id)
{
	// Only the enemy side is searched, so somebody who stands with the allies is not found. Empty
	// places in the list are skipped, the first match wins, and the result is null if nobody has
	// the id. Scenes that need the figure across several waits keep it in a Ref.
	const auto &enemies = GetSameSideAll(Enemy);
	const auto found = std::ranges::find_if(enemies, [id](auto &each) { return each && each->characterID() == id; });
	return found == enemies.end() ? nullptr : found->get();
}

// A moment that the talks have, too.
static Routine Stage(std::string_view direction) { return Members<StageDirection>::Find(direction)->scene(false); }

// Starts the lines and returns at once with the event that ends when they have been read. A scene
// can therefore move figures while the lines are shown and await the event later, as
// GiliaPassCutScene and Doctor1CutScene do.
static Ref<WaitForEvent> Begin(const Lines &lines)
{
	const Ref<WaitForEvent> said = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, said->Callback());
	return said;
}
// The lines are taken by value on purpose: the coroutine keeps its own copy, while the temporaries
// made in Says are gone as soon as Says returns.
static Routine Chain(Lines lines) { co_await Begin(lines); }
static Lines LinesOf(Who *speaker, CutSceneDialog moment)
{
	return Global_DialogueLoader::LoadDialog_컷씬_메인다이얼로그(speaker, moment);
}
static Routine Says(Who *speaker, CutSceneDialog moment) { return Chain(LinesOf(speaker, moment)); }
// For a single line given by its key, such as surprise; it becomes a chain with one entry, so it
// is awaited like the longer talks.
static Routine Says(Who *speaker, const char *line) { return Chain({new Data_Dialog(speaker, line)}); }
static Routine CompanionsSay(DialogPhase moment)
{
	return Chain(Global_DialogueLoader::LoadDialog_스토리리액션(moment));
}
static void Exclaims(Who *speaker, const char *line) // and nobody waits for it
{
	// The event gets a plain pointer and the Ref lets go when this function returns, so a handler
	// that keeps the dialog needs a Ref of its own.
	const Ref<Data_Dialog> dialog = new Data_Dialog(speaker, line);
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, dialog.get());
}
// Keys for the one-line forms of Says and Exclaims, not the words themselves.
constexpr const char *surprise = "SDIALOG_SURPRISE", *wondering = "SDIALOG_WONDERING", *thinking = "SDIALOG_THINKING";

// Builds the key of an answer from its number: "06" becomes DIALOG_CHOICE_S06. The number is text,
// so its leading zero is kept.
static std::string Answer(const char *number) { return std::string("DIALOG_CHOICE_S") + number; }
// Shows the lines with one answer to click and goes on when it has been clicked. There is nothing
// to decide, so no result is handed back.
static Routine Asks(Lines lines, const char *answer)
{
	const Ref<WaitForEvent> answered = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChainSingleChoice, lines, Answer(answer), answered->Callback());
	co_await answered;
}
static Routine Asks(Who *speaker, CutSceneDialog moment, const char *answer)
{
	return Asks(LinesOf(speaker, moment), answer);
}
// Ends isYes if the first answer is chosen.
static Routine Asks(Who *speaker, CutSceneDialog moment, const char *yes, const char *no, Ref<WaitForEvent> isYes)
{
	// Two events are needed: answered ends with either answer and lets the scene go on, isYes ends
	// only with the first. The caller tells them apart afterwards with isYes->IsWaiting(), which
	// stays true after a no.
	const Ref<WaitForEvent> answered = new WaitForEvent;
	// The first answer ends isYes before answered, so the decision is already made when the
	// waiting scene wakes up. The lambda copies both Refs, as the choices may be called long after
	// this statement.
	const std::vector<Data_DialogChoice> choices{{[=] { isYes->End(), answered->End(); }, Answer(yes)},
	                                             {answered->Callback(), Answer(no)}};
	// The same event may serve several questions, as in HologramHarkins_RecoverDataCutScene.
	// Without the reset an earlier yes would still count for the next question.
	isYes->ResetToReuse();
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChainWithChoices, LinesOf(speaker, moment), choices);
	co_await answered;
}

static bool WearsTheNecklaceInTime()
{
	// Both conditions must hold, and the limit itself is too late: on date 4 the necklace still
	// counts, on date 5 it does not.
	return Global_CampaignData::누적기록::campaignDate() < 5 && Global_EndingConditionChecker::목걸이있음_스칼렛();
}

// --- Leylia

static Routine LeyliaDieCutScene(bool)
{
	const Ref<Who> leylia = Find(CharacterID::Leylia);
	// Read before she speaks and dies, and kept, because the same answer is needed twice: it picks
	// her last words here and decides after her death whether the theme light is given back.
	const bool isCorrupted = leylia && leylia->GetEffectValue(EffectID::잠식) > 0;
	co_await Says(leylia.get(), isCorrupted ? 레일리아잠식사망 : 레일리아사망);
	if(leylia)
		leylia->ApplyCombatDead(false);
	if(isCorrupted)
		Global_EnvironmentRenderer::CancelOverrideThemeLight();
}

static Routine LeyliaCureCutScene(bool)
{
	// The default rewards are taken out of the combat set before the first wait, so they are gone
	// however long the scene lasts.
	Global_CampaignData::월드::currentCombatSet()->RemoveDefaultRewards();
	const Ref<Who> leylia = Find(CharacterID::Leylia);
	co_await Seconds(1);
	Global_EnvironmentRenderer::CancelOverrideThemeLight();
	Cue(leylia.get(), "Cure");
	// The long pauses leave room for the "Cure" animation: the music starts 12 seconds after the
	// cue, and her first words come 5 seconds later, 17 in all.
	co_await Seconds(12);
	PlayMusic(Sound_Combat::치유레일리아, false);
	co_await Seconds(5);
	co_await Says(leylia.get(), 레일리아잠식해제1);
	Exclaims(PlayerCharacter(), wondering);
	co_await Seconds(3);
	co_await Says(leylia.get(), 레일리아잠식해제2);
	co_await Seconds(1);
	// Exactly one of the two talks is heard: the fourth if the cursed ring is owned, the third
	// otherwise. Both close with the same answer and lead on to the fifth.
	co_await Asks(leylia.get(), 유물::Has유물(ArtifactID::파이론의반지_저주) ? 레일리아잠식해제4 : 레일리아잠식해제3,
	              "06");
	co_await Says(leylia.get(), 레일리아잠식해제5);
	co_await Seconds(1);
	// Only the pious get the sixth and seventh talk, and the seed between them. Everybody else
	// goes straight on to the eighth.
	if(TurningPoint::IsPious()) {
		co_await Says(leylia.get(), 레일리아잠식해제6);
		TurningPoint::LeyliaGivesHerSeed();
		co_await Seconds(1.5f);
		co_await Says(leylia.get(), 레일리아잠식해제7);
		co_await Seconds(1);
	}
	co_await Says(leylia.get(), 레일리아잠식해제8);
	Cue(leylia.get(), "CureDie");
	// Gives "CureDie" its time on stage; she is counted as dead only after these 5.5 seconds.
	co_await Seconds(5.5f);
	if(leylia)
		leylia->ApplyCombatDead(false);
}

// --- Harkins

static Routine HarkinsGoodSeedCutScene(bool)
{
	const Ref<Who> harkins = Find(CharacterID::Harkins);
	const Ref<WaitForEvent> fights = new WaitForEvent;
	co_await Asks(harkins.get(), 하킨스씨앗만남1, "07");
	co_await Asks(harkins.get(), 하킨스씨앗만남2, "08", "09", fights);
	// Answer "08" has ended the event, so Harkins fights: he speaks once more, the stage direction
	// runs, and the scene stops before either turning point. With "09" the event still waits and
	// the talk goes on to the seed.
	if(!fights->IsWaiting()) {
		co_await Says(harkins.get(), 하킨스씨앗만남3);
		co_await Stage("<cut_harkins_sbstart>");
		co_return;
	}
	co_await Asks(harkins.get(), 하킨스씨앗만남4, "10");
	co_await Asks(harkins.get(), 하킨스씨앗만남5, "01");
	co_await Asks(harkins.get(), 하킨스씨앗만남6, "11");
	TurningPoint::HarkinsTakesTheSeed();
	co_await Seconds(2);
	co_await Says(harkins.get(), 하킨스씨앗만남7);
	co_await Seconds(1);
	// Comes last, since he still has a line to say after taking the seed.
	TurningPoint::HarkinsLeaves();
}
// Has nothing to show and is over after one frame. The co_await is also what makes the function a
// coroutine, as its Routine type requires.
static Routine HarkinsEvilSeedCutScene(bool) { co_await engine::NextFrame(); }
static Routine HarkinsTrueFormCutScene(bool)
{
	co_await Says(Find(CharacterID::Harkins), 하킨스씨앗전투5);
	co_await Seconds(0.5f);
	co_await Stage("<cut_harkins_trueform>");
}
static Routine HarkinsTrueDeadCutScene(bool)
{
	co_await Stage("<cut_trueharkins_dying>");
	co_await Says(Find(CharacterID::Harkins), 트루하킨스사망);
	PlayMusic(Sound_Combat::파국);
	co_await Stage("<cut_trueharkins_die>");
	co_await Stage("<cut_changebg_afterthdie>");
	// The two speakers are fetched by their place in the cut scene, not with Find, and only after
	// the stage directions above have run.
	co_await Says(GetCutSceneCharacter(0), 쿠엔설원엔딩1);
	co_await Says(GetCutSceneCharacter(1), surprise);
	co_await Seconds(0.5f);
	co_await Says(GetCutSceneCharacter(0), 쿠엔설원엔딩2);
	co_await Seconds(1);
}

// What he has recorded can be switched off in between.
static Routine HologramHarkins_PrivateDataCutScene(bool)
{
	const Ref<Who> hologram = Find(CharacterID::HologramHarkins);
	const Ref<WaitForEvent> goesOn = new WaitForEvent;
	co_await Seconds(0.5f);
	Cue(hologram.get(), "On");
	co_await Asks(hologram.get(), 홀로그램하킨스개인1, "13", "12", goesOn);
	// Still waiting means that "12" was chosen: the recording is broken off, and the remaining two
	// talks are not heard.
	if(goesOn->IsWaiting())
		co_return;
	co_await Says(hologram.get(), 홀로그램하킨스개인2);
	Cue(hologram.get(), "Off");
	co_await Asks(hologram.get(), 홀로그램하킨스개인3, "12");
}
static Routine HologramHarkins_RecoverDataCutScene(bool)
{
	const Ref<Who> hologram = Find(CharacterID::HologramHarkins);
	// One event for both questions below. Each asking resets it, so the check after a question
	// tells about that question alone.
	const Ref<WaitForEvent> goesOn = new WaitForEvent;
	co_await Seconds(0.5f);
	co_await Says(hologram.get(), 홀로그램하킨스삭제_인트로);
	Cue(hologram.get(), "On");
	co_await Says(hologram.get(), 홀로그램하킨스삭제1);
	Cue(hologram.get(), "Noise");
	co_await Says(hologram.get(), 홀로그램하킨스삭제2);
	Cue(hologram.get(), "NoiseOff");
	co_await Says(hologram.get(), 홀로그램하킨스삭제3);
	Cue(hologram.get(), "Off");
	co_await Asks(hologram.get(), 홀로그램하킨스삭제_삐빅, "13", "12", goesOn);
	if(goesOn->IsWaiting())
		co_return;
	Cue(hologram.get(), "On");
	co_await Says(hologram.get(), 홀로그램하킨스삭제_나침반);
	Cue(hologram.get(), "Off");
	co_await Asks(hologram.get(), 홀로그램하킨스삭제_삐빅, "13", "12", goesOn);
	// The second yes only adds one more talk. With a no the scene simply ends here, the hologram
	// being off already.
	if(!goesOn->IsWaiting())
		co_await Asks(hologram.get(), 홀로그램하킨스삭제_파국, "12");
}

// --- Croydon and Gilia

static Routine CroydonCutScene(bool)
{
	// Shared by all calls until the program ends. It is set before the first wait, so the long
	// version counts as told from the moment it begins.
	static bool wasTold = false;
	if(std::exchange(wasTold, true)) { // once is enough: then she only appears
		co_await Stage("<cut_gilia_load>");
		co_return;
	}
	co_await Seconds(1);
	const Ref<Who> croydon = Find(CharacterID::Croydon);
	co_await Says(croydon.get(), 스칼렛_크로이덴조우1);
	// Without companions nobody could react, so both the second talk and the reactions are left
	// out.
	if(Global_CampaignData::캐릭터::동료Count() >= 1) {
		co_await Says(croydon.get(), 스칼렛_크로이덴조우2);
		co_await CompanionsSay(DialogPhase::스토리_막말리액션1);
	}
	co_await Says(croydon.get(), 스칼렛_크로이덴조우3);
	// Each order is first acted, then spoken two seconds later; the two rounds differ only in the
	// talk.
	for(const CutSceneDialog order : {스칼렛_크로이덴조우4, 스칼렛_크로이덴조우5}) {
		co_await Stage("<cut_croydon_order>");
		co_await Seconds(2);
		co_await Says(croydon.get(), order);
	}
	co_await Stage("<cut_gilia_load>");
	// Gilia is looked up only after the direction that loads her, because Find sees nobody but the
	// enemies present at that moment.
	co_await Says(Find(CharacterID::Gilia), 스칼렛_크로이덴조우6);
	Exclaims(PlayerCharacter(), surprise);
	co_await Seconds(1);
}
static Routine GiliaPhaseCutScene(bool)
{
	co_await Says(Find(CharacterID::Gilia), 스칼렛_길리아페이즈1);
	co_await Says(Find(CharacterID::Croydon), 스칼렛_길리아페이즈2);
	co_await Stage("<cut_croydon_gorder>");
}
static Routine GiliaDieCutScene(bool)
{
	co_await Stage("<cut_gilia_down>");
	PlayMusic(Sound_Combat::새드엔딩);
	co_await Says(Find(CharacterID::Gilia), 스칼렛_길리아사망1);
	co_await Seconds(2);
	co_await Stage("<cut_gilia_die>");
	co_await Asks(Find(CharacterID::Croydon), 스칼렛_길리아사망2, "03");
	co_await Stage("<cut_croydon_dying>");
	co_await Says(Find(CharacterID::Croydon), 스칼렛_길리아사망3);
	co_await Stage("<cut_croydon_die>");
}
static Routine GiliaNumanCutScene(bool)
{
	const Ref<Who> gilia = Find(CharacterID::Gilia_Numan);
	co_await Says(gilia.get(), 스칼렛_길리아만남1);
	co_await Stage("<cut_gilia_0>");
	co_await Says(gilia.get(), 스칼렛_길리아만남2);
	Exclaims(PlayerCharacter(), surprise);
	co_await Stage("<cut_gilia_1>");
	co_await Seconds(1);
	co_await Stage("<cut_gilia_2>");
}

// A memory, without colours; nothing can be touched until it has passed.
namespace {
// Locks input and takes the colours away for as long as the object lives, and undoes both in
// reverse order. As a local of a coroutine it lasts across the waits and is destroyed with the
// frame, so the lock is lifted even if the scene is dropped halfway. Copying is forbidden, because
// each copy would lift the lock once more.
struct Memory {
	Memory()
	{
		UI::Call_UIEvent(UIEventID::Global_입력차단);
		Global_PP::SetActiveGrayscale(true);
	}
	Memory(const Memory &) = delete;
	~Memory()
	{
		Global_PP::SetActiveGrayscale(false);
		UI::Call_UIEvent(UIEventID::Global_입력차단해제);
	}
};
}
static Routine GiliaPassCutScene(bool)
{
	const Memory memory;
	const Ref<Who> slayer = Invite(CharacterID::LastrySlayer, Enemy, GetCenterPos(Enemy), 1);
	const Ref<Who> gilia = Invite(CharacterID::Gilia_Warrior, Ally, {-8, -1}, 1);
	Cue(gilia.get(), "Walk");
	// The move is not awaited. The wait of 1.7 seconds below has to match its duration, or she
	// would stop walking too early or walk on the spot. Linear keeps her pace even.
	if(Graphic_Character *figure = FigureOf(gilia.get()))
		engine::MoveTo(figure->GetObject(), GetCenterPos(Ally), 1.7f)->With(engine::Ease::Linear);
	co_await Seconds(1.7f);
	Cue(gilia.get(), "Stand");
	co_await Seconds(1.5f);
	// The slayer's lines run while she turns: she looks back 2.5 seconds after they begin, and
	// turns away again only when they have been read.
	const Ref<WaitForEvent> said = Begin(LinesOf(slayer.get(), 스칼렛_길리아텔포));
	co_await Seconds(2.5f);
	Face(gilia.get(), Enemy); // she looks back, once
	co_await said;
	Face(gilia.get(), Ally);
	co_await Seconds(0.5f);
	Cue(gilia.get(), "Teleport");
	co_await Seconds(0.3f);
	if(Graphic_Character *figure = FigureOf(gilia.get()))
		figure->PlayTeleportScale_ForCutScene();
	co_await Seconds(2.2f);
	UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 2.5f);
	// The screen is dark for 2.5 seconds and the figures are hidden after 2.4, so they vanish in
	// the last 0.1 seconds of darkness.
	co_await Seconds(2.4f);
	Hide(slayer.get());
	Hide(gilia.get());
	ClearCutSceneCharacter();
}

// --- Quen

static Routine QuenCaveCutScene(bool)
{
	const Ref<Who> quen = Find(CharacterID::Quen);
	co_await Seconds(2.5f);
	co_await Asks(quen.get(), 쿠엔씨앗동굴만남1, "07");
	co_await Asks(quen.get(), 쿠엔씨앗동굴만남2, "11");
	TurningPoint::QuenTakesTheSeed();
	co_await Says(quen.get(), 쿠엔씨앗동굴만남3);
	co_await Seconds(1);
	// Forced only at the very end, after the seed has changed hands and the last words have been
	// read.
	Master_Combat::GlobalCommand::SetForceCombatEnd(true);
}
static Routine QuenPhaseCutScene(bool)
{
	const Ref<Who> quen = Find(CharacterID::Quen);
	Global_SkillDialogLoader::Load쿠엔주문(quen.get(), 3);
	co_await Seconds(1);
	Sound_Combat::Instance->StopBGM();
	Cue(quen.get(), "Targeted");
	co_await Says(quen.get(), wondering);
	co_await Seconds(1);
	co_await Stage("<cut_quen_thunder>");
	co_await Says(quen.get(), 스칼렛_쿠엔흑막3);
	co_await Stage("<cut_quen_run>");
}
// The talk and the flight are the ones that close QuenPhaseCutScene, but here the archmage Jade is
// invited to the enemy side afterwards.
static Routine QuenKillCutScene(bool)
{
	co_await Says(Find(CharacterID::Quen), 스칼렛_쿠엔흑막3);
	co_await Stage("<cut_quen_run>");
	Invite(CharacterID::Jade_ArchMage, Enemy, {1.5f, -1});
}

// --- the Doctor

static Routine Doctor1CutScene(bool)
{
	const Ref<Who> doctor = Find(CharacterID::Doctor);
	const int met = Global_CampaignData::캐릭터::전역효과::Get효과Value(EffectID::Outer_Inv_닥터플래그);
	// Zero is the first meeting and gets the whole scene below. Otherwise there is one talk: the
	// second for the value 1, the third for any other value.
	if(met != 0) {
		co_await Says(doctor.get(), met == 1 ? 닥터두번째조우 : 닥터세번째조우);
		co_return;
	}
	Characters companions = Allies();
	// The player is taken out of this copy of the list, so that its size and the number of maids
	// speak of companions only.
	std::erase(companions, PlayerCharacter());
	const auto maids = std::ranges::count(companions, SpeciesID::Maid, &Who::speciesID);
	co_await Says(doctor.get(), 닥터스칼렛조우);
	if(maids > 0)
		co_await Says(doctor.get(), 닥터메이드조우);
	co_await Says(doctor.get(), 닥터스칼렛스캔전);
	co_await Stage("<cut_doctor_scan>");
	co_await Says(PlayerCharacter(), surprise);
	co_await Seconds(2.5f);
	co_await Says(doctor.get(), 닥터스칼렛스캔후);
	if(!companions.empty()) {
		if(maids > 0)
			co_await Says(doctor.get(), 닥터메이드전송);
		// A lone maid hears only the talk for maids, a lone companion of another kind only this
		// one, and a maid with one other companion hears both.
		if(companions.size() == 2 || maids == 0)
			co_await Says(doctor.get(), 닥터동료전송);
		// The companions' reactions start before the kick and overlap with it; they are thrown out
		// only when the reactions have been read.
		const Ref<WaitForEvent> said =
		    Begin(Global_DialogueLoader::LoadDialog_스토리리액션(DialogPhase::스토리_닥터전송리액션));
		co_await Stage("<cut_doctor_kick>");
		co_await Seconds(1);
		co_await said;
		co_await Stage("<cut_doctor_kickout>");
		Exclaims(PlayerCharacter(), surprise);
	}
	co_await Seconds(1);
	co_await Says(doctor.get(), 닥터정비시작);
}
static Routine Doctor2CutScene(bool)
{
	const Ref<Who> doctor = Find(CharacterID::Doctor);
	co_await Says(doctor.get(), 닥터전투후1);
	co_await Stage("<cut_doctor_traction>");
	co_await Says(doctor.get(), 닥터전투후2);
	co_await Stage("<cut_doctor_fix>");
}

// --- the slayer has fallen, or has let somebody pass

static Routine SeedEnding(Who *quen)
{
	PlayMusic(Sound_Combat::자멸);
	co_await Says(quen, 쿠엔씨앗엔딩1);
	co_await Stage("<cut_quen_lsrevive>");
	co_await Says(quen, 쿠엔씨앗엔딩2);
	co_await Says(PlayerCharacter(), surprise);
	co_await CompanionsSay(DialogPhase::스토리_라슬부활리액션1);
	co_await Seconds(0.7f);
	co_await Says(quen, 쿠엔씨앗엔딩3);
	co_await Stage("<cut_quen_seal>");
	co_await Says(PlayerCharacter(), surprise);
	co_await Chain(Global_DialogueLoader::LoadSimpleDialog_봉인());
	co_await Stage("<cut_quen_lscharge>");
	co_await Says(quen, 쿠엔씨앗엔딩4);
	co_await Stage("<cut_quen_lsbeam>");
}
static Routine QuenFights(Who *quen)
{
	Sound_Combat::Instance->StopBGM();
	co_await Says(quen, 스칼렛_쿠엔흑막1);
	co_await Seconds(1);
	PlayMusic(Sound_Combat::쿠엔전투);
	Cue(quen, "OpenEye");
	co_await Says(quen, 스칼렛_쿠엔흑막2);
	co_await Says(PlayerCharacter(), surprise);
	co_await CompanionsSay(DialogPhase::스토리_쿠엔흑막리액션1);
	co_await Stage("<cut_quen_truecolor>");
	// The fight is taken up again only here, when the talk, the new music and the change of looks
	// are done.
	TurningPoint::TheSlayersFightGoesOn();
}
// Four ways out: nothing at all unless Scarlet is played, SeedEnding with the bangle, QuenFights
// if the necklace leads to answer "04", and otherwise the way home through the portal.
static Routine LastrySlayerKillCutScene(bool)
{
	if(!Global_CampaignData::캐릭터::is스칼렛())
		co_return;
	co_await Seconds(2);
	co_await Stage("<cut_quen_warpin>");
	// Asked for after the warp direction, as Quen is fetched by place in the cut scene, not from
	// the enemies.
	const Ref<Who> quen = GetCutSceneCharacter(0);
	if(유물::Has유물(ArtifactID::고풍스러운뱅글)) {
		co_await SeedEnding(quen.get());
		co_return;
	}
	co_await Says(quen.get(), 스칼렛_허무1);
	co_await Stage("<cut_quen_removels>");
	co_await Says(quen.get(), 스칼렛_허무2);
	co_await Stage("<cut_quen_bgchange>");
	PlayMusic(Sound_Combat::허무);
	co_await Says(quen.get(), 스칼렛_허무3);
	co_await CompanionsSay(DialogPhase::스토리_허무리액션1);
	co_await Seconds(1);
	co_await Says(quen.get(), 스칼렛_허무4);
	// A chain of one thought, built by hand because the form of Asks that takes a speaker wants a
	// loaded talk, not a single key.
	const std::vector<Ref<Data_Dialog>> thoughts(1, new Data_Dialog(PlayerCharacter(), thinking));
	co_await Asks(thoughts, "00");
	// If the question is not put, nobody ends this event. The check below then relies on a new
	// event counting as waiting, and the scene goes on to the portal.
	const Ref<WaitForEvent> hasSeenHer = new WaitForEvent;
	if(WearsTheNecklaceInTime())
		co_await Asks(quen.get(), 스칼렛_허무5, "04", "05", hasSeenHer);
	else
		co_await Says(quen.get(), 스칼렛_허무5);
	if(!hasSeenHer->IsWaiting()) {
		co_await QuenFights(quen.get());
		co_return;
	}
	co_await Says(quen.get(), 스칼렛_허무6);
	co_await Stage("<cut_quen_homeportal>");
	co_await CompanionsSay(DialogPhase::스토리_귀환리액션1);
	co_await Seconds(1);
}

static Routine LastrySlayerPassCutScene(bool)
{
	VfxPool::LoadOneShotVfx("Cutscene_Warp", {});
	co_await Seconds(1);
	Exclaims(PlayerCharacter(), surprise);
	co_await Stage("<cut_ls_warp>");
	co_await CompanionsSay(DialogPhase::스토리_워프리액션1);
	co_await Seconds(0.8f);
	co_await Stage("<cut_holo_croydon>");
	const Ref<Who> hologram = GetCutSceneCharacter(0);
	co_await CompanionsSay(DialogPhase::스토리_영상리액션1);
	co_await Asks(hologram.get(), 스칼렛_아크1, "01");
	co_await Says(PlayerCharacter(), wondering);
	Cue(hologram.get(), "Off");
	co_await Asks(hologram.get(), 스칼렛_아크2, "02");
	co_await Says(PlayerCharacter(), thinking);
	co_await Says(hologram.get(), 스칼렛_아크3);
	co_await Seconds(0.5f);
	Cue(hologram.get(), "Disappear");
	co_await Seconds(2);
	co_await CompanionsSay(DialogPhase::스토리_혼란리액션1);
	co_await Seconds(0.5f);
	// The six points of stamina come last, when the whole scene has been told.
	Global_CampaignData::캐릭터::RestoreStamina(6);
}

// The keys by which the scenes are found. Every scene has to take a bool to fit the row, though
// none of them uses it.
static const StageDirection rows[] = {
    {"LEYLIADIE", LeyliaDieCutScene},
    {"LEYLIACURE", LeyliaCureCutScene},
    {"HARKINSGS", HarkinsGoodSeedCutScene},
    {"HARKINSES", HarkinsEvilSeedCutScene},
    {"HARKINSSP", HarkinsTrueFormCutScene},
    {"HARKINSDEAD", HarkinsTrueDeadCutScene},
    {"HARKINSDATAP", HologramHarkins_PrivateDataCutScene},
    {"HARKINSDATAR", HologramHarkins_RecoverDataCutScene},
    {"CROYDON", CroydonCutScene},
    {"GILIAPHASE", GiliaPhaseCutScene},
    {"GILIADIE", GiliaDieCutScene},
    {"GILIANUMAN", GiliaNumanCutScene},
    {"GILIAPASS", GiliaPassCutScene},
    {"QUENCAVE", QuenCaveCutScene},
    {"QUENPHASE", QuenPhaseCutScene},
    {"QUENDIE", QuenKillCutScene},
    {"DOCTOR1", Doctor1CutScene},
    {"DOCTOR2", Doctor2CutScene},
    {"LSKILL", LastrySlayerKillCutScene},
    {"LSPASS", LastrySlayerPassCutScene},
};
// Nothing refers to this object; its constructor adds the rows to the same Members that Stage
// searches. It must stand below rows, since objects in a file are initialised from top to bottom.
static const Members<StageDirection> added(rows);
