// A finished run in detail: how it ended, who went, what they found, and the way they took. Also the runs of a streak,
// one of which is shown at a time.
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/profile_menu.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/local_save.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "online/catalog_item.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/row_pool.h"
#include "ui/hud/screen_figure.h"
#include "ui/hud/tooltip_source.h"
#include "ui/records/record_score.h"
#include "ui/records/words.h"
#include "ui/run/poster.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using engine::Json;
using KeyExtension::GetText;
using Recorder = Global_LocalSaveLoadHelper::Recorder;
using UI = Global_UIEventSystem;

namespace {

// Turns the JSON of a finished run into the record page. The Show methods for a run or a streak
// call Begin, which sets whose it is and which parts are visible, and then read the JSON inside
// Read, where an exception closes the profile with a notice. A streak is kept in
// _currentRankRecords, and its faces choose the run that goes to SetData. SetData fills the page
// part by part and finally tells the profile frame whose record it is.
int IntOf(const Json &object, std::string_view key) { return JsonObjectExtension::GetInt(object, key); }

// Adds up the values and ignores the names: {"A": 2, "B": 3} gives 5, and an empty object 0. A
// value that isn't a number throws.
int SumOf(const Json &counts)
{
	int sum = 0;
	for(const auto &count : counts)
		sum += count.get<int>();
	return sum;
}

std::vector<std::string> KeysOf(const Json &object)
{
	std::vector<std::string> keys;
	for(const auto &[key, value] : object.items())
		keys.push_back(key);
	return keys;
}

TileType TileOf(const std::string &key)
{
	// The position of a name is its TileType value, so the order must follow the enum:
	// "TILE_MONSTER" is at index 2, "TILE_CONSTEVENT_MAP" at 13.
	static constexpr const char *names[] = {"NONE",   "EMPTY",       "MONSTER",      "ELITEMONSTER",  "BOSSMONSTER",
	                                        "PEOPLE", "REST",        "RANDOMEVENT",  "SHOP",          "TREASURE",
	                                        "TRAP",   "HARDMONSTER", "ULTRAMONSTER", "CONSTEVENT_MAP"};
	const auto found =
	    std::ranges::find_if(names, [&key](const char *name) { return key == std::string("TILE_") + name; });
	// Ends up in Read, which treats the whole record as unreadable.
	if(found == std::end(names))
		throw std::runtime_error("a tile that nobody knows: " + key);
	return static_cast<TileType>(found - names);
}

// What struck the hero down; "" when the record doesn't tell.
std::string CauseOf(const Json &info)
{
	const auto found = info.find("DefeatReason");
	if(found == info.end())
		return "";
	// The reason is either the plain text "Trap" or an object that names the culprit under one of
	// the keys below. The first key that is found decides.
	if(*found == "Trap")
		return GetText("RECORD_WORLDDEFEAT");
	for(const char *kind : {"Defeat_CharacterID", "Defeat_ArtifactID", "Defeat_EffectID", "Defeat_ConsumableID"})
		if(const auto key = JsonObjectExtension::GetString(*found, kind))
			return KeyExtension::GetName(*key);
	return "";
}

// Gathers what the score window needs, so that the window can be opened later without the record.
// Missing parts that are read with at throw, so this must run inside Read.
RecordScoreInfo ScoreOf(const Json &record)
{
	RecordScoreInfo score;
	score.campaignMode = ModeOf(record);
	score.isClear = IsClear(record);
	score.coin = IntOf(record.at("RecordInfo"), "AncientCoin");
	score.difficulty = IntOf(record.at("CampaignRecord").at("StartSetting"), "Difficulty");
	for(const auto &[key, value] : record.at("Score").at("AchievedScoreList").items()) {
		const std::string text = value.get<std::string>(); // "6/600"
		// The part after the slash is taken: "6/600" gives 600. A text without a slash makes at(1)
		// throw.
		score.scores.emplace_back(key, ToInt(Split(text, '/').at(1)));
	}
	for(const auto &[key, value] : record.at("MagnaCarta").at("Cartas").items())
		score.cartas.emplace_back(key, value.get<int>());
	return score;
}

class UI_Profile_Record final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabArtifact", _artifactImages.prefab);
		fields("prefabSkill", _skillImages.prefab);
		fields("prefabTile", _tileImages.prefab);
	}
	void ShowLatest();
	void ShowRecord(const Json &record);
	void ShowStreak(const Json &records);
	void ShowRecordOf(const PlayerLeaderboardEntry *player, const Json &record);
	void ShowStreakOf(const PlayerLeaderboardEntry *player, const Json &records);
	void RefreshPortrait();
	// Lets the controller tell whether a tap on the record page has to bring back the player's own
	// run.
	bool IsSomebodyElses() const { return _leaderboardEntry != nullptr; }

private:
	void Begin(const PlayerLeaderboardEntry *player, bool isStreak);
	void FillStreak(const Json &records);
	void OnClick_RecordIndex(std::size_t index);
	void SetData(const Json &record);
	void ShowResult(const Json &record);
	void ShowParty(const Json &formation);
	void ShowFigures(const Json &record);
	void ShowFinds(const Json &record);
	template <class Show> void Read(Show show);

	engine::Child<engine::Object> _page{this, "Page"}, _txtNoRecord{this, "NoRecord"},
	    _parentPortrait{this, "Portrait"}, _txtExterminated{this, "Nobody"}, _txtNoRoute{this, "NoRoute"},
	    _winStreakObj{this, "Streak"}, _routePanel{this, "Route"}, _artifacts{this, "Artifacts/List/Icons"},
	    _skills{this, "Skills/List/Icons"}, _tiles{this, "Route/List/Icons"},
	    _characterSelectEffect{this, "Streak/Chosen"};
	engine::Child<engine::Label> _txtRecordType{this, "Result"}, _txtScore{this, "Score"}, _txtRecordDate{this, "Date"},
	    _txtUserName{this, "Whose"}, _txtDefeatReason{this, "Cause"};
	engine::Child<engine::Button> _btnShowScore{this, "ShowScore"}, _btnRecordSelect{this, "Others"};
	engine::Child<SubUI_Figures> _txtStatus_Left{this, "Left"}, _txtStatus_Right{this, "Right"};
	engine::Children<engine::Object> _party{this, "Member"};
	engine::Children<SubUI_RunFace> _characterPortraits{this, "Run"};
	RowPool<ThingTooltip> _artifactImages, _skillImages, _tileImages;

	Ref<const PlayerLeaderboardEntry> _leaderboardEntry; // whose it is; none for the player's own
	// A copy, because the faces are pressed long after the event that brought the runs.
	Json _currentRankRecords;
	// Weak, as the portrait lives under _parentPortrait; the reference is tested before each use.
	engine::Weak<Graphic_Portrait> _portrait;
	// Kept from the record together with the two numbers below, so that RefreshPortrait can also
	// run on an event that brings no record.
	CharacterID _currentRecordCharacterID{};
	int _currentRecordVp = 0, _currentSkinNum = 0;
};
const engine::ComponentType<UI_Profile_Record> screenType{"UI_Profile_Record"};

// --- what is shown

// A record that can't be read comes from an older game; nobody should be left with half of it.
template <class Show> void UI_Profile_Record::Read(Show show)
{
	// Catches what the JSON access, the conversions and TileOf throw. Parts may already be filled
	// by then, so the page and the frame are closed and the lobby takes their place.
	try {
		show();
	} catch(const std::exception &) {
		UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string("NOTICE_OLDRECORD"));
		UI::Call_UIEvent(UIEventID::Title_Close프로필메뉴UI);
		UI::Call_UIEvent(UIEventID::Title_Close프로필UI);
		UI::Call_UIEvent(UIEventID::Title_Open로비UI);
	}
}

// Has to run before SetData, which passes _leaderboardEntry on. It also undoes what the record
// before left behind: the page is shown again and the notice of no record hidden.
void UI_Profile_Record::Begin(const PlayerLeaderboardEntry *player, bool isStreak)
{
	_leaderboardEntry = player;
	_page->SetActive(true);
	_txtNoRecord->SetActive(false);
	_winStreakObj->SetActive(isStreak);
	// The route gets less height with a streak, when the row of runs is shown as well.
	_routePanel->SetSize({560, isStreak ? 146.f : 222.f});
	_txtUserName->GetObject().SetActive(player);
	if(player)
		_txtUserName->SetText(Format(GetText("UI_RECORD_NICKNAME"), player->displayName));
	// Other runs can be chosen only from the player's own single record, neither from a streak nor
	// from somebody else's.
	_btnRecordSelect->GetObject().SetActive(!player && !isStreak);
	_btnRecordSelect->onClick.Set([] { UI::Call_UIEvent(UIEventID::Title_Open기록선택UI); });
}

void UI_Profile_Record::ShowLatest()
{
	Begin(nullptr, false);
	const bool hasRecord = Recorder::count() > 0;
	// Overrides what Begin has just set, for a player who has no saved run yet.
	_page->SetActive(hasRecord);
	_txtNoRecord->SetActive(!hasRecord);
	// Parsing happens inside Read too, so a damaged text is handled like an old record.
	if(hasRecord)
		Read([this] { SetData(engine::ParseJson(Recorder::LoadRecentRecord())); });
}

void UI_Profile_Record::ShowRecord(const Json &record)
{
	Begin(nullptr, false);
	Read([&] { SetData(record); });
}

void UI_Profile_Record::ShowRecordOf(const PlayerLeaderboardEntry *player, const Json &record)
{
	Begin(player, false);
	// A leaderboard record holds the run one level deeper. The lookup is inside Read because it
	// throws when the part is missing.
	Read([&] { SetData(record.at("CampaignData")); });
}

void UI_Profile_Record::ShowStreak(const Json &records) { ShowStreakOf(nullptr, records); }

// Serves both kinds of streak; without a player it is the user's own.
void UI_Profile_Record::ShowStreakOf(const PlayerLeaderboardEntry *player, const Json &records)
{
	Begin(player, true);
	Read([&] { FillStreak(records); });
}

void UI_Profile_Record::FillStreak(const Json &records)
{
	_currentRankRecords = records;
	// Runs beyond the number of faces are not shown, and faces beyond the number of runs are
	// hidden. With 3 runs and 5 faces, the last two faces disappear.
	const std::size_t count = std::min(records.size(), _characterPortraits.size());
	for(std::size_t i = 0; i < _characterPortraits.size(); ++i) {
		SubUI_RunFace &face = *_characterPortraits[i];
		face.GetObject().SetActive(i < count);
		if(i < count)
			face.SetData(HeroOf(records[i]), !IsClear(records[i]));
		face.button().onClick.Set([this, i] {
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			// Needs a Read of its own: by the time of the press, the one around FillStreak has
			// long returned.
			Read([this, i] { OnClick_RecordIndex(i); });
		});
	}
	// With no runs, count - 1 wraps round to the largest size_t; at then throws and Read closes
	// the profile.
	OnClick_RecordIndex(count - 1); // the last is the one to see first
}

void UI_Profile_Record::OnClick_RecordIndex(std::size_t index)
{
	// Comes first so that a bad index throws before the mark is moved.
	const Json &record = _currentRankRecords.at(index);
	// One mark serves all the faces. It is hung under the chosen one and put back to that face's
	// origin.
	_characterSelectEffect->SetParent(&_characterPortraits[index]->GetObject());
	_characterSelectEffect->SetAsFirst(); // behind the face
	_characterSelectEffect->SetAnchoredPosition({});
	SetData(record);
}

// --- one run

void UI_Profile_Record::SetData(const Json &record)
{
	ShowResult(record);
	const Json &hero = record.at("Character");
	// These three fields must be set before RefreshPortrait, which draws from them and not from
	// the record.
	_currentRecordCharacterID = HeroOf(record);
	_currentRecordVp = IntOf(hero, "Vp");
	_currentSkinNum = IntOf(hero, "SkinNum");
	RefreshPortrait();
	ShowParty(hero.at("Formation"));
	ShowFigures(record);
	ShowFinds(record);
	// Sent last, so a record that throws on the way never reaches the frame. The entry is null for
	// the player's own run; the frame then marks the page button and leaves the identity alone.
	UI::Call_UIEvent(UIEventID::Title_Open프로필With랭킹기록UI, _leaderboardEntry.get());
}

void UI_Profile_Record::ShowResult(const Json &record)
{
	const Json &info = record.at("RecordInfo");
	const std::string type = info.at("RecordType");
	const CampaignMode mode = ModeOf(record);
	const RecordScoreInfo score = ScoreOf(record);
	// Two modes have a name of their own; any other is named after its difficulty.
	const std::string modeName = mode == CampaignMode::라스트리대헌장 ? GetText("UI_TITLE_MODE_MAGNACARTASHORT")
	                             : mode == CampaignMode::랭크게임     ? GetText("UI_TITLE_MODE_RANKGAMESHORT")
	                                                                  : AdversityName(score.difficulty);
	_txtRecordType->SetText(Format("{0} ({1})", ResultText(record), modeName));
	_txtRecordType->SetColor(score.isClear ? engine::Color{0.23f, 0.49f, 0.21f, 1}
	                                       : engine::Color{0.66f, 0.27f, 0.23f, 1});
	_txtScore->SetText(Format(GetText("UI_RECORD_SCORE"), IntOf(record.at("Score"), "TotalScore")));
	_txtRecordDate->SetText(DateText(info.at("RecordedDate").get<std::string>()));
	// Holds a copy of the score, so the button doesn't depend on the record, which may be gone
	// when it is pressed.
	_btnShowScore->onClick.Set([score] { UI::Call_UIEvent(UIEventID::Title_Open기록점수UI, score); });

	// Only a defeat has a cause. For other endings, or when the record doesn't tell, the line is
	// hidden.
	const std::string cause = type == "Defeat" ? CauseOf(info) : "";
	_txtDefeatReason->GetObject().SetActive(!cause.empty());
	_txtDefeatReason->SetText(Format(GetText("UI_RECORD_DEATH"), cause));
}

void UI_Profile_Record::RefreshPortrait()
{
	// The old portrait must go first, or the new one would be added beside it.
	if(_portrait)
		_portrait->GetObject().Destroy();
	_portrait = LoadPoster(_currentRecordCharacterID, *_parentPortrait, _currentSkinNum);
	// LoadPoster may give nothing. Otherwise the face follows the value: -50 is Evil, -49 to 49
	// Normal, and 50 or more Good.
	if(_portrait)
		_portrait->SetAs(_currentRecordVp < -49  ? PortraitState::Evil
		                 : _currentRecordVp < 50 ? PortraitState::Normal
		                                         : PortraitState::Good);
}

void UI_Profile_Record::ShowParty(const Json &formation)
{
	bool isAnybodyLeft = false;
	for(std::size_t i = 0; i < _party.size(); ++i) {
		// The places are named "0", "1" and so on, one for each Member. A missing name throws,
		// while an empty place is the text "NULL".
		const Json &place = formation.at(std::to_string(i));
		const bool isThere = place != "NULL";
		// Done before the test below, so that a place that is empty in this run doesn't keep the
		// figure from the last one.
		for(const auto &before : _party[i]->Children())
			before->Destroy();
		if(!isThere)
			continue;
		isAnybodyLeft = true;
		const auto ally = Key::GetID<CharacterID>(place.at("AllyID").get<std::string>());
		StandOnScreen(*_party[i], ally, 42, IntOf(place, "AllySkin"));
	}
	_txtExterminated->SetActive(!isAnybodyLeft);
}

void UI_Profile_Record::ShowFigures(const Json &record)
{
	const Json &run = record.at("CampaignRecord"), &status = run.at("CampaignStatus"),
	           &counts = run.at("RecordedCount");
	// Reads a number of the campaign status by name, as text for the tables below.
	const auto number = [&status](const char *name) { return std::to_string(IntOf(status, name)); };
	const int artifacts = IntOf(record.at("Artifact").at("ArtifactCount"), "ArtifactCount_Total");
	// Consumables and allies are added up by amount: 2 of one kind and 3 of another give 5. Skills
	// are counted by entries in the list, whatever their values.
	_txtStatus_Left->Show({{"RECORD_PLAYTIME", PlayTimeText(IntOf(status, "PlayTime"))},
	                       {"RECORD_DATE", number("CampaignDate")},
	                       {"RECORD_ARTIFACTCOUNT", std::to_string(artifacts)},
	                       {"RECORD_CONSUMABLECOUNT", std::to_string(SumOf(counts.at("GainedConsumable")))},
	                       {"RECORD_SKILLCOUNT", std::to_string(record.at("Skill").at("SkillList").size())},
	                       {"RECORD_ALLYCOUNT", std::to_string(SumOf(counts.at("AllyCount")))}});
	_txtStatus_Right->Show({{"RECORD_TOTALSTAMINA", number("TotalStamina")},
	                        {"RECORD_CONSUMEDSTAMINA", number("ConsumedStamina")},
	                        {"RECORD_TOTALGOLD", number("TotalGold")},
	                        {"RECORD_CONSUMEDGOLD", number("ConsumedGold")},
	                        {"RECORD_TOTALSP", number("TotalSP")},
	                        {"RECORD_CONSUMEDSP", number("ConsumedSP")}});
}

void UI_Profile_Record::ShowFinds(const Json &record)
{
	const Json &artifacts = record.at("Artifact").at("ArtifactList");
	// Sets the tooltip and the picture of an icon for artifacts, skills and tiles alike. It
	// returns the image so that the artifacts can be tinted as well.
	const auto show = [](ThingTooltip &icon, const auto &thing, const std::string &picture) -> engine::Image & {
		icon.SetThing(thing);
		engine::Image &image = *icon.GetObject().Find("Picture")->Get<engine::Image>();
		image.SetPicture(picture);
		return image;
	};
	_artifactImages.Fill(_artifacts, KeysOf(artifacts), [&](ThingTooltip &icon, const std::string &key) {
		// The value 2 marks an artifact that the player no longer had at the end; it stays in the
		// list but is nearly transparent. The colour is set in the other case too, so that an icon
		// used again doesn't stay faded.
		const bool wasGivenAway = artifacts.at(key) == 2;
		show(icon, key, Global_ResourceLoader::LoadIcon(Key::GetID<ArtifactID>(key)))
		    .SetColor(wasGivenAway ? engine::Color{0.8f, 0.8f, 0.8f, 0.2f} : engine::Color{});
	});
	_skillImages.Fill(_skills, KeysOf(record.at("Skill").at("SkillList")),
	                  [show](ThingTooltip &icon, const std::string &key) {
		                  show(icon, key, Global_ResourceLoader::LoadIcon(Key::GetID<SkillID>(key)));
	                  });
	std::vector<TileType> route;
	// Tiles without content are left out: NONE, MONSTER, SHOP gives two icons. An unknown name
	// throws in TileOf.
	for(const std::string key : record.at("CampaignRecord").at("CampaignStatus").at("PassedRoute"))
		if(const TileType tile = TileOf(key); tile != TileType::None && tile != TileType::Empty)
			route.push_back(tile);
	_tileImages.Fill(_tiles, route, [show](ThingTooltip &icon, TileType tile) {
		show(icon, tile, Global_ResourceLoader::LoadIcon(tile));
	});
	// Tests the filtered list, so a route of nothing but empty tiles also counts as none.
	_txtNoRoute->SetActive(route.empty());
}

struct Interface_Profile_Record final : Interface_Base<UI_Profile_Record> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open프로필메뉴UI, [this](ProfileMenu menu) {
			if(menu != ProfileMenu::기록)
				return Close();
			// A second tap keeps the own run that is on show, even if it isn't the latest.
			// Somebody else's is replaced by the own latest run.
			if(IsShowing() && !_refObject->IsSomebodyElses())
				return;
			Open();
			_refObject->ShowLatest();
		});
		// These four bring their own record, so they replace whatever is shown, without the test
		// above.
		OpenOn(UIEventID::Title_Open기록UI, &UI_Profile_Record::ShowRecord);
		OpenOn(UIEventID::Title_Open기록UI_연승기록, &UI_Profile_Record::ShowStreak);
		OpenOn(UIEventID::Title_Open랭킹기록UI, &UI_Profile_Record::ShowRecordOf);
		OpenOn(UIEventID::Title_Open랭킹기록UI_연승기록, &UI_Profile_Record::ShowStreakOf);
		// Redraws with the skin number kept from the record, not with the skin worn now.
		DoOn(UIEventID::Share_캐릭터초상화갱신, &UI_Profile_Record::RefreshPortrait);
		CloseOn(UIEventID::Title_Close프로필메뉴UI);
	}
};
const engine::ComponentType<Interface_Profile_Record> controllerType{"Interface_Profile_Record"};

}
