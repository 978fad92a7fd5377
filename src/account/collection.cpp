/*
 * Remembers for each artifact and consumable whether the player has ever found it. Loading marks
 * every ID of the data sheets as not found and then reads two JSON records over that. The end of a
 * run sets further flags, and both the queries and the records for the backend are answered from
 * the same two maps. Signing out empties them.
 */
#include "account/collection.h"

#include "account/of_player.h"
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/statistics.h"
#include "core/tables/data_sheet_loader.h"
#include "online/backend_helper.h"

#include <nlohmann/json.hpp>

#include <map>

using namespace Global_UserData;
using engine::Json;

static std::map<ArtifactID, bool> artifacts;
static std::map<ConsumableID, bool> consumables;
static const OfPlayer profile(artifacts, consumables);

template <class ID> static void Begin(std::map<ID, bool> &flags, const std::vector<ID> &all)
{
	flags.clear();
	for(const ID id : all)
		flags[id] = false;
}

template <class ID> static void Read(std::map<ID, bool> &flags, const Json &texts, const char *key)
{
	// The loop goes over the flags, not over the record, so Begin has to come first, and a key
	// that the data sheets don't have is dropped. A missing or empty text counts as an empty
	// record.
	const std::string text = JsonObjectExtension::GetString(texts, key).value_or("");
	const Json record = text.empty() ? Json::object() : engine::ParseJson(text);
	for(auto &[id, collected] : flags)
		collected = JsonObjectExtension::GetBool(record, Key::GetKey(id));
}

void 도감::OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent)
{
	// The flags are laid out before the request, so until the answer comes nothing counts as
	// found.
	Begin(artifacts, Global_DataSheetLoader::Instance().GetAllArtifactIDs());
	Begin(consumables, Global_DataSheetLoader::Instance().GetAllConsumableIDs());
	Global_NetworkHelper::LoadMultipleUserData("", {"Collection_Artifact", "Collection_Consumable"},
	                                           [networkEvent](bool isSuccess, const Json &texts) {
		                                           TellWhen(networkEvent, isSuccess, [&texts] {
			                                           Read(artifacts, texts, "Collection_Artifact");
			                                           Read(consumables, texts, "Collection_Consumable");
		                                           });
	                                           });
}

void 도감::UpdateOnCampaignEnd()
{
	for(const Ref<Artifact> &artifact : Global_CampaignData::유물::artifactList())
		if(!artifact->IsDisposed()) // what was lost on the way isn't brought home
			artifacts[artifact->artifactID()] = true;
	for(const auto &gained : Global_CampaignData::누적기록::GetGainedConsumable_ForCollection())
		engine::Guarded([&gained] { consumables[Key::GetID<ConsumableID>(gained.first)] = true; });
}

template <class ID> static bool Has(const std::map<ID, bool> &flags, ID id)
{
	// Looking up with find adds nothing; with [] a mere question would put a new ID into the
	// record.
	const auto found = flags.find(id);
	return found != flags.end() && found->second;
}
bool 도감::IsCollected(ArtifactID id) { return Has(artifacts, id); }
bool 도감::IsCollected(ConsumableID id) { return Has(consumables, id); }

template <class ID> static Json RecordOf(const std::map<ID, bool> &flags)
{
	// A pair given to push_back becomes a member only if the value is already an object; a null
	// would turn into an array.
	Json record = Json::object();
	for(const auto &[id, collected] : flags)
		record.push_back({Key::GetKey(id), collected}); // no key comes twice
	return record;
}
Json 도감::GetUserRecord_Artifact() { return RecordOf(artifacts); }
Json 도감::GetUserRecord_Consumable() { return RecordOf(consumables); }
