/*
 * Turns an hour into the angle of a hand and a picture for the dial, and sends out a tooltip about
 * it. The hand follows the hour of the rules and the picture the hour that is seen, so the two may
 * differ. InitTime sets both at once, while RefreshTime lets the hand glide.
 */
#include "ui/hud/clock.h"

#include "campaign/environment.h"
#include "core/format.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/ui/image.h"
#include "ui/hud/tooltip_data.h"

static const engine::ComponentType<Graphic_Clock> type{"Graphic_Clock"};

void Graphic_Clock::Describe(engine::Fields &fields)
{
	fields("dial", _dial);
	fields("dials", _dials);
}

float Graphic_Clock::HourhandDegree(int currentTime)
{
	// Hour 3 gives -90 degrees; an hour past 11 puts the hand back at 0.
	return currentTime > 11 ? 0 : -360 * static_cast<float>(currentTime) / 12;
}

void Graphic_Clock::SetBGImmediately(int currentTime)
{
	// Hours 0 to 5 take the first picture, 6 and 7 the second, later ones the third.
	_dial->SetPicture(_dials.at(currentTime < 6 ? 0 : currentTime < 8 ? 1 : 2));
}

void Graphic_Clock::InitTime(int currentTimeForSystem, int currentTimeForGraphic)
{
	_hourhand->SetRotation(HourhandDegree(currentTimeForSystem));
	SetBGImmediately(currentTimeForGraphic);
}

void Graphic_Clock::RefreshTime(int currentTimeForSystem, int currentTimeForGraphic)
{
	// A turn still under way would go on pulling the hand towards the old hour.
	engine::Tweens::Stop(*_hourhand);
	RotateTo(*_hourhand, HourhandDegree(currentTimeForSystem), 1)->InRealTime();
	SetBGImmediately(currentTimeForGraphic);
}

void Graphic_Clock::ShowTooltip()
{
	const Global_DataSheetLoader &data = Global_DataSheetLoader::Instance();
	// Outside the World scene the key becomes COMBATCLOCK_DAY or COMBATCLOCK_NIGHT.
	const std::string key = std::string(Global_SceneManager::CurrentScene() == SceneType::World ? "" : "COMBAT") +
	                        (Global_CampaignData::환경::is밤() ? "CLOCK_NIGHT" : "CLOCK_DAY");
	const Data_Tooltip tooltip(
	    data.GetNameByKey(key),
	    Format(data.GetDescriptionByKey(key), Global_CampaignData::환경::currentTime(), _remainTurn), std::nullopt,
	    false);
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow, tooltip, GetObject().Position());
}
