/*
 * Gives commands to the developer console and compares both its answers and what they do to the
 * campaign. Say goes the player's way: it opens the window, fills in the text, executes it and
 * reads the result. The test of single commands calls the parser directly instead, where a refusal
 * arrives as an exception. Amounts are read before each command and compared by difference, so
 * nothing depends on what a new campaign starts with.
 */
#include "campaign/artifacts.h"
#include "campaign/skill_tree.h"
#include "core/enum_names.h"
#include "core/scene_manager.h"
#include "devtools/console.h"
#include "engine/ui/text_input.h"
#include "game/screens.h"
#include "skills/skill_set.h"

using Gold = Global_CampaignData::유물::금화;

struct Console : Screens {
	Console() { Global_CommandLine::EnableCommand(), player::Wait(); }
	static std::string Say(const std::string &text)
	{
		// Say leaves the window open after reading the result. A second call must not tap the
		// switch first, or it would close it.
		if(!Find("Console"))
			Tap(*Find("OnOff"));
		Find("Commands")->Get<engine::TextInput>()->SetText(text);
		Tap(*Find("Execute")); // which also closes it
		Tap(*Find("OnOff"));
		return TextOf(*Find("Result"));
	}
};

TEST_F(Console, GivesWhatIsAskedFor)
{
	const int gold = Gold::CurrentAmount(), points = Global_CampaignData::스킬트리::remainSkillPoint();
	// Several commands may come in one text, a line for each; small letters and a leading plus are
	// accepted.
	EXPECT_EQ(Say("/gold 100\n/GET sp +3"), "명령어 파싱 성공");
	EXPECT_EQ(Gold::CurrentAmount(), gold + 100);
	EXPECT_EQ(Global_CampaignData::스킬트리::remainSkillPoint(), points + 3);
}

TEST_F(Console, StopsAtTheFirstLineThatMakesNoSense)
{
	const int gold = Gold::CurrentAmount();
	EXPECT_EQ(Say("/GOLD 5\n/GET X 5\n/GOLD 100"), "명령어 파싱 실패 : 생성할 수 없는 오브젝트 타입 : X");
	// Lines before the failing one keep their effect and those after it are not run: 5 is added,
	// not 105.
	EXPECT_EQ(Gold::CurrentAmount(), gold + 5);
	errors.clear();
}

TEST_F(Console, WritesOverTheLastCommand)
{
	const int gold = Gold::CurrentAmount();
	Say("/GOLD 5"); // which leaves it open
	player::Type("/GOLD 7");
	Tap(*Find("Execute"));
	// 5 and then 7 make 12. Had the typing been added to the old text, the sum would differ.
	EXPECT_EQ(Gold::CurrentAmount(), gold + 12);
	Tap(*Find("OnOff"));
	Tap(*Find("Execute")); // once more the same
	EXPECT_EQ(Gold::CurrentAmount(), gold + 19);
}

TEST_F(Console, KnowsWhereACommandWorks)
{
	// Three outcomes are told apart: true is done, false means that the command doesn't work here,
	// and an exception brings its own message.
	const auto outcome = [](const char *line) {
		try {
			return std::string(Global_CommandLine::ParseText(line) ? "done" : "not here");
		} catch(const std::exception &failure) {
			return std::string(failure.what());
		}
	};
	const auto stand = Global_SceneManager::RegisterCurrentScene;
	stand(SceneType::World);
	EXPECT_EQ(outcome("/ATTACK E4 5"), "not here");
	EXPECT_EQ(outcome("/PATH 0"), "not here");
	EXPECT_EQ(outcome("/CFS"), "not here");
	EXPECT_EQ(outcome("/GETALL A"), "done");
	stand(SceneType::Combat);
	EXPECT_EQ(outcome("/ATTACK E4 5"), "타겟 캐릭터를 찾을 수 없음 : E4");
	EXPECT_EQ(outcome("/ATTACK ENEMY 5"), "명령인수 형식이 맞지않음 : ENEMY");
	EXPECT_EQ(outcome(""), "해당 명령어를 찾을 수 없음.");
	// The second space makes an empty argument, so nothing follows the colon. The tab and carriage
	// return further down are tolerated.
	EXPECT_EQ(outcome("/GOLD  100"), "숫자가 아님 : ");
	// The limit belongs to the command: the same number is too much for the time and fine for
	// gold.
	EXPECT_EQ(outcome("/TIME 250000"), "너무 큰 숫자 : 250000");
	EXPECT_EQ(outcome("/GOLD 250000"), "done");
	EXPECT_EQ(outcome("/GOLD \t-250000\r"), "done");
	EXPECT_EQ(outcome("/GOLD +-5"), "숫자가 아님 : +-5");
	EXPECT_EQ(outcome("/PFCALL 7"), "done");
	EXPECT_EQ(outcome("/PFCALL X"), "숫자가 아님 : X");
	EXPECT_EQ(outcome("/UNLINKA"), "done");
	Global_CampaignData::DeleteCampaign();
	EXPECT_EQ(outcome("/GOLD 100"), "not here");
	EXPECT_EQ(outcome("/CHECK GLOBALEFFECT"), "done");
	stand(SceneType::World); // which is about to be left
	EXPECT_EQ(outcome("/TRAIN ALL"), "not here");
	stand(SceneType::Entry);
}

// What belongs to a later stage comes with the promotion.
TEST_F(Console, TeachesCompanionsWhatTheyCanChoose)
{
	EXPECT_EQ(Say("/GET CHAR " + std::to_string(static_cast<int>(CharacterID::Halfrin_SlowHand)) + "\n/ALLYTESTMODE"),
	          "명령어 파싱 성공");
	const Data_SkillSet &skills = *Global_CampaignData::캐릭터::allies()[0]->전투스킬셋;
	EXPECT_TRUE(skills.GetSkill(SkillID::Halfrin_기회주의자)->isTrained());
	EXPECT_FALSE(skills.GetSkill(SkillID::Halfrin_암살)->isTrained());
}

// Of skills that follow on each other the last one stays.
TEST_F(Console, LeadsToAnyClass)
{
	using Tree = Global_CampaignData::스킬트리;
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	EXPECT_EQ(Say("/UPGRADE 4 FULL"), "명령어 파싱 성공");
	for(const Ref<Data_Skill> &skill : Tree::PlayerSkillSet()->GetAllSkills()) {
		// A skill that was replaced may be missing from the tree, so it is looked up before it is
		// asked whether it is available.
		if(const auto before = skill->replacedSkill(); before && Tree::GetSkill(*before))
			EXPECT_FALSE(Tree::GetSkill(*before)->isAvailable()) << NameOf(skill->id());
		EXPECT_TRUE(skill->isTrained());
	}
	EXPECT_EQ(Say("/UPGRADE"), "명령어 파싱 실패 : 더 이어지는 직업이 없음");
	errors.clear();
}
