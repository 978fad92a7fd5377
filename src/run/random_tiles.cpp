/*
 * Decides which kinds the blank tiles of a floor get. The stored weights, one for each kind, are
 * adjusted by tileWeights on every call. GetRandomTypes first deals whole shares by them, fills
 * the remainder with single draws from GetRandomType and then shuffles the result.
 */
#include "run/random_tiles.h"

#include "campaign/modifiers.h"
#include "campaign/world.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/adversity_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/seed_type.h"
#include "core/ids/tile_type.h"
#include "core/random.h"
#include "engine/template.h"

#include <algorithm>
#include <numeric>
#include <utility>

using namespace Global_CampaignData;
using Dealer = Global_RandomTileCalculator;

static engine::Weak<Dealer> present;

Dealer &Dealer::Instance()
{
	if(!present)
		throw InWorldException("nobody deals the tiles of this floor");
	return *present;
}

void Dealer::OnCreate() { present = this; }

void Dealer::Describe(engine::Fields &fields)
{
	// Sized before the fields are bound, so that each kind has its slot, indexed by the enum's
	// value.
	_tileWeights.resize(MembersOf<TileType>().size());
	for(const TileType type : MembersOf<TileType>())
		fields(std::string(NameOf(type)).c_str(), _tileWeights[static_cast<std::size_t>(type)]);
}

std::vector<int> Dealer::tileWeights() const
{
	std::vector<int> weights = _tileWeights;
	const auto of = [&](TileType type) -> int & { return weights.at(static_cast<std::size_t>(type)); };
	if(시련::CheckExist(AdversityType::몬스터강력타일증가) || 대헌장::CheckExist(MagnaCartaID::몬스터강력비중증가)) {
		of(TileType::HardMonster) += 15;
		for(const TileType less : {TileType::People, TileType::Trap, TileType::Monster})
			of(less) -= 5;
	}
	if(시련::CheckExist(AdversityType::매우어려움타일등장) || 대헌장::CheckExist(MagnaCartaID::몬스터초강력타일등장))
		of(TileType::UltraMonster) += 20;
	// On floor 7 the changes above are thrown away: only three kinds remain, at 20, 10 and 5.
	if(월드::CurrentFloor() == 7) {
		std::ranges::fill(weights, 0);
		of(TileType::Monster) = 20;
		of(TileType::People) = 10;
		of(TileType::RandomEvent) = 5;
	}
	return weights;
}

TileType Dealer::GetRandomType(bool isHardMonsterOn)
{
	const std::vector<int> weights = tileWeights();
	const std::span types = MembersOf<TileType>();
	const TileType *drawn = Global_Random::GetRandom(SeedType::랜덤맵타입)->PickByWeight(types, [&](TileType type) {
		return IsHard(type) && !isHardMonsterOn ? 0 : weights.at(static_cast<std::size_t>(type));
	});
	if(!drawn)
		throw TarselException("GetRandomType에 논리적 오류가 있음");
	return *drawn;
}

std::vector<TileType> Dealer::GetRandomTypes(int targetTileCount)
{
	const std::vector<int> weights = tileWeights();
	const int sum = std::accumulate(weights.begin(), weights.end(), 0);
	std::vector<int> quotas(weights.size());
	int dealt = 0;
	// Rounded down: 10 tiles at weights 20, 10 and 5 give 5, 2 and 1, which leaves two for the
	// draws below. A sum of 0 is skipped, as it would divide by zero.
	for(std::size_t type = 0; sum > 0 && type < weights.size(); ++type)
		dealt += quotas[type] = targetTileCount * weights[type] / sum;
	// The hard kinds get no more than their share, as these draws leave them out.
	for(; dealt < targetTileCount; ++dealt)
		++quotas[static_cast<std::size_t>(GetRandomType(false))];

	std::vector<TileType> types;
	for(std::size_t type = 0; type < quotas.size(); ++type)
		types.insert(types.end(), static_cast<std::size_t>(quotas[type]), TileType(type));
	for(TileType &each : types)
		std::swap(each, Global_Random::GetRandom(SeedType::랜덤맵셔플)->Pick(types));
	return types;
}

static const engine::ComponentType<Dealer> type{"Global_RandomTileCalculator"};
