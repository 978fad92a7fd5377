// The backend that comes with the game: it keeps its books in a database beside the player's data and needs no network.
//
// A request takes this way: it gets a stamp, a thread of its own carries it out and writes it into the books, and a
// routine calls back in a later frame. One that was repeated because its answer got lost has the stamp of the first, and
// is answered with what was written then.
#pragma once

#include "engine/routine.h"
#include "online/backend_client.h"
#include "online/local/faults.h"

#include <filesystem>
#include <memory>

struct Offer;

class LocalBackend final : public BackendClient {
public:
	// Without a folder nothing outlives the program, and every answer comes in the very next frame, so that what is
	// played can be played again.
	// What it has to give is that of the pack, unless another offer is given.
	explicit LocalBackend(const std::filesystem::path &folder = {}, std::shared_ptr<const Offer> offer = nullptr);
	~LocalBackend() override;

	using BackendClient::Request;
	void Request(const Stamp &stamp, const std::string &operation, const engine::Json &parameters, OnAnswer onAnswer,
	             OnError onError) override;
	Stamp NewStamp() override;
	bool CanWrite() const override;
	std::chrono::sys_seconds Now() const override;

	BackendFaults faults;

private:
	struct Delivery;
	class Worker;
	static engine::Routine Deliver(LocalBackend &backend, std::weak_ptr<Stamp> isThere, Delivery delivery);
	std::shared_ptr<Stamp> last;
	std::unique_ptr<Worker> worker;
};
