// What things say about themselves.
#include "campaign/skill_tree.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/ids/consumable_id.h"
#include "core/tables/data_sheet_loader.h"
#include "game/screens.h"
#include "skills/skill_set.h"
#include "ui/hud/descriptions.h"

using Tree = Global_CampaignData::스킬트리;

namespace {

std::string TextOf(const std::string &text) { return text; }
std::string TextOf(const Description &description) { return description.Whole(); }

template <class ID> void NonePromises(const std::string &what)
{
	for(const ID id : MembersOf<ID>())
		if(Global_DataSheetLoader::Instance().GetTableData(id))
			EXPECT_EQ(TextOf(DescriptionOf(id)).find(what), std::string::npos) << NameOf(id);
}

}

TEST_F(Screens, ABlowThatHitsAlikeIsNoRange)
{
	const Ref<Data_Character> fighter = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Goku_Fighter);
	Data_Skill &thrust = *fighter->전투스킬셋->GetSkill(SkillID::Goku_Fighter_공격);
	EXPECT_TRUE(DescriptionAsFelt(thrust).starts_with("맨 뒤의 적에게 <!16~17>의 피해"));
	fighter->GrantSelf({{EffectID::공격력, -5}});
	EXPECT_TRUE(DescriptionAsFelt(thrust).starts_with("맨 뒤의 적에게 <!8>의 피해"));
}

TEST_F(Screens, NothingPromisesPointsToWhoeverHasLearnedEverything)
{
	const std::string points = "스킬 포인트를 <@";
	EXPECT_TRUE(DescriptionOf(ConsumableID::스킬포션).main.starts_with(points));
	for(const CharacterID next : {CharacterID::Scarlett_Knight, CharacterID::Scarlett_Paladin})
		Global_CampaignData::캐릭터::UpgradePlayerClass(next);
	for(const Ref<Data_Skill> &skill : Tree::PlayerSkillSet()->GetAllSkills())
		if(!skill->isTrained())
			Tree::Train_AsDefaultSkill(skill->id());
	EXPECT_TRUE(DescriptionOf(ConsumableID::스킬포션).main.starts_with("금화를 <$"));
	NonePromises<ArtifactID>(points);
	NonePromises<ConsumableID>(points);
	NonePromises<SkillID>(points);
}
