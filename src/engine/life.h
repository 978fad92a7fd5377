// Handles that read as null once the thing they point at is gone.
#pragma once

#include "engine/ref.h"

#include <stdexcept>
#include <type_traits>

namespace engine {

struct Life : boost::intrusive_ref_counter<Life, boost::thread_unsafe_counter> {
	bool over = false;
};

// Something that Weak handles may point at.
class Mortal {
public:
	Mortal() = default;
	Mortal(const Mortal &) = delete;
	Mortal &operator=(const Mortal &) = delete;

	const Ref<Life> &GetLife() const
	{
		if(!life)
			life = new Life;
		return life;
	}
	bool IsOver() const { return life && life->over; }

protected:
	~Mortal() { EndLife(); }
	// From here on every handle reads as null, even while the memory is still in use.
	void EndLife() const { GetLife()->over = true; }

private:
	mutable Ref<Life> life;
};

template <class T> class Weak {
public:
	Weak() = default;
	Weak(std::nullptr_t) {}
	Weak(T *thing) : thing(thing)
	{
		if(thing)
			life = thing->GetLife();
	}
	template <class U, class = std::enable_if_t<std::is_convertible_v<U *, T *>>> Weak(const Weak<U> &other)
	    : Weak(other.Get())
	{
	}

	T *Get() const { return life && !life->over ? thing : nullptr; }
	// Whoever follows a handle without asking fails when the thing is gone.
	T *operator->() const { return &**this; }
	T &operator*() const
	{
		if(T *present = Get())
			return *present;
		throw std::logic_error("what was wanted is gone");
	}
	explicit operator bool() const { return Get() != nullptr; }
	operator T *() const { return Get(); }

private:
	T *thing = nullptr;
	Ref<Life> life;
};

}
