// The first lesson: Quen shows somebody new how to walk, to fight and to learn. It is a run of its own.
#pragma once

namespace engine {
class Button;
}

// What the lesson points at. Whoever has such a button makes it known.
enum class TutorialObjectID : int { 스킬창여는버튼, 더슬버튼, 배우기버튼, 닫기버튼 };

struct Global_TutorialSystem {
	static void CreateAndStartTutorialCampaign();
	static void StartWithTheStory(); // the opening and a memory come first
	static void RegisterTutorialObject(TutorialObjectID id, engine::Button *button); // the latest one counts
};
