// Characters that stand on a screen, as they do in a fight.
#pragma once

struct Figure;
enum class CharacterID : int;
namespace engine {
class Object;
}

// Looks to the right, and lies above the widgets in that order. Null where there are no figures.
Figure *StandOnScreen(engine::Object &place, CharacterID id, int order, float scale = 50);
