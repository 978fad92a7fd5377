// Travellers trade: up to three offers, each one thing of the party's for one of theirs.
#pragma once

#include "engine/ref.h"

#include <functional>

#include <string_view>

struct Artifact;
struct Consumable;
struct Data_Reward;

struct TradeMaker {
	static constexpr int 일반유물거래비용 = 120, 희귀유물거래비용 = 180; // in gold
	static constexpr int 일반소모품거래비용 = 40, 희귀소모품거래비용 = 55;

	static void InitAndCreateTrade();                       // with the people who stand on the other side
	using OnTradeEnd = std::function<void(int 거래만족도)>; // how many offers were taken
	static void StartPreladedTrade(OnTradeEnd onEnd);
	static inline int 거래가능개수 = 0; // offers

	// Why the party can't give this now, as a key; empty if it can. Gold may be promised to others already.
	static std::string_view RefusalOf(const Data_Reward &mine, int promisedGold = 0);
	static bool Exchange(Data_Reward &mine, Data_Reward &theirs); // false if it can't be given any more

	// What they have set their eyes on, for the talk before the trade; null for nothing. Asking can forget it.
	static Ref<Consumable> GetPriorityConsumable_Gelrot(bool resetBuffer);
	static Ref<Artifact> GetPriorityArtifact_Halfrin(bool resetBuffer);
	static Ref<Artifact> GetPriorityArtifact_Elf(bool resetBuffer);
	static Ref<Artifact> GetPriorityArtifact_Drokan(bool resetBuffer);

	static bool Is거래가능한플레이어유물(const Artifact &artifact);
};
