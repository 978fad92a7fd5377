// Jade among her books. She writes scrolls and makes them count, and what she binds stays bound.
#include "skills/heroes/magister.h"

#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "run/rest.h"

#include <algorithm>
#include <span>

using Bag = Global_CampaignData::소모품;
using SkillTree = Global_CampaignData::스킬트리;

// --- scrolls

bool IsScroll(const Consumable *item) { return item && item->Has(ConsumableProperty::Scroll); }
// Adding one before halving rounds up: 3 used scrolls give (3 + 1) / 2 = 2, 4 give 5 / 2 = 2, and
// none gives 0. The mana price and CanWriteScrolls go by this number, too, so a change here moves
// all of them.
int ScrollsDue(const Who &who) { return (who.GetEffectValue(EffectID::Inv_비책전개) + 1) / 2; }
bool HasRoomInBag(Skill &) { return Bag::HasEmptySlot(); }
static int RoomInBag() { return Bag::maxCount() - static_cast<int>(Bag::availableConsumableList().size()); }
// The smaller number wins: after 5 used scrolls 3 are due, but a single free slot lets only 1
// come.
int ScrollsToCome(const Who &who) { return std::min(RoomInBag(), ScrollsDue(who)); }

// Inv_비책전개 is the tally: a used scroll raises it, and the end of her own turn wipes it. ScrollsDue
// reads it in between, so a scroll that is used after her turn counts for her next one. Who used
// it is not asked.
void CountsScrolls(Skill &self)
{
	self.On(Bus::on소모품사용, [&self](Consumable *item) {
		if(IsScroll(item))
			self.Owner()->GrantSelf({{EffectID::Inv_비책전개}});
	});
	self.OnMine(Bus::on개별턴종료_효과회수시점,
	            [&self](Who *) { self.ActMyself()->Add효과제거(EffectID::Inv_비책전개)->ApplyDataAndGraphic(); });
}

static DataEntity AScroll(Skill &self)
{
	using enum ConsumableID;
	static constexpr ConsumableID common[] = {치유스크롤,         불화살스크롤, 낙뢰스크롤, 사일런스스크롤,
	                                          블러디스피어스크롤, 축복스크롤,   지진스크롤, 바인드스크롤};
	static constexpr ConsumableID uncommon[] = {광역치유스크롤,   화염지옥스크롤, 천둥스크롤,
	                                            물의장벽스크롤,   각성스크롤,     피의격노스크롤,
	                                            포이즌샤워스크롤, 컨퓨전스크롤,   연막스크롤};
	// Both rolls come from the skill's own generator, the tier first and then the scroll, so
	// another roll in between would shift the results that follow. A 34 still takes the uncommon
	// pool, a 35 stays with the common one.
	Global_Random::RandomClass &luck = *self.개별스킬RandomClass();
	// A span, because the arrays hold 8 and 9 scrolls and are therefore of different types.
	std::span<const ConsumableID> pool = common;
	if(luck.Next(0, 100) < 35)
		pool = uncommon;
	return DataEntity::소모품획득(luck.Pick(pool));
}
Node NewScrolls(Skill &self, Who *user)
{
	const Node scrolls = Then(user, user);
	// The count is taken once, while the action is being built. Each scroll is drawn on its own,
	// so the same one can come twice. With a full bag the loop adds nothing, and the node goes out
	// empty.
	for(int count = ScrollsToCome(*user); count > 0; --count)
		scrolls->Add커스텀데이터(AScroll(self));
	// The abstract event gives the action a datum 0, which the scrolls need to hang on.
	return Use(self, user, user)->Add추상이벤트()->AddSubEntity(scrolls, 0);
}
Node ForgetsScrolls(Who *user) { return Then(user, user)->Add효과제거(EffectID::Inv_비책전개); }
Node WriteScrolls(Skill &self, Who *user, Target *)
{
	// NewScrolls has already read the tally when this is attached, so wiping it takes no scroll
	// away. It hangs on the same datum, behind the scrolls.
	return NewScrolls(self, user)->AddSubEntity(ForgetsScrolls(user), 0);
}
static Node 스크롤제작(Skill &self, Who *user, Target *target)
{
	// Draws without asking for room; HasRoomInBag in the skill's row has to do that beforehand.
	return Use(self, user, target->singleTarget)->Add커스텀데이터(AScroll(self));
}

// --- pain

Node PainBurst(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::페인버스트, 2);
}
CombatSelectConstraint OneWithoutPain(Skill &)
{
	// Refuses an empty place before it looks at effects, and refuses whoever already bears the
	// burst, so it can't be renewed or stacked by casting it again.
	return CombatSelectConstraint::SingleOtherSideTargetable_WithCondition(
	    [](Who *, Who *target, int, CharacterSide) { return target && !target->HasEffect(EffectID::페인버스트); });
}
void HandOn(Skill &self, Who &dead, ActiveEntity &burst, int index)
{
	// Every neighbour gets the full amounts, they are not shared out: if the dead had 3 of an
	// effect and two neighbours live, both receive 3. The effects are read from the dead, so this
	// has to run before they are disposed of, which is when WhenPainKills calls it.
	OnEach(&burst, index, NextTo(dead), [&](Who *heir) {
		// The giver is the skill's owner and not the dead, so what is handed on counts as her
		// doing.
		const Node legacy = Then(self.Owner(), heir);
		for(const Ref<Effect> &each : dead.effectList.GetObjListWithCondition(Is정화가능))
			legacy->Add효과부여(each->id(), each->EffectAmount());
		return legacy;
	});
}
void HandsPainOn(Skill &self)
{
	WhenPainKills(self, [&self](Who &dead, ActiveEntity &burst, int index) { HandOn(self, dead, burst, index); });
}

static int PoisonAlready(const Skill &self, const Who &who)
{
	// The build and the preview in the row both call this, which keeps the forecast equal to the
	// blow. With 4 poison on the victim and a Value(3) of 2 it adds 8.
	return who.GetEffectValue(EffectID::중독) * self.Value(3);
}
static Node 포이즌(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &poison) {
		Who *victim = poison->대상캐릭터();
		// Reckoned while the action is being built, before its own poison has arrived, so only
		// older poison adds harm. Each victim gets a roll of their own.
		const int harm = self.GetRandomSkillValue(1, 2) + PoisonAlready(self, *victim);
		poison->Add효과부여(EffectID::중독, self.Value(0))->AddSubEntity(Then(user, victim)->Add피해(harm), 0);
	});
}

// --- linked lives

Node LinkLives(Skill &self, Who *user, Target *target)
{
	// Starts by taking the user for the better off and swaps if that is wrong. With equal LifeLeft
	// they are swapped as well, which does no harm, as there is next to nothing to level then.
	Who *better = user, *worse = target->singleTarget;
	if(LifeLeft(*better) <= LifeLeft(*worse))
		std::swap(better, worse);
	// The worse off gets the same share of life as the better off, not the same number: 80 of 100
	// against 30 of 60 gives 60 * 80 / 100 = 48, so 18 are healed. Floats keep the fraction until
	// ToWhole.
	const float level = static_cast<float>(worse->최대생명력()) * static_cast<float>(better->현재생명력) /
	                    static_cast<float>(better->최대생명력());
	const auto link = [&](Who *who) { return Then(user, who)->Add효과부여(EffectID::생명연결, self.Value(0)); };
	// Two events, so that the healing has datum 0 and the two links have datum 1 behind it. Both
	// exist even without healing, which keeps index 1 valid for the links.
	const Node bond = Use(self, user, target->singleTarget)->Add추상이벤트()->Add추상이벤트();
	if(const int healing = ToWhole(level) - worse->현재생명력; healing > 0)
		bond->AddSubEntity(Then(user, worse)->Add회복(healing), 0);
	return bond->AddSubEntity(link(user), 1)->AddSubEntity(link(target->singleTarget), 1);
}

// --- golems

Node CallGolem(Skill &self, Who *user, Target *target, const Golem &golem)
{
	return CallTo(self, user, target, golem.id, ActiveEntityType::ManaGolem_소환완료)
	    ->AddSubEntity(Then(user, user)->Add효과회수(golem.left, 1), 0);
}
Node SendGolem(const Node &action, const Golem &golem, Who *hero, int place)
{
	// The golem is created right here, while the action is still being built, and not when it
	// plays. The action must already have a datum 0 for the golem's entrance to hang on.
	Who *sent = Master_Combat::GlobalCommand::CreateNewCharacterAt(hero->characterSide, golem.id, place, nullptr, true);
	// Without a golem the action goes on unchanged, and golem.left is not spent.
	if(!sent)
		return action;
	return action->AddSubEntity(Shows(ActiveEntity::ManaGolem_소환완료, sent), 0)
	    ->AddSubEntity(Then(hero, hero)->Add효과회수(golem.left, 1), 0);
}
static Node 골렘소환_알파(Skill &self, Who *user, Target *target)
{
	return CallGolem(self, user, target, user->HasEffect(EffectID::Inv_골렘소환_오메가) ? omegaGolem : alphaGolem);
}
void ImprovesGolem(Skill &self, const Golem &golem)
{
	// The handler keeps a reference to the golem and runs long after this call, so only a golem
	// that outlives the skill may be passed. The template in the header sees to that, since its
	// argument must have static storage.
	self.On(Bus::on전투중캐릭터생성, [&golem](Who *who) {
		if(who->characterID() != golem.id)
			return;
		who->AddInnateEffect(golem.trait);
		who->AddSkill_동적생성(golem.trick, true);
	});
}

// --- what she does once more: a mark keeps her last attack by its number

template <EffectID mark> static void KeepsMyLastAttack(Skill &self)
{
	WhenIHaveAttacked(self, [&self](Skill &used) {
		// The amount of the mark is the skill's id. The old mark goes first, because amounts can
		// add up: 7 on top of 12 would make 19 and name another skill.
		self.ActMyself()->Add효과제거(mark)->Add효과부여(mark, static_cast<int>(used.id()))->ApplyDataAndGraphic();
	});
}
static Skill *LastAttack(const Skill &self, EffectID mark) // if she can pay for it again
{
	const Who &hero = *self.Owner();
	// There is no last attack without the mark, and the lookup may find none either, so callers
	// have to expect null. Only 돈던지기 is asked whether it is usable; other attacks come back
	// without that question.
	Skill *last = hero.HasEffect(mark) ? SkillTree::GetSkill(static_cast<SkillID>(hero.GetEffectValue(mark))) : nullptr;
	const bool lacksGold = last && last->id() == SkillID::돈던지기 && !last->row.usable(*last);
	return lacksGold ? nullptr : last;
}

// Whoever hits an image gets her last attack back. The note says that an answer is due.
static void 미러이미지(Skill &self)
{
	KeepsMyLastAttack<EffectID::Inv_미러이미지>(self);
	// The image is lost in the middle of the enemy's action, so this only leaves a note, and the
	// answer waits for on전투행동. The note is a flag and no count: two images lost in one action
	// bring one answer.
	self.OnAtMe(Bus::on효과회수, [&self](ActiveEntity *loss, int index) {
		if(loss->GetData(index)->ref효과->id() == EffectID::미러이미지)
			self.note = 1;
	});
	self.On(Bus::on전투행동, [&self](Who *) {
		// The exchange clears the note before anything else, even if she is gone. The answer is an
		// action itself, and a note still standing could set off another one.
		if(!std::exchange(self.note, 0) || self.Owner()->IsDisposed())
			return;
		Who &hero = *self.Owner();
		const Who *attacker = GetCharacter(hero.상대진영(), hero.GetEffectValue(EffectID::Inv_미러이미지_대상));
		Skill *answer = LastAttack(self, EffectID::Inv_미러이미지);
		// The temporary Ref holds the new target until the whole statement is done, and so for as
		// long as HandleAction runs.
		if(answer && attacker && !attacker->IsDisposed())
			hero.HandleAction(answer, Ref<Target>(new Target(attacker->characterSide, attacker->characterOrder)).get(),
			                  false);
	});
}

static void 이중영창(Skill &self) // as her turn ends
{
	KeepsMyLastAttack<EffectID::Inv_이중영창>(self);
	AsMyTurnEnds(self, [&self] {
		Who &hero = *self.Owner();
		const CharacterSide side = hero.상대진영();
		if(Skill *echo = LastAttack(self, EffectID::Inv_이중영창); echo && HasAvailable(side)) {
			// An attack with range 6 gets the whole side as its target, any other one a random
			// enemy who is available. HasAvailable has made sure that there is someone to pick.
			const Ref<Target> target =
			    echo->range() == 6 ? new Target(side)
			                       : new Target(GetRandomAvailableCharacter(side, self.개별스킬RandomClass(), true));
			hero.HandleAction(echo, target.get(), false);
		}
		// Has to come after the echo, which may set the mark again as an attack of hers. Without
		// it the same attack would return at the end of a later turn in which she made none.
		self.ActMyself()->Add효과제거(EffectID::Inv_이중영창)->ApplyDataAndGraphic();
	});
}

// --- what else she has learned for good

static void 마나공급(Skill &self) // what she has spent can't be taken back from her
{
	self.OnAtMe(Bus::on효과회수, [&self](ActiveEntity *loss, int index) {
		const Effect &spent = *loss->GetData(index)->ref효과;
		if(spent.id() == EffectID::마나)
			loss->AddSubEntity(self.ActMyself()->Add효과회수(EffectID::마나멀미, spent.EffectAmount()), index);
	});
}

static void 성질변환(Skill &self) // nothing keeps these off an enemy
{
	self.On(Bus::on효과부여할예정_처리완료, [&self](ActiveEntity *gift, int index) {
		// By this stage it is decided whether the effect is void, so there is a verdict to take
		// back. For burns the whole type counts and not one id.
		DataEntity &datum = *gift->GetData(index);
		const EffectID id = datum.ref효과->id();
		const bool sticks = id == EffectID::중독 || id == EffectID::출혈 || TypeOf(id) == EffectType::화상류;
		if(sticks && datum.is효과무효 && self.IsTheirs(gift->대상캐릭터()))
			datum.효과무효취소();
	});
}

static void 아공간(Skill &self)
{
	self.On(Bus::onCalc소모품칸, [](DataEntity *places) { places->Add증가량(1); });
	// One mana for each free slot at the start of the fight: with 5 slots and 2 consumables she
	// gets 3.
	self.On(Bus::on전투시작, [&self] { self.Owner()->GrantSelf({{EffectID::마나, RoomInBag()}}); });
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On소모품갱신);
}

static void 마나공명(Skill &self)
{
	const auto sharpen = [&self] { return self.ActMyself()->Add효과부여(EffectID::날카로움, self.Value(0)); };
	// The handlers take sharpen by value, since the local one ends with this function. As a
	// preprocess entity the sharpness comes ahead of the loss of mana.
	self.OnCausedByMe(Bus::on효과회수할예정, [sharpen](ActiveEntity *loss, int index) {
		if(loss->GetData(index)->ref효과->id() == EffectID::마나)
			loss->AddPreprocessEntity(sharpen(), index);
	});
	self.OnMine(Bus::onCalc피해량예측, [&self](Who *, Who *, ICombatTargetSelectable *means, DataEntity *damage) {
		const Data_Skill *skill = means->refSkill();
		if(!skill)
			return;
		// A forecast is made before the price is paid, so the sharpness to come is added by hand.
		// If both extra costs are mana, it is added twice; a cost of 0 adds nothing.
		for(const SkillCost &cost : {skill->additionalCost(), skill->secondAdditionalCost()})
			if(cost.effect == EffectID::마나 && cost.amount > 0)
				damage->Add증가량(self.Value(0));
	});
	// Here is no action to hang the gift on, so it is applied at once, and only in combat.
	self.On(Bus::on소모품사용, [sharpen](Consumable *item) {
		if(IsScroll(item) && Global_SceneManager::CurrentScene() == SceneType::Combat)
			sharpen()->ApplyDataAndGraphic();
	});
}

static void 전술재정비(Skill &self)
{
	self.On(Bus::on휴식스킬등록, [](Resting *rest) { rest->RegisterRestSkill(RestSkillType::스크롤비축); });
}

static void 지식의보고(Skill &self)
{
	const auto strengthen = [&self](DataEntity &amount) { amount.Add배수(1 + self.Percent(0)); };
	for(auto *stage : {&Bus::on피해입힐예정, &Bus::on회복할예정, &Bus::on방어도획득할예정})
		self.OnCausedByMe(*stage, [strengthen](ActiveEntity *action, int index) {
			// An action without a consumable has none to show, and IsScroll says no to null, so
			// other actions pass untouched.
			if(IsScroll(action->주체소모품.get()))
				strengthen(*action->GetData(index));
		});
	self.OnMine(Bus::onCalc피해량예측, [strengthen](Who *, Who *, ICombatTargetSelectable *aimed, DataEntity *damage) {
		if(IsScroll(aimed->refConsumable()))
			strengthen(*damage);
	});
}

// A row's shown has to name the same value slots as the roll in its builder: 포이즌 shows {1, 2}
// because it rolls GetRandomSkillValue(1, 2), while slot 0 is the amount of poison.
static const SkillRow rows[] = {
    {.id = SkillID::Magister_파이어버스트,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = StrikeAll<EffectID::화상>,
     .cost = Mana(3),
     .preview = Of<DataEntity::불속성>},
    {SkillID::Magister_마나공급, None, LendMana<0>, 마나공급},
    {.id = SkillID::Magister_미러이미지,
     .properties = 당황효과를받지않음,
     .build = Give<EffectID::미러이미지>,
     .rule = 미러이미지,
     .cost = Mana(1),
     .uses = {.refill = 전투시작시충전, .value = 2}},
    {.id = SkillID::Magister_스크롤제작,
     .properties = 제외되지않음,
     .build = 스크롤제작,
     .cost = Mana(0),
     .usable = HasRoomInBag},
    {.id = SkillID::Magister_이중영창, .rule = 이중영창},
    {.id = SkillID::Magister_포이즌,
     .properties = 공격스킬로분류,
     .build = 포이즌,
     .cost = Mana(4),
     .shown = {1, 2},
     .preview = [](Skill &self, Who *, Who *target,
                   DataEntity *damage) { damage->Add기본값(PoisonAlready(self, *target)); }},
    {.id = SkillID::Magister_성질변환, .rule = 성질변환},
    {.id = SkillID::Magister_페인버스트,
     .properties = 어둠마법으로분류,
     .build = PainBurst,
     .rule = HandsPainOn,
     .cost = Mana(0),
     .aim = OneWithoutPain},
    {.id = SkillID::Magister_아공간, .rule = 아공간},
    {.id = SkillID::Magister_마나공명, .rule = 마나공명},
    {.id = SkillID::Magister_전술재정비, .rule = 전술재정비},
    {.id = SkillID::Magister_비책전개,
     .build = WriteScrolls,
     .rule = CountsScrolls,
     .cost = manaForScrolls,
     .usable = CanWriteScrolls},
    {.id = SkillID::Magister_골렘소환_알파,
     .properties = 당황효과를받지않음,
     .build = 골렘소환_알파,
     .aim = AnEmptyPlace,
     .usable = HasGolem<alphaGolem>},
    {.id = SkillID::Magister_결속, .build = LinkLives, .cost = Mana(1), .aim = AnotherOfUs},
    {.id = SkillID::Magister_골렘강화_알파, .rule = ImprovesGolem<alphaGolem>},
    {.id = SkillID::Magister_지식의보고, .rule = 지식의보고},
};
// Stands below rows because objects in one source file are initialised in the order of their
// definition, and this one needs the finished table.
static const Members<SkillRow> added(rows);
