// A page that explains a rule when it first matters. Several wait for each other, and a fight waits for all of them.
#include "characters/interpreter.h"
#include "core/format.h"
#include "core/ids/mini_guide_type.h"
#include "core/local_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/image.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/hyper_text.h"

#include <deque>
#include <iterator>
#include <optional>

class UI_MiniGuide final : public UI_Base {
public:
	void Show(MiniGuideType type);
	void Dispose(std::function<void()> onEndDispose) override
	{
		Global_LocalSaveLoadHelper::MiniGuideChecker::SetAsShowed(_currentGuideType);
		_hold.reset();
		UI_Base::Dispose(std::move(onEndDispose));
	}
	static std::string GetTextKey(MiniGuideType type); // a part of its text's key, and of its picture's path

private:
	engine::Child<engine::Image> _guideImage{this, "Picture"};
	engine::Child<HyperText> _txtGuide{this, "Text"};
	MiniGuideType _currentGuideType{};
	std::optional<Global_GraphicInterpreter::Hold> _hold{std::in_place}; // nothing happens behind it
};
static const engine::ComponentType<UI_MiniGuide> screenType{"UI_MiniGuide"};

std::string UI_MiniGuide::GetTextKey(MiniGuideType type)
{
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
