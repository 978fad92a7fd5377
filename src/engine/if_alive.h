// What somebody wants done later, though it may be gone by then:
//
//     Global_AsyncDelegate::InvokeDelay(IfAlive(this, [this] { Close(); }), 0.5f);
//
// Tweens and routines need no such care: they end with the object that they belong to.
#pragma once

#include "engine/life.h"

#include <type_traits>
#include <utility>

namespace engine {

// Does what is asked for as long as the thing lives; afterwards nothing, and answers with an empty value.
template <class Call> auto IfAlive(const Mortal *thing, Call call)
{
	return [life = thing->GetLife(), call = std::move(call)]<class... Values>(Values &&...values) {
		using Answer = std::invoke_result_t<const Call &, Values...>;
		return life->over ? Answer() : call(std::forward<Values>(values)...);
	};
}

}
