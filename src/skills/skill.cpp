/*
 * Joins a skill's row with its entry in the skill table, and answers from both what it costs, when
 * it can be used, whom it reaches and what action it makes. Costs and reach start from the table
 * and pass through the bus, where listeners can change them. The flags trained and obsolete decide
 * whether the skill itself listens: SetTrain enables it unless it is obsolete, and SetObsolete
 * disables it. Train and Lock add the row's one-time hooks to these, while Deserialize uses the
 * bare setters.
 */
#include "skills/skill.h"

#include "characters/character.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/numbers.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "effects/standing_rules.h"
#include "engine/failure.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

// The header declares this instantiation extern, so it has to be made in one source file, or the
// program doesn't link.
template class Members<SkillRow>;

static const SkillTableData &TableRow(SkillID id)
{
	const SkillTableData *data = Global_DataSheetLoader::Instance().GetTableData(id);
	if(!data)
		throw TarselException("the skill table has no row for " + NameOrNumber(id));
	return *data;
}

static ActiveEntityType ActionOf(SkillID id)
{
	// Built on the first call and then kept. Skill and action belong together by having the same
	// name. A skill without such a namesake is left out of the map and gets DataOnly.
	static const auto actions = [] {
		std::unordered_map<SkillID, ActiveEntityType> actions;
		for(const SkillID id : MembersOf<SkillID>())
			if(const auto action = ParseEnum<ActiveEntityType>(NameOf(id)))
				actions.emplace(id, *action);
		return actions;
	}();
	const auto action = actions.find(id);
	return action == actions.end() ? ActiveEntityType::DataOnly : action->second;
}

// Members are initialised in the order of their declaration, so data must stay declared before
// skillValues, which refers into it.
Data_Skill::Data_Skill(const SkillRow &row)
    : row(row), type(ActionOf(row.id)), data(TableRow(row.id)), skillValues(data.skillvalues)
{
}

Ref<Data_Skill> Data_Skill::Create(SkillID id)
{
	if(engine::InfoLogged())
		engine::Log("Create Skill : Tarsel.Combat.Skill_" + NameOrNumber(id));
	const SkillRow *row = Members<SkillRow>::Find(id);
	Ref<Data_Skill> skill;
	// The constructor throws when the table has no row, and skill then stays null. An identifier
	// without a SkillRow gets both messages below, a failed construction only the first.
	if(row)
		engine::Guarded([&] { skill = row->make ? row->make(*row) : new Data_Skill(*row); });
	if(!skill)
		engine::LogError("ID : " + NameOrNumber(id));
	if(!row)
		engine::LogError("There is no such skill.");
	return skill;
}

Data_Character *Data_Skill::Owner() const { return owner && owner->standIn ? owner->standIn : owner; }

// --- what it is

bool Data_Skill::IsActive() const { return data.isactiveskill; }
const std::vector<SkillID> &Data_Skill::prevSkills() const { return data.prevskills; }
std::optional<SkillID> Data_Skill::replacedSkill() const { return data.replacedskill; }
bool Data_Skill::스킬추천사용() const { return data.skilltype != -1; }

int Data_Skill::GetRandomSkillValue(int index1, int index2)
{
	// Next leaves out its upper bound, hence the 1: values 4 and 7 give Next(4, 8), which draws 4
	// to 7.
	return 개별스킬RandomClass()->Next(Value(index1), Value(index2) + 1);
}

// --- what it costs

int Data_Skill::defaultCostAP()
{
	// Held at 0 before the overload is added: a cost of 1 lowered by 3 counts as 0, and an
	// overload of 2 then makes it 2. CostNow has no such floor.
	return std::max(Hooked(data.actionpointrequired, Bus::CallOnCalc스킬기본소모AP, owner, this), 0);
}

int Data_Skill::overloadCostAp() const { return owner->GetSkillOverloadAmount(row.id); }
int Data_Skill::CostNow() { return Hooked(costAP(), Bus::CallOnCalc스킬소모AP, owner, this); }

int Data_Skill::costSP() { return Hooked(data.skillpointrequired, Bus::CallOnCalc스킬SP요구량); }

SkillCost Data_Skill::Cost(const std::optional<SkillCostRule> &rule) const
{
	if(!rule)
		return {};
	if(rule->count)
		return {rule->effect, rule->count(*this)};
	// A count function goes before a value, and a value before the fixed amount. Index 0 is a real
	// value, so only a negative one means that none is named.
	return {rule->effect, rule->value >= 0 ? Value(rule->value) : rule->amount};
}

bool Data_Skill::CanPay(const SkillCost &cost) const
{
	return !cost.effect || owner->GetEffectValue(*cost.effect) >= cost.amount;
}

bool Data_Skill::CanPay()
{
	return row.canPay ? row.canPay(*this) : CanPay(additionalCost()) && CanPay(secondAdditionalCost());
}

bool Data_Skill::isTempLocked() const { return !row.isNeverLocked && owner->IsSkillLocked(row.id); }

bool Data_Skill::UsableNow_WithoutUsableCount()
{
	return CanPay() && owner->현재행동력 >= CostNow() && !isTempLocked() && (!row.usable || row.usable(*this));
}

void Data_Skill::ResetUsableCount()
{
	if(useUsableCount())
		usableCount = usableCountMax();
}

// --- whether it is known

void Data_Skill::Bind()
{
	// Takes whatever arguments an event brings. refillsNow is asked when the event comes, not when
	// the skill is bound.
	const auto refill = [this](auto...) {
		if(!row.uses.refillsNow || row.uses.refillsNow(*this))
			ResetUsableCount();
	};
	switch(row.uses.refill) {
	case SkillUseCountResetPhase::충전되지않음:
		break;
	case SkillUseCountResetPhase::전투시작시충전:
		On(Bus::on전투시작전_외부효과부여, refill);
		break;
	case SkillUseCountResetPhase::휴식시충전:
		On(Bus::on휴식, refill);
		break;
	case SkillUseCountResetPhase::하루시작시충전:
		On(Bus::on하루시작, refill);
		break;
	case SkillUseCountResetPhase::상점방문시충전:
		On(Bus::on상점방문, refill);
		break;
	case SkillUseCountResetPhase::전투시작및시간흐름시충전:
		On(Bus::on전투시작전_외부효과부여, refill);
		On(Bus::on시간흐름, refill);
		break;
	}
	if(row.rule)
		row.rule(*this);
}

void Data_Skill::Unbound()
{
	Affector::Unbound();
	if(row.onEnd)
		row.onEnd(*this);
}

void Data_Skill::SetTrain()
{
	trained = true;
	if(!obsolete) // what was given back stays so when its class goes on
		Enable();
}

void Data_Skill::SetObsolete()
{
	obsolete = true;
	Disable();
}

void Data_Skill::Train()
{
	SetTrain();
	if(row.uses.fullWhenLearned)
		ResetUsableCount();
	if(row.onTrain)
		row.onTrain(*this);
}

void Data_Skill::Lock()
{
	SetObsolete();
	if(row.onLock)
		row.onLock(*this);
}

void Data_Skill::TemporaryDispose()
{
	// Only a skill that is available is put away, so the reset can't bring back one that was
	// already obsolete.
	if(!isAvailable() || tempObsolete)
		return;
	tempObsolete = true;
	SetObsolete();
}

void Data_Skill::ResetTemporaryDispose()
{
	if(!tempObsolete)
		return;
	// obsolete has to be cleared first, since SetTrain enables nothing while it is set.
	tempObsolete = obsolete = false;
	SetTrain();
}

void Data_Skill::InitRandomSeed(const Ref<Global_Random::RandomClass> &base)
{
	baseRandomClass = base;
	ownRandomClass = nullptr;
}

Global_Random::RandomClass *Data_Skill::개별스킬RandomClass()
{
	if(!baseRandomClass) // on the map, when there was no fight since the run was saved
		baseRandomClass = Global_Random::CreateInstance();
	if(!ownRandomClass)
		ownRandomClass = Global_Random::CreateInstance(baseRandomClass.get());
	return ownRandomClass.get();
}

// --- using it

int Data_Skill::range()
{
	// The other numbers are kinds of target, not distances, so the bus isn't asked about them. The
	// clamp keeps a reach from turning into such a kind: 2 raised by 2 would be 4, which the
	// switch below reads as one of the own side.
	if(data.range < 1 || data.range > 3)
		return data.range;
	return std::clamp(Hooked(data.range, Bus::CallOnCalc사거리, owner), 1, 3);
}

CombatSelectConstraint Data_Skill::GetSelectConstraint()
{
	if(row.aim)
		return row.aim(*this);
	switch(const int reach = range()) {
	case 0:
		return CombatSelectConstraint::SingleSelf();
	case 1:
	case 2:
	case 3:
		return CombatSelectConstraint::SingleOtherSideTargetable_WithRange(reach);
	case 4:
		return CombatSelectConstraint::SingleOurSideAvailable();
	case 5:
		return CombatSelectConstraint::AllOurSide();
	case 6:
		return CombatSelectConstraint::AllOtherSide();
	default:
		throw TarselNotImplementedException("사거리가 -1인데 타겟팅 함수를 오버라이드 하지않았음");
	}
}

ActiveEntity::Node Data_Skill::BuildAction(Data_Character *user, Data_CombatTarget *target)
{
	if(!row.build)
		throw std::logic_error("a passive skill is never used: " + NameOrNumber(row.id));
	return row.build(*this, user, target);
}

void Data_Skill::스킬사용후판정(Data_Character *user, Data_CombatTarget *target)
{
	if(row.afterUse)
		row.afterUse(*this, user, target);
}

int Data_Skill::ShownValue(int index) const
{
	return index >= 0 && index < static_cast<int>(skillValues.size()) ? skillValues[index] : 0;
}

const Data_Character *Data_Skill::FirstStruck(const Data_Character &victim)
{
	const Data_Character *first = nullptr;
	if(!victim.IsAvailable())
		return first;
	for(const Ref<Data_CombatTarget> &aimed : GetSelectConstraint().Targets(Owner())) {
		if(aimed->targetType == CombatSelectConstraint::Type::SelectSide && aimed->targetSide == victim.characterSide)
			return &victim;
		if(!aimed->singleTarget)
			continue;
		const Data_Character *struck = EffectControl::WhoDraws(Owner(), this, aimed->singleTarget);
		if(struck == &victim)
			return struck;
		// A hit that merely spreads is remembered, and the search goes on, because a later target
		// may lead to the victim itself, and that one is preferred.
		if(!first && row.shown.spreads && row.shown.spreads(*struck, victim))
			first = struck;
	}
	return first;
}

void Data_Skill::Calc스킬자체로직(Data_Character *user, Data_Character *target, DataEntity *data)
{
	if(row.pierces)
		data->AddProperty(DataEntity::방어도무시);
	if(row.preview)
		row.preview(*this, user, target, data);
}

// --- saving

std::string Data_Skill::Serialize() const
{
	// The state is 2 for outgrown plus 1 for trained, so 0 to 3. The 10 added to the uses makes at
	// least two digits: 3 uses are written as 13, none as 10.
	const bool isOutgrown = obsolete && !tempObsolete; // who is away for a while still knows it
	return std::to_string(static_cast<int>(row.id)) + '_' + std::to_string(isOutgrown * 2 + trained) + '_' +
	       std::to_string(std::max(usableCount, 0) + 10);
}

void Data_Skill::Deserialize(const std::vector<std::string_view> &tokens)
{
	const std::string_view state = tokens.at(1), count = tokens.at(2);
	// This is what the added 10 is for: a single digit can only be the old form. Its uses are not
	// known, so they start full, or at 0 for a skill without a limit.
	const bool old = count.size() == 1; // said whether it was obsolete, and nothing of its uses
	usableCount = old ? std::max(usableCountMax(), 0) : ToInt(count) - 10;
	if(state == "1" || (!old && state == "3"))
		SetTrain();
	if(old ? count == "1" : state == "2" || state == "3")
		SetObsolete();
}
