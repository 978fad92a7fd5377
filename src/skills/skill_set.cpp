#include "skills/skill_set.h"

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
	if(owner->랜덤_스킬 && !skill->baseRandomClass) // learned in the middle of a fight
		skill->InitRandomSeed(Global_Random::CreateInstance(owner->랜덤_스킬.get()));
	skills.push_back(skill);
	if(trainImmediately)
		skill->Train();
}

void Data_SkillSet::AddSkill(SkillID id, bool trainImmediately)
{
	if(const Ref<Data_Skill> skill = Data_Skill::Create(id))
		AddSkill(skill, trainImmediately);
}

void Data_SkillSet::Offer(const std::vector<SkillRange> &ranges)
{
	for(const auto &[first, last] : ranges)
		for(int id = first; id <= last; ++id)
			if(!HasSkill(static_cast<SkillID>(id)))
				AddSkill(static_cast<SkillID>(id), false);
}

void Data_SkillSet::UpdateOwner(Data_Character *updatedOwner)
{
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
	std::ranges::copy_if(skills, std::back_inserter(found),
	                     [&](const Ref<Data_Skill> &skill) { return condition(*skill); });
	return found;
}

std::vector<Ref<Data_Skill>> Data_SkillSet::GetAvailableActiveSkills() const
{
	auto bar = GetSkills([](const Data_Skill &skill) { return skill.IsTrainedActiveSkill_IncludeObsolete(); });
	for(std::size_t i = 0; i < bar.size();) {
		const std::optional<SkillID> replaced = bar[i]->replacedSkill();
		const auto place =
		    std::ranges::find_if(bar, [&](const Ref<Data_Skill> &skill) { return skill->id() == replaced; });
		if(place == bar.end()) {
			++i;
			continue;
		}
		*place = bar[i];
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
	std::string text;
	for(const Ref<Data_Skill> &skill : skills)
		text += (text.empty() ? "" : ",") + skill->Serialize();
	return text;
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
		skill->Deserialize(parts);
		AddSkill(skill, false);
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

namespace {

// The stages of a line share one list, from which the first ones are known by stage.
struct Line {
	std::vector<CharacterID> stages;
	std::vector<SkillRange> skills;            // in the order of the set
	std::vector<std::vector<int>> baseOfStage; // what each stage brings along
};

const Line lines[] = {
    {{CharacterID::Halfrin_SlowHand, CharacterID::Halfrin_Theif, CharacterID::Halfrin_Shadow},
     {9999, 3002, {3000, 3001}, {3006, 3009}, {3030, 3041}},
     {{9999, 3002, 3000, 3001, 3006, 3007}, {3008}, {3009}}},
    {{CharacterID::Elf_Wanderer, CharacterID::Elf_Pilgrim, CharacterID::Elf_Elder},
     {9999, 3012, {3010, 3011}, {3016, 3019}, {3042, 3053}},
     {{9999, 3012, 3010, 3011, 3016, 3017}, {3018}, {3019}}},
    {{CharacterID::Drokan_Servant, CharacterID::Drokan_Blacksmith, CharacterID::Drokan_Master},
     {9999, 3022, {3020, 3021}, {3026, 3029}, {3054, 3065}},
     {{9999, 3022, 3020, 3021, 3027, 3026}, {3028}, {3029}}},
    {{CharacterID::Zheral_Layman, CharacterID::Zheral_Priest, CharacterID::Zheral_Bishop},
     {9999, 4002, 4001, {4004, 4007}, {4036, 4047}},
     {{9999, 4002, 4001, 4004, 4005}, {4006}, {4007}}},
    {{CharacterID::Slave_Chaser, CharacterID::Slave_Merchant, CharacterID::Slave_Master},
     {9999, 4010, {4008, 4009}, {4014, 4017}, {4048, 4059}},
     {{9999, 4010, 4008, 4009, 4014, 4015}, {4016}, {4017}}},
    {{CharacterID::ArchAngel}, {9999, 4084, {5002, 5003}, {4066, 4071}}, {{9999, 4084, 5002, 5003}}},
    {{CharacterID::ChaosAngel}, {9999, 4084, {5004, 5005}, {4072, 4077}}, {{9999, 4084, 5004, 5005}}},
    {{CharacterID::Maid, CharacterID::ChiefMaid},
     {9999, 4080, {5006, 5007}, {4081, 4082}, {5024, 5025}, 5008, 5026, {5041, 5047}},
     {{9999, 4080, 5006, 5007, 5008}, {4081, 4082, 5024, 5025, 5026}}},
    {{CharacterID::Zheral_Archon},
     {9999, 4002, 4083, {5027, 5030}, {4060, 4065}},
     {{9999, 4002, 4083, 5027, 5028, 5029, 5030}}},
    {{CharacterID::Feline_Private, CharacterID::Feline_Mercenary, CharacterID::Feline_Leader},
     {9999, {4078, 4079}, {4018, 4035}},
     {{9999, 4078, 4079, 4018, 4019, 4021, 4020}, {4022}, {4023}}},
};

const Line *FindLine(CharacterID id, std::size_t &stage)
{
	for(const Line &line : lines) {
		const auto found = std::ranges::find(line.stages, id);
		if(found != line.stages.end()) {
			stage = static_cast<std::size_t>(found - line.stages.begin());
			return &line;
		}
	}
	return nullptr;
}

}

Ref<Data_SkillSet> Global_SkillSetLoader::동료가변스킬셋로드(Data_Character *skillOwner)
{
	std::size_t stage;
	const Line *line = FindLine(skillOwner->characterID(), stage);
	if(!line)
		return nullptr;
	const Ref<Data_SkillSet> set = new Data_SkillSet(skillOwner);
	set->Offer(line->skills);
	return set;
}

void Global_SkillSetLoader::동료기본스킬획득처리(CharacterID allyId, Data_SkillSet &refSkillSet, bool accumulate)
{
	std::size_t stage;
	const Line *line = FindLine(allyId, stage);
	if(!line)
		return;
	if(accumulate && stage > 0)
		동료기본스킬획득처리(line->stages[stage - 1], refSkillSet, true);
	if(allyId == CharacterID::ChiefMaid) // she has learned better
		for(const SkillID outgrown : {SkillID::Maid_시종, SkillID::Maid_가방휘두르기, SkillID::Maid_방어}) {
			refSkillSet.GetSkill(outgrown)->ResetTemporaryDispose();
			refSkillSet.GetSkill(outgrown)->SetObsolete();
		}
	for(const int id : line->baseOfStage[stage])
		refSkillSet.GetSkill(static_cast<SkillID>(id))->Train();
}
