// The camp: after the last fight of a floor, or where the party lies down of its own accord. Somebody may ask for
// something, then there is a meal, and the night is spent on what the player chooses.
#include "campaign/environment.h"
#include "characters/interpreter.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/object.h"
#include "events/in_world_events.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/dialogue.h"
#include "story/dialogue_loader.h"

using engine::Routine;
using Action = std::function<void()>;
using UI = Global_UIEventSystem;

namespace Master_Combat {

using Instance = CombatInstance;

static Routine SitDown(bool isDirectRest)
{
	if(!isDirectRest) {
		UI::Call_UIEvent(UIEventID::Global_암전);
		co_await Pause(1);
	}
	UI::Call_UIEvent(UIEventID::Combat_On휴식시작);
	if(Instance::_campFirePos)
		Instance::_campFirePos->SetActive(true);
	Instance::LoadCharacters(true, !isDirectRest);
	StartDeathWatch(); // the bag is open all night
	if(!isDirectRest)
		UI::Call_UIEvent(UIEventID::Global_암전해제);
	co_await Pause(1);
	Bus::CallOn휴식진입();
	co_await Pause(1);
}

// Somebody in bonds may ask to be let go, and the others look forward to their meal.
static Routine Talk()
{
	Global_DialogueLoader::대화이벤트체크_휴식진입();
	if(Dialogue::IsShowing()) {
		co_await engine::Until([] { return !Dialogue::IsShowing(); });
		UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 2);
		co_await Pause(2.5f);
	}
	if(Global_GraphicInterpreter::IsInstant())
		co_return; // nobody listens
	const Ref<WaitForEvent> isSaid = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, Global_DialogueLoader::LoadDialog_휴식_만찬대기(),
	                 isSaid->Callback());
	co_await isSaid;
}

static Routine Camp(bool isDirectRest, Action onEndRestSequence)
{
	Instance::_isRestPhase = true;
	Instance::SetAs전투종료And소모품사용가능상태();
	const SoundPlayer::SoundInstance _restAmbientInstance =
	    Sound_Combat::Instance->Play(Sound_Combat::캠핑, SoundPlayOption::Loop);
	co_await SitDown(isDirectRest);
	co_await Talk();

	const Ref<WaitForEvent> isOver = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Share_OpenFeastUI, isOver->Callback());
	co_await isOver;
	co_await Pause(0.5f);
	if(Instance::PlayerIsDead()) { // some food is too much, and the run ends here
		_restAmbientInstance.Stop();
		co_return;
	}
	isOver->ResetToReuse();
	UI::Call_UIEvent(UIEventID::Share_OpenRestUI, isOver->Callback());
	co_await isOver;

	Global_CampaignData::환경::OnRestEnd();
	Bus::CallOn휴식();
	co_await Pause(1);
	_restAmbientInstance.Stop();
	co_await 동료전투승리결산Routine([onEndRestSequence] {
		Instance::_isRestPhase = false;
		onEndRestSequence();
	});
}

void Rest(bool isDirectRest, Action onEndRestSequence)
{
	RunInCombat(Camp(isDirectRest, std::move(onEndRestSequence)));
}

}
