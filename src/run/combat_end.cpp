// From the last blow to the way out: rewards, what the companions have learned, and what follows the fight.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/figure.h"
#include "characters/forest_spirit.h"
#include "characters/interpreter.h"
#include "core/ids/artifact_id.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/ending_type.h"
#include "core/ids/record_type.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "run/combat.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "run/reward.h"
#include "run/run_steps.h"
#include "skills/skill_set.h"

#include <algorithm>

using engine::Routine;
using UI = Global_UIEventSystem;
using Party = Global_CampaignData::캐릭터;

namespace Master_Combat {

using Instance = CombatInstance;

static void Defeat()
{
	SoundPlayer::Instance->DisposeBGM();
	Sound_Combat::Instance->Play(Sound_Combat::전투패배);
	RunSteps::캠페인종료처리(RecordType::CombatDefeat, EndingType::None);
}

// --- the death watch

// An item used now may still kill the hero: after each that was played, somebody looks.
static Routine DeathWatch()
{
	// Setting the wait first makes Quiet hold until the next item has run its course; the loop
	// ends by itself once consumables are no longer allowed.
	while(Instance::_canUseConsumable) {
		Global_GraphicInterpreter::SetWait();
		co_await Quiet();
		if(Instance::PlayerIsDead()) {
			UI::Call_UIEvent(UIEventID::Combat_CloseCombatRewardUI);
			UI::Call_UIEvent(UIEventID::Share_CloseRestUI);
			Defeat();
			co_return;
		}
	}
}

static engine::RoutineHandle deathWatch;
void StartDeathWatch()
{
	// A second start replaces the first, so at most one watch looks at the hero and reports the
	// defeat.
	Global_AsyncDelegate::StopRoutineDelegate(deathWatch);
	deathWatch = RunInCombat(DeathWatch());
}
static void StopDeathWatch() { Global_AsyncDelegate::StopRoutineDelegate(std::exchange(deathWatch, nullptr)); }

// --- what the companions have learned

static int PlaceInParty(const Data_Character *member)
{
	const auto &allies = Party::allies();
	const auto place = std::ranges::find(allies, member, &Ref<Data_Character>::get);
	return place == allies.end() ? -1 : static_cast<int>(place - allies.begin());
}

// The next stage steps into the old one's place.
static void Promote(Data_AllyCharacter &old, int partyPlace)
{
	// Keeps the old stage alive: upgrading replaces it in the party and the next lines in the
	// fight, yet its figure, its display and the action below still need it.
	const Ref<Data_Character> keep = &old;
	// Party place and fight place are separate numbers, since a fight may move characters about.
	const int fightPlace = old.characterOrder;
	Party::UpgradeAlly(&old);
	const Ref<Data_Character> grown = Party::allies()[partyPlace];
	Instance::_allies[fightPlace] = grown;
	if(old.graphic) {
		// The new figure and display hang under the parents of the old ones, so they appear on the
		// same spot. A character without a figure changes in data alone.
		CharacterHud *hud = old.hud ? FigureLoader::Instance->LoadCombatHUD(old.hud->GetObject().Parent()) : nullptr;
		Figure *figure =
		    FigureLoader::Instance->LoadCharacterGraphic(grown->characterID(), old.graphic->GetObject().Parent());
		grown->AttachCombatGraphic(figure, hud);
		if(figure) {
			if(Instance::_isRestPhase)
				figure->Face(CharacterSide::Enemy);
			// Hidden so that old and new figure don't stand on one spot before the promotion has
			// been shown.
			figure->SetActive(false);
		}
		if(hud)
			old.hud->GetObject().SetActive(false);
	}
	ActiveEntity::Create(ActiveEntity::동료승급, &old, &old)
	    ->Add추상이벤트()
	    ->AddSubEntity(ActiveEntity::Create(ActiveEntity::동료승급완료, grown.get(), grown.get()), 0)
	    ->ApplyDataAndGraphic();
}

static void ShowNewAbility(Data_Character &companion)
{
	ActiveEntity::Create(ActiveEntity::동료능력개방, &companion, &companion)
	    ->Add추상이벤트()
	    ->AddSubEntity(ActiveEntity::Create(ActiveEntity::동료능력개방완료, &companion, &companion), 0)
	    ->ApplyDataAndGraphic();
}

static void LetChoose(int partyPlace, const std::vector<SkillID> &skills)
{
	auto &companion = static_cast<Data_AllyCharacter &>(*Party::allies()[partyPlace]);
	std::vector<Ref<Data_Reward>> cards;
	for(const SkillID skill : skills)
		cards.push_back(Data_Reward::CreateReward_Skill(skill, &companion));
	const Ref<Data_RewardSet> set = new Data_RewardSet(std::move(cards), 0);
	// Runs when the player has chosen, after LetChoose has returned, so it takes the place by
	// value and looks the companion up again. Cancelling the wait is what lets the caller's Quiet
	// pass, hence the SetWait before LetChoose.
	const auto onSelect = [partyPlace](Data_Reward *chosen) {
		Party::동료스킬::TrainAllySkill(partyPlace, chosen->skillID());
		static_cast<Data_AllyCharacter &>(*Party::allies()[partyPlace]).On가변스킬습득();
		Global_GraphicInterpreter::CancelWait();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::동료능력개방, set.get(), onSelect);
}

// Goes through the companions one by one and calls onComplete at the end, or at once when nobody
// can grow. Each shows a promotion or a new ability, then chooses skills point by point.
Routine 동료전투승리결산Routine(std::function<void()> onComplete)
{
	// References are taken first, as Promote swaps members out of the party while this list is
	// walked.
	std::vector<Ref<Data_AllyCharacter>> candidates;
	for(Data_AllyCharacter *each : Party::GetUpgradeAvailableAllyList())
		candidates.emplace_back(each);
	if(Instance::_skip동료능력개방 || candidates.empty()) {
		onComplete();
		co_return;
	}
	// The death watch and the choices below use the same wait, so the watch is stopped and its
	// wait cancelled; otherwise one could end or hold up the other.
	Instance::_canUseConsumable = false;
	StopDeathWatch();
	Global_GraphicInterpreter::CancelWait();
	for(const Ref<Data_AllyCharacter> &candidate : candidates) {
		const int place = PlaceInParty(candidate.get());
		if(place < 0)
			continue;
		co_await Pause(0.75f);
		if(candidate->is자동승급가능한다음단계존재() && candidate->경험치IsMax())
			Promote(*candidate, place);
		else
			ShowNewAbility(*candidate);
		co_await Quiet();
		// The points are read from the candidate as it was before a promotion, while the skills
		// are drawn for whoever stands at that place now. Three points mean up to three choices,
		// fewer when the skills run out.
		for(int points = candidate->스킬습득포인트; points > 0; --points) {
			const std::vector<SkillID> skills = Party::동료스킬::GetRandomThreeUntrainSkill(place);
			if(skills.empty())
				break; // there is nothing left to learn
			co_await Pause(0.75f);
			Global_GraphicInterpreter::SetWait();
			LetChoose(place, skills);
			co_await Quiet();
			co_await Pause(0.75f);
		}
	}
	co_await Pause(1);
	// Must come before the watch starts, whose loop ends at once while this is false.
	Instance::_canUseConsumable = true;
	StartDeathWatch();
	onComplete();
}

// --- what is due after the fight

// Who has no life left needn't be dead: the little devil lives on with none.
enum class Whereabouts { Here, Away, InTheGrave };
static std::string WhereaboutsOf(const Ref<Data_Character> &who)
{
	// Death is asked about first: somebody dead and disposed counts as InTheGrave, and null counts
	// as Here.
	if(who && who->IsDead())
		return Number(Whereabouts::InTheGrave);
	return Number(who && who->IsDisposed() ? Whereabouts::Away : Whereabouts::Here);
}

static std::string SkillsOf(const Data_Character &who) { return who.전투스킬셋 ? who.전투스킬셋->Serialize() : ""; }
static void LoadSkills(Data_Character &who, std::string_view saved)
{
	if(saved.empty())
		return;
	const Ref<Data_SkillSet> skills = new Data_SkillSet(&who);
	who.FightWith(skills.get());
	skills->Deserialize(SplitList(saved, ','));
}

static bool IsKept()
{
	return Global_CampaignData::캠페인모드 != CampaignMode::튜토리얼 && !RunSteps::IsCampaignEnding();
}

// Five fields in the order in which PrepareAftermath reads them back by index: numbers, cutscene
// key, whereabouts, guests, combat set. Each level has its own separator: bars outside, then
// slashes, then @, then commas. Three companions of whom the second has fled give 0,1,0.
static std::vector<std::string> StateOfFight(Aftermath::Step due, const std::string &set)
{
	const Data_CombatSet &fight = *Global_CampaignData::월드::currentCombatSet();
	return {Join({due, static_cast<int>(Instance::_전투없이평화적으로끝남), static_cast<int>(Instance::_skip동료능력개방),
	              static_cast<int>(fight.IsPeacefulReward)},
	             ','),
	        Instance::_cutSceneResultKey, Join(Party::allies(), ',', WhereaboutsOf),
	        Join(fight.additionalCharRewards, '/',
	             [](const Ref<Data_AllyCharacter> &who) { return Party::Serialize(*who) + '@' + SkillsOf(*who); }),
	        set};
}

// Each step begins anew when the run is left in it, and what the one before has given is kept.
static void Keep(Aftermath::Step due)
{
	if(!IsKept())
		return;
	Data_CombatSet &fight = *Global_CampaignData::월드::currentCombatSet();
	if(due != Aftermath::Rewards)
		fight.additionalCharRewards.clear(); // they have joined, or gone their way
	Global_CampaignData::SaveAll(PlayStateType::타일이벤트중_전투씬,
	                             Join(StateOfFight(due, fight.SerializeWithoutEnemies()), '|', std::identity()));
}

// Somebody who will join the party, if the player wants it.
static Ref<Data_AllyCharacter> LoadGuest(std::string_view saved)
{
	const SavedFields fields(saved, '@', 2);
	const Ref<Data_Character> guest = Party::Deserialize(fields[0]);
	LoadSkills(*guest, fields[1]);
	guest->Dispose(); // until then
	guest->progress.IsDead = guest->현재생명력 == 0;
	// Throws bad_cast if the saved character isn't a companion; the returned reference is taken
	// before guest lets go.
	return &dynamic_cast<Data_AllyCharacter &>(*guest);
}

// --- a talk with those who have lost: the fight isn't over yet, so that all that it has made of everybody is kept

using People = std::vector<Ref<Data_Character>>;
// Party first, then enemies, empty places included: LoadTalk matches states to people by index, so
// saving and loading must see the same order and number.
static People OnBothSides(const Data_CombatSet &fight)
{
	People people(Party::allies().begin(), Party::allies().end());
	people.insert(people.end(), fight.enemyCharacters.begin(), fight.enemyCharacters.end());
	return people;
}

static std::string StateOf(const Ref<Data_Character> &who)
{
	if(!who)
		return "";
	// Who gives up may join, and knows the same then.
	const bool mayJoin = who->characterSide == CharacterSide::Enemy && dynamic_cast<Data_AllyCharacter *>(who.get());
	// Whereabouts, life and effects, then the skills after the @. Somebody present with 12 life
	// begins with 0,12, and the effects follow.
	return WhereaboutsOf(who) + ',' + Number(who->현재생명력) + ',' + who->effectList.Serialize() + '@' +
	       (mayJoin ? SkillsOf(*who) : "");
}
static void LoadState(Data_Character &who, std::string_view saved)
{
	// At least three parts, with no upper limit: the first two are whereabouts and life, and
	// everything from index 2 on belongs to the effects, whose text may contain commas itself.
	const SavedFields fields(saved, '@', 2), state(fields[0], ',', 3, SavedFields::any);
	const auto where = static_cast<Whereabouts>(state.Int(0, 0, 2));
	who.progress.IsDead = where == Whereabouts::InTheGrave;
	LoadSkills(who, fields[1]);
	// A beaten or fled enemy is put away, and its life and effects aren't restored.
	if(who.characterSide == CharacterSide::Enemy && where != Whereabouts::Here)
		return who.Dispose();
	if(who.IsDisposed())
		return;
	who.effectList.Deserialize({state.All().begin() + 2, state.All().end()});
	who.SetHP(state.Int(1, 0, mostKept)); // part of which the effects may have lent
}

void KeepTalk(const std::string &key)
{
	if(!IsKept() || Instance::PlayerIsDead())
		return;
	// Holds the spirit while the druid stands in its place for the save; afterwards it's put back,
	// as the fight goes on.
	const Ref<Data_Character> fighter = Party::PlayerCharacter();
	if(const auto *spirit = dynamic_cast<const Data_ForestSpirit *>(fighter.get()))
		Party::ReplacePlayerCharacter(spirit->Druid()); // who comes back after the fight
	const Data_CombatSet &fight = *Global_CampaignData::월드::currentCombatSet();
	std::vector<std::string> state = StateOfFight(Aftermath::Talk, fight.Serialize());
	// Fields 5 to 8, which LoadTalk reads by those numbers.
	state.insert(state.end(), {key, Number(Instance::_currentTurn), Join(Instance::_opponents, ',', Number),
	                           Join(OnBothSides(fight), '/', StateOf)});
	Global_CampaignData::SaveInCombat(PlayStateType::타일이벤트중_전투씬, Join(state, '|', std::identity()));
	if(fighter != Party::PlayerCharacter())
		Party::ReplacePlayerCharacter(fighter.get());
}

static void LoadTalk(Data_CombatSet &fight, const SavedFields &saved)
{
	fight.aftermath->talk = saved[5];
	fight.aftermath->turns = saved.Int(6);
	for(const std::string_view opponent : SplitList(saved[7], ','))
		fight.aftermath->opponents.push_back(static_cast<CharacterID>(ToInt(opponent)));
	const People people = OnBothSides(fight);
	const SavedFields states(saved[8], '/', people.size());
	for(std::size_t i = 0; i < people.size(); ++i)
		if(people[i])
			LoadState(*people[i], states[i]);
}

// --- coming back

void PrepareAftermath(std::string_view saved)
{
	// Five fields for the steps after a fight, nine when a talk was kept.
	const SavedFields fields(saved, '|', 5, 9), numbers(fields[0], ',', 4), whereabouts(fields[2], ',', 3);
	const Ref<Data_CombatSet> fight = new Data_CombatSet(fields[4]);
	fight->aftermath = {static_cast<Aftermath::Step>(numbers.Int(0, Aftermath::Rewards, Aftermath::Talk)),
	                    numbers.Int(1) == 1, numbers.Int(2) == 1, std::string(fields[1])};
	fight->IsPeacefulReward = numbers.Int(3) == 1;
	for(const std::string_view guest : SplitList(fields[3], '/'))
		fight->additionalCharRewards.push_back(LoadGuest(guest));
	for(std::size_t place = 0; place < whereabouts.Count(); ++place)
		if(const Ref<Data_Character> &member = Party::allies()[place]) {
			if(Data_SkillSet *learned = Party::동료스킬::GetAllySkillSet(member.get()))
				member->FightWith(learned);
			const auto where = static_cast<Whereabouts>(whereabouts.Int(place, 0, 2));
			if(where == Whereabouts::Away)
				member->Dispose();
			member->progress.IsDead = where == Whereabouts::InTheGrave;
		}
	// After the loop above, because LoadState passes over companions already disposed there.
	if(fight->aftermath->due == Aftermath::Talk)
		LoadTalk(*fight, fields);
	Global_CampaignData::월드::SetCurrentCombatSet(fight);
}

// --- the end

static bool MusicGoesOn()
{
	using 월드 = Global_CampaignData::월드;
	if(Instance::PlayerIsDead() || Instance::_combatSet->tileType != TileType::BossMonster)
		return false;
	return 월드::CurrentFloor() == 7 ||
	       (월드::CurrentFloor() == 6 && Global_CampaignData::유물::Has유물(ArtifactID::고풍스러운뱅글));
}

static void FollowUp()
{
	// Kept before the event starts, so a resumed run begins with the event and doesn't let anybody
	// grow twice.
	Keep(Aftermath::Event);
	const std::string &event = Instance::_combatSet->randomEventKey;
	if(NullKeyExtension::IsNullKey(event))
		ExitCombatWithCutSceneCheck();
	else
		RunSteps::랜덤이벤트(Key::ExtractIndex(event), ExitCombatWithCutSceneCheck);
}

static Routine SeeWhoHasGrown()
{
	co_await engine::Until([] { return !SceneHold::DoesSomebodyWait(); }); // for a place in the party or the bag
	// Keeping this step clears the guests, so it has to wait until those who might join have been
	// settled.
	Keep(Aftermath::Growth);
	co_await 동료전투승리결산Routine(FollowUp);
}

static Routine GiveRewards(bool isVictory)
{
	if(isVictory) {
		for(const Data_Character *victor : Datas::GetSameSideAvailable(CharacterSide::Ally))
			if(victor->graphic)
				victor->graphic->PlayCue("Rejoice");
		co_await Pause(0.7f);
	}
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, Instance::_combatSet.get(),
	                 [] { RunInCombat(SeeWhoHasGrown()); });
}

void 전투종료처리()
{
	UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
	if(Instance::PlayerIsDead())
		return Defeat();
	if(!MusicGoesOn())
		SoundPlayer::Instance->DisposeBGM();
	if(!Instance::_전투없이평화적으로끝남)
		Bus::CallOn전투승리();
	else if(Instance::_combatSet->tileType != TileType::RandomEvent) // which has counted on the map
		Party::전역효과::Sub효과All();
	// Kept after the victory handlers and before the rewards: resuming at this step gives the
	// rewards anew but doesn't call those handlers again.
	Keep(Aftermath::Rewards);
	StartDeathWatch();
	RunInCombat(GiveRewards(!Instance::_전투없이평화적으로끝남));
}

void ResumeAftermath()
{
	// A copy, since the Camp branch lets go of the combat set that owns it.
	const Aftermath aftermath = *Instance::_combatSet->aftermath;
	if(aftermath.due == Aftermath::Camp) {
		Instance::_combatSet = nullptr;
		return Rest(true, [] { RunSteps::휴식완료처리(true, true); });
	}
	Instance::_전투없이평화적으로끝남 = aftermath.wasPeaceful; // who stands there looks like it
	Instance::LoadCharacters(false, false);
	Instance::_skip동료능력개방 = aftermath.nobodyGrows;
	Instance::_cutSceneResultKey = aftermath.cutSceneResult;
	// A talk takes place in a fight that isn't over, so this returns before the state is set to
	// ended and before the watch starts.
	if(aftermath.due == Aftermath::Talk) {
		Instance::_currentTurn = aftermath.turns;
		Instance::_opponents = aftermath.opponents;
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(Data_Character *each : Datas::GetSameSideAvailable(side)) {
				each->ShowEffects();
				if(each->graphic && each->현재생명력 < 1)
					each->graphic->PlayCue("Fallen");
			}
		return ResumeTalk(aftermath.talk);
	}
	Instance::SetAs전투종료And소모품사용가능상태();
	StartDeathWatch();
	// Each case enters the chain where it was left: rewards lead to growth, growth to FollowUp,
	// and Event goes there directly.
	switch(aftermath.due) {
	case Aftermath::Rewards:
		RunInCombat(GiveRewards(!aftermath.wasPeaceful));
		break;
	case Aftermath::Growth:
		RunInCombat(SeeWhoHasGrown());
		break;
	default:
		FollowUp();
	}
}

void ExitCombatWithCutSceneCheck()
{
	// Stopped first, so that the defeat below can't be reported by the watch as well.
	StopDeathWatch();
	if(Instance::PlayerIsDead()) // an event or an item was too much
		return Defeat();
	Global_GraphicInterpreter::CancelWait();
	struct Ending {
		const char *key;
		EndingType ending;
	};
	static constexpr Ending endings[] = {
	    {"DEVEND", EndingType::None},       {"NOTHIN", EndingType::Nothingness}, {"NORM", EndingType::Normal},
	    {"MEETJADE", EndingType::MeetJade}, {"SADNORM", EndingType::SadNormal},  {"HDEAD", EndingType::HarkinsDead},
	    {"FIXED", EndingType::FixedNuman},
	};
	// Taken out so that it's used once. The match is exact, so an empty key or GOTO7 ends no
	// campaign in this loop.
	const std::string key = std::exchange(Instance::_cutSceneResultKey, "");
	for(const Ending &each : endings)
		if(key == each.key)
			return RunSteps::캠페인종료처리(RecordType::Clear, each.ending);
	const TileType tile = Instance::_combatSet->tileType;
	if(key == "GOTO7") {
		RunSteps::전투완료처리(false);
		RunSteps::층완료처리(7);
	} else if(IsEliteOrBoss(tile)) {
		RunSteps::전투완료처리(false);
		// Kept after the fight is completed and before the camp, so a resumed run goes straight to
		// resting without completing the fight twice.
		Keep(Aftermath::Camp);
		RunSteps::캠프();
	} else {
		RunSteps::전투완료처리(true);
	}
}

}
