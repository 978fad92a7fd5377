/*
 * Keeps the skill sets of the companions, one for each of the three places in the party, and
 * trains skills in them. The sets are found by place, so each joining, leaving or swapping in the
 * party has to be told here, or a companion would be given another's skills. New skills come from
 * Learnable, either picked at random on joining or offered as up to three choices. The sets are
 * saved as one text, which can be loaded only when the party is back.
 */
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "characters/ally_character.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "skills/skill_set.h"

#include <algorithm>

using 동료스킬 = Global_CampaignData::캐릭터::동료스킬;

static std::array<Ref<Data_SkillSet>, 3> sets; // by place in the party; null where no companion stands

static Data_SkillSet &SetAt(int place)
{
	// A place outside 0 to 2 already throws in at; a place without a set reaches the throw below.
	if(Data_SkillSet *set = sets.at(place).get())
		return *set;
	throw InWorldException("no companion with skills stands at place " + std::to_string(place));
}

static std::vector<SkillID> Learnable(const Data_SkillSet &set)
{
	// The ids keep the order of the set. Draws choose by index, so another order would give other
	// skills from the same random stream.
	std::vector<SkillID> ids;
	for(const Ref<Data_Skill> &skill : set.GetAllSkills())
		if(skill->Has(SkillProperty::가변스킬임) && !skill->isTrained())
			ids.push_back(skill->id());
	return ids;
}

void 동료스킬::OnAddNewAlly_NeedCreateSkillSet(Data_AllyCharacter *ally)
{
	const int place = ally->characterOrder;
	const Ref<Data_SkillSet> set = sets.at(place) = Global_SkillSetLoader::동료가변스킬셋로드(ally);
	if(!set)
		return;
	ally->FightWith(set.get()); // it may have been called in the middle of one
	Global_SkillSetLoader::동료기본스킬획득처리(ally->characterID(), *set, true);
	// The points are read once, so the number of rounds is fixed whatever On가변스킬습득 changes.
	// Learnable is asked anew each time, as a trained skill drops out: with 3 points and 2 skills,
	// the third round finds nothing.
	for(int points = ally->스킬습득포인트; points > 0; --points) {
		const std::vector<SkillID> ids = Learnable(*set);
		if(ids.empty())
			return; // the companion keeps the rest
		TrainAllySkill(place, Global_Random::GetRandom(SeedType::무작위동료스킬)->Pick(ids));
		ally->On가변스킬습득();
	}
}

void 동료스킬::OnAddNewAlly_AlreadyHaveSkillSet(Data_AllyCharacter *ally)
{
	sets.at(ally->characterOrder) = ally->전투스킬셋;
}

void 동료스킬::OnRemoveAlly(int position)
{
	// The place is emptied first and the local Ref keeps the set alive until its skills are
	// disposed. An empty place is left alone, which Reset relies on.
	if(const Ref<Data_SkillSet> set = std::exchange(sets.at(position), nullptr))
		set->DisposeAllSkill();
}

void 동료스킬::OnUpgradeAlly(Data_Character *ally)
{
	const Ref<Data_SkillSet> set = sets.at(ally->characterOrder);
	if(!set)
		return;
	// The skills of the new character are offered before its base skills are acquired, so the ally
	// must already carry its new id.
	set->Offer(Global_SkillSetLoader::SkillsOf(ally->characterID())); // of another line, if the promotion leads there
	Global_SkillSetLoader::동료기본스킬획득처리(ally->characterID(), *set, false);
	set->UpdateOwner(ally);
	set->ResetTemporaryDisposeAllSkill();
}

void 동료스킬::OnSwapAlly(int index1, int index2) { std::swap(sets.at(index1), sets.at(index2)); }
void 동료스킬::TrainAllySkill(int allyIndex, SkillID id) { SetAt(allyIndex).GetSkill(id)->Train(); }

Data_SkillSet *동료스킬::GetAllySkillSet(const Data_Character *ally)
{
	// A null ally would match an empty place, so it is ruled out below. LineUp does pass null for
	// empty places.
	const auto place = std::ranges::find(allies(), ally, [](const Ref<Data_Character> &each) { return each.get(); });
	return ally && place != allies().end() ? sets[place - allies().begin()].get() : nullptr;
}

std::vector<SkillID> 동료스킬::GetRandomThreeUntrainSkill(int allyIndex)
{
	std::vector<SkillID> ids = Learnable(SetAt(allyIndex));
	// Shuffles the whole list, though three are kept: 5 skills take 4 draws, with bounds 5, 4, 3
	// and 2. Ending earlier would move the stream differently. Written as index + 2, the test also
	// holds for an empty list, where size - 1 would wrap around.
	for(std::size_t index = 0; index + 2 <= ids.size(); ++index) {
		const int ahead = Global_Random::GetRandom(SeedType::랜덤동료스킬)->Next(static_cast<int>(ids.size() - index));
		std::swap(ids[index + ahead], ids[index]);
	}
	// Without the minimum, a shorter list would be filled up with ids of value 0.
	ids.resize(std::min<std::size_t>(ids.size(), 3));
	return ids;
}

bool 동료스킬::IsAllySkillTrained(SkillID id)
{
	return std::ranges::any_of(sets, [id](const Ref<Data_SkillSet> &set) { return set && set->IsTrained(id); });
}

// --- the module

std::string 동료스킬::Serialized동료스킬()
{
	return Join(sets, '@', [](const Ref<Data_SkillSet> &set) { return set ? set->Serialize() : "Empty"; });
}

void 동료스킬::LoadData(std::string_view text)
{
	const SavedFields fields(text, '@', 3);
	for(int place = 0; place < 3; ++place) {
		// The place isn't cleared here, so loading counts on places that are still empty.
		if(fields[place] == "Empty")
			continue;
		if(!allies()[place])
			throw TarselStringParseException("nobody has these skills: " + std::string(fields[place]));
		sets[place] = new Data_SkillSet(allies()[place].get());
		sets[place]->Deserialize(SplitList(fields[place], ','));
	}
}

void 동료스킬::Reset()
{
	for(int place = 0; place < 3; ++place)
		OnRemoveAlly(place);
}
