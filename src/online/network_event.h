// Lets a routine wait for the backend: a tree whose leaves are ended by one request each.
//
//     const Ref<WaitForNetworkEvent> loaded = new WaitForNetworkEvent;
//     Global_UserData::인벤토리::LoadInventory(loaded->CreateSubEvent());
//     Global_UserData::업적::OnLoadUserData(loaded->CreateSubEvent());
//     co_await loaded;
//     if(!loaded->ShowFailure())
//         ...
#pragma once

#include "engine/failure.h"
#include "engine/ref.h"
#include "engine/routine.h"

#include <vector>

struct WaitForNetworkEvent : Shared<WaitForNetworkEvent> {
	Ref<WaitForNetworkEvent> CreateSubEvent();
	void Callback(bool isSuccess, int errorCode = 0);

	// With children, these tell about all of them. More children may come after the wait was over; then it goes on.
	bool keepWaiting() const;
	bool isSuccess() const;
	// What the backend refused with, 0 for nothing. A child's refusal reads as -1 further up.
	int errorCode() const;

	// Tells the player when something went wrong; false when nothing did.
	bool ShowFailure() const;

private:
	std::vector<Ref<WaitForNetworkEvent>> children;
	bool success = false, waiting = true;
	int code = -1;
};

// Nobody may be waiting; then nobody waits for the parts either.
inline Ref<WaitForNetworkEvent> SubEventOf(const Ref<WaitForNetworkEvent> &event)
{
	return event ? event->CreateSubEvent() : nullptr;
}

// For answers that are read here: tells the event whether one came and could be read.
template <class Read> void TellWhen(const Ref<WaitForNetworkEvent> &event, bool isSuccess, Read read)
{
	isSuccess = isSuccess && engine::Guarded(read);
	if(event)
		event->Callback(isSuccess);
}

struct WaitForNetworkEventAwaiter final : engine::Waiting {
	explicit WaitForNetworkEventAwaiter(Ref<WaitForNetworkEvent> event) : event(std::move(event)) {}
	bool IsOver() override { return !event->keepWaiting(); }

private:
	Ref<WaitForNetworkEvent> event;
};
inline WaitForNetworkEventAwaiter operator co_await(Ref<WaitForNetworkEvent> event)
{
	return WaitForNetworkEventAwaiter(std::move(event));
}
