// The monsters of the forest, where the tower begins.
#include "campaign/party.h"
#include "characters/monsters.h"

using enum SkillID;

// --- creatures that keep to a rhythm

static void KnightBoar(Who &self)
{
	// Turn counts 1, 4 and 7 are for the attack, the two between them for itself.
	if(self.TurnCount() % 3 == 1)
		self.HandleAction(KnightBoar_공격, self.GetSingleTarget_Auto());
	else
		self.HandleAction(KnightBoar_짜증내기, &self);
}

static void Deeroth(Who &self)
{
	// The remainder sets a round of three: counts 1 and 4 take the first case, 2 and 5 the double
	// strike, 3 and 6 the default, which has a single target.
	switch(self.TurnCount() % 3) {
	case 1:
		return self.HandleAction(Deeroth_스톰프, self.상대진영());
	case 2:
		self.HandleAction(Deeroth_송곳뿌리, self.상대진영());
		return self.HandleAction(Deeroth_송곳뿌리, self.상대진영());
	default:
		return self.HandleAction(Deeroth_뿔찌르기, self.GetSingleTarget_MostFront());
	}
}

static void JTB(Who &self)
{
	// The crouch comes before all else: any value but 0 makes it stay, and it starts the fight
	// with 3. Rage is asked next, so a number is drawn when neither holds. From 60 up it picks the
	// body slam, below that the rocket punch, roughly 40 to 60.
	if(self.GetEffectValue(EffectID::웅크림) != 0)
		self.HandleAction_Stay();
	else if(self.GetEffectValue(EffectID::광포화) > 0)
		self.HandleAction(JTB_잭의분노, self.상대진영());
	else
		self.HandleAction(self.랜덤_행동->Next(0, 100) >= 60 ? JTB_잭의몸통박치기 : JTB_잭의로켓펀치,
		                  self.GetSingleTarget_Auto());
}

// --- the mad flower feeds on what it kills

static void MadFlower(Who &self)
{
	// The order decides when several hold: a flower in bloom chews even if it has 50 정기 or more.
	// With neither, each turn count divisible by 3 goes to 봉오리흔들기 and the others to the plain
	// attack.
	if(self.GetEffectValue(EffectID::개화) >= 1)
		self.HandleAction(MadFlower_씹어삼키기, self.GetSingleTarget_Auto());
	else if(self.GetEffectValue(EffectID::정기) >= 50)
		self.HandleAction(MadFlower_매드블라썸, self.상대진영());
	else
		self.HandleAction(self.TurnCount() % 3 == 0 ? MadFlower_봉오리흔들기 : MadFlower_공격,
		                  self.GetSingleTarget_Auto());
}

static void FeedsOnKills(Who &self)
{
	// The bus tells of other deaths too, so both the kind of action and its owner are compared;
	// another mad flower's meal doesn't heal this one. The healing hangs on the killing action at
	// the same index and so becomes part of it, instead of being applied by itself.
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		if(cause->type == ActiveEntity::MadFlower_씹어삼키기 && cause->주체캐릭터.get() == &self)
			cause->AddSubEntity(self.ActMyself()->Add회복(20), index);
	});
}

// --- Leylia, who may lose herself

static void LeyliaStarts(Who &self)
{
	// Both marks are gathered on one event and applied together. The second is given just when
	// is스칼렛 holds, and it is the one that Leylia compares with 6.
	ActiveEntity::Node marks = self.ActMyself()->Add효과부여(EffectID::Inv_사망배틀이벤트, 1);
	if(Global_CampaignData::캐릭터::is스칼렛())
		marks->Add효과부여(EffectID::Inv_레일리아잠식, 1);
	// Applied before the meditation, so that the action already finds the marks in place.
	marks->ApplyDataAndGraphic();
	self.HandleAction(Leylia_타락의명상, &self);
}

// Sets over when no meditation may follow the attack. The branch for 2 doesn't write it, so the
// caller has to pass it in as false.
static void LeyliaAttacks(Who &self, int fairies, bool &over)
{
	if(fairies == 3) {
		self.HandleAction(Leylia_암흑폭발, self.상대진영());
		// After the explosion she goes on to meditate in the same turn if she has 잠식; otherwise
		// her turn is over.
		over = !self.HasEffect(EffectID::잠식);
	} else if(fairies == 2) {
		self.HandleAction(Leylia_죽음의안개, self.상대진영());
	} else {
		self.HandleAction(Leylia_송곳뿌리, self.GetSingleTarget_Auto());
		// The first strike may have cost her own life or the hero's. Then neither the second
		// strike nor the meditation follows. The target is chosen anew for the second, since the
		// first may have changed who can be struck.
		over = self.IsDisposed() || PlayerCharacter()->IsDead();
		if(!over)
			self.HandleAction(Leylia_송곳뿌리, self.GetSingleTarget_Auto());
	}
}

static void Leylia(Who &self)
{
	// The test is for exactly 6, so 5 and 7 lead to an ordinary turn. At 6 both actions take the
	// place of the attack, and the return keeps the meditation at the end from being done twice.
	if(self.GetEffectValue(EffectID::Inv_레일리아잠식) == 6) {
		self.HandleAction(Leylia_타락의명상, &self);
		self.HandleAction(Leylia_잠식, &self);
		PlayCombatMusicLater(Sound_Combat::다크레일리아, 2.3f);
		return;
	}
	bool over = false;
	// Without 요정 there is no attack, over stays false, and the turn consists of the meditation
	// alone.
	if(const int fairies = self.GetEffectValue(EffectID::요정); fairies != 0)
		LeyliaAttacks(self, fairies, over);
	if(!over)
		self.HandleAction(Leylia_타락의명상, &self);
}

// --- mushrooms, whose colour says what they do next

static void Mushroam(Who &self)
{
	// Each colour has its own kind of target: red a single target, green its whole side, blue
	// itself. There is no default, so a compiler that checks switches over enums can point here
	// when a colour is added.
	switch(GetCurrentMushState(self)) {
	case MushState::Red:
		return self.HandleAction(Mushroam_공격, self.GetSingleTarget_Auto());
	case MushState::Green:
		return self.HandleAction(Mushroam_포자번식, self.characterSide);
	case MushState::Blue:
		return self.HandleAction(Mushroam_방어, &self);
	}
}

static void MushlordStarts(Who &self)
{
	Who *summons[2];
	// The loop variable is a reference to the pointer, so the assignment fills the array itself.
	for(Who *&summoned : summons)
		summoned = Summon(self, CharacterID::Mushroam);
	// Summon can come back with null, hence a test before each colouring. One may fail while the
	// other succeeds, and the first place stays the red one.
	if(summons[0])
		SetMushColor(*summons[0], MushState::Red);
	if(summons[1])
		SetMushColor(*summons[1], MushState::Blue);
	// Shown after the colours are set; the array goes along as it is, empty places included.
	ShowSummons(self, ActiveEntity::Mushlord_머쉬롬소환, ActiveEntity::Mushroam_소환완료, summons);
}

static void Mushlord(Who &self)
{
	const MushState state = GetCurrentMushState(self);
	// Out of spores, it bursts in its present colour, and this goes before summoning. With a spore
	// left, the turn goes on below.
	if(self.GetEffectValue(EffectID::포자) < 1) {
		switch(state) {
		case MushState::Red:
			return self.HandleAction(Mushlord_빨강포자폭발, self.상대진영());
		case MushState::Green:
			return self.HandleAction(Mushlord_초록포자폭발, self.characterSide);
		case MushState::Blue:
			return self.HandleAction(Mushlord_파랑포자폭발, self.characterSide);
		}
	}
	// Above 25 life, so not at 25 itself, it tries for a helper. If Summon gives null, the turn
	// isn't lost but falls through to the usual move of its colour.
	if(self.현재생명력 > 25)
		if(Who *summoned = Summon(self, CharacterID::Mushroam, false))
			return self.HandleAction(Mushlord_머쉬롬소환, summoned);
	switch(state) {
	case MushState::Red:
		return self.HandleAction(Mushlord_공격, self.GetSingleTarget_Auto());
	case MushState::Green:
		return self.HandleAction(Mushlord_포자대번식, self.characterSide);
	case MushState::Blue:
		return self.HandleAction(Mushlord_방어, &self);
	}
}

// --- those who carry gold in place of blood

static void GoldMushroamStarts(Who &self)
{
	// The gold equals the life it has at this moment: 30 life gives 30 금광. Later wounds don't
	// change the number given here.
	ActiveEntity::Node gold = self.ActMyself()->Add효과부여(EffectID::금광, self.현재생명력);
	// 도망 is for one that stands with the enemy; on the other side it gets the gold alone.
	if(self.characterSide == CharacterSide::Enemy)
		gold->Add효과부여(EffectID::도망, 3);
	gold->ApplyDataAndGraphic();
}

static void GrantGold(Who &self) { self.GrantSelf({{EffectID::금광, self.현재생명력}}); }

// One that stood ready before the fight has lost what it was created with.
static void GrantGoldAgain(Who &self)
{
	// Without this test, one that still has its gold from onCreate would be granted it twice.
	if(!self.HasEffect(EffectID::금광))
		GrantGold(self);
}

// --- popos, which grow up in the middle of a fight

static void GoldPopo(Who &self)
{
	// Odd turn counts are for itself, even ones for the whole opposing side.
	if(self.TurnCount() % 2 == 1)
		self.HandleAction(GoldPopo_번쩍번쩍, &self);
	else
		self.HandleAction(GoldPopo_금화폭풍, self.상대진영());
}

// --- who they are

static const CharacterRow rows[] = {
    {.id = CharacterID::Treant, .innate = {EffectID::식물}, .turn = ItselfThenAttack<Treant_날카로운껍질, Treant_공격>},
    {.id = CharacterID::OldTreant,
     .innate = {EffectID::식물},
     .turn = ItselfThenAttack<OldTreant_날카로운껍질, OldTreant_공격>},
    {.id = CharacterID::KnightBoar, .cost = EffectID::투지, .atStart = {{EffectID::투지, 2}}, .turn = KnightBoar},
    {.id = CharacterID::JTB,
     .cost = EffectID::충전,
     .innate = {EffectID::튜라늄코어, EffectID::과부하},
     .atStart = {{EffectID::웅크림, 3}, {EffectID::Inv_JTB웅크림}},
     .luck = true,
     .turn = JTB},
    {.id = CharacterID::Leylia,
     .cost = EffectID::요정,
     .innate = {EffectID::식물, EffectID::타락한엘프, EffectID::이동면역},
     .turn = Leylia,
     .onStartCombat = LeyliaStarts},
    {.id = CharacterID::MadFlower,
     .cost = EffectID::정기,
     .innate = {EffectID::식물, EffectID::뾰족함, EffectID::봉오리},
     .turn = MadFlower,
     .rule = FeedsOnKills},
    {.id = CharacterID::Deeroth, .innate = {EffectID::식물, EffectID::살아있는뿌리}, .turn = Deeroth},

    {.id = CharacterID::Mushroam,
     .innate = {EffectID::식물, EffectID::변덕},
     .turn = Mushroam,
     .onGraphic = ShowFirstMushColor},
    {.id = CharacterID::Mushlord,
     .cost = EffectID::포자,
     .innate = {EffectID::식물, EffectID::포자변환, EffectID::포자주머니},
     .turn = Mushlord,
     .onStartCombat = MushlordStarts,
     .onGraphic = [](Who &self) { ShowMushColor(self, MushState::Green); }},
    {.id = CharacterID::GoldMushroam,
     .innate = {EffectID::식물},
     .turn = OnItself<GoldMushroam_번쩍번쩍>,
     .onStartCombat = GoldMushroamStarts},

    {.id = CharacterID::Popo_Egg, .cost = EffectID::정기, .innate = {EffectID::부화}, .turn = OnItself<Popo_Egg_방어>},
    {.id = CharacterID::Popo_Hatchling,
     .cost = EffectID::정기,
     .innate = {EffectID::성장},
     .turn = OnItself<Popo_Hatchling_무럭무럭>},
    {.id = CharacterID::Popo, .turn = ItselfThenAttack<Popo_자연의섭리, Popo_공격>},
    {.id = CharacterID::GoldPopo_Egg,
     .cost = EffectID::정기,
     .innate = {EffectID::부화},
     .turn = OnItself<GoldPopo_Egg_방어>,
     .onCreate = GrantGold,
     .onStartCombat = GrantGoldAgain},
    {.id = CharacterID::GoldPopo_Hatchling,
     .cost = EffectID::정기,
     .innate = {EffectID::성장},
     .turn = OnItself<GoldPopo_Hatchling_무럭무럭>,
     .onCreate = GrantGold,
     .onStartCombat = GrantGoldAgain},
    {.id = CharacterID::GoldPopo, .turn = GoldPopo, .onCreate = GrantGold, .onStartCombat = GrantGoldAgain},
};
static const Members<CharacterRow> added(rows);
