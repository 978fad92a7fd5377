// Scarlett in the service of the light. Faith grows with every wound that heals, and makes all she does stronger.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "characters/foretold.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/tendency.h"
#include "core/numbers.h"
#include "run/dice.h"
#include "skills/heroes/scarlett.h"

static int Faith(const Who &who) { return who.GetEffectValue(EffectID::신앙); }
static constexpr SkillCostRule Guard(int value) { return {.effect = EffectID::수호, .value = value}; }
static constexpr SkillCostRule Devotion(int value) { return {.effect = EffectID::신앙, .value = value}; }

// --- attacks

static void 신의징벌(Skill &self, Who *user, Who *target, DataEntity *damage)
{
	// Two shares are added up, one of her faith and one of the target's full life. With 20 faith
	// at 50 percent and 200 life at 5 percent that makes 10 + 10 = 20. Wounds already taken don't
	// lower the second one.
	damage->Add기본값(self.PercentOf(Faith(*user), 2) + Share(target->최대생명력(), self.Percent(3)));
}

static Node 스톰프(Skill &self, Who *user, Target *target)
{
	// Each enemy gets a roll of their own, and the damage comes before 무방비 in the same action. The
	// shuffle hangs on datum 0, the damage.
	return UseOnEach(self, user, user->상대진영(),
	                 [&](const Node &hit) {
		                 hit->Add피해(self.GetRandomSkillValue(0, 1))->Add효과부여(EffectID::무방비, self.Value(2));
	                 })
	    ->ShuffleSide(target->targetSide, 0);
}

// Costs life, and hits with it.
static int LifeAtStake(const Skill &self, const Who &user) { return self.PercentOf(user.현재생명력, 0); }
static Node 심판(Skill &self, Who *user, Target *target)
{
	// The price is worked out from her life as it is while the action is being built, before
	// anything is paid. The hit itself starts from 0, and the row's preview puts its strength at
	// the same stake plus a share of faith.
	return AddHit(Use(self, user, target->singleTarget), self, user, DataEntity::피해량(0))
	    ->AddSubEntity(PayLife(user, LifeAtStake(self, *user)), 0);
}

// --- what she does for the others

static Node 수호자(Skill &self, Who *user, Target *target)
{
	Who *guarded = target->singleTarget;
	// With 10 faith at 50 percent and a Value(0) of 8 the block is 5 + 8 = 13. Faith is only read
	// here and not spent.
	return Use(self, user, guarded)
	    ->Add방어도(self.PercentOf(Faith(*user), 1) + self.Value(0))
	    ->AddSubEntity(Then(user, guarded)->Add효과부여(EffectID::수호자, self.Value(2)), 0);
}

static Node 크루세이드(Skill &self, Who *user, Target *) // the whole side stops, and so do the others
{
	namespace Fight = Master_Combat::GlobalCommand;
	// These three calls take effect at once and are not part of the returned action, so building
	// it already ends the turns. It must not be built just to look at it. The abstract event only
	// gives the action something to contain.
	FocusedCharacter()->ForceTurnEnd();
	Fight::SkipNextTurn();
	Fight::ForceSideTurnEnd();
	return Use(self, user, user)->Add추상이벤트();
}

static Node 축복(Skill &self, Who *user, Target *target)
{
	// The same amount goes into both effects. It runs once for the target and once for her; if she
	// is the target herself, she gets it twice.
	const auto bless = [&](Who *who) {
		return Then(user, who)
		    ->Add효과부여(EffectID::재생, self.Value(0))
		    ->Add효과부여(EffectID::상급강화, self.Value(0));
	};
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(bless(target->singleTarget), 0)
	    ->AddSubEntity(bless(user), 0);
}

static Node 홀리나이트(Skill &self, Who *user, Target *target)
{
	// The action is aimed at herself, and the one she protects appears only in the entity below
	// it. The removal takes a condition in place of an id, so it clears every kind of effect that
	// Is정화가능 accepts.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, target->singleTarget)
	                       ->Add효과부여(EffectID::무적, self.Value(0))
	                       ->AddAP변동(self.Value(1))
	                       ->Add효과제거(Is정화가능),
	                   0);
}

static Node 치유의기도(Skill &self, Who *user, Target *) // what would heal them slowly heals them now
{
	return UseOnEach(self, user, user->characterSide, [&](const Node &healing) {
		// Read before the removal is played, otherwise nothing would be left to count. With a
		// Value(0) of 20 and 3 regeneration the healing is 20 + 10 * 3 = 50; without any it is the
		// plain 20.
		const int regeneration = healing->대상캐릭터()->GetEffectValue(EffectID::재생);
		healing->Add효과제거(EffectID::재생)->Add회복(self.Value(0) + 10 * regeneration);
	});
}

// --- what she has learned for good

static void 홀리실드(Skill &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// The block is measured by her full life, so it is the same however badly she is hurt.
		self.ActMyself()
		    ->Add방어도(self.PercentOf(self.Owner()->최대생명력(), 0))
		    ->Add효과부여(EffectID::재생, self.Value(1))
		    ->ApplyDataAndGraphic();
	});
}

// Attacks that mean one enemy leave wounds. The note says whether the last attack of this fight did.
static void 가시철퇴(Skill &self)
{
	// Without this the first damage of a new fight could still go by the last attack of the one
	// before.
	self.On(Bus::on전투시작, [&self] { self.note = 0; });
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, Skill *used, Target *target) {
		// Set before the skill is carried out, so the note is ready when its hits land. A skill
		// that is no attack leaves the note as it was.
		if(used->Has(공격스킬로분류))
			self.note = target->targetType == CombatSelectConstraint::Type::SelectSingle;
	});
	// Worked out anew at every call, so faith gained between two hits already counts for the
	// second. With a Value(0) of 2 and 10 faith at 20 percent it is 4.
	const auto wounds = [&self] { return self.Value(0) + self.PercentOf(Faith(*self.Owner()), 1); };
	// Only survivors are wounded. The side is checked as well, because a hit of hers may land on
	// her own people.
	self.OnByMe(Bus::on피해입고생존, [&self, wounds](ActiveEntity *hit, int index) {
		if(self.note && self.IsTheirs(hit->대상캐릭터()))
			hit->AddSubEntity(Then(self.Owner(), hit->대상캐릭터())->Add효과부여(EffectID::상처, wounds()), index);
	});
	// No skill has been used yet when damage is foretold, so the note would speak of an older
	// attack. The constraint of what is being aimed answers the same question here.
	self.OnMine(Bus::onCalc피해입음예측, [&self, wounds](Who *, Who *victim, ICombatTargetSelectable *aimed,
	                                                     DataEntity *damage) {
		if(aimed->GetSelectConstraint().type == CombatSelectConstraint::Type::SelectSingle && self.IsTheirs(victim))
			ForetellGift(*damage, *victim, EffectID::상처, wounds());
	});
}

static void 고행자(Skill &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// A hit that block has swallowed whole costs no life and gives nothing. The gift doesn't
		// depend on the size of the hit: three small ones bring it three times.
		if(hit->GetData(index)->LifeLost() > 0)
			hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::재생, self.Value(0)), index);
	});
}

static void 생명활성(Skill &self) // healing that is too much protects
{
	self.OnAtOurs(Bus::on회복, [&self](ActiveEntity *healing, int index) {
		const DataEntity &datum = *healing->GetData(index);
		// For healing, LifeLost is negative, so the sum is what found no room. A heal of 30 on
		// someone who lacks 12 gives 30 - 12 = 18, and at 50 percent 9 of it become block. At 0
		// nothing was too much.
		const int beyond = datum.FinalValue() + datum.LifeLost();
		if(beyond > 0)
			healing->AddSubEntity(Then(self.Owner(), healing->대상캐릭터())->Add방어도(self.PercentOf(beyond, 0)),
			                      index);
	});
}

static void 신의가호(Skill &self) // faith pays for the part of a blow that would kill, and for what plating held off
{
	self.OnOurs(Bus::on사망할예정_후순위, [&self](Who *, ActiveEntity *cause, int index, DataEntity *dies) {
		const DataEntity &hit = *cause->GetData(index);
		// What is left of the blow after the life and the block it took. A hit of 50 against 10
		// block and 25 life leaves 50 - 25 - 10 = 15, and the price is Value(0) percent of that.
		const int beyond = hit.FinalValue() - hit.LifeLost() - (hit.방어도변화.before - hit.방어도변화.after);
		const int price = PercentOfUp(beyond, self.Value(0));
		// It is all or nothing: with too little faith none is spent, and the death goes on. The
		// faith is hers, whoever on her side is dying.
		if(Faith(*self.Owner()) < price)
			return;
		dies->수치초기화(0);
		cause->AddSubEntity(self.ActMyself()->Add효과회수(EffectID::신앙, price), index);
	});
}

// Once in a fight, as soon as there is room, an angel comes. To the worst of heroes comes another one.
static void 대천사소환(Skill &self)
{
	// The effect is the right to one call. It is spent only when an angel has really come, so a
	// full side or a failed creation leaves it for the next turn of her side.
	self.On(Bus::on전투시작, [&self] { self.Act()->Add효과부여(EffectID::Inv_대천사소환, 1)->ApplyDataAndGraphic(); });
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide side) {
		Who *hero = self.Owner();
		const int place = GetEmptyPlace_Backward(side);
		if(place < 0 || !hero->HasEffect(EffectID::Inv_대천사소환))
			return;
		const bool fallen = Global_CampaignData::캐릭터::성향::성향등급 == Tendency::인간말종;
		// The angel has to exist before the action, which is aimed at it and gives it its
		// strength. That strength is a share of her faith at this moment and doesn't grow with it
		// later: 30 faith at 50 percent give 15.
		Who *angel = Master_Combat::GlobalCommand::CreateNewCharacterAt(
		    side, fallen ? CharacterID::ChaosAngel : CharacterID::ArchAngel, place, nullptr, true);
		if(!angel)
			return;
		const auto arrival = fallen ? ActiveEntityType::ChaosAngel_소환완료 : ActiveEntityType::ArchAngel_소환완료;
		ActiveEntity::Create(ActiveEntityType::Paladin_대천사소환, hero, angel)
		    ->Add추상이벤트()
		    ->AddSubEntity(Shows(arrival, angel), 0)
		    ->AddSubEntity(Then(hero, hero)->Add효과회수(EffectID::Inv_대천사소환, 1), 0)
		    ->AddSubEntity(Then(hero, angel)->Add효과부여(EffectID::공격력, self.PercentOf(Faith(*hero), 0)), 0)
		    ->ApplyDataAndGraphic();
	});
}

static void 성스러운여정(Skill &self) // every step strengthens her faith
{
	self.On(Bus::on주사위굴림, [&self](const std::vector<Data_Dice *> &dice, bool) {
		Artifact *symbol = Global_CampaignData::유물::Get활성화된유물(ArtifactID::라스트리의성표);
		// The dice are summed up first: a 3 and a 4 with a Value(0) of 2 raise the artifact's
		// number by 14. Without the artifact the roll brings nothing.
		int steps = 0;
		for(const Data_Dice *each : dice)
			steps += each->Value;
		if(!symbol)
			return;
		symbol->ApplyWorld유물수치변동(steps * self.Value(0));
		Fired(*symbol);
	});
}

// 심판 pays, previews and prints its cost through LifeAtStake, so the three agree. Whoever changes
// the price should do it there and not in the row.
static const SkillRow rows[] = {
    {SkillID::Paladin_신성보호, None, Block<EffectID::도발, EffectID::재생>, nullptr, Guard(3)},
    {.id = SkillID::Paladin_신의징벌,
     .properties = 공격스킬로분류,
     .build = Strike,
     .cost = Guard(4),
     .preview = 신의징벌},
    {.id = SkillID::Paladin_홀리실드, .rule = 홀리실드},
    {SkillID::Paladin_홀리배리어, None, GiveAll<EffectID::보호, EffectID::재생>, nullptr, Guard(2)},
    {SkillID::Paladin_스톰프, 공격스킬로분류 | 위치를이동시키는스킬임 | 위치를랜덤으로섞는스킬임, 스톰프},
    {.id = SkillID::Paladin_가시철퇴, .rule = 가시철퇴},
    {.id = SkillID::Paladin_수호자, .build = 수호자, .usable = Without<EffectID::수호자>},
    {.id = SkillID::Paladin_크루세이드, .build = 크루세이드, .cost = Devotion(0), .uses = oncePerFight},
    {.id = SkillID::Paladin_고행자, .rule = 고행자},
    {SkillID::Paladin_축복, None, 축복},
    {.id = SkillID::Paladin_생명활성, .rule = 생명활성},
    {.id = SkillID::Paladin_신의가호, .rule = 신의가호},
    {.id = SkillID::Paladin_심판,
     .properties = 공격스킬로분류,
     .build = 심판,
     .shown = {.low = -1, .high = -1},
     .pierces = true,
     .preview =
         [](Skill &self, Who *user, Who *, DataEntity *damage) {
	         damage->Add기본값(LifeAtStake(self, *user) + self.PercentOf(Faith(*user), 1));
         },
     .costSprite = "Sprite/HP",
     .costText = [](Skill &self) { return std::to_string(LifeAtStake(self, *self.Owner())); }},
    {.id = SkillID::Paladin_대천사소환, .rule = 대천사소환},
    {.id = SkillID::Paladin_성스러운여정, .rule = 성스러운여정},
    {.id = SkillID::Paladin_홀리나이트, .build = 홀리나이트, .cost = Devotion(2), .uses = oncePerFight},
    {SkillID::Paladin_치유의기도, 회복스킬로분류, 치유의기도},
};
// Defined after rows, which has to be finished before it is used here.
static const Members<SkillRow> added(rows);
