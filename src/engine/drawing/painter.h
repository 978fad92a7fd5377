// Draws a frame: pictures, boxes and texts in the order of the calls, the same with a window and without one.
// The calls only note what is to be drawn; the pixels are made when the frame is shown, saved or looked at.
#pragma once

#include "engine/geometry.h"

#include <memory>
#include <string>

struct SDL_Window;

namespace engine {

class Picture;
class Text;

// How something is put onto the frame.
struct Paint {
	Color tint;               // its colours are multiplied by this one: for fading, for light
	bool additive = false;    // adds light to what is below, like fire and magic
	float dissolve = 0;       // 0 is whole, 1 burnt away
	Box part{{0, 0}, {1, 1}}; // only this part of it shows, in fractions from its lower left: for gauges
};

class Painter {
public:
	Painter(); // opens the fonts and reads the looks; throws with the name of what is missing or wrong
	~Painter();
	Painter(const Painter &) = delete;
	Painter &operator=(const Painter &) = delete;

	void Begin(int width, int height, Color background = {0, 0, 0, 1});
	Vec2 Size() const; // of the frame, in pixels

	// Maps the coordinates of everything drawn after this to pixels, which count from the lower left corner, y up.
	void SetView(const Affine &view);
	// Only this box of pixels can change from now on, see PixelsOf.
	void SetClip(const Box &pixels);
	void ClearClip();
	// The pixels that a box covers in the present view; of one that is turned, the box around it.
	Box PixelsOf(const Box &place, const Affine &transform) const;

	// The picture fills the place, which the transform puts into the view. A panel keeps its corners at any size.
	void Draw(const Picture &picture, const Box &place, const Affine &transform, const Paint &paint = {});
	// The text lies in the area as its alignment says; characters limits how many of them show, for text being typed.
	void Draw(const Text &text, const Box &area, const Affine &transform, const Paint &paint = {}, int characters = -1);
	void Fill(const Box &place, const Affine &transform, Color color, bool additive = false);
	void FillGradient(const Box &place, const Affine &transform, Color bottom, Color top);
	// Takes the colour out of everything drawn so far: 1 is black and white.
	void Grayscale(float amount = 1);

	// These end the frame; it can be shown, saved and looked at as often as wanted until the next one begins.
	void Show(SDL_Window *window);
	void Save(const std::string &pngFile);
	Color PixelAt(int x, int y); // from the lower left

private:
	struct Frame;
	std::unique_ptr<Frame> frame;
};

}
