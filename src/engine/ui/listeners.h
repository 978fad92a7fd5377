// Who wants to hear of something that a widget does, in the order in which they came.
#pragma once

#include "engine/failure.h"
#include "engine/life.h"

#include <concepts>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

template <class... Args> class Listeners {
public:
	using Call = std::function<void(Args...)>;

	void Add(Call call) { all.push_back({nullptr, nullptr, std::move(call)}); }
	// The call, a method or anything callable, belongs to an owner and is passed by once that is gone.
	template <std::derived_from<Mortal> Owner, class Callable> void Add(Owner *owner, Callable call)
	{
		if constexpr(std::is_member_function_pointer_v<Callable>)
			all.push_back({owner->GetLife(), owner, [owner, call](Args... args) { (owner->*call)(args...); }});
		else
			all.push_back({owner->GetLife(), owner, std::move(call)});
	}
	// In place of all others: for whoever may come to the same widget again.
	template <class... What> void Set(What &&...what)
	{
		Clear();
		Add(std::forward<What>(what)...);
	}
	void Remove(const Mortal *owner)
	{
		std::erase_if(all, [owner](const Listener &each) { return each.owner == owner; });
	}
	void Clear() { all.clear(); }
	std::size_t Count() const { return all.size(); }

	// Those who were there when the call began are called, one after the other, whatever they do.
	void operator()(Args... args) const
	{
		const std::vector<Listener> now = all;
		for(const Listener &each : now)
			if(!each.life || !each.life->over)
				Guarded([&] { each.call(args...); });
	}

private:
	struct Listener {
		Ref<Life> life;
		const Mortal *owner;
		Call call;
	};
	std::vector<Listener> all;
};

}
