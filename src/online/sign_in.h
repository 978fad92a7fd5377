// Signing in, and giving an account further ways to be reached. All of it returns at once, keeps the player waiting
// meanwhile, and tries again what got no answer. Only one login runs at a time.
#pragma once

#include "core/login_info.h"

#include <functional>

// Proves who somebody is to a service of the device. There is none by default; then nobody is offered this way in.
struct GameService {
	using OnSignedIn = std::function<void(bool isSuccess, const std::string &authCode)>;
	static inline std::function<void(OnSignedIn)> signIn;
	static inline std::function<void()> signOut;
};

struct Global_SocialLoginHelper {
	// With the login to remember, or none when it was refused. A login that failed otherwise has been told to the
	// player, and nobody is called.
	using LoginSuccessCallback = std::function<void(const Data_LoginInfo *login)>;
	using OnNetworkActionComplete = std::function<void(bool isSuccess)>;

	static void Login(Data_LoginInfo login, LoginSuccessCallback onResult);
	static void Login(LoginType type, LoginSuccessCallback onResult);
	static void Login(const std::string &id, const std::string &pw, LoginSuccessCallback onResult);

	static void LinkGameServiceAccount(OnNetworkActionComplete onComplete);
	// An id or a password that can't be had is told with Share_ErrorRegisterUI instead.
	static void LinkBackendAccount(const std::string &id, const std::string &pw, OnNetworkActionComplete onComplete);
};
