// In a fight only the Cube's two events (9100 and 9103) have rows, and so only SURRENDER is waited for. The other
// numbers and words below wait for rows of their own: what those people say today are the talks of
// run/fight_dialogue.cpp.
#include "run/battle_event.h"

#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "characters/figure.h"
#include "core/ids/artifact_id.h"
#include "core/ids/seed_type.h"
#include "core/numbers.h"
#include "core/random.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/trigger_keys.h"
#include "story/cut_scenes.h"

#include <map>

using Bus = Global_InWorldEventSystem;
using Party = Global_CampaignData::캐릭터;
using BattleEvent = Data_RootBattleEvent;
using UI = Global_UIEventSystem;

// tableData is declared before _eventID and so is set first: the lookup reads eventID while it
// still holds the key, and only then is the string moved away. Turning the two declarations around
// would break that.
BattleEvent::Data_RootBattleEvent(std::string eventID)
    : tableData(Global_DataSheetLoader::Instance().GetBattleEventTableData(eventID)), _eventID(std::move(eventID))
{
}
BattleEvent::~Data_RootBattleEvent() = default;

// Opens the screen at once, without Enable, so no handler is needed first and no callback to
// disable the event goes along.
void BattleEvent::EventLoadImmediately(Data_Character *owner)
{
	eventOwner = owner;
	UI::Call_UIEvent(UIEventID::Combat_OpenBattleEvent, this, nullptr);
}

void BattleEvent::LoadEvent()
{
	// The handlers end up here. The callback holds a Ref, which keeps the event alive for as long
	// as the callback is kept, and it puts the event to sleep when it is called.
	UI::Call_UIEvent(UIEventID::Combat_OpenBattleEvent, this,
	                 [self = Ref<BattleEvent>(this)] { self->EventDisable(); });
}

void BattleEvent::EventEnable(Data_Character *owner)
{
	// The owner goes in before Enable, because the handlers compare the acting character with it
	// or read its life without a null check.
	eventOwner = owner;
	Enable();
}

// --- what a row may wait for

static void OpenInSilence(BattleEvent &self)
{
	Sound_Combat::Instance->StopBGM();
	self.LoadEvent();
}

// As the owner's turn has begun, once an effect has grown beyond a bound.
template <EffectID effect, int bound, bool silence = false> static void AtPhase(BattleEvent &self)
{
	// The bound itself isn't enough: with a bound of 1 a value of 1 stays quiet and 2 opens the
	// event. Turns of other characters are passed over.
	self.On(Bus::on개별턴시작후_배틀이벤트체크, [&self](Data_Character *who) {
		if(who == self.eventOwner && who->GetEffectValue(effect) > bound)
			silence ? OpenInSilence(self) : self.LoadEvent();
	});
}
// As the owner falls, if that is really the end.
template <bool (*isEnd)(const Data_Character &), bool silence> static void AtDeath(BattleEvent &self)
{
	// The signal names nobody, so it may be about somebody else's death. That is why the owner's
	// own life is read here, and isEnd then has the last word.
	self.On(Bus::on사망_배틀이벤트체크, [&self] {
		if(self.eventOwner->현재생명력 < 1 && isEnd(*self.eventOwner))
			silence ? OpenInSilence(self) : self.LoadEvent();
	});
}
static bool Always(const Data_Character &) { return true; }
static bool HasBledOut(const Data_Character &who) { return who.GetEffectValue(EffectID::엘프의눈_과출혈) > 0; }
static bool HasNoPhaseLeft(const Data_Character &who) { return who.GetEffectValue(EffectID::Inv_길리아_페이즈) == 0; }

static void AtMeeting(BattleEvent &self)
{
	// No owner is compared here: the start of the fight is enough.
	self.On(Bus::on전투시작전_배틀이벤트체크, [&self] { self.LoadEvent(); });
}
static void AtSurrender(BattleEvent &self)
{
	// Two things must hold as the owner's turn comes up: nobody else on its side is available, and
	// its life is at most 30% of the maximum. With a maximum of 50 the bound is 15, so 15 opens
	// the event and 16 doesn't.
	self.On(Bus::on개별턴시작전_배틀이벤트체크, [&self](Data_Character *who) {
		if(who == self.eventOwner && Master_Combat::Datas::AvailableCount(who->characterSide) == 1 &&
		   0.3f * static_cast<float>(who->최대생명력()) >= static_cast<float>(who->현재생명력))
			self.LoadEvent();
	});
}

void BattleEvent::Bind()
{
	// The keys are views of literals, which live as long as the program, so the static map may
	// hold them without copies.
	static const std::map<std::string_view, void (*)(BattleEvent &)> words{
	    {"MEET", AtMeeting},
	    {"SURRENDER", AtSurrender},
	    {"DOCTOR_PHASE", AtPhase<EffectID::Inv_닥터변신단계, 1, true>},
	    {"GILIA_PHASE", AtPhase<EffectID::Inv_길리아_페이즈전환, 0>},
	    {"QUEN_PHASE", AtPhase<EffectID::주문, 2>},
	    {"DIE", AtDeath<Always, true>},
	    {"LASTRYSLAYER_DIE", AtDeath<HasBledOut, true>},
	    {"GILIA_DIE", AtDeath<HasNoPhaseLeft, false>},
	    {"QUEN_DIE", AtDeath<HasNoPhaseLeft, false>},
	};
	// A missing row and an unknown word both end at words.end() and bind nothing. Such an event
	// can still be opened directly.
	const auto word = tableData ? words.find(tableData->eventtriggertype) : words.end();
	if(word != words.end())
		word->second(*this);
}

// --- those of bosses

static std::vector<int> SpecialEvents(CharacterID enemy)
{
	// The heroes become 0, 1 and 2, and -1 stands for any other, for whom most bosses below have
	// no events.
	const int hero = Party::is스칼렛() ? 0 : Party::is제이드() ? 1 : Party::is아이리스() ? 2 : -1;
	switch(enemy) {
	case CharacterID::Leylia:
		return hero == 0   ? std::vector{9000, 9060, 9061, 9062, 9064}
		       : hero == 1 ? std::vector{9001, 9065, 9067}
		       : hero == 2 ? std::vector{9002, 9070, 9072}
		                   : std::vector<int>();
	case CharacterID::Harkins:
		// Asked before the general choice, which would otherwise give hero 0 the list that starts
		// with 9010.
		if(hero == 0 && Global_CampaignData::유물::Has활성화된유물(ArtifactID::생명의씨앗))
			return {9017, 9075, 9019};
		return hero == 0   ? std::vector{9010, 9011, 9012}
		       : hero == 1 ? std::vector{9013, 9014, 9012}
		       : hero == 2 ? std::vector{9015, 9016, 9012}
		                   : std::vector<int>();
	case CharacterID::LastrySlayer:
		if(hero < 0)
			return {};
		return {hero == 0 && Party::성향::Is절대중립() ? 9023 : 9020};
	case CharacterID::Cube:
		// Hero -1 isn't sorted out here: everyone but hero 0 gets 9103.
		return {hero == 0 ? 9100 : 9103};
	case CharacterID::E_213:
		if(hero == 0)
			return {Party::동료Count() > 0 ? 1601 : 1600};
		return hero == 1 ? std::vector{1602} : std::vector<int>();
	default:
		return {};
	}
}

void BattleEvent::LoadConditionalBattleEvent(std::vector<Ref<BattleEvent>> &events, CharacterID targetID)
{
	// The new events are added behind those already in the list, for example 9100 as
	// BATTLEEVENT_9100. They have no owner and are asleep until EventEnable is called on them.
	for(const int number : SpecialEvents(targetID))
		events.emplace_back(new BattleEvent("BATTLEEVENT_" + std::to_string(number)));
}

// --- while they speak

static void ElfHeals(Data_Character &elf, int percent)
{
	// The search starts with the hero at a full share of 1 and takes only smaller shares, so the
	// hero is healed when nobody is hurt, and of equals the first one found stays. With 30 of 60
	// and 20 of 50 the shares are 0.5 and 0.4, and the second is chosen. Without the casts both
	// divisions would give 0.
	Data_Character *weakest = Party::PlayerCharacter();
	float least = 1;
	for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Ally)) {
		const float part = static_cast<float>(each->현재생명력) / static_cast<float>(each->최대생명력_Default);
		if(part < least) {
			least = part;
			weakest = each;
		}
	}
	ActiveEntity::Create(ActiveEntity::Elf_치유의손길, &elf, weakest)
	    ->Add회복(HundredthsOf(weakest->최대생명력_Default, percent))
	    ->ApplyDataAndGraphic();
}

static void DrokanMends(Data_Character &drokan, int amount)
{
	// The action on himself carries no amount. What counts is the effect added for the whole party
	// below.
	ActiveEntity::Create(ActiveEntity::Drokan_철판덧대기, &drokan, &drokan)->Add추상이벤트()->ApplyDataAndGraphic();
	Party::전역효과::Add효과(EffectID::Outer_장비손질, amount);
}

static void Cue(Data_Character &who, std::string_view cue)
{
	if(who.graphic)
		who.graphic->PlayCue(cue);
}

void ActInBattleEvent(std::string_view what, Data_Character *speaker)
{
	static const std::map<std::string_view, void (*)(Data_Character &)> actions{
	    {"HOLOGRAM_SHOW", [](Data_Character &who) { Cue(who, "On"); }},
	    {"HOLOGRAM_EXIT", [](Data_Character &who) { Cue(who, "Off"); }},
	    {"HOLOGRAM_ERROR", [](Data_Character &who) { Cue(who, "Error"); }},
	    {"ANIM_ELF_HEAL30", [](Data_Character &who) { ElfHeals(who, 30); }},
	    {"ANIM_ELF_HEAL50", [](Data_Character &who) { ElfHeals(who, 50); }},
	    {"ANIM_DROKAN_EQ3", [](Data_Character &who) { DrokanMends(who, 3); }},
	    {"ANIM_DROKAN_EQ4", [](Data_Character &who) { DrokanMends(who, 4); }},
	    {"FIELINE_SHOP", [](Data_Character &) {}},
	    {"FIELINE_SPECIALSHOP", [](Data_Character &) {}},
	};
	const std::string trigger(what);
	const auto action = actions.find(what);
	// A word that isn't in the table is taken for a trigger and needs no speaker, while a known
	// word without a speaker does nothing. The two shop words have empty actions, which keeps them
	// from being run as triggers.
	if(action == actions.end())
		RunTriggers({&trigger, 1});
	else if(speaker)
		engine::Guarded([&] { action->second(*speaker); });
}

// --- what comes of an answer

// False for something else, such as the name of a scene.
static bool End(std::string_view how, Data_Character *speaker)
{
	namespace Command = Master_Combat::GlobalCommand;
	// Null for no speaker and for anyone who isn't an ally. SRELEASE and SREJECT then match no
	// branch and give false.
	auto *companion = dynamic_cast<Data_AllyCharacter *>(speaker);
	if(how == "SRELEASE" && companion) {
		companion->해방수락();
	} else if(how == "SREJECT" && companion) {
		companion->해방거절();
	} else if(how == "LEAVE") {
		// Only LEAVE takes the party-wide effects away. The other endings without a reward,
		// further down, keep them.
		Party::전역효과::Sub효과All();
		Command::SetForceCombatEnd(false);
	} else if(how == "WIN") {
		Command::SetForceCombatEnd(true);
	} else if(how == "DIE" || how == "HARKINSDEAD" || how == "LSKILL") {
		Command::SetDeadEnemy();
	} else if(how == "ESCAPE") {
		Command::SetEscapeEnemy();
	} else if(how == "HARKINSDATAR" || how == "HARKINSDATAP" || how == "GILIANUMAN" || how == "DOCTOR2" ||
	          how == "LSPASS") {
		Command::SetForceCombatEnd(false);
	} else {
		return false;
	}
	return true;
}

static void Close() { UI::Call_UIEvent(UIEventID::Combat_CloseBattleEvent); }

// It takes over; only then whoever waits may go on.
static engine::Routine PlayScene(std::string name, std::function<void()> onEnd)
{
	// The name is held by value, since the routine can still be running when the answer it was cut
	// from is gone.
	co_await CutScene::Play(std::move(name));
	Close();
	if(onEnd)
		onEnd();
}

void AnswerInBattleEvent(const BattleEventTableData::Choice &answer, Data_Character *speaker,
                         std::function<void()> onEnd)
{
	// The triggers run before the next step is chosen, whatever that step is.
	RunTriggers(answer.triggers, speaker);
	const std::string &next = answer.nextevent;
	// The tokens are views into the answer's own string. What outlives this call, such as the
	// password callback, therefore takes copies.
	const std::vector<std::string_view> tokens = Split(next, '_');
	const auto goOn = [onEnd](std::string_view event) {
		UI::Call_UIEvent(UIEventID::Combat_SetNextBattleEvent, std::string(event), onEnd);
	};
	// PASSWORD_ROSE_9100_9103 leads to BATTLEEVENT_9100 for the word ROSE and to BATTLEEVENT_9103
	// for any other. The word itself can't hold an underscore, as the split would shift the
	// numbers.
	if(tokens[0] == "PASSWORD" && tokens.size() > 3) { // the word, and where it leads if it is right or wrong
		UI::Call_UIEvent(UIEventID::Combat_OpenPasswordEvent,
		                 [goOn, right = std::string(tokens[1]), ifRight = "BATTLEEVENT_" + std::string(tokens[2]),
		                  ifWrong = "BATTLEEVENT_" + std::string(tokens[3])](const std::string &word) {
			                 goOn(word == right ? ifRight : ifWrong);
		                 });
	} else if(tokens[0] == "END" || NullKeyExtension::IsNullKey(next)) {
		// END gives an empty word, END_WIN gives WIN and END_CUTSCENE_X gives X.
		const std::string_view how = tokens.size() < 2 ? "" : tokens.size() > 2 ? tokens[2] : tokens[1];
		bool isOver = false;
		engine::Guarded([&] { isOver = End(how, speaker); });
		// The outcomes in End are tried first, so a scene is played only if its name isn't one of
		// them. The return matters: onEnd has been moved into the routine, which closes the screen
		// and calls it later.
		if(!isOver && tokens.size() > 2 && tokens[1] == "CUTSCENE") {
			Master_Combat::RunInCombat(PlayScene(std::string(how), std::move(onEnd)));
			return;
		}
		if(onEnd)
			engine::Guarded(onEnd);
		Close();
	} else {
		// Commas part several possible events, and one of them is drawn. A single name is a list
		// of one.
		const std::vector<std::string_view> events = Split(next, ',');
		goOn(Global_Random::GetRandom(SeedType::랜덤다음이벤트)->Pick(events));
	}
}
