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
	Own().push_back(std::move(handler));
}

void EventBase::Release(const Listener *owner)
{
	if(!handlers)
		return;
	std::vector<Handler> &all = Own();
	std::erase_if(all, [owner](const Handler &handler) { return handler.owner.get() == owner; });
	if(all.empty())
		intrusive_ptr_release(std::exchange(handlers, nullptr));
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

void Listener::LineUp()
{
	static unsigned last = 0;
	place = ++last;
	for(EventBase *event : listening)
		event->SortFrom(place);
}
