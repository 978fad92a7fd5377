// The signed-in account as the backend last told it. Nothing here decides: screens read it, ask the backend
// (online/backend_helper.h) for a change, and load the part again that has changed.
//
// Every part is a module of its own in a header of this folder. Each has an OnLoadUserData, which can be called alone
// and tells the given event when its part has arrived.
#pragma once

#include "engine/json.h"
#include "online/network_event.h"

#include <cstdint>
#include <string>

struct Data_AccountInfo {
	Data_AccountInfo() = default;
	explicit Data_AccountInfo(const engine::Json &info);

	std::string id, titleId, displayName, userName;
	std::int64_t created = 0; // UTC, in seconds
	bool hasDevice = false, hasGameService = false;
};

namespace Global_UserData {

inline bool 튜토리얼클리어 = false;
inline int 최고난이도 = 0;  // -1 before the first clear
inline int userDate = 0;    // days on which a profile was loaded on this device
inline int accountDate = 0; // days since the account was made; the first is 1
inline bool 크레딧수집필요 = false;
inline std::string 서버상태 = "Blocked", 서버버전 = "0.0.0";

bool 로그인됨();

// All that follows asks for a signed-in account.
const std::string &닉네임();
bool 닉네임설정됨();
const std::string &계정ID();
const std::string &타이틀ID();
bool 게스트로그인정보있음();
bool 게임서비스연동됨();
bool 계정생성됨(); // it can be reached with an id and a password

// --- after the login: what is the same for everybody, then what belongs to the player
void Async_Load게임고정데이터(Ref<WaitForNetworkEvent> networkEvent);
void LoadUserData(Ref<WaitForNetworkEvent> networkEvent);
void OnLoadUserDataComplete();

void LoadHighDifficulty(Ref<WaitForNetworkEvent> networkEvent);
void CheckCreditRequestNeeded(Ref<WaitForNetworkEvent> networkEvent);
void UpdateDate();
engine::Json GetUserRecord(); // who somebody is, in whatever is sent to the backend

void OnRefreshAccountInfo(Data_AccountInfo info);
void OnRefreshNickName(const std::string &nickName);
void ResetAccountInfo();
void ForgetLogin(); // the next start asks who comes in
void LogOut(); // back to the title

}
