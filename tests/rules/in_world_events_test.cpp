/*
 * Checks how an event delivers a raise to its listeners, and in which order the Bus functions
 * raise the stages of one happening. Listeners push names into the shared list heard, and Heard()
 * hands that list over and empties it, so each check sees only what came since the one before.
 * Tests that subscribe to the global Bus disable their listeners at the end, and those that
 * replace Bus::GetCharacter or Bus::TextOf put the former function back, because these changes
 * would otherwise outlast the test. The last test reads the log instead of the list.
 */
#include "events/in_world_events.h"

#include "core/ids/character_side.h"
#include "core/ids/tile_type.h"
#include "engine/log.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>
#include <utility>

namespace {

using Names = std::vector<std::string>;
Names heard;

Names Heard() { return std::exchange(heard, {}); }

// Notes its name when one of its events comes, then does what the test wants.
struct Witness : Listener {
	explicit Witness(std::string name, std::function<void()> act = nullptr) : name(std::move(name)), act(std::move(act))
	{
	}
	// Leaves a mark in the list, so a test can see at which moment the last reference was dropped.
	~Witness() override { heard.push_back("~" + name); }
	// The argument types are deduced from the event and the values ignored, so one witness can
	// listen to events of different signatures.
	template <class... Args> void Hear(Event<Args...> &event)
	{
		// The callback uses this, so the witness has to stay alive while it is being called, even
		// if its owner lets go of it in the middle of a raise.
		On(event, [this](Args...) {
			heard.push_back(name);
			if(act)
				act();
		});
	}
	std::string name;
	std::function<void()> act;
};

// Notes the names of events.
struct Recorder : Listener {
	// Returns itself so that subscriptions can be chained. Only the pointer to the name is kept,
	// which is enough for the literals that HEAR passes.
	template <class... Args> Recorder &Hear(Event<Args...> &event, const char *what)
	{
		On(event, [what](Args...) { heard.push_back(what); });
		return *this;
	}
};

struct InWorldEvents : testing::Test {
	// Witnesses are destroyed at the end of a test body, after its last check, and leave their "~"
	// names behind; these must not reach the next test.
	InWorldEvents() { heard.clear(); }
};

// Passed on by the events, never looked into.
char people[3];
// Three elements of one array give three different addresses, which is all that the comparisons
// below need.
Data_Character *const hero = reinterpret_cast<Data_Character *>(&people[0]);
Data_Character *const boar = reinterpret_cast<Data_Character *>(&people[1]);
Data_Character *const wolf = reinterpret_cast<Data_Character *>(&people[2]);

}

// In the first raise late subscribes too late to be called, while doomed is called although it was
// disabled before its turn, and is destroyed only after that. The second raise finds late alone.
TEST_F(InWorldEvents, ARaiseReachesThoseWhoListenedWhenItBegan)
{
	Event<> event;
	Ref<Witness> late = new Witness("late"), doomed = new Witness("doomed");
	Ref<Witness> first = new Witness("first", [&] {
		late->Hear(event);
		doomed->Disable();
		doomed = nullptr; // from here on only the raise keeps it
	});
	first->Hear(event);
	doomed->Hear(event);
	event();
	EXPECT_EQ(Heard(), (Names{"first", "doomed", "~doomed"}));
	first->Disable();
	event();
	EXPECT_EQ(Heard(), Names{"late"});
	late->Disable();
	EXPECT_FALSE(event.IsHeard());
}

// The inner raise runs in full within the first call of outer, and then the outer raise goes on to
// other. If it were put off until the first had finished, the list would read outer, other, outer,
// other.
TEST_F(InWorldEvents, ARaiseInsideARaiseComesToItsEndFirst)
{
	Event<> event;
	bool again = true;
	Ref<Witness> outer = new Witness("outer", [&] {
		// The flag is cleared before the inner raise; otherwise outer would raise the event again
		// without end.
		if(std::exchange(again, false))
			event();
	});
	Ref<Witness> other = new Witness("other");
	outer->Hear(event);
	other->Hear(event);
	event();
	EXPECT_EQ(Heard(), (Names{"outer", "outer", "other", "other"}));
	outer->Disable();
	other->Disable();
}

// The exception skips both the next listener of the same event and the later stage that CallOn
// would raise after it. The second call shows that the events still deliver to all three
// afterwards.
TEST_F(InWorldEvents, AFailureLeavesTheRaiseAndTheRestOfItsChain)
{
	bool fails = true;
	Ref<Witness> failing = new Witness("failing", [&] {
		if(fails)
			throw std::runtime_error("no");
	});
	Ref<Witness> next = new Witness("next"), laterStage = new Witness("later stage");
	failing->Hear(Bus::on회복할예정);
	next->Hear(Bus::on회복할예정);
	laterStage->Hear(Bus::on회복할예정_후순위);
	EXPECT_THROW(Bus::CallOn회복할예정(nullptr, 0), std::runtime_error);
	EXPECT_EQ(Heard(), Names{"failing"});
	fails = false;
	Bus::CallOn회복할예정(nullptr, 0);
	EXPECT_EQ(Heard(), (Names{"failing", "next", "later stage"}));
	for(const auto &each : {failing, next, laterStage})
		each->Disable();
}

TEST_F(InWorldEvents, AnObjectThatFailsToSubscribeLeavesNothingBehind)
{
	struct Half : Listener {
		explicit Half(Event<> &event) : event(event) {}
		// Subscribes first and fails afterwards, so Enable has a subscription to take back.
		void Bind() override
		{
			On(event, [] {});
			throw std::runtime_error("no such row");
		}
		Event<> &event;
	};
	// Declared before half, which holds a reference to it and is therefore destroyed first.
	Event<> event;
	const Ref<Half> half = new Half(event);
	EXPECT_THROW(half->Enable(), std::runtime_error);
	EXPECT_FALSE(event.IsHeard());
	EXPECT_FALSE(half->IsEnabled());
}

// Uses the event's own name as the recorded text, so the expected lists can be compared with the
// events directly.
#define HEAR(name) Hear(Bus::name, #name)

// The target check alone raises four stages, and the full use puts 선처리 before them and the main
// event after them. on스킬사용할예정_카운터체크 is heard as well but expected in neither list, so raising it
// here would fail the test.
TEST_F(InWorldEvents, TheUseOfASkillChecksItsTargetInTheMiddle)
{
	const Ref<Recorder> all = new Recorder;
	all->HEAR(on스킬사용할예정).HEAR(on스킬사용할예정_최종타겟판단).HEAR(on스킬사용할예정_도발입찰);
	all->HEAR(on스킬사용할예정_도발선체크).HEAR(on스킬사용할예정_당황체크).HEAR(on스킬사용할예정_선처리);
	all->HEAR(on스킬사용할예정_카운터체크);
	const Names check{"on스킬사용할예정_당황체크", "on스킬사용할예정_도발선체크", "on스킬사용할예정_도발입찰",
	                  "on스킬사용할예정_최종타겟판단"};
	Bus::CallOn스킬사용할예정_타겟체크(hero, nullptr, nullptr);
	EXPECT_EQ(Heard(), check);
	Bus::CallOn스킬사용할예정(hero, nullptr, nullptr);
	Names whole = check;
	whole.insert(whole.begin(), "on스킬사용할예정_선처리");
	whole.push_back("on스킬사용할예정");
	EXPECT_EQ(Heard(), whole);
	all->Disable();
}

// A summon that joins while the places are walked starts its fight, too, when its place is still to come.
TEST_F(InWorldEvents, AFightStartsWithEveryoneInTheirPlaces)
{
	// Static, so that the lambda below can reach it without a capture; places that are not filled
	// are null.
	static Data_Character *places[2][3];
	places[0][1] = hero;
	places[1][0] = boar;
	const auto before = std::exchange(
	    Bus::GetCharacter, [](CharacterSide side, int place) { return places[static_cast<int>(side)][place]; });

	const Ref<Recorder> stages = new Recorder;
	stages->HEAR(on전투시작준비끝).HEAR(on전투시작).HEAR(on전투시작전처리);
	stages->HEAR(on전투시작전_외부효과부여_처리완료).HEAR(on전투시작전_외부효과부여);
	struct Starter : Listener {
		void Bind() override
		{
			// When the boar's turn comes, the wolf is put both into a place already passed,
			// [0][0], and into one still ahead, [1][2]. It is heard once, for the second.
			On(Bus::on전투시작전_캐릭터초기화, [](Data_Character *who) {
				heard.push_back(who == hero ? "hero" : who == boar ? "boar" : "wolf");
				if(who == boar)
					places[1][2] = places[0][0] = wolf;
			});
		}
	};
	const Ref<Starter> starter = new Starter;
	starter->Enable();
	Bus::CallOn전투시작();
	EXPECT_EQ(Heard(), (Names{"on전투시작전_외부효과부여", "on전투시작전_외부효과부여_처리완료", "hero", "boar", "wolf",
	                          "on전투시작전처리", "on전투시작", "on전투시작준비끝"}));
	stages->Disable();
	starter->Disable();
	Bus::GetCharacter = before;
}

TEST_F(InWorldEvents, TheLogFollowsTheFight)
{
	const auto before = std::exchange(Bus::TextOf, [](const Data_Character *) { return std::string("멧돼지"); });
	Names lines;
	// The callback writes into lines, which is declared before it and so outlives it.
	const auto listening =
	    engine::ListenToLog([&](engine::LogLevel, std::string_view line) { lines.emplace_back(line); });
	const auto play = [] {
		Bus::CallOn타일도착(TileType::Trap);
		Bus::CallOn팀별턴시작(CharacterSide::Enemy);
		Bus::CallOn개별턴시작(boar);
		Bus::CallOn사망(boar, nullptr, 0);
	};
	play();
	EXPECT_EQ(lines, (Names{"Trap에 도착", "[Data]----------적군 팀의 턴 시작", "[Data]-----멧돼지의 턴 시작",
	                        "[Data] 멧돼지의 사망"}));
	engine::SetInfoLogged(false);
	// With the info log off, a call of TextOf would throw, so the second play proves that the
	// names are not even asked for.
	Bus::TextOf = [](const Data_Character *) -> std::string { throw std::logic_error("a text nobody reads"); };
	EXPECT_NO_THROW(play());
	engine::SetInfoLogged(true);
	Bus::TextOf = before;
}
