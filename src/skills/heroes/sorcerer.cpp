// Jade with the elements. What she casts leaves charges of fire, ice and lightning with her, and greater spells spend
// them.
#include "skills/heroes/jade.h"

// --- attacks

constexpr EffectID charges[] = {EffectID::불원소, EffectID::얼음원소, EffectID::전기원소, EffectID::숲원소};

// Adds to the shown damage what the charges are worth, and spends nothing. With Value(2) at 3, two
// of fire and one of ice, it adds 6 and 3, so 9.
static void ByCharges(Skill &self, Who *user, Who *, DataEntity *damage)
{
	for(const EffectID charge : charges)
		damage->Add기본값(self.Value(2) * user->GetEffectValue(charge));
}
static Node 엘리멘탈볼트(Skill &self, Who *user, Target *target) // spends them all at once
{
	const Node spent = Then(user, user);
	// The amounts are fixed here, as the tree is built, so that exactly what she holds now is
	// taken back.
	for(const EffectID charge : charges)
		spent->Add효과회수(charge, user->GetEffectValue(charge));
	// So far the spending is only described. It hangs on the strike, and the charges are still
	// with her while Strike is called.
	return Strike(self, user, target)->AddSubEntity(spent, 0);
}

static Node 블레이즈애로우(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	const Node arrow = ActiveEntity::Create(ActiveEntity::Mage_파이어애로우, user, victim)
	                       ->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::불속성);
	// The charge of fire hangs on the arrow and goes to the caster, while the burn goes to the
	// victim.
	return With<EffectID::화상>(arrow, self, user, victim, 2)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::불원소, self.Value(4)), 0);
}

static Node 아이스볼트(Skill &self, Who *user, Target *target)
{
	return Strike(self, user, target)->AddSubEntity(Then(user, user)->Add효과부여(EffectID::마나, self.Value(2)), 0);
}

// --- an iceberg comes down a turn later, whoever stands there by then

static void 아이스버그(Skill &self)
{
	// MarkPlace in the table below sets the mark, and this rule answers it later. The handler
	// outlives the cast, so it keeps only the skill and asks for the owner when the ice comes
	// down.
	ComesDown<EffectID::Inv_아이스버그>(self, [&self](Data_CombatPosition place) {
		Who *user = self.Owner();
		// Runs as a chain once the ice has struck. A null node means that nothing follows: an
		// empty place yields no charge, nor does an owner who is a forest spirit. The return type
		// is spelled out because nullptr and a Node wouldn't be deduced as one type.
		const auto leavesIce = [&self](ActiveEntity *ice, int) -> Node {
			if(ice->targetIsNull() || IsForestSpirit(*self.Owner()))
				return nullptr;
			return self.ActMyself()->Add효과부여(EffectID::얼음원소, self.Value(4));
		};
		// Both the ice and the frost aim at the place and not at a character, so that whoever
		// stands there now is hit. The damage is data 0, and the frost, the removal of the mark
		// and the chain all hang on it.
		ActiveEntity::Create(ActiveEntity::아이스버그, user, place)
		    ->Add피해(self.GetRandomSkillValue(1, 2), DataEntity::얼음속성)
		    ->AddSubEntity(ActiveEntity::Create(user, place)->Add효과부여(EffectID::동상, self.Value(3)), 0)
		    ->AddSubEntity(self.ActMyself()->Add효과제거(EffectID::Inv_아이스버그), 0)
		    ->AddChainEntity(leavesIce, 0)
		    ->ApplyDataAndGraphic();
	});
}

// --- the earth quakes twice and mixes them up each time. Whoever lands where it stood is listless.

static Node MixUp(Skill &self)
{
	Who *user = self.Owner();
	const CharacterSide side = user->상대진영();
	// This runs after a quake has hurt them, so there may be nobody left to move.
	if(!HasAvailable(side))
		return nullptr;
	// The shuffle belongs to event 0 and the landings to event 1. ShuffleSide has to be called
	// before the landings are built, since these compare places with marks.
	const Node quake = Then(user, user)->Add추상이벤트()->Add추상이벤트()->ShuffleSide(side, 0);
	return OnEach(quake, 1, GetSameSideAvailable(side), [&](Who *each) {
		// The mark holds the place where the character stood. Mark 1 and order 1 make it listless;
		// mark 1 and order 2 only take the mark off. Either way the mark goes, so that the next
		// quake can set its own.
		const bool back = each->GetEffectValue(EffectID::Inv_어스퀘이크) == each->characterOrder;
		const Node landing = Then(user, each)->Add효과제거(EffectID::Inv_어스퀘이크);
		return back ? landing->Add효과부여(EffectID::무기력, self.Value(2)) : landing;
	});
}
static Node 어스퀘이크(Skill &self, Who *user, Target *target)
{
	const Node quakes = Use(self, user, user)->Add추상이벤트()->Add추상이벤트();
	// Each quake has an event of its own, with hits for all who are available and then the mixing.
	// The damage is rolled anew for each character and quake.
	for(const int quake : {0, 1})
		OnEach(quakes, quake, GetSameSideAvailable(target->targetSide), [&](Who *each) {
			// The mark hangs on the hit, so it is in place before the chain of the same event
			// calls MixUp, which reads it.
			const Node mark = Then(user, each)->Add효과부여(EffectID::Inv_어스퀘이크, each->characterOrder);
			return Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1))->AddSubEntity(mark, 0);
		})->AddChainEntity([&self](ActiveEntity *, int) { return MixUp(self); }, quake);
	return quakes;
}

// --- what she has learned for good

// Fire spreads to the neighbours. What has spread says so by its mark and goes no farther.
static void 화염전이(Skill &self)
{
	// Hears of effects given by anyone, and cares only for burns on the other side. The kind of
	// effect is compared and not one id, so other burns of that kind spread too, though what
	// arrives next door is plain 화상.
	self.On(Bus::on효과부여, [&self](ActiveEntity *gift, int index) {
		Who *burning = gift->대상캐릭터();
		// Without this test two neighbours would set each other alight without end, because the
		// spread burn raises the same event.
		const bool hasSpread = gift->주체효과 && gift->주체효과->id() == EffectID::Inv_화염전이;
		if(hasSpread || !self.IsTheirs(burning) || TypeOf(gift->GetData(index)->ref효과->id()) != EffectType::화상류)
			return;
		// The spark is given to nobody. It is the source of the new burns, by which hasSpread
		// knows them.
		const Ref<Effect> spark = Effect::GetNewEffect(EffectID::Inv_화염전이, 1);
		OnEach(gift, index, NextTo(*burning), [&](Who *each) {
			return ActiveEntity::Create(spark.get(), each, PlayerCharacter())
			    ->Add효과부여(EffectID::화상, self.Value(0));
		});
	});
}

static void 얼음과불의춤(Skill &self) // fire calls for ice, and ice for fire
{
	self.OnMine(Bus::on스킬사용, [&self](Who *, Skill *used, Target *) {
		const auto gain = [&self](EffectID charge) {
			self.ActMyself()->Add효과부여(charge, self.Value(0))->ApplyDataAndGraphic();
		};
		// Two separate tests and no else: 템페스트 is classed as both fire and ice, and so brings one
		// gain of each.
		if(used->Has(불마법으로분류))
			gain(EffectID::얼음원소);
		if(used->Has(얼음마법으로분류))
			gain(EffectID::불원소);
	});
}

// A build makes the tree for one use of the skill, while a rule sets up handlers that stay. Rows
// with a rule alone are passive; 아이스버그 needs both, one to mark the place and one to strike it.
static const SkillRow rows[] = {
    {.id = SkillID::Sorcerer_인페르노,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = StrikeAll<EffectID::화상>,
     .cost = Mana(3),
     .preview = Of<DataEntity::불속성>},
    {.id = SkillID::Sorcerer_증폭, .build = LendMana<1>},
    {.id = SkillID::Sorcerer_플래시,
     .properties = 당황효과를받지않음 | 전기마법으로분류,
     .build = Give<EffectID::플래시>,
     .cost = Mana(1),
     .uses = {.refill = 전투시작시충전, .value = 2}},
    {.id = SkillID::Sorcerer_파이어애로우,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = 블레이즈애로우,
     .cost = Mana(3),
     .preview = Of<DataEntity::불속성>},
    {.id = SkillID::Sorcerer_엘리멘탈볼트, .properties = 공격스킬로분류, .build = 엘리멘탈볼트, .preview = ByCharges},
    {.id = SkillID::Sorcerer_화염전이, .rule = 화염전이},
    {.id = SkillID::Sorcerer_익스플로전,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = [](Skill &self, Who *user, Target *) { return Flare(self, user, PathOfFlare(self), 0); },
     .cost = Costs(EffectID::불원소, 4),
     .shown = {.victims = PathOfFlare},
     .preview = Of<DataEntity::불속성>},
    {.id = SkillID::Sorcerer_얼음과불의춤, .rule = 얼음과불의춤},
    {.id = SkillID::Sorcerer_템페스트,
     .properties = 공격스킬로분류 | 불마법으로분류 | 얼음마법으로분류,
     .build = Storm,
     .cost = Costs(EffectID::불원소, 3),
     .secondaryCost = Costs(EffectID::얼음원소, 3),
     .preview = StormOf<DataEntity::불속성 | DataEntity::얼음속성>},
    {.id = SkillID::Sorcerer_아이스볼트,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = 아이스볼트,
     .pierces = true,
     .preview = Of<DataEntity::얼음속성>},
    {.id = SkillID::Sorcerer_아이스버그,
     .properties = 얼음마법으로분류,
     .build = MarkPlace<EffectID::Inv_아이스버그>,
     .rule = 아이스버그,
     .cost = Mana(5),
     .aim = AnyOfTheirPlaces},
    {.id = SkillID::Sorcerer_속성강화_얼음, .rule = LeavesBehind<DataEntity::얼음속성, EffectID::동상>},
    {.id = SkillID::Sorcerer_아이스스톰,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = StrikeAll<EffectID::기절>,
     .cost = Costs(EffectID::얼음원소, 3),
     .preview = Of<DataEntity::얼음속성>},
    {.id = SkillID::Sorcerer_어스퀘이크,
     .properties = 공격스킬로분류 | 위치를이동시키는스킬임 | 위치를랜덤으로섞는스킬임,
     .build = 어스퀘이크,
     .cost = Mana(3),
     .shown = {.hits = Always<2>}},
    {.id = SkillID::Sorcerer_속성강화_전기, .rule = LeavesBehind<DataEntity::전기속성, EffectID::감전>},
    {.id = SkillID::Sorcerer_썬더,
     .properties = 공격스킬로분류 | 전기마법으로분류,
     .build = Strike,
     .cost = Costs(EffectID::전기원소, 2),
     .preview = Of<DataEntity::전기속성>},
    {.id = SkillID::Sorcerer_스톤스킨,
     .properties = 숲마법으로분류,
     .build = GiveAll<EffectID::철갑, EffectID::견고>,
     .cost = Mana(2)},
};
// The functions above are static, so the game reaches them only through the rows handed over here.
static const Members<SkillRow> added(rows);
