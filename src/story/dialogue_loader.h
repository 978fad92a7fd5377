// What people of the party say at certain moments: at the camp, as somebody falls, with a skill, in a scene. Which
// lines there are is said by the texts alone: a moment has those that are numbered from 0 up to the first gap.
#pragma once

#include "core/ids/dialog_phase.h"
#include "story/dialog.h"

#include <functional>
#include <string>
#include <vector>

struct ActiveEntity;
struct Data_AllyCharacter;
enum class ConsumableID : int;

// 0 to 5 for 할프린, 엘프, 드로칸, 노예상, 즈랄 and 필라인, in the order in which texts and talks are numbered; others
// are -1.
int IndexOfPeople(SpeciesID species);

struct Global_DialogueLoader {
	using Keys = std::vector<std::string>;
	using Lines = std::vector<Ref<Data_Dialog>>;
	using LoadCharacterDialog = std::function<Keys(Data_AllyCharacter &)>;

	static Keys DialogKeyGenerate(const Data_Character &speaker, DialogPhase phase);
	static Keys DialogKeyGenerate(CutSceneDialog scene); // the hero's own version
	static std::string DialogKeyGenerate(const Data_Character &speaker, SimpleDialogPhase phase); // "" for none

	// The first companion's lines, then those of the second. Without a line there is nothing to show.
	static Lines LoadDialog_AllCharacter(const LoadCharacterDialog &loadFunc);
	static Lines LoadDialog_휴식_수련();
	static Lines LoadDialog_휴식_만찬대기();
	static Lines LoadDialog_휴식_만찬(ConsumableID foodID);
	static Lines LoadDialog_휴식_만찬굶음();
	static Lines LoadDialog_휴식_기도();
	static Lines LoadDialog_휴식_치료();
	static Lines LoadDialog_스토리리액션(DialogPhase first); // that phase or the next one
	static Lines LoadDialog_노예_도망결심(Data_Character *slave);
	static Lines LoadDialog_컷씬_메인다이얼로그(Data_Character *mainChar, CutSceneDialog cutscene);
	static Lines LoadSimpleDialog_봉인();

	static void LoadSimpleDialog_사망(const ActiveEntity &action); // shows what is said about a death
	// A companion who was bought or subdued may ask for freedom at the camp. One a night.
	static void 대화이벤트체크_휴식진입();
};

// What comes with a skill, now and then.
struct Global_SkillDialogLoader {
	static void OnSkill(const ActiveEntity &action); // as its figure begins
	static void Load쿠엔주문(Data_Character *speaker, int spellIndex);
	static void Load닥터스킬(Data_Character *speaker, int type);
	static void Load크로이덴봉인(Data_Character *speaker);
};
