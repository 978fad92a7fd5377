/*
 * Keeps one Picture for each path asked for and composes its pixels when somebody first needs
 * them. Begin starts a frame, and PixelsOf notes that frame in the picture, which is how Drop
 * tells what is out of use. Only pixels are ever let go; the Picture objects stay, so references
 * to them hold even when Refresh measures them anew.
 */
#include "engine/drawing/pictures.h"

#include "engine/drawing/compose.h"
#include "engine/drawing/looks.h"
#include "engine/drawing/sheet.h"
#include "engine/drawing/shelf.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

namespace engine {

// For paths that nobody has described: a question in a gray circle.
static const Look &PlainLook()
{
	static const LookStyle style = [] {
		LookStyle plain;
		plain.settings["size"] = {"96", "96"};
		plain.layers.resize(2);
		plain.layers[0].settings = {{"ellipse", {"84", "84"}}, {"color", {"#8a8499"}}, {"edge", {"4", "#ffffff"}}};
		plain.layers[1].settings = {{"text", {"?"}}, {"high", {"56"}}, {"color", {"#ffffff"}}};
		return plain;
	}();
	static const Look look{&style, {}};
	return look;
}

static const Look &LookFor(std::string_view path)
{
	const Look *look = FindLook(path);
	return look ? *look : PlainLook();
}

class PictureShelf {
public:
	const Picture &Get(std::string_view path)
	{
		auto found = all.find(path);
		if(found == all.end()) {
			// Only the shelf, as a friend, can reach the constructor, which make_unique could not.
			found = all.emplace(path, new Picture(std::string(path))).first;
			Measure(*found->second);
		}
		return *found->second;
	}

	Pixels &PixelsOf(const Picture &picture) const
	{
		picture.lastDrawn = frame;
		if(!picture.pixels)
			picture.pixels = std::make_shared<Pixels>(Compose(LookFor(picture.path), density));
		return *picture.pixels;
	}

	void Begin(float newDensity)
	{
		++frame;
		// Few steps, so that a window that is being resized doesn't have everything made anew all the time.
		newDensity = std::clamp(std::ceil(newDensity * 2 - 0.01f) / 2, 1.f, 2.f);
		// A density of 1.2 has become 1.5 by now; 1, 1.5 and 2 are all there is. The frame has
		// just been counted up, so Drop(frame) takes the pixels of every picture. The other branch
		// looks once in 60 frames and takes only what was not drawn for more than 300, so the
		// total may stay above the limit.
		if(newDensity != density) {
			density = newDensity;
			Drop(frame);
		} else if(frame % 60 == 0 && Bytes() > mostBytes)
			Drop(frame - 300);
	}

	void Refresh()
	{
		// One further than the current frame, so that what was already drawn in it goes too.
		Drop(frame + 1);
		for(auto &[path, picture] : all)
			Measure(*picture);
	}

private:
	static constexpr size_t mostBytes = 48 << 20;

	static void Measure(Picture &picture)
	{
		const Look &look = LookFor(picture.path);
		picture.size = look.Pair("size", {96, 96});
		picture.pivot = look.Pair("pivot", {0.5f, 0.5f});
		picture.top.reset();
	}

	void Drop(long before)
	{
		for(auto &[path, picture] : all)
			if(picture->lastDrawn < before)
				picture->pixels = nullptr;
	}

	size_t Bytes() const
	{
		size_t bytes = 0;
		for(auto &[path, picture] : all)
			if(picture->pixels)
				bytes += picture->pixels->Bytes();
		return bytes;
	}

	std::map<std::string, std::unique_ptr<Picture>, std::less<>> all;
	float density = 1;
	long frame = 0;
};

static PictureShelf &Shelf()
{
	static PictureShelf shelf;
	return shelf;
}

float Picture::Top() const
{
	// Goes down the rows until the middle fifth of one has a pixel at least half opaque. For a
	// size of 100, a pivot at the bottom and a fifth of the rows clear, the result is 80. It is
	// kept until the picture is measured again.
	if(!top) {
		const Sheet &sheet = PixelsFor(*this).Whole();
		const auto IsClear = [](uint32_t pixel) { return pixel >> 24 < 128; };
		int y = 0;
		while(y < sheet.Height() &&
		      std::all_of(sheet.Row(y) + sheet.Width() * 2 / 5, sheet.Row(y) + sheet.Width() * 3 / 5, IsClear))
			++y;
		top = size.y * (1 - pivot.y - static_cast<float>(y) / static_cast<float>(sheet.Height()));
	}
	return *top;
}

const Picture &GetPicture(std::string_view path) { return Shelf().Get(path); }
bool HasPicture(std::string_view path) { return FindLook(path) != nullptr; }

void BeginPictures(float density) { Shelf().Begin(density); }
Pixels &PixelsFor(const Picture &picture) { return Shelf().PixelsOf(picture); }
void RefreshPictures() { Shelf().Refresh(); }

}
