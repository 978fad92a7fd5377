// What a shop has on its shelves, what it asks for it, and what buying brings.
#pragma once

#include <optional>
#include <string_view>
#include <variant>
#include <vector>

enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class ShopType : int;

// One place on the shelves.
class ShopItem {
public:
	using Thing = std::variant<std::monostate, ArtifactID, ConsumableID, CharacterID>;

	const Thing &thing() const { return _thing; } // nothing: the place stays empty
	bool IsOnSale() const { return _thing.index() != 0 && !_isSold; }
	int Price() const { return _price; }
	int ListPrice() const { return _listPrice; } // before what makes it cheaper
	// Why it can't be bought: the key of a notice, or nothing.
	std::string_view Refusal() const;
	bool Buy();

private:
	friend class ShopShelves;
	enum class Kind : int {
		상점유물,
		야시장유물,
		캠핑키트,
		상점소모품,
		야시장소모품,
		무작위음식,
		생명력포션,
		필라인용병
	};

	void Set(Thing thing);
	void Fill(std::vector<ArtifactID> &offered);
	void Refill(std::vector<ArtifactID> &offered); // after all goods were changed
	Thing Choose(const std::vector<ArtifactID> &offered) const;
	template <class ID> const ID *As() const { return std::get_if<ID>(&_thing); }
	int BuyPrice() const;
	std::optional<ArtifactID> FreeTicket() const;
	void SpendDiscount() const;
	void RefreshPrice();

	Kind _kind{};
	bool _is고정품목 = false;
	bool _isSold = false;
	float _상점자체할인계수 = -1;
	int _price = 0, _listPrice = 0;
	Thing _thing;
};

class ShopShelves {
public:
	static constexpr int places = 9;

	explicit ShopShelves(ShopType type);
	const ShopItem &operator[](int place) const { return _items.at(place); }
	bool Buy(int place);

	int RefreshPrice() const; // in gold, for other goods
	bool CanRefresh() const;
	void Refresh(); // once

private:
	void 할인적용(ShopType type);
	void Stock(ShopType type);
	void StockStolenGoods();
	void ForgetOffers();

	std::vector<ShopItem> _items{places};
	std::vector<ArtifactID> _offered; // a visit offers an artifact once
	bool _isRefreshed = false;
};
