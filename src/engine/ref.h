// Shared ownership for objects that outlive the place they were made for.
// Held with Ref, looked at through plain pointers; the count is not atomic, since the game runs on one thread.
#pragma once

#include "engine/pool.h"

#include <boost/smart_ptr/intrusive_ptr.hpp>
#include <boost/smart_ptr/intrusive_ref_counter.hpp>

template <class T> using Ref = boost::intrusive_ptr<T>;

template <class T> struct Shared : engine::Pooled, boost::intrusive_ref_counter<T, boost::thread_unsafe_counter> {
	virtual ~Shared() = default;
};
