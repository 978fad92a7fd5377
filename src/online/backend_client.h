// The backend keeps everything that outlives a run and decides about it: the game asks and shows what it is told.
// LocalBackend is the default; a service elsewhere would fill the same interface.
#pragma once

#include "engine/json.h"

#include <chrono>
#include <functional>
#include <string>

struct BackendError {
	int code = 0;
	std::string message;

	enum Code : int {
		InvalidId = 1007,
		InvalidPassword = 1008,
		IdNotAvailable = 1009,
		NotSignedIn = 2000,
		RefusedLogin = 2001, // an unknown id or a wrong password; every other error may pass
		NameNotAvailable = 2002,
		NotWritable = 2003,
		NotForSale = 2004,
		NotEnough = 2005,
		NoAnswer = 3000,
	};
};

class BackendClient {
public:
	using OnAnswer = std::function<void(const engine::Json &answer)>; // an object
	using OnError = std::function<void(const BackendError &error)>;

	// What tells a request from all others: who was signed in when it was made, and its number.
	struct Stamp {
		int login = 0, number = 0;
	};
	virtual Stamp NewStamp() = 0;

	// Exactly one of the two is called, in a later frame. A request that got no answer may be repeated with its stamp:
	// it is carried out once all the same, and not at all once somebody else has signed in.
	virtual void Request(const Stamp &stamp, const std::string &operation, const engine::Json &parameters,
	                     OnAnswer onAnswer, OnError onError) = 0;
	void Request(const std::string &operation, const engine::Json &parameters, OnAnswer onAnswer, OnError onError)
	{
		Request(NewStamp(), operation, parameters, std::move(onAnswer), std::move(onError));
	}

	// If it can't, that is why it doesn't answer, and the connection isn't to blame.
	virtual bool CanWrite() const { return true; }

	// The time by which it judges. Weekends and seasons are shown by the same.
	virtual std::chrono::sys_seconds Now() const
	{
		return std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
	}

	// The newest client is the one in use; its end brings back the one before.
	static BackendClient &Current();

	BackendClient(const BackendClient &) = delete;

protected:
	BackendClient();
	virtual ~BackendClient();

private:
	BackendClient *before;
};
