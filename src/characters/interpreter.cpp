/*
 * Turns applied action trees into texts, effects, bars and sounds. With playback on, Enqueue puts
 * each root in line, and the routine PlayAll takes them out one by one; Play shows one node and
 * starts further Plays for its children. A node goes forward as its subject reports events through
 * a Ticket, one datum for each event. The next root waits until playing, the count of living
 * Plays, is back at zero. In instant mode nothing is lined up, and Enqueue runs the waiting
 * callbacks at once. All of this state is shared by the whole file, so stopping and clearing must
 * keep its parts in step.
 */
#include "characters/interpreter.h"

#include "artifacts/artifact.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "characters/playback.h"
#include "core/enum_names.h"
#include "core/ids/one_shot_vfx_type.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/failure.h"
#include "run/combat.h"

#include <algorithm>
#include <deque>

using engine::Routine;
using engine::Until;

namespace {

// Instant holds until SetInstant(false), so a program that shows no fights never starts the main
// loop.
bool instant = true, forceBusy = false;
// Roots that haven't begun. The one being played has already left, which is why IsPlaying asks for
// playing too.
std::deque<ActiveEntity::Node> line;
std::vector<std::function<void()>> afterwards;
// Both are counted by constructors and destructors, of Counted in Play and of Hold, and not by
// hand.
int playing = 0, holds = 0;
// Handles of the Plays, roots and children alike, so that they can be stopped from outside.
// Finished ones stay until the next StartPlayback.
std::vector<engine::RoutineHandle> playbacks;
engine::RoutineHandle mainLoop;
ActiveEntity::Node lastRoot;
// True from the critical hit that starts SlowDown until that routine is gone.
bool slowed = false;
Global_Time::TimeScaleInstance slow;

// The length is read again: a callback may add another.
void RunAfterwards()
{
	// An index stays good when a callback adds another and the vector moves its elements. For the
	// same reason each callback is moved out before it runs. Empty ones are skipped.
	for(std::size_t i = 0; i < afterwards.size(); ++i)
		if(const auto callback = std::move(afterwards[i]))
			engine::Guarded(callback);
	afterwards.clear();
}

// What is played side by side lands in another order than it came about. Once it's over, the bars tell how things are.
void SettleBars()
{
	for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
		for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(side)) {
			// These are the live values of the character, not those that a datum kept as in
			// UpdateHud.
			Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On생명력변동, each, each->현재생명력,
			                                   each->최대생명력());
			Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On방어도변동, each, each->현재방어도);
		}
}

// --- what a datum looks like

std::string Signed(const char *key, int amount)
{
	// Only a gain needs its sign written, since to_string brings the minus: 3 gives " +3", -2
	// gives " -2" and 0 gives " 0".
	return KeyExtension::GetText(key) + (amount > 0 ? " +" : " ") + std::to_string(amount);
}

void Say(CharacterHud *hud, const std::string &text, TextType type)
{
	if(hud)
		Global_VfxPool::Instance->EnqueueVfxText(*hud, text, type);
}

// SP, stamina and gold are told at the player's character, whoever the target is. Null without a
// player, which Say puts up with.
CharacterHud *PlayerHud()
{
	Data_Character *player = Global_CampaignData::캐릭터::PlayerCharacter();
	return player ? player->hud.Get() : nullptr;
}

void ShowNodeText(const ActiveEntity &node)
{
	struct Text {
		ActiveEntityType type;
		const char *key;
		TextType style;
		float delay;
	};
	// Static, because the delayed call below keeps a pointer into this table after the function
	// has returned.
	static constexpr Text texts[] = {
	    {ActiveEntity::데들리돌입, "VFX_DEADLY", TextType::데들리, 0.5f},
	    {ActiveEntity::사망, "VFX_DEAD", TextType::사망, 0.5f},
	    {ActiveEntity::포획당함, "VFX_CATCH", TextType::생명력피해량_크리티컬, 0},
	    {ActiveEntity::도망, "VFX_ESCAPE", TextType::효과, 0},
	    {ActiveEntity::동료승급완료, "VFX_LVLUP", TextType::경험치, 0},
	    {ActiveEntity::동료능력개방완료, "VFX_LVLUP", TextType::경험치, 0},
	};
	const Data_Character *target = node.대상캐릭터();
	const auto text = std::ranges::find(texts, node.type, &Text::type);
	// The test against the end covers every type that isn't in the table; text may be followed
	// only after it.
	if(!target || !target->hud || !target->hud->GetObject().IsActive() || text == std::end(texts))
		return; // where nothing is displayed, a story tells it
	const auto say = [hud = target->hud, text] { Say(hud, KeyExtension::GetText(text->key), text->style); };
	if(text->delay > 0)
		Global_AsyncDelegate::InvokeDelay(say, text->delay);
	else
		say();
}

// Time all but stands still for a moment. One such moment at a time.
Routine SlowDown()
{
	// slowed has to fall back here too, or no later critical hit would slow time again.
	struct Release { // also when the routine is stopped in the middle
		~Release()
		{
			slow.Resume();
			slowed = false;
		}
	} release;
	// Reserved now, applied 0.03 seconds later, and given back by release after another 0.03.
	slow = Global_Time::ReserveTimeScale(0.08f);
	co_await engine::Seconds(0.03f);
	slow.Apply();
	co_await engine::Seconds(0.03f);
}

void ShowDamage(const DataEntity &datum, Data_Character &target)
{
	if(datum.is빗나감텍스트출력)
		return Say(target.hud, KeyExtension::GetText("VFX_MISS"), TextType::생명력피해량);
	const bool critical = datum.Has(DataEntity::크리티컬);
	// The exchange raises the flag before the routine starts, so a second critical hit in the
	// meantime finds it set and starts none.
	if(critical && !std::exchange(slowed, true))
		Global_AsyncDelegate::StartRoutineDelegate(SlowDown());
	const int blocked = datum.방어도변화.before - datum.방어도변화.after;
	// Only what reached life is shown. With a final value of 12, 방어도 falling from 5 to 0 and 철갑
	// from 3 to 1, it is 12 - 5 - 2 = 5. A hit that was held off completely gives no number here.
	const int shown = datum.FinalValue() - blocked - (datum.철갑변화.before - datum.철갑변화.after);
	if(shown >= 1)
		Say(target.hud, std::to_string(shown), critical ? TextType::생명력피해량_크리티컬 : TextType::생명력피해량);
	// Told apart from the life lost, at the place of the 방어도 and as a loss: 5 blocked reads "-5".
	if(blocked >= 1)
		Global_VfxPool::Instance->EmitText(target.hud->방어도UI위치(), std::to_string(-blocked),
		                                   TextType::방어도피해량);
}

void ShowDamageVisuals(const DataEntity &datum, const Figure &figure)
{
	const engine::Vec2 at = figure.GetObject().Position(), above = at + engine::Vec2{0, 0.7f};
	// These marks don't exclude each other; one hit can bring several effects.
	if(datum.Has(DataEntity::낙인데미지))
		Global_VfxPool::Instance->LoadOneShotVfx(OneShotVfxType::Reaper_StigmaBoom, above);
	if(datum.Has(DataEntity::충격파주체)) {
		Global_VfxPool::Instance->LoadOneShotVfx(OneShotVfxType::NovaExplosion, above);
		Global_VfxPool::Instance->ShakeCamera();
	}
	if(datum.Has(DataEntity::사냥꾼의표식))
		Global_VfxPool::Instance->LoadOneShotVfx(OneShotVfxType::Pyosik, at);
}

void ShowGrant(const DataEntity &datum, Data_Character &target)
{
	// Needs a datum with an effect; ShowDatum checks that first.
	const Effect &effect = *datum.ref효과;
	const EffectID id = effect.id();
	if(id == EffectID::철갑 || effect.is내부효과())
		return;
	std::string name = effect.ToString();
	// Asked before the amount, so that immunity is told even for an effect that is void or amounts
	// to nothing.
	if(datum.Has(DataEntity::효과면역됨)) {
		if(id == EffectID::공격력 || id == EffectID::방어력)
			name += ' ' + KeyExtension::GetText("VFX_LOSS");
		return Say(target.hud, name + ' ' + KeyExtension::GetText("VFX_IMMUNE"), TextType::효과);
	}
	if(effect.is고유특성() || effect.EffectAmount() == 0 || datum.is효과무효)
		return;
	// An amount of zero has left above, so whatever isn't up is down.
	if(id == EffectID::공격력 || id == EffectID::방어력)
		name += ' ' + KeyExtension::GetText(effect.EffectAmount() > 0 ? "VFX_UP" : "VFX_DOWN");
	Say(target.hud, name, TextType::효과);
}

// A character without a figure doesn't count as still to come; one whose figure is inactive does.
bool IsStillToCome(const Data_Character &who) { return who.graphic && !who.graphic->GetObject().IsActive(); }

// The target must have a hud, as some cases use it without asking. Play calls this only when there
// is one.
void ShowDatum(const DataEntity &datum, Data_Character &target)
{
	using Type = DataEntity::Type;
	const int amount = datum.FinalValue();
	switch(datum.type) {
	case Type::피해량:
		ShowDamage(datum, target);
		if(target.graphic)
			ShowDamageVisuals(datum, *target.graphic);
		break;
	case Type::회복량:
		if(target.graphic)
			Global_VfxPool::Instance->LoadOneShotVfx(OneShotVfxType::Heal,
			                                         target.graphic->GetObject().Position() + engine::Vec2{0, 0.7f});
		Say(target.hud, std::to_string(amount), TextType::회복량);
		break;
	case Type::SP변동:
		Say(PlayerHud(), Signed("VFX_SP", amount), TextType::SP변동량);
		break;
	// Unlike the other amounts, an AP change of zero is passed over.
	case Type::AP변동:
		if(amount != 0)
			Say(target.hud, Signed("VFX_AP", amount), TextType::AP변동량);
		break;
	case Type::기력변동:
		Say(PlayerHud(), Signed("VFX_STAMINA", amount), TextType::기력);
		break;
	case Type::경험치:
		Say(target.hud, Signed("VFX_EXP", amount), TextType::경험치);
		break;
	case Type::효과부여:
		if(datum.ref효과)
			ShowGrant(datum, target);
		break;
	// Taking back an effect is told only for 철갑, as a loss beside its own display: an amount of 3
	// reads "-3".
	case Type::효과회수:
		if(datum.ref효과 && datum.ref효과->id() == EffectID::철갑)
			Global_VfxPool::Instance->EmitText(target.hud->철갑UI위치(), std::to_string(-datum.ref효과->EffectAmount()),
			                                   TextType::방어도피해량);
		break;
	case Type::금화수치변동: // what was really gained, whatever took its part
		Say(PlayerHud(), Signed("VFX_GOLD", datum.유물변화.after - datum.유물변화.before), TextType::금화);
		break;
	default:
		break;
	}
}

// Play calls this even where ShowDatum is left out, so the displays also follow for a figure that
// isn't active yet. The values come from the datum, because the character itself may already be
// several actions ahead.
void UpdateHud(const ActiveEntity &node, const DataEntity &datum)
{
	using Type = DataEntity::Type;
	using Bus = Global_UIEventSystem;
	Data_Character *target = node.대상캐릭터();
	const auto changed = [](DataEntity::Change change) { return change.before != change.after; };
	switch(datum.type) {
	case Type::피해량:
	case Type::회복량:
	case Type::방어도:
	case Type::생명력직접대입:
	case Type::방어도직접대입:
		if(changed(datum.생명력변화))
			Bus::Call_UIEvent(UIEventID::Combat_On생명력변동, target, datum.생명력변화.after, datum.이시점의최대생명력);
		if(changed(datum.방어도변화))
			Bus::Call_UIEvent(UIEventID::Combat_On방어도변동, target, datum.방어도변화.after);
		break;
	case Type::효과부여:
	case Type::효과회수:
	case Type::효과제거:
		if(!datum.ref효과)
			break;
		// A display of its own comes before the common one. An effect with neither sends nothing.
		if(datum.ref효과->HasPrivateUI())
			Bus::Call_UIEvent(UIEventID::Combat_On효과변동_전용UI, target, datum.ref효과.get(), datum.효과변화.after);
		else if(datum.ref효과->ShowAtUI())
			Bus::Call_UIEvent(UIEventID::Combat_On효과변동, target, datum.ref효과.get(), datum.효과변화.after);
		break;
	case Type::소모품획득: {
		// For this type the final value is the id of the consumable, not an amount.
		const auto id = static_cast<ConsumableID>(datum.FinalValue());
		Bus::Call_UIEvent(UIEventID::Global_On소모품갱신_With등장연출, id,
		                  Global_CampaignData::소모품::GetLastIndex(id));
		break;
	}
	case Type::유물수치변동:
		if(node.주체유물 && changed(datum.유물변화))
			Bus::Call_UIEvent(UIEventID::Global_On유물수치변동, node.주체유물->artifactID(), datum.유물변화.after);
		break;
	case Type::금화수치변동:
		if(changed(datum.유물변화)) {
			Bus::Call_UIEvent(UIEventID::Global_On유물수치변동, ArtifactID::금화, datum.유물변화.after);
			Sound_Global::Instance->Play(Sound_Global::UI_골드획득);
		}
		break;
	default:
		break;
	}
}

// --- playing

// What a player of an action owes: a call for each datum and one at the end. Whatever it leaves out when it lets go of
// the calls is made up for here, so that nothing can hold up the line.
struct Ticket : Shared<Ticket> {
	void End() // nothing more will land
	{
		// Play waits for landed > index, so the highest number lets all remaining data through
		// without further events.
		landed = std::numeric_limits<int>::max();
		ended = true;
	}
	int landed = 0;
	bool ended = false;
};
struct Debt : Shared<Debt> {
	explicit Debt(Ref<Ticket> ticket) : ticket(std::move(ticket)) {}
	// Both callbacks share one Debt. When the last copy is dropped, called or not, the ticket ends
	// and Play can go on.
	~Debt() override { ticket->End(); }
	Ref<Ticket> ticket;
};

void LetSubjectPlay(ActiveEntity &node, const Ref<Ticket> &ticket)
{
	// This local copy covers the way out through an exception as well: the ticket ends once no
	// callback is left holding the debt.
	const Ref<Debt> debt = new Debt(ticket);
	const auto onEvent = [debt] {
		// Events after the end aren't counted; one more on top of the highest int would overflow.
		if(!debt->ticket->ended)
			++debt->ticket->landed;
	};
	const auto onEnd = [debt] { debt->ticket->End(); };
	// Without a figure of its own to act, the subject's part goes to the effect pool. Either may
	// call back before it returns, as the versions in playback.cpp do.
	if(node.캐릭터is표면주체() && node.주체캐릭터->graphic)
		node.주체캐릭터->graphic->PlayAsSubject(&node, onEvent, onEnd);
	else
		Global_VfxPool::Instance->ShowVfxAsSubject(&node, onEvent, onEnd);
}

// Play and StartPlayback call each other.
void StartPlayback(const ActiveEntity::Node &node);

// Takes the node by value: the routine outlives the call that started it and needs a reference of
// its own.
Routine Play(ActiveEntity::Node node)
{
	// Lives as long as the routine's frame, so a Play that is stopped halfway is taken off the
	// count as well.
	struct Counted {
		Counted() { ++playing; }
		~Counted() { --playing; }
	} counted;
	const bool logged = engine::InfoLogged() && node->type != ActiveEntity::DataOnly;
	if(logged)
		engine::Log("[Graphic] 액션 " + NameOrNumber(node->type) + " 그래픽 인터프리팅 시작");
	ShowNodeText(*node);
	const Ref<Ticket> ticket = new Ticket;
	engine::Guarded([&] { LetSubjectPlay(*node, ticket); });

	for(int index = 0; index < node->EventCount(); ++index) {
		// landed counts from one, index from zero. With two events landed, data 0 and 1 go through
		// and 2 waits.
		co_await Until([&] { return ticket->landed > index; });
		const Ref<Data_Character> target = node->대상캐릭터();
		const bool there = target && !node->targetIsNull();
		// An event may come without a datum. The target's figure and the children still get their
		// turn.
		if(const DataEntity *datum = node->GetData(index)) {
			if(there && target->hud && !IsStillToCome(*target))
				ShowDatum(*datum, *target);
			UpdateHud(*node, *datum);
		}
		if(there && target->graphic)
			target->graphic->PlayAsObject(node.get(), index);
		// The children that hang on this event are started but not awaited, so they run beside
		// each other and beside the next events of this node.
		for(const auto *children :
		    {&node->GetPreprocessEntities(index), &node->GetSubEntities(index), &node->GetChainEntities(index)})
			for(const ActiveEntity::Node &child : *children)
				StartPlayback(child);
	}
	// The subject may still be moving after its last event.
	co_await Until([&] { return ticket->ended; });
	if(logged)
		engine::Log("[Graphic] 액션 " + NameOrNumber(node->type) + " 끝남");
}

void StartPlayback(const ActiveEntity::Node &node)
{
	// Clears out finished routines, or the list would grow through the whole fight.
	std::erase_if(playbacks, [](const engine::RoutineHandle &each) { return !each->IsRunning(); });
	playbacks.push_back(Global_AsyncDelegate::StartRoutineDelegate(Play(node)));
}

Routine PlayAll()
{
	for(;;) {
		if(line.empty()) {
			// A callback may enqueue a new root; the wait below is then over as soon as it is
			// asked.
			RunAfterwards();
			co_await engine::NextFrame(); // a hold that is set in the frame of the last action stays
			co_await Until([] { return !line.empty(); });
			// The tree that SetWait was waiting for has come.
			forceBusy = false;
		}
		// Asked before each root. A hold set while a tree is playing lets that tree finish and
		// keeps back the next.
		if(holds > 0) {
			co_await Until([] { return holds == 0; });
			continue; // the line may have been cleared
		}
		lastRoot = line.front();
		line.pop_front();
		StartPlayback(lastRoot);
		// Waits for the whole tree. A parent starts its children while it is still counted itself,
		// so the count can't touch zero in between.
		co_await Until([] { return playing == 0; });
		// With more in line, the next tree would move the bars anyway.
		if(line.empty())
			engine::Guarded(SettleBars);
	}
}

}

void Global_GraphicInterpreter::SetInstant(bool on)
{
	// Turning it on stops only the main loop; the line and the running playbacks stay as they are.
	// Turning it off twice doesn't start a second loop.
	instant = on;
	if(on)
		Global_AsyncDelegate::StopRoutineDelegate(std::exchange(mainLoop, nullptr));
	else if(!mainLoop || !mainLoop->IsRunning())
		mainLoop = Global_AsyncDelegate::StartRoutineDelegate(PlayAll());
}
bool Global_GraphicInterpreter::IsInstant() { return instant; }

void Global_GraphicInterpreter::Enqueue(ActiveEntity *root)
{
	if(!instant) {
		line.emplace_back(root);
		return;
	}
	// The tree counts as played at once, so whatever waited for it is let go here.
	forceBusy = false;
	RunAfterwards();
}

void Global_GraphicInterpreter::EnqueueEvent(std::function<void()> callback)
{
	// Nothing runs yet. With playback, PlayAll calls it when it next finds the line used up; in
	// instant mode the next Enqueue does.
	afterwards.push_back(std::move(callback));
}
bool Global_GraphicInterpreter::IsPlaying() { return playing > 0 || !line.empty(); }
bool Global_GraphicInterpreter::IsBusy() { return forceBusy || holds > 0 || IsPlaying(); }
void Global_GraphicInterpreter::SetWait() { forceBusy = true; }
void Global_GraphicInterpreter::CancelWait() { forceBusy = false; }
Global_GraphicInterpreter::Hold::Hold() { ++holds; }
Global_GraphicInterpreter::Hold::~Hold() { --holds; }

void Global_GraphicInterpreter::ClearAll()
{
	// The callbacks are dropped without being run.
	afterwards.clear();
	line.clear();
	// The list is emptied before the first routine is stopped. The main loop isn't in it and lives
	// on, ready for the next root.
	for(const engine::RoutineHandle &playback : std::exchange(playbacks, {}))
		Global_AsyncDelegate::StopRoutineDelegate(playback);
}

// SlowDown itself runs on to its end and lowers slowed there.
void Global_GraphicInterpreter::DisableCurrentCriticalSlow() { slow = {}; }

void Global_GraphicInterpreter::Debug_ClearAll()
{
	for(const engine::RoutineHandle &playback : std::exchange(playbacks, {}))
		Global_AsyncDelegate::StopRoutineDelegate(playback);
	if(!instant) {
		// On and off again replaces the main loop, wherever it was waiting, with one that starts
		// from the top. The line and the callbacks are kept.
		SetInstant(true);
		SetInstant(false);
	}
}

std::string Global_GraphicInterpreter::Debug_GetCurrentRoutineInfo()
{
	const auto yes = [](bool value) { return value ? "True" : "False"; };
	return "현재 돌고있는 루틴 수 : " + std::to_string(playing) +
	       "\n루트엔터티 타입 : " + (lastRoot ? NameOrNumber(lastRoot->type) : "-") + "\nIsBusy : " + yes(IsBusy()) +
	       "\nworkExist : " + yes(!line.empty()) + "\nforceBusy : " + yes(forceBusy) +
	       "\nisInterpreting : " + yes(playing > 0);
}
