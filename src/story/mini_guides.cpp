#include "story/mini_guides.h"

#include "core/ids/mini_guide_type.h"
#include "core/local_save.h"
#include "core/ui_event_id.h"

static void Queue(MiniGuideType guide)
{
	if(Global_LocalSaveLoadHelper::MiniGuideChecker::NeedToShowGuide(guide))
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_EnqueueMiniGuide, guide);
}

void Global_MiniGuideChecker::Check_On데들리() { Queue(MiniGuideType::데들리); }
