// Somebody without any sense: taps, drags and types anywhere, from the first start on, and tells the console whatever
// comes to mind. The game must neither end nor stop nor complain, and can still be played afterwards.
//
// SEED=7 ACTS=20000 plays a long life of its own. What was done is written down as it is done: the file that a finding
// names is played again by ./play --headless --input.
#include "account/settings.h"
#include "account/user_data.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/local_save.h"
#include "core/tables/data_sheet_loader.h"
#include "devtools/console.h"
#include "engine/chance.h"
#include "engine/drawing/painter.h"
#include "engine/ui/control.h"
#include "game/tapper.h"
#include "online/local/local_backend.h"

#include <fstream>

namespace {

// An unset variable gives the fallback, while one that is set without a leading number counts as
// 0: ACTS=many plays no act at all and goes straight to the way back.
int Wanted(const char *setting, int otherwise)
{
	const char *wanted = std::getenv(setting);
	return wanted ? std::atoi(wanted) : otherwise;
}

// The one random engine decides what is done, and each touch, key, text and turn of the wheel goes
// through Say() into the trail beside being fed to the game. The test calls Act() over and over,
// watches frame and IsStuck() in between, and calls ComeBackToTheBoard() at the end. The frame
// count has to keep step with the frames the game really runs, since it is the time stamp of each
// line in the trail.
class WildHand : public Tapper {
	// The list must not be empty, as the remainder by zero is undefined. What comes back refers
	// into the list, so it must not be kept longer than the list itself.
	template <class List> decltype(auto) Any(const List &list) { return list[fate() % std::size(list)]; }

public:
	// An odd seed gives moments of sense and an even one none, so the test's usual seed 2 is wild
	// from beginning to end.
	explicit WildHand(unsigned seed) : fate(seed), hasMoments(seed % 2), trail(TrailOf(seed))
	{
		// The first size stands there twice and is therefore drawn two times in five.
		constexpr Vec2 sizes[] = {{1280, 720}, {1280, 720}, {800, 360}, {2400, 1080}, {960, 720}};
		size = Any(sizes);
		engine::SetScreenSize(size);
		trail << "# --seed " << seed << " --size " << size.x << 'x' << size.y << " --console" << std::endl;
	}
	static std::string TrailOf(unsigned seed) { return testing::TempDir() + "wild" + std::to_string(seed) + ".txt"; }

	void Act()
	{
		// In a moment of sense the result is dropped: where nothing sensible can be done, this act
		// simply passes.
		if(hasMoments && fate() % 2)
			return void(ActWithSense());
		const unsigned choice = fate() % 100;
		// Once true it stays true, so commands go on being typed after the lobby has been left.
		isIn = isIn || Screens::Find("Lobby") || Global_SceneManager::CurrentScene() == SceneType::World;
		// Before that, a choice below 8 gives a name if the field is there, and otherwise falls
		// through to the tap on a control: 5 is also less than 65.
		if(choice < 8 && isIn)
			Command(AnyCommand());
		else if(choice < 8 && Screens::Find("Name/Input"))
			GiveName();
		else if(choice < 65)
			Tap(AnyControl());
		else if(choice < 75)
			Tap(AnyPlace());
		else if(choice < 82) {
			// A finger that stays for 5 to 64 frames. Half the time it is lifted at once
			// elsewhere, and then the second release comes with nothing held down, which the game
			// has to bear as well.
			Do("press", AnyControl());
			Wait(5 + fate() % 60);
			Do(fate() % 2 ? "release" : "move", AnyPlace());
			Do("release", AnyPlace());
		} else if(choice < 88) {
			Do("press", AnyPlace());
			for(unsigned moves = 1 + fate() % 8; moves > 0; --moves)
				Do("move", AnyPlace());
			Do("release", AnyPlace());
		} else if(choice < 92) {
			Key("Escape");
		} else if(choice < 94) {
			static constexpr const char *keys[] = {"Return", "Tab",  "Backspace", "Delete", "Up",   "Down",
			                                       "Left",   "Home", "End",       "PageUp", "Space"};
			Key(Any(keys));
		} else if(choice < 95) {
			// Whole steps from -10 to 10, with 0 among them.
			const float turned = static_cast<float>(fate() % 21) - 10;
			Say("wheel", std::to_string(turned));
			engine::Input::Feed({engine::InputEvent::Wheel, {0, turned}});
		} else if(choice < 99) {
			static constexpr const char *texts[] = {
			    "눈길의손님",
			    "a",
			    "1",
			    "-1",
			    "99999999999999",
			    "식기전에",
			    "'; DROP TABLE account; --",
			    "<b>{0}</b>%s%n",
			    "😀👩‍👩‍👧",
			    "ㅋ",
			    "아주아주아주아주아주아주아주아주아주아주아주아주아주아주아주아주아주 긴 말"};
			Type(Any(texts));
		} else {
			// Together with the pause below that is at most 719 idle frames, far from the 3600
			// after which the test gives up.
			Wait(600);
		}
		// Two times in three a pause of 0 to 19 frames, else one of 0 to 119. With 0 the next act
		// follows without a rest, in the middle of whatever is still moving.
		Wait(fate() % 3 ? fate() % 20 : fate() % 120);
	}

	void Wait(unsigned frames = 1)
	{
		// Frames are counted where they are spent. Whoever spends one without coming through here
		// has to raise the count by hand, as Type() and ActWithSense() do.
		for(; frames > 0; --frames, ++frame)
			player::Wait();
	}

	// Somebody of sense takes over, and looks for a way on where there is no usual one.
	void ComeBackToTheBoard()
	{
		// A program that is quitting counts as arrived, for no board will come up any more.
		const auto isThere = [] {
			return Global_SceneManager::CurrentScene() == SceneType::Title || CanTap("Roll") ||
			       engine::Program::IsQuitting();
		};
		for(int beats = 0; !isThere(); ++beats) {
			// Each beat waits at least 15 frames, so this gives up after 60000 or more and says
			// what is on the screen then.
			if(beats > 4000)
				throw std::runtime_error("there is no way on: " + WhatStandsThere());
			if(!ActWithSense())
				Tap(AnyControl());
			Wait(15);
		}
	}

	// Says whether there was something to do.
	bool ActWithSense()
	{
		// Answered before the usual tapper gets its turn, so that the run goes on.
		if(Screens::Find("Quit/YesNoPanel")) {
			TapThing("Quit/YesNoPanel/Answers/No");
			return true;
		}
		if(!Tapper::Act())
			return false;
		// The usual tapper has already fed its own tap. It is written down afterwards, from where
		// the pointer was left, with one frame for the press and one for the release.
		const Vec2 place = engine::Input::PointerPosition();
		for(const char *what : {"press", "release"}) {
			Note(what, place);
			++frame;
		}
		Wait(10);
		return true;
	}

	// Nothing in sight that would feel a finger.
	bool IsStuck() const
	{
		return std::ranges::none_of(AllButtons(), [](engine::Button *each) { return Reach(&each->GetObject()); });
	}

	long frame = 0;
	bool isCommanding = false; // what the console complains about then is its answer

private:
	// --- the hand

	void Say(const std::string &what, const std::string &how)
	{
		// endl also flushes, so the line is in the file before the input reaches the game, and a
		// crash leaves the act that caused it as the last line.
		trail << frame << ' ' << what << ' ' << how << std::endl;
	}
	void Note(const std::string &what, Vec2 place)
	{
		// The trail counts height from the opposite edge and in whole pixels: on a screen 720
		// high, a place at y 100 is written as 620.
		Say(what, std::to_string(std::lround(place.x)) + ' ' + std::to_string(std::lround(size.y - place.y)));
	}
	void Do(const std::string &what, Vec2 place)
	{
		using enum engine::InputEvent::Kind;
		Note(what, place);
		// Any word but press and move is taken for a release.
		engine::Input::Feed({what == "press" ? Press : what == "move" ? Move : Release, place});
		Wait();
	}
	void Tap(Vec2 place)
	{
		Do("press", place);
		Do("release", place);
	}
	void Key(const char *name)
	{
		Say("key", name);
		// The key goes in through the same reader that plays a trail, here with a trail of one
		// line. Press and release lie a frame apart, so a key costs two frames.
		engine::InputReplay(std::string("0 key ") + name, "").Feed(0, size.y);
		Wait();
		engine::InputReplay(std::string("0 free ") + name, "").Feed(0, size.y);
		Wait();
	}
	void Type(const std::string &text)
	{
		Say("type", text);
		player::Type(text);
		++frame;
	}

	// All that can be seen but the console, which has a way of its own, and the end of the program.
	bool IsForHands(Vec2 place) const
	{
		if(place.x < 0 || place.y < 0 || place.x >= size.x || place.y >= size.y)
			return false;
		// The first hit alone decides. Where nothing is hit the path is empty, and the bare ground
		// is allowed.
		const std::vector<engine::Graphic *> hits = engine::Pointer::HitsAt(place);
		const std::string path = hits.empty() ? "" : PathOf(hits.front()->GetObject());
		return path.find("Debug/") == path.npos && (path.find("Quit/") == path.npos || path.find("Yes") == path.npos);
	}
	Vec2 AnyPlace()
	{
		// Draws whole pixels, from 0 to one less than the size, until one is allowed. It needs at
		// least one such place on the screen to come to an end.
		for(;;) {
			const Vec2 place{static_cast<float>(fate() % int(size.x)), static_cast<float>(fate() % int(size.y))};
			if(IsForHands(place))
				return place;
		}
	}
	Vec2 AnyControl()
	{
		// Gathered anew for each call, because the acts before may have removed what stood there.
		std::vector<engine::Control *> controls;
		for(Object *root : {&Stage::SceneRoot(), &Stage::KeptRoot()})
			for(engine::Control *each : root->GetAllBelow<engine::Control>())
				controls.push_back(each);
		// A control may be covered or off the screen, so after twelve vain tries any place will
		// do.
		for(int tries = 0; tries < 12 && !controls.empty(); ++tries) {
			Object &control = Any(controls)->GetObject();
			const Vec2 place = player::PlaceOf(control);
			// Rounded, so that the place fed to the game is the very one the trail can hold.
			if(Reach(&control) && IsForHands(place))
				return {std::round(place.x), std::round(place.y)};
		}
		return AnyPlace();
	}

	void GiveName() // without which nobody comes in
	{
		TapThing("Name/Input");
		// Earlier acts may have left text in the field, which has to go before the name is typed.
		for(int letters = 0; letters < 30; ++letters)
			Key("Backspace");
		Type("눈길의손님");
		TapThing("Name/Confirm");
	}

	// --- the console

	void Command(const std::string &line)
	{
		// From here until it is reset, the test's listener does not count what is logged as an
		// error. The frames in which the command runs must lie in between.
		isCommanding = true;
		if(!Screens::Find("Console"))
			TapThing("OnOff");
		Type(line);
		TapThing("Execute");
		isCommanding = false;
	}
	void TapThing(const char *name)
	{
		// What is not there is passed over, so the steps after it are still made.
		if(Object *found = Screens::Find(name)) {
			const Vec2 place = player::PlaceOf(*found);
			Tap({std::round(place.x), std::round(place.y)});
		}
	}

	std::string AnyCommand()
	{
		// A small letter stands for something of its kind.
		static constexpr const char *lines[] = {
		    "/GET A a",  "/GET A a",     "/GET C c",  "/GET C c",      "/GET CHAR h",   "/GET SP n", "/GET GOLD n",
		    "/GET R r",  "/GOLD n",      "/VP n",     "/RESTORE S n",  "/RESTORE HP n", "/ADV n",    "/REMOVE A a",
		    "/USE C c",  "/USE C c",     "/TIME n",   "/CHECK GIINFO", "/ATTACK t n",   "/HEAL t n", "/DEFEND t n",
		    "/AP t n",   "/E t e n",     "/E t e n",  "/E t e n",      "/KILL t",       "/KILL ALL", "/KILL ALL",
		    "/ESCAPE",   "/REWARD r",    "/SHOP",     "/REST",         "/DICE n",       "/PATH n",   "/BATTLE b",
		    "/BATTLE b", "/BATTLE b",    "/BATTLE b", "/EVENT v",      "/EVENT v",      "/EVENT v",  "/EVENT R",
		    "/NEXTDAY",  "/NEXTFLOOR",   "/FLOOR f",  "/CLEAR",        "/TRAIN ALL",    "/EXP n n",  "/ASP n n",
		    "/UPGRADE",  "/UPGRADE h",   "/CFS f",    "/CFS f",        "/TUTO",         "/INTRO",    "/RCLOSE",
		    "/TESTMODE", "/ALLYTESTMODE"};
		// Four times in five a line of the right shape, where a line listed more than once comes
		// up more often. Otherwise any command at all with up to four words that need not fit it.
		if(fate() % 5)
			return Filled(Any(lines));
		std::string line;
		do
			line = Any(Members<CommandRow>::List())->id;
		while(line == "/LOGOUT" || line == "/ENDING"); // after which nothing comes
		static constexpr const char *words[] = {"A", "C", "CHAR", "SP", "ALL", "HP", "x", "X", "t", "t",  "a",  "c",
		                                        "h", "e", "b",    "v",  "r",   "n",  "n", "f", "",  "가", "ADD"};
		for(unsigned count = fate() % 5; count > 0; --count)
			line += ' ' + Filled(Any(words));
		return line;
	}
	std::string Filled(const std::string &line)
	{
		std::string filled;
		// Goes byte by byte: "/E t e n" may become "/E A2 17 -3". Capitals stay, and so do the
		// bytes of Korean letters, none of which lie between a and z.
		for(std::size_t i = 0; i < line.size(); ++i)
			filled += line[i] >= 'a' && line[i] <= 'z' ? Thing(line[i]) : std::string(1, line[i]);
		return filled;
	}
	std::string Thing(char kind)
	{
		// Read once, at the first call. Each table must yield at least one number, as Any() cannot
		// draw from nothing.
		static const std::vector<std::string> fights = KeysOf("battle_sets.csv"), events = KeysOf("random_events.csv"),
		                                      rewards = KeysOf("reward_sets.csv");
		static constexpr const char *targets[] = {"A1", "A2", "A3", "E1", "E2", "E3"};
		switch(kind) {
		case 'a':
			return std::to_string(static_cast<int>(Any(MembersOf<ArtifactID>())));
		case 'c':
			return std::to_string(static_cast<int>(Any(MembersOf<ConsumableID>())));
		case 'h':
			return std::to_string(static_cast<int>(Any(MembersOf<CharacterID>())));
		case 'e':
			return std::to_string(static_cast<int>(Any(MembersOf<EffectID>())));
		case 'b':
			return Any(fights);
		case 'v':
			return Any(events);
		case 'r':
			return Any(rewards);
		case 't':
			return Any(targets);
		case 'f':
			return std::to_string(fate() % 9);
		case 'x':
			return std::to_string(static_cast<int>(fate()));
		default:
			// From -5 to 34. The cast comes before the subtraction, as an unsigned 3 less 5 would
			// wrap round to a huge number.
			return std::to_string(static_cast<int>(fate() % 40) - 5);
		}
	}
	static std::vector<std::string> KeysOf(const char *table) // their numbers
	{
		std::vector<std::string> keys;
		std::istringstream lines(Global_DataSheetLoader::ReadFromPack(table));
		// Takes the number behind the first underscore if that stands in the first column: a row
		// "Fight_012,x" gives "12", while "Fight,x_3" and a line without a comma are passed over.
		for(std::string line; std::getline(lines, line);)
			if(const std::size_t end = line.find(','), start = line.find('_'); start < end && end != line.npos)
				keys.push_back(std::to_string(std::atoi(line.c_str() + start + 1)));
		return keys;
	}

	std::mt19937 fate;
	const bool hasMoments; // of sense, which lead further up the tower
	bool isIn = false;     // the console is of no use before
	std::ofstream trail;
	Vec2 size;
};

}

TEST(Wild, AHandWithoutSenseBreaksNothing)
{
	const unsigned seed = Wanted("SEED", 2);
	const int acts = Wanted("ACTS", 400);
	const engine::PlayerData device;
	const LocalBackend backend;
	using Settings = Global_UserData::설정;
	using Save = Global_LocalSaveLoadHelper;
	// Written out first, so that there is something to read on the next line and to put back at
	// the end.
	Settings::SaveOption();
	const std::string options = Save::LoadOption(), betas = Save::LoadBetaOption();
	engine::SeedChance(seed);
	engine::SetInfoLogged(false);
	WildHand hand(seed);
	std::string errors;
	// Refers to the hand and to errors, so it is declared after both and goes before them.
	const auto ear = engine::ListenToLog([&](engine::LogLevel level, std::string_view line) {
		// What the console says to nonsense is its answer, also when the hand wrote there by itself.
		if(level != engine::LogLevel::Info && !hand.isCommanding && !line.ends_with("해당 명령어를 찾을 수 없음."))
			errors += std::to_string(hand.frame) + ": " + std::string(line) + '\n';
	});
	Stage::LoadScene("Entry");
	Global_Time::EnableDebugMode();
	Global_CommandLine::EnableCommand();

	std::optional<engine::Painter> painter;
	long lastTouchable = 0;
	// Stops at the first error, so the trail ends close to its cause.
	for(int act = 0; act < acts && !engine::Program::IsQuitting() && errors.empty(); ++act) {
		hand.Act();
		// After acts 50, 100 and so on, eight times in 400. A run shorter than 50 acts never makes
		// a painter.
		if(act % 50 == 49) {
			if(!painter)
				painter.emplace();
			const Vec2 size = engine::ScreenSize();
			painter->Begin(int(size.x), int(size.y));
			engine::DrawStage(*painter);
			painter->PixelAt(0, 0);
		}
		if(!hand.IsStuck())
			lastTouchable = hand.frame;
		ASSERT_LT(hand.frame - lastTouchable, 60 * 60) << "nothing can be tapped, see " << WildHand::TrailOf(seed);
	}
	hand.ComeBackToTheBoard();
	// Asked after the way back, so that complaints made there count too.
	EXPECT_EQ(errors, "") << WildHand::TrailOf(seed);
	EndGame();
	Global_UserData::ResetAccountInfo();
	Save::SaveOption(options); // the hand has been there, too
	Save::SaveBetaOption(betas);
	Settings::OnLoadUserData();
	engine::SetInfoLogged(true);
}
