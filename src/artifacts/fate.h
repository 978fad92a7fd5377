// The fate that the reaper's lantern holds.
#pragma once

#include "characters/active_entity.h"

ActiveEntity::Node NextFate(Artifact &lantern); // on the hero; not yet applied
ActiveEntity::Node Brand(Artifact &lantern, Data_Character *marked);
