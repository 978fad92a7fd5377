// Which way to take on the board: what the tiles of the next throws promise to somebody as hurt as the hero is by then,
// at that hour. Every number can be thrown for a little stamina, so all that is in reach counts.
#pragma once

#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "core/ids/tile_type.h"
#include "rules/climber.h"
#include "run/floor_map.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

class Ways {
public:
	// Before each throw, as the hour is another one.
	void LookAround()
	{
		if(const int now = Global_CampaignData::월드::CurrentFloor(); std::exchange(floor, now) != now)
			stops.clear();
		for(Stop &stop : stops)
			stop.promise = {};
	}

	float Promise(const Data_Path &way, float life) { return Promise(Find(way), life, 0); }

private:
	static constexpr int throwsAhead = 3; // as people do; whoever looks to the end of the floor wins more
	struct Stop {
		TilePosition at, from; // where it is, and where the walk came from
		std::vector<std::size_t> next;
		// After so many throws, with so many tenths of life.
		std::array<std::array<std::optional<float>, 11>, throwsAhead> promise;
	};

	std::size_t Find(const Data_Path &way)
	{
		const auto found = std::ranges::find_if(
		    stops, [&way](const Stop &stop) { return stop.at == way.destPos() && stop.from == way.recentPos; });
		if(found == stops.end())
			return stops.push_back({way.destPos(), way.recentPos, {}, {}}), stops.size() - 1;
		return static_cast<std::size_t>(found - stops.begin());
	}

	void Explore(std::size_t stop)
	{
		const auto [at, from] = std::pair(stops[stop].at, stops[stop].from);
		for(int pips = 1; pips <= 4; ++pips) {
			const Ref<Data_Path> way = Global_CampaignData::월드::CurrentFloorMap()->FindPath(at, pips, false, from);
			for(const Data_Path *end : Climber::EndsOf(*way))
				if(const std::size_t next = Find(*end); end->destPos() != at)
					stops[stop].next.push_back(next);
		}
	}

	float Promise(std::size_t stop, float life, int throws)
	{
		using namespace Global_CampaignData;
		const auto tenths = static_cast<std::size_t>(std::lround(std::clamp(life, 0.f, 1.f) * 10));
		if(const std::optional<float> known = stops[stop].promise[throws][tenths])
			return *known;
		float worth = Visit(월드::GetTileType(stops[stop].at), life, throws);
		if(throws >= 캐릭터::PlayerStamina())
			worth -= 30; // exhausted
		if(stops[stop].at != FloorMap::bossShopLogicalPos && throws + 1 < throwsAhead) {
			if(stops[stop].next.empty())
				Explore(stop);
			float best = -1000;
			for(std::size_t i = 0; i < stops[stop].next.size(); ++i) // there may be more stops by then
				best = std::max(best, Promise(stops[stop].next[i], life, throws + 1));
			worth += 0.9f * best;
		}
		stops[stop].promise[throws][tenths] = worth;
		return worth;
	}

	// What a tile is worth, and how much life is left behind it.
	static float Visit(TileType type, float &life, int throws)
	{
		using namespace Global_CampaignData;
		const int company = 캐릭터::동료Count();
		const auto fight = [&](int kind) {
			struct Kind {
				float gain, cost, needed; // of life
			};
			static constexpr Kind kinds[] = {{10, 0.05f, 0.5f}, {13, 0.1f, 0.9f}, {14, 0.2f, 1.2f}, {14, 0.3f, 1.4f}};
			const auto &[gain, cost, needed] = kinds[kind + 환경::Check_Is밤((환경::currentTime() + throws) % 12)];
			const float enough = life + 0.15f * static_cast<float>(company) - needed;
			life = std::max(life - cost, 0.05f);
			return gain + 120 * std::min(enough, 0.f);
		};
		switch(type) {
		case TileType::Monster:
			return fight(0);
		case TileType::HardMonster:
			return fight(1);
		case TileType::UltraMonster:
			return fight(2);
		case TileType::People:
			return company < 2 ? 40 : 6;
		case TileType::Rest: {
			const float before = std::exchange(life, std::min(life + 0.5f, 1.f));
			return 4 + (1 - before) * 40;
		}
		case TileType::RandomEvent:
		case TileType::ConstEvent_Map:
			return 9;
		case TileType::Treasure:
			return 20;
		case TileType::Shop:
			return static_cast<float>(유물::금화::CurrentAmount()) / 15;
		case TileType::Trap:
			life -= 0.1f;
			return -10;
		default:
			return 0;
		}
	}

	int floor = 0; // whose board it knows
	std::vector<Stop> stops;
};
