// The effects of one character, or of the whole party: at most one of each kind, in the order in which they came.
#pragma once

#include "effects/effect.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class EffectList {
public:
	using CheckEffectCondition = std::function<bool(const Effect &)>;

	explicit EffectList(Data_Character *owner) : owner(owner) {}
	EffectList(const EffectList &) = delete;
	EffectList &operator=(const EffectList &) = delete;

	bool Contains(EffectID id) const { return GetEffect(id) != nullptr; }
	Effect *GetEffect(EffectID id) const { return seen >> Bit(id) & 1 ? Search(id) : nullptr; }
	int GetEffectAmount(EffectID id) const; // 0 for none, 1 for one without stacks
	bool Contains타이틀효과() const;
	bool ContainsType(EffectType type) const;
	std::vector<EffectID> GetIdListWithType(EffectType type) const; // in the order of the group
	std::vector<EffectID> GetIdListWithCondition(const CheckEffectCondition &condition) const;
	std::vector<Ref<Effect>> GetObjListWithCondition(const CheckEffectCondition &condition) const;
	std::vector<Ref<Effect>> All() const;

	// The effects passed in say which and how many; the list keeps its own.
	void TryAddEffect(const Effect &effect);
	void TryCollectEffect(const Effect &effect);
	void TryRemoveEffect(EffectID id);
	void Clear(bool normalEffectOnly); // innate traits and titles stay
	void SetActive(bool isActive);     // pauses them, or lets them go on

	std::string Serialize() const;
	void Deserialize(const std::vector<std::string_view> &tokens);

private:
	struct Entry {
		EffectID id; // beside the effect, so that a search runs through one block
		Ref<Effect> effect;
	};
	static unsigned Bit(EffectID id) { return static_cast<unsigned>(id) % 64; }
	Effect *Search(EffectID id) const;
	void Add(Ref<Effect> effect);
	void Remove(EffectID id);

	Data_Character *owner;
	std::vector<Entry> effects;
	std::uint64_t seen = 0; // a bit for each that may be here: most questions are about others
};
