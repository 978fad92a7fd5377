// The followers of Zheral pay with their own blood, and thrive where it flows. Their archons know how to make others
// bleed for them, too.
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "skills/words.h"

using Party = Global_CampaignData::캐릭터;

static int LostLife(Who &who) { return who.최대생명력() - who.현재생명력; }

// --- the faithful

static Node 피묻은기도(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::공격력, self.Value(2))
	    ->AddSubEntity(PayLife(user, self.GetRandomSkillValue(0, 1)), 0);
}

static Node 살점찢기(Skill &self, Who *user, Target *target) // a step forward, and into the flesh
{
	// The empty event takes index 0 and the damage index 1. The step hangs on the first and the
	// bleeding on the second, so swapping the two calls would tie both to the wrong moment. From
	// order 2 the user moves to 1; at 0 no step is added.
	const Node tear = Use(self, user, target->singleTarget)->Add추상이벤트()->Add피해(self.GetRandomSkillValue(0, 1));
	if(user->characterOrder > 0)
		tear->AddSubEntity(Then(user, user)->Add이동(user->characterOrder - 1), 0);
	return tear->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::출혈, self.Value(2)), 1);
}

// Current life plus 공격력 times Value(0): 30 life, 5 공격력 and a value of 2 give 40. The blow and its
// preview both ask here, so a change to the sum reaches the two together.
static int AllThatIsLeft(const Skill &self, const Who &user)
{
	return user.현재생명력 + user.GetEffectValue(EffectID::공격력) * self.Value(0);
}
static void ByAllThatIsLeft(Skill &self, Who *user, Who *, DataEntity *damage)
{
	damage->Add기본값(AllThatIsLeft(self, *user));
	damage->AddProperty(DataEntity::고정수치);
}
static Node 자폭(Skill &self, Who *user, Target *target)
{
	// Both the damage and the price are read while the nodes are being built, with the user's life
	// still untouched. The payment is that whole current life.
	return Use(self, user, target->singleTarget)
	    ->Add고정피해(AllThatIsLeft(self, *user))
	    ->AddSubEntity(PayLife(user, user->현재생명력), 0);
}

static Node 믿음의방패(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add효과부여(EffectID::철갑, LostLife(*user));
}
static Node 광분(Skill &self, Who *user, Target *target)
{
	const int healing = PercentOfUp(LostLife(*user), self.Value(0));
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과제거(Is정화가능)->Add회복(healing), 0);
}

static void 즈랄의가르침(Skill &self) // pain strengthens, death heals
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::공격력, 1), index);
	});
	WhenAnotherDies(
	    self, [&self](const Node &gain) { gain->Add회복(HundredthsOf(self.Owner()->최대생명력(), self.Value(0))); });
}
static void 죽음이함께한다(Skill &self)
{
	WhenAnotherDies(self, [&self](const Node &gain) { gain->Add효과부여(EffectID::공격력, self.Value(0)); });
}
static void 초재생(Skill &self)
{
	// Acts on healing that is still to come. Value(0) is the whole factor, not a bonus on top: at
	// 2, healing of 10 becomes 20.
	self.OnAtMe(Bus::on회복할예정, [&self](ActiveEntity *healing, int index) {
		healing->GetData(index)->Add배수_곱연산(static_cast<float>(self.Value(0)));
	});
}

static void 맥동하는심장(Skill &self) // heals on the way, and grows when there is nothing to heal
{
	OnQuietTiles(self, Bus::on타일도착, [&self] {
		Who *who = self.Owner();
		if(LostLife(*who) > 0)
			return who->ApplyWorld회복(self.PercentOf(who->최대생명력(), 0));
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(who)) {
			// The maximum rises first, so that healing by the same Value(1) has room to fill. An
			// owner that is no Data_AllyCharacter gets neither.
			companion->동료생명력영구증가(self.Value(1));
			who->ApplyWorld회복(self.Value(1));
		}
	});
}

static void 피다피(Skill &self) // whoever bleeds is hit harder, and the one who smells it hits harder
{
	// Two cases share one factor: the owner bleeds and strikes an enemy, or the victim bleeds,
	// whoever strikes it and whichever side it is on. It comes once even if both bleed: 20 becomes
	// 30, not 45.
	const auto smell = [&self](Who *attacker, Who *victim, DataEntity *damage) {
		const bool bleedsItself =
		    attacker == self.Owner() && self.IsTheirs(victim) && attacker->HasEffect(EffectID::출혈);
		if(bleedsItself || (victim && victim->HasEffect(EffectID::출혈)))
			damage->Add배수_곱연산(1.5f);
	};
	self.On(Bus::onCalc피해량, smell);
	// The wrapper drops the extra argument of the preview event. It holds a copy of smell, because
	// the local is gone once this function returns while the handlers live on; a reference would
	// dangle.
	self.On(Bus::onCalc피해량예측, [smell](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		smell(attacker, victim, damage);
	});
}

static void 무모한일격(Skill &self) // through all armour, which becomes its own
{
	self.OnCausedByMe(Bus::on피해입힐예정,
	                  [](ActiveEntity *hit, int index) { hit->GetData(index)->AddProperty(DataEntity::방어도무시); });
	self.OnMine(Bus::onCalc피해입힐예측, [](Who *, Who *, ICombatTargetSelectable *, DataEntity *damage) {
		damage->AddProperty(DataEntity::방어도무시);
	});
	// Read from the damage after it was dealt: a final 40 with Value(0) at 25 gives 10 철갑. Blows
	// that land on its own side earn none.
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.IsTheirs(hit->대상캐릭터()))
			hit->AddSubEntity(
			    self.ActMyself()->Add효과부여(EffectID::철갑, self.PercentOf(hit->GetData(index)->FinalValue(), 0)),
			    index);
	});
}

static void Toughened(Skill &self) // a bigger body that hits harder
{
	MoreLife(self);
	self.On(Bus::on전투시작, [&self] { self.Owner()->GrantSelf({{EffectID::공격력, self.Value(1)}}); });
}

static bool IsFaithful(const Who &who)
{
	return who.speciesID() == SpeciesID::Zheral || who.speciesID() == SpeciesID::ZheralArchon;
}
static void 함께일때우린강하다(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Nothing here leaves the owner out, so a list of one means it stands alone. The gift is
		// Value(0) apiece, however many there are, but the rule belongs to a skill, so two holders
		// give it twice.
		const Characters faithful = GetSameSideAvailableWithCondition(self.Owner()->characterSide, IsFaithful);
		if(faithful.size() > 1)
			for(Who *each : faithful)
				Then(self.Owner(), each)->Add효과부여(EffectID::공격력, self.Value(0))->ApplyDataAndGraphic();
	});
}

// --- the archons

static void ByOwnWounds(Skill &self, Who *user, Who *, DataEntity *damage)
{
	damage->Add배수(MoreWhenHurt(*user, self.Value(2)));
}

// A share of the maximum life, so wounds don't make it cheaper. The percentage comes from the
// skill passed in: 자기희생 and 혈인증폭 bring their own.
static int Sacrifice(Skill &self) { return self.PercentOf(self.Owner()->최대생명력(), 0); }
static Node 자기희생(Skill &self, Who *user, Target *target)
{
	const int blood = Sacrifice(self);
	return Use(self, user, target->singleTarget)->Add방어도(blood)->AddSubEntity(PayLife(user, blood), 0);
}

static void 깨달은자(Skill &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.IsTheirs(hit->대상캐릭터()))
			hit->AddSubEntity(self.ActMyself()->Add회복(self.PercentOf(hit->GetData(index)->FinalValue(), 0)), index);
	});
}
static void 수혈(Skill &self) // what was taken goes to the weakest
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const int blood = PercentOfUp(hit->GetData(index)->총피해량(), self.Value(0));
		// The weakest is the one with the lowest share of life, not the lowest number. If there is
		// nobody to choose, no healing is added.
		if(Who *weakest = 생명력비율이가장낮은캐릭터(self.Owner()->characterSide, true))
			hit->AddSubEntity(Then(self.Owner(), weakest)->Add회복(blood), index);
	});
}

static void 상급혈술사(Skill &self) // nothing overloads
{
	// Two halves: the part of the price that comes from overload is taken off again, 3 with 1 of
	// overload becoming 2, and once a skill has been handled her overload is cleared before it can
	// build up.
	self.OnMine(Bus::onCalc스킬소모AP,
	            [](Who *, Skill *skill, DataEntity *cost) { cost->Add증가량(-skill->overloadCostAp()); });
	self.OnMine(Bus::on스킬사용_처리완료, [](Who *who, Skill *, Target *) { who->ResetAllOverload(); });
}

static void 즈랄엘리트(Skill &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// A blow that costs no life earns nothing here, whereas 즈랄의가르침 gives its 공격력 for the
		// damage event alone.
		if(hit->GetData(index)->LifeLost() > 0)
			hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::공격력, self.Value(0)), index);
	});
}

static void 혈인증폭(Skill &self) // everything it does is stronger by some blood, and costs as much
{
	// One handler serves damage, healing and armour, and adds a flat amount to the entry at hand:
	// with 200 maximum life and 10 percent, 20 more.
	const auto amplify = [&self](ActiveEntity *action, int index) {
		action->GetData(index)->Add증가량(Sacrifice(self));
	};
	self.OnCausedByMe(Bus::on피해입힐예정, amplify);
	self.OnCausedByMe(Bus::on회복할예정, amplify);
	self.OnCausedByMe(Bus::on방어도획득할예정, amplify);
	self.OnMine(Bus::onCalc피해입힐예측, [&self](Who *, Who *, ICombatTargetSelectable *, DataEntity *damage) {
		damage->Add증가량(Sacrifice(self));
	});
	// The price hangs on the action and not on the entries raised above. There is no entity here
	// to attach it to, so the payment is applied on the spot.
	self.OnMine(Bus::on전투행동, [&self](Who *who) { PayLife(who, Sacrifice(self))->ApplyDataAndGraphic(); });
}

static void WinHearts(Skill &) // once, as it learns to preach
{
	// Reaches those who are available when the skill is learned; a companion who joins later gains
	// nothing from it.
	for(Who *each : Party::availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each))
			for(int step = 0; step < 2; ++step)
				companion->Add친밀도();
}

static const SkillRow rows[] = {
    {.id = SkillID::Zheral_공격, .properties = 공격스킬로분류, .build = Strike},
    {.id = SkillID::Zheral_즈랄의가르침, .rule = 즈랄의가르침},
    {.id = SkillID::Zheral_피묻은기도, .build = 피묻은기도},
    {.id = SkillID::Zheral_살점찢기,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 살점찢기,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Zheral_산제물선포, .build = GiveThen<EffectID::무방비, EffectID::무기력>},
    {.id = SkillID::Zheral_자폭,
     .properties = 공격스킬로분류,
     .build = 자폭,
     .shown = {-1, -1},
     .preview = ByAllThatIsLeft},

    // what each of them may or may not learn
    {.id = SkillID::Zheral_찢어발기기, .properties = 공격스킬로분류 | 가변스킬임, .build = HitAll<EffectID::출혈>},
    {.id = SkillID::Zheral_믿음의방패,
     .properties = 가변스킬임,
     .build = 믿음의방패,
     .uses = {1, 전투시작및시간흐름시충전}},
    {.id = SkillID::Zheral_광분, .properties = 회복스킬로분류 | 가변스킬임, .build = 광분},
    {.id = SkillID::Zheral_저돌맹진,
     .properties = 공격스킬로분류 | 위치를이동시키는스킬임 | 가변스킬임,
     .build = StrikeToTheBack},
    {.id = SkillID::Zheral_죽음이함께한다, .properties = 가변스킬임, .rule = 죽음이함께한다},
    {.id = SkillID::Zheral_초재생, .properties = 가변스킬임, .rule = 초재생},
    {.id = SkillID::Zheral_맥동하는심장, .properties = 가변스킬임, .rule = 맥동하는심장},
    {.id = SkillID::Zheral_피다피, .properties = 가변스킬임, .rule = 피다피},
    {.id = SkillID::Zheral_단련된신체, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::견고>},
    {.id = SkillID::Zheral_무모한일격, .properties = 가변스킬임, .rule = 무모한일격},
    {.id = SkillID::Zheral_블런트마스터리, .properties = 가변스킬임, .rule = Toughened, .onTrain = FillNewLife},
    {.id = SkillID::Zheral_함께일때우린강하다, .properties = 가변스킬임, .rule = 함께일때우린강하다},

    // the archons
    {.id = SkillID::ZheralArchon_집정관의기도, .properties = 공격스킬로분류, .build = Strike, .pierces = true},
    {.id = SkillID::ZheralArchon_피의강타, .properties = 공격스킬로분류, .build = Strike, .preview = ByOwnWounds},
    {.id = SkillID::ZheralArchon_자기희생,
     .build = 자기희생,
     .costSprite = "Sprite/HP",
     .costText = [](Skill &self) { return std::to_string(Sacrifice(self)); }},
    {.id = SkillID::ZheralArchon_피의교리, .build = GiveAll<EffectID::출혈, EffectID::공격력>},
    {.id = SkillID::ZheralArchon_깨달은자, .rule = 깨달은자},
    {.id = SkillID::ZheralArchon_수혈, .properties = 가변스킬임, .rule = 수혈},
    {.id = SkillID::ZheralArchon_상급혈술사, .properties = 가변스킬임, .rule = 상급혈술사},
    {.id = SkillID::ZheralArchon_즈랄엘리트, .properties = 가변스킬임, .rule = 즈랄엘리트},
    {.id = SkillID::ZheralArchon_혈인증폭, .properties = 가변스킬임, .rule = 혈인증폭},
    {.id = SkillID::ZheralArchon_선교자, .properties = 가변스킬임, .onTrain = WinHearts},
    {.id = SkillID::ZheralArchon_블러드마스터리, .properties = 가변스킬임, .rule = Toughened},
};
static const Members<SkillRow> added(rows);
