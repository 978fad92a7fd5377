// What the druid and the spirit of the forest have in common.
#pragma once

#include "skills/heroes/jade.h"

// One root for the target, and one for whoever it finds.
Node PiercingRoots(Skill &self, Who *user, Target *target);
