// How a careful player fights, whatever their class: sees what the others are about to do, looks at what each skill
// would do against it, as the game says it beforehand, and takes what is worth most for its action points. Worth is
// counted in points: one point of damage, block or healing is one, and everything else has a price.
#pragma once

#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/enum_names.h"
#include "core/ids/consumable_id.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "events/in_world_events.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/combat_position.h"
#include "run/combat_set.h"
#include "run/combat_target.h"
#include "skills/skill.h"
#include "skills/skill_set.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <numeric>
#include <optional>
#include <string>
#include <tuple>
#include <utility>

class Tactics {
public:
	struct Choice {
		Ref<Data_Skill> skill; // null for nothing that would be worth it
		Ref<Data_CombatTarget> target;
		float worth = 0.5f; // for each action point; less isn't worth a finger
	};

	void Act(Data_Character &who)
	{
		BeginRound();
		if(round >= 100) { // neither side can hurt the other any more
			isStalemate = true;
			Master_Combat::GlobalCommand::SetForceCombatEnd(false);
			return who.HandleAction_Stay(), Global_GraphicInterpreter::CancelWait();
		}
		if(UseItem(who))
			return;
		const Choice best = Choose(who);
		if(!best.skill)
			return who.HandleAction_Stay(), Global_GraphicInterpreter::CancelWait();
		who.HandleAction(best.skill.get(), best.target.get());
	}

	// The best use of a skill. It counts as made.
	Choice Choose(Data_Character &who)
	{
		BeginRound();
		Look(who);
		Choice best;
		const auto skills =
		    who.전투스킬셋 ? who.전투스킬셋->GetAvailableActiveSkills() : std::vector<Ref<Data_Skill>>();
		for(const Ref<Data_Skill> &skill : skills)
			if(skill->id() != SkillID::Share_이동 && uses[skill->id()] < 4 && skill->UsableNow())
				Consider(*skill, who, best);
		StepAside(who, best);
		if(!best.skill && std::ranges::all_of(uses, [](const auto &use) { return use.second == 0; }))
			GoCloser(who, best);
		if(best.skill) {
			++uses[best.skill->id()];
			if(tells)
				Tell(best, who);
		}
		return best;
	}

	bool isStalemate = false; // of any fight so far
	// Says on the error output what is done, and who stands there: to see why a fight goes as it does.
	bool tells = std::getenv("TELL") != nullptr;

private:
	void BeginRound()
	{
		if(Master_Combat::Datas::TurnCount() != round) {
			round = Master_Combat::Datas::TurnCount();
			uses.clear();
		}
	}

	using Fields = std::array<std::array<float, 3>, 2>;

	void Tell(const Choice &choice, const Data_Character &who) const
	{
		std::string field;
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(side)) {
				field += " | " + std::string(NameOf(each->characterID())) + ' ' + std::to_string(each->현재생명력) +
				         '+' + std::to_string(each->현재방어도);
				for(const Ref<Effect> &effect : each->effectList.All())
					if(effect->ShowAtUI())
						field += ' ' + effect->ToString() + ' ' + std::to_string(effect->EffectAmount());
			}
		std::fprintf(stderr, "round %d, %d points: %s %.1f%s\n", round, who.현재행동력,
		             std::string(NameOf(choice.skill->id())).c_str(), choice.worth, field.c_str());
	}

	static std::size_t SideOf(const Data_Character &who) { return who.characterSide == CharacterSide::Ally ? 0 : 1; }

	// What an action point is worth to the party, how hard the others will hit, and how long it will last.
	void Look(Data_Character &who)
	{
		using Datas = Master_Combat::Datas::Characters;
		point = 10 + 0.045f * static_cast<float>(std::min(Global_CampaignData::스킬트리::누적소모SP(), 330));
		const Datas foes = Master_Combat::Datas::GetSameSideAvailable(who.상대진영());
		const Datas friends = Master_Combat::Datas::GetSameSideAvailable(who.characterSide);
		float life = 0;
		for(const Data_Character *each : foes)
			life += static_cast<float>(each->현재생명력 + each->현재방어도);
		// Whoever only defends themselves never comes home.
		patience = round < 12 ? 1 : std::max(0.1f, 1 - 0.12f * static_cast<float>(round - 11));
		rest = patience * std::clamp(life / (2.5f * point * static_cast<float>(friends.size())) / 4, 0.15f, 1.2f);
		acting = &who;
		yetToAct = 3 * static_cast<float>(who.characterOrder); // who is at the back begins
		strikes = {};
		taunting = nullptr;
		drawn = 0;
		weights = {};
		if(who.characterSide == CharacterSide::Enemy)
			return;
		for(const Data_Character *each : friends) {
			weights[each->characterOrder] = usualWeights[each->characterOrder];
			if(!taunting && DrawnBy(*each) > 0) {
				taunting = each;
				drawn = DrawnBy(*each);
			}
		}
		for(Data_Character *foe : foes)
			Expect(*foe, friends);
	}

	static constexpr std::array usualWeights{12.f, 6.f, 2.f}; // of our places: the front is hit most

	// What one of the others will do in its next turn.
	struct Strike {
		std::array<float, 3> damage{}; // to each of us, if it hits
		float all = 0;                 // on average
		int marks = 0, reach = 0;
	};

	// What one of the others will do to each of us, as far as it can be seen: those who are stunned do nothing, who has
	// gathered strength does the worst they can, and where a place is marked it comes down.
	void Expect(Data_Character &foe, const Master_Combat::Datas::Characters &friends)
	{
		if(foe.Is행동불가상태이상() || !foe.전투스킬셋)
			return;
		const bool isCharged = foe.row.cost && foe.GetEffectValue(*foe.row.cost) > 1;
		const int marks = Marks(foe);
		Data_Skill *skill = nullptr;
		for(const Ref<Data_Skill> &each : foe.전투스킬셋->GetAvailableActiveSkills())
			if(each->UseDamagePrediction() &&
			   (!skill || ((marks || isCharged) && each->MajorMaxDamage() > skill->MajorMaxDamage())))
				skill = each.get();
		if(!skill)
			return;
		Strike &strike = strikes[foe.characterOrder];
		strike.marks = marks;
		strike.reach = skill->range();
		for(Data_Character *each : friends) {
			DataEntity damage = DataEntity::피해량((skill->MajorMinDamage() + skill->MajorMaxDamage()) / 2);
			skill->Calc스킬자체로직(&foe, each, &damage);
			if(!damage.Has(DataEntity::고정수치))
				Bus::CallOnCalc피해량예측(&foe, each, skill, &damage);
			strike.damage[each->characterOrder] = static_cast<float>(damage.FinalValue());
		}
		for(Data_Character *each : friends)
			strike.all += strike.damage[each->characterOrder] * Chance(strike, *each, each->characterOrder);
	}

	// That it hits somebody who stands there.
	float Chance(const Strike &strike, const Data_Character &who, int place) const
	{
		if(strike.marks)
			return strike.marks & Global_CombatPositionHelper::ToPosition(who.characterSide, place) ? 1 : 0;
		if(strike.reach == 6)
			return 1;
		const auto from = [this](int first) { return std::accumulate(weights.begin() + first, weights.end(), 0.f); };
		const float usual = usualWeights[place];
		const float share = usual / (from(0) - weights[who.characterOrder] + usual);
		if(!taunting || place < taunting->characterOrder) // who taunts covers those behind
			return share;
		return (1 - drawn) * share + (taunting == &who ? drawn * from(taunting->characterOrder) / from(0) : 0);
	}
	// The share of the blows that come to those who taunt: each taunt is good for one, a guardian takes them all.
	static float DrawnBy(const Data_Character &who, int moreTaunts = 0)
	{
		if(who.HasEffect(EffectID::수호자))
			return 1;
		const int blows = std::max(1, Master_Combat::Datas::AvailableCount(CharacterSide::Enemy));
		return std::min(1.f, static_cast<float>(who.GetEffectValue(EffectID::도발) + moreTaunts) /
		                         static_cast<float>(blows));
	}

	// The places on our side that are marked on the field.
	static int Marks(const Data_Character &foe)
	{
		using enum EffectID;
		int marks = 0;
		for(const EffectID each :
		    {Inv_라슬_포식대상, Inv_라슬짭퉁_포식대상, Inv_고쿠족주술사_커스스트라이크, Inv_지각변동, Inv_주문외우기})
			marks |= foe.GetEffectValue(each);
		if(foe.characterID() == CharacterID::Deeroth)
			marks |= foe.GetEffectValue(Inv_카운트용공용);
		return marks;
	}

	// What somebody has left after the next turn of the others, on average, and what that is worth.
	float Safety(Data_Character &who, float life, float armour, int place) const
	{
		const bool isHero = &who == Global_CampaignData::캐릭터::PlayerCharacter();
		const float most = static_cast<float>(who.최대생명력());
		float safety = 0, chances[3];
		for(int foe = 0; foe < 3; ++foe)
			chances[foe] = Chance(strikes[foe], who, place);
		for(int hits = 0; hits < 8; ++hits) {
			float chance = 1, left = armour;
			for(int foe = 0; foe < 3; ++foe) {
				const bool isHit = hits & 1 << foe;
				chance *= isHit ? chances[foe] : 1 - chances[foe];
				left -= isHit ? strikes[foe].damage[who.characterOrder] : 0;
			}
			if(chance <= 0)
				continue;
			left = life + std::min(left, 0.f);
			safety += chance * (left > 0 ? left + std::min(left, 0.5f * most) : -most);
		}
		return (isHero ? 1.f : 0.7f) * safety;
	}

	// Null for those who can't.
	static Ref<Data_Skill> Walk(const Data_Character &who)
	{
		if(!who.전투스킬셋 || !who.전투스킬셋->HasSkill(SkillID::Share_이동))
			return nullptr;
		const Ref<Data_Skill> walk = who.전투스킬셋->GetSkill(SkillID::Share_이동);
		return walk->UsableNow() ? walk : nullptr;
	}

	// Whoever stands there, or the empty place.
	static Ref<Data_CombatTarget> TargetAt(CharacterSide side, int place)
	{
		Data_Character *there = Master_Combat::Datas::GetIfAvailable(side, place);
		return there ? new Data_CombatTarget(there) : new Data_CombatTarget(side, place);
	}

	// For those who reach nobody from where they stand.
	static void GoCloser(Data_Character &who, Choice &best)
	{
		const Ref<Data_Skill> walk = Walk(who);
		const int place = who.characterOrder - 1;
		if(!walk || place < 0)
			return;
		best.skill = walk;
		best.target = TargetAt(who.characterSide, place);
	}

	// Out of a place that is marked, or behind somebody who can take more.
	void StepAside(Data_Character &who, Choice &best) const
	{
		const Ref<Data_Skill> walk = Walk(who);
		if(!walk)
			return;
		const auto safety = [this](Data_Character &each, int place) {
			return Safety(each, static_cast<float>(each.현재생명력), Armour(each), place);
		};
		for(const int place : {who.characterOrder - 1, who.characterOrder + 1}) {
			if(place < 0 || place > 2)
				continue;
			Data_Character *there = Master_Combat::Datas::GetIfAvailable(who.characterSide, place);
			float worth = safety(who, place) - safety(who, who.characterOrder);
			if(there)
				worth += safety(*there, who.characterOrder) - safety(*there, place);
			worth /= 2 * static_cast<float>(std::max(1, walk->costAP()));
			if(worth > best.worth)
				best = {walk, TargetAt(who.characterSide, place), worth};
		}
	}

	void Consider(Data_Skill &skill, Data_Character &who, Choice &best)
	{
		using Type = CombatSelectConstraint::Type;
		const CombatSelectConstraint aim = skill.GetSelectConstraint();
		const float stacks = Stacks(skill.additionalCost(), who) + Stacks(skill.secondAdditionalCost(), who);
		const auto offer = [&](const Ref<Data_CombatTarget> &target) {
			if(const std::optional<float> worth = WorthUnseen(skill, who)) {
				if(*worth > best.worth)
					best = {&skill, target, *worth};
				return;
			}
			const int points = who.현재행동력;
			const ActiveEntity::Node action = skill.BuildAction(&who, target.get());
			const int spent = points - who.현재행동력; // by those that take all there are
			who.현재행동력 = points;
			if(!action)
				return;
			const float cost = std::max(0.7f, static_cast<float>(skill.costAP() + spent)) + stacks;
			harm = {};
			spare = std::max(0.f, static_cast<float>(points - skill.costAP() - spent));
			float worth = (Worth(*action) * (1 + Repeats(skill.id(), who)) + Later(skill, who, *target)) / cost;
			if(uses[skill.id()] > 0 && !skill.UseDamagePrediction())
				worth *= 0.5f;
			if(worth > best.worth)
				best = {&skill, target, worth};
		};
		if(aim.type == Type::SelectSide) {
			for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy}) {
				const auto members = Master_Combat::Datas::GetSameSideAvailable(side);
				if(std::ranges::any_of(members, [&](Data_Character *each) {
					   return aim.isSelectable(&who, each, each->characterOrder, side);
				   }))
					offer(new Data_CombatTarget(side));
			}
		} else if(aim.type == Type::SelectSingle) {
			for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
				for(int place = 0; place < 3; ++place)
					if(aim.isSelectable(&who, Master_Combat::Datas::GetIfAvailable(side, place), place, side))
						offer(TargetAt(side, place));
		} else {
			offer(new Data_CombatTarget(&who));
		}
	}

	// These do something as soon as they are looked at, so that their worth has to be known. What sends a friend away
	// or takes a life is left alone.
	std::optional<float> WorthUnseen(Data_Skill &skill, Data_Character &who) const
	{
		using enum SkillID;
		if(skill.Has(SkillProperty::위치를랜덤으로섞는스킬임))
			return 0.9f * point;
		switch(skill.id()) {
		case 엘리멘탈래빗소환:
		case 작은악마소환:
		case 고대골렘소환:
		case 윙슬라임소환:
		case 펌킨롬소환:
		case Magister_골렘소환_알파:
		case Summoner_골렘소환_베타:
		case Summoner_골렘소환_감마:
		case Warlock_역천의비술:
		case Paladin_크루세이드:
		case ArchMage_타임스톱:
		case ArchMage_블리자드:
		case Druid_신령강림:
			return 0.9f * point;
		case Druid_알프헤임:
			return 1.5f * point;
		case ArchKnight_명상:
			return 0.6f * point;
		case Mage_마나집중: { // all that is left of the turn, for block and mana
			const float points = std::max(1.f, static_cast<float>(who.현재행동력));
			return Block(static_cast<float>(skill.Value(0)), who) / points + 0.3f * point;
		}
		case Mage_텔레포트:
		case Summoner_긴급전송:
		case Warlock_새크리파이스:
		case ForestSpirit_강림해제:
		case Elf_정신연결:
		case ChaosAngel_카오스퍼니쉬먼트:
			return 0.f;
		case Maid_비상품꺼내기: // into a full bag: the player is asked what is to go
		case G_포션연성:
			if(!Global_CampaignData::소모품::HasEmptySlot())
				return 0.f;
			return std::nullopt;
		default:
			return std::nullopt;
		}
	}

	// Blows that bring others are only looked at one by one, as they fall: how many more will come.
	static float Repeats(SkillID id, const Data_Character &who)
	{
		using enum SkillID;
		const auto stacks = [&who](EffectID effect) { return static_cast<float>(who.GetEffectValue(effect)); };
		switch(id) {
		case Mage_매직미사일:
			return std::min(stacks(EffectID::마나), 3.f);
		case Mage_체인라이트닝:
			return stacks(EffectID::마나) * 0.7f;
		case Warlock_다크스피어:
			return stacks(EffectID::어둠원소);
		case Reaper_그림리퍼:
			return std::max(stacks(EffectID::영혼) / 5 - 1, 0.f) * 0.7f; // each is weaker than the one before
		case Engineer_무차별난사:
			return 4 + 2 * stacks(EffectID::Inv_무차별난사사용수);
		case Ranger_엄폐사격:
			return 1;
		default:
			return 0;
		}
	}

	// What comes down in the next turn, or goes on from turn to turn.
	float Later(Data_Skill &skill, Data_Character &who, const Data_CombatTarget &target) const
	{
		using enum SkillID;
		const auto falls = [&](EffectID mark, float share) {
			return who.HasEffect(mark) ? 0.f : share * static_cast<float>(skill.Value(1) + skill.Value(2)) / 2;
		};
		const auto tends = [&] { // whoever stays there has some of it back in each turn
			Data_Character *there = Master_Combat::Datas::GetIfAvailable(target.targetSide, target.targetIndex);
			const int place = Global_CombatPositionHelper::ToPosition(target.targetSide, target.targetIndex);
			const bool isNew = there && !(who.GetEffectValue(EffectID::Inv_힐링필드) & place);
			return isNew ? rest * skill.Percent(0) * static_cast<float>(there->최대생명력()) : 0.f;
		};
		switch(skill.id()) {
		case Sorcerer_아이스버그:
			return falls(EffectID::Inv_아이스버그, 0.9f);
		case ArchMage_메테오:
			return falls(EffectID::Inv_메테오, 1.5f); // the others have a share
		case Mage_힐링필드:
		case Druid_생츄어리:
			return tends();
		case ForestSpirit_스피릿블래스트:
			return static_cast<float>(who.GetEffectValue(EffectID::신령불) * (skill.Value(0) + skill.Value(1))) / 2;
		case Druid_흡혈수_만개: {
			const int seeds = target.singleTarget ? target.singleTarget->GetEffectValue(EffectID::씨앗) : 0;
			return 3.5f * static_cast<float>(seeds * (seeds + 1));
		}
		default:
			return 0;
		}
	}

	// Who has plenty can spend.
	static float Stacks(const SkillCost &cost, const Data_Character &who)
	{
		if(!cost.effect)
			return 0;
		const float price = who.GetEffectValue(*cost.effect) > 5 ? 0.08f : 0.2f;
		return price * static_cast<float>(std::min(cost.amount, 6));
	}

	float Worth(ActiveEntity &action)
	{
		float worth = 0;
		for(int i = 0; i < action.EventCount(); ++i) {
			if(const DataEntity *datum = action.GetData(i))
				if(Data_Character *target = action.대상캐릭터())
					worth += Worth(*datum, *target);
			for(const auto &children : {action.GetPreprocessEntities(i), action.GetSubEntities(i)})
				for(const ActiveEntity::Node &child : children)
					worth += Worth(*child);
		}
		return worth;
	}

	float Worth(const DataEntity &datum, Data_Character &target)
	{
		using Type = DataEntity::Type;
		const float amount = static_cast<float>(datum.FinalValue());
		const float ours = target.characterSide == CharacterSide::Ally ? 1.f : -1.f;
		const Effect *effect = datum.ref효과.get();
		switch(datum.type) {
		case Type::피해량:
			return ours > 0 ? Healing(-amount, target) : Damage(amount, target, datum.Has(DataEntity::방어도무시));
		case Type::회복량:
			return ours > 0 ? Healing(amount, target)
			                : -std::min(amount, static_cast<float>(target.최대생명력() - target.현재생명력));
		case Type::방어도:
			return ours > 0 ? Block(amount, target) : -0.5f * amount;
		case Type::방어도직접대입:
			return ours > 0 ? Block(amount - static_cast<float>(target.현재방어도), target) : 0;
		case Type::AP변동:
			return ours * amount * 0.9f * point;
		case Type::효과부여:
			return effect ? Price(*effect, effect->EffectAmount(), target) : 0;
		case Type::효과회수:
			return effect ? -0.8f * Price(*effect, effect->EffectAmount(), target) : 0;
		case Type::효과제거:
			return effect ? -0.8f * Price(*effect, target.GetEffectValue(effect->id()), target) : 0;
		default:
			return 0;
		}
	}

	// Whoever can take it draws the blows away from the others.
	float Taunt(const Data_Character &who, float share)
	{
		const auto safety = [this] {
			float sum = 0;
			for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Ally))
				sum += Safety(*each, static_cast<float>(each->현재생명력), Armour(*each), each->characterOrder);
			return sum;
		};
		const float before = safety();
		const auto present = std::pair(taunting, drawn);
		std::tie(taunting, drawn) = std::pair(&who, share);
		const float after = safety();
		std::tie(taunting, drawn) = present;
		return after - before;
	}

	// How many of the others will go for one of us.
	float HitsOn(const Data_Character &who) const
	{
		float hits = 0;
		for(const Strike &strike : strikes)
			if(strike.all > 0 && who.characterSide == CharacterSide::Ally)
				hits += Chance(strike, who, who.characterOrder);
		return hits;
	}

	float StrikeOf(const Data_Character &foe) const { return strikes[std::clamp(foe.characterOrder, 0, 2)].all; }

	// More than the others will strike is hardly needed.
	float Block(float amount, Data_Character &target) const
	{
		const float life = static_cast<float>(target.현재생명력), has = Armour(target);
		const int place = target.characterOrder;
		return patience *
		       (Safety(target, life, has + amount, place) - Safety(target, life, has, place) + 0.05f * amount);
	}
	float Healing(float amount, Data_Character &target) const
	{
		const float life = static_cast<float>(target.현재생명력), has = Armour(target);
		const int place = target.characterOrder;
		const float healed = std::min(life + amount, static_cast<float>(target.최대생명력()));
		return patience * (Safety(target, healed, has, place) - Safety(target, life, has, place));
	}
	static float Armour(const Data_Character &who)
	{
		return static_cast<float>(who.현재방어도 + who.GetEffectValue(EffectID::철갑));
	}

	// What only wears down the armour counts less, a kill more, and the dead can't be hurt.
	float Damage(float amount, Data_Character &target, bool pierces)
	{
		float &before = harm[SideOf(target)][static_cast<std::size_t>(std::clamp(target.characterOrder, 0, 2))];
		// One without life falls later, or stands up again; but the undying fall by any blow after the fourth round.
		if(target.현재생명력 <= 0 && (round <= 4 || !target.HasEffect(EffectID::불사의)))
			return 1;
		for(const EffectID shield : {EffectID::무적, EffectID::보호됨, EffectID::봉인})
			if(target.HasEffect(shield))
				return 0;
		const float answer = patience * static_cast<float>(target.GetEffectValue(EffectID::반격) +
		                                                   target.GetEffectValue(EffectID::반사));
		const float life = static_cast<float>(std::max(target.현재생명력, 1));
		const float armour = pierces ? 0.f : Armour(target);
		const auto through = [&](float sum) { return std::clamp(sum - armour, 0.f, life); };
		const float hurt = through(before + amount) - through(before);
		const bool kills = through(before) < life && through(before + amount) >= life;
		const float worn = std::min(amount - hurt, std::max(0.f, armour - before));
		const float left = life - through(before);
		before += amount;
		// The sooner somebody falls, the less they do: what is nearly down comes first.
		const float strike = 0.7f * point + 0.4f * StrikeOf(target);
		const float progress = (left > 0 ? 1.1f * hurt / left : 0) + (kills ? 0.5f : 0);
		// Badly hurt, some call another one in each turn: they go before whoever has come.
		const bool isCalling = target.HasEffect(EffectID::무리사냥) && life * 10 <= 3 * target.최대생명력();
		const float calls = kills && isCalling ? static_cast<float>(target.최대생명력()) : 0;
		return 0.7f * (hurt + calls + strike * progress + 0.6f * worn - answer); // our life is worth more than theirs
	}

	// An effect, in action points for each stack; what isn't named is a little good or a little bad.
	float Price(const Effect &effect, int stacks, Data_Character &target)
	{
		using enum EffectID;
		if(!effect.ShowAtUI())
			return 0; // a mark for the rules
		const float amount = static_cast<float>(stacks);
		const float has = static_cast<float>(target.GetEffectValue(effect.id()));
		const float sign = (target.characterSide == CharacterSide::Ally) == effect.is부정적인효과() ? -1.f : 1.f;
		const auto once = [&](float price) { return has > 0 ? 0.2f * price : price; };
		const auto ticking = [&](float perTick) { // it grows with every stack
			return std::min(perTick * ((has + amount) * (has + amount + 1) - has * (has + 1)),
			                0.8f * static_cast<float>(target.현재생명력));
		};
		const float turn = &target == acting ? 0.2f + 0.3f * spare : 1; // what is left of it, for what doesn't last
		float price = 0;                                                // in points
		switch(effect.id()) {
		case 공격력:
			return (target.characterSide == CharacterSide::Ally ? 1.f : -1.f) * 0.7f * amount * point * rest;
		case 방어력:
			return (target.characterSide == CharacterSide::Ally ? 1.f : -1.f) * 0.4f * amount * point * rest;
		case 출혈:
		case 화상:
			price = ticking(3.5f);
			break;
		case 중독:
			price = std::min(0.8f * amount * point, ticking(0.035f * static_cast<float>(target.최대생명력())));
			break;
		case 도발:
			return target.characterSide == CharacterSide::Ally ? Taunt(target, DrawnBy(target, stacks)) : 0;
		case 수호자:
			return target.characterSide == CharacterSide::Ally ? Taunt(target, 1) : 0;
		case 기절:
		case 혼절:
			if(target.HasEffect(기절저항) || target.HasEffect(기절면역))
				return 0;
			price = once(1) *
			        (target.characterSide == CharacterSide::Ally ? 1.3f * point : 0.6f * point + StrikeOf(target));
			break;
		case 무방비:
			price = once(0.5f + 0.1f * (spare + yetToAct)) * point;
			break;
		case 강화:
			price = once(0.5f) * point * turn;
			break;
		case 상급강화:
			price = once(1) * point * turn;
			break;
		case 활력:
			price = 0.8f * amount * point;
			break;
		case 재생:
			price = 0.6f * amount * point * rest;
			break;
		case 강한재생:
			price = 1.2f * amount * point * rest;
			break;
		case 블링크:
		case 회피:
		case 보호:
			price = 1.2f * std::min({amount, 2.f, std::max(4 - has, 0.1f)}) * point;
			break;
		case 역겨움:
			price = once(0.7f) * point;
			break;
		case 연참:
		case 상처:
		case 치명:
			price = 0.5f * std::min(amount, 4.f) * point * rest;
			break;
		case 반격:
		case 반사:
			price = 0.4f * amount * std::min(HitsOn(target), 3.f);
			break;
		case 철갑:
			if(target.characterSide == CharacterSide::Ally)
				return Block(amount, target) + 0.5f * patience * amount;
			price = 0.6f * amount;
			break;
		case 피흘리는심장:
		case 필사의각오:
			return 0; // they take as much life as they are worth
		case 숲원소:  // pays for all the others
			price = 0.6f * std::min(amount, 4.f) * point * std::min(rest * 2, 1.f);
			break;
		default:
			// What a class lives on is worth something as long as there isn't plenty of it.
			price = 0.3f * std::min(amount, 4.f) * point * (has >= 8 ? 0.1f : 1.f) * std::min(rest * 2, 1.f);
		}
		return sign * price;
	}

	// Nobody dies with a potion in the bag, and the big fights are what the rest of it was kept for: one thing a turn.
	bool UseItem(Data_Character &who)
	{
		using Bag = Global_CampaignData::소모품;
		const TileType fight = Master_Combat::CombatInstance::_combatSet->tileType;
		const bool isHurt = who.현재생명력 * 5 <= who.최대생명력() * 2;
		const bool isBig = fight == TileType::BossMonster || fight == TileType::EliteMonster ||
		                   fight == TileType::UltraMonster || fight == TileType::HardMonster;
		if(&who != Global_CampaignData::캐릭터::PlayerCharacter() || (!isHurt && !isBig) || itemRound == round)
			return false;
		itemRound = round;
		for(Consumable *each : Bag::availableConsumableList()) {
			const bool heals = each->id() == ConsumableID::생명력포션;
			if((heals && !isHurt) ||
			   !(each->Has(ConsumableProperty::Potion) || each->Has(ConsumableProperty::Scroll)) ||
			   !each->UseRefusal().empty())
				continue;
			const Ref<Data_CombatTarget> target = Aim(*each, who);
			if(!target)
				continue;
			each->UseInCombat(target.get());
			return true;
		}
		return false;
	}

	// At oneself if that is possible, else at the strongest of the others.
	static Ref<Data_CombatTarget> Aim(Consumable &item, Data_Character &who)
	{
		const std::vector<Ref<Data_CombatTarget>> targets = item.GetSelectConstraint().Targets(&who);
		for(const Ref<Data_CombatTarget> &target : targets)
			if(target->singleTarget == &who || (!target->singleTarget && target->targetSide == who.characterSide))
				return target;
		const auto life = [](const Ref<Data_CombatTarget> &target) {
			return target->singleTarget ? target->singleTarget->현재생명력 : 0;
		};
		return targets.empty() ? nullptr : *std::ranges::max_element(targets, {}, life);
	}

	std::array<Strike, 3> strikes;
	const Data_Character *taunting = nullptr; // who draws blows
	float drawn = 0;                          // the share of them
	std::array<float, 3> weights{};           // how often blows are aimed at our places
	const Data_Character *acting = nullptr;
	float spare = 0, yetToAct = 0; // the action points that they have afterwards, and those of the others
	float point = 10, rest = 1, patience = 1;
	Fields harm{};               // that the action which is looked at has done so far
	std::map<SkillID, int> uses; // in this round
	int round = 0, itemRound = -1;
};
