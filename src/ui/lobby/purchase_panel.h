// Asks before something of the account is spent: with Share_OpenPurchasePopUp.
#pragma once

#include <functional>
#include <string>

namespace engine {
class Image;
class Label;
}
struct CatalogItem;
enum class CurrencyType : int;

struct Data_PurchasePanel {
	using Action = std::function<void()>;

	std::string title, content; // "" is no title
	CurrencyType costType;
	int cost;
	Action _onYes, _onNo;
};

struct Price {
	explicit Price(const CatalogItem &item);
	bool CanBePaid() const;
	void Show(engine::Image &icon, engine::Label &amount) const;

	CurrencyType type;
	int amount;
};
