/*
 * Builds small trees of objects on the stage and checks what becomes of them in a 1280 by 720
 * picture: the order in which visuals lie, what tint, opacity, light, mask and grayscale do to a
 * colour, and how a canvas fits the screen. SeenInTheMiddle asks which visuals lie at (640, 360),
 * and Middle paints the stage and reads that same pixel; a patch at the origin covers it. Stage
 * and screen size are shared by the whole process, so the fixture puts both back after each test.
 */
#include "engine/camera.h"
#include "engine/program.h"
#include "engine/stage.h"
#include "engine/template.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// Two units wide, in its colour.
struct Patch : Visual {
	void Draw(Painter &painter, const Paint &paint) const override
	{
		painter.Fill({{-1, -1}, {2, 2}}, GetObject().World(), paint.tint);
	}
};

struct VisualTest : testing::Test {
	~VisualTest() override
	{
		Stage::Clear();
		SetScreenSize({1280, 720});
	}
	static Patch &Add(const char *name, Object *parent = nullptr, int order = 0)
	{
		Patch &patch = Object::Create(name, parent).Add<Patch>();
		patch.GetObject().SetFrame({.size = {2, 2}});
		patch.order = order;
		return patch;
	}
	static Object &Group(Object *parent, std::optional<Layer> layer, int order)
	{
		Object &object = Object::Create("Group", parent);
		SortingGroup &group = object.Add<SortingGroup>();
		group.layer = layer;
		group.order = order;
		return object;
	}
	static std::vector<Visual *> SeenInTheMiddle()
	{
		return VisualsAt({{640, 360}}, [](const Visual &) { return true; }).front();
	}
	// Red, green and blue in the middle of the picture, from 0 to 9.
	static std::string Middle()
	{
		Painter painter;
		painter.Begin(1280, 720);
		DrawStage(painter);
		const Color color = painter.PixelAt(640, 360);
		std::string text;
		// Nine steps hide small errors of rounding: 0.67 * 9 = 6.03 becomes 6, and 0.33 * 9 = 2.97
		// becomes 3.
		for(const float part : {color.r, color.g, color.b})
			text += std::to_string(static_cast<int>(std::lround(part * 9)));
		return text;
	}
};

}

TEST_F(VisualTest, LiesWhereLayersGroupsAndOrdersPutIt)
{
	Object &screen = Object::Create("Screen");
	screen.Add<Canvas>();
	Add("widget", &screen);
	Add("figureOnScreen", &Group(&screen, Layer::Canvas, 3));
	Add("last", nullptr, 1);
	// The order of a group goes before the orders inside it: foe has 99 but lies in a group of 0,
	// so it stays below the hero's group of 10.
	Object &hero = Group(nullptr, Layer::Figures, 10), &foe = Group(nullptr, Layer::Figures, 0);
	Add("heroArm", &hero, 2);
	// Without a layer of its own the group counts as one thing of order 1 within the hero, so the
	// head's 50 can't lift it over the arm's 2.
	Object &heroBody = Group(&hero, std::nullopt, 1);
	Add("heroHead", &heroBody, 50);
	Add("heroTrunk", &heroBody);
	Add("foe", &foe, 99);
	Add("first");
	Add("second");
	Add("hidden").GetObject().SetActive(false);
	Add("off").SetEnabled(false);

	std::string all;
	std::vector<Visual *> visuals = SeenInTheMiddle();
	// The topmost comes first in the answer, and the expected text is written from the bottom up.
	std::reverse(visuals.begin(), visuals.end());
	for(const Visual *visual : visuals)
		all += visual->GetObject().Name() + " ";
	EXPECT_EQ(all, "first second last foe heroTrunk heroHead heroArm widget figureOnScreen ");
}

TEST_F(VisualTest, TakesOverWhatLiesAboveIt)
{
	Object &above = Object::Create("Above");
	Patch &patch = Add("Patch", &above);
	EXPECT_EQ(Middle(), "999");
	patch.color = {1, 0.67f, 0.33f, 1};
	EXPECT_EQ(Middle(), "963");
	// Only red is halved: 9 * 0.5 = 4.5, which rounds to 5.
	above.Add<Tint>().color = {0.5f, 1, 1, 1};
	EXPECT_EQ(Middle(), "563");
	OpacityGroup &opacity = above.Add<OpacityGroup>();
	opacity.opacity = 0.5f; // on black
	EXPECT_EQ(Middle(), "231");
	opacity.SetEnabled(false);
	Light &night = Object::Create("Night").Add<Light>();
	night.color = {1, 1, 0, 1};
	EXPECT_EQ(Middle(), "560");
	// The patch isn't on this layer, so the light no longer takes its blue away.
	night.layers = {Layer::Figures};
	EXPECT_EQ(Middle(), "563");

	Object &window = Object::Create("Window");
	window.SetFrame({});
	window.SetSize({4, 1});
	window.Add<Mask>();
	above.SetParent(&window);
	EXPECT_EQ(Middle(), "563");
	EXPECT_EQ(SeenInTheMiddle().size(), 1u);
	// The window is 1 high, so it now spans 0.3 to 1.3.
	window.SetPosition({0, 0.8f}); // the patch still reaches the middle, the window doesn't
	above.SetPosition({0, 0});
	EXPECT_EQ(Middle(), "000");
	EXPECT_TRUE(SeenInTheMiddle().empty());
}

TEST_F(VisualTest, LosesItsColoursWithTheWorldButNotOnACanvas)
{
	Camera &camera = Object::Create("Camera").Add<Camera>();
	camera.grayscale = 1;
	Add("Patch").color = {1, 0, 0, 1};
	const std::string gray = Middle();
	EXPECT_TRUE(gray[0] == gray[1] && gray[1] == gray[2]) << gray;
	camera.postProcessing = false;
	EXPECT_EQ(Middle(), "900");
	camera.postProcessing = true;
	Add("Widget", &Group(nullptr, Layer::Canvas, 0)).color = {0, 0, 1, 1};
	EXPECT_EQ(Middle(), "009");
}

TEST_F(VisualTest, ACanvasFillsTheScreenWhereverTheCameraLooks)
{
	Object &eye = Object::Create("Camera");
	eye.Add<Camera>();
	Object &canvas = Object::Create("Canvas");
	canvas.Add<Canvas>();
	Frame corner;
	corner.anchorMin = corner.anchorMax = {1, 1};
	Object &badge = Object::Create("Badge", &canvas);
	badge.SetFrame(corner);
	// The second screen is wider, so the canvas grows to 1560 by 720. The third has the first
	// one's shape with twice the pixels, so the canvas is 1280 by 720 again.
	for(const Vec2 screen : {Vec2{1280, 720}, Vec2{1560, 720}, Vec2{2560, 1440}}) {
		SetScreenSize(screen);
		// The camera moves on in every round, so a canvas that stayed where it was would lose its
		// corner.
		eye.SetPosition(eye.Position() + Vec2{3, -1});
		Program::StepFrame(1 / 60.f);
		EXPECT_NEAR(canvas.Area().size.y, 720, 0.01f);
		EXPECT_NEAR(canvas.Area().size.x, 720 * screen.x / screen.y, 0.01f);
		EXPECT_LT((WorldToScreen(badge.Position()) - screen).Length(), 0.01f);
		EXPECT_LT((ScreenToWorld(WorldToScreen({1, 2})) - Vec2{1, 2}).Length(), 1e-4f);
	}
}
