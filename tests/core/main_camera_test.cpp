/*
 * Tests the main camera on a stage that is advanced by hand: how much of the world it shows on
 * screens of different shape, and how shaking moves it and the registered background. Stage,
 * screen size and time scale are global, so the fixture resets them after each test.
 */
#include "core/main_camera.h"

#include "engine/camera.h"
#include "engine/drawing/pictures.h"
#include "engine/stage.h"
#include "engine/time.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace {

struct MainCameraTest : testing::Test {
	~MainCameraTest() override
	{
		Stage::Clear();
		SetScreenSize({1280, 720});
		Time::SetScale(1);
	}
};

}

TEST_F(MainCameraTest, KeepsTheLayoutInSightOnEveryScreen)
{
	Object::Create("Camera").Add<MainCamera>();
	// At least 5.4 up and 9.6 across must be seen from the middle. The narrower side decides: 1440
	// x 1080 needs 9.6 * 1080 / 1440 = 7.2 in height, and 2400 x 1080 gets 5.4 * 2400 / 1080 = 12
	// in width.
	const struct {
		Vec2 screen;
		float halfHeight, halfWidth;
	} cases[] = {
	    {{1920, 1080}, 5.4f, 9.6f}, {{1440, 1080}, 7.2f, 9.6f}, {{2400, 1080}, 5.4f, 12}, {{1280, 1024}, 7.68f, 9.6f}};
	for(const auto &each : cases) {
		SetScreenSize(each.screen);
		Stage::Advance(0.02f);
		EXPECT_FLOAT_EQ(MainCamera::OrthographicSize(), each.halfHeight) << each.screen.x;
		EXPECT_FLOAT_EQ(VisibleWorld().size.x / 2, each.halfWidth) << each.screen.x;
		EXPECT_EQ(MainCamera::IsFatRatio(), each.halfHeight > 5.5f) << each.screen.x;
		// The camera stands at the origin, so the upper right corner of the screen is half the
		// width and height away.
		EXPECT_LT((MainCamera::ScreenToWorldPoint(each.screen) - Vec2{each.halfWidth, each.halfHeight}).Length(),
		          1e-4f);
	}
}

TEST_F(MainCameraTest, ShakesWhileTimeStandsStillAndComesToRest)
{
	MainCamera::ShakeCamera(); // without a scene there is nothing to shake
	Object &camera = Object::Create("Camera");
	camera.Add<MainCamera>();
	Object &background = Object::Create("Background");
	background.SetFrame({});
	MainCamera::RegisterBGRectForShake(&background);
	// With a scale of 0, a shake that followed game time would never move.
	Time::SetScale(0);

	MainCamera::LargeShakeCamera();
	MainCamera::LittleShakeCamera(); // both go on
	float farthest = 0;
	for(int i = 0; i < 60; ++i) {
		Stage::Advance(1 / 60.f);
		farthest = std::max(farthest, std::abs(camera.Position().y));
		// As far as the world seems to move.
		EXPECT_NEAR(background.AnchoredPosition().y * CanvasInWorld.y.y, -camera.Position().y, 1e-4f);
	}
	// Without this, a camera that never shook would pass the checks for rest below.
	EXPECT_GT(farthest, 0.02f);
	EXPECT_EQ(camera.Position(), Vec2());
	EXPECT_EQ(background.AnchoredPosition(), Vec2());
}
