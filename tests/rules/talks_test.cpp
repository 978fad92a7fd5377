// Which talk is found, who speaks, and when it begins.
#include "story/talk_finder.h"

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "characters/ally_character.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/shop_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/stage.h"
#include "items/consumable.h"
#include "rules/skirmish.h"
#include "run/battle_event.h"
#include "run/combat_generator.h"
#include "run/combat_target.h"
#include "run/fight_dialogue.h"
#include "run/run_steps.h"
#include "story/dialogue_loader.h"
#include "story/endings.h"
#include "story/stage_directions.h"
#include "story/talk.h"
#include "story/talk_lines.h"
#include "story/turning_points.h"

#include <set>

using UI = Global_UIEventSystem;
using Search = Global_PossibleDLEventFinder;
using Party = Global_CampaignData::캐릭터;
using enum CharacterID;

namespace {

// Every test stands its people up with Meet or Put, sets off a search or an event, and compares
// text. What the game's events bring is written down with Say and read with Heard, which is
// expected to hold just what came since it was last asked.
struct Talks : Skirmish, engine::Mortal {
	Talks()
	{
		// A search without a result is written down as "nothing", so it can't be mistaken for a
		// trigger that stayed silent.
		UI::Register_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL, this,
		                     [this](const DLEventTableData *row) { Say(row ? row->key : "nothing"); });
	}
	// The handlers capture this, so they mustn't outlive the fixture.
	~Talks() override { UI::Clear_SceneLocalUIEvent(); }

	// Sets the places e0 to e2 in the order given and empties those left over, so nobody from an
	// earlier Meet remains. Meet({Popo}) puts Popo at e0 and clears e1 and e2. A fourth person
	// would be ignored. Whoever stood there is replaced, so ask At again afterwards.
	static void Meet(const std::vector<CharacterID> &people)
	{
		for(std::size_t i = 0; i < 3; ++i) {
			const std::string place = "e" + std::to_string(i);
			if(i < people.size())
				Put(place, Global_CharacterDataGenerator::GetCharacterData(people[i]));
			else
				Clear(place);
		}
	}
	// All that could come, without what begins their keys.
	static std::string Found(std::string_view type, Data_Character *about = nullptr)
	{
		// The finder keeps its list to itself: LoadList fills it and PossibleDatas reads it, so
		// the two belong together in this order.
		Search::Finder::LoadList(type, about);
		std::string found;
		// The eight characters cut off are "DLEVENT_", so "DLEVENT_50010" becomes "50010". A
		// shorter key would make substr throw.
		for(const DLEventTableData *row : Search::Finder::PossibleDatas())
			found += (found.empty() ? "" : " ") + row->key.substr(8);
		return found;
	}
};

TEST_F(Talks, AreThoseOfThePeopleWhoStandThere)
{
	struct Case {
		std::vector<CharacterID> people;
		const char *type, *found;
	};
	// The numbers are compared as one string, so their order counts too. A Halfrin_SlowHand beside
	// an elf still finds 50000 and 50001, as two of his own people do, while alone he finds 50004
	// and 50060: company of another people is company as well.
	const Case cases[] = {
	    {{Halfrin_SlowHand, Halfrin_SlowHand}, "MEET", "50000 50001"},
	    {{Halfrin_SlowHand}, "MEET", "50004 50060"},
	    {{Halfrin_SlowHand}, "TALK", "50010 50011 50012 50015"}, // alone they tell what all of them tell
	    {{Halfrin_SlowHand, Elf_Wanderer}, "MEET", "50000 50001 50100 50101 50105 50600"},
	    {{Drokan_Servant, Halfrin_SlowHand, Elf_Wanderer},
	     "TALK",
	     "50010 50011 50012 50015 50110 50112 50115 50210 50211 50212 50215 50610 50611 50612 50613"},
	    {{Slave_Chaser}, "MEET", "50361 50375"},
	    {{Slave_Chaser, Popo}, "MEET", "50301 50305"},
	    {{Feline_Private, Feline_Private}, "GOODBYE", "50540"},
	    {{Popo}, "MEETLEYLIA", "100000"},
	};
	for(const Case &each : cases) {
		Meet(each.people);
		EXPECT_EQ(Found(each.type), each.found) << each.type;
	}
	// Checked before the next pair, so that the complaint below can come from that pair alone.
	EXPECT_EQ(failures, "");
	Meet({Slave_Chaser, Elf_Wanderer});
	EXPECT_EQ(Found("MEET"), "");
	// A meeting for which nothing is found also leaves a message in failures. The exchange reads
	// it and empties the string in one step, so that an expected complaint isn't left behind.
	EXPECT_NE(std::exchange(failures, ""), "");
}

TEST_F(Talks, DependOnTheHero)
{
	Meet({Elf_Wanderer, Elf_Wanderer});
	// 71 and 70 lie on either side of the limit: with one point less, 50111 pushes out all other
	// talks.
	At("a0").현재생명력 = 71;
	EXPECT_NE(Found("TALK"), "50111");
	At("a0").현재생명력 = 70;
	EXPECT_EQ(Found("TALK"), "50111"); // whoever is hurt hears this, and nothing else
	Party::성향::AddEvil(60);
	EXPECT_EQ(Found("MEET"), "50103");
	// Hiring is about somebody. With e0 given there is a talk, without a person the same search
	// stays empty.
	EXPECT_EQ(Found("HIRE", &At("e0")), "50131");
	EXPECT_EQ(Found("HIRE"), "");
}

TEST_F(Talks, FollowTheirKeys)
{
	Meet({Feline_Private, Feline_Private});
	// Gives the number of the row that a key leads to, or an empty string if there is none. The
	// parameter carries what the player did in between, such as whom they chose; -1 means nothing
	// was done.
	const auto next = [](std::string_view key, int param = -1) {
		const DLEventTableData *row = Search::GetDLEventTableData(key, param);
		return row ? row->key.substr(8) : "";
	};
	EXPECT_EQ(next("DLEVENT_50013"), "50013");
	// Here the parameter is the place of the chosen enemy. 1 is the second of the two who stand
	// there, and at 7 stands nobody, so no row comes back.
	EXPECT_EQ(next("ESELECT_HIRE", 1), "50530");
	EXPECT_EQ(next("ESELECT_HIRE", 7), "");
	// This is the same row that the search for GOODBYE finds for these two in the first test.
	EXPECT_EQ(next("UI_FELINESHOP_0", 0), "50540");
	EXPECT_EQ(next("GETPROM_3000"), "50535");
	// 1 stands for the right word and 0 for a wrong one, as the conversation with the typed words
	// shows further down.
	EXPECT_EQ(next("UI_PASSWORDIRIS", 1), "140007");
	EXPECT_EQ(next("UI_PASSWORDIRIS", 0), "140008");
	// Keys that break off too early, have an unknown beginning or name a missing row must all lead
	// to no row.
	for(const char *broken : {"", "UI", "END", "RANDOM", "CUSTOM_X", "END_RESULTKEY", "FOO_BAR", "DLEVENT_7777777"})
		EXPECT_EQ(next(broken), "") << broken;
	// Asked before the next key, to show that none of the broken ones has ended the fight, not
	// even END_RESULTKEY without its last part.
	EXPECT_FALSE(Master_Combat::Datas::IsCombatEnd());
	// Looking up this key does more than search: it returns no row, but ends the fight and leaves
	// what follows END_RESULTKEY_ as the result.
	EXPECT_EQ(next("END_RESULTKEY_GOTO7"), "");
	EXPECT_TRUE(Master_Combat::Datas::IsCombatEnd());
	// The result is static and would reach the next test, so it is emptied as it is read.
	EXPECT_EQ(std::exchange(Master_Combat::CombatInstance::_cutSceneResultKey, ""), "GOTO7");
	Meet({Halfrin_SlowHand, Halfrin_SlowHand});
	EXPECT_EQ(next("UI_TRADE", 2), "50027");
	// 0 means that nothing was bought. Here 1 leads to 50040, and in the conversation below 2 does
	// so too.
	EXPECT_EQ(next("UI_BUYSTOLEN", 0), "50041");
	EXPECT_EQ(next("UI_BUYSTOLEN", 1), "50040");
}

TEST_F(Talks, AreSpokenByWhomTheLineNames)
{
	Meet({Halfrin_SlowHand, Elf_Wanderer, Halfrin_SlowHand});
	Put("a1", Global_CharacterDataGenerator::GetCharacterData(Feline_Private));
	// The second argument is who spoke before, since some tags are answered from there. Without a
	// speaker the name is empty.
	const auto speaker = [](const char *code, const char *before = "e0") {
		return Name(TalkLines::화자추출(code, &At(before)));
	};
	EXPECT_EQ(speaker("<p_x>"), "a0");
	EXPECT_EQ(speaker("<c_x>"), "a1");
	// With the same e2 before, one tag goes back to the first of this people and the other stays
	// with e2. If the one before is of another side, like a0, the second tag falls back on e0.
	EXPECT_EQ(speaker("<h_a>", "e2"), "e0");
	EXPECT_EQ(speaker("<h_e>", "e2"), "e2");
	EXPECT_EQ(speaker("<h_e>", "a0"), "e0");
	EXPECT_EQ(speaker("<h_n>"), "e1"); // whoever comes next, of any people
	// From e1 it goes to e0 and not on to e2, so the next one isn't simply the following place.
	EXPECT_EQ(speaker("<h_n>", "e1"), "e0");
	EXPECT_EQ(speaker("<x_s>", "a1"), "a1"); // also if they are leaving
	EXPECT_EQ(speaker("<x_l>"), "e1");
	EXPECT_EQ(speaker("<x_2>"), "e2");
	// Three whole tags that fit nobody here give no speaker, whereas the cut-off tag at the end
	// keeps the one who spoke before.
	EXPECT_EQ(speaker("<d_a>"), "");
	EXPECT_EQ(speaker("<n_x>"), "");
	EXPECT_EQ(speaker("<0_x>"), "");
	EXPECT_EQ(speaker("<"), "e0");
}

TEST_F(Talks, LetCompanionsHaveTheirSay)
{
	// Lists the reactions in the order they are returned, each without its first eight characters
	// and with a space behind it.
	const auto react = [](const char *line) {
		std::string talks;
		for(const std::string &talk : TalkLines::DynamicLoadAllyReaction(line))
			talks += talk.substr(8) + " ";
		return talks;
	};
	Put("a1", Global_CharacterDataGenerator::GetCharacterData(Elf_Wanderer));
	Put("a2", Global_CharacterDataGenerator::GetCharacterData(Maid));
	EXPECT_EQ(react("<rdl_120>"), "220 ");
	// 330 needs both things: the number 130 in the tag and a Drokan_Servant in the party. With the
	// maid the number isn't enough, and below, with the servant but without 130, it stays away as
	// well.
	EXPECT_EQ(react("<rdl_120_130>"), "220 ");
	Put("a2", Global_CharacterDataGenerator::GetCharacterData(Drokan_Servant));
	EXPECT_EQ(react("<rdl_120_130>"), "220 330 ");
	EXPECT_EQ(react("<rdl_120>"), "220 ");
	// A word in place of a number, or nothing at all, brings no reaction and no error.
	EXPECT_EQ(react("<rdl_many>"), "");
	EXPECT_EQ(react("<rdl>"), "");
}

// A trigger waits for its moment, and fires once.
TEST_F(Talks, BeginAtTheirMoment)
{
	// Makes a trigger and arms it at once. It is handed back so that the test can arm it again or
	// switch it off.
	const auto make = [](RootDLKind kind, const char *key, Data_Character *owner = nullptr) {
		const Ref<Listener> trigger = MakeRootDL({kind, key, owner});
		trigger->Enable();
		return trigger;
	};
	Meet({Elf_Wanderer});
	const Ref<Listener> surrender = make(RootDLKind::항복, "RANDOM_SURRENDER");
	Data_Character &elf = At("e0");
	elf.현재생명력 = 30;
	Bus::CallOn사망_배틀이벤트체크();
	EXPECT_EQ(Heard(), ""); // it wasn't left alone, it came alone
	// From here on the elf counts as left alone. Of the two conditions only her life is still
	// open: 31 is too much, 30 is enough.
	Give("e0", EffectID::Inv_혼자남음체크);
	elf.현재생명력 = 31;
	Bus::CallOn사망_배틀이벤트체크();
	EXPECT_EQ(Heard(), "");
	elf.현재생명력 = 30;
	Bus::CallOn사망_배틀이벤트체크();
	// The second call finds the conditions still met, but the trigger is spent, so the key is
	// heard a single time.
	Bus::CallOn사망_배틀이벤트체크();
	EXPECT_EQ(Heard(), "DLEVENT_50150");

	// Three triggers that must keep still while the elf lives: one for her death, one for a death
	// without an owner, and one for a spell that nobody has prepared.
	const Ref<Listener> death = make(RootDLKind::단순사망, "DLEVENT_160010", &elf),
	                    nobodys = make(RootDLKind::단순사망, "DLEVENT_160010"),
	                    spell = make(RootDLKind::쿠엔주문준비완료, "DLEVENT_131000");
	Bus::CallOn개별턴시작후_배틀이벤트체크(&elf);
	Bus::CallOn사망_배틀이벤트체크();
	EXPECT_EQ(Heard(), "");
	elf.현재생명력 = 0;
	// The fallen hero comes first, because the trigger fires once: the other way round it would be
	// spent already and its silence would prove nothing. The trigger without an owner stays silent
	// in both rounds.
	for(const bool heroFellToo : {true, false}) {
		Party::PlayerCharacter()->progress.IsDead = heroFellToo;
		Bus::CallOn사망_배틀이벤트체크();
		EXPECT_EQ(Heard(), heroFellToo ? "" : "DLEVENT_160010");
	}
	// These two haven't fired and are still armed, so they are switched off before the next
	// events.
	for(const Ref<Listener> &trigger : {nobodys, spell})
		trigger->Disable();

	// It waits for somebody who can speak, and has no help.
	surrender->Enable();
	// Armed again, since it fired above. Life is low enough and the mark of being alone is given
	// in both rounds, so what holds it back is the hound, who can't speak, or the hound who still
	// stands beside the elf.
	for(const std::vector<CharacterID> &enemies : {std::vector{Hound}, {Elf_Wanderer, Hound}}) {
		Meet(enemies);
		Give("e0", EffectID::Inv_혼자남음체크);
		At("e0").현재생명력 = 1;
		Bus::CallOn사망_배틀이벤트체크();
		EXPECT_EQ(Heard(), "");
		// A moment that doesn't fit must not use the trigger up.
		EXPECT_TRUE(surrender->IsEnabled());
	}
	surrender->Disable();

	// Only who still stands has set anybody free.
	Master_Combat::CombatInstance::_neutralCharacter =
	    Global_CharacterDataGenerator::GetCharacterData(Halfrin_SlowHand);
	const Ref<Listener> freed = make(RootDLKind::노예구출, "DLEVENT_50090");
	// Again the round that must stay silent comes first, while the trigger is still unspent.
	for(const bool isDead : {true, false}) {
		Party::PlayerCharacter()->progress.IsDead = isDead;
		Bus::CallOn전투종료전_배틀이벤트체크();
		EXPECT_EQ(Heard(), isDead ? "" : "DLEVENT_50090");
	}
	// This is static, so whoever was put there would still be there for the next test.
	Master_Combat::CombatInstance::_neutralCharacter = nullptr;
}

// --- how they go on

// Hears everything and answers as it was told. Whatever is opened in between is answered at once, too.
struct Conversation : Talks, TalkPartner {
	// Each handler calls back before it returns, so a talk that opens a trade, a shop or a
	// password window goes straight on. The answers come from number and word, which a test sets
	// before it calls Tell or Choose.
	Conversation()
	{
		UI::Register_UIEvent(UIEventID::Combat_LoadDLEvent_FromPrevDL, this,
		                     [this](const DLEventTableData *row) { Say(row ? row->key : "end"); });
		UI::Register_UIEvent(UIEventID::Combat_OpenTrade, this,
		                     [this](const auto &, const std::function<void(int)> &onEnd) { onEnd(number); });
		UI::Register_UIEvent(UIEventID::Share_OpenShopUI, this,
		                     [this](ShopType, const std::function<void(int)> &onEnd) { onEnd(number); });
		UI::Register_UIEvent(UIEventID::Combat_OpenPasswordEvent, this, [this](const auto &onEnd) { onEnd(word); });
		UI::Register_UIEvent(UIEventID::Share_OpenChangeConsumableUI, this,
		                     [](Consumable *, const std::function<void()> &onEnd) { onEnd(); }); // it stays there
		// A negative number stands for a player who thinks better of it. Any other number is the
		// place of an enemy.
		UI::Register_UIEvent(UIEventID::Combat_OpenTargetSelectUI_DLEvent, this,
		                     [this](ICombatTargetSelectable *, const auto &onSelected, const auto &onCancel) {
			                     if(number < 0)
				                     return onCancel();
			                     // Held by a Ref for the whole loop, so that the target is still
			                     // there for the second call.
			                     const Ref<Data_CombatTarget> target =
			                         new Data_CombatTarget(&At("e" + std::to_string(number)));
			                     // The same choice arrives twice, as from two fingers, and the
			                     // talk has to take it once.
			                     for(int finger = 0; finger < 2; ++finger)
				                     onSelected(target.get());
		                     });
	}

	// Writes down who speaks, the text, and a mark for whatever is unusual, as in
	// "a0:Second.(waits)(at once)". It awaits nothing, so the next line can follow immediately.
	engine::Routine Hear(TalkLine line) override
	{
		Say(Name(talk.Speaker()) + ':' + line.text + (line.canBeHurried ? "" : "(slow)") +
		    (line.waitsForTouch ? "(waits)" : "") + (line.comesAtOnce ? "(at once)" : ""));
		co_return;
	}
	bool SkipsAll() const override { return skipsAll; }
	// Takes the first choice as soon as the talk asks.
	void Choose() override { talk.Answer(0); }
	// Doesn't answer again: the same answer would be refused in the same way, without end.
	void ChooseAgain() override { Say("again"); }

	// Starts the talk, moves the stage on a little for whatever waits for it, and returns all that
	// was heard. The row is passed on by reference, so it has to live until then.
	std::string Tell(const DLEventTableData &row)
	{
		Global_AsyncDelegate::StartRoutineDelegate(talk.Tell(row));
		engine::Stage::Advance(0.1f);
		return Heard();
	}
	// Of a row without lines.
	std::string Choose(const DLEventTableData::Choice &choice)
	{
		const DLEventTableData row{.key = "DLEVENT_7701", .choicebtn = {choice}};
		return Tell(row);
	}

	// One talk serves the whole test, so its speaker can still be asked for after Tell has
	// returned.
	Talk talk{*this};
	bool skipsAll = false;
	int number = 0; // of things, or whom it aims at
	std::string word;
};

TEST_F(Conversation, GoesFromLineToLine)
{
	Meet({Halfrin_SlowHand});
	Put("a1", Global_CharacterDataGenerator::GetCharacterData(Elf_Wanderer));
	const DLEventTableData row{.key = "DLEVENT_7700", .choicebtn = {{{.text = "X", .next = "END_BATTLE"}}}};
	// The companion at a1 gets a word in between the written lines, and afterwards e0 goes on
	// speaking. END_BATTLE leads to no row, hence the "end".
	EXPECT_EQ(Tell(row), "e0:First. a0:Second.(waits)(at once) a1:And I? e0:Third.(slow) end");
	EXPECT_NE(std::exchange(failures, ""), "") << "nobody knows what should happen in between";
	// Who skips hears none of the lines, but the talk still has to reach its end.
	skipsAll = true;
	EXPECT_EQ(Tell(row), "end");
	failures.clear();
}

TEST_F(Conversation, AsksForWhatAnAnswerNeeds)
{
	Meet({Halfrin_SlowHand, Halfrin_SlowHand});
	struct Case {
		const char *next;
		int number;
		const char *word, *leadsTo;
	};
	// Small letters make a different password: "YDHH" is right and "ydhh" is wrong. A window that
	// doesn't exist ends the talk instead of leaving it waiting.
	constexpr Case cases[] = {
	    {"DLEVENT_50013", 0, "", "DLEVENT_50013"},        {"UI_PASSWORDIRIS", 0, "YDHH", "DLEVENT_140007"},
	    {"UI_PASSWORDIRIS", 0, "ydhh", "DLEVENT_140008"}, {"UI_BUYSTOLEN", 0, "", "DLEVENT_50041"},
	    {"UI_BUYSTOLEN", 2, "", "DLEVENT_50040"},         {"UI_NOSUCHTHING", 0, "", "end"},
	};
	for(const Case &each : cases) {
		number = each.number;
		word = each.word;
		EXPECT_EQ(Choose({.text = "X", .next = each.next}), each.leadsTo) << each.next;
	}
	// The number of exchanges is turned into a mood, which the finder remembers for the next
	// search: none gives 0, one or two give 1, three give 2.
	for(const auto &[exchanges, mood] : {std::pair{0, "PARAM_0"}, {1, "PARAM_1"}, {2, "PARAM_1"}, {3, "PARAM_2"}}) {
		number = exchanges;
		Choose({.text = "X", .next = "UI_TRADE"});
		EXPECT_TRUE(Search::Finder::CheckCondition(mood)) << exchanges;
	}
}

// Two fingers choose the same person, one thinks better of it, and a full bag has no room for a promise.
TEST_F(Conversation, IsPaidForOnceAndOnlyIfItLeadsOn)
{
	using Gold = Global_CampaignData::유물::금화;
	Meet({Feline_Private, Feline_Private});
	// Brings the purse to exactly 100, whatever the campaign starts with.
	Gold::Add(100 - Gold::CurrentAmount(), Arrival::Quiet);
	const DLEventTableData::Choice hire{.text = "X", .triggers = {"GOLD_-40"}, .next = "ESELECT_HIRE"};
	number = -1;
	EXPECT_EQ(Choose(hire), "again");
	// The price isn't taken when the answer is given, but once somebody has been chosen.
	EXPECT_EQ(Gold::CurrentAmount(), 100);
	number = 1;
	EXPECT_EQ(Choose(hire), "DLEVENT_50530");
	// 100 - 40 = 60. Had the second finger paid too, 20 would be left.
	EXPECT_EQ(Gold::CurrentAmount(), 60);
	// The chosen one goes on speaking, not the one who spoke before.
	EXPECT_EQ(Name(talk.Speaker()), "e1");

	using Bag = Global_CampaignData::소모품;
	const DLEventTableData::Choice promise{.text = "X", .triggers = {"GOLD_-40"}, .next = "GETPROM_3000"};
	// Fills the bag to its last slot, which relies on each added ration taking up room.
	while(Bag::HasEmptySlot())
		Bag::TryAdd소모품(ConsumableID::비상식량);
	EXPECT_EQ(Choose(promise), "again");
	// The refused promise costs nothing. Once a slot is free the same answer works, and 60 - 40
	// leaves 20.
	EXPECT_EQ(Gold::CurrentAmount(), 60);
	Bag::소모품제거(ConsumableID::비상식량);
	EXPECT_EQ(Choose(promise), "DLEVENT_50535");
	EXPECT_EQ(Gold::CurrentAmount(), 20);
}

TEST_F(Conversation, AnswersItselfOrEnds)
{
	using Choice = DLEventTableData::Choice;
	// Builds a row of three choices that lead to 50010, 50011 and 50012, so the result tells which
	// one was taken. The condition of the third never holds.
	const auto leadsTo = [this](const char *first, bool holds, const char *second, bool secondHolds,
	                            const char *third) {
		// A choice holds if it has no condition; this much gold nobody here has.
		const std::vector<std::string> never{"GOLD_99999"}, always;
		const DLEventTableData row{.key = "DLEVENT_7701",
		                           .choicebtn = {Choice{first, holds ? always : never, {}, "DLEVENT_50010"},
		                                         Choice{second, secondHolds ? always : never, {}, "DLEVENT_50011"},
		                                         Choice{third, never, {}, "DLEVENT_50012"}}};
		return Tell(row);
	};
	// The first AUTO that holds wins. If none holds, the first choice without a text is taken,
	// even though its condition fails, and if there is none either, the very first choice.
	EXPECT_EQ(leadsTo("AUTO", true, "AUTO", true, "AUTO"), "DLEVENT_50010");
	EXPECT_EQ(leadsTo("AUTO", false, "AUTO", true, "AUTO"), "DLEVENT_50011");
	EXPECT_EQ(leadsTo("AUTO", false, "", false, ""), "DLEVENT_50011");
	EXPECT_EQ(leadsTo("AUTO", false, "AUTO", false, ""), "DLEVENT_50012");
	EXPECT_EQ(leadsTo("AUTO", false, "AUTO", false, "AUTO"), "DLEVENT_50010");
	EXPECT_EQ(failures, "");
	// The third choice has no text here either, but the row doesn't begin with AUTO, so it is no
	// way out and the talk ends with a complaint.
	EXPECT_EQ(leadsTo("X", false, "X", false, ""), "end");
	EXPECT_NE(std::exchange(failures, ""), "") << "a row that nobody can answer";
}

// Whoever beats the slayer hears how it ends, and has the last word.
TEST_F(Conversation, TellsEveryHeroHowItEnds)
{
	struct Case {
		CharacterID hero;
		bool wearsTheBangle;
		const char *way, *key;
	};
	constexpr Case cases[] = {
	    {Scarlett_Warrior, false, "120020 120022 120024", "NOTHIN"},
	    {Scarlett_Warrior, true, "120040", "DEVEND"},
	    {Jade_Mage, false, "120901 120902", "DEVEND"},
	    {Iris_Ranger, false, "120901 120903", "DEVEND"},
	};
	// Without the lines, Tell returns just the key of the next row, or "end".
	skipsAll = true;
	for(const Case &each : cases) {
		// Each hero needs a campaign of their own, or good deeds and artifacts of the one before
		// would count as well.
		RunSteps::ForgetCampaign();
		Global_CampaignData::CreateNewCampaign({CampaignMode::시련의탑, 0, each.hero, CampaignBonus::None, {}, 0, {}},
		                                       {}, 0);
		StandReady();
		Party::성향::AddGood(20);
		if(each.wearsTheBangle)
			Global_CampaignData::유물::AddNew유물(ArtifactID::고풍스러운뱅글);
		// Made after hero, favour and bangle are settled, so that the fight's dialogue can depend
		// on them.
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(5600));
		std::string key, way;
		for(const FightDialogue &talk : DialogueOf(*Global_CampaignData::월드::currentCombatSet()))
			if(talk.kind == RootDLKind::라스트리슬레이어_사망)
				key = talk.eventKey;
		Meet({LastrySlayer});
		const DLEventTableData *last = nullptr;
		// Follows the talk from row to row. "end" is no key of a row, so the search returns null
		// and the loop stops. Since last is set after each round, it then holds the row that was
		// told last.
		for(; const DLEventTableData *row = Search::GetDLEventTableData(key, -1); last = row) {
			way += (way.empty() ? "" : " ") + row->key.substr(8);
			key = Tell(*row);
		}
		EXPECT_EQ(way, each.way);
		// The way alone isn't enough: the last row must also have left the result that decides
		// what follows.
		EXPECT_EQ(std::exchange(Master_Combat::CombatInstance::_cutSceneResultKey, ""), each.key);
		// AUTO would mean that the talk answered itself, without the hero.
		EXPECT_NE(last->choicebtn[0].text, "AUTO") << way;
	}
	failures.clear(); // nobody stands on a stage here
}

TEST_F(Talks, TheDoctorGreetsAndFallsInOtherWordsOnEachVisit)
{
	std::set<std::string> said;
	for(int visit = 0; visit < 3; ++visit) {
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(1700));
		// Each visit has one key for the greeting and one for the fall. insert reports a repeated
		// key at once, and three visits with two keys make the six counted below.
		for(const FightDialogue &talk : DialogueOf(*Global_CampaignData::월드::currentCombatSet()))
			if(talk.kind == RootDLKind::단순조우 || talk.kind == RootDLKind::단순사망)
				EXPECT_TRUE(said.insert(talk.eventKey).second) << talk.eventKey;
		// This count tells the visits apart, so it has to grow before the next fight is made.
		Party::전역효과::Add효과(EffectID::Outer_Inv_닥터플래그, 1);
	}
	EXPECT_EQ(said.size(), 6u);
}

// --- somebody speaks up in a fight

TEST_F(Talks, AreAnsweredAndThenGoOnOrEnd)
{
	// Stands in for the windows: a next event is written down by its key, closing by "closed", and
	// the password typed is always "moon".
	UI::Register_UIEvent(UIEventID::Combat_SetNextBattleEvent, this,
	                     [this](const std::string &next, const auto &) { Say(next); });
	UI::Register_UIEvent(UIEventID::Combat_CloseBattleEvent, this, [this] { Say("closed"); });
	UI::Register_UIEvent(UIEventID::Combat_OpenPasswordEvent, this, [](const auto &onEnd) { onEnd("moon"); });
	struct Case {
		const char *next, *heard;
		int enemies = 2;
		bool isOver = false;
	};
	// A password answer names the word, then the event for the right word and the one for a wrong
	// word: "moon" leads to 0011 in one case and to 0012 in the other. Fleeing or dying empties
	// the enemy's side without ending the fight by itself, while winning ends it with both still
	// standing.
	constexpr Case cases[] = {
	    {"BATTLEEVENT_0010", "BATTLEEVENT_0010"},
	    {"PASSWORD_moon_0011_0012", "BATTLEEVENT_0011"},
	    {"PASSWORD_sun_0011_0012", "BATTLEEVENT_0012"},
	    {"", "told closed"},
	    {"END_RESUME", "told closed"},
	    {"END_CUTSCENE_NOSUCHSCENE", "closed told"}, // nobody waits for what isn't there
	    {"END_ESCAPE", "told closed", 0},
	    {"END_DIE", "told closed", 0},
	    {"END_WIN", "told closed", 2, true},
	};
	// The enemies are put up anew each time, because some answers remove them. The won fight comes
	// last, since the loop never takes its end back.
	for(const Case &each : cases) {
		Meet({Elf_Wanderer, Elf_Wanderer});
		AnswerInBattleEvent({.nextevent = each.next}, &At("e0"), [this] { Say("told"); });
		EXPECT_EQ(Heard(), each.heard) << each.next;
		EXPECT_EQ(Master_Combat::Datas::AvailableCount(CharacterSide::Enemy), each.enemies) << each.next;
		EXPECT_EQ(Master_Combat::Datas::IsCombatEnd(), each.isOver) << each.next;
	}
	EXPECT_NE(std::exchange(failures, ""), "") << "a scene that nobody knows";
}

TEST_F(Talks, HelpTheParty)
{
	Meet({Elf_Wanderer});
	At("a0").현재생명력 = 60;
	At("a1").현재생명력 = 40;
	ActInBattleEvent("ANIM_ELF_HEAL30", &At("e0"));
	// 40 + 30. With 70 this companion now has more than the hero's 60, and the next heal shows on
	// the hero: 60 + 30 = 90.
	EXPECT_EQ(At("a1").현재생명력, 70);
	// The same help can be called for by a tag within a line, which is looked up by its full text.
	Members<StageDirection>::Find("<act_elfheal_30>")->act(&At("e0"));
	EXPECT_EQ(At("a0").현재생명력, 90);
	ActInBattleEvent("ANIM_DROKAN_EQ4", &At("e0"));
	EXPECT_EQ(Party::전역효과::Get효과Value(EffectID::Outer_장비손질), 4);
}

// The seed is given away once, and whoever takes it leaves something for it.
TEST_F(Talks, TurnTheStory)
{
	using 유물 = Global_CampaignData::유물;
	const auto holds = [](ArtifactID id) { return 유물::Has활성화된유물(id); };
	TurningPoint::LeyliaGivesHerSeed();
	EXPECT_TRUE(holds(ArtifactID::생명의씨앗));
	TurningPoint::HarkinsTakesTheSeed();
	EXPECT_TRUE(holds(ArtifactID::ID카드));
	// By now the seed is gone from the bag, so a check for possession wouldn't stop a second gift;
	// that she gave it must be remembered elsewhere.
	TurningPoint::LeyliaGivesHerSeed(); // she gave it already
	EXPECT_FALSE(holds(ArtifactID::생명의씨앗));

	Meet({LastrySlayer});
	// Ends the fight by force first, so that going on has something to undo.
	Master_Combat::GlobalCommand::SetForceCombatEnd(true);
	TurningPoint::TheSlayersFightGoesOn();
	EXPECT_FALSE(Master_Combat::Datas::IsCombatEnd());
	const Ref<Data_Character> quen = Global_CharacterDataGenerator::GetCharacterData(Quen);
	// She joins after having been disposed of, so JoinEnemies has to bring the same object back
	// into use, at the next free place.
	quen->Dispose();
	// Doubles the greatest life of all enemies from here on. Whoever joins later must arrive with
	// the doubled life, not with the default from the table.
	ear->On(Bus::onCalc최대생명력, [](Data_Character *who, DataEntity *life) { // a trial
		if(who->characterSide == CharacterSide::Enemy)
			life->Add배수(2);
	});
	TurningPoint::JoinEnemies(*quen);
	EXPECT_EQ(&At("e1"), quen.get());
	EXPECT_FALSE(quen->IsDisposed());
	CallGilia();
	// The slayer is left out because his life was filled before the doubling began.
	for(const Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy))
		if(each->characterID() != LastrySlayer) // who was there before
			EXPECT_EQ(each->현재생명력, 2 * each->최대생명력_Default);
}

// --- what is said at the camp

TEST_F(Talks, DependOnFavourAtTheCamp)
{
	const Ref<Data_Character> elf = Global_CharacterDataGenerator::GetCharacterData(Elf_Wanderer);
	Party::ForceAddNewAlly(elf.get(), false);
	// The cast isn't checked at run time, so this relies on the elf being created as a
	// Data_AllyCharacter.
	auto &companion = static_cast<Data_AllyCharacter &>(*elf);
	// Keeps the first key alone: "DIALOG_3001" has eleven characters. If nothing is said, the
	// result is empty.
	const auto prayer = [] {
		std::string keys;
		for(const Ref<Data_Dialog> &line : Global_DialogueLoader::LoadDialog_휴식_기도())
			keys += line->textKey + " ";
		return keys.substr(0, 11);
	};
	EXPECT_EQ(prayer(), "DIALOG_3001");
	companion.Add친밀도();
	EXPECT_EQ(prayer(), "DIALOG_3101");
	// The favour won above remains, but the hero's evil now decides which prayer is heard.
	Party::성향::AddEvil(60);
	EXPECT_EQ(prayer(), "DIALOG_3301");
	EXPECT_FALSE(Global_DialogueLoader::LoadDialog_휴식_만찬대기().empty());

	UI::Register_UIEvent(UIEventID::Combat_OpenBattleEvent, this, [this](Data_RootBattleEvent *event, const auto &) {
		Say(event->EventID() + (event->tableData ? "" : " without a row"));
	});
	// Entering the camp opens nothing as long as the companion is free; the same call brings the
	// event once she is subdued.
	Global_DialogueLoader::대화이벤트체크_휴식진입();
	EXPECT_EQ(Heard(), "");
	companion.SetAs굴복시킨노예();
	Global_DialogueLoader::대화이벤트체크_휴식진입();
	EXPECT_EQ(Heard(), "BATTLEEVENT_0021");
	EXPECT_TRUE(Global_DialogueLoader::LoadDialog_휴식_만찬대기().empty()); // nobody looks forward in bonds
	// Kept in a variable, since either of two prayers may come and a second call could bring the
	// other one.
	const std::string inBonds = prayer();
	EXPECT_TRUE(inBonds == "DIALOG_3401" || inBonds == "DIALOG_3501") << inBonds;
}

// Quen counts her spell aloud; what comes at three is a talk of its own.
TEST_F(Talks, ComeWithSkills)
{
	UI::Register_UIEvent(UIEventID::Combat_ShowSimpleDialog, this, [this](Data_Dialog *line) { Say(line->textKey); });
	Meet({Quen});
	using enum ActiveEntityType;
	// Each round raises the count by one and applies it before the line is asked for, so the three
	// lines differ although the last two skills are the same.
	for(const ActiveEntityType skill : {Quen_개안, Quen_주문외우기, Quen_주문외우기}) {
		const Ref<ActiveEntity> action = ActiveEntity::Create(skill, &At("e0"), &At("e0"));
		action->Add효과부여(EffectID::주문, 1)->ApplyDataAndGraphic();
		Global_SkillDialogLoader::OnSkill(*action);
	}
	EXPECT_EQ(Heard(), "SDIALOG_SKILL_QUEN0 SDIALOG_SKILL_QUEN1 SDIALOG_SKILL_QUEN2");
}
TEST_F(Talks, OnlyTheStorysOwnAreSkippedWhole)
{
	// Nothing but the key is set, so the answer can't come from anything else in the row.
	const auto isSkipped = [](const char *key) {
		DLEventTableData row;
		row.key = key;
		return Global_EndingConditionChecker::이DL스킵가능(row);
	};
	EXPECT_TRUE(isSkipped("DLEVENT_100020"));
	// A neighbouring number, the right number after something else, and the right number with
	// another beginning: the key has to fit as a whole.
	for(const char *other : {"DLEVENT_100021", "DLEVENT_50_100020", "OTHER_100020"})
		EXPECT_FALSE(isSkipped(other)) << other;
}

}
