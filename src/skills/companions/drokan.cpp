// The Drokans wear heavy armour and hold the front. Being hit fires their fighting spirit, which pays for the rest.
#include "campaign/party.h"
#include "skills/words.h"

// Makes the cost of a skill out of 투지, the resource that ties these skills together. It comes in
// when a hit Drokan begins its next turn, and also from some skills and rules, and the costs in
// the rows take it away. The builders put what must happen first on the main entity and hang the
// rest on its entries, so armour is gone before a blow lands or before it gathers elsewhere. Two
// strong skills are limited by marks on the user: the row asks for the mark and the builder takes
// one away.
constexpr SkillCostRule Spirit(int value) { return {.effect = EffectID::투지, .value = value}; }

// --- attacks

static Node 공격(Skill &self, Who *user, Target *target)
{
	const Node hit = Strike(self, user, target);
	// The push is added to a finished strike, so the damage comes before the move.
	PushBack(hit, user, target->singleTarget);
	return hit;
}
static Node 파괴(Skill &self, Who *user, Target *target) // first the armour, then what is in it
{
	Who *victim = target->singleTarget;
	// The block is set to 0 by the main entity, and the blow sits in the one that hangs on it,
	// behind the removal of the plating. Put the hit first and the armour would still soften it.
	return Use(self, user, victim)
	    ->Add방어도지정(0)
	    ->AddSubEntity(AddHit(Then(user, victim)->Add효과제거(EffectID::철갑), self, user), 0);
}
static Node 무장해제(Skill &self, Who *user, Target *target)
{
	// This takes back a set amount of attack, Value(2), and doesn't remove the effect whole as
	// 효과제거 does.
	return Strike(self, user, target)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과회수(EffectID::공격력, self.Value(2)), 0);
}
static void BySize(Skill &self, Who *, Who *target, DataEntity *damage)
{
	// The bigger the target, the harder the blow. It is the maximum that counts, so wounds don't
	// make this weaker.
	damage->Add기본값(self.PercentOf(target->최대생명력(), 2));
}

// --- defence

static Node 인상찌푸리기(Skill &self, Who *user, Target *target) // steps forward and scowls
{
	const Node scowl = Use(self, user, target->singleTarget);
	// Order 0 is the front, with no place before it. The empty event then stands in for the move,
	// so the taunt is the second entry either way. From order 2 the Drokan moves to 1.
	if(user->characterOrder > 0)
		scowl->Add이동(user->characterOrder - 1);
	else
		scowl->Add추상이벤트();
	return scowl->Add효과부여(EffectID::도발, self.Value(0));
}

// All armour of the others comes together on one skin, as it is, and burns.
static Node 마그마스킨(Skill &self, Who *user, Target *target)
{
	int block = 0, plating = 0;
	// Two empty entries set the order: on entry 0 the others lose their armour, and on entry 1 the
	// target receives it. A target that is one of the others is therefore stripped first and then
	// gets its own share back within the sum.
	const Node skin = Use(self, user, target->singleTarget)->Add추상이벤트()->Add추상이벤트();
	// The sums are filled while this call runs, so it must stay above the lines that use them.
	// Others with 5 and 3 block make 8. The user isn't among them and keeps what it wears.
	OnEach(skin, 0, OthersBeside(*user), [&](Who *each) {
		block += each->현재방어도;
		plating += each->GetEffectValue(EffectID::철갑);
		return Then(user, each)->Add효과제거(EffectID::철갑)->Add방어도지정(0);
	});
	return skin->AddSubEntity(Then(user, target->singleTarget)
	                              ->Add고정방어도(block)
	                              ->Add고정효과부여(EffectID::철갑, plating)
	                              ->Add효과부여(EffectID::불꽃, self.Value(0))
	                              ->Add효과부여(EffectID::화염, self.Value(1)),
	                          1);
}

static Node 투혼(Skill &self, Who *user, Target *)
{
	// Lost life sets the plating: with 40 missing and Value(0) at 25 it is 10. An unhurt Drokan
	// gets none from this, but still gets the other two effects.
	const int lost = user->최대생명력() - user->현재생명력;
	// Taking the mark comes first. It is what Has asks for in the row, so a user with a single
	// mark can't do this again.
	return Use(self, user, user)
	    ->Add효과회수(EffectID::Inv_드로칸_투혼, 1)
	    ->AddSubEntity(Then(user, user)
	                       ->Add효과부여(EffectID::철갑, HundredthsOf(lost, self.Value(0)))
	                       ->Add효과부여(EffectID::반사, self.Value(1))
	                       ->Add효과부여(EffectID::투지, self.Value(2)),
	                   0);
}
static Node 기합(Skill &self, Who *user, Target *)
{
	const Node shout = Use(self, user, user)->Add방어도(self.Value(0));
	// The gains are added to the shout itself. Paying the mark and cleansing the user hang on
	// entry 0.
	return With<EffectID::상급강화, EffectID::투지>(shout, self, user, user, 1)
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::Inv_기합, 1)->Add효과제거(Is정화가능), 0);
}

// --- what a Drokan has learned for good

static void 탈피(Skill &self) // sheds the skin that was hit; heat doesn't bother it
{
	// A hit only leaves a mark, and the reward waits for the next turn.
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::Inv_탈피, 1), index);
	});
	OnceMyTurnHasBegun(self, [&self] {
		// The mark is asked for but not counted, and then removed whole: three hits since the last
		// turn pay as much as one.
		if(self.Owner()->HasEffect(EffectID::Inv_탈피))
			self.ActMyself()
			    ->Add효과부여(EffectID::투지, self.Value(0))
			    ->Add효과부여(EffectID::철갑, self.Value(1))
			    ->Add효과제거(EffectID::Inv_탈피)
			    ->ApplyDataAndGraphic();
	});
	WhenIAmGiven(self, Bus::on효과부여할예정, [](DataEntity &datum, Effect &given) {
		// Both kinds of heat are voided as they are about to be given, so they never have to be
		// removed.
		if(given.id() == EffectID::더위 || given.id() == EffectID::폭염)
			datum.효과무효화();
	});
}

static void 대사촉진(Skill &self)
{
	AsMyTurnBegins(self, [&self] {
		self.Owner()->GrantSelf({{EffectID::공격력, self.Value(0)}, {EffectID::방어력, self.Value(0)}});
	});
}

static void 장비손질(Skill &self)
{
	// The effect is kept with the party and not on the Drokan, so it serves everybody.
	OnQuietTiles(self, Bus::on타일도착_외부효과감소시점,
	             [&self] { Global_CampaignData::캐릭터::전역효과::Add효과(EffectID::Outer_장비손질, self.Value(0)); });
}

static void 정신통일(Skill &self)
{
	AsMyTurnBegins(self, [&self] {
		Who *who = self.Owner();
		// Life exactly at the limit counts as low. It is looked at only as the turn begins, so a
		// wound taken later in the turn brings nothing until the next one.
		if(LifeLeft(*who) <= self.Percent(0))
			who->GrantSelf({{EffectID::견고, self.Value(1)}, {EffectID::투지, self.Value(1)}});
	});
}

static void 룬새기기(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		// The Drokan is on this side too and gets its share. Each member has an entity of its own,
		// applied before the next is built.
		for(Who *each : GetSameSideAvailable(self.Owner()->characterSide))
			Then(self.Owner(), each)
			    ->Add효과부여(EffectID::상급강화, self.Value(0))
			    ->Add효과부여(EffectID::견고, self.Value(0))
			    ->ApplyDataAndGraphic();
	});
}

template <EffectID mark> static bool Has(Skill &self) { return self.Owner()->HasEffect(mark); } // once a fight

// A cost of Spirit and a mark asked for by usable are separate limits. A skill bound to a mark
// needs its builder to take the mark away, as 투혼 and 기합 do.
static const SkillRow rows[] = {
    {.id = SkillID::Drokan_공격, .properties = 공격스킬로분류 | 위치를이동시키는스킬임, .build = 공격},
    {.id = SkillID::Drokan_방어, .build = Block},
    {.id = SkillID::Drokan_탈피, .rule = 탈피},
    {.id = SkillID::Drokan_인상찌푸리기,
     .properties = 이동스킬로분류,
     .build = 인상찌푸리기,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Drokan_마그마스킨, .build = 마그마스킨, .cost = Spirit(2)},
    {.id = SkillID::Drokan_철판덧대기, .build = GiveAll<EffectID::철갑>, .cost = Spirit(1)},
    {.id = SkillID::Drokan_투혼, .build = 투혼, .usable = Has<EffectID::Inv_드로칸_투혼>},

    // what each of them may or may not learn
    {.id = SkillID::Drokan_기합,
     .properties = 당황효과를받지않음 | 가변스킬임,
     .build = 기합,
     .usable = Has<EffectID::Inv_기합>},
    {.id = SkillID::Drokan_파괴,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 파괴,
     .cost = Spirit(2),
     .pierces = true},
    {.id = SkillID::Drokan_무장해제, .properties = 공격스킬로분류 | 가변스킬임, .build = 무장해제, .cost = Spirit(3)},
    {.id = SkillID::Drokan_정권지르기,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Strike,
     .cost = Spirit(3),
     .preview = BySize},
    {.id = SkillID::Drokan_불꽃심장, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::강한재생>},
    {.id = SkillID::Drokan_대사촉진, .properties = 가변스킬임, .rule = 대사촉진},
    {.id = SkillID::Drokan_불주먹, .properties = 가변스킬임, .rule = HitsLeave<EffectID::화상>},
    {.id = SkillID::Drokan_장비손질, .properties = 가변스킬임, .rule = 장비손질},
    {.id = SkillID::Drokan_날카로운비늘,
     .properties = 가변스킬임,
     .rule = GrantAtStart<EffectID::반사, EffectID::방어력>},
    {.id = SkillID::Drokan_정신통일, .properties = 가변스킬임, .rule = 정신통일},
    {.id = SkillID::Drokan_아머마스터리, .properties = 가변스킬임, .rule = MoreLife, .onTrain = FillNewLife},
    {.id = SkillID::Drokan_룬새기기, .properties = 가변스킬임, .rule = 룬새기기},
};
static const Members<SkillRow> added(rows);
