// Characters that stand on a screen, as they do in a fight.
#pragma once

struct Figure;
enum class CharacterID : int;
namespace engine {
class Object;
}

// Looks to the right, and lies among the widgets where its place does. Null where there are no figures.
Figure *StandOnScreen(engine::Object &place, CharacterID id, float scale = 50);
