// Commands that give and take, and look into what is going on. They work in every scene of a run.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/interpreter.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/local_save.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "devtools/console.h"
#include "devtools/give.h"
#include "effects/effect.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/program.h"
#include "items/consumable.h"
#include "online/backend_call.h"
#include "online/backend_client.h"
#include "online/backend_helper.h"
#include "run/random_event.h"
#include "run/reward.h"
#include "run/reward_generator.h"
#include "skills/skill.h"
#include "skills/skill_set.h"

#include <nlohmann/json.hpp>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;

// The card that is chosen adds itself to what the player has. The event carries a bare pointer to
// the reward set, so a receiver that keeps it beyond the call needs a Ref of its own.
void OfferRewards(int rewardSet)
{
	const auto onSelect = [](Data_Reward *chosen) { chosen->AddRewardToMine(); };
	UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::보상선택,
	                 Global_RewardGenerator::GenerateRewardSet(Key::Make("REWARDSET", rewardSet)).get(), onSelect);
}

// --- give

static bool Handle_Gold(const Tokens &tokens)
{
	// Negative numbers pass too: "/GOLD -50" hands -50 to Add.
	유물::금화::Add(tokens.Number(1));
	return true;
}

// "/GIVE A 12" gives artifact 12, and "/GIVE G 50" does the same as "/GOLD 50". A lone "C" means a
// consumable; a character needs at least "CHAR".
static bool Handle_Spawn(const Tokens &tokens)
{
	// Read before the kind is looked at, so a missing or malformed number fails the line before
	// anything is given.
	const int number = tokens.Number(2);
	if(tokens.IsOneOf(1, {"ARTIFACT", "A"}))
		유물::AddNew유물(tokens.As<ArtifactID>(2));
	else if(tokens.IsOneOf(1, {"CHARACTER", "CHAR"})) {
		const Ref<Data_Character> guest = Global_CharacterDataGenerator::GetCharacterData(tokens.As<CharacterID>(2));
		// Not every number has character data behind it. The check keeps an empty guest from
		// reaching TryAddNewAlly.
		if(!guest)
			throw TarselException("데이터가 없는 캐릭터 : " + tokens.Word(2));
		캐릭터::TryAddNewAlly(guest.get(), nullptr, true);
	} else if(tokens.IsOneOf(1, {"CONSUMABLE", "C"}))
		소모품::TryAdd소모품(tokens.As<ConsumableID>(2));
	else if(tokens.IsOneOf(1, {"SP", "SKILLPOINT"}))
		스킬트리::AddSkillPoint(number);
	else if(tokens.IsOneOf(1, {"GOLD", "G"}))
		유물::금화::Add(number);
	else if(tokens.IsOneOf(1, {"R", "REWARD"}))
		OfferRewards(number);
	else
		throw TarselException("생성할 수 없는 오브젝트 타입 : " + tokens.Word(1));
	return true;
}

// Passes over artifacts the run already has, so it can be used in the middle of a run without
// giving them twice. One artifact is left out by name, whether owned or not.
static bool Handle_GetAll(const Tokens &tokens)
{
	if(!tokens.IsOneOf(1, {"ARTIFACT", "A"}))
		throw TarselException("생성할 수 없는 오브젝트 타입 : " + tokens.Word(1));
	for(const ArtifactID id : MembersOf<ArtifactID>()) // some are only names so far
		if(id != ArtifactID::마나제어장치 && Members<ArtifactRow>::Find(id) && !유물::Has유물(id))
			유물::AddNew유물(id);
	return true;
}

// Both amounts are added to what the run has, not set, so using it twice adds them twice.
static bool Handle_TestMode(const Tokens &)
{
	스킬트리::AddSkillPoint(9997);
	유물::금화::Add(9900);
	return true;
}

// Trains what the allies' skills still allow: those with the property 가변스킬임 that are not trained
// yet. Using it again leaves trained skills alone.
static bool Handle_AllyTestMode(const Tokens &)
{
	for(Data_Character *ally : 캐릭터::availableAllies()) {
		Data_SkillSet *set = 캐릭터::동료스킬::GetAllySkillSet(ally);
		// An ally without a skill set gets an empty list. The list is a copy that holds its
		// skills, so training can change the set without disturbing the loop.
		const std::vector<Ref<Data_Skill>> skills = set ? set->GetAllSkills() : std::vector<Ref<Data_Skill>>{};
		for(const Ref<Data_Skill> &skill : skills)
			if(skill->Has(SkillProperty::가변스킬임) && !skill->isTrained())
				skill->Train();
	}
	return true;
}

// A negative number reaches AddGood as it is.
static bool Handle_VP(const Tokens &tokens)
{
	캐릭터::성향::AddGood(tokens.Number(1));
	return true;
}

static bool Handle_Restore(const Tokens &tokens)
{
	const int amount = tokens.Number(2);
	if(tokens.IsOneOf(1, {"STAMINA", "S"})) {
		캐릭터::RestoreStamina(amount);
	} else if(tokens.Word(1) == "HP") {
		// Not null here: the row asks for Where::Run, which IsThere grants only while there is a
		// player character.
		Data_Character *hero = 캐릭터::PlayerCharacter();
		// In a fight the healing goes through an ActiveEntity, which applies data and graphics
		// together. Elsewhere the hero's data is changed directly.
		if(Global_SceneManager::CurrentScene() == SceneType::Combat)
			ActiveEntity::Create(hero)->Add회복(amount)->ApplyDataAndGraphic();
		else
			hero->ApplyWorld회복(amount);
	}
	return true;
}

// A rule of the trials alone, without its first day, until the run is loaded. A whole trial is chosen at the inn.
static bool Handle_Adversity(const Tokens &tokens)
{
	시련::AddNewAdversity(tokens.Number(1), false);
	return true;
}

// --- take and use

static bool Handle_Remove(const Tokens &tokens)
{
	const auto id = tokens.As<ArtifactID>(2);
	if(!tokens.IsOneOf(1, {"ARTIFACT", "A"}))
		throw TarselException("제거할 수 없는 오브젝트 타입 : " + tokens.Word(1));
	유물::Remove유물(id);
	return true;
}

// The item is made on the spot and not taken from the run, so "/USE C 4" works without owning one.
// It still has to be usable at the moment.
static bool Handle_Consume(const Tokens &tokens)
{
	const auto id = tokens.As<ConsumableID>(2);
	if(!tokens.IsOneOf(1, {"CONSUMABLE", "C"}))
		throw TarselException("사용할 수 없는 오브젝트 타입 : " + tokens.Word(1));
	const Ref<Consumable> item = Consumable::Create(id);
	// An empty refusal means that it can be used. Otherwise the player's message gives the reason,
	// and the exception makes the console show a failure and keeps ForceUse from running.
	if(const std::string_view refusal = item->UseRefusal(); !refusal.empty()) {
		UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(refusal));
		throw TarselException("현재 상황에서는 사용할 수 없는 소모품 : " + EnumExtension::DataSheetName(id));
	}
	item->ForceUse();
	return true;
}

static bool Handle_Time(const Tokens &tokens)
{
	// Steps and not Number, for its lower limit: "/TIME 99999" passes, "/TIME 100000" fails the
	// line.
	환경::Debug_SetTime(tokens.Steps(1));
	return true;
}

static bool Handle_CloseEvent(const Tokens &)
{
	UI::Call_UIEvent(UIEventID::Share_CloseRandomEventUI);
	return true;
}

// --- look

static bool Handle_Check(const Tokens &tokens)
{
	// The answers go to the log; the panel only says that the command was understood.
	if(tokens.Word(1) == "CURRENTBOSS")
		engine::Log(NameOrNumber(월드::CurrentBossID()));
	else if(tokens.Word(1) == "GLOBALEFFECT")
		for(const Ref<Effect> &effect : 캐릭터::전역효과::ReadOnlyList())
			engine::Log(NameOrNumber(effect->id()) + " : " + std::to_string(effect->EffectAmount()));
	else if(tokens.Word(1) == "GIINFO")
		engine::Log(Global_GraphicInterpreter::Debug_GetCurrentRoutineInfo());
	return true;
}

static bool Handle_ModeEnable(const Tokens &tokens)
{
	// The |= can only switch the mode on. Any word but "RD" leaves it as it was.
	IsRandomEventDebugMode |= tokens.Word(1) == "RD";
	return true;
}

// --- the account and this device

static bool Handle_TestEvent(const Tokens &)
{
	const engine::Json event{{"EventName", "test_play_stream_event"}, {"Body", {{"Test", {"Test1", "Test2"}}}}};
	// The true below says only that the call was handed over. How it ended is known when the
	// callback runs, and goes to the log; a null error means success.
	BackendCall{"WritePlayerEvent", event, false, false}.Send([](const engine::Json *, const BackendError *error) {
		if(error)
			engine::LogError(std::to_string(error->code) + ' ' + error->message);
		else
			engine::Log("Success");
	});
	return true;
}

// Nothing asks back here: the typed line leads straight to the deletion, in any scene and without
// a run.
static bool Handle_DeleteAllData(const Tokens &)
{
	Global_LocalSaveLoadHelper::DANGER_DELETE_ALL_DATA();
	return true;
}

static bool Handle_Logout(const Tokens &)
{
	// Deleted before quitting, so that the next start finds no recent login.
	Global_LocalSaveLoadHelper::DeleteRecentLoginInfo();
	engine::Program::Quit();
	return true;
}

static bool Handle_UnlinkGuest(const Tokens &)
{
	Global_BackendHelper::UnlinkGuestAccount(nullptr);
	return true;
}

static bool Handle_UnlinkGameService(const Tokens &)
{
	Global_BackendHelper::UnlinkGameServiceAccount(nullptr);
	return true;
}

// Places for a call or a link to try; there is nothing behind them yet.
static bool Handle_CallNumber(const Tokens &tokens)
{
	// The value is dropped, but reading it still fails the line when the number is missing or
	// malformed.
	tokens.Number(1);
	return true;
}
static bool Handle_UnlinkNothing(const Tokens &) { return true; }

// What changes the run asks for Where::Run, so it is refused on the title screen before a run
// exists. Several words may share a handler, as "/SPAWN", "/GET" and "/GIVE" do.
static const CommandRow rows[] = {
    {"/SPAWN", Where::Run, Handle_Spawn},
    {"/GET", Where::Run, Handle_Spawn},
    {"/GIVE", Where::Run, Handle_Spawn},
    {"/GETALL", Where::Run, Handle_GetAll},
    {"/GOLD", Where::Run, Handle_Gold},
    {"/VP", Where::Run, Handle_VP},
    {"/TESTMODE", Where::Run, Handle_TestMode},
    {"/ALLYTESTMODE", Where::Run, Handle_AllyTestMode},
    {"/RESTORE", Where::Run, Handle_Restore},
    {"/ADV", Where::Run, Handle_Adversity},
    {"/ADVERSITY", Where::Run, Handle_Adversity},
    {"/REMOVE", Where::Run, Handle_Remove},
    {"/USE", Where::Run, Handle_Consume},
    {"/CONSUME", Where::Run, Handle_Consume},
    {"/TIME", Where::Run, Handle_Time},
    {"/RCLOSE", Where::Anywhere, Handle_CloseEvent},
    {"/CHECK", Where::Anywhere, Handle_Check},
    {"/MODE", Where::Anywhere, Handle_ModeEnable},
    {"/TESTEVENT", Where::Anywhere, Handle_TestEvent},
    {"/DELETEALLDATA", Where::Anywhere, Handle_DeleteAllData},
    {"/LOGOUT", Where::Anywhere, Handle_Logout},
    {"/UNLINKC", Where::Anywhere, Handle_UnlinkGuest},
    {"/UNLINKG", Where::Anywhere, Handle_UnlinkGameService},
    {"/UNLINKA", Where::Anywhere, Handle_UnlinkNothing},
    {"/PFCALL", Where::Anywhere, Handle_CallNumber},
};
// Puts the rows into the list that ParseText searches. The handlers are static and named nowhere
// else, so a command whose row is removed is unknown to the console.
static const Members<CommandRow> added(rows);
