// Brings a fight to its scene: who stands where, with their figures and displays, and what happens first.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "characters/interpreter.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "run/run_steps.h"
#include "run/scene_master.h"
#include "skills/skill_set.h"
#include "story/cut_scenes.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;

namespace Master_Combat {

using Instance = CombatInstance;

// Says how many they are.
static int PutPartyInPlace(bool withSkills)
{
	int count = 0;
	// All places are emptied first, and a member keeps the place of its slot in the party: if the
	// second one is missing, place 1 stays null and the third still stands in place 2.
	Instance::_allies = {};
	const auto &party = Party::allies();
	for(std::size_t i = 0; i < party.size() && i < Instance::_allies.size(); ++i) {
		const Ref<Data_Character> &member = party[i];
		if(!member || member->IsDisposed()) // had left the fight before the run was saved
			continue;
		++count;
		Instance::_allies[i] = member;
		member->characterSide = CharacterSide::Ally;
		member->characterOrder = static_cast<int>(i);
		// The camp needs only places and sides; nobody is given a skill set for it.
		if(!withSkills)
			continue;
		if(member.get() == Party::PlayerCharacter())
			member->FightWith(Global_CampaignData::스킬트리::PlayerSkillSet());
		else if(Data_SkillSet *learned = Party::동료스킬::GetAllySkillSet(member.get()))
			member->FightWith(learned); // who learns nothing knows what it came with
	}
	return count;
}

// The figure may come back null, which LoadCamp checks before it poses anyone. The display may be
// null too, as for the neutral character.
static Figure *LoadFigure(Data_Character &character, engine::Object *place, CharacterHud *hud)
{
	Figure *figure = FigureLoader::Instance->LoadCharacterGraphic(character.characterID(), place);
	character.AttachCombatGraphic(figure, hud);
	return figure;
}

static void LoadSide(const Places &characters, const std::array<Instance::Stand, 3> &stands)
{
	for(std::size_t i = 0; i < stands.size(); ++i) {
		CharacterHud *hud = FigureLoader::Instance->LoadCombatHUD(stands[i].hud.Get());
		// A display is loaded for an empty place as well, and each one starts hidden.
		if(hud)
			hud->GetObject().SetActive(false);
		if(characters[i] && !characters[i]->IsDisposed())
			LoadFigure(*characters[i], stands[i].place.Get(), hud);
	}
}

static void LoadFightingFormation()
{
	const int count = PutPartyInPlace(true);
	// In an aftermath the count from the beginning of the fight is kept. Counting again would miss
	// those who have left since, because PutPartyInPlace skips them.
	if(!Instance::_combatSet->aftermath) {
		Party::전역효과::Delete효과(EffectID::Outer_Inv_전투시작파티원수);
		Party::전역효과::Add효과(EffectID::Outer_Inv_전투시작파티원수, count);
	}
	LoadSide(Instance::_allies, Instance::_alliesPos);
	LoadSide(Instance::Enemies(), Instance::_enemiesPos);
	// The neutral one takes no part in the turns of either side, so it gets a figure but no
	// display.
	if(Instance::_neutralCharacter)
		LoadFigure(*Instance::_neutralCharacter, Instance::_backCharPos.Get(), nullptr);
}

static void ClearField()
{
	// Places are destroyed while displays are only switched off. Each is checked first, since it
	// may not be there.
	for(const auto *side : {&Instance::_alliesPos, &Instance::_enemiesPos})
		for(const Instance::Stand &stand : *side) {
			if(stand.place)
				stand.place->Destroy();
			if(stand.hud)
				stand.hud->SetActive(false);
		}
	for(const auto &place : {Instance::_backCharPos, Instance::_skullKeyPos, Instance::_arbiterPos})
		if(place)
			place->Destroy();
}

// Whoever lives in the first soul stone that the party holds sits at the fire, too.
static void LoadPet()
{
	struct Pet {
		ArtifactID soulStone;
		CharacterID character;
	};
	static constexpr Pet pets[] = {
	    {ArtifactID::엘리멘탈래빗의영혼석, CharacterID::ElementalRabbit},
	    {ArtifactID::고대골렘의영혼석, CharacterID::AncientGolem},
	    {ArtifactID::작은악마의영혼석, CharacterID::LittleDevil},
	    {ArtifactID::윙슬라임의영혼석, CharacterID::WingSlime},
	    {ArtifactID::펌킨롬의영혼석, CharacterID::Pumpkinroam},
	};
	// The order of the table decides, not that of the party's belongings: with the stones of both
	// AncientGolem and WingSlime, the golem sits down. Without a stone the seat stays empty.
	const auto *pet =
	    std::ranges::find_if(pets, [](const Pet &each) { return Global_CampaignData::유물::Has유물(each.soulStone); });
	if(pet == std::end(pets))
		return;
	if(Figure *figure = FigureLoader::Instance->LoadCharacterGraphic(pet->character, Instance::_restPosPet.Get()))
		figure->SetDirection(CharacterSide::Ally);
}

static void LoadCamp(bool afterFight)
{
	// Only a camp in the scene of a fight has a field to clear, and that must happen before new
	// figures are loaded.
	if(afterFight)
		ClearField();
	PutPartyInPlace(false); // however it stood when the fight ended
	Data_Character *hero = Party::PlayerCharacter();
	// Seats do not follow the places of the party. The hero always has seat 0, and the others fill
	// 1 and then 2: a party of A, hero, B sits as hero, A, B.
	std::array<Data_Character *, 3> seats{hero};
	for(Data_Character *member : Party::availableAllies())
		if(member != hero)
			seats[seats[1] ? 2 : 1] = member;
	for(std::size_t i = 0; i < seats.size(); ++i) {
		if(!seats[i])
			continue;
		const Instance::Stand &stand = Instance::_restPos[i];
		Figure *figure =
		    LoadFigure(*seats[i], stand.place.Get(), FigureLoader::Instance->LoadCombatHUD(stand.hud.Get()));
		if(!figure)
			continue;
		if(i == 0)
			figure->SetResting();
		else
			figure->Face(CharacterSide::Enemy);
	}
	LoadPet();
}

// isReload matters for the camp alone, where it says that a fight's field has to be cleared first.
void CombatInstance::LoadCharacters(bool isRestFormation, bool isReload)
{
	if(isRestFormation)
		LoadCamp(isReload);
	else
		LoadFightingFormation();
}

namespace {

// The master of the scene in which fights take place.
class Master final : public Global_SceneManager::SceneMaster {
public:
	void OnCreate() override
	{
		SceneMaster::OnCreate();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		// The player is to watch this fight. With instant playback each Pause would be over at
		// once, and PlayedByUser would make a character stay if nobody had answered for it.
		Global_GraphicInterpreter::SetInstant(false);
	}

	void OnStart() override
	{
		SceneMaster::OnStart();
		// Quiet lasts as long as the interpreter is busy, so a wait left from before could hold up
		// the first step here.
		Global_GraphicInterpreter::CancelWait();
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On전투씬로드);
		// The shared state is set up before Open starts, because Begin and all it calls work on
		// it.
		Instance::Init();
		StartRoutine(Open());
	}

	engine::Routine Open()
	{
		// A run that comes back to an aftermath has its fight behind it, so the scene before the
		// fight is not shown again.
		const std::string_view scene = Instance::_combatSet->aftermath ? "" : CutScene::BeforeFight();
		if(!scene.empty())
			co_await CutScene::Play(std::string(scene));
		Begin();
	}

	static void Begin()
	{
		// A rest tile is decided first: it gets a camp by itself, and no fighting formation is
		// loaded.
		if(Instance::_combatSet->tileType == TileType::Rest)
			return Rest(true, [] { RunSteps::휴식완료처리(false, false); });
		// StartCombat below is not reached in an aftermath, so the fight does not open a second
		// time.
		if(Instance::_combatSet->aftermath)
			return ResumeAftermath();
		Instance::LoadCharacters(false, false);
		if(Global_CampaignData::캠페인모드 == CampaignMode::튜토리얼) {
			// The tutorial is handed the start as a callback, and the fight waits until that is
			// called. The music begins right away, whereas CombatRoutine plays it only after its
			// opening events.
			Global_UIEventSystem::Call_UIEvent(UIEventID::Tutorial_On전투씬로드, [] { StartCombat(); });
			return Sound_Combat::Instance->PlayBattleBgm();
		}
		StartCombat();
	}

	void Dispose() override
	{
		SceneMaster::Dispose();
		Instance::_infiniteVfxList.clear();
		// The routines are stopped before the interpreter is cleared. The other way round, a
		// routine waiting in Quiet could find it over and go on in a scene that is being left.
		StopCombat();
		Global_GraphicInterpreter::ClearAll();
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_SetActiveFastBtnForCutScene, false);
		Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ForceStopDLevent);
	}
};
const engine::ComponentType<Master> type{"Master_Combat"};

}

}
