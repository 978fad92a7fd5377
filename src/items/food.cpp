// What is eaten at a feast, by the whole party.
#include "campaign/skill_tree.h"
#include "items/words.h"

using Party = Global_CampaignData::캐릭터;
using SkillTree = Global_CampaignData::스킬트리;

// The cast skips those in the list who aren't a Data_AllyCharacter, since only that type has what
// give needs.
template <class Do> static void ForEachCompanion(Do give)
{
	for(Who *each : Party::availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each))
			give(*companion);
}

// Suits any meal that is just an effect on the party: the food's 만찬Value is the amount added.
template <EffectID effect> static void Lasts(Consumable &self) { Party::전역효과::Add효과(effect, self.만찬Value()); }
static void Teaches(Consumable &self) { SkillTree::AddSkillPoint(self.만찬Value()); }

static void 비상식량(Consumable &self)
{
	const int percent = self.만찬Value();
	// Heals a share of each one's own maximum: with 25 percent, someone with a maximum of 80 gets
	// 20 back.
	for(Who *each : Party::availableAllies())
		each->ApplyWorld회복(PercentOf(each->최대생명력(), percent));
}
static void 나무열매(Consumable &self)
{
	const int life = self.만찬Value();
	// The maximum rises first, for the party and then for each companion, so that the healing
	// below by the same amount finds room.
	Party::전역효과::최대생명력영구증가(life);
	ForEachCompanion([life](Data_AllyCharacter &companion) { companion.동료생명력영구증가(life); });
	// The action without a target only carries the others: one healing for each ally is hung on
	// it, and ApplyDataAndGraphic sets off the whole chain at once.
	OnEach(self.Act(nullptr)->Add추상이벤트(), 0, Allies(), [&](Who *ally) {
		return self.Act(ally)->Add회복(life);
	})->ApplyDataAndGraphic();
}
static void 현대식통조림(Consumable &)
{
	ForEachCompanion([](Data_AllyCharacter &companion) { companion.Add친밀도(); });
}
static void 대왕양파(Consumable &self) // takes long to eat, and leaves more of the evening
{
	Lasts<EffectID::Outer_대왕양파>(self);
	ActiveEntity::Create(PlayerCharacter())->Add효과부여(EffectID::Inv_휴식포인트, 2)->ApplyDataAndGraphic();
}

// Sets only onSpecialWay, so a meal does nothing of its own in the world or in combat.
static constexpr ConsumableRow Meal(ConsumableID id, void (*eat)(Consumable &self))
{
	return {.id = id, .properties = ConsumableProperty::Food, .onSpecialWay = eat};
}
static const ConsumableRow rows[] = {
    Meal(ConsumableID::비상식량, 비상식량),
    Meal(ConsumableID::송이버섯, Lasts<EffectID::Outer_송이버섯>),
    Meal(ConsumableID::양파, Lasts<EffectID::Outer_양파>),
    Meal(ConsumableID::생고기, Lasts<EffectID::Outer_생고기>),
    Meal(ConsumableID::정체불명의고기, Lasts<EffectID::Outer_정체불명의고기>),
    Meal(ConsumableID::나무열매, 나무열매),
    Meal(ConsumableID::게, Lasts<EffectID::Outer_게>),
    Meal(ConsumableID::떡붕어, Lasts<EffectID::Outer_떡붕어>),
    Meal(ConsumableID::버들치, Lasts<EffectID::Outer_버들치>),
    Meal(ConsumableID::블루길, Lasts<EffectID::Outer_블루길>),
    Meal(ConsumableID::돌비늘, Lasts<EffectID::Outer_돌비늘>),
    Meal(ConsumableID::복어, Lasts<EffectID::Outer_복어>),
    Meal(ConsumableID::심해어, Teaches),
    Meal(ConsumableID::파란문어, Teaches),
    Meal(ConsumableID::현대식통조림, 현대식통조림),
    Meal(ConsumableID::대왕양파, 대왕양파),
};
static const Members<ConsumableRow> added(rows);
