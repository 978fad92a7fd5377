// The monsters of the caves: beasts with hard shells, the Goku tribe, golems, and what lives in the dark.
#include "characters/figure.h"
#include "characters/monsters.h"

using enum SkillID;

// --- those who gather strength for a great blow

static void DarkFire(Who &self)
{
	// HandleAction is given either one character or a whole side as its target: here itself, or
	// everybody opposite.
	if(self.GetEffectValue(EffectID::요력) < 1)
		self.HandleAction(DarkFire_방어, &self);
	else
		self.HandleAction(DarkFire_어둠삼키기, self.상대진영());
}

static void Tonze(Who &self)
{
	// The great blow is tested first, so from 투지 2 on it goes before guarding somebody.
	if(self.GetEffectValue(EffectID::투지) > 1)
		self.HandleAction(Tonze_매스임팩트, self.상대진영());
	else if(GuardsSomebody(self))
		self.HandleAction(Tonze_길목막기, &self);
	else
		self.HandleAction(Tonze_공격, self.GetSingleTarget_Auto());
}

static void StoneGolem(Who &self)
{
	if(self.GetEffectValue(EffectID::분노) > 1)
		self.HandleAction(StoneGolem_거암의지진, self.상대진영());
	else
		self.HandleAction(StoneGolem_바위던지기, self.GetSingleTarget_Auto());
}

static void GiantTonze(Who &self)
{
	if(self.GetEffectValue(EffectID::분노) > 1)
		self.HandleAction(GiantTonze_벽돌다지기, self.characterSide);
	else
		self.HandleAction(GiantTonze_공격, self.GetSingleTarget_Auto());
}
// The row hands this to onStartCombat, so it runs once as the fight begins, before the first turn.
static void GiantTonzeStarts(Who &self)
{
	for(int i = 0; i < 2; ++i)
		Summon(self, CharacterID::Tonze);
	self.HandleAction(GiantTonze_톤즈소환, self.characterSide);
}

// --- the Goku tribe

static void Goku_Worker(Who &self)
{
	if(self.GetEffectValue(EffectID::죽은척) != 0)
		return self.HandleAction_Stay();
	// Here the mark means that the trick has been used, so playing dead is chosen only without it,
	// at two fifths of its life or less, such as 7 of 20.
	if(LifeLeft(self) <= 0.4f && !self.HasEffect(EffectID::Inv_고쿠족일꾼_죽은척))
		return self.HandleAction(Goku_Worker_죽은척하기, &self);
	// Already at the back or unable to move, it has no step to take and attacks instead.
	if(self.GetOurSingle_MostBack() == &self || self.GetEffectValue(EffectID::이동불가) > 0)
		return self.HandleAction(Goku_Worker_공격, self.GetSingleTarget_MostBack());
	StepBack(self);
	// The target is looked up after the step, so it is whoever stands last by then, possibly the
	// worker itself.
	self.HandleAction(Goku_Worker_기회살피기, self.GetOurSingle_MostBack());
}

static void Goku_Fighter(Who &self)
{
	// Unlike the worker's, this mark means that the shout is still to come. The row grants it at
	// the start, and TakeMark removes it after the shout; otherwise the shout would be repeated on
	// each turn at low life.
	if(LifeLeft(self) <= 0.3f && self.HasEffect(EffectID::Inv_고쿠족투사_투사의고함)) {
		self.HandleAction(Goku_Fighter_투사의고함, self.상대진영());
		TakeMark(self, EffectID::Inv_고쿠족투사_투사의고함);
	} else if(self.GetEffectValue(EffectID::분노) > 1) {
		self.HandleAction(Goku_Fighter_방어, &self);
	} else {
		self.HandleAction(Goku_Fighter_공격, self.GetSingleTarget_MostBack());
	}
}

static void Goku_Shaman(Who &self) // left alone, it marks two places and curses them in its next turn
{
	// Company is tested before the mark, so the curse isn't cast while somebody stands beside the
	// shaman, even if it has been prepared.
	if(!OthersBeside(self).empty())
		self.HandleAction(Goku_Shaman_해골흔들기, self.GetSingleTarget_MostBack());
	else if(self.HasEffect(EffectID::Inv_고쿠족주술사_커스스트라이크))
		self.HandleAction(Goku_Shaman_커스스트라이크, self.상대진영());
	else
		self.HandleAction(Goku_Shaman_주문외우기, &self);
}

static void Goku_Chief(Who &self)
{
	if(self.GetEffectValue(EffectID::분노) > 2)
		return self.HandleAction(Goku_Chief_야만의함성, self.characterSide);
	// Index 1 is the middle place. If nobody there is available, the result is null and the
	// automatic target takes over.
	Who *inTheMiddle = GetIfAvailable(self.상대진영(), 1);
	self.HandleAction(Goku_Chief_곤봉내려치기, inTheMiddle ? inTheMiddle : self.GetSingleTarget_Auto());
}

// --- the crystal golem, whose crack shows where its next wave begins

static void Crack(Who &self) { self.GrantSelf({{EffectID::Inv_카운트용공용, self.랜덤_타겟팅->Next(1, 3)}}); }

static void CrystalGolem(Who &self)
{
	// Turn counts 1 and 2 send a wave, 3 strengthens the core, 4 and 5 send waves again. Turns
	// lost to stun aren't counted, so they delay the rhythm and don't skip a step.
	const int turn = self.TurnCount() % 3;
	if(turn == 0)
		self.HandleAction(CrystalGolem_코어강화, &self);
	else
		self.HandleAction(self.GetEffectValue(EffectID::Inv_카운트용공용) == 1 ? CrystalGolem_순행 : CrystalGolem_역행,
		                  self.상대진영());
	// The new crack comes after the action, so that this turn's wave still follows the crack the
	// player saw. At remainder 2 none is made, because the next turn strengthens the core and
	// sends no wave.
	if(turn != 2)
		Crack(self);
}

// --- the shadow bat hides behind the others, until they have fallen

static bool HasCover(const Who &bat)
{
	// Other bats give no cover, or two of them would hide behind each other. Neither does a bearer
	// of 불사의: its undying state lasts while somebody else is available on its side, so the bat's
	// own presence would keep it up.
	return HasAvailableWithCondition(bat.characterSide, [](const Who &each) {
		return each.characterID() != CharacterID::ShadowBat && !each.HasEffect(EffectID::불사의);
	});
}
static bool IsHidden(const Who &bat) { return bat.GetEffectValue(EffectID::Inv_섀도우뱃_숨어있음) > 0; }

static Node Appears(Who &bat)
{
	// Only builds the action and leaves applying it to the caller: ShadowBat applies it at once,
	// AppearsAfterTheLast hangs it below a killing action. Removing the mark here is what makes
	// IsHidden false.
	const Node reveal =
	    ActiveEntity::Create(ActiveEntity::ShadowBat_드러냄, &bat, &bat)->Add효과제거(EffectID::Inv_섀도우뱃_숨어있음);
	OnEach(reveal, 0, GetSameSideAvailable(bat.상대진영()),
	       [&bat](Who *each) { return Then(&bat, each)->Add효과부여(EffectID::당황, 5); });
	return reveal->AddSubEntity(bat.ActMyself()->Add효과부여(EffectID::광포화, 5), 0);
}

static void ShadowBatStarts(Who &self)
{
	// Without cover the bat starts in the open, as there would be nobody whose death could reveal
	// it.
	if(HasCover(self) && self.characterSide == CharacterSide::Enemy) // who goes with the party fights for it
		self.GrantSelf({{EffectID::Inv_섀도우뱃_숨어있음}});
}
static void ShadowBat(Who &self)
{
	if(IsHidden(self) && !HasCover(self)) // the others have fled
		Appears(self)->ApplyDataAndGraphic();
	// Asked again because the reveal above may just have ended the hiding; the bat then attacks in
	// the same turn.
	if(IsHidden(self))
		self.HandleAction(ShadowBat_흡혈, self.characterSide);
	else
		self.HandleAction(ShadowBat_하이퍼소닉레이지, self.상대진영());
}
static void AppearsAfterTheLast(Who &self)
{
	self.On(Bus::on사망, [&self](Who *dead, ActiveEntity *cause, int index) {
		// The bat's own death is left out, and IsHidden keeps later deaths from revealing it a
		// second time.
		if(dead != &self && dead->characterSide == self.characterSide && IsHidden(self) && !HasCover(self))
			cause->AddSubEntity(Appears(self), index);
	});
}

// --- a book that shields the others, and shows its other face once it is left alone

static void CodexUmbra(Who &self)
{
	if(OthersBeside(self).empty()) {
		// While this mark lasts, the shielding branch below stays closed, even if somebody joins
		// the book later.
		self.GrantSelf({{EffectID::Inv_카운트용공용}});
		if(self.graphic)
			self.graphic->PlayCue("Alone");
	} else if(self.GetEffectValue(EffectID::Inv_카운트용공용) < 1 && self.TurnCount() % 2 == 1) {
		// The pick draws from the book's own targeting luck, which keeps it repeatable for a given
		// seed. Even turn counts fall through to the attack.
		return self.HandleAction(CodexUmbra_미지의언어,
		                         GetRandomAvailableCharacter(self.characterSide, self.랜덤_타겟팅.get(), false));
	}
	self.HandleAction(CodexUmbra_모독, self.GetSingleTarget_Auto());
}

// --- who they are

static const CharacterRow rows[] = {
    {.id = CharacterID::DarkFire, .cost = EffectID::요력, .innate = {EffectID::요물}, .turn = DarkFire},
    {.id = CharacterID::Rockster,
     .innate = {EffectID::갑각},
     .turn = HardensThenAttacks<Rockster_껍질굳히기, Rockster_공격>},
    {.id = CharacterID::Tyracco,
     .innate = {EffectID::악동, EffectID::무리사냥},
     .luck = true,
     .turn = InPack<Tyracco_공룡박치기, Tyracco_불시의일격, Tyracco_공격, Tyracco_티라코호출>},
    {.id = CharacterID::Tonze,
     .species = SpeciesID::DefensiveMonster,
     .cost = EffectID::투지,
     .innate = {EffectID::고중량, EffectID::단단함, EffectID::출혈면역},
     .turn = Tonze},
    {.id = CharacterID::GiantTonze,
     .cost = EffectID::분노,
     .innate = {EffectID::매우단단함, EffectID::출혈면역},
     .turn = GiantTonze,
     .onStartCombat = GiantTonzeStarts},
    {.id = CharacterID::StoneGolem,
     .cost = EffectID::분노,
     .innate = {EffectID::지각변동, EffectID::단단함, EffectID::출혈면역, EffectID::중독면역},
     .turn = StoneGolem},
    {.id = CharacterID::CrystalGolem,
     .innate = {EffectID::반응형크리스탈, EffectID::이동면역},
     .atStart = {{EffectID::Inv_카운트용공용}},
     .turn = CrystalGolem},

    {.id = CharacterID::Goku_Worker, .innate = {EffectID::겁쟁이, EffectID::영악함}, .turn = Goku_Worker},
    {.id = CharacterID::Goku_Fighter,
     .cost = EffectID::분노,
     .innate = {EffectID::영악함},
     .atStart = {{EffectID::Inv_고쿠족투사_투사의고함}},
     .turn = Goku_Fighter},
    {.id = CharacterID::Goku_Shaman, .innate = {EffectID::영악함, EffectID::망자의저주}, .turn = Goku_Shaman},
    {.id = CharacterID::Goku_Chief,
     .cost = EffectID::분노,
     .innate = {EffectID::야만},
     .turn = Goku_Chief,
     .onStartCombat = OnItself<Goku_Chief_우두머리의도발>},

    {.id = CharacterID::RedToothSpider,
     .cost = EffectID::분노,
     .innate = {EffectID::호전성, EffectID::발악, EffectID::붉은송곳니},
     .atStart = {{EffectID::Inv_이빨거미_발악}},
     .turn = AsSpider<RedToothSpider_깨물기, RedToothSpider_식사준비, RedToothSpider_발악>},
    {.id = CharacterID::ShadowBat,
     .innate = {EffectID::어둠속의눈},
     .turn = ShadowBat,
     .onStartCombat = ShadowBatStarts,
     .rule = AppearsAfterTheLast,
     .bannedTitles = {EffectID::불사의}},
    {.id = CharacterID::CodexUmbra, .innate = {EffectID::그림자의힘}, .turn = CodexUmbra},
};
// Constructing this static object hands the rows over at start-up; nothing here needs its name.
static const Members<CharacterRow> added(rows);
