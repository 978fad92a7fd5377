// Whom and what a skill, an item or a choice can be aimed at.
#include "core/ids/effect_id.h"
#include "rules/skirmish.h"
#include "run/combat_target.h"

using Aim = CombatSelectConstraint;
using Instance = Master_Combat::CombatInstance;

namespace {

struct Targets : Skirmish {
	// "a0 a1 e": two places and a side
	static std::string Of(const Aim &aim)
	{
		std::string text;
		// Everything is asked from where a0 stands, so "a" is the asker's own side.
		for(const Ref<Data_CombatTarget> &target : aim.Targets(&At("a0"))) {
			text += text.empty() ? "" : " ";
			text += target->targetSide == CharacterSide::Ally ? "a" : "e";
			// A target that takes in a whole side has no place of its own and leaves only its
			// letter, so "a" reads as all of us and "a0 a1" as two single choices.
			if(target->targetType == Aim::Type::SelectSingle)
				text += std::to_string(target->targetIndex);
		}
		return text;
	}
};

TEST_F(Targets, AreWhereTheRuleAllowsThem)
{
	// With e0 hidden, the row about who can be seen must drop it and keep e1, while the row for
	// the whole other side still says "e".
	Give("e0", EffectID::Inv_섀도우뱃_숨어있음);
	const struct {
		const char *name;
		Aim aim;
		// During a fight, then at rest, when the empty a2 is no longer offered.
		const char *inAFight, *atTheFire;
	} rules[] = {
	    {"nothing", Aim::None(), "", ""},
	    {"oneself", Aim::SingleSelf(), "a0", "a0"},
	    {"friends", Aim::SingleOurSideAvailable(), "a0 a1", "a0 a1"},
	    {"a free place", Aim::SingleOurSideEmptyPlace(), "a2", ""},
	    {"any place of ours", Aim::SingleOurSideAnywhere(), "a0 a1 a2", "a0 a1"},
	    {"whoever can be seen", Aim::SingleOtherSideTargetable(), "e1", "e1"},
	    {"all of us", Aim::AllOurSide(), "a", "a"},
	    {"all of them", Aim::AllOtherSide(), "e", "e"},
	    {"all of anybody", Aim::AnySide(), "a e", "a e"},
	};
	for(const auto &[name, aim, inAFight, atTheFire] : rules) {
		EXPECT_EQ(Of(aim), inAFight) << name;
		// The phase is static, so it is put back for the next row; EXPECT goes on after a mismatch
		// and still reaches the reset.
		Instance::_isRestPhase = true;
		EXPECT_EQ(Of(aim), atTheFire) << name;
		Instance::_isRestPhase = false;
	}
}

TEST_F(Targets, OnTheMapAreOfTheParty)
{
	Data_Character *hero = Global_CampaignData::캐릭터::PlayerCharacter();
	using Choice = std::vector<Data_Character *>;
	const Choice party = Global_CampaignData::캐릭터::availableAllies();
	// Vectors are compared, so the order counts as well as the members.
	EXPECT_EQ(WorldSelectConstraint::AnyAlly().Targets(), party);
	EXPECT_EQ(WorldSelectConstraint::AllyWithoutPlayer().Targets().size(), party.size() - 1);
	EXPECT_EQ(WorldSelectConstraint::None().Targets(), Choice{hero}) << "without a choice it is the hero";
	EXPECT_EQ(WorldSelectConstraint::SlaveOnly().Targets(), Choice{});
}

}
