// The elves heal and protect. What they leave undone in a turn becomes patience, and nearly all they do grows with it
// and takes it all.
#include "campaign/skill_tree.h"
#include "run/dialogue.h"
#include "skills/words.h"

// Reads how much 인내 a character has, the number that sizes most of the elves' skills. A turn ended
// with action points left turns them into patience. Builders read it through this function or
// WithPatience while they make the entity, and then hang Spent on it, which removes the whole of
// it when the entity is carried out. Tornado takes it one by one instead, and 한계돌파 multiplies it.
// The lasting rules answer events of turns, fights, recruiting, healing and aiming.
static int Patience(const Who &who) { return who.GetEffectValue(EffectID::인내); }
// The parameters least and each are positions in the skill's values, not amounts. With values 5
// and 2 and a patience of 3, the result is 5 + 3 * 2 = 11.
static int WithPatience(const Skill &self, const Who &user, int least, int each)
{
	return self.Value(least) + Patience(user) * self.Value(each);
}
// This only builds the removal, and nothing is lost until the entity it hangs on is carried out.
// That is why a builder can read patience and add this in one expression.
static Node Spent(Who *elf) { return Then(elf, elf)->Add효과제거(EffectID::인내); }

// --- attacks

static void ByPatience(Skill &self, Who *user, Who *, DataEntity *damage)
{
	// Without patience this adds nothing, and the strike keeps its own damage.
	damage->Add기본값(Patience(*user) * self.Value(2));
}
static Node 공격(Skill &self, Who *user, Target *target)
{
	return Strike(self, user, target)->AddSubEntity(Spent(user), 0);
}
static Node 바람의격노(Skill &self, Who *user, Target *target) // wherever the wind blows
{
	// One of the side is drawn, marked ones first, and the rest is the plain attack, which also
	// spends the patience. The Ref keeps the new target alive through that call.
	const Ref<Target> struck =
	    new Target(GetRandomAvailableCharacter(target->targetSide, self.개별스킬RandomClass(), true));
	return 공격(self, user, struck.get());
}

// Strikes again and again while there is patience, and the target stands.
static Node Twister(Skill &self, ActiveEntityType type, Who *elf, Who *victim)
{
	// The chain asks for its next link from the blow before it, so each further blow is decided on
	// the state of that moment. The lambda keeps only the skill and takes both characters from the
	// last entity.
	const auto next = [&self](ActiveEntity *last, int) -> Node {
		Who *elf = last->주체캐릭터.get(), *victim = last->대상캐릭터();
		// A target that is gone, or no patience left, ends the chain. The first blow is free and
		// each further one takes 1, so a patience of 3 makes up to 4 blows, the same 1 + patience
		// that the row shows.
		if(!victim || !victim->IsAvailable() || Patience(*elf) < 1)
			return nullptr;
		return Twister(self, ActiveEntity::토네이도, elf, victim)
		    ->AddSubEntity(Then(elf, elf)->Add효과회수(EffectID::인내, 1), 0);
	};
	// Each blow rolls its damage anew. The first has the type of the skill itself, and those that
	// follow have the tornado's own.
	return ActiveEntity::Create(type, elf, victim)->Add피해(self.GetRandomSkillValue(0, 1))->AddChainEntity(next, 0);
}
static Node 토네이도(Skill &self, Who *user, Target *target)
{
	return Twister(self, self.type, user, target->singleTarget);
}

// --- for others

static Node 방어(Skill &self, Who *user, Target *target)
{
	// The block is worked out here, before the patience hanging on entry 0 is removed, so all of
	// it still counts.
	return Use(self, user, target->singleTarget)
	    ->Add방어도(WithPatience(self, *user, 0, 1))
	    ->AddSubEntity(Spent(user), 0);
}
static Node 자연의보호(Skill &self, Who *user, Target *target)
{
	Who *guarded = target->singleTarget;
	const Node block = Use(self, user, guarded)->Add방어도(WithPatience(self, *user, 0, 1));
	return With<EffectID::면역>(block, self, user, guarded, 2)->AddSubEntity(Spent(user), 0);
}
static Node 가호(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::집중, WithPatience(self, *user, 0, 1))
	    ->AddSubEntity(Spent(user), 0);
}

static Node 치유의손길(Skill &self, Who *user, Target *target) // a share of what is lost
{
	Who *healed = target->singleTarget;
	const int lost = healed->최대생명력() - healed->현재생명력;
	// Patience raises the percentage and not the healing itself. With values 20 and 10, a patience
	// of 2 and 40 life lost, it heals 40 percent of 40, which is 16. Somebody unhurt gains no life
	// but is still cleansed.
	return Use(self, user, healed)
	    ->Add회복(Share(lost, Percent(WithPatience(self, *user, 0, 1))))
	    ->AddSubEntity(Then(user, healed)->Add효과제거(Is정화가능), 0)
	    ->AddSubEntity(Spent(user), 0);
}

// Flows from place to place and loses a quarter at each step. It doesn't get past an empty one.
static Node 치유의물결(Skill &self, Who *user, Target *target)
{
	// Each step passes on three quarters: 16 at the target becomes 12 beside it and 9 at the far
	// end.
	const auto ebb = [](int healing) { return Share(healing, 0.75f); };
	// There is no fixed part here, so without patience the wave heals nothing.
	const int healing = Patience(*user) * self.Value(0), place = target->singleTarget->characterOrder;
	// The entries are the steps of the wave: 0 for the target, 1 for those next to it and 2 for
	// the far end. The two empty events are needed for the later steps to hang on.
	const Node wave = Use(self, user, target->singleTarget)->Add회복(healing)->Add추상이벤트()->Add추상이벤트();
	const Characters next = NextTo(*target->singleTarget);
	OnEach(wave, 1, next, [&](Who *each) { return Then(user, each)->Add회복(ebb(healing)); });
	// From the middle, place 1, both ends are neighbours already and nobody is left. From an end,
	// the far place is 2 - place, so 0 leads to 2 and 2 to 0. Without a neighbour the wave stops.
	Who *last = next.empty() || place == 1 ? nullptr : GetIfAvailable(user->characterSide, 2 - place);
	if(last)
		wave->AddSubEntity(Then(user, last)->Add회복(ebb(ebb(healing))), 2);
	// Patience goes with the last step, also when nobody stands there.
	return wave->AddSubEntity(Spent(user), 2);
}

static Node 한계돌파(Skill &self, Who *user, Target *)
{
	// What is added is the patience there is, times one less than the factor: 4 patience with
	// Value(0) at 3 adds 8 and makes 12. With none there is nothing to multiply.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)
	                       ->Add효과부여(EffectID::인내, Patience(*user) * (self.Value(0) - 1))
	                       ->Add효과부여(EffectID::한계, self.Value(1)),
	                   0);
}

// Lends all its strength to somebody, and does nothing more in this fight.
static Node 정신연결(Skill &self, Who *user, Target *target)
{
	// The turn is ended right here, while the skill is being built. Nobody may be in focus, hence
	// the test.
	if(Who *acting = FocusedCharacter())
		acting->ForceTurnEnd();
	const int stacks = self.Value(0);
	// All four gifts have the same size and go to the target. The user loses its patience and
	// receives a mark in an entity of its own, hung after the gifts.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, target->singleTarget)
	                       ->Add효과부여(EffectID::활력, stacks)
	                       ->Add효과부여(EffectID::강한재생, stacks)
	                       ->Add효과부여(EffectID::공격력, stacks)
	                       ->Add효과부여(EffectID::방어력, stacks),
	                   0)
	    ->AddSubEntity(Spent(user)->Add효과부여(EffectID::Inv_정신연결, 1), 0);
}

// --- what an elf has learned for good

static void 인내하는자(Skill &self)
{
	self.OnMine(Bus::on개별턴종료_효과부여시점, [](Who *elf) {
		// What is left becomes patience one for one: 2 unspent points give 2. With none left, no
		// empty grant is made.
		if(elf->현재행동력 > 0)
			elf->GrantSelf({{EffectID::인내, elf->현재행동력}});
	});
}

static void 대자연의힘(Skill &self)
{
	AsMyTurnBegins(self, [&self] { self.ActMyself()->AddAP변동(self.Value(0))->ApplyDataAndGraphic(); });
}

static void ShareKnowledge(Skill &self)
{
	// The points belong to the player's campaign, so an elf on the other side must not bring any.
	// The same function serves an elf that joins with this skill and one that learns it later.
	if(self.Owner()->characterSide == CharacterSide::Ally)
		Global_CampaignData::스킬트리::AddSkillPoint(self.Value(0));
}
static void 지식전수(Skill &self)
{
	self.OnMine(Bus::on동료획득, [&self](Who *) { ShareKnowledge(self); });
}

static void 내츄럴필드(Skill &self)
{
	AsMyTurnBegins(self, [&self] {
		Who *weakest = 생명력비율이가장낮은캐릭터(self.Owner()->characterSide, true);
		Then(self.Owner(), weakest)->Add회복(self.Value(0))->Add방어도(self.Value(1))->ApplyDataAndGraphic();
	});
}

// Something for anybody of a side as the fight begins.
template <EffectID... effects> static void GiveSomebody(Skill &self, CharacterSide side, bool markedFirst)
{
	// One character is drawn for all the effects, so they land together and not scattered. Each
	// has the size of Value(0), and with nobody available nothing is given.
	if(Who *chosen = GetRandomAvailableCharacter(side, self.개별스킬RandomClass(), markedFirst)) {
		const Node gift = Then(self.Owner(), chosen);
		(gift->Add효과부여(effects, self.Value(0)), ...);
		gift->ApplyDataAndGraphic();
	}
}
static void 세계수의축복(Skill &self)
{
	self.On(Bus::on전투시작, [&self] { GiveSomebody<EffectID::보호>(self, self.Owner()->characterSide, false); });
}
static void 인탱글(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Foes are drawn with marked ones first, while the blessing above gives marks no
		// precedence.
		GiveSomebody<EffectID::역겨움, EffectID::씨앗, EffectID::무방비>(self, self.Owner()->상대진영(), true);
	});
}

static void 왜곡(Skill &self) // blows that were meant for the elf land beside it
{
	// This listens to everybody's skills, since the blow comes from somebody else, and acts before
	// the skill is used, while its target can still be changed.
	self.On(Bus::on스킬사용할예정_도발선체크, [&self](Who *, Skill *skill, Target *target) {
		// Only attacks aimed at this elf alone are bent. Help for the elf passes, and so do
		// attacks on a whole side, whose single target is somebody else or nobody.
		if(!skill->Has(공격스킬로분류) || target->singleTarget != self.Owner())
			return;
		const Characters others = OthersBeside(*self.Owner());
		// The target is changed in place, so the skill goes on with the new one. An elf with
		// nobody beside it takes the blow itself.
		if(!others.empty())
			target->SetSingle(self.개별스킬RandomClass()->Pick(others));
	});
}

static void 자연의분노(Skill &self) // what heals one hurts another
{
	// This follows healing that the elf caused, whoever receives it.
	self.OnCausedByMe(Bus::on회복, [&self](ActiveEntity *healing, int index) {
		Who *elf = self.Owner();
		if(Dialogue::IsShowing()) // whoever is healed by words
			return;
		// The damage equals the final value of this one healing and ignores defence: 12 healed
		// strikes for 12. A wave that heals three characters strikes three times, each at a newly
		// drawn foe.
		if(Who *struck = GetRandomAvailableCharacter(elf->상대진영(), self.개별스킬RandomClass(), true))
			healing->AddSubEntity(Then(elf, struck)->Add방어무시피해(healing->GetData(index)->FinalValue()), index);
	});
}

static constexpr SkillCostRule patience{EffectID::인내}; // shown as a cost, though it takes what there is

// The rows marked pierces and given ByPatience add patience to the strike's damage. 토네이도 has no
// such preview, because there patience buys more blows and not harder ones.
static const SkillRow rows[] = {
    {.id = SkillID::Elf_공격,
     .properties = 공격스킬로분류,
     .build = 공격,
     .cost = patience,
     .pierces = true,
     .preview = ByPatience},
    {.id = SkillID::Elf_방어, .build = 방어, .cost = patience},
    {.id = SkillID::Elf_인내하는자, .rule = 인내하는자},
    {.id = SkillID::Elf_자연의보호, .build = 자연의보호, .cost = patience},
    {.id = SkillID::Elf_치유의손길, .properties = 회복스킬로분류, .build = 치유의손길, .cost = patience},
    {.id = SkillID::Elf_바람의격노,
     .properties = 공격스킬로분류,
     .build = 바람의격노,
     .cost = patience,
     .shown = {.hits = AtRandom, .isForOne = true},
     .pierces = true,
     .preview = ByPatience},
    {.id = SkillID::Elf_한계돌파, .build = 한계돌파, .uses = {3, 전투시작시충전}},

    // what each of them may or may not learn
    {.id = SkillID::Elf_가호, .properties = 가변스킬임, .build = 가호},
    {.id = SkillID::Elf_토네이도,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 토네이도,
     .shown = {.hits = [](Skill &self, const Who &) { return 1 + Patience(*self.Owner()); }}},
    {.id = SkillID::Elf_치유의물결, .properties = 회복스킬로분류 | 가변스킬임, .build = 치유의물결},
    {.id = SkillID::Elf_정신연결, .properties = 가변스킬임, .build = 정신연결},
    {.id = SkillID::Elf_대자연의힘, .properties = 가변스킬임, .rule = 대자연의힘},
    {.id = SkillID::Elf_지식전수, .properties = 가변스킬임, .rule = 지식전수, .onTrain = ShareKnowledge},
    {.id = SkillID::Elf_내츄럴필드, .properties = 가변스킬임, .rule = 내츄럴필드},
    {.id = SkillID::Elf_세계수의축복, .properties = 가변스킬임, .rule = 세계수의축복},
    {.id = SkillID::Elf_왜곡, .properties = 가변스킬임, .rule = 왜곡},
    {.id = SkillID::Elf_자연의분노, .properties = 가변스킬임, .rule = 자연의분노},
    {.id = SkillID::Elf_점성술, .properties = 가변스킬임}, // by night the dice are chosen: see RollDice
    {.id = SkillID::Elf_인탱글, .properties = 가변스킬임, .rule = 인탱글},
};
static const Members<SkillRow> added(rows);
