/*
 * Answers for a whole tree of requests by asking its leaves anew on each call. Once an event has
 * children, its own result no longer counts.
 */
#include "online/network_event.h"

#include "core/ui_event_id.h"

#include <algorithm>

using Wait = WaitForNetworkEvent;

Ref<Wait> Wait::CreateSubEvent() { return children.emplace_back(new Wait); }

void Wait::Callback(bool isSuccess, int errorCode)
{
	success = isSuccess;
	code = errorCode;
	waiting = false;
}

bool Wait::keepWaiting() const
{
	return children.empty() ? waiting
	                        : std::ranges::any_of(children, [](const auto &each) { return each->keepWaiting(); });
}

bool Wait::isSuccess() const
{
	// Asks whether the answers came, not what they said: a refusal can arrive with success and
	// shows only in errorCode.
	return children.empty() ? success
	                        : std::ranges::all_of(children, [](const auto &each) { return each->isSuccess(); });
}

int Wait::errorCode() const
{
	if(children.empty())
		return code;
	return std::ranges::any_of(children, [](const auto &each) { return each->errorCode() != 0; }) ? -1 : 0;
}

bool Wait::ShowFailure() const
{
	// A missing answer goes first, so at most one message is shown.
	if(!isSuccess())
		Global_UIEventSystem::Call_UIEvent(UIEventID::Share_NetworkError);
	else if(errorCode() != 0)
		Global_UIEventSystem::Call_UIEvent(UIEventID::Share_AbnormalAccessDetected, errorCode());
	return !isSuccess() || errorCode() != 0;
}
