// A tile of a floor by its column and row; the party starts at 0, 0.
#pragma once

struct TilePosition {
	int x = 0, y = 0;
	constexpr bool operator==(const TilePosition &) const = default;
};
