// What the hero learns from relics: two storms, some throws, and calls for small helpers.
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/monsters.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/tile_type.h"
#include "run/combat_set.h"
#include "skills/words.h"

using Relics = Global_CampaignData::유물;
using Gold = Global_CampaignData::유물::금화;

// --- storms and throws

static Node 아이스스톰(Skill &self, Who *user, Target *target)
{
	// 기절저항 is removed at the head of the chain and 기절 given at its end, so the resistance is gone
	// before the stun comes.
	return UseOnEach(self, user, target->targetSide, [&self](const Node &hit) {
		hit->Add효과제거(EffectID::기절저항)
		    ->Add피해(self.Value(2), DataEntity::얼음속성)
		    ->Add효과부여(EffectID::동상, self.Value(1))
		    ->Add효과부여(EffectID::기절, self.Value(0));
	});
}
static Node 인페르노(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&self](const Node &hit) {
		hit->Add피해(self.Value(1), DataEntity::불속성)->Add효과부여(EffectID::화상, self.Value(0));
	});
}
// Value 0 is the price and value 1 the damage. The price travels with the action as a negative
// change of gold. The row's usable test asks for value 0 as well, so the two must go on naming the
// same index.
static Node 돈던지기(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.Value(1))
	    ->Add커스텀데이터(DataEntity::금화수치변동(-self.Value(0)));
}
static Node 갈고리던지기(Skill &self, Who *user, Target *target)
{
	// The victim is moved to place 0 first. The blow hangs on that move and is addressed to the
	// character, so it follows the victim to the new place.
	Who *victim = target->singleTarget;
	return Use(self, user, victim)
	    ->Add이동(0)
	    ->AddSubEntity(Then(user, victim)->Add피해(self.Value(0))->Add효과부여(EffectID::무방비, self.Value(1)), 0);
}
static Node 폭탄던지기(Skill &self, Who *user, Target *target)
{
	// Each throw takes 1 from the relic's value, and the row allows a throw only while that value
	// is above 0.
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::폭탄, self.Value(0))
	    ->AddSubEntity(ActiveEntity::Create유물수치변동(Relics::Get유물(ArtifactID::미스터봄버), -1), 0);
}
static Node 일기장넘기기(Skill &self, Who *user,
                         Target *target) // the diary, and what it foresees, goes to somebody else
{
	Who *reader = target->singleTarget;
	// Read before anything is removed: the sub-entities below take the effect from the user and
	// then give the reader this remembered amount. The order keeps the two apart.
	const int foresight = user->GetEffectValue(EffectID::미래예지);
	return Use(self, user, reader)
	    ->Add추상이벤트()
	    ->AddSubEntity(ActiveEntity::Create(user)->Add효과제거(EffectID::미래예지), 0)
	    ->AddSubEntity(ActiveEntity::Create(reader)->Add효과부여(EffectID::미래예지, foresight), 0);
}

// --- calls

template <CharacterID pet, ActiveEntityType arrival> static Node Calls(Skill &self, Who *user, Target *target)
{
	// Pet and arrival are template arguments because a row's build is a plain function pointer,
	// which can't carry values along.
	return CallTo(self, user, target, pet, arrival);
}
// It comes in the colour of its place, and does something else in each.
static Node 엘리멘탈래빗소환(Skill &self, Who *user, Target *target)
{
	// The rabbit is created while the action is still being built, because its place decides what
	// the action will hold. It may be null, and then only the bare use is returned.
	Who *rabbit = Master_Combat::GlobalCommand::CreateNewCharacterAt(
	    user->characterSide, CharacterID::ElementalRabbit, target->targetIndex,
	    [](Who *newcomer) {
		    newcomer->GrantSelf({{EffectID::Inv_래빗컬러, newcomer->characterOrder}});
	    },
	    true);
	const Node call = Use(self, user, rabbit)->Add추상이벤트();
	if(!rabbit)
		return call;
	const Node magic = Shows(ActiveEntity::ElementalRabbit_소환완료, rabbit)->Add추상이벤트();
	// Place 0 burns the opponents by value 0, place 1 heals its own side, and another place gives
	// its own side 방어도 by value 2. The healing is reckoned for each one apart: with value 1 at 10,
	// somebody with 80 maximum life gets 8 and somebody with 50 gets 5.
	const bool burns = rabbit->characterOrder == 0, heals = rabbit->characterOrder == 1;
	OnEach(magic, 0, GetSameSideAvailable(burns ? user->상대진영() : user->characterSide), [&](Who *each) {
		const Node its = Then(rabbit, each);
		return burns   ? its->Add효과부여(EffectID::화상, self.Value(0))
		       : heals ? its->Add회복(self.PercentOf(each->최대생명력(), 1))
		               : its->Add방어도(self.Value(2));
	});
	return call->AddSubEntity(magic, 0);
}

// The action and the row's costText both ask here, so the price that is shown is the price that is
// paid.
static int PriceOfADevil(Skill &self, Who &user) { return PercentOfUp(user.최대생명력(), self.Value(0)); }
static Node 작은악마소환(Skill &self, Who *user, Target *target)
{
	const int price = PriceOfADevil(self, *user);
	Who *devil = Master_Combat::GlobalCommand::CreateNewCharacterAt(user->characterSide, CharacterID::LittleDevil,
	                                                                target->targetIndex, nullptr, true);
	// The two empty events are there to hang things on: the payment on event 0, the arrival and
	// the 연참 on event 1. The payment is in the pact before the devil is tested, so the life is due
	// even when no devil came.
	const Node pact = Use(self, user, devil)->Add추상이벤트()->Add추상이벤트()->AddSubEntity(PayLife(user, price), 0);
	return devil ? pact->AddSubEntity(Shows(ActiveEntity::LittleDevil_소환완료, devil), 1)
	                   ->AddSubEntity(Then(user, devil)->Add효과부여(EffectID::연참, price), 1)
	             : pact;
}

static Node 펌킨롬소환(Skill &self, Who *user, Target *)
{
	// Indexed by the newcomer's place: 0 is red, 1 green, 2 blue. It needs an entry for every
	// place of a side.
	static constexpr MushState colours[] = {MushState::Red, MushState::Green, MushState::Blue};
	const Node call = Use(self, user, user)->Add효과부여(EffectID::Inv_펌킨롬소환, 1);
	// The two tries stand apart, and one that brings nobody is skipped. The row asks only for one
	// empty place, so a use may bring a single pumpkin.
	for(int i = 0; i < 2; ++i)
		if(Who *pumpkin = Master_Combat::GlobalCommand::CreateNewCharacter(
		       user->characterSide, CharacterID::Pumpkinroam, nullptr, true, true)) {
			SetMushColor(*pumpkin, colours[pumpkin->characterOrder]);
			call->AddSubEntity(Shows(ActiveEntity::Pumpkinroam_소환완료, pumpkin), 0);
		}
	return call;
}

// --- rows

static CombatSelectConstraint AnOpponent(Skill &) { return CombatSelectConstraint::SingleOtherSideTargetable(); }
static bool AwayFromBosses(Skill &)
{
	const Data_CombatSet *fight = Global_CampaignData::월드::currentCombatSet();
	return !IsEliteOrBoss(fight->tileType);
}

constexpr SkillProperty throws = 제외되지않음 | 가변스킬임, call = throws | 당황효과를받지않음;

// The indices in shown repeat those that the builds pass to Add피해, and equal ones, as in {2, 2},
// mean a hit without a spread. Change both together, or the preview tells another number than the
// hit deals.
static const SkillRow rows[] = {
    {.id = SkillID::아이스스톰,
     .properties = throws | 공격스킬로분류,
     .build = 아이스스톰,
     .uses = oncePerDay,
     .shown = {2, 2}},
    {.id = SkillID::인페르노,
     .properties = throws | 공격스킬로분류 | 불마법으로분류,
     .build = 인페르노,
     .uses = oncePerDay,
     .shown = {1, 1},
     .preview = [](Skill &, Who *, Who *, DataEntity *damage) { damage->AddProperty(DataEntity::불속성); }},
    {.id = SkillID::돈던지기,
     .properties = throws | 공격스킬로분류,
     .build = 돈던지기,
     .usable = [](Skill &self) { return Gold::CanSpend(self.Value(0)); },
     .shown = {1, 1}},
    {.id = SkillID::갈고리던지기,
     .properties = throws | 공격스킬로분류 | 위치를이동시키는스킬임 | 도발효과를받지않음,
     .build = 갈고리던지기,
     .aim = AnOpponent,
     .shown = {0, 0}},
    {.id = SkillID::풍뎅이날리기, .properties = throws, .build = Give<EffectID::금광>, .uses = oncePerDay},
    {.id = SkillID::폭탄던지기,
     .properties = throws,
     .build = 폭탄던지기,
     .usable = [](Skill &) { return Relics::Get유물Value(ArtifactID::미스터봄버) > 0; }},
    {.id = SkillID::엘리멘탈래빗소환,
     .properties = call,
     .build = 엘리멘탈래빗소환,
     .uses = {.max = 1,
              .refill = 전투시작시충전,
              .refillsNow = [](const Skill &) { return Relics::Get유물Value(ArtifactID::엘리멘탈래빗의영혼석) > 0; }},
     .aim = AnEmptyPlace},
    {.id = SkillID::작은악마소환,
     .properties = call,
     .build = 작은악마소환,
     .uses = oncePerFight,
     .aim = AnEmptyPlace,
     .costSprite = "Sprite/HP",
     .costText = [](Skill &self) { return std::to_string(PriceOfADevil(self, *self.Owner())); }},
    {.id = SkillID::고대골렘소환,
     .properties = call,
     .build = Calls<CharacterID::AncientGolem, ActiveEntityType::AncientGolem_소환완료>,
     .uses = oncePerFight,
     .aim = AnEmptyPlace},
    {.id = SkillID::일기장넘기기, .properties = call, .build = 일기장넘기기, .uses = oncePerFight, .aim = AnotherOfUs},
    {.id = SkillID::윙슬라임소환,
     .properties = call,
     .build = Calls<CharacterID::WingSlime, ActiveEntityType::WingSlime_소환완료>,
     .uses = oncePerFight,
     .aim = AnEmptyPlace},
    {.id = SkillID::펌킨롬소환,
     .properties = call,
     .build = 펌킨롬소환,
     .rule = DearerWithEachUse<EffectID::Inv_펌킨롬소환>,
     .usable = [](Skill &self) { return GetEmptyPlace(self.Owner()->characterSide) != -1; }},
    {.id = SkillID::귀환,
     .properties = 제외되지않음 | 당황효과를받지않음,
     .build = Give<EffectID::귀환>,
     .uses = oncePerDay,
     .usable = AwayFromBosses},
};
static const Members<SkillRow> added(rows);
