/*
 * Leads the player through a scripted first campaign, as one routine for each scene.
 * TutorialScript hears of a world or combat scene being loaded and starts the part that belongs to
 * it; _hasFought tells the board before the fight from the board after it. A part goes from line
 * to line by waiting for bubbles, presses and turns, and reports each step as progress. TurnWatch
 * holds the fight at the player's turn until the part lets go, and a win cuts the part short.
 * Buttons come in from outside through RegisterTutorialObject.
 */
#include "ui/run/tutorial.h"

#include "account/user_data.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "characters/interpreter.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/cut_scene_type.h"
#include "core/ids/guide_hand_option.h"
#include "core/ids/skill_id.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/if_alive.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "events/in_world_events.h"
#include "online/analytics.h"
#include "online/backend_helper.h"
#include "presentation/figures/world_figures.h"
#include "run/combat.h"
#include "run/run_steps.h"
#include "run/world_scene.h"
#include "story/mini_guides.h"
#include "ui/framework/long_touch_handler.h"

using engine::Routine;
using engine::Seconds;
using engine::Vec2;
using UI = Global_UIEventSystem;
using Call = std::function<void()>;
using enum TutorialObjectID;

namespace {

// The ids serve as indexes, so their values must stay within 0 to 3. A place may be empty when the
// lesson gets to it, and PressOn allows for that.
engine::Weak<engine::Button> tutorialObjects[4];

constexpr Vec2 besideHer{-1.7f, 0.6f}; // above the way, which her words don't cover

std::string Text(int line) { return "CUTSCENE_TUTO_" + std::to_string(line); }

// Waits for the turn of a side. The player's own turn is held until the lesson has said what it wants to.
struct TurnWatch final : Listener {
	void Bind() override
	{
		On(Global_InWorldEventSystem::on팀별턴시작_튜토리얼용, [this](CharacterSide side) {
			if(side != awaited)
				return;
			// The empty value is what Turn waits for. The side has to be asked for again before
			// the next turn is noticed.
			awaited.reset();
			// Held right here in the event and not by the waiting routine, which looks only later,
			// when the turn could have moved on.
			if(side == CharacterSide::Ally)
				Global_GraphicInterpreter::SetWait();
		});
		On(Global_InWorldEventSystem::on전투승리, [this] { onVictory(); });
	}
	std::optional<CharacterSide> awaited;
	Call onVictory; // before the lesson was through
};

// Carries a part of the lesson, and ends it with the scene.
struct Lesson final : engine::Component {};

// One part of the lesson for each scene. A part that is still waiting when its scene goes is over, so whatever happens
// in the fight leads on.
class TutorialScript final : public engine::Component {
public:
	void OnCreate() override;

private:
	void Begin(Routine part)
	{
		engine::Routines::Stop(_part);
		// The carrier is made anew for each part, in the scene of that moment. The script itself
		// has to outlast the scenes and can't carry it.
		_part = engine::Object::Create("Lesson").Add<Lesson>().StartRoutine(std::move(part));
	}
	void OnLoadWorldScene(Graphic_CameraWork *camera, Graphic_WorldScarlett *scarlett);
	void OnLoadCombatScene(Call startCombat);
	void Finish();
	void LeaveTheFight();

	static void Step(int progress) { Global_AnalyzeHelper::Upload_TutorialProgress(progress); }
	Routine Say(int line); // until the player goes on
	Routine SayInFight(int line);
	Routine CubeSays(int line);
	Routine Turn(CharacterSide side);
	Routine HoldDown(std::string part, Vec2 beside, float angle, GuideHandOption option);
	Routine PressOn(TutorialObjectID id, Vec2 beside, float angle);

	Routine OnTheBoard();
	Routine InTheFight(Call startCombat);
	Routine AfterTheFight();

	engine::RoutineHandle _part;
	engine::Weak<Graphic_CameraWork> _cameraController;
	engine::Weak<Graphic_WorldScarlett> _worldScarlett;
	engine::Weak<Graphic_WorldQuen> _worldQuen;
	Ref<TurnWatch> _turns = new TurnWatch;
	bool _hasFought = false;
};
const engine::ComponentType<TutorialScript> type{"Global_TutorialSystem"};

void TutorialScript::OnCreate()
{
	UI::Register_UIEvent(UIEventID::Tutorial_On월드씬로드, this, &TutorialScript::OnLoadWorldScene,
	                     EventRegistOption::Permanent);
	UI::Register_UIEvent(UIEventID::Tutorial_On전투씬로드, this, &TutorialScript::OnLoadCombatScene,
	                     EventRegistOption::Permanent);
	_turns->onVictory = engine::IfAlive(this, [this] { LeaveTheFight(); });
	RunSteps::튜토리얼종료처리 = engine::IfAlive(this, [this] { Finish(); });
}

// However it ends: nobody has to hear it twice.
void TutorialScript::Finish()
{
	engine::Routines::Stop(_part);
	_turns->Disable();
	// Without this the next tutorial would begin on the board with the part that follows the
	// fight.
	_hasFought = false;
	Global_UserData::튜토리얼클리어 = true;
	Global_BackendHelper::UpdateStatistics("TutorialClear", 1, {}, new WaitForNetworkEvent, false);
}

void TutorialScript::OnLoadWorldScene(Graphic_CameraWork *camera, Graphic_WorldScarlett *scarlett)
{
	_cameraController = camera;
	_worldScarlett = scarlett;
	engine::Object &quen = engine::Instantiate("Character/World/Quen");
	// Both visits to the board come through here, so she is made anew each time. With Scarlett at
	// (3, 1) she stands at (1.3, 1.6).
	quen.SetPosition(scarlett->GetObject().Position() + besideHer);
	_worldQuen = quen.Get<Graphic_WorldQuen>();
	_worldQuen->Init(scarlett);
	// She gets another figure when she takes up a class.
	UI::Register_UIEvent(UIEventID::World_On월드캐릭터로드, this, [this](Graphic_WorldScarlett *figure) {
		_worldScarlett = figure;
		_worldQuen->Init(figure);
	});
	// The usual controls stay away until AfterTheFight brings them back.
	UI::Call_UIEvent(UIEventID::Tutorial_HideWorldUI);
	UI::Call_UIEvent(UIEventID::Tutorial_Open월드튜토리얼UI);
	Begin(_hasFought ? AfterTheFight() : OnTheBoard());
}

void TutorialScript::OnLoadCombatScene(Call startCombat)
{
	// Noted as the fight loads and not when it is won, so any way back to the board leads on to
	// the last part.
	_hasFought = true;
	// The fight doesn't begin yet. The routine keeps startCombat and calls it when the opening
	// lines are through.
	Begin(InTheFight(std::move(startCombat)));
}

// --- words of the lesson

Routine TutorialScript::Say(int line)
{
	const Ref<WaitForEvent> over = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Tutorial_ShowWorld말풍선_아무곳이나터치시진행, Text(line),
	                 _worldQuen->GetTextBubblePos(), over->Callback());
	co_await over;
}

Routine TutorialScript::SayInFight(int line)
{
	const Ref<WaitForEvent> over = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Tutorial_ShowCombatButtle_Quen아무곳이나터치시진행, Text(line), over->Callback());
	co_await over;
}

Routine TutorialScript::CubeSays(int line)
{
	const Ref<WaitForEvent> over = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Tutorial_ShowCombatButtle_Cube, Text(line), over->Callback());
	co_await over;
}

// Returns when the next turn of that side begins; one that has begun already isn't noticed. The
// watch must be enabled, or this waits on. After the player's own turn the fight stands still
// until CancelWait.
Routine TutorialScript::Turn(CharacterSide side)
{
	_turns->awaited = side;
	co_await engine::Until([this] { return !_turns->awaited; });
}

// Something of the enemy's display.
Routine TutorialScript::HoldDown(std::string part, Vec2 beside, float angle, GuideHandOption option)
{
	Data_Character *enemy = Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 1);
	engine::Object *object = enemy && enemy->hud ? enemy->hud->GetObject().Find(part) : nullptr;
	const engine::Weak<LongTouchHandler> handler = object ? object->Get<LongTouchHandler>() : nullptr;
	// With no such enemy, display or part the step is passed over, so that the lesson doesn't wait
	// for a touch that can't come.
	if(!handler)
		co_return;
	const Ref<WaitForEvent> held = new WaitForEvent;
	const engine::Object *icons = object->Find("Icons");
	// The hand points at the first icon where there are some, and at the part as a whole where
	// there are none.
	const engine::Object &shown = icons && !icons->Children().empty() ? *icons->Children().front() : *object;
	const Vec2 place = &shown == object ? object->Position() : shown.World() * shown.Area().Center();
	UI::Call_UIEvent(UIEventID::Tutorial_ShowGuideHand, place + beside, angle, option);
	handler->AddLongTouchListener(held->Callback());
	co_await held;
	// Asked again because the display may have gone during the wait.
	if(handler)
		handler->RemoveAllLongTouchListener();
	UI::Call_UIEvent(UIEventID::Tutorial_HideGuideHand);
}

Routine TutorialScript::PressOn(TutorialObjectID id, Vec2 beside, float angle)
{
	engine::Button *button = tutorialObjects[static_cast<int>(id)].Get();
	// A button that isn't there is passed over, or the player would be held by a press nobody can
	// make.
	if(!button)
		co_return;
	const Ref<WaitForEvent> pressed = new WaitForEvent;
	engine::Object &shown = id == 더슬버튼 ? *button->GetObject().Parent() : button->GetObject(); // with its icon
	UI::Call_UIEvent(UIEventID::Tutorial_ShowGuideHand, shown.World() * shown.Area().Center() + beside, angle,
	                 GuideHandOption::None);
	// The same button that the hand points at is the one whose press ends the wait; the object
	// beside it is what the player sees of it.
	UI::Call_UIEvent(UIEventID::Tutorial_World버튼클릭강제하기, &shown, button, pressed->Callback());
	co_await pressed;
	UI::Call_UIEvent(UIEventID::Tutorial_HideGuideHand);
}

// --- the lesson

Routine TutorialScript::OnTheBoard()
{
	Step(0);
	_worldScarlett->SetPain();
	UI::Call_UIEvent(UIEventID::World_TileGizmo비활성화);
	UI::Call_UIEvent(UIEventID::Tutorial_World입력차단);
	co_await Seconds(3);
	co_await Say(0);
	Step(1);
	_cameraController->SetTrackingTarget(_worldQuen->GetObject(), false);
	co_await Seconds(1);
	// This line goes on by itself, but the scene still waits for its end before the spell.
	const Ref<WaitForEvent> told = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Tutorial_ShowWorld말풍선_자동진행, Text(1), _worldQuen->GetTextBubblePos(),
	                 told->Callback());
	co_await told;
	co_await Seconds(0.7f);
	UI::Call_UIEvent(UIEventID::Tutorial_HideWorld말풍선);
	Step(2);
	_worldQuen->SetSpell();
	co_await Seconds(1.5f);
	_worldScarlett->SetPainEnd();
	co_await Seconds(4.5f);
	for(int line = 2; line <= 6; ++line) {
		// Step 2 was reported before the spell, so the loop begins to report at 3.
		if(line > 2)
			Step(line);
		co_await Say(line);
	}
	UI::Call_UIEvent(UIEventID::Tutorial_OpenDiceUI_WithPreset, 2);
	// The player has been shut out since the start of the scene and gets the board back only when
	// the dice are there.
	UI::Call_UIEvent(UIEventID::Tutorial_World입력차단해제);
	UI::Call_UIEvent(UIEventID::World_TileGizmo활성화);
	Global_MiniGuideChecker::Check_On처음이동();
	co_await Seconds(1);
	Step(7);
	// Nobody waits for these two lines and the part ends here. Loading the combat scene starts the
	// next one.
	UI::Call_UIEvent(UIEventID::Tutorial_ShowWorld말풍선_대사반복, std::vector{Text(7), Text(8)},
	                 _worldQuen->GetTextBubblePos(), 5.f); // until the fight
}

static void Only(SkillID skill) { UI::Call_UIEvent(UIEventID::Tutorial_Combat스킬사용강제하기, skill); }
static void HoldPanel(bool on) { UI::Call_UIEvent(UIEventID::Tutorial_Combat액션UI딜레이, on); }
static void Block(bool on)
{
	// Each way of shutting the player out needs its release further on. A part that is cut off
	// can't do that, so LeaveTheFight does it.
	on ? UI::Call_UIEvent(UIEventID::Tutorial_Combat입력차단)
	   : UI::Call_UIEvent(UIEventID::Tutorial_Combat입력차단해제);
}
// Says something that nobody waits for.
static void Mention(int line)
{
	UI::Call_UIEvent(UIEventID::Tutorial_ShowCombatButtle_Quen자동진행, Text(line), Call());
}

Routine TutorialScript::InTheFight(Call startCombat)
{
	Block(true);
	for(int line = 9; line <= 16; ++line) {
		Step(line);
		if(line == 9 || line == 13) // not in one expression: g++ 12 would end the routine twice
			co_await CubeSays(line);
		else
			co_await SayInFight(line);
	}
	Step(17);
	// Opened for the long touch on the enemy's display, which the player has to make before the
	// fight starts.
	Block(false);
	Mention(17);
	co_await HoldDown("Touch", {-0.5f, -0.5f}, -90, GuideHandOption::LongTouch);
	Step(18);
	co_await SayInFight(18);
	co_await Seconds(0.5f);
	Global_MiniGuideChecker::Check_On튜토리얼전투UI처음열림();
	Only(SkillID::Warrior_공격);
	UI::Call_UIEvent(UIEventID::Tutorial_Combat행동력전부소모강제하기);
	// Enabled before the fight starts, so that no turn begins unnoticed.
	_turns->Enable();
	startCombat();
	ActiveEntity::Create(Global_CampaignData::캐릭터::PlayerCharacter())
	    ->Add효과부여(EffectID::Inv_치명타제거, 1)
	    ->ApplyDataAndGraphic();
	Step(19);
	Mention(19);
	// The enemy's turn coming means that the player has done what was asked. Each round of the
	// lesson is built on this pair of turns.
	co_await Turn(CharacterSide::Enemy);
	Step(20);
	Block(true);
	Only(SkillID::Warrior_방어);
	Mention(20);
	HoldPanel(true);
	// The time runs beside the enemy's turn and not after it: after a turn of 1 s another 1.5 s
	// are waited, after one of 4 s nothing.
	Seconds isRead(2.5f); // the cube is quick
	co_await Turn(CharacterSide::Ally);
	co_await engine::Until([&isRead] { return isRead.IsOver(); });
	for(const int line : {21, 22}) {
		Step(line);
		co_await SayInFight(line);
	}
	Step(23);
	// Ends the hold that TurnWatch set when the player's turn began. It comes after the lines,
	// which are read while the fight stands still.
	Global_GraphicInterpreter::CancelWait();
	Block(false);
	Mention(23);
	HoldPanel(false);
	co_await Turn(CharacterSide::Enemy);
	// Changed during the enemy's turn, so that the new rule holds before the player can act again.
	Only(SkillID::Warrior_공격);
	Block(true);
	HoldPanel(true);
	co_await Turn(CharacterSide::Ally);
	for(int line = 24; line <= 27; ++line) {
		Step(line);
		co_await SayInFight(line);
	}
	Step(28);
	Block(false);
	Global_GraphicInterpreter::CancelWait();
	Mention(28);
	HoldPanel(false);
	co_await Turn(CharacterSide::Enemy);
	HoldPanel(true);
	co_await Turn(CharacterSide::Ally);
	Block(true);
	Step(29);
	co_await SayInFight(29);
	Step(30);
	Block(false);
	Mention(30);
	co_await HoldDown("Effects", {}, 0,
	                  static_cast<GuideHandOption>(3)); // with its caption, and a frame around the icon
	Step(31);
	// Switched off before the hold is lifted. Otherwise the next turn of the player would be held
	// again, with nobody left in the script to let it go.
	_turns->Disable();
	Global_GraphicInterpreter::CancelWait();
	Mention(31);
	HoldPanel(false);
	// The last hint isn't waited for by a tap; it stays for five seconds while the fight goes on.
	co_await Seconds(5);
	UI::Call_UIEvent(UIEventID::Tutorial_HideCombatBubble);
}

void TutorialScript::LeaveTheFight()
{
	// The part may have been cut off at any of its waits, so input, panel, hold and bubble are all
	// released without asking which of them was on.
	engine::Routines::Stop(_part);
	_turns->Disable();
	Block(false);
	HoldPanel(false);
	Global_GraphicInterpreter::CancelWait();
	UI::Call_UIEvent(UIEventID::Tutorial_HideCombatBubble);
}

Routine TutorialScript::AfterTheFight()
{
	// A fight that was left in some other way than by a win may still have the watch on.
	_turns->Disable();
	UI::Call_UIEvent(UIEventID::Tutorial_World입력차단);
	_cameraController->SetTrackingTarget(_worldQuen->GetObject(), true);
	for(int line = 32; line <= 35; ++line) {
		Step(line);
		co_await Say(line);
	}
	Step(36);
	UI::Call_UIEvent(UIEventID::Tutorial_AppearWorldUI);
	UI::Call_UIEvent(UIEventID::Tutorial_ShowWorld말풍선_자동진행, Text(36), _worldQuen->GetTextBubblePos(), Call());
	co_await Seconds(1);
	UI::Call_UIEvent(UIEventID::Tutorial_HideWorld말풍선);
	// The order is that of the windows: one press opens the place where the next button is found.
	// The pause gives the window time to appear.
	co_await PressOn(스킬창여는버튼, {}, 90);
	co_await Seconds(0.5f);
	co_await PressOn(더슬버튼, {}, 0);
	co_await PressOn(배우기버튼, {-2, 0}, -90);
	co_await PressOn(닫기버튼, {}, -30);
	co_await Seconds(0.5f);
	Step(37);
	co_await Say(37);
	UI::Call_UIEvent(UIEventID::Tutorial_HideWorld말풍선); // now she may open her windows
	// Noted before the board is opened to the player, so that the first step can't be missed.
	const Vec2 before = _worldScarlett->GetObject().Position();
	UI::Call_UIEvent(UIEventID::Tutorial_OpenDiceUI_WithPreset, 4);
	UI::Call_UIEvent(UIEventID::Tutorial_World입력차단해제);
	co_await engine::Until([this, before] { return _worldScarlett->GetObject().Position() != before; });
	// Looks every 0.3 s and goes on when two looks agree. At 0, 1, 2, 2 she has arrived; a walk
	// over several tiles counts as one.
	for(Vec2 last = before; _worldScarlett->GetObject().Position() != last;) {
		last = _worldScarlett->GetObject().Position();
		co_await Seconds(0.3f);
	}
	UI::Call_UIEvent(UIEventID::Share_ClosePlayerSkillTab); // from now on nobody could
	UI::Call_UIEvent(UIEventID::Share_CloseStatusTab);
	UI::Call_UIEvent(UIEventID::Tutorial_World입력차단);
	// Quen stayed behind during the walk and is set beside Scarlett again before she speaks.
	_worldQuen->GetObject().SetPosition(_worldScarlett->GetObject().Position() + besideHer);
	for(int line = 38; line <= 41; ++line) {
		Step(line);
		// The door grows just before the line that goes with it, to Scarlett's right, since Quen
		// and her words are on the left.
		if(line == 39) {
			engine::Object &door = engine::Instantiate("World/Portal");
			door.SetPosition(_worldScarlett->GetObject().Position() + Vec2{1.68f, 1.45f});
			door.SetScale(0);
			engine::ScaleTo(door, 0.42f, 0.5f)->With(engine::Ease::OutBack);
		}
		co_await Say(line);
	}
	co_await Seconds(0.5f);
	UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 1.5f);
	// Shorter than the 1.5 s of darkness, so the change to the title begins while the screen is
	// still dark.
	co_await Seconds(1);
	// Nothing happens between these steps; they bring the reported progress to its last number.
	for(const int progress : {42, 43, 44})
		Step(progress);
	// The lesson isn't marked as done here. That is left to Finish, which OnCreate hung on
	// RunSteps.
	RunSteps::단순타이틀로가기();
}

}

void Global_TutorialSystem::RegisterTutorialObject(TutorialObjectID id, engine::Button *button)
{
	// The latest button under an id counts, so a window that is built again can simply register
	// its own.
	tutorialObjects[static_cast<int>(id)] = button;
}

void Global_TutorialSystem::CreateAndStartTutorialCampaign()
{
	RunSteps::BeginCampaign({CampaignMode::튜토리얼, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}},
	                        {}, 0);
}

void Global_TutorialSystem::StartWithTheStory()
{
	using UI = Global_UIEventSystem;
	Sound_Title::Instance->StopBgm();
	Sound_Title::Instance->PlayIntro();
	// Each scene is given what comes after it: the intro leads to the second scene, and that one
	// to the campaign.
	UI::Call_UIEvent(UIEventID::Share_Open컷씬, CutSceneType::인트로, [] {
		UI::Call_UIEvent(UIEventID::Share_Open컷씬, CutSceneType::회상0, CreateAndStartTutorialCampaign);
	});
}
