/*
 * Keeps the chosen oaths and their summed difficulty in step: Add and Remove change both together,
 * with prices from the data sheet. Deserialize replays the saved identifiers through Add, so the
 * sum and the exclusions are worked out anew.
 */
#include "core/magna_carta_option.h"

#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "engine/parse.h"

#include <algorithm>

bool MagnaCartaOption::Contains(MagnaCartaID id) const
{
	return std::ranges::find(magnaCartaIDs, id) != magnaCartaIDs.end();
}

void MagnaCartaOption::Add(MagnaCartaID id)
{
	// A repeated oath would count its difficulty twice.
	if(Contains(id))
		return;
	const MagnaCartaTableData &row = *Global_DataSheetLoader::Instance().GetMagnaCartaTableData(id);
	difficulty += row.difficulty;
	magnaCartaIDs.push_back(id);
	// Remove lowers the sum only for oaths that were in the list, so excluded ones that nobody
	// chose cost nothing.
	for(const MagnaCartaID excluded : row.dependency)
		Remove(excluded);
}

void MagnaCartaOption::Remove(MagnaCartaID id)
{
	if(std::erase(magnaCartaIDs, id) != 0)
		difficulty -= Global_DataSheetLoader::Instance().GetMagnaCartaTableData(id)->difficulty;
}

std::string MagnaCartaOption::Serialize() const
{
	// Oaths 3 and 5, worth 7 together, give "7,3,5".
	std::string data = std::to_string(difficulty);
	for(const MagnaCartaID id : magnaCartaIDs)
		data += ',' + std::to_string(static_cast<int>(id));
	return data;
}

MagnaCartaOption MagnaCartaOption::Deserialize(std::string_view data)
{
	const auto &possible = Global_DataSheetLoader::Instance().GetPossibleMagnaCartaIDs();
	MagnaCartaOption option;
	const std::vector<std::string_view> parts = Split(data, ',');
	for(size_t i = 1; i < parts.size(); ++i) { // behind what they were worth when they were chosen
		const auto id = static_cast<MagnaCartaID>(engine::ParseNumber<int>(parts[i]).value_or(-1));
		if(std::ranges::find(possible, id) == possible.end())
			return {}; // only a habit is lost
		option.Add(id);
	}
	return option;
}
