#include "events/event.h"

#include <algorithm>
#include <utility>

// The list to change: a copy when a raise is walking the present one.
std::vector<EventBase::Handler> &EventBase::Own()
{
	if(!handlers || handlers->use_count() > 1) {
		List *fresh = handlers ? new List(*handlers) : new List;
		intrusive_ptr_add_ref(fresh);
		if(handlers)
			intrusive_ptr_release(handlers);
		handlers = fresh;
	}
	return handlers->all;
}

void EventBase::Append(Handler handler) { Own().push_back(std::move(handler)); }

void EventBase::Release(const Listener *owner)
{
	if(!handlers)
		return;
	std::vector<Handler> &all = Own();
	std::erase_if(all, [owner](const Handler &handler) { return handler.owner.get() == owner; });
	if(all.empty())
		intrusive_ptr_release(std::exchange(handlers, nullptr));
}

void EventBase::MoveToBack(const Listener *owner)
{
	const auto isOthers = [owner](const Handler &handler) { return handler.owner.get() != owner; };
	if(handlers && !std::ranges::is_partitioned(handlers->all, isOthers))
		std::ranges::stable_partition(Own(), isOthers);
}

void Listener::Enable()
{
	if(std::exchange(enabled, true))
		return;
	try {
		Bind();
	} catch(...) {
		Disable(); // half a listener would stay behind for good
		throw;
	}
}

void Listener::Disable()
{
	const bool was = std::exchange(enabled, false);
	if(!was && listening.empty())
		return;
	const Ref<Listener> alive = this; // the events may hold the last references
	for(EventBase *event : std::exchange(listening, {}))
		event->Release(this);
	if(was)
		Unbound();
}

void Listener::LineUp()
{
	for(EventBase *event : listening)
		event->MoveToBack(this);
}
