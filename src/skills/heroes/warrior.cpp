// Scarlett's first class: a sword, a shield, and an appetite.
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/foretold.h"
#include "core/ids/consumable_id.h"
#include "core/numbers.h"
#include "core/tables/key.h"
#include "run/combat_set.h"
#include "skills/heroes/scarlett.h"

// --- attacks

static Node 더블슬래시(Skill &self, Who *user, Target *target)
{
	// Each Add피해 draws its own roll between values 0 and 1, so the two blows can differ. The row's
	// shown hits is Always<2>, so a third blow here needs a change there too.
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add피해(self.GetRandomSkillValue(0, 1));
}

// --- finishing blows, which pay when they kill

static void 데들리스트라이크(Skill &self)
{
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		// Deaths from other causes reach this handler as well, so it goes by the type of the cause
		// before it pays anything.
		if(cause->type != self.type)
			return;
		Who *user = cause->주체캐릭터.get();
		// Passing index on ties the AP to the same step of the cause that did the killing, not to
		// its start.
		cause->AddSubEntity(Then(user, user)->AddAP변동(self.Value(2)), index);
	});
}

// What the user gets out of whoever is about to die of this skill: feast(meal, dying).
template <class Feast> static void FeedsOnKills(Skill &self, Feast feast)
{
	// The handler is kept after this function returns. feast is therefore copied into it, while
	// self is held by reference and must outlive the registration.
	self.On(Bus::on사망할예정, [&self, feast](Who *dying, ActiveEntity *cause, int index, DataEntity *) {
		// The event speaks of a death still to come, so a victim in 불사상태 gives no meal, even to
		// the right skill.
		if(cause->type != self.type || dying->Is불사상태())
			return;
		Who *user = cause->주체캐릭터.get();
		const Node meal = Then(user, user);
		// feast fills the still empty meal before it is hung on the cause. It gets the dying one
		// as const, to look at but not to change.
		feast(meal, *dying);
		cause->AddSubEntity(meal, index);
	});
}
static void 악식(Skill &self)
{
	FeedsOnKills(self, [&self](const Node &meal, const Who &) { meal->Add회복(self.Value(2)); });
}
static void 포식(Skill &self)
{
	FeedsOnKills(self, [&self](const Node &meal, const Who &dying) {
		meal->Add커스텀데이터(DataEntity::SP변동(self.Value(2)));
		// The test for companion comes first, so for other victims the && stops there and no
		// random number is drawn.
		if(dying.row.companion && self.개별스킬RandomClass()->Next(0, 100) < 20)
			Global_CampaignData::월드::currentCombatSet()->AddConditionalReward(
			    Key::GetKey(ConsumableID::정체불명의고기), false);
	});
}

// --- what the hero has learned for good

static void 가드브레이크(Skill &self)
{
	self.On(Bus::on방어피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		Who *attacker = hit->주체캐릭터.get();
		// The attacker may be null, so that is tested before IsPlayer. TookLastArmour then narrows
		// it to the hit that used up the armour, and later hits on the bare target give nothing.
		if(attacker && attacker->IsPlayer() && hit->GetData(index)->TookLastArmour())
			hit->AddSubEntity(Then(attacker, hit->대상캐릭터())
			                      ->Add효과부여(EffectID::무기력, self.Value(0))
			                      ->Add효과부여(EffectID::무방비, self.Value(1)),
			                  index);
	});
	// Foretells what the handler above will do. Both use the same test and the same values, 0 for
	// 무기력 and 1 for 무방비, and must be changed together or the forecast will differ from the result.
	self.On(Bus::onCalc피해입음예측,
	        [&self](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		        if(attacker && attacker->IsPlayer() && damage->TookLastArmour()) {
			        ForetellGift(*damage, *victim, EffectID::무기력, self.Value(0));
			        ForetellGift(*damage, *victim, EffectID::무방비, self.Value(1));
		        }
	        });
}

static void 침착한대응(Skill &self)
{
	self.On(Bus::on방어피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		Who *victim = hit->대상캐릭터();
		// Hears the same event as 가드브레이크 but looks at the one struck, so here the player gains 방어력
		// when the player's own armour runs out.
		if(victim->IsPlayer() && hit->GetData(index)->TookLastArmour())
			hit->AddSubEntity(Then(victim, victim)->Add효과부여(EffectID::방어력, self.Value(0)), index);
	});
}

static void 전투회복(Skill &self)
{
	self.On(Bus::on전투종료, [&self] {
		// No cause is at hand to hang the healing on, so a fresh root is made. Its one empty event
		// gives the allies' nodes a step 0 to attach to, and the tree is applied here at once.
		OnEach(ActiveEntity::Create()->Add추상이벤트(), 0, Allies(), [&self](Who *each) {
			return Then(PlayerCharacter(), each)->Add회복(HundredthsOf(each->최대생명력(), self.Value(0)));
		})->ApplyDataAndGraphic();
	});
}

static void 타오르는투지(Skill &self)
{
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		Who *killer = cause->주체캐릭터.get();
		// Unlike 데들리스트라이크 there is no test of the type, so a kill by any skill of the player pays.
		// A death may have no killer, hence the null test.
		if(killer && killer->IsPlayer())
			cause->AddSubEntity(Then(killer, killer)->AddAP변동(self.Value(0)), index);
	});
}

using PartyEffects = Global_CampaignData::캐릭터::전역효과;

static void 생존기술(Skill &self)
{
	self.On(Bus::on전투시작, [&self] { PlayerCharacter()->GrantSelf({{EffectID::면역, self.Value(0)}}); });
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(self.Value(2)); });
}
static void Learn생존기술(Skill &self)
{
	// The healing uses value 2, the same figure that the OnMaxHP rule of 생존기술 adds to the maximum.
	PartyEffects::공격력영구증가(self.Value(1));
	PlayerCharacter()->ApplyWorld회복(self.Value(2));
}
// Uses value 1 again, as Learn생존기술 did, so the two must keep naming the same value. The healing
// given on learning is not taken back.
static void Unlearn생존기술(Skill &self) { PartyEffects::Sub효과(EffectID::Outer_공격력증가, self.Value(1)); }

static const SkillRow rows[] = {
    {SkillID::Warrior_공격, 공격스킬로분류, Strike},
    {SkillID::Warrior_방어, None, Block},
    {.id = SkillID::Warrior_더블슬래시,
     .properties = 공격스킬로분류,
     .build = 더블슬래시,
     .shown = {.hits = Always<2>}},
    {SkillID::Warrior_횡베기, 공격스킬로분류, StrikeAll},
    {.id = SkillID::Warrior_가드브레이크, .rule = 가드브레이크},
    {.id = SkillID::Warrior_약점노리기, .properties = 공격스킬로분류, .build = Strike<EffectID::출혈>, .pierces = true},
    {.id = SkillID::Warrior_침착한대응, .rule = 침착한대응},
    {SkillID::Warrior_카운터디펜스, None, Block<EffectID::반격>},
    {.id = SkillID::Warrior_전투회복, .rule = 전투회복},
    {SkillID::Warrior_전력방어, None, AllOutBlock},
    {SkillID::Warrior_데들리스트라이크, 공격스킬로분류, Strike, 데들리스트라이크},
    {.id = SkillID::Warrior_타오르는투지, .rule = 타오르는투지},
    {SkillID::Warrior_악식, 공격스킬로분류, Strike, 악식},
    {.id = SkillID::Warrior_생존기술, .rule = 생존기술, .onTrain = Learn생존기술, .onLock = Unlearn생존기술},
    {SkillID::Warrior_포식, 공격스킬로분류, Strike, 포식},
};
// Nothing else here names this object; it exists to take in rows. It must stay below them, because
// statics in one source file are initialised in the order they are defined.
static const Members<SkillRow> added(rows);
