// Scarlett as the reaper. She gathers the souls of the dead and spends them, and fate marks whom she takes next.
#include "artifacts/fate.h"
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "characters/figure.h"
#include "core/ids/artifact_id.h"
#include "skills/heroes/scarlett.h"

#include <algorithm>

static int Souls(const Who &who) { return who.GetEffectValue(EffectID::영혼); }
// Null if she has no active lantern, so it has to be checked at every use.
static Artifact *Lantern() { return Global_CampaignData::유물::Get활성화된유물(ArtifactID::운명의랜턴); }

// --- attacks

static void 영혼강탈(Skill &self)
{
	// The reward hangs on the very hit that killed, by its index, so a strike that kills nobody
	// brings nothing.
	WhenItKills(self, [&self](ActiveEntity &strike, int index) {
		strike.AddSubEntity(self.ActMyself()
		                        ->Add회복(self.Value(2))
		                        ->Add효과부여(EffectID::영혼, self.Value(3))
		                        ->Add커스텀데이터(DataEntity::SP변동(self.Value(4))),
		                    index);
	});
}

static Node 죽음의저주(Skill &self, Who *user, Target *target)
{
	// At least one wave, so that waves - 1 below is a valid index. With 3 waves the curses hang on
	// index 2, the last one, and the blows before it don't profit from them.
	const int waves = std::max(self.Value(2), 1), stacks = self.Value(3);
	return OnEach(StrikeInWaves(self, user, target->targetSide, waves), waves - 1,
	              GetSameSideAvailable(target->targetSide), [&](Who *each) {
		              return Then(user, each)
		                  ->Add효과부여(EffectID::역겨움, stacks)
		                  ->Add효과부여(EffectID::무방비, stacks)
		                  ->Add효과부여(EffectID::무기력, stacks);
	              });
}

static int SoulStrike(const Skill &self, const Who &user)
{
	// With 7 souls, 3 연참 and a Value(2) of 4 this is 7 + 3 * 4 = 19. The preview uses it, too.
	return Souls(user) + user.GetEffectValue(EffectID::연참) * self.Value(2);
}
static Node 소울스트라이크(Skill &self, Who *user, Target *target)
{
	// Taken once, so the blow and the plating get the same strength although 연참 is removed at the
	// end. The souls stay with her. The entities share datum 0 and stand in order: step, blow,
	// plating, removal.
	const int strength = SoulStrike(self, *user);
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add이동(user->characterOrder - 1), 0)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add피해(self.GetRandomSkillValue(0, 1) + strength), 0)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::철갑, strength), 0)
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::연참), 0);
}

// Never below 1, because Waves divides by it.
static int Price(const Skill &self) { return std::max(self.Value(0), 1); }

// Wave after wave over the whole side, while the souls last. Each hits as hard as there are souls before it is paid.
static Node Wave(Skill &self, Who *reaper, CharacterSide side)
{
	// Runs when the wave before it is over, so she, the side and her souls are all looked up
	// afresh. Null ends the chain, either for want of souls or of enemies.
	const auto next = [&self](ActiveEntity *last, int) -> Node {
		Who *reaper = last->주체캐릭터.get();
		const CharacterSide side = reaper->상대진영();
		return Souls(*reaper) >= Price(self) && HasAvailable(side) ? Wave(self, reaper, side) : nullptr;
	};
	// The first three events are for the victims, with their place as the index. The loss of souls
	// is added behind them as datum 3, and the next wave is chained to it, so it sees what is left
	// after paying.
	const Node wave = Use(self, reaper, reaper)->Add추상이벤트()->Add추상이벤트()->Add추상이벤트();
	wave->Add효과회수(EffectID::영혼, self.Value(0))->AddChainEntity(next, 3);
	for(Who *victim : GetSameSideAvailable(side))
		wave->AddSubEntity(Then(reaper, victim)->Add방어무시피해(self.GetRandomSkillValue(1, 2) + Souls(*reaper)),
		                   victim->characterOrder);
	return wave;
}
static int Waves(Skill &self, const Who &) { return Souls(*self.Owner()) / Price(self); }
static void ByFadingSouls(Skill &self, Who *user, Who *victim, DataEntity *damage) // of all waves, the middle one
{
	// The mean of the first and the last wave: 9 souls at a price of 3 make 3 waves, and 9 - 3 * 2
	// / 2 = 6. For 8 souls at 2 it is 8 - 2 * 3 / 2 = 5, halfway between 8 and 2.
	damage->Add기본값(Souls(*user) - Price(self) * (Waves(self, *victim) - 1) / 2);
}
static Node 그림리퍼(Skill &self, Who *user, Target *target) { return Wave(self, user, target->targetSide); }

// --- what souls and fates are good for

static Node 새로운운명(Skill &self, Who *user, Target *)
{
	const Node change = Use(self, user, user)->Add효과부여(EffectID::Inv_새로운운명, 1);
	if(Artifact *lantern = Lantern())
		change->AddSubEntity(NextFate(*lantern), 0);
	// Called before the action is returned, so that listeners such as 운명의보호 can still hang their
	// gifts on its datum 0. It is raised even without a lantern.
	Bus::CallOn리퍼운명달성(change.get(), 0);
	return change;
}

static Node 소울아머(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::철갑, self.Value(0) + Souls(*user) * self.Value(1))
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::영혼), 0);
}

static Node 영혼태우기(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->AddAP변동(self.Value(0)), 0);
}

// --- what she has learned for good

static void 에테르(Skill &self)
{
	Acrobatics(self, 2, [&self](const Node &move) { move->Add방어도(self.Value(0))->Add회복(self.Value(1)); });
}

// Marks how much life is too little, and always hits it hard.
static void 사신의낫(Skill &self)
{
	// The limit itself still counts as low: at 30 percent of 100 life, 30 is low and 31 is not.
	// The mark, the glow and the sure critical hit all rest on value slot 0 and so agree.
	const auto isLow = [&self](int hp, int most) { return self.PercentOf(most, 0) >= hp; };
	MyCriticalHits(self, [isLow](DataEntity &chance, Who *victim) {
		if(victim && isLow(victim->현재생명력, victim->최대생명력()))
			chance.Add추가량(100);
	});
	self.On(Bus::onHUD초기화, [&self](Who *who) {
		if(self.IsTheirs(who) && who->hud)
			who->hud->SetHp임계점UI(self.Percent(0));
	});
	self.On(Bus::onHUDHP갱신, [&self, isLow](Who *who, int hp, int most) {
		// The life comes from the event, as it is what the display is changing to. The empty
		// colour puts the glow out again when someone is healed above the limit.
		if(self.IsTheirs(who) && who->hud)
			who->hud->SetGlow(isLow(hp, most) ? std::optional(engine::Color{0.6f, 0.2f, 1, 1}) : std::nullopt);
	});
}

static void 분노하는영혼(Skill &self) // a brand burns the others, too
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const DataEntity &damage = *hit->GetData(index);
		if(!damage.Has(DataEntity::낙인데미지))
			return;
		// The echo is a share of the final damage, so 40 at 50 percent sends 20 to each of the
		// other enemies. The one who was hit is left out by returning null.
		const int echo = self.PercentOf(damage.FinalValue(), 0);
		OnEach(hit, index, Enemies(), [&](Who *each) -> Node {
			if(each == hit->대상캐릭터())
				return nullptr;
			const Ref<Effect> souls = Effect::GetNewEffect(EffectID::Inv_분노하는영혼, 1);
			return ActiveEntity::Create(souls.get(), each, self.Owner())->Add방어무시고정피해(echo);
		});
	});
}

// Running dry makes the next harvest richer.
static void 영혼갈망(Skill &self)
{
	// Spending some of the souls is not enough, only losing the last of them sets the mark
	// Inv_영혼갈망, which waits for the next gift.
	self.OnAtMe(Bus::on효과완전히회수될예정, [&self](ActiveEntity *loss, int index) {
		if(loss->GetData(index)->ref효과->id() == EffectID::영혼)
			loss->AddSubEntity(
			    self.ActMyself()->Add효과부여(EffectID::연참, self.Value(0))->Add효과부여(EffectID::Inv_영혼갈망, 1),
			    index);
	});
	self.OnAtMe(Bus::on효과부여할예정, [&self](ActiveEntity *gift, int index) {
		Effect &given = *gift->GetData(index)->ref효과;
		if(given.id() != EffectID::영혼 || !self.Owner()->HasEffect(EffectID::Inv_영혼갈망))
			return;
		// Changes the gift itself before it arrives: 4 souls with a Value(1) of 2 become 8. The
		// mark is removed along with it, so one harvest is multiplied and the next is not.
		given.amount *= self.Value(1);
		gift->AddPreprocessEntity(self.ActMyself()->Add효과제거(EffectID::Inv_영혼갈망), index);
	});
}

static void 수확하는자(Skill &self) // whoever it was
{
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		cause->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::영혼, self.Value(0)), index);
	});
}

static void 운명의보호(Skill &self)
{
	self.On(Bus::on리퍼운명달성, [&self](ActiveEntity *cause, int index) {
		cause->AddSubEntity(
		    self.ActMyself()->Add효과부여(EffectID::면역, self.Value(0))->Add효과부여(EffectID::철갑, self.Value(1)),
		    index);
	});
}

static void 죽음거부(Skill &self)
{
	self.On(Bus::onCalc데들리_죽음거부, [&self](ActiveEntity *cause, int index, DataEntity *chance) {
		// What she must have is also what she pays, so the price can always be met at this point.
		// The payment is attached within the calculation, which therefore does more than reckon a
		// chance.
		if(cause->대상캐릭터() != self.Owner() || Souls(*self.Owner()) < self.Value(0))
			return;
		chance->Add추가량(100);
		cause->AddSubEntity(self.ActMyself()->Add효과회수(EffectID::영혼, self.Value(0)), index);
	});
}

static void 불멸자(Skill &self) // at death's door she marks them all
{
	self.OnMine(Bus::on데들리, [&self](Who *, ActiveEntity *, int, ActiveEntity *deadly) {
		// Everything hangs on this one node, which goes onto the deadly entity and not onto the
		// blow that caused it. Without a lantern nobody is branded, but the protection and 연참
		// still come.
		const Node stand = self.ActMyself()
		                       ->Add효과부여(EffectID::무적, self.Value(0))
		                       ->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::연참, self.Value(1)), 0);
		if(Artifact *lantern = Lantern())
			OnEach(stand, 0, Enemies(), [&](Who *each) { return Brand(*lantern, each); });
		deadly->AddSubEntity(stand, 0);
	});
}

// 그림리퍼 rolls slots 1 and 2, since slot 0 is its price in souls. Its shown, hits and preview follow
// Wave and have to change with it.
static const SkillRow rows[] = {
    {SkillID::Reaper_영혼강탈, 공격스킬로분류, Strike, 영혼강탈},
    {.id = SkillID::Reaper_죽음의저주,
     .properties = 공격스킬로분류,
     .build = 죽음의저주,
     .uses = oncePerFight,
     .shown = {.hits = ByValue<2>}},
    {.id = SkillID::Reaper_에테르, .rule = 에테르},
    {.id = SkillID::Reaper_소울스트라이크,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 소울스트라이크,
     .preview = [](Skill &self, Who *user, Who *, DataEntity *damage) { damage->Add기본값(SoulStrike(self, *user)); }},
    {SkillID::Reaper_죽음의상흔, 공격스킬로분류, Strike<EffectID::혼절>, nullptr,
     SkillCostRule{.effect = EffectID::영혼, .value = 3}},
    {.id = SkillID::Reaper_사신의낫, .rule = 사신의낫},
    {.id = SkillID::Reaper_분노하는영혼, .rule = 분노하는영혼},
    {.id = SkillID::Reaper_그림리퍼,
     .properties = 공격스킬로분류,
     .build = 그림리퍼,
     .usable = [](Skill &self) { return Souls(*self.Owner()) >= self.Value(0); },
     .shown = {.low = 1, .high = 2, .hits = Waves},
     .pierces = true,
     .preview = ByFadingSouls},
    {.id = SkillID::Reaper_명계의기운, .rule = GrantAtStart<EffectID::영혼>},
    {.id = SkillID::Reaper_영혼갈망, .rule = 영혼갈망},
    {.id = SkillID::Reaper_수확하는자, .rule = 수확하는자},
    {SkillID::Reaper_새로운운명, None, 새로운운명, DearerWithEachUse<EffectID::Inv_새로운운명>},
    {SkillID::Reaper_소울아머, None, 소울아머},
    {.id = SkillID::Reaper_운명의보호, .rule = 운명의보호},
    {.id = SkillID::Reaper_죽음거부, .rule = 죽음거부},
    {.id = SkillID::Reaper_불멸자, .rule = 불멸자},
    {SkillID::Reaper_영혼태우기, None, 영혼태우기, nullptr, SkillCostRule{.effect = EffectID::영혼, .value = 1}},
};
// Comes last, as the table has to be complete before it is handed over.
static const Members<SkillRow> added(rows);
