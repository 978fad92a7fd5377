#include "artifacts/words.h"

#include "core/ui_event_id.h"

void Fired(Artifact &self) { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물효과발동, &self); }

void Count(Artifact &self, int change) { Counts(self, change)->ApplyDataAndGraphic(); }

void StartsAnewEachFight(Artifact &self)
{
	self.On(Bus::on전투종료, [&self] { Count(self, -self.value); });
}
