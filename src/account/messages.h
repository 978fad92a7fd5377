// What the player gets to read: notices for everybody, and letters, which may hold something.
#pragma once

#include "account/user_data.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

struct Data_Notice {
	int id = 0;
	std::string summary, title, content, url;
	bool force = false; // opens by itself while it is unread
};

struct Data_Mail {
	std::string summary, title, content;
	std::optional<std::vector<std::string>> rewards; // keys of items, or amounts such as "CR_50"
};

namespace Global_UserData {

struct 공지 {
	static void OnLoad게임고정데이터(const std::string &text);
	static void OnReadNotice(); // the player has them before their eyes
	static const std::vector<Data_Notice> &notices();
	static inline bool hasUnreadNotice = false, needToForceNotice = false;
};

struct 우편 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static const std::vector<Data_Mail> &mails();
	static bool hasUnreadMail() { return !mails().empty(); }

	// A letter is named by its place in the list. Afterwards the list has been loaded again.
	static void GetMailRewards(int index, std::function<void(const std::vector<std::string> &rewards)> onComplete,
	                           Ref<WaitForNetworkEvent> networkEvent);
	static void RemoveMail(int index, Ref<WaitForNetworkEvent> networkEvent);
	static void SendMail(const Data_Mail &mail, Ref<WaitForNetworkEvent> networkEvent); // to oneself
};

}
