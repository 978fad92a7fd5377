// Commands of the title and of the board: begin a run, and jump to whatever the tower has.
#include "account/campaigns.h"
#include "account/events.h"
#include "account/inventory.h"
#include "campaign/environment.h"
#include "campaign/hero_classes.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/dice_type.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/shop_type.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "devtools/console.h"
#include "devtools/give.h"
#include "engine/log.h"
#include "engine/sprite.h"
#include "online/backend_helper.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/random_event.h"
#include "run/random_event_generator.h"
#include "run/run_steps.h"
#include "run/world_scene.h"
#include "skills/skill.h"
#include "skills/skill_set.h"
#include "ui/run/tutorial.h"

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;
using Seals = Global_UserData::캠페인::유물관리;

// Lets an id through only if the skill tree has skills for it, and throws otherwise. Callers use
// it on their argument first, so a wrong id stops the command before anything has changed.
static CharacterID Hero(CharacterID id)
{
	if(스킬트리::SkillsOf(id).empty())
		throw TarselException("주인공의 직업이 아님 : " + NameOrNumber(id));
	return id;
}

// --- the title

static engine::Routine StartCampaign(CharacterID hero)
{
	// The callback captures its own Ref to the wait object, so the routine and the pending network
	// request both hold on to it.
	const Ref<WaitForNetworkEvent> entry = new WaitForNetworkEvent;
	Global_NetworkHelper::TryEnterCampaign({}, {}, false, false,
	                                       [entry](bool isSuccess, int error) { entry->Callback(isSuccess, error); });
	co_await entry;
	// On a failed entry the routine ends here, before the campaign is begun or the inventory
	// loaded.
	if(entry->ShowFailure())
		co_return;
	RunSteps::BeginCampaign(
	    {CampaignMode::시련의탑, 10, hero, CampaignBonus::None, {}, 0, Global_UserData::이벤트::currentExpansions()},
	    {}, 0);
	Global_UserData::인벤토리::LoadInventory(nullptr);
}

static bool Handle_CampaignFastStart(const Tokens &tokens)
{
	// Hero ids lie ten apart, so the number 3 becomes id 30, that hero's first class. Hero checks
	// it while the argument is being built, so a bad number throws to the caller of the command
	// and not inside the routine.
	Global_AsyncDelegate::StartRoutineDelegate(
	    StartCampaign(Hero(static_cast<CharacterID>(tokens.Number(1, 99) * 10))));
	return true;
}

static bool Handle_Intro(const Tokens &)
{
	Global_TutorialSystem::StartWithTheStory();
	return true;
}

static bool Handle_Tutorial(const Tokens &)
{
	Global_TutorialSystem::CreateAndStartTutorialCampaign();
	return true;
}

// Asks before it changes: ADD needs CanBan, REMOVE needs an existing ban, and a refusal is logged
// with the ban list left as it was. A step other than ADD, REMOVE or CHECK does nothing.
static void Seal(const std::string &step, ArtifactID id)
{
	const std::string name = NameOrNumber(id);
	if(step == "ADD") {
		if(!Seals::CanBan(id))
			return engine::Log("더 이상 유물을 제외할 수 없음: " + name);
		Seals::AddBan(id);
		engine::Log("유물 제외 완료: " + name);
	} else if(step == "REMOVE") {
		if(!Seals::IsBanned(id))
			return engine::Log("해당 유물은 아직 제외되지 않음: " + name);
		Seals::RemoveBan(id);
		engine::Log("유물 제외 제거 완료: " + name);
	} else if(step == "CHECK") {
		engine::Log("유물 " + name + " 제외 여부: " + (Seals::IsBanned(id) ? "True" : "False"));
	}
}

static bool Handle_Ban(const Tokens &tokens)
{
	const std::string &step = tokens.Word(1);
	// The command word itself counts as a token, so three tokens mean a step and an artifact, as
	// in ADD with its name. UPLOAD and LIST stand alone. ADD and REMOVE don't call the upload
	// themselves.
	if(tokens.Count() == 3) {
		Seal(step, Key::GetID<ArtifactID>(tokens.Word(2)));
	} else if(step == "UPLOAD") {
		Seals::UploadUserData();
	} else if(step == "LIST") {
		std::string names;
		for(const ArtifactID id : Seals::banList())
			names += (names.empty() ? "" : ", ") + NameOrNumber(id);
		engine::Log("제외된 유물 목록: " + names);
	}
	return true;
}

// --- what a tile can hold

static bool Handle_Reward(const Tokens &tokens)
{
	if(tokens.Count() > 2)
		tokens.Number(2);
	OfferRewards(tokens.Number(1));
	return true;
}

static bool Handle_Shop(const Tokens &)
{
	// The dice window is closed before the shop opens. The time of day picks the shop: the night
	// market at night, the ordinary one otherwise.
	UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	UI::Call_UIEvent(UIEventID::Share_OpenShopUI, 환경::is밤() ? ShopType::야시장 : ShopType::일반상점, nullptr);
	return true;
}

static bool Handle_Rest(const Tokens &)
{
	Master_World::Camp();
	return true;
}

static bool Handle_Dice(const Tokens &tokens)
{
	// The sign gives the direction and the size gives the pips: 3 makes a Normal die of 3, -3 a
	// Contraflow die of 3. Zero throws no die and instead sets off the event of the tile the
	// player stands on.
	const int value = tokens.Steps(1);
	if(value == 0) {
		UI::Call_UIEvent(UIEventID::World_HandleTileEvent, 월드::GetTileType(월드::PlayerLogicalPos()));
		return true;
	}
	// The event below gets a bare pointer, so this Ref keeps the die alive while the call runs.
	const Ref<Data_Dice> dice = new Data_Dice(value < 0 ? DiceType::Contraflow : DiceType::Normal, std::abs(value));
	UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	UI::Call_UIEvent(UIEventID::World_On주사위선택, dice.get());
	return true;
}

static bool Handle_Path(const Tokens &tokens)
{
	// Takes the same signed steps as the dice command, but only shows the way: -4 asks for a path
	// of 4 with the backward flag set. Zero has no path and is the one case that returns false.
	const int steps = tokens.Steps(1);
	if(steps == 0)
		return false;
	for(const TilePosition tile : 월드::GetPath(std::abs(steps), steps < 0)->allTileList()) {
		engine::Object &mark = engine::Object::Create("testObj");
		engine::Sprite &sprite = mark.Add<engine::Sprite>();
		sprite.SetPicture(Global_ResourceLoader::LoadIcon(EffectID::기절));
		sprite.order = 9999;
		mark.SetPosition(월드::GetWorldPos(tile));
		// The marks are left to destroy themselves, so nothing here has to keep track of them.
		mark.DestroyAfter(2);
		engine::Log(std::to_string(tile.x) + ", " + std::to_string(tile.y));
	}
	return true;
}

static bool Handle_Combat(const Tokens &tokens)
{
	Master_World::EnterCombat(tokens.Number(1));
	return true;
}

static bool Handle_RandomEvent(const Tokens &tokens)
{
	// R or RANDOM leaves the choice to the generator; anything else is read as the number of a
	// particular event.
	const Ref<Data_RandomEvent> event = tokens.IsOneOf(1, {"R", "RANDOM"})
	                                        ? Global_RandomEventGenerator::GetNewRandomEvent()
	                                        : Global_RandomEventGenerator::GetNewRandomEvent(tokens.Number(1));
	// Once the event is over, the end is reported for a RandomEvent tile, whatever tile the player
	// really stands on.
	OpenRandomEvent(event,
	                [] { UI::Call_UIEvent(UIEventID::World_OnTileEventEnd, TileType::RandomEvent, false, false); });
	return true;
}

// --- time and floors

static bool Handle_NextDay(const Tokens &)
{
	환경::Debug_SetTime(12);
	return true;
}

static bool Handle_NextFloor(const Tokens &)
{
	// Completes the floor by naming the one to go to: from floor 3 it passes 4.
	RunSteps::층완료처리(월드::CurrentFloor() + 1);
	return true;
}

static bool Handle_Floor(const Tokens &tokens)
{
	// The number is the destination itself, not a distance: 7 goes into the same step that the
	// next-floor command calls with the current floor plus one.
	RunSteps::층완료처리(tokens.Number(1));
	return true;
}

static bool Handle_Clear(const Tokens &)
{
	// Ends the run through the campaign's closing step, recorded as a clear but without an ending.
	RunSteps::캠페인종료처리(RecordType::Clear, EndingType::None);
	return true;
}

// --- what the party has learned

static void TrainAll()
{
	// Works on its own list of references in two passes. All that isn't obsolete is trained first,
	// and only then are the outdone skills retired. In a single pass a skill could be made
	// obsolete before its turn came, and would then be skipped untrained.
	const std::vector<Ref<Data_Skill>> skills = 스킬트리::PlayerSkillSet()->GetAllSkills();
	for(const Ref<Data_Skill> &skill : skills)
		if(!skill->isObsolete() && !skill->isTrained())
			skill->Train();
	// Takes null as well, since the skill looked up by id below may not be there, and passes over
	// what is already obsolete, so a skill that is outdone in two ways is retired once.
	const auto giveWay = [](Data_Skill *before) {
		if(before && !before->isObsolete())
			before->SetObsolete();
	};
	for(const Ref<Data_Skill> &skill : skills) { // the better one takes the place of the one before
		if(const std::optional<SkillID> before = skill->replacedSkill())
			giveWay(스킬트리::GetSkill(*before));
		// A skill gives way here when the skill tree names another id as its upgraded form; one
		// without an upgrade gets its own id back.
		if(스킬트리::GetUpgradedID(skill->id()) != skill->id())
			giveWay(skill.get());
	}
}

static bool Handle_Train(const Tokens &tokens)
{
	// Another word than ALL changes nothing, yet the command still counts as handled.
	if(tokens.Word(1) == "ALL")
		TrainAll();
	return true;
}

// Finds an ally by its index in the party, counted from zero. The range is checked before the list
// is touched, and a member of another type turns to null in the cast, so both cases end in the
// same exception and callers can use the reference without a test.
static Data_AllyCharacter &Companion(int place)
{
	const auto &party = 캐릭터::allies();
	const bool isPlace = place >= 0 && place < static_cast<int>(party.size());
	auto *companion = isPlace ? dynamic_cast<Data_AllyCharacter *>(party[place].get()) : nullptr;
	if(!companion)
		throw TarselException("동료가 없는 자리 : " + std::to_string(place));
	return *companion;
}

static bool Handle_EXP(const Tokens &tokens)
{
	// The first number is the place in the party, the second the amount: 1 and 50 give 50 points
	// to the ally at index 1.
	Companion(tokens.Number(1)).Add경험치(tokens.Number(2));
	return true;
}

static bool Handle_ASP(const Tokens &tokens)
{
	// Adds to what the ally already has rather than setting it.
	Companion(tokens.Number(1)).스킬습득포인트 += tokens.Number(2);
	return true;
}

// The class before the given one: each hero has a first class and three that are followed by two.
static CharacterID ClassBefore(CharacterID heroClass)
{
	const int number = static_cast<int>(heroClass), first = number / 10 * 10;
	return static_cast<CharacterID>(first + (number - first - 1) / 2);
}

static bool Handle_Upgrade(const Tokens &tokens)
{
	// Without a class the choice is left to the player in the class window, which opens only if
	// some class follows the present one.
	if(tokens.Count() == 1) {
		if(HeroClass::After(캐릭터::PlayerCharacter()->characterID()).empty())
			throw TarselException("더 이어지는 직업이 없음");
		UI::Call_UIEvent(UIEventID::World_Open전직UI);
		UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
		return true;
	}
	// With a class named, both ids are worked out and checked before the first upgrade, so an
	// exception here leaves the hero unchanged.
	const CharacterID heroClass = Hero(tokens.As<CharacterID>(1)), before = ClassBefore(heroClass),
	                  now = 캐릭터::PlayerCharacter()->characterID();
	// Ids of one hero share their tens: 31 and 38 both give 3.
	const bool isSameHero = static_cast<int>(now) / 10 == static_cast<int>(heroClass) / 10;
	// Within one hero the present class must be one or two steps before the wanted one. This test
	// doesn't apply to a class of another hero.
	if(isSameHero && now != before && now != ClassBefore(before))
		throw TarselException("지금 직업에서 이어지지 않는 직업 : " + tokens.Word(1));
	// The class in between is taken first, unless the hero already has it, so the wanted class is
	// reached from its forerunner.
	if(now != before)
		캐릭터::UpgradePlayerClass(before);
	캐릭터::UpgradePlayerClass(heroClass);
	// Comes last because TrainAll reads the player's skill set afresh, and so works on the set as
	// it stands after the class change.
	if(tokens.Count() == 3 && tokens.Word(2) == "FULL")
		TrainAll();
	return true;
}

// Several words may share a handler, as the four for random events do. A new command needs its row
// here.
static const CommandRow rows[] = {
    {"/CFS", Where::Title, Handle_CampaignFastStart},
    {"/INTRO", Where::Title, Handle_Intro},
    {"/TUTO", Where::Title, Handle_Tutorial},
    {"/BAN", Where::Title, Handle_Ban},
    {"/REWARD", Where::Run, Handle_Reward},
    {"/SHOP", Where::World, Handle_Shop},
    {"/REST", Where::World, Handle_Rest},
    {"/DICE", Where::World, Handle_Dice},
    {"/PATH", Where::World, Handle_Path},
    {"/BATTLE", Where::World, Handle_Combat},
    {"/COMBAT", Where::World, Handle_Combat},
    {"/R", Where::World, Handle_RandomEvent},
    {"/RANDOM", Where::World, Handle_RandomEvent},
    {"/RANDOMEVENT", Where::World, Handle_RandomEvent},
    {"/EVENT", Where::World, Handle_RandomEvent},
    {"/NEXTDAY", Where::Run, Handle_NextDay},
    {"/NEXTFLOOR", Where::World, Handle_NextFloor},
    {"/FLOOR", Where::World, Handle_Floor},
    {"/CLEAR", Where::Run, Handle_Clear},
    {"/TRAIN", Where::World, Handle_Train},
    {"/EXP", Where::World, Handle_EXP},
    {"/ASP", Where::World, Handle_ASP},
    {"/UPGRADE", Where::World, Handle_Upgrade},
};
// Must stay below the table: within a file, static objects are initialised from top to bottom, so
// the rows are ready when they are handed over.
static const Members<CommandRow> added(rows);
