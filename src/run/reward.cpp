/*
 * Makes reward cards, gives them to the party and describes them for display. A card is a type
 * with one number, which is an amount or an id depending on the type; ally holds the character
 * concerned where one is already there. The Create functions fix these, and giving, taking back
 * and showing then switch on the type. The typed readers fail on a card of another kind, so the
 * type has to be known before they are called.
 */
#include "run/reward.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/scores.h"
#include "campaign/skill_tree.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/failures.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/rarity.h"
#include "core/ids/reward_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/skill_id.h"
#include "core/resource_loader.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "items/consumable.h"

using namespace Global_CampaignData;
using enum RewardType;

// --- making cards

Data_Reward::Data_Reward(RewardType type, int number) : type(type), number(number) {}
Data_Reward::~Data_Reward() = default;

// Runs when the card is made, not when it is taken, so the number shown is the number given.
// asItIs keeps the amount away from the hook.
static int Raised(RewardType type, int amount, bool asItIs)
{
	return asItIs ? amount : Hooked(amount, Bus::CallOnCalc보상수치, type);
}

using Card = Ref<Data_Reward>;
Card Data_Reward::CreateReward_Gold(int amount, bool asItIs)
{
	return new Data_Reward(Gold, Raised(Gold, amount, asItIs));
}
Card Data_Reward::CreateReward_SkillPoint(int amount, bool asItIs)
{
	return new Data_Reward(SkillPoint, Raised(SkillPoint, amount, asItIs));
}
Card Data_Reward::CreateReward_HP(int amount) { return new Data_Reward(HP, amount); }
Card Data_Reward::CreateReward_Artifact(ArtifactID id)
{
	return new Data_Reward(RewardType::Artifact, static_cast<int>(id));
}
Card Data_Reward::CreateReward_Consumable(ConsumableID id)
{
	return new Data_Reward(RewardType::Consumable, static_cast<int>(id));
}
Card Data_Reward::CreateReward_EXP(int amount) { return new Data_Reward(EXP, amount); }
Card Data_Reward::CreateReward_AC(int amount) { return new Data_Reward(AncientCoin, amount); }
Card Data_Reward::CreateReward_Character_Ally(CharacterID id)
{
	return new Data_Reward(Character_Ally, static_cast<int>(id));
}
Card Data_Reward::CreateReward_Character_Ally(Data_AllyCharacter *ally)
{
	// Without ally, AddRewardToMine would make a new character from the id; with it, this very one
	// joins.
	const Card card = CreateReward_Character_Ally(ally->characterID());
	card->ally = ally;
	return card;
}
Card Data_Reward::CreateReward_Character_ObeySlave(Data_AllyCharacter *ally)
{
	const Card card = new Data_Reward(Character_ObeySlave, static_cast<int>(ally->characterID()));
	card->ally = ally;
	return card;
}
Card Data_Reward::CreateReward_ChoiceReward(std::string rewardSetID)
{
	const Card card = new Data_Reward(ChoiceReward, 0);
	card->choice = std::move(rewardSetID);
	return card;
}
Card Data_Reward::CreateReward_Skill(SkillID id, Data_AllyCharacter *learner)
{
	const Card card = new Data_Reward(Skill, static_cast<int>(id));
	card->ally = learner;
	return card;
}

Card Data_Reward::CreateUnlockGachaReward_FromKey(std::string_view key)
{
	const int number = Key::ExtractIndex(key);
	Card card;
	// The prefixes are tried before the kinds of key. Gold and skill points go through the hook
	// here as well; the other three keep the number as written.
	if(key.starts_with("HP"))
		card = CreateReward_HP(number);
	else if(key.starts_with("GOLD"))
		card = CreateReward_Gold(number, false);
	else if(key.starts_with("SP"))
		card = CreateReward_SkillPoint(number, false);
	else if(Key::GetKeyType(key) == Key::Type::Artifact)
		card = CreateReward_Artifact(static_cast<ArtifactID>(number));
	else if(Key::GetKeyType(key) == Key::Type::Consumable)
		card = CreateReward_Consumable(static_cast<ConsumableID>(number));
	else
		throw TarselException("no reward of the account: " + std::string(key));
	// Makes ToString use the unlocked text, which Look has for the five kinds made above but not
	// for every type.
	card->isUnlock = true;
	return card;
}

// --- reading them

int Data_Reward::Number(RewardType expected) const
{
	// Keeps an amount from being read as an id or the reverse: a Gold card of 50 asked for
	// artifactID() fails rather than naming artifact 50.
	if(type != expected)
		throw TarselException("the reward holds something else");
	return number;
}
int Data_Reward::gold() const { return Number(Gold); }
int Data_Reward::skillPoint() const { return Number(SkillPoint); }
int Data_Reward::hp() const { return Number(HP); }
int Data_Reward::exp() const { return Number(EXP); }
int Data_Reward::ancientCoin() const { return Number(AncientCoin); }
ArtifactID Data_Reward::artifactID() const { return static_cast<ArtifactID>(Number(RewardType::Artifact)); }
ConsumableID Data_Reward::consumableID() const { return static_cast<ConsumableID>(Number(RewardType::Consumable)); }
SkillID Data_Reward::skillID() const { return static_cast<SkillID>(Number(Skill)); }
CharacterID Data_Reward::characterID() const
{
	// Both kinds of character are accepted; for another type Character_Ally is expected, which
	// then fails.
	return static_cast<CharacterID>(Number(type == Character_ObeySlave ? Character_ObeySlave : Character_Ally));
}

// --- giving and taking

template <class Row, class ID> static bool Exists(ID id)
{
	// Both the list of members and the loaded data must know the id.
	return Members<Row>::Find(id) && Global_DataSheetLoader::Instance().GetTableData(id);
}

bool Data_Reward::CanBeGiven() const
{
	switch(type) {
	case RewardType::Artifact:
		return Exists<ArtifactRow>(artifactID()) && !유물::Has유물(artifactID());
	case RewardType::Consumable:
		return Exists<ConsumableRow>(consumableID());
	case Character_Ally:
		// Somebody already there needs no row; a bare id does, as the character is still to be
		// made from it.
		return ally || Exists<CharacterRow>(characterID());
	default:
		return true;
	}
}

// The tower strengthens its own, not those who go with the party.
static void LeaveTheOtherSide(Data_Character &guest)
{
	guest.effectList.Clear(true);
	// Reported only after the effects are gone, so that listeners see the guest without them.
	Global_InWorldEventSystem::CallOn최대생명력변동(&guest);
}

void Data_Reward::AddRewardToMine(std::function<void()> onAddEnd, Arrival arrival)
{
	// Cases that break get onAddEnd called at the end, while consumables and joining characters
	// hand it on. The last three return without calling it, so a caller must not wait for it
	// there.
	switch(type) {
	case Gold:
		유물::금화::Add(number);
		break;
	case RewardType::Artifact:
		유물::Give유물(artifactID(), arrival);
		break;
	case SkillPoint:
		스킬트리::AddSkillPoint(number);
		break;
	case AncientCoin:
		점수::AddReward(number);
		break;
	case EXP:
		캐릭터::AllAllyExpUp(number);
		break;
	// These call back themselves: the player may have to make room first.
	case RewardType::Consumable:
		return 소모품::TryAdd소모품(consumableID(), std::move(onAddEnd), arrival);
	case Character_Ally:
		if(!ally) {
			const Ref<Data_Character> companion = Global_CharacterDataGenerator::GetCharacterData(characterID());
			if(!companion)
				throw TarselException("the reward is nobody: " + Key::GetKey(characterID()));
			return 캐릭터::TryAddNewAlly(companion.get(), std::move(onAddEnd), true);
		}
		// Somebody dead doesn't join, but the card still counts as dealt with: the break leads on
		// to onAddEnd.
		if(ally->IsDead()) { // an item has hit whoever was to join
			LeaveBehind();
			break;
		}
		ally->ClearDispose();
		LeaveTheOtherSide(*ally);
		return 캐릭터::TryAddNewAlly(ally.get(), std::move(onAddEnd), false);
	case Character_ObeySlave:
		LeaveTheOtherSide(*ally);
		// Has to be done before joining; those still alive skip it and get no full healing.
		if(ally->IsDead()) { // only so as to be captured
			ally->ApplyCombatAlive();
			ally->SetFullHP();
		}
		return 캐릭터::TryAddNewAlly(ally.get(), std::move(onAddEnd), false);
	// Nothing to take: whoever shows them knows what follows.
	case ChoiceReward:
	case HP:
	case Skill:
		return;
	}
	if(onAddEnd)
		onAddEnd();
}

void Data_Reward::AddWonReward()
{
	// Only an artifact that isn't owned yet goes through HandOver유물, and only while the effect's
	// value is above 0; everything else is added directly.
	const bool isAwaited = type == RewardType::Artifact && !유물::Has유물(artifactID()) &&
	                       캐릭터::전역효과::Get효과Value(EffectID::Outer_Inv_유물계약스택) > 0;
	if(isAwaited)
		유물::HandOver유물(artifactID());
	else
		AddRewardToMine();
}

void Data_Reward::RemoveFromMine()
{
	// Only these four types can be taken back; for the others, such as skill points or experience,
	// nothing happens.
	switch(type) {
	case Gold:
		return 유물::금화::ForceSubtract(number);
	case RewardType::Artifact:
		return 유물::Remove유물(artifactID());
	case RewardType::Consumable:
		return 소모품::소모품제거(consumableID());
	case Character_Ally:
		for(Data_Character *member : 캐릭터::availableAllies()) // of two that are equal the first goes
			if(member->characterID() == characterID())
				return 캐릭터::RemoveAlly(member);
		return;
	default:
		return;
	}
}

void Data_Reward::LeaveBehind()
{
	if(ally && (type == Character_Ally || type == Character_ObeySlave))
		캐릭터::TurnAway(ally.get());
}

// --- in place of a second one

namespace {
struct Amounts {
	int least, most;
};
}
// As much as an item is worth: the amounts from common to unique, and one for what has no rarity.
static int Worth(ConsumableID id, const Amounts (&amounts)[4], int otherwise)
{
	// The rarity is the index into amounts, so 0 to 3 are valid and anything else takes otherwise.
	const int rarity = static_cast<int>(EnumExtension::GetRarity(id));
	if(rarity < 0 || rarity > 3)
		return otherwise;
	const auto [least, most] = amounts[rarity];
	// Next leaves out its upper bound, hence the + 1: a range of 30 to 50 can give 50.
	return Global_Random::GetRandom(SeedType::랜덤소모품)->Next(least, most + 1);
}

void Data_Reward::ChangeTo대체보상_금화()
{
	if(type != RewardType::Consumable)
		return;
	// Worked out before type changes, since consumableID() fails on a card that is Gold. A rarity
	// of 1 gives 40 to 70, and one outside the four gives 50.
	number = Worth(consumableID(), {{30, 50}, {40, 70}, {70, 100}, {100, 150}}, 50);
	type = Gold;
}
void Data_Reward::ChangeTo대체보상_스킬포인트()
{
	if(type != RewardType::Consumable)
		return;
	// The same order as for gold. The amount is set directly and doesn't pass the hook for skill
	// points.
	number = Worth(consumableID(), {{2, 3}, {3, 5}, {4, 6}, {5, 9}}, 3);
	type = SkillPoint;
}

bool Data_Reward::IsSameConsumableWith(const Data_Reward &other) const
{
	return type == RewardType::Consumable && other.type == type && other.number == number;
}

// --- showing it

RewardLook Data_Reward::Look() const
{
	using Icon = Global_ResourceLoader;
	switch(type) {
	case Gold:
		return {ArtifactID::금화, Icon::LoadIcon_RewardGold(), Rarity::None, "UI_TITLE_LEGACY_UNLOCK_GOLD"};
	case SkillPoint:
		return {"SP", Icon::LoadIcon_RewardSkillPoint(), Rarity::None, "UI_TITLE_LEGACY_UNLOCK_SP"};
	case HP:
		return {"HP", Icon::LoadIcon_RewardHP(), Rarity::None, "UI_TITLE_LEGACY_UNLOCK_HP"};
	case AncientCoin:
		return {"AC", Icon::LoadIcon(CurrencyType::AncientCoin, false)};
	case EXP:
		return {"EXP", Icon::LoadIcon_RewardEXP()};
	case RewardType::Artifact:
		return {artifactID(), Icon::LoadIcon(artifactID()), EnumExtension::GetRarity(artifactID()),
		        "UI_TITLE_LEGACY_UNLOCK"};
	case RewardType::Consumable:
		return {consumableID(), Icon::LoadIcon(consumableID()), EnumExtension::GetRarity(consumableID()),
		        "UI_TITLE_LEGACY_UNLOCK"};
	case Skill:
		return {skillID(), Icon::LoadIcon(skillID())};
	case Character_Ally:
	case Character_ObeySlave:
		return {characterID(), "", Rarity::Unique}; // it stands on the card itself
	case ChoiceReward:
		return {};
	}
	return {};
}

std::string Data_Reward::GetIcon() const { return Look().picture; }

static bool IsAmount(RewardType type)
{
	return type == Gold || type == SkillPoint || type == HP || type == AncientCoin || type == EXP;
}

std::string Data_Reward::ToString() const
{
	const RewardLook look = Look();
	// An enum is named through the data sheets and a plain key such as "SP" through its text; an
	// empty look gives no name.
	const std::string name = std::visit(
	    [](const auto &what) -> std::string {
		    using What = std::decay_t<decltype(what)>;
		    if constexpr(std::is_enum_v<What>)
			    return EnumExtension::DataSheetName(what);
		    else if constexpr(std::is_same_v<What, const char *>)
			    return KeyExtension::GetName(what);
		    else
			    return "";
	    },
	    look.about);
	// An EXP card of 30 reads as its name, a space and 30, while a card with an id shows the name
	// alone.
	if(!isUnlock)
		return IsAmount(type) ? name + ' ' + std::to_string(number) : name;
	const std::string text = KeyExtension::GetText(look.unlocked);
	return IsAmount(type) ? Format(text, number) : Format(text, name);
}

static std::vector<Card> Offered(std::vector<Card> rewards)
{
	// Nulls go first, so that the count is of real cards. With the artifact, A, null, B, C becomes
	// A, B, C and then loses B.
	std::erase(rewards, nullptr);
	if(rewards.size() >= 3 && 유물::Has유물(ArtifactID::랭크8단계))
		rewards.erase(rewards.begin() + 1);
	return rewards;
}
// Inside the call of Offered, rewards is the parameter and not the member being initialised.
Data_RewardSet::Data_RewardSet(std::vector<Card> rewards, int rewardTier)
    : rewards(Offered(std::move(rewards))), rewardTier(rewardTier)
{
}
