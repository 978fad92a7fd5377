// The tables of looks: which emoji and shapes make a picture, and what particles are like.
//
// The .yaml files name colours, styles and particles. A style is a picture with gaps, written $name:
//
//     styles:
//       icon:
//         size: [96, 96]
//         color: gold                                  # fills the gap $color of looks that say nothing
//         layers:
//           - {ellipse: [90, 90], color: $color *0.7}
//           - {emoji: $emoji, high: 70}                # left out where nothing fills the gap
//
// The .csv files list the pictures, a path a row; their other columns fill the gaps. "Sprite/Artifact/*" is for all of
// a family that have no row of their own; with "Character" in its column "like" it takes what the row
// "Character/Elf" has for "Portrait/Elf".
#pragma once

#include "engine/geometry.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Words = std::vector<std::string>;
using Settings = std::map<std::string, Words, std::less<>>;

// One emoji or shape of a picture, or a group of them.
struct LookLayer {
	Settings settings;
	std::vector<LookLayer> layers;
	int line = 0;
};

struct LookStyle {
	Settings settings;
	std::vector<LookLayer> layers;
	std::string file;
	int line = 0;
};

struct Look {
	const LookStyle *style = nullptr;
	std::map<std::string, std::string, std::less<>> values;

	// The word itself, or what fills the gap that it stands for; null when nothing does.
	const std::string *Fill(const std::string &word) const;
	// Of the style, with their gaps filled.
	Vec2 Pair(std::string_view setting, Vec2 usual) const;
};

// The numbers of a setting; those with gaps that the look doesn't fill are left out.
std::vector<float> ReadNumbers(const Settings &settings, std::string_view name, const Look &look);

struct ParticleRecipe {
	std::string picture;
	std::vector<Color> colors; // over the life of a particle
	float rate = 0;            // of particles a second
	float burst = 0;           // particles at the start
	float duration = 0;        // of emitting; 0 goes on until it is stopped
	float drag = 0;            // part of its speed that a particle loses in a second
	float grow = 1;            // how many times as large it is in the end
	Vec2 area;                 // width and height of where they begin, in units of the world
	Vec2 gravity;
	Vec2 fade{0.1f, 0.3f}; // parts of its life in which a particle appears and disappears
	// From, to: drawn anew for each particle.
	Vec2 life{1, 1}, size{0.3f, 0.3f}, speed, direction{0, 360}, angle, turn;
	bool additive = false, prewarm = false;
	bool mixed = false; // each particle keeps one of the colours
};

const LookStyle *FindStyle(std::string_view name); // null where there is none
// What a path looks like, by its own row or that of its family; null where there is none.
const Look *FindLook(std::string_view path);
std::shared_ptr<const ParticleRecipe> FindParticleRecipe(std::string_view name);

// "#rrggbb", "#rrggbbaa", a name or a gap, then any of *0.7 (darker), +0.3 (nearer to white), /0.5 (less opaque).
// These two throw a std::runtime_error that says what is wrong.
Color ReadColor(const std::string &text, const Look &look);
float ReadNumber(const std::string &text);

}
