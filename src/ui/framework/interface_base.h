// Opens, fills and closes one kind of screen. A controller stands in its scene from beginning to end and serves the
// commands that concern its screen:
//
//     struct Interface_Rest final : Interface_Base<UI_Rest> {
//         void OnCreate() override
//         {
//             Interface_Base::OnCreate();
//             OpenOn(UIEventID::Share_OpenRestUI, &UI_Rest::Init);       // opens it, and hands it what came along
//             DoOn(UIEventID::Share_AddRestPoint, &UI_Rest::ShowPoints); // only while it is open
//             CloseOn(UIEventID::Share_CloseRestUI);
//             CallOn(UIEventID::World_On전직, &Interface_Rest::Remember); // its own method, open or not
//         }
//     };
//     static const engine::ComponentType<Interface_Rest> type{"Interface_Rest"};
//
// The screen names what stands in its template, and is made known to templates:
//
//     struct UI_Rest final : UI_Base {
//         void OnCreate() override { UI_Base::OnCreate(), _btnSleep->onClick.Add(this, &UI_Rest::OnClickSleep); }
//         void Init();
//         void ShowPoints(int) { _txtPoints->SetText(Number(Resting::Now()->points())); } // which the rules keep
//         engine::Child<engine::Label> _txtPoints{this, "Points"};
//         engine::Child<engine::Button> _btnSleep{this, "Sleep"};
//     };
//     static const engine::ComponentType<UI_Rest> screenType{"UI_Rest"};
//
// An open command that comes while the screen is open fills it anew, so screens set their listeners and don't add them.
#pragma once

#include "core/ui_event.h"
#include "engine/template.h"
#include "ui/framework/ui_base.h"

#include <functional>
#include <type_traits>
#include <typeinfo>

// Holds a screen of one kind, or none: also once that screen is gone.
template <class T> class ScreenSlot : public engine::Weak<UI_Base> {
public:
	using engine::Weak<UI_Base>::Weak;
	T *Get() const { return static_cast<T *>(Weak::Get()); }
	T *operator->() const { return Get(); }
	T &operator*() const { return *Get(); }
};

class ScreenController : public engine::Component {
public:
	ScreenController();
	~ScreenController() override;

	void Describe(engine::Fields &fields) override;
	void OnStart() override;

	void Open();
	void Close();

protected:
	using Slot = engine::Weak<UI_Base>;
	bool IsShown(const engine::Object &below) const; // will it be, once this object is?

	virtual void OnOpenCalled() {}
	virtual void OnAfterOpenCalled() {}
	virtual void OnRefObjectOpenedOrPrewarmed() {}
	virtual void OnCloseCalled() {}
	virtual void OnAfterCloseCalled() {}
	virtual void OnRefObjectClosed() {} // once it has hidden itself

	// For controllers that keep further screens beside the main one. Those close alone, without any of the steps above.
	void OpenSpecificObject(Slot &assignPlace);
	void CloseSpecificObject(Slot &target);

private:
	virtual Slot &MainSlot() = 0;
	virtual UI_Base *ScreenOf(engine::Object &object) const = 0;
	virtual const std::type_info &ScreenType() const = 0;
	void Announce();
	void CloseScreen(UI_Base &screen, bool isMain);

	engine::Prefab _prefabUIObject;
	bool _isAnnounced = false; // has the present screen been told of as opened or prewarmed?
};

template <class T> class Interface_Base : public ScreenController {
public:
	// Takes over a screen that stands below it in the scene.
	void OnCreate() override
	{
		for(T *screen : GetObject().template GetAllBelow<T>(true))
			if(!_refObject && IsShown(screen->GetObject()))
				_refObject = screen;
	}
	bool IsShowing() const { return static_cast<bool>(_refObject); }

protected:
	template <class... Args>
	void OpenOn(const UIEvent<Args...> &event, EventRegistOption option = EventRegistOption::None)
	{
		Global_UIEventSystem::Register_UIEvent(
		    event, this, [this](const Args &...) { Open(); }, option);
	}
	template <class... Args, class Fill>
	void OpenOn(const UIEvent<Args...> &event, Fill fill, EventRegistOption option = EventRegistOption::None)
	{
		const auto open = [this, fill](const Args &...args) {
			Open();
			std::invoke(fill, *_refObject, args...);
		};
		Global_UIEventSystem::Register_UIEvent(event, this, open, option);
	}
	template <class... Args, class Act>
	void DoOn(const UIEvent<Args...> &event, Act act, EventRegistOption option = EventRegistOption::None)
	{
		const auto ifOpen = [this, act](const Args &...args) {
			if(_refObject)
				std::invoke(act, *_refObject, args...);
		};
		Global_UIEventSystem::Register_UIEvent(event, this, ifOpen, option);
	}
	template <class... Args, class Handler>
	void CallOn(const UIEvent<Args...> &event, Handler handler, EventRegistOption option = EventRegistOption::None)
	{
		Global_UIEventSystem::Register_UIEvent(event, this, handler, option);
	}
	template <class... Args, class Controller, class... Params>
	void CallOn(const UIEvent<Args...> &event, void (Controller::*handler)(Params...),
	            EventRegistOption option = EventRegistOption::None)
	{
		Global_UIEventSystem::Register_UIEvent(event, static_cast<Controller *>(this), handler, option);
	}
	template <class... Args>
	void CloseOn(const UIEvent<Args...> &event, EventRegistOption option = EventRegistOption::None)
	{
		Global_UIEventSystem::Register_UIEvent(
		    event, this, [this](const Args &...) { Close(); }, option);
	}

	ScreenSlot<T> _refObject;

private:
	Slot &MainSlot() final { return _refObject; }
	UI_Base *ScreenOf(engine::Object &object) const final { return object.Get<T>(); }
	const std::type_info &ScreenType() const final { return typeid(T); }
};

// The plainest controller, for a screen that one command opens and fills and another one closes:
//
//     static const engine::ComponentType<PlainInterface<UI_Notice, UIEventID::Title_Open공지UI,
//                                                       UIEventID::Title_Close공지UI, &UI_Notice::Init>>
//         controllerType{"Interface_Notice"};
template <class T, const auto &open, const auto &close, auto fill = nullptr> struct PlainInterface final
    : Interface_Base<T> {
	void OnCreate() override
	{
		Interface_Base<T>::OnCreate();
		if constexpr(std::is_null_pointer_v<decltype(fill)>)
			this->OpenOn(open);
		else
			this->OpenOn(open, fill);
		this->CloseOn(close);
	}
};
