/*
 * Builds effects from their table rows, keeps their amounts, and ties each one to the bus while it
 * is active. GetNewEffect finds the row and makes the object. Active sets the carrier before it
 * enables the effect, and Bind then subscribes the way it expires and the row's own rule. Merge
 * and Collect alter nothing but the amount: whoever calls them must ask is효과전부회수됨 afterwards and
 * take the effect away.
 */
#include "effects/effect.h"

#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/world.h"
#include "characters/words.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/tile_type.h"
#include "core/tables/key.h"
#include "engine/log.h"
#include "run/combat_set.h"

#include <algorithm>
#include <array>

// The header declares this instantiation extern, so exactly one source file has to provide it.
template class Members<EffectRow>;

namespace {

// In the order in which a group is searched.
constexpr EffectID 화상류[] = {EffectID::화상, EffectID::업화};
constexpr EffectID 기절류[] = {EffectID::기절, EffectID::혼절};
constexpr EffectID 기상효과[] = {EffectID::강우, EffectID::폭풍우, EffectID::안개,  EffectID::짙은안개,
                                 EffectID::더위, EffectID::폭염,   EffectID::눈보라};
constexpr EffectID 은신류[] = {EffectID::죽은척, EffectID::Inv_섀도우뱃_숨어있음};
constexpr EffectID 도발류[] = {EffectID::도발, EffectID::결투, EffectID::요새, EffectID::수호자, EffectID::표적};

}

std::span<const EffectID> EffectsOf(EffectType type)
{
	switch(type) {
	case EffectType::화상류:
		return 화상류;
	case EffectType::기절류:
		return 기절류;
	case EffectType::기상효과:
		return 기상효과;
	case EffectType::은신류:
		return 은신류;
	case EffectType::도발류:
		return 도발류;
	case EffectType::None:
		break;
	}
	// Reached for None, and for a number outside the enumeration, since the switch has no default.
	throw TarselNotImplementedException("None 타입으로 호출하지마라.");
}

EffectType TypeOf(EffectID effectID)
{
	for(EffectType type :
	    {EffectType::화상류, EffectType::기절류, EffectType::기상효과, EffectType::은신류, EffectType::도발류})
		if(std::ranges::count(EffectsOf(type), effectID))
			return type;
	return EffectType::None;
}

Ref<Effect> Effect::GetNewEffect(EffectID effectID, int effectAmount)
{
	// A fight makes the same few all the time.
	static std::array<const EffectRow *, 256> lately{};
	// Identifiers that are 256 apart share a slot, as 3 and 259 do, so the identifier in the row
	// is compared before the slot is believed. A failed search leaves null here, and the next call
	// searches again.
	const EffectRow *&row = lately[static_cast<unsigned>(effectID) % lately.size()];
	if(!row || row->id != effectID)
		row = Members<EffectRow>::Find(effectID);
	if(!row) {
		engine::LogError("ID : " + NameOrNumber(effectID));
		engine::LogError("There is no such effect.");
		return nullptr;
	}
	return row->make ? row->make(*row, effectAmount) : new Effect(*row, effectAmount);
}

Effect::Effect(const EffectRow &row, int amount)
    : row(row), amount(Has(row.properties, EffectProperty::중첩가능) ? Kept(amount) : 1)
{
}

Data_Character *Effect::Owner() const { return target ? target : Global_CampaignData::캐릭터::PlayerCharacter(); }

// A boon driven below zero harms.
bool Effect::is부정적인효과() const
{
	if(Is(EffectProperty::부정적영향))
		return !IsStackable() || amount > 0;
	return IsStackable() && amount < 0;
}

bool Effect::HoldsForAll() const
{
	// With nobody there, all_of is true, and so is the answer.
	return IsOfThePlace() &&
	       std::ranges::all_of(Everybody(), [this](const Who *each) { return each->HasEffect(id()); });
}

bool Effect::is효과전부회수됨() const
{
	// An effect that may go negative ends at exactly 0, or not at all by its amount if 0 is
	// allowed too. Others end below 1, or below 0 if Zeroable: 3 less 3 ends a plain one, while a
	// Zeroable one stays.
	if(is음수가능())
		return !Zeroable() && amount == 0;
	return amount < (Zeroable() ? 0 : 1);
}

std::string Effect::ToString() const
{
	const bool isSeen = ShowAtUI() || is고유특성() || is타이틀효과(); // those two in tooltips
	return isSeen ? EnumExtension::DataSheetName(row.id) : NameOrNumber(row.id);
}

void Effect::Change(int by)
{
	// The sum is made in long long, so that 2147483647 and 1 more does not overflow before Kept
	// sees it. The callback compares what was kept, so a change that Kept undoes goes unreported.
	const int before = amount;
	amount = Kept(static_cast<long long>(amount) + by);
	if(amount != before && row.onValueChange)
		row.onValueChange(*this, before, amount);
}

void Effect::Merge(const Effect &other)
{
	if(IsStackable())
		Change(other.amount);
}

void Effect::Collect(const Effect &other)
{
	if(IsStackable())
		Change(-other.amount);
	else
		amount = 0;
}

void Effect::Active(Data_Character *effectTarget)
{
	target = effectTarget;
	Enable();
}

void Effect::Dispose()
{
	// A second call does nothing, so onDispose runs once for each time the effect was enabled.
	if(!IsEnabled())
		return;
	if(row.onDispose)
		row.onDispose(*this);
	Disable();
}

void Effect::DecreaseSelf(int stacks) const { Act()->Add효과회수(row.id, stacks)->ApplyDataAndGraphic(); }
void Effect::DeleteSelf() const { Act()->Add효과제거(row.id)->ApplyDataAndGraphic(); }

// How it passes by itself, and its own rule.
void Effect::Bind()
{
	using PartyEffects = Global_CampaignData::캐릭터::전역효과;
	const auto decrease = [this](auto) { DecreaseSelf(); };
	const auto remove = [this](auto) { DeleteSelf(); };
	// Decrease takes one stack, so 3 stacks last for three such moments; remove takes the effect
	// away whatever its amount.
	switch(row.duration) {
	case EffectDurationType::반영구지속:
		break;
	case EffectDurationType::N턴후회수_진영턴시작:
		OnMine(Bus::on팀별턴시작_효과회수시점, decrease);
		break;
	case EffectDurationType::N턴후회수_개별턴시작:
		OnMine(Bus::on개별턴시작_효과회수시점, decrease);
		break;
	case EffectDurationType::N턴후회수_개별턴종료:
		OnMine(Bus::on개별턴종료_효과회수시점, decrease);
		break;
	case EffectDurationType::N턴후회수_상대진영턴종료:
		OnTheirs(Bus::on팀별턴종료, decrease);
		break;
	case EffectDurationType::이번턴종료시회수_개별턴:
		OnMine(Bus::on개별턴종료_효과회수시점, remove);
		break;
	case EffectDurationType::다음턴시작시회수_진영턴:
		OnMine(Bus::on팀별턴시작_효과회수시점, remove);
		break;
	case EffectDurationType::타일이벤트시작: // tiles without a fight count as the party comes to them
		On(Bus::on전투시작, [this] {
			if(Global_CampaignData::월드::currentCombatSet()->tileType != TileType::RandomEvent)
				PartyEffects::Sub효과(id(), 1);
		});
		break;
	case EffectDurationType::N시간후회수:
		// The hours that have passed are taken as stacks: 8 stacks less 3 hours leave 5.
		On(Bus::on시간흐름_효과회수시점, [this](int hours) { PartyEffects::Sub효과(id(), hours); });
		break;
	}
	if(row.rule)
		row.rule(*this);
}
