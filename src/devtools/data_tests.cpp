// Scenes that look for what is missing or wrong: every tooltip once, names of players, and a board that loads itself
// again and again.
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/log.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "ui/title/names.h"

namespace {

// Sends the tooltip event for each member of five ID enums, in a run made for the purpose.
// Failures are logged and don't stop the test, so one start lists them all.
class UnitTest_ToolTip final : public engine::Component {
public:
	void OnStart() override { StartRoutine(TestRoutine()); }

private:
	engine::Routine TestRoutine()
	{
		// Leaves the first frame to the rest of the scene before any tooltip is asked for.
		co_await engine::NextFrame();
		Global_Random::Init(); // what things do may depend on the run
		Global_CampaignData::CreateNewCampaign(
		    {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {}, 0);
		Global_CampaignData::월드::SetFloor(1);
		LoadAll<ArtifactID>("ARTIFACT ID :", UIEventID::ToolTipShow_Artifact);
		// Not by way of LoadAll, because this event takes the character's data and not its ID.
		// Missing data is thrown, so that Each logs it with the name like any other failure.
		Each<CharacterID>("CHARACTER ID :", [](CharacterID id) {
			const Ref<Data_Character> character = Global_CharacterDataGenerator::GetCharacterData(id);
			if(!character)
				throw TarselException("캐릭터가 아직 없음");
			Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow_Character, character.get(), engine::Vec2{});
		});
		LoadAll<SkillID>("SKILL ID :", UIEventID::ToolTipShow_Skill);
		LoadAll<ConsumableID>("CONSUMABLE ID :", UIEventID::ToolTipShow_Consumable);
		LoadAll<EffectID>("EFFECT ID :", UIEventID::ToolTipShow_Effect);
	}
	// For events that take the ID itself. The reference to show is good for long enough, as Each
	// is through before this returns.
	template <class ID> static void LoadAll(const std::string &label, const UIEvent<ID, engine::Vec2> &show)
	{
		Each<ID>(label, [&show](ID id) { Global_UIEventSystem::Call_UIEvent(show, id, engine::Vec2{}); });
	}
	// The name is logged before the try, so it is the last line in the log even if the program
	// dies in show. After a caught failure it is logged again as an error, next to the exception.
	template <class ID, class Show> static void Each(const std::string &label, const Show &show)
	{
		for(const ID id : MembersOf<ID>()) {
			const std::string line = label + std::string(NameOf(id));
			engine::Log(line);
			try {
				show(id);
			} catch(const std::exception &failure) {
				engine::LogException(failure);
				engine::LogError(line);
			}
		}
	}
};
const engine::ComponentType<UnitTest_ToolTip> toolTipType{"UnitTest_ToolTip"};

// Tries the letters of a name, not its length.
class DataTester final : public engine::Component {
public:
	void OnStart() override
	{
		_button->onClick.Add(this, [this] {
			const std::string name = _inputField->GetText();
			const bool fits = HasOnlyNameLetters(name);
			engine::Log(std::string("성공여부 : ") + (fits ? "True" : "False"));
			// A name that fits follows all four labels; one that doesn't leaves them empty.
			for(const char *label : {"VALUE : ", "CAPTURES : ", "GROUPS : ", "TS : "}) // the whole name is all there is
				engine::Log(label + (fits ? name : ""));
		});
	}

private:
	engine::Child<engine::TextInput> _inputField{this, "Name"};
	engine::Child<engine::Button> _button{this, "Try"};
};
const engine::ComponentType<DataTester> dataType{"DataTester"};

// The repetition comes from the scene: if the World scene holds this component, each load starts
// it anew, and one second of game time later it loads again. The lambda holds nothing of the
// component, so it may run after that is gone.
struct Debug_ReloadWorld final : engine::Component {
	void OnStart() override
	{
		Global_AsyncDelegate::InvokeDelay([] { Global_SceneManager::LoadSceneAsync("World"); }, 1);
	}
};
const engine::ComponentType<Debug_ReloadWorld> reloadType{"Debug_ReloadWorld"};

}
