/*
 * Pins down the numbers that a seeded stream draws, and how the streams of a run are seeded, saved
 * and restored. A stream is fully described by its seed and its count of draws. Global_Random
 * holds one stream for each SeedType; Init takes them from the saved text or seeds them from the
 * stream 생성기. That state is shared by the whole process, so the fixture clears it after each test.
 */
#include "core/random.h"

#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "core/local_save.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

namespace {

using Stream = Global_Random::RandomClass;

std::vector<int> Draws(Stream &stream, int count)
{
	std::vector<int> draws;
	for(int i = 0; i < count; ++i)
		draws.push_back(stream.Next());
	return draws;
}

// Runs that were saved long ago go on with exactly these numbers.
TEST(RandomStream, DrawsTheSameNumbersForEver)
{
	struct Case {
		int seed;
		std::vector<int> draws;
	};
	// The smallest int has no positive counterpart and draws like the largest. Both differ from
	// seed 0 only in the third number, 1649316172 against 1649316166.
	const Case cases[] = {
	    {0, {1559595546, 1755192844, 1649316166, 1198642031, 442452829}},
	    {1, {534011718, 237820880, 1002897798, 1657007234, 1412011072}},
	    {-42, {1434747710, 302596119, 269548474, 1122627734, 361709742}},
	    {std::numeric_limits<int>::max(), {1559595546, 1755192844, 1649316172, 1198642031, 442452829}},
	    {std::numeric_limits<int>::min(), {1559595546, 1755192844, 1649316172, 1198642031, 442452829}},
	};
	for(const Case &each : cases) {
		Stream stream(each.seed);
		EXPECT_EQ(Draws(stream, 5), each.draws) << each.seed;
	}
	// The second argument is the number of draws already made, so this is the 1000th number of the
	// seed.
	Stream late(12345, 999);
	EXPECT_EQ(late.Next(), 2049902860);

	const auto draw = [](auto next) {
		Stream stream(12345);
		std::vector<int> draws;
		for(int i = 0; i < 4; ++i)
			draws.push_back(next(stream));
		return draws;
	};
	// The first draw lies at about 0.0667, as NextDouble shows below: of 100 that gives 6, and of
	// the 21 numbers from -10 on it gives -9.
	EXPECT_EQ(draw([](Stream &stream) { return stream.Next(100); }), (std::vector{6, 7, 77, 51}));
	EXPECT_EQ(draw([](Stream &stream) { return stream.Next(-10, 11); }), (std::vector{-9, -9, 6, 0}));
	// The width of this range does not fit an int.
	EXPECT_EQ(draw([](Stream &stream) {
		          return stream.Next(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
	          }),
	          (std::vector{-143337953, 1663795457, -1712597935, -356393801}));
	EXPECT_EQ(Stream(12345).NextDouble(), 0.06674693481379511);
}

TEST(RandomStream, GoesOnFromItsSeedAndCount)
{
	Stream stream(77);
	const std::vector<int> fresh = Draws(stream, 10);
	EXPECT_EQ(stream.Next(5, 5), 5) << "a draw without a choice counts too";
	EXPECT_EQ(stream.ToData(), "77:11");
	EXPECT_THROW(stream.Next(-1), std::out_of_range);
	EXPECT_THROW(stream.Next(2, 1), std::out_of_range);
	// The two refused draws must not count, or a restored stream would be out of step.
	EXPECT_EQ(stream.Count(), 11);

	const Ref<Stream> restored = Stream::Parse(stream.ToData());
	EXPECT_EQ(restored->Next(), stream.Next());
	// Going back means replaying from the seed: after 4 draws the next is the fifth, fresh[4].
	stream.SetCount(4);
	EXPECT_EQ(stream.Next(), fresh[4]);

	Stream last(77, Stream::MAX_COUNT - 1);
	EXPECT_EQ(last.Next(), fresh[0]) << "the sequence starts again";
	EXPECT_EQ(last.Count(), 1);
	EXPECT_EQ(Stream(77, Stream::MAX_COUNT + 3).Count(), 3);

	for(const char *damaged : {"", "5", "5:", ":5", "a:1", "1:b", "99999999999:1"})
		EXPECT_EQ(Stream::Parse(damaged), nullptr) << damaged;
}

struct RunStreams : testing::Test {
	// Runs before device is destroyed, so ClearAll can still remove the saved text.
	~RunStreams() override { Global_Random::ClearAll(); }
	static int Draw(SeedType type) { return Global_Random::GetRandom(type)->Next(); }

	engine::PlayerData device;
};

TEST_F(RunStreams, SeedEachOtherInTheOrderOfTheirNumbers)
{
	Global_Random::Init();
	// A second stream with the generator's seed foretells every seed it hands out.
	Stream generator(Global_Random::GetRandom(SeedType::생성기)->Seed());
	for(const SeedType type : MembersOf<SeedType>())
		if(type != SeedType::생성기) {
			EXPECT_EQ(Global_Random::GetRandom(type)->Seed(), generator.Next(std::numeric_limits<int>::max()));
		}
	// One draw for each of the other streams; a new SeedType changes this number.
	EXPECT_EQ(Global_Random::GetRandom(SeedType::생성기)->Count(), 70);
	EXPECT_EQ(Global_Random::CreateInstance()->Seed(), generator.Next(std::numeric_limits<int>::max()));
}

TEST_F(RunStreams, DrawTheSameAfterALoad)
{
	Global_Random::Init();
	Draw(SeedType::주사위);
	Global_Random::SaveCurrentState();
	const std::string saved = Global_Random::ToData();
	// Drawn after saving, so the next Init must forget these draws and repeat them.
	const std::vector next{Draw(SeedType::주사위), Draw(SeedType::랜덤보상), Draw(SeedType::생성기)};

	Global_Random::Init();
	EXPECT_EQ(Global_Random::ToData(), saved);
	EXPECT_EQ((std::vector{Draw(SeedType::주사위), Draw(SeedType::랜덤보상), Draw(SeedType::생성기)}), next);

	Global_Random::ClearAll();
	EXPECT_EQ(Global_Random::ToData(), "");
	EXPECT_EQ(Global_LocalSaveLoadHelper::LoadRandomSeedData(), std::nullopt);
	EXPECT_THROW(Global_Random::GetRandom(SeedType::주사위), InWorldException) << "no run";
}

TEST_F(RunStreams, KeepWhatIsWholeOfADamagedState)
{
	int errors = 0;
	const auto listening = engine::ListenToLog([&](auto level, auto) { errors += level == engine::LogLevel::Error; });
	Global_LocalSaveLoadHelper::SaveRandomSeedData("생성기|5:2,주사위|6:1,주사위|7:0,없는것|1:1,랜덤전투|x:1,22|8:3");
	Global_Random::Init();
	// The second 주사위, the unknown name and the seed "x".
	EXPECT_EQ(errors, 3);
	EXPECT_EQ(Global_Random::GetRandom(SeedType::주사위)->ToData(), "6:1") << "the first of two";
	EXPECT_EQ(Global_Random::GetRandom(SeedType::랜덤보상)->ToData(), "8:3") << "given by its number";
	EXPECT_EQ(Global_Random::GetRandom(SeedType::랜덤바리에이션)->Seed(),
	          Stream(5, 2).Next(std::numeric_limits<int>::max()));
	// Three of 71 streams were restored, so the generator goes on from 2 and seeds the other 68.
	EXPECT_EQ(Global_Random::GetRandom(SeedType::생성기)->Count(), 2 + 71 - 3);
}

}
