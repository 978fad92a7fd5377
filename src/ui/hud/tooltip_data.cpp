/*
 * Fills a tooltip's texts, either looked up by key in the data sheets or taken over as given.
 */
#include "ui/hud/tooltip_data.h"

#include "core/tables/data_sheet_loader.h"

void Data_Tooltip::FromKey(const std::string &textKey, bool useDescription, bool useFlavor)
{
	const Global_DataSheetLoader &data = Global_DataSheetLoader::Instance();
	Name = data.GetNameByKey(textKey);
	// Without its flag a text stays nullopt, which is not the same as an empty text.
	if(useDescription)
		Description = data.GetDescriptionByKey(textKey);
	if(useFlavor)
		Flavor = data.GetFlavorByKey(textKey);
}

Data_Tooltip::Data_Tooltip(std::string name, std::optional<std::string> description, std::optional<std::string> flavor,
                           bool usePreferredHorizental)
    : Name(std::move(name)), Description(std::move(description)), Flavor(std::move(flavor)),
      preferredHorizental(usePreferredHorizental)
{
}
