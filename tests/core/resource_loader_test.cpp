/*
 * Checks which picture path belongs to which id or key, and that things without a picture give an
 * empty path or a default instead of an error.
 */
#include "core/resource_loader.h"

#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/skill_id.h"
#include "engine/object.h"

#include <gtest/gtest.h>

using Loader = Global_ResourceLoader;

TEST(ResourceLoader, FindsPictures)
{
	// The number of an id chooses the folder, so the cases sit on the borders: skill 7299 still
	// lies in S, 7300 already in J, and effects from 10000 and 40000 lie in folders of their own.
	const std::pair<std::string, std::string> cases[] = {
	    {Loader::LoadIcon(EffectID::방어도), "Sprite/Effect/Shield"}, // lies among the notices
	    {Loader::LoadIcon(EffectID(10000)), "Sprite/Effect/Outer/10000"},
	    {Loader::LoadIcon(EffectID(40000)), "Sprite/Effect/OuterEtc/40000"},
	    {Loader::LoadIcon(SkillID::Share_이동), "Sprite/Skill/Move"},
	    {Loader::LoadIcon(SkillID(7299)), "Sprite/Skill/S/7299"},
	    {Loader::LoadIcon(SkillID(7300)), "Sprite/Skill/J/7300"},
	    {Loader::LoadIcon(SkillID::None), ""},
	    {Loader::LoadIcon(AllyFavorability::일반), ""},
	    {Loader::LoadIcon(AllyFavorability::맹우), "Sprite/Effect/Normal/145"},
	    {Loader::LoadIcon_InventoryItem("ARTIFACT_0025"), "Sprite/Artifact/25"},
	    {Loader::LoadIcon_InventoryItem("SKIN_0101"), "Sprite/CashShop/SHOP_SKIN_0006"},
	    {Loader::LoadIcon_InventoryItem("SKIN_0102"), ""},
	    {Loader::LoadRandomEventCutScene(990), "Sprite/RandomEvent/default"}, // has none of its own
	    {Loader::LoadIcon_InventoryItem("FRAMEEFFECT_0003"), "Sprite/Profile/FrameEffect/3"},
	};
	for(const auto &[path, expected] : cases)
		EXPECT_EQ(path, expected);
}

TEST(ResourceLoader, KnowsSkinsAndLines)
{
	EXPECT_EQ(Loader::SkinName(CharacterID::Scarlett_Warrior), "Scarlett_Warrior");
	// The skin's number is appended only when one is given; the plain name is the default look.
	EXPECT_EQ(Loader::SkinName(CharacterID::Scarlett_Warrior, 1), "Scarlett_Warrior_1");
	// Here a missing grid is an error, not an empty result.
	EXPECT_THROW(Loader::LoadSkillTreeGrid(CharacterID::Popo, nullptr), TarselException);
}
