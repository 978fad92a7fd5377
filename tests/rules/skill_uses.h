// A fight to try skills in, and actions told as text. Each line of skills has a test file of its own with its cases:
//
//     const UseCase uses[] = {{SkillID::Warrior_더블슬래시, "a0", "e0", "a0>e0 hit, hit"}};
//     TEST_F(Skills, OfWarriorsDoWhatTheySay) { ExpectUses(uses); }
#pragma once

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "engine/log.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "skills/skill_set.h"

#include <optional>
#include <span>

using namespace Global_CampaignData;
using Instance = Master_Combat::CombatInstance;
using Node = ActiveEntity::Node;

// Every skill has the same values here, whatever the game's balance says.
inline constexpr const char *values = "20;21;2;3;4;5";

struct UseCase {
	SkillID skill;
	const char *user, *target; // a place, or a whole side by its letter
	const char *action;
	struct {
		const char *place;
		EffectID effect;
		int amount;
	} before = {};
};

// The hero in front and a Feline behind her, against a monster in front and one at the back.
struct Skills : Campaign {
	static inline std::optional<Global_DataSheetLoader> data;
	static void SetUpTestSuite();
	static void TearDownTestSuite();

	Skills();
	~Skills() override;

	static void PutMonster(int place, CharacterID id = CharacterID::Popo);
	static Data_Character &At(std::string_view place);
	static void Give(std::string_view place, EffectID effect, int amount);

	// A skill that somebody knows for as long as the test runs.
	Data_Skill &Learn(std::string_view place, SkillID id);
	// At a place, or at a whole side by its letter.
	Node Build(std::string_view user, SkillID skill, const char *at);
	void Use(std::string_view user, Data_Skill &skill, std::string_view target);

	std::vector<Ref<Data_Skill>> learned;
	const Ref<Listener> noCriticalHits; // of anybody

	// --- actions as text: "a0>e0 hit (a0>e0 +출혈 2)"

	static std::string Place(const Data_Character *who)
	{
		return who ? (who->characterSide == CharacterSide::Ally ? "a" : "e") + std::to_string(who->characterOrder) : "";
	}
	static std::string Tell(const DataEntity *datum);
	static std::string Tell(const Node &action);
	void ExpectUses(std::span<const UseCase> cases);
};
