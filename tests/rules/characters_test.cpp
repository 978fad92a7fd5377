// What happens to characters, how they use their turns, and how companions grow.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "characters/ally_character.h"
#include "characters/monsters.h"
#include "core/enum_names.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/mini_guide_type.h"
#include "core/ids/skill_id.h"
#include "core/local_save.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "rules/turn_choices.h"
#include "run/combat_target.h"
#include "skills/skill_set.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <optional>
#include <set>

using namespace Global_CampaignData;
using Node = ActiveEntity::Node;
using Favor = AllyFavorability;
using enum SkillID;

namespace {

// Fixture that turns events into words: handlers registered through ear call Say, and a test
// compares the whole string that Heard() gives, so it checks which events came, how often and in
// what order. Heard() also empties the record, which is why a loop can ask again for its next
// case.
struct Characters : TurnChoices, engine::Mortal {
	// The arguments are dropped, so this takes an event of any signature. Only the pointer to word
	// is kept, so it has to outlive the handler, as a literal does.
	template <class... Args> void Hear(Event<Args...> &event, const char *word)
	{
		ear->On(event, [this, word](Args...) { Say(word); });
	}
	// Tells the last number of the event and skips the one before it. Word and number are joined
	// without a space, so a loss of 3 life reads "hurt3".
	void HearNumber(Event<ActiveEntity *, int, int> &event, const char *word)
	{
		ear->On(event, [this, word](ActiveEntity *, int, int number) { Say(word + std::to_string(number)); });
	}
	static void Hit(const char *place, int damage) { At(place).Act()->Add고정피해(damage)->ApplyDataAndGraphic(); }
	// Puts a new companion in the place on each call. The cast to a reference throws if the
	// identifier makes something other than a Data_AllyCharacter, so a test can't go on with the
	// wrong kind.
	static Data_AllyCharacter &Companion(CharacterID id, const char *place)
	{
		return dynamic_cast<Data_AllyCharacter &>(Put(place, Global_CharacterDataGenerator::GetCharacterData(id)));
	}
	static std::string EffectsOf(const Data_Character &who)
	{
		std::string text;
		// Follows the order of the list, so expected strings such as "맹우 1 공격력 3" also fix the
		// order in which the effects were added.
		for(const Ref<Effect> &effect : who.effectList.All())
			text += (text.empty() ? "" : " ") + std::string(NameOf(effect->id())) + ' ' +
			        std::to_string(effect->EffectAmount());
		return text;
	}
};

// --- damage, healing and death

TEST_F(Characters, TakeDamageOnTheirBlockThenPlatingThenLife)
{
	Hear(Bus::on피해입음, "hit");
	HearNumber(Bus::on생명력피해입음, "hurt");
	HearNumber(Bus::on초과피해발생, "beyond");
	Hear(Bus::on사망, "dead");
	HearNumber(Bus::on방어피해입고생존, "held");
	HearNumber(Bus::on생명력피해입고생존, "wounded");
	Hear(Bus::on피해입고생존, "lives");
	Hear(Bus::on크리티컬피해입고생존, "critical");
	// In the second row 10 damage meets 4 block and 3 plating: 7 are held and 3 are left for life,
	// 100 to 97. Damage that ignores block leaves all 20 of it, takes the last 5 life and has 5
	// left over. Someone already at 0 life gets no "hurt", only the rest and the death. Amounts of
	// zero or less raise none of these events.
	const struct {
		int block, plating, hp;
		DataEntity damage;
		const char *heard;
		int blockLeft, platingLeft, hpLeft;
	} hits[] = {
	    {12, 0, 100, DataEntity::고정피해량(10), "hit held10 lives", 2, 0, 100},
	    {4, 3, 100, DataEntity::고정피해량(10), "hit hurt3 held7 wounded3 lives", 0, 0, 97},
	    {4, 8, 100, DataEntity::고정피해량(10), "hit held10 lives", 0, 2, 100},
	    {20, 0, 5, DataEntity::방어무시고정피해량(10), "hit hurt5 beyond5 dead", 20, 0, 0},
	    {0, 0, 0, DataEntity::고정피해량(10), "hit beyond10 dead", 0, 0, 0},
	    {0, 0, 9, DataEntity(DataEntity::Type::피해량, 1, DataEntity::크리티컬), "hit hurt1 wounded1 lives critical", 0,
	     0, 8},
	    {4, 0, 100, DataEntity::고정피해량(0), "", 4, 0, 100},
	    {4, 0, 100, DataEntity::고정피해량(-5), "", 4, 0, 100},
	};
	for(const auto &hit : hits) {
		SCOPED_TRACE(hit.heard);
		// A new character for each row, as plating, wounds or death from the row before would
		// spoil the sums.
		Data_Character &target = Put("e0");
		target.현재생명력 = hit.hp;
		target.현재방어도 = hit.block;
		if(hit.plating > 0)
			Give("e0", EffectID::철갑, hit.plating);
		// Kept in a variable because its data is read again after it has been applied.
		const Node action = target.Act()->Add커스텀데이터(hit.damage);
		action->ApplyDataAndGraphic();
		EXPECT_EQ(Heard(), hit.heard);
		EXPECT_EQ(target.현재방어도, hit.blockLeft);
		EXPECT_EQ(target.GetEffectValue(EffectID::철갑), hit.platingLeft);
		EXPECT_EQ(target.현재생명력, hit.hpLeft);
		// The total counts what block, plating and life really lost, not the strength of the blow:
		// the fourth row gives 20 + 0 + 5 - 20 - 0 - 0 = 5 for a blow of 10.
		EXPECT_EQ(action->UniqueData().총피해량(),
		          hit.block + hit.plating + hit.hp - hit.blockLeft - hit.platingLeft - hit.hpLeft);
	}
}

TEST_F(Characters, AreHitCriticallyByThoseWhoAct)
{
	// The handler holds this by reference, so a later assignment changes the chance for the blows
	// that follow. The sums below allow no misses, so 93 on top of what a character has must
	// amount to certainty.
	int chance = 93;
	ear->On(Bus::onCalc치명타율,
	        [&chance](Data_Character *, Data_Character *, DataEntity *percent) { percent->Add추가량(chance); });
	// Bleeding is here only to serve as the source of an action further down.
	Give("a0", EffectID::출혈);
	// Heals the target before the blow, so that each loss is counted from 100 and many blows in a
	// row can't add up to a death.
	const auto lost = [](const Node &action) {
		At("e0").SetFullHP();
		action->ApplyDataAndGraphic();
		return 100 - At("e0").현재생명력;
	};
	Data_Character *user = &At("a0"), *target = &At("e0");
	Effect *effect = user->GetEffect(EffectID::출혈);
	// A critical blow is half as strong again, 10 to 15, and a counterattack can be one too. Fixed
	// damage can't, nor can damage that comes from an effect or from nobody, though the chance is
	// the same for them.
	EXPECT_EQ(lost(ActiveEntity::Create(user, target)->Add피해(10)), 15);
	EXPECT_EQ(lost(ActiveEntity::Create반격(user, target, 10)), 15);
	EXPECT_EQ(lost(ActiveEntity::Create(user, target)->Add고정피해(10)), 10);
	EXPECT_EQ(lost(ActiveEntity::Create(user, target)->Add피해(10, DataEntity::크리티컬)),
	          10); // as hard as it was made
	EXPECT_EQ(lost(ActiveEntity::Create(effect, target, user)->Add피해(10)), 10);
	EXPECT_EQ(lost(ActiveEntity::Create(target)->Add피해(10)), 10);
	// Stays registered for the rest of the test, so the blows that expect 15 have to come before
	// it. From here a critical 10 costs 20.
	ear->On(Bus::onCalc치명타피해량,
	        [](Data_Character *, Data_Character *, DataEntity *percent) { percent->Add증가량(50); });
	EXPECT_EQ(lost(ActiveEntity::Create(user, target)->Add피해(10)), 20);

	// Blows of another kind don't change the luck of these.
	chance = 20;
	// Writes 50 strikes as a string, '!' for a critical one and '.' for a plain one. The target's
	// random numbers start from the same seed on both calls, so the two strings can be compared
	// sign by sign.
	const auto luck = [&](bool others) {
		target->InitRandomSeed(Global_Random::CreateInstanceBySeed(5));
		std::string text;
		for(int blow = 0; blow < 50; ++blow) {
			// Another kind of blow before each strike. If both kinds drew from one sequence, these
			// would use up numbers and shift the pattern of the strikes.
			if(others)
				lost(ActiveEntity::Create(ActiveEntity::Warrior_횡베기, user, target)->Add피해(10));
			text += lost(ActiveEntity::Create(ActiveEntity::Warrior_공격, user, target)->Add피해(10)) > 10 ? '!' : '.';
		}
		return text;
	};
	const std::string alone = luck(false);
	// Both signs must occur, or the comparison below would hold for a string of misses and prove
	// nothing.
	EXPECT_TRUE(alone.find('!') != alone.npos && alone.find('.') != alone.npos) << alone;
	EXPECT_EQ(luck(true), alone);
}

TEST_F(Characters, HealUpToTheirMaximum)
{
	Hear(Bus::on회복할예정, "soon");
	Hear(Bus::on회복, "healed");
	const struct {
		// Life above the maximum is cut down to it even by a healing of 1, 130 to 100, and still
		// counts as healed. Amounts of zero or less are announced but change nothing, and "healed"
		// doesn't follow.
		int hp, amount, left;
		const char *heard;
	} cases[] = {
	    {50, 10, 60, "soon healed"}, {95, 10, 100, "soon healed"}, {130, 1, 100, "soon healed"},
	    {50, 0, 50, "soon"},         {50, -5, 50, "soon"},
	};
	for(const auto &each : cases) {
		At("e0").현재생명력 = each.hp;
		At("e0").Act()->Add고정회복(each.amount)->ApplyDataAndGraphic();
		EXPECT_EQ(At("e0").현재생명력, each.left);
		EXPECT_EQ(Heard(), each.heard);
	}
	// The Ref keeps the character alive for the checks after its death.
	const Ref<Data_Character> dead = &At("e0");
	Hit("e0", 1000);
	dead->Act()->Add고정회복(10)->Add방어도(10)->ApplyDataAndGraphic();
	// Neither life nor block reaches the dead, and the healing isn't even announced.
	EXPECT_EQ(dead->현재생명력 + dead->현재방어도, 0);
	EXPECT_EQ(Heard(), "");
}

TEST_F(Characters, TheHeroSurvivesTheFirstDeadlyBlow)
{
	Data_Character &hero = At("a0");
	Give("a0", EffectID::출혈, 3);
	Give("a0", EffectID::공격력, 2);
	Hit("a0", 1000);
	EXPECT_FALSE(hero.IsDead());
	EXPECT_EQ(hero.현재생명력, 0);
	// The saving blow takes the bleeding away, leaves the attack bonus and adds 죽음극복.
	EXPECT_EQ(EffectsOf(hero), "공격력 2 죽음극복 3"); // no ailments

	Hit("a0", 1); // not twice
	EXPECT_TRUE(hero.IsDead());
	EXPECT_EQ(failures, "");
}

TEST_F(Characters, DieUnlessSomethingSavesThem)
{
	// The ways a deadly blow can end. The handlers below read fate by reference, so it has to be
	// set before the blow of each case.
	enum Fate { Dies, IsSpared, IsHealed, IsUndead, IsCaptured };
	Fate fate;
	// Asked before death is settled, and there are two ways to prevent it: lower the verdict, or
	// give the character some life again.
	ear->On(Bus::on사망할예정, [&fate](Data_Character *who, ActiveEntity *, int, DataEntity *dies) {
		if(fate == IsSpared)
			dies->Add기본값(-1);
		if(fate == IsHealed)
			who->현재생명력 = 1;
	});
	// Comes after the decision and before on사망, so the spared and the healed don't get here. A
	// capture is added at the index of the blow that killed, and then no death is shown there.
	ear->On(Bus::on사망_Dispose이전, [this, &fate](Data_Character *who, ActiveEntity *cause, int index) {
		Say("dies");
		EXPECT_FALSE(who->IsDisposed()); // everybody may still ask about it
		if(fate == IsCaptured)
			cause->AddSubEntity(ActiveEntity::Create(ActiveEntity::포획당함, who), index);
	});
	Hear(Bus::on사망, "dead");
	// The spared one lives on with 0 life, so life alone doesn't tell who is dead. The undead is
	// dead and unavailable but keeps its place in the party. A captured one leaves no smell of
	// blood, while the other two deaths leave 2.
	const struct {
		Fate fate;
		const char *heard;
		bool isDead, isAvailable, showsDeath;
		int hp, smellOfBlood;
	} cases[] = {
	    {Dies, "dies dead", true, false, true, 0, 2},
	    {IsSpared, "", false, true, false, 0, 0},
	    {IsHealed, "", false, true, false, 1, 0},
	    {IsUndead, "dies dead", true, false, false, 0, 2},
	    {IsCaptured, "dies dead", true, false, false, 0, 0},
	};
	for(const auto &each : cases) {
		SCOPED_TRACE(static_cast<int>(each.fate));
		fate = each.fate;
		// This effect belongs to the whole campaign and not to a character, so what the last case
		// left has to go before the next one is measured.
		캐릭터::전역효과::Delete효과(EffectID::Outer_피냄새);
		const Ref<Data_Character> companion = Join(CharacterID::Feline_Private);
		Put("a1", companion);
		if(fate == IsUndead)
			Give("a1", EffectID::언데드);
		const Node blow = companion->Act()->Add고정피해(1000);
		blow->ApplyDataAndGraphic();
		EXPECT_EQ(Heard(), each.heard);
		EXPECT_EQ(companion->IsDead(), each.isDead);
		EXPECT_EQ(companion->IsAvailable(), each.isAvailable);
		EXPECT_EQ(companion->현재생명력, each.hp);
		EXPECT_EQ(blow->HasSubEntity(ActiveEntity::사망, 0), each.showsDeath);
		// Death removes a companion from the party, unless it is undead.
		EXPECT_EQ(캐릭터::ContainsAlly(companion.get()), !each.isDead || fate == IsUndead);
		EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_피냄새), each.smellOfBlood);
		if(fate == IsUndead) {
			// The undead can be called back into the fight, which is why it had to stay in the
			// party.
			companion->ApplyCombatAlive();
			EXPECT_TRUE(companion->IsAvailable());
		}
		// Whoever survived or stayed undead leaves now, so that the next case starts with the same
		// party.
		캐릭터::RemoveAlly(companion.get());
	}
}

TEST_F(Characters, KnowWhenTheyAreLeftAlone)
{
	const auto alone = [](const char *place) { return At(place).HasEffect(EffectID::Inv_혼자남음체크); };
	Bus::CallOn전투시작();
	EXPECT_FALSE(alone("e0") || alone("e1"));
	Hit("e1", 1000);
	// The mark comes with the death of the last comrade, and only on the side that lost one: with
	// e1 gone e0 bears it, while a0 doesn't.
	EXPECT_TRUE(alone("e0"));
	EXPECT_FALSE(alone("a0"));
}

TEST_F(Characters, MayDieOrLeaveWithoutABlow)
{
	// Even a death without a blow comes with an action as its cause, one without a subject, so
	// handlers may ask it who did it.
	ear->On(Bus::on사망, [this](Data_Character *, ActiveEntity *cause, int) {
		Say(cause->주체없음() ? "dead of nothing" : "killed");
	});
	Hear(Bus::on도망, "gone");
	Hear(Bus::on월드사망, "dead on the way");
	// Taken before anything happens, since someone who flees is no longer found in its place.
	const Ref<Data_Character> dead = &At("e0"), gone = &At("e1");
	dead->ApplyCombatDead(false);
	gone->SetEscape(true);
	EXPECT_EQ(Heard(), "dead of nothing gone");
	EXPECT_TRUE(dead->IsDead() && !gone->IsDead());
	EXPECT_FALSE(dead->IsAvailable() || gone->IsAvailable());
	EXPECT_EQ(Place("e1"), nullptr);

	// On the way there are other rules than in a fight: 100 - 60 + 20 leaves 60, and the next 60
	// kill at once, with an event of their own and without the rescue that a first deadly blow
	// brings in combat.
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	Data_Character *hero = 캐릭터::PlayerCharacter();
	hero->ApplyWorld피해(60);
	hero->ApplyWorld회복(20);
	EXPECT_EQ(hero->현재생명력, 60);
	EXPECT_EQ(Heard(), "");
	hero->ApplyWorld피해(60);
	EXPECT_EQ(Heard(), "dead on the way");
	EXPECT_TRUE(hero->IsDead());
}

// Its party doesn't fight on, and goes its way with the hero.
TEST_F(Characters, TheHeroFleesWithTheParty)
{
	Data_Character *hero = 캐릭터::PlayerCharacter();
	Give("a0", EffectID::도망, 1);
	EXPECT_FALSE(Master_Combat::Datas::IsCombatEnd());
	// The flight takes place in the preparation of the hero's own turn. Until then the effect is
	// merely carried, and the fight goes on.
	Bus::CallOn개별턴시작전처리(hero);
	EXPECT_TRUE(Master_Combat::Datas::IsCombatEnd());
	// Fleeing costs no life, uses up the effect and leaves companions available for the way ahead.
	EXPECT_TRUE(캐릭터::HasAvailableAlly(hero));
	EXPECT_EQ(hero->현재생명력, 100);
	EXPECT_FALSE(hero->HasEffect(EffectID::도망));
}

TEST_F(Characters, GrowUpWithTheLifeTheyHave)
{
	const Ref<Data_Character> young = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo_Hatchling);
	Put("e0", young);
	// Far more than the grown form has, so that the life carried over must be cut to the new
	// maximum. Were the old maximum carried over as well, the last check would fail.
	young->최대생명력_Default = 500;
	young->SetFullHP();
	Data_Character &grown = *CreateNextCharacterAndDiposeSelf(*young);
	EXPECT_EQ(grown.현재생명력, grown.최대생명력());
	EXPECT_LT(grown.현재생명력, 500);
}

TEST_F(Characters, StayGrownUpInTheParty)
{
	// Holds on to the egg after it has disposed of itself, so that the party can still be asked
	// about it.
	const Ref<Data_Character> egg = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo_Egg);
	캐릭터::ForceAddNewAlly(egg.get(), false);
	Put("a0", egg);
	// The hatchling has to take over the place in the party, and the egg has to give it up.
	const Data_Character *hatchling = CreateNextCharacterAndDiposeSelf(*egg);
	EXPECT_TRUE(캐릭터::ContainsAlly(hatchling));
	EXPECT_FALSE(캐릭터::ContainsAlly(egg.get()));
}

// Whoever can be met in the wild may come along with the druid.
TEST_F(Characters, DontHarmWhoeverHasBefriendedThem)
{
	std::set<CharacterID> wild;
	// Collects the characters from the rows whose tile type ends in MONSTER and which appear on
	// floor 6 or earlier. Numbers without a row are skipped, and so are enemies whose key doesn't
	// begin with CHAR_.
	for(int set = 0; set < 2000; ++set) {
		const BattleSetTableData *row = Global_DataSheetLoader::Instance().GetBattleSetTableData(set);
		if(!row || !row->tiletype.ends_with("MONSTER") || std::ranges::min(row->appearfloors) > 6)
			continue;
		for(const std::string &key : row->enemy)
			if(key.starts_with("CHAR_"))
				wild.insert(static_cast<CharacterID>(Key::ExtractIndex(key)));
	}
	// Keeps the test from passing on an empty set, should the table or its keys change.
	EXPECT_GT(wild.size(), 20u);
	const Data_Character &hero = At("a0");
	for(const CharacterID id : wild) {
		SCOPED_TRACE(NameOf(id));
		StandReady();
		const Ref<Data_Character> friendly = Global_CharacterDataGenerator::GetCharacterData(id);
		Put("a1", friendly);
		Bus::CallOn전투시작();
		// Eight turns give a character the chance to go through more than its first move. One that
		// disposes of itself on the way, as those do that grow up, ends its trial early.
		for(int turn = 0; turn < 8 && !friendly->IsDisposed(); ++turn) {
			// New enemies for each turn, so that there is somebody to fight even if the last ones
			// fell.
			for(const char *place : {"e0", "e1"})
				Put(place);
			friendly->SetFullHP();
			Bus::CallOn개별턴시작전처리(friendly.get());
			Bus::CallOn개별턴시작(friendly.get());
			// The start of the turn may already have disposed of it, so this is asked again before
			// it acts.
			if(!friendly->IsDisposed())
				friendly->AutoTurnPlay();
			Bus::CallOn개별턴종료(friendly.get());
		}
		EXPECT_EQ(hero.현재생명력, 100);
	}
}

TEST_F(Characters, AlwaysHaveSomeLife)
{
	// A change of -200 percent would bring 100 life to -100, but the maximum stops at 1.
	int change = -200;
	ear->On(Bus::onCalc최대생명력, [&change](Data_Character *, DataEntity *hp) { hp->Add증가량(change); });
	Data_Character &who = At("e0");
	Bus::CallOn최대생명력변동(&who);
	EXPECT_EQ(who.최대생명력(), 1);
	EXPECT_EQ(who.현재생명력, 1);
	change = 50;
	EXPECT_EQ(who.최대생명력(), 1); // until somebody says that it has changed
	Bus::CallOn최대생명력변동(&who);
	// 100 and half as much again. A larger maximum doesn't heal: life stays at the 1 it was cut
	// to.
	EXPECT_EQ(who.최대생명력(), 150);
	EXPECT_EQ(who.현재생명력, 1);
}

// --- turns and skills

TEST_F(Characters, KeepHalfTheirBlockAsPlating)
{
	int more = 0;
	ear->On(Bus::onCalc방어도초기화후전환철갑량,
	        [&more](Data_Character *, DataEntity *amount) { amount->Add추가량(more); });
	const struct {
		int block, more, plating;
	} cases[] = {{7, 0, 3}, {1, 0, 0}, {0, 0, 0}, {0, 2, 2}};
	// Halves are rounded down, so 7 block gives 3 plating and 1 gives none. The extra amount is
	// added after the halving, and it comes even to those who had no block.
	for(const auto &each : cases) {
		more = each.more;
		Put("e0").현재방어도 = each.block;
		// The block goes when the turn of the character's side begins, not at its own turn.
		Bus::CallOn팀별턴시작(CharacterSide::Enemy);
		EXPECT_EQ(At("e0").현재방어도, 0);
		EXPECT_EQ(At("e0").GetEffectValue(EffectID::철갑), each.plating) << each.block;
	}
}

TEST_F(Characters, LoseTurnsWhileTheyAreStunned)
{
	Data_Character &who = At("e0");
	const auto turn = [&who] {
		Bus::CallOn개별턴시작전처리(&who);
		Bus::CallOn개별턴시작(&who);
		return who.TurnCount();
	};
	EXPECT_EQ(turn(), 1);
	EXPECT_FALSE(who.턴끝남());
	Give("e0", EffectID::기절, 2);
	// Being stunned ends the current turn at once.
	EXPECT_TRUE(who.턴끝남());
	// The next turn is lost and not counted, so the number stays at 1.
	EXPECT_EQ(turn(), 1);
}

TEST_F(Characters, PayForTheirSkills)
{
	ear->On(Bus::on스킬AP소모, [this](Data_Character *, Data_Skill *, int points) { Say(std::to_string(points)); });
	Hear(Bus::on스킬사용, "used");
	int change = 0;
	ear->On(Bus::onCalc스킬소모AP,
	        [&change](Data_Character *, Data_Skill *, DataEntity *cost) { cost->Add추가량(change); });
	Data_Character &hero = At("a0");
	Data_Skill &strike = *스킬트리::GetSkill(Warrior_공격);
	// Fills the action points up to 3 before each use, so that what is missing afterwards is the
	// price of this use alone.
	const auto use = [&](bool useCost) {
		hero.현재행동력 = 3;
		// The temporary Ref owns the target until the call is over.
		hero.HandleAction(&strike, Ref<Data_CombatTarget>(new Data_CombatTarget(&At("e0"))).get(), useCost);
		return 3 - hero.현재행동력;
	};
	EXPECT_EQ(use(true), 1);
	EXPECT_EQ(use(true), 2); // once more in the same turn
	// The third use would cost 1 + 2 = 3, and 4 less makes -1. Nobody gains points by that: none
	// are spent, though the event tells the -1 as it is.
	change = -4;
	EXPECT_EQ(use(true), 0);
	EXPECT_EQ(Heard(), "1 used 2 used -1 used");
	// A free use raises no cost event and doesn't tire the skill, so the overload stays at the 3
	// paid uses.
	EXPECT_EQ(use(false), 0);
	EXPECT_EQ(hero.GetSkillOverloadAmount(Warrior_공격), 3);
	EXPECT_EQ(Heard(), "used");
	// The record counts those that were paid for.
	EXPECT_EQ(누적기록::GetCampaignRecord()["RecordedCount"]["UsedSkill"]["SKILL_0000"], 3);

	// Held in a field, she spends it all for nothing.
	change = 0;
	hero.ResetAllOverload();
	Give("a0", EffectID::정지장, 1);
	Global_UIEventSystem::Register_UIEvent(UIEventID::Combat_ShowSimpleDialog, this,
	                                       [this](Data_Dialog *) { Say("oh"); });
	// Sets the interpreter waiting, so that the last check of this part shows that a use that
	// comes to nothing still releases it.
	Global_GraphicInterpreter::SetWait();
	At("e0").SetFullHP();
	EXPECT_EQ(use(true), 1);
	// The point is paid and the skill tires as usual, but a dialog takes the place of the use, and
	// the target keeps its life.
	EXPECT_EQ(Heard(), "1 oh");
	EXPECT_EQ(At("e0").현재생명력, 100);
	EXPECT_EQ(hero.GetSkillOverloadAmount(Warrior_공격), 1);
	EXPECT_FALSE(Global_GraphicInterpreter::IsBusy());

	// The dead do nothing, but some won't stay dead.
	hero.effectList.Clear(false);
	// Set directly, without a blow, so that none of the things that come with a death get in the
	// way.
	hero.progress.IsDead = true;
	EXPECT_EQ(use(true), 0);
	EXPECT_EQ(Heard(), "");
	Give("a0", EffectID::언데드);
	use(true);
	// It costs 2 because the use lost in the field left an overload of 1. The attempt while dead
	// added none.
	EXPECT_EQ(Heard(), "2 used");
}

TEST_F(Characters, MayTireOfOtherSkills)
{
	Data_Character &hero = At("a0");
	const auto use = [&hero] {
		hero.현재행동력 = 3;
		hero.HandleAction(Warrior_공격, &At("e0"));
		At("e0").SetFullHP();
	};
	// The overload of the strike, and the sum over the other skills in the set.
	const auto tired = [&hero] {
		std::array<int, 2> amounts{hero.GetSkillOverloadAmount(Warrior_공격), 0};
		for(const Ref<Data_Skill> &skill : hero.전투스킬셋->GetAllSkills())
			amounts[1] += skill->id() == Warrior_공격 ? 0 : hero.GetSkillOverloadAmount(skill->id());
		return amounts;
	};
	유물::AddNew유물(ArtifactID::마법교란장치);
	for(int i = 0; i < 20; ++i)
		use();
	// With this artifact part of the overload goes to other skills. How much falls to which isn't
	// fixed, but 20 uses still make 20 points.
	EXPECT_GT(tired()[0], 0);
	EXPECT_GT(tired()[1], 0);
	EXPECT_EQ(tired()[0] + tired()[1], 20);

	hero.ResetAllOverload();
	유물::AddNew유물(ArtifactID::혁명가의깃발);
	use();
	// With the second artifact one use makes two points, and the turn of the side takes only one
	// of them away.
	EXPECT_EQ(tired()[0] + tired()[1], 2);
	Bus::CallOn팀별턴시작(CharacterSide::Ally); // and not all of it passes
	EXPECT_EQ(tired()[0] + tired()[1], 1);
}

TEST_F(Characters, PickTheirTargets)
{
	Data_Character &self = At("a0");
	Put("e2");
	// Chosen so that each rule has another answer: e0 and e2 share the lowest life, e1 has the
	// lowest share of its maximum with 60 of 200, or 30 percent, and e2 has the lowest maximum.
	const struct {
		const char *place;
		int hp, maximum;
	} numbers[] = {{"e0", 50, 100}, {"e1", 60, 200}, {"e2", 50, 90}};
	for(const auto &each : numbers) {
		At(each.place).최대생명력_Default = each.maximum;
		At(each.place).SetHP(each.hp);
	}
	EXPECT_EQ(self.GetSingleTarget_MostFront(), &At("e0"));
	EXPECT_EQ(self.GetSingleTarget_MostBack(), &At("e2"));
	EXPECT_EQ(self.GetSingleTarget_Lowest현재생명력(), &At("e0")); // of equals the one in front
	EXPECT_EQ(self.GetSingleTarget_Lowest생명력비율(), &At("e1"));
	EXPECT_EQ(self.GetSingleTarget_Lowest최대생명력(), &At("e2"));
	EXPECT_EQ(self.GetSingleTargetWithCondition([](const Data_Character &who) { return who.현재생명력 == 60; }),
	          &At("e1"));
	EXPECT_EQ(self.GetSingleTargetWithCondition([](const Data_Character &) { return false; }), nullptr);

	// The front is hit more often, in these parts.
	const auto picked = [&self](std::array<int, 3> parts) {
		std::array<int, 3> counts{};
		for(int i = 0; i < 10000; ++i)
			++counts[self.GetSingleTarget_Auto()->characterOrder];
		for(int place = 0; place < 3; ++place)
			EXPECT_NEAR(counts[place], parts[place], 150);
	};
	picked({6000, 3000, 1000});
	Clear("e1");
	// The places keep their weights when one is empty: 6 to 1 between e0 and e2 is 8571 to 1429.
	picked({8571, 0, 1429});
	Clear("e0");
	Clear("e2");
	// With no enemy left the automatic choice falls back on the hero, while the choice by position
	// finds nobody.
	EXPECT_EQ(self.GetSingleTarget_Auto(), 캐릭터::PlayerCharacter());
	EXPECT_EQ(self.GetSingleTarget_MostFront(), nullptr);
}

// --- companions who fight on the other side

// Where no luck is involved: what they choose first.
TEST_F(Characters, CompanionsFightInTheirWays)
{
	OnlyWish();
	using enum CharacterID;
	// A row names the companion, its place, its own state, the state of others, and the skill with
	// its target that it should choose; an empty choice means that it does nothing. Neighbouring
	// rows often differ in one thing only, to show where a choice turns: with 인내 1 Elf_Wanderer
	// attacks, with 인내 2 it protects itself.
	const TurnCase cases[] = {
	    {Halfrin_SlowHand, "e0", "", "", "Halfrin_방어 e0"},
	    {Halfrin_SlowHand, "e1", "독성 1", "", "Halfrin_공격 a0"},
	    {Halfrin_SlowHand, "e1", "독성 1,points 1", "", "Halfrin_독바르기 e1"},
	    {Halfrin_Theif, "e0", "은밀 2", "", "Halfrin_암살 a0"},
	    {Halfrin_Theif, "e0", "은밀 2", "a0 반격 1", "Halfrin_방어 e0"},

	    {Elf_Wanderer, "e0", "인내 1", "", "Elf_공격 a0"},
	    {Elf_Wanderer, "e0", "인내 2", "", "Elf_자연의보호 e0"},
	    {Elf_Wanderer, "e0", "", "e1 life 50,e2 life 49", "Elf_치유의손길 e2"}, // half is not yet wounded
	    {Elf_Wanderer, "e0", "", "e1 life 40,e2 life 10", "Elf_치유의손길 e1"}, // the first, not the worst
	    {Elf_Pilgrim, "e0", "points 2", "e1 life 10", ""},
	    {Elf_Elder, "e0", "인내 8", "e1 life 10,e2 life 10", "Elf_바람의격노 a"},
	    {Elf_Elder, "e0", "인내 5", "e1 life 10,e2 life 10", "Elf_한계돌파 e0"},
	    {Elf_Elder, "e0", "인내 5", "e1 life 10", "Elf_바람의격노 a"},
	    {Elf_Elder, "e0", "인내 3", "e1 life 10,e2 life 10", ""},
	    {Elf_Elder, "e0", "인내 3", "e1 life 10", "Elf_치유의손길 e1"},

	    {Drokan_Servant, "e0", "투지 3,화염 1", "", "Drokan_공격 a0"},
	    {Drokan_Servant, "e0", "points 1", "", "Drokan_방어 e0"},
	    {Drokan_Blacksmith, "e0", "투지 1", "", "Drokan_공격 a0"},
	    {Drokan_Master, "e0", "Inv_드로칸_투혼 1,life 69", "", "Drokan_투혼 e0"},

	    {Zheral_Layman, "e0", "turn 1", "", "Zheral_피묻은기도 e0"},
	    {Zheral_Priest, "e0", "turn 2", "", "Zheral_산제물선포 a0"},
	    {Zheral_Priest, "e0", "turn 2", "a0 무방비 1", "Zheral_살점찢기 a0"},

	    {Slave_Chaser, "e0", "points 1", "", "Slave_사슬당기기 a0"},
	    {Slave_Master, "e0", "Inv_사냥개풀기 1", "e1 life 100", "Slave_사냥개풀기 e2"},

	    {Feline_Private, "e0", "", "", "Feline_전술재장전 e0 Feline_전술재장전 e0"},
	};
	for(const TurnCase &each : cases) {
		SCOPED_TRACE(std::string(NameOf(each.who)) + ": " + each.state + "; " + each.others);
		Data_Character &self = FaceTheHero(each);
		// Some come without a skill set of their own, and the loop below needs one to add to.
		if(!self.전투스킬셋)
			self.전투스킬셋 = new Data_SkillSet(&self);
		// Teaches the skills that the table expects, so that a choice depends on the state and not
		// on what the companion has learned. A skill that is expected in a new row may have to be
		// added here too.
		for(const SkillID id :
		    {Halfrin_방어, Halfrin_공격, Halfrin_독바르기, Halfrin_암살, Elf_공격, Elf_자연의보호, Elf_치유의손길,
		     Elf_바람의격노, Elf_한계돌파, Drokan_공격, Drokan_방어, Drokan_투혼, Zheral_피묻은기도, Zheral_산제물선포,
		     Zheral_살점찢기, Slave_사슬당기기, Slave_사냥개풀기})
			if(!self.전투스킬셋->IsTrained(id))
				self.전투스킬셋->AddSkill(id, true);
		// No seed is given, so the choices have to come out the same whatever the numbers are.
		self.InitRandomSeed(Global_Random::CreateInstance());
		EXPECT_EQ(Choose(self, each), each.choice);
	}
	EXPECT_EQ(failures, "");
}

// --- companions of the hero

TEST_F(Characters, CompanionsLearnFromTheirFights)
{
	Data_AllyCharacter &cat = Companion(CharacterID::Feline_Private, "a1");
	// Needs 8 for the next rank. 7 + 3 passes that and brings one skill point; once it is full,
	// more experience changes nothing.
	cat.현재경험치 = 7;
	cat.Add경험치(3);
	EXPECT_EQ(cat.현재경험치, 10);
	EXPECT_EQ(cat.스킬습득포인트, 1);
	cat.Add경험치(3); // full
	EXPECT_EQ(cat.현재경험치, 10);

	cat.친밀도_Default = Favor::전우애;
	cat.추가공격력 = 2;
	cat.현재생명력 = 5;
	const Ref<Data_Character> next = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Mercenary);
	auto &grown = dynamic_cast<Data_AllyCharacter &>(*next);
	grown.UpgradeFrom(cat);
	// The rank costs 8 of the 10, and the remaining 2 go along, as do the skill point, the
	// friendship and the extra attack.
	EXPECT_EQ(grown.현재경험치, 2);
	EXPECT_EQ(grown.스킬습득포인트, 1);
	EXPECT_EQ(grown.친밀도(), Favor::전우애);
	EXPECT_EQ(grown.추가공격력, 2);

	// A point for each kill, on the hero's side.
	cat.현재경험치 = 0;
	ActiveEntity::Create(&cat, &At("e0"))->Add고정피해(1000)->ApplyDataAndGraphic();
	ActiveEntity::Create(&At("a0"), &At("e1"))->Add고정피해(1000)->ApplyDataAndGraphic();
	// Two enemies have fallen, one to the cat and one to the hero, and it makes one point for her.
	EXPECT_EQ(cat.현재경험치, 1);
	Data_AllyCharacter &foe = Companion(CharacterID::Feline_Private, "e0");
	ActiveEntity::Create(&foe, &cat)->Add고정피해(1000)->ApplyDataAndGraphic();
	// The same kind of companion learns nothing from a kill while it fights as an enemy.
	EXPECT_EQ(foe.현재경험치, 0);

	// How much they need.
	const struct {
		CharacterID who;
		int need, withRank;
	} needs[] = {{CharacterID::Feline_Private, 8, 12},
	             {CharacterID::Feline_Mercenary, 16, 24},
	             {CharacterID::Feline_Leader, 24, 36},
	             {CharacterID::Maid, 14, 21},
	             {CharacterID::ChiefMaid, 20, 30}};
	const auto need = [](CharacterID id) { return Companion(id, "a1").승급필요경험치(); };
	for(const auto &each : needs)
		EXPECT_EQ(need(each.who), each.need);
	// Stays in force to the end of the test and raises the need by half: 8 to 12, 14 to 21.
	유물::AddNew유물(ArtifactID::랭크8단계);
	for(const auto &each : needs)
		EXPECT_EQ(need(each.who), each.withRank);
	유물::AddNew유물(ArtifactID::군주의서);
	Data_AllyCharacter &scholar = Companion(CharacterID::Feline_Private, "a1");
	// 12 is exactly what a private needs by now, so this fills it up, and the new artifact makes
	// it two skill points.
	scholar.Add경험치(12);
	EXPECT_EQ(scholar.스킬습득포인트, 2);
}

TEST_F(Characters, CompanionsBecomeFriends)
{
	Hear(Bus::on동료친밀도상승, "closer");
	Data_AllyCharacter &cat = Companion(CharacterID::Feline_Private, "a1");
	// Friendship climbs one step at a time and stops at 맹우. A contract doesn't change. Both kinds
	// of slave become 일반, but without the event.
	const struct {
		Favor before, after;
		const char *heard;
	} steps[] = {{Favor::일반, Favor::유대감, "closer"}, {Favor::유대감, Favor::전우애, "closer"},
	             {Favor::전우애, Favor::맹우, "closer"}, {Favor::맹우, Favor::맹우, ""},
	             {Favor::계약관계, Favor::계약관계, ""}, {Favor::노예_굴복, Favor::일반, ""},
	             {Favor::노예_해방거절, Favor::일반, ""}};
	for(const auto &step : steps) {
		cat.친밀도_Default = step.before;
		cat.Add친밀도();
		EXPECT_EQ(cat.친밀도(), step.after);
		EXPECT_EQ(Heard(), step.heard);
	}

	cat.친밀도_Default = Favor::일반;
	// Time together does the same more slowly: nothing after 9 hours, a step at 10. Another 19
	// aren't enough for the second step, 49 are. After that even 99 more don't lead to 맹우, which
	// the steps above do reach.
	const struct {
		int hours;
		Favor favour;
	} days[] = {{9, Favor::일반}, {1, Favor::유대감}, {19, Favor::유대감}, {30, Favor::전우애}, {99, Favor::전우애}};
	for(const auto &day : days) {
		Bus::CallOn시간흐름(day.hours);
		EXPECT_EQ(cat.친밀도(), day.favour) << day.hours;
	}
}

TEST_F(Characters, CompanionsFightAsTheyFeel)
{
	// Starts a new companion with the given friendship and lets the effects be handed out as
	// before a fight. Since it is a new one each time, nothing is left over from the call before.
	const auto feelings = [](Favor favour, const char *place = "a1") {
		Data_AllyCharacter &cat = Companion(CharacterID::Feline_Mercenary, place);
		cat.친밀도_Default = favour;
		cat.추가공격력 = 3;
		Bus::on전투시작전_외부효과부여();
		return EffectsOf(cat);
	};
	EXPECT_EQ(feelings(Favor::일반), "공격력 3");
	EXPECT_EQ(feelings(Favor::맹우), "맹우 1 공격력 3");
	EXPECT_EQ(feelings(Favor::노예_해방거절), "노예 1 공격력 3");
	EXPECT_EQ(feelings(Favor::계약관계), "공격력 3");
	// On the enemy's side the friendship set here doesn't count.
	EXPECT_EQ(feelings(Favor::일반, "e0"), "유대감 1 공격력 3"); // of their rank
	// The artifacts add up from here on, so the order matters: the same 전우애 counts as 맹우 with the
	// first, turns to 충성 with the second, and gets 노예 beside it with the third.
	유물::AddNew유물(ArtifactID::캣닢);
	EXPECT_EQ(feelings(Favor::전우애), "맹우 1 공격력 3");
	유물::AddNew유물(ArtifactID::왕의보검);
	EXPECT_EQ(feelings(Favor::전우애), "충성 1 공격력 3");
	유물::AddNew유물(ArtifactID::노예장의플레일);
	EXPECT_EQ(feelings(Favor::전우애), "충성 1 노예 1 공격력 3");
}

// --- where they come from

TEST_F(Characters, ComeFromTheirIdentifiers)
{
	using Factory = Global_CharacterDataGenerator;
	// The identifier and its key lead to the same character, but to a new object on each call. An
	// effect given to one must not turn up on the other, which keeps only what it was born with.
	const Ref<Data_Character> first = Factory::GetCharacterData(CharacterID::Treant),
	                          second = Factory::GetCharacterData("CHAR_1004");
	ASSERT_TRUE(first && second && first != second);
	second->effectList.TryAddEffect(*Effect::GetNewEffect(EffectID::출혈, 1));
	EXPECT_EQ(EffectsOf(*first), "식물 1");
	EXPECT_EQ(failures, "");

	// An identifier without a character gives null and exactly one report. Taking the report out
	// of failures empties it for the next round.
	for(const CharacterID nobody : {CharacterID::Iris_Guardian, CharacterID(3001)}) {
		EXPECT_EQ(Factory::GetCharacterData(nobody), nullptr);
		EXPECT_EQ(std::exchange(failures, {}), "ID : " + NameOrNumber(nobody) + "\nThere is no such character.\n");
	}
}

TEST_F(Characters, CompanionsAreSavedWithAllTheyAre)
{
	Data_AllyCharacter &cat = Companion(CharacterID::Feline_Private, "a1");
	// The fields are read by position. From the third on they are the values checked below, in the
	// same order, and negative numbers are allowed.
	cat.LoadAsAllyCharacter(Split("3021_0_31_5_2_7_-1_3_4_-2_6", '_'));
	EXPECT_EQ((std::array{cat.현재생명력, cat.현재경험치, static_cast<int>(cat.친밀도_Default), cat.함께소모시간,
	                      static_cast<int>(cat.초기친밀도), cat.스킬습득포인트, cat.추가공격력, cat.추가방어력,
	                      cat.추가생명력}),
	          (std::array{31, 5, 2, 7, -1, 3, 4, -2, 6}));
	// A save that breaks off is refused with an exception instead of being filled up with
	// defaults.
	EXPECT_THROW(cat.LoadAsAllyCharacter(Split("3021_0_31_5", '_')), std::exception);
}

}
