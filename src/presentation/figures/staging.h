// How scenes move figures about the stage. Whoever is missing is passed over, and the scene goes on.
#pragma once

#include "characters/words.h"
#include "core/sound.h"

#include <string_view>

class Graphic_Character;

Graphic_Character *FigureOf(const Who *who);
void Cue(const Who *who, std::string_view cue); // a moment that the figure's kind knows by name
void Face(const Who *who, CharacterSide side);  // as those of a side do
void Hide(Who *who);                            // with the display

// Somebody who is only seen: the rules know nothing of them.
Who *Invite(CharacterID id, CharacterSide side, engine::Vec2 at, int order = 0);

void PlayMusic(Sound_Combat::BGMID music, bool loops = true);
