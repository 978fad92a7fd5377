// Who has stood against the party in the present fight, also those who have left since.
#pragma once

#include <vector>

enum class CharacterID : int;

namespace Master_Combat {
inline std::vector<CharacterID> opponents;
}
