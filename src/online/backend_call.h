// One request to the backend with all that belongs to it: repeated when no answer comes, with the overlay that keeps
// the player from going on meanwhile.
#pragma once

#include "online/backend_client.h"
#include "online/network_event.h"

#include <nlohmann/json.hpp>

struct BackendCall {
	std::string operation;
	engine::Json parameters;
	bool needWait = true; // for the player to see
	bool repeated = true; // two seconds apart, until there was an answer or five tries were in vain

	// Calls back once: with the answer, or with the last error.
	using OnEnd = std::function<void(const engine::Json *answer, const BackendError *error)>;
	void Send(OnEnd onEnd) const;

	// onAnswer hears only what the backend agreed to. The event is told the outcome in any case: a refusal is a success
	// with a code, an answer that can't be used is a failure. Either may be nothing.
	void Send(std::function<void(const engine::Json &answer)> onAnswer, Ref<WaitForNetworkEvent> event) const;
};
