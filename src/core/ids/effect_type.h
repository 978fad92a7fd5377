// Groups of effects that other rules treat alike.
#pragma once

enum class EffectType : int { None, 화상류, 기절류, 기상효과, 은신류, 도발류 };
