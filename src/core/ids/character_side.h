// The side a character fights on.
#pragma once

enum class CharacterSide : int { Ally, Enemy, Nuetral };
