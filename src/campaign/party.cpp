/*
 * Keeps the party of the running game in one file-wide state: three places, the hero who holds one
 * of them, stamina and class tier. CreateNewPlayer or LoadLastCampaign fills it and
 * OnResetCampaignData empties it. Whoever joins or advances goes through Put, which ties a
 * character to its place, and then the skills, the event bus and the UI are told. The hero is
 * known both by place and as the hero, so replacing the hero has to change both. Methods that
 * depend on who the hero is throw when there is none.
 */
#include "campaign/party.h"

#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/companion_lines.h"
#include "campaign/environment.h"
#include "campaign/hero_classes.h"
#include "campaign/modifiers.h"
#include "campaign/saved_text.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/adversity_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/scene_type.h"
#include "core/resource_loader.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "items/contract.h"
#include "skills/skill_set.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <limits>

using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;

namespace {

// The places own their members, and hero is a second owner of one of them. A default State is an
// empty party, which is what OnResetCampaignData assigns.
struct State {
	std::array<Ref<Data_Character>, 3> places;
	Ref<Data_Character> hero; // also in one of the places
	int stamina = 0, classTier = 0;
	int 노숙페널티 = 0; // no rule knows it any more; saved runs have it
	int shownCount = 0; // of those who can take part, when the world last told
} state;

// Walks the places in order and skips empty ones, so a condition gets a real character and may
// take it by reference. The pointers it returns own nothing; whoever removes a member and still
// needs it must hold a Ref.
template <class Condition> std::vector<Data_Character *> Those(Condition condition)
{
	std::vector<Data_Character *> members;
	for(const Ref<Data_Character> &each : state.places)
		if(each && condition(*each))
			members.push_back(each.get());
	return members;
}
template <class Condition> int Count(Condition condition) { return static_cast<int>(Those(condition).size()); }

bool IsThere(const Data_Character &who) { return who.IsAvailable(); }

int PlaceOf(const Data_Character *who) // -1 for a stranger
{
	const auto place = std::ranges::find(state.places, who, [](const Ref<Data_Character> &each) { return each.get(); });
	// Null is ruled out here because it would otherwise match an empty place and pass for a
	// member.
	return who && place != state.places.end() ? static_cast<int>(place - state.places.begin()) : -1;
}

// Expects a character that is not null and a place from 0 to 2. It writes the number and the side
// along with the place, so that they agree. Whoever stood there before is just let go; disposing
// of them is up to the caller.
void Put(int place, Ref<Data_Character> who)
{
	who->characterOrder = place;
	who->characterSide = CharacterSide::Ally;
	state.places[place] = std::move(who);
}

// Turns a missing character into an exception, so callers can use the result without asking for
// null.
Ref<Data_Character> Create(CharacterID id)
{
	if(Ref<Data_Character> character = Global_CharacterDataGenerator::GetCharacterData(id))
		return character;
	throw TarselException("nobody can join the party as " + NameOrNumber(id));
}

CharacterID HeroID()
{
	if(state.hero)
		return state.hero->characterID();
	throw InWorldException("there is no hero outside a run");
}
// Both bounds count, so 10 to 19 takes in 10 and 19. It throws through HeroID when there is no
// hero instead of answering false.
bool HeroIsWithin(int first, int last)
{
	const int id = static_cast<int>(HeroID());
	return id >= first && id <= last;
}

}

// --- the hero

void Party::SetPlayer(Data_Character *character)
{
	// The Ref keeps the hero alive, while the raw pointer serves PlayerCharacter() in the header.
	// They change together, so the raw one does not outlast its owner here.
	state.hero = character;
	_playerCharacter = character;
}

int Party::PlayerStamina() { return state.stamina; }
int Party::전직등급() { return state.classTier; }

std::vector<CharacterID> Party::전직트리() { return HeroClass::WayTo(HeroID()); }

bool Party::is스칼렛() { return HeroIsWithin(-9, 9); }
bool Party::is제이드() { return HeroIsWithin(10, 19) || HeroID() == CharacterID::ForestSpirit; }
bool Party::is아이리스() { return HeroIsWithin(20, 29); }

static bool HealsWhoAdvances()
{
	using namespace Global_CampaignData;
	// Either of the two rules is enough to prevent the healing. Hero and companions ask the same
	// question when they advance.
	return !시련::CheckExist(AdversityType::전직생명력회복불가) &&
	       !대헌장::CheckExist(MagnaCartaID::전직및승급회복불가);
}

void Party::UpgradePlayerClass(CharacterID characterID)
{
	const Ref<Data_Character> old = state.hero, next = Create(characterID);
	const int before = old->현재생명력;
	next->UpgradeFrom(*old);
	old->전투스킬셋 = nullptr; // the skills stay, with a new owner
	old->Dispose();
	// PlaceOf must find the old hero before Put overwrites the place. The local Ref keeps the old
	// object usable after the place and state.hero have let go of it.
	Put(PlaceOf(old.get()), next);
	SetPlayer(next.get());
	// The way is that of the present hero, so this has to follow SetPlayer. A way of three classes
	// gives tier 2, the highest that LoadLastCampaign accepts.
	if(전직트리().size() > 1)
		state.classTier = static_cast<int>(전직트리().size()) - 1;

	스킬트리::OnUpgradeClass();
	유물::Add직업유물(characterID);
	// Only now do skills and artifacts add to what there is to heal.
	if(HealsWhoAdvances())
		next->SetFullHP();
	// The whole change of life since the old class, not just what SetFullHP gave: from 40 before
	// to 100 now it is 60.
	const int healed = next->현재생명력 - before;

	UI::Call_UIEvent(UIEventID::World_On전직);
	Bus::CallOn전직(next.get());
	Bus::CallOn최대생명력변동(next.get());
	// The number is captured by value because the event is raised after this method has returned.
	Global_AsyncDelegate::InvokeDelay([healed] { UI::Call_UIEvent(UIEventID::World_On생명력변동, healed); }, 1.f);
}

void Party::ReplacePlayerCharacter(Data_Character *other)
{
	// The place is looked up by the hero who is still known, so this comes before SetPlayer.
	// Without the second step the place and state.hero would hold different characters.
	ReplaceAlly(state.hero.get(), other);
	SetPlayer(other);
}

// --- the party

const std::array<Ref<Data_Character>, 3> &Party::allies() { return state.places; }
std::vector<Data_Character *> Party::availableAllies() { return Those(IsThere); }
std::vector<Data_Character *> Party::aliveAllies()
{
	return Those([](const Data_Character &who) { return !who.IsDead(); });
}
int Party::아군Count() { return Count(IsThere); }
int Party::동료Count()
{
	return Count([](const Data_Character &who) { return who.Is동료로취급함() && who.IsAvailable(); });
}
int Party::동료Count_탈주및텔포포함()
{
	// Unlike 동료Count this includes companions who are alive but not available at the moment.
	return Count([](const Data_Character &who) { return who.Is동료로취급함() && !who.IsDead(); });
}
int Party::경험치사용캐릭터Count()
{
	return Count(
	    [](const Data_Character &who) { return dynamic_cast<const Data_AllyCharacter *>(&who) && who.IsAvailable(); });
}

int Party::GetEmptySlot()
{
	// The lowest free place wins. In a new run the hero stands in place 1, so the first companion
	// gets 0 and the second gets 2.
	const auto place = std::ranges::find(state.places, nullptr);
	return place == state.places.end() ? -1 : static_cast<int>(place - state.places.begin());
}

Data_Character *Party::GetAllyCharacter(CharacterID id)
{
	// Disposed members are passed over, but one who is merely unavailable is still found. If two
	// share an id, the one in the lower place is returned.
	const auto found = Those([id](const Data_Character &who) { return who.characterID() == id && !who.IsDisposed(); });
	return found.empty() ? nullptr : found.front();
}

bool Party::ContainsAlly(const Data_Character *character) { return PlaceOf(character) >= 0; }
bool Party::HasAvailableAlly(const Data_Character *character)
{
	// ContainsAlly is false for null, so the pointer is not followed unless it belongs to a
	// member.
	return ContainsAlly(character) && character->IsAvailable();
}
bool Party::HasAvailableAlly(SpeciesID species)
{
	return Count([species](const Data_Character &who) { return who.speciesID() == species && who.IsAvailable(); }) > 0;
}
bool Party::HasAvailabeAlly(CharacterID id)
{
	return Count([id](const Data_Character &who) { return who.characterID() == id && who.IsAvailable(); }) > 0;
}

std::vector<Data_AllyCharacter *> Party::GetUpgradeAvailableAllyList()
{
	std::vector<Data_AllyCharacter *> learners;
	for(Data_Character *each : availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each); companion && companion->스킬습득포인트 > 0)
			learners.push_back(companion);
	return learners;
}

void Party::TryAddNewAlly(Data_Character *target, std::function<void()> onAddEnd, bool 스킬셋생성필요)
{
	// With a full party nothing is added here: the callback travels with the question to the UI.
	// With room it is called before this method returns.
	if(!HasEmptyAllySlot())
		return UI::Call_UIEvent(UIEventID::Share_OpenChangeAllyUI, target, 스킬셋생성필요, onAddEnd);
	ForceAddNewAlly(target, 스킬셋생성필요);
	if(onAddEnd)
		onAddEnd();
}

void Party::ForceAddNewAlly(Data_Character *target, bool 스킬셋생성필요)
{
	const int place = GetEmptySlot();
	if(place < 0)
		return TurnAway(target); // whoever stands nowhere must not act
	target->ClearDispose();      // its fight may have ended while there was no room yet
	Put(place, target);
	Bus::CallOn최대생명력변동(target); // the party gives it more
	if(auto *companion = dynamic_cast<Data_AllyCharacter *>(target)) {
		// Put has already set the place, so the skill module can tell from the companion where it
		// stands.
		if(스킬셋생성필요)
			동료스킬::OnAddNewAlly_NeedCreateSkillSet(companion);
		else
			동료스킬::OnAddNewAlly_AlreadyHaveSkillSet(companion);
	}
	// The tab is notified at the end of this method anyway. Counting the newcomer as shown keeps
	// RefreshAllyCount from notifying again; outside the world the old count stays, and the next
	// refresh tells of the newcomer.
	if(Global_SceneManager::CurrentScene() == SceneType::World)
		state.shownCount = 아군Count();
	Bus::CallOn동료획득(target);
	누적기록::UpdateData(target->characterID());
	UI::Call_UIEvent(UIEventID::World_On상태탭알림);
}

void Party::RemoveAlly(Data_Character *target)
{
	const int place = PlaceOf(target);
	if(place < 0)
		return;
	// Clearing the place may drop the last other reference, so this one holds the member until the
	// method ends.
	const Ref<Data_Character> gone = target;
	Contract::Withdraw(*gone);
	gone->Dispose();
	state.places[place] = nullptr;
	동료스킬::OnRemoveAlly(place);
}

void Party::ReplaceAlly(const Data_Character *member, Data_Character *other)
{
	// This changes the pointer alone: it sets no order or side, as Put would, and disposes of
	// nobody. CharacterOrder재설정 can set both afterwards.
	if(const int place = PlaceOf(member); place >= 0) // the dead have left the party
		state.places[place] = other;
}

void Party::Exchange(Data_Character *leaving, Data_Character *newcomer, bool 스킬셋생성필요)
{
	// The one who leaves goes first, because ForceAddNewAlly would turn the newcomer away from a
	// party that is still full.
	RemoveAlly(leaving);
	ForceAddNewAlly(newcomer, 스킬셋생성필요);
}

void Party::TurnAway(Data_Character *newcomer)
{
	Contract::Withdraw(*newcomer);
	newcomer->Dispose();
}

void Party::UpgradeAlly(Data_Character *target)
{
	// Null, or a companion with no further stage, ends here without any change.
	if(const auto next = target ? CompanionLine::After(target->characterID()) : std::nullopt)
		UpgradeAlly(target, *next);
}

void Party::UpgradeAlly(Data_Character *target, CharacterID nextID)
{
	const int place = PlaceOf(target);
	if(place < 0)
		return;
	const Ref<Data_Character> old = target, next = Create(nextID);
	old->Dispose();
	next->UpgradeFrom(*old);
	Put(place, next);
	// The skills come before the healing, so that full life includes whatever they add to it.
	동료스킬::OnUpgradeAlly(next.get());
	if(HealsWhoAdvances())
		next->SetFullHP();
}

void Party::SwapAllies(int index1, int index2)
{
	// A wrong index throws from at() before anything is swapped, which is also why the loop below
	// can index without a check. The skills are swapped last so that they stay with their owners.
	std::swap(state.places.at(index1), state.places.at(index2));
	for(const int index : {index1, index2})
		if(state.places[index])
			state.places[index]->characterOrder = index;
	동료스킬::OnSwapAlly(index1, index2);
}

// Puts everybody where they already stand, which rewrites order and side, for instance after
// ReplaceAlly has set a place directly.
void Party::CharacterOrder재설정()
{
	for(int place = 0; place < 3; ++place)
		if(state.places[place])
			Put(place, state.places[place]);
}

void Party::RefreshAllyCount()
{
	// A notice is raised when the number has grown since it was last shown, say from 1 to 2. A
	// smaller number is just remembered, so that a later return counts as growth again.
	if(아군Count() > state.shownCount)
		UI::Call_UIEvent(UIEventID::World_On상태탭알림);
	state.shownCount = 아군Count();
}

void Party::AllAllyExpUp(int amount)
{
	for(const Ref<Data_Character> &each : state.places)
		AllyExpUp(each.get(), amount);
}
void Party::AllyExpUp(Data_Character *target, int amount)
{
	// The cast gives null for an empty place as well as for somebody who is no companion, so
	// AllAllyExpUp can pass every place without looking.
	if(auto *companion = dynamic_cast<Data_AllyCharacter *>(target))
		companion->Add경험치(amount);
}

// --- stamina

void Party::UseStamina(int value)
{
	// The sum is done in long long and then clamped, so it can't overflow an int. With 2 left,
	// using 3 gives -1, which Set기력효과 turns into one stack of exhaustion. The UI is given the
	// amount asked for, here -3.
	state.stamina = Kept(static_cast<long long>(state.stamina) - value);
	전역효과::Set기력효과(state.stamina);
	Bus::CallOn기력소모(state.stamina);
	누적기록::AddConsumedStamina(value);
	UI::Call_UIEvent(UIEventID::World_On스테미너변동, -value);
}

void Party::RestoreStamina(int value)
{
	state.stamina = Kept(static_cast<long long>(state.stamina) + value);
	전역효과::Set기력효과(state.stamina);
	누적기록::AddTotalStamina(value);
	UI::Call_UIEvent(UIEventID::World_On스테미너변동, value);
}

void Party::StandUp()
{
	// The healing is the exact gap to 1: a hero at -4 is given 5. A disposed hero is left alone.
	if(!state.hero->IsDisposed() && state.hero->현재생명력 <= 0)
		state.hero->ApplyWorld회복(1 - state.hero->현재생명력);
}

void Party::OnTileEventEnd(bool useStamina, bool spendTime)
{
	// The cost starts at 1 and goes through the hook before it is used. The hero stands up before
	// the turn is spent, so the turn begins with a hero who has been helped up.
	if(useStamina)
		UseStamina(Hooked(1, Bus::CallOnCalc월드이동기력소모));
	StandUp();
	환경::SpendWorldTurn(spendTime);
}

// --- the module

void Party::CreateNewPlayer(CharacterID characterID)
{
	const Ref<Data_Character> player = Create(characterID);
	Put(1, player);
	SetPlayer(player.get());
	state.classTier = 0;
	state.stamina = CONST::DEFAULT_START_STAMINA;
	성향::Init();
	전역효과::Init();
	// Init has just made a new list of effects, so the increase must come after it or it would be
	// lost. SetFullHP comes later still, so that the hero starts with the increased life.
	전역효과::최대생명력영구증가(CampaignAccount::Instance->CurrentUnlockData().hp);
	player->SetFullHP();
	// The hero counts as shown already, so the first refresh does not announce anyone.
	state.shownCount = 아군Count();
}

// Writes id, place and life, and eight more fields for a companion, so an entry has 3 or 11
// fields. Deserialize goes by these positions, so a change of order or number has to be made in
// both. The place is -1 for somebody who has not joined yet.
std::string Party::Serialize(Data_Character &who)
{
	const int life = std::min(who.현재생명력, who.최대생명력()); // without what a fight has lent
	std::string text = Join({static_cast<int>(who.characterID()), PlaceOf(&who), life}, '_');
	if(const auto *companion = dynamic_cast<const Data_AllyCharacter *>(&who))
		text += '_' + Join({companion->현재경험치, static_cast<int>(companion->친밀도_Default), companion->함께소모시간,
		                    static_cast<int>(companion->초기친밀도), companion->스킬습득포인트, companion->추가공격력,
		                    companion->추가방어력, companion->추가생명력},
		                   '_');
	return text;
}

void Party::SaveCurrentState()
{
	using Save = Global_CampaignSaveLoadHelper;
	Save::Save(
	    SaveDataKey::플레이어,
	    Join({static_cast<int>(HeroID()), state.classTier, state.stamina, state.노숙페널티, state.shownCount}, ','));
	// Empty places leave no entry. That loses nothing, because each entry carries the number of
	// its own place.
	Save::Save(SaveDataKey::동료, Join(Those([](const Data_Character &) { return true; }), ',',
	                                   [](Data_Character *who) { return Serialize(*who); }));
	Save::Save(SaveDataKey::성향, 성향::Serialized성향());
	Save::Save(SaveDataKey::전역효과, 전역효과::Serialized전역효과());
	Save::Save(SaveDataKey::동료스킬, 동료스킬::Serialized동료스킬());
}

// The place in field 1 is not looked at here, so an entry with -1 can be read too. LoadMember
// checks it for those who stand in the party.
Ref<Data_Character> Party::Deserialize(std::string_view saved)
{
	const SavedFields fields(saved, '_', 3, 11);
	const Ref<Data_Character> who = Create(fields.Member<CharacterID>(0));
	fields.Int(2, 0, std::numeric_limits<int>::max()); // nobody has less than no life
	const bool isCompanion = dynamic_cast<Data_AllyCharacter *>(who.get()) != nullptr;
	// What was created from the id decides the length: 11 fields for a companion, 3 for anybody
	// else. The constructor above accepts everything in between.
	if(fields.Count() != (isCompanion ? 11 : 3))
		throw TarselStringParseException("nobody of the party is saved like this: " + std::string(saved));
	if(isCompanion) {
		// The results are dropped on purpose: Member throws for a number that names no
		// favorability, before LoadAsAllyCharacter gets the fields.
		fields.Member<AllyFavorability>(4);
		fields.Member<AllyFavorability>(6);
	}
	who->LoadAsAllyCharacter(fields.All());
	return who;
}

static void LoadMember(std::string_view text)
{
	// The range refuses -1 here, since a saved member must stand somewhere. The place also has to
	// be free, so loading needs a party that was emptied before.
	const int place = SavedFields(text, '_', 3, 11).Int(1, 0, 2);
	if(state.places[place])
		throw TarselStringParseException("two members of the party stand in one place: " + std::string(text));
	Put(place, Party::Deserialize(text));
}

void Party::LoadLastCampaign()
{
	const std::string player = LoadSlot(SaveDataKey::플레이어), members = LoadSlot(SaveDataKey::동료);
	const SavedFields fields(player, ',', 5);
	state.classTier = fields.Int(1, 0, 2);
	state.stamina = fields.Int(2);
	state.노숙페널티 = fields.Int(3);
	state.shownCount = fields.Int(4);
	for(const std::string_view member : SplitList(members, ','))
		LoadMember(member);
	// The hero is saved as an id alone and is looked up among the members, so they must all be in
	// their places by now.
	SetPlayer(GetAllyCharacter(fields.Member<CharacterID>(0)));
	if(!state.hero)
		throw TarselStringParseException("the hero is not in the party: " + members);

	성향::LoadData(LoadSlot(SaveDataKey::성향));
	전역효과::LoadData(LoadSlot(SaveDataKey::전역효과));
	동료스킬::LoadData(LoadSlot(SaveDataKey::동료스킬));
}

void Party::OnResetCampaignData()
{
	// This clears the raw pointer as well, which emptying the state below would not reach.
	SetPlayer(nullptr);
	state = {};
	성향::Reset();
	전역효과::Reset();
	동료스킬::Reset();
}

engine::Json Party::GetCampaignRecord()
{
	using engine::Json;
	const auto skin = Global_ResourceLoader::currentSkin;
	Json members = Json::object(), formation = Json::object();
	for(const Data_Character *each : availableAllies()) {
		// A new key starts as null, so the first of a kind becomes 1 and another with the same id
		// makes it 2.
		Json &count = members[Key::GetKey(each->characterID())];
		count = count.is_null() ? 1 : count.get<int>() + 1;
	}
	for(int place = 0; place < 3; ++place) {
		const Data_Character *who = state.places[place].get();
		// The text "NULL" stays for an empty place and for the dead. Somebody alive but
		// unavailable has an entry here, though not in the list of allies above.
		Json &entry = formation[std::to_string(place)] = "NULL";
		if(who && !who->IsDead())
			entry = {{"AllyID", Key::GetKey(who->characterID())}, {"AllySkin", skin(who->characterID())}};
	}
	return {{"PlayerID", Key::GetKey(HeroID())},
	        {"AllyList", members},
	        {"Formation", formation},
	        {"Vp", 성향::PlayerVp()},
	        {"SkinNum", skin(HeroID())}};
}
