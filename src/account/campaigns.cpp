/*
 * Keeps what an account has to do with runs: the run saved at the backend, the endings seen, the
 * unlocks, and the seals that ban artifacts. Each part is loaded from the backend into a static of
 * this file, except the saved run, which goes to the device's store. Account at the end hands
 * these parts to runs through the CampaignAccount interface and carries their saves, records and
 * results back to the backend.
 */
#include "account/campaigns.h"

#include "account/achievements.h"
#include "account/collection.h"
#include "account/inventory.h"
#include "account/messages.h"
#include "account/of_player.h"
#include "account/settings.h"
#include "account/user_data.h"
#include "campaign/account.h"
#include "core/constants.h"
#include "core/enum_names.h"
#include "core/ids/ending_type.h"
#include "core/ids/rarity.h"
#include "core/local_save.h"
#include "core/run_save.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "online/analytics.h"
#include "online/backend_helper.h"
#include "run/run_steps.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cstdint>
#include <map>

using namespace Global_UserData;
using engine::Json;
using Seals = 캠페인::유물관리;
using Wait = Ref<WaitForNetworkEvent>;

void 캠페인::OnLoadUserData(Wait networkEvent)
{
	// Each load answers on its own sub event and may finish in any order, so none should count on
	// another's result.
	for(const auto load : {해금::OnLoadUserData, 유물관리::OnLoadUserData, LoadCampaignData, LoadEndingStatistics})
		load(SubEventOf(networkEvent));
}

// The saves of this run that the device has had and the backend may know, each as a number. The program may have ended
// before the newest one arrived, and the backend then has one of the others.
static constexpr const char *knownSaves = "_knownsaves";

static std::string NumberOf(std::string_view run)
{
	// A 64-bit FNV-1a hash, where unsigned overflow simply wraps. The slashes keep a search for
	// /12/ from matching inside /112/. The numbers are stored on the device, so with another hash
	// the saves noted earlier would no longer be recognised.
	std::uint64_t sum = 14695981039346656037u;
	for(const unsigned char byte : run)
		sum = (sum ^ byte) * 1099511628211u;
	return '/' + std::to_string(sum) + '/';
}

static bool IsKnown(std::string_view run)
{
	return engine::Store().GetText(knownSaves).value_or("").find(NumberOf(run)) != std::string::npos;
}

void 캠페인::LoadCampaignData(Wait networkEvent)
{
	using Save = Global_CampaignSaveLoadHelper;
	const auto read = [](const std::optional<std::string> &run) {
		// With a run here, a backend run whose number is noted changes nothing, and one that is
		// not noted tries to replace it. With none here, the backend's is taken. No run at the
		// backend clears the one here.
		const bool isHere = Save::IsFlag(SaveFlagKey::is진행중캠페인존재);
		if(run && isHere && IsKnown(*run))
			return; // the device is ahead, or has the same
		// Two transactions, one inside the other: if the replacement fails it is not committed,
		// while the announced record saved before it still is.
		engine::KeyValueStore::Transaction change(engine::Store());
		if(!run && isHere) // it has ended, and so had the program before it heard of it
			Global_LocalSaveLoadHelper::Recorder::SaveAnnounced();
		// One that can't be read must not keep its player out, and the device's stays unless the other can go on.
		engine::Guarded([&run, isHere] {
			engine::KeyValueStore::Transaction replacement(engine::Store());
			Save::Deserialize(run.value_or(""));
			// The trial is needed only where a run would be lost; with none on the device there is
			// nothing to protect.
			if(isHere && Save::IsFlag(SaveFlagKey::is진행중캠페인존재))
				RunSteps::TryCampaign();
			// Starts the list anew with this one number, as the earlier ones belonged to the run
			// just replaced. It is in the same transaction, so run and list change together.
			engine::Store().SetText(knownSaves, NumberOf(run.value_or("")));
			replacement.Commit();
		});
		change.Commit();
	};
	Global_BackendHelper::LoadSingleUserData("C_CampaignData", read, std::move(networkEvent));
}

// --- endings

static std::map<EndingType, int> endings;
static const OfPlayer seenEndings(endings);

void 캠페인::LoadEndingStatistics(Wait networkEvent)
{
	// Emptied before the request, so until the answer comes, and if it fails, GetEndingStatistic
	// gives 0 and not an earlier count.
	endings.clear();
	const auto read = [](const std::optional<std::string> &value) {
		const Json counts = value && !value->empty() ? engine::ParseJson(*value) : Json::object();
		for(const EndingType type : MembersOf<EndingType>())
			endings[type] = JsonObjectExtension::GetInt(counts, NameOf(type));
	};
	Global_BackendHelper::LoadSingleUserData("S_Ending", read, std::move(networkEvent));
}

int 캠페인::GetEndingStatistic(EndingType type)
{
	const auto count = endings.find(type);
	return count == endings.end() ? 0 : count->second;
}

// --- unlocks

static 캠페인::해금::Data_Unlock unlocks;
static const OfPlayer unlocked(unlocks);

const 캠페인::해금::Data_Unlock &캠페인::해금::CurrentUnlockData() { return unlocks; }

void 캠페인::해금::OnLoadUserData(Wait networkEvent)
{
	const auto read = [](const Json &result) {
		// Filled apart and moved over at the end. A missing key throws in at, and unlocks then
		// stays as it was.
		Data_Unlock data;
		const Json &all = result.at("unlockableData"), &unlocked = result.at("unlockData");
		data.totalUnlockable_Artifacts = all.at("Artifact");
		data.totalUnlockable_Consumables = all.at("Consumable");
		data.totalUnlockable_Stats = all.at("Stat");
		data.unlocked_Artifacts = unlocked.at("Artifact");
		data.unlocked_Consumables = unlocked.at("Consumable");
		data.unlocked_Stats = unlocked.at("Stat");
		for(const std::string &bonus : data.unlocked_Stats) { // "HP_5"
			const std::vector<std::string_view> words = Split(bonus, '_');
			// "HP_5" splits into HP and 5 and adds 5 to hp; with "HP_10" as well, hp is 15. Other
			// names add nothing, but a known name without a number throws and ends the whole
			// reading.
			for(const auto &[name, sum] : {std::pair("HP", &data.hp), {"GOLD", &data.gold}, {"SP", &data.sp}})
				if(words[0] == name)
					*sum += ToInt(words.at(1));
		}
		unlocks = std::move(data);
		engine::Log("[Network] 해금 정보 로드 성공 (ErrorCode : 0)");
		// Sent after the move, so that listeners who ask CurrentUnlockData get the new state.
		Global_UIEventSystem::Call_UIEvent(UIEventID::Title_Refresh가챠UI);
	};
	Global_BackendHelper::GetUnlockData(read, std::move(networkEvent));
}

// Keeps the order of all and leaves out what is unlocked. Unlocked ones are recognised by key,
// repeats by id: from A, B, A with B unlocked comes A, once.
template <class ID>
static std::vector<ID> Locked(const std::vector<std::string> &all, const std::vector<std::string> &unlocked)
{
	std::vector<ID> locked;
	for(const std::string &key : all)
		if(const ID id = Key::GetID<ID>(key);
		   std::ranges::find(unlocked, key) == unlocked.end() && std::ranges::find(locked, id) == locked.end())
			locked.push_back(id);
	return locked;
}

std::vector<ArtifactID> 캠페인::해금::Data_Unlock::lockedArtifacts() const
{
	return Locked<ArtifactID>(totalUnlockable_Artifacts, unlocked_Artifacts);
}
std::vector<ConsumableID> 캠페인::해금::Data_Unlock::lockedConsumables() const
{
	return Locked<ConsumableID>(totalUnlockable_Consumables, unlocked_Consumables);
}

// --- seals

static const std::string sealsKey = "C_ArtifactBan";
// Filed under the rarity that GetRarity gives for the artifact; adding, removing and asking all go
// by it.
static std::map<Rarity, std::vector<ArtifactID>> seals;
static const OfPlayer ownSeals(seals);
static std::vector<ArtifactID> globalSeals;

static std::vector<ArtifactID> ReadArtifacts(const Json &keys)
{
	std::vector<ArtifactID> artifacts;
	for(const Json &key : keys)
		artifacts.push_back(Key::GetID<ArtifactID>(key.get<std::string>()));
	return artifacts;
}

void Seals::OnLoadUserData(Wait networkEvent)
{
	// No record, an outdated one or one that can't be read leaves the player without seals.
	seals.clear();
	const auto read = [](const std::optional<std::string> &value) {
		if(!value || value->empty())
			return;
		const Json lists = engine::ParseJson(*value);
		// Seals from an older version are deleted at the backend too, not converted.
		if(JsonObjectExtension::GetInt(lists, "Version") < CONST::CURRENT_ARTIFACTLOCK_VERSION)
			return Global_BackendHelper::DeleteUserData(sealsKey, {}, nullptr, true);
		std::map<Rarity, std::vector<ArtifactID>> loaded;
		// "Version" sits among the lists but is a number, so it is skipped.
		for(const auto &[rarity, keys] : lists.items())
			if(rarity != "Version")
				for(const ArtifactID id : ReadArtifacts(keys))
					loaded[ParseEnum<Rarity>(rarity).value_or(Rarity::Common)].push_back(id);
		seals = std::move(loaded);
	};
	Global_BackendHelper::LoadSingleUserData(sealsKey, read, std::move(networkEvent));
}

void Seals::OnLoad게임고정데이터(const std::string &text)
{
	globalSeals.clear();
	const Json bans = engine::ParseJson(text);
	// The first entry whose version equals the game's exactly decides, and later ones are not
	// looked at. Without a match no artifact is banned for everybody.
	for(const Json &ban : bans.at("Ban"))
		if(JsonObjectExtension::GetString(ban, "Version") == CONST::VERSION) {
			globalSeals = ReadArtifacts(ban.at("List"));
			return;
		}
}

void Seals::UploadUserData(Wait networkEvent)
{
	Json lists;
	// Each rarity gets a list, even an empty one, beside the version that OnLoadUserData checks.
	for(const Rarity rarity : MembersOf<Rarity>()) {
		Json &keys = lists[std::string(NameOf(rarity))] = Json::array();
		for(const ArtifactID id : seals[rarity])
			keys.push_back(Key::GetKey(id));
	}
	lists["Version"] = CONST::CURRENT_ARTIFACTLOCK_VERSION;
	Global_BackendHelper::UpdateUserData(sealsKey, engine::JsonText(lists), nullptr, std::move(networkEvent), true);
}

bool Seals::IsBanned(ArtifactID id)
{
	const std::vector<ArtifactID> &list = seals[EnumExtension::GetRarity(id)];
	return std::ranges::find(list, id) != list.end();
}
// Checks nothing and sends nothing: ask CanBan first, or an artifact could be listed twice, and
// call UploadUserData to keep the change.
void Seals::AddBan(ArtifactID id) { seals[EnumExtension::GetRarity(id)].push_back(id); }
void Seals::RemoveBan(ArtifactID id)
{
	std::vector<ArtifactID> &list = seals[EnumExtension::GetRarity(id)];
	if(const auto found = std::ranges::find(list, id); found != list.end())
		list.erase(found);
}

std::vector<ArtifactID> Seals::banList()
{
	std::vector<ArtifactID> all;
	for(const auto &[rarity, list] : seals)
		all.insert(all.end(), list.begin(), list.end());
	return all;
}

const std::vector<ArtifactID> &Seals::globalBanList() { return globalSeals; }
bool Seals::IsGlobalBanned(ArtifactID id) { return std::ranges::find(globalSeals, id) != globalSeals.end(); }

int Seals::banCardCount() { return 인벤토리::GetItemCount("SYSTEM_BANCARD"); }
int Seals::availableBanCardCount()
{
	// Seals on beta artifacts use no card: with 5 cards and 3 seals, one of them beta, 3 cards are
	// left.
	return banCardCount() - static_cast<int>(std::ranges::count_if(
	                            banList(), [](ArtifactID id) { return !EnumExtension::IsBetaArtifact(id); }));
}

int Seals::CurrentBanCount(Rarity rarity)
{
	const bool beta = rarity == Rarity::Beta;
	// Beta is counted by the artifact's flag over all lists, the other rarities in their own list
	// without the beta ones. Two seals under Common, one of them beta, would count 1 for Common
	// and 1 for Beta.
	return static_cast<int>(std::ranges::count_if(
	    beta ? banList() : seals[rarity], [beta](ArtifactID id) { return EnumExtension::IsBetaArtifact(id) == beta; }));
}

int Seals::BanMaxCount(Rarity rarity)
{
	switch(rarity) {
	case Rarity::Common:
		return CONST::BANCARD_MAX_COMMON;
	case Rarity::Uncommon:
		return CONST::BANCARD_MAX_UNCOMMON;
	case Rarity::Rare:
		return CONST::BANCARD_MAX_RARE;
	case Rarity::Unique:
		return CONST::BANCARD_MAX_UNIQUE;
	case Rarity::Beta:
		// Stands for no limit and must not be compared with a count; CanBan lets beta artifacts
		// through before it gets that far.
		return -1;
	// A limit of 0 means that no artifact of another rarity can be sealed.
	default:
		return 0;
	}
}

bool Seals::CanBan(ArtifactID id)
{
	if(IsBanned(id))
		return false;
	// Comes before the cards are looked at, so a beta artifact can be sealed with none left.
	if(EnumExtension::IsBetaArtifact(id))
		return true;
	const Rarity rarity = EnumExtension::GetRarity(id);
	return availableBanCardCount() > 0 && CurrentBanCount(rarity) < BanMaxCount(rarity);
}

// --- what runs are told of all this

namespace {

// Reads the statics above at the moment of each call, so a run gets what was loaded last.
struct Account final : CampaignAccount {
	Data_Unlock CurrentUnlockData() const override
	{
		// Filled by position, so the order has to follow the fields of the interface's
		// Data_Unlock. That is another type than the one in 해금: it takes the locked ids, worked
		// out here, not the keys.
		return {unlocks.hp,
		        unlocks.gold,
		        unlocks.sp,
		        unlocks.lockedArtifacts(),
		        unlocks.lockedConsumables(),
		        unlocks.unlockedArtifactCount()};
	}
	std::vector<ArtifactID> BannedArtifacts() const override
	{
		// An artifact sealed by the player and banned for everybody is in the result twice.
		std::vector<ArtifactID> all = Seals::banList();
		all.insert(all.end(), globalSeals.begin(), globalSeals.end());
		return all;
	}
	bool BetaArtifacts() const override { return 설정::betaAll && 설정::betaArtifact; }
	bool BetaConsumables() const override { return 설정::betaAll && 설정::betaConsumable; }
	int GetEndingStatistic(EndingType type) const override { return 캠페인::GetEndingStatistic(type); }

	void OnCreateNewCampaign() override
	{
		// The noted numbers are those of one run's saves, so a new run begins without any.
		engine::Store().Delete(knownSaves);
		업적::OnCreateNewCampaign();
	}
	std::string SaveAchievements() override { return 업적::SaveCurrentState(); }
	void LoadAchievements(std::string_view saved) override { 업적::LoadLastCampaign(saved); }
	void OnResetCampaignData() override { 업적::OnResetCampaignData(); }
	void LineUp() override
	{
		for(const Ref<Achievement> &each : 업적::achievementList())
			each->LineUp();
	}

	// The number is noted before the upload starts, so that LoadCampaignData can recognise the run
	// when the backend gives it back. A save already noted is not added again.
	void KeepCampaignData(const std::string &run) override
	{
		// On the disk with the next save; until then the device has this one itself.
		if(!IsKnown(run))
			engine::Store().SetText(knownSaves, engine::Store().GetText(knownSaves).value_or("") + NumberOf(run));
		Global_BackendHelper::UpdateUserData("C_CampaignData", run, nullptr, nullptr, false);
	}
	void UploadCampaignRecord(const Json &record, const std::function<void(bool)> &onEnd) override
	{
		Global_AnalyzeHelper::Upload_CampaignRecord(record, onEnd);
	}

	void OnNextFloor(int finishedFloor, const std::function<void(bool, int)> &onEnd) override
	{
		Global_NetworkHelper::OnNextFloor(finishedFloor, onEnd);
	}
	void OnCampaignEnd(const Json &record, const OnRecordKept &onEnd) override
	{
		engine::Routines::Start(ReportEnd(record, onEnd));
	}
	void UpdateCollection() override { 도감::UpdateOnCampaignEnd(); }
	void ReloadProfile(const std::function<void(bool, int)> &onEnd) override { engine::Routines::Start(Reload(onEnd)); }

private:
	// Takes its arguments by value, since the routine goes on after the caller has returned and
	// references could be dangling by then.
	static engine::Routine ReportEnd(Json record, OnRecordKept onEnd)
	{
		// Announced before the request. If the program ends before the answer, LoadCampaignData
		// finds the run gone at the backend and saves the announced record.
		Global_LocalSaveLoadHelper::Recorder::Announce(engine::JsonText(record));
		const Wait answer = new WaitForNetworkEvent;
		// Shared by the callback and the routine. Without a record from the backend it is still a
		// null JSON value when onEnd gets it.
		const auto kept = std::make_shared<Json>();
		Global_BackendHelper::OnCampaignEnd(
		    record, [kept](const Json &result) { *kept = result.at("record"); }, answer->CreateSubEvent());
		co_await answer;
		onEnd(answer->isSuccess(), answer->errorCode(), *kept);
	}
	static engine::Routine Reload(std::function<void(bool, int)> onEnd)
	{
		// Called before the achievements are loaded anew and their list is replaced.
		Global_AnalyzeHelper::Upload_AchievementLog();
		// The loads run side by side, each with a sub event, and onEnd is called once after all of
		// them.
		const Wait loaded = new WaitForNetworkEvent;
		인벤토리::LoadInventory(loaded->CreateSubEvent(), true);
		LoadHighDifficulty(loaded->CreateSubEvent());
		업적::OnLoadUserData(loaded->CreateSubEvent());
		캠페인::LoadEndingStatistics(loaded->CreateSubEvent());
		우편::OnLoadUserData(loaded->CreateSubEvent()); // an ending or a level may have brought a letter
		co_await loaded;
		onEnd(loaded->isSuccess(), loaded->errorCode());
	}
} profile;

}

// Points to the one static object, which the caller must not delete.
CampaignAccount *캠페인::ForRuns() { return &profile; }
