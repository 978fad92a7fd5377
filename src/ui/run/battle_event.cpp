// Somebody speaks up in a fight or at the camp, and may be answered. What is decided then ends the scene, or leads on.
#include "run/battle_event.h"

#include "campaign/party.h"
#include "characters/ally_character.h"
#include "characters/figure.h"
#include "core/ids/seed_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/failure.h"
#include "run/combat.h"
#include "run/condition_keys.h"
#include "run/dialogue.h"
#include "run/trigger_keys.h"
#include "story/cut_scenes.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/run/text_bubble.h"

#include <map>
#include <memory>
#include <optional>

using engine::Routine;
using engine::Weak;
using Action = std::function<void()>;
using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;
namespace Command = Master_Combat::GlobalCommand;

class UI_BattleEvent final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;

	void RegisterCharacter(Data_Character *refCharacter); // who speaks
	void ShowEvent(const BattleEventTableData *tableData, const Action &onEndCallback);

private:
	Routine Play(const BattleEventTableData *event);
	Routine Say(std::string textKey);
	Routine Answer(const BattleEventTableData::Choice *choice);
	Routine GoOn(std::string next);
	bool End(std::string_view how);
	Routine PlayCutScene(std::string name);
	void Close();
	void ActiveTriggerWithoutChoice(const std::string &rawTriggerKey);

	Weak<Graphic_EventTextBubble> _textBubble;
	Weak<engine::Object> _choiceParent;
	std::vector<Weak<SubUI_ButtonWithCondition>> _choiceUIs;
	Ref<Data_Character> _refCharacter;
	Action _onEnd;
	engine::RoutineHandle _routine;
};
static const engine::ComponentType<UI_BattleEvent> screenType{"UI_BattleEvent"};

void UI_BattleEvent::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("textBubble", _textBubble);
	fields("choiceParent", _choiceParent);
	fields("choiceUIs", _choiceUIs);
}

void UI_BattleEvent::RegisterCharacter(Data_Character *refCharacter)
{
	_refCharacter = refCharacter;
	if(!_refCharacter || !_refCharacter->graphic)
		return;
	const engine::Vec2 offset = Graphic_EventTextBubble::GetBubbleOffset(*_refCharacter);
	_textBubble->GetObject().SetPosition(_refCharacter->graphic->GetObject().Position() + offset);
}

void UI_BattleEvent::ShowEvent(const BattleEventTableData *tableData, const Action &onEndCallback)
{
	_onEnd = onEndCallback;
	_choiceParent->SetActive(false);
	engine::Routines::Stop(_routine);
	if(tableData) {
		_routine = StartRoutine(Play(tableData));
	} else {
		engine::LogError("a battle event has no row");
		Close();
	}
}

// --- what is said

Routine UI_BattleEvent::Say(std::string textKey)
{
	if(NullKeyExtension::IsNullKey(textKey))
		co_return;
	const Ref<WaitForEvent> isShown = new WaitForEvent;
	_textBubble->ShowText(textKey, isShown->Callback());
	co_await isShown;
	co_await engine::Seconds(1);
}

Routine UI_BattleEvent::Play(const BattleEventTableData *event)
{
	co_await Say(event->starttalkpop[0]);
	if(!NullKeyExtension::IsNullKey(event->triggerwithoutchoice))
		engine::Guarded([&] { ActiveTriggerWithoutChoice(event->triggerwithoutchoice); });
	co_await Say(event->starttalkpop[1]);
	co_await Say(event->starttalkpop[2]);

	bool canAnswer = false;
	for(std::size_t i = 0; i < _choiceUIs.size(); ++i) {
		const BattleEventTableData::Choice &choice = event->choicebtn[i];
		const bool isThere = !NullKeyExtension::IsNullKey(choice.text);
		_choiceUIs[i]->GetObject().SetActive(isThere);
		if(!isThere)
			continue;
		const Ref<Data_Condition> condition = ToCondition(choice.conditions);
		_choiceUIs[i]->SetData(
		    [this, &choice] {
			    _choiceParent->SetActive(false);
			    _routine = StartRoutine(Answer(&choice));
		    },
		    choice.text);
		_choiceUIs[i]->SetCondition(condition);
		canAnswer |= condition->ConditionCheck();
	}
	if(canAnswer)
		_choiceParent->SetActive(true);
	else
		co_await Answer(event->choicebtn.data());
}

Routine UI_BattleEvent::Answer(const BattleEventTableData::Choice *choice)
{
	co_await Say(choice->endtalkpop);
	for(const std::string &trigger : choice->triggers)
		engine::Guarded([&] { RunTriggers({&trigger, 1}, _refCharacter.get()); });
	co_await GoOn(choice->nextevent);
}

// --- what comes of it

Routine UI_BattleEvent::GoOn(std::string next)
{
	const std::vector<std::string_view> tokens = Split(next, '_');
	if(tokens[0] == "PASSWORD" && tokens.size() > 3) {
		const Ref<WaitForEvent> isEntered = new WaitForEvent;
		const auto isRight = std::make_shared<bool>();
		UI::Call_UIEvent(UIEventID::Combat_OpenPasswordEvent,
		                 [isRight, isEntered, right = std::string(tokens[1])](const std::string &word) {
			                 *isRight = word == right;
			                 isEntered->End();
		                 });
		co_await isEntered;
		next = "BATTLEEVENT_" + std::string(tokens[*isRight ? 2 : 3]);
	} else if(tokens[0] == "END" || NullKeyExtension::IsNullKey(next)) {
		const std::string_view how = tokens.size() < 2 ? "" : tokens.size() > 2 ? tokens[2] : tokens[1];
		bool isOver = false;
		engine::Guarded([&] { isOver = End(how); });
		if(!isOver && tokens.size() > 2 && tokens[1] == "CUTSCENE")
			co_return co_await PlayCutScene(std::string(how));
		co_return Close();
	} else {
		const std::vector<std::string_view> events = Split(next, ',');
		next = std::string(Global_Random::GetRandom(SeedType::랜덤다음이벤트)->Pick(events));
	}
	UI::Call_UIEvent(UIEventID::Combat_SetNextBattleEvent, next, std::exchange(_onEnd, nullptr));
}

// False for something else, such as the name of a scene.
bool UI_BattleEvent::End(std::string_view how)
{
	auto *companion = dynamic_cast<Data_AllyCharacter *>(_refCharacter.get());
	if(how == "SRELEASE" && companion) {
		companion->해방수락();
	} else if(how == "SREJECT" && companion) {
		companion->해방거절();
	} else if(how == "LEAVE") {
		Party::전역효과::Sub효과All();
		Command::SetForceCombatEnd(false);
	} else if(how == "WIN") {
		Command::SetForceCombatEnd(true);
	} else if(how == "DIE" || how == "HARKINSDEAD" || how == "LSKILL") {
		Command::SetDeadEnemy();
	} else if(how == "ESCAPE") {
		Command::SetEscapeEnemy();
	} else if(how == "HARKINSDATAR" || how == "HARKINSDATAP" || how == "GILIANUMAN" || how == "DOCTOR2" ||
	          how == "LSPASS") {
		_textBubble->Hide();
		Command::SetForceCombatEnd(false);
	} else {
		return false;
	}
	return true;
}

// The scene takes over; only then whoever waits may go on.
Routine UI_BattleEvent::PlayCutScene(std::string name)
{
	const Action onEnd = std::exchange(_onEnd, nullptr);
	co_await CutScene::Play(name);
	Close();
	if(onEnd)
		onEnd();
}

void UI_BattleEvent::Close()
{
	if(const Action onEnd = std::exchange(_onEnd, nullptr))
		engine::Guarded(onEnd);
	UI::Call_UIEvent(UIEventID::Combat_CloseBattleEvent);
}

// --- what happens while they speak

static void ElfHeals(Data_Character &elf, int percent)
{
	Data_Character *weakest = Party::PlayerCharacter();
	float least = 1;
	for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Ally)) {
		const float part = static_cast<float>(each->현재생명력) / static_cast<float>(each->최대생명력_Default);
		if(part < least) {
			least = part;
			weakest = each;
		}
	}
	const float healed = static_cast<float>(weakest->최대생명력_Default) * 0.01f * static_cast<float>(percent);
	ActiveEntity::Create(ActiveEntity::Elf_치유의손길, &elf, weakest)
	    ->Add회복(static_cast<int>(healed))
	    ->ApplyDataAndGraphic();
}

static void DrokanMends(Data_Character &drokan, int amount)
{
	ActiveEntity::Create(ActiveEntity::Drokan_철판덧대기, &drokan, &drokan)->Add추상이벤트()->ApplyDataAndGraphic();
	Party::전역효과::Add효과(EffectID::Outer_장비손질, amount);
}

static void Cue(Data_Character &who, std::string_view cue)
{
	if(who.graphic)
		who.graphic->PlayCue(cue);
}

void UI_BattleEvent::ActiveTriggerWithoutChoice(const std::string &rawTriggerKey)
{
	static const std::map<std::string_view, void (*)(Data_Character &)> actions{
	    {"HOLOGRAM_SHOW", [](Data_Character &who) { Cue(who, "On"); }},
	    {"HOLOGRAM_EXIT", [](Data_Character &who) { Cue(who, "Off"); }},
	    {"HOLOGRAM_ERROR", [](Data_Character &who) { Cue(who, "Error"); }},
	    {"ANIM_ELF_HEAL30", [](Data_Character &who) { ElfHeals(who, 30); }},
	    {"ANIM_ELF_HEAL50", [](Data_Character &who) { ElfHeals(who, 50); }},
	    {"ANIM_DROKAN_EQ3", [](Data_Character &who) { DrokanMends(who, 3); }},
	    {"ANIM_DROKAN_EQ4", [](Data_Character &who) { DrokanMends(who, 4); }},
	    {"FIELINE_SHOP", [](Data_Character &) {}},
	    {"FIELINE_SPECIALSHOP", [](Data_Character &) {}},
	};
	const auto action = actions.find(rawTriggerKey);
	if(action == actions.end())
		RunTriggers({&rawTriggerKey, 1});
	else if(_refCharacter)
		action->second(*_refCharacter);
}

// --- who opens it

class Interface_BattleEvent final : public Interface_Base<UI_BattleEvent> {
public:
	void OnCreate() override;
	void OnRefObjectOpenedOrPrewarmed() override { _speaking.emplace(); }
	void OnCloseCalled() override { _speaking.reset(); }

private:
	std::optional<Dialogue::Speaking> _speaking;
};
static const engine::ComponentType<Interface_BattleEvent> controllerType{"Interface_BattleEvent"};

void Interface_BattleEvent::OnCreate()
{
	Interface_Base::OnCreate();
	OpenOn(UIEventID::Combat_OpenBattleEvent,
	       [](UI_BattleEvent &screen, Data_RootBattleEvent *event, const Action &onEndCallback) {
		       screen.RegisterCharacter(event->eventOwner.get());
		       screen.ShowEvent(event->tableData, onEndCallback);
	       });
	DoOn(UIEventID::Combat_SetNextBattleEvent,
	     [](UI_BattleEvent &screen, const std::string &nextEventID, const Action &onEndCallback) {
		     screen.ShowEvent(Global_DataSheetLoader::Instance().GetBattleEventTableData(nextEventID), onEndCallback);
	     });
	CloseOn(UIEventID::Combat_CloseBattleEvent);
}
