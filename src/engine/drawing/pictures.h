// Pictures by path. Each is put together from the emoji font and simple shapes, as the tables under assets/looks say.
#pragma once

#include "engine/geometry.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Pixels;

// Sizes of pictures and texts, and the places they are drawn into, are in units of the canvas, which is 1280 by 720.
// This transform after that of an object puts them into the world, whose view is 10.8 units high.
constexpr Affine CanvasInWorld{{10.8f / 720, 0}, {0, 10.8f / 720}, {}};

// What a path looks like. Its pixels are made when it is first drawn and may be let go while nobody draws it.
class Picture {
public:
	const std::string &Path() const { return path; }
	Vec2 Size() const { return size; } // as it was meant to be seen
	// Where it lies when its pivot is on the origin. A figure stands on its pivot, all else turns about its middle.
	Box Natural() const { return {-size * pivot, size}; }
	// How high its middle reaches above its pivot, such as the head of a figure that holds a spear.
	float Top() const;

private:
	friend class PictureShelf;
	explicit Picture(std::string path) : path(std::move(path)) {}

	std::string path;
	Vec2 size, pivot;
	mutable std::shared_ptr<Pixels> pixels; // while it is in use
	mutable long lastDrawn = 0;
	mutable std::optional<float> top;
};

// Never fails: a path without a look of its own gets that of its family ("Sprite/Artifact/*"), else a plain default.
// The same path gives the same picture, which lives as long as the program.
const Picture &GetPicture(std::string_view path);
// Whether the path or its family has a look, so that the picture is more than the plain default.
bool HasPicture(std::string_view path);

// Reads the tables of looks in a folder, in place of those that were there. A table that can't be read is a DataError.
// Without this call the looks of the game are read when the first picture is asked for.
void LoadLooks(const std::string &folder);

}
