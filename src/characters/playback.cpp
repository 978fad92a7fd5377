// Where a fight isn't shown, whoever waits for a picture is told at once that it was seen.
#include "characters/playback.h"

#include "characters/active_entity.h"
#include "characters/figure.h"

#include <functional>

// Calls onEvent as often as the action has events, then onEnd once, all before it returns. A Play
// waiting for three events finds all three landed. Either callback may be empty.
static void SeeAtOnce(const ActiveEntity &action, const std::function<void()> &onEvent,
                      const std::function<void()> &onEnd)
{
	for(int i = 0; onEvent && i < action.EventCount(); ++i)
		onEvent();
	if(onEnd)
		onEnd();
}

void Figure::PlayAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd)
{
	SeeAtOnce(*action, onEvent, onEnd);
}
void Global_VfxPool::ShowVfxAsSubject(ActiveEntity *action, std::function<void()> onEvent, std::function<void()> onEnd)
{
	SeeAtOnce(*action, onEvent, onEnd);
}

namespace {
constinit struct NoFigures final : FigureLoader {
} noFigures;
constinit struct NoEffects final : Global_VfxPool {
} noEffects;
}
// Constant initialisation sets both pointers before any dynamic initialiser runs, so code in those
// already finds an Instance.
constinit FigureLoader *FigureLoader::Instance = &noFigures;
constinit Global_VfxPool *Global_VfxPool::Instance = &noEffects;
