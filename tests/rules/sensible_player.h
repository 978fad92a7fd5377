// Climbs the tower as a careful player does: looks ahead on the board, fights by their tactics, learns, rests, trades,
// reads what a choice costs, keeps out of what is too much, and buys what helps. What isn't a matter of sense is a
// matter of taste, and differs from run to run.
#pragma once

#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/hero_classes.h"
#include "campaign/skill_tree.h"
#include "characters/ally_character.h"
#include "core/constants.h"
#include "core/ids/effect_id.h"
#include "core/ids/mini_guide_type.h"
#include "core/ids/reward_type.h"
#include "core/ids/shop_type.h"
#include "core/local_save.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "rules/climber.h"
#include "rules/tactics.h"
#include "rules/ways.h"
#include "run/combat_loop.h"
#include "run/condition_keys.h"
#include "run/dialogue.h"
#include "run/floor_map.h"
#include "run/rest.h"
#include "run/reward_generator.h"
#include "run/shop.h"
#include "run/trade.h"
#include "run/trigger_keys.h"
#include "run/world_scene.h"
#include "story/talk.h"

#include <array>
#include <map>
#include <optional>
#include <random>

// Climber asks for decisions through the overridden methods, and nearly all of them are made
// alike: each option gets a number for its worth, and the highest is taken. The scales differ
// between methods, so a worth from Worth can't be compared with one from WorthOf. Talks come in
// through the private TalkPartner side, which only the member talk is given.
class SensiblePlayer : public Climber, TalkPartner {
public:
	explicit SensiblePlayer(unsigned taste = 0) : taste(taste)
	{
		isInvincible = false;
		for(const auto &begins : {UIEventID::Combat_LoadDLEvent_FromRootDL, UIEventID::Combat_LoadDLEvent_FromPrevDL})
			On(begins, [this](const DLEventTableData *row) {
				// The earlier talk is dropped before the row is looked at, so a null row simply
				// ends it.
				speaking.reset();
				if(!row)
					return;
				// Set before the routine is started, so that the fight is already held when the
				// first line is told.
				speaking.emplace();
				Master_Combat::RunInCombat(talk.Tell(*row));
			});
		On(UIEventID::Combat_ForceStopDLevent, [this] { speaking.reset(); });
		On(UIEventID::Combat_OpenTargetSelectUI_DLEvent, AimAtBest);
		On(UIEventID::Combat_OpenTrade, Trade);
		// Nothing is typed in; onEnd is called at once, so the event doesn't wait for input.
		On(UIEventID::Combat_OpenPasswordEvent,
		   [](const std::function<void(const std::string &)> &onEnd) { onEnd(""); });
	}

	void StartAgain() override
	{
		speaking.reset(); // whoever was in the middle of a word has gone with the program
		Climber::StartAgain();
	}

	// Puts aside what it knows of an earlier run.
	void BeginAnew(CharacterID hero, int level, unsigned newTaste)
	{
		// Seeding comes before every draw, so the same newTaste gives the same answers and heart.
		// A draw added or moved here changes all that follow it. The public wishes and
		// picksQuarrels are left as the caller set them.
		taste.seed(newTaste);
		// Whoever has never been at death's door survives it.
		Global_LocalSaveLoadHelper::MiniGuideChecker::SetAsShowed(MiniGuideType::데들리);
		tiles = fights = highestFloor = 0;
		isWon = false;
		ways = {};
		Data_StartQuestionOption answers;
		for(const int question : {0, 1}) {
			// Drawn into a variable before the call, because the order in which arguments are
			// evaluated is unspecified and both numbers come from the same generator.
			const int choice = Taste(5);
			answers.Answer(question, choice, Taste(Data_StartQuestionOption::variations));
		}
		answers.Answer(2, Taste(3), 0);
		heart = static_cast<Heart>(Taste(3)); // the first draws still follow the seed, and with it the hero
		Begin(hero, level, answers);
	}

	// --- what somebody would do outside of a run, too: a hero is made ready for a floor by the same habits

	// Everything is spent. What works by itself comes first, as it takes no action points, then what is dear; among
	// the rest tastes differ.
	void Learn()
	{
		using Tree = Global_CampaignData::스킬트리;
		// One skill is trained in each round, and the open ones are gathered anew, since a class
		// change or a trained skill can alter what is trainable. It ends when nothing is open or
		// there is no skill set.
		while(Tree::PlayerSkillSet()) {
			if(Tree::플레이어전직가능())
				ChangeClass();
			std::vector<SkillID> open;
			for(const Ref<Data_Skill> &skill : Tree::PlayerSkillSet()->GetAllSkills())
				if(Tree::Trainable(skill->id()))
					open.push_back(skill->id());
			if(open.empty())
				return;
			// Of equal scores max_element keeps the first, so shuffling keeps the table's order
			// from deciding ties.
			std::ranges::shuffle(open, taste);
			Tree::Train(*std::ranges::max_element(open, {}, [this](SkillID id) {
				Data_Skill &skill = *Tree::PlayerSkillSet()->GetSkill(id);
				// A passive skill costing 1 scores 32 to 41 and an active one costing 3 scores 6
				// to 15, so here the passive one wins whatever is drawn. Active skills costing 1
				// and 3 score 2 to 11 and 6 to 15, so either may win.
				return (skill.IsActive() ? 0 : 30) + 2 * skill.costSP() + Taste(10);
			}));
		}
	}
	// Reads, drinks and opens what helps for good.
	static void Unpack()
	{
		using enum ConsumableID;
		static constexpr ConsumableID lasting[] = {
		    스킬포션,       대용량스킬포션,   공격의비약,       방어의비약,   생명의비약, 태고의버섯,   약초,
		    희귀약초,       미묘한공격의비약, 미묘한방어의비약, 신성한촛대,   다크스톤,   모험가의유품, 일반유물주머니,
		    희귀유물주머니, 레어유물주머니,   소형기력포션,     중형기력포션, 겔로트담배};
		const auto inTheBag = Global_CampaignData::소모품::availableConsumableList;
		const std::vector<Consumable *> all = inTheBag();
		// Goes through a copy that holds each item by Ref, since using one can change the bag
		// during the loop.
		for(const Ref<Consumable> &each : std::vector<Ref<Consumable>>(all.begin(), all.end()))
			if((each->Has(ConsumableProperty::SkillBook) || std::ranges::count(lasting, each->id()) > 0) &&
			   std::ranges::count(inTheBag(), each.get()) > 0) // what came out of a pouch may have taken its place
				Use(*each);
	}
	// On the hero if it can be, else on whomever it suits.
	static void Use(Consumable &item)
	{
		if(!item.UseRefusal().empty())
			return;
		const std::vector<Data_Character *> targets = item.GetWorldSelectConstraint().Targets();
		// False sorts before true, so the hero wins if among the targets; otherwise the first
		// target is taken, and with none the item stays unused.
		if(const auto best = std::ranges::max_element(targets, {}, &Data_Character::IsPlayer); best != targets.end())
			item.UseOnWorld(*best);
	}
	// Scarlett goes first; the others let somebody else stand in front.
	static void Arrange()
	{
		using Party = Global_CampaignData::캐릭터;
		const auto placeOfHero = [] {
			const auto &party = Party::allies();
			return static_cast<int>(std::ranges::find(party, Party::PlayerCharacter(), &Ref<Data_Character>::get) -
			                        party.begin());
		};
		// Each swap moves the hero one place. From place 0 with both other places filled, the
		// swaps 0-1 and 1-2 leave the hero at 2 and the others in their old order. For Scarlett
		// the second loop does the same towards 0. An empty neighbour is not swapped with.
		for(int place = placeOfHero(); place < 2; ++place)
			if(!Party::is스칼렛() && Party::allies()[place + 1])
				Party::SwapAllies(place, place + 1);
		for(int place = placeOfHero(); place > 0; --place)
			if(Party::is스칼렛() && Party::allies()[place - 1])
				Party::SwapAllies(place, place - 1);
	}

	std::vector<CharacterID> wishes; // the classes to become, if they are offered
	// Makes BestAnswer take the first open choice that leads to END_BATTLE, before anything is
	// weighed.
	bool picksQuarrels = false;

	Tactics tactics;

protected:
	// Decides how WorthOfStanding values a change of standing, and Kind also spends points on 기도
	// when resting.
	enum class Heart { Kind, Level, Careless };

	std::minstd_rand taste;
	Heart heart = Heart::Careless;
	Ways ways;
	// Gives 0 to count - 1; count must not be 0. Each call moves the generator on, so one more
	// call anywhere changes the later choices of a seeded run.
	int Taste(std::size_t count) { return static_cast<int>(taste() % count); }

	static float LifeShare()
	{
		Data_Character &hero = *Global_CampaignData::캐릭터::PlayerCharacter();
		// Both are cast first, since dividing whole numbers would give 0 for anyone hurt at all.
		return static_cast<float>(hero.현재생명력) / static_cast<float>(hero.최대생명력());
	}

	void ChangeClass()
	{
		const std::vector<CharacterID> next =
		    HeroClass::After(Global_CampaignData::캐릭터::PlayerCharacter()->characterID());
		// Goes by the order in which the classes are offered, not by the order of wishes.
		const auto wished = std::ranges::find_if(
		    next, [this](CharacterID id) { return std::ranges::find(wishes, id) != wishes.end(); });
		// Taste is asked only if no wish is met, and then next must not be empty. Learn calls this
		// only when 플레이어전직가능 says that a change is possible.
		Global_CampaignData::캐릭터::UpgradePlayerClass(wished != next.end() ? *wished : next[Taste(next.size())]);
	}

	void ThrowDice() override
	{
		// The bag is emptied before learning, so that whatever it adds can be spent in the same
		// turn. Camping takes the place of the throw. Looking around comes before the dice,
		// because ThrowsAgain and ChooseEnd both judge by what ways knows.
		Unpack();
		Learn();
		Arrange();
		if(WantsToCamp())
			return Master_World::Camp();
		HealIfHurt();
		ways.LookAround();
		Climber::ThrowDice();
	}

	// Whenever it may, with something to eat; hungry only in need. The last door takes a tent.
	static bool WantsToCamp()
	{
		using namespace Global_CampaignData;
		if(!환경::휴식쿨아님() || (월드::needToBossBattle() && !소모품::HasConsumable(ConsumableID::캠핑키트)))
			return false;
		return 소모품::Has식재료() || LifeShare() < 0.3f || 캐릭터::PlayerStamina() < 1;
	}

	static bool Heals(ConsumableID id)
	{
		using enum ConsumableID;
		return id == 생명력포션 || id == 치유스크롤 || id == 광역치유스크롤 || id == 요정의눈물 || id == 멍든양파;
	}
	static void HealIfHurt()
	{
		const bool isLastFightNext = Global_CampaignData::월드::needToBossBattle();
		// The share of life is asked again before each item, so healing stops as soon as the limit
		// is passed. If an item lifts the hero from 0.3 to 0.5, that is enough on the way, but
		// before the boss another follows.
		for(Consumable *each : Global_CampaignData::소모품::availableConsumableList())
			if(Heals(each->id()) && LifeShare() < (isLastFightNext ? 0.7f : 0.35f))
				Use(*each);
	}

	// --- the way

	bool ThrowsAgain(const RolledDice &dice) override
	{
		using namespace Global_CampaignData;
		// thrown becomes the best promise among the ends of the dice as they lie, any the best
		// among the ends of the values 1 to 4. Both start far below any usual promise, so the
		// first end replaces them.
		float thrown = -1000, any = -1000;
		const auto consider = [this](const Data_Path &way, float &best) {
			for(const Data_Path *end : EndsOf(way))
				best = std::max(best, ways.Promise(*end, LifeShare()));
		};
		for(const Ref<Data_Dice> &die : dice)
			consider(*die->Way(), thrown);
		for(const int value : {1, 2, 3, 4})
			consider(*월드::GetPath(value, false), any);
		// A new throw may turn out worse, so the gain must be more than 2: with thrown at 3, an
		// any of 5 is not enough and 5.5 is.
		return 캐릭터::PlayerStamina() >= 4 && any > thrown + 2;
	}
	int ChooseEnd(const std::vector<const Data_Path *> &ends) override
	{
		const auto promise = [this](const Data_Path *way) { return ways.Promise(*way, LifeShare()); };
		// The result is an index into ends, which must therefore not be empty; of equal promises
		// the first is taken.
		return static_cast<int>(std::ranges::max_element(ends, {}, promise) - ends.begin());
	}

	// --- what a choice costs and gives, as its screen says, and where it leads, as those know who have climbed before

	static float WorthOfEffect(EffectID id) // for each stop, or as often as it is given if it stays
	{
		using enum EffectID;
		static const std::map<EffectID, float> worth{
		    {Outer_축복, 1},       {Outer_장비손질, 1},      {Outer_상쾌함, 0.6f},       {Outer_불곰의기운, 1},
		    {Outer_청룡의가호, 3}, {Outer_지옥사우나, 0.4f}, {Outer_질병, -2},           {Outer_유적의저주, -1.5f},
		    {Outer_복어독, -3},    {Outer_탑의마력, -8},     {Outer_강력한탑의마력, -16}};
		const auto known = worth.find(id);
		// An effect that isn't in the table counts for nothing, neither good nor bad.
		return known != worth.end() ? known->second : 0;
	}
	// Some like to be liked, some lean neither way, and some don't care.
	float WorthOfStanding(std::string_view trigger) const
	{
		// Both prefixes, GOOD_ and EVIL_, are five characters long, so EVIL_3 becomes -3.
		const int change = trigger.starts_with("GOOD") ? ToInt(trigger.substr(5)) : -ToInt(trigger.substr(5));
		const int standing = Global_CampaignData::캐릭터::성향::PlayerVp();
		switch(heart) {
		case Heart::Kind:
			return 1.2f * static_cast<float>(change);
		case Heart::Level: // until nobody weighs them any more
			// Positive when the change brings the standing nearer to zero. At a standing of 4,
			// EVIL_3 gives 3 * (4 - 1) = 9 and GOOD_3 gives 3 * (4 - 7) = -9.
			return Global_CampaignData::월드::CurrentFloor() == CONST::FLOOR_MAX
			           ? 0
			           : 3 * static_cast<float>(std::abs(standing) - std::abs(standing + change));
		default:
			return 0;
		}
	}
	float WorthOf(const std::vector<std::string> &triggers) const
	{
		using Party = Global_CampaignData::캐릭터;
		// These are multiplied by the number in the trigger, so GOLD_100 is worth 7; those in
		// things count once, whatever follows the word.
		static const std::map<std::string_view, float> amounts{{"GOLD", 0.07f}, {"SKILLPOINT", 1.2f}, {"STAMINA", 0.4f},
		                                                       {"MAXHP", 0.6f}, {"ATTACK", 8},        {"DEFENSE", 8},
		                                                       {"TIME", -0.3f}};
		static const std::map<std::string_view, float> things{
		    {"ARTIFACT", 10}, {"CONSUMABLE", 4}, {"REMOVE", -3},        {"REMOVEFOOD", -3},
		    {"GETALLY", 20},  {"BUYSLAVE", 20},  {"GETRANDOMALLY", 20}, {"UPGRADE", 10}};
		struct Drawn {
			float item, artifact;
		};
		// Read for RANDOM, with the grade as second token and the kind as third:
		// RANDOM_RARE_ARTIFACT is worth 16, and any other kind of that grade 6.5. An unknown grade
		// throws.
		static const std::map<std::string_view, Drawn> drawn{
		    {"COMMON", {2.5f, 7}}, {"UNCOMMON", {4, 11}}, {"RARE", {6.5f, 16}}, {"UNIQUE", {11, 24}}};
		// Healing counts only up to full life: with 100 at most and a share of 0.8, HEAL_30 gives
		// min(0.3, 0.2) * 60 = 12. HEALP is read as a percentage. DAMAGE_20 costs 8 there, but 24
		// below half life.
		const float life = LifeShare(), whole = static_cast<float>(Party::PlayerCharacter()->최대생명력());
		float sum = 0;
		// A trigger that fits no case adds nothing. TEXT_RUN is worth more the worse the hero is
		// hurt, up to 20, while TEXT_FIGHT gives 3 above a share of 0.7 and takes 20 otherwise.
		for(const std::string &trigger : triggers) {
			const auto tokens = Split(trigger, '_');
			const std::string_view word = tokens[0];
			// Read only when a case needs it, as at throws for a trigger without a second token.
			const auto number = [&tokens] { return static_cast<float>(ToInt(tokens.at(1))); };
			// Must be tested before things, where its first word, REMOVE, would cost only 3.
			// Further down, the things worth 20 drop to 4 when no place for an ally is free.
			if(trigger.starts_with("REMOVE_SKILL"))
				sum -= 8;
			else if(const auto amount = amounts.find(word); amount != amounts.end())
				sum += number() * amount->second;
			else if(const auto thing = things.find(word); thing != things.end())
				sum += thing->second < 20 || Party::HasEmptyAllySlot() ? thing->second : 4;
			else if(word == "RANDOM")
				sum += tokens.at(2) == "ARTIFACT" ? drawn.at(tokens.at(1)).artifact : drawn.at(tokens.at(1)).item;
			else if(word == "EFFECT")
				sum +=
				    WorthOfEffect(static_cast<EffectID>(ToInt(tokens.at(1)))) * static_cast<float>(ToInt(tokens.at(2)));
			else if(word == "GOOD" || word == "EVIL")
				sum += WorthOfStanding(trigger);
			else if(word == "HEAL" || word == "HEALP")
				sum += std::min(number() / (word == "HEAL" ? whole : 100), 1 - life) * 60;
			else if(word == "DAMAGE")
				sum -= number() / whole * (life < 0.5f ? 120 : 40);
			else if(trigger == "TEXT_RUN")
				sum += (1 - life) * 20;
			else if(trigger == "TEXT_FIGHT")
				sum += life > 0.7f ? 3 : -20;
		}
		return sum;
	}
	float WorthOf(const RandomEventTableData::Button &answer, int pagesAhead) const
	{
		const float worth = WorthOf(answer.triggers);
		// Pages can lead back to one another; pagesAhead falls by one with each page and so ends
		// the recursion.
		if(pagesAhead == 0 || !answer.next.starts_with("RANDOMEVENT"))
			return worth;
		const auto &next = *Global_DataSheetLoader::Instance().GetRandomEventTableData(Key::ExtractIndex(answer.next));
		float best = -1000, average = 0;
		// On a page that chooses by itself the outcomes are averaged by their weights, so
		// WEIGHT_30 with a worth of 10 adds 3. On any other page the best open button counts, and
		// -1000 remains if there is none. Conditions are asked as things stand now, before the
		// answer's own triggers have worked.
		for(const RandomEventTableData::Button &each : next.btn) {
			if(next.isautochoice && each.condition.starts_with("WEIGHT"))
				average += WorthOf(each, pagesAhead - 1) * static_cast<float>(Key::ExtractIndex(each.condition)) / 100;
			else if(!NullKeyExtension::IsNullKey(each.next) && ToConditionDelegate(each.condition)().empty())
				best = std::max(best, WorthOf(each, pagesAhead - 1));
		}
		return worth + (next.isautochoice ? average : best);
	}
	int ChooseAnswer(const Data_RandomEvent &event, const std::vector<int> &open) override
	{
		const auto &buttons = Global_DataSheetLoader::Instance().GetRandomEventTableData(event.eventID)->btn;
		// Keeps events that lead in circles from going on for good: past the sixth answer
		// everything but EXIT falls to -1000. If no EXIT is open, all are equal and the first open
		// button is taken.
		const bool isEnough = ++answers > 6;
		const auto worth = [&](int button) {
			return isEnough && buttons[button].next != "EXIT"
			           ? -1000
			           : WorthOf(buttons[button], 3) + 0.03f * static_cast<float>(Taste(100));
		};
		return *std::ranges::max_element(open, {}, worth);
	}

	static float Worth(const Data_Reward &card)
	{
		// Measured in gold: nine skill points make 108 and beat an artifact, eight make 96 and
		// don't. Trade compares its offers by the same numbers.
		switch(card.rewardType()) {
		case RewardType::Artifact:
			return 100;
		case RewardType::SkillPoint:
			return static_cast<float>(card.skillPoint()) * 12;
		case RewardType::Gold:
			return static_cast<float>(card.gold());
		case RewardType::Consumable:
			return Global_CampaignData::소모품::HasEmptySlot() ? 20 : 5;
		default:
			return 60;
		}
	}
	int ChooseCard(const Data_RewardSet &set) override
	{
		// Only the first card is looked at, so a set that begins with a skill is drawn from at
		// random. The set must not be empty.
		if(set.rewards.front()->rewardType() == RewardType::Skill)
			return Taste(set.rewards.size());
		const auto worth = [](const Ref<Data_Reward> &card) { return Worth(*card); };
		return static_cast<int>(std::ranges::max_element(set.rewards, {}, worth) - set.rewards.begin());
	}

	// --- who comes along, and what

	static float WorthOf(const Data_Character &who)
	{
		const auto *companion = dynamic_cast<const Data_AllyCharacter *>(&who);
		// Whoever isn't a Data_AllyCharacter, the hero included if of another type, counts as 0.
		return companion ? static_cast<float>(companion->동료티어수치값()) +
		                       0.4f * static_cast<float>(companion->친밀도수치값())
		                 : 0;
	}
	static Data_Character *Weakest()
	{
		using Party = Global_CampaignData::캐릭터;
		// Stays null when nobody but the hero is there, which IsWelcome checks before comparing.
		Data_Character *weakest = nullptr;
		for(Data_Character *each : Party::availableAllies())
			if(each != Party::PlayerCharacter() && (!weakest || WorthOf(*each) < WorthOf(*weakest)))
				weakest = each;
		return weakest;
	}
	static bool IsWelcome(const Data_Character &newcomer)
	{
		const Data_Character *weakest = Weakest();
		// The margin keeps near equals from being exchanged: against a weakest of 2.4, a newcomer
		// of 2.6 is turned away and one of 3 is taken.
		return Global_CampaignData::캐릭터::HasEmptyAllySlot() ||
		       (weakest && WorthOf(newcomer) > WorthOf(*weakest) + 0.3f);
	}
	Data_Character *SendAwayFor(Data_Character &newcomer) override { return IsWelcome(newcomer) ? Weakest() : nullptr; }

	static int Price(const Consumable *item) { return item->data.buyprice; }
	Consumable *LeaveBehindFor(Consumable &found) override
	{
		auto bag = Global_CampaignData::소모품::availableConsumableList();
		// Works on a copy, so the bag itself isn't touched. Only cheaper items that may be
		// discarded remain, and the cheapest is given up; null means that none is worth less than
		// what was found.
		std::erase_if(bag, [&found](const Consumable *each) {
			return each->Has(ConsumableProperty::Undiscardable) || Price(each) >= Price(&found);
		});
		return bag.empty() ? nullptr : *std::ranges::min_element(bag, {}, Price);
	}

	int Buy(ShopType type) override
	{
		using Bag = Global_CampaignData::소모품;
		using Thing = ShopItem::Thing;
		using Global_CampaignData::유물;
		ShopShelves shelves(type);
		// Gives the urgency from 5 down to 1, or 0 for what is never bought. It looks at the bag
		// as it is at that moment.
		const auto wants = [](const Thing &thing) {
			if(std::holds_alternative<CharacterID>(thing))
				return Global_CampaignData::캐릭터::HasEmptyAllySlot() ? 5 : 0;
			if(std::holds_alternative<ArtifactID>(thing))
				return 2;
			const auto *item = std::get_if<ConsumableID>(&thing);
			if(!item)
				return 0;
			if(*item == ConsumableID::생명력포션)
				return Bag::HasConsumable(*item) ? 1 : 4;
			if(*item == ConsumableID::캠핑키트)
				return Bag::HasConsumable(*item) ? 0 : 4;
			if(*item == ConsumableID::스킬포션 || *item == ConsumableID::대용량스킬포션)
				return 3;
			const Ref<Consumable> sample = Consumable::Create(*item);
			if(sample->Has(ConsumableProperty::Food))
				return !Bag::Has식재료() ? 4 : 0;
			if(sample->Has(ConsumableProperty::SkillBook))
				return 0;
			return 1;
		};
		int bought = 0;
		const auto buy = [&] {
			// Goes over the shelves once for each urgency, so scarce gold goes to the most wanted
			// things first. Since wants is asked anew, buying one 생명력포션 at 4 lowers the next to 1,
			// and it is bought only after everything more urgent.
			for(int wish = 5; wish > 0; --wish)
				for(int place = 0; place < ShopShelves::places; ++place) {
					const ShopItem &item = shelves[place];
					if(item.IsOnSale() && wants(item.thing()) == wish && item.Refusal().empty())
						bought += shelves.Buy(place);
				}
		};
		buy();
		// Only once, and only with gold left over after the first round, so the shelves can't be
		// refreshed until nothing is left.
		if(유물::금화::CurrentAmount() >= 200 && shelves.CanRefresh()) {
			shelves.Refresh();
			buy();
		}
		return bought;
	}

	void Dine() override
	{
		using Bag = Global_CampaignData::소모품;
		const std::vector<Consumable *> foods = Bag::식재료List();
		// Has to return here, as max_element has nothing to point to in an empty list.
		if(foods.empty())
			return Resting::Starve();
		Resting::Feast(*Resting::PutOnFire(**std::ranges::max_element(foods, {}, Price)));
	}

	void Sleep() override
	{
		using enum RestSkillType;
		using Bag = Global_CampaignData::소모품;
		Resting rest;
		if(Consumable *tent = Bag::GetConsumable(ConsumableID::캠핑키트); tent && tent->UseRefusal().empty())
			tent->UseInCombat(
			    tent->GetSelectConstraint().Targets(Global_CampaignData::캐릭터::PlayerCharacter()).at(0).get());
		// Refused skills cost nothing: the refusal is asked before paying, and false lets the
		// caller try something else.
		const auto spend = [&rest](RestSkillType what) {
			if(!rest.Refusal(what).empty())
				return false;
			rest.Pay(what);
			rest.CarryOut(what);
			return true;
		};
		const int stamina = Global_CampaignData::캐릭터::PlayerStamina();
		// The points kept back for sleep, more the lower the stamina. At a stamina of 5 it is 2,
		// so a skill costing 1 needs at least 3 points to be spare.
		const int needed = stamina < 4 ? 3 : stamina < 8 ? 2 : stamina < 12 ? 1 : 0;
		// A hero this hurt is treated without regard to the points kept for sleep; the later
		// treatment must leave them.
		if(LifeShare() < 0.8f)
			spend(치료);
		const auto spare = [&](RestSkillType what) { return rest.points() >= needed + Resting::Cost(what); };
		if(heart == Heart::Kind && spare(기도))
			spend(기도);
		if(spare(수련))
			spend(수련);
		if(spare(치료) && LifeShare() < 0.95f)
			spend(치료);
		for(const RestSkillType what : {스크롤비축, 약초찾기})
			if(spare(what))
				spend(what);
		// Takes the first sleep that costs no more than was set aside and isn't refused. If the
		// treatment used up the points, the refusal leads on to the next in the list.
		for(const RestSkillType sleep : {완전한휴식, 괜찮은휴식, 초라한휴식, 휴식없음})
			if(Resting::Cost(sleep) <= needed && spend(sleep))
				return;
	}

	void OnFight() override { speaking.reset(); } // a talk that was cut off with the program
	void Fight(Data_Character &who) override { tactics.Act(who); }

private:
	// --- talks: nothing has to be heard, only answered

	engine::Routine Hear(TalkLine) override { co_return; }
	bool SkipsAll() const override { return true; }
	void Choose() override
	{
		refused.clear();
		ChooseAgain();
	}
	void ChooseAgain() override
	{
		// Noted before it is given, so if the talk comes back here because the answer failed,
		// BestAnswer passes over it. Choose clears the list for each new question.
		refused.push_back(BestAnswer());
		talk.Answer(refused.back());
	}

	static void Trade(const std::vector<Data_Reward *> &offers, const std::function<void(int)> &onEnd)
	{
		int exchanges = 0;
		// Offers lie in pairs, and a pair is exchanged only if its second is worth more than its
		// first. Of five offers, 0-1 and 2-3 are compared and the last is left alone. onEnd is
		// called even if nothing was exchanged.
		for(std::size_t i = 0; i + 1 < offers.size(); i += 2)
			if(Worth(*offers[i + 1]) > Worth(*offers[i]))
				exchanges += TradeMaker::Exchange(*offers[i], *offers[i + 1]);
		onEnd(exchanges);
	}
	static void AimAtBest(ICombatTargetSelectable *aim, const std::function<void(Data_CombatTarget *)> &onSelected,
	                      const std::function<void()> &onCancel)
	{
		const auto those = aim->GetSelectConstraint().Targets(Global_CampaignData::캐릭터::PlayerCharacter());
		const auto worth = [](const Ref<Data_CombatTarget> &each) { return WorthOf(*each->singleTarget); };
		// With nobody to aim at it cancels, so that the event still gets its answer.
		those.empty() ? onCancel() : onSelected(std::ranges::max_element(those, {}, worth)->get());
	}

	static Data_Character *BestStranger()
	{
		const auto strangers = Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy);
		const auto best = std::ranges::max_element(strangers, {}, [](Data_Character *each) { return WorthOf(*each); });
		return best == strangers.end() ? nullptr : *best;
	}

	// Company is welcome, and nobody picks a quarrel without being told to.
	int BestAnswer()
	{
		// Also the result when no choice is open or all were refused.
		int best = 0;
		float bestWorth = -1000;
		const Data_Character *stranger = BestStranger();
		// With no stranger to compare, only a free place makes a hire welcome.
		const bool isWelcome = stranger ? IsWelcome(*stranger) : Global_CampaignData::캐릭터::HasEmptyAllySlot();
		for(int i = 0; i < 3; ++i) {
			const Talk::Choice &choice = talk.Answers()[i];
			if(!Talk::IsOpen(choice) || std::ranges::count(refused, i))
				continue;
			if(picksQuarrels && choice.next == "END_BATTLE")
				return i;
			const bool hires = choice.next == "ESELECT_HIRE" || choice.text == "FOLK_BUSINESS" ||
			                   std::ranges::any_of(choice.triggers, [](const std::string &trigger) {
				                   return trigger == "@HIREALLY" || trigger == "@PROMALLY";
			                   });
			// A welcome hire gets 10, ordinary answers 1 to 3 by taste, a fight 0.1 and an
			// unwelcome hire 0. For Level the standing is added below and may outweigh a hire: 9
			// more lifts an ordinary answer to at least 10.
			float worth = hires                         ? (isWelcome ? 10.f : 0.f)
			              : choice.next == "END_BATTLE" ? 0.1f
			                                            : 1.f + static_cast<float>(Taste(3));
			for(const std::string &trigger : choice.triggers)
				if(heart == Heart::Level && (trigger.starts_with("GOOD_") || trigger.starts_with("EVIL_")))
					worth += WorthOfStanding(trigger);
			if(worth > bestWorth)
				best = i, bestWorth = worth;
		}
		return best;
	}

	// Declared before speaking, and members are destroyed in reverse order, so a talk under way
	// ends while this still exists.
	Talk talk{*this};
	std::optional<Dialogue::Speaking> speaking; // the fight waits
	std::vector<int> refused;                   // answers that came to nothing
};
