/*
 * Answers the game's requests out of a database of its own. Request makes a job of each call,
 * which a planned fault answers at once or the Worker carries out, one after the other. The reply
 * comes back through a promise, and Deliver hands it to the callbacks in a later frame. A change
 * is only made if the login in its stamp is that of the Worker's session, and the number in the
 * stamp lets a repeated request find its first answer. Changes, their answers and the session move
 * on together, after the commit.
 */
#include "online/local/local_backend.h"

#include "core/tables/data_sheet_loader.h"
#include "engine/log.h"
#include "engine/routine.h"
#include "online/local/books.h"
#include "online/local/visit.h"

#include <sodium.h>

#include <atomic>
#include <condition_variable>
#include <csignal>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

using engine::Json;
using engine::Run;
using engine::Statement;
namespace fs = std::filesystem;

// --- who answers

static BackendClient *current = nullptr;

// Each new client takes over and remembers the one before it. They have to go in the reverse order
// of their coming, or current is left pointing to one that is gone.
BackendClient::BackendClient() : before(std::exchange(current, this)) {}
BackendClient::~BackendClient() { current = before; }
BackendClient &BackendClient::Current()
{
	if(!current)
		static LocalBackend inMemory; // becomes the current one
	return *current;
}

// --- the thread that carries requests out, one after the other

namespace {

// Without a result, the error counts. A login of 0 means that no session began, as the first one
// has the number 1.
struct Reply {
	std::optional<Json> result;
	BackendError error;
	std::string trouble; // for the log, which belongs to the main thread
	int login = 0;       // that it began, if it did
};

// Shared by the Worker, which fills the promise, and Deliver, which still asks for the fault
// afterwards.
struct Job {
	std::string operation;
	Json parameters;
	BackendClient::Stamp stamp;
	std::int64_t now = 0;
	std::optional<unsigned> dice;
	std::optional<BackendFault> fault;
	std::promise<Reply> answer;

	bool Has(BackendFault::Kind kind) const { return fault && fault->kind == kind; }
};

// Told by the first letter: "getMailData" is a function, a name with a capital is not. Functions
// put a refusal into their result as errorCode, the others answer with an error.
bool IsFunction(const std::string &operation) { return operation[0] >= 'a'; }

}

class LocalBackend::Worker {
public:
	Worker(const fs::path &folder, std::shared_ptr<const Offer> offer)
	    : folder(folder), path(folder.empty() ? fs::path() : folder / "backend.db"), offer(std::move(offer)),
	      books(OpenBooks(path)), dice(randombytes_random())
	{
		// Started in the body, when all members that the thread uses are ready.
		if(!path.empty())
			thread = std::jthread([this](std::stop_token end) { Work(end); });
	}

	void Add(std::shared_ptr<Job> job)
	{
		// Without a thread the job is done right here, and its answer is ready before Add returns.
		if(!thread.joinable())
			return Answer(*job);
		const std::lock_guard lock(mutex);
		jobs.push_back(std::move(job));
		arrived.notify_one();
	}

	// Written while jobs are carried out and read from outside, without the mutex.
	std::atomic<bool> canWrite = true; // as far as was tried

private:
	// What was asked before the end is still carried out.
	void Work(const std::stop_token &end)
	{
		for(;;) {
			std::shared_ptr<Job> job;
			{
				std::unique_lock lock(mutex);
				const auto hasJob = [this] { return !jobs.empty(); };
				if(hasChanged) // nobody shall wait for a copy, so that is made in the next pause
					arrived.wait_for(lock, end, std::chrono::milliseconds(50), hasJob);
				else
					arrived.wait(lock, end, hasJob);
				// Asks the queue itself, not why the waiting ended. So the jobs that are left are
				// still taken when the end has been requested.
				if(hasJob()) {
					job = std::move(jobs.front());
					jobs.pop_front();
				}
			}
			// Done without the lock, so that Add never waits for the database.
			if(job) {
				Answer(*job);
				continue;
			}
			// Without a job and without changes, the waiting can only have ended because the
			// thread shall end. If there are changes, they are copied first, and the next round
			// comes back to this point.
			if(!hasChanged)
				return;
			try {
				CopyBooks(books, path, isNewLogin);
			} catch(const std::exception &) {
				// The disk is full, or the like: there is an older copy.
			}
			// Also after a failed copy, which is then not tried again until something else
			// changes.
			isNewLogin = hasChanged = false;
		}
	}

	void Answer(Job &job)
	{
		// Carried out two times as if it had been sent twice, and only the second reply is used.
		// For a change within a session that is the stored answer of the first.
		if(job.Has(BackendFault::Twice))
			Judge(job);
		job.answer.set_value(Judge(job));
	}

	Reply Judge(Job &job)
	{
		const auto refuse = [&job](Refusal refusal) -> Reply {
			if(IsFunction(job.operation))
				return {Json{{"errorCode", refusal.code}}, {}, {}};
			return {{}, {BackendError::NotWritable, job.operation + " is not understood"}, {}};
		};
		try {
			const int before = login;
			Json answer = CarryOut(job);
			return {std::move(answer), {}, {}, login == before ? 0 : login};
		} catch(const Refusal &refusal) {
			return refuse(refusal);
		} catch(const BackendError &error) {
			return {{}, error, {}};
		} catch(const Json::exception &) { // something else than what the game sends
			// Has to stand before std::exception, from which it is derived, or a wrong parameter
			// would look like a failure of the backend.
			return refuse({Refusal::NotUnderstood});
		} catch(const std::exception &failure) {
			// Only a failure of the disk means that nothing can be written. The next change that
			// is committed sets it back to true.
			if(const auto *ofBooks = dynamic_cast<const engine::DatabaseFailure *>(&failure))
				canWrite = !ofBooks->IsOfDisk();
			return {{}, {BackendError::NoAnswer, "the backend failed"}, job.operation + ": " + failure.what()};
		}
	}

	Json CarryOut(Job &job)
	{
		const Operation *operation = Operation::Find(job.operation);
		if(!operation)
			throw BackendError{BackendError::NotWritable, "there is no " + job.operation};
		if(account.empty() && operation->kind != Operation::Open && operation->kind != Operation::Login)
			throw BackendError{BackendError::NotSignedIn, "not signed in"};
		if(job.dice)
			dice.seed(*job.dice);

		// A login works on this copy. The account of the session only follows after the commit, so
		// a login that fails leaves the old session as it was.
		std::string visitor = account;
		Visit visit{books, *offer, folder, job.operation, job.parameters, job.now, dice, visitor};
		if(operation->kind == Operation::Reads || operation->kind == Operation::Open)
			return Finished(job, operation->carryOut(visit));

		const bool isLogin = operation->kind == Operation::Login;
		// A change that was asked for in an earlier session must not end up in the books of
		// whoever is signed in now.
		if(!isLogin && job.stamp.login != login)
			throw BackendError{BackendError::NotSignedIn, "somebody else has signed in since"};
		engine::DatabaseTransaction transaction(books);
		if(!isLogin) {
			// If this request was carried out before, its answer is repeated and nothing is done a
			// second time.
			Statement before(books, "SELECT answer FROM reply WHERE account = ? AND number = ? AND request = ?",
			                 account, job.stamp.number, job.operation);
			if(before.Step())
				return engine::ParseJson(before.Text(0));
		}
		Json answer = Finished(job, operation->carryOut(visit));
		if(!isLogin) {
			// Written in the same transaction as the change itself, so that there is never one
			// without the other.
			Run(books, "INSERT INTO reply VALUES (?, ?, ?, ?)", account, job.stamp.number, job.operation,
			    engine::JsonText(answer));
			// Keeps the newest 32 answers of the account. With the numbers 1 to 40, the 33rd from
			// the top is 8, so 1 to 8 go. With fewer than 33 the inner query finds nothing, and
			// nothing is deleted.
			Run(books,
			    "DELETE FROM reply WHERE account = ?1 AND number <= "
			    "(SELECT number FROM reply WHERE account = ?1 ORDER BY number DESC LIMIT 1 OFFSET 32)",
			    account);
		}
		CountChange(books);
		if(job.Has(BackendFault::KillBefore))
			std::raise(SIGKILL);
		transaction.Commit();
		// Brings the write-ahead log into the database and cuts its file to nothing, so that what
		// was deleted doesn't stay behind in the log. This can't be done within the transaction.
		if(visit.leavesNoTrace)
			Run(books, "PRAGMA wal_checkpoint(TRUNCATE)");
		canWrite = true;
		if(job.Has(BackendFault::KillAfter))
			std::raise(SIGKILL);
		account = visitor;
		login += isLogin;
		isNewLogin = isNewLogin || isLogin;
		hasChanged = true;
		return answer;
	}

	static Json Finished(const Job &job, Json answer)
	{
		if(IsFunction(job.operation))
			answer["errorCode"] = 0;
		return answer;
	}

	const fs::path folder, path;
	const std::shared_ptr<const Offer> offer;
	const engine::Database books;
	std::mt19937 dice;
	// From here to hasChanged, everything belongs to whoever carries out the jobs and needs no
	// lock. The mutex guards only the queue.
	std::string account;                         // of the session
	int login = 0;                               // its number
	bool isNewLogin = false, hasChanged = false; // since the last copy

	std::mutex mutex;
	// The plain condition_variable can't wait with a stop token.
	std::condition_variable_any arrived;
	std::deque<std::shared_ptr<Job>> jobs;
	std::jthread thread; // none when nothing is kept; ends first
};

// --- the way there and back

LocalBackend::LocalBackend(const fs::path &folder, std::shared_ptr<const Offer> offer) : last(std::make_shared<Stamp>())
{
	// Has to come before the Worker, which takes the first seed of its dice from sodium.
	if(sodium_init() < 0)
		throw std::runtime_error("no random numbers can be had");
	static const auto ofPack = std::make_shared<const Offer>(Global_DataSheetLoader::ReadFromPack);
	worker = std::make_unique<Worker>(folder, offer ? std::move(offer) : ofPack);
}
LocalBackend::~LocalBackend() = default;

std::optional<BackendFault> BackendFaults::Take(const std::string &operation)
{
	// The first plan that fits is taken, and one without an operation fits all. With times at 2 it
	// serves two requests and is then erased, which is why it is copied before.
	for(auto fault = planned.begin(); fault != planned.end(); ++fault)
		if(fault->operation.empty() || fault->operation == operation) {
			const BackendFault taken = *fault;
			if(--fault->times <= 0)
				planned.erase(fault);
			return taken;
		}
	return std::nullopt;
}

bool LocalBackend::CanWrite() const { return worker->canWrite; }

std::chrono::sys_seconds LocalBackend::Now() const
{
	using std::chrono::seconds, std::chrono::sys_seconds;
	return faults.clock ? sys_seconds(seconds(*faults.clock)) : BackendClient::Now() + seconds(faults.later);
}

struct LocalBackend::Delivery {
	std::shared_ptr<Job> job;
	std::future<Reply> answer;
	OnAnswer onAnswer;
	OnError onError;
};

BackendClient::Stamp LocalBackend::NewStamp()
{
	++last->number;
	return *last;
}

void LocalBackend::Request(const Stamp &stamp, const std::string &operation, const Json &parameters, OnAnswer onAnswer,
                           OnError onError)
{
	const auto job = std::make_shared<Job>();
	job->operation = operation;
	job->parameters = parameters;
	job->stamp = stamp;
	// The time of asking, not that of carrying out, however long the job waits in the queue.
	job->now = Now().time_since_epoch().count();
	job->fault = faults.Take(operation);

	std::future<Reply> answer = job->answer.get_future();
	// These faults answer in place of the Worker, so nothing reaches the books.
	if(job->Has(BackendFault::LoseRequest))
		job->answer.set_value({{}, {BackendError::NoAnswer, "the request got lost"}, {}});
	else if(job->Has(BackendFault::Refuse) && IsFunction(operation))
		job->answer.set_value({Json{{"errorCode", job->fault->code}}, {}, {}});
	else if(job->Has(BackendFault::Refuse))
		job->answer.set_value({{}, {job->fault->code, "refused"}, {}});
	else if(job->Has(BackendFault::Answer))
		job->answer.set_value({engine::TryParseJson(job->fault->answer), {}, {}});
	else {
		// Handed over once: only the next request that gets to the Worker starts the dice anew.
		job->dice = std::exchange(faults.dice, std::nullopt);
		worker->Add(job);
	}
	engine::Routines::Start(Deliver(*this, last, {job, std::move(answer), std::move(onAnswer), std::move(onError)}));
}

// The backend is there for as long as its last stamp is.
engine::Routine LocalBackend::Deliver(LocalBackend &backend, std::weak_ptr<Stamp> isThere, Delivery delivery)
{
	const std::shared_ptr<Job> job = delivery.job;
	// Noted before the first wait, so that a release during the waiting counts for a held answer
	// too.
	const int released = backend.faults.released;
	co_await engine::NextFrame();
	co_await engine::Until([&] {
		return isThere.expired() || delivery.answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
	});
	if(job->Has(BackendFault::Delay))
		co_await engine::Seconds(job->fault->seconds);
	// Whether the backend is there has to be asked first, as it may be gone by then and must not
	// be touched.
	if(job->Has(BackendFault::Hold))
		co_await engine::Until([&] { return isThere.expired() || backend.faults.released != released; });
	if(isThere.expired())
		co_return;

	Reply answer = delivery.answer.get();
	if(!answer.trouble.empty())
		engine::Log("[Backend] " + answer.trouble);
	// A function that says something which is no answer has refused; anything else has said nothing.
	const bool isReadable = !answer.result || answer.result->is_object();
	// By now the change may stand in the books, even if its answer is replaced here. Repeating it
	// with the same stamp brings the stored one.
	if(!isReadable && IsFunction(job->operation))
		answer.result = {{"errorCode", JsonObjectExtension::GetInt(*answer.result, "errorCode")}};
	else if(!isReadable || job->Has(BackendFault::LoseAnswer))
		answer = {{}, {BackendError::NoAnswer, "the answer got lost"}, {}};
	// Stamps carry the new session only from here on. Changes stamped earlier are refused by the
	// Worker.
	if(answer.result && answer.login)
		backend.last->login = answer.login;
	if(!answer.result)
		delivery.onError(answer.error);
	else
		for(int times = job->Has(BackendFault::Twice) ? 2 : 1; times > 0; --times)
			delivery.onAnswer(*answer.result);
}
