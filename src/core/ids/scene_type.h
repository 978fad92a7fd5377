// The scenes of the game.
#pragma once

enum class SceneType : int { Entry, Title, World, Combat };
