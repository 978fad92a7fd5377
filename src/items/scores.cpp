// What the score sheet of a run may list.
#include "campaign/scores.h"
#include "artifacts/artifact.h"
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/consumable_id.h"
#include "core/ids/floor_theme.h"
#include "core/ids/species_id.h"
#include "core/ids/tendency.h"
#include "items/run_state.h"
#include "items/score.h"
#include "items/words.h"
#include "run/combat_set.h"

#include <algorithm>

using namespace Global_CampaignData;

static bool IsRanked() { return 캠페인모드 == CampaignMode::랭크게임; }
static bool IsTileOfFight(TileType type) { return 월드::currentCombatSet()->tileType == type; }
static bool InLastFight() { return 월드::CurrentCombatIsLastBoss(); }

// --- as much as the run kept. amount() is added as the event comes.

template <class Amount, class Test> static void Adds(Score &self, Event<> &event, Amount amount, Test test)
{
	// The value grows before the test is asked, so the test judges the new sum: from 0, an amount
	// of 7 makes 7 and then passes IsAny. The amount is added and not set, so an event that comes
	// twice counts twice. Both callables are copied into the handler because it runs long after
	// this call has returned.
	AchieveOn(self, event, [amount, test](Goal &self) {
		self.SetValue(self.Value() + amount());
		// The tests given here take either the goal or nothing, and Holds is what lets both kinds
		// stand in one template.
		return Holds(test, self);
	});
}
static bool IsAny(const Goal &self) { return self.Value() > 0; }
// Reaching the condition exactly is enough: with a condition of 10, 10 passes and 9 does not.
static bool IsEnough(const Goal &self) { return self.Value() >= self.ConditionValue(); }

static void SkillPoints(Score &self)
{
	// The test is always true, so even 0 points left pass. The row then divides by ten in whole
	// numbers: 37 points are worth 3, and 9 are worth 0.
	Adds(self, Bus::on클리어, 스킬트리::remainSkillPoint, [] { return true; });
}
static void Stamina(Score &self)
{
	// Asked when the campaign closes, not at the clear as row 38 does with the same source. The
	// row multiplies by ten, so 12 left are worth 120.
	Adds(self, Bus::on캠페인종료, 캐릭터::PlayerStamina, [] { return true; });
}
static void Unlocks(Score &self)
{
	Adds(
	    self, Bus::on캠페인종료, [] { return CampaignAccount::Instance->CurrentUnlockData().unlockedArtifacts; },
	    IsAny);
}
static void Floors(Score &self)
{
	// Whoever enters a floor has the one before behind him: floor 2 gives 1 and floor 6 gives 5.
	// Other floors leave the value alone, but the test still runs on it, so floor 1 with a value
	// of 0 achieves nothing.
	AchieveOn(self, Bus::on층진입, [](Goal &self, int floor) {
		if(floor >= 2 && floor <= 6)
			self.SetValue(floor - 1);
		return IsAny(self);
	});
	// The end overwrites whatever the last entered floor had left, so a finished climb counts 6.
	AtTheEnd(self, [](Goal &self) {
		self.SetValue(6);
		return true;
	});
}
// Each day costs 200: day 3 leaves 1400, day 9 leaves 200, day 10 leaves nothing and later days go
// below zero. Haste tests with it and the row scores with it, so change both meanings together.
static int WorthOfHaste(const Score &self) { return 2000 - 200 * self.Value(); }
static void Haste(Score &self)
{
	// WorthOfHaste wants the Score, but tests are handed a Goal. The cast holds because the goal
	// that comes back is the Score this rule was set on.
	Adds(self, Bus::on클리어, 누적기록::campaignDate,
	     [](Goal &self) { return WorthOfHaste(static_cast<Score &>(self)) > 0; });
}
static void MightOfTheTower(Score &self)
{
	Adds(
	    self, Bus::on클리어,
	    [] {
		    // The two effects are summed, so either of them alone is enough to pass IsAny.
		    return 캐릭터::전역효과::Get효과Value(EffectID::Outer_탑의마력) +
		           캐릭터::전역효과::Get효과Value(EffectID::Outer_강력한탑의마력);
	    },
	    IsAny);
}
static void BackedOut(Score &self) // of ranked games before this one
{
	// Read once the campaign starts. With the relic in hand the amount is 0, which IsAny then
	// turns down; outside ranked games the sum is still written, but the test fails.
	Adds(
	    self, Bus::on캠페인시작, [] { return 유물::Has유물(ArtifactID::랭크1단계) ? 0 : 점수::닷지카운트; },
	    [](const Goal &self) { return IsRanked() && IsAny(self); });
}
static void TriedAgain(Score &self)
{
	// The first five loads are free: 5 give 0 and 7 give 2. Without the max, 3 loads would add -2
	// to the value.
	Adds(
	    self, Bus::on캠페인종료, [] { return std::max(누적기록::loadCount() - 5, 0); },
	    [](const Goal &self) { return IsRanked() && IsAny(self); });
}

// --- how the run stands as it is won

static void FewRelics(Score &self) { AtTheEnd(self, HoldsFewRelics); }
// Three rows share this rule and it gets nothing but the score, so what sets them apart has to
// come from the score itself.
static void Rich(Score &self) { AtTheEnd(self, IsRich); }
static void OnceRich(Score &self)
{
	// Asked on each gain of gold instead of at the end, so wealth that is spent again before the
	// end can still count.
	AchieveOn(self, Bus::on금화획득, [](const Goal &self) { return IsRich(self); });
}
// The tendency is a template argument, so each instance is a plain function that a row can name
// without a lambda.
template <Tendency tendency> static void Became(Score &self)
{
	AtTheEnd(self, [] { return 캐릭터::성향::성향등급 == tendency; });
}
template <int classes> static void ChangedClass(Score &self)
{
	// Exactly this many: a hero who went further than ChangedClass<1> asks for fails it.
	AtTheEnd(self, [] { return 캐릭터::전직등급() == classes; });
}
static void Patient(Score &self)
{
	// The day of the limit itself counts. Rows 900 to 903 share this rule and differ by their
	// condition values.
	AtTheEnd(self, [](const Goal &self) { return 누적기록::campaignDate() >= self.ConditionValue(); });
}

// --- with whom

static bool IsCompanion(const Who &who) { return AsCompanion(who) && who.Is동료로취급함(); }
template <class Test> static int CountAlive(Test test)
{
	// Counts among living allies, so the dead are never asked. The cast brings the signed distance
	// of count_if down to the int that the rules compare with.
	return static_cast<int>(
	    std::ranges::count_if(캐릭터::aliveAllies(), [test](const Who *who) { return test(*who); }));
}
static void OneCompanion(Score &self)
{
	AtTheEnd(self, [] { return CountAlive(IsCompanion) == 1; });
}
static void OneFriend(Score &self)
{
	AtTheEnd(self, [] {
		// Both counts are needed. With three companions of whom one is a friend, the second count
		// alone would give 1 and pass.
		return CountAlive(IsCompanion) == 1 &&
		       CountAlive([](const Who &who) { return IsCompanion(who) && IsFriend(who); }) == 1;
	});
}
static void OneMaid(Score &self)
{
	AtTheEnd(self, [] {
		// The same pair as in OneFriend: the first count rules out other companions, the second
		// says who the single one must be.
		return CountAlive(IsCompanion) == 1 &&
		       CountAlive([](const Who &who) { return IsCompanion(who) && who.speciesID() == SpeciesID::Maid; }) == 1;
	});
}
static void Companions(Score &self)
{
	AtTheEnd(self, [] { return CountAlive(IsCompanion) > 1; });
}
static void Friends(Score &self)
{
	// Companions who are no friends don't spoil this; it takes two who are.
	AtTheEnd(self, [] { return CountAlive([](const Who &who) { return IsCompanion(who) && IsFriend(who); }) > 1; });
}
static void ZheralFriends(Score &self)
{
	// Unlike Friends this doesn't ask IsCompanion: living allies of the two species count as soon
	// as they are friends, and one of each species makes two.
	AtTheEnd(self, [] {
		return CountAlive([](const Who &who) {
			       return (who.speciesID() == SpeciesID::Zheral || who.speciesID() == SpeciesID::ZheralArchon) &&
			              IsFriend(who);
		       }) > 1;
	});
}

// --- what was never done

template <class Event, class Test> static void Never(Score &self, Event &event, Test test)
{
	// The first half notes the breach when it happens, the second asks for it at the end. Without
	// the second, an unbroken run would never be rewarded.
	BrokenBy(self, event, test);
	AtTheEnd(self, Unbroken);
}

// Some climbs end before there is a last fight, and nobody is praised for one that never was.
template <class Test> static void AfterTheLastFight(Score &self, Test test)
{
	// The value is used as a mark that the last fight began. A rule built on this may write its
	// own number later, but it has to stay above zero or the goal is lost, as BarelyAlive takes
	// care of.
	self.On(Bus::on마지막전투시작, [&self] { self.SetValue(1); });
	AtTheEnd(self, [test](Goal &self) { return Unbroken(self) && self.Value() > 0 && Holds(test, self); });
}
static void AfterTheLastFight(Score &self)
{
	AfterTheLastFight(self, [] { return true; });
}
static void EmptyBag(Score &self)
{
	// The bag is looked at in the moment the last fight begins, so whatever was used up or sold
	// before is no hindrance.
	BrokenBy(self, Bus::on마지막전투시작, [] { return !소모품::IsEmpty(); });
	AfterTheLastFight(self);
}
static void InOneGo(Score &self)
{
	// Loads are looked at once, at the clear; a single one is enough to break it.
	Never(self, Bus::on클리어, [] { return 누적기록::loadCount() > 0; });
}
static bool EndsBeforeTheLastFloor() { return 월드::CurrentFloor() >= 5 && 월드::CurrentFloor() <= 7; }
static void QuickLastFight(Score &self)
{
	// Turns up to and including the condition are quick: with 3, the third turn is fine and a
	// count of 4 breaks it.
	BrokenBy(self, Bus::on마지막전투종료, [](const Goal &self) { return TurnCount() > self.ConditionValue(); });
	AfterTheLastFight(self, EndsBeforeTheLastFloor);
}
static void NothingBought(Score &self)
{
	// Something taken for a price of 0 is not bought, so it breaks nothing.
	Never(self, Bus::on상점구매, [](int price) { return price >= 1; });
}
static void NoSleepInTheDark(Score &self)
{
	// Evening counts as dark just like night.
	Never(self, Bus::on수면할예정, [] { return 환경::is밤() || 환경::is저녁(); });
}
static void NoNightOutside(Score &self)
{
	Never(self, Bus::on노숙, [] { return true; });
}
static void NoCampingKit(Score &self)
{
	Never(self, Bus::on소모품사용, [](const Consumable *item) { return item->id() == ConsumableID::캠핑키트; });
}
static bool HasCompany() { return 캐릭터::동료Count() >= 1; }
static void AloneInTheLastFight(Score &self)
{
	// Company is counted as a fight starts, so whoever joins in the middle of the last fight isn't
	// noticed here.
	BrokenBy(self, Bus::on전투시작, [] { return InLastFight() && HasCompany(); });
	AfterTheLastFight(self);
}
static void AloneFromTheSixthFloor(Score &self)
{
	BrokenBy(self, Bus::on전투시작, [] { return 월드::CurrentFloor() >= 6 && HasCompany(); });
	// The floor is asked again because a climb that ended on floor 5 had no fight from the sixth
	// on, and would be unbroken without having earned it.
	AtTheEnd(self, [](const Goal &self) { return Unbroken(self) && 월드::CurrentFloor() >= 6; });
}
static void Alone(Score &self) { Never(self, Bus::on전투시작, HasCompany); }
static void PeaceWithPeople(Score &self)
{
	// Arriving among people is harmless; it takes a fight that starts on such a tile.
	Never(self, Bus::on전투시작, [] { return IsTileOfFight(TileType::People); });
}
static void NothingCommon(Score &self)
{
	Never(self, Bus::on유물획득, [](const Artifact *relic) { return relic->rarity == Rarity::Common; });
}
static void AllSurvive(Score &self, bool onlyInTheLastFight)
{
	// The flag is captured by value, since the handler outlives this call. With the flag set,
	// deaths in earlier fights are let through.
	BrokenBy(self, Bus::on사망, [onlyInTheLastFight](const Who *dead, ActiveEntity *, int) {
		return WasInParty(*dead) && (!onlyInTheLastFight || InLastFight());
	});
	// Somebody must have been there to survive, so a hero who has no companions gets nothing. Ends
	// on floor 8 and above don't count.
	const auto test = [](const Goal &self) {
		return Unbroken(self) && 캐릭터::동료Count_탈주및텔포포함() >= 1 && 월드::CurrentFloor() < 8;
	};
	// Both branches are run for their effect. The first also demands that the last fight has
	// begun, which the second doesn't.
	onlyInTheLastFight ? AfterTheLastFight(self, test) : AtTheEnd(self, test);
}

// --- counted on the way

static void FoughtEverybodyMet(Score &self) // a thousand for having met anybody, plus meetings, less fights
{
	// The thousand tells "met nobody" from "fought everybody". Two meetings make 1001 and 1002,
	// two fights bring that back to 1000, which passes; one fight left out ends at 1001, and a run
	// without meetings stays at 0.
	constexpr int met = 1000;
	self.On(Bus::on타일도착, [&self](TileType tile) {
		if(tile == TileType::People)
			self.SetValue(self.Value() == 0 ? met + 1 : self.Value() + 1);
	});
	// Relies on the arrival being counted first. A fight from 0 would make -1, and the next
	// arrival would lift that to 0 without the thousand.
	self.On(Bus::on전투시작, [&self] {
		if(IsTileOfFight(TileType::People))
			self.SetValue(self.Value() - 1);
	});
	AtTheEnd(self, [](const Goal &self) { return self.Value() == met; });
}
static void FoughtPeople(Score &self)
{
	self.On(Bus::on전투시작, [&self] {
		if(IsTileOfFight(TileType::People))
			self.SetValue(self.Value() + 1);
	});
	AtTheEnd(self, IsEnough);
}
static void WonInTheLava(Score &self)
{
	// The theme is read at the victory, so the floor the party stands on then decides; lost or
	// fled fights add nothing by this rule.
	self.On(Bus::on전투승리, [&self] {
		if(월드::현재테마() == FloorTheme::용암)
			self.SetValue(self.Value() + 1);
	});
	AtTheEnd(self, IsEnough);
}
static void BarelyAlive(Score &self)
{
	self.On(Bus::on마지막전투종료, [&self] {
		int life = 0;
		for(const Who *ally : Allies())
			life += ally->현재생명력;
		// Replaces the mark that AfterTheLastFight set when the fight began. Life of 12 and 5
		// makes 17; a sum of 0 is lifted to 1, because 0 would read as a last fight that never
		// began.
		self.SetValue(std::max(life, 1));
	});
	AfterTheLastFight(
	    self, [](const Goal &self) { return self.Value() <= self.ConditionValue() && EndsBeforeTheLastFloor(); });
}
static void Treasures(Score &self)
{
	Tally(self, Bus::on타일도착, [](TileType tile) { return tile == TileType::Treasure; });
}
static void WonASlaveOver(Score &self)
{
	// Asked whenever affection rises, so friendship has to be there at that moment, along with the
	// past as a slave.
	AchieveOn(self, Bus::on동료친밀도상승, [](const Who *who) { return WasASlave(*who) && IsFriend(*who); });
}

// Several rows repeat a rule, such as 5 and 6 or 7 to 9, and differ by what their score carries.
// Rows 37 and 38 add up the same sources as 0 and 1, but ask for enough instead of paying by
// amount.
static const ScoreRow rows[] = {
    {.id = 0,
     .rule = SkillPoints,
     .scoreValue = [](const Score &self) { return self.Value() / 10; },
     .showsValue = true},
    {.id = 1, .rule = Stamina, .scoreValue = [](const Score &self) { return self.Value() * 10; }, .showsValue = true},
    {.id = 2, .rule = Unlocks, .scoreValue = PointsForEach, .showsValue = true},
    {.id = 3, .rule = Floors, .scoreValue = PointsForEach, .showsValue = true},
    {.id = 4, .rule = Haste, .scoreValue = WorthOfHaste, .showsValue = true},
    {.id = 5, .rule = FewRelics},
    {.id = 6, .rule = FewRelics},
    {.id = 7, .rule = Rich},
    {.id = 8, .rule = Rich},
    {.id = 9, .rule = Rich},
    {.id = 10, .rule = OnceRich},
    {.id = 11, .rule = Became<Tendency::인간말종>},
    {.id = 12, .rule = Became<Tendency::구원자>},
    {.id = 13, .rule = [](Score &self) { AtTheEnd(self, 캐릭터::성향::Is절대중립); }},
    {.id = 14, .rule = EmptyBag},
    {.id = 15, .rule = InOneGo},
    {.id = 17, .rule = QuickLastFight},
    {.id = 18, .rule = NothingBought},
    {.id = 19, .rule = OneCompanion},
    {.id = 20, .rule = OneFriend},
    {.id = 21, .rule = OneMaid},
    {.id = 22, .rule = Companions},
    {.id = 23, .rule = Friends},
    {.id = 24, .rule = ZheralFriends},
    {.id = 25, .rule = NoSleepInTheDark},
    {.id = 26, .rule = NoNightOutside},
    {.id = 27, .rule = NoCampingKit},
    {.id = 28, .rule = ChangedClass<0>},
    {.id = 29, .rule = ChangedClass<1>},
    {.id = 30, .rule = AloneInTheLastFight},
    {.id = 31, .rule = AloneFromTheSixthFloor},
    {.id = 32, .rule = Alone},
    {.id = 33, .rule = FoughtEverybodyMet},
    {.id = 34, .rule = PeaceWithPeople},
    {.id = 35, .rule = FoughtPeople},
    {.id = 36, .rule = NothingCommon},
    {.id = 37, .rule = [](Score &self) { Adds(self, Bus::on클리어, 스킬트리::remainSkillPoint, IsEnough); }},
    {.id = 38, .rule = [](Score &self) { Adds(self, Bus::on클리어, 캐릭터::PlayerStamina, IsEnough); }},
    {.id = 39, .rule = BarelyAlive},
    {.id = 40, .rule = WonInTheLava},
    {.id = 41, .rule = Treasures},
    {.id = 52, .rule = [](Score &self) { AllSurvive(self, true); }},
    {.id = 53, .rule = [](Score &self) { AllSurvive(self, false); }},
    {.id = 54, .rule = WonASlaveOver},
    {.id = 100,
     .rule =
         [](Score &self) {
	         // Both halves matter: an end on floor 6 with the relic in hand doesn't count here.
	         AtTheEnd(self, [] { return 월드::CurrentFloor() <= 6 && !유물::Has유물(ArtifactID::고풍스러운뱅글); });
         }},
    {.id = 101, .rule = [](Score &self) { AtTheEnd(self, [] { return 월드::CurrentFloor() == 7; }); }},
    {.id = 102}, // for an end that the tower doesn't have yet
    {.id = 200,
     .rule =
         [](Score &self) { AtTheEnd(self, [] { return 시련::CurrentAdvValue() == 10 && 월드::CurrentFloor() < 8; }); }},
    {.id = 900, .rule = Patient},
    {.id = 901, .rule = Patient},
    {.id = 902, .rule = Patient},
    {.id = 903, .rule = Patient},
    {.id = 1000, .rule = MightOfTheTower, .scoreValue = PointsForEach, .showsValue = true},
    {.id = 9000,
     .rule =
         [](Score &self) {
	         AchieveOn(self, Bus::on캠페인시작, [] { return 유물::Has유물(ArtifactID::이계의서_스킬랜덤); });
         }},
    {.id = 9998, .rule = BackedOut, .scoreValue = PointsForEach, .showsValue = true},
    {.id = 9999, .rule = TriedAgain, .scoreValue = PointsForEach, .showsValue = true},
};
// Has to stand below the rows: objects of one file are built from top to bottom, so the table is
// ready when this takes it.
static const Members<ScoreRow> added(rows);
