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

void EventBase::Append(Handler handler)
{
	if(unsortedFrom)
		Sort();
	std::vector<Handler> &all = Own();
	if(all.capacity() == 0)
		all.reserve(4);
	all.push_back(std::move(handler));
}

void EventBase::Release(const Listener *owner)
{
	if(!handlers)
		return;
	// Whoever came last is often the first to go.
	const auto isTheirs = [owner](const Handler &handler) { return handler.owner.get() == owner; };
	const auto last = std::find_if(handlers->all.rbegin(), handlers->all.rend(), isTheirs);
	if(last == handlers->all.rend())
		return;
	if(handlers->all.size() == 1)
		return intrusive_ptr_release(std::exchange(handlers, nullptr));
	const auto place = handlers->all.rend() - last - 1;
	std::vector<Handler> &all = Own();
	all.erase(all.begin() + place);
}

void EventBase::Sort()
{
	const auto placeOf = [from = std::exchange(unsortedFrom, 0)](const Handler &handler) {
		const unsigned place = handler.owner->Place();
		return place >= from ? place : 0; // the others stay as they are, in front
	};
	if(handlers && !std::ranges::is_sorted(handlers->all, {}, placeOf))
		std::ranges::stable_sort(Own(), {}, placeOf);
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

void Listener::Remember(EventBase &event) { listening.push_back(&event); }

void Listener::LineUp()
{
	static unsigned last = 0;
	place = ++last;
	for(EventBase *event : listening)
		event->SortFrom(place);
}
