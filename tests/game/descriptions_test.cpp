// What things say about themselves.
#include "characters/character.h"
#include "characters/character_factory.h"
#include "game/screens.h"
#include "skills/skill_set.h"
#include "ui/hud/descriptions.h"

// Checks that a blow's description gives a range while its ends differ and one number once they
// agree: with -5 on the attack, 16 and 17 both come to 8.
TEST_F(Screens, ABlowThatHitsAlikeIsNoRange)
{
	const Ref<Data_Character> fighter = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Goku_Fighter);
	Data_Skill &thrust = *fighter->전투스킬셋->GetSkill(SkillID::Goku_Fighter_공격);
	EXPECT_TRUE(DescriptionAsFelt(thrust).starts_with("맨 뒤의 적에게 <!16~17>의 피해"));
	fighter->GrantSelf({{EffectID::공격력, -5}});
	EXPECT_TRUE(DescriptionAsFelt(thrust).starts_with("맨 뒤의 적에게 <!8>의 피해"));
}
