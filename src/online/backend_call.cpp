/*
 * Carries a BackendCall from the first try to its single outcome. Send puts a copy of the call
 * into a shared Tries, which the callbacks of every Try keep alive, so the BackendCall itself may
 * be a temporary. Try asks the client and repeats after errors; Tries::End lifts the overlay and
 * calls back. The Send with an event builds on the other one.
 */
#include "online/backend_call.h"

#include "core/constants.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/failure.h"

#include <nlohmann/json.hpp>

#include <memory>
#include <optional>

namespace {

struct Overlay {
	Overlay() { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_네트워크대기); }
	~Overlay() { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_네트워크대기해제); }
	Overlay(const Overlay &) = delete;
};

struct Tries {
	BackendCall call;
	BackendCall::OnEnd onEnd;
	// Taken once per call, not per try, so that a repeat is recognised as the same request.
	BackendClient::Stamp stamp = BackendClient::Current().NewStamp();
	std::optional<Overlay> overlay = {};
	int count = 0;

	void End(const engine::Json *answer, const BackendError *error)
	{
		// Lifted first, so that onEnd already runs without this call's overlay.
		overlay.reset();
		// What comes late or twice is not heard any more.
		if(const BackendCall::OnEnd end = std::exchange(onEnd, nullptr))
			end(answer, error);
	}
};

void Try(const std::shared_ptr<Tries> &tries)
{
	const int now = ++tries->count;
	const auto onError = [tries, now](const BackendError &error) {
		// An error of an older try must not start a second chain of tries.
		if(now != tries->count || !tries->onEnd)
			return;
		// With a limit of five, errors on tries 1 to 4 each schedule the next one, and the fifth
		// ends the call.
		if(!tries->call.repeated || now >= CONST::BACKEND_REQUEST_COUNT_MAX)
			return tries->End(nullptr, &error);
		Global_AsyncDelegate::InvokeDelay([tries] { Try(tries); }, CONST::BACKEND_REQUEST_DELAY);
	};
	BackendClient::Current().Request(
	    tries->stamp, tries->call.operation, tries->call.parameters,
	    [tries](const engine::Json &answer) { tries->End(&answer, nullptr); }, onError);
}

}

void BackendCall::Send(OnEnd onEnd) const
{
	const auto tries = std::make_shared<Tries>(*this, std::move(onEnd));
	if(needWait)
		tries->overlay.emplace();
	Try(tries);
}

void BackendCall::Send(std::function<void(const engine::Json &answer)> onAnswer, Ref<WaitForNetworkEvent> event) const
{
	const auto tell = [event = std::move(event)](bool isSuccess, int errorCode = 0) {
		if(event)
			event->Callback(isSuccess, errorCode);
	};
	Send([onAnswer = std::move(onAnswer), tell](const engine::Json *answer, const BackendError *) {
		if(!answer)
			return tell(false);
		if(const int code = JsonObjectExtension::GetInt(*answer, "errorCode"); code != 0)
			return tell(true, code);
		tell(engine::Guarded([&] {
			if(onAnswer)
				onAnswer(*answer);
		}));
	});
}
