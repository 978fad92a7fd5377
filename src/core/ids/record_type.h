// How a recorded run stands or ended.
#pragma once

enum class RecordType : int { OnGoing, Clear, CombatDefeat, WorldDefeat, GiveUp };
