// The command bus: any code raises a command, and every screen that serves it answers inside the call, in the order in
// which they registered. A command that nobody serves just leaves a line in the log.
//
//     Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On방어도변동, character, block);
//     Global_UIEventSystem::Register_UIEvent(UIEventID::Combat_On방어도변동, this, &UI_CharacterHUD::Refresh방어도);
#pragma once

#include "engine/life.h"

#include <concepts>
#include <functional>
#include <tuple>
#include <type_traits>

// One command: its number, its name, and what is passed with it.
template <class... Args> struct UIEvent {
	int number;
	const char *name;
};

enum class EventRegistOption : int {
	None,      // until the next scene load
	Permanent, // for the whole run of the program
};

struct Global_UIEventSystem {
	template <class... Args>
	static void Call_UIEvent(const UIEvent<Args...> &event, std::type_identity_t<const Args &>... args)
	{
		const std::tuple<const Args &...> all(args...);
		Call(event.number, event.name, &all);
	}

	template <class... Args, class Handler> static void
	Register_UIEvent(const UIEvent<Args...> &event, Handler handler, EventRegistOption option = EventRegistOption::None)
	{
		static_assert(std::is_invocable_v<Handler &, const Args &...>, "the handler must take what the command passes");
		Register(event.number, option, [handler](const void *all) mutable {
			std::apply(handler, *static_cast<const std::tuple<const Args &...> *>(all));
		});
	}

	// The handler, a method or anything callable, belongs to an owner: once that is gone, commands pass it by.
	template <class... Args, std::derived_from<engine::Mortal> Owner, class Handler>
	static void Register_UIEvent(const UIEvent<Args...> &event, Owner *owner, Handler handler,
	                             EventRegistOption option = EventRegistOption::None)
	{
		Register(
		    event.number, option,
		    [owner, handler](const void *all) mutable {
			    const auto &args = *static_cast<const std::tuple<const Args &...> *>(all);
			    if constexpr(std::is_member_function_pointer_v<Handler>) {
				    std::apply(handler, std::tuple_cat(std::tuple<Owner *>(owner), args));
			    } else {
				    (void)owner;
				    std::apply(handler, args);
			    }
		    },
		    owner->GetLife());
	}

	// Ends every registration that is not permanent. For scene loads.
	static void Clear_SceneLocalUIEvent();

private:
	using Handler = std::function<void(const void *args)>;
	static void Call(int number, const char *name, const void *args);
	static void Register(int number, EventRegistOption option, Handler handler, Ref<engine::Life> owner = nullptr);
};
