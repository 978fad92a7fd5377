// Everything a player has done, and how often.
#include "core/ids/profile_menu.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "online/backend_helper.h"
#include "ui/framework/interface_base.h"
#include "ui/records/words.h"

#include <map>
#include <span>

using UI = Global_UIEventSystem;

namespace {

using Statistics = std::map<std::string, int>;
enum class As { Number, Time, Adversity };
// One row of a block: name is the end of a text key, and statistic is the key of the number before
// LinesOf puts in the letter of a hero.
struct Line {
	const char *name, *statistic;
	As as = As::Number;
};

// A statistic without an entry counts as 0, so a new player sees a play time of zero and the name
// of adversity 0 instead of a gap.
std::string Value(const Statistics &statistics, const std::string &name, As as)
{
	const auto found = statistics.find(name);
	const int value = found == statistics.end() ? 0 : found->second;
	return as == As::Time ? PlayTimeText(value) : as == As::Adversity ? AdversityName(value) : std::to_string(value);
}

// The letter is that of a hero, as in "W_HighScore" and "S_W_PlayTime".
SubUI_Figures::Lines LinesOf(const Statistics &statistics, std::span<const Line> lines, const std::string &letter = "")
{
	SubUI_Figures::Lines all;
	for(const Line &line : lines) {
		std::string name = line.statistic;
		// The letter goes behind a leading S_, or else to the front: with M_, S_TotalGold becomes
		// S_M_TotalGold and HighDifficulty becomes M_HighDifficulty. An empty letter changes
		// nothing.
		name.insert(name.starts_with("S_") ? 2 : 0, letter);
		// The label is made from the name alone, so both heroes share one text for the same
		// figure.
		all.emplace_back(std::string("STATISTICS_") + line.name, Value(statistics, name, line.as));
	}
	return all;
}

// Read three times, for the player as a whole and for each hero, so the statistics are written
// without a letter here.
constexpr Line campaigns[] = {{"HIGHSCORE", "HighScore"},
                              {"HIGHDIFFICULTY", "HighDifficulty", As::Adversity},
                              {"HIGHCARTADIFFICULTY", "HighCartaDifficulty"},
                              {"PLAYTIME", "S_PlayTime", As::Time},
                              {"CAMPAIGNCOUNT", "S_CampaignCount"},
                              {"CLEARCOUNT", "S_ClearCount"},
                              {"CAMPAIGNDATE", "S_CampaignDate"}};
constexpr Line tiles[] = {{"TILE_BOSSMONSTER", "S_Tile_Boss"},
                          {"TILE_ELITEMONSTER", "S_Tile_Elite"},
                          {"TILE_MONSTER", "S_Tile_Monster"},
                          {"TILE_HARDMONSTER", "S_Tile_HardMonster"},
                          {"TILE_ULTRAMONSTER", "S_Tile_UltraMonster"},
                          {"TILE_PEOPLE", "S_Tile_People"},
                          {"TILE_TREASURE", "S_Tile_Treasure"},
                          {"TILE_TRAP", "S_Tile_Trap"},
                          {"TILE_SHOP", "S_Tile_Shop"},
                          {"TILE_RANDOMEVENT", "S_Tile_RandomEvent"}};
// Shown for the heroes only, and looked up with their letter.
constexpr Line gains[] = {{"TOTALSTAMINA", "S_TotalStamina"},
                          {"TOTALGOLD", "S_TotalGold"},
                          {"TOTALSP", "S_TotalSP"},
                          {"ARTFAICTCOUNT", "S_ArtifactCount"}};
// Looked up without a letter although they come from the group of one hero, so these names have to
// be whole as they stand. The same goes for the mages.
constexpr Line warriors[] = {{"UPGRADE_KNIGHT", "S_Upgrade_Knight"},   {"UPGRADE_LANCER", "S_Upgrade_Lancer"},
                             {"UPGRADE_PALADIN", "S_Upgrade_Paladin"}, {"UPGRADE_ARCHKNIGHT", "S_Upgrade_ArchKnight"},
                             {"UPGRADE_REAPER", "S_Upgrade_Reaper"},   {"UPGRADE_BERSERKER", "S_Upgrade_Berserker"}};
constexpr Line mages[] = {{"UPGRADE_SORCERER", "S_Upgrade_Sorcerer"}, {"UPGRADE_MAGISTER", "S_Upgrade_Magister"},
                          {"UPGRADE_ARCHMAGE", "S_Upgrade_ArchMage"}, {"UPGRADE_DRUID", "S_Upgrade_Druid"},
                          {"UPGRADE_WARLOCK", "S_Upgrade_Warlock"},   {"UPGRADE_SUMMONER", "S_Upgrade_Summoner"}};

// Asks for the statistics when it starts, and fills its eight blocks in one go when the answer
// comes.
class UI_Profile_Statistics final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		// A failed load leaves the blocks as they are and only raises the network error event.
		const auto onLoaded = [this](bool isSuccess, int, const Global_NetworkHelper::StatisticGroups &groups) {
			if(isSuccess)
				Show(groups);
			else
				UI::Call_UIEvent(UIEventID::Share_NetworkError);
		};
		// The answer may come when the screen is already gone, and onLoaded holds a bare this;
		// hence the wrapping in IfAlive.
		Global_NetworkHelper::LoadPlayerStatistics(engine::IfAlive(this, onLoaded));
	}

private:
	// Takes a copy, because the callback has only a const reference and the lookup by [] wants
	// groups that it may change. The three references are used within this call only.
	void Show(Global_NetworkHelper::StatisticGroups groups)
	{
		const Statistics &user = groups["UserStatistics"], &warrior = groups["WarriorStatistics"],
		                 &mage = groups["MageStatistics"];
		_txtCampaignStats->Show(LinesOf(user, campaigns));
		_txtTileCounts->Show(LinesOf(user, tiles));
		// A name missing from its group shows as 0 without any error, so group, table and letter
		// have to be changed together.
		_txtCampaignStats_Warrior->Show(LinesOf(warrior, campaigns, "W_"));
		_txtStatistics_Warrior->Show(LinesOf(warrior, gains, "W_"));
		_txtUpgrade_Warrior->Show(LinesOf(warrior, warriors));
		_txtCampaignStats_Mage->Show(LinesOf(mage, campaigns, "M_"));
		_txtStatistics_Mage->Show(LinesOf(mage, gains, "M_"));
		_txtUpgrade_Mage->Show(LinesOf(mage, mages));
	}

	engine::Child<SubUI_Figures> _txtCampaignStats{this, "Climbs"}, _txtTileCounts{this, "Tiles"},
	    _txtCampaignStats_Warrior{this, "ScarlettClimbs"}, _txtStatistics_Warrior{this, "ScarlettGains"},
	    _txtUpgrade_Warrior{this, "ScarlettClasses"}, _txtCampaignStats_Mage{this, "JadeClimbs"},
	    _txtStatistics_Mage{this, "JadeGains"}, _txtUpgrade_Mage{this, "JadeClasses"};
};
const engine::ComponentType<UI_Profile_Statistics> screenType{"UI_Profile_Statistics"};

// Hears which page of the profile menu was chosen, and shows its screen for one of them only.
struct Interface_Profile_Statistics final : Interface_Base<UI_Profile_Statistics> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open프로필메뉴UI, [this](ProfileMenu menu) {
			// Any other page closes this one, while choosing the same page again leaves the open
			// screen alone.
			if(menu != ProfileMenu::통계)
				Close();
			else if(!IsShowing())
				Open();
		});
		CloseOn(UIEventID::Title_Close프로필메뉴UI);
	}
};
const engine::ComponentType<Interface_Profile_Statistics> controllerType{"Interface_Profile_Statistics"};

}
