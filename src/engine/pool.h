// Places for small objects that come and go by the thousand: what is given back is the next to be taken.
#pragma once

#include <array>
#include <cstddef>
#include <new>
#include <utility>

namespace engine {

class Pool {
public:
	static void *Take(std::size_t size)
	{
		if(size > largest || isWatched)
			return ::operator new(size);
		Place *&first = rows[RowOf(size)];
		if(!first)
			return ::operator new((RowOf(size) + 1) * step);
		return std::exchange(first, first->next);
	}
	static void Give(void *place, std::size_t size)
	{
		if(size > largest || isWatched)
			return ::operator delete(place);
		Place *&first = rows[RowOf(size)];
		first = new(place) Place{first};
	}

private:
	static constexpr std::size_t step = 32, largest = 512;
#ifdef __SANITIZE_ADDRESS__
	static constexpr bool isWatched = true; // which finds out who still looks at what is gone
#else
	static constexpr bool isWatched = false;
#endif
	struct Place {
		Place *next;
	};
	static std::size_t RowOf(std::size_t size) { return (size - 1) / step; }
	static inline thread_local std::array<Place *, largest / step> rows{};
};

// Derive from it to be made there.
struct Pooled {
	static void *operator new(std::size_t size) { return Pool::Take(size); }
	static void *operator new(std::size_t, void *place) { return place; }
	static void operator delete(void *place, std::size_t size) { Pool::Give(place, size); }
};

}
