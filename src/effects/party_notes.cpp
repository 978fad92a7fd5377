// What a run keeps in mind for the party: gains that last, contracts, and what skills, items and oaths have left for
// later.
#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "core/ids/consumable_id.h"
#include "core/ids/skill_id.h"
#include "effects/words.h"
#include "items/consumable.h"
#include "items/contract.h"
#include "skills/skill.h"

using Bag = Global_CampaignData::소모품;
using enum EffectID;

// --- gains that last; the most hit points are with the other changes of numbers

template <EffectID power> static void GrantsHero(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여,
	        [&self] { self.Act()->Add효과부여(power, self.amount)->ApplyDataAndGraphic(); });
}

// --- contracts: a companion serves until they are fulfilled. Who leaves breaks them, see items/contract.h.

static void Fulfil(Effect &self)
{
	PartyEffects::Delete효과(self.id());
	Contract::계약완료();
}
static void OneDone(Effect &self)
{
	if(self.amount <= 1)
		Fulfil(self);
	else
		PartyEffects::Sub효과(self.id(), 1);
}

static void 금화계약(Effect &self) // all gold goes there first
{
	self.On(Bus::on금화획득할예정, [&self](DataEntity *gold) {
		const int owed = self.amount, gained = gold->FinalValue();
		if(gained < owed) {
			gold->수치초기화(0);
			PartyEffects::Sub효과(Outer_Inv_금화계약스택, gained);
		} else {
			gold->Add추가량(-owed);
			Fulfil(self);
		}
	});
}

static void 선행계약(Effect &self) // so many good deeds in a row
{
	self.On(Bus::on성향수치변동, [&self](int change) {
		if(change > 0) {
			OneDone(self);
		} else if(change < 0) {
			if(const Consumable *paper = Bag::GetConsumable(ConsumableID::계약_선행)) {
				PartyEffects::Delete효과(Outer_Inv_선행계약스택);
				PartyEffects::Add효과(Outer_Inv_선행계약스택, paper->Value(0));
			}
		}
	});
}

static void 만찬계약(Effect &self)
{
	self.On(Bus::on만찬, [&self] { OneDone(self); });
}

// --- for the next fight only

template <EffectID counter, int each> static void PaysOut(Effect &self)
{
	self.On(Bus::on전투시작, [&self] {
		ActAsEffect(self)->Add효과부여(counter, each * self.amount)->ApplyDataAndGraphic();
		PartyEffects::Delete효과(self.id());
	});
}

static void EnemiesFlee(Effect &self)
{
	self.On(Bus::on전투시작, [] {
		PartyEffects::Delete효과(Outer_Con_도망);
		GiveEach(Enemies(), {{도망, 3}});
	});
}

// --- for the rest of this fight

static void GoneAfterFight(Effect &self)
{
	self.On(Bus::on전투종료, [&self] { PartyEffects::Delete효과(self.id()); });
}

static void Blizzard(Effect &self) // catches those who come later, too
{
	self.On(Bus::on전투중캐릭터생성, [](Who *who) {
		const bool sheltered = Global_CampaignData::스킬트리::IsAvailable(SkillID::ArchMage_실용마법);
		if(who->characterSide != CharacterSide::Ally || !sheltered)
			ActiveEntity::Create(who)->Add효과부여(EffectID::눈보라, 1)->ApplyDataAndGraphic();
	});
	GoneAfterFight(self);
}

static void 알프헤임(Effect &self) // healing helps to concentrate
{
	self.On(Bus::on회복, [&self](ActiveEntity *healing, int index) {
		Who *healed = healing->대상캐릭터(), *hero = PlayerCharacter();
		if(healed->characterSide != hero->characterSide)
			return;
		// Who heals by what they strike, and strikes harder for it, would never stop growing.
		const int life = std::min(healing->GetData(index)->FinalValue(), healed->최대생명력());
		healing->AddSubEntity(ActiveEntity::Create(hero, healed)->Add효과부여(집중, Share(life, Percent(self.amount))),
		                      index);
	});
	GoneAfterFight(self);
}

// --- until the next floor

static void 태고의버섯(Effect &self) // doesn't keep any longer
{
	self.On(Bus::on층진입, [](int) {
		const std::vector<Consumable *> items = Bag::consumableList();
		for(std::size_t slot = 0; slot < items.size(); ++slot)
			if(items[slot] && items[slot]->id() == ConsumableID::태고의버섯)
				Bag::소모품제거(static_cast<int>(slot));
		PartyEffects::Delete효과(Outer_Inv_태고의버섯);
	});
}

// --- oaths and adversity: the tower strengthens each enemy, and the stronger magic drives out the other

template <EffectID magic> static void StrengthensEnemies(Effect &self)
{
	const auto stacks = [](const Who &who) {
		const bool isFelt = magic == Inv_강력한탑의마력 || PartyEffects::Get효과Value(Outer_Inv_강력한탑의마력) == 0;
		return who.characterSide == CharacterSide::Enemy && isFelt && !who.HasEffect(magic);
	};
	self.On(Bus::on전투시작전_배틀이벤트체크, [stacks] { // while they still talk one shall see whom one has to do with
		GiveEverybody(magic, stacks);
		for(Who *each : Everybody())
			if(each->HasEffect(magic))
				each->SetFullHP();
	});
	GivesAllWhoCome(self, magic, stacks);
}

static const EffectRow rows[] = {
    {Outer_공격력증가, 음수가능, 반영구지속, GrantsHero<공격력>},
    {Outer_방어력증가, 음수가능, 반영구지속, GrantsHero<방어력>},
    Mark(Outer_Inv_금화계약스택, 중첩가능, 금화계약),
    Mark(Outer_Inv_유물계약스택, 중첩가능), // fulfilled as the artifact is handed over
    Mark(Outer_Inv_선행계약스택, 중첩가능, 선행계약),
    Mark(Outer_Inv_만찬계약스택, 중첩가능, 만찬계약),
    Mark(Outer_Inv_전투시작파티원수, 중첩가능),

    Mark(Outer_Inv_마법설계, 중첩가능, PaysOut<마나, 1>),
    Mark(Outer_Inv_회로각인, 중첩가능, PaysOut<전류, 2>),
    Mark(Outer_Con_도망, 중첩가능, EnemiesFlee),
    Mark(Outer_Inv_눈보라, EffectProperty::None, Blizzard),
    Mark(Outer_Inv_알프헤임, 중첩가능, 알프헤임),
    Mark(Outer_Inv_태고의버섯, 절대적, 태고의버섯),
    Mark(Outer_Inv_탑의마력, 절대적, StrengthensEnemies<Inv_탑의마력>),
    Mark(Outer_Inv_강력한탑의마력, 절대적, StrengthensEnemies<Inv_강력한탑의마력>),

    // counted for those who ask
    Mark(Outer_Inv_크루세이드, 중첩가능),
    Mark(Outer_Inv_홀리나이트, 중첩가능),
    Mark(Outer_Inv_대천사소환, 중첩가능),
    Mark(Outer_Inv_라그나로크, 중첩가능),
    Mark(Outer_Inv_닥터플래그, 중첩가능),
    Mark(Outer_Inv_역천의비술, 중첩가능),
    Mark(Outer_Inv_아이스스톰, 중첩가능),
    Mark(Outer_Inv_인페르노, 중첩가능),
    Mark(Outer_Inv_풍뎅이날리기, 중첩가능),
    Mark(Outer_Inv_귀환, 중첩가능),
    Mark(Outer_Inv_엘리멘탈래빗소환, 중첩가능),
    Mark(Outer_Inv_마법각성, 중첩가능),
    Mark(Outer_Inv_성장의파도, 중첩가능),
};
static const Members<EffectRow> added(rows);
