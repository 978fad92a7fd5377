// The last fights, played to the end of the run: each ending comes by the way that leads there and by no other.
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/statistics.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/tables/key.h"
#include "events/event.h"
#include "game/screens.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "skills/skill_set.h"
#include "ui/hud/skill_button.h"

#include <optional>

using Run = Global_CampaignData::누적기록;
using Party = Global_CampaignData::캐릭터;
using 유물 = Global_CampaignData::유물;

namespace {

// Somebody who has climbed all the way.
struct Strong : Listener {
	void Bind() override
	{
		On(Bus::onCalc최대생명력, [](Data_Character *who, DataEntity *hp) {
			if(who->characterSide == CharacterSide::Ally)
				hp->Add배수(200);
		});
		On(Bus::onCalc피해량, [](Data_Character *attacker, Data_Character *, DataEntity *damage) {
			if(attacker && attacker->characterSide == CharacterSide::Ally)
				damage->Add배수(60);
		});
	}
};

struct LastFights : Screens {
	LastFights()
	{
		RunSteps::캠페인종료처리 = [this](RecordType record, EndingType ending) {
			end = record != RecordType::Clear ? "defeat" : "ending " + std::to_string(static_cast<int>(ending));
		};
		RunSteps::층완료처리 = [this](int next) { end = "floor " + std::to_string(next); };
		RunSteps::캠프 = [this] { end = "camp"; };
		engine::Instantiate("UI/Global");
		strong->Enable();
	}
	~LastFights() override
	{
		strong->Disable();
		RunSteps::층완료처리 = nullptr;
		RunSteps::캠프 = nullptr;
	}

	static void BeginAs(CharacterID hero, int floor)
	{
		Global_CampaignData::DeleteCampaign();
		Global_Random::Init();
		Global_CampaignData::CreateNewCampaign({CampaignMode::시련의탑, 0, hero, CampaignBonus::None, {}, 0, {}}, {},
		                                       0);
		Global_CampaignData::월드::SetFloor(floor);
		Party::PlayerCharacter()->SetFullHP();
	}

	// Taps what can be tapped, and gives these answers where they are offered.
	std::string Fight(int set, std::initializer_list<const char *> answers, bool strikes)
	{
		end.clear();
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(set));
		UI::Call_UIEvent(UIEventID::Global_암전);
		Stage::LoadScene("Combat");
		for(int step = 0; end.empty() && step < 3000; ++step) {
			if(!IsCovered())
				Act(answers, strikes);
			player::Wait(6);
		}
		return end;
	}
	static Data_Skill *Strike()
	{
		const SkillID strikes[] = {SkillID::Warrior_공격, SkillID::Mage_공격, SkillID::Ranger_공격};
		return Hero().전투스킬셋->GetSkill(strikes[Party::is스칼렛() ? 0 : Party::is제이드() ? 1 : 2]);
	}
	static std::string NameOfStrike() { return EnumExtension::DataSheetName(Strike()->id()); }
	static bool TapFirst(std::initializer_list<const char *> paths)
	{
		for(const char *path : paths)
			if(const Object *found = Find(path)) {
				Tap(*found);
				return true;
			}
		return false;
	}
	static void Act(std::initializer_list<const char *> answers, bool strikes)
	{
		if(const Object *choices = Find("Talk/Talk/Choices"); choices && choices->AnchoredPosition().y > 30) {
			const Object *chosen = nullptr;
			for(const auto &choice : choices->Children())
				if(choice->IsActive())
					for(const char *answer : answers)
						if(TextOf(*choice->Find("Label")) == KeyExtension::GetText(std::string("DLCHOICE_") + answer))
							chosen = choice.get();
			return Tap(chosen ? *chosen : *Find("Talk/Talk/Choices/1"));
		}
		if(TapFirst({"Talk/Talk/Hurry", "MiniGuide/Okay", "YesNoPanel/Answers/No", "Reward/Pivot/Cards/Pack/Open",
		             "Reward/Pivot/TakeAll", "TargetSelection/Enemy2", "TargetSelection/Enemy1",
		             "TargetSelection/Enemy0", "TargetSelection/Enemies", "TargetSelection/Ally0",
		             "TargetSelection/Ally1", "TargetSelection/Ally2", "TargetSelection/Cancel"}))
			return;
		if(!Find("Cards"))
			return;
		for(SubUI_SkillButton *card : Find("Cards")->GetAllBelow<SubUI_SkillButton>())
			if(strikes && Strike()->UsableNow() && TextOf(*card->GetObject().Find("Words/Name")) == NameOfStrike()) {
				return Tap(card->GetObject());
			}
		TapFirst({"TurnEnd"});
	}

	std::string end;
	const Ref<Strong> strong = new Strong;
};

struct HasBeenHome final : CampaignAccount {
	HasBeenHome() { Instance = this; }
	~HasBeenHome() { Instance = Nobody; }
	int GetEndingStatistic(EndingType type) const override { return type == EndingType::Nothingness; }
};

}

TEST_F(LastFights, LeadToTheirEndings)
{
	struct Case {
		const char *name, *end;
		CharacterID hero;
		int floor, set, days, leaning;
		bool hasBeenHome = false;
		std::initializer_list<const char *> answers = {};
		std::vector<ArtifactID> held = {};
		bool strikes = true;
	};
	using enum CharacterID;
	const auto ending = [](EndingType type) { return "ending " + std::to_string(static_cast<int>(type)); };
	const std::string nothingness = ending(EndingType::Nothingness), normal = ending(EndingType::Normal),
	                  meetJade = ending(EndingType::MeetJade), sadNormal = ending(EndingType::SadNormal),
	                  harkinsDead = ending(EndingType::HarkinsDead), fixed = ending(EndingType::FixedNuman),
	                  none = ending(EndingType::None);
	const Case cases[] = {
	    {"too late", nothingness.c_str(), Scarlett_Warrior, 6, 5600, 5, 20, true},
	    {"too early", nothingness.c_str(), Scarlett_Warrior, 6, 5600, 1, -20},
	    {"says nothing", nothingness.c_str(), Scarlett_Warrior, 6, 5600, 1, 20, true, {"120021_2"}},
	    {"has seen her", meetJade.c_str(), Scarlett_Warrior, 6, 5600, 1, 20, true, {"120021_1"}},
	    {"on a leash", none.c_str(), Scarlett_Warrior, 6, 5600, 5, 20, false, {}, {ArtifactID::고풍스러운뱅글}},
	    {"level", "floor 7", Scarlett_Warrior, 6, 5600, 5, 0},
	    {"Jade", none.c_str(), Jade_Mage, 6, 5600, 5, 20},
	    {"Iris", none.c_str(), Iris_Ranger, 6, 5600, 5, 0},
	    {"in time", normal.c_str(), Scarlett_Warrior, 7, 6000, 5, 0},
	    {"a night too early", sadNormal.c_str(), Scarlett_Warrior, 7, 6000, 4, 0},
	    {"keeps the seed",
	     harkinsDead.c_str(),
	     Scarlett_Warrior,
	     4,
	     4600,
	     3,
	     5,
	     false,
	     {"110010_2", "110012_1"},
	     {ArtifactID::생명의씨앗}},
	    {"gives the seed", "camp", Scarlett_Warrior, 4, 4600, 3, 5, false, {"110010_1"}, {ArtifactID::생명의씨앗}},
	    {"treated", fixed.c_str(), Scarlett_Warrior, 5, 1700, 3, 5, false, {}, {}, false},
	};
	for(const Case &each : cases) {
		SCOPED_TRACE(each.name);
		BeginAs(each.hero, each.floor);
		Run::AddDate(each.days);
		if(each.leaning != 0)
			Party::성향::AddGood(each.leaning);
		for(const ArtifactID artifact : each.held)
			유물::AddNew유물(artifact, false, false);
		std::optional<HasBeenHome> account;
		if(each.hasBeenHome)
			account.emplace();
		EXPECT_EQ(Fight(each.set, each.answers, each.strikes), each.end);
	}
}
