/*
 * Runs a talk as nested routines: Tell fires the row's triggers, Say hands each line to Stage or
 * Speak or puts reactions in its place, and LetAnswer turns to the partner or answers by itself.
 * Answer has Settle collect what the next key needs, then fires the answer's triggers and lets the
 * finder show the next row. The current row and the last speaker are shared by these steps.
 */
#include "story/talk.h"

#include "campaign/consumables.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/ids/consumable_id.h"
#include "core/ids/shop_type.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/if_alive.h"
#include "run/combat_target.h"
#include "run/condition_keys.h"
#include "run/trade.h"
#include "run/trigger_keys.h"
#include "story/stage_directions.h"
#include "story/talk_finder.h"
#include "story/talk_lines.h"

#include <algorithm>
#include <charconv>
#include <memory>
#include <optional>

using engine::Routine;
using Search = Global_PossibleDLEventFinder;
using UI = Global_UIEventSystem;

// --- lines

Routine Talk::Tell(const DLEventTableData &told)
{
	row = &told;
	// The triggers act before the first line is heard, on whoever spoke or was chosen last in this
	// talk.
	RunTriggers(told.triggers, Speaker());
	co_await Say(TalkLines::LoadDialogs(told.key));
	co_await engine::NextFrame(); // whoever began the talk is done by then
	LetAnswer();
}

Routine Talk::Say(std::string key, Data_Character *first)
{
	speaker = first;
	return Say(TalkLines::LoadDialogs(key));
}

Routine Talk::Say(std::vector<std::string> lines)
{
	for(std::size_t i = 0; i < lines.size(); ++i) {
		// A copy, because inserting reactions below may move the strings of the vector.
		const std::string line = lines[i];
		if(StageDirection::Is(line)) {
			co_await Stage(line);
		} else if(!line.starts_with("<rdl")) {
			co_await Speak(line);
		} else if(!partner.SkipsAll()) {
			// place grows with each insertion, so the reactions keep their order right behind the
			// tag. The same loop then reads them, tags included.
			std::size_t place = i + 1;
			for(const std::string &reaction : TalkLines::DynamicLoadAllyReaction(line))
				for(std::string &said : TalkLines::LoadDialogs(reaction))
					lines.insert(lines.begin() + static_cast<std::ptrdiff_t>(place++), std::move(said));
		}
	}
}

// A pause of so many tenths of a second.
static std::optional<int> PauseOf(std::string_view line)
{
	constexpr std::string_view begin = "<cut_delay_";
	int tenths = 0;
	// Reading stops at the first character that isn't a digit: "<cut_delay_15>" gives 15, which
	// Stage waits as 1.5 seconds.
	if(!line.starts_with(begin) ||
	   std::from_chars(line.data() + begin.size(), line.data() + line.size(), tenths).ec != std::errc())
		return {};
	return tenths;
}

Routine Talk::Stage(std::string line)
{
	const StageDirection *direction = Members<StageDirection>::Find(line);
	const std::optional<int> pause = PauseOf(line);
	if(!direction && !pause) {
		engine::LogError(line + " is not implemented yet.");
		co_return;
	}
	const bool waits = !line.starts_with("<vfx");
	if(waits)
		partner.OnInterlude(true);
	// A failure is logged and goes no further, so the interlude is still closed below and the next
	// line comes.
	try {
		if(pause && !partner.SkipsAll())
			co_await engine::Seconds(static_cast<float>(*pause) * 0.1f);
		if(direction && direction->act)
			direction->act(Speaker());
		if(direction && direction->scene)
			co_await direction->scene(partner.SkipsAll());
	} catch(const std::exception &failure) {
		engine::LogException(failure);
	}
	if(line.starts_with("<act"))
		co_await WaitForEndOfGraphicInterpret();
	if(waits)
		partner.OnInterlude(false);
}

Routine Talk::Speak(std::string line)
{
	// How it is said stands before it.
	const auto cut = [&line](std::string_view prefix) {
		// Each prefix is looked for once, in the order of the calls below, so "noskip" has to
		// stand before "notauto" and that before "atonce".
		const bool has = line.starts_with(prefix);
		if(has)
			line.erase(0, prefix.size());
		return has;
	};
	TalkLine said;
	said.canBeHurried = !cut("noskip");
	said.waitsForTouch = cut("notauto");
	said.comesAtOnce = cut("atonce");
	if(line.starts_with("format"))
		line = TalkLines::Format(line);

	const bool namesSpeaker = line.starts_with('<') && line.size() >= 5;
	// Set even when everything is skipped, since triggers and stage directions ask for the
	// speaker.
	speaker = namesSpeaker ? TalkLines::화자추출(line, Speaker()) : TalkLines::단일화자추출();
	said.text = namesSpeaker ? line.substr(5) : line;
	if(!partner.SkipsAll())
		co_await partner.Hear(std::move(said));
}

// --- answers

bool Talk::IsThere(const Choice &choice) { return !NullKeyExtension::IsNullKey(choice.text); }
bool Talk::IsOpen(const Choice &choice) { return IsThere(choice) && ToCondition(choice.conditions)->ConditionCheck(); }

// Some talks go on by themselves: the first answer that holds, or the first that doesn't ask.
static int AnswerByItself(const DLEventTableData &row)
{
	const auto &choices = row.choicebtn;
	// AUTO counts only if its conditions hold; an answer with another text is taken without asking
	// them. If none fits, the first one is used.
	const auto found = std::ranges::find_if(
	    choices, [](const Talk::Choice &choice) { return choice.text != "AUTO" || Talk::IsOpen(choice); });
	return found == choices.end() ? 0 : static_cast<int>(found - choices.begin());
}

void Talk::LetAnswer()
{
	if(row->choicebtn[0].text == "AUTO")
		return Answer(AnswerByItself(*row));
	if(std::ranges::any_of(row->choicebtn, IsOpen))
		return partner.Choose();
	engine::LogError("nothing can be answered to " + row->key);
	UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromPrevDL, nullptr);
}

void Talk::Answer(int index)
{
	const Choice &choice = row->choicebtn.at(index); // rows last
	// Copies of this callback share isDone, so a screen that calls back twice still fires the
	// triggers and leads on once.
	Settle(choice.next, engine::IfAlive(this, [this, &choice, isDone = std::make_shared<bool>()](int param) {
		       if(std::exchange(*isDone, true))
			       return;
		       RunTriggers(choice.triggers, Speaker());
		       Search::FindAndShowDLEvent_FromPrevDLEvent(choice.next, param);
	       }));
}

// --- what an answer asks for before it leads on

namespace {

struct AtPerson final : ICombatTargetSelectable {
	explicit AtPerson(CombatSelectConstraint (*rule)()) : rule(rule) {}
	CombatSelectConstraint GetSelectConstraint() override { return rule(); }
	bool UseDamagePrediction() const override { return false; }
	int MajorMaxDamage() override { return 0; }
	int MajorMinDamage() override { return 0; }

	CombatSelectConstraint (*const rule)();
};
// The UI gets the address of these, so they have to outlive the call that opens the selection.
AtPerson atStranger{CombatSelectConstraint::SingleOtherSideTargetable};
AtPerson atCompanion{CombatSelectConstraint::SingleOurSideAvailable};

}

void Talk::SelectPerson(ICombatTargetSelectable &aim, const GoOn &goOn)
{
	partner.OnInterlude(true);
	const auto onSelected = engine::IfAlive(this, [this, goOn](Data_CombatTarget *target) {
		// The chosen person becomes the speaker, so the answer's triggers act on them. targetIndex
		// goes on as param, by which the finder looks them up again.
		speaker = target->singleTarget;
		partner.OnInterlude(false);
		goOn(target->targetIndex);
	});
	const auto onCancel = engine::IfAlive(this, [this] {
		partner.OnInterlude(false);
		partner.ChooseAgain();
	});
	UI::Call_UIEvent(UIEventID::Combat_OpenTargetSelectUI_DLEvent, &aim, onSelected, onCancel);
}

// Calls goOn once next has what it asks for, with -1 where there is nothing to report.
void Talk::Settle(std::string_view next, const GoOn &goOn)
{
	if(next.starts_with("ESELECT_"))
		return SelectPerson(atStranger, goOn);
	if(next.starts_with("ASELECT_"))
		return SelectPerson(atCompanion, goOn);
	if(next.starts_with("GETPROM_")) {
		using Bag = Global_CampaignData::소모품;
		const auto paper = Key::GetID<ConsumableID>(next);
		const auto onEnd = engine::IfAlive(this, [this, paper, goOn] {
			Bag::HasConsumable(paper) ? goOn(-1) : partner.ChooseAgain(); // without the paper there is no promise
		});
		return Bag::TryAdd소모품(paper, onEnd, Arrival::Seen);
	}
	if(!next.starts_with("UI_"))
		return goOn(-1);

	partner.OnInterlude(true);
	// FELINESHOP_0 is tested before the prefix FELINESHOP, which would match it too. A trade
	// passes on its exchanges less one if there were several: 3 becomes 2, 2 becomes 1, while 1
	// and 0 stay.
	const std::string_view screen = next.substr(3);
	if(screen == "TRADE")
		TradeMaker::StartPreladedTrade([goOn](int exchanges) { goOn(exchanges > 1 ? exchanges - 1 : exchanges); });
	else if(screen == "FELINESHOP_0")
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::필라인상점, goOn);
	else if(screen.starts_with("FELINESHOP"))
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::필라인특별상점, goOn);
	else if(screen == "BUYSTOLEN")
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::장물거래, goOn);
	else if(screen == "PASSWORDIRIS")
		UI::Call_UIEvent(UIEventID::Combat_OpenPasswordEvent,
		                 [goOn](const std::string &word) { goOn(word == "YDHH"); });
	else
		goOn(-1);
}
