// Why a character stands out on the stage.
#pragma once

enum class CharacterSelectEffectType : int {
	턴표시,     // it has the turn
	타겟팅표시, // it is aimed at
	순서표시    // somebody asks whose face that is in the order of turns
};
