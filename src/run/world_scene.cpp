#include "run/world_scene.h"

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/artifact_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/combat_tile_type.h"
#include "core/ids/dice_type.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/random.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/reward.h"
#include "run/reward_generator.h"
#include "run/run_steps.h"
#include "run/scene_master.h"
#include "story/mini_guides.h"

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;

// --- into a fight

void Master_World::EnterCombat(int combatSetID)
{
	월드::PrepareCombatSet(combatSetID);
	LoadPreparedCombatSet();
}

void Master_World::EnterCombat(CombatTileType tileType)
{
	월드::PrepareCombatSet(tileType);
	LoadPreparedCombatSet();
}

void Master_World::LoadPreparedCombatSet()
{
	SaveOnEnterCombat();
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Combat);
	SoundPlayer::Instance->DisposeBGM();
	Sound_World::Instance->Play(Sound_World::전투돌입);
	Sound_World::Instance->Play(Sound_World::전투타일밟음);
}

namespace {

constexpr float stepTime = 0.5f; // from tile to tile

class Master final : public Global_SceneManager::SceneMaster {
public:
	void Describe(engine::Fields &fields) override
	{
		fields.Optional("direction", _uiSelectDirection);
		fields.Optional("camera", _graphicCameraWork);
	}

	void OnCreate() override
	{
		SceneMaster::OnCreate();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
		UI::Register_UIEvent(UIEventID::World_On주사위선택, this, [this](Data_Dice *dice) {
			const bool contraflow = dice->diceType == DiceType::Contraflow;
			OnDiceResultSelected(월드::GetPath(dice->Value, contraflow), contraflow);
		});
		UI::Register_UIEvent(UIEventID::World_On타일좌표선택, this, &Master::OnDiceResultSelected);
		UI::Register_UIEvent(UIEventID::World_On전직, this, &Master::LoadWorldCharacter);
	}

	void OnStart() override
	{
		SceneMaster::OnStart();
		UI::Call_UIEvent(UIEventID::World_On월드씬로드);
		월드::LoadFloorMap();
		LoadWorldCharacter();
		Sound_World::Instance->PlayEnvironment();
		UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
		SaveAll_기본상태();
	}

private:
	void LoadWorldCharacter()
	{
		if(_playerCharacterGraphic)
			_playerCharacterGraphic->GetObject().Destroy();
		_playerCharacterGraphic = FigureLoader::Instance->LoadWorldCharacter(캐릭터::PlayerCharacter()->characterID());
		if(!_playerCharacterGraphic)
			return;
		engine::Object &figure = _playerCharacterGraphic->GetObject();
		figure.SetPosition(월드::PlayerWorldPos());
		if(_graphicCameraWork)
			_graphicCameraWork->Track(figure, true);
		UI::Call_UIEvent(UIEventID::World_On월드캐릭터로드, _playerCharacterGraphic.Get());
	}

	// --- a move

	void OnDiceResultSelected(Ref<Data_Path> path, bool contraflow)
	{
		if(캐릭터::PlayerCharacter()->현재생명력 > 0)
			StartRoutine(Walk(std::move(path), contraflow));
	}

	void ShowStep(TilePosition position)
	{
		if(!_playerCharacterGraphic)
			return;
		engine::Object &figure = _playerCharacterGraphic->GetObject();
		const engine::Vec2 target = 월드::GetWorldPos(position);
		_playerCharacterGraphic->SetDirection(target.x > figure.Position().x);
		MoveTo(figure, target, stepTime)->With(engine::Ease::Linear);
	}
	void ShowWalking(bool on)
	{
		if(_playerCharacterGraphic)
			_playerCharacterGraphic->SetWalking(on);
	}

	engine::Routine Walk(Ref<Data_Path> path, bool contraflow)
	{
		TileType last = TileType::None;
		for(;;) {
			ShowWalking(true);
			for(const TilePosition position : path->paths) {
				if(position == 월드::PlayerLogicalPos())
					continue;
				last = 월드::MovePlayerTo(position, contraflow);
				ShowStep(position);
				co_await engine::Seconds(stepTime);
			}
			ShowWalking(false);
			if(!path->HasSubPath())
				break;
			int way = 0;
			if(_uiSelectDirection) {
				std::vector<TilePosition> targets;
				for(const Ref<Data_Path> &next : path->subPaths)
					targets.push_back(next->startPos());
				_uiSelectDirection->Init(월드::PlayerLogicalPos(), targets);
				co_await engine::Until([this] { return _uiSelectDirection->TempSelectComplete; });
				_uiSelectDirection->TempSelectComplete = false;
				way = _uiSelectDirection->_selectedIndex;
			}
			path = Ref<Data_Path>(path->subPaths.at(static_cast<std::size_t>(way)));
		}
		월드::SetArriveAt(path->destPos());
		co_await engine::Seconds(stepTime);
		if(!Global_SceneManager::isSceneChanging)
			UI::Call_UIEvent(UIEventID::World_HandleTileEvent, last);
	}

	engine::Weak<UI_SelectDirection> _uiSelectDirection;
	engine::Weak<Graphic_CameraWork> _graphicCameraWork;
	engine::Weak<Graphic_WorldScarlett> _playerCharacterGraphic;
};
const engine::ComponentType<Master> type{"Master_World"};
const engine::ComponentType<Graphic_WorldScarlett> figure{"Graphic_WorldScarlett"};

}
