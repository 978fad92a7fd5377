// A player at the local backend, and the frames in which its answers come.
#pragma once

#include "account/user_data.h"
#include "engine/stage.h"
#include "online/backend_helper.h"
#include "online/local/local_backend.h"
#include "rules/run.h"

#include <nlohmann/json.hpp>

struct SignedIn : Campaign {
	SignedIn() { Login(); }
	~SignedIn() override
	{
		Global_UserData::ResetAccountInfo();
		engine::Stage::Clear();
	}

	template <class Condition> static bool PlayUntil(Condition condition, float seconds = 30)
	{
		for(float time = 0; time < seconds; time += 0.1f) {
			if(condition())
				return true;
			engine::Stage::Advance(0.1f);
		}
		return condition();
	}

	// Starts something that is told an event, and plays on until that has ended.
	template <class Start> static Ref<WaitForNetworkEvent> Wait(Start start)
	{
		const Ref<WaitForNetworkEvent> event = new WaitForNetworkEvent;
		start(event);
		EXPECT_TRUE(PlayUntil([&event] { return !event->keepWaiting(); })) << "nobody ended the wait";
		return event;
	}

	static void Login()
	{
		bool isThere = false;
		Global_BackendHelper::TryLogin_Guest([&isThere](bool isSuccess, const BackendError *) {
			ASSERT_TRUE(isSuccess);
			Global_BackendHelper::LoadAccountInfo([&isThere](bool isSuccess) { isThere = isSuccess; });
		});
		ASSERT_TRUE(PlayUntil([&isThere] { return isThere; }));
	}

	static void LoadProfile()
	{
		ASSERT_TRUE(Wait(Global_UserData::Async_Load게임고정데이터)->isSuccess());
		ASSERT_TRUE(Wait(Global_UserData::LoadUserData)->isSuccess());
		Global_UserData::OnLoadUserDataComplete();
	}

	// One request, as it is: the answer, or the error as {"error": code}.
	static engine::Json Ask(const std::string &operation, const engine::Json &parameters = engine::Json::object())
	{
		engine::Json answer;
		BackendClient::Current().Request(
		    operation, parameters, [&answer](const engine::Json &result) { answer = result; },
		    [&answer](const BackendError &error) {
			    answer = {{"error", error.code}};
		    });
		EXPECT_TRUE(PlayUntil([&answer] { return !answer.is_null(); })) << operation;
		return answer;
	}

	LocalBackend backend;
};
