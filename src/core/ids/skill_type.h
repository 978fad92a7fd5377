// Whether a skill is used or simply works.
#pragma once

enum class SkillType : int { Passive, Active };
