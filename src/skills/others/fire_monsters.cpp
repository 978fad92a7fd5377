// What the monsters of the burning ground can do.
#include "skills/others/monsters.h"

#include <algorithm>

// The lambda runs once for each one reached on the target's side, and chaining puts healing, 강화
// and 불꽃 on that one's own node in this order.
static Node FireFox_불여우의불꽃(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &flame) {
		flame->Add회복(self.Value(0))
		    ->Add효과부여(EffectID::강화, self.Value(1))
		    ->Add효과부여(EffectID::불꽃, self.Value(2));
	});
}
static Node FireFox_회복의화염(Skill &self, Who *user, Target *target)
{
	// Healing and 불꽃 both go to the one aimed at. The user's own gain isn't here: the row wraps
	// this build in Gaining, which hands the user Value(2) of 투지, the effect that the two rows
	// with the spirit cost use up.
	Who *healed = target->singleTarget;
	return With<EffectID::불꽃>(Use(self, user, healed)->Add회복(self.Value(0)), self, user, healed, 1);
}

// --- the blaster turns its rage into strength as it loads

static Node FlameBlaster_화염충전(Skill &self, Who *user, Target *target)
{
	const Node load = Gaining<Give<EffectID::불꽃>, EffectID::주문, 1>(self, user, target);
	// Read once while the node is built, so that the strength given and the rage taken back are
	// the same number: 4 rage becomes 4 공격력 and leaves none. Without rage nothing is added.
	const int rage = user->GetEffectValue(EffectID::분노);
	if(rage > 0)
		load->AddSubEntity(Then(user, user)->Add효과부여(EffectID::공격력, rage)->Add효과회수(EffectID::분노, rage), 0);
	return load;
}
static Node FlameBlaster_화염방사(Skill &self, Who *user, Target *target)
{
	const Node flames = Use(self, user, user);
	const Characters victims = GetSameSideAvailable(target->targetSide);
	// Each round first adds an event to flames and then hangs its damage on that event's index, so
	// wave has to start at 0 and rise with the events.
	for(int wave = 0; wave < 3; ++wave)
		OnEach(flames->Add추상이벤트(), wave, victims,
		       [&](Who *each) { return Then(user, each)->Add피해(self.Value(0)); });
	// Index 2 is the last of the three waves, so the burns come with it and not before.
	return OnEach(flames, 2, victims,
	              [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::화상, self.Value(1)); });
}

// --- the drake

static Node FlameDrake_화염내뿜기(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	const Node breath = Use(self, user, victim);
	// At least one bite, for bites - 1 below is the event on which the burn and the rage hang.
	// With Value(2) at 3 they hang on the third bite, index 2; with 0 there is one bite and index
	// 0.
	const int bites = std::max(self.Value(2), 1);
	for(int bite = 0; bite < bites; ++bite)
		breath->Add피해(self.GetRandomSkillValue(0, 1));
	return breath->AddSubEntity(Then(user, victim)->Add효과부여(EffectID::화상, self.Value(3)), bites - 1)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::분노, self.Value(4)), bites - 1);
}

static constexpr SkillCostRule spirit{.effect = EffectID::투지, .value = 3};

static const SkillRow rows[] = {
    {SkillID::FireRockster_공격, 공격스킬로분류, Strike},
    {SkillID::FireRockster_불꽃껍질굳히기, None, Give<EffectID::철갑, EffectID::방어력, EffectID::불꽃>},

    {SkillID::FireFox_회복의화염, 회복스킬로분류, Gaining<FireFox_회복의화염, EffectID::투지, 2>},
    {.id = SkillID::FireFox_화염방패, .build = Block<EffectID::도발, EffectID::불꽃>, .cost = spirit},
    {.id = SkillID::FireFox_불여우의불꽃, .properties = 회복스킬로분류, .build = FireFox_불여우의불꽃, .cost = spirit},

    {SkillID::FlameBlaster_화염충전, None, FlameBlaster_화염충전},
    {.id = SkillID::FlameBlaster_화염방사,
     .properties = 공격스킬로분류,
     .build = FlameBlaster_화염방사,
     .cost = SkillCostRule{.effect = EffectID::주문, .value = 2},
     .shown = {0, 0}},
    {SkillID::FlameDrake_화염내뿜기, 공격스킬로분류, FlameDrake_화염내뿜기},
    {.id = SkillID::FlameDrake_화염키우기,
     .build = Gaining<Give<EffectID::공격력>, EffectID::강화, 1>,
     .cost = SkillCostRule{.effect = EffectID::분노, .value = 2}},
};
static const Members<SkillRow> added(rows);
