/*
 * Keeps the notices for everybody and the player's own letters. Notices come with the game's fixed
 * data and are compared with the IDs that this device has stored as read, which sets the two flags
 * for the screens. Letters are loaded for each player. Taking a reward, removing and sending go to
 * the backend first and then load the list again instead of changing it here.
 */
#include "account/messages.h"

#include "account/inventory.h"
#include "account/of_player.h"
#include "campaign/saved_text.h"
#include "core/local_save.h"
#include "core/waiting.h"
#include "online/backend_helper.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using namespace Global_UserData;
using engine::Json;
using Wait = Ref<WaitForNetworkEvent>;

static std::string TextOf(const Json &object, const char *key)
{
	return JsonObjectExtension::GetString(object, key).value_or("");
}

// --- notices

static std::vector<Data_Notice> allNotices;

static void CheckUnreadNotice()
{
	const std::optional<std::string> read = Global_LocalSaveLoadHelper::LoadReadNotice();
	// The IDs below are views into this text, so it needs a name and has to live as long as they
	// do.
	const std::string numbers = read.value_or("");
	const std::vector<std::string_view> ids = SplitList(numbers, ',');
	const auto unread = std::ranges::find_if(allNotices, [&ids](const Data_Notice &notice) {
		return std::ranges::find(ids, std::to_string(notice.id)) == ids.end();
	});
	// Who never read any is shown them once.
	공지::hasUnreadNotice = !read || unread != allNotices.end();
	// The order of the conditions matters: unread is followed only when it isn't the end of the
	// list. With "3,5" stored and the notices 5 and 7, it points to 7, whose force decides.
	공지::needToForceNotice = !read || (공지::hasUnreadNotice && unread->force);
}

void 공지::OnLoad게임고정데이터(const std::string &text)
{
	std::vector<Data_Notice> loaded;
	const Json told = engine::ParseJson(text);
	for(const Json &notice : told.at("Notices"))
		loaded.push_back({JsonObjectExtension::GetInt(notice, "ID"), TextOf(notice, "Summary"), TextOf(notice, "Title"),
		                  TextOf(notice, "Content"), TextOf(notice, "URL"),
		                  JsonObjectExtension::GetBool(notice, "Force")});
	// Replaced only once the whole text has been read, and before the check, which goes through
	// the new list.
	allNotices = std::move(loaded);
	CheckUnreadNotice();
}

void 공지::OnReadNotice()
{
	hasUnreadNotice = needToForceNotice = false;
	// The stored list is written anew from the present notices, so IDs of those that are gone drop
	// out of it.
	Global_LocalSaveLoadHelper::SaveReadNotice(
	    Join(allNotices, ',', [](const Data_Notice &notice) { return std::to_string(notice.id); }));
}

const std::vector<Data_Notice> &공지::notices() { return allNotices; }

// --- letters

static std::vector<Data_Mail> letters;
static const OfPlayer profile(letters);

void 우편::OnLoadUserData(Wait networkEvent)
{
	// Emptied before the request, so that no letter can be picked by a place in an outdated list.
	// If the load fails, the list stays empty.
	letters.clear();
	const auto read = [](const Json &result) {
		std::vector<Data_Mail> loaded;
		for(const Json &mail : result.at("mailData").at("Mails")) {
			loaded.push_back({TextOf(mail, "Summary"), TextOf(mail, "Title"), TextOf(mail, "Content"), {}});
			// A letter without rewards keeps an unset value, which is not the same as an empty
			// list.
			if(const auto rewards = mail.find("Rewards"); rewards != mail.end())
				loaded.back().rewards = rewards->get<std::vector<std::string>>();
		}
		letters = std::move(loaded);
	};
	Global_BackendHelper::GetUserMailData(read, std::move(networkEvent));
}

const std::vector<Data_Mail> &우편::mails() { return letters; }

using OnRewards = std::function<void(const std::vector<std::string> &rewards)>;

// The parameters are taken by value because the routine goes on after its caller has returned;
// references could dangle after the wait.
static engine::Routine ReloadAndTell(std::vector<std::string> rewards, OnRewards onComplete)
{
	const Wait loaded = new WaitForNetworkEvent;
	우편::OnLoadUserData(loaded->CreateSubEvent());
	인벤토리::LoadInventory(loaded->CreateSubEvent());
	// Both loads come before onComplete, so that it finds the letters and the inventory as they
	// are after the reward was taken.
	co_await loaded;
	if(onComplete)
		onComplete(rewards);
}

void 우편::GetMailRewards(int index, OnRewards onComplete, Wait networkEvent)
{
	const auto onResult = [onComplete = std::move(onComplete)](const Json &result) {
		// This reload has an event of its own. Whoever needs the new list should wait for
		// onComplete and not for networkEvent.
		Global_AsyncDelegate::StartRoutineDelegate(ReloadAndTell(result.at("results"), onComplete));
	};
	Global_BackendHelper::GetMailRewards(index, onResult, std::move(networkEvent));
}

// The event gets its new part before the answer ends it, and so goes on until the list is there.
static BackendResultCallback Reload(const Wait &networkEvent)
{
	return [networkEvent](const Json &) { 우편::OnLoadUserData(SubEventOf(networkEvent)); };
}

void 우편::RemoveMail(int index, Wait networkEvent)
{
	Global_BackendHelper::RemoveMail(index, Reload(networkEvent), networkEvent);
}

void 우편::SendMail(const Data_Mail &mail, Wait networkEvent)
{
	Global_BackendHelper::SendMail(mail.title, mail.content, mail.rewards.value_or(std::vector<std::string>()),
	                               Reload(networkEvent), networkEvent);
}
