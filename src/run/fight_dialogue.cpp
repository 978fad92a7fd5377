/*
 * Decides which scripted dialogue a fight brings and makes the listeners for it. DialogueOf
 * gathers trigger kinds with their event keys: first those that hang on tile and floor, then
 * Scarlett's own for three sets, which depend on the state of the run, then the rows of a fixed
 * table. MakeRootDL looks a kind up in the map that RegisterRootDL fills, so a kind must be
 * registered before its dialogue is made. The functions at the end work on the fight that is on,
 * where people may have changed places.
 */
#include "run/fight_dialogue.h"

#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "run/combat.h"
#include "run/combat_set.h"

#include <map>
#include <utility>

using Kind = RootDLKind;
using Party = Global_CampaignData::캐릭터;

namespace {

enum Hero { Anybody, Scarlett, Jade, Iris };

bool Plays(Hero hero)
{
	switch(hero) {
	case Scarlett:
		return Party::is스칼렛();
	case Jade:
		return Party::is제이드();
	case Iris:
		return Party::is아이리스();
	case Anybody:
		break;
	}
	return true;
}

// What a set always brings for a hero. Everything but a meeting is about the enemy in the middle.
struct Row {
	const char *set;
	Hero hero;
	Kind kind;
	const char *event;
};
// Every row that matches is added, in this order. BATTLESET_3600 gives Scarlett seven dialogues,
// the two for Anybody and her own five, but Jade only two.
constexpr Row rows[] = {
    {"BATTLESET_1600", Scarlett, Kind::단순조우, "DLEVENT_30"},
    {"BATTLESET_1603", Scarlett, Kind::단순조우, "DLEVENT_90"},
    {"BATTLESET_1700", Scarlett, Kind::닥터_치료완료, "DLEVENT_160020"},
    {"BATTLESET_1700", Jade, Kind::단순사망, "DLEVENT_160010"},
    {"BATTLESET_1700", Iris, Kind::단순사망, "DLEVENT_160010"},
    {"BATTLESET_2400", Anybody, Kind::단순조우, "DLEVENT_140000"},
    {"BATTLESET_2401", Anybody, Kind::단순조우, "DLEVENT_140050"},
    {"BATTLESET_2501", Anybody, Kind::단순조우, "DLEVENT_130000"},
    {"BATTLESET_3600", Anybody, Kind::단순조우, "RANDOM_MEETLEYLIA"},
    {"BATTLESET_3600", Anybody, Kind::레일리아일반사망, "RANDOM_DIELEYLIA"},
    {"BATTLESET_3600", Scarlett, Kind::레일리아잠식시작, "DLEVENT_100010"},
    {"BATTLESET_3600", Scarlett, Kind::레일리아완전잠식, "DLEVENT_100011"},
    {"BATTLESET_3600", Scarlett, Kind::레일리아잠식취소, "DLEVENT_100012"},
    {"BATTLESET_3600", Scarlett, Kind::레일리아잠식사망, "DLEVENT_100013"},
    {"BATTLESET_3600", Scarlett, Kind::레일리아잠식해제, "DLEVENT_100020"},
    {"BATTLESET_4600", Jade, Kind::단순조우, "DLEVENT_110100"},
    {"BATTLESET_4600", Jade, Kind::일반하킨스_후퇴, "DLEVENT_110101"},
    {"BATTLESET_4600", Jade, Kind::일반하킨스_페이즈변경, "DLEVENT_110102"},
    {"BATTLESET_4600", Iris, Kind::단순조우, "DLEVENT_110200"},
    {"BATTLESET_4600", Iris, Kind::일반하킨스_후퇴, "DLEVENT_110201"},
    {"BATTLESET_4600", Iris, Kind::일반하킨스_페이즈변경, "DLEVENT_110202"},
    {"BATTLESET_5600", Jade, Kind::단순조우, "DLEVENT_120100"},
    {"BATTLESET_5600", Jade, Kind::라스트리슬레이어_사망, "DLEVENT_120901"},
    {"BATTLESET_5600", Iris, Kind::단순조우, "DLEVENT_120200"},
    {"BATTLESET_5600", Iris, Kind::라스트리슬레이어_사망, "DLEVENT_120901"},
    {"BATTLESET_6000", Anybody, Kind::단순조우, "DLEVENT_150000"},
    {"BATTLESET_6100", Anybody, Kind::단순조우, "RANDOM_MEETCUBE"},
    {"BATTLESET_6101", Anybody, Kind::단순조우, "DLEVENT_70"},
    {"BATTLESET_7000", Anybody, Kind::단순조우, "DLEVENT_170000"},
    {"BATTLESET_7000", Anybody, Kind::단순사망, "DLEVENT_170010"},
};

class Collected {
public:
	explicit Collected(Data_Character *owner) : owner(owner) {}
	void Add(Kind kind, std::string event)
	{
		// These three kinds carry no owner. The others point to the enemy handed to the
		// constructor, and that raw pointer does not keep him alive.
		const bool isAboutSomebody = kind != Kind::단순조우 && kind != Kind::항복 && kind != Kind::쿠엔주문준비완료;
		all.push_back({kind, std::move(event), isAboutSomebody ? owner : nullptr});
	}
	std::vector<FightDialogue> all;

private:
	Data_Character *owner;
};

void AddMeeting(Collected &said, const Data_CombatSet &fight)
{
	const int floor = Global_CampaignData::월드::CurrentFloor();
	// A matching row of the table comes on top of these two, since nothing drops a kind that is
	// there twice.
	if(fight.tileType == TileType::People && floor >= 1 && floor <= 6) {
		said.Add(Kind::단순조우, "RANDOM_MEET");
		said.Add(Kind::항복, "RANDOM_SURRENDER");
		if(fight.backCharacter) {
			const SpeciesID captive = fight.backCharacter->speciesID();
			if(captive == SpeciesID::Halfrin)
				said.Add(Kind::노예구출, "DLEVENT_50090");
			else if(captive == SpeciesID::Elf)
				said.Add(Kind::노예구출, "DLEVENT_50190");
			else if(captive == SpeciesID::Drokan)
				said.Add(Kind::노예구출, "DLEVENT_50290");
		}
	}
	if(fight.tileType == TileType::RandomEvent) {
		for(const char *set : {"BATTLESET_2102", "BATTLESET_2107", "BATTLESET_2108", "BATTLESET_2109", "BATTLESET_2200",
		                       "BATTLESET_2204", "BATTLESET_2302", "BATTLESET_2303", "BATTLESET_2305"})
			if(fight.combatSetKey == set)
				said.Add(Kind::항복, "RANDOM_SURRENDER");
		if(fight.combatSetKey == "BATTLESET_2206")
			said.Add(Kind::단순조우, "DLEVENT_0");
	}
}

// What depends on how the run has gone so far.
void AddDoctor(Collected &said)
{
	// Any stage but 0 and 1 takes the last event of each line, so 2 and 5 both give DLEVENT_160002
	// and DLEVENT_160012.
	const int stage = Party::전역효과::Get효과Value(EffectID::Outer_Inv_닥터플래그);
	said.Add(Kind::단순조우, stage == 0 ? "DLEVENT_160000" : stage == 1 ? "DLEVENT_160001" : "DLEVENT_160002");
	said.Add(Kind::단순사망, stage == 0 ? "DLEVENT_160010" : stage == 1 ? "DLEVENT_160011" : "DLEVENT_160012");
}

void AddHarkins(Collected &said)
{
	// The seed changes the triggers as well as the events: with it 씨앗하킨스_페이즈변경 and 트루하킨스_사망 are
	// given, without it the two 일반하킨스 kinds, never a mixture.
	const bool seed = Global_CampaignData::유물::Has활성화된유물(ArtifactID::생명의씨앗);
	said.Add(Kind::단순조우, seed ? "DLEVENT_110010" : "DLEVENT_110000");
	said.Add(seed ? Kind::씨앗하킨스_페이즈변경 : Kind::일반하킨스_후퇴, seed ? "DLEVENT_110021" : "DLEVENT_110001");
	said.Add(seed ? Kind::트루하킨스_사망 : Kind::일반하킨스_페이즈변경, seed ? "DLEVENT_110022" : "DLEVENT_110002");
}

void AddSlayer(Collected &said)
{
	// The order of the checks matters: while no change has been counted DLEVENT_120002 wins, even
	// if Is절대중립 holds too. Both early returns add the meeting alone, without 라스트리슬레이어_사망 or
	// 쿠엔주문준비완료.
	if(Party::성향::성향변동횟수() == 0)
		return said.Add(Kind::단순조우, "DLEVENT_120002");
	if(Party::성향::Is절대중립())
		return said.Add(Kind::단순조우, "DLEVENT_120001");
	said.Add(Kind::단순조우, "DLEVENT_120000");
	if(Global_CampaignData::유물::Has유물(ArtifactID::고풍스러운뱅글))
		return said.Add(Kind::라스트리슬레이어_사망, "DLEVENT_120040");
	said.Add(Kind::라스트리슬레이어_사망, "DLEVENT_120020");
	said.Add(Kind::쿠엔주문준비완료, "DLEVENT_131000");
}

std::map<Kind, RootDLMaker> &Makers()
{
	// Built at the first call, so a kind can be registered while the statics of another source
	// file are set up, whichever file comes first.
	static std::map<Kind, RootDLMaker> makers;
	return makers;
}

}

std::vector<FightDialogue> DialogueOf(const Data_CombatSet &fight)
{
	Collected said(fight.enemyCharacters[1].get());
	// Leaves before a key is looked at, so a Rest tile stays silent even with a set that the table
	// knows.
	if(fight.tileType == TileType::Rest)
		return said.all;
	AddMeeting(said, fight);
	// The choice here needs more than set and hero, so it can't be a row. A 단순조우 row for Scarlett
	// in one of these sets would give her a second meeting.
	if(Party::is스칼렛()) {
		if(fight.combatSetKey == "BATTLESET_1700")
			AddDoctor(said);
		else if(fight.combatSetKey == "BATTLESET_4600")
			AddHarkins(said);
		else if(fight.combatSetKey == "BATTLESET_5600")
			AddSlayer(said);
	}
	for(const Row &row : rows)
		if(fight.combatSetKey == row.set && Plays(row.hero))
			said.Add(row.kind, row.event);
	if(fight.combatSetKey == "BATTLESET_5600")
		said.Add(Kind::라스트리슬레이어_페이즈전환, "DLEVENT_120900");
	return said.all;
}

// Null comes back if the kind was new; registering what came back restores the former state.
RootDLMaker RegisterRootDL(RootDLKind kind, RootDLMaker maker) { return std::exchange(Makers()[kind], maker); }

Ref<Listener> MakeRootDL(const FightDialogue &dialogue)
{
	const RootDLMaker maker = Makers()[dialogue.kind];
	return maker ? maker(dialogue) : nullptr;
}

Data_Character *StoryEnemy(int place)
{
	static constexpr std::pair<CharacterID, int> people[] = {
	    {CharacterID::Quen, 1}, // comes after the slayer
	    {CharacterID::LastrySlayer, 1}, {CharacterID::Leylia, 1}, {CharacterID::Harkins, 1},
	    {CharacterID::Doctor, 1},       {CharacterID::Gilia, 0},  {CharacterID::Croydon, 2},
	};
	// The outer loop goes over the people, so their order decides: with Quen and LastrySlayer both
	// among the enemies, place 1 means Quen. If none of those who belong to the place is found,
	// whoever stands there now is given.
	for(const auto &[id, home] : people)
		for(const Ref<Data_Character> &each : Master_Combat::Datas::GetSameSideAll(CharacterSide::Enemy))
			if(home == place && each && each->characterID() == id)
				return each.get();
	return Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, place);
}

int RoomForStoryEnemy(int place)
{
	namespace Datas = Master_Combat::Datas;
	// An empty place is sought only when GetIfAvailable finds somebody at the wanted one. If the
	// result is negative, for either reason, the wanted place is kept.
	const int free =
	    Datas::GetIfAvailable(CharacterSide::Enemy, place) ? Datas::GetEmptyPlace(CharacterSide::Enemy) : -1;
	return free < 0 ? place : free;
}

void CallGilia()
{
	const Ref<Data_Character> gilia = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Gilia);
	Master_Combat::GlobalCommand::PlaceNewCharacter(CharacterSide::Enemy, RoomForStoryEnemy(0), gilia.get(), true,
	                                                false);
	gilia->SetFullHP(); // as an enemy she may have more of it
	// DialogueOf does not list these two, so they join the running fight here. Without a current
	// set she comes without them, and a kind that nobody has registered is passed over.
	if(Data_CombatSet *fight = Global_CampaignData::월드::currentCombatSet())
		for(const FightDialogue &dialogue : {FightDialogue{Kind::길리아_페이즈변환, "DLEVENT_150020", gilia.get()},
		                                     FightDialogue{Kind::길리아_사망, "DLEVENT_150030", gilia.get()}})
			if(Ref<Listener> talk = MakeRootDL(dialogue))
				fight->AddNewRootDL_Dynamically(std::move(talk));
}
