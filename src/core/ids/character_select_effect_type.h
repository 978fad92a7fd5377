// Why a character stands out on the stage.
#pragma once

enum class CharacterSelectEffectType : int { 턴표시, 타겟팅표시 }; // it has the turn, it is aimed at
