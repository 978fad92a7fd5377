// Deals kinds to the blank tiles of a floor when it is entered for the first time.
#pragma once

#include "engine/object.h"

#include <vector>

enum class TileType : int;

// Lies beside the floor's map, with the weights of the kinds.
class Global_RandomTileCalculator : public engine::Component {
public:
	static Global_RandomTileCalculator &Instance(); // a failure when no floor is there

	std::vector<TileType> GetRandomTypes(int targetTileCount); // in the order of dealing
	TileType GetRandomType(bool isHardMonsterOn);              // also one of the two hardest kinds?
	std::vector<int> tileWeights() const;                      // as oaths, adversities and the last floor change them

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

private:
	std::vector<int> _tileWeights; // by kind
};
