// Which scripted dialogue belongs to which fight. The kinds of triggers register themselves; one that nobody has
// registered is silent.
#pragma once

#include "events/event.h"

#include <string>
#include <vector>

struct Data_Character;
struct Data_CombatSet;

enum class RootDLKind : int {
	단순조우, // as the fight opens
	단순사망,
	항복,
	노예구출,
	닥터_치료완료,
	레일리아일반사망,
	레일리아잠식시작,
	레일리아완전잠식,
	레일리아잠식취소,
	레일리아잠식사망,
	레일리아잠식해제,
	씨앗하킨스_페이즈변경,
	트루하킨스_사망,
	일반하킨스_후퇴,
	일반하킨스_페이즈변경,
	라스트리슬레이어_사망,
	라스트리슬레이어_페이즈전환,
	쿠엔주문준비완료,
	길리아_페이즈변환, // these come with her
	길리아_사망,
};

struct FightDialogue {
	RootDLKind kind;
	std::string eventKey;
	Data_Character *owner = nullptr; // whom it is about
};

std::vector<FightDialogue> DialogueOf(const Data_CombatSet &fight);

using RootDLMaker = Ref<Listener> (*)(const FightDialogue &dialogue);
RootDLMaker RegisterRootDL(RootDLKind kind, RootDLMaker maker); // gives back the one before
Ref<Listener> MakeRootDL(const FightDialogue &dialogue);        // null for a kind that nobody has registered

// The story knows its people by the place where they stood first; they may have been moved since.
Data_Character *StoryEnemy(int place);
int RoomForStoryEnemy(int place); // or elsewhere, if somebody has moved there

void CallGilia(); // into the fight that is on, with what there is to say about her
