// Relics that there is only one of. Most bend a rule of the game, for a price.
#include "artifacts/skill_lore.h"
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "core/ids/consumable_id.h"
#include "skills/skill_set.h"

#include <utility>

using Party = Global_CampaignData::캐릭터;
using SkillTree = Global_CampaignData::스킬트리;
using enum ArtifactProperty;

// One of them, or null.
static const Data_Skill *OneOf(const std::vector<Ref<Data_Skill>> &skills, SeedType stream)
{
	// An empty list is answered before the stream is touched, so no random number is used up and
	// the caller must be ready for null.
	if(skills.empty())
		return nullptr;
	return Global_Random::GetRandom(stream)->Pick(skills).get();
}

// --- life and stamina

static void 캣시의팬던트(Artifact &self) // stamina instead of death, and action points once there is none
{
	const auto isExhausted = [] { return Party::PlayerStamina() < 1; };
	const auto aura = [&self] { return ActAsArtifact(self, ActiveEntity::Artifact_캣시오오라, self.Owner()); };
	// The blow that would kill is set to zero, and a heal that also carries the stamina cost is
	// put in front of it. With no stamina left the handler steps aside and the hero dies as usual.
	self.OnMine(Bus::on사망할예정, [&self, isExhausted, aura](Who *hero, ActiveEntity *cause, int index,
	                                                          DataEntity *dies) {
		if(isExhausted())
			return;
		dies->수치초기화(0);
		cause->AddPreprocessEntity(ActAsArtifact(self, ActiveEntity::Artifact_캣시데들리, hero)
		                               ->Add회복(PercentOf(hero->최대생명력(), self.EffectValue(2)))
		                               ->Add커스텀데이터(DataEntity::기력변동(-self.EffectValue(1))),
		                           index);
		// The cost was only attached to the action above, so stamina still reads as before the
		// payment. With a cost of 1, stamina 2 leaves some (1 < 2) and ends here, while stamina 1
		// goes on, as this rescue takes the last of it.
		if(self.EffectValue(1) < Party::PlayerStamina())
			return; // there is some left
		// In the hero's own turn the action points come right away, because the handler below
		// speaks up only when a turn has begun. Otherwise just the aura is shown, and the points
		// follow with the hero's next turn.
		const bool inOwnTurn = hero == FocusedCharacter() && (cause->주체없음() || cause->type == ActiveEntity::반격);
		cause->AddSubEntity(inOwnTurn ? aura()->AddAP변동(self.EffectValue(0)) : aura()->Add추상이벤트(), index);
	});
	OnceMyTurnHasBegun(self, [&self, isExhausted] {
		if(isExhausted())
			ActAsArtifact(self)->AddAP변동(self.EffectValue(0))->ApplyDataAndGraphic();
	});
	self.On(Bus::on전투시작, [isExhausted, aura] {
		if(isExhausted())
			aura()->Add추상이벤트()->ApplyDataAndGraphic();
	});
}
static void 살레오스의갑주(Artifact &self) // keeps some plating for the next fight
{
	// Read before the fight is wound up, while the hero's effects can still be asked for. The
	// share is added to the counter, which the next fight empties again.
	self.On(Bus::on전투종료_처리전,
	        [&self] { Count(self, PercentOf(self.Owner()->GetEffectValue(EffectID::철갑), self.EffectValue(0))); });
	self.On(Bus::on전투시작, [&self] {
		if(self.value > 0)
			ActAsArtifact(self)
			    ->Add효과부여(EffectID::철갑, self.value)
			    ->AddSubEntity(Counts(self, -self.value), 0)
			    ->ApplyDataAndGraphic();
	});
}
static void 샤카르나무수액(Artifact &self) // softens critical hits to ten, whatever they were
{
	self.OnAtOurs(Bus::on피해입을예정_후순위, [](ActiveEntity *hit, int index) {
		DataEntity &damage = *hit->GetData(index);
		// The test for zero matters: without it, a critical hit that had already been brought down
		// to nothing would be raised to ten.
		if(hit->주체없음() || !damage.Has(DataEntity::크리티컬) || damage.Has(DataEntity::고정수치) ||
		   damage.FinalValue() == 0)
			return;
		// The old amount isn't looked at, so a hit of 250 and one of 4 both become 10. Armour is
		// ignored as well, so it can't take the ten.
		damage.수치초기화(10);
		damage.AddProperty(DataEntity::방어도무시);
	});
}

// --- the beginning of the hero's turn

static void 마력의사슬(Artifact &self)
{
	self.OnMine(Bus::on개별턴시작_선처리시점, [&self](Who *) {
		ActAsArtifact(self)->AddAP변동(self.EffectValue(0))->Add효과부여(EffectID::메스꺼움, 1)->ApplyDataAndGraphic();
	});
}
static void 혁명가의깃발(Artifact &self) // and skills that are used stay dear for longer
{
	self.OnMine(Bus::on개별턴시작_선처리시점,
	            [&self](Who *) { ActAsArtifact(self)->AddAP변동(self.EffectValue(0))->ApplyDataAndGraphic(); });
}
static void 비취우상(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		static constexpr EffectGrant blessings[] = {
		    {EffectID::집중, 30}, {EffectID::민첩함, 1}, {EffectID::강한재생, 1},
		    {EffectID::치명, 1},  {EffectID::뇌전, 1},   {EffectID::상급강화, 1},
		    {EffectID::칼날, 3},  {EffectID::독성, 3},   {EffectID::천리안, 1}};
		// These bounds belong to the table above: 9 takes in its last row, 천리안, and 8 stops before
		// it. Whoever adds a row must change both numbers and keep the special one last.
		const int count = self.Owner()->HasEffect(EffectID::암전) ? 9 : 8; // it sees best in the dark
		const EffectGrant &blessing = blessings[Global_Random::GetRandom(SeedType::비취우상)->Next(0, count)];
		ActAsArtifact(self)->Add효과부여(blessing.id, blessing.amount)->ApplyDataAndGraphic();
	});
}
static void 무게추(Artifact &self) // heavy at first, lighter with each blow
{
	OnceMyTurnHasBegun(self, [&self] {
		ActAsArtifact(self)->Add효과부여(EffectID::공격력, self.EffectValue(0))->ApplyDataAndGraphic();
	});
	// One is taken for each attack skill, not for each hit, and nothing here stops once the amount
	// given at the start of the turn is used up.
	self.OnMine(Bus::on스킬사용, [&self](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		if(skill->Has(SkillProperty::공격스킬로분류))
			ActAsArtifact(self)->Add효과부여(EffectID::공격력, -1)->ApplyDataAndGraphic();
	});
}

// --- one of the hero's skills is another's for a turn. The counter says which.

static void 세이라의눈알(Artifact &self) // locks one away
{
	AsMyTurnBegins(self, [&self] {
		Who &hero = *self.Owner();
		// Skills that are already locked are left out. Otherwise the end of the turn would open
		// one that something else had locked.
		const auto open = SkillTree::PlayerSkillSet()->GetSkills([&hero](const Data_Skill &skill) {
			return skill.IsAvailableActiveSkill() && !skill.Has(SkillProperty::제외되지않음) &&
			       !hero.IsSkillLocked(skill.id());
		});
		if(const Data_Skill *locked = OneOf(open, SeedType::세이라의눈알)) {
			hero.SetLockSkill(locked->id(), true);
			// The number is kept in the counter because the end of the turn is a handler of its
			// own and has to know which skill to open again.
			self.value = static_cast<int>(locked->id());
		}
	});
	AsMyTurnEnds(self, [&self] { self.Owner()->SetLockSkill(static_cast<SkillID>(self.value), false); });
}
static void 오우거파워피스트(Artifact &self) // makes one dearer, and far stronger
{
	// Takes null, since what the forecast below is asked about need not be a skill.
	const auto isChosen = [&self](const Data_Skill *skill) {
		return skill && static_cast<int>(skill->id()) == self.value;
	};
	const auto choose = [&self](Who *hero) {
		const auto attacks = hero->전투스킬셋->GetSkills([](const Data_Skill &skill) {
			return skill.Has(SkillProperty::공격스킬로분류) && skill.IsAvailableActiveSkill();
		});
		if(const Data_Skill *chosen = OneOf(attacks, SeedType::오우거파워피스트)) {
			hero->Overload(chosen->id());
			self.value = static_cast<int>(chosen->id());
		}
	};
	self.OnMine(Bus::on개별턴시작_효과적용시점, choose);
	// Going back in time draws again, so the counter and the overloaded skill are set anew
	// together.
	self.OnMine(Bus::on시간역행, choose);
	// The damage calculation isn't told which skill it is for. So note is 1 from just before the
	// chosen skill is used until it is done, and the factor applies while it is set.
	self.OnMine(Bus::on스킬사용할예정, [&self, isChosen](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		if(isChosen(skill))
			self.note = 1;
	});
	self.OnMine(Bus::on스킬사용_처리완료, [&self, isChosen](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		if(isChosen(skill))
			self.note = 0;
	});
	self.On(Bus::onCalc피해량, [&self](Who *, Who *, DataEntity *damage) {
		if(self.note)
			damage->Add배수_곱연산(static_cast<float>(self.EffectValue(1)));
	});
	// The forecast runs before anything is used, when note is still 0, so it asks for the skill
	// itself. Its factor must stay the same as above, or the number shown will differ from the
	// hit.
	self.OnMine(Bus::onCalc피해량예측,
	            [&self, isChosen](Who *, Who *, ICombatTargetSelectable *means, DataEntity *damage) {
		            if(means && isChosen(means->refSkill()))
			            damage->Add배수_곱연산(static_cast<float>(self.EffectValue(1)));
	            });
}

// --- the use of skills

static void 수룡의발톱(Artifact &self) // after a kill the skill strikes once more, and nobody pays for it
{
	// A kill only leaves a mark here; the second strike waits until the use of the skill is
	// reported. Counterattacks leave none, as no skill of the hero's would follow from them.
	WhenIHaveKilled(self, [&self](Who *, const ActiveEntity *cause, int) {
		if(cause->캐릭터is표면주체() && cause->type != ActiveEntity::반격)
			self.note = 1;
	});
	self.OnMine(Bus::on스킬사용, [&self](Who *hero, Data_Skill *skill, const Data_CombatTarget *target) {
		if(!self.note || hero->IsDisposed())
			return;
		// Cleared before the checks, so that a kill that leads to no second strike isn't saved up
		// for a later skill.
		self.note = 0;
		if(!HasAvailable(hero->상대진영()) || !skill->Has(SkillProperty::공격스킬로분류))
			return;
		// The first target may be the one who has just died, so a new one is made for the same
		// side. Only a skill with a single target needs somebody picked; the others get by with
		// the side.
		const Ref<Data_CombatTarget> again = new Data_CombatTarget(target->targetSide);
		if(target->targetType == CombatSelectConstraint::Type::SelectSingle) {
			Who *next = GetRandomAvailableCharacter(target->targetSide, SeedType::수룡의발톱, true);
			if(!next)
				return;
			again->SetSingle(next);
		}
		// The action is built and applied directly instead of using the skill again, so the steps
		// that belong to a use aren't gone through here.
		skill->BuildAction(hero, again.get())->ApplyDataAndGraphic();
		self.note = 0; // whoever has died of it doesn't call for a third
	});
}
static void 미니초신성(Artifact &self) // each skill that is used again feeds it
{
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		// Only a skill with a surcharge for repeated use counts; the first use in a row of its own
		// leaves the counter alone.
		if(skill->overloadCostAp() <= 0)
			return;
		Count(self);
		self.note = 1;
	});
	self.OnMine(Bus::on스킬사용, [&self](Who *hero, Data_Skill *, Data_CombatTarget *) {
		// With EffectValue(1) at 3, counts 1 and 2 do nothing and 3 goes off. A plain skill after
		// that still finds the counter at 3, but note is 0 and it stays quiet. EffectValue(1) must
		// not be 0.
		if(!self.note || self.value % self.EffectValue(1) != 0)
			return;
		self.note = 0;
		// The counter isn't reset, so the blasts grow: at 3 each enemy takes 3 + EffectValue(0),
		// at 6 it is 6 + EffectValue(0).
		OnEach(ActAsArtifact(self, ActiveEntity::Artifact_미니초신성, hero)->Add추상이벤트(), 0,
		       GetSameSideAvailable(hero->상대진영()),
		       [&self](Who *enemy) { return ActAsArtifact(self, enemy)->Add피해(self.value + self.EffectValue(0)); })
		    ->ApplyDataAndGraphic();
	});
}
static void 보석박힌사암(Artifact &self) // keeps a missile for each skill of the party
{
	self.OnOurs(Bus::on스킬사용, [&self](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		if(skill->id() != SkillID::Share_이동)
			Count(self);
	});
	self.OnMine(Bus::on팀별턴종료, [&self](CharacterSide) {
		// Each missile chains the next one, so an enemy is picked anew after the last hit and
		// those who have fallen are passed over. It is a struct because a lambda can't name
		// itself. A counter of 3 gives three missiles and then an empty node, which ends the
		// chain.
		struct Volley {
			Artifact *stone;
			Node operator()(ActiveEntity *, int) const
			{
				Who *enemy = GetRandomAvailableCharacter(CharacterSide::Enemy, SeedType::보석박힌사암, true);
				if(!enemy || stone->value < 1)
					return {};
				return ActAsArtifact(*stone, ActiveEntity::Artifact_보석박힌사암_미사일, enemy)
				    ->Add피해(Global_Random::GetRandom(SeedType::보석박힌사암)->Next(3, 8))
				    ->AddSubEntity(Counts(*stone, -1), 0)
				    ->AddChainEntity(Volley{stone}, 0);
			}
		};
		ActAsArtifact(self, ActiveEntity::Artifact_보석박힌사암_시작, self.Owner())
		    ->Add추상이벤트()
		    ->AddChainEntity(Volley{&self}, 0)
		    ->ApplyDataAndGraphic();
	});
	// Missiles that found no enemy any more are dropped here and not carried into the next fight.
	StartsAnewEachFight(self);
}
static void 야만적인돌칼(Artifact &self) // hits hard, and whomever it likes
{
	self.OnOurs(Bus::on스킬사용할예정_당황체크, [](Who *, const Data_Skill *skill, Data_CombatTarget *target) {
		if(target->targetType != CombatSelectConstraint::Type::SelectSingle ||
		   !skill->Has(SkillProperty::공격스킬로분류) || skill->Has(SkillProperty::당황효과를받지않음))
			return;
		// The target is changed in place before the skill is carried out, so everything after it
		// sees the new one. If nobody is available, the player's choice stands.
		if(Who *other = GetRandomAvailableCharacter(target->targetSide, SeedType::랜덤캐릭터, true))
			target->SetSingle(other);
	});
	WhenWeAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(1.5f); });
}

// --- hits and kills

static void 장미왕관(Artifact &self)
{
	self.OnAtOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		Who *attacker = hit->주체캐릭터.get();
		// Hits from the party's own side are not answered. Both ailments hang on the hit as one
		// action.
		if(hit->캐릭터is표면주체() && !self.IsOurs(attacker))
			hit->AddSubEntity(ActAsArtifact(self, attacker)
			                      ->Add효과부여(EffectID::출혈, self.EffectValue(0))
			                      ->Add효과부여(EffectID::상처, self.EffectValue(1)),
			                  index);
	});
}
static void 흡혈초(Artifact &self) // wounds never close
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		GiveEach(self, Enemies(),
		         [&self](const Node &thorn) { thorn->Add효과부여(EffectID::출혈, self.EffectValue(0)); });
	});
	// This listens to both sides, so bleeding on the party doesn't go away either.
	self.On(Bus::on효과회수할예정, [](ActiveEntity *loss, int index) {
		if(loss->GetData(index)->ref효과->id() == EffectID::출혈)
			loss->GetData(index)->효과무효화_면역아님();
	});
}
static void 운디네의창(Artifact &self) // what a blow had to spare
{
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		Who *killer = cause->주체캐릭터.get();
		if(!self.IsOurs(killer) || !cause->캐릭터is표면주체())
			return;
		const DataEntity &blow = *cause->GetData(index);
		// A blow of 30 that took 12 life and 8 armour had 30 - 12 - 8 = 10 to spare, which becomes
		// 10 집중. An exact kill gives nothing.
		if(const int excess = blow.FinalValue() - blow.LifeLost() - blow.ArmourLost(); excess > 0)
			cause->AddSubEntity(ActAsArtifact(self, killer)->Add효과부여(EffectID::집중, excess), index);
	});
}
static void 에카톤기어(Artifact &self) // defence is the best attack, and the only one
{
	// Registered for gains and for losses alike, so the party's 공격력 can be neither raised nor
	// lowered while the relic is held.
	const auto keep = [](ActiveEntity *action, int index) {
		if(action->GetData(index)->ref효과->id() == EffectID::공격력)
			action->GetData(index)->효과무효화_면역아님();
	};
	self.OnAtOurs(Bus::on효과부여할예정, keep);
	self.OnAtOurs(Bus::on효과회수할예정, keep);
	WhenAnybodyAttacks(self, [&self](DataEntity &damage, const Who *attacker, Who *) {
		// Each point of defence is worth a tenth: 5 give a factor of 1.5, none gives 1, and a
		// negative amount weakens the blow.
		if(self.IsOurs(attacker))
			damage.Add배수(1 + static_cast<float>(attacker->GetEffectValue(EffectID::방어력)) * 0.1f);
	});
}
static void 짐승의머리뼈(Artifact &self)
{
	self.OnOurs(Bus::onCalc치명타율, [&self](Who *ally, Who *, DataEntity *chance) {
		// The bonus grows with the life that is missing: none at full life, half of EffectValue(0)
		// at half life.
		chance->Add추가량(Share(self.EffectValue(0), 1 - LifeLeft(*ally)));
	});
}

// --- the whole fight

static void 기울어진천칭(Artifact &self) // the first turn of the others is skipped, but nobody has long
{
	// This uses up EffectValue(0), which is why the long fight below is brought forward by
	// EffectValue(1).
	AlliesStartWith<EffectID::활력>(self);
	self.OnMine(Bus::on팀별턴시작, [](CharacterSide) {
		if(TurnCount() == 1)
			Master_Combat::GlobalCommand::SkipNextTurn();
	});
	self.On(Bus::onCalc장기전시점, [&self](DataEntity *turn) { turn->Add증가량(-self.EffectValue(1)); });
}
static void 보안관배지(Artifact &self)
{
	self.On(Bus::on전투시작,
	        [&self] { GiveEach(self, Everybody(), [](const Node &law) { law->Add효과부여(EffectID::무적, 1); }); });
}

// --- the way through the tower

static void Get퀸즈스탬프(Artifact &self) // a recommendation: the next class for nothing
{
	// -1 stands for no further class. The counter then becomes 0 and the second value is paid out
	// in skill points; otherwise it is 1 until the change of class, where the rule in the table
	// sets it back to 0.
	const bool hasNext = SkillTree::전직필요SP() != -1;
	self.value = hasNext;
	SkillTree::AddSkillPoint(self.EffectValue(hasNext ? 0 : 1));
}
static void 미스터봄버(Artifact &self)
{
	self.On(Bus::on타일도착, [&self](TileType) {
		// The walk through the tower is no fight, so the counter is changed by the world's own
		// call and not by Count, which applies a combat action.
		self.ApplyWorld유물수치변동(1);
		Fired(self);
	});
}
static void 다크스톤(Artifact &self) // feeds on evil deeds
{
	self.On(Bus::on성향수치변동, [&self](int change) {
		// One charge goes for each drop, however large it is. Once the counter is at 0 the relic
		// does nothing more, so the consumable below is given a single time.
		if(change >= 0 || self.value <= 0)
			return;
		Party::전역효과::공격력영구증가(self.EffectValue(0));
		Party::전역효과::최대생명력영구증가(-self.EffectValue(1));
		// The maximum has just fallen, so the hero's current life has to be brought into line with
		// it.
		self.Owner()->WorldRefresh생명력();
		self.ApplyWorld유물수치변동(-1);
		Fired(self);
		if(self.value == 0)
			Global_CampaignData::소모품::TryAdd소모품(ConsumableID::다크스톤, nullptr, Arrival::Seen);
	});
}
static void 붉은역오망성(Artifact &self) // lessons on credit, paid in blood
{
	self.On(Bus::on스킬배울예정, [&self](Data_Skill *skill) {
		// With enough points the lesson costs no life. Otherwise it is paid for before the skill
		// is learned.
		if(SkillTree::remainSkillPoint() >= skill->costSP())
			return;
		self.Owner()->ApplyWorld피해(Artifact_붉은역오망성::GetHpCost(skill));
		Fired(self);
	});
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		// Points below zero are the debt. While it lasts, a death on either side pays back
		// EffectValue(1).
		if(SkillTree::remainSkillPoint() < 0)
			cause->AddSubEntity(ActAsArtifact(self)->Add커스텀데이터(DataEntity::SP변동(self.EffectValue(1))), index);
	});
}

// 수치표시 stands with the relics whose counter is an amount. Those that keep a skill's number or a
// mark in it, such as 세이라의눈알 or 퀸즈스탬프, go without, as the number would tell the player nothing.
static const ArtifactRow rows[] = {
    {.id = ArtifactID::마력의사슬, .rule = 마력의사슬},
    {.id = ArtifactID::퀸즈스탬프,
     .rule = [](Artifact &self) { self.On(Bus::on전직, [&self](Who *) { self.value = 0; }); },
     .onGet = Get퀸즈스탬프},
    {.id = ArtifactID::캣시의팬던트, .rule = 캣시의팬던트},
    {.id = ArtifactID::세이라의눈알, .rule = 세이라의눈알, .onGet = Teaches<SkillID::아이스스톰>},
    {.id = ArtifactID::오우거파워피스트, .rule = 오우거파워피스트},
    {.id = ArtifactID::수룡의발톱, .rule = 수룡의발톱},
    {.id = ArtifactID::황금풍뎅이, .onGet = Teaches<SkillID::풍뎅이날리기>},
    {.id = ArtifactID::지식백과}, // the skill tree asks for it
    {.id = ArtifactID::비취우상, .rule = 비취우상},
    {.id = ArtifactID::장미왕관, .rule = 장미왕관},
    {.id = ArtifactID::살레오스의갑주, .properties = 수치표시, .rule = 살레오스의갑주},
    {.id = ArtifactID::미스터봄버, .properties = 수치표시, .rule = 미스터봄버, .onGet = Teaches<SkillID::폭탄던지기>},
    {.id = ArtifactID::다크스톤, .properties = 수치표시, .rule = 다크스톤, .onGet = CountsFrom<2>},
    {.id = ArtifactID::미니초신성, .properties = 수치표시, .rule = 미니초신성},
    {.id = ArtifactID::기울어진천칭, .rule = 기울어진천칭},
    {.id = ArtifactID::붉은역오망성, .rule = 붉은역오망성},
    {.id = ArtifactID::흡혈초, .rule = 흡혈초},
    {.id = ArtifactID::운디네의창, .rule = 운디네의창},
    {.id = ArtifactID::혁명가의깃발, .rule = 혁명가의깃발},
    {.id = ArtifactID::에카톤기어, .rule = 에카톤기어},
    {.id = ArtifactID::무게추, .rule = 무게추},
    {.id = ArtifactID::보석박힌사암, .properties = 수치표시, .rule = 보석박힌사암},
    {.id = ArtifactID::보안관배지, .rule = 보안관배지},
    {.id = ArtifactID::샤카르나무수액, .rule = 샤카르나무수액},
    {.id = ArtifactID::야만적인돌칼, .rule = 야만적인돌칼},
    {.id = ArtifactID::짐승의머리뼈, .rule = 짐승의머리뼈},
};
// Enters the table while the program starts. It must stay below rows, because objects in one file
// are initialized from top to bottom.
static const Members<ArtifactRow> added(rows);
