/*
 * Turns keys such as GOLD_50 into actions on the campaign or the present fight, and into the text
 * that tells the player about them. A key is split at its underscores; the first word picks an
 * entry in one table, which holds both the action and its notice, and the rest are its arguments.
 * RunTriggers goes through a list in order, sending keys with '@' to the overload that acts on a
 * given character and the others to the table. A word the table lacks is tried as a reward. The
 * notices are made from the key alone, without running it.
 */
#include "run/trigger_keys.h"

#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/ids/scene_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/skill_property.h"
#include "core/numbers.h"
#include "core/popup_data.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "effects/effect.h"
#include "engine/failure.h"
#include "engine/log.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/reward.h"
#include "run/reward_generator.h"
#include "run/run_steps.h"
#include "skills/skill_set.h"

#include <map>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;

namespace {

// A key as its words read it.
struct TriggerKey {
	// The tokens are views into the caller's string, which must outlive this object. It is
	// declared before tokens because tokens is split from it.
	std::string_view text; // without '#'
	std::vector<std::string_view> tokens;

	// The key must not be empty, as its first character is read at once. "#GOLD_50" becomes the
	// text GOLD_50 with the tokens GOLD and 50, so Number(1) is 50.
	explicit TriggerKey(std::string_view key) : text(key.substr(key[0] == '#')), tokens(Split(text, '_')) {}
	// A missing token throws from at(), so a key that is too short fails when it is run or
	// described.
	int Number(std::size_t token) const { return ToInt(tokens.at(token)); }
	template <class ID> ID As(std::size_t token) const { return static_cast<ID>(Number(token)); }
	bool Is(std::size_t token, std::string_view word) const { return tokens.at(token) == word; }
};
using Trigger = const TriggerKey &;

Data_Character &Hero() { return *캐릭터::PlayerCharacter(); }

// In a fight the display there has to hear of it, too.
void InFightOr(DataEntity datum, const std::function<void()> &otherwise)
{
	// Exactly one of the two ways is taken; doing both would apply the change twice.
	if(Global_SceneManager::CurrentScene() == SceneType::Combat)
		ActiveEntity::Create(&Hero())->Add커스텀데이터(std::move(datum))->ApplyDataAndGraphic();
	else
		otherwise();
}

// --- the hero and the party

void Gold(Trigger key)
{
	const int amount = key.Number(1);
	InFightOr(DataEntity::금화수치변동(amount), [amount] {
		// The sign decides: GOLD_-30 takes 30 away, and the amount is turned round because
		// ForceSubtract is given a positive number.
		if(amount < 0)
			유물::금화::ForceSubtract(-amount);
		else
			유물::금화::Add(amount);
	});
}
void Stamina(Trigger key)
{
	const int amount = key.Number(1);
	InFightOr(DataEntity::기력변동(amount), [amount] { 캐릭터::RestoreStamina(amount); });
}

// Hooks may change the number in the key. The action and the notice both come through here, so the
// player is told what the hooks make of it and not the bare number.
int SkillPointsOf(Trigger key) { return Hooked(key.Number(1), Bus::CallOnCalc이벤트SP획득량); }
void SkillPoint(Trigger key)
{
	const int amount = SkillPointsOf(key);
	InFightOr(DataEntity::SP변동(amount), [amount] { 스킬트리::AddSkillPoint(amount); });
}

void Heal(Trigger key)
{
	const int amount = key.Number(1);
	for(Data_Character *each : 캐릭터::availableAllies())
		each->ApplyWorld회복(amount);
}
void HealPart(Trigger key)
{
	const int percent = key.Number(1);
	// The share is taken of each ally's own maximum, so the same key heals them by different
	// amounts.
	for(Data_Character *each : 캐릭터::availableAllies())
		each->ApplyWorld회복(PercentOf(each->최대생명력(), percent));
}

void Hurt(int amount)
{
	// Only the hero is hurt, unlike the heals, which reach all available allies. The events follow
	// the damage, so those who listen find it already applied.
	Hero().ApplyWorld피해(amount);
	UI::Call_UIEvent(UIEventID::World_On플레이어데미지);
	UI::Call_UIEvent(UIEventID::Share_ShowOverlayOuch);
}

void MaxHp(Trigger key)
{
	const int amount = key.Number(1);
	캐릭터::전역효과::최대생명력영구증가(amount);
	// A raise is healed as well: MAXHP_10 adds 10 to the maximum and heals 10. With zero or less
	// nothing is healed and the hero's life is only refreshed against the new maximum.
	if(amount < 1)
		Hero().WorldRefresh생명력();
	else
		Hero().ApplyWorld회복(amount);
}

void Standing(int change)
{
	// VP_-2 adds 2 evil and VP_3 adds 3 good, so both are given positive amounts.
	if(change < 1)
		캐릭터::성향::AddEvil(-change);
	else
		캐릭터::성향::AddGood(change);
}

// --- companions

void Join(const Ref<Data_Character> &companion)
{
	// Null is let through quietly, so callers needn't check what the generator gave them.
	if(companion)
		캐릭터::TryAddNewAlly(companion.get(), nullptr, true);
}
Ref<Data_Character> Named(Trigger key)
{
	// The id is the third word of the key; the second isn't read here. NameOfAlly uses the same
	// place, so action and notice speak of the same character.
	return Global_CharacterDataGenerator::GetCharacterData(key.As<CharacterID>(2));
}

void BuySlave(Trigger key)
{
	const Ref<Data_Character> slave = Named(key);
	// The status is set before the character joins. One who isn't a Data_AllyCharacter joins
	// without it.
	if(auto *companion = dynamic_cast<Data_AllyCharacter *>(slave.get()))
		companion->SetAs구매한노예();
	Join(slave);
}

// UPGRADE_3005_3020: the first of them becomes the other.
void Promote(Trigger key)
{
	for(Data_Character *each : 캐릭터::availableAllies())
		if(each->characterID() == key.As<CharacterID>(1))
			return 캐릭터::UpgradeAlly(each, key.As<CharacterID>(2));
	engine::LogError("nobody is there to be promoted: " + std::string(key.text));
}

// CURRENT follows the floor in steps of two: floors 1 and 2 give level 1, floors 3 and 4 level 2,
// floor 5 level 3. Otherwise the third word is the level itself.
int LevelOf(Trigger key) { return key.Is(2, "CURRENT") ? (월드::CurrentFloor() - 1) / 2 + 1 : key.Number(2); }
void RandomAlly(Trigger key)
{
	const int level = LevelOf(key);
	Join(key.Is(1, "ADVENTURE") ? Global_CharacterDataGenerator::GetRandom모험가동료Data(level)
	                            : Global_CharacterDataGenerator::GetRandom동료Data(level));
}

// --- things

void GiveArtifact(Trigger key) { 유물::Give유물(key.As<ArtifactID>(1), Arrival::Seen); }

void RemoveFood(Trigger key)
{
	for(int count = key.Number(1); count > 0; --count) {
		// Listed anew each time, because the last round removed one of them. If the food runs out
		// before the count does, the rest is dropped.
		const std::vector<Consumable *> food = 소모품::식재료List();
		if(food.empty())
			return;
		소모품::소모품제거(Global_Random::GetRandom(SeedType::랜덤음식제거)->Pick(food));
	}
}

void ForgetSkills(int count)
{
	std::string names;
	for(; count > 0; --count) {
		// Asked again in each round, so the choice is made from the skills as the last Lock left
		// them. Fewer skills than asked for simply end the loop.
		const auto known = 스킬트리::PlayerSkillSet()->GetSkills([](const Data_Skill &skill) {
			return skill.isTrained() && !skill.isObsolete() && !skill.Has(SkillProperty::제외되지않음);
		});
		if(known.empty())
			break;
		Data_Skill &forgotten = *Global_Random::GetRandom(SeedType::랜덤스킬잠금)->Pick(known);
		forgotten.Lock();
		names += (names.empty() ? "" : ", ") + EnumExtension::DataSheetName(forgotten.id());
	}
	// One notice for all of them, with the names joined by commas; if nothing was forgotten, none
	// is opened.
	if(!names.empty())
		UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
		                 Data_NoticePanel(KeyExtension::GetText("UI_NOTICE_SKILLFORGOTTEN"), names,
		                                  KeyExtension::GetText("UI_COMMON_OKAY"), nullptr, false));
}

Ref<Data_Reward> RewardOf(std::string_view key)
{
	// A key that can't be read as a reward is logged and gives null, which both callers check.
	Ref<Data_Reward> reward = Global_RewardGenerator::ToRewardObject(key);
	if(!reward)
		engine::LogError("트리거 실패 : " + std::string(key));
	return reward;
}
// Also the way for words without an entry in the table, which is why it reads the whole key and
// not its tokens.
void Reward(Trigger key)
{
	if(const Ref<Data_Reward> reward = RewardOf(key.text))
		reward->AddRewardToMine(nullptr, Arrival::Seen);
}
void Remove(Trigger key)
{
	// REMOVE_SKILL_2 locks two skills. Anything else is read as a reward after REMOVE_ is cut off:
	// REMOVE_ARTIFACT_12 takes back what ARTIFACT_12 would give.
	if(key.Is(1, "SKILL"))
		ForgetSkills(key.Number(2));
	else if(const Ref<Data_Reward> reward = RewardOf(key.text.substr(std::string_view("REMOVE_").size())))
		reward->RemoveFromMine();
}

// --- the present fight

Data_CombatSet &Fight() { return *월드::currentCombatSet(); }

Data_AllyCharacter *Neutral()
{
	// Null when there is no neutral character or it isn't a Data_AllyCharacter; Offer then does
	// nothing.
	return dynamic_cast<Data_AllyCharacter *>(Master_Combat::CombatInstance::_neutralCharacter.get());
}
// Somebody who joins once the fight is over; nobody for who is no companion.
void Offer(Data_AllyCharacter *companion, void (Data_AllyCharacter::*become)(), bool isPeaceful)
{
	if(!companion)
		return;
	// Null for become means that the companion's status stays as it is.
	if(become)
		(companion->*become)();
	Fight().AddConditionalReward(companion, isPeaceful);
}

void TalkReward(Trigger)
{
	Fight().AddPeacefulReward("SKILLPOINT_5", false);
	// The experience is added only if somebody in the party can use it.
	if(캐릭터::경험치사용캐릭터Count() > 0)
		Fight().AddPeacefulReward("EXP_1", false);
}

// All enemies leave the field, and are seen to.
template <class Leave> void Clear(ActiveEntityType how, Leave leave)
{
	for(Data_Character *enemy : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy)) {
		// The enemy's own state is changed first and the entity that shows it is applied after.
		leave(*enemy);
		ActiveEntity::Create(how, enemy, enemy)->ApplyDataAndGraphic();
	}
}

// --- what the player is told of it

std::string Text(std::string_view word, std::string_view ending)
{
	return KeyExtension::GetText(std::string(word) + std::string(ending));
}
template <class... Values> std::string Notice(std::string_view word, const Values &...values)
{
	return Format(Text(word, "_TNAME"), values...);
}
std::string NumberNotice(Trigger key) { return Notice(key.tokens[0], key.Number(1)); }
std::string SignNotice(Trigger key, std::string_view more, std::string_view less)
{
	// Two texts instead of a minus sign: GOLD_-30 reads PAYGOLD with 30. Zero falls to the second
	// text.
	const int amount = key.Number(1);
	return amount >= 1 ? Notice(more, amount) : Notice(less, -amount);
}
// As a link, so that the screen can explain it. Companions are only named: no card tells of them before they come.
template <class ID> std::string LinkTo(ID thing) { return '[' + Key::GetKey(thing) + ']'; }
std::string NameOfAlly(Trigger key) { return EnumExtension::DataSheetName(key.As<CharacterID>(2)); }
std::string AllyNotice(Trigger key) { return Notice(key.tokens[0], NameOfAlly(key)); }
std::string EffectNotice(Trigger key)
{
	const EffectRow *row = Members<EffectRow>::Find(key.As<EffectID>(1));
	// An effect without a row is described as one that wears off.
	const bool wearsOff = !row || row->duration != EffectDurationType::반영구지속;
	return Notice(wearsOff ? "EFFECT" : "EFFECTSTAYS", LinkTo(key.As<EffectID>(1)), key.Number(2));
}
std::string TimeNotice(Trigger key)
{
	const int hours = key.Number(1);
	// One or two hours are short, exactly three medium, and more is long; the number itself isn't
	// told.
	return Notice(hours < 3 ? "TIME_SHORT" : hours == 3 ? "TIME_MED" : "TIME_LONG");
}

// Every entry needs run. A missing notice means that the player is told nothing beforehand.
struct Word {
	void (*run)(Trigger);
	std::string (*notice)(Trigger) = nullptr;
};

// Found by the whole first word, so GOLD and GETGOLD are different things. The upper end of a
// random draw is left out, hence the + 1: RANDOMDAMAGE_3_6 hurts for 3 to 6. GETA and ARTIFACT do
// the same, but only ARTIFACT has a notice. REMOVEREWARD passes on everything after its first
// underscore, so the reward's key may have underscores of its own.
const std::map<std::string_view, Word> words{
    {"GOLD", {Gold, [](Trigger k) { return SignNotice(k, "GETGOLD", "PAYGOLD"); }}},
    {"STAMINA", {Stamina, [](Trigger k) { return SignNotice(k, "ADDSTAMINA", "SUBSTAMINA"); }}},
    {"SKILLPOINT", {SkillPoint, [](Trigger k) { return Notice("SKILLPOINT", SkillPointsOf(k)); }}},
    {"HEAL", {Heal, NumberNotice}},
    {"HEALP", {HealPart, NumberNotice}},
    {"DAMAGE", {[](Trigger k) { Hurt(k.Number(1)); }, NumberNotice}},
    {"RANDOMDAMAGE",
     {[](Trigger k) { Hurt(Global_Random::GetRandom(SeedType::랜덤데미지)->Next(k.Number(1), k.Number(2) + 1)); }}},
    {"MAXHP", {MaxHp, [](Trigger k) { return SignNotice(k, "MAXHPUP", "MAXHPDOWN"); }}},
    {"ATTACK", {[](Trigger k) { 캐릭터::전역효과::공격력영구증가(k.Number(1)); }, NumberNotice}},
    {"DEFENSE", {[](Trigger k) { 캐릭터::전역효과::방어력영구증가(k.Number(1)); }, NumberNotice}},
    {"EFFECT", {[](Trigger k) { 캐릭터::전역효과::Add효과(k.As<EffectID>(1), k.Number(2)); }, EffectNotice}},
    {"EFF", {[](Trigger k) {
	     // Any other word after EFF does nothing, and without an error.
	     if(k.Is(1, "RUN"))
		     캐릭터::전역효과::Add효과(EffectID::Outer_Con_도망, 1);
     }}},
    {"GOOD", {[](Trigger k) { 캐릭터::성향::AddGood(k.Number(1)); }, NumberNotice}},
    {"EVIL", {[](Trigger k) { 캐릭터::성향::AddEvil(k.Number(1)); }, NumberNotice}},
    {"VP", {[](Trigger k) { Standing(k.Number(1)); }}},
    {"TIME", {[](Trigger k) { 환경::SpendTimeWithEvent(k.Number(1)); }, TimeNotice}},
    {"NEXTDAY", {[](Trigger) { 환경::SleepTime(); }}},

    {"GETALLY", {[](Trigger k) { Join(Named(k)); }, AllyNotice}},
    {"BUYSLAVE", {BuySlave, AllyNotice}},
    {"GETRANDOMALLY",
     {RandomAlly,
      [](Trigger k) { return Notice(k.Is(1, "ADVENTURE") ? "GETRANDOMADVALLY" : "GETRANDOMALLY", LevelOf(k)); }}},
    {"UPGRADE", {Promote, [](Trigger k) { return Notice("UPGRADE_CHAR", NameOfAlly(k)); }}},

    {"GETA", {GiveArtifact}},
    {"ARTIFACT",
     {GiveArtifact, [](Trigger k) { return Notice("ARTIFACT", LinkTo(유물::OrGold(k.As<ArtifactID>(1)))); }}},
    {"REPLACEA", {[](Trigger k) { 유물::Replace유물(k.As<ArtifactID>(1), k.As<ArtifactID>(2), Arrival::Seen); }}},
    {"CONSUMABLE", {Reward, [](Trigger k) { return Notice("CONSUMABLE", LinkTo(k.As<ConsumableID>(1))); }}},
    {"RANDOM",
     {Reward,
      [](Trigger k) {
	      return Notice("RANDOM", KeyExtension::GetName(k.tokens.at(1)), KeyExtension::GetName(k.tokens.at(2)));
      }}},
    {"REMOVEFOOD", {RemoveFood, NumberNotice}},
    {"REMOVE",
     {Remove, [](Trigger k) { return k.Is(1, "SKILL") ? Notice("REMOVE_SKILL", k.tokens.at(2)) : std::string(); }}},

    {"REMOVEREWARD", {[](Trigger k) { Fight().RemoveReward(k.text.substr(k.text.find('_') + 1)); }}},
    {"CLRR", {[](Trigger) { Fight().RemoveDefaultRewards(); }}},
    {"TALKREWARD", {TalkReward}},
    {"GETNEUTALLY", {[](Trigger) { Offer(Neutral(), nullptr, false); }}},
    {"GETNEUTSLAVE", {[](Trigger) { Offer(Neutral(), &Data_AllyCharacter::SetAs구매한노예, false); }}},
    {"BUYDLSLAVE", {[](Trigger) { Offer(Neutral(), &Data_AllyCharacter::SetAs구매한노예, true); }}},
    {"MAKERUN",
     {[](Trigger) { Clear(ActiveEntityType::도망, [](Data_Character &enemy) { enemy.SetEscape(false); }); }}},
    {"MAKEDIE", {[](Trigger) { Clear(ActiveEntityType::사망, [](Data_Character &enemy) { enemy.SetDead(); }); }}},
    {"CLRCC", {[](Trigger) { Master_Combat::Datas::ClearCutSceneCharacter(); }}},

    {"CAMPAIGNCLEAR", {[](Trigger) { RunSteps::캠페인종료처리(RecordType::Clear, EndingType::None); }}},
    {"ADDSDL", {[](Trigger k) {
	     // Only the second word is used: ADDSDL_7 asks for DLEVENT_7, and later words are ignored.
	     UI::Call_UIEvent(UIEventID::Combat_AddSimpleDLEvent, "DLEVENT_" + std::string(k.tokens.at(1)), nullptr);
     }}},
    {"WSFX", {[](Trigger k) { Sound_World::Instance->Play(k.As<Sound_World::ID>(1)); }}},
};
}

// Null for keys with nothing to do, TEXT among them, which only has a notice; callers must check
// before calling the result.
Tarsel_TriggerDelegate ToTriggerDelegate(std::string_view triggerKey)
{
	if(NullKeyExtension::IsNullKey(triggerKey) || triggerKey.starts_with("TEXT"))
		return nullptr;
	// The key is copied because the delegate may outlive the caller's string. It is split only
	// when the delegate runs, inside it, so the views point into this copy and a malformed key
	// fails then, not here.
	return [key = std::string(triggerKey)] {
		const TriggerKey read(key);
		const auto word = words.find(read.tokens[0]);
		(word == words.end() ? Reward : word->second.run)(read);
	};
}

Tarsel_TriggerDelegate ToTriggerDelegate(std::string_view triggerKey, Data_Character *refChar)
{
	struct About {
		std::string_view word;
		void (Data_AllyCharacter::*become)();
		bool isPeaceful;
	};
	// Static because the delegate keeps a reference to its entry after this function has returned.
	static constexpr About words[] = {{"@PROMALLY", &Data_AllyCharacter::SetAs계약관계, true},
	                                  {"@HIREALLY", nullptr, true},
	                                  {"@OBEYSLAVE", &Data_AllyCharacter::SetAs굴복시킨노예, false}};
	for(const About &each : words)
		if(Split(triggerKey, '_')[0] == each.word)
			return [who = Ref<Data_Character>(refChar), &each] {
				// A character who is null or no Data_AllyCharacter makes this do nothing, since
				// Offer returns on null.
				Offer(dynamic_cast<Data_AllyCharacter *>(who.get()), each.become, each.isPeaceful);
			};
	return nullptr;
}

// Keys run in their order, so a later one sees what the earlier ones changed. refChar matters only
// to keys with '@', and keys that give no delegate are passed over.
void RunTriggers(std::span<const std::string> triggerKeys, Data_Character *refChar)
{
	for(const std::string &key : triggerKeys)
		if(const auto trigger = key.starts_with('@') ? ToTriggerDelegate(key, refChar) : ToTriggerDelegate(key))
			engine::Guarded(trigger); // one that fails doesn't keep the choice from leading on
}

// --- descriptions

std::string ConditionKeyToNotice(std::string_view conditionKey)
{
	// A condition with '#' is kept from the player.
	if(NullKeyExtension::IsNullKey(conditionKey) || conditionKey[0] == '#')
		return "";
	// The star is no part of the word and would spoil the lookup: *GOLD_50 is described just like
	// GOLD_50.
	if(conditionKey[0] == '*')
		conditionKey.remove_prefix(1);
	const TriggerKey key(conditionKey);
	const std::string_view word = key.tokens[0];
	// These get a fixed text, without the number from the key.
	if(word == "OPTICAL" || word == "GOOD" || word == "EVIL")
		return Text(word, "_CNAME");
	// The amount is the second word for GOLD but the third for FOOD, so FOOD_ANY_1 gives 1.
	if(word == "GOLD" || word == "FOOD") // FOOD_ANY_1
		return Format(Text(word, "_CNAME"), key.Number(word == "GOLD" ? 1 : 2));
	if(Key::GetKeyType(conditionKey) == Key::Type::Effect)
		return "";
	// Anything else is named by its whole key in brackets, the same form LinkTo makes.
	return Format(Text("NEED", "_CNAME"), '[' + std::string(conditionKey) + ']');
}

std::string TriggerKeyToNotice(std::string_view triggerKey)
{
	// '#' silences only the notice: #GOLD_50 still gives the gold, as TriggerKey drops the sign
	// when it is run.
	if(NullKeyExtension::IsNullKey(triggerKey) || triggerKey[0] == '#')
		return "";
	const TriggerKey key(triggerKey);
	// The whole key is the name of the text here, not just its first word.
	if(key.tokens[0] == "TEXT")
		return KeyExtension::GetText(triggerKey);
	const auto word = words.find(key.tokens[0]);
	// A word that isn't in the table may still run as a reward, but nothing is said about it.
	return word == words.end() || !word->second.notice ? "" : word->second.notice(key);
}
