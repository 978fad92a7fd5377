/*
 * Carries a run from beginning to end: Create builds it, LoadModules brings it back, SaveRun
 * writes it, and GetCampaignRecord sums it up. Creating and loading both go through Whole, so a
 * failure halfway leaves no run in memory. A save opens a store transaction first and commits once
 * all its slots are written. SaveAll then calls LineUp, which puts the living run into the state
 * that a load would give it. The record reads the modules as they stand, so it has to be made
 * before the run is reset.
 */
#include "campaign/campaign.h"

#include "artifacts/artifact.h"
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/scores.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/failures.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/seed_type.h"
#include "core/local_save.h"
#include "core/random.h"
#include "core/run_save.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "events/in_world_events.h"
#include "items/run_modifiers.h"
#include "items/score.h"
#include "run/combat_set.h"
#include "run/dice.h"
#include "skills/skill_set.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <ctime>

using namespace Global_CampaignData;
using Save = Global_CampaignSaveLoadHelper;

// --- the modules in the orders in which they are walked

static void SaveAchievements() { Save::Save(SaveDataKey::업적, CampaignAccount::Instance->SaveAchievements()); }
// Achievements live in the account object, while the walks below take plain functions without
// arguments, so these three stand in between.
static void LoadAchievements() { CampaignAccount::Instance->LoadAchievements(LoadSlot(SaveDataKey::업적)); }
static void ResetAchievements() { CampaignAccount::Instance->OnResetCampaignData(); }

// The mode, the play state and the random streams aren't among these: SaveAll and SaveRun write
// them around this call. IsSaved uses this walk without SaveRun, and so compares no draws.
void Global_CampaignData::SaveModules()
{
	for(const auto save :
	    {캐릭터::SaveCurrentState, 스킬트리::SaveCurrentState, 유물::SaveCurrentState, 소모품::SaveCurrentState,
	     월드::SaveCurrentState, 환경::SaveCurrentState, 점수::SaveCurrentState, 시련::SaveCurrentState,
	     대헌장::SaveCurrentState, SaveAchievements, 추가컨텐츠::SaveCurrentState, 누적기록::SaveCurrentState})
		save();
}

static void LoadMode()
{
	// SaveAll writes this slot, not SaveModules, though it is read back here as the first of the
	// modules.
	const std::string mode = LoadSlot(SaveDataKey::캠페인모드);
	캠페인모드 = SavedFields(mode, ',', 1).Member<CampaignMode>(0);
}

// What a member still has from its last fight goes, and its maximum is what the party makes of it now.
static void LayDown(Data_Character &member)
{
	member.effectList.Clear(true);
	member.현재방어도 = 0;
	member.랜덤_데들리 = nullptr;
	if(member.전투스킬셋)
		for(const Ref<Data_Skill> &skill : member.전투스킬셋->GetAllSkills())
			skill->InitRandomSeed(nullptr);
	// The maximum that is returned isn't used. It is asked for right after the event, so that a
	// load and a LineUp both have it worked out at this point.
	Bus::CallOn최대생명력변동(&member);
	member.최대생명력();
}

// Until everything is back that gives the party more life, it would seem to have too much, and lose it.
static std::array<int, 3> savedLife;
static void LoadParty()
{
	캐릭터::LoadLastCampaign();
	// An empty place is kept as 0, and RestoreLife skips it. The transform has no bound of its
	// own, so the party may not have more places than savedLife.
	std::ranges::transform(캐릭터::allies(), savedLife.begin(),
	                       [](const Ref<Data_Character> &member) { return member ? member->현재생명력 : 0; });
}
// Say a member was saved with 90 life, and its maximum is 70 until an artifact adds 30. Cut to 70
// while the modules load, it gets its 90 back here, when the maximum is 100 again.
static void RestoreLife()
{
	for(std::size_t place = 0; place < savedLife.size(); ++place)
		if(const Ref<Data_Character> &member = 캐릭터::allies()[place]) {
			member->현재생명력 = savedLife[place];
			LayDown(*member);
		}
}

static void LoadModules()
{
	// The order is a rule: the party stands before the character pools, as in Create, and life
	// comes last, when skills, artifacts and oaths are back. The artifact pools are read from the
	// save because they are fixed when a run begins, while the item pools are constructed again.
	// The names serve only the message of a failure.
	static constexpr struct {
		const char *name;
		void (*load)();
	} modules[] = {{"mode", LoadMode},
	               {"artifact pools", 유물::LoadArtifactPool},
	               {"item pools", 소모품::ConstructCounsumable},
	               {"party", LoadParty},
	               {"pools", 소모품::UpdateCharacterPool},
	               {"skill tree", 스킬트리::LoadLastCampaign},
	               {"artifacts", 유물::LoadLastCampaign},
	               {"items", 소모품::LoadLastCampaign},
	               {"world", 월드::LoadLastCampaign},
	               {"environment", 환경::LoadLastCampaign},
	               {"scores", 점수::LoadLastCampaign},
	               {"adversity", 시련::LoadLastCampaign},
	               {"oaths", 대헌장::LoadLastCampaign},
	               {"achievements", LoadAchievements},
	               {"expansions", 추가컨텐츠::LoadLastCampaign},
	               {"statistics", 누적기록::LoadLastCampaign},
	               {"life", RestoreLife}};
	for(const auto &[name, load] : modules)
		try {
			load();
		} catch(const std::exception &failure) {
			// Whatever standard exception a module throws becomes this one type, with the name of
			// the module in front of the reason, so a caller of the load has one failure to
			// expect.
			throw TarselStringParseException("the saved run can't be used, " + std::string(name) + ": " +
			                                 failure.what());
		}
}

void Global_CampaignData::ResetCampaignData()
{
	// Whole calls this before a run begins and again after a step broke off, so each reset has to
	// cope with a module that is empty or only half filled. The dispose event follows when all of
	// them are through.
	for(const auto reset : {스킬트리::OnResetCampaignData, 캐릭터::OnResetCampaignData, 유물::OnResetCampaignData,
	                        소모품::OnResetCampaignData, 월드::OnResetCampaignData, 환경::OnResetCampaignData,
	                        점수::OnResetCampaignData, 시련::OnResetCampaignData, 대헌장::OnResetCampaignData,
	                        ResetAchievements, 추가컨텐츠::OnResetCampaignData, 누적기록::OnResetCampaignData})
		reset();
	Bus::CallOn전부Dispose필요();
}

// A run comes into being whole, in place of whatever was there, or there is none.
template <class Step> static void Whole(Step step)
{
	// This clears what an earlier run left; the reset in the catch clears what the step had built
	// before it failed. The failure itself goes on to the caller.
	ResetCampaignData();
	try {
		step();
	} catch(...) {
		ResetCampaignData();
		throw;
	}
}

// --- beginning

static void Create(const Data_CampaignOption &option, const Data_StartQuestionOption &answers, int dodgeCount)
{
	engine::Log("새 캠페인 시작");
	engine::Log("기록 누적 시작");
	캠페인모드 = option.campaignMode;
	누적기록::OnCreateNewCampaign(option.advDifficulty, answers.시작유물ID, answers.시작소모품ID,
	                              option.masterKeyUsed());
	engine::Log("컨텐츠 해금 정보 로드");
	유물::ConstructArtifactPool();
	소모품::ConstructCounsumable();
	engine::Log("캐릭터 생성 : " + NameOrNumber(option.character));
	캐릭터::CreateNewPlayer(option.character);
	// The character pool is updated only once the player character exists, the same order as on a
	// load.
	소모품::UpdateCharacterPool();
	engine::Log("기본 스킬 리스트 로드");
	스킬트리::OnCreateNewCampaign(캐릭터::PlayerCharacter());
	engine::Log("기본 유물 로드");
	유물::OnCreateNewCampaign(option.character);
	if(option.campaignMode == CampaignMode::랭크게임)
		유물::Add랭크게임유물(option.rankLevel);
	// AddNew유물 fails for an artifact that was gained before, so a repeated one is logged and
	// skipped, and the run still begins. If the first and the last answer name the same id, the
	// first adds it and the last only leaves a log line.
	for(const auto &id : {answers.출신유물ID, answers.신분유물ID, answers.목적유물ID, answers.시작유물ID}) {
		if(id && 유물::Has유물(*id))
			engine::LogError("two answers bring the same artifact: " + NameOrNumber(*id));
		else if(id)
			유물::AddNew유물(*id);
	}
	engine::Log("기본 소모품 로드");
	소모품::OnCreateNewCampaign();
	if(answers.시작소모품ID)
		소모품::TryAdd소모품(*answers.시작소모품ID);
	engine::Log("월드 정보 초기화");
	환경::OnCreateNewCampaign();
	월드::OnCreateNewCampaign();
	engine::Log("점수 로드");
	점수::OnCreateNewCampaign(dodgeCount);
	engine::Log("시련 로드");
	시련::OnCreateNewCampaign(option.advDifficulty);
	engine::Log("서약 로드");
	대헌장::OnCreateNewCampaign(option.cartas);
	// Taken once the artifacts of the class and of the answers are in. The subtraction doesn't
	// stop at 0: with 50 gold and a loss of 80, the run begins at -30.
	유물::금화::ForceSubtract(GoldLostAtStart(option.advDifficulty, option.cartas), 유물::금화::Lost);
	engine::Log("업적 활성화");
	CampaignAccount::Instance->OnCreateNewCampaign();
	engine::Log("추가 컨텐츠 저장");
	추가컨텐츠::OnCreateNewCampaign(option.expansions);
	Save::InitCampaignData();
	// LoadModules reads these pools back instead of constructing them, so what this run may offer
	// has to be stored when it begins.
	유물::SaveArtifactPool();
	Bus::CallOn캠페인시작();
}

void Global_CampaignData::CreateNewCampaign(const Data_CampaignOption &campaignOption,
                                            const Data_StartQuestionOption &sqOption, int dodgeCount)
{
	Whole([&] { Create(campaignOption, sqOption, dodgeCount); });
}

// --- saving and loading

template <class Listeners> static void LineUp(const Listeners &listeners)
{
	// Places in the party may be empty. Whether a type has a note is decided at compile time, so
	// listeners without one need no such field.
	for(const auto &each : listeners)
		if(each) {
			each->LineUp();
			if constexpr(requires { each->note; })
				each->note = 0;
		}
}

// The groups follow the order in which LoadModules brings them back, from the party to the
// achievements. A new kind of listener needs its line at the matching place, or a run that was
// never loaded would act in another order than a loaded one.
void Global_CampaignData::LineUp()
{
	::LineUp(캐릭터::allies());
	::LineUp(캐릭터::전역효과::ReadOnlyList());
	for(const Ref<Data_Character> &member : 캐릭터::allies())
		if(const Data_SkillSet *learned = 캐릭터::동료스킬::GetAllySkillSet(member.get()))
			::LineUp(learned->GetAllSkills());
	::LineUp(스킬트리::PlayerSkillSet()->GetAllSkills());
	::LineUp(유물::artifactList());
	::LineUp(점수::scoreList());
	::LineUp(시련::advList());
	::LineUp(대헌장::cartaList());
	CampaignAccount::Instance->LineUp();
	// LayDown reaches only the skills in a member's 전투스킬셋, so those of the skill tree get the same
	// call here.
	for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
		skill->InitRandomSeed(nullptr);
	for(const Ref<Data_Character> &member : 캐릭터::allies())
		if(member)
			LayDown(*member);
}

// What couldn't be written waits for the next save, and is lost if the program ends before.
static void Write(engine::KeyValueStore::Transaction &save)
{
	if(!save.Commit())
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_ShowMsg_Error, std::string("UI_NOTICE_UNSAVED"));
}

static void Upload() { CampaignAccount::Instance->KeepCampaignData(Save::Serialize()); }

// With the play state, which was written before.
static void SaveRun(engine::KeyValueStore::Transaction &save)
{
	// Streams and modules have to be written before the commit, and the caller's play state before
	// this function. The account gets its copy even if the commit failed, since Write only reports
	// that.
	Global_Random::SaveCurrentState();
	Global_CampaignData::SaveModules();
	Write(save);
	Upload();
}

void Global_CampaignData::SaveAll_기본상태() { SaveAll(PlayStateType::대기_주사위굴리기전, SerializeWait()); }
void Global_CampaignData::SaveAll(PlayStateType where, const std::string &what)
{
	// Opened before the first slot is touched, so that flag, mode, play state and modules belong
	// to one step. LineUp waits until after the save, which therefore holds the run as it was
	// before the lining up.
	engine::KeyValueStore::Transaction save(engine::Store());
	Save::SetFlag(SaveFlagKey::is진행중캠페인존재, true, false);
	Save::Save(SaveDataKey::캠페인모드, Number(캠페인모드));
	Save::PlayState::WriteState(where, what);
	SaveRun(save);
	LineUp();
}

bool Global_CampaignData::IsSaved(PlayStateType where, const std::string &what)
{
	const std::string saved = Save::Serialize();
	// Without a Commit, the writes below are undone when this goes out of scope. They must still
	// be visible to Serialize until then, as the comparison rests on it.
	const engine::KeyValueStore::Transaction trial(engine::Store()); // takes all of it back
	SaveModules();
	// This slot changes with time alone, so its old text is put back before comparing. Two fields
	// precede the slots in the serialized text: a key with the number 5 is found at index 7.
	Save::Save(SaveDataKey::누적상태, Split(saved, '~')[2 + static_cast<int>(SaveDataKey::누적상태)]);
	Save::PlayState::WriteState(where, what);
	return Save::Serialize() == saved;
}

void Global_CampaignData::SaveInCombat(PlayStateType where, const std::string &what)
{
	engine::KeyValueStore::Transaction save(engine::Store());
	Save::PlayState::WriteState(where, what);
	SaveRun(save);
}

void Global_CampaignData::SaveOnEnterCombat()
{
	const Data_CombatSet *fight = 월드::currentCombatSet();
	// Checked before the transaction is opened, so a missing fight leaves the store untouched.
	if(!fight)
		throw InWorldException("no fight is prepared");
	engine::KeyValueStore::Transaction save(engine::Store());
	Save::PlayState::WriteState_전투진입(fight->Serialize());
	SaveRun(save);
}

std::string Global_CampaignData::LoadLastCampaign()
{
	Whole([] {
		// The version is checked inside Whole, so that an unusable save also ends with no run in
		// memory.
		if(!Save::CheckSaveVersion())
			throw TarselStringParseException("the saved run is of another version of the game");
		Global_Random::Init();
		// If a stream stood at 12 and loading draws 3 times from it, it is set from 15 back to 12,
		// and the next draw is the one the saved run would have made.
		std::vector<std::pair<SeedType, int>> draws;
		for(const SeedType type : MembersOf<SeedType>())
			draws.emplace_back(type, Global_Random::GetRandom(type)->Count());
		LoadModules();
		// Things may draw as they come back; the run draws on from where it was saved.
		for(const auto &[type, count] : draws)
			Global_Random::GetRandom(type)->SetCount(count);
	});
	Upload();
	return Save::PlayState::LoadState();
}

// Down to the disk at once: what has ended doesn't come back.
void Global_CampaignData::DeleteCampaign()
{
	// Opened before the deletion, so that whatever the calls below write or remove in the store
	// goes down with one commit.
	engine::KeyValueStore::Transaction deletion(engine::Store());
	Save::DeleteLastCampaignData();
	ResetCampaignData();
	Global_Random::ClearAll();
	deletion.Commit();
}

// --- the record

static std::string Now()
{
	// localtime gives a pointer to storage that later calls overwrite, so the fields are read at
	// once. It counts years from 1900 and months from 0: 100 and 0 become 2000 and 1.
	const std::time_t now = std::time(nullptr);
	const std::tm &date = *std::localtime(&now);
	return Join({date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, date.tm_hour, date.tm_min, date.tm_sec}, '/');
}

static std::string ModeName()
{
	// A mode without a case here throws, and no record can be made in it, so a new mode needs its
	// name added.
	switch(캠페인모드) {
	case CampaignMode::시련의탑:
		return "Adversity";
	case CampaignMode::라스트리대헌장:
		return "MagnaCarta";
	case CampaignMode::랭크게임:
		return "RankGame";
	case CampaignMode::튜토리얼:
		return "Tutorial";
	default:
		throw TarselException("대충 여기로 오면 안된단 말");
	}
}

engine::Json Global_CampaignData::GetCampaignRecord(RecordType recordType, EndingType endingType)
{
	const bool isClear = recordType == RecordType::Clear;
	// Both kinds of defeat are recorded as "Defeat", and only DefeatReason tells them apart. The
	// ending type goes into the record of a clear alone; for other records the argument is
	// ignored.
	const bool isDefeat = recordType == RecordType::CombatDefeat || recordType == RecordType::WorldDefeat;
	engine::Json info = {{"RecordedDate", Now()},
	                     {"CampaignMode", ModeName()},
	                     {"RecordType", isDefeat ? "Defeat" : std::string(NameOf(recordType))},
	                     {"AncientCoin", 점수::GetTotalReward(월드::CurrentFloor(), isClear)}};
	if(isClear)
		info["EndingType"] = NameOf(endingType);
	else if(recordType == RecordType::CombatDefeat)
		info["DefeatReason"] = 누적기록::GetDefeatRecord();
	else if(recordType == RecordType::WorldDefeat)
		info["DefeatReason"] = "Trap";
	return {{"Character", 캐릭터::GetCampaignRecord()},
	        {"Skill", 스킬트리::GetCampaignRecord()},
	        {"Artifact", 유물::GetCampaignRecord()},
	        {"World", 월드::GetCampaignRecord()},
	        {"Score", 점수::GetCampaignRecord(isClear)},
	        {"MagnaCarta", 대헌장::GetCampaignRecord()},
	        {"CampaignRecord", 누적기록::GetCampaignRecord()},
	        {"Expansion", 추가컨텐츠::GetCampaignRecord()},
	        {"RecordInfo", info}};
}

void Global_CampaignData::UploadCampaignRecord(const engine::Json &record, std::function<void(bool)> onEnd,
                                               bool localSave)
{
	// The copy on this device is made before sending, so it doesn't depend on the answer. The
	// record must then hold "CampaignData", which GetCampaignRecord doesn't add itself; without
	// it, at throws and nothing is sent.
	if(localSave)
		Global_LocalSaveLoadHelper::Recorder::Save(engine::JsonText(record.at("CampaignData")));
	// The callback is moved into the lambda because the answer may come after this function has
	// returned. Calling an empty std::function would throw, hence the check.
	CampaignAccount::Instance->UploadCampaignRecord(record, [onEnd = std::move(onEnd)](bool isSuccess) {
		if(onEnd)
			onEnd(isSuccess);
	});
}
