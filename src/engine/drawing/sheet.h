// Pixels in memory, row by row from the top. Colours are multiplied by their opacity, blue in the lowest byte.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// In sixteenths, how far a pixel is lifted before its colour is cut to whole steps. It differs between neighbours, so
// that faint gradients show no bands.
constexpr uint8_t ditherLift[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};

class Sheet {
public:
	Sheet(int width, int height);

	int Width() const { return width; }
	int Height() const { return height; }
	// A clear pixel lies around the sheet, so that its edges stay soft when it is turned: -1 and Width() may be read.
	int Stride() const { return width + 2; }
	uint32_t *Row(int y) { return pixels.data() + (y + 1) * Stride() + 1; }
	const uint32_t *Row(int y) const { return pixels.data() + (y + 1) * Stride() + 1; }

	uint32_t Id() const { return id; } // no two sheets ever have the same
	size_t Bytes() const { return pixels.size() * sizeof(uint32_t); }

	bool opaque = false; // no pixel lets anything through

private:
	int width, height;
	uint32_t id;
	std::vector<uint32_t> pixels;
};

void Save(const Sheet &sheet, const std::string &pngFile);

// A picture ready to be drawn at any size: the sheet, and smaller ones, made as they are needed.
class Pixels {
public:
	explicit Pixels(Sheet whole) { levels.push_back(std::make_unique<Sheet>(std::move(whole))); }
	const Sheet &Whole() const { return *levels.front(); }
	const Sheet &Level(int halvings);
	// The whole at exactly this size. Null until it has been asked for twice in a row: what grows needs a new one each
	// time.
	std::shared_ptr<const Sheet> Sized(int width, int height);
	size_t Bytes() const;

	float density = 1; // pixels in a unit of the canvas
	// How far the corners and edges reach that keep their size, in units of the canvas.
	struct {
		float left = 0, right = 0, top = 0, bottom = 0;
	} border;

private:
	std::vector<std::unique_ptr<Sheet>> levels;
	std::shared_ptr<const Sheet> sized; // a frame may still need the one before
	int lastWidth = 0, lastHeight = 0;
};

}
