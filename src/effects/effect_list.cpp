/*
 * Holds the effects of one owner in a vector, with a 64-bit mask in front that answers most
 * searches for absent ones. Adding merges into an effect of the same identifier or activates a new
 * one; collecting subtracts, and both drop what is used up. Rules may change the list while
 * effects start or end, so work that runs them goes over copied references.
 */
#include "effects/effect_list.h"

#include "core/text.h"

#include <algorithm>

// A set bit in the mask is no promise: 5 and 69 share one, and Remove leaves its bit set. Null is
// therefore an ordinary result.
Effect *EffectList::Search(EffectID id) const
{
	for(const Entry &entry : effects)
		if(entry.id == id)
			return entry.effect.get();
	return nullptr;
}

int EffectList::GetEffectAmount(EffectID id) const
{
	const Effect *effect = GetEffect(id);
	return effect ? effect->EffectAmount() : 0;
}

bool EffectList::Contains타이틀효과() const
{
	return std::ranges::any_of(effects, [](const Entry &entry) { return entry.effect->is타이틀효과(); });
}

bool EffectList::ContainsType(EffectType type) const
{
	return std::ranges::any_of(EffectsOf(type), [this](EffectID id) { return Contains(id); });
}

std::vector<EffectID> EffectList::GetIdListWithType(EffectType type) const
{
	std::vector<EffectID> ids;
	std::ranges::copy_if(EffectsOf(type), std::back_inserter(ids), [this](EffectID id) { return Contains(id); });
	return ids;
}

std::vector<EffectID> EffectList::GetIdListWithCondition(const CheckEffectCondition &condition) const
{
	std::vector<EffectID> ids;
	for(const Entry &entry : effects)
		if(condition(*entry.effect))
			ids.push_back(entry.id);
	return ids;
}

// The references keep the effects alive even if the list drops them meanwhile. The condition runs
// inside the loop over the list, so it must not add or remove anything.
std::vector<Ref<Effect>> EffectList::GetObjListWithCondition(const CheckEffectCondition &condition) const
{
	std::vector<Ref<Effect>> found;
	found.reserve(effects.size());
	for(const Entry &entry : effects)
		if(condition(*entry.effect))
			found.push_back(entry.effect);
	return found;
}

std::vector<Ref<Effect>> EffectList::All() const
{
	return GetObjListWithCondition([](const Effect &) { return true; });
}

void EffectList::TryAddEffect(const Effect &effect)
{
	if(effect.IsStackable() && effect.amount == 0 && !effect.Zeroable())
		return;
	// Held by reference, because a callback on the changed amount may remove it from the list; for
	// the same reason the removal below checks again.
	if(const Ref<Effect> present = GetEffect(effect.id())) {
		present->Merge(effect);
		if(present->is효과전부회수됨())
			TryRemoveEffect(effect.id());
	} else {
		Add(effect.Clone());
	}
}

void EffectList::TryCollectEffect(const Effect &effect)
{
	if(const Ref<Effect> present = GetEffect(effect.id())) {
		present->Collect(effect);
		if(present->is효과전부회수됨())
			TryRemoveEffect(effect.id());
	} else if(effect.is음수가능() && (effect.amount != 0 || effect.Zeroable())) {
		// Collecting 2 of an absent effect that may go negative leaves it here with -2.
		Add(effect.Inverse());
	}
}

void EffectList::TryRemoveEffect(EffectID id)
{
	if(Contains(id))
		Remove(id);
}

// In the list before it acts, and out of it before it ends: its own rule may ask the carrier about it.
void EffectList::Add(Ref<Effect> effect)
{
	effects.push_back({effect->id(), effect});
	// Set before Active, or a rule that asks for its own effect would be told that it is absent.
	seen |= std::uint64_t{1} << Bit(effect->id());
	effect->Active(owner);
}

// The identifier must be in the list, as the result of the search is used unchecked. The local
// reference keeps the effect alive between erase and Dispose.
void EffectList::Remove(EffectID id)
{
	const auto place = std::ranges::find(effects, id, &Entry::id);
	const Ref<Effect> effect = place->effect;
	effects.erase(place);
	effect->Dispose();
}

void EffectList::Clear(bool normalEffectOnly)
{
	// The ended ones are later matched by object and not by identifier, so a new effect of the
	// same kind that arrives during Dispose survives.
	const std::vector<Ref<Effect>> ended = GetObjListWithCondition([normalEffectOnly](const Effect &effect) {
		return !normalEffectOnly || !(effect.is고유특성() || effect.is타이틀효과());
	});
	for(const Ref<Effect> &effect : ended)
		effect->Dispose();
	// What came while they ended stays.
	std::erase_if(effects, [&ended](const Entry &entry) { return std::ranges::count(ended, entry.effect) > 0; });
	// Built anew from what is left, since a single bit may stand for several identifiers.
	seen = 0;
	for(const Entry &entry : effects)
		seen |= std::uint64_t{1} << Bit(entry.id);
}

void EffectList::SetActive(bool isActive)
{
	for(const Ref<Effect> &effect : All())
		if(isActive)
			effect->Active(owner);
		else
			effect->Dispose();
}

std::string EffectList::Serialize() const
{
	return Join(effects, ',', [](const Entry &entry) {
		return Join({static_cast<int>(entry.id), entry.effect->EffectAmount()}, '_');
	});
}

void EffectList::Deserialize(const std::vector<std::string_view> &tokens)
{
	// The token 12_3 gives effect 12 with 3 stacks. Unknown identifiers are skipped, and one
	// already present keeps its amount. Add is called directly, so a saved amount of 0 is not
	// turned away as in TryAddEffect.
	for(const std::string_view token : tokens) {
		if(token.empty())
			continue;
		const std::vector<std::string_view> parts = Split(token, '_');
		const Ref<Effect> effect = Effect::GetNewEffect(static_cast<EffectID>(ToInt(parts.at(0))), ToInt(parts.at(1)));
		if(effect && !Contains(effect->id()))
			Add(effect);
	}
}
