// The order of a fight: who acts when, what the others are told meanwhile, and when it is over.
#include "run/combat_loop.h"

#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/interpreter.h"
#include "core/ids/artifact_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/run_steps.h"
#include "stand_in.h"

#include <functional>

using namespace Global_CampaignData;
using namespace Master_Combat;
using UI = Global_UIEventSystem;

namespace {

// Somebody who only does what a test says. The game knows it by name alone.
std::function<void(Data_Character &)> act;
// The row looks up act anew at each turn, so a test can set or change it at will. While it is
// empty, the turn passes with nothing done.
const CharacterRow extras[] = {{.id = CharacterID::Arbiter, .turn = [](Data_Character &self) {
	                                if(act)
		                                act(self);
                                }}};
// Objects in one file are built from top to bottom, so the rows are ready when this takes them in.
const Members<CharacterRow> added(extras);

std::string heard;
std::string Heard() { return std::exchange(heard, {}); }
void Say(const std::string &word) { heard += (heard.empty() ? "" : " ") + word; }

// The hero is H, companions are a and enemies e, with their places.
std::string Name(const Data_Character *who)
{
	return who->IsPlayer()
	           ? "H"
	           : (who->characterSide == CharacterSide::Ally ? "a" : "e") + std::to_string(who->characterOrder);
}

// Turns what the bus tells into words. The overloads follow what an event carries: nothing, a
// character or a side, and the last two add the name to the word.
struct Ear : Listener {
	void Bind() override
	{
		Hear(Bus::on전투시작전_초기화, "clear");
		Hear(Bus::on전투시작전_배틀이벤트체크, "talk");
		Hear(Bus::on전투시작, "start");
		Hear(Bus::on전체턴시작, "|");
		Hear(Bus::on팀별턴시작전_배틀이벤트체크, "side-talk:");
		Hear(Bus::on팀별턴시작, "side:");
		Hear(Bus::on개별턴시작전_배틀이벤트체크, "turn-talk:");
		Hear(Bus::on개별턴시작전처리, "before:");
		Hear(Bus::on개별턴시작_효과적용시점, "turn:");
		Hear(Bus::on개별턴시작후_배틀이벤트체크, "phase:");
		Hear(Bus::on전투행동_배틀이벤트체크, "acted:");
		Hear(Bus::on길리아전용페이즈_배틀이벤트체크, "done:");
		Hear(Bus::on개별턴종료_효과적용시점, "end:");
		Hear(Bus::on팀별턴종료, "side-end:");
		Hear(Bus::on전체턴종료, "round-end");
		Hear(Bus::on사망_배틀이벤트체크, "dead?");
		Hear(Bus::on전투종료전_배틀이벤트체크, "last-talk");
		Hear(Bus::on전투종료, "over");
		Hear(Bus::on전투승리, "victory");
	}
	void Hear(Event<> &event, const char *word)
	{
		On(event, [word] { Say(word); });
	}
	void Hear(Event<Data_Character *> &event, const char *word)
	{
		On(event, [word](Data_Character *who) { Say(word + Name(who)); });
	}
	void Hear(Event<CharacterSide> &event, const char *word)
	{
		On(event, [word](CharacterSide side) {
			Say(std::string(word) + (side == CharacterSide::Ally ? "allies" : "enemies"));
		});
	}
};

// Plays whole fights. Meet sets up the enemies and starts the loop, the hero's turn comes in
// through the action screen, and the extras do what act says. Graphics are instant and the rewards
// close at once, so the tests read the finished fight from heard right after Meet.
struct CombatLoop : Campaign, engine::Mortal {
	CombatLoop()
	{
		Begin();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(true);
		UI::Register_UIEvent(UIEventID::Combat_OpenActionUI, this, [this](Data_Character *hero) {
			Say(Name(hero) + '?');
			if(play)
				play(*hero);
			// A play may have ended the fight, and then there is no turn left to end. The second
			// round of the first test shows it: after SetDeadEnemy, "H?" is followed by
			// "last-talk", without "acted:H".
			if(Global_GraphicInterpreter::IsBusy())
				EndTurn(*hero);
		});
		UI::Register_UIEvent(UIEventID::Combat_OpenCombatRewardUI, this,
		                     [](Data_CombatSet *, const std::function<void()> &onClose) {
			                     Say("rewards");
			                     onClose();
		                     });
		ear->Enable();
	}
	~CombatLoop() override
	{
		StopCombat();
		ear->Disable();
		// act and heard are globals and would reach into the next test; play goes away with the
		// fixture.
		act = nullptr;
		heard.clear();
	}

	static void EndTurn(Data_Character &hero)
	{
		hero.HandleAction_Stay();
		Global_GraphicInterpreter::CancelWait();
	}

	// Extras in these places of the other side.
	static void Meet(std::initializer_list<int> places)
	{
		Places enemies;
		for(const int place : places) {
			enemies[place] = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Arbiter);
			enemies[place]->characterSide = CharacterSide::Enemy;
			enemies[place]->characterOrder = place;
		}
		월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, enemies, nullptr, "", "", ""));
		CombatInstance::Init();
		CombatInstance::LoadCharacters(false, false);
		StartCombat();
	}

	const Ref<Ear> ear = new Ear;
	std::function<void(Data_Character &hero)> play;
};

TEST_F(CombatLoop, EverybodyIsToldInOrder)
{
	Join(CharacterID::Arbiter);
	act = [](Data_Character &self) { Say(Name(&self) + '!'); };
	play = [](Data_Character &) {
		if(Datas::TurnCount() == 2)
			GlobalCommand::SetDeadEnemy();
	};
	Meet({0, 2});
	// Turns go from the back to the front, so e2 comes before e0. The enemies have turn-talk,
	// phase and done, which the party lacks. "dead?" is asked several times in a turn, whether or
	// not somebody fell.
	EXPECT_EQ(Heard(), "clear talk start "
	                   "| side-talk:allies side:allies "
	                   "before:H turn:H dead? H? acted:H dead? end:H dead? "
	                   "before:a0 turn:a0 dead? a0! end:a0 dead? "
	                   "side-end:allies side-talk:enemies side:enemies "
	                   "turn-talk:e2 before:e2 turn:e2 phase:e2 dead? e2! done:e2 dead? end:e2 "
	                   "turn-talk:e0 before:e0 turn:e0 phase:e0 dead? e0! done:e0 dead? end:e0 "
	                   "side-end:enemies round-end "
	                   "| side-talk:allies side:allies before:H turn:H dead? H? last-talk over victory rewards");
}

// --- who acts, and how often

// Only the turns, as they are taken.
struct Turns : CombatLoop {
	Turns()
	{
		ear->Disable();
		act = [](Data_Character &self) { Say(Name(&self)); };
	}
	static void EndInRound(int round)
	{
		if(Datas::TurnCount() == round)
			GlobalCommand::SetDeadEnemy();
	}
};

TEST_F(Turns, TheQuickComeFirst)
{
	Join(CharacterID::Arbiter);
	Join(CharacterID::Arbiter);
	struct Quick : Listener {
		void Bind() override
		{
			// Usually the order is place 2, 1, 0, with the hero in 1. Those in 0 and 1 are made
			// quick here, so they come before 2 but keep that order among themselves: H, a0, a2
			// and then e1, e0, e2.
			On(Bus::on전투시작, [] {
				for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
					for(const int place : {0, 1})
						Datas::GetCharacter(side, place)->GrantSelf({{EffectID::Inv_빠른턴시작}});
			});
		}
	};
	const Ref<Quick> quick = new Quick;
	quick->Enable();
	play = [](Data_Character &) { EndInRound(2); };
	Meet({0, 1, 2});
	EXPECT_EQ(Heard(), "H? a0 a2 e1 e0 e2 H? rewards");

	quick->Disable();
	// With this the hero goes before a2, while the others keep the usual order.
	유물::AddNew유물(ArtifactID::비취우상);
	Meet({0, 1, 2});
	EXPECT_EQ(Heard(), "H? a2 a0 e2 e1 e0 H? rewards");
}

TEST_F(Turns, ASideCanBeCutShortOrSkipped)
{
	Join(CharacterID::Arbiter);
	Join(CharacterID::Arbiter);
	act = [](Data_Character &self) {
		Say(Name(&self));
		if(Datas::TurnCount() == 1 && self.characterOrder == 2)
			GlobalCommand::ForceSideTurnEnd(); // its own last events are left out, too
	};
	// Called for the first time in round 2: in the first, a2 cuts the turn short before the hero
	// in the middle is reached.
	play = [](Data_Character &) {
		if(Datas::TurnCount() == 2)
			GlobalCommand::SkipNextTurn();
		EndInRound(3);
	};
	struct Ends : Listener {
		void Bind() override
		{
			On(Bus::on개별턴종료_효과적용시점, [](Data_Character *) { Say("."); });
			On(Bus::on팀별턴종료, [](CharacterSide) { Say("]"); });
		}
	};
	const Ref<Ends> ends = new Ends;
	ends->Enable();
	Meet({0, 2});
	ends->Disable();
	EXPECT_EQ(Heard(), "a2 ] e2 ] "        // cut short
	                   "a2 . H? . a0 . ] " // and no word of the enemies
	                   "a2 . H? rewards");
}

TEST_F(Turns, WhoeverJoinsActsInTheSameTurn)
{
	// Static, so that act can use it without a capture. It outlives the test and is therefore let
	// go at the end.
	static Ref<Data_Character> substitute;
	play = [](Data_Character &) {
		// The hero is asked again after calling somebody in, hence the two "H?". The second time
		// the place is taken, and EndInRound does nothing in round 1.
		if(Datas::IsEmptyPlace(CharacterSide::Ally, 0))
			GlobalCommand::CreateNewCharacter(CharacterSide::Ally, CharacterID::Arbiter, nullptr, true, true);
		else
			EndInRound(2);
	};
	act = [](Data_Character &self) {
		Say(Name(&self) + (&self == substitute ? "*" : ""));
		if(self.characterOrder != 2)
			return;
		// While e2 acts, a newcomer takes over place 0, whose turn is still to come, and acts in
		// it as "e0*". The other one goes to a place that was empty when the turn began.
		substitute = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Arbiter);
		GlobalCommand::PlaceNewCharacter(CharacterSide::Enemy, 0, substitute.get(), false, true);
		GlobalCommand::CreateNewCharacterAt(CharacterSide::Enemy, CharacterID::Arbiter, 1, nullptr, false);
	};
	Meet({0, 2});
	EXPECT_EQ(Heard(), "H? H? a0 e2 e0* H? rewards"); // the one in the middle waits for the next turn
	substitute = nullptr;
}

TEST_F(Turns, SomeEnemiesActAgain)
{
	struct Swift : Listener {
		void Bind() override
		{
			On(Bus::on전투시작, [] {
				// Both effects together let e0 act three times in a round. The stunned e1, which
				// would come first, isn't heard at all.
				Datas::GetCharacter(CharacterSide::Enemy, 0)
				    ->GrantSelf({{EffectID::재빠른}, {EffectID::Inv_연속행동, 2}});
				Datas::GetCharacter(CharacterSide::Enemy, 1)->GrantSelf({{EffectID::기절, 1}});
			});
		}
	};
	const Ref<Swift> swift = new Swift;
	swift->Enable();
	play = [](Data_Character &) { EndInRound(2); };
	Meet({0, 1});
	swift->Disable();
	EXPECT_EQ(Heard(), "H? e0 e0 e0 H? rewards");
}

TEST_F(Turns, AFailedActionDoesNotTakeTheTurn)
{
	struct Broken : Listener {
		void Bind() override
		{
			On(Bus::on회복할예정, [](ActiveEntity *, int) { throw std::runtime_error("a broken rule"); });
		}
	};
	const Ref<Broken> broken = new Broken;
	play = [&](Data_Character &hero) {
		// The heal is tried once. Its event throws, the loop lives through it and asks the hero
		// again; without the check, the second try would fail like the first.
		if(Datas::TurnCount() == 1 && !broken->IsEnabled()) {
			broken->Enable();
			hero.ActMyself()->Add고정회복(1)->ApplyDataAndGraphic();
		}
		EndInRound(2);
	};
	Meet({0});
	broken->Disable();
	EXPECT_EQ(Heard(), "H? H? e0 H? rewards");
}

// --- when it is over

TEST_F(Turns, NobodyIsLeftWaitingForIntruders)
{
	struct Alarm : Listener {
		void Bind() override
		{
			On(Bus::on전투시작, [] { 캐릭터::PlayerCharacter()->GrantSelf({{EffectID::Inv_몬스터난입}}); });
		}
	};
	const Ref<Alarm> alarm = new Alarm;
	alarm->Enable();
	play = [](Data_Character &) { GlobalCommand::SetDeadEnemy(); };
	Meet({0});
	EXPECT_EQ(Heard(), "H? H? rewards"); // another comes in the place of the first

	// One that goes without a word is not replaced.
	play = [](Data_Character &) { Datas::GetCharacter(CharacterSide::Enemy, 0)->SetDead(); };
	// The effect of intruders is there as before, but SetDead alone calls nobody in. A loop that
	// counted on them would wait for ever.
	Meet({0});
	EXPECT_EQ(Heard(), "H? rewards");
	alarm->Disable();
}

TEST_F(CombatLoop, ItMayEndBeforeItBegins)
{
	struct Peace : Listener {
		void Bind() override
		{
			On(Bus::on전투시작전_배틀이벤트체크, [] { GlobalCommand::전투없이종료(); });
		}
	};
	const Ref<Peace> peace = new Peace;
	peace->Enable();
	Meet({0});
	peace->Disable();
	// No start, no last talk and no victory are told, yet the rewards come.
	EXPECT_EQ(Heard(), "clear talk rewards");
}

TEST_F(CombatLoop, TheHerosDeathCutsItShort)
{
	act = [](Data_Character &) { 캐릭터::PlayerCharacter()->ApplyCombatDead(false); };
	Meet({0, 1});
	// The blow falls in e1's turn, so e0 has none, and neither victory nor rewards follow.
	EXPECT_TRUE(Heard().ends_with("phase:e1 dead? done:e1 dead? last-talk over"));
}

// Whoever is left gives up when the other falls in its own turn. Coming back to that talk, one finds the same end.
TEST_F(CombatLoop, AfterSomebodyGaveUpTheTurnIsOver)
{
	struct Surrender : Listener {
		void Bind() override
		{
			On(Bus::on사망_배틀이벤트체크, [] {
				// At the first question in e0's turn both still stand. The one after its fall
				// finds e1 alone and ends the fight, this time with a victory, as it had begun.
				if(Datas::AvailableCount(CharacterSide::Enemy) == 1)
					GlobalCommand::전투없이종료();
			});
		}
	};
	const Ref<Surrender> surrender = new Surrender;
	surrender->Enable();
	act = [](Data_Character &self) {
		if(self.characterOrder == 0)
			self.ApplyCombatDead(false);
	};
	Meet({0, 1});
	surrender->Disable();
	EXPECT_TRUE(Heard().ends_with("phase:e0 dead? done:e0 dead? last-talk over victory rewards"));
}

TEST_F(CombatLoop, SomebodyMustPlayTheHero)
{
	std::string failures;
	const auto log = engine::ListenToLog([&](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failures += text;
	});
	// This takes away the fixture's own action screen as well. The loop must complain in the log
	// and go on instead of waiting for the hero; reaching round 2 proves that it did.
	UI::Clear_SceneLocalUIEvent(); // no screen, no script
	act = [](Data_Character &) {
		if(Datas::TurnCount() == 2)
			GlobalCommand::SetForceCombatEnd(true);
	};
	Meet({0});
	EXPECT_NE(failures.find("nobody plays"), failures.npos) << failures;
	EXPECT_EQ(Datas::TurnCount(), 2);
}

// --- long fights

// The rounds that wear the party out, up to the twentieth, when a fight counts as long so much later and then every so
// many rounds.
struct LongFights : CombatLoop {
	std::string Rounds(int later, int period)
	{
		struct Patience : Listener {
			// A local class can't use the arguments of the function around it, so they are stored.
			Patience(int later, int period) : later(later), period(period) {}
			void Bind() override
			{
				// Adds to the usual start, while the period below is replaced. With 2 and 6 the
				// usual 5 becomes 7, and 13 and 19 follow; 25 would be past the end.
				On(Bus::onCalc장기전시점, [this](DataEntity *start) { start->Add증가량(later); });
				On(Bus::onCalc장기전주기, [this](DataEntity *each) { each->수치초기화(period); });
			}
			int later, period;
		};
		const Ref<Patience> patience = new Patience(later, period);
		patience->Enable();
		Meet({0});
		patience->Disable();
		return Heard();
	}
	LongFights()
	{
		ear->Disable();
		UI::Register_UIEvent(UIEventID::Combat_Show장기전연출, this, [] { Say(std::to_string(Datas::TurnCount())); });
		UI::Register_UIEvent(UIEventID::Combat_OpenActionUI, this, [](Data_Character *) {
			// The handler of CombatLoop has run before this one and said "H?". That is taken off
			// again, with the blank before it if there are other words: "5 H?" loses three
			// letters, "H?" alone two.
			heard.resize(heard.size() - (heard.size() > 2 ? 3 : 2)); // not whose turn it is
			if(Datas::TurnCount() == 20)
				GlobalCommand::SetDeadEnemy();
		});
	}
	// The way on takes its time, too.
	const StandIn wayOn{RunSteps::전투완료처리, [](bool) { GlobalCommand::DisposeCombat(); }};
};

TEST_F(LongFights, WearThePartyOut)
{
	const int stamina = 캐릭터::PlayerStamina(), time = 환경::timeAfterSleep();
	EXPECT_EQ(Rounds(0, 4), "5 9 13 17 rewards");
	// One point of stamina and one of time for each of the four rounds heard. Read before the next
	// fights take more.
	EXPECT_EQ(캐릭터::PlayerStamina(), stamina - 4);
	EXPECT_EQ(환경::timeAfterSleep(), time + 4);
	EXPECT_EQ(Rounds(2, 6), "7 13 19 rewards");
	// A negative period counts as every round, from 5 + 13 = 18 on. A period of 0 below means once
	// and not again.
	EXPECT_EQ(Rounds(13, -1), "18 19 20 rewards");
	EXPECT_EQ(Rounds(0, 0), "5 rewards");
}

}
