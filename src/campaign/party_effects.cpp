/*
 * Keeps the effects that lie on the party as a whole in one list without a carrier. Changes go
 * through Add효과, Sub효과 and Delete효과, which note the amount before, change the list and let Show
 * report both amounts to the UI. Weather, night, exhaustion and the lasting increases are built on
 * these three. Init and LoadData start a new list, and Reset silences the old one before dropping
 * it.
 */
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "core/failures.h"
#include "core/ui_event_id.h"
#include "effects/effect_list.h"

#include <algorithm>
#include <optional>

using 전역효과 = Global_CampaignData::캐릭터::전역효과;
using enum EffectID;

// It holds a list from the start and is refilled with emplace, so the methods here use it without
// asking whether it is there.
static std::optional<EffectList> effects(std::in_place, nullptr);

// What changed, for the bar of effects.
static void Show(const Ref<Effect> &effect, int before)
{
	if(effect->ShowAtUI())
		Global_UIEventSystem::Call_UIEvent(UIEventID::World_전역효과변동, effect.get(),
		                                   effects->GetEffectAmount(effect->id()), before);
}

int 전역효과::Get효과Value(EffectID id) { return effects->GetEffectAmount(id); }
Effect *전역효과::Get효과(EffectID id) { return effects->GetEffect(id); }
std::vector<Ref<Effect>> 전역효과::ReadOnlyList() { return effects->All(); }

// The others need somebody who carries them, but for what the party keeps in mind.
static bool IsOfTheParty(EffectID id) { return NameOf(id).starts_with("Outer_") || id == Inv_스크롤복제저장; }

void 전역효과::Add효과(EffectID id, int value)
{
	// LoadData refuses the same effects, so one let in here would make the saved run unreadable.
	if(!IsOfTheParty(id)) // a run with it couldn't be continued
		throw InWorldException("the whole party can't have this effect: " + NameOrNumber(id));
	const int before = Get효과Value(id);
	const Ref<Effect> effect = Effect::GetNewEffect(id, value);
	if(!effect)
		return;
	Bus::CallOn전역효과부여할예정(effect.get());
	// The bus hears of the effect once before it enters the list and once after, and the UI is
	// told in between.
	effects->TryAddEffect(*effect);
	Show(effect, before);
	Bus::CallOn전역효과부여(effect.get());
}

// The amount to take away is itself wrapped as an effect, which the list then collects. Unlike
// Add효과 this tells nobody on the bus.
void 전역효과::Sub효과(EffectID id, int value)
{
	const int before = Get효과Value(id);
	const Ref<Effect> effect = Effect::GetNewEffect(id, value);
	if(!effect)
		return;
	effects->TryCollectEffect(*effect);
	Show(effect, before);
}

void 전역효과::Delete효과(EffectID id)
{
	const int before = Get효과Value(id);
	// Without this an effect that isn't there would still be shown as changed. It also lets
	// callers delete without asking first.
	if(before == 0)
		return;
	effects->TryRemoveEffect(id);
	// The effect made here just carries the id to the UI, as the real one has left the list. The
	// amounts come from the list and from before.
	Show(Effect::GetNewEffect(id, 1), before);
}

void 전역효과::Sub효과All()
{
	for(const Ref<Effect> &effect : effects->All())
		if(effect->row.duration == EffectDurationType::타일이벤트시작)
			Sub효과(effect->id(), 1);
}

void 전역효과::공격력영구증가(int value) { Add효과(Outer_공격력증가, value); }
void 전역효과::방어력영구증가(int value) { Add효과(Outer_방어력증가, value); }
void 전역효과::최대생명력영구증가(int value) { Add효과(Outer_Inv_최대생명력증가, value); }
void 전역효과::Reset노숙페널티() { Delete효과(Outer_결림); }

// One stack of exhaustion for each point of stamina below 0.
void 전역효과::Set기력효과(int stamina)
{
	// The difference between the stacks that should lie there and those that do. At -3 with one
	// stack it is 2, so two are added; back at -1 with three it is -2, so two are taken away.
	const int missing = std::max(-stamina, 0) - Get효과Value(Outer_탈진);
	if(missing > 0)
		Add효과(Outer_탈진, missing);
	else if(missing < 0 || stamina >= 0)
		Sub효과(Outer_탈진, -missing);
}

// --- weather and night

std::pair<std::optional<EffectID>, std::optional<EffectID>> 전역효과::Get기상효과Type(int floor)
{
	switch(floor) {
	case 1:
	case 2:
		return {Outer_강우, Outer_폭풍우};
	case 3:
	case 4:
		return {Outer_안개, Outer_짙은안개};
	case 5:
	case 6:
		return {Outer_더위, Outer_폭염};
	default:
		return {};
	}
}

// Level 0 clears the weather of every floor, not just this one. On floor 3, level 1 adds Outer_안개,
// and level 2 removes it and adds Outer_짙은안개. A floor without weather gives neither, so asking for
// light covers heavy too.
void 전역효과::Refresh기상효과(int floor, int eventLevel)
{
	const auto [light, heavy] = Get기상효과Type(floor);
	if(eventLevel == 0) {
		DeleteAll기상효과();
	} else if(eventLevel == 1 && light) {
		Add효과(*light, 1);
	} else if(eventLevel == 2 && light) {
		Delete효과(*light);
		Add효과(*heavy, 1);
	}
}

void 전역효과::DeleteAll기상효과()
{
	for(const EffectID weather : {Outer_폭풍우, Outer_강우, Outer_짙은안개, Outer_안개, Outer_폭염, Outer_더위})
		Delete효과(weather);
}

void 전역효과::Refresh암전()
{
	if(환경::is밤())
		Add효과(Outer_암전, 1);
	else
		Delete효과(Outer_암전);
}

// --- the module

void 전역효과::Init() { effects.emplace(nullptr); }

// Entries are separated by commas and have two fields with '_' between them, the id first;
// LoadData checks for that form.
std::string 전역효과::Serialized전역효과() { return effects->Serialize(); }

void 전역효과::LoadData(std::string_view text)
{
	// All entries are checked before the old list is replaced, so a foreign effect throws while
	// the present ones still lie there.
	const auto entries = SplitList(text, ',');
	for(const std::string_view entry : entries)
		if(!IsOfTheParty(SavedFields(entry, '_', 2).Member<EffectID>(0)))
			throw TarselStringParseException("not an effect of the whole party: " + std::string(entry));
	effects.emplace(nullptr);
	effects->Deserialize(entries);
	// An entry that did not become an effect of its own shows as a difference in number, and the
	// load fails instead of losing it quietly.
	if(effects->All().size() != entries.size())
		throw TarselStringParseException("not all of these are effects: " + std::string(text));
}

// They only fall silent: what they do as they leave is not for a party that is going itself.
void 전역효과::Reset()
{
	for(const Ref<Effect> &effect : effects->All())
		effect->Disable();
	effects.emplace(nullptr);
}
