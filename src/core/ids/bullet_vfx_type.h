// Effects that fly to a target.
#pragma once

enum class BulletVfxType : int {
	Halfrin_Knife1,
	Halfrin_Knife2,
	Berserker_Axe,
	Leylia_Boom,
	FireArrow,
	Inferno,
	IceStorm,
	Beetle,
	Bomb,
	BombMove,
	BloodLady,
	IceBullet,
	MagicMissile,
	NatureMissile,
	DoomBall,
};
