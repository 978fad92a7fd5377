// The oaths that are chosen for a run, and how hard they make it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

enum class MagnaCartaID : int;

struct MagnaCartaOption {
	int difficulty = 0;
	std::vector<MagnaCartaID> magnaCartaIDs; // in the order in which they were chosen

	bool Contains(MagnaCartaID id) const;
	void Add(MagnaCartaID id); // takes back those that can't be sworn together with it
	void Remove(MagnaCartaID id);
	void Reset() { *this = {}; }

	std::string Serialize() const;
	// At today's prices. Empty when the text is, or when it names an oath that the game no longer offers.
	static MagnaCartaOption Deserialize(std::string_view data);
};
