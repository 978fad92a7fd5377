/*
 * Turns the numbers, dates and JSON records of finished runs into texts and ids, and fills the
 * small components that show them. ModeOf, HeroOf, IsClear and ResultText each read one field of a
 * record with at(), which throws if the field is missing, so a record has to be complete.
 * SubUI_Record brings most of this together for one row of a list. The free functions keep nothing
 * between calls.
 */
#include "ui/records/words.h"

#include "core/format.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "ui/framework/colors.h"
#include "ui/lobby/saved_run.h"

#include <nlohmann/json.hpp>

using engine::Json;
using KeyExtension::GetText;

static const engine::ComponentType<SubUI_Figures> figuresType{"SubUI_Figures"};
static const engine::ComponentType<SubUI_RunFace> faceType{"SubUI_RunFace"};
static const engine::ComponentType<SubUI_Record> rowType{"SubUI_Record"};

// The hours aren't cut at a day: 90061 seconds give 25, 1 and 1.
std::string PlayTimeText(int seconds)
{
	return Format(GetText("RECORD_DURATION"), seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string RaceTimeText(int milliseconds)
{
	constexpr int day = 24 * 3600 * 1000;
	// Zero, negative times and a day or more count as no time, which keeps the hours at two
	// digits. The longest time written out is 23:59:59.999.
	if(milliseconds < 1 || milliseconds >= day)
		return GetText("RECORD_NOTIME");
	const int seconds = milliseconds / 1000;
	return Format("{0:D2}:{1:D2}:{2:D2}.{3:D3}", seconds / 3600, seconds / 60 % 60, seconds % 60, milliseconds % 1000);
}

std::string DateText(std::string_view date)
{
	// Needs at least five parts, as at() throws beyond the end. A sixth, the seconds, is not read.
	const std::vector<std::string_view> parts = Split(date, '/');
	const auto part = [&parts](std::size_t index) { return ToInt(parts.at(index)); };
	return Format("{0:D4}/{1:D2}/{2:D2} - {3:D2}:{4:D2}", part(0), part(1), part(2), part(3), part(4));
}

std::string AdversityName(int level) { return KeyExtension::GetName("ADVERSITY_" + std::to_string(level)); }

CampaignMode ModeOf(const Json &record)
{
	const std::string mode = record.at("RecordInfo").at("CampaignMode");
	// Any name but these three counts as 튜토리얼.
	return mode == "Adversity"    ? CampaignMode::시련의탑
	       : mode == "MagnaCarta" ? CampaignMode::라스트리대헌장
	       : mode == "RankGame"   ? CampaignMode::랭크게임
	                              : CampaignMode::튜토리얼;
}

CharacterID HeroOf(const Json &record)
{
	return Key::GetID<CharacterID>(record.at("Character").at("PlayerID").get<std::string>());
}

bool IsClear(const Json &record) { return record.at("RecordInfo").at("RecordType") == "Clear"; }

std::string ResultText(const Json &record)
{
	const std::string type = record.at("RecordInfo").at("RecordType");
	return GetText(type == "Clear" ? "RECORD_CLEAR" : type == "GiveUp" ? "RECORD_GIVEUP" : "RECORD_DEFEAT");
}

void SubUI_Figures::Show(const Lines &lines)
{
	// Both texts get a line for each pair, so a name and its value stand level only while neither
	// has a line break of its own.
	std::string names, values;
	for(const auto &[name, value] : lines) {
		names += (names.empty() ? "" : "\n") + GetText(name);
		values += (values.empty() ? "" : "\n") + value;
	}
	_names->SetText(names);
	_values->SetText(values);
}

void SubUI_RunFace::SetData(CharacterID hero, bool isLost)
{
	_face->SetPicture(Global_ResourceLoader::LoadCharacterIcon(hero));
	// The colour is set in both cases, so a face used again for another run loses its grey.
	_face->SetColor(isLost ? engine::Color{0.5f, 0.5f, 0.5f, 1} : engine::Color{1, 1, 1, 1});
	_lost->SetActive(isLost);
}

void SubUI_Record::SetData(const Json &record, OnRecordSelected onClicked)
{
	const CharacterID hero = HeroOf(record);
	const int level = JsonObjectExtension::GetInt(record.at("CampaignRecord").at("StartSetting"), "Difficulty");
	const int floor = JsonObjectExtension::GetInt(record.at("World"), "Floor");
	_imgPortrait->SetPicture(Global_ResourceLoader::LoadCharacterIcon(hero));
	_txtRecordInfo->SetText(
	    Format("{0} - {1}", FloorAndMode(floor, ModeOf(record), level), EnumExtension::DataSheetName(hero)));
	// Tells only two results apart: a run that was given up reads as a defeat here, unlike in
	// ResultText.
	_txtRecordType->SetText(GetText(IsClear(record) ? "RECORD_CLEAR" : "RECORD_DEFEAT"));
	_txtRecordType->SetColor(IsClear(record) ? goodColor : badColor);
	_txtRecordScore->SetText(
	    Format(GetText("UI_RECORD_SCORE"), JsonObjectExtension::GetInt(record.at("Score"), "TotalScore")));
	_txtRecordDate->SetText(DateText(record.at("RecordInfo").at("RecordedDate").get<std::string>()));
	// The click keeps its own copies of the record and the callback, so neither has to outlive
	// this call.
	GetObject().Get<engine::Button>()->onClick.Set([record, onClicked] { onClicked(record); });
}
