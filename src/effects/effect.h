// Status effects, traits, titles, weather and hidden counters: whatever clings to a character or to the whole party.
// Each is a row: what it is, and when it acts. Most need no more than that.
//
//     // One more action point as the carrier's turn begins, as many turns as there are stacks.
//     static void 활력(Effect &self)
//     {
//         AsMyTurnBegins(self, [&self] { ActAsEffect(self)->AddAP변동(1)->ApplyDataAndGraphic(); });
//     }
//     static const EffectRow rows[] = {{EffectID::활력, 중첩가능, N턴후회수_개별턴시작, 활력}};
//     static const Members<EffectRow> added(rows);
//
// effects/words.h has the words for this.
#pragma once

#include "characters/affector.h"
#include "core/ids/effect_duration_type.h"
#include "core/ids/effect_id.h"
#include "core/ids/effect_property.h"
#include "core/ids/effect_type.h"
#include "core/members.h"
#include "core/random.h"

#include <span>
#include <string>

enum class EffectLook : int {
	Shown = 0,
	Hidden = 1,     // only the rules see it
	PrivateUI = 2,  // shows in a place of its own, not among the effects
	Uncounted = 4,  // without its number of stacks
	OfThePlace = 8, // once, if it lies on all who are there
};
template <> inline constexpr bool isFlags<EffectLook> = true;

struct EffectRow {
	using Rule = void (*)(Effect &self);

	EffectID id;
	EffectProperty properties = EffectProperty::None;
	EffectDurationType duration = EffectDurationType::반영구지속;
	Rule rule = nullptr; // says when it acts
	EffectLook look = EffectLook::Shown;
	Rule onDispose = nullptr; // as it leaves, or is paused, while it still listens
	void (*onValueChange)(Effect &self, int before, int after) = nullptr;
	int (*tooltipValue)(const Effect &self) = nullptr;
	Effect *(*make)(const EffectRow &row, int amount) = nullptr; // for the few that are a class of their own
};
extern template class Members<EffectRow>;

struct Effect : Affector {
	Effect(const EffectRow &row, int amount);

	// Null, with a line in the log, for an identifier that is no effect.
	static Ref<Effect> GetNewEffect(EffectID effectID, int effectAmount);

	Data_Character *Owner() const override; // the carrier, or the hero for an effect of the whole party
	EffectID id() const { return row.id; }
	int EffectAmount() const { return IsStackable() ? amount : 1; }
	bool IsStackable() const { return Is(EffectProperty::중첩가능); }
	bool Zeroable() const { return Is(EffectProperty::제로가능); }
	bool is음수가능() const { return Is(EffectProperty::음수가능); }
	bool is타이틀효과() const { return Is(EffectProperty::타이틀); }
	bool is고유특성() const { return Is(EffectProperty::고유특성); }
	bool is부정적인효과() const;
	bool is내부효과() const { return !ShowAtUI(); }
	bool is해제가능() const { return !Is(EffectProperty::절대적) && ShowAtUI(); }
	bool is정화가능() const { return is부정적인효과() && is해제가능(); } // an ailment that can be healed
	bool is효과전부회수됨() const;

	bool ShowAtUI() const { return !Has(row.look, EffectLook::Hidden); }
	bool IsOfThePlace() const { return Has(row.look, EffectLook::OfThePlace); }
	bool HoldsForAll() const; // is of the place, and nobody is spared
	bool HasPrivateUI() const { return Has(row.look, EffectLook::PrivateUI); }
	bool Countable() const { return IsStackable() && !Has(row.look, EffectLook::Uncounted); }
	int GetAdditionalTooltipValue() const { return row.tooltipValue ? row.tooltipValue(*this) : -1; }
	std::string ToString() const; // its name as the player reads it, or its own if nobody sees it

	Ref<Effect> Clone() const { return GetNewEffect(row.id, amount); }
	Ref<Effect> Inverse() const { return GetNewEffect(row.id, -amount); }
	void Merge(const Effect &other);
	virtual void Collect(const Effect &other);

	void Active(Data_Character *effectTarget); // from now on it acts, on this character or for the party
	void Dispose();

	// Actions on the carrier, as every effect changes its own stacks.
	void DecreaseSelf(int stacks = 1) const;
	void DeleteSelf() const;

	const EffectRow &row;
	Data_Character *target = nullptr; // null for an effect of the whole party
	int amount;
	int note = 0; // for the effect's own rule to remember something; not copied, not saved
	Luck luck;    // for what it draws; a new one in each fight

protected:
	void Bind() override;

private:
	void Change(int by);
	bool Is(EffectProperty property) const { return Has(row.properties, property); }
};

inline bool Is정화가능(const Effect &effect) { return effect.is정화가능(); }

// The group of an effect, and the effects of a group in their order.
EffectType TypeOf(EffectID effectID);
std::span<const EffectID> EffectsOf(EffectType type);
