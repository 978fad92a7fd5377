#include "core/magna_carta_option.h"

#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "engine/parse.h"

#include <algorithm>
#include <optional>

bool MagnaCartaOption::Contains(MagnaCartaID id) const
{
	return std::ranges::find(magnaCartaIDs, id) != magnaCartaIDs.end();
}

std::string MagnaCartaOption::Serialize() const
{
	std::string data = std::to_string(difficulty);
	for(const MagnaCartaID id : magnaCartaIDs)
		data += ',' + std::to_string(static_cast<int>(id));
	return data;
}

MagnaCartaOption MagnaCartaOption::Deserialize(std::string_view data)
{
	std::vector<int> numbers;
	for(const std::string_view part : Split(data, ','))
		if(const std::optional<int> number = engine::ParseNumber<int>(part))
			numbers.push_back(*number);
		else
			return {}; // only a habit is lost
	MagnaCartaOption option{numbers[0], {}};
	for(size_t i = 1; i < numbers.size(); ++i)
		option.magnaCartaIDs.push_back(static_cast<MagnaCartaID>(numbers[i]));

	const auto &possible = Global_DataSheetLoader::Instance().GetPossibleMagnaCartaIDs();
	const auto isPossible = [&possible](MagnaCartaID id) { return std::ranges::find(possible, id) != possible.end(); };
	return std::ranges::all_of(option.magnaCartaIDs, isPossible) ? option : MagnaCartaOption{};
}
