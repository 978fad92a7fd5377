// The slavers stun, chain and mark their prey. Whoever dies stunned by them may wake up in chains.
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/tables/key.h"
#include "engine/log.h"
#include "run/combat_set.h"
#include "skills/words.h"

using Party = Global_CampaignData::캐릭터;
using World = Global_CampaignData::월드;

// Asks for the kind of effect, not for one id, so other effects of that kind count as well.
static bool IsStunned(const Who &who) { return who.effectList.ContainsType(EffectType::기절류); }

// --- on the hunt

static Node 기절시키기(Skill &self, Who *user, Target *target)
{
	// The stun comes first and the damage follows it, so a foe who dies of this blow is already
	// stunned, as CanCapture demands.
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::기절, self.Value(2))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add피해(self.GetRandomSkillValue(0, 1)), 0);
}
static Node 사슬당기기(Skill &self, Who *user, Target *target)
{
	Who *pulled = target->singleTarget;
	const Node pull = Use(self, user, pulled);
	// This pulls from place 2 to place 1. Whoever is in front cannot come closer; the empty event
	// then stands in for the move, and the effect below is still added.
	if(pulled->characterOrder > 0)
		pull->Add이동(pulled->characterOrder - 1);
	else
		pull->Add추상이벤트();
	return With<EffectID::무방비>(pull, self, user, pulled, 0);
}
static Node 사냥개풀기(Skill &self, Who *user, Target *target)
{
	// Calling uses up one of the effect that the row's usable looks for.
	return CallTo(self, user, target, CharacterID::Hound, ActiveEntity::Hound_소환완료)
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::Inv_사냥개풀기, 1), 0);
}

static Node 고함(Skill &self, Who *user, Target *) // scares all that is good out of them
{
	// The boons go before the two new effects are given, and they are chosen by the IsBoon test,
	// not by a list of ids.
	return UseOnEach(self, user, user->상대진영(), [&self](const Node &scare) {
		scare->Add효과제거(IsBoon)
		    ->Add효과부여(EffectID::당황, self.Value(0))
		    ->Add효과부여(EffectID::무기력, self.Value(0));
	});
}
static Node 주박(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::무방비, self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::취약, self.Value(0)), 0);
}
static CombatSelectConstraint TheStunned(Skill &)
{
	// There may be no target, so that is checked before its effects. The row's usable asks
	// IsStunned too, so the skill is not usable when nobody fits.
	return CombatSelectConstraint::SingleOtherSideTargetable_WithCondition(
	    [](Who *, Who *target, int, CharacterSide) { return target && IsStunned(*target); });
}

// --- what a slaver has learned for good

// Takes stunned foes alive, where there is time for it and room in the party.
static bool CanCapture(const Skill &self, const Who &dying)
{
	// There may be no current fight, so fight is checked before its tile. 포박술 relies on this: once
	// the answer is yes, it uses currentCombatSet without asking again.
	const Data_CombatSet *fight = World::currentCombatSet();
	return self.Owner()->characterSide == CharacterSide::Ally && self.IsTheirs(&dying) && IsStunned(dying) &&
	       Party::HasEmptyAllySlot() && fight && !IsEliteOrBoss(fight->tileType) && World::CurrentFloor() <= 6;
}
static void 포박술(Skill &self)
{
	// Heard before the dead are disposed of, while their effects can still be read for the stun.
	self.On(Bus::on사망_Dispose이전, [&self](Who *dying, ActiveEntity *cause, int index) {
		if(cause->주체캐릭터.get() != self.Owner() || !CanCapture(self, *dying))
			return;
		// One who already has a companion's data is offered as that same person, now a slave.
		// Anybody else is offered by the key of the character id.
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(dying)) {
			companion->SetAs굴복시킨노예();
			World::currentCombatSet()->AddConditionalReward(companion, false);
		} else {
			World::currentCombatSet()->AddConditionalReward(Key::GetKey(dying->characterID()), false);
		}
		cause->AddSubEntity(Shows(ActiveEntity::포획당함, dying), index);
	});
}

static void 인간사냥꾼(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		const Data_CombatSet *fight = World::currentCombatSet();
		if(fight && fight->tileType == TileType::People)
			self.Owner()->GrantSelf({{EffectID::공격력, self.Value(0)}, {EffectID::방어력, self.Value(0)}});
	});
}

static void 무자비(Skill &self) // against the weakest
{
	WhenIAttack(self, [&self](DataEntity &damage, Who *victim) {
		// Strictly weaker, so ties count as weakest: of 5, 5 and 9 life, both fives qualify. The
		// victim may be null, but this runs only after that check.
		const auto isWeaker = [victim](const Who &each) { return each.현재생명력 < victim->현재생명력; };
		if(victim && AvailableCountWithCondition(victim->characterSide, isWeaker) == 0)
			damage.Add배수(self.Percent(0) + 1);
	});
}

static void 사슬묶기(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		// With nobody to pick, nothing happens.
		if(Who *chained = GetRandomAvailableCharacter(self.Owner()->상대진영(), self.개별스킬RandomClass(), true))
			Then(self.Owner(), chained)
			    ->Add효과부여(EffectID::기절, 1)
			    ->Add효과부여(EffectID::무방비, self.Value(0))
			    ->ApplyDataAndGraphic();
	});
}

static void 육중한타격(Skill &self) // whom others stun, this one knocks out
{
	self.OnCausedByMe(Bus::on효과부여할예정_선처리완료, [&self](ActiveEntity *blow, int index) {
		DataEntity &datum = *blow->GetData(index);
		Who *victim = blow->대상캐릭터();
		// 혼절 passes through here untouched, being another id, so the replacement does not set this
		// off again.
		if(!victim || victim->IsDisposed() || datum.is효과무효 || datum.ref효과->id() != EffectID::기절)
			return;
		// The stun is voided without passing for immunity, and its amount goes over: 2 of 기절
		// become 2 of 혼절. If an effect caused the blow, that effect stays the source.
		datum.효과무효화_면역아님();
		const Node knockout =
		    blow->주체효과 ? ActiveEntity::Create(blow->주체효과.get(), victim, nullptr) : Then(self.Owner(), victim);
		blow->AddSubEntity(knockout->Add효과부여(EffectID::혼절, datum.ref효과->EffectAmount())
		                       ->Add효과부여(EffectID::무방비, self.Value(0)),
		                   index);
	});
}

static void 지배자(Skill &self) // for slaves, and for all that is called and obeys
{
	// Both handlers take a copy, as this local is gone when they run.
	const auto drive = [&self](Who *each) {
		Then(self.Owner(), each)->Add효과부여(EffectID::공격력, self.Value(0))->ApplyDataAndGraphic();
	};
	self.On(Bus::on전투시작, [&self, drive] {
		for(Who *each : GetSameSideAvailable(self.Owner()->characterSide))
			if(each->Is노예())
				drive(each);
	});
	self.On(Bus::on전투중캐릭터생성, [&self, drive](Who *called) {
		if(engine::InfoLogged())
			engine::Log(NameOrNumber(called->characterID()) + " 소환 체크.");
		// Slaves present at the start are driven above. Here later arrivals on the owner's side
		// follow: slaves, and those who are no Data_AllyCharacter, which is how the called are
		// told apart.
		if(self.IsOurs(called) && (called->Is노예() || !dynamic_cast<Data_AllyCharacter *>(called)))
			drive(called);
	});
}

static void 함정설치(Skill &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		Who *attacker = hit->주체캐릭터.get();
		// Damage that does not come openly from a character leaves the trap unsprung, and so does
		// a blow from the slaver's own side.
		if(hit->캐릭터is표면주체() && self.IsTheirs(attacker))
			hit->AddSubEntity(Then(self.Owner(), attacker)
			                      ->Add효과부여(EffectID::무방비, self.Value(0))
			                      ->Add효과부여(EffectID::상처, self.Value(1)),
			                  index);
	});
}

static void 수적우세(Skill &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		Who *who = self.Owner();
		// 3 against 2 is enough, 2 against 2 is not. The count is taken anew each turn, so losses
		// on either side matter.
		if(AvailableCount(who->characterSide) > AvailableCount(who->상대진영()))
			who->GrantSelf({{EffectID::공격력, self.Value(0)}, {EffectID::방어력, self.Value(0)}});
	});
}

static const SkillRow rows[] = {
    {.id = SkillID::Slave_공격, .properties = 공격스킬로분류, .build = Strike},
    {.id = SkillID::Slave_방어, .build = Block},
    {.id = SkillID::Slave_포박술, .rule = 포박술},
    {.id = SkillID::Slave_기절시키기, .properties = 공격스킬로분류, .build = 기절시키기},
    {.id = SkillID::Slave_사슬당기기, .properties = 위치를이동시키는스킬임, .build = 사슬당기기},
    {.id = SkillID::Slave_목표지목, .build = Give<EffectID::표적>},
    {.id = SkillID::Slave_사냥개풀기,
     .properties = 당황효과를받지않음,
     .build = 사냥개풀기,
     .aim = AnEmptyPlace,
     .usable = [](Skill &self) { return self.Owner()->HasEffect(EffectID::Inv_사냥개풀기); }},

    // what each of them may or may not learn
    {.id = SkillID::Slave_고함, .properties = 가변스킬임, .build = 고함},
    {.id = SkillID::Slave_나를지켜라, .properties = 가변스킬임, .build = Block<EffectID::도발>},
    {.id = SkillID::Slave_주박, .properties = 가변스킬임, .build = 주박},
    {.id = SkillID::Slave_약점강타,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Strike,
     .aim = TheStunned,
     .usable = [](Skill &self) { return HasTargetableWithCondition(self.Owner()->상대진영(), IsStunned); }},
    {.id = SkillID::Slave_인간사냥꾼, .properties = 가변스킬임, .rule = 인간사냥꾼},
    {.id = SkillID::Slave_무자비, .properties = 가변스킬임, .rule = 무자비},
    {.id = SkillID::Slave_사슬묶기, .properties = 가변스킬임, .rule = 사슬묶기},
    {.id = SkillID::Slave_육중한타격, .properties = 가변스킬임, .rule = 육중한타격},
    {.id = SkillID::Slave_가시철퇴, .properties = 가변스킬임, .rule = HitsLeave<EffectID::출혈>},
    {.id = SkillID::Slave_지배자, .properties = 가변스킬임, .rule = 지배자},
    {.id = SkillID::Slave_함정설치, .properties = 가변스킬임, .rule = 함정설치},
    {.id = SkillID::Slave_수적우세, .properties = 가변스킬임, .rule = 수적우세},
};
static const Members<SkillRow> added(rows);
