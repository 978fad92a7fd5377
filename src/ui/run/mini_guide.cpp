// A page that explains a rule when it first matters. Several wait for each other, and a fight waits for all of them.
#include "ui/run/mini_guide.h"

#include "core/ids/mini_guide_type.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "ui/framework/interface_base.h"

#include <deque>
#include <iterator>

// Shows one guide page at a time and queues the others. An event leads to Enqueue, which opens the
// screen, or appends the type to the queue while a page is showing. Closing a page sends the
// oldest waiting type through Enqueue again, so pages come in the order they were asked for.
static const engine::ComponentType<UI_MiniGuide> screenType{"UI_MiniGuide"};

std::string UI_MiniGuide::GetTextKey(MiniGuideType type)
{
	// The type is the index, so the order must follow the enum: 0 gives DICE, 14 gives RANKGAME. A
	// negative value wraps to a huge index and ends at NOTICE_ERROR like one that is too large.
	static constexpr const char *keys[] = {"DICE",       "AP",         "OVERCHARGE", "STAMINAALERT", "VERYLOWSTAMINA",
	                                       "LONGCOMBAT", "NIGHT",      "SLEEP",      "UPGRADE",      "ALLY",
	                                       "DEADLY",     "MAGNACARTA", "NIGHTFIGHT", "SLEEPY",       "RANKGAME"};
	const auto index = static_cast<std::size_t>(type);
	return index < std::size(keys) ? keys[index] : "NOTICE_ERROR";
}

void UI_MiniGuide::Show(MiniGuideType type)
{
	_currentGuideType = type;
	const std::string key = GetTextKey(type);
	_guideImage->SetPicture("Guide/" + key);
	_txtGuide->SetText(KeyExtension::GetText("MINIGUIDE_" + key));
}

class Interface_MiniGuide final : public Interface_Base<UI_MiniGuide> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Global_EnqueueMiniGuide, &Interface_MiniGuide::Enqueue);
	}
	void OnRefObjectClosed() override
	{
		if(_guideQueue.empty())
			return;
		const MiniGuideType next = _guideQueue.front();
		_guideQueue.pop_front();
		Enqueue(next);
	}

private:
	void Enqueue(MiniGuideType type)
	{
		if(IsShowing())
			return _guideQueue.push_back(type);
		Open();
		_refObject->Show(type);
	}
	std::deque<MiniGuideType> _guideQueue;
};
static const engine::ComponentType<Interface_MiniGuide> controllerType{"Interface_MiniGuide"};
