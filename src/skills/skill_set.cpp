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
		for(int id = static_cast<int>(first); id <= static_cast<int>(last); ++id)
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
	found.reserve(skills.size());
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

namespace {

// The stages of a line share one list, from which the first ones are known by stage.
struct Line {
	std::vector<CharacterID> stages;
	std::vector<SkillRange> skills;                // in the order of the set
	std::vector<std::vector<SkillID>> baseOfStage; // what each stage brings along
};

using enum SkillID;
const Line lines[] = {
    {{CharacterID::Halfrin_SlowHand, CharacterID::Halfrin_Theif, CharacterID::Halfrin_Shadow},
     {Share_이동,
      Halfrin_기척숨기기,
      {Halfrin_공격, Halfrin_방어},
      {Halfrin_독바르기, Halfrin_그림자탈주},
      {Halfrin_독살, Halfrin_기회주의자}},
     {{Share_이동, Halfrin_기척숨기기, Halfrin_공격, Halfrin_방어, Halfrin_독바르기, Halfrin_단검던지기},
      {Halfrin_암살},
      {Halfrin_그림자탈주}}},
    {{CharacterID::Elf_Wanderer, CharacterID::Elf_Pilgrim, CharacterID::Elf_Elder},
     {Share_이동, Elf_인내하는자, {Elf_공격, Elf_방어}, {Elf_자연의보호, Elf_한계돌파}, {Elf_가호, Elf_인탱글}},
     {{Share_이동, Elf_인내하는자, Elf_공격, Elf_방어, Elf_자연의보호, Elf_치유의손길},
      {Elf_바람의격노},
      {Elf_한계돌파}}},
    {{CharacterID::Drokan_Servant, CharacterID::Drokan_Blacksmith, CharacterID::Drokan_Master},
     {Share_이동,
      Drokan_탈피,
      {Drokan_공격, Drokan_방어},
      {Drokan_인상찌푸리기, Drokan_투혼},
      {Drokan_기합, Drokan_룬새기기}},
     {{Share_이동, Drokan_탈피, Drokan_공격, Drokan_방어, Drokan_마그마스킨, Drokan_인상찌푸리기},
      {Drokan_철판덧대기},
      {Drokan_투혼}}},
    {{CharacterID::Zheral_Layman, CharacterID::Zheral_Priest, CharacterID::Zheral_Bishop},
     {Share_이동,
      Zheral_즈랄의가르침,
      Zheral_공격,
      {Zheral_피묻은기도, Zheral_자폭},
      {Zheral_찢어발기기, Zheral_함께일때우린강하다}},
     {{Share_이동, Zheral_즈랄의가르침, Zheral_공격, Zheral_피묻은기도, Zheral_살점찢기},
      {Zheral_산제물선포},
      {Zheral_자폭}}},
    {{CharacterID::Slave_Chaser, CharacterID::Slave_Merchant, CharacterID::Slave_Master},
     {Share_이동,
      Slave_포박술,
      {Slave_공격, Slave_방어},
      {Slave_기절시키기, Slave_사냥개풀기},
      {Slave_고함, Slave_수적우세}},
     {{Share_이동, Slave_포박술, Slave_공격, Slave_방어, Slave_기절시키기, Slave_사슬당기기},
      {Slave_목표지목},
      {Slave_사냥개풀기}}},
    {{CharacterID::ArchAngel},
     {Share_이동,
      Angel_이계의존재,
      {ArchAngel_공격, ArchAngel_디바인소드},
      {ArchAngel_천상의사도, ArchAngel_천상의분노}},
     {{Share_이동, Angel_이계의존재, ArchAngel_공격, ArchAngel_디바인소드}}},
    {{CharacterID::ChaosAngel},
     {Share_이동,
      Angel_이계의존재,
      {ChaosAngel_공격, ChaosAngel_카오스퍼니쉬먼트},
      {ChaosAngel_지저의사도, ChaosAngel_지저의분노}},
     {{Share_이동, Angel_이계의존재, ChaosAngel_공격, ChaosAngel_카오스퍼니쉬먼트}}},
    {{CharacterID::Maid, CharacterID::ChiefMaid},
     {Share_이동,
      Maid_시종,
      {Maid_가방휘두르기, Maid_방어},
      {ChiefMaid_시종장, ChiefMaid_침착함},
      {ChiefMaid_노련한가방휘두르기, ChiefMaid_노련한방어},
      Maid_비상품꺼내기,
      ChiefMaid_메이드장의부름,
      {Maid_관찰력, Maid_펜은칼보다강하다}},
     {{Share_이동, Maid_시종, Maid_가방휘두르기, Maid_방어, Maid_비상품꺼내기},
      {ChiefMaid_시종장, ChiefMaid_침착함, ChiefMaid_노련한가방휘두르기, ChiefMaid_노련한방어,
       ChiefMaid_메이드장의부름}}},
    {{CharacterID::Zheral_Archon},
     {Share_이동,
      Zheral_즈랄의가르침,
      ZheralArchon_깨달은자,
      {ZheralArchon_집정관의기도, ZheralArchon_피의교리},
      {ZheralArchon_수혈, ZheralArchon_블러드마스터리}},
     {{Share_이동, Zheral_즈랄의가르침, ZheralArchon_깨달은자, ZheralArchon_집정관의기도, ZheralArchon_피의강타,
       ZheralArchon_자기희생, ZheralArchon_피의교리}}},
    {{CharacterID::Feline_Private, CharacterID::Feline_Mercenary, CharacterID::Feline_Leader},
     {Share_이동, {Feline_노련한용병, Feline_명사수}, {Feline_공격, Feline_날렵한화살}},
     {{Share_이동, Feline_노련한용병, Feline_명사수, Feline_공격, Feline_방어, Feline_멀티샷, Feline_전술재장전},
      {Feline_파쇄살},
      {Feline_숨통끊기}}},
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

std::vector<SkillRange> Global_SkillSetLoader::SkillsOf(CharacterID companion)
{
	std::size_t stage;
	const Line *line = FindLine(companion, stage);
	return line ? line->skills : std::vector<SkillRange>();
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
	for(const SkillID id : line->baseOfStage[stage])
		refSkillSet.GetSkill(id)->Train();
}
