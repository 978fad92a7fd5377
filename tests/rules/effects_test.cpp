// What effects do to those who carry them, and to those around.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "engine/log.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/combat_target.h"
#include "skills/skill.h"

#include <algorithm>
#include <map>

using namespace Global_CampaignData;
using Instance = Master_Combat::CombatInstance;

namespace {

// Hits are critical only where a rule makes them so.
struct NoChance : Listener {
	void Bind() override
	{
		// The seven is taken off as an additional amount instead of setting the chance outright,
		// so whatever other listeners add to the same chance still counts.
		On(Bus::onCalc치명타율, [](Data_Character *, Data_Character *, DataEntity *chance) { chance->Add추가량(-7); });
	}
};

// The hero (a0) and a companion (a1) against two (e0, e1), each with a hundred hit points.
struct Effects : Campaign {
	// The order matters: the campaign supplies the hero and the set tells what is being fought,
	// and StandReady() then fills the places that Instance::Init() has prepared. It goes on being
	// called by the tests themselves, so one fixture can serve a whole table of cases.
	Effects()
	{
		Begin();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
		Instance::Init();
		StandReady();
		noChance->Enable();
	}
	// The listener hangs on the shared Bus and not on the campaign, so unless it is turned off
	// here it would go on lowering chances in whatever test runs next.
	~Effects() override { noChance->Disable(); }

	// Brings everybody back to the same start: no effects, full life, no block, all action points.
	// Tests that loop over many cases call it before each of them, since nothing else separates
	// one case from the next.
	void StandReady()
	{
		// Effects of the whole party belong to no single character, so replacing the characters
		// below would not get rid of them.
		for(const Ref<Effect> &effect : 캐릭터::전역효과::ReadOnlyList())
			캐릭터::전역효과::Delete효과(effect->id());
		const Ref<Data_Character> hero = 캐릭터::PlayerCharacter();
		// The hero is the same object in every case, so its effects have to be emptied by hand.
		// The three others are fetched again from the generator on each call and take the places
		// of those used before.
		hero->effectList.Clear(false);
		Put(hero, CharacterSide::Ally, 0);
		Put(Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo), CharacterSide::Ally, 1);
		for(const int place : {0, 1})
			Put(Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo), CharacterSide::Enemy, place);
		// Set anew each time because the focus can be changed by a test:
		// MayOverloadBetweenTwoTurns clears it to get the moment when nobody is acting.
		Instance::_focusedCharacter = hero;
	}
	// Sets side and order on the character as well as the entry in the list of places. Both must
	// agree, because Count() names a character by its own order while At() looks it up by place.
	void Put(const Ref<Data_Character> &who, CharacterSide side, int place)
	{
		auto &places = side == CharacterSide::Ally ? Instance::_allies : Instance::Enemies();
		// The second condition is for the hero, who is put where it already stands: without it the
		// hero would be disposed of right before being used again.
		if(places[place] && places[place] != who)
			places[place]->Dispose();
		places[place] = who;
		who->characterSide = side;
		who->characterOrder = place;
		// The maximum comes before the filling up, which depends on it. With a hundred points a
		// loss can be read as a percentage too, so "hp-20" is also a fifth of the life.
		who->최대생명력_Default = 100;
		who->SetFullHP();
		who->현재방어도 = 0;
		who->현재행동력 = who->최대행동력();
		who->progress = {};
		who->InitRandomSeed(Global_Random::CreateInstance());
	}

	// Takes a place such as "e1": a letter for the side and a single digit for the order. Somebody
	// must stand there, since the result is dereferenced at once; Happen() asks in a more lenient
	// way because people may die between steps.
	static Data_Character &At(std::string_view place)
	{
		return *Master_Combat::Datas::GetCharacter(Side(place), place[1] - '0');
	}
	// Everything that doesn't begin with 'a' counts as the enemy. Only the first letter is read,
	// so it works for a place like "a0" and for a bare side as in "e ends".
	static CharacterSide Side(std::string_view place)
	{
		return place[0] == 'a' ? CharacterSide::Ally : CharacterSide::Enemy;
	}

	// "a0 출혈 3, a1 면역, party Outer_축복": they are there already.
	static void Have(std::string_view effects)
	{
		// The effects go straight into the lists and not through a deed as with "gives", so nobody
		// counts as the one who gave them. A missing number means one, and negative numbers are
		// fine: "a0 공격력 -7" starts with minus seven.
		for(const auto &words : Steps(effects)) {
			const EffectID id = *ParseEnum<EffectID>(words.at(1));
			const int amount = words.size() > 2 ? ToInt(words[2]) : 1;
			if(words[0] == "party")
				캐릭터::전역효과::Add효과(id, amount);
			else
				At(words[0]).effectList.TryAddEffect(*Effect::GetNewEffect(id, amount));
		}
	}

	// "e0 hits a0 10, a0 turns": one after the other.
	static void Happen(std::string_view steps)
	{
		// Each step is carried out in full before the next is looked at, so a later step meets
		// whatever the earlier ones have done, deaths included.
		for(const auto &words : Steps(steps))
			Happen(words);
	}
	static void Happen(const std::vector<std::string_view> &words)
	{
		// The verbs for the party and for a whole side are settled first and return at once. The
		// lookup further down reads a digit after the letter, which neither "party" nor a bare "a"
		// has.
		const std::string_view who = words[0], verb = words.at(1);
		if(verb == "gets")
			return 캐릭터::전역효과::Add효과(*ParseEnum<EffectID>(words.at(2)), ToInt(words.at(3)));
		if(verb == "earns")
			return 유물::금화::Add(ToInt(words.at(2)), Arrival::Quiet);
		if(verb == "starts")
			return Bus::CallOn전투시작();
		if(verb == "begins")
			return Bus::CallOn팀별턴시작(Side(who));
		if(verb == "ends")
			return Bus::CallOn팀별턴종료(Side(who));
		const auto there = [](std::string_view place) {
			return Master_Combat::Datas::GetIfAvailable(Side(place), place[1] - '0');
		};
		// A word in third position is taken for the target. For "turns" there is none, and the
		// other stays null.
		const Ref<Data_Character> doer = there(who), other = words.size() > 2 ? there(words[2]) : nullptr;
		// Dropping the step in silence lets a long script go on after a death. EachComesAndGoes
		// depends on it, as some effects kill or remove somebody halfway through its round.
		if(!doer || (words.size() > 2 && !other))
			return; // somebody is gone
		if(verb == "turns") {
			// A turn is just these three signals in this order, with no action between them. What
			// an effect does at the start and at the end of a turn therefore shows up in one step.
			Bus::CallOn개별턴시작전처리(doer.get());
			Bus::CallOn개별턴시작(doer.get());
			return Bus::CallOn개별턴종료(doer.get());
		}
		// Unlike "hits", which deals exactly the given number, this uses a real skill by way of
		// HandleAction(), so what listens to the use of skills is reached as well. The skill needs
		// its owner and a source of chance before it can be used.
		if(verb == "attacks") {
			const Ref<Data_Skill> skill = Data_Skill::Create(SkillID::Warrior_공격);
			skill->SetOwner(doer.get());
			skill->InitRandomSeed(Global_Random::CreateInstance());
			const Ref<Data_CombatTarget> target = new Data_CombatTarget(other.get());
			return doer->HandleAction(skill.get(), target.get(), false);
		}
		// "gives" has the name of an effect before its amount, as in "e0 gives a0 출혈 3", so it is
		// told apart before the fourth word is read as a number. For all other verbs that word is
		// the amount, shared by the branches below. An unknown verb throws, so that a typing
		// mistake in a table can't pass for a step without consequences.
		ActiveEntity::Node deed = ActiveEntity::Create(doer.get(), other.get());
		if(verb == "gives")
			deed->Add효과부여(*ParseEnum<EffectID>(words.at(3)), ToInt(words.at(4)));
		else if(const int amount = ToInt(words.at(3)); verb == "hits")
			deed->Add피해(amount);
		else if(verb == "heals")
			deed->Add회복(amount);
		else if(verb == "guards")
			deed->Add방어도(amount);
		else if(verb == "moves")
			deed->Add이동(amount);
		else
			throw std::invalid_argument(std::string(verb));
		// Up to here the deed has only been put together; this carries it out.
		deed->ApplyDataAndGraphic();
	}
	// Cuts at the commas and then at the blanks. The words are views into the given text, which
	// has to outlive them; a temporary string passed to Happen() lives long enough, as it lasts
	// until the call is over.
	static std::vector<std::vector<std::string_view>> Steps(std::string_view text)
	{
		std::vector<std::vector<std::string_view>> steps;
		// The blank after a comma has to go so that the place is the first word. If a step is
		// nothing but blanks, the search finds no position and the minimum turns that into the
		// full length, which leaves an empty step to be skipped. That is how "" comes to mean no
		// steps at all.
		for(std::string_view step : Split(text, ','))
			if(step = step.substr(std::min(step.find_first_not_of(' '), step.size())); !step.empty())
				steps.push_back(Split(step, ' '));
		return steps;
	}

	// Everybody's numbers by name, and what has become different since.
	using Numbers = std::map<std::string, std::map<std::string, int>>;
	// Takes a snapshot as plain numbers, so it stays as it is while the characters change. A
	// character is listed under the place it has now, so one that moves is found under another
	// name later.
	static Numbers Count()
	{
		Numbers all;
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(const Ref<Data_Character> &who : Master_Combat::Datas::GetSameSideAll(side)) {
				// The list of a side has an entry for each place, with null where nobody stands.
				if(!who)
					continue;
				auto &its = all[(side == CharacterSide::Ally ? "a" : "e") + std::to_string(who->characterOrder)];
				// Death is written as 0 or 1, so that somebody who dies shows up as "dead+1" like
				// any other change.
				its = {{"hp", who->현재생명력},
				       {"block", who->현재방어도},
				       {"ap", who->현재행동력},
				       {"dead", who->IsDead()}};
				for(const Ref<Effect> &effect : who->effectList.All())
					if(effect->id() != EffectID::Inv_혼자남음체크) // comes to whoever is left
						its[std::string(NameOf(effect->id()))] = effect->EffectAmount();
			}
		for(const Ref<Effect> &effect : 캐릭터::전역효과::ReadOnlyList())
			all["party"][std::string(NameOf(effect->id()))] = effect->EffectAmount();
		// Gold is entered even if there is none, so "party" has an entry in every snapshot.
		all["party"]["gold"] = 유물::금화::CurrentAmount();
		return all;
	}
	// Compares a snapshot with the present and writes down only what differs. The copy of the
	// snapshot serves as scratch space: with the present subtracted it holds what was lost. Places
	// and names come in the order of the map, so Latin names stand before Korean ones and
	// expectations must be written in that order. A place where nobody stands now is left out.
	static std::string Changes(Numbers before)
	{
		std::string text;
		for(auto &[place, numbers] : Count()) {
			// Names unknown to the snapshot start from zero here, so a new effect of 2 gives -2, a
			// gain. An effect that has gone is not visited and keeps its old number, which then
			// counts as lost in full.
			for(const auto &[name, number] : numbers)
				before[place][name] -= number;
			std::string its;
			// From 100 down to 65 the loss is 35, and the negated number brings its own minus:
			// "hp-35". From 0 up to 10 the loss is -10, the negated number is positive and needs
			// the plus: "block+10".
			for(const auto &[name, lost] : before[place])
				if(lost != 0)
					its += ' ' + name + (lost < 0 ? "+" : "") + std::to_string(-lost);
			if(!its.empty())
				text += (text.empty() ? "" : ", ") + place + its;
		}
		return text;
	}

	const Ref<NoChance> noChance = new NoChance;
};

// One row of the table: the first text goes to Have(), the second to Happen(), and the third is
// what Changes() has to return. An empty third text demands that nothing at all has changed.
struct Case {
	const char *effects, *happens, *changes;
};
// In the first row 출혈 3 goes through two turns: two of the three stacks are used up and 35 life is
// lost, while the ten points of block stay whole, so it goes past block. In the row with 공격력 -7 a
// hit of 10 still does 5, so it is not weakened by the full seven. In that with 갑옷 4 two guards of
// 10 give 24, since the four is added to the first and a mere nothing to the second.
const Case cases[] = {
    // turn by turn
    {"a0 출혈 3", "a0 guards a0 10, a0 turns, a0 turns", "a0 block+10 hp-35 출혈-2"},
    {"a0 화상 3", "a0 guards a0 10, a0 turns, a0 heals a0 6", "a0 hp-8 화상-1"},
    {"a0 중독 2", "a0 guards a0 10, a0 turns", "a0 block+10 hp-14 중독-1"},
    {"e0 업화 2", "e0 turns", "e0 hp-40"},
    {"e0 씨앗 2", "e0 hits a1 20, e0 turns",
     "a1 hp-6, e0 hp-14 씨앗-1"}, // what it sucks out heals the weakest opposite
    {"a0 재생 3", "e0 hits a0 50, a0 turns", "a0 hp-40 재생-1"},
    {"a0 비축 2", "a0 turns", "a0 ap+2 비축-2"},
    {"a0 활력 3, a0 허비 1", "a0 turns, a0 turns", "a0 ap+1 허비-1 활력-2"},
    {"a0 복어독", "a0 turns, a0 turns", "a0 hp-7 중독+1"},
    {"a0 기분나쁨, e0 표적", "a0 turns", "e0 hp-20"},
    {"e0 피흘리는심장", "e0 guards e0 5, e0 turns", "e0 ap+1 block+5 hp-20"},
    {"a0 만찬_양파, a0 방어력 5", "a0 turns", "a0 block+5"},

    // numbers
    {"a0 공격력 3", "a0 hits e0 10", "e0 hp-13"},
    {"a0 공격력 -7", "a0 hits e0 10", "e0 hp-5"},
    {"a0 공격력 -3", "e0 gives a0 공격력 -4", "a0 공격력-2"},
    {"a0 강화 1, a0 상급강화 1", "a0 hits e0 20", "e0 hp-35"},
    {"a0 유대감, a0 전우애", "a0 hits e0 10, a0 guards a1 10", "a1 block+18, e0 hp-18"},
    {"e0 무방비 1, e0 상처 4", "a0 hits e0 10", "e0 hp-18"},
    {"e0 한계 2", "a0 hits e0 10", "e0 hp-30"},
    {"a0 갑옷 4", "a0 guards a0 10, a0 guards a0 10", "a0 block+24 갑옷-4"},
    {"a0 무기력 1", "a0 guards a0 10, a0 guards a1 10", "a0 block+6, a1 block+10"},
    {"a0 동상 3", "a0 hits e0 8, a0 hits e0 20", "e0 hp-22"},
    {"a0 탑의마력 10", "a0 hits e0 50", "e0 hp-81"},

    // what keeps a hit off, or answers it
    {"a0 반격 3, a0 반사 2", "e0 hits a0 10, e0 hits a0 10, a1 hits a0 10", "a0 hp-30, e0 hp-10"},
    {"a0 반사 4", "e0 hits a0 10", "a0 hp-10, e0 hp-4"},
    {"a0 반격 3, e0 깨우침 1", "e0 hits a0 10", "a0 hp-15"},
    {"a0 철갑 10", "a0 guards a0 5, e0 hits a0 12", "a0 철갑-7"},
    {"a0 무적 1, a0 철갑 5", "e0 hits a0 50, e ends", "a0 무적-1"},
    {"a0 보호 1", "e0 hits a0 10, e0 hits a0 10", "a0 hp-10 보호-1"},
    {"a1 봉인 1", "e0 hits a1 10, a0 guards a1 10, e0 gives a1 출혈 1, e0 gives a1 한계 1", "a1 한계+1"},
    {"a0 수호자 1", "e0 hits a1 10, a1 hits a1 10", "a0 hp-10, a1 hp-10"},
    {"a0 회피 1", "e0 hits a0 10, e0 hits a0 10", "a0 hp-10 회피-1"},
    {"a0 민첩함 1", "e0 hits a0 10, e0 hits a0 10", "a0 hp-15 민첩함-1"},
    {"a1 생명연결 1, a0 생명연결 1, e0 생명연결 1", "e1 hits a0 15", "a0 hp-15, a1 hp-15, e0 hp-15"},
    {"a0 출혈 3, a0 죽음극복 2, a1 라이프포스베슬",
     "e1 hits a0 95, a0 gives a0 생명연결 1, a0 gives a1 생명연결 1, a0 gives e0 생명연결 1, a0 turns",
     "a0 ap+1 hp-100 생명연결+1 죽음극복-1 출혈-1, a1 hp-21 생명연결+1, e0 hp-21 생명연결+1"}, // 5 and the 16 beyond

    // what comes with a hit
    {"a0 칼날 2", "a0 hits e0 1, a0 hits e0 1, a0 hits e0 1", "a0 칼날-2, e0 hp-3 출혈+2"},
    {"a0 독성 1, e0 중독면역", "a0 hits e0 1", "a0 독성-1, e0 hp-1"},
    {"e0 Inv_대상흡혈 50, a0 회복불가 1", "e0 hits a0 30, e0 hits a1 30, a0 hits e0 21, a1 hits e0 21",
     "a0 hp-30, a1 hp-20, e0 hp-42"},
    {"a0 흡혈 1", "e0 hits a0 30, e0 guards e0 20, a0 hits e0 50", "a0 hp-24, e0 hp-30"},
    {"a0 충격파 1, e1 반사 5", "a0 hits e0 10", "e0 hp-10, e1 hp-10"},
    {"a0 충격파 1, e0 Inv_깊이찌르기 1, e1 반사 5", "a0 hits e0 10", "a0 hp-5, e0 hp-20, e1 hp-20"},
    {"e0 전도체, e1 전도체", "a0 hits e0 15", "e0 hp-18, e1 hp-8"}, // 15, 7, 3 and 1
    {"a0 치명 1", "a0 hits e0 10, a0 hits e0 10", "a0 치명-1, e0 hp-25"},
    {"e0 빈틈 1", "a0 hits e0 10, a0 hits e0 10, a0 hits e0 10", "e0 hp-35 빈틈-1"},
    {"e0 폭탄 2", "a0 hits e0 10", "e0 hp-70 폭탄-2"},
    {"e0 폭탄 2, e0 무적 1", "a0 hits e0 10", ""},
    {"a0 관통 1", "e0 guards e0 10, a0 hits e0 10, a0 hits e0 10", "a0 관통-1, e0 hp-10"},
    {"a0 필사의각오", "a0 hits e0 10", "a0 hp-10, e0 hp-20"},
    {"e0 낙인", "a1 hits e0 10, e0 guards e0 5, a0 hits e0 10", "e0 block+5 hp-25 낙인-1"},

    // what keeps effects off, and what turns into others
    {"a0 면역 2", "e0 gives a0 출혈 3", "a0 면역-2 출혈+1"},
    {"a0 면역 3", "e0 gives a0 출혈 2, e0 gives a0 한계 1, e0 gives a0 공격력 2", "a0 공격력+2 면역-2 한계+1"},
    {"a0 면역 1", "e0 gives a0 공격력 -2", "a0 공격력-1 면역-1"},
    {"a0 죽음극복 1, a0 면역 1", "e0 gives a0 출혈 1", ""},
    {"a0 기절 1", "e0 gives a0 혼절 2, a0 turns, e0 gives a0 기절 1", "a0 기절-1 기절저항+3"},
    {"e0 Inv_길리아_페이즈전환, e0 기절 2, e1 Inv_하킨스페이즈, e1 혼절 2", "e0 turns, e1 turns",
     "e0 기절-2, e1 혼절-2"},
    {"a0 현기증 2", "e0 gives a0 현기증 4", "a0 허비+2 현기증-2"},
    {"a0 어지러움 2", "e0 gives a0 어지러움 4", "a0 기절+1 어지러움+1"},
    {"e0 감전 2, e0 기절저항 1", "a0 gives e0 감전 1", "e0 감전-2 취약+1"},
    {"a1 이동저항 1", "e0 moves a1 0, a0 moves a0 2", ""},

    // what skills are paid with
    {"a0 수호 7, a0 행동력 2", "a0 turns", "a0 수호-3 행동력-2"},
    {"a0 마나 2, a0 분노 2", "a0 gives a0 마나 -2, a0 gives a0 분노 -2", "a0 마나-2 분노-2"},
    {"e0 주문 4", "a0 gives e0 기절 1", "e0 기절+1 주문-4"},
    {"e0 도마뱀표피 30", "e0 guards e0 10, a0 hits e0 22, a0 hits e0 18", "e0 hp-30 기절+1 도마뱀표피-30"},

    // weather
    {"a0 눈보라", "a0 turns, a0 turns, a0 turns", "a0 hp-15 동상+3"},

    // what monsters are born with
    {"e0 식물, e0 화상 1", "e0 turns", "e0 hp-14 화상-1"},
    {"e0 식물, e0 강우", "a0 hits e0 10, e0 turns", "e0 hp-5"},
    {"e0 변덕", "a0 hits e0 10, e0 turns", "e0 Inv_머쉬컬러+2 hp-10"},
    {"e0 봉오리", "e0 turns, a0 hits e0 12", "e0 hp-12 정기+13"},
    {"e0 과부하", "a0 hits e0 48, a0 hits e0 3, a0 hits e0 9", "e0 hp-60 기절+1 충전+51"},
    {"e0 과부하", "a0 hits e0 48, a0 hits e0 5, a0 hits e0 9", "e0 hp-66 광포화+1 충전+53"},
    {"e0 수확하는자, a0 포식자", "a0 hits e1 100", "a0 공격력+2, e0 영혼+10, e1 dead+1 hp-100"},
    {"e0 반응형크리스탈", "e0 guards e0 5, a0 hits e0 30", "e0 block+18 hp-7"},
    {"e0 쌍둥이, e1 쌍둥이", "a0 hits e0 40, a0 hits e1 100", "e0 hp-20 광포화+10, e1 dead+1 hp-100 쌍둥이-1"},
    {"e0 슬라임점액질", "a0 hits e0 9, e0 turns", "e0 hp-5 생기+4"},

    // the whole party, as a fight begins and on its way
    {"party Outer_돌비늘 2", "a starts, a starts", "a0 철갑+60, a1 철갑+60, party Outer_돌비늘-2"},
    {"party Outer_정체불명의고기 3", "a starts", "a1 역겨움+2, party Outer_정체불명의고기-1"},
    {"party Outer_복어독 1", "a starts, a starts", "a0 독성+3 맹독성+1 복어독+1, party Outer_맹독성+1 Outer_복어독-1"},
    {"party Outer_지옥사우나 1", "e0 gives a0 더위 1, a0 gives e0 더위 1", "e0 더위+1"},
    {"party Outer_결림 3", "party gets Outer_상쾌함 5", "party Outer_결림-3 Outer_상쾌함+2"},
    {"party Outer_결림 3", "party gets Outer_상쾌함 3", "party Outer_결림-3"},
    {"party Outer_결림 3", "party gets Outer_상쾌함 1", "party Outer_결림-1"},
    {"", "party gets Outer_암전 1", "a0 암전+1, a1 암전+1, e0 암전+1, e1 암전+1, party Outer_암전+1"},
    {"party Outer_공격력증가 2", "a starts", "a0 공격력+2"},
    {"party Outer_Inv_탑의마력, party Outer_Inv_강력한탑의마력", "a starts",
     "e0 Inv_강력한탑의마력+1 hp+30, e1 Inv_강력한탑의마력+1 hp+30"},
    {"party Outer_Inv_회로각인 3", "a starts, a starts", "a0 전류+6, party Outer_Inv_회로각인-3"},
    {"party Outer_Con_도망 2", "a starts", "e0 도망+3, e1 도망+3, party Outer_Con_도망-2"},
    {"party Outer_Inv_금화계약스택 50", "party earns 30, party earns 30", "party Outer_Inv_금화계약스택-50 gold+10"},
    {"e0 금광 30", "a0 hits e0 20", "e0 hp-20 금광-20, party gold+20"},

    // titles
    {"e0 쑥쑥자라는", "e0 turns, e0 turns, e0 turns, e0 turns, e0 turns, e0 turns",
     "e0 Inv_쑥쑥자라는+6 거인+1 공격력+12 도발+1 방어력+12"},
    {"e0 완강한, e0 철갑 5", "e0 guards e0 10, a0 hits e0 100", "e0 hp-30 철갑-5"},
    {"e0 탄력적인, e0 출혈 2", "a0 hits e0 15, e0 turns", "e0 block+7 hp-29 출혈-1"},
    {"a1 비명지르는", "e0 hits a1 100", "a1 dead+1 hp-100 비명지르는-1, e0 hp-20 메스꺼움+1, e1 hp-20 메스꺼움+1"},
    {"e0 불사의, e1 불사의", "a0 hits e0 100, a0 hits e1 100", "e0 hp-100, e1 hp-100"},
};

// The snapshot is taken after Have(), so the effects a row starts with are no change in
// themselves. The checks don't stop the test, and the trace names the row, so one run shows all
// rows that fail.
TEST_F(Effects, DoWhatTheySay)
{
	for(const Case &each : cases) {
		SCOPED_TRACE(std::string(each.effects) + ": " + each.happens);
		StandReady();
		Have(each.effects);
		const Numbers before = Count();
		Happen(each.happens);
		EXPECT_EQ(Changes(before), each.changes);
	}
}

// In the table the hero is in focus when such hits land; here nobody is, and the effect has to tip
// over all the same. There a charge of 51 ended in 기절 and one of 53 in 광포화, so the 60 of this
// single hit lies beyond both.
TEST_F(Effects, MayOverloadBetweenTwoTurns)
{
	Have("e0 과부하");
	Instance::_isAllyTurn = true;
	Instance::_focusedCharacter = nullptr;
	Happen("a0 hits e0 60");
	EXPECT_TRUE(At("e0").HasEffect(EffectID::광포화));
}

// It comes over everybody, but elites and bosses are fought in fair weather.
TEST_F(Effects, WeatherIsForAll)
{
	월드::SetFloor(2);
	환경::SpendTurn(8);
	for(const TileType tile : {TileType::Monster, TileType::EliteMonster}) {
		StandReady();
		Have("party Outer_강우");
		// The tile is changed in the set that is already being fought, after the effect was given
		// and before the snapshot, so the kind of fight is the only difference between the two
		// passes.
		월드::currentCombatSet()->tileType = tile;
		const Numbers before = Count();
		Happen("a starts");
		EXPECT_EQ(Changes(before), tile == TileType::Monster ? "a0 강우+1, a1 강우+1, e0 강우+1, e1 강우+1" : "");
	}
}

// The strengthening is due at the check before the fight and must not come again when the fight
// starts. Both comparisons use the same first snapshot, so a second helping would show as twice
// the life and two stacks.
TEST_F(Effects, WhomTheTowerStrengthensLooksSoBeforeTheFight)
{
	월드::SetFloor(6);
	Have("party Outer_Inv_탑의마력");
	const Numbers before = Count();
	const char *stronger = "e0 Inv_탑의마력+1 hp+80, e1 Inv_탑의마력+1 hp+80";
	Bus::CallOn전투시작전_배틀이벤트체크();
	EXPECT_EQ(Changes(before), stronger);
	Happen("a starts");
	EXPECT_EQ(Changes(before), stronger);
}

// Whom a blow at somebody reaches, and what it costs the one who drew it.
TEST_F(Effects, TauntsOutbidEachOther)
{
	// A blow by e0 is meant for one place, lands on the taker, and costs whoever drew it the
	// price. In the first row it is meant for a1, a0 draws it with 도발 2, and one of the two stacks
	// is gone. An empty price means that nothing was used up.
	const struct {
		const char *effects, *at, *taker, *price;
	} taunts[] = {
	    {"a0 도발 2", "a1", "a0", "a0 도발-1"},
	    {"a1 도발 2", "a0", "a0", ""}, // only for itself and those behind it
	    {"a1 결투 1, e0 결투 1, a0 도발 1", "a0", "a1", ""},
	    {"a1 결투 1, a0 도발 1", "a1", "a0", "a0 도발-1"}, // the attacker is in no duel
	    {"a0 도발 1, a0 요새 1", "a0", "a0", ""},
	    {"a1 표적 1, a0 도발 1", "a1", "a0", "a0 도발-1"},
	    {"a1 표적 1", "a0", "a1", ""},
	    {"e0 당황 1, a1 표적 1", "a0", "a1", ""},
	};
	for(const auto &taunt : taunts) {
		SCOPED_TRACE(std::string(taunt.effects) + " at " + taunt.at);
		StandReady();
		Have(taunt.effects);
		const Numbers before = Count();
		// The skill is only handed to the signals and never carried out, so nobody is hurt and the
		// price shows nothing but what the drawing of the blow has cost.
		const Ref<Data_Skill> skill = Data_Skill::Create(SkillID::Warrior_공격);
		const Ref<Data_CombatTarget> target = new Data_CombatTarget(&At(taunt.at));
		// The first signal may put somebody else into the target, and the second tells that the
		// skill is now used. The target is looked at in between, since choosing it and paying for
		// it are two separate steps.
		Bus::CallOn스킬사용할예정(&At("e0"), skill.get(), target.get());
		EXPECT_EQ(target->singleTarget, &At(taunt.taker));
		Bus::CallOn스킬사용(&At("e0"), skill.get(), target.get());
		EXPECT_EQ(Changes(before), taunt.price);
	}
}

// Else whoever is called would stand where somebody stands already.
TEST_F(Effects, PanicLeavesAnEmptyPlaceEmpty)
{
	// The target is a place and not a person: only 0 and 1 are taken on the enemy's side, so 2 is
	// free. However confused the user may be, the place has to stay as chosen and nobody may be
	// put into the target.
	Have("e0 당황 1");
	const Ref<Data_Skill> skill = Data_Skill::Create(SkillID::Warlock_역천의비술);
	const Ref<Data_CombatTarget> target = new Data_CombatTarget(CharacterSide::Enemy, 2);
	Bus::CallOn스킬사용할예정(&At("e0"), skill.get(), target.get());
	EXPECT_EQ(target->singleTarget, nullptr);
	EXPECT_EQ(target->targetIndex, 2);
}

TEST_F(Effects, MoreLifeIsFeltAtOnceAndSaved)
{
	Data_Character *hero = 캐릭터::PlayerCharacter();
	// From the hundred of the fixture this leads to 130, and the later -10 to 120. As she was at
	// full life by then, the current life has to come down together with the maximum.
	캐릭터::전역효과::최대생명력영구증가(30);
	EXPECT_EQ(hero->최대생명력(), 130);
	hero->SetFullHP();
	캐릭터::전역효과::최대생명력영구증가(-10);
	EXPECT_EQ(hero->최대생명력(), 120);
	EXPECT_EQ(hero->현재생명력, 120);

	hero->SetHP(95); // more than she was born with
	SaveAll_기본상태();
	LoadLastCampaign();
	// Loading builds the party anew, so the old pointer must not be used any more. The base value
	// comes from the character again and is no longer the hundred of the fixture, hence the
	// comparison with the base plus 20, which is 30 less 10.
	hero = 캐릭터::PlayerCharacter();
	EXPECT_EQ(hero->최대생명력(), hero->최대생명력_Default + 20);
	EXPECT_EQ(hero->현재생명력, 95);
}

// Whatever takes it off, and at whatever moment of a turn: from then on it does nothing more.
TEST_F(Effects, DoNothingOnceTheyAreGone)
{
	// The moments of a turn in the order in which they come. They are held one by one so that each
	// can be fired alone, with a removal in the middle of it.
	Event<Data_Character *> *const stages[] = {&Bus::on개별턴시작전처리_캐릭터재배치시점,
	                                           &Bus::on개별턴시작전처리,
	                                           &Bus::on개별턴시작전처리_기력페널티부여시점,
	                                           &Bus::on개별턴시작_선처리시점,
	                                           &Bus::on개별턴시작_효과적용시점,
	                                           &Bus::on개별턴시작_효과회수시점,
	                                           &Bus::on개별턴시작_효과부여시점,
	                                           &Bus::on개별턴시작_효과처리완료시점,
	                                           &Bus::on개별턴종료_효과적용전시점,
	                                           &Bus::on개별턴종료_효과적용시점,
	                                           &Bus::on개별턴종료_효과회수시점,
	                                           &Bus::on개별턴종료_효과부여시점};
	for(const EffectRow *row : Members<EffectRow>::List()) {
		if(Has(row->properties, EffectProperty::고유특성))
			continue; // nothing takes these off
		StandReady();
		for(std::size_t stage = 0; stage < std::size(stages); ++stage) {
			SCOPED_TRACE(std::string(NameOf(row->id)) + " at stage " + std::to_string(stage));
			Numbers without;
			// It has to be listening before the effect is added, so that it is told first and
			// takes the effect away while the effect's own answer to the same signal is still to
			// come.
			const Ref<Listener> first = new Listener; // to hear of it
			first->On(*stages[stage], [&without, row](Data_Character *who) {
				who->effectList.TryRemoveEffect(row->id);
				// Counted after the removal and inside the signal: what the removal itself changes
				// is allowed, and only what happens from then on is compared.
				without = Count();
			});
			At("a0").effectList.TryAddEffect(*Effect::GetNewEffect(row->id, 3));
			(*stages[stage])(&At("a0"));
			// It must go before the snapshot it refers to does, and it would otherwise take the
			// effect off again at a later stage.
			first->Disable();
			EXPECT_EQ(Changes(without), "");
		}
	}
}

// Bleeding has brought her to death's door, where she has shaken off the rest.
TEST_F(Effects, ThatWereShakenOffDontKill)
{
	// Raises the chance of surviving at death's door by a hundred, so that the outcome doesn't
	// depend on luck. With five points of life the first loss is enough to bring her there, and
	// the effects that come after it in the same turn are the ones under test.
	const Ref<Listener> luck = new Listener;
	luck->On(Bus::onCalc데들리, [](ActiveEntity *, int, DataEntity *chance) { chance->Add추가량(100); });
	Have("a0 출혈 3, a0 화상 3, a0 중독 3, a0 씨앗 3");
	At("a0").현재생명력 = 5;
	Happen("a0 turns");
	luck->Disable();
	EXPECT_FALSE(At("a0").IsDead());
	EXPECT_TRUE(At("a0").HasEffect(EffectID::죽음극복));
}

// What leaps to and fro runs dry, even if every hit is made a little worse.
TEST_F(Effects, HalveWhatTheyPassOn)
{
	// Each hit gains one before it lands, and half of the result leaps across, rounded down. The
	// 15 becomes 16 on e0, its half 8 becomes 9 on e1, then 4 becomes 5, 2 becomes 3, and 1
	// becomes 2 on e0, where it ends. Were the gain enough to make up for the halving, the two
	// would go on hitting each other for ever.
	Have("e0 전도체, e1 전도체");
	const Ref<Listener> edge = new Listener;
	edge->On(Bus::on피해입을예정, [](ActiveEntity *hit, int index) { hit->GetData(index)->Add증가량(1); });
	Happen("a0 hits e0 15");
	edge->Disable();
	EXPECT_EQ(At("e0").현재생명력, 100 - 16 - 5 - 2);
	EXPECT_EQ(At("e1").현재생명력, 100 - 9 - 3);
}

// Some pay with their life for others, some lose what others lose. None of them leads back to where it began.
TEST_F(Effects, PassOnALossOnce)
{
	// Gives the effects to three characters, deals the victim more than its life, and tells
	// whether anybody else has lost life over it. It also checks on each call that none of the
	// others has died, so calling it is a test even where the answer is ignored.
	const auto isFeltByOthers = [this](std::initializer_list<EffectID> effects, std::string_view victim) {
		StandReady();
		At("a0").ClearDispose();                 // she may have died of the one before
		Have("a0 죽음극복 1");                   // no luck
		// References are kept because a character may no longer be found at its place after the
		// blow.
		std::vector<Ref<Data_Character>> others; // some are scattered by it
		for(const std::string_view place : {"a0", "a1", "e0"}) {
			Data_Character &who = At(place);
			for(const EffectID id : effects)
				who.effectList.TryAddEffect(*Effect::GetNewEffect(id, 1));
			// The base is raised only after the effects are in place, so the maximum has to be
			// worked out again before the life is set. With 1000 points a loss that is passed on
			// once is easily survived, while one that goes round in circles is not.
			who.최대생명력_Default = 1000;
			who.RefreshMaxHP();
			who.현재생명력 = place == victim ? 10 : 1000;
			if(place != victim)
				others.emplace_back(&who);
		}
		Happen("e1 hits " + std::string(victim) + " 20");
		Bus::CallOn전투행동(others[0].get()); // when debts are paid
		for(const Ref<Data_Character> &each : others)
			EXPECT_GT(each->현재생명력, 0) << each->ToString() << " has died of it";
		return std::ranges::any_of(others, [](const auto &each) { return each->현재생명력 < 1000; });
	};
	for(const std::string_view victim : {"a0", "a1"}) {
		std::vector<EffectID> felt;
		for(const EffectRow *row : Members<EffectRow>::List())
			if(isFeltByOthers({row->id}, victim))
				felt.push_back(row->id);
		// Without enough effects that pass something on, the pairs below would be few or none and
		// the test would succeed without having tried anything.
		EXPECT_GE(felt.size(), 3u);
		for(const EffectID one : felt)
			for(const EffectID other : felt) {
				// Every effect is paired with every other in both orders, and with itself as well:
				// three of them make nine pairs. The order counts, since it decides which one is
				// added first.
				SCOPED_TRACE(std::string(NameOf(one)) + " and " + std::string(NameOf(other)));
				isFeltByOthers({one, other}, victim);
			}
	}
}

// One of each kind, gone with its last stack, and back as it was saved.
TEST_F(Effects, StackInTheirList)
{
	EffectList list(nullptr);
	// Adds or takes away, then returns the whole list as it would be saved: number and amount of
	// each effect, joined by commas in the order in which they came.
	const auto change = [&](bool give, EffectID id, int amount) {
		const Ref<Effect> effect = Effect::GetNewEffect(id, amount);
		give ? list.TryAddEffect(*effect) : list.TryCollectEffect(*effect);
		return list.Serialize();
	};
	using enum EffectID;
	EXPECT_EQ(change(true, Outer_피냄새, 3), "10003_3");
	EXPECT_EQ(change(true, Outer_피냄새, 2), "10003_5");
	EXPECT_EQ(change(true, Outer_강우, 7), "10003_5,10000_1"); // without stacks
	EXPECT_EQ(change(true, Outer_탈진, 0), "10003_5,10000_1");
	EXPECT_EQ(change(false, Outer_공격력증가, 2), "10003_5,10000_1,40000_-2"); // may go below zero
	EXPECT_EQ(change(false, Outer_강우, 1), "10003_5,40000_-2");
	// Taking nine from five ends at nothing, not at minus four: only some effects may go below
	// zero.
	EXPECT_EQ(change(false, Outer_피냄새, 9), "40000_-2");
	// An effect that stood at minus two is gone once it gets back to zero, so the list holds no
	// entries without an amount.
	EXPECT_EQ(change(true, Outer_공격력증가, 2), "");

	const std::string saved = "10016_2,10000_1,40001_-3";
	// An empty entry and an unknown number are passed over. The second entry for 10016 changes
	// nothing either: it stays at 2 and becomes neither 5 nor 7.
	list.Deserialize(Split(saved + ",,77777_1,10016_5", ','));
	EXPECT_EQ(list.Serialize(), saved);
	list.Clear(false);
}

// Whatever it is, a fight goes on around it, and nothing of it is left behind.
TEST_F(Effects, EachComesAndGoes)
{
	std::string failures;
	// Whatever is logged above or below plain information is gathered during all the fights and
	// judged once at the end.
	const auto listening = engine::ListenToLog([&](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failures += std::string(text) + '\n';
	});
	const auto withoutRow = [](EffectID id) { return !Members<EffectRow>::Find(id); };
	// Identifiers without a row are skipped by the loop, so their number is limited here;
	// otherwise a table that failed to load would leave nothing to try and the test would succeed.
	EXPECT_LE(std::ranges::count_if(MembersOf<EffectID>(), withoutRow), 8);

	for(const EffectID id : MembersOf<EffectID>()) {
		if(withoutRow(id))
			continue;
		const std::string name(NameOf(id));
		for(const std::string carrier : {"a0", "a1", "e0"}) {
			SCOPED_TRACE(carrier + ' ' + name);
			StandReady();
			const bool isPartys = name.starts_with("Outer_");
			Have((isPartys ? "party " : carrier + ' ') + name + " 2");
			// The party's list was emptied by StandReady(), so the effect just given is the last
			// one in it. The reference kept here also allows the effect to be examined after it
			// has been taken away.
			const Ref<Effect> effect = isPartys ? 캐릭터::전역효과::ReadOnlyList().back() : At(carrier).GetEffect(id);
			// Stops the test instead of going on, because everything below uses the effect.
			ASSERT_TRUE(effect && effect->IsEnabled());
			// The result doesn't matter; it is called so that a complaint in the log would be
			// noticed.
			effect->GetAdditionalTooltipValue();
			// Names and descriptions are demanded only of effects that a player can get to see.
			if(effect->ShowAtUI() || effect->is고유특성() || effect->is타이틀효과()) {
				for(const std::string &text : {Key::GetNameKey(id), Key::GetDescriptionKey(id)})
					EXPECT_TRUE(Global_DataSheetLoader::Instance().HasTextKey(text)) << text;
				EXPECT_EQ(effect->ToString(), EnumExtension::DataSheetName(id));
			}
			// A round in which both sides begin, act and end, so that the effect is met by turns,
			// blows, healing, block and other effects. The two hits of 60 come last, since they
			// may well kill and steps of the dead are dropped.
			Happen("a starts, a begins, a0 turns, a1 turns, a0 attacks e0, a0 guards a1 5, e0 hits e0 5, a ends");
			Happen("e begins, e0 turns, e1 turns, e0 attacks a1, e0 heals e0 5, a0 heals a0 5, e0 gives a1 출혈 1");
			Happen("e0 gives e0 기절 1, a0 gives e0 화상 1, e1 attacks a0, e ends, a begins, e1 hits a1 60, a0 hits e0 "
			       "60");
			Bus::CallOn전투종료();
			for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
				for(const Ref<Data_Character> &who : Master_Combat::Datas::GetSameSideAll(side))
					if(who)
						who->effectList.Clear(false);
			if(isPartys)
				캐릭터::전역효과::Delete효과(id);
			EXPECT_FALSE(effect->IsEnabled());
			// The reference held by this test must be the only one left. A higher number would
			// mean that a list or a listener still holds on to the effect after the fight.
			EXPECT_EQ(effect->use_count(), 1u);
		}
	}
	EXPECT_EQ(failures, "");
}

}
