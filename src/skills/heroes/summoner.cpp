// Jade among her machines: golems that fight beside her, and the arbiter, which learns with her.
#include "artifacts/arbiter.h"
#include "campaign/party.h"
#include "characters/figure.h"
#include "core/ids/scene_type.h"
#include "core/ids/species_id.h"
#include "core/scene_manager.h"
#include "skills/heroes/magister.h"

#include <algorithm>

// --- golems

// Sends a friend home, and the golem that stands best there to the place.
static Node 긴급전송(Skill &self, Who *user, Target *target)
{
	// Read before SendHome is called, so that the golem is chosen by where the friend stood. The
	// place is also the index into golems, which therefore needs an entry for each place a friend
	// can have.
	const int place = target->singleTarget->characterOrder;
	const Node transfer = SendHome(self, user, target);
	const Golem &golem = golems[place];
	// The hero carries an effect for each golem that can still be sent. Without it the friend goes
	// home all the same and the place stays empty.
	return user->HasEffect(golem.left) ? SendGolem(transfer, golem, user, place) : transfer;
}

static void 구조개선(Skill &self)
{
	ImprovesGolem(self, alphaGolem);
	// Lowers the cost by adding a negative increase: with Value(0) at 1, a cost of 2 becomes 1.
	self.OnMine(Bus::onCalc스킬기본소모AP, [&self](Who *, Skill *skill, DataEntity *cost) {
		using enum SkillID;
		// The alpha golem's summons belongs to the Magister and the others to this class, so the
		// ids are named one by one. A new golem skill has to be added here to become cheaper.
		if(const SkillID id = skill->id();
		   id == Magister_골렘소환_알파 || id == Summoner_골렘소환_베타 || id == Summoner_골렘소환_감마)
			cost->Add증가량(-self.Value(0));
	});
}

// With a gamma golem in the fight one sees whom its beam would finish. The note says that there is one.
static void 골렘강화_감마(Skill &self)
{
	ImprovesGolem(self, gammaGolem);
	// Does nothing until the note is set, and passes over characters without a HUD. The handlers
	// below take it by copy, as this local is gone when they run.
	const auto mark = [&self](const Who &who) {
		if(self.note && who.hud && self.IsTheirs(&who))
			who.hud->SetHp임계점UI(self.Percent(0));
	};
	// The skill outlasts the fight. Without the reset, a gamma golem from the last one would still
	// count in the next.
	self.On(Bus::on전투시작, [&self] { self.note = 0; });
	self.On(Bus::on전투중캐릭터생성, [&self, mark](Who *who) {
		if(who->characterID() != gammaGolem.id)
			return;
		// Has to come before the loop, because mark looks at the note. The loop serves the enemies
		// who are already there; those whose HUD is set up later are marked by the next handler.
		self.note = 1;
		for(const Who *enemy : GetSameSideAvailable(who->상대진영()))
			mark(*enemy);
	});
	self.On(Bus::onHUD초기화, [mark](Who *who) { mark(*who); });
	// Redone at each change of life, so that the glow goes out again after healing. With 20
	// percent and 50 life at most, 10 glows and 11 doesn't.
	self.On(Bus::onHUDHP갱신, [&self](Who *who, int hp, int most) {
		if(self.note && who->hud && self.IsTheirs(who))
			who->hud->SetGlow(hp <= self.PercentOf(most, 0) ? std::optional(engine::Color{0.5f, 1, 0.1f, 1})
			                                                : std::nullopt);
	});
}

// --- what she tells the arbiter

static Node 집중포화(Skill &self, Who *user, Target *target)
{
	return With<EffectID::표적>(PainBurst(self, user, target), self, user, target->singleTarget, 1);
}

static Node 최고출력전개(Skill &self, Who *user, Target *)
{
	// The number of stacks is taken while the tree is built, and the forgetting hangs behind it.
	// With three scrolls to come the arbiter's stacks rise by three.
	return NewScrolls(self, user)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::Inv_오버클럭_스택, ScrollsToCome(*user)), 0)
	    ->AddSubEntity(ForgetsScrolls(user), 0);
}

static bool CanOverload(Skill &) { return IsOverclocked(); }

static Node 에너지전송(Skill &self, Who *user, Target *)
{
	// Event 0 hands out the energy to the whole side, and event 1 lets the arbiter rest, so that
	// the gifts come first.
	const Node transfer = ArbiterActs(ActiveEntityType::Arbiter_에너지전송, user)->Add추상이벤트()->Add추상이벤트();
	return OnEach(transfer, 0, GetSameSideAvailable(user->characterSide),
	              [&](Who *each) {
		              const Node energy = ArbiterActs(each)
		                                      ->Add효과부여(EffectID::광포화, self.Value(0))
		                                      ->Add효과부여(EffectID::보호, self.Value(0));
		              // Mana goes only to those who can use it; the others get the same node
		              // without it.
		              return UsesMana(*each) ? energy->Add효과부여(EffectID::마나, self.Value(2)) : energy;
	              })
	    ->AddSubEntity(ArbiterRestsAfter(), 1);
}

// Volley after volley. It is worn out after the second, so that the others are weaker.
static Node 새틀라이트빔(Skill &self, Who *user, Target *)
{
	// Four events are made whatever the skill's value is. With Value(2) at 3, volleys 0 to 2 hit
	// and event 3 stays empty. The min below keeps hits from hanging on an event that isn't there,
	// and event 1 exists for the rest even if there is a single volley.
	constexpr int most = 4;
	const Node beam = ArbiterActs(ActiveEntityType::Arbiter_새틀라이트빔, user);
	for(int volley = 0; volley < most; ++volley)
		beam->Add추상이벤트();
	for(Who *victim : GetSameSideAvailable(user->상대진영()))
		for(int volley = 0; volley < std::min(self.Value(2), most); ++volley)
			beam->AddSubEntity(ArbiterActs(victim)->Add피해(self.GetRandomSkillValue(0, 1)), volley);
	return beam->AddSubEntity(ArbiterRestsAfter(), 1);
}

// --- what the arbiter learns

static Who *RandomEnemy(Skill &self)
{
	// Can be null when no enemy is available, which both callers check.
	return GetRandomAvailableCharacter(CharacterSide::Enemy, self.개별스킬RandomClass(), true);
}

// Each bomb raises a counter on the hero and chains the next call, which picks a new victim. With
// an output of 3, bombs fall at counts 0, 1 and 2, and the call that finds 3 returns null and ends
// the chain. It ends sooner when no enemy is left. The raise must stay ahead of the chain, or the
// count would stand still.
static Node NextBomb(Skill &self) // one for each point of its output
{
	Who *hero = PlayerCharacter(), *victim = RandomEnemy(self);
	if(!victim || hero->GetEffectValue(EffectID::Inv_중재자_폭격) >= std::min(Output(), fullOutput))
		return nullptr;
	return ArbiterActs(ActiveEntityType::Arbiter_폭격_공격, AimOfArbiter(victim))
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->AddSubEntity(ArbiterActs(hero)->Add효과부여(EffectID::Inv_중재자_폭격, 1), 0)
	    ->AddChainEntity([&self](ActiveEntity *, int) { return NextBomb(self); }, 0);
}
static void 모듈_폭격(Skill &self)
{
	// The counter is cleared before the first bomb, or last turn's count would use up this turn's
	// bombs.
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		if(!ArbiterRests())
			ArbiterActs(ActiveEntityType::Arbiter_폭격_시작, PlayerCharacter())
			    ->Add추상이벤트()
			    ->AddSubEntity(ArbiterActs(PlayerCharacter())->Add효과제거(EffectID::Inv_중재자_폭격), 0)
			    ->AddChainEntity([&self](ActiveEntity *, int) { return NextBomb(self); }, 0)
			    ->ApplyDataAndGraphic();
	});
}

// Whenever her side uses a skill that mana pays for, and with every scroll that is read in a fight.
template <class Act> static void WithOurMagic(Skill &self, Act act)
{
	// Asks what pays for the skill and not how much. Both handlers keep their own copy of act,
	// which must therefore hold nothing that dies with the caller's rule.
	self.OnOurs(Bus::on스킬사용, [act](Who *, Skill *used, Target *) {
		if(used->additionalCost().effect == EffectID::마나)
			act();
	});
	self.On(Bus::on소모품사용, [act](Consumable *item) {
		// Consumables can be used outside a fight too, where there is nobody to act on.
		if(IsScroll(item) && Global_SceneManager::CurrentScene() == SceneType::Combat)
			act();
	});
}
static void 모듈_추격(Skill &self)
{
	WithOurMagic(self, [&self] {
		// While the arbiter rests no enemy is picked at all, so the skill's random numbers aren't
		// used up either.
		if(Who *victim = ArbiterRests() ? nullptr : RandomEnemy(self))
			ArbiterActs(ActiveEntityType::Arbiter_추격, AimOfArbiter(victim))
			    ->Add피해(self.GetRandomSkillValue(0, 1))
			    ->ApplyDataAndGraphic();
	});
}
static void 모듈_공명(Skill &self)
{
	// Unlike the pursuit above, this doesn't ask whether the arbiter rests: the stacks grow
	// meanwhile.
	WithOurMagic(self, [&self] {
		ArbiterActs(PlayerCharacter())->Add효과부여(EffectID::Inv_오버클럭_스택, self.Value(0))->ApplyDataAndGraphic();
	});
}

static void 모듈부착(Skill &self) // what it has too much of goes to the golems
{
	// Waits for the overclocking itself, which is another effect than the stacks that lead to it.
	// The gifts hang on the same data that brought it.
	self.OnAtMe(Bus::on효과부여, [&self](ActiveEntity *gift, int index) {
		if(gift->GetData(index)->ref효과->id() != EffectID::Inv_오버클럭)
			return;
		OnEach(gift, index, Allies(), [&self](Who *each) -> Node {
			// Golems are told by their species, so it doesn't matter which skill called them. Null
			// leaves an ally out.
			if(each->speciesID() != SpeciesID::ManaGolem)
				return nullptr;
			return Then(self.Owner(), each)
			    ->Add효과부여(EffectID::공격력, self.Value(0))
			    ->Add효과부여(EffectID::방어력, self.Value(0));
		});
	});
}

static void 모듈_지원(Skill &self)
{
	self.OnMine(Bus::on팀별턴시작_후처리, [&self](CharacterSide side) {
		// Null both when the arbiter rests and when nobody on the side can be picked; then nothing
		// happens this turn.
		Who *friendly = ArbiterRests() ? nullptr : GetRandomAvailableCharacter(side, self.개별스킬RandomClass(), false);
		if(friendly)
			ArbiterActs(ActiveEntityType::Arbiter_지원, friendly)
			    ->Add효과부여(EffectID::철갑, self.Value(0))
			    ->ApplyDataAndGraphic();
	});
}

// Overclocked, it brings one of the golems that are left.
static void 모듈_강습(Skill &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide side) {
		Who *hero = PlayerCharacter();
		std::vector<const Golem *> left;
		for(const Golem &golem : golems)
			if(hero->HasEffect(golem.left))
				left.push_back(&golem);
		const int place = GetEmptyPlace(side);
		// All of this is settled before the draw: a negative place means that there is no room,
		// and Pick needs at least one golem to choose from.
		if(!IsOverclocked() || place < 0 || left.empty())
			return;
		const Golem &golem = *self.개별스킬RandomClass()->Pick(left);
		SendGolem(ArbiterActs(ActiveEntityType::Arbiter_강습, hero)->Add추상이벤트(), golem, hero, place)
		    ->ApplyDataAndGraphic();
	});
}

// The order of the rows doesn't matter to the functions above, but each skill's own state, such as
// the note, belongs to the Skill that its rule is given.
static const SkillRow rows[] = {
    {.id = SkillID::Summoner_긴급전송,
     .properties = 당황효과를받지않음,
     .build = 긴급전송,
     .cost = Mana(1),
     .aim = AnotherOfUs},
    {.id = SkillID::Summoner_구조개선, .rule = 구조개선},
    {.id = SkillID::Summoner_집중포화,
     .properties = 어둠마법으로분류,
     .build = 집중포화,
     .rule = HandsPainOn,
     .cost = Mana(0),
     .aim = OneWithoutPain},
    {.id = SkillID::Summoner_최고출력전개,
     .build = 최고출력전개,
     .rule = CountsScrolls,
     .cost = manaForScrolls,
     .usable = CanWriteScrolls},
    {SkillID::Summoner_목표지목, None, Give<EffectID::표적>},
    {.id = SkillID::Summoner_골렘소환_베타,
     .properties = 당황효과를받지않음,
     .build = CallGolem<betaGolem>,
     .aim = AnEmptyPlace,
     .usable = HasGolem<betaGolem>},
    {.id = SkillID::Summoner_골렘강화_베타, .rule = ImprovesGolem<betaGolem>},
    {.id = SkillID::Summoner_모듈_폭격, .rule = 모듈_폭격},
    {.id = SkillID::Summoner_모듈_추격, .rule = 모듈_추격},
    {.id = SkillID::Summoner_모듈부착, .rule = 모듈부착},
    {.id = SkillID::Summoner_에너지전송, .build = 에너지전송, .usable = CanOverload},
    {.id = SkillID::Summoner_모듈_공명, .rule = 모듈_공명},
    {.id = SkillID::Summoner_새틀라이트빔, .build = 새틀라이트빔, .usable = CanOverload},
    {.id = SkillID::Summoner_골렘소환_감마,
     .properties = 당황효과를받지않음,
     .build = CallGolem<gammaGolem>,
     .aim = AnEmptyPlace,
     .usable = HasGolem<gammaGolem>},
    {.id = SkillID::Summoner_골렘강화_감마, .rule = 골렘강화_감마},
    {.id = SkillID::Summoner_모듈_지원, .rule = 모듈_지원},
    {.id = SkillID::Summoner_모듈_강습, .rule = 모듈_강습},

    // what the arbiter does is taken for one of these
    {.id = SkillID::Arbiter_공격행동, .properties = 공격스킬로분류},
    {.id = SkillID::Arbiter_비공격행동},
};
// Has to stand below rows, since statics in one file are set up from top to bottom.
static const Members<SkillRow> added(rows);
