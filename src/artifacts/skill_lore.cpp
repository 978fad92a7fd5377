/*
 * Works out what a skill costs in life when skill points run short, and shuffles skills within the
 * tree of each class the hero has. The shuffle is derived from the book's counter and the list of
 * classes, and is kept in static variables until either changes. Both lookups go through that one
 * list, in opposite directions, so they undo each other.
 */
#include "artifacts/skill_lore.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/character.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "skills/skill_set.h"

#include <algorithm>
#include <utility>

using Tree = Global_CampaignData::스킬트리;
using Party = Global_CampaignData::캐릭터;

int Artifact_붉은역오망성::GetHpCost(Data_Skill *skill)
{
	if(!skill || skill->isTrained() || skill->isObsolete())
		return 0;
	const Artifact *star = Global_CampaignData::유물::Get유물(ArtifactID::붉은역오망성);
	// With an effect value of 5, a cost of 3 and 1 point left, this is 10 life. Zero or less means
	// that the points suffice.
	return star->EffectValue(0) * (skill->costSP() - Tree::remainSkillPoint());
}

bool Artifact_붉은역오망성::CanTrain(Data_Skill *skill)
{
	// The comparison is strict, so paying leaves at least 1 life.
	return skill && Tree::remainSkillPoint() >= 1 && GetHpCost(skill) < Party::PlayerCharacter()->현재생명력;
}

std::vector<SkillID> PlacesOf(Data_Character *owner, const std::vector<SkillRange> &skills)
{
	Data_SkillSet all(owner);
	all.Offer(skills);
	std::vector<SkillID> places;
	for(const Ref<Data_Skill> &skill : all.GetAllSkills())
		if(!skill->replacedSkill() && skill->id() < SkillID::Share_치명타)
			places.push_back(skill->id());
	return places;
}

namespace {

struct Shuffled {
	SkillID place, skill;
};

// What the book that the party holds has made of the trees. Each class that the hero takes adds one.
const std::vector<Shuffled> &Shuffle()
{
	static std::vector<Shuffled> trees;
	static std::vector<CharacterID> classes;
	static int seed = 0;
	const Artifact *book = Global_CampaignData::유물::Get유물(ArtifactID::이계의서_스킬랜덤);
	const std::vector<CharacterID> present = book ? Party::전직트리() : std::vector<CharacterID>();
	if(classes == present && (!book || book->value == seed))
		return trees;
	classes = present;
	seed = book ? book->value : 0;
	trees.clear();
	// One generator serves the classes in order, so the same seed and classes give the same trees
	// again.
	const Ref<Global_Random::RandomClass> luck = Global_Random::CreateInstanceBySeed(seed);
	for(const CharacterID playerClass : classes) {
		const std::vector<SkillID> places = PlacesOf(Party::PlayerCharacter(), Tree::SkillsOf(playerClass));
		std::vector<SkillID> skills = places;
		// Swapping only moves skills around, so none is lost or doubled and the way back stays
		// unique.
		for(SkillID &each : skills)
			std::swap(each, luck->Pick(skills));
		for(std::size_t i = 0; i < places.size(); ++i)
			trees.push_back({places[i], skills[i]});
	}
	return trees;
}

}

SkillID Artifact_이계의서_스킬랜덤::섞인후ID(SkillID place)
{
	const auto found = std::ranges::find(Shuffle(), place, &Shuffled::place);
	return found == Shuffle().end() ? place : found->skill;
}

SkillID Artifact_이계의서_스킬랜덤::섞이기전ID(SkillID shown)
{
	const auto found = std::ranges::find(Shuffle(), shown, &Shuffled::skill);
	return found == Shuffle().end() ? shown : found->place;
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::이계의서_스킬랜덤,
     .beforeEnable =
         [](Artifact &self) {
	         constexpr int tooLargeToSave = 100'000'000;
	         self.value = Global_Random::CreateInstance()->Next(0, tooLargeToSave);
         }},
};
static const Members<ArtifactRow> added(rows);
