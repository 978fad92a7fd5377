// For tests of the title and the lobby: a device with a backend of its own.
#pragma once

#include "account/user_data.h"
#include "engine/ui/text_input.h"
#include "game/screens.h"
#include "online/backend_helper.h"
#include "online/local/local_backend.h"

struct Inn : Screens {
	~Inn() override { Global_UserData::ResetAccountInfo(); }

	static void Write(const std::string &field, const std::string &text)
	{
		WaitFor(field).Get<engine::TextInput>()->SetText("");
		Tap(*Find(field));
		player::Type(text);
	}
	// A new guest, up to the lobby; nothing but the lobby itself shows there.
	static void ComeIn()
	{
		Global_LocalSaveLoadHelper::SetAgreeEULA();
		Show("Title");
		Tap(WaitFor("Loading/Start"));
		Tap(WaitFor("Guest"));
		Write("Name/Input", "눈길의손님");
		Global_BackendHelper::UpdateStatistics("TutorialClear", 1, {}, new WaitForNetworkEvent, false);
		Tap(*Find("Name/Confirm"));
		Tap(WaitFor("Stamps/Close"));
		Tap(WaitFor("Board/Close"));
		Tap(WaitFor("Guide/Anywhere"));
		WaitSeconds(1);
	}

	LocalBackend backend;
};
