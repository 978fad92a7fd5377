// Jade pays in blood, her own and others'. What she loses comes back as darkness.
#include "campaign/party.h"
#include "core/ids/consumable_id.h"
#include "run/combat_generator.h"
#include "skills/heroes/magister.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;
using PartyEffects = Party::전역효과;

static constexpr SkillCostRule Darkness(int value) { return Costs(EffectID::어둠원소, value); }

// --- darkness

static Node 금기의발현(Skill &self, Who *user, Target *target)
{
	// The scroll is data of the action, so it arrives when the action is applied. The row below
	// asks HasRoomInBag beforehand.
	return Use(self, user, target->singleTarget)
	    ->Add커스텀데이터(DataEntity::소모품획득(ConsumableID::금지된주문스크롤));
}

// The spear bounces among them for as long as there is darkness, and leaves each with something.
static Node NextSpear(Skill &self, const ActiveEntity &last);
// Arms any spear, the first one from Use and the later ones from NextSpear, with damage, an
// ailment and the chain to the next. It expects a fresh entity, because the damage has to be data
// 0, on which the rest hangs.
static Node Pierces(Skill &self, const Node &spear)
{
	static constexpr EffectID ailments[] = {EffectID::역겨움, EffectID::무기력, EffectID::무방비};
	spear->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::어둠속성);
	// The draw has to give 0, 1 or 2, one for each ailment. Whoever lengthens the list must raise
	// the bound with it.
	const EffectID ailment = ailments[self.개별스킬RandomClass()->Next(0, 3)];
	return spear->AddSubEntity(Then(spear->주체캐릭터.get(), spear->대상캐릭터())->Add효과부여(ailment, 1), 0)
	    ->AddChainEntity([&self](ActiveEntity *last, int) { return NextSpear(self, *last); }, 0);
}
// Called from the chain of the spear before it, which tells the caster and the side to look on.
// Each further spear takes one darkness: with 2 at the start there are three spears, the first of
// which takes none. The darkness running out is what ends the bouncing.
static Node NextSpear(Skill &self, const ActiveEntity &last)
{
	Who *warlock = last.주체캐릭터.get();
	Who *victim = GetRandomAvailableCharacter(last.대상캐릭터()->characterSide, self.개별스킬RandomClass(), true);
	// A victim can still be available with no life left. Such a one stops the spears, unless it is
	// undying.
	if(!victim || warlock->GetEffectValue(EffectID::어둠원소) <= 0 ||
	   (victim->현재생명력 < 1 && !victim->HasEffect(EffectID::불사의)))
		return nullptr;
	return Pierces(self, ActiveEntity::Create(ActiveEntity::다크스피어, warlock, Aimed(self, warlock, victim)))
	    ->AddSubEntity(Then(warlock, warlock)->Add효과회수(EffectID::어둠원소, 1), 0);
}
// Reckons the shown hits from the same darkness that limits NextSpear. If a spear's price changes
// there, this has to follow.
static int Spears(Skill &self, const Who &victim)
{
	return AndAimedAtAny(self, victim, self.Owner()->GetEffectValue(EffectID::어둠원소),
	                     GetRandomCandidates(victim.characterSide));
}
static Node 다크스피어(Skill &self, Who *user, Target *target)
{
	return Pierces(self, Use(self, user, target->singleTarget));
}

// This overload adjusts the damage numbers, and the one below builds the action. They share a
// name, and the table's fields choose between them by signature.
static void 이터널어비스(Skill &, Who *user, Who *target, DataEntity *damage)
{
	damage->AddProperty(DataEntity::어둠속성);
	if(target->HasEffect(EffectID::이동불가)) // it can't get away
		damage->Macro_치명타피해로설정(user, target, false);
}
static Node 이터널어비스(Skill &self, Who *user, Target *target)
{
	// They are mixed up at event 0 and hit at event 1, so the blows find them in their new places.
	const Node abyss = Use(self, user, user)->Add추상이벤트()->Add추상이벤트()->ShuffleSide(target->targetSide, 0);
	return OnEach(abyss, 1, GetSameSideAvailable(target->targetSide), [&](Who *victim) {
		// The hit is added before the effect that holds the victim fast, so the critical blow
		// above is for those who were already held.
		return AddHit(Then(user, victim), self, user)->Add효과부여(EffectID::이동불가, self.Value(2));
	});
}

static void 속성강화_어둠(Skill &self) // darkness draws blood, and she drinks it, whosever it is
{
	// Listens to all damage, on either side. The two tests are independent: dark damage leaves
	// bleeding, and damage whose source is bleeding heals her by its final value, so a loss of 6
	// gives her 6.
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const DataEntity &damage = *hit->GetData(index);
		if(damage.Has(DataEntity::어둠속성))
			hit->AddSubEntity(Then(self.Owner(), hit->대상캐릭터())->Add효과부여(EffectID::출혈, self.Value(0)), index);
		if(hit->주체효과 && hit->주체효과->id() == EffectID::출혈)
			hit->AddSubEntity(self.ActMyself()->Add회복(damage.FinalValue()), index);
	});
}

// --- blood

static Node 혈인증폭(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add효과부여(EffectID::혈인증폭, 1)->AddSubEntity(PayLife(user, self.Value(0)), 0);
}

static Node 사혈(Skill &self, Who *user, Target *target)
{
	// The target gets the mana and the caster pays the life, in one action.
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::마나, self.Value(1))
	    ->AddSubEntity(PayLife(user, self.Value(0)), 0);
}

static void 비전흡수(Skill &self)
{
	// Asks neither who read the scroll nor whom it hurt, so harm to friends feeds her as well. At
	// 50 percent, a final damage of 8 heals 4.
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(IsScroll(hit->주체소모품.get()))
			hit->AddSubEntity(self.ActMyself()->Add회복(self.PercentOf(hit->GetData(index)->FinalValue(), 0)), index);
	});
}

static void 부정의마력(Skill &self)
{
	// Comes after the effects of the turn's start are done, so that life lost to them counts. With
	// a limit of 50 percent, 20 of 40 life is low enough; at 10 percent healing she then gets 4,
	// from her full life and not from what is left.
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *hero) {
		if(LifeLeft(*hero) <= self.Percent(0))
			self.ActMyself()
			    ->Add효과부여(EffectID::어둠원소, self.Value(1))
			    ->Add회복(self.PercentOf(hero->최대생명력(), 2))
			    ->ApplyDataAndGraphic();
	});
}

static void 선혈의만찬(Skill &self) // who is nearly dead is dead, once
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		Who *victim = hit->대상캐릭터();
		// Only enemies at or below the limit, hit by somebody, and not executed before. The mark
		// is needed because the killing blow is damage too and raises this event again.
		if(!self.IsTheirs(victim) || LifeLeft(*victim) > self.Percent(0) || hit->주체없음() ||
		   victim->HasEffect(EffectID::Inv_선혈의만찬처형됨))
			return;
		// The mark is added ahead of the damage, so that it is there when the blow lands.
		hit->AddSubEntity(
		    ActiveEntity::Create(victim)->Add효과부여(EffectID::Inv_선혈의만찬처형됨, 1)->Add방어무시고정피해(9999),
		    index);
		// Looks at the hit that brought the victim low, not at the execution: only a dark one
		// gives darkness back.
		if(hit->GetData(index)->Has(DataEntity::어둠속성))
			hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::어둠원소, self.Value(1)), index);
	});
	self.On(Bus::on사망, [&self](Who *dead, ActiveEntity *cause, int index) {
		// Any death but the player's heals her, executed or not, and her allies' deaths are among
		// them.
		if(!dead->IsPlayer())
			cause->AddSubEntity(self.ActMyself()->Add회복(self.Value(2)), index);
	});
}

// --- scrolls for blood: each mana that she lacks costs life

static int ManaLacking(const Skill &self, int scrolls)
{
	// With 5 scrolls and 3 mana she lacks 2. With more mana than scrolls the difference is cut to
	// 0, or she would be paid life for it.
	return std::max(scrolls - self.Owner()->GetEffectValue(EffectID::마나), 0);
}
static bool CanBleedForScrolls(Skill &self)
{
	const Who &hero = *self.Owner();
	const int lacking = ManaLacking(self, ScrollsDue(hero));
	// Strictly less, so that she survives the price. Lacking 2 at 4 life each costs 8: with 8 life
	// she can't write, with 9 she can.
	return lacking == 0 || lacking * self.Value(1) < hero.현재생명력;
}
static void 죽음의향연(Skill &self)
{
	// A row has room for one rule, so the counting of scrolls is started from here.
	CountsScrolls(self);
	// The event comes before the skill is used, when the mana that she has can still be set
	// against the scrolls. The life is paid at once and not as part of the skill's tree.
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *hero, Skill *skill, Target *) {
		const int lacking = skill == &self ? ManaLacking(self, ScrollsToCome(*hero)) : 0;
		if(lacking > 0)
			PayLife(hero, lacking * self.Value(1))->ApplyDataAndGraphic();
	});
}

// --- pain

static void 디스페어(Skill &self)
{
	// She heals by a share of the burst that killed, and then the pain is handed on from the dead.
	// Both hang on the burst, at the index that did it.
	WhenPainKills(self, [&self](Who &dead, ActiveEntity &burst, int index) {
		burst.AddSubEntity(self.ActMyself()->Add회복(self.PercentOf(burst.GetData(index)->FinalValue(), 0)), index);
		HandOn(self, dead, burst, index);
	});
}

// --- lives that aren't hers

static Node 새크리파이스(Skill &self, Who *user, Target *target)
{
	// Holds on to the victim, who dies in the course of this function but is needed up to its end.
	const Ref<Who> victim = target->singleTarget;
	const int hp = victim->현재생명력;
	// The stronger and healthier the victim, the greater the harm. Attack power 5 at full life
	// gives 0.5 + 1 + 1 = 2.5; at half life it is 2.
	const float strength = static_cast<float>(victim->GetEffectValue(EffectID::공격력)) * 0.1f + 1 + LifeLeft(*victim);
	// Rolled once, so each enemy is dealt the same, and she heals by that number whatever their
	// defence leaves of it.
	const int harm = Share(self.GetRandomSkillValue(0, 1), strength);
	// Three steps: event 0 takes all the victim's life, event 1 hurts the other side, and event 2
	// heals her and carries the death.
	const Node sacrifice = Use(self, user, user)->Add추상이벤트()->Add추상이벤트()->Add추상이벤트();
	sacrifice->AddSubEntity(PayLife(victim.get(), hp), 0);
	OnEach(sacrifice, 1, GetSameSideAvailable(victim->상대진영()),
	       [&](Who *each) { return Then(user, each)->Add피해(harm, DataEntity::어둠속성); });
	sacrifice->AddSubEntity(Then(user, user)->Add회복(harm), 2);
	// Comes last, once all that depends on the living victim has been read.
	victim->ApplyCombatDead(sacrifice.get(), 2);
	return sacrifice;
}

// Bosses stay dead, and so do the enemies that a sacrifice kills.
static bool CanRise(const Who &dead, const ActiveEntity &cause)
{
	using enum CharacterID;
	static constexpr CharacterID bosses[] = {Mushlord,
	                                         JTB,
	                                         Leylia,
	                                         Deeroth,
	                                         GiantTonze,
	                                         Goku_Chief,
	                                         Harkins,
	                                         CrystalGolem,
	                                         WhiteSkull_Leader,
	                                         BlueDesertGhost,
	                                         RedDesertGhost,
	                                         LastrySlayer,
	                                         AkhetonStatue,
	                                         Gilia,
	                                         Quen,
	                                         Croydon};
	// The blow that kills is mostly an entity inside a larger action and has a type of its own.
	// The root tells which skill began it; an entity without a root is the root itself.
	const ActiveEntity *root = cause.rootEntity ? cause.rootEntity : &cause;
	// The limits are for enemies only. The dead of the other sides pass, whatever killed them.
	return dead.characterSide != CharacterSide::Enemy ||
	       (std::ranges::count(bosses, dead.characterID()) == 0 && root->type != ActiveEntity::Warlock_새크리파이스);
}
// The id of the dead is kept as the value of an effect on the party. Zero means that there is
// nobody, which is what the row's usable relies on.
static int LastDead() { return PartyEffects::Get효과Value(EffectID::Outer_Inv_역천의비술); }

static void RemembersTheDead(Skill &self)
{
	self.On(Bus::on사망, [](Who *dead, ActiveEntity *cause, int) {
		if(!CanRise(*dead, *cause))
			return;
		// The old id goes first, so that the value is the newest id alone and not mixed with the
		// one before.
		PartyEffects::Delete효과(EffectID::Outer_Inv_역천의비술);
		PartyEffects::Add효과(EffectID::Outer_Inv_역천의비술, static_cast<int>(dead->characterID()));
	});
}
static Node 역천의비술(Skill &self, Who *user, Target *target)
{
	const int place = target->targetIndex;
	const auto id = static_cast<CharacterID>(LastDead());
	// The id has been read above, as it is lost here. It is used up even if nobody can be created
	// below, so one death serves for one casting.
	PartyEffects::Delete효과(EffectID::Outer_Inv_역천의비술);
	const Node art = Use(self, user, user)->Add추상이벤트();
	Who *risen = Master_Combat::GlobalCommand::CreateNewCharacterAt(
	    user->characterSide, id, place, Global_CombatGenerator::동료캐릭터스킬획득처리, place < user->characterOrder);
	if(!risen)
		return art;
	// With no free slot he still fights here, but doesn't join the party.
	if(Party::HasEmptyAllySlot()) {
		// Joining the party overwrites the order. If he stands at 3 in the fight and gets slot 1
		// there, 3 has to be put back, or the fight would look for him in the wrong place.
		const int standsAt = risen->characterOrder;
		Party::ForceAddNewAlly(risen, false);
		risen->characterOrder = standsAt; // the party has places of its own
	}
	return art->AddSubEntity(Shows(ActiveEntity::역천의비술_부활완료, risen), 0);
}

static const SkillRow rows[] = {
    {.id = SkillID::Warlock_부당계약, .build = LinkLives, .cost = Mana(1), .aim = AnotherOfUs},
    {.id = SkillID::Warlock_골렘개조,
     .rule =
         [](Skill &self) {
	         // Granted anew at each start of a fight, with the owner looked up at that moment.
	         self.On(Bus::on전투시작, [&self] { self.Owner()->GrantSelf({{EffectID::Inv_골렘소환_오메가}}); });
         }},
    {.id = SkillID::Warlock_디스페어,
     .properties = 어둠마법으로분류,
     .build = PainBurst,
     .rule = 디스페어,
     .cost = Mana(1),
     .aim = OneWithoutPain},
    {.id = SkillID::Warlock_죽음의향연,
     .build = WriteScrolls,
     .rule = 죽음의향연,
     .cost = manaForScrolls,
     .canPay = CanBleedForScrolls,
     .usable = CanWriteScrolls,
     .isNeverLocked = true},
    {.id = SkillID::Warlock_금기의발현,
     .properties = 어둠마법으로분류,
     .build = 금기의발현,
     .cost = Darkness(0),
     .usable = HasRoomInBag},
    {.id = SkillID::Warlock_다크스피어,
     .properties = 공격스킬로분류 | 어둠마법으로분류,
     .build = 다크스피어,
     .shown = {.hits = Spears},
     .preview = Of<DataEntity::어둠속성>},
    {.id = SkillID::Warlock_속성강화_어둠, .rule = 속성강화_어둠},
    {.id = SkillID::Warlock_이터널어비스,
     .properties = 공격스킬로분류 | 어둠마법으로분류 | 위치를이동시키는스킬임 | 위치를랜덤으로섞는스킬임,
     .build = 이터널어비스,
     .cost = Darkness(3),
     .preview = 이터널어비스},
    {.id = SkillID::Warlock_허무의감옥,
     .properties = 어둠마법으로분류,
     .build = Give<EffectID::봉인>,
     .cost = Darkness(1)},
    {SkillID::Warlock_혈인증폭, 어둠마법으로분류, 혈인증폭},
    {.id = SkillID::Warlock_비전흡수, .rule = 비전흡수},
    {SkillID::Warlock_사혈, 어둠마법으로분류, 사혈},
    {.id = SkillID::Warlock_부정의마력, .rule = 부정의마력},
    {SkillID::Warlock_피의교리, 어둠마법으로분류, GiveAll<EffectID::출혈, EffectID::공격력>},
    {.id = SkillID::Warlock_선혈의만찬, .rule = 선혈의만찬},
    {.id = SkillID::Warlock_새크리파이스,
     .properties = 당황효과를받지않음 | 어둠마법으로분류,
     .build = 새크리파이스,
     .aim = AnotherOfUs},
    {.id = SkillID::Warlock_역천의비술,
     .properties = 어둠마법으로분류,
     .build = 역천의비술,
     .rule = RemembersTheDead,
     .cost = Darkness(0),
     .aim = AnEmptyPlace,
     .usable = [](Skill &) { return LastDead() > 0; }},
};
static const Members<SkillRow> added(rows);
