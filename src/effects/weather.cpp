// Weather and night: they lie on the party as it walks, and on everybody in a fight.
#include "campaign/environment.h"
#include "campaign/skill_tree.h"
#include "core/ids/scene_type.h"
#include "core/ids/skill_id.h"
#include "core/scene_manager.h"
#include "effects/words.h"
#include "run/combat_position.h"
#include "skills/skill.h"

// --- in a fight

static bool Strikes(Effect &self, int percent) { return self.luck->Next(0, 100) < percent; }

static void 강우(Effect &self) // the carrier's own blows go astray
{
	// The roll marks only the datum at index, so the rest of the same action can still land. 폭풍우
	// uses this rule as well.
	self.OnByMe(Bus::on피해입힐예정_빗나감체크, [&self](ActiveEntity *hit, int index) {
		if(Strikes(self, 10))
			hit->GetData(index)->빗나감(true);
	});
}

// Some turns begin with trouble.
template <int percent, EffectID... effects> static void Troubles(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// One roll decides for the whole list: 짙은안개 gives both its effects in one action or
		// neither.
		if(!Strikes(self, percent))
			return;
		Node gift = ActAsEffect(self);
		(gift->Add효과부여(effects, 1), ...);
		gift->ApplyDataAndGraphic();
	});
}

static void 폭염(Effect &self)
{
	self.OnMine(Bus::on개별턴시작전처리_기력페널티부여시점, [&self](Who *) {
		if(Strikes(self, 70))
			ActAsEffect(self)->Add효과부여(EffectID::현기증, 1)->ApplyDataAndGraphic();
	});
}

// The longer it lasts the more it bites, until it stuns even those who resist.
static void 눈보라(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// Read before this turn's stack is added, and used twice: with 4 stacks the cold does 20
		// damage and has 4 chances in 100 to stun.
		const int frostbite = self.target->GetEffectValue(EffectID::동상);
		Node cold = ActAsEffect(self)->Add효과부여(EffectID::동상, 1)->Add피해(5 * frostbite);
		// The resistance is taken off ahead of the stun in the same action, or it could turn the
		// stun away.
		if(Strikes(self, frostbite))
			cold->AddSubEntity(ActAsEffect(self)->Add효과제거(EffectID::기절저항)->Add효과부여(EffectID::기절, 1), 0);
		cold->ApplyDataAndGraphic();
	});
}

static void 암전(Effect &self)
{
	CriticalHitsOnMe(self, [](DataEntity &chance) { chance.Add증가량(10); });
	self.OnMine(Bus::onCalc사거리, [](Who *, DataEntity *range) { range->Add증가량(-1); });
}

// --- over the party

static bool IsFelt() { return Global_CampaignData::환경::기상효과상태() != 0; }

template <EffectID weather> static void BringsWeather(Effect &self)
{
	// The answer counts as the number of stacks, 1 or 0, and 0 gives nothing. It is asked for each
	// one who comes, so a latecomer gets the weather of that moment.
	GivesAllWhoCome(self, weather, [](const Who &) { return IsFelt(); });
}

// Lightning in every other round, on anybody's place. The hero may know how to keep it off the party.
static void Lightning(Effect &self)
{
	// note says whether the weather was felt as the fight began, so weather that sets in later
	// brings no lightning. The roll comes last and is drawn only if the rest holds.
	if(!IsFelt() || !self.note || !Strikes(self, 50))
		return;
	// The place is drawn before the hero's skill is asked, so a bolt kept off the party is lost
	// for that round and doesn't go to an enemy.
	const Data_CombatPosition place =
	    self.luck->Next(0, 2) == 0 ? Data_CombatPosition::RandomEnemy() : Data_CombatPosition::RandomAlly();
	const Who *struck = place.대상캐릭터();
	if(struck && struck->characterSide == CharacterSide::Ally &&
	   Global_CampaignData::스킬트리::IsAvailable(SkillID::ArchMage_실용마법))
		return;
	ActiveEntity::Create(ActiveEntityType::DataOnly, &self, place, nullptr)
	    ->Add피해(8)
	    ->Add효과부여(EffectID::취약, 1)
	    ->ApplyDataAndGraphic();
}
static void BringsStorm(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여, [&self] {
		self.note = IsFelt();
		self.luck = {};
	});
	BringsWeather<EffectID::폭풍우>(self);
	self.On(Bus::on전체턴시작, [&self] { Lightning(self); });
}

// Night may fall, and end, in the middle of a fight.
static void SetDarkness(bool isDark)
{
	if(Global_SceneManager::CurrentScene() != SceneType::Combat)
		return;
	// One empty action carries everybody's change, so that all are applied together.
	Node change = ActiveEntity::Create(PlayerCharacter())->Add추상이벤트();
	for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
		for(const Ref<Who> &each : GetSameSideAll(side))
			if(each && !each->IsDisposed()) {
				Node its = ActiveEntity::Create(each.get());
				change->AddSubEntity(isDark ? its->Add효과부여(EffectID::암전, 1) : its->Add효과제거(EffectID::암전),
				                     0);
			}
	change->ApplyDataAndGraphic();
}
static void BringsNight(Effect &self)
{
	// Reaches those already in a fight; the line below only serves the start of a fight and those
	// who join.
	SetDarkness(true);
	GivesAllWhoCome(self, EffectID::암전, [](const Who &) { return 1; });
}

// The Outer_ rows hand out the fighters' rows above them. 폭풍우 shares its rule with 강우, since its
// lightning comes from BringsStorm.
static const EffectRow rows[] = {
    {EffectID::강우, 절대적, 반영구지속, 강우, OfThePlace},
    {EffectID::폭풍우, 절대적, 반영구지속, 강우, OfThePlace},
    {EffectID::안개, 절대적, 반영구지속, Troubles<20, EffectID::당황>, OfThePlace},
    {EffectID::짙은안개, 절대적, 반영구지속, Troubles<20, EffectID::당황, EffectID::이동불가>, OfThePlace},
    {EffectID::더위, 절대적, 반영구지속, Troubles<20, EffectID::허비>, OfThePlace},
    {EffectID::폭염, 절대적, 반영구지속, 폭염, OfThePlace},
    {EffectID::눈보라, 절대적, 반영구지속, 눈보라, OfThePlace},
    {EffectID::암전, 절대적, 반영구지속, 암전, OfThePlace},

    {EffectID::Outer_강우, None, 반영구지속, BringsWeather<EffectID::강우>},
    {EffectID::Outer_폭풍우, None, 반영구지속, BringsStorm},
    {EffectID::Outer_안개, None, 반영구지속, BringsWeather<EffectID::안개>},
    {EffectID::Outer_짙은안개, None, 반영구지속, BringsWeather<EffectID::짙은안개>},
    {EffectID::Outer_더위, None, 반영구지속, BringsWeather<EffectID::더위>},
    {EffectID::Outer_폭염, None, 반영구지속, BringsWeather<EffectID::폭염>},
    {EffectID::Outer_암전, None, 반영구지속, BringsNight, Shown, [](Effect &) { SetDarkness(false); }},
};
static const Members<EffectRow> added(rows);
