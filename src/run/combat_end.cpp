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
	const Ref<Data_Character> keep = &old;
	const int fightPlace = old.characterOrder;
	Party::UpgradeAlly(&old);
	const Ref<Data_Character> grown = Party::allies()[partyPlace];
	Instance::_allies[fightPlace] = grown;
	if(old.graphic) {
		CharacterHud *hud = old.hud ? FigureLoader::Instance->LoadCombatHUD(old.hud->GetObject().Parent()) : nullptr;
		Figure *figure =
		    FigureLoader::Instance->LoadCharacterGraphic(grown->characterID(), old.graphic->GetObject().Parent());
		grown->AttachCombatGraphic(figure, hud);
		if(figure) {
			if(Instance::_isRestPhase)
				figure->Face(CharacterSide::Enemy);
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
	const auto onSelect = [partyPlace](Data_Reward *chosen) {
		Party::동료스킬::TrainAllySkill(partyPlace, chosen->skillID());
		static_cast<Data_AllyCharacter &>(*Party::allies()[partyPlace]).On가변스킬습득();
		Global_GraphicInterpreter::CancelWait();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::동료능력개방, set.get(), onSelect);
}

Routine 동료전투승리결산Routine(std::function<void()> onComplete)
{
	std::vector<Ref<Data_AllyCharacter>> candidates;
	for(Data_AllyCharacter *each : Party::GetUpgradeAvailableAllyList())
		candidates.emplace_back(each);
	if(Instance::_skip동료능력개방 || candidates.empty()) {
		onComplete();
		co_return;
	}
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
	Instance::_canUseConsumable = true;
	StartDeathWatch();
	onComplete();
}

// --- what is due after the fight

// Of members of the party. Who has no life left needn't be dead: the little devil lives on with none.
enum class Whereabouts { Here, Away, InTheGrave };
static Whereabouts WhereaboutsOf(const Data_Character *member)
{
	if(member && member->IsDead())
		return Whereabouts::InTheGrave;
	return member && member->IsDisposed() ? Whereabouts::Away : Whereabouts::Here;
}

// Each step begins anew when the run is left in it, and what the one before has given is kept.
static void Keep(Aftermath::Step due, const std::string &talk = "")
{
	using namespace Global_CampaignData;
	if(캠페인모드 == CampaignMode::튜토리얼 || RunSteps::IsCampaignEnding())
		return;
	Data_CombatSet &fight = *월드::currentCombatSet();
	const bool isTalk = due == Aftermath::Talk;
	if(!isTalk && due != Aftermath::Rewards)
		fight.additionalCharRewards.clear(); // they have joined, or gone their way
	std::vector<int> numbers{due, Instance::_전투없이평화적으로끝남, Instance::_skip동료능력개방,
	                         fight.IsPeacefulReward};
	std::vector<Ref<Data_Character>> people(Party::allies().begin(), Party::allies().end());
	if(isTalk) {
		numbers.push_back(Instance::_currentTurn);
		for(const CharacterID opponent : Instance::_opponents)
			numbers.push_back(static_cast<int>(opponent));
		people.insert(people.end(), fight.enemyCharacters.begin(), fight.enemyCharacters.end());
	}
	const std::vector<std::string> fields{
	    Join(numbers, ',', Number),
	    Instance::_cutSceneResultKey,
	    Join(people, ',', [](const Ref<Data_Character> &who) { return Number(WhereaboutsOf(who.get())); }),
	    Join(fight.additionalCharRewards, '/',
	         [](const Ref<Data_AllyCharacter> &who) {
		         return Party::Serialize(*who) + '@' + (who->전투스킬셋 ? who->전투스킬셋->Serialize() : "");
	         }),
	    isTalk ? fight.Serialize() : fight.SerializeWithoutEnemies(),
	    talk,
	    // The end of a fight heals and keeps by what lies on them then.
	    Join(people, '/',
	         [=](const Ref<Data_Character> &who) {
		         return isTalk && who ? Number(who->현재생명력) + ',' + who->effectList.Serialize() : "";
	         }),
	    // Who gives up may join, and knows the same then.
	    Join(fight.enemyCharacters, '/', [=](const Ref<Data_Character> &who) {
		    const auto *companion = isTalk ? dynamic_cast<Data_AllyCharacter *>(who.get()) : nullptr;
		    return companion && companion->전투스킬셋 ? companion->전투스킬셋->Serialize() : "";
	    })};
	const auto save = isTalk ? SaveInCombat : SaveAll;
	save(PlayStateType::타일이벤트중_전투씬, Join(fields, '|', std::identity()));
}

void KeepTalk(const std::string &key)
{
	if(Instance::PlayerIsDead())
		return;
	const Ref<Data_Character> fighter = Party::PlayerCharacter();
	if(const auto *spirit = dynamic_cast<const Data_ForestSpirit *>(fighter.get()))
		Party::ReplacePlayerCharacter(spirit->Druid()); // who comes back after the fight
	Keep(Aftermath::Talk, key);
	if(fighter != Party::PlayerCharacter())
		Party::ReplacePlayerCharacter(fighter.get());
}

static void LoadSkills(Data_Character &who, std::string_view saved)
{
	if(saved.empty())
		return;
	const Ref<Data_SkillSet> skills = new Data_SkillSet(&who);
	who.FightWith(skills.get());
	skills->Deserialize(SplitList(saved, ','));
}

// Somebody who will join the party, if the player wants it.
static Ref<Data_AllyCharacter> LoadGuest(std::string_view saved)
{
	const SavedFields fields(saved, '@', 2);
	const Ref<Data_Character> guest = Party::Deserialize(fields[0]);
	LoadSkills(*guest, fields[1]);
	guest->Dispose(); // until then
	guest->progress.IsDead = guest->현재생명력 == 0;
	return &dynamic_cast<Data_AllyCharacter &>(*guest);
}

void PrepareAftermath(std::string_view saved)
{
	const SavedFields fields(saved, '|', 5, 8), numbers(fields[0], ',', 4, SavedFields::any),
	    whereabouts(fields[2], ',', 3, 6);
	const Ref<Data_CombatSet> fight = new Data_CombatSet(fields[4]);
	fight->aftermath = {static_cast<Aftermath::Step>(numbers.Int(0, Aftermath::Rewards, Aftermath::Talk)),
	                    numbers.Int(1) == 1, numbers.Int(2) == 1, std::string(fields[1])};
	if(fight->aftermath->due == Aftermath::Talk) {
		fight->aftermath->talk = fields[5];
		fight->aftermath->turns = numbers.Int(4);
		for(std::size_t i = 5; i < numbers.Count(); ++i)
			fight->aftermath->opponents.push_back(numbers.Member<CharacterID>(i));
	}
	fight->IsPeacefulReward = numbers.Int(3) == 1;
	for(const std::string_view guest : SplitList(fields[3], '/'))
		fight->additionalCharRewards.push_back(LoadGuest(guest));
	for(std::size_t place = 0; place < whereabouts.Count(); ++place) {
		const bool isEnemy = place >= 3;
		if(const Ref<Data_Character> member = isEnemy ? fight->enemyCharacters[place - 3] : Party::allies()[place]) {
			if(Data_SkillSet *learned = Party::동료스킬::GetAllySkillSet(member.get()))
				member->FightWith(learned);
			const auto where = static_cast<Whereabouts>(whereabouts.Int(place, 0, 2));
			if(where == Whereabouts::Away || (isEnemy && where != Whereabouts::Here))
				member->Dispose();
			member->progress.IsDead = where == Whereabouts::InTheGrave;
		}
	}
	if(fight->aftermath->due == Aftermath::Talk) {
		const SavedFields states(fields[6], '/', 6), skills(fields[7], '/', 3);
		for(std::size_t place = 0; place < states.Count(); ++place) {
			const bool isEnemy = place >= 3;
			const Ref<Data_Character> who = isEnemy ? fight->enemyCharacters[place - 3] : Party::allies()[place];
			if(!who || who->IsDisposed())
				continue;
			if(isEnemy)
				LoadSkills(*who, skills[place - 3]);
			const SavedFields state(states[place], ',', 1, SavedFields::any);
			who->effectList.Deserialize({state.All().begin() + 1, state.All().end()});
			who->SetHP(state.Int(0, 0, mostKept)); // which those may have lent
		}
	}
	Global_CampaignData::월드::SetCurrentCombatSet(fight);
}

// --- the end

static bool MusicGoesOn()
{
	using 월드 = Global_CampaignData::월드;
	if(Instance::PlayerIsDead() || Instance::_combatSet->tileType != TileType::BossMonster)
		return false;
	return 월드::CurrentFloor() == 7 ||
	       (월드::CurrentFloor() == 6 && Global_CampaignData::유물::Has활성화된유물(ArtifactID::고풍스러운뱅글));
}

static void FollowUp()
{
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
	Keep(Aftermath::Rewards);
	StartDeathWatch();
	RunInCombat(GiveRewards(!Instance::_전투없이평화적으로끝남));
}

void ResumeAftermath()
{
	const Aftermath aftermath = *Instance::_combatSet->aftermath;
	if(aftermath.due == Aftermath::Camp) {
		Instance::_combatSet = nullptr;
		return Rest(true, [] { RunSteps::휴식완료처리(true, true); });
	}
	Instance::_전투없이평화적으로끝남 = aftermath.wasPeaceful; // who stands there looks like it
	Instance::LoadCharacters(false, false);
	Instance::_skip동료능력개방 = aftermath.nobodyGrows;
	Instance::_cutSceneResultKey = aftermath.cutSceneResult;
	if(aftermath.due == Aftermath::Talk) {
		Instance::_currentTurn = aftermath.turns;
		Instance::_opponents = aftermath.opponents;
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(Data_Character *each : Datas::GetSameSideAvailable(side))
				each->ShowEffects();
		return ResumeTalk(aftermath.talk);
	}
	Instance::SetAs전투종료And소모품사용가능상태();
	StartDeathWatch();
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
		Keep(Aftermath::Camp);
		RunSteps::캠프();
	} else {
		RunSteps::전투완료처리(true);
	}
}

}
