/*
 * Plays the board part of a run: a chosen die or tile starts Walk, which moves the hero tile by
 * tile and then raises World_HandleTileEvent, and HandleTileEvent turns the tile into a fight, a
 * screen or an immediate effect. What is settled on the board ends with World_OnTileEventEnd,
 * whose handler deals with stamina and time and opens the next roll, while fights leave for the
 * Combat scene through EnterCombat. All of this shares the dice status and 주사위::move.
 * SaveOnTheBoard and OnStart tell from them how far the turn has come, so they have to be up to
 * date before anything is saved.
 */
#include "run/world_scene.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/combat_tile_type.h"
#include "core/ids/dice_type.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/shop_type.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/random.h"
#include "core/run_save.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/failure.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "events/in_world_events.h"
#include "run/combat.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/random_event.h"
#include "run/random_event_generator.h"
#include "run/reward.h"
#include "run/reward_generator.h"
#include "run/run_steps.h"
#include "run/scene_master.h"
#include "story/mini_guides.h"

#include <algorithm>
#include <utility>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;

// What still asks for a place in the party or the bag would be missing in the save.
static void SaveOnceNobodyWaits(void (*save)())
{
	// A save that is put off writes the run as it is at that later moment, not as it was when this
	// was called.
	if(SceneHold::DoesSomebodyWait())
		Global_AsyncDelegate::WaitUntil([] { return !SceneHold::DoesSomebodyWait(); }, save);
	else
		save();
}

// --- into a fight

// From one that isn't left yet, an event may lead to the next.
static void LeaveFight()
{
	// Does nothing when the call comes from the board, so both overloads of EnterCombat can call
	// it without asking.
	if(Global_SceneManager::CurrentScene() == SceneType::Combat)
		Master_Combat::GlobalCommand::DisposeCombat();
}

void Master_World::EnterCombat(int combatSetID)
{
	// Looked up before anything is disposed of or prepared, so that an unknown number can still go
	// on as an ordinary Monster fight. The other overload then makes its own check for the ending.
	if(!Global_DataSheetLoader::Instance().GetBattleSetTableData(combatSetID)) {
		engine::LogError("there is no battle set " + std::to_string(combatSetID));
		return EnterCombat(CombatTileType::Monster);
	}
	if(RunSteps::IsCampaignEnding())
		return;
	LeaveFight();
	월드::PrepareCombatSet(combatSetID);
	LoadPreparedCombatSet();
}

void Master_World::EnterCombat(CombatTileType tileType)
{
	if(RunSteps::IsCampaignEnding())
		return;
	LeaveFight();
	월드::PrepareCombatSet(tileType);
	LoadPreparedCombatSet();
}

void Master_World::LoadPreparedCombatSet()
{
	// From here on SaveOnTheBoard no longer takes the party for one that waits at the dice. The
	// save below may be put off, but the change of scene doesn't wait for it.
	월드::주사위::SetStatus(월드::주사위::상태::선택후);
	SaveOnceNobodyWaits(SaveOnEnterCombat);
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Combat);
	SoundPlayer::Instance->DisposeBGM();
	Sound_World::Instance->Play(Sound_World::전투돌입);
	Sound_World::Instance->Play(Sound_World::전투타일밟음);
}

void Master_World::Camp()
{
	if(RunSteps::IsCampaignEnding())
		return;
	월드::PrepareOnlyRest();
	월드::주사위::SetStatus(월드::주사위::상태::선택후);
	// Unlike a fight, the camp is saved at once, whether or not somebody still waits, and under a
	// play state of its own. It uses the Combat scene all the same.
	if(캠페인모드 != CampaignMode::튜토리얼)
		SaveAll(PlayStateType::타일이벤트중_휴식, "");
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Combat);
	Sound_World::Instance->Play(Sound_World::노숙);
	SoundPlayer::Instance->DisposeBGM();
}

void Master_World::SaveOnTheBoard()
{
	using 주사위 = 월드::주사위;
	const Data_Character *hero = 캐릭터::PlayerCharacter();
	// The hero must be tested for null before being asked whether it is disposed of. In the other
	// cases the board is not what should be saved, or not yet complete.
	if(Global_SceneManager::CurrentScene() != SceneType::World || !hero || hero->IsDisposed() || // the run was left
	   RunSteps::IsCampaignEnding() || 캠페인모드 == CampaignMode::튜토리얼 || SceneHold::DoesSomebodyWait())
		return;
	// This is called after taps and keys, so a state that is already saved with the same content
	// isn't written again.
	const auto save = [](PlayStateType where, const std::string &what) {
		if(!IsSaved(where, what))
			SaveAll(where, what);
	};
	// The stages of a turn, told apart by the dice status. The move counts only when the dice wait
	// neither for the roll nor for the choice; without a move nothing is written.
	if(주사위::현재상태 == 주사위::상태::굴리기전)
		save(PlayStateType::대기_주사위굴리기전, SerializeWait());
	else if(주사위::현재상태 == 주사위::상태::굴린후)
		save(PlayStateType::주사위굴림, SerializeRoll());
	else if(주사위::move)
		save(PlayStateType::이동중, SerializeMove());
}

namespace {

constexpr float stepTime = 0.5f; // from tile to tile

bool HeroIsDown() { return 캐릭터::PlayerCharacter()->현재생명력 <= 0; }
// Raised as an event so that callbacks which hold no Master can end a tile too.
// OnWorldTileEventEnd receives it.
void EndTile(TileType type, bool useStamina, bool spendTime)
{
	UI::Call_UIEvent(UIEventID::World_OnTileEventEnd, type, useStamina, spendTime);
}

// The links to widgets and figure are weak and may be empty, so they are tested before anything is
// called on them. Moves and tiles go on without them.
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
		// A die brings its way and direction, a tile chosen on the board comes with both, so the
		// two events can share one handler.
		UI::Register_UIEvent(UIEventID::World_On주사위선택, this,
		                     [this](Data_Dice *dice) { OnDiceResultSelected(dice->Way(), dice->IsBackwards()); });
		UI::Register_UIEvent(UIEventID::World_On타일좌표선택, this, &Master::OnDiceResultSelected);
		UI::Register_UIEvent(UIEventID::World_OnTileEventEnd, this, &Master::OnWorldTileEventEnd);
		UI::Register_UIEvent(UIEventID::World_HandleTileEvent, this, &Master::HandleTileEvent);
		UI::Register_UIEvent(UIEventID::World_On전직, this, &Master::LoadWorldCharacter);
		UI::Register_UIEvent(UIEventID::World_On플레이어데미지, this, &Master::OnPlayerOuch);
		// Death on the board ends the run here, which is why OnWorldTileEventEnd just stops when
		// the hero is down.
		UI::Register_UIEvent(UIEventID::World_On플레이어사망, this,
		                     [] { RunSteps::캠페인종료처리(RecordType::WorldDefeat, EndingType::None); });
	}

	void OnStart() override
	{
		SceneMaster::OnStart();
		UI::Call_UIEvent(UIEventID::World_On월드씬로드);
		월드::LoadFloorMap();
		LoadWorldCharacter();
		Sound_World::Instance->PlayEnvironment();
		// The tutorial takes over with the camera and the figure, so this scene neither resumes a
		// move for it nor opens the dice.
		if(캠페인모드 == CampaignMode::튜토리얼) {
			UI::Call_UIEvent(UIEventID::Tutorial_On월드씬로드, _graphicCameraWork.Get(), _playerCharacterGraphic.Get());
			return Global_MiniGuideChecker::Check_On월드씬진입();
		}
		// The order decides how a run is taken up: first a move that was under way, then dice
		// already thrown, and only then a new turn. With 2 steps left, the path is worked out anew
		// for 2 steps from where the hero stands.
		if(const std::optional<주사위::Move> move = 주사위::move) { // the run was left on the way
			StartRoutine(Walk(월드::GetPath(move->steps, move->isBackwards), move->isBackwards));
		} else if(!주사위::thrown.empty()) {
			UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
		} else {
			AwaitRoll();
			SaveAll_기본상태();
		}
		Global_MiniGuideChecker::Check_On월드씬진입();
		// Reads the flag and clears it in one go, so the screen isn't opened again when the scene
		// is next loaded. A campaignDate of 0 is shown as day 1.
		if(std::exchange(환경::needToShow몇일째, false))
			UI::Call_UIEvent(UIEventID::World_Open몇일째, 누적기록::campaignDate() + 1);
	}

	// Nothing tells of all that the player can do on the board and the screens over it, but it takes a tap or a key.
	void Update() override
	{
		if(std::ranges::any_of(engine::Input::Events(), [](const engine::InputEvent &event) {
			   return event.kind == engine::InputEvent::Release || event.kind == engine::InputEvent::KeyDown;
		   }))
			Master_World::SaveOnTheBoard();
	}

	void Dispose() override
	{
		Master_World::SaveOnTheBoard();
		SceneMaster::Dispose();
	}

private:
	using 주사위 = 월드::주사위;

	// Runs at the start and again on World_On전직, so the former figure has to go first, or two
	// would stand on the board. The camera and the listeners are then given the new one.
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
			_graphicCameraWork->SetTrackingTarget(figure, true);
		UI::Call_UIEvent(UIEventID::World_On월드캐릭터로드, _playerCharacterGraphic.Get());
	}

	// --- a move

	static void AwaitRoll()
	{
		주사위::SetStatus(주사위::상태::굴리기전);
		UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
	}

	void OnDiceResultSelected(Ref<Data_Path> path, bool contraflow)
	{
		if(!HeroIsDown() && !RunSteps::IsCampaignEnding())
			StartRoutine(Walk(std::move(path), contraflow));
	}

	// Moves the picture only; Walk has changed the logical position already. The tween lasts as
	// long as Walk waits, so the figure arrives when the next step begins. Going from x 4 to x 2
	// hands SetDirection -2.
	void ShowStep(TilePosition position)
	{
		if(!_playerCharacterGraphic)
			return;
		engine::Object &figure = _playerCharacterGraphic->GetObject();
		const engine::Vec2 target = 월드::GetWorldPos(position);
		_playerCharacterGraphic->SetDirection(target.x - figure.Position().x);
		MoveTo(figure, target, stepTime)->With(engine::Ease::Linear);
	}
	void ShowWalking(bool on)
	{
		if(_playerCharacterGraphic)
			_playerCharacterGraphic->SetWalk(on);
	}

	// One round of the outer loop walks a stretch up to a fork or the end. The path is taken by
	// value because the routine goes on after its caller has returned.
	engine::Routine Walk(Ref<Data_Path> path, bool contraflow)
	{
		// When a run is resumed with no steps left, the loop may find no new tile to step on. The
		// type of the tile then comes from the saved move.
		TileType last = 주사위::move ? 주사위::move->last : TileType::None;
		for(;;) {
			ShowWalking(true);
			for(const TilePosition position : path->paths) {
				// A path may hold the tile the hero stands on, which must not cost a step.
				if(position == 월드::PlayerLogicalPos())
					continue;
				last = 월드::MovePlayerTo(position, contraflow);
				// Counted down together with the position, with no wait in between, so that a save
				// on the way finds both in agreement: after one tile, 3 steps have become 2.
				if(주사위::move)
					주사위::move = {주사위::move->steps - 1, contraflow, last};
				ShowStep(position);
				co_await engine::Seconds(stepTime);
			}
			ShowWalking(false);
			if(!path->HasSubPath())
				break;
			// Without a widget to ask, the first way is taken.
			int way = 0;
			if(_uiSelectDirection) {
				_uiSelectDirection->Init(월드::PlayerLogicalPos(), path->subPaths);
				co_await engine::Until([this] { return _uiSelectDirection->TempSelectComplete; });
				// The same widget serves the next fork. If the flag stayed true, the wait there
				// could end at once with the old index.
				_uiSelectDirection->TempSelectComplete = false;
				way = _uiSelectDirection->_selectedIndex;
			}
			path = Ref<Data_Path>(path->subPaths.at(static_cast<std::size_t>(way)));
		}
		월드::SetArriveAt(path->destPos());
		// No steps left, but the type of the tile: whoever resumes from here doesn't walk again
		// and goes on to what the tile brings.
		주사위::move = {0, contraflow, last};
		co_await engine::Seconds(stepTime);
		// Another scene may have been called for during the pause, and then the tile must not
		// begin.
		if(Global_SceneManager::isSceneChanging)
			co_return;
		Master_World::SaveOnTheBoard(); // whoever leaves now comes back to what the tile brings
		UI::Call_UIEvent(UIEventID::World_HandleTileEvent, last);
	}

	// --- what a tile brings

	void OnPlayerOuch()
	{
		if(_playerCharacterGraphic)
			_playerCharacterGraphic->SetOuch();
	}

	void OnWorldTileEventStart(TileType type)
	{
		캐릭터::전역효과::Sub효과All();
		Bus::CallOn타일도착_외부효과감소시점(type);
	}

	// Whoever carries the seed is awaited by somebody, once. The seed itself counts it.
	static void MeetPeople()
	{
		Artifact *seed = 유물::Get활성화된유물(ArtifactID::생명의씨앗);
		if(!seed || seed->value > 0)
			return Master_World::EnterCombat(CombatTileType::People);
		// Counted before the fight is entered, so that the meeting is not offered a second time.
		seed->ApplyWorld유물수치변동(1);
		MeetInPlaceOfTile(awaitsTheSeed);
	}
	// Fights of events don't count as stops of their own.
	static void MeetInPlaceOfTile(int set)
	{
		캐릭터::전역효과::Sub효과All();
		Master_World::EnterCombat(set);
	}

	void HandleTileEvent(TileType type)
	{
		if(RunSteps::IsCampaignEnding())
			return;
		주사위::SetStatus(주사위::상태::선택후); // there may have been no move
		Bus::CallOn타일도착(type);
		// The statistics and Fight take the type as AtThisTime gives it, while the bus and the
		// switches go by the tile's own type.
		누적기록::UpdateData(환경::AtThisTime(type));
		// These leave before the shared start below: fights do without it, and treasure calls it
		// itself once it is clear that no fight comes instead.
		switch(type) {
		case TileType::Monster:
		case TileType::HardMonster:
		case TileType::UltraMonster:
			return Fight(환경::AtThisTime(type));
		case TileType::EliteMonster:
			return FightBoss(CombatTileType::Elite);
		case TileType::BossMonster:
			return FightBoss(CombatTileType::Boss);
		case TileType::People:
			return MeetPeople();
		case TileType::Treasure:
			return Treasure();
		default:
			break;
		}
		OnWorldTileEventStart(type);
		switch(type) {
		case TileType::Rest:
			return Rest();
		case TileType::RandomEvent:
			// The flags stand for stamina and time: a random event costs neither here, while the
			// map event below costs time.
			return OpenRandomEvent(Global_RandomEventGenerator::GetNewRandomEvent(),
			                       [type] { EndTile(type, false, false); });
		case TileType::ConstEvent_Map:
			return OpenRandomEvent(Global_RandomEventGenerator::GetNewRandomEvent(treasureMapEvent),
			                       [type] { EndTile(type, false, true); });
		case TileType::Shop: // which ends it when the player leaves
			return UI::Call_UIEvent(UIEventID::Share_OpenShopUI, 환경::is밤() ? ShopType::야시장 : ShopType::일반상점,
			                        nullptr);
		case TileType::Trap:
			return Trap();
		default:
			if(type != TileType::Empty && type != TileType::None)
				engine::LogError("nobody knows what happens on this tile: " + NameOrNumber(type));
			EndTile(type, type == TileType::None, true); // a throw that has led nowhere tires all the same
		}
	}

	static void Fight(TileType type)
	{
		// Whatever is neither Monster nor HardMonster is fought as UltraMonster.
		Master_World::EnterCombat(type == TileType::Monster       ? CombatTileType::Monster
		                          : type == TileType::HardMonster ? CombatTileType::HardMonster
		                                                          : CombatTileType::UltraMonster);
	}
	static void FightBoss(CombatTileType otherwise)
	{
		if(const std::optional<int> set = 월드::CurrentBossBattleSetID())
			Master_World::EnterCombat(*set);
		else
			Master_World::EnterCombat(otherwise);
	}

	void Rest()
	{
		UI::Call_UIEvent(UIEventID::Share_OpenRestUI, [this] { StartRoutine(EndRest()); });
	}
	// The screen closes at once, the dark begins after 1 second and is asked to last 1.5, and the
	// rest takes effect after 2 seconds, while it is still dark.
	engine::Routine EndRest()
	{
		UI::Call_UIEvent(UIEventID::Share_CloseRestUI);
		co_await engine::Seconds(1);
		UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 1.5f);
		co_await engine::Seconds(1);
		Bus::CallOn휴식();
		EndTile(TileType::Rest, false, true);
	}

	void Treasure()
	{
		Sound_World::Instance->Play(Sound_World::보물타일, SoundPlayOption::FadeBGM);
		if(Global_Random::GetRandom(SeedType::랜덤전투)->Next(0, 100) < 5)
			return MeetInPlaceOfTile(mimic);
		OnWorldTileEventStart(TileType::Treasure);
		static constexpr const char *sets[] = {"REWARDSET_0003", "REWARDSET_0005", "REWARDSET_0006"};
		const bool isRich = Global_Random::GetRandom(SeedType::랜덤보물상자)->Next(0, 10) >= 7;
		const bool hasHunter = 캐릭터::동료스킬::IsAllySkillTrained(SkillID::Halfrin_보물사냥꾼);
		const auto onSelect = [](Data_Reward *chosen) {
			engine::Guarded([&] { chosen->AddWonReward(); }); // whatever it was, the party goes on
			EndTile(TileType::Treasure, true, true);
		};
		// The two bools add up to an index from 0 to 2: neither gives REWARDSET_0003, one of them
		// REWARDSET_0005, both REWARDSET_0006. Another condition in the sum would need another
		// set.
		UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::보상선택,
		                 Global_RewardGenerator::GenerateRewardSet(sets[isRich + hasHunter]).get(), onSelect);
	}

	void Trap()
	{
		// Listeners may change the 10 before FinalValue is read. Should the damage bring the hero
		// down, the tile is still ended, and OnWorldTileEventEnd sees to it that no roll follows.
		DataEntity damage = DataEntity::피해량(10);
		Bus::CallOnCalc함정피해량(&damage);
		캐릭터::PlayerCharacter()->ApplyWorld피해(damage.FinalValue());
		Sound_World::Instance->Play(Sound_World::함정발동, SoundPlayOption::FadeBGM);
		OnPlayerOuch();
		EndTile(TileType::Trap, !유물::Has유물(ArtifactID::착시그림), true);
	}

	void OnWorldTileEventEnd(TileType type, bool useStamina, bool spendTime)
	{
		if(RunSteps::IsCampaignEnding())
			return;
		Bus::CallOn월드타일이벤트종료(type);
		// Asked after the listeners have run, so that what they did to the hero's life counts.
		if(HeroIsDown())
			return;
		캐릭터::OnTileEventEnd(useStamina, spendTime);
		if(캠페인모드 != CampaignMode::튜토리얼) // the lesson hands out dice itself
			AwaitRoll();
		UI::Call_UIEvent(UIEventID::World_타일이미지새로고침);
		Global_MiniGuideChecker::Check_OnWorldTileEventEnd();
		// While somebody waits, SaveOnTheBoard would return without saving, so the call is put off
		// until it can do its work.
		SaveOnceNobodyWaits(Master_World::SaveOnTheBoard);
	}

	// The first is the number of a random event, the other two are battle sets for EnterCombat.
	static constexpr int treasureMapEvent = 6020, mimic = 2500, awaitsTheSeed = 2501;

	engine::Weak<UI_SelectDirection> _uiSelectDirection;
	engine::Weak<Graphic_CameraWork> _graphicCameraWork;
	engine::Weak<Graphic_WorldScarlett> _playerCharacterGraphic;
};
const engine::ComponentType<Master> type{"Master_World"};

}
