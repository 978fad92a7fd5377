/*
 * Turns an ID or a saved string into an item and carries it through its use. Create joins the row
 * written in code with the data of the table, and a lack of either is a failure. UseRefusal tells
 * whether the item may be used now, and the two constraint methods on whom. ForceUse then asks for
 * a target or goes straight on. UseOnWorld and UseInCombat take the item out of the bag first and
 * then call the CallAffect methods, which raise events before and after the row's own function.
 */
#include "items/consumable.h"

#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/statistics.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/constants.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/numbers.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "events/in_world_events.h"
#include "run/combat.h"
#include "run/dialogue.h"

// The header declares this instantiation extern, so it has to be made in exactly one place, here.
template class Members<ConsumableRow>;

using Master_Combat::CombatInstance;

static TarselException NotFound(ConsumableID id)
{
	return TarselException("정의된 소모품을 찾을 수 없음. ID : " + NameOrNumber(id));
}

static const ConsumableTableData &TableRow(ConsumableID id)
{
	const ConsumableTableData *data = Global_DataSheetLoader::Instance().GetTableData(id);
	if(!data)
		throw NotFound(id);
	return *data;
}

// Members are initialised in the order of their declaration, so data must stay declared before
// values, which refers into it. All three are references: the row and the table have to outlive
// the item.
Consumable::Consumable(const ConsumableRow &row) : row(row), data(TableRow(row.id)), values(data.consumablevalues) {}

Ref<Consumable> Consumable::Create(ConsumableID id)
{
	if(engine::InfoLogged())
		engine::Log("Create Consumable : Tarsel.Consumable_" + NameOrNumber(id));
	const ConsumableRow *row = Members<ConsumableRow>::Find(id);
	if(!row)
		throw NotFound(id);
	return new Consumable(*row);
}

Ref<Consumable> Consumable::Create(std::string_view serialized)
{
	// Only what stands before the first underscore is read, so "12" and "12_x" both give item 12.
	return Create(static_cast<ConsumableID>(ToInt(Split(serialized, '_').at(0))));
}

Rarity Consumable::rarity() const { return data.rarity; }
std::string Consumable::ToString() const { return EnumExtension::DataSheetName(row.id); }
// The factor starts at 1 and Add계수 adds to it: after 0.5 is added, an amount of 10 becomes 15.
int Consumable::Scale(int amount) const { return ToWhole(effect계수 * static_cast<float>(amount)); }

int Consumable::만찬Value() const { return Hooked(Value(1), Bus::CallOnCalc만찬효과); }

// --- whether and on whom

std::string_view Consumable::UseRefusal()
{
	// The item's own reason goes first, so its notice wins over the general ones.
	if(row.refusal)
		if(const std::string_view notice = row.refusal(*this); !notice.empty())
			return notice;
	if(!data.isusableinworld && !data.isusableincombat) // food waits for the feast
		return CONSTKEY::MSG_소모품사용불가;
	switch(Global_SceneManager::CurrentScene()) {
	case SceneType::World:
		if(!data.isusableinworld)
			return CONSTKEY::MSG_전투중에만사용가능;
		return GetWorldSelectConstraint().Targets().empty() ? CONSTKEY::MSG_타겟없음 : "";
	case SceneType::Combat: {
		if(!data.isusableincombat)
			return CombatInstance::_combatIsEnd ? CONSTKEY::MSG_소모품사용불가 : CONSTKEY::MSG_전투중사용불가;
		if(Dialogue::IsShowing()) // whoever speaks waits for an answer
			return CONSTKEY::MSG_현재수행불가;
		const Data_Character *user = CombatInstance::_focusedCharacter.get();
		// Once the fight has ended, turns no longer matter. Until then it must be the allies'
		// turn, with a character in focus.
		if(!CombatInstance::_combatIsEnd && !(CombatInstance::_isAllyTurn && user))
			return CONSTKEY::MSG_아군턴에만사용가능;
		// user is tested again because after the end of a fight the check above lets a missing one
		// through.
		return CombatInstance::_canUseConsumable && user && user->row.playedByUser ? "" : CONSTKEY::MSG_현재수행불가;
	}
	default:
		return CONSTKEY::MSG_에러;
	}
}

WorldSelectConstraint Consumable::GetWorldSelectConstraint()
{
	if(row.aimOnWorld)
		return row.aimOnWorld(*this);
	// An item usable in the world must bring its own aimOnWorld; without one it fails here rather
	// than finding no target.
	if(data.isusableinworld)
		throw TarselNotImplementedException("오버라이드및 구현 바람");
	return WorldSelectConstraint::None();
}

CombatSelectConstraint Consumable::GetSelectConstraint()
{
	if(row.aimInCombat)
		return row.aimInCombat(*this);
	// Potions need no aimInCombat: during a fight they work on the user alone, afterwards on any
	// one available on our side.
	if(Has(ConsumableProperty::Potion))
		return CombatInstance::_combatIsEnd ? CombatSelectConstraint::SingleOurSideAvailable()
		                                    : CombatSelectConstraint::SingleSelf();
	if(data.isusableincombat)
		throw TarselNotImplementedException("오버라이드및 구현 바람");
	return CombatSelectConstraint::None();
}

// --- using it

void Consumable::ForceUse()
{
	if(Global_SceneManager::CurrentScene() == SceneType::Combat) {
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_OpenDescriptionUI_Consumable, this);
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_OpenTargetSelectUI_Consumable, this);
	} else if(Global_SceneManager::CurrentScene() == SceneType::World) {
		const WorldSelectConstraint aim = GetWorldSelectConstraint();
		// With nothing to choose, the first target is taken. The list must not be empty then,
		// which UseRefusal checks beforehand in the world.
		if(aim.IsAvailable())
			Global_UIEventSystem::Call_UIEvent(UIEventID::World_OpenTargetSelectUI_Consumable, this);
		else
			UseOnWorld(aim.Targets().front());
	}
}

// Only now does it count: until then the player may think better of it.
void Consumable::UseUp()
{
	Global_CampaignData::소모품::소모품제거(this);
	Global_CampaignData::누적기록::UpdateData_ConsumedConsumable(row.id);
}

void Consumable::UseOnWorld(Data_Character *target)
{
	// The bag may hold the last reference, and UseUp takes the item out of it. This one keeps the
	// item alive until its effect is done.
	const Ref<Consumable> keep = this;
	UseUp();
	CallAffectOnWorld(target);
}

void Consumable::UseInCombat(Data_CombatTarget *target)
{
	const Ref<Consumable> keep = this;
	Global_GraphicInterpreter::CancelWait(); // the fight goes on, whether or not there is something to see
	UseUp();
	CallAffectOnCombat(target);
}

bool Consumable::BecomesMana() const
{
	return Has(ConsumableProperty::Scroll) && Global_CampaignData::유물::Has유물(ArtifactID::마도서);
}

void Consumable::ThrowAway()
{
	const Ref<Consumable> keep = this;
	// The scroll is replaced and the method ends here, so CallOn소모품버림 isn't called for it.
	if(BecomesMana())
		return Global_CampaignData::소모품::ReplaceTo마나포션From스크롤(this);
	Global_CampaignData::소모품::소모품제거(this);
	Global_InWorldEventSystem::CallOn소모품버림(this);
}

static void PlayUseSound(const Consumable &item)
{
	if(item.Has(ConsumableProperty::Potion))
		Sound_Global::Instance->PlayPotionSound();
	else if(item.Has(ConsumableProperty::Scroll))
		Sound_Global::Instance->PlayScrollSound();
}

void Consumable::CallAffectOnWorld(Data_Character *target)
{
	Bus::CallOn소모품사용할예정(this);
	if(row.onWorld)
		row.onWorld(*this, target);
	Bus::CallOn소모품사용(this);
	Bus::CallOn월드소모품사용(this);
	PlayUseSound(*this);
}

void Consumable::CallAffectOnCombat(Data_CombatTarget *target)
{
	Bus::CallOn소모품사용할예정(this);
	if(row.onCombat)
		row.onCombat(*this, *target);
	Bus::CallOn소모품사용(this);
	// In a fight, using an item also counts as an action of the focused character.
	Bus::CallOn전투행동(CombatInstance::_focusedCharacter.get());
	PlayUseSound(*this);
}

void Consumable::CallAffectOnSpecialWay()
{
	// Raises the general events only, not those of the world or of combat, and plays no sound.
	Bus::CallOn소모품사용할예정(this);
	if(row.onSpecialWay)
		row.onSpecialWay(*this);
	Bus::CallOn소모품사용(this);
}

void Consumable::CallOnGetConsumable()
{
	if(row.onGet)
		row.onGet(*this);
}
