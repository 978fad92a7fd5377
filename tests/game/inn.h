// For tests of the title and the lobby: a device with a backend of its own.
#pragma once

#include "account/inventory.h"
#include "account/user_data.h"
#include "core/run_save.h"
#include "engine/ui/text_input.h"
#include "game/screens.h"
#include "online/backend_helper.h"
#include "online/local/local_backend.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <memory>
#include <thread>

struct Inn : Screens {
	Inn()
	{
		LeadOn();
		backend.faults.clock = 1'784'000'000; // a summer's day, on which no event runs
	}
	~Inn() override { Global_UserData::ResetAccountInfo(); }

	static void Write(const std::string &field, const std::string &text)
	{
		WaitFor(field).Get<engine::TextInput>()->SetText("");
		Tap(*Find(field));
		player::Type(text);
	}
	// Whether it becomes true in a while; the backend has a pace of its own.
	template <class Condition> static bool Comes(Condition condition)
	{
		using Clock = std::chrono::steady_clock;
		const auto end = Clock::now() + std::chrono::seconds(20);
		for(int i = 0; !condition() && (i < 6000 || Clock::now() < end); ++i) {
			player::Wait();
			if(i >= 600)
				std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
		return condition();
	}
	// A new guest, up to the first thing that the lobby tells.
	static void ComeToTheLobby()
	{
		Global_LocalSaveLoadHelper::SetAgreeEULA();
		Show("Title");
		Tap(WaitFor("Loading/Start"));
		Tap(WaitFor("Guest"));
		Write("Name/Input", "눈길의손님");
		Global_BackendHelper::UpdateStatistics("TutorialClear", 1, {}, new WaitForNetworkEvent, false);
		Tap(*Find("Name/Confirm"));
	}
	// On a day without an event, until nothing but the lobby itself shows.
	static void ComeIn()
	{
		ComeToTheLobby();
		Tap(WaitFor("Stamps/Close"));
		Tap(WaitFor("NoticeBoard/Close"));
		Tap(WaitFor("Guide/Anywhere"));
		WaitSeconds(1);
	}

	// The run that is saved comes back to what follows a fight, which may be a talk with those who have lost it.
	static bool IsFightWon()
	{
		return Global_CampaignSaveLoadHelper::PlayState::LoadState().starts_with(
		    std::to_string(static_cast<int>(PlayStateType::타일이벤트중_전투씬)));
	}

	// Puts things into the account, by a letter.
	static void Give(const std::vector<std::string> &things)
	{
		const auto answered = [](const std::string &operation, const engine::Json &parameters) {
			const auto answer = std::make_shared<engine::Json>(); // it may come after nobody waits any more
			BackendClient::Current().Request(
			    operation, parameters, [answer](const engine::Json &result) { *answer = result; },
			    [](const BackendError &) { FAIL(); });
			EXPECT_TRUE(Comes([&answer] { return !answer->is_null(); })) << operation;
			return *answer;
		};
		const int letters =
		    static_cast<int>(answered("getMailData", engine::Json::object())["mailData"]["Mails"].size());
		answered("sendMail", {{"Title", "Gifts"}, {"Content", ""}, {"Rewards", things}});
		answered("getMailRewardsV2", {{"Index", letters}});
		Global_UserData::인벤토리::LoadInventory(nullptr);
		WaitSeconds(1);
	}

	LocalBackend backend;
};
