// How actions are put together, applied and played back.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "characters/figure.h"
#include "characters/playback.h"
#include "core/ids/consumable_id.h"
#include "core/time_scale.h"
#include "engine/stage.h"
#include "items/consumable.h"
#include "rules/skirmish.h"
#include "run/combat_position.h"

#include <algorithm>
#include <limits>

using namespace Global_CampaignData;
using engine::Stage;
using Node = ActiveEntity::Node;

namespace {

// --- amounts

const struct {
	// The adjustments are applied in a fixed order of kinds, not in the order of the calls. "Each
	// in its place" calls them backwards and still gives ((10 + 1) * 2 + 4) * 1.5 * 2 + 3 = 81.
	// Factors of one kind are summed as differences from 1, so 1.5 twice makes 2, while 곱연산
	// factors are multiplied and make 2.25.
	const char *what;
	int base;
	void (*adjust)(DataEntity &amount);
	// The cut goes towards zero, so -2.5 gives -2 in both columns, while 22.5 gives 22 and 23.
	// Results beyond the range of int stay at its ends instead of wrapping round.
	int down, up; // cut, and the next whole number above
} amounts[] = {
    {"untouched", 10, [](DataEntity &) {}, 10, 10},
    {"a part", 10, [](DataEntity &it) { it.Add배수(1.15f); }, 11, 12},
    {"a part below zero", -5, [](DataEntity &it) { it.Add배수(0.5f); }, -2, -2},
    {"summed factors", 10, [](DataEntity &it) { it.Add배수(1.5f), it.Add배수(1.5f); }, 20, 20},
    {"multiplied factors", 10, [](DataEntity &it) { it.Add배수_곱연산(1.5f), it.Add배수_곱연산(1.5f); }, 22, 23},
    {"each in its place", 10,
     [](DataEntity &it) {
	     // A sum of factors doesn't go below zero. In the next row two base factors of 0 would
	     // make -1, but count as 0, which leaves (0 + 4) * 1.5 + 1 = 7.
	     it.Add추가량(3), it.Add배수_곱연산(2), it.Add배수(1.5f), it.Add증가량(4), it.Add기본배수(2), it.Add기본값(1);
     },
     81, 81},
    {"factors end at nothing", 10,
     [](DataEntity &it) { it.Add기본배수(0), it.Add기본배수(0), it.Add증가량(4), it.Add배수(1.5f), it.Add추가량(1); },
     7, 7},
    {"a miss", 10, [](DataEntity &it) { it.Add추가량(5), it.빗나감(false); }, 0, 0},
    {"set anew", 10, [](DataEntity &it) { it.Add추가량(5), it.Add배수(2), it.수치초기화(3); }, 3, 3},
    // The rounding of 32-bit numbers, in this order.
    {"seven tenths", 10, [](DataEntity &it) { it.Add배수(0.7f); }, 7, 7},
    {"nine tenths of the sum", 20, [](DataEntity &it) { it.Add배수(1.5f), it.Add배수_곱연산(0.9f); }, 27, 27},
    {"the sum comes first", 24, [](DataEntity &it) { it.Add배수(1.25f), it.Add배수_곱연산(0.9f); }, 27, 27},
    {"too much", 2'000'000'000, [](DataEntity &it) { it.Add배수(2); }, 2147483647, 2147483647},
    {"too little", -2'000'000'000, [](DataEntity &it) { it.Add배수(2); }, -2147483647 - 1, -2147483647 - 1},
};
TEST(DataEntity, CountsExactly)
{
	for(const auto &amount : amounts) {
		// Each case gets a datum of its own, since the adjustments change it in place.
		DataEntity datum = DataEntity::고유데이터(amount.base);
		amount.adjust(datum);
		EXPECT_EQ(datum.FinalValue(), amount.down) << amount.what;
		EXPECT_EQ(datum.FinalValue_Ceil(), amount.up) << amount.what;
	}
}

// --- trees

// Healing by one, two, three ... tells in which order data are applied.
struct Actions : Skirmish {
	Actions()
	{
		// The base amount of a healing serves as its number, so what is heard is the order in
		// which the data come up.
		ear->On(Bus::on회복할예정, [this](ActiveEntity *action, int index) {
			const int number = action->GetData(index)->기본값;
			// The number is told before whenApplied runs. A callback that throws therefore still
			// leaves its own number to be heard.
			Say(std::to_string(number));
			if(whenApplied)
				whenApplied(number, action, index);
		});
	}
	// Gives an action of a0 on itself with the healing as datum 0. Whatever a test hangs below the
	// number goes to index 0, and a further Add고정회복 becomes datum 1.
	static Node Number(int number) { return At("a0").ActMyself()->Add고정회복(number); }
	std::function<void(int number, ActiveEntity *action, int index)> whenApplied;
};

TEST_F(Actions, AreAppliedDatumByDatumWithWhatFollows)
{
	// The root has two data, 1 and 8. Everything else hangs below datum 0 and has to be through
	// before 8 comes up, whatever order it was added in.
	const Node root = Number(1)->Add고정회복(8);
	root->AddSubEntity(Number(4), 0)
	    ->AddPreprocessEntity(Number(2)->AddSubEntity(Number(3), 0), 0)
	    ->AddChainEntity([](ActiveEntity *, int) { return nullptr; }, 0)
	    ->AddChainEntity(
	        [this](ActiveEntity *, int) {
		        Say("then");
		        return Number(6)->AddSubEntity(Number(7), 0);
	        },
	        0);
	// The listener runs while datum 0 is being applied, so the 5 joins the sub entities behind the
	// 4 that is already there. It must still be reached in the same pass.
	whenApplied = [](int number, ActiveEntity *action, int index) {
		if(number == 1) // listeners add what follows from it
			action->AddSubEntity(Number(5), index);
	};
	root->ApplyDataAndGraphic();
	// The datum is announced first, then come its preprocess entities (2 with 3 below it), its sub
	// entities (4, 5) and its chain (6 with 7). A chain step is called when its turn comes, which
	// is why "then" stands after the 5.
	EXPECT_EQ(Heard(), "1 2 3 4 5 then 6 7 8");
	// Of the two chain steps, the one that returned nullptr leaves no entry. The other's result is
	// kept in the tree, and even the 7 below it knows the outermost action as its root.
	ASSERT_EQ(root->GetChainEntities(0).size(), 1u);
	const ActiveEntity &last = *root->GetChainEntities(0)[0]->GetSubEntities(0)[0];
	EXPECT_EQ(last.rootEntity, root.get());
	EXPECT_EQ(last.parentEntity, root->GetChainEntities(0)[0].get());
}

TEST_F(Actions, OnAPlaceHitWhoeverStandsThere)
{
	// The target is a place, not a character, and it is looked up when the action is applied. The
	// blow has to be made before the move, or the test would not show this.
	const Node blow = ActiveEntity::Create(Data_CombatPosition::Enemy(0))->Add고정피해(5)->AddSubEntity(Number(1), 0);
	Master_Combat::GlobalCommand::MoveCharacterOrder(&At("e1"), 0);
	blow->ApplyDataAndGraphic();
	EXPECT_EQ(At("e0").현재생명력, 95);
	EXPECT_EQ(At("e1").현재생명력, 100);

	// Where nobody is left, what follows still does.
	Clear("e0");
	// The same tree is applied a second time. Its healing goes to a0 and doesn't depend on a
	// victim, so one 1 is heard from each round.
	blow->ApplyDataAndGraphic();
	EXPECT_EQ(Heard(), "1 1");
	EXPECT_EQ(failures, "");
}

TEST_F(Actions, ThatFailKeepWhatIsDoneAndHoldNobody)
{
	whenApplied = [](int number, ActiveEntity *, int) {
		if(number == 3)
			throw std::runtime_error("three");
	};
	Global_GraphicInterpreter::SetWait();
	// The tree is 1 and 5 in the root, with 2, 3 and 4 below the 1. The 3 throws, which ends the
	// whole tree: neither its neighbour 4 nor the later 5 of the root is heard.
	Number(1)->AddSubEntity(Number(2)->Add고정회복(3)->Add고정회복(4), 0)->Add고정회복(5)->ApplyDataAndGraphic();
	EXPECT_EQ(Heard(), "1 2 3");
	// The exception doesn't leave ApplyDataAndGraphic but is found among the failures. The wait
	// set before is over as well, or playback would stay held for good.
	EXPECT_NE(failures.find("three"), failures.npos);
	EXPECT_FALSE(Global_GraphicInterpreter::IsBusy());
}

// Whose strength an amount is worked out with, by who acts.
// As at a camp after loading, before any fight.
TEST_F(Actions, KillWhoHasNoLuckYet)
{
	At("e0").랜덤_데들리 = nullptr;
	ActiveEntity::Create(&At("a1"), &At("e0"))->Add피해(9999)->ApplyDataAndGraphic();
	EXPECT_TRUE(At("e0").progress.IsDead);
}

TEST_F(Actions, AreAsStrongAsWhoActs)
{
	// This is raised while a datum is being added, as nothing in this test is ever applied. The
	// factor makes 10 into 15, so the amount alone shows whether anybody was asked.
	ear->On(Bus::onCalc피해량, [this](Data_Character *attacker, Data_Character *victim, DataEntity *damage) {
		Say(Name(attacker) + ">" + Name(victim));
		EXPECT_FALSE(damage->Has(DataEntity::크리티컬)); // marks come later
		damage->Add배수(1.5f);
	});
	// The consumable names nobody who uses it. The focused character is then taken as the
	// attacker, which is why the potion's row reads a1.
	Master_Combat::CombatInstance::_focusedCharacter = &At("a1");
	Give("e1", EffectID::출혈);
	const Ref<Consumable> potion = Consumable::Create(ConsumableID::생명력포션);
	const struct {
		Node action;
		// Attacker and victim as the listener hears them. An artifact acts with the strength of
		// a0, and of two targets the first counts. Where the source is an effect, or there is no
		// victim, nobody is asked and the amount stays 10.
		const char *strength;
		int damage;
	} cases[] = {
	    {ActiveEntity::Create(&At("e1"), &At("a0")), "e1>a0", 15},
	    {ActiveEntity::Create(유물::금화::artifact(), &At("e0"), &At("e1")), "a0>e0", 15},
	    {ActiveEntity::Create(potion.get(), &At("e0")), "a1>e0", 15},
	    {ActiveEntity::Create(At("e1").GetEffect(EffectID::출혈), &At("a0"), &At("e1")), "", 10},
	    {ActiveEntity::Create(&At("a0")), "", 10},
	    {ActiveEntity::Create(&At("a0"), Data_CombatPosition::Enemy(2)), "", 10}, // nobody there
	};
	for(const auto &[action, strength, damage] : cases) {
		action->Add피해(10, DataEntity::크리티컬);
		// Heard hands over what was said since it was last asked, so each row is compared with its
		// own words alone.
		EXPECT_EQ(Heard(), strength);
		EXPECT_EQ(action->UniqueData().FinalValue(), damage);
		EXPECT_TRUE(action->UniqueData().Has(DataEntity::크리티컬));
	}

	// Striking back is as strong as the one who will do it.
	const Node counter = ActiveEntity::Create(&At("a0"), &At("e0"))->Add효과부여(EffectID::반격, 3);
	EXPECT_EQ(Heard(), "e0>e0");
	// The one who gets the effect is both attacker and victim here. 3 * 1.5 = 4.5 is cut to 4.
	EXPECT_EQ(counter->UniqueData().ref효과->EffectAmount(), 4);
}

// Who moves from where, what is heard of it, what hangs below the datum, and how the three stand then.
TEST_F(Actions, MoveCharacters)
{
	ear->On(Bus::on이동할예정, [this](ActiveEntity *action, int index) {
		Say("will");
		// The type Empty serves as a sign for the listener. It cancels the move between the
		// announcement and the deed, so "will" is heard and nobody moves.
		if(action->type == ActiveEntity::Empty)
			action->GetData(index)->이동무효화();
	});
	const auto nameOf = [](const Data_Character *who) {
		// Characters are told apart by what they are, since their places change during the test. A
		// maximum health of 100 means b, and the 101 given to a2 below makes it c.
		return std::string(1, who->IsPlayer() ? 'h' : who->최대생명력_Default == 100 ? 'b' : 'c');
	};
	ear->On(Bus::on이동, [this, &nameOf](Data_Character *who, ActiveEntity *, int) { Say(nameOf(who)); });

	const struct {
		ActiveEntityType type;
		bool threeThere;
		const char *mover;
		DataEntity move;
		const char *heard;
		// The number of preprocess and sub entities below datum 0 afterwards. An ordinary move
		// hangs one sub entity for everybody who changes place: c going to 0 pushes the other two
		// back, which makes three. The 순간이동 isn't announced and leaves its one entity before the
		// datum.
		std::size_t before, after;
		// Who stands at places 0 to 2, with a dot for an empty one. A move to the mover's own
		// place, or to -1 or 3, isn't even announced.
		const char *stand;
	} moves[] = {
	    {ActiveEntity::DataOnly, true, "a2", DataEntity::이동(0), "will c b h", 0, 3, "chb"},
	    {ActiveEntity::DataOnly, true, "a0", DataEntity::이동(1), "will h b", 0, 2, "bhc"},
	    {ActiveEntity::DataOnly, true, "a0", DataEntity::이동(0), "", 0, 0, "hbc"},
	    {ActiveEntity::DataOnly, true, "a0", DataEntity::이동(3), "", 0, 0, "hbc"},
	    {ActiveEntity::DataOnly, true, "a0", DataEntity::이동(-1), "", 0, 0, "hbc"},
	    {ActiveEntity::Empty, true, "a2", DataEntity::이동(0), "will", 0, 0, "hbc"}, // held back
	    {ActiveEntity::DataOnly, false, "a2", DataEntity::순간이동(1), "c", 1, 0, "hc."},
	};
	for(const auto &move : moves) {
		SCOPED_TRACE(std::string(move.mover) + " to " + std::to_string(move.move.기본값));
		// Every row starts from the order h, b, c. This has to come before the 101 and the
		// clearing of a1, which belong to the new line-up.
		StandReady();
		Put("a2").최대생명력_Default = 101;
		if(!move.threeThere)
			Clear("a1");
		const Node action = ActiveEntity::Create(move.type, &At(move.mover))->Add커스텀데이터(move.move);
		action->ApplyDataAndGraphic();
		EXPECT_EQ(Heard(), move.heard);
		EXPECT_EQ(action->GetPreprocessEntities(0).size(), move.before);
		EXPECT_EQ(action->GetSubEntities(0).size(), move.after);
		std::string stand;
		for(const char *place : {"a0", "a1", "a2"})
			stand += Place(place) ? nameOf(&At(place)) : ".";
		EXPECT_EQ(stand, move.stand);
	}
	EXPECT_EQ(failures, "");
}

TEST_F(Actions, ChangeWhatTheRunHas)
{
	const auto gold = [] { return 유물::금화::CurrentAmount(); };
	const auto points = [] { return At("a0").현재행동력; };
	const auto potions = [] {
		return static_cast<int>(소모품::GetConsumablesWithCondition([](const Consumable &each) {
			                        return each.id() == ConsumableID::생명력포션;
		                        }).size());
	};
	const struct {
		DataEntity datum;
		int (*count)();
		int change;
	} changes[] = {
	    {DataEntity::금화수치변동(5), gold, 5},
	    {DataEntity::금화수치변동(0), gold, 0},
	    {DataEntity::금화수치변동(-3), gold, -3},
	    {DataEntity::SP변동(2), 스킬트리::remainSkillPoint, 2},
	    {DataEntity::AP변동(-5), points, -5}, // also below nothing
	    {DataEntity::기력변동(-2), 캐릭터::PlayerStamina, -2},
	    {DataEntity::기력변동(1), 캐릭터::PlayerStamina, 1},
	    {DataEntity::소모품획득(ConsumableID::생명력포션), potions, 1},
	};
	for(const auto &[datum, count, change] : changes) {
		// The rows share the same totals and aren't undone, so only the difference counts.
		const int before = count();
		const Node action = At("a0").Act()->Add커스텀데이터(datum);
		action->ApplyDataAndGraphic();
		EXPECT_EQ(count() - before, change) << "datum of type " << static_cast<int>(datum.type);
		// A change of gold also notes the amounts around it in the datum. This holds for the
		// change of 0 too, where both are equal.
		if(datum.type == DataEntity::Type::금화수치변동) {
			EXPECT_EQ(action->UniqueData().유물변화.before, before);
			EXPECT_EQ(action->UniqueData().유물변화.after, before + change);
		}
	}
	EXPECT_EQ(failures, "");
}

// --- playback

// A figure that plays only as a test lets it.
struct Puppet : Figure {
	struct Part {
		std::function<void()> onEvent, onEnd;
	};
	void PlayAsSubject(ActiveEntity *, std::function<void()> onEvent, std::function<void()> onEnd) override
	{
		// The calls are stored before play runs, because play may land and end at once and takes
		// them from here.
		part = {std::move(onEvent), std::move(onEnd)};
		play(*this);
	}
	void PlayAsObject(ActiveEntity *, int index) override { react(index); }
	void Land()
	{
		if(part.onEvent)
			part.onEvent();
	}
	void End()
	{
		// The part is emptied before onEnd is called. If that call starts the figure's next
		// action, the new calls are not wiped out afterwards.
		if(const Part ended = std::exchange(part, {}); ended.onEnd)
			ended.onEnd();
	}
	void PlayAll()
	{
		// Three landings are more than any action here has moments for, so an ordinary run also
		// shows that surplus ones do no harm.
		Land(), Land(), Land();
		End();
	}

	Part part;
	std::function<void(Puppet &)> play = &Puppet::PlayAll;
	std::function<void(int index)> react = [](int) {};
};

// The fixture takes the place of the pool for texts, so whatever would fly up on the screen is
// said instead and can be compared.
struct Playback : Skirmish, Global_VfxPool {
	Playback()
	{
		Global_GraphicInterpreter::ClearAll();
		Global_VfxPool::Instance = this;
		SetStage();
	}
	void SetStage()
	{
		Stage::Clear();
		for(const char *place : {"a0", "a1", "e0", "e1"}) {
			engine::Object &object = engine::Object::Create(place);
			At(place).AttachCombatGraphic(&object.Add<Puppet>(), &object.Add<CharacterHud>());
		}
		Global_GraphicInterpreter::SetInstant(false);
		Pass();
	}
	~Playback() override
	{
		// The line is emptied first, as events in it may hold a pointer to this test.
		Global_GraphicInterpreter::ClearAll();
		Global_GraphicInterpreter::SetInstant(true);
		Global_VfxPool::Instance = before;
		Stage::Clear();
	}
	void EmitText(engine::Vec2, const std::string &text, TextType) override { Say(text); }
	void EnqueueVfxText(CharacterHud &, const std::string &text, TextType) override { Say(text); }

	static void Pass(int frames = 5)
	{
		// A frame is a thousandth of a second. The usual five are enough for playback to go on,
		// but not for anything to be rescued by a long timeout.
		while(frames-- > 0)
			Stage::Advance(0.001f);
	}
	// This needs a figure that SetStage has attached and that is still there.
	static Puppet &FigureAt(const char *place) { return static_cast<Puppet &>(*At(place).graphic); }
	// Somebody acts on somebody else, with so many moments.
	static Node Act(const char *who, const char *whom, int moments)
	{
		const Node action = ActiveEntity::Create(ActiveEntity::Warrior_공격, &At(who), &At(whom));
		for(int i = 0; i < moments; ++i)
			action->Add추상이벤트();
		return action;
	}
	// Initialised before the constructor's body puts this test in as the pool, so the destructor
	// can put the former one back.
	Global_VfxPool *const before = Global_VfxPool::Instance;
};

TEST_F(Playback, ShowsOneTreeAfterTheOther)
{
	for(const char *place : {"a0", "a1", "e0", "e1"}) {
		FigureAt(place).play = [this, place](Puppet &) { Say(place); };
		FigureAt(place).react = [this, place](int index) {
			Say("(" + std::string(place) + std::to_string(index) + ")");
		};
	}
	// Both followers hang below datum 0, the first of a0's two moments. They have no moments of
	// their own and are through when their figures end.
	Act("a0", "e0", 2)->AddSubEntity(Act("a1", "e0", 0), 0)->AddSubEntity(Act("e1", "e0", 0), 0)->ApplyDataAndGraphic();
	Act("e0", "a0", 1)->ApplyDataAndGraphic();
	Global_GraphicInterpreter::EnqueueEvent([this] { Say("over"); });
	Pass();
	EXPECT_EQ(Heard(), "a0");

	const struct {
		const char *who;
		// One step by one figure, followed by what it brings up. e0 doesn't begin when a0 has
		// ended, but when e1, the last of the first tree, has ended too.
		void (Puppet::*does)();
		const char *shown;
	} course[] = {
	    {"a0", &Puppet::Land, "(e00) a1 e1"}, // what follows goes on beside it
	    {"a1", &Puppet::End, ""},
	    {"a0", &Puppet::Land, "(e01)"},
	    {"a0", &Puppet::End, ""},
	    {"e1", &Puppet::End, "e0"},
	    {"e0", &Puppet::Land, "(a00)"},
	    {"e0", &Puppet::End, "over"},
	};
	for(const auto &[who, does, shown] : course) {
		EXPECT_TRUE(Global_GraphicInterpreter::IsBusy());
		(FigureAt(who).*does)();
		Pass();
		EXPECT_EQ(Heard(), shown);
	}
	EXPECT_FALSE(Global_GraphicInterpreter::IsBusy());
}

// However a figure plays, everything below its action is shown, and the next one has its turn.
TEST_F(Playback, WaitsForNobodyInVain)
{
	const struct {
		const char *manner;
		// A figure that drops its part destroys the calls, and playback must go on although
		// neither will come. The last two rows need their order: once a0's object is destroyed,
		// its figure is gone and play must not be called.
		std::function<void(Puppet &)> play;
	} manners[] = {
	    {"too often", [](Puppet &figure) { figure.PlayAll(), figure.PlayAll(); }},
	    {"too often, and the end twice",
	     [](Puppet &figure) {
		     // PlayAll empties the figure's part, so the calls are copied beforehand to be made
		     // once more after the end.
		     const Puppet::Part part = figure.part;
		     figure.PlayAll();
		     part.onEvent(), part.onEnd();
	     }},
	    {"never", [](Puppet &figure) { figure.part = {}; }},
	    {"once", [](Puppet &figure) { figure.Land(), figure.part = {}; }},
	    {"only its end", [](Puppet &figure) { figure.part.onEnd(); }}, // and keeps the calls
	    {"fails", [](Puppet &figure) { figure.part = {}, throw std::runtime_error("lame"); }},
	    {"goes away", [](Puppet &figure) { figure.GetObject().Destroy(); }},
	    {"is no more", [](Puppet &) { FAIL(); }},
	};
	FigureAt("a1").play = [this](Puppet &figure) { Say("follows"), figure.PlayAll(); };
	FigureAt("e0").play = [this](Puppet &figure) { Say("next"), figure.PlayAll(); };
	for(const auto &[manner, play] : manners) {
		if(At("a0").graphic)
			FigureAt("a0").play = play;
		// The follower hangs below the second moment. Even a figure that lands once or never must
		// not keep it from being shown, and one that lands too often must not show it twice.
		Act("a0", "e0", 2)->AddSubEntity(Act("a1", "e0", 0), 1)->ApplyDataAndGraphic();
		Act("e0", "a0", 1)->ApplyDataAndGraphic();
		Pass();
		EXPECT_EQ(Heard(), "follows next") << manner;
		EXPECT_FALSE(Global_GraphicInterpreter::IsBusy()) << manner;
	}
}

TEST_F(Playback, CanBeHeld)
{
	const auto busy = [] {
		Pass();
		return Global_GraphicInterpreter::IsBusy();
	};
	Global_GraphicInterpreter::SetWait();
	EXPECT_TRUE(busy());
	Act("a0", "e0", 1)->ApplyDataAndGraphic(); // the next action ends it
	EXPECT_FALSE(busy());

	// One that is asked for as the last action ends stays.
	Global_GraphicInterpreter::EnqueueEvent(Global_GraphicInterpreter::SetWait);
	Act("a0", "e0", 1)->ApplyDataAndGraphic();
	EXPECT_TRUE(busy());
	Global_GraphicInterpreter::CancelWait();
	EXPECT_FALSE(busy());

	// When the fight is left, so is everything in line.
	FigureAt("a0").play = [](Puppet &) {};
	// The figure keeps its calls and makes none, so playback waits for it, with another action and
	// an event in line behind.
	Act("a0", "e0", 1)->ApplyDataAndGraphic();
	Act("e0", "a0", 1)->ApplyDataAndGraphic();
	Global_GraphicInterpreter::EnqueueEvent([this] { Say("never"); });
	EXPECT_TRUE(busy());
	Global_GraphicInterpreter::ClearAll();
	EXPECT_FALSE(busy());
	// The figure still has the calls of the action that was cleared. Making them now must start
	// nothing.
	FigureAt("a0").PlayAll(); // too late
	EXPECT_FALSE(busy());
	EXPECT_EQ(Heard(), "");
}

// Block and plating before, what is done to it, and what flies up.
TEST_F(Playback, TellsWhatHappened)
{
	const auto effect = [](EffectID id, int amount) { return DataEntity::효과부여(id, amount); };
	DataEntity miss = DataEntity::피해량(10), immune = effect(EffectID::공격력, -2);
	miss.빗나감(true);
	immune.효과무효화();
	const struct {
		// Block is used up before plating, and each loss is a text of its own. With 4 and 8
		// against 10, block loses 4 and plating 6. With block 4 alone, 6 reach the health, and
		// they are told first.
		int block, plating;
		DataEntity datum;
		const char *text;
	} texts[] = {
	    {0, 0, DataEntity::고정피해량(10), "10"},
	    {12, 0, DataEntity::고정피해량(10), "-10"},
	    {4, 0, DataEntity::고정피해량(10), "6 -4"},
	    {4, 8, DataEntity::고정피해량(10), "-4 -6"},
	    {0, 0, miss, "빗나감"},
	    {0, 0, DataEntity::회복량(5), "5"},
	    {0, 0, DataEntity::SP변동(2), "스킬 포인트 +2"},
	    {0, 0, DataEntity::SP변동(0), "스킬 포인트 0"},
	    {0, 0, DataEntity::AP변동(0), ""},
	    {0, 0, DataEntity::AP변동(-3), "행동력 -3"},
	    {0, 0, DataEntity::금화수치변동(-5), "금화 -5"},
	    {0, 0, effect(EffectID::공격력, 2), "공격력 상승"},
	    {0, 0, effect(EffectID::공격력, -2), "공격력 하락"},
	    {0, 0, immune, "공격력 감소 면역"},
	    {0, 0, effect(EffectID::철갑, 2), ""},
	    {0, 0, effect(EffectID::Inv_혼자남음체크, 1), ""},
	};
	for(const auto &[block, plating, datum, text] : texts) {
		Data_Character &target = At("e0");
		// The same target is used for all rows, so effects, health and block of the row before
		// have to go first.
		target.effectList.Clear(false);
		target.SetFullHP();
		target.현재방어도 = block;
		if(plating > 0)
			Give("e0", EffectID::철갑, plating);
		target.Act()->Add커스텀데이터(datum)->ApplyDataAndGraphic();
		Pass();
		EXPECT_EQ(Heard(), text) << "datum of type " << static_cast<int>(datum.type);
	}
	EXPECT_EQ(failures, "");
}

TEST_F(Playback, SlowsDownForCriticalHitsOnce)
{
	const auto hit = [] {
		At("e0")
		    .Act()
		    ->Add고정피해(1, DataEntity::크리티컬)
		    ->Add고정피해(1, DataEntity::크리티컬)
		    ->ApplyDataAndGraphic();
		// Two frames let playback reach the hits, while the slowdown is still to be measured.
		Pass(2);
	};
	const auto slowest = [] {
		float slowest = 1;
		// 600 frames of a thousandth of a second must cover the whole slowdown, since the time
		// scale has to be back at 1 after them.
		for(int frame = 0; frame < 600; ++frame) {
			Stage::Advance(0.001f);
			slowest = std::min(slowest, Global_Time::TimeScale());
		}
		EXPECT_EQ(Global_Time::TimeScale(), 1); // and over
		return slowest;
	};
	hit();
	EXPECT_EQ(slowest(), 0.08f);
	hit();
	Global_GraphicInterpreter::DisableCurrentCriticalSlow(); // something else slows it
	EXPECT_EQ(slowest(), 1);
	hit();
	// The stage is cleared while time is still slowed. The next hit must slow it again as usual,
	// and that slowdown must end too.
	SetStage(); // in the middle
	hit();
	EXPECT_EQ(slowest(), 0.08f);
}

}
