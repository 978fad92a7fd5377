#include "run/battle_event.h"

#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "core/ids/artifact_id.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "run/combat.h"

#include <map>

using Bus = Global_InWorldEventSystem;
using Party = Global_CampaignData::캐릭터;
using BattleEvent = Data_RootBattleEvent;

BattleEvent::Data_RootBattleEvent(std::string eventID)
    : tableData(Global_DataSheetLoader::Instance().GetBattleEventTableData(eventID)), _eventID(std::move(eventID))
{
}
BattleEvent::~Data_RootBattleEvent() = default;

void BattleEvent::EventLoadImmediately(Data_Character *owner)
{
	eventOwner = owner;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_OpenBattleEvent, this, nullptr);
}

void BattleEvent::LoadEvent()
{
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_OpenBattleEvent, this,
	                                   [self = Ref<BattleEvent>(this)] { self->EventDisable(); });
}

void BattleEvent::EventEnable(Data_Character *owner)
{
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
	self.On(Bus::on개별턴시작후_배틀이벤트체크, [&self](Data_Character *who) {
		if(who == self.eventOwner && who->GetEffectValue(effect) > bound)
			silence ? OpenInSilence(self) : self.LoadEvent();
	});
}
// As the owner falls, if that is really the end.
template <bool (*isEnd)(const Data_Character &), bool silence> static void AtDeath(BattleEvent &self)
{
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
	self.On(Bus::on전투시작전_배틀이벤트체크, [&self] { self.LoadEvent(); });
}
static void AtSurrender(BattleEvent &self)
{
	self.On(Bus::on개별턴시작전_배틀이벤트체크, [&self](Data_Character *who) {
		if(who == self.eventOwner && Master_Combat::Datas::AvailableCount(who->characterSide) == 1 &&
		   0.3f * static_cast<float>(who->최대생명력()) >= static_cast<float>(who->현재생명력))
			self.LoadEvent();
	});
}

void BattleEvent::Bind()
{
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
	const auto word = tableData ? words.find(tableData->eventtriggertype) : words.end();
	if(word != words.end())
		word->second(*this);
}

// --- those of bosses

static std::vector<int> SpecialEvents(CharacterID enemy)
{
	const int hero = Party::is스칼렛() ? 0 : Party::is제이드() ? 1 : Party::is아이리스() ? 2 : -1;
	switch(enemy) {
	case CharacterID::Leylia:
		return hero == 0   ? std::vector{9000, 9060, 9061, 9062, 9064}
		       : hero == 1 ? std::vector{9001, 9065, 9067}
		       : hero == 2 ? std::vector{9002, 9070, 9072}
		                   : std::vector<int>();
	case CharacterID::Harkins:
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
	for(const int number : SpecialEvents(targetID))
		events.emplace_back(new BattleEvent("BATTLEEVENT_" + std::to_string(number)));
}
