// The goals of the account.
#include "account/achievements.h"
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/expansion_id.h"
#include "core/ids/floor_theme.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/skill_id.h"
#include "core/ids/tendency.h"
#include "items/achievement.h"
#include "items/run_state.h"
#include "items/words.h"
#include "run/combat_set.h"
#include "run/random_event.h"
#include "skills/skill.h"

#include <algorithm>

using namespace Global_CampaignData;
using enum CharacterID;

// --- as a run is won

static void FewRelics(Achievement &self) { AtTheEnd(self, HoldsFewRelics); }
static void Rich(Achievement &self) { AtTheEnd(self, IsRich); }
static void WithAMaid(Achievement &self)
{
	AtTheEnd(self, [] { return 캐릭터::HasAvailabeAlly(Maid) || 캐릭터::HasAvailabeAlly(ChiefMaid); });
}
static void WithFriends(Achievement &self)
{
	AtTheEnd(self, [] {
		// Asked once, as on클리어 comes: two available allies must pass IsFriend at that moment, so
		// friends the party had earlier don't help.
		return std::ranges::count_if(캐릭터::availableAllies(), [](const Who *who) { return IsFriend(*who); }) >= 2;
	});
}
static void WithoutAnotherClass(Achievement &self)
{
	// Reads the grade at the end of the run instead of listening to on전직, as Takes does.
	AtTheEnd(self, [] { return 캐릭터::전직등급() == 0; });
}

// Makes two subscriptions. The first event for which test holds disposes the goal, and nothing
// here revives it; at on클리어, Unbroken passes only if that didn't happen. The test therefore
// describes the breach: it returns true for what is forbidden.
template <class Event, class Test> static void Never(Achievement &self, Event &event, Test test)
{
	BrokenBy(self, event, test);
	AtTheEnd(self, Unbroken);
}
static void NoNightOutside(Achievement &self)
{
	Never(self, Bus::on노숙, [] { return true; });
}
static void NoCampingKit(Achievement &self)
{
	// Consumable raises this event from the world, from combat and from a feast alike, so every
	// one of these ways of using the kit breaks the rule. Other items leave it unbroken.
	Never(self, Bus::on소모품사용, [](const Consumable *item) { return item->id() == ConsumableID::캠핑키트; });
}
static void Alone(Achievement &self)
{
	// Companions are counted only as a fight starts, so one who comes and goes between two fights
	// does no harm.
	Never(self, Bus::on전투시작, [] { return 캐릭터::동료Count() >= 1; });
}
static void AllSurvive(Achievement &self)
{
	// The unnamed parameters have to stay: Holds passes either all arguments of an event or none,
	// and a test that took just the dead wouldn't compile.
	Never(self, Bus::on사망, [](const Who *dead, ActiveEntity *, int) { return WasInParty(*dead); });
}
static void NothingSpent(Achievement &self)
{
	// An event that tells of 0 gold leaves the goal intact; 1 is enough to break it.
	Never(self, Bus::on금화소모, [](int gold) { return gold >= 1; });
}

// --- on the way

template <Tendency tendency> static void Becomes(Achievement &self)
{
	// The size of the change is ignored. What counts is the grade at the time of the event, which
	// must be exactly the one asked for.
	AchieveOn(self, Bus::on성향수치변동, [](int) { return 캐릭터::성향::성향등급 == tendency; });
}
template <ArtifactID... relics> static void Finds(Achievement &self)
{
	// The fold compares the relic with each ID in the list and stops at the first match. Row 1040
	// names three gold bars, and any one of them achieves it.
	AchieveOn(self, Bus::on유물획득, [](const Artifact *found) { return ((found->artifactID() == relics) || ...); });
}
static void PullsTheLever(Achievement &self)
{
	// The choice is known by where it leads. The type is tested together with the ID, so a button
	// of another type that happens to carry 1042 doesn't count.
	AchieveOn(self, Bus::on랜덤이벤트선택, [](const Data_RandomEventButton *chosen) {
		return chosen->nextEventType == NextEventType::RandomEvent && chosen->nextEventID == 1042;
	});
}
static bool FightsIn(const char *combatSet) { return 월드::CurrentCombatSetKey() == combatSet; }
static void WinsASlaveOver(Achievement &self)
{
	AchieveOn(self, Bus::on동료친밀도상승, [](const Who *who) {
		// Equality, not "at least": the rise that counts is the one after which the companion
		// stands exactly at 전우애.
		return WasASlave(*who) && AsCompanion(*who)->친밀도() == AllyFavorability::전우애;
	});
}
static void FillsTheParty(Achievement &self)
{
	// Who joined doesn't matter. The party is measured as the event comes, and it must have
	// exactly 3 available allies.
	AchieveOn(self, Bus::on동료획득, [](Who *) { return 캐릭터::availableAllies().size() == 3; });
}
static void RollsByNight(Achievement &self)
{
	AchieveOn(self, Bus::on주사위선택, [](Data_Dice *) { return 환경::is밤(); });
}
static void ShopsByNight(Achievement &self)
{
	AchieveOn(self, Bus::on타일도착, [](TileType tile) { return tile == TileType::Shop && 환경::is밤(); });
}
static void AtDeathsDoor(Achievement &self)
{
	AchieveOn(self, Bus::on데들리, [](const Who *who, ActiveEntity *, int, ActiveEntity *) { return who->IsPlayer(); });
}
static void DiesOnTheWay(Achievement &self)
{
	AchieveOn(self, Bus::on월드사망, [](const Who *who) { return who->IsPlayer(); });
}

// --- in fights

static bool IsOneOf(const Who &who, std::initializer_list<CharacterID> kinds)
{
	return std::ranges::find(kinds, who.characterID()) != kinds.end();
}
// Has the very parameters of on사망, and takes the kinds as template arguments. So IsA<...> is a
// plain function that Kills and KillsMany can hand on without a capture.
template <CharacterID... kinds> static bool IsA(const Who *dead, ActiveEntity *, int)
{
	return IsOneOf(*dead, {kinds...});
}

// The first death of any of the kinds is enough.
template <CharacterID... kinds> static void Kills(Achievement &self) { AchieveOn(self, Bus::on사망, IsA<kinds...>); }
// All the kinds add to one count: with RedToothSpider and ToothSpider, a death of each makes 2.
// The goal is reached at the ConditionValue of its row.
template <CharacterID... kinds> static void KillsMany(Achievement &self) { Tally(self, Bus::on사망, IsA<kinds...>); }
// For these goals ConditionValue isn't a count but the least adversity that will do; a value equal
// to it passes.
static bool IsHardEnough(const Goal &self) { return 시련::CurrentAdvValue() >= self.ConditionValue(); }

// The story tells the end of these, and nobody hears of a death; what counts is that the fight was won.
template <CharacterID boss> static bool HasBeaten()
{
	// Reads the opponents of the current fight, so it must be asked while that list still belongs
	// to the fight that was won. Its users here all ask as on전투승리 comes.
	return std::ranges::count(Master_Combat::CombatInstance::_opponents, boss) > 0;
}
template <CharacterID boss> static void Beats(Achievement &self) { AchieveOn(self, Bus::on전투승리, HasBeaten<boss>); }
template <CharacterID boss> static void BeatsInAdversity(Achievement &self)
{
	// Holds hands over the goal alone here; the test needs it for the ConditionValue that
	// IsHardEnough compares with.
	AchieveOn(self, Bus::on전투승리, [](const Goal &self) { return HasBeaten<boss>() && IsHardEnough(self); });
}
template <CharacterID boss> static void KillsInAdversity(Achievement &self)
{
	// The goal comes first and the event's arguments after it, the order in which Holds tries
	// them. Unlike BeatsInAdversity, this waits for the death itself, not for the won fight.
	AchieveOn(self, Bus::on사망, [](const Goal &self, const Who *dead, ActiveEntity *, int) {
		return dead->characterID() == boss && IsHardEnough(self);
	});
}
static void KillsBothGhosts(Achievement &self, bool inAdversity)
{
	AchieveOn(self, Bus::on사망, [inAdversity](Goal &self, const Who *dead, ActiveEntity *, int) {
		// Adversity is judged at each death. A ghost that dies while it is too low returns here
		// before the count is touched, and so adds nothing.
		if(!IsOneOf(*dead, {BlueDesertGhost, RedDesertGhost}) || (inAdversity && !IsHardEnough(self)))
			return false;
		self.SetValue(self.Value() + 1);
		// The first ghost takes the value from 0 to 1 and gives false; the second takes it to 2
		// and achieves the goal. ConditionValue can't serve as the count, since with inAdversity
		// it holds the adversity needed.
		return self.Value() > 1;
	});
}
static void KillsManyInOneFight(Achievement &self)
{
	KillsMany<Spyco, Tyracco>(self);
	// KillsMany alone would count through the whole run. Going back to 0 after each fight keeps
	// the fights apart: if 3 are needed, two deaths in one fight and one in the next give 2, 0, 1.
	// An achievement already reached is safe from this, because Achieve is called at the death
	// itself.
	self.On(Bus::on전투종료, [&self] { self.SetValue(0); });
}
static void MakesACubeCry(Achievement &self)
{
	AchieveOn(self, Bus::on스킬사용, [](const Who *who, const Data_Skill *skill, Data_CombatTarget *) {
		return who->characterID() == Mojave && skill->id() == SkillID::Mojave_엉엉울기;
	});
}
static void BurnsTheirMeeting(Achievement &self)
{
	AchieveOn(self, Bus::on스킬사용, [](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		// Two IDs stand for the skill, and either will do, but only while this combat set is the
		// current one.
		return (skill->id() == SkillID::인페르노 || skill->id() == SkillID::Sorcerer_인페르노) &&
		       FightsIn("BATTLESET_3600");
	});
}
static void BurnsAPlant(Achievement &self)
{
	AchieveOn(self, Bus::on효과부여, [](const ActiveEntity *gift, int index) {
		const Who *who = gift->대상캐릭터();
		// An action can be made without a target, as 나무열매 does with Act(nullptr), so who is tested
		// before its effects are read. The index picks the entry of the action that this event is
		// about.
		return who && who->GetEffectValue(EffectID::식물) > 0 && gift->GetData(index)->ref효과->id() == EffectID::화상;
	});
}
static void HitsHard(Achievement &self)
{
	AchieveOn(self, Bus::on피해입음, [](const ActiveEntity *hit, int index) {
		// Only what an enemy suffers counts. A hit of 999 isn't enough, one of 1000 is.
		return hit->대상캐릭터()->characterSide == CharacterSide::Enemy && hit->GetData(index)->FinalValue() > 999;
	});
}
static void IsNotFooled(Achievement &self)
{
	// This test and KillsTheTitled look at the effects of the dead, so they listen to the event
	// that comes before Dispose rather than to on사망.
	AchieveOn(self, Bus::on사망_Dispose이전, [](const Who *dead, ActiveEntity *, int) {
		return dead->characterID() == Goku_Worker && dead->GetEffectValue(EffectID::죽은척) > 0;
	});
}

// --- counted

static void GainsGold(Achievement &self)
{
	// Tally would add one for each event, but here the amount is added. If ConditionValue is 100,
	// a gain of 60 isn't enough and a further 50 reaches it.
	AchieveOn(self, Bus::on금화획득, [](Goal &self, int gold) {
		self.SetValue(self.Value() + gold);
		return self.Value() >= self.ConditionValue();
	});
}
template <TileType type> static void Visits(Achievement &self)
{
	Tally(self, Bus::on타일도착, [](TileType tile) { return tile == type; });
}
template <int sign> static void ChangesTendency(Achievement &self)
{
	// The sign turns the wanted direction positive: with -1, a change of -3 gives 3 and counts,
	// while 2 gives -2 and doesn't. A change of 0 counts for neither. Each change adds one,
	// however large it is.
	Tally(self, Bus::on성향수치변동, [](int change) { return change * sign > 0; });
}
template <CharacterID playerClass> static void Takes(Achievement &self)
{
	// Works only if the hero already has the characterID of the new class when on전직 comes.
	Tally(self, Bus::on전직, [](const Who *hero) { return hero->characterID() == playerClass; });
}
template <TileType type> static void Wins(Achievement &self)
{
	// The type is taken from the combat set that was fought, not from the tile where the party
	// stands.
	Tally(self, Bus::on전투승리, [] { return 월드::currentCombatSet()->tileType == type; });
}
static void KillsEnemies(Achievement &self)
{
	// The side decides, not the kind, so a creature that fell on the party's side isn't counted.
	Tally(self, Bus::on사망,
	      [](const Who *dead, ActiveEntity *, int) { return dead->characterSide == CharacterSide::Enemy; });
}
static void KillsTheTitled(Achievement &self)
{
	Tally(self, Bus::on사망_Dispose이전,
	      [](const Who *dead, ActiveEntity *, int) { return dead->effectList.Contains타이틀효과(); });
}

// --- oaths

static bool UnderOaths() { return 캠페인모드 == CampaignMode::라스트리대헌장; }
static void ManyOaths(Achievement &self)
{
	// Rows 6002 and 6003 share this function; only the ConditionValue of each tells them apart.
	AtTheEnd(self, [](const Goal &self) { return 대헌장::totalDifficulty() >= self.ConditionValue(); });
}
template <MagnaCartaID oath> static void Keeps(Achievement &self)
{
	AtTheEnd(self, [] { return 대헌장::CheckExist(oath); });
}

// --- the pumpkin festival

static bool IsFestival() { return 추가컨텐츠::CheckExist(ExpansionID::할로윈2021); }
// IsFestival asks just for the expansion, whichever floor the party is on. This one also wants the
// current floor to have the festival's theme, so its answer can change in the course of a run.
static bool IsAtTheFestival() { return IsFestival() && 월드::현재테마() == FloorTheme::할로윈; }
static void FallsToItsOwnServants(Achievement &self)
{
	AchieveOn(self, Bus::on사망할예정, [](const Who *dying, const ActiveEntity *cause, int, DataEntity *) {
		// 캐릭터is표면주체 has to come before 주체캐릭터 is followed: the cause of a death need not be a
		// character.
		return IsFestival() && dying->characterID() == PumpkinReaper && cause->캐릭터is표면주체() &&
		       cause->주체캐릭터->characterID() == Pumpkinroam;
	});
}
static void Celebrates(Achievement &self) // all the others of its kind
{
	// Captures self as an Achievement, because Holds would pass it on as a plain Goal and the
	// category is needed below.
	AchieveOn(self, Bus::on캠페인종료처리완료, [&self] {
		if(!IsFestival())
			return false;
		const auto isSameKind = [&self](const Ref<Achievement> &each) { return each->category() == self.category(); };
		// Counted afresh from the account's list instead of adding one: with 5 of this category in
		// the list the value becomes 5, whatever it was before.
		self.SetValue(static_cast<int>(std::ranges::count_if(Global_UserData::업적::achievedList(), isSameKind)));
		return self.Value() >= self.ConditionValue();
	});
}

// Ties the number of each achievement to the function that subscribes it to its events. Numbers
// without a function, such as 20, get no subscription here. Functions that need more than the
// goal, such as KillsBothGhosts, are wrapped in a lambda to fit the row. Where neighbours share a
// function, as 2000 to 2002 do, ConditionValue makes the difference.
static const AchievementRow rows[] = {
    {1, FewRelics},
    {2, FewRelics},
    {3, Rich},
    {4, Rich},
    {5, Rich},
    {7, Becomes<Tendency::인간말종>},
    {8, Becomes<Tendency::구원자>},
    {11, [](Achievement &self) { Tally(self, Bus::on만찬); }},
    {12, [](Achievement &self) { Tally(self, Bus::on수련); }},
    {13, [](Achievement &self) { Tally(self, Bus::on치료); }},
    {14, [](Achievement &self) { Tally(self, Bus::on기도); }},
    {18, WithAMaid},
    {19, WithFriends},
    {20},
    {21},
    {22, NoNightOutside},
    {23, NoCampingKit},
    {24, WithoutAnotherClass},
    {25},
    {26, Alone},
    {29, PullsTheLever},
    {33, Finds<ArtifactID::에바참치>},
    {34, [](Achievement &self) { AchieveOn(self, Bus::on전투승리, [] { return FightsIn("BATTLESET_2202"); }); }},
    {35, [](Achievement &self) { AchieveOn(self, Bus::on전투승리, [] { return FightsIn("BATTLESET_2205"); }); }},
    {38, Kills<GoldPopo_Egg, GoldPopo_Hatchling, GoldPopo>},
    {39, KillsManyInOneFight},
    {41, MakesACubeCry},
    {42, AllSurvive},
    {43, WinsASlaveOver},
    {1000, Kills<Popo>},
    {1002, FillsTheParty},
    {1003, RollsByNight},
    {1004, ShopsByNight},
    {1005, AtDeathsDoor},
    {1009, DiesOnTheWay},
    {1015, Kills<Mushlord>},
    {1016, Kills<JTB>},
    {1017, Beats<Leylia>},
    {1018, Kills<GiantTonze>},
    {1019, Kills<Goku_Chief>},
    {1020, Beats<Harkins>},
    {1021, Kills<WhiteSkull_Leader>},
    {1022, [](Achievement &self) { KillsBothGhosts(self, false); }},
    {1023, Beats<LastrySlayer>},
    {1025, BurnsTheirMeeting},
    {1030, BeatsInAdversity<LastrySlayer>},
    {1031, BeatsInAdversity<Harkins>},
    {1032, BeatsInAdversity<Leylia>},
    {1033, [](Achievement &self) { KillsBothGhosts(self, true); }},
    {1034, KillsInAdversity<WhiteSkull_Leader>},
    {1035, KillsInAdversity<Goku_Chief>},
    {1036, KillsInAdversity<GiantTonze>},
    {1037, KillsInAdversity<JTB>},
    {1038, KillsInAdversity<Mushlord>},
    {1039, NothingSpent},
    {1040, Finds<ArtifactID::금괴_소, ArtifactID::금괴_중, ArtifactID::금괴_대>},
    {1041, BurnsAPlant},
    {1042, HitsHard},
    {1043, IsNotFooled},

    {2000, GainsGold},
    {2001, GainsGold},
    {2002, GainsGold},
    {2003, [](Achievement &self) { Tally(self, Bus::on휴식); }},
    {2004, Visits<TileType::Monster>},
    {2005, Visits<TileType::People>},
    {2006, Visits<TileType::RandomEvent>},
    {2007, Visits<TileType::Treasure>},
    {2008, Visits<TileType::Trap>},
    {2011, [](Achievement &self) { Tally(self, Bus::on유물획득); }},
    {2012, [](Achievement &self) { Tally(self, Bus::on소모품획득); }},
    {2015, ChangesTendency<1>},
    {2016, ChangesTendency<-1>},
    {2029, Takes<Scarlett_Knight>},
    {2030, Takes<Scarlett_Lancer>},
    {2031, Takes<Scarlett_Paladin>},
    {2032, Takes<Scarlett_ArchKnight>},
    {2033, Takes<Scarlett_Reaper>},
    {2034, Takes<Scarlett_Berserker>},
    {3000, KillsEnemies},
    {3001, KillsTheTitled},
    {3002, Wins<TileType::EliteMonster>},
    {3003, Wins<TileType::BossMonster>},
    {3004, KillsMany<RedToothSpider, ToothSpider>},
    {3005, KillsMany<Tyracco>},
    {3006, KillsMany<WhiteSkull_Leader, Spyco>},
    {3007, KillsMany<WhiteSkull_Swordsman, WhiteSkull_Archer, WhiteSkull_Leader>},
    {3008, KillsMany<Mushroam, Mushlord, GoldMushroam>},
    {5000,
     [](Achievement &self) {
	     Tally(self, Bus::on유물획득, [](const Artifact *found) { return found->artifactID() == ArtifactID::백골; });
     }},

    {6000, [](Achievement &self) { AchieveOn(self, Bus::on캠페인종료, UnderOaths); }},
    {6001, [](Achievement &self) { AtTheEnd(self, UnderOaths); }},
    {6002, ManyOaths},
    {6003, ManyOaths},
    {6004, Keeps<MagnaCartaID::적피해량강화_대>},
    {6005, Keeps<MagnaCartaID::적생명력강화_대>},
    {6006, Keeps<MagnaCartaID::기상효과강화_중>},
    {6007, Keeps<MagnaCartaID::속전속결>},

    {7000, [](Achievement &self) { AchieveOn(self, Bus::on캠페인종료, IsFestival); }},
    {7001,
     [](Achievement &self) {
	     AchieveOn(self, Bus::on유물획득, [](const Artifact *found) {
		     return IsFestival() && found->artifactID() == ArtifactID::할로윈초대장;
	     });
     }},
    {7002, [](Achievement &self) { AchieveOn(self, Bus::on층진입, [](int) { return IsAtTheFestival(); }); }},
    {7003, [](Achievement &self) { AtTheEnd(self, IsAtTheFestival); }},
    {7004,
     [](Achievement &self) {
	     AtTheEnd(self, [] { return IsAtTheFestival() && PlayerCharacter()->characterID() == Scarlett_Reaper; });
     }},
    {7005,
     [](Achievement &self) {
	     // Asks for IsFestival only, so the run may end on a floor of any theme as long as the
	     // party holds the relic.
	     AtTheEnd(self, [] { return IsFestival() && 유물::Has유물(ArtifactID::펌킨롬의영혼석); });
     }},
    {7006, [](Achievement &self) { AtTheEnd(self, [] { return IsAtTheFestival() && 시련::CurrentAdvValue() > 2; }); }},
    {7007,
     [](Achievement &self) { AtTheEnd(self, [] { return IsAtTheFestival() && 대헌장::totalDifficulty() > 9; }); }},
    {7008, FallsToItsOwnServants},
    {7009, [](Achievement &self) { Tally(self, Bus::on캠페인종료, IsFestival); }},
    {7010,
     [](Achievement &self) {
	     // The side is tested as well as the kind: a Pumpkinroam that isn't on the enemy's side
	     // adds nothing.
	     Tally(self, Bus::on사망, [](const Who *dead, ActiveEntity *, int) {
		     return IsFestival() && dead->characterID() == Pumpkinroam && dead->characterSide == CharacterSide::Enemy;
	     });
     }},
    {7011,
     [](Achievement &self) {
	     // Counts fights, not deaths. HasBeaten only says whether the boss was among the
	     // opponents, so one fight adds one at most.
	     Tally(self, Bus::on전투승리, [] { return IsFestival() && HasBeaten<PumpkinReaper>(); });
     }},
    {7012,
     [](Achievement &self) {
	     // Asks for the theme of the floor that the event names, where row 7002 asks for that of
	     // the current one.
	     Tally(self, Bus::on층진입,
	           [](int floor) { return IsFestival() && 월드::Get테마(floor) == FloorTheme::할로윈; });
     }},
    {7013, Celebrates},
    {9999, [](Achievement &self) { AchieveOn(self, Bus::on캠페인종료, [] { return true; }); }},
};
// Hands the rows over as the program starts. It must stay below them, since statics of one file
// are initialised from top to bottom.
static const Members<AchievementRow> added(rows);
