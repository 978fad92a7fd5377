// Gilia, who answers every move that she sees through, and Croydon at her side, who works with his records.
#include "campaign/party.h"
#include "characters/monsters.h"
#include "core/tables/rows.h"
#include "effects/words.h"
#include "run/combat_target.h"
#include "skills/skill.h"

// --- her answers

static void Answer(Who &self, Who *user, const Data_Skill &skill, const Data_CombatTarget &target)
{
	using enum SkillID;
	// While she changes phase or is unable to act, the skill goes unanswered.
	if(self.HasEffect(EffectID::Inv_길리아_페이즈전환) || self.Is행동불가상태이상())
		return;
	// A single target counts as aimed at when the skill selects one; otherwise this stays null,
	// and the answers below choose for themselves.
	Who *aimedAt = target.targetType == CombatSelectConstraint::Type::SelectSingle ? target.singleTarget : nullptr;
	// The first match wins. A healing skill aimed at Croydon is met with 요새화, not with 상처헤집기, and
	// skilltype matters when nothing before it fits.
	if(aimedAt && aimedAt->characterID() == CharacterID::Croydon)
		self.HandleAction(Gilia_요새화, &self);
	else if(skill.Has(SkillProperty::회복스킬로분류))
		self.HandleAction(Gilia_상처헤집기, aimedAt ? aimedAt : self.GetSingleTarget_Auto());
	else if(skill.Has(SkillProperty::이동스킬로분류))
		self.HandleAction(Gilia_발목부수기, user);
	else if(skill.data.skilltype == 2)
		self.HandleAction(Gilia_무장해제, user);
	else
		self.HandleAction(skill.data.skilltype == 1 ? Gilia_요새화 : Gilia_몸풀기, &self);
}

// Every third skill shows her an opening, and each that is aimed at Croydon calls her.
static void 전사의극의(Effect &self)
{
	// The lambda is copied into the second handler below, because that one is called after this
	// function has returned and its locals are gone.
	const auto watch = [&self] { ActAsEffect(self)->Add효과부여(EffectID::빈틈감지, 3)->ApplyDataAndGraphic(); };
	self.On(Bus::on전투시작, watch);
	self.On(Bus::on스킬사용할예정_카운터체크, [&self, watch](Who *user, Data_Skill *skill, Data_CombatTarget *target) {
		Who &gilia = *self.target;
		if(!self.IsTheirs(user))
			return;
		// Taken off before the count is read, so the skill at hand is included: 3 goes to 2, 1 and
		// 0, and the third is answered.
		ActAsEffect(self)->Add효과회수(EffectID::빈틈감지, 1)->ApplyDataAndGraphic();
		const Who *aimedAt = target->singleTarget;
		const bool calls = target->targetType == CombatSelectConstraint::Type::SelectSingle && aimedAt &&
		                   aimedAt->characterID() == CharacterID::Croydon;
		const bool seesOpening = gilia.GetEffectValue(EffectID::빈틈감지) <= 0;
		// One answer, even if both reasons hold. A skill aimed at Croydon uses up a count like the
		// others, but doesn't by itself start the count anew.
		if(calls || seesOpening)
			Answer(gilia, user, *skill, *target);
		if(seesOpening)
			watch();
	});
}
static const EffectRow traits[] = {Trait(EffectID::전사의극의, 전사의극의)};
static const Members<EffectRow> addedTraits(traits);

// --- her fight

static void BreaksDown(Who &self)
{
	// Takes hold when a hit leaves her without life in her first phase. The mark for the change is
	// tested too, so that further hits don't bring her down again before her next turn.
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.현재생명력 > 0 || !self.HasEffect(EffectID::Inv_길리아_페이즈) ||
		   self.HasEffect(EffectID::Inv_길리아_페이즈전환))
			return;
		EndTheirTurn();
		const Node down = ActiveEntity::Create(ActiveEntity::Gilia_경직, &self, &self)
		                      ->Add효과부여(EffectID::Inv_길리아_페이즈전환, 1)
		                      ->AddSubEntity(self.ActMyself()->Add효과제거(EffectID::행동력), 0);
		// Croydon gets the same mark, which tells him in his own turn that she has changed.
		for(Who *each : OthersBeside(self))
			if(each->characterID() == CharacterID::Croydon)
				down->AddSubEntity(Then(&self, each)->Add효과부여(EffectID::Inv_길리아_페이즈전환, 1), 0);
		// All of this hangs on the hit that brought her down, at its index, and takes effect as
		// part of it.
		hit->AddSubEntity(down, index);
	});
}

static void Gilia(Who &self)
{
	using enum SkillID;
	if(self.HasEffect(EffectID::Inv_길리아_페이즈전환)) {
		// Both marks go before she acts. From then on her turns are the usual ones, and BreaksDown
		// no longer steps in when her life runs out.
		self.ActMyself()
		    ->Add효과제거(EffectID::Inv_길리아_페이즈)
		    ->Add효과제거(EffectID::Inv_길리아_페이즈전환)
		    ->ApplyDataAndGraphic();
		self.HandleAction(Gilia_폭주, &self);
		return self.HandleAction(Gilia_명예로운결투, PlayerCharacter());
	}
	// Read once, so that spending points in an action can't lead to a second one. More than 2
	// points, 2, 1 and 0 each have their own attack.
	const int points = self.GetEffectValue(EffectID::행동력);
	if(points > 2)
		self.HandleAction(Gilia_데들리스트라이크, self.GetSingleTarget_MostFront());
	else if(points == 2)
		self.HandleAction(Gilia_더블슬래시, self.GetSingleTarget_Auto());
	else if(points == 1)
		self.HandleAction(Gilia_횡베기, self.상대진영());
	else if(points == 0)
		self.HandleAction(Gilia_공격, self.GetSingleTarget_Auto());
}

// --- Croydon notes what the hero does, and makes it forgotten

static void Notes(Who *hero, Who &croydon, int skill)
{
	// The old note is removed first, so that the new number replaces it and isn't added to it.
	Then(&croydon, hero)
	    ->Add효과제거(EffectID::Inv_암막)
	    ->Add효과부여(EffectID::Inv_암막, skill)
	    ->ApplyDataAndGraphic();
}
static void CroydonStarts(Who &self)
{
	// -1 means that nothing is noted yet; Croydon's turn compares with it.
	Then(&self, PlayerCharacter())
	    ->Add효과부여(EffectID::Inv_암막, -1)
	    ->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::보호됨, 1), 0)
	    ->ApplyDataAndGraphic();
}
static void CroydonWatches(Who &self)
{
	self.On(Bus::on스킬사용, [&self](Who *user, Data_Skill *skill, Data_CombatTarget *) {
		if(user == PlayerCharacter())
			Notes(user, self, static_cast<int>(skill->id()));
	});
}
static void Croydon(Who &self)
{
	using enum SkillID;
	// Removes his own mark, so this turn comes once for each change. The prison needs more than
	// one opponent; against a single one the turn passes without an action.
	if(self.HasEffect(EffectID::Inv_길리아_페이즈전환)) {
		self.Act()->Add효과제거(EffectID::Inv_길리아_페이즈전환)->ApplyDataAndGraphic();
		if(AvailableCount(self.상대진영()) > 1)
			self.HandleAction(Croydon_허무의감옥, self.상대진영());
	} else if(PlayerCharacter()->GetEffectValue(EffectID::Inv_암막) != -1) {
		// Reached when a skill has been noted. With -1 he does nothing.
		self.HandleAction(Croydon_망각의파동, PlayerCharacter());
	}
}

static const CharacterRow rows[] = {
    {.id = CharacterID::Gilia,
     .cost = EffectID::행동력,
     .innate = {EffectID::전사의극의, EffectID::부러진검, EffectID::타오르는투지, EffectID::이동면역},
     .atStart = {{EffectID::Inv_길리아_페이즈}, {EffectID::Inv_빠른턴시작}, {EffectID::Inv_사망배틀이벤트}},
     .turn = Gilia,
     .rule = BreaksDown},
    {.id = CharacterID::Croydon,
     .innate = {EffectID::살아있는시체, EffectID::암막, EffectID::기절면역, EffectID::이동면역},
     .turn = Croydon,
     .onStartCombat = CroydonStarts,
     .rule = CroydonWatches},
};
static const Members<CharacterRow> added(rows);
