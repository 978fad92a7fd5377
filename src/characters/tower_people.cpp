// Those who keep the tower running, and a few who have lost their way in it.
#include "campaign/party.h"
#include "characters/monsters.h"

using enum SkillID;

// --- Quen, who never strikes herself

static void QuenFalls(Who &self)
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// A hit that leaves her 1 life or more changes nothing. At 0 or below the turn is cut
		// short first, and her fall is then hung under the same datum of the hit, so that it plays
		// as its consequence.
		if(self.현재생명력 >= 1)
			return;
		EndTheirTurn();
		hit->AddSubEntity(Shows(ActiveEntity::Quen_사망, &self), index);
	});
}
static void Quen(Who &self)
{
	self.HandleAction(self.GetEffectValue(EffectID::쿠엔블링크) != 0 ? Quen_주문외우기 : Quen_개안, &self);
}

// --- the Doctor has come for one patient only

static void DoctorStarts(Who &self)
{
	self.GrantSelf({{EffectID::Inv_사망배틀이벤트}});
	// Set outside this fight's own effects, in the campaign's global ones, whereas the line above
	// marks only the Doctor himself.
	Global_CampaignData::캐릭터::전역효과::Add효과(EffectID::Outer_Inv_닥터플래그, 1);
}
static void Doctor(Who &self)
{
	// Not an else branch: the repair comes on top of the turn's own action. With 40 life in turn 2
	// he repairs himself and then still fires at the player. The limit is 49 points of life, not a
	// share, and from stage 2 on this is skipped.
	if(self.GetEffectValue(EffectID::Inv_닥터변신단계) <= 1 && self.현재생명력 <= 49)
		self.HandleAction(Doctor_자가수리, &self);
	// The modules follow a fixed order by turn. From turn 4 on no branch fits, which leaves the
	// repair above as the only thing he may do.
	if(self.TurnCount() == 1)
		self.HandleAction(Doctor_지지모듈, &self);
	else if(self.TurnCount() == 2)
		self.HandleAction(Doctor_정지장발사, PlayerCharacter());
	else if(self.TurnCount() == 3)
		self.HandleAction(Doctor_정비모듈, &self);
}

// --- caretakers go by the words that they have gathered

static void Numan(Who &self)
{
	// Comes before the count of words, so that while this effect lasts the number gathered does
	// not matter.
	if(self.HasEffect(EffectID::Inv_주문외우기))
		return self.HandleAction(Numan_마나피어스, self.상대진영());
	// The number of words picks the skill: 0 concentrates, 1 shoots at one target, 2 strikes the
	// one in front, 3 recites. A count of 4 or more falls to default, and the turn passes without
	// an action.
	switch(self.GetEffectValue(EffectID::주문)) {
	case 0:
		return self.HandleAction(Numan_정신집중, &self);
	case 1:
		return self.HandleAction(Numan_마나미사일, self.GetSingleTarget_Auto());
	case 2:
		return self.HandleAction(Numan_마나버스트, self.GetSingleTarget_MostFront());
	case 3:
		return self.HandleAction(Numan_주문외우기, &self);
	default:
		return;
	}
}
static CharacterRow Caretaker(CharacterID id)
{
	return {.id = id, .cost = EffectID::주문, .innate = {EffectID::뉴먼모델E}, .turn = Numan};
}

// --- cubes

static void TutoCube(Who &self)
{
	// Strictly less than half: 25 of 50 still attacks, 24 repairs.
	if(LifeLeft(self) < 0.5f)
		self.HandleAction(TutoCube_수리, &self);
	else
		self.HandleAction(TutoCube_공격, self.GetSingleTarget_Auto());
}

// The order matters: the effect stores these numbers, and the draw at the end of a turn works on
// them. A sixth colour would also need both % 5 and the range of the draw changed.
enum CubeState { Red, Blue, Green, Black, White }; // its colour says what it does next

static void Cube(Who &self)
{
	// Copying does not use up the turn, as the colour's action follows below. A cube copies only
	// when it stands alone on its side and was not itself created this turn.
	if(!self.HasEffect(EffectID::Inv_큐브_이번턴생성됨) && OthersBeside(self).empty())
		self.HandleAction(Cube_복제, &self);
	switch(self.GetEffectValue(EffectID::Inv_큐브컬러) % 5) {
	case Red:
		return self.HandleAction(Cube_공격, self.GetSingleTarget_Auto());
	case Blue:
		return self.HandleAction(Cube_방어, &self);
	case Green:
		return self.HandleAction(Cube_회복, &self);
	case Black:
		return self.HandleAction(Cube_섬멸, self.상대진영());
	case White:
		return self.HandleAction(Cube_자가점검, &self);
	default:
		return;
	}
}
static void CubeMultiplies(Who &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Blue first, so that the stored colour is set before any turn reads it. A cube that
		// already has company makes no copy here.
		SetCubeColor(self, Blue)->ApplyDataAndGraphic();
		if(OthersBeside(self).empty())
			CloneCube(self)->ApplyDataAndGraphic();
	});
	// This mark is what Cube() asks for before it copies. It is taken off again as a team's turn
	// starts, in the listener below.
	self.OnMine(Bus::on전투중캐릭터생성,
	            [&self](Who *) { self.Act()->Add효과부여(EffectID::Inv_큐브_이번턴생성됨, 1)->ApplyDataAndGraphic(); });
	self.OnMine(Bus::on팀별턴시작_효과회수시점, [&self](CharacterSide) {
		self.Act()->Add효과제거(EffectID::Inv_큐브_이번턴생성됨)->ApplyDataAndGraphic();
	});
	AsMyTurnEnds(self, [&self] { // never the colour that it had
		// Draws from 0 to 3 are spread over the four other colours by skipping the present one.
		// With now at 2, the draws 0, 1, 2, 3 become 0, 1, 3, 4.
		const int now = self.GetEffectValue(EffectID::Inv_큐브컬러) % 5, drawn = self.랜덤_행동->Next(0, 4);
		SetCubeColor(self, drawn < now ? drawn : drawn + 1)->ApplyDataAndGraphic();
	});
}

// --- a chest that bites

static void MimicStarts(Who &self)
{
	// The amount is its life at this moment. A mimic that starts with 60 gets 60, and this line
	// does not follow later wounds.
	self.GrantSelf({{EffectID::금광, self.현재생명력}});
	self.HandleAction(Mimic_포효, &self);
}
static void Mimic(Who &self)
{
	// Odd turns lick and even turns bite, so the first turn is a lick.
	self.HandleAction(self.TurnCount() % 2 == 1 ? Mimic_핥기 : Mimic_깨물기, self.GetSingleTarget_Auto());
}

// --- who they are

static void StandsThere(Who &) {}

static const CharacterRow rows[] = {
    {.id = CharacterID::Quen,
     .cost = EffectID::주문,
     .innate = {EffectID::기절면역, EffectID::이동면역},
     .atStart = {{EffectID::Inv_사망배틀이벤트}},
     .turn = Quen,
     .rule = QuenFalls},
    {.id = CharacterID::Doctor,
     .innate = {EffectID::이동면역, EffectID::기절면역, EffectID::출혈면역},
     .turn = Doctor,
     .onStartCombat = DoctorStarts},

    Caretaker(CharacterID::E_129),
    Caretaker(CharacterID::E_213),
    Caretaker(CharacterID::E_111),
    {.id = CharacterID::TutoCube,
     .innate = {EffectID::청소용로봇, EffectID::자가수리},
     .atStart = {{EffectID::System_Inv_미니가이드과부하}},
     .turn = TutoCube},
    {.id = CharacterID::Cube,
     .innate = {EffectID::큐브알고리즘, EffectID::복제모듈},
     .luck = true,
     .turn = Cube,
     .rule = CubeMultiplies},

    {.id = CharacterID::Mimic, .turn = Mimic, .onStartCombat = MimicStarts},

    // seen in the story, but never in a fight of their own
    {.id = CharacterID::HologramCroydon, .turn = StandsThere},
    {.id = CharacterID::HologramHarkins, .turn = StandsThere},
    {.id = CharacterID::Gilia_Warrior, .turn = StandsThere},
    {.id = CharacterID::Gilia_Numan, .turn = StandsThere},
};
static const Members<CharacterRow> added(rows);
