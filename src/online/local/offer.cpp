/*
 * Reads the backend's tables into memory and answers questions about them. The constructor gets
 * every file through the source it is given, JSON for the catalogs and draws, and CSV turned into
 * rows by ReadRows. The functions at the end sort keys by their spelling alone, without looking
 * into any table.
 */
#include "online/local/offer.h"

#include "core/ids/currency_type.h"
#include "core/tables/table_reader.h"
#include "core/text.h"
#include "engine/parse.h"
#include "online/backend_key.h"

#include <algorithm>

using Json = Offer::Json;

// The row is added first and then filled in place, so readRow only has to name the columns.
template <class Row, class ReadRow>
static std::vector<Row> ReadRows(const Offer::Source &source, const std::string &file, ReadRow readRow)
{
	const std::string text = source(file);
	TableReader reader(file, text);
	std::vector<Row> rows;
	while(reader.Next())
		readRow(reader, rows.emplace_back());
	return rows;
}

Offer::Offer(const Source &source)
    : title(engine::ParseJson(source("backend/title.json"))),
      catalogs(engine::ParseJson(source("backend/catalogs.json"))),
      draws(engine::ParseJson(source("backend/draws.json")))
{
	letters = ReadRows<Letter>(source, "backend/letters.csv", [](TableReader &read, Letter &row) {
		read.Unique("letter", row.letter);
		read("when", row.when);
		read("gives", row.gives);
	});
	coupons = ReadRows<Coupon>(source, "backend/coupons.csv", [](TableReader &read, Coupon &row) {
		std::string hint;
		read.Unique("coupon", row.coupon);
		read("words", row.words);
		read("gives", row.gives);
		read("hint", hint); // where players can read the word
	});
	guests = ReadRows<Guest>(source, "backend/players.csv", [](TableReader &read, Guest &row) {
		read.Unique("player", row.name);
		read("icon", row.icon);
		read("frame", row.frame);
		read("frameeffect", row.frameEffect);
		read("climbs", row.climbs);
	});
	records = ReadRows<GuestRecord>(source, "backend/records.csv", [](TableReader &read, GuestRecord &row) {
		read("player", row.player);
		read("board", row.board);
		read("class", row.hero);
		read("level", row.level);
		read("oaths", row.oaths);
		read("floor", row.floor);
		read("result", row.result);
		read("standing", row.standing);
		read("party", row.party);
		read("seconds", row.seconds);
		read("daysago", row.daysAgo);
		read("days", row.days);
		read("scores", row.scores);
		read("artifacts", row.artifacts);
		read("skills", row.skills);
	});
}

const Json *Offer::FindCatalog(const std::string &nameOrVersion, std::string *name) const
{
	// The name that comes back is the catalog's key, even if it was found by its version. If
	// nothing is found, name stays as it was. The pointer leads into this Offer and is good for as
	// long as that lives.
	for(const auto &[key, catalog] : catalogs.items())
		if(key == nameOrVersion || catalog.at("version") == nameOrVersion) {
			if(name)
				*name = key;
			return &catalog;
		}
	return nullptr;
}

const Json *Offer::FindItem(const Json &catalog, const std::string &id)
{
	for(const Json &item : catalog.at("items"))
		if(item.at("id") == id)
			return &item;
	return nullptr;
}

bool Offer::IsStartItem(const std::string &id) const
{
	// Only catalogs whose name begins with "Gacha_" count.
	return std::ranges::any_of(catalogs.items(), [&id](const auto &catalog) {
		return catalog.key().starts_with("Gacha_") && FindItem(catalog.value(), id);
	});
}

bool ReadAmount(const std::string &key, std::string &code, int &amount)
{
	const std::vector<std::string_view> words = Split(key, '_');
	// "CR_50" gives CR and 50. "CONSUMABLE_0005" also has two parts, but the first is no currency,
	// and "CR_0" is no amount. In such cases code and amount stay untouched.
	const std::optional<int> number = words.size() == 2 ? engine::ParseNumber<int>(words[1]) : std::nullopt;
	if(!number || *number <= 0 || BackendKey::GetCurrencyType(words[0]) == CurrencyType::Undefined)
		return false;
	code = words[0];
	amount = *number;
	return true;
}

// The length of 13 leaves four digits after "ARTIFACT_": ARTIFACT_5012 is a pet, ARTIFACT_50120 is
// not.
bool IsPet(const std::string &id) { return id == "ARTIFACT_3009" || (id.starts_with("ARTIFACT_5") && id.size() == 13); }

bool IsCounted(const std::string &id)
{
	// Pets begin with "ARTIFACT_" too and have to be left out: ARTIFACT_1001 has uses,
	// ARTIFACT_3009 is only held or not.
	return (id.starts_with("ARTIFACT_") && !IsPet(id)) || id.starts_with("CONSUMABLE_") || id.starts_with("SYSTEM_");
}
