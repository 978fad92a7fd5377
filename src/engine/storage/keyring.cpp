/*
 * Keeps secrets in the desktop's Secret Service through libsecret, each found by its name
 * attribute. The operations hand a lambda to Ask, which connects to the service, runs it and logs
 * an error; after the first error later requests do nothing. The calls block, so a watching thread
 * cancels a request that takes longer than three seconds.
 */
#include "engine/storage/keyring.h"

#include "engine/log.h"

#include <libsecret/secret.h>

#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

namespace {

const SecretSchema schema = {
    "sevenfloors.Credential", SECRET_SCHEMA_NONE, {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}}, 0, 0, 0, 0, 0, 0, 0, 0};

void Unref(void *object) { g_object_unref(object); }
template <class T> using Object = std::unique_ptr<T, decltype(&Unref)>;

// Cancels a request to a service that doesn't answer in time.
std::jthread Watch(GCancellable *request)
{
	return std::jthread([request](std::stop_token done) {
		std::mutex mutex;
		std::unique_lock lock(mutex);
		// Nobody notifies this condition: the wait ends when the jthread is destroyed and requests
		// a stop, or after three seconds, and only the latter cancels.
		std::condition_variable_any().wait_for(lock, done, std::chrono::seconds(3), [] { return false; });
		if(!done.stop_requested())
			g_cancellable_cancel(request);
	});
}

}

template <class Request> void Keyring::Ask(Request request)
{
	if(!answers)
		return;
	const Object<GCancellable> cancel(g_cancellable_new(), Unref);
	// Declared after cancel, so the thread is stopped and joined before the cancellable that it
	// uses is released.
	const std::jthread watch = Watch(cancel.get());
	GError *error = nullptr;
	const Object<SecretService> service(secret_service_get_sync(SECRET_SERVICE_NONE, cancel.get(), &error), Unref);
	if(service)
		request(service.get(), cancel.get(), &error);
	if(error) {
		Log(std::string("no keyring: ") + error->message);
		g_error_free(error);
		answers = false;
	}
}

bool Keyring::Put(const std::string &name, const std::string &secret)
{
	bool stored = false;
	Ask([&](SecretService *service, GCancellable *cancel, GError **error) {
		const Object<SecretCollection> collection(
		    secret_collection_for_alias_sync(service, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, cancel, error),
		    Unref);
		// A locked or absent default collection leaves stored false without an error, so the
		// keyring is still asked next time.
		if(collection && !secret_collection_get_locked(collection.get()))
			stored = secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, "Seven Floors", secret.c_str(),
			                                    cancel, error, "name", name.c_str(), nullptr);
	});
	return stored;
}

std::optional<std::string> Keyring::Get(const std::string &name)
{
	std::optional<std::string> secret;
	Ask([&](SecretService *, GCancellable *cancel, GError **error) {
		// No flag asks for unlocking, so no prompt appears, and without SECRET_SEARCH_ALL at most
		// one item comes back.
		GList *found = secret_password_search_sync(&schema, SECRET_SEARCH_LOAD_SECRETS, cancel, error, "name",
		                                           name.c_str(), nullptr);
		if(found) {
			auto *item = static_cast<SecretRetrievable *>(found->data);
			if(SecretValue *value = secret_retrievable_retrieve_secret_sync(item, cancel, error)) {
				secret = secret_value_get_text(value);
				secret_value_unref(value);
			}
		}
		g_list_free_full(found, g_object_unref);
	});
	return secret;
}

void Keyring::Delete(const std::string &name)
{
	Ask([&](SecretService *, GCancellable *cancel, GError **error) {
		secret_password_clear_sync(&schema, cancel, error, "name", name.c_str(), nullptr);
	});
}

void Keyring::DeleteAll()
{
	Ask([&](SecretService *, GCancellable *cancel, GError **error) {
		// Without attributes this matches all items of the schema.
		secret_password_clear_sync(&schema, cancel, error, nullptr);
	});
}

}
