/*
 * Puts a new run around a screen test and finds, awaits and taps things as a player could. The
 * constructor listens to the log and sets up the run; a test then fills the stage through Show or
 * Lay, and Find, WaitFor and TapTwiceAtOnce work on what stands there. Both ways of filling bring
 * in the global canvas first, because IsCovered asks it whether touches are held back. The
 * destructor clears stage and run before it compares the gathered errors, so those of the teardown
 * count too.
 */
#include "game/screens.h"

#include "effects/standing_rules.h"
#include "engine/chance.h"
#include "ui/framework/global_canvas.h"

Object *FindShown(Object &from, std::string_view name)
{
	// An inactive object hides everything below it, so the search doesn't go down there.
	if(!from.IsActive() || from.IsOver())
		return nullptr;
	if(from.Name() == name)
		return &from;
	for(const auto &child : from.Children())
		if(Object *found = FindShown(*child, name))
			return found;
	return nullptr;
}

Screens::Screens()
    : ear(engine::ListenToLog([this](engine::LogLevel level, std::string_view line) {
	      if(level != engine::LogLevel::Info)
		      errors += std::string(line) + "\n";
      }))
{
	EffectControl::Activate();
	engine::SetInfoLogged(false);
	engine::SetScreenSize({1280, 720});
	engine::SeedChance(1);
	Global_LocalSaveLoadHelper::SaveRandomSeedData("생성기|7:0");
	Global_Random::Init();
	Global_CampaignData::CreateNewCampaign(
	    {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {}, 0);
	Global_CampaignData::월드::SetFloor(1);
}

void EndGame()
{
	Stage::Clear();
	engine::Input::Clear();
	UI::Clear_SceneLocalUIEvent();
	Global_SceneManager::RegisterCurrentScene(SceneType::Entry);
	Global_GraphicInterpreter::ClearAll();
	Global_GraphicInterpreter::SetInstant(true);
	Global_CampaignData::DeleteCampaign();
	RunSteps::ForgetCampaign();
}

Screens::~Screens()
{
	EndGame();
	engine::SetInfoLogged(true);
	EXPECT_EQ(errors, "");
}

void Screens::Show(const char *scene)
{
	engine::Instantiate("UI/Global");
	UI::Call_UIEvent(UIEventID::Global_암전); // as whatever leads there does
	Stage::LoadScene(scene);
	player::Wait();
}

void Screens::Lay(std::initializer_list<const char *> templates)
{
	engine::Instantiate("UI/Global");
	Object &canvas = Object::Create("Canvas");
	canvas.Add<engine::Canvas>();
	for(const char *path : templates)
		engine::Instantiate(path, &canvas);
	player::Wait();
}

Found Screens::Find(const std::string &path)
{
	// Only the first name is searched for at any depth. "Shop/Gold" looks for a shown Shop, then
	// follows the path Gold from it.
	const std::size_t end = path.find('/');
	Object *found = FindShown(Stage::SceneRoot(), path.substr(0, end));
	if(!found)
		found = FindShown(Stage::KeptRoot(), path.substr(0, end));
	if(found && end != std::string::npos)
		found = found->Find(path.substr(end + 1));
	// The end of a path may be switched off even below something shown.
	return {found && found->IsActive() ? found : nullptr, path};
}

bool Screens::IsCovered()
{
	const auto *canvas = Stage::KeptRoot().GetBelow<Global_Canvas>();
	if(!canvas)
		canvas = Stage::SceneRoot().GetBelow<Global_Canvas>();
	return canvas && (canvas->GetObject().Find("Blocker")->IsActive() || canvas->GetObject().Find("Dim")->IsActive());
}

Object &Screens::WaitFor(const std::string &path, float seconds)
{
	// Two free frames in a row are needed. By default it gives up after 20 * 60 = 1200 frames.
	for(int frame = 0, calm = 0; frame < seconds * 60 && calm < 2; ++frame) {
		calm = Find(path) && !IsCovered() ? calm + 1 : 0;
		player::Wait();
	}
	if(!Find(path))
		throw std::runtime_error("it never came: " + path);
	return *Find(path);
}

void Screens::TapTwiceAtOnce(const Object &object)
{
	const Vec2 place = player::PlaceOf(object);
	player::Notice(place);
	// Press, release, press and release are all queued before the next frame runs.
	for(int i = 0; i < 2; ++i)
		for(const auto kind : {engine::InputEvent::Press, engine::InputEvent::Release})
			engine::Input::Feed({kind, place});
	player::Wait();
}
