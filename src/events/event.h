// The shape of the in-world events: who listens, and how a raise reaches them.
// A raise calls everyone who was listening when it began, in the order they came: also a listener that is
// released meanwhile, and nobody who joins meanwhile.
#pragma once

#include "engine/ref.h"

#include <cstddef>
#include <new>
#include <type_traits>
#include <utility>
#include <vector>

struct Listener;

struct EventBase {
	virtual void Release(const Listener *owner) = 0;

protected:
	~EventBase() = default;
};

// Something that reacts to events while it is enabled: a character, an effect, an artifact, a skill's passive part.
struct Listener : Shared<Listener> {
	// Says when this object acts. Enable and Disable do the rest.
	virtual void Bind() {}
	void Enable()
	{
		if(std::exchange(enabled, true))
			return;
		Bind();
	}
	void Disable()
	{
		enabled = false;
		for(EventBase *event : std::exchange(listening, {}))
			event->Release(this);
	}
	bool IsEnabled() const { return enabled; }

	template <class Event, class Handler> void On(Event &event, Handler handler)
	{
		event.Add(this, handler);
		listening.push_back(&event);
	}

private:
	bool enabled = false;
	std::vector<EventBase *> listening;
};

template <class... Args> class Event final : public EventBase {
public:
	void operator()(Args... args) const
	{
		if(!handlers)
			return;
		const Ref<List> now = handlers;
		for(const Handler &handler : now->all)
			handler.call(handler.closure, args...);
	}

	bool IsHeard() const { return handlers != nullptr; }

	// The handler may capture pointers and numbers, up to the room a handler has; it is copied as plain bytes.
	template <class Call> void Add(Listener *owner, Call call)
	{
		static_assert(std::is_trivially_copyable_v<Call> && sizeof(Call) <= Handler::room,
					  "capture pointers and numbers only, and few of them");
		Handler handler;
		handler.owner = owner;
		new(handler.closure) Call(call);
		handler.call = [](const std::byte *closure, Args... args) {
			(*std::launder(reinterpret_cast<const Call *>(closure)))(args...);
		};
		Own().push_back(std::move(handler));
	}

	void Release(const Listener *owner) override
	{
		if(!handlers)
			return;
		std::vector<Handler> &all = Own();
		std::erase_if(all, [owner](const Handler &handler) { return handler.owner.get() == owner; });
		if(all.empty())
			handlers = nullptr;
	}

private:
	struct Handler {
		static constexpr std::size_t room = 40;
		void (*call)(const std::byte *closure, Args... args);
		alignas(void *) std::byte closure[room];
		Ref<Listener> owner; // keeps the listener alive while a raise may still call it
	};
	struct List : Shared<List> {
		std::vector<Handler> all;
	};

	// The list to change: a copy when a raise is walking the present one.
	std::vector<Handler> &Own()
	{
		if(!handlers)
			handlers = new List;
		else if(handlers->use_count() > 1)
			handlers = new List(*handlers);
		return handlers->all;
	}

	Ref<List> handlers;
};
