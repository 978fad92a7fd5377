// The kinds of dice: forwards, backwards, and forwards with a hidden face.
#pragma once

enum class DiceType : int { Normal, Contraflow, Mystery };
