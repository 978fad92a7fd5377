// The shape of the in-world events: who listens, and how a raise reaches them.
// A raise calls everyone who was listening when it began, in the order they came: also a listener that is
// released meanwhile, and nobody who joins meanwhile. What a handler throws leaves the raise at once.
#pragma once

#include "engine/ref.h"

#include <cstddef>
#include <new>
#include <type_traits>
#include <vector>

struct Listener;

// The handlers of one event, whatever its arguments. An event lives as long as the program.
class EventBase {
public:
	bool IsHeard() const { return handlers != nullptr; }
	// Ends what this listener came for last.
	void Release(const Listener *owner);
	// Whoever has lined up since then hears of it after all others: once somebody is told again, that is soon enough.
	void SortFrom(unsigned place) { unsortedFrom = unsortedFrom ? unsortedFrom : place; }

protected:
	struct Handler {
		static constexpr std::size_t room = 40;
		void (*call)(); // as the event's own kind of function, which takes the closure and the arguments
		alignas(void *) std::byte closure[room];
		Ref<Listener> owner; // keeps the listener alive while a raise may still call it
	};
	struct List : Shared<List> {
		std::vector<Handler> all;
	};

	void Append(Handler handler);
	void Sort();

	List *handlers = nullptr;  // none while nobody listens
	unsigned unsortedFrom = 0; // the first place that was taken anew, or 0

private:
	std::vector<Handler> &Own();
};

// Something that reacts to events while it is enabled: a character, an effect, an artifact, a skill's passive part.
struct Listener : Shared<Listener> {
	// Says when this object acts. Enable and Disable do the rest.
	virtual void Bind() {}
	virtual void Unbound() {} // it hears nothing more
	void Enable();
	void Disable();
	bool IsEnabled() const { return enabled; }
	void LineUp(); // behind everybody else who listens, as if it had only come now
	unsigned Place() const { return place; }

	template <class Event, class Handler> void On(Event &event, Handler handler)
	{
		event.Add(this, handler);
		Remember(event);
	}

private:
	void Remember(EventBase &event);

	bool enabled = false;
	unsigned place = 0; // when it lined up last
	std::vector<EventBase *> listening;
};

template <class... Args> class Event final : public EventBase {
public:
	void operator()(Args... args) const
	{
		if(!handlers)
			return;
		if(unsortedFrom)
			const_cast<Event *>(this)->Sort();
		const Ref<List> now = handlers;
		for(const Handler &handler : now->all)
			reinterpret_cast<Call>(handler.call)(handler.closure, args...);
	}

	// What the code that plays the game calls to raise the event.
	struct Raiser {
		const Event &event;
		void operator()(Args... args) const { event(args...); }
	};

	// The handler may capture pointers and numbers, up to the room a handler has; it is copied as plain bytes.
	template <class Function> void Add(Listener *owner, Function function)
	{
		static_assert(std::is_trivially_copyable_v<Function> && sizeof(Function) <= Handler::room,
		              "capture pointers and numbers only, and few of them");
		const Call call = [](const std::byte *closure, Args... args) {
			(*std::launder(reinterpret_cast<const Function *>(closure)))(args...);
		};
		Handler handler{reinterpret_cast<void (*)()>(call), {}, owner};
		new(handler.closure) Function(function);
		Append(std::move(handler));
	}

private:
	using Call = void (*)(const std::byte *closure, Args... args);
};
