// What the slayer and its replicas can do. They remember in an effect which places they have marked.
#include "characters/monsters.h"
#include "skills/others/monsters.h"

// Gathers the places in one integer, a set of bits that can be joined with others by | and is read
// back by GetCombatPositions. It stays 0 when there is nobody else.
static int PlacesOfOthers(const Who &user)
{
	int mask = 0;
	for(const Who *each : OthersBeside(user))
		Global_CombatPositionHelper::AddPosition(mask, each->characterSide, each->characterOrder);
	return mask;
}
// The old mark has to go before the new one comes, because stacks add up: 3 on top of 3 would make
// 6, which as a set of bits means other places.
static Node Marks(Who *user, EffectID mark, int places)
{
	return Then(user, user)->Add효과제거(mark)->Add효과부여(mark, places);
}

// --- its own kind is marked as well, and heals it

static Node 포식자의시선(Skill &self, Who *user, Target *)
{
	const int prey = user->HasEffect(EffectID::엘프의눈_과출혈) ? 3 : 2;
	const int places = PlacesOfOthers(*user) | ChoosePlaces(self, user->상대진영(), prey);
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Marks(user, EffectID::Inv_라슬_포식대상, places)->Add효과회수(EffectID::마나, self.Value(0)), 0);
}

// The bite is aimed at a place, not at a character. On the other side it is a plain hit between
// values 1 and 2. On the user's own side it does nothing by itself and only carries the meal, if
// there is somebody to eat.
static Node Devour(Skill &self, Who *user, Data_CombatPosition place)
{
	const Node bite = ActiveEntity::Create(user, place);
	if(place.side != user->characterSide)
		return bite->Add피해(self.GetRandomSkillValue(1, 2));
	bite->Add추상이벤트();
	const Who *eaten = place.대상캐릭터();
	if(!eaten || eaten->IsDisposed() || eaten == user) // it may have come to stand there itself
		return bite;
	// Inv_라슬_포식 surrounds the damage: given just before it and removed just after. The damage is
	// the life that the eaten one has while this is built, so one with 25 left takes 25.
	return bite->AddSubEntity(ActiveEntity::Create(user, place)
	                              ->Add효과부여(EffectID::Inv_라슬_포식, self.Value(0))
	                              ->Add방어무시고정피해(eaten->현재생명력)
	                              ->Add효과제거(EffectID::Inv_라슬_포식),
	                          0);
}
static Node 포식(Skill &self, Who *user, Target *)
{
	// Read while building, since the first sub-entity wipes the mark. Without marked places the
	// feast is nothing but that wiping.
	const int marked = user->GetEffectValue(EffectID::Inv_라슬_포식대상);
	const Node feast = Use(self, user, user)
	                       ->Add추상이벤트()
	                       ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_라슬_포식대상), 0);
	for(const Data_CombatPosition place : Global_CombatPositionHelper::GetCombatPositions(marked))
		feast->AddSubEntity(Devour(self, user, place), 0);
	return feast;
}

static Node 먹이사슬의정점(Skill &self, Who *user, Target *) // food, as long as there is room for it
{
	const Node call = Use(self, user, user)->Add추상이벤트();
	for(int spider = 0; spider < 2; ++spider)
		if(Who *called = Summon(*user, CharacterID::ToothSpider, false))
			call->AddSubEntity(Shows(ActiveEntity::ToothSpider_소환완료, called), 0);
	return call;
}

// --- the blaster spares nobody, and burns away what protects them

static Node StripsThem(ActiveEntity *blast, int)
{
	Who *user = blast->주체캐릭터.get();
	const Characters left = GetSameSideAvailable(user->상대진영());
	if(left.empty())
		return nullptr;
	return OnEach(Then(user, user)->Add추상이벤트(), 0, left, [user](Who *each) {
		return Then(user, each)->Add효과제거([](const Effect &effect) { return effect.is해제가능(); });
	});
}
static Node 라스트리블래스터(Skill &self, Who *user, Target *)
{
	const Node blast = Use(self, user, user)->Add이동(2);
	const auto hit = [&](Who *each) { return Then(user, each)->Add고정피해(self.Value(0), DataEntity::크리티컬); };
	// Event 0 is the move, so the waves count from 1 and equal the index of their event. The first
	// OnEach adds that event and must come before the second, which hangs on it. With value 1 at 3
	// there are events 0 to 3.
	for(int wave = 1; wave <= self.Value(1); ++wave) {
		OnEach(blast->Add추상이벤트(), wave, OthersBeside(*user), hit);
		OnEach(blast, wave, GetSameSideAvailable(user->상대진영()), hit)->AddChainEntity(StripsThem, wave);
	}
	return blast;
}

static Node 섬멸모드가동(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)
	    ->Add이동(2)
	    ->AddSubEntity(Then(user, user)
	                       ->Add효과부여(EffectID::철갑, self.PercentOf(user->최대생명력(), 0))
	                       ->Add효과회수(EffectID::마나, self.Value(1)),
	                   0);
}
// The healing is what is missing while this is built: with 300 maximum life and 120 left it is
// 180. The cleansing goes to the chosen target, the healing to the user.
static Node 폭주모드가동(Skill &self, Who *user, Target *target)
{
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과제거(Is정화가능), 0)
	    ->AddSubEntity(Then(user, user)->Add고정회복(user->최대생명력() - user->현재생명력), 0);
}

// --- the replica doesn't tell friend from foe

static Node Replica포식자의시선(Skill &self, Who *user, Target *)
{
	// No mana is taken here, unlike in the slayer's own gaze: the row names it as the cost, so too
	// little of it already keeps the skill from being used.
	const int places = PlacesOfOthers(*user) | ChoosePlaces(self, user->상대진영(), 3);
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Marks(user, EffectID::Inv_라슬짭퉁_포식대상, places), 0);
}
static Node Replica포식(Skill &self, Who *user, Target *) // its row names the upper bound first
{
	const int marked = user->GetEffectValue(EffectID::Inv_라슬짭퉁_포식대상);
	const Node feast = Use(self, user, user)
	                       ->Add추상이벤트()
	                       ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_라슬짭퉁_포식대상), 0);
	// Both sides are hit alike, and nobody is eaten. Value 1 is the lower bound here and value 0
	// the upper.
	for(const Data_CombatPosition place : Global_CombatPositionHelper::GetCombatPositions(marked))
		feast->AddSubEntity(ActiveEntity::Create(user, place)->Add피해(self.GetRandomSkillValue(1, 0)), 0);
	return feast;
}

static const SkillRow rows[] = {
    {SkillID::LastrySlayer_다리찍기, 공격스킬로분류, Strike<EffectID::출혈>},
    {SkillID::LastrySlayer_마나레이저, 공격스킬로분류, Strike<EffectID::무방비>},
    {SkillID::LastrySlayer_포식자의시선, None, 포식자의시선},
    {.id = SkillID::LastrySlayer_포식, .properties = 공격스킬로분류, .build = 포식, .shown = {1, 2}},
    {SkillID::LastrySlayer_섬멸모드가동, 당황효과를받지않음, 섬멸모드가동},
    {SkillID::LastrySlayer_라스트리블래스터차징, None, GiveSelf<EffectID::주문>},
    {.id = SkillID::LastrySlayer_라스트리블래스터,
     .properties = 공격스킬로분류,
     .build = 라스트리블래스터,
     .shown = {0, 0},
     .preview = DealsMarked<DataEntity::고정수치 | DataEntity::크리티컬>},
    {SkillID::LastrySlayer_먹이사슬의정점, 당황효과를받지않음, 먹이사슬의정점},
    {SkillID::LastrySlayer_폭주모드가동, 당황효과를받지않음, 폭주모드가동},

    {SkillID::SlayerReplica_다리찍기, 공격스킬로분류, Strike<EffectID::출혈>},
    {SkillID::SlayerReplica_마나레이저, 공격스킬로분류, Strike<EffectID::무방비>},
    {.id = SkillID::SlayerReplica_포식자의시선,
     .build = Replica포식자의시선,
     .cost = SkillCostRule{.effect = EffectID::마나, .value = 0}},
    {.id = SkillID::SlayerReplica_포식, .properties = 공격스킬로분류, .build = Replica포식, .shown = {1, 0}},
};
static const Members<SkillRow> added(rows);
