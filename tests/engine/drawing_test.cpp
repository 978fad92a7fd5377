/*
 * Draws with the painter into memory and judges the result by its pixels. Most tests draw on
 * black, where FindLit boxes and counts whatever was lit, so that position, size, clipping and
 * shape come down to a few whole numbers. Others compare a painter that has drawn before with a
 * fresh one, to show that what it keeps between frames never changes the result. The fixture loads
 * looks from a folder of its own, and tests may add files there and call LoadLooks again.
 */
#include "engine/drawing/painter.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/pictures.h"
#include "engine/drawing/shelf.h"
#include "engine/drawing/text.h"
#include "engine/failure.h"
#include "engine/template.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <random>

using namespace engine;

namespace {

constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};

// The pixels that are not black: the box around them and how many there are.
struct Lit {
	// The box starts inside out, so the first lit pixel sets all four sides. Right and top lie one
	// past the last pixel, which makes right - left the width. With nothing lit the values stay as
	// they are here, so an empty Lit means a black frame.
	int left = 1000, bottom = 1000, right = 0, top = 0, count = 0;
	bool operator==(const Lit &) const = default;
};
// Lets a failed expectation print the box and the count instead of raw bytes.
std::ostream &operator<<(std::ostream &out, const Lit &lit)
{
	return out << lit.left << ".." << lit.right << " x " << lit.bottom << ".." << lit.top << ", " << lit.count
	           << " pixels";
}

Lit FindLit(Painter &painter)
{
	Lit lit;
	for(int y = 0; y < static_cast<int>(painter.Size().y); ++y)
		for(int x = 0; x < static_cast<int>(painter.Size().x); ++x)
			if(const Color color = painter.PixelAt(x, y); color.r + color.g + color.b > 0) {
				lit.left = std::min(lit.left, x), lit.right = std::max(lit.right, x + 1);
				lit.bottom = std::min(lit.bottom, y), lit.top = std::max(lit.top, y + 1);
				++lit.count;
			}
	return lit;
}

// A folder of looks for one test; those of the game come back afterwards.
class Drawing : public testing::Test {
protected:
	Drawing()
	{
		std::filesystem::create_directory(folder);
		// The plate's box is larger than its size by 2 on each side and is cut there, so a plate
		// covers exactly 20 * 10 = 200 pixels. Words with a dollar sign are filled from the column
		// of that name in the table below.
		Write("shapes.yaml",
		      "styles:\n"
		      "  plate: {size: [20, 10], layers: [{box: [24, 14], color: $color}]}\n"
		      "  panel: {size: [40, 40], border: 12, layers: [{box: [40, 40], round: 12, color: '#ffffff'}]}\n"
		      "particles:\n"
		      "  sparks: {picture: Plate, burst: 5, rate: 10, duration: 1, life: 2, speed: 0, size: 0.2}\n");
		Write("shapes.csv", "path,style,color\nPlate,plate,#ffffff\nPanel,panel,\n");
		LoadLooks(folder);
	}
	~Drawing() override
	{
		std::filesystem::remove_all(folder);
		LoadLooks(AssetsFolder() + "/looks");
	}
	void Write(const std::string &file, const std::string &text) const { std::ofstream(folder / file) << text; }

	// A random name keeps test processes that run side by side out of each other's folder.
	const std::filesystem::path folder =
	    std::filesystem::temp_directory_path() / ("drawing" + std::to_string(std::random_device()()));
	Painter painter;
};

}

TEST_F(Drawing, PutsPicturesWhereTheirTransformSays)
{
	const Picture &plate = GetPicture("Plate");
	const struct {
		const char *what;
		// The view is applied after the transform. For the camera case the place (20, 15) becomes
		// (2 * 20 + 10, 2 * 15 + 10) = (50, 40), and the scale 0.5 * 2 = 1, so it must light the
		// same pixels as the case that is only moved.
		Affine view, transform;
		Lit lit;
	} cases[] = {
	    {"moved", {}, Affine::From({50, 40}, 0, {1, 1}), {40, 35, 60, 45, 200}},
	    {"turned", {}, Affine::From({50, 40}, 90, {1, 1}), {45, 30, 55, 50, 200}},
	    {"mirrored", {}, Affine::From({50, 40}, 0, {-1, 1}), {40, 35, 60, 45, 200}},
	    {"seen by a camera",
	     {{2, 0}, {0, 2}, {10, 10}},
	     Affine::From({20, 15}, 0, {0.5f, 0.5f}),
	     {40, 35, 60, 45, 200}},
	    {"half outside", {}, Affine::From({0, 0}, 0, {1, 1}), {0, 0, 10, 5, 50}},
	    {"flattened", {}, Affine::From({50, 40}, 0, {0, 1}), {}},
	};
	for(const auto &each : cases) {
		painter.Begin(100, 80);
		painter.SetView(each.view);
		painter.Draw(plate, plate.Natural(), each.transform);
		EXPECT_EQ(FindLit(painter), each.lit) << each.what;
	}
}

// What is drawn often at one size is kept at that size, also while the same picture is drawn at another one.
TEST_F(Drawing, KeepsEachSizeUntilTheFrameIsDone)
{
	Write("shapes.csv", "path,style,color\nWall,wall,\n");
	Write("shapes.yaml", "styles:\n  wall: {size: [40, 20], layers: [{box: [60, 40], color: '#ffffff'}]}\n");
	LoadLooks(folder);
	painter.Begin(200, 200);
	// The walls become 60 by 30 at the bottom and 80 by 40 from y = 100 on, so they do not overlap
	// and their pixels simply add up. Repeated drawing falls on the same pixels and leaves the
	// count alone.
	for(const float scale : {1.5f, 2.f})
		for(int times = 0; times < 3; ++times)
			painter.Draw(GetPicture("Wall"), {{0, 0}, {40, 20}},
			             Affine::From({0, scale > 1.5f ? 100.f : 0}, 0, {scale, scale}));
	EXPECT_EQ(FindLit(painter), (Lit{0, 0, 80, 140, 60 * 30 + 80 * 40}));
}

TEST_F(Drawing, ShowsAPartInsideAClip)
{
	painter.Begin(100, 80);
	// A Box is a corner and a size. Doubling x turns corner 10 and width 40 into 20 and 80.
	const Box place{{10, 10}, {40, 20}};
	EXPECT_EQ(painter.PixelsOf(place, Affine::From({0, 0}, 0, {2, 1})), (Box{{20, 10}, {80, 20}}));
	painter.SetClip({{0, 15}, {100, 100}});
	// A quarter of the picture takes a quarter of the place, x from 10 to 20. The clip cuts off
	// what lies below 15, so y runs from 15 to 30: 10 * 15 = 150 pixels.
	painter.Draw(GetPicture("Plate"), place, {}, {.tint = {}, .part = {{0, 0}, {0.25f, 1}}});
	painter.ClearClip();
	EXPECT_EQ(FindLit(painter), (Lit{10, 15, 20, 30, 150}));
}

TEST_F(Drawing, MixesColors)
{
	// The plate is white, so the tint alone decides its colour. Half of red over blue leaves half
	// of each. Added light stops at 1: the blue would be 0.2 + 1. What is wholly dissolved leaves
	// the ground as it was.
	const struct {
		const char *what;
		Paint paint;
		Color result;
	} cases[] = {
	    {"covers", {.tint = red}, {1, 0, 0, 1}},
	    {"half through", {.tint = red.WithAlpha(0.5f)}, {0.5f, 0, 0.5f, 1}},
	    {"adds light", {.tint = {1, 0.5f, 0.2f, 1}, .additive = true}, {1, 0.5f, 1, 1}},
	    {"burnt away", {.tint = red, .dissolve = 1}, blue},
	};
	for(const auto &each : cases) {
		painter.Begin(40, 40, blue);
		painter.Draw(GetPicture("Plate"), {{0, 0}, {40, 40}}, {}, each.paint);
		const Color color = painter.PixelAt(20, 20);
		EXPECT_NEAR(color.r, each.result.r, 0.01f) << each.what;
		EXPECT_NEAR(color.g, each.result.g, 0.01f) << each.what;
		EXPECT_NEAR(color.b, each.result.b, 0.01f) << each.what;
	}

	painter.Begin(40, 40, blue);
	// Works on what has been drawn up to now. The right half was blue and has become grey, with
	// red equal to blue, while the fill that follows stays pure red.
	painter.Grayscale();
	painter.Fill({{0, 0}, {20, 40}}, {}, red); // later things keep their colour
	EXPECT_EQ(painter.PixelAt(10, 20), red);
	EXPECT_EQ(painter.PixelAt(30, 20).r, painter.PixelAt(30, 20).b);
}

// Half dissolved is half gone, wherever one looks.
TEST_F(Drawing, BurnsEvenly)
{
	painter.Begin(200, 200);
	painter.Draw(GetPicture("Plate"), {{0, 0}, {200, 200}}, {}, {.tint = {}, .dissolve = 0.5f});
	// FindLit counts a pixel however faint it is. Between 0.45 and 0.65 passes, which is 18000 to
	// 26000 of the 40000 pixels.
	EXPECT_NEAR(FindLit(painter).count / 40000., 0.55, 0.1);
}

TEST_F(Drawing, KeepsTheCornersOfPanels)
{
	// Collects the two lower corners, 12 by 12 pixels each like the border in the style, going
	// inward from the left and the right edge. If the panel were stretched as a whole, its round
	// corners would differ between the two sizes.
	const auto Corners = [this](Vec2 size) {
		painter.Begin(300, 300);
		painter.Draw(GetPicture("Panel"), {{50, 50}, size}, {});
		std::vector<float> all;
		for(int y = 0; y < 12; ++y)
			for(int x = 0; x < 12; ++x)
				for(const int fromRight : {0, 1})
					all.push_back(
					    painter.PixelAt(fromRight ? 50 + static_cast<int>(size.x) - 1 - x : 50 + x, 50 + y).r);
		return all;
	};
	const std::vector<float> natural = Corners({40, 40}), wide = Corners({200, 60});
	for(size_t i = 0; i < natural.size(); ++i)
		EXPECT_NEAR(natural[i], wide[i], 0.02f) << i;
	// The painter still holds the wide panel, because it was drawn last: 50 + 200 = 250.
	EXPECT_EQ(FindLit(painter).left, 50);
	EXPECT_EQ(FindLit(painter).right, 250);
}

// Only what changed since the last frame is drawn anew; nobody may ever see that.
TEST_F(Drawing, AFrameDoesNotDependOnThoseBefore)
{
	// The fixed seed gives the same frames on every run, so a failure can be repeated.
	std::mt19937 random(3);
	const auto Among = [&random](float from, float to) {
		return Lerp(from, to, static_cast<float>(random() % 1001) / 1000);
	};
	struct Thing {
		int kind;
		Vec2 at;
		float turn, size;
		Color color;
	};
	std::vector<Thing> things;
	const auto DrawAll = [&things](Painter &onto) {
		onto.Begin(600, 300, {0.2f, 0.2f, 0.2f, 1});
		for(const Thing &thing : things) {
			const Affine transform = Affine::From(thing.at, thing.turn, {thing.size, thing.size});
			if(thing.kind == 0)
				onto.Draw(GetPicture("Panel"), {{0, 0}, {70, 50}}, transform, {.tint = thing.color});
			else if(thing.kind == 1)
				onto.Draw(Text("가나 12", {.size = 20, .color = thing.color}), {}, transform);
			else
				onto.Fill({{0, 0}, {80, 60}}, transform, thing.color);
		}
	};
	for(int frame = 0; frame < 25; ++frame) {
		for(int i = 0; i < 3; ++i) {
			if(things.size() > 12)
				things.erase(things.begin() + random() % things.size());
			// Values in braces are evaluated from left to right, which keeps the order of random
			// numbers fixed. Half of the things are not turned, some reach over the edge, and
			// alpha may exceed 1, so that different ways of drawing come up.
			things.push_back({static_cast<int>(random() % 3),
			                  {Among(-50, 600), Among(-50, 300)},
			                  random() % 2 ? 0 : Among(0, 360),
			                  Among(0.2f, 3),
			                  {Among(0, 1), Among(0, 1), Among(0, 1), Among(0.3f, 1.5f)}});
		}
		// Has no earlier frame to build on and so draws everything. The lasting painter must match
		// it exactly, pixel by pixel, after things were added, and later also removed from the
		// middle of the list.
		Painter fresh;
		DrawAll(painter);
		DrawAll(fresh);
		int different = 0;
		for(int y = 0; y < 300; ++y)
			for(int x = 0; x < 600; ++x)
				different += !(painter.PixelAt(x, y) == fresh.PixelAt(x, y));
		ASSERT_EQ(different, 0) << "frame " << frame;
	}
}

// A large picture that lasts is enlarged only once. That makes no difference to where it lies and how it is lit.
TEST_F(Drawing, KeepsWhatItHasEnlarged)
{
	// Broken positions and sizes put the edges between pixels, where a kept enlargement could
	// easily land a pixel off. The first frame is the measure for the three after it. Pixel (30,
	// 20) lies inside the plate in every combination.
	for(const float at : {10.f, 10.3f, 10.6f, 10.85f})
		for(const float size : {3.f, 3.13f, 3.77f}) {
			const auto Draw = [&] {
				painter.Begin(200, 100);
				painter.Draw(GetPicture("Plate"), {{0, 0}, {20, 10}}, Affine::From({at, at}, 0, {size, size}),
				             {.tint = {1, 0.5f, 0, 1}});
				return FindLit(painter);
			};
			const Lit first = Draw();
			for(int again = 0; again < 3; ++again)
				EXPECT_EQ(Draw(), first) << at << ", " << size;
			EXPECT_NEAR(painter.PixelAt(30, 20).g, 0.5f, 0.01f);
		}
}

// Only what has changed is sent to a window, which must show the same as one that was sent everything.
TEST_F(Drawing, AWindowShowsTheWholeFrame)
{
	// This driver of SDL needs no screen, so the test also runs where there is none.
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
	const Text text("가나 12", {.size = 30});
	const auto Draw = [&text](Painter &onto, float at) {
		onto.Begin(400, 200, blue);
		// The same number moves the panel and turns it, so between frames it leaves one region and
		// enters another.
		onto.Draw(GetPicture("Panel"), {{0, 0}, {70, 50}}, Affine::From({at, at / 2}, at, {1, 1}));
		onto.Draw(text, {}, Affine::From({200 - at / 2, 90}, 0, {1, 1}));
	};
	// The frame is 400 by 200, so the window shows it at once, one and a half times and twice its
	// size.
	for(const int width : {400, 600, 800}) {
		const std::unique_ptr<SDL_Window, void (*)(SDL_Window *)> window(
		    SDL_CreateWindow("", 0, 0, width, width / 2, 0), SDL_DestroyWindow);
		const auto Shown = [&window] {
			const SDL_Surface *surface = SDL_GetWindowSurface(window.get());
			const auto *first = static_cast<const char *>(surface->pixels);
			// Has to be a copy: the second painter shows its frame in the same window and writes
			// over these pixels.
			return std::string(first, first + surface->h * surface->pitch);
		};
		Painter again;
		// Three different frames go to one window. The last is the one that the fresh painter
		// shows below, so anything left over from the first two would make a difference.
		for(const float at : {30.f, 45.f, 300.f}) {
			Draw(again, at);
			again.Show(window.get());
		}
		const std::string changed = Shown();
		Painter fresh;
		Draw(fresh, 300);
		fresh.Show(window.get());
		EXPECT_EQ(changed, Shown()) << width;
		// Guards against two windows that are equally empty. Blue is the first byte of a pixel
		// here and red the third.
		const auto *corner = reinterpret_cast<const uint8_t *>(changed.data());
		EXPECT_EQ(corner[0], 255) << "blue";
		EXPECT_EQ(corner[2], 0) << "red";
	}
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST_F(Drawing, SavesWhatCanBeSeen)
{
	painter.Begin(64, 32, red);
	const std::string file = folder / "frame.png";
	painter.Save(file);
	EXPECT_GT(std::filesystem::file_size(file), 50u);
	// The folder "nowhere" does not exist, and saving does not create it: the failure must reach
	// the caller.
	EXPECT_THROW(painter.Save(folder / "nowhere" / "frame.png"), std::runtime_error);
}

TEST(Texts, BreakAtSpacesAndLongWordsAnywhere)
{
	// Widths are counted in syllables to be independent of the font's measures. This relies on the
	// syllables used here being equally wide.
	const float syllable = MeasureText("가", {}).x;
	const struct {
		const char *text;
		float width; // in syllables
		int lines;
		float widest;
	} cases[] = {
	    {"가나 다라 마바", 0, 1, 0},    {"가나 다라 마바", 5.5f, 2, 0}, {"가나 다라 마바", 2.5f, 3, 2},
	    {"가나다라마바사", 3.5f, 3, 3}, {"가\n\n나", 0, 3, 1},          {"가나   ", 2.2f, 1, 2},
	};
	// Width 0 sets no limit, and widest 0 means that it is not checked. With room for 2.5
	// syllables each word gets its own line, 2 wide, because the space at the break does not
	// count. Seven syllables without a space break into 3 + 3 + 1. An empty line counts as a line,
	// and spaces at the end do not start a new one.
	for(const auto &each : cases) {
		const Text text(each.text, {}, each.width * syllable);
		EXPECT_EQ(text.LineCount(), each.lines) << each.text;
		if(each.widest > 0) {
			EXPECT_NEAR(text.Size().x, each.widest * syllable, 0.1f) << each.text;
		}
	}
	EXPECT_EQ(Text("가나 a\xff").Length(), 5); // characters, and a mark for what is broken
}

TEST(Texts, KnowWhereEachCharacterIs)
{
	const Text text("가나 다라\n마", {.size = 20, .color = {}}, 60);
	const Box area{{100, 100}, {200, 100}};
	// Goes up to and including Length, because there is also a mark behind the last character. A
	// point just right of a mark must lead back to the same index, so that clicking and marking
	// agree.
	for(int i = 0; i <= text.Length(); ++i) {
		const Box mark = text.MarkBefore(i, area);
		EXPECT_EQ(text.CharacterAt(mark.Center() + Vec2{0.5f, 0}, area), i);
		EXPECT_TRUE(area.Contains(mark.min)) << i;
	}
	// Character 3 is the first after the space and has moved to the second line. y grows upward,
	// so that line has the smaller value.
	EXPECT_LT(text.MarkBefore(3, area).min.y, text.MarkBefore(0, area).min.y);
}

TEST(Texts, AreTypedCharacterByCharacter)
{
	Painter painter;
	const Text text(std::vector<TextRun>{{"가나", {.size = 30, .color = red}},
	                                     {"다라", {.size = 30, .color = blue, .bold = true}}});
	// Starts below zero so that the empty text, with no pixel lit, passes the first comparison
	// too. Every further character must light more, also across the border between the two runs.
	int before = -1;
	for(int shown = 0; shown <= 4; ++shown) {
		painter.Begin(200, 50);
		painter.Draw(text, {{0, 0}, {200, 50}}, {}, {}, shown);
		const int lit = FindLit(painter).count;
		EXPECT_GT(lit, before);
		before = lit;
	}
	painter.Begin(200, 50);
	// Without a number of characters the whole text is drawn, the same as with all four shown.
	painter.Draw(text, {{0, 0}, {200, 50}}, {});
	EXPECT_EQ(FindLit(painter).count, before);
}

TEST_F(Drawing, TellsWhereALookIsWrong)
{
	const struct {
		const char *file, *text, *problem;
	} cases[] = {
	    {"bad.yaml", "colors:\n  red: '#zz0000'\n", "bad.yaml:2: \"#zz0000\" is no colour"},
	    {"bad.yaml", "styles:\n  x:\n    layers:\n      - {box: [1]}\n", "bad.yaml:4: \"box\" takes 2 values"},
	    {"bad.yaml", "styles:\n  x:\n    layers: [{bocks: [1, 2]}]\n",
	     "bad.yaml:3: nobody knows the setting \"bocks\""},
	    {"bad.yaml", "styles:\n  x:\n    layers: []\n  x:\n    layers: []\n",
	     "bad.yaml:5: there is a style \"x\" already"},
	    {"bad.yaml", "styles: [\n", "bad.yaml:2: "},
	    {"bad.csv", "path,style\nA,plate\nB,plait\n", "bad.csv:3: there is no style \"plait\""},
	    {"bad.yaml", "styles:\n  x: {layers: [{part: plait}]}\n", "bad.yaml:2: there is no style \"plait\""},
	    {"bad.yaml", "styles:\n  x: {layers: [{part: x}]}\n", "bad.yaml:2: \"x\" is a part of itself"},
	    {"bad.csv", "path,style,color\nA,plate,rot\n", "bad.csv:2: there is no colour \"rot\""},
	    {"bad.csv", "path,style\nPlate,plate\nPlate,plate\n", "bad.csv:2: \"Plate\" has a row already"},
	};
	for(const auto &each : cases) {
		Write(each.file, each.text);
		try {
			LoadLooks(folder);
			ADD_FAILURE() << each.problem;
		} catch(const DataError &failure) {
			EXPECT_NE(std::string(failure.what()).find(each.problem), std::string::npos) << failure.what();
		}
		std::filesystem::remove(folder / each.file);
		EXPECT_TRUE(HasPicture("Plate")); // what was read before stays
	}
}

// A body is a style that rows choose; what it says fills the gaps that they leave.
TEST_F(Drawing, PutsFiguresTogetherFromParts)
{
	// Small shows how the parts work together. The row's 20 replaces the 4 that slim gives as its
	// width, and 0.5 shrinks the body about (0, -20), its foot. So 20 by 40 becomes 10 by 20 and
	// still stands on the ground, from y = 0 to 20 in the frame: 200 pixels. Slim leaves both
	// columns empty and gets width 4 and height 1 from the styles.
	Write("parts.yaml",
	      "styles:\n"
	      "  figure: {size: [40, 40], tall: 1, layers: [{layers: [{part: $body}], scale: [$tall, $tall], "
	      "about: [0, -20]}]}\n"
	      "  slim: {wide: 4, layers: [{box: [$wide, 40], color: '#ffffff'}]}\n"
	      "  lowered: {size: [40, 40], layers: [{layers: [{box: [10, 10], at: [0, 30], color: '#ffffff'}], "
	      "at: [0, -20]}]}\n"
	      "  window: {size: [40, 40], layers: [{layers: [{box: [80, 80], color: '#ffffff'}], within: [20, 10]}]}\n"
	      "  framed: {size: [40, 40], layers: [{picture: Stout, scale: [0.5, 0.5], at: [0, 10]}]}\n");
	Write("parts.csv", "path,style,body,wide,tall\nNobody,figure\nSlim,figure,slim\nStout,figure,slim,20\n"
	                   "Small,figure,slim,20,0.5\nLowered,lowered\nWindow,window\nFramed,framed\n");
	LoadLooks(folder);
	// An ellipse of 20 by 10 has an area of about 157. The 172 pixels include those on its rim
	// that are only partly covered.
	const std::pair<const char *, Lit> cases[] = {
	    {"Nobody", {}},
	    {"Slim", {18, 0, 22, 40, 160}},
	    {"Stout", {10, 0, 30, 40, 800}},
	    {"Small", {15, 0, 25, 20, 200}},    // stands on the same ground
	    {"Lowered", {15, 25, 25, 35, 100}}, // nothing of it was cut before it was moved
	    {"Window", {10, 15, 30, 25, 172}},  // an ellipse of it is left
	    {"Framed", {15, 20, 25, 40, 200}},  // another picture, half as large and higher up
	};
	for(const auto &[path, lit] : cases) {
		painter.Begin(40, 40);
		BeginPictures(1);
		painter.Draw(GetPicture(path), {{0, 0}, {40, 40}}, {});
		EXPECT_EQ(FindLit(painter), lit) << path;
	}
	// Measured from the middle of the picture: the full body reaches 20 above it, the halved one
	// just up to it.
	EXPECT_EQ(GetPicture("Slim").Top(), 20);
	EXPECT_EQ(GetPicture("Small").Top(), 0);
}

TEST_F(Drawing, FindsALookForEveryPath)
{
	// A star takes the place of one part of a path, so Thing/77 has a look and Thing/77/2 has
	// none. The last column sends portraits to the figures: Portrait/Elf/2 is found because
	// Figure/Elf/2 has a row.
	Write("more.csv", "path,style,color,like\nFigure/Elf,plate,#ff0000,\nFigure/Elf/2,plate,#ff00ff,\nThing/"
	                  "*,plate,#00ff00,\nPortrait/*,panel,#0000ff,Figure\n");
	LoadLooks(folder);
	EXPECT_TRUE(HasPicture("Figure/Elf_3")); // in other clothes
	EXPECT_TRUE(HasPicture("Thing/77"));
	EXPECT_TRUE(HasPicture("Portrait/Elf"));
	EXPECT_TRUE(HasPicture("Portrait/Elf/2")); // in another colour
	EXPECT_FALSE(HasPicture("Thing/77/2"));
	// Asking for a picture that has no look does not fail. Something clearly visible is drawn for
	// it, covering more than 3000 of the 10000 pixels, while HasPicture still says no.
	for(const char *path : {"", "Figure/Dwarf", "../../etc/passwd", "/etc/passwd"}) {
		EXPECT_FALSE(HasPicture(path));
		painter.Begin(100, 100);
		painter.Draw(GetPicture(path), {{0, 0}, {100, 100}}, {});
		EXPECT_GT(FindLit(painter).count, 3000) << path;
	}
}

TEST_F(Drawing, ParticlesComeAndGo)
{
	Particles particles("sparks");
	EXPECT_FALSE(particles.IsAlive());
	const auto CountLit = [&] {
		painter.Begin(200, 200);
		// One unit becomes 100 pixels with the origin in the middle of the frame, so a spark of
		// size 0.2 is about 20 pixels wide.
		painter.SetView({{100, 0}, {0, 100}, {100, 100}});
		particles.Draw(painter, {});
		return FindLit(painter).count;
	};
	particles.Play();
	particles.Step(0.5f);
	EXPECT_GT(CountLit(), 0);
	particles.StopEmitting();
	EXPECT_TRUE(particles.IsAlive()); // those in the air live on
	// Sparks live for 2 seconds and none has been added since the stop, so 2.1 seconds outlast
	// even the youngest.
	particles.Step(2.1f);
	EXPECT_FALSE(particles.IsAlive());
	EXPECT_EQ(CountLit(), 0);

	particles.Play();
	// Four seconds in all: the last sparks come at 1 second and are gone by 3, without anybody
	// calling StopEmitting.
	for(int i = 0; i < 40; ++i)
		particles.Step(0.1f);
	EXPECT_FALSE(particles.IsAlive()); // its second is over, and the last of them is gone

	EXPECT_NO_THROW(Particles("unheard of").Play());
}
