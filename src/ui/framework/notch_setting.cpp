// Stands beside a SafeArea: whether that keeps clear of the device's notch is up to the player.
#include "account/settings.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/safe_area.h"

class NotchSetting final : public engine::Component {
public:
	void OnCreate() override
	{
		Global_UIEventSystem::Register_UIEvent(UIEventID::Share_노치대응, this, &NotchSetting::Refresh);
		Refresh();
	}

private:
	void Refresh()
	{
		engine::SafeArea &area = *GetObject().Get<engine::SafeArea>();
		area.sideways = Global_UserData::설정::notch;
		area.Fit();
	}
};
static const engine::ComponentType<NotchSetting> type{"NotchSetting"};
