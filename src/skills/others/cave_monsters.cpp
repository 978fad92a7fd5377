// What the monsters of the caves can do.
#include "core/numbers.h"
#include "skills/others/monsters.h"

#include <algorithm>

// --- the dark fire burns with the power that it has gathered

static Node DarkFire_방어(Skill &self, Who *user, Target *target)
{
	// Taking 요력 off before giving it makes value 1 the new amount, whatever had been gathered,
	// instead of a sum on top of it.
	return Block(self, user, target)
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::요력)->Add효과부여(EffectID::요력, self.Value(1)), 0);
}
static Node DarkFire_어둠삼키기(Skill &self, Who *user, Target *target) // weakens them, or hits the weak twice as hard
{
	// Read once before the hits are built, because the closing sub entity replaces 요력 with value 3
	// and the blows must burn what was gathered before that.
	const int power = user->GetEffectValue(EffectID::요력);
	return UseOnEach(self, user, target->targetSide,
	                 [&](const Node &hit) {
		                 // The roll is made anew for each target, while power is the same for
		                 // them. With power 5 and a roll of 4 the damage is 9, or 18 against a
		                 // weakened target.
		                 const int damage = power + self.GetRandomSkillValue(1, 2);
		                 // Strictly below zero: a target at 0 is weakened instead and takes the
		                 // plain damage. The test is made while its node is being built, so the
		                 // weakening added here cannot double this same hit.
		                 if(hit->대상캐릭터()->GetEffectValue(EffectID::공격력) < 0)
			                 hit->Add피해(2 * damage);
		                 else
			                 hit->Add효과부여(EffectID::공격력, -self.Value(0))
			                     ->Add효과부여(EffectID::방어력, -self.Value(0))
			                     ->Add피해(damage);
	                 })
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::요력)->Add효과부여(EffectID::요력, self.Value(3)), 0);
}

// --- hard shells and golems

static Node Rockster_껍질굳히기(Skill &self, Who *user, Target *target)
{
	return Give<EffectID::철갑, EffectID::방어력>(self, user, target)->Add추상이벤트();
}

static Node StoneGolem_거암의지진(Skill &self, Who *user, Target *target)
{
	// The two empty events make steps 0 and 1. The shuffle goes on 0 and the blows on 1, so the
	// targets have changed places before they are hit.
	const Node quake = Use(self, user, user)->Add추상이벤트()->Add추상이벤트();
	quake->ShuffleSide(target->targetSide, 0);
	// Each target gets its own roll, and is held in place by 이동불가 in the same step.
	return OnEach(quake, 1, GetSameSideAvailable(target->targetSide), [&](Who *each) {
		return Then(user, each)
		    ->Add피해(self.GetRandomSkillValue(0, 1))
		    ->Add효과부여(EffectID::이동불가, self.Value(2));
	});
}

// A wave that weakens with each place it passes, from the front or from the back.
template <bool fromFront> static Node CrystalWave(Skill &self, Who *user, Target *target)
{
	// The removal takes step 0 and the three empty events take steps 1 to 3, one for each place
	// the wave can reach. Removing one of them would leave a hit below without its step.
	const Node wave = Use(self, user, user)
	                      ->Add효과제거(EffectID::Inv_카운트용공용)
	                      ->Add추상이벤트()
	                      ->Add추상이벤트()
	                      ->Add추상이벤트();
	for(Who *each : GetSameSideAvailable(target->targetSide)) {
		// How many places the wave has crossed before it gets here. From the front, order 0 gives
		// 0 and order 2 gives 2; from the back, order 2 gives 0 and order 0 gives 2. The 2 assumes
		// orders from 0 to 2.
		const int passed = fromFront ? each->characterOrder : 2 - each->characterOrder;
		// Both formulas lose three tenths for each place passed, leaving 1, 0.7 and 0.4. From the
		// back, order 2 gives 2 * 0.3 + 0.4 = 1 and order 0 gives 0.4.
		const float left =
		    fromFront ? static_cast<float>(passed) * -0.3f + 1 : static_cast<float>(each->characterOrder) * 0.3f + 0.4f;
		const int damage = ToWhole(left * static_cast<float>(self.GetRandomSkillValue(0, 1)));
		// The added 1 skips step 0, where the effect is removed, so the nearest target is hit in
		// step 1 and the farthest in step 3.
		wave->AddSubEntity(Then(user, each)->Add피해(damage), passed + 1);
	}
	return wave;
}

static Node Tonze_길목막기(Skill &self, Who *user, Target *target) // steps forward, so that blows are aimed at it
{
	// The empty event is step 0 and the armour is step 1. Moving hangs on 0, so the step forward,
	// say from order 2 to order 1, comes before the armour, 도발 and 투지.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add방어도(self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add이동(user->characterOrder - 1), 0)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::도발, self.Value(1)), 1)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::투지, self.Value(2)), 1);
}
static int Weight(const Skill &self, const Who &tonze)
{
	// Kept apart because both Tonze_매스임팩트 and its preview need it, and they must agree. The 2
	// picks the skill value that holds the percentage; it is not two per cent.
	return self.PercentOf(tonze.GetEffectValue(EffectID::철갑), 2);
}
static Node Tonze_매스임팩트(Skill &self, Who *user, Target *target) // throws itself and its plating at them
{
	// Step 0 is for the shuffle and step 1 for the crash itself. The 투지 is taken back after both.
	const Node impact =
	    Use(self, user, user)->Add추상이벤트()->Add추상이벤트()->Add효과회수(EffectID::투지, self.Value(3));
	impact->AddSubEntity(Then(user, user)->Add효과제거(EffectID::철갑)->Add효과부여(EffectID::반사, self.Value(4)), 1);
	impact->ShuffleSide(target->targetSide, 0);
	// Worked out once, from the 철갑 that the user has while the tree is being built. The node that
	// strips the 철갑 hangs on the same step as the blows, so reading it any later would risk
	// finding none.
	const int weight = Weight(self, *user);
	return OnEach(impact, 1, GetSameSideAvailable(target->targetSide), [&](Who *each) {
		return HitCritically(user, Then(user, each), weight + self.GetRandomSkillValue(0, 1));
	});
}

static Node GiantTonze_벽돌다지기(Skill &self, Who *user, Target *)
{
	// Goes to the user's own side, and the target passed in is not used. The 분노 is taken back on
	// the root, so it is paid once and not for each receiver.
	return UseOnEach(self, user, user->characterSide,
	                 [&](const Node &bricks) { bricks->Add효과부여(EffectID::철갑, self.Value(0)); })
	    ->Add효과회수(EffectID::분노, self.Value(1));
}
static Node GiantTonze_톤즈소환(Skill &self, Who *user, Target *)
{
	// The marker is cleared and the newcomers are shown in the same step 0, at the places beside
	// the user.
	return OnEach(Use(self, user, user)->Add효과제거(EffectID::Inv_톤즈소환여부), 0, OthersBeside(*user),
	              [](Who *each) { return Shows(ActiveEntity::Tonze_소환완료, each); });
}

// --- the Goku tribe

static Node Goku_Worker_죽은척하기(Skill &self, Who *user, Target *target)
{
	Who *dead = target->singleTarget;
	// The effects land on the chosen target with the user as their source. The last one is given
	// with a plain 1, as a mark and not as a skill value.
	return Use(self, user, dead)
	    ->Add효과부여(EffectID::죽은척, self.Value(0))
	    ->AddSubEntity(Then(user, dead)
	                       ->Add효과부여(EffectID::재생, self.Value(1))
	                       ->Add효과부여(EffectID::Inv_고쿠족일꾼_죽은척, 1),
	                   0);
}
static Node Goku_Fighter_투사의고함(Skill &self, Who *user, Target *target)
{
	// 방어력 is lowered by giving a negative amount, while 무방비 is given as it stands.
	return UseOnEach(self, user, target->targetSide, [&](const Node &shout) {
		shout->Add효과부여(EffectID::방어력, -self.Value(0))->Add효과부여(EffectID::무방비, self.Value(1));
	});
}

static Node Goku_Shaman_주문외우기(Skill &self, Who *user, Target *target)
{
	// Two places on the other side are chosen now and packed into one number, which the effect
	// below carries until Goku_Shaman_커스스트라이크 reads it.
	const int marks = ChoosePlaces(self, user->상대진영(), 2);
	// Old marks are removed before the new ones are given. The number stands for a set of places,
	// so adding it to a leftover one would point at the wrong places.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)
	                       ->Add효과제거(EffectID::Inv_고쿠족주술사_커스스트라이크)
	                       ->Add효과부여(EffectID::Inv_고쿠족주술사_커스스트라이크, marks),
	                   0)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add방어도(self.Value(0)), 0);
}
static Node Goku_Shaman_커스스트라이크(Skill &self, Who *user, Target *) // whoever stands there now
{
	// Read before the closing node takes the effect away. The damage is then aimed at the places
	// in it, so somebody who has moved off a marked place is not followed.
	const int marks = user->GetEffectValue(EffectID::Inv_고쿠족주술사_커스스트라이크);
	const Node curse = Use(self, user, user)->Add추상이벤트();
	for(const Data_CombatPosition place : Global_CombatPositionHelper::GetCombatPositions(marks))
		curse->AddSubEntity(ActiveEntity::Create(user, place)->Add피해(self.GetRandomSkillValue(0, 1)), 0);
	// The marks are spent with the strike, so a second one cannot use them again without a new
	// spell.
	return curse->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_고쿠족주술사_커스스트라이크), 0);
}

static Node Goku_Chief_곤봉내려치기(Skill &self, Who *user, Target *target) // shakes those beside, too
{
	Who *victim = target->singleTarget;
	// Rolled once and kept, because the shock to the neighbours is a share of this very blow. If
	// value 2 is 50, a blow of 20 shakes them for 10.
	const int damage = self.GetRandomSkillValue(0, 1);
	const Node club = Use(self, user, victim)
	                      ->Add피해(damage)
	                      ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::분노, self.Value(3)), 0);
	// The neighbours' nodes are created without the user as their source, unlike the blow itself.
	return OnEach(club, 0, NextTo(*victim),
	              [&](Who *each) { return ActiveEntity::Create(each)->Add피해(self.PercentOf(damage, 2)); });
}
static Node Goku_Chief_야만의함성(Skill &self, Who *user, Target *target)
{
	// The healing and the frenzy go to the whole side aimed at, but the 분노 is paid once, by the
	// user, in a node of its own.
	return UseOnEach(
	           self, user, target->targetSide,
	           [&](const Node &roar) { roar->Add회복(self.Value(0))->Add효과부여(EffectID::광포화, self.Value(1)); })
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::분노, self.Value(2)), 0);
}

// --- those who drink

static Node ShadowBat_흡혈(Skill &self, Who *user, Target *) // from its own friends, but never the last drop
{
	// Filled from inside the callback by reference, so it holds the full sum only after OnEach has
	// gone through the others.
	int drunk = 0;
	const Node drain =
	    OnEach(Use(self, user, user)->Add추상이벤트()->Add추상이벤트(), 0, OthersBeside(*user), [&](Who *each) {
		    // The share is capped at one less than the life left, so nobody dies of it. If the
		    // share is 10, a friend with 4 left gives 3, and one with 1 left gives 0.
		    const int blood = std::min(self.PercentOf(each->최대생명력(), 1), each->현재생명력 - 1);
		    drunk += blood;
		    return Then(user, each)->Add방어무시고정피해(blood);
	    });
	// Must stay below OnEach; any earlier, drunk would still be 0 and the bat would gain nothing.
	const int life = self.PercentOf(drunk, 0);
	// Hangs on step 1, after the draining in step 0. The added life and the healing use the same
	// figure, with the added life first.
	return drain->AddSubEntity(Then(user, user)->Add효과부여(EffectID::Inv_섀도우뱃_추가생명력, life)->Add회복(life),
	                           1);
}
static Node ShadowBat_하이퍼소닉레이지(Skill &self, Who *user, Target *target)
{
	// The roll is inside the callback, so each target takes its own damage.
	return UseOnEach(self, user, target->targetSide, [&](const Node &hit) {
		hit->Add피해(self.GetRandomSkillValue(0, 1))->Add효과부여(EffectID::메스꺼움, self.Value(2));
	});
}

// --- the book of shadows

static Node CodexUmbra_모독(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	// The two blows are steps 0 and 1, each with its own roll. 역겨움 hangs on 1, so it comes with
	// the second blow.
	return Use(self, user, victim)
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->AddSubEntity(Then(user, victim)->Add효과부여(EffectID::역겨움, self.Value(2)), 1);
}

static constexpr SkillProperty shuffles = 위치를랜덤으로섞는스킬임 | 위치를이동시키는스킬임;

// The last number in Gaining and Spending has to stay behind the values that the inner build
// takes: it is 2 around a plain Strike, but 3 around Strike<EffectID::출혈>, which needs one more.
// The preview of DarkFire_어둠삼키기 adds 요력 because its build does, on top of the shown values 1 and
// 2.
static const SkillRow rows[] = {
    {SkillID::DarkFire_방어, None, DarkFire_방어},
    {.id = SkillID::DarkFire_어둠삼키기,
     .properties = 공격스킬로분류,
     .build = DarkFire_어둠삼키기,
     .shown = {1, 2},
     .preview = [](Skill &, Who *user, Who *,
                   DataEntity *damage) { damage->Add기본값(user->GetEffectValue(EffectID::요력)); }},

    {SkillID::Rockster_공격, 공격스킬로분류, Strike},
    {SkillID::Rockster_껍질굳히기, None, Rockster_껍질굳히기},

    {SkillID::StoneGolem_거암다지기, None, Give<EffectID::철갑, EffectID::방어력>},
    {SkillID::StoneGolem_바위던지기, 공격스킬로분류, Gaining<Strike, EffectID::분노, 2>},
    {.id = SkillID::StoneGolem_거암의지진,
     .properties = shuffles,
     .build = StoneGolem_거암의지진,
     .cost = SkillCostRule{.effect = EffectID::분노, .value = 3},
     .shown = {.isNoAttack = true}},
    {SkillID::CrystalGolem_순행, 공격스킬로분류, CrystalWave<true>},
    {SkillID::CrystalGolem_역행, 공격스킬로분류, CrystalWave<false>},
    {SkillID::CrystalGolem_코어강화, None,
     [](Skill &self, Who *user, Target *) {
	     return Use(self, user, user)->Add회복(self.Value(0))->Add효과부여(EffectID::상급강화, self.Value(1));
     }},

    {SkillID::Tonze_공격, 공격스킬로분류, Gaining<Strike, EffectID::투지, 2>},
    {SkillID::Tonze_길목막기, None, Tonze_길목막기},
    {.id = SkillID::Tonze_매스임팩트,
     .properties = shuffles | 공격스킬로분류,
     .build = Tonze_매스임팩트,
     .preview =
         [](Skill &self, Who *user, Who *, DataEntity *damage) {
	         // The forecast adds the same Weight that Tonze_매스임팩트 adds to each roll, and marks the
	         // damage critical because the build strikes through HitCritically.
	         damage->Add기본값(Weight(self, *user));
	         damage->AddProperty(DataEntity::크리티컬);
         }},
    {SkillID::GiantTonze_공격, 위치를이동시키는스킬임 | 공격스킬로분류, Gaining<Ram, EffectID::분노, 2>},
    {SkillID::GiantTonze_벽돌다지기, None, GiantTonze_벽돌다지기},
    {SkillID::GiantTonze_톤즈소환, 당황효과를받지않음, GiantTonze_톤즈소환},

    {SkillID::Tyracco_공격, 공격스킬로분류, Strike<EffectID::출혈>},
    {SkillID::Tyracco_공룡박치기, 위치를이동시키는스킬임 | 공격스킬로분류, StrikeToTheBack},
    {SkillID::Tyracco_불시의일격, 공격스킬로분류, Strike<EffectID::무방비>},
    {SkillID::Tyracco_티라코호출, 당황효과를받지않음, Call<ActiveEntityType::Tyracco_도착>},

    {SkillID::Goku_Worker_공격, 공격스킬로분류, Strike},
    {SkillID::Goku_Worker_기회살피기, None, Block<EffectID::도발>},
    {SkillID::Goku_Worker_죽은척하기, 당황효과를받지않음, Goku_Worker_죽은척하기},
    {SkillID::Goku_Fighter_공격, 공격스킬로분류, Gaining<Strike<EffectID::출혈>, EffectID::분노, 3>},
    {SkillID::Goku_Fighter_방어, None, Spending<Block<EffectID::치명>, EffectID::분노, 2>},
    {SkillID::Goku_Fighter_투사의고함, None, Goku_Fighter_투사의고함},
    {SkillID::Goku_Shaman_해골흔들기, None, GiveThen<EffectID::무기력, EffectID::역겨움>},
    {SkillID::Goku_Shaman_주문외우기, None, Goku_Shaman_주문외우기},
    {SkillID::Goku_Shaman_커스스트라이크, 공격스킬로분류, Goku_Shaman_커스스트라이크},
    {SkillID::Goku_Chief_곤봉내려치기, 공격스킬로분류, Goku_Chief_곤봉내려치기},
    {SkillID::Goku_Chief_우두머리의도발, None, Give<EffectID::도발>},
    {SkillID::Goku_Chief_야만의함성, 회복스킬로분류, Goku_Chief_야만의함성},

    {SkillID::RedToothSpider_깨물기, 공격스킬로분류, Gaining<Strike<EffectID::출혈>, EffectID::분노, 3>},
    {SkillID::RedToothSpider_식사준비, None, Spending<Block<EffectID::흡혈>, EffectID::분노, 2>},
    {SkillID::RedToothSpider_발악, None, LastStand},
    {SkillID::ShadowBat_흡혈, None, ShadowBat_흡혈},
    {SkillID::ShadowBat_하이퍼소닉레이지, 공격스킬로분류, ShadowBat_하이퍼소닉레이지},
    {SkillID::CodexUmbra_미지의언어, None, Give<EffectID::무적>},
    {SkillID::CodexUmbra_모독, 공격스킬로분류, CodexUmbra_모독},
};
// Takes in the table above and has to be defined after it, since statics within a file are
// initialised from top to bottom.
static const Members<SkillRow> added(rows);
