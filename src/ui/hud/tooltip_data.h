// A tooltip that belongs to no thing of the tables.
#pragma once

#include <concepts>
#include <optional>
#include <string>

struct Data_Tooltip {
	// The texts of a key: "AP" has AP_NAME and AP_DESCRIPTION. It takes true bools only: texts, which would turn into
	// them, are for the one below.
	Data_Tooltip(const std::string &textKey, std::same_as<bool> auto useDescription, std::same_as<bool> auto useFlavor,
	             bool usePreferredHorizental)
	    : preferredHorizental(usePreferredHorizental)
	{
		FromKey(textKey, useDescription, useFlavor);
	}
	Data_Tooltip(std::string name, std::optional<std::string> description, std::optional<std::string> flavor,
	             bool usePreferredHorizental);

	std::string Name;
	std::optional<std::string> Description, Flavor;
	bool preferredHorizental; // as wide as its text

private:
	void FromKey(const std::string &textKey, bool useDescription, bool useFlavor);
};
