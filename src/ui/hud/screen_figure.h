// Characters that stand on a screen, as they do in a fight.
#pragma once

#include <optional>

struct Figure;
enum class CharacterID : int;
namespace engine {
class Object;
}

// Looks to the right, and lies among the widgets where its place does. It wears what the player has chosen, unless a
// skin is given. Null where there are no figures.
Figure *StandOnScreen(engine::Object &place, CharacterID id, float scale = 50, std::optional<int> skin = {});
