// Scarlett with two axes. Blood is her price and her strength: the nearer to death, the harder she hits.
#include "artifacts/rage.h"
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "core/ids/artifact_id.h"
#include "skills/heroes/scarlett.h"

#include <algorithm>

using PartyEffects = Global_CampaignData::캐릭터::전역효과;

// Builds the skill rows of a hero whose lost life feeds her attacks and healing. Active skills
// have a build function that returns a tree of nodes, while learned ones have a rule function that
// hooks handlers to battle events. Numbers come from the skill's own values and from her life at
// the moment of use, and life is paid through PayLife. What must be remembered between events,
// such as a scar or the one escape from death, is kept as effects on the hero and not in variables
// here. The table at the end ties each function to its id.
static int LifeLost(Who &who) { return who.최대생명력() - who.현재생명력; }
// Can be null when the artifact isn't active, so each caller tests the result before using it.
static Artifact *Axes() { return Global_CampaignData::유물::Get활성화된유물(ArtifactID::분노의쌍도끼); }

// --- attacks

static Node 페이탈블로우(Skill &self, Who *user, Target *target)
{
	// The rush is a separate node on herself: she goes to place 0 and gets her block there.
	const Node rush = Then(user, user)->Add이동(0)->Add방어도(self.Value(2));
	// characterOrder is read while the tree is being built, so it is still the place she starts
	// from. From place 2, with Value(3) at 1, she gains 2; from place 0 there is nothing to add.
	if(user->characterOrder > 0)
		rush->Add효과부여(EffectID::연참, user->characterOrder * self.Value(3));
	// The abstract event takes index 0 so that the rush has something to hang on, ahead of the
	// damage at index 1.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->AddSubEntity(rush, 0);
}

static Node 블러디드롭스(Skill &self, Who *user, Target *target)
{
	// At least one wave, because waves - 1 serves below as the index of the last wave and must not
	// become negative. With 3 waves the bleeding hangs on index 2.
	const int waves = std::max(self.Value(2), 1);
	return OnEach(StrikeInWaves(self, user, target->targetSide, waves), waves - 1,
	              GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::출혈, self.Value(3)); });
}

// Used by the build and by the preview, so the foretold damage and the real one can't drift apart.
// With 50 life lost, a flurry of 2 and Value(2) at 5 it gives 50 + 10 = 60.
static int DespairOf(const Skill &self, Who &user) { return LifeLost(user) + Flurry(user) * self.Value(2); }
static Node 최후의일격(Skill &self, Who *user, Target *target)
{
	return LastBlow(self, user, target, DespairOf(self, *user));
}

static Node 라그나로크(Skill &self, Who *user, Target *target) // friends, too
{
	// The side that wasn't aimed at. When she aims at the enemies this is her own side, which
	// takes fixed damage.
	const CharacterSide other = target->targetSide == CharacterSide::Ally ? CharacterSide::Enemy : CharacterSide::Ally;
	// The roll stands inside the lambda, so each victim gets a number of its own.
	const Node end = OnEach(Use(self, user, user)->Add추상이벤트(), 0, GetSameSideAvailable(other),
	                        [&](Who *each) { return Then(user, each)->Add고정피해(self.GetRandomSkillValue(0, 1)); });
	// The aimed side is added to the same node at the same index 0, so both sides are struck
	// together. Only this side takes normal damage and the stun.
	return OnEach(end, 0, GetSameSideAvailable(target->targetSide), [&](Who *each) {
		return Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1))->Add효과부여(EffectID::혼절, self.Value(2));
	});
}

// --- what she does with her blood

static Node 폭주(Skill &self, Who *user, Target *) // her life goes to a level, from above or below
{
	// The sign tells the direction. With 100 maximum life and a level of 50 percent, 30 life gives
	// 20 to heal, and 70 life gives -20, which is paid as 20.
	const int missing = self.PercentOf(user->최대생명력(), 0) - user->현재생명력;
	const Node rampage = Use(self, user, user);
	// Both branches leave something at index 0, either the healing or the abstract event. The
	// change of rage below hangs on that index, so a new branch must fill it too.
	if(missing > 0)
		rampage->Add고정회복(missing);
	else
		rampage->Add추상이벤트()->AddSubEntity(PayLife(user, -missing), 0);
	// Rage states are told apart by address. If she is already in the wildest one, there is
	// nothing to change and the node goes back as it is.
	const Rage *rage = RageOf(*user);
	return rage == &wildestRage ? rampage : rampage->AddSubEntity(ChangeRage(Then(user, user), rage, &wildestRage), 0);
}

static Node 블러드피에스타(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &feast) {
		feast->Add효과부여(EffectID::광포화, self.Value(0))->Add효과부여(EffectID::흡혈, self.Value(0));
	});
}

static Node 고통즐기기(Skill &self, Who *user, Target *target)
{
	// The amount depends on what the user has lost, whoever the target is. If she lacks 40 life
	// and the percentage is 50, the target is healed by 20; at full life it is 0.
	return Use(self, user, target->singleTarget)->Add회복(self.PercentOf(LifeLost(*user), 0));
}

// Taken from maximum life, so the price doesn't fall as she bleeds. The build, the usable test and
// the cost text share it. The test is a strict "less than": a price of 20 can be paid with 21 life
// but not with 20, so the oath can't take her last point.
static int Oath(const Skill &self, Who &who) { return self.PercentOf(who.최대생명력(), 0); }
static Node 피의맹세(Skill &self, Who *user, Target *target)
{
	// Computed once, so that the armour given is exactly the blood paid.
	const int blood = Oath(self, *user);
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::철갑, blood)
	    ->AddSubEntity(PayLife(user, blood), 0);
}

template <EffectID given> static Node Gives(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(given, 1);
}

// --- what she has learned for good

static void 아드레날린(Skill &self)
{
	// Value(0) is read when she moves, not when the rule is set up.
	Acrobatics(self, 1, [&self](const Node &move) { move->Add방어도(self.Value(0)); });
}

static void 선봉장(Skill &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		Who &hero = *self.Owner();
		// One is added to the share, and Value(2) caps the sum. With a cap of 5, a share of 3
		// gives 4, and a share of 7 gives 8, cut to 5.
		const int flurry = std::min(Share(self.Value(0), LostShare(hero)) + 1, self.Value(2));
		// Only the front place counts, as it stands once her turn has begun.
		if(hero.characterOrder == 0)
			self.ActMyself()->Add효과부여(EffectID::연참, flurry)->ApplyDataAndGraphic();
	});
}

static void 불굴의의지(Skill &self) // what eats at her can't finish her
{
	self.OnAtMe(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
		Who &hero = *self.Owner();
		// Above 30 percent of her life nothing is changed. Hits that come from no effect have a
		// null 주체효과, so this test must come before its id is read.
		if(LifeLeft(hero) > 0.3f || !hit->주체효과)
			return;
		const EffectID cause = hit->주체효과->id();
		// The damage is set to 0 and the entry stays in the hit, so the indices of the other
		// entries still fit.
		if(cause == EffectID::출혈 || cause == EffectID::중독 || TypeOf(cause) == EffectType::화상류)
			hit->GetData(index)->수치초기화(0);
	});
}

// What she loses within a turn becomes a scar. A large one makes her tougher for the rest of the run.
static void 영원한흉터(Skill &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const int lost = hit->GetData(index)->LifeLost();
		// While she holds the Inv_ marker, no new scar is given: the large one has already been
		// earned and waits for her next turn.
		if(lost > 0 && !self.Owner()->HasEffect(EffectID::Inv_영원한흉터))
			hit->AddPreprocessEntity(self.ActMyself()->Add효과부여(EffectID::영원한흉터, lost), index);
	});
	self.OnAtMe(Bus::on효과부여, [&self](ActiveEntity *gift, int index) {
		Who &hero = *self.Owner();
		// Only a gift of the scar itself goes on. The marker given below has another id, so it
		// can't set this off again.
		if(gift->GetData(index)->ref효과->id() != EffectID::영원한흉터 ||
		   hero.GetEffectValue(EffectID::영원한흉터) < Share(hero.최대생명력(), 0.3f))
			return;
		// Swaps the scar for the marker, which carries the reward over to the start of her next
		// turn.
		gift->AddPreprocessEntity(
		    self.ActMyself()->Add효과제거(EffectID::영원한흉터)->Add효과부여(EffectID::Inv_영원한흉터, 1), index);
		if(Artifact *axes = Axes())
			gift->AddSubEntity(ActAsArtifact(*axes, ActiveEntityType::Artifact_분노의쌍도끼_영원한흉터, &hero), index);
	});
	OnceMyTurnHasBegun(self, [&self] {
		// Whatever scar is left is wiped as her turn begins, so small losses from different turns
		// don't add up to a large one.
		const Node turn = self.ActMyself()->Add추상이벤트()->Add효과제거(EffectID::영원한흉터);
		if(self.Owner()->HasEffect(EffectID::Inv_영원한흉터)) {
			// The maximum is raised at once, while the healing of the same amount waits in the
			// tree until the apply at the end. So the healing finds room.
			PartyEffects::최대생명력영구증가(self.Value(1));
			turn->AddSubEntity(self.ActMyself()->Add회복(self.Value(1))->Add효과제거(EffectID::Inv_영원한흉터), 0);
			if(Artifact *axes = Axes())
				turn->AddSubEntity(Counts(*axes, self.Value(1)), 0);
		}
		turn->ApplyDataAndGraphic();
	});
}

static void 집단광기(Skill &self) // the others catch her rage
{
	self.OnOurs(Bus::on개별턴시작_효과처리완료시점, [](Who *who) {
		const Rage *now = RageOf(*who), *due = RageDueTo(*who);
		// The player is left out, and comrades whose rage is already the one due are skipped, so
		// no empty change is played.
		if(Artifact *axes = Axes(); axes && !who->IsPlayer() && now != due)
			ChangeRage(ActAsArtifact(*axes, who), now, due)->ApplyDataAndGraphic();
	});
}

static void 일그러진갈증(Skill &self)
{
	self.OnOurs(Bus::on개별턴시작_효과처리완료완료시점, [&self](Who *who) {
		// Tests and rewards whoever's turn it is, not the owner of the skill.
		if(who->HasEffect(EffectID::광폭))
			who->GrantSelf({{EffectID::흡혈, self.Value(0)}});
	});
}

static void 라스트발키리아(Skill &self) // once in a fight she doesn't die
{
	// One charge at the start of each fight is what limits the rescue to once.
	self.On(Bus::on전투시작,
	        [&self] { self.Act()->Add효과부여(EffectID::Inv_라스트발키리아, 1)->ApplyDataAndGraphic(); });
	self.OnMine(Bus::on사망할예정_라스트발키리아, [&self](Who *hero, ActiveEntity *cause, int index, DataEntity *dies) {
		if(!hero->HasEffect(EffectID::Inv_라스트발키리아))
			return;
		dies->수치초기화(0);
		// Setting her life and taking back the charge belong to the same entity, so a second death
		// in this fight finds no charge and goes ahead.
		cause->AddSubEntity(self.ActMyself()
		                        ->Add생명력지정(self.Value(1))
		                        ->Add효과부여(EffectID::발키리아, self.Value(2))
		                        ->Add효과부여(EffectID::연참, self.Value(3))
		                        ->Add효과회수(EffectID::Inv_라스트발키리아, 1),
		                    index);
	});
}

// Designated fields must keep the order in which SkillRow declares them. Rows without field names
// are positional: id, properties, build.
static const SkillRow rows[] = {
    {.id = SkillID::Berserker_페이탈블로우,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 페이탈블로우,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Berserker_블러디드롭스,
     .properties = 공격스킬로분류,
     .build = 블러디드롭스,
     .uses = oncePerFight,
     .shown = {.hits = ByValue<2>}},
    {.id = SkillID::Berserker_아드레날린, .rule = 아드레날린},
    {.id = SkillID::Berserker_최후의일격,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 최후의일격,
     .preview = [](Skill &self, Who *user, Who *, DataEntity *damage) { damage->Add기본값(DespairOf(self, *user)); }},
    {.id = SkillID::Berserker_피흘리는심장,
     .build = Gives<EffectID::피흘리는심장>,
     .usable = Without<EffectID::피흘리는심장>},
    {SkillID::Berserker_폭주, None, 폭주},
    {.id = SkillID::Berserker_선봉장, .rule = 선봉장},
    {.id = SkillID::Berserker_블러드피에스타,
     .build = 블러드피에스타,
     .usable =
         [](Skill &self) {
	         return self.Owner()->HasEffect(EffectID::흉포) || self.Owner()->HasEffect(EffectID::광폭);
         }},
    {.id = SkillID::Berserker_불굴의의지, .rule = 불굴의의지},
    {.id = SkillID::Berserker_영원한흉터, .rule = 영원한흉터},
    {.id = SkillID::Berserker_집단광기, .rule = 집단광기},
    {.id = SkillID::Berserker_라그나로크,
     .properties = 공격스킬로분류,
     .build = 라그나로크,
     .uses = oncePerFight,
     .shown = {.victims = [](Skill &) { return Everybody(); }},
     .preview =
         [](Skill &, Who *user, Who *victim, DataEntity *damage) {
	         // Matches the build, where her own side takes fixed damage: only their preview gets
	         // the fixed property.
	         if(victim->characterSide == user->characterSide)
		         damage->AddProperty(DataEntity::고정수치);
         }},
    {.id = SkillID::Berserker_고통즐기기, .properties = 회복스킬로분류, .build = 고통즐기기},
    {.id = SkillID::Berserker_일그러진갈증, .rule = 일그러진갈증},
    {.id = SkillID::Berserker_피의맹세,
     .build = 피의맹세,
     .usable = [](Skill &self) { return Oath(self, *self.Owner()) < self.Owner()->현재생명력; },
     .costSprite = "Sprite/HP",
     .costText = [](Skill &self) { return std::to_string(Oath(self, *self.Owner())); }},
    {.id = SkillID::Berserker_라스트발키리아, .rule = 라스트발키리아},
    {.id = SkillID::Berserker_필사의각오,
     .build = Gives<EffectID::필사의각오>,
     .usable = Without<EffectID::필사의각오>},
};
// Must stay below the table, since statics in one source are initialised from top to bottom.
static const Members<SkillRow> added(rows);
