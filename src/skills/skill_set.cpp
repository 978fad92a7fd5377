/*
 * Keeps one character's skills as a list in order of arrival, and builds, saves and restores that
 * list. Every skill enters through AddSkill, which refuses a second one with the same number and
 * hands it the set's owner, so table loading, offers and saves all keep to the same rules. For a
 * companion the set is first filled with untrained skills; training by stage then looks them up
 * there and fails if one is absent.
 */
#include "skills/skill_set.h"

#include "campaign/companion_lines.h"
#include "characters/character.h"
#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"

#include <algorithm>
#include <span>

Data_Skill *Data_SkillSet::Find(SkillID id) const
{
	for(const Ref<Data_Skill> &skill : skills)
		if(skill->id() == id)
			return skill.get();
	return nullptr;
}

Data_Skill *Data_SkillSet::GetSkill(SkillID id) const
{
	if(Data_Skill *skill = Find(id))
		return skill;
	throw SkillNotFoundException(id);
}

void Data_SkillSet::AddSkill(Ref<Data_Skill> skill, bool trainImmediately)
{
	if(Find(skill->id()))
		throw InWorldException("a skill is known already: " + std::to_string(static_cast<int>(skill->id())));
	skill->SetOwner(owner);
	// A skill that already has a random source keeps it; otherwise it gets an instance made from
	// the owner's, if the owner has one.
	if(owner->랜덤_스킬 && !skill->baseRandomClass) // learned in the middle of a fight
		skill->InitRandomSeed(Global_Random::CreateInstance(owner->랜덤_스킬.get()));
	skills.push_back(skill);
	// Training comes last, when the skill has its owner and its place in the list.
	if(trainImmediately)
		skill->Train();
}

void Data_SkillSet::AddSkill(SkillID id, bool trainImmediately)
{
	if(const Ref<Data_Skill> skill = Data_Skill::Create(id))
		AddSkill(skill, trainImmediately);
}

// Both ends of a range count: 3 to 5 tries 3, 4 and 5. Skills already there are passed over, since
// AddSkill would throw on them, so ranges may overlap.
void Data_SkillSet::Offer(const std::vector<SkillRange> &ranges)
{
	for(const auto &[first, last] : ranges)
		for(int id = static_cast<int>(first); id <= static_cast<int>(last); ++id)
			if(!HasSkill(static_cast<SkillID>(id)))
				AddSkill(static_cast<SkillID>(id), false);
}

void Data_SkillSet::UpdateOwner(Data_Character *updatedOwner)
{
	// Kept in the set as well, because skills added later take their owner from here.
	owner = updatedOwner;
	for(const Ref<Data_Skill> &skill : skills)
		skill->SetOwner(owner);
}

bool Data_SkillSet::IsTrained(SkillID id) const
{
	const Data_Skill *skill = Find(id);
	return skill && skill->isTrained();
}

std::vector<Ref<Data_Skill>> Data_SkillSet::GetSkills(const CheckConditionSkill &condition) const
{
	std::vector<Ref<Data_Skill>> found;
	found.reserve(skills.size());
	std::ranges::copy_if(skills, std::back_inserter(found),
	                     [&](const Ref<Data_Skill> &skill) { return condition(*skill); });
	return found;
}

std::vector<Ref<Data_Skill>> Data_SkillSet::GetAvailableActiveSkills() const
{
	// Obsolete skills stay in for now, as they may still mark the place for their replacement.
	// With A, B, C in the list and C replacing A, C is written over A and its own entry erased,
	// which leaves C, B.
	auto bar = GetSkills([](const Data_Skill &skill) { return skill.IsTrainedActiveSkill_IncludeObsolete(); });
	for(std::size_t i = 0; i < bar.size();) {
		const std::optional<SkillID> replaced = bar[i]->replacedSkill();
		const auto place =
		    std::ranges::find_if(bar, [&](const Ref<Data_Skill> &skill) { return skill->id() == replaced; });
		// An empty replaced equals no number, so a skill that replaces nothing stays where it is.
		if(place == bar.end()) {
			++i;
			continue;
		}
		*place = bar[i];
		// The index doesn't move on, because the next entry has slipped into this slot.
		bar.erase(bar.begin() + static_cast<std::ptrdiff_t>(i));
	}
	std::erase_if(bar, [](const Ref<Data_Skill> &skill) { return skill->isObsolete(); });
	return bar;
}

void Data_SkillSet::DisposeAllSkill()
{
	for(const Ref<Data_Skill> &skill : skills)
		if(!skill->isObsolete())
			skill->SetObsolete();
}
void Data_SkillSet::TemporaryDisposeAllSkill()
{
	for(const Ref<Data_Skill> &skill : skills)
		skill->TemporaryDispose();
}
void Data_SkillSet::ResetTemporaryDisposeAllSkill()
{
	for(const Ref<Data_Skill> &skill : skills)
		skill->ResetTemporaryDispose();
}

std::string Data_SkillSet::Serialize() const
{
	return Join(skills, ',', [](const Ref<Data_Skill> &skill) { return skill->Serialize(); });
}

void Data_SkillSet::Deserialize(const std::vector<std::string_view> &tokens)
{
	for(const std::string_view token : tokens) {
		if(token.empty())
			continue;
		const std::vector<std::string_view> parts = Split(token, '_');
		const Ref<Data_Skill> skill = Data_Skill::Create(static_cast<SkillID>(ToInt(parts.at(0))));
		if(!skill)
			throw InWorldException("a saved skill doesn't exist: " + std::string(token));
		skill->SetOwner(owner); // who must hear what it does as it begins to act
		// A duplicate that AddSkill refuses ends up in the handler too. Skills from earlier tokens
		// stay in the set when this throws.
		try {
			skill->Deserialize(parts);
			AddSkill(skill, false);
		} catch(...) {
			skill->Disable(); // or it would act on in every run to come
			throw;
		}
	}
}

// --- what characters know

Ref<Data_SkillSet> Global_SkillSetLoader::고정스킬셋로드(Data_Character *skillOwner)
{
	const CharacterTableData *data = Global_DataSheetLoader::Instance().GetTableData(skillOwner->characterID());
	if(!data || data->unitskills.empty())
		return nullptr;
	const Ref<Data_SkillSet> set = new Data_SkillSet(skillOwner);
	for(const SkillID id : data->unitskills)
		set->AddSkill(id, true);
	return set;
}

std::vector<SkillRange> Global_SkillSetLoader::SkillsOf(CharacterID companion)
{
	const CompanionLine *line = CompanionLine::Of(companion);
	return line ? line->skills : std::vector<SkillRange>();
}

Ref<Data_SkillSet> Global_SkillSetLoader::동료가변스킬셋로드(Data_Character *skillOwner)
{
	const CompanionLine *line = CompanionLine::Of(skillOwner->characterID());
	if(!line)
		return nullptr;
	const Ref<Data_SkillSet> set = new Data_SkillSet(skillOwner);
	set->Offer(line->skills);
	return set;
}

// With accumulate, a companion at stage 3 is handled as stage 1, then 2, then 3; without it, only
// its own stage counts. GetSkill throws for a missing skill, so the set must be filled beforehand.
void Global_SkillSetLoader::동료기본스킬획득처리(CharacterID allyId, Data_SkillSet &refSkillSet, bool accumulate)
{
	const CompanionLine *line = CompanionLine::Of(allyId);
	if(!line)
		return;
	const int stage = CompanionLine::StageOf(allyId);
	if(accumulate && stage > 1)
		동료기본스킬획득처리(CompanionLine::At(allyId, stage - 1), refSkillSet, true);
	// Comes after the recursion, so that training for the lower stages is over before these are
	// retired.
	if(allyId == CharacterID::ChiefMaid) // she has learned better
		for(const SkillID outgrown : {SkillID::Maid_시종, SkillID::Maid_가방휘두르기, SkillID::Maid_방어}) {
			refSkillSet.GetSkill(outgrown)->ResetTemporaryDispose();
			refSkillSet.GetSkill(outgrown)->SetObsolete();
		}
	// Stages count from 1, the array from 0.
	for(const SkillID id : line->baseOfStage[stage - 1])
		refSkillSet.GetSkill(id)->Train();
}
