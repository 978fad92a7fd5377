/*
 * Holds a prepared fight, writes it to a line of text and builds it again from that line. Both
 * constructors end by collecting the dialogue and battle events that fit the fight and enabling
 * them as listeners, which stay enabled until Dispose. Loading depends on order: the random stream
 * is set back first, then the enemies are made, then their titles are applied, and only then does
 * anybody listen. Rewards can be changed in between, up to the moment they are offered.
 */
#include "run/combat_set.h"

#include "campaign/saved_text.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "core/text.h"
#include "run/battle_event.h"
#include "run/combat_generator.h"
#include "run/fight_dialogue.h"

#include <algorithm>

Data_CombatSet::Data_CombatSet(TileType tileType, std::vector<std::string> rewards,
                               std::array<Ref<Data_Character>, 3> enemyCharacters, Ref<Data_Character> backCharacter,
                               std::string randomEventKey, std::string combatSetKey, std::string monsterTitleData)
    : tileType(tileType), rewards(std::move(rewards)), enemyCharacters(std::move(enemyCharacters)),
      backCharacter(std::move(backCharacter)), randomEventKey(std::move(randomEventKey)),
      combatSetKey(std::move(combatSetKey)), monsterTitleData(std::move(monsterTitleData))
{
	// This has to come last, as it reads the enemies and passes the whole fight on.
	DerivateRootDL_AndActivate();
}

// Nobody speaks up in a fight that never came.
Data_CombatSet::~Data_CombatSet() { Dispose(); }

// --- saving: nine fields between ','

static std::string SaveEnemy(const Ref<Data_Character> &enemy, int place)
{
	if(!enemy)
		return "";
	// Number 12 in the middle with 30 life left becomes "12-1-30".
	return Join({static_cast<int>(enemy->characterID()), place, enemy->현재생명력}, '-');
}

std::string Data_CombatSet::Serialize(const std::string &enemies, const std::string &titles) const
{
	return Number(tileType) + ',' + Join(rewards, '/', std::identity()) + ',' + enemies + ',' + randomEventKey + ',' +
	       combatSetKey + ',' + titles;
}
std::string Data_CombatSet::Serialize() const
{
	// Each of the three places ends with a comma even if it is empty, and the back character
	// follows without one. A lone front enemy gives "12-0-30,,,", which is four fields.
	std::string enemies;
	for(int place = 0; place < 3; ++place)
		enemies += SaveEnemy(enemyCharacters[place], place) + ',';
	return Serialize(enemies + (backCharacter ? Number(backCharacter->characterID()) : ""), monsterTitleData);
}
// Three commas keep the four enemy fields in place, so the later ones are still found by number.
// Titles are dropped too, since they refer to enemies by place.
std::string Data_CombatSet::SerializeWithoutEnemies() const { return Serialize(",,,", ""); }

// Never returns null: a number that nobody has is a failure, and an empty field must be sorted out
// by the caller.
static Ref<Data_Character> MakeSaved(std::string_view id)
{
	const Ref<Data_Character> character =
	    Global_CharacterDataGenerator::GetCharacterData(static_cast<CharacterID>(ToInt(id)));
	if(!character)
		throw InWorldException("nobody is number " + std::string(id));
	return character;
}

static Ref<Data_Character> LoadEnemy(std::string_view text, int place)
{
	if(text.empty())
		return nullptr;
	const std::vector<std::string_view> parts = Split(text, '-');
	const Ref<Data_Character> enemy = MakeSaved(parts.at(0));
	enemy->LoadAsEnemyCharacter(parts);
	// The place is that of the field in the text, whatever number was saved within it.
	enemy->characterOrder = place;
	enemy->characterSide = CharacterSide::Enemy;
	Global_CombatGenerator::동료캐릭터스킬획득처리(enemy.get());
	return enemy;
}

// Companions drew part of what they know as the fight was prepared, and draw the same again.
static void RewindLearning(const std::vector<std::string_view> &characters)
{
	// Numbers without a row are passed over here; MakeSaved refuses them later. With a count of 10
	// and two companions who had learned 2 and 1 skills, the stream goes back to 7, and never
	// below 0.
	int draws = 0;
	for(const std::string_view character : characters)
		if(!character.empty())
			if(const auto *row = Members<CharacterRow>::Find(static_cast<CharacterID>(ToInt(Split(character, '-')[0]))))
				draws += Data_AllyCharacter::SkillsLearnedBefore(*row);
	Global_Random::RandomClass *learning = Global_Random::GetRandom(SeedType::랜덤몬스터);
	learning->SetCount(std::max(learning->Count() - draws, 0));
}

Data_CombatSet::Data_CombatSet(std::string_view serialized)
{
	const std::vector<std::string_view> fields = Split(serialized, ',');
	// Fields are read by number up to 8, so fewer than nine are refused before anything is made.
	// Further ones are ignored.
	if(fields.size() < 9)
		throw TarselStringParseException("a saved fight has too few fields: " + std::string(serialized));
	RefuseHugeNumbers(serialized);
	tileType = static_cast<TileType>(ToInt(fields[0]));
	for(const std::string_view reward : Split(fields[1], '/'))
		rewards.emplace_back(reward);
	randomEventKey = fields[6];
	combatSetKey = fields[7];
	monsterTitleData = fields[8];
	// Must run before the first LoadEnemy, or companions would draw from a later point of the
	// stream and know other skills than before.
	RewindLearning({fields[2], fields[3], fields[4], fields[5]});
	// If a constructor throws, the destructor of its object does not run, so enemies made so far
	// have to be disposed of by hand.
	try {
		for(int place = 0; place < 3; ++place)
			enemyCharacters[place] = LoadEnemy(fields[2 + place], place);
		if(!fields[5].empty()) {
			backCharacter = MakeSaved(fields[5]);
			Global_CombatGenerator::SetAsBackCharacter(*backCharacter);
		}
		// A title is a place and an effect: "0_15/2_7" gives effect 15 to the front enemy and 7 to
		// the back one. One for an empty place is skipped, while a place beyond 2 or a missing
		// effect throws.
		for(const std::string_view title : Split(monsterTitleData, '/')) {
			if(title.empty())
				continue;
			const std::vector<std::string_view> parts = Split(title, '_');
			const Ref<Data_Character> &enemy = enemyCharacters.at(static_cast<std::size_t>(ToInt(parts.at(0))));
			if(enemy)
				enemy->AddInnateEffect(static_cast<EffectID>(ToInt(parts.at(1))));
		}
	} catch(...) {
		for(const Ref<Data_Character> &enemy : enemyCharacters) // nobody of a half fight keeps listening
			if(enemy)
				enemy->Dispose();
		throw;
	}
	DerivateRootDL_AndActivate();
}

// --- rewards

static void Insert(std::vector<std::string> &rewards, std::string key, bool first)
{
	rewards.insert(first ? rewards.begin() : rewards.end(), std::move(key));
}

void Data_CombatSet::AddConditionalReward(std::string rewardKey, bool insertAtFirst)
{
	Insert(rewards, std::move(rewardKey), insertAtFirst);
}

void Data_CombatSet::AddPeacefulReward(std::string rewardKey, bool insertAtFirst)
{
	Insert(rewards, std::move(rewardKey), insertAtFirst);
	IsPeacefulReward = true;
}

// Sets the flag either way, unlike AddPeacefulReward, which only raises it. After both, the last
// call counts.
void Data_CombatSet::AddConditionalReward(Data_AllyCharacter *companion, bool isPeaceful)
{
	additionalCharRewards.emplace_back(companion);
	IsPeacefulReward = isPeaceful;
}

void Data_CombatSet::RemoveReward(std::string_view rewardKey)
{
	// Any other key must match in full. "SKILLPOINT" also removes "SKILLPOINT_3", as only the part
	// before the first '_' is compared.
	const bool ofAnyAmount = rewardKey == "SKILLPOINT";
	std::erase_if(rewards, [&](const std::string &key) {
		return key == rewardKey || (ofAnyAmount && std::string_view(key).substr(0, key.find('_')) == rewardKey);
	});
}

// Companions offered as rewards stay.
void Data_CombatSet::RemoveDefaultRewards() { rewards.clear(); }

void Data_CombatSet::RemoveAllRewards()
{
	rewards.clear();
	additionalCharRewards.clear();
}

// --- what is said in this fight

void Data_CombatSet::DerivateRootDL_AndActivate()
{
	for(const FightDialogue &dialogue : DialogueOf(*this))
		if(Ref<Listener> rootDL = MakeRootDL(dialogue))
			AddNewRootDL_Dynamically(std::move(rootDL));
	for(const Ref<Data_Character> &enemy : enemyCharacters) {
		std::vector<Ref<Data_RootBattleEvent>> events;
		if(enemy)
			Data_RootBattleEvent::LoadConditionalBattleEvent(events, enemy->characterID());
		// Events without table data are left out. The owner is set before the event is enabled, so
		// it is known by the first call.
		for(const Ref<Data_RootBattleEvent> &event : events)
			if(event->tableData) {
				event->eventOwner = enemy;
				AddNewRootDL_Dynamically(event);
			}
	}
}

// Also for dialogue that comes up later: whatever is enabled here is on the list that Dispose goes
// through.
void Data_CombatSet::AddNewRootDL_Dynamically(Ref<Listener> rootDL)
{
	rootDls.push_back(rootDL);
	rootDL->Enable();
}

// The list is not emptied, and the destructor calls this again, so a listener must bear being
// disabled twice.
void Data_CombatSet::Dispose()
{
	for(const Ref<Listener> &rootDL : rootDls)
		rootDL->Disable();
}
