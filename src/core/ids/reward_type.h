// What a reward card gives.
#pragma once

enum class RewardType : int {
	Gold,
	Artifact,
	Consumable,
	SkillPoint,
	Character_Ally,
	Character_ObeySlave,
	ChoiceReward,
	HP,
	AncientCoin,
	Skill,
	EXP
};
