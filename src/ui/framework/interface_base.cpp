/*
 * Makes a screen from its prefab, puts it in a slot, and takes it down again. Open and Close wrap
 * the main slot in hooks for derived controllers; other slots go through the same making and
 * closing without them. Closing empties the slot first, then lets the screen dispose of itself,
 * and destroys it in the callback.
 */
#include "ui/framework/interface_base.h"

#include "core/failures.h"
#include "engine/log.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

static std::string NameOf(const std::type_info &type)
{
	// The demangled name is allocated with malloc, hence free; on failure it is null and the raw
	// name serves.
	const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
	                                                       &std::free);
	return name ? name.get() : type.name();
}

// Here, or every controller would compile them again.
ScreenController::ScreenController() = default;
ScreenController::~ScreenController() = default;

void ScreenController::Describe(engine::Fields &fields) { fields("prefabUIObject", _prefabUIObject); }

bool ScreenController::IsShown(const engine::Object &below) const
{
	// Stops at the first inactive object on the way up. The controller's own state is left out.
	const engine::Object *object = &below;
	while(object != &GetObject() && object->IsActiveSelf())
		object = object->Parent();
	return object == &GetObject();
}

void ScreenController::OnStart()
{
	// For a screen taken over from the scene; one that Open made has been announced already.
	if(MainSlot() && !_isAnnounced)
		Announce();
}

void ScreenController::Announce()
{
	_isAnnounced = true;
	MainSlot()->SetCloseFunction([this] { Close(); });
	OnRefObjectOpenedOrPrewarmed();
}

void ScreenController::Open()
{
	OnOpenCalled();
	OpenSpecificObject(MainSlot());
	OnAfterOpenCalled();
}

void ScreenController::Close()
{
	OnCloseCalled();
	CloseSpecificObject(MainSlot());
	OnAfterCloseCalled();
}

void ScreenController::OpenSpecificObject(Slot &assignPlace)
{
	// An open screen is kept, though Open still runs its hooks around this.
	if(assignPlace)
		return;
	engine::Object &object = _prefabUIObject.Make(&GetObject());
	UI_Base *screen = ScreenOf(object);
	if(!screen) {
		object.Destroy();
		throw TarselException("화면이 아닌 틀 : " + _prefabUIObject.Path() + ", " + NameOf(ScreenType()));
	}
	// The slot must be filled before Announce, which reaches the screen through MainSlot.
	assignPlace = screen;
	if(&assignPlace == &MainSlot())
		Announce();
	else
		screen->SetCloseFunction([this, screen] { CloseScreen(*screen, false); });
}

void ScreenController::CloseSpecificObject(Slot &target)
{
	// Emptied at once, so a new screen can open while the old one is still on its way out.
	if(UI_Base *screen = std::exchange(target, Slot()))
		CloseScreen(*screen, &target == &MainSlot());
}

void ScreenController::CloseScreen(UI_Base &closing, bool isMain)
{
	closing.SetCloseFunction({}); // a second press finds it on its way
	// Disposal may outlast both, so the screen and the controller are held weakly; without the
	// controller the screen is still destroyed.
	closing.Dispose(
	    [screen = Slot(&closing), controller = engine::Weak<ScreenController>(this), isMain, name = &ScreenType()] {
		    if(!screen)
			    return engine::LogError("UI Already Closed : " + NameOf(*name));
		    screen->GetObject().Destroy();
		    if(isMain && controller)
			    controller->OnRefObjectClosed();
	    });
}
