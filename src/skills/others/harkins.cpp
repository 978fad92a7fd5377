// What Harkins can do: claws and spears while he gathers rage, and an abyss once he has chanted enough.
#include "skills/others/monsters.h"

// Three waves of spears, which fall on everybody together.
static Node 다크스피어즈(Skill &self, Who *user, Target *target)
{
	// Three empty events come first, so they have the indices 0 to 2 on which the waves hang.
	// Taking the rage back is event 3, after the last spear; put earlier, it would shift the
	// waves.
	const Node spears = Use(self, user, user)->Add추상이벤트()->Add추상이벤트()->Add추상이벤트();
	spears->Add효과회수(EffectID::분노, self.Value(2));
	// The index decides the wave, not the order of the loops: everybody's first spear hangs on
	// event 0, the second on 1, the third on 2. Each spear has its own roll.
	for(Who *each : GetSameSideAvailable(target->targetSide))
		for(int wave = 0; wave < 3; ++wave)
			spears->AddSubEntity(Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1)), wave);
	return spears;
}

static Node 영원한절규(Skill &self, Who *user, Target *) // as angry as he can be, at once
{
	// Rage is filled up to Value(1): with 10 there and 4 already gathered, 6 are added. At 10 or
	// more nothing is added, for a negative amount would take rage away.
	const Node scream = Use(self, user, user)->Add효과부여(EffectID::공격력, self.Value(0));
	const int missing = self.Value(1) - user->GetEffectValue(EffectID::분노);
	return missing > 0 ? scream->AddSubEntity(Then(user, user)->Add효과부여(EffectID::분노, missing), 0) : scream;
}

// --- the abyss mixes up those whom it swallows

static Node Abyss(ActiveEntityType type, Skill &self, Who *user, Target *target)
{
	// Two empty events and then the price in 주문. The shuffle hangs on index 0, which leaves index
	// 1 for the blows that the callers add, so these fall after the move and before the chant is
	// spent.
	return ActiveEntity::Create(type, user, user)
	    ->Add추상이벤트()
	    ->Add추상이벤트()
	    ->Add효과회수(EffectID::주문, self.Value(0))
	    ->ShuffleSide(target->targetSide, 0);
}
static Node StrikesTheMoved(Skill &self, Who *user, Target *target)
{
	// The shuffle has to be in the node already, since its moves are read back from index 0 to
	// find whom to strike. Whoever has no move there isn't hit. The blows go to index 1, so the
	// list that the loop walks through doesn't change meanwhile.
	const Node abyss = Abyss(ActiveEntity::Harkins_이터널어비스, self, user, target);
	for(const Node &move : abyss->GetSubEntities(0))
		if(move->type == ActiveEntity::이동) // and not what somebody makes of having moved
			abyss->AddSubEntity(Then(user, move->대상캐릭터())
			                        ->Add피해(self.GetRandomSkillValue(1, 2))
			                        ->Add효과부여(EffectID::역겨움, self.Value(3)),
			                    1);
	return abyss;
}
template <ActiveEntityType type> static Node StrikesAll(Skill &self, Who *user, Target *target)
{
	const Node abyss = Abyss(type, self, user, target); // they are struck in their new order
	// HitCritically marks the last event of the node it gets. 이동불가 is therefore chained after it;
	// added earlier, it would not disturb the mark, but the ban would come before the blow.
	return OnEach(abyss, 1, GetSameSideAvailable(user->상대진영()), [&](Who *each) {
		return HitCritically(user, Then(user, each), self.GetRandomSkillValue(1, 2))
		    ->Add효과부여(EffectID::이동불가, self.Value(3));
	});
}

// --- he rises again without a wound

static Node Rises(Skill &self, Who *user, const Node &cleansing)
{
	// The caller hands in the node, which may already hold an effect, and the removal is added
	// behind that. 기절저항 is named apart so that it goes whether or not it counts as 정화가능.
	cleansing->Add효과제거(
	    [](const Effect &effect) { return effect.is정화가능() || effect.id() == EffectID::기절저항; });
	// The cleansing is hung up before the healing. The healing is what is missing while the node
	// is built: 500 at most and 120 left make 380.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(cleansing, 0)
	    ->AddSubEntity(Then(user, user)->Add회복(user->최대생명력() - user->현재생명력), 0);
}
static Node 절망의사자(Skill &self, Who *user, Target *target)
{
	return Rises(self, user, Then(user, target->singleTarget));
}
static Node True절망의사자(Skill &self, Who *user, Target *target)
{
	// Differs from 절망의사자 only in the counter, which is put on the target ahead of the cleansing in
	// the same node.
	return Rises(self, user, Then(user, target->singleTarget)->Add효과부여(EffectID::Inv_카운트용공용, 1));
}

// The three abyss rows share these properties, for each of them shuffles a side and strikes.
static constexpr SkillProperty abyss = 위치를랜덤으로섞는스킬임 | 위치를이동시키는스킬임 | 공격스킬로분류;
static SkillRow AbyssForAll(SkillID id, SkillRow::Build strikes)
{
	// For the abysses built by StrikesAll, whose blows are critical, hence the preview. The first
	// abyss strikes without that mark and has a row of its own. The indices 1 and 2 are the ones
	// that the blows roll between.
	return {.id = id, .properties = abyss, .build = strikes, .shown = {1, 2}, .preview = DealsCritical};
}

static const SkillRow rows[] = {
    {SkillID::Harkins_맹독발톱, 공격스킬로분류, Gaining<Strike<EffectID::중독>, EffectID::분노, 3>},
    {SkillID::Harkins_주문외우기, None, GiveSelf<EffectID::주문>},
    {SkillID::Harkins_꼬리재생, None, GiveSelf<EffectID::도마뱀표피>},
    {SkillID::Harkins_다크스피어즈, 공격스킬로분류, 다크스피어즈},
    {SkillID::Harkins_영원한절규, None, 영원한절규},
    {.id = SkillID::Harkins_이터널어비스_1, .properties = abyss, .build = StrikesTheMoved, .shown = {1, 2}},
    AbyssForAll(SkillID::Harkins_이터널어비스_2, StrikesAll<ActiveEntityType::Harkins_이터널어비스_대사없음>),
    AbyssForAll(SkillID::Harkins_이터널어비스_3, StrikesAll<ActiveEntityType::Harkins_이터널어비스>),
    {SkillID::Harkins_절망의사자, 당황효과를받지않음, 절망의사자},
    {SkillID::TrueHarkins_절망의사자, 당황효과를받지않음, True절망의사자},
    {SkillID::TrueHarkins_맹독발톱, 공격스킬로분류, Strike<EffectID::중독>},
};
static const Members<SkillRow> added(rows);
