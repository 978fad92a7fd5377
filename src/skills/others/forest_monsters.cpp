// What the monsters of the forest can do.
#include "core/ids/seed_type.h"
#include "skills/others/monsters.h"

#include <algorithm>

// --- popos

static Node Hardens(Skill &self, Who *user, Target *target) // an egg on its way
{
	// The block goes where Block sends it, but the 정기 goes to the user, one with each use.
	return Block(self, user, target)->AddSubEntity(Then(user, user)->Add효과부여(EffectID::정기, 1), 0);
}
static Node Grows(Skill &self, Who *user, Target *target)
{
	// The healing goes to the one aimed at and the 정기 to the user, who need not be the same.
	return Use(self, user, target->singleTarget)
	    ->Add회복(self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::정기, 1), 0);
}
static Node BlocksAndHeals(Skill &self, Who *user, Target *target)
{
	// Value(1) is the healing here, while Grows heals by Value(0); a row that changes from one to
	// the other needs its values in another order.
	return Block(self, user, target)->AddSubEntity(Then(user, target->singleTarget)->Add회복(self.Value(1)), 0);
}

static Node GoldPopo_금화폭풍(Skill &self, Who *user, Target *target) // its row names the upper bound first
{
	// The roll sits inside the lambda, so everyone hit gets a number of their own. The indices are
	// 1 and then 0 because of the order of the values, and .shown in the row repeats that order.
	return UseOnEach(self, user, target->targetSide,
	                 [&](const Node &hit) { hit->Add피해(self.GetRandomSkillValue(1, 0)); });
}

// --- treants drop their thorns to strike

static Node Treant_공격(Skill &self, Who *user, Target *target)
{
	// The thorns come off the user, not the victim. Add효과제거 names no amount, unlike Add효과회수, so
	// what 날카로운껍질 has built up isn't counted out here.
	return Strike(self, user, target)->AddSubEntity(Then(user, user)->Add효과제거(EffectID::반사), 0);
}
static Node OldTreant_공격(Skill &self, Who *user, Target *target)
{
	// The same loss of thorns as in Treant_공격, on top of a blow that also brings 현기증.
	return Strike<EffectID::현기증>(self, user, target)->AddSubEntity(Then(user, user)->Add효과제거(EffectID::반사), 0);
}

// --- the mad flower

static Node MadFlower_봉오리흔들기(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::당황, self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add방어도(self.Value(1)), 0);
}
static Node MadFlower_매드블라썸(Skill &self, Who *user, Target *target)
{
	// The empty event gives the changes below an index 0 to hang on; the skill itself does nothing
	// else directly.
	const Node bloom = Use(self, user, user)->Add추상이벤트();
	bloom->AddSubEntity(
	    Then(user, user)->Add효과부여(EffectID::개화, 1)->Add효과제거(EffectID::정기)->Add회복(user->최대생명력()), 0);
	// Also index 0, so the weakness of the other side belongs to the same moment as the flower's
	// own opening. It was added after it.
	return OnEach(bloom, 0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::취약, self.Value(0)); });
}

// --- the knight boar

static Node KnightBoar_공격(Skill &self, Who *user, Target *target)
{
	// Ram does the same strike and push, but here the loss of 투지 is added between the two, and so
	// ahead of the push.
	Node charge = Strike(self, user, target);
	// Each charge takes 2 투지 from the user, while one use of 짜증내기 gives 1.
	charge->AddSubEntity(Then(user, user)->Add효과회수(EffectID::투지, 2), 0);
	PushBack(charge, user, target->singleTarget);
	return charge;
}
static Node KnightBoar_짜증내기(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::공격력, self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)
	                       ->Add효과부여(EffectID::철갑, self.Value(1))
	                       ->Add효과부여(EffectID::투지, 1),
	                   0);
}

// --- Mushlord

static Node Mushlord_머쉬롬소환(Skill &self, Who *user, Target *target)
{
	// The one who is summoned is already the target when this is built; the skill shows the
	// arrival and takes the price from the user.
	Who *summoned = target->singleTarget;
	return Use(self, user, summoned)
	    ->Add추상이벤트()
	    ->AddSubEntity(ActiveEntity::Create(ActiveEntity::Mushroam_소환완료, summoned, summoned), 0)
	    ->AddSubEntity(ActiveEntity::Create(user)->Add피해(self.Value(0)), 0); // paid with its own flesh
}

// A burst over a whole side leaves new spores behind: as many as the value after its own says.
template <SkillRow::Build burst, int spores> static Node SporeBurst(Skill &self, Who *user, Target *target)
{
	// The spores are added to the node that burst returns, so they are part of the skill's own
	// node and need no index. BlockAll reads Value(0), so its row names 1 for the spores; the row
	// with StrikeAll names 2.
	return burst(self, user, target)->Add효과부여(EffectID::포자, self.Value(spores));
}
static Node BlockAll(Skill &self, Who *user, Target *target)
{
	// Has the signature of SkillRow::Build so that SporeBurst can take it as a template argument.
	return UseOnEach(self, user, target->targetSide, [&](const Node &block) { block->Add방어도(self.Value(0)); });
}

// --- Deeroth stamps the others about, marks two of the places and strikes there on its next turn

static Node Deeroth_스톰프(Skill &self, Who *user, Target *target)
{
	// The further event makes room for two steps: the shuffle hangs on index 0 and the marking on
	// index 1, after the others have been moved about.
	const Node stomp = StrikeAll(self, user, target)->Add추상이벤트();
	stomp->ShuffleSide(target->targetSide, 0);
	// One place of the three is left out and the other two go into the mask: if 1 is spared,
	// places 0 and 2 are marked. Places are marked, not characters, so whoever stands there later
	// is the one struck.
	const int spared = Global_Random::GetRandom(SeedType::랜덤아군위치)->Next(0, 3);
	int mask = 0;
	for(int place = 0; place < 3; ++place)
		if(place != spared)
			Global_CombatPositionHelper::AddPosition(mask, user->상대진영(), place);
	// The effect's amount is the mask itself. What is left of an older mask has to go first, or
	// the new number would be added to it and stand for other places.
	return stomp->AddSubEntity(
	    Then(user, user)->Add효과제거(EffectID::Inv_카운트용공용)->Add효과부여(EffectID::Inv_카운트용공용, mask), 1);
}

static Node Deeroth_송곳뿌리(Skill &self, Who *user, Target *)
{
	// Each use deals with one marked place and leaves the rest in the mask, so the two marks of a
	// stomp last for two uses.
	Node spikes = Use(self, user, user);
	const auto marked =
	    Global_CombatPositionHelper::GetCombatPositions(user->GetEffectValue(EffectID::Inv_카운트용공용));
	// With no mark left, an empty event is all that the skill does; marked[0] below needs at least
	// one.
	if(marked.empty())
		return spikes->Add추상이벤트();
	// Only the number of this one place is taken out of the mask. It is taken even if nobody
	// stands there, so an empty place uses up its mark too.
	spikes->Add효과회수(EffectID::Inv_카운트용공용, Global_CombatPositionHelper::ToPrimitiveInt(marked[0]));
	// The place may be empty by now, and then there is nobody to hurt or stun.
	if(marked[0].대상캐릭터())
		spikes->AddSubEntity(ActiveEntity::Create(user, marked[0])
		                         ->Add피해(self.GetRandomSkillValue(0, 1))
		                         ->Add효과부여(EffectID::기절, 1),
		                     0);
	return spikes;
}

// --- JTB, a machine that loses its temper

static Node JTB_잭의몸통박치기(Skill &self, Who *user, Target *target)
{
	// The shove goes to place 2, the last of the places 0 to 2, and hangs on the blow at index 0
	// together with the nausea.
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add이동(2)->Add효과부여(EffectID::메스꺼움, self.Value(1)), 0);
}
static Node JTB_잭의분노(Skill &self, Who *user, Target *target)
{
	// Every one hit has a roll of their own, and HitCritically marks it at once. The shuffle is
	// added to the finished node, after all the blows.
	return UseOnEach(self, user, target->targetSide,
	                 [&](const Node &hit) { HitCritically(user, hit, self.GetRandomSkillValue(0, 1)); })
	    ->ShuffleSide(target->targetSide, 0);
}

// --- Leylia gathers fairies and spends them

// Faster while nobody opposite is poisoned, slower with every explosion there has been.
static int FairiesGathered(Skill &self, Who *user)
{
	// Drawn before it is known whether the roll is needed. Moving it below the early return would
	// change what this generator gives to later draws.
	int luck = self.개별스킬RandomClass()->Next(0, 100);
	const int fairies = user->GetEffectValue(EffectID::요정);
	if(fairies <= 1) {
		int poison = 0;
		// The strongest poison on the other side counts, not the sum: 1 and 3 make 3.
		for(Who *each : GetSameSideAvailable(user->상대진영()))
			poison = std::max(poison, each->GetEffectValue(EffectID::중독));
		const int explosions = user->GetEffectValue(EffectID::Inv_레일리아암흑폭발);
		// With one fairy, no explosions and no poison, luck gains 20 - 10 = 10, so a roll of 60 or
		// more brings two. After two explosions and with poison it loses 10, and 80 is needed.
		// With no fairy, poison of 2 or more takes 30 off, and even 99 falls to 69, which is below
		// 70: one fairy for certain. With two or more fairies the roll stays as it is.
		if(fairies == 1)
			luck += (explosions == 0 ? 20 : -5 * explosions) - (poison == 0 ? 10 : 0);
		else
			luck += poison == 0 ? 20 : poison == 1 ? -10 : -30;
	}
	// Here chance no longer matters: the gain fills the fairies up to three, so 1 brings 2 more
	// and 3 brings 0.
	if(user->GetEffectValue(EffectID::잠식) > 0 || user->GetEffectValue(EffectID::Inv_레일리아잠식) == 6)
		return 3 - fairies;
	return luck < 70 ? 1 : 2;
}
static Node Leylia_타락의명상(Skill &self, Who *user, Target *target)
{
	// The number is settled while the node is built, from the fairies and the poison there are at
	// that moment.
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::요정, FairiesGathered(self, user));
}

static Node Leylia_죽음의안개(Skill &self, Who *user, Target *target)
{
	// Spending the fairies is event 0 and the empty event is 1, where the mist hangs below. An
	// event put in between would shift that index.
	const Node mist = Use(self, user, user)->Add효과회수(EffectID::요정, self.Value(2))->Add추상이벤트();
	return OnEach(mist, 1, GetSameSideAvailable(target->targetSide), [&](Who *each) {
		return Then(user, each)
		    ->Add효과부여(EffectID::중독, self.Value(0))
		    ->Add효과부여(EffectID::메스꺼움, self.Value(1));
	});
}

static Node Leylia_암흑폭발(Skill &self, Who *user, Target *target)
{
	// The count of explosions goes up by one each time, and FairiesGathered reads it: with one
	// fairy, each explosion so far makes a second one less likely.
	const Node explosion = Use(self, user, user)
	                           ->Add효과회수(EffectID::요정, self.Value(2))
	                           ->Add효과부여(EffectID::Inv_레일리아암흑폭발, 1);
	// Index 1 is the event that raises the count, so the blows come after the fairies have been
	// spent. Each victim is rolled for separately.
	return OnEach(explosion, 1, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return HitCritically(user, Then(user, each), self.GetRandomSkillValue(0, 1)); });
}

static Node Leylia_잠식(Skill &self, Who *user, Target *)
{
	// Both hidden counters are cleared before 잠식 is given. From then on FairiesGathered fills up
	// to three because 잠식 is above 0, and no longer needs the counter to stand at 6.
	return Use(self, user, user)
	    ->Add효과제거(EffectID::Inv_레일리아잠식)
	    ->Add효과제거(EffectID::Inv_레일리아잠식예정)
	    ->Add효과부여(EffectID::Inv_카운트용공용, 1)
	    ->Add효과부여(EffectID::잠식, 1);
}

// A build that calls HitCritically has .preview = DealsCritical beside it, since the build marks
// only the damage it creates. Where .shown is given, its indices are those that the build reads
// for its damage.
static const SkillRow rows[] = {
    {SkillID::Mushroam_공격, 공격스킬로분류, Strike},
    {SkillID::Mushroam_방어, None, BlockSelf},
    {SkillID::Mushroam_포자번식, 회복스킬로분류, HealAll},
    {SkillID::GoldMushroam_번쩍번쩍, 회복스킬로분류, BlocksAndHeals},

    {SkillID::Popo_Egg_방어, None, Hardens},
    {SkillID::Popo_Hatchling_무럭무럭, 회복스킬로분류, Grows},
    {SkillID::Popo_공격, 공격스킬로분류, Strike},
    {SkillID::Popo_자연의섭리, 회복스킬로분류, BlocksAndHeals},
    {SkillID::GoldPopo_Egg_방어, None, Hardens},
    {SkillID::GoldPopo_Hatchling_무럭무럭, 회복스킬로분류, Grows},
    {SkillID::GoldPopo_번쩍번쩍, 회복스킬로분류, BlocksAndHeals},
    {.id = SkillID::GoldPopo_금화폭풍, .properties = 공격스킬로분류, .build = GoldPopo_금화폭풍, .shown = {1, 0}},

    {SkillID::Treant_공격, 공격스킬로분류, Treant_공격},
    {SkillID::Treant_날카로운껍질, None, Block<EffectID::반사>},
    {SkillID::OldTreant_공격, 공격스킬로분류, OldTreant_공격},
    {SkillID::OldTreant_날카로운껍질, None, Block<EffectID::반사>},

    {SkillID::MadFlower_공격, 공격스킬로분류, Strike},
    {SkillID::MadFlower_봉오리흔들기, None, MadFlower_봉오리흔들기},
    {SkillID::MadFlower_매드블라썸, 회복스킬로분류, MadFlower_매드블라썸},
    {SkillID::MadFlower_씹어삼키기, 공격스킬로분류, Strike},

    {SkillID::KnightBoar_공격, 위치를이동시키는스킬임 | 공격스킬로분류, KnightBoar_공격},
    {SkillID::KnightBoar_짜증내기, None, KnightBoar_짜증내기},

    {SkillID::Mushlord_머쉬롬소환, 당황효과를받지않음, Mushlord_머쉬롬소환},
    {SkillID::Mushlord_공격, 공격스킬로분류, Strike},
    {SkillID::Mushlord_방어, None, BlockSelf},
    {SkillID::Mushlord_포자대번식, 회복스킬로분류, HealAll},
    {SkillID::Mushlord_빨강포자폭발, 공격스킬로분류, SporeBurst<StrikeAll<>, 2>},
    {SkillID::Mushlord_초록포자폭발, 회복스킬로분류, SporeBurst<HealAll, 1>},
    {SkillID::Mushlord_파랑포자폭발, None, SporeBurst<BlockAll, 1>},

    {SkillID::Deeroth_스톰프, 위치를랜덤으로섞는스킬임 | 위치를이동시키는스킬임 | 공격스킬로분류, Deeroth_스톰프},
    {SkillID::Deeroth_송곳뿌리, 공격스킬로분류, Deeroth_송곳뿌리},
    {SkillID::Deeroth_뿔찌르기, 공격스킬로분류, Ram},

    {SkillID::JTB_잭의로켓펀치, 공격스킬로분류, Strike<EffectID::무방비>},
    {.id = SkillID::JTB_잭의몸통박치기,
     .properties = 위치를이동시키는스킬임 | 공격스킬로분류,
     .build = JTB_잭의몸통박치기,
     .shown = {0, 0}},
    {.id = SkillID::JTB_잭의분노,
     .properties = 위치를랜덤으로섞는스킬임 | 위치를이동시키는스킬임 | 공격스킬로분류,
     .build = JTB_잭의분노,
     .preview = DealsCritical},

    {SkillID::Leylia_타락의명상, None, Leylia_타락의명상},
    {SkillID::Leylia_송곳뿌리, 공격스킬로분류, Strike},
    {SkillID::Leylia_죽음의안개, None, Leylia_죽음의안개},
    {.id = SkillID::Leylia_암흑폭발, .properties = 공격스킬로분류, .build = Leylia_암흑폭발, .preview = DealsCritical},
    {SkillID::Leylia_잠식, None, Leylia_잠식},
};
static const Members<SkillRow> added(rows);
