// The lines that an action leaves in the log.
#include "artifacts/artifact.h"
#include "characters/active_entity.h"
#include "characters/character.h"
#include "core/enum_names.h"
#include "core/korean.h"
#include "engine/log.h"
#include "items/consumable.h"

// The acting thing is looked for from the most specific on. A node of an effect, an artifact or an
// item can carry 주체캐릭터 too, as the one it comes from, so the character is asked last. If nobody
// acts, the name is empty.
static std::string NameOf(const ActiveEntity &action)
{
	if(action.주체소모품)
		return action.주체소모품->ToString();
	if(action.주체효과)
		return action.주체효과->ToString();
	if(action.주체유물)
		return action.주체유물->ToString();
	return action.주체캐릭터 ? action.주체캐릭터->ToString() : std::string();
}

void ActiveEntity::LogAction() const
{
	// Stands before the root check because ShowMoves() and ApplyTeleport() hang moves as children,
	// which would otherwise leave no line.
	if(주체캐릭터 && type == 이동)
		engine::Log("[Data] " + 주체캐릭터->ToString() + " 이동");
	if(!isRoot)
		return;
	if(주체소모품) {
		engine::Log("[Data]-----" + 주체소모품->ToString() + " 의 효과 발동");
	} else if(주체캐릭터 && type != DataOnly) {
		const std::string name = NameOrNumber(type);
		// Keeps what follows the last underscore: Warrior_공격 becomes 공격. Without an underscore
		// rfind() gives npos, npos + 1 wraps to 0, and the whole name stays.
		engine::Log("[Data]-----" + 주체캐릭터->ToString() + "의 " + name.substr(name.rfind('_') + 1));
	}
}

void ActiveEntity::LogData(const DataEntity &datum) const
{
	using Type = DataEntity::Type;
	// An empty name gets no particle, so the line of a node on which nobody acts begins without a
	// subject.
	const std::string name = ::NameOf(*this),
	                  who = name.empty() ? name : name + std::string(TextConstructor::Get이or가(name));
	const Data_Character *target = 대상캐릭터();
	const std::string whom = target ? target->ToString() : "NULL", amount = std::to_string(datum.FinalValue());
	std::string line;
	switch(datum.type) {
	case Type::피해량:
		line = who + ' ' + whom + "에게 " + amount + "의 피해를 입힘.";
		break;
	case Type::회복량:
		line = who + ' ' + whom + "의 생명력을 " + amount + " 회복";
		break;
	case Type::방어도:
		line = who + ' ' + whom + "에게 " + amount + "의 방어도를 부여함.";
		break;
	case Type::생명력직접대입:
		line = who + ' ' + whom + "의 생명력을 " + amount + "로 지정.";
		break;
	case Type::방어도직접대입:
		line = who + ' ' + whom + "의 방어도를 " + amount + "로 지정.";
		break;
	case Type::AP변동:
		line = who + ' ' + whom + "의 AP를 " + amount + "만큼 변동.";
		break;
	case Type::SP변동:
		line = "플레이어의 SP가 " + amount + "만큼 변동됨.";
		break;
	case Type::유물수치변동:
		line = "유물 " + name + " 수치를 " + amount + "만큼 변경. (" + std::to_string(datum.유물변화.before) + "에서 " +
		       std::to_string(datum.유물변화.after) + "으로 변동됨)";
		break;
	case Type::효과부여:
	case Type::효과회수:
	case Type::효과제거: {
		// Without an effect there is neither a name nor a stack count to write, so the datum
		// leaves no line.
		if(!datum.ref효과)
			return;
		const std::string effect = datum.ref효과->ToString(), stacks = std::to_string(datum.ref효과->EffectAmount());
		const std::string it = effect + std::string(TextConstructor::Get을or를(effect));
		if(datum.type == Type::효과부여)
			line = (datum.is효과무효 ? "(무효화)" : "") + who + ' ' + whom + "에게 " + it + ' ' + stacks + " 부여.";
		else
			line = who + ' ' + whom + "의 " + it + (datum.type == Type::효과회수 ? ' ' + stacks + " 제거." : " 제거");
		break;
	}
	default:
		// Types without a case, such as 이동, 경험치 or 금화수치변동, are applied without a line of their
		// own.
		return;
	}
	engine::Log("[Data] " + line);
}
