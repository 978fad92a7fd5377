// How a fight runs: rounds of turns, from its opening until one side is gone.
#pragma once

#include "engine/routine.h"

#include <string_view>
#include <vector>

struct Data_Character;

namespace Master_Combat {

// Runs the prepared fight, which CombatInstance holds. Without playback it is over before the call returns, unless
// somebody has to be waited for.
void StartCombat();
void StopCombat(); // with all that runs in it, as its scene is left
engine::RoutineHandle RunInCombat(engine::Routine routine);

// All who take part, by when they act next. Whoever does now comes first.
std::vector<Data_Character *> ComingTurns();

// Whether the fight is over. Monsters that break in are let in first.
bool Check_IsCombatEnd_And_난입();
// Long fights wear the hero out, every few rounds from the fifth on, or just once if there are no rounds between. This
// is the last round before the next loss, from the given one on, or before the only one.
int LastRoundBeforeLoss(int round);

// --- the end of a fight, with its rewards and what the companions have learned
void 전투종료처리();
// From the victory on, the run comes back to what is due after it.
void PrepareAftermath(std::string_view saved);
void ResumeAftermath();
// Before that, those who have lost may speak, and wait for an answer. The run comes back to the beginning of such a
// talk. One without a key begins by itself as the fight ends.
void KeepTalk(const std::string &key);
void ResumeTalk(const std::string &key);
void ExitCombatWithCutSceneCheck();
engine::Routine 동료전투승리결산Routine(std::function<void()> onComplete);
void StartDeathWatch(); // the hero may still fall to the player's own items

// --- the camp, which is held where the party has fought, or by itself
void Rest(bool isDirectRest, std::function<void()> onEndRestSequence);

// --- waits of these routines

// Until nobody speaks any more and everything was shown.
struct Quiet final : engine::Waiting {
	bool IsOver() override;
};
// A moment to see what happens. Without playback there is nothing to see.
struct Pause final : engine::Waiting {
	explicit Pause(float seconds);
	bool IsOver() override;

private:
	engine::Seconds seconds;
};

}
