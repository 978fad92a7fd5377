// What the game keeps of whoever is signed in. When they sign out, it is again what it was when the program began.
//
//     static Data_Inventory inventory;
//     static const OfPlayer profile(inventory);
#pragma once

#include <functional>
#include <vector>

class OfPlayer {
public:
	template <class... Values> explicit OfPlayer(Values &...values)
	{
		(All().push_back([&values, first = values] { values = first; }), ...);
	}
	static void ForgetAll()
	{
		for(const auto &forget : All())
			forget();
	}

private:
	static std::vector<std::function<void()>> &All()
	{
		static std::vector<std::function<void()>> all;
		return all;
	}
};
