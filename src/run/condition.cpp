/*
 * Runs the conditions in turn until one refuses; the returned key is both verdict and notice, so
 * none is asked twice per check.
 */
#include "run/condition.h"

#include "core/ui_event_id.h"

std::string Data_Condition::FirstRefusal() const
{
	for(const Tarsel_ConditionDelegate &condition : conditions)
		if(std::string refusal = condition(); !refusal.empty())
			return refusal;
	return {};
}

bool Data_Condition::ConditionCheckWithNotice() const
{
	const std::string refusal = FirstRefusal();
	if(!refusal.empty())
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_ShowMsg, refusal);
	return refusal.empty();
}
