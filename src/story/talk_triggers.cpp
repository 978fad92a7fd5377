// When the talks of a fight begin: each kind waits for its moment, and speaks once.
#include "characters/ally_character.h"
#include "characters/figure.h"
#include "core/ids/character_id.h"
#include "core/sound.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/fight_dialogue.h"
#include "story/dialogue_loader.h"
#include "story/talk_finder.h"

#include <algorithm>

using Kind = RootDLKind;
using Who = Data_Character;
namespace Datas = Master_Combat::Datas;

namespace {

struct Row;

// One talk waiting in one fight. Bind hangs it on the event of its row, Check asks whether the
// moment has come, and Invoke shows it and ends the waiting.
struct RootDL final : Listener {
	RootDL(const Row &row, const FightDialogue &dialogue)
	    : row(row), eventKey(dialogue.eventKey), optionalOwner(dialogue.owner)
	{
	}
	void Bind() override;
	void Check(Who *who); // whose turn it is or who has acted, or null
	void Invoke();

	const Row &row;
	const std::string eventKey;
	const Ref<Data_Character> optionalOwner;
};

enum class When { Opening, Decided, Death, BeforeTurn, AfterTurnBegan, AfterAction };
enum Music : bool { GoesOn, Stops };

// The owner is whom it is about, who is whose turn it is or who has acted.
struct Row {
	Kind kind;
	When when;
	// who is null for Opening, Decided and Death, as Bind passes nobody there. owner may be null
	// only where isAboutSomebody is false, so such a condition must not read it.
	bool (*holds)(Who *owner, Who *who);
	Music music = GoesOn;
	void (*before)() = nullptr;
	bool isAboutSomebody = true; // without whom it can't happen
	// Set by hand in rows whose talk is to be kept although their moment is an ordinary turn or
	// action.
	bool isSaidByLosers = when == When::Death || when == When::Decided; // the fight is won, or as good as that
};

bool Is(const Who *who, EffectID effect, int least) { return who->GetEffectValue(effect) >= least; }
bool IsFree(const Who *who, EffectID effect) { return who->GetEffectValue(effect) == 0; }
bool IsFallen(const Who *who) { return who->현재생명력 < 1; }
bool WasActedOn(const Who *owner, const Who *who)
{
	return who->characterSide != owner->characterSide && !IsFallen(owner);
}

bool GivesUp(Who *, Who *)
{
	// With a maximum of 200, the last one gives up at 60 life or less. The null check comes first
	// because the other conditions read from last.
	Who *last = Datas::GetFirstAvailable(CharacterSide::Enemy);
	return last && IndexOfPeople(last->speciesID()) >= 0 && // a hound has no words for it
	       Is(last, EffectID::Inv_혼자남음체크, 1) &&
	       Datas::AvailableCount(CharacterSide::Enemy) == 1 && // nobody has come to help since
	       0.3f * static_cast<float>(last->최대생명력()) >= static_cast<float>(last->현재생명력);
}
// The cast gives null both when nobody neutral is there and when it is somebody other than a
// Data_AllyCharacter.
bool HasCaptive(Who *, Who *)
{
	return dynamic_cast<Data_AllyCharacter *>(Master_Combat::CombatInstance::_neutralCharacter.get());
}
void UncoverTheCaptain()
{
	if(Who *captain = StoryEnemy(2))
		captain->ActMyself()->Add효과제거(EffectID::보호됨)->ApplyDataAndGraphic();
}

using enum EffectID;
// Searched by kind, so a second row of the same kind would never be found; apart from that the
// order doesn't matter. Rows with named fields skip those whose defaults are right.
const Row rows[] = {
    {Kind::단순조우, When::Opening, [](Who *, Who *) { return true; }, GoesOn, nullptr, false},
    {Kind::단순사망, When::Death, [](Who *owner, Who *) { return IsFallen(owner); }, Stops},
    {Kind::항복, When::Death, GivesUp, GoesOn, nullptr, false},
    {Kind::노예구출, When::Decided, HasCaptive, GoesOn, nullptr, false},
    {Kind::레일리아일반사망, When::Death, [](Who *owner, Who *) { return IsFallen(owner) && IsFree(owner, 잠식); },
     Stops},
    {Kind::레일리아잠식사망, When::Death, [](Who *owner, Who *) { return IsFallen(owner) && Is(owner, 잠식, 1); },
     Stops},
    {Kind::레일리아잠식시작, When::BeforeTurn,
     [](Who *owner, Who *who) { return who == owner && who->GetEffectValue(Inv_레일리아잠식) == 4; }},
    {Kind::레일리아완전잠식, When::BeforeTurn,
     [](Who *owner, Who *who) { return who == owner && who->GetEffectValue(Inv_레일리아잠식) == 6; }, Stops},
    {Kind::레일리아잠식취소, When::AfterAction,
     [](Who *owner, Who *who) {
	     return WasActedOn(owner, who) && IsFree(owner, Inv_레일리아잠식) && Is(owner, Inv_레일리아잠식예정, 1);
     }},
    {.kind = Kind::레일리아잠식해제,
     .when = When::AfterAction,
     .holds = [](Who *owner,
                 Who *who) { return WasActedOn(owner, who) && Is(owner, Inv_카운트용공용, 1) && IsFree(owner, 잠식); },
     .music = Stops,
     .isSaidByLosers = true},
    {Kind::일반하킨스_페이즈변경, When::AfterTurnBegan,
     [](Who *owner, Who *who) {
	     // The counter tells the two phase talks apart: 0 belongs here, 5 or more to the next row,
	     // and 1 to 4 starts neither.
	     return who == owner && Is(who, Inv_하킨스페이즈전환, 1) && IsFree(who, Inv_카운트용공용);
     },
     Stops},
    {Kind::씨앗하킨스_페이즈변경, When::AfterTurnBegan,
     [](Who *owner, Who *who) {
	     return who == owner && Is(who, Inv_하킨스페이즈전환, 1) && Is(who, Inv_카운트용공용, 5);
     },
     Stops},
    {Kind::일반하킨스_후퇴, When::Death,
     [](Who *owner, Who *) { return owner->현재생명력 <= 250 && IsFree(owner, Inv_하킨스페이즈); }, Stops},
    {Kind::트루하킨스_사망, When::Death,
     [](Who *owner, Who *) { return IsFallen(owner) && IsFree(owner, Inv_하킨스페이즈); }, Stops},
    {Kind::라스트리슬레이어_페이즈전환, When::AfterTurnBegan,
     [](Who *owner, Who *who) { return who == owner && Is(who, Inv_라슬_페이즈3전환, 1); }, Stops},
    {Kind::라스트리슬레이어_사망, When::Death,
     [](Who *owner, Who *) { return IsFallen(owner) && Is(owner, 엘프의눈_과출혈, 1); }, Stops},
    {.kind = Kind::쿠엔주문준비완료,
     .when = When::AfterTurnBegan,
     .holds = [](Who *, Who *who) { return who->characterID() == CharacterID::Quen && Is(who, 주문, 3); },
     .isAboutSomebody = false,
     .isSaidByLosers = true},
    {Kind::길리아_페이즈변환, When::AfterTurnBegan,
     [](Who *owner, Who *who) { return who == owner && Is(who, Inv_길리아_페이즈전환, 1); }},
    {Kind::길리아_사망, When::Death,
     [](Who *owner, Who *) { return IsFallen(owner) && IsFree(owner, Inv_길리아_페이즈); }, GoesOn, UncoverTheCaptain},
    {.kind = Kind::닥터_치료완료,
     .when = When::AfterTurnBegan,
     .holds = [](Who *owner, Who *who) { return who == owner && Is(who, Inv_닥터변신단계, 2); },
     .music = Stops,
     .isSaidByLosers = true},
};

void RootDL::Invoke()
{
	if(!IsEnabled())
		return;
	// Keeps this object alive to the end of the method, since row and eventKey are still read
	// after Disable.
	const Ref<RootDL> keep = this;
	// Comes before the talk is shown, so that an event raised by it can't open the same talk
	// again.
	Disable();
	if(row.isSaidByLosers)
		Master_Combat::KeepTalk(row.when == When::Decided ? "" : eventKey);
	Global_PossibleDLEventFinder::FindAndShowDLEvent_FromRootDL(eventKey);
}

// Whoever fell by the blow that felled the other, too, hears no last words.
bool IsAnybodyListening() { return !Master_Combat::CombatInstance::PlayerIsDead(); }

void RootDL::Check(Who *who)
{
	// The order matters: holds may read the owner without a check, so the owner is tested before
	// it. A talk about somebody never begins without that person.
	if(!IsAnybodyListening() || (row.isAboutSomebody && !optionalOwner) || !row.holds(optionalOwner.get(), who))
		return;
	if(row.music == Stops)
		Sound_Combat::Instance->StopBGM();
	// Done ahead of Invoke, so that the talk opens on the changed stage.
	if(row.before)
		row.before();
	Invoke();
}

// A blow that she strikes back with may bring her down, too.
void GiliaFalls(RootDL &self, Who *who)
{
	const Ref<Data_Character> &gilia = self.optionalOwner;
	// If both are null, who equals gilia; hence the separate null check before who is read.
	if(!IsAnybodyListening() || who != gilia || !gilia || !Is(who, Inv_길리아_페이즈전환, 1))
		return;
	if(gilia->graphic)
		gilia->graphic->PlayCue("KnockDown");
	gilia->ActMyself()->Add효과부여(Inv_연속행동, 1)->ApplyDataAndGraphic();
	// Goes past Check, which loses nothing, as her row stops no music and has no before. Invoke
	// disables the listener, so the usual way, after her turn began, can't show the talk a second
	// time.
	self.Invoke();
}

void RootDL::Bind()
{
	const auto check = [this] { Check(nullptr); };
	const auto checkWho = [this](Who *who) { Check(who); };
	switch(row.when) {
	case When::Opening:
		return On(Bus::on전투시작전_배틀이벤트체크, check);
	case When::Decided:
		return On(Bus::on전투종료전_배틀이벤트체크, check);
	case When::Death:
		return On(Bus::on사망_배틀이벤트체크, check);
	case When::BeforeTurn:
		return On(Bus::on개별턴시작전_배틀이벤트체크, checkWho);
	case When::AfterAction:
		return On(Bus::on전투행동_배틀이벤트체크, checkWho);
	case When::AfterTurnBegan:
		On(Bus::on개별턴시작후_배틀이벤트체크, checkWho);
		if(row.kind == Kind::길리아_페이즈변환)
			On(Bus::on길리아전용페이즈_배틀이벤트체크, [this](Who *who) { GiliaFalls(*this, who); });
	}
}

// Registers the kinds while the constant gets its value, before the program's fights begin. rows
// stands above it in the same file and is therefore ready.
[[maybe_unused]] const bool areRegistered = [] {
	for(const Row &row : rows)
		RegisterRootDL(row.kind, [](const FightDialogue &dialogue) -> Ref<Listener> {
			// Only kinds from rows are registered, so find hits and may be dereferenced. RootDL
			// keeps a reference to the row, which lives as long as the program.
			return new RootDL(*std::ranges::find(rows, dialogue.kind, &Row::kind), dialogue);
		});
	return true;
}();

}
