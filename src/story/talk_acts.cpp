// What people do for the party, or because of it, in the middle of a talk.
#include "characters/words.h"
#include "story/stage_directions.h"

// A third of all life for whoever needs it most.
static void HealTheWeakest(Who *speaker)
{
	if(Who *weakest = 생명력비율이가장낮은캐릭터(CharacterSide::Ally, true); weakest && speaker)
		ActiveEntity::Create(ActiveEntity::Elf_치유의손길, speaker, weakest)
		    ->Add회복(Share(weakest->최대생명력(), 0.3f))
		    ->ApplyDataAndGraphic();
}

static void CaptiveRuns(Who *)
{
	if(Who *captive = Master_Combat::CombatInstance::_neutralCharacter.get())
		ActiveEntity::Create(ActiveEntity::도망, captive, captive)->ApplyDataAndGraphic();
}

static const StageDirection rows[] = {
    {"<act_elfheal_30>", {}, HealTheWeakest},
    {"<act_run_neut>", {}, CaptiveRuns},
};
static const Members<StageDirection> added(rows);
