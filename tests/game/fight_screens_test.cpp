// Fights played with a finger: taps at the places where things are, and nothing else.
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/mini_guide_type.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "engine/chance.h"
#include "engine/sprite.h"
#include "engine/ui/image.h"
#include "game/screens.h"
#include "items/consumable.h"
#include "presentation/effects/effect_objects.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "skills/skill_set.h"
#include "story/dialog.h"
#include "ui/hud/effect_icons.h"
#include "ui/hud/skill_button.h"

#include <set>

namespace Datas = Master_Combat::Datas;
using Bag = Global_CampaignData::소모품;

namespace {

// Plays fights through their screens, mostly by taps and presses where things are shown, and
// compares labels and cards with the data of the fight. Begin makes a combat set the current one
// and brings up its screen; what the party should own or know beforehand is given before that
// call. From there a test finds cards by their written name and enemies by their place, touches
// something, lets time pass and looks again. Where the data is changed directly, an event often
// has to tell the screen. FinishTheFight plays on alone when a test needs the end.
struct FightScreens : Screens {
	// The set has to be the current one before the screen is shown, since the screen gets no other
	// word of which fight to play. Returning only once the action panel is there lets a test tap
	// at once.
	void Begin(int battleSet)
	{
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(battleSet));
		Show("Combat");
		WaitFor("ActionPanel");
	}
	// Goes by the name a player reads. Cards that are on their way out are skipped, because a
	// refresh may leave old and new ones side by side. Don't keep the reference over a refresh;
	// look the card up again.
	static Object &Card(const std::string &name)
	{
		for(SubUI_SkillButton *card : WaitFor("Cards").GetAllBelow<SubUI_SkillButton>())
			if(!card->GetObject().IsOver() &&
			   card->GetObject().Find("Words/Name")->Get<engine::Label>()->GetText() == name)
				return card->GetObject();
		throw std::runtime_error("no such card: " + name);
	}
	// Looks at the left and right edge only, on a screen 1280 wide, with one pixel of tolerance.
	// Tests that care about top and bottom check these themselves.
	static bool IsInThePicture(const Object &card)
	{
		return engine::WorldToScreen(card.World() * card.Area().min).x >= -1 &&
		       engine::WorldToScreen(card.World() * card.Area().Max()).x <= 1281;
	}
	// Looked up anew at each call. The place has to be taken, as the result is dereferenced
	// without a check.
	static Data_Character &Enemy(int place) { return *Datas::GetCharacter(CharacterSide::Enemy, place); }

	// Plays on until the party has what it won, like somebody who taps what they see first.
	void FinishTheFight();
};

// Does at most one thing per round and then looks again, since a tap may replace everything on the
// screen. The order of the branches is their priority: open questions and rewards come before
// aiming, and aiming before the cards.
void FightScreens::FinishTheFight()
{
	for(int frame = 0; !left && !lost; ++frame) {
		// 60 * 60 * 3 are 10800 frames, three minutes at 60 frames a second. The assertion leaves
		// this method only, so the calling test goes on after it.
		ASSERT_LT(frame, 60 * 60 * 3) << "the fight doesn't end";
		player::Wait();
		// While this lies over the screen, a tap wouldn't reach what is below, so the round is
		// used for waiting.
		if(Find("Blocker"))
			continue;
		// Taps the first of the paths that is there and leaves the rest for later rounds, so the
		// order of the list matters.
		const auto tapFirst = [](std::initializer_list<const char *> paths) {
			for(const char *path : paths)
				if(const Object *found = Find(path)) {
					Tap(*found);
					return true;
				}
			return false;
		};
		// One of the pack must be picked before the choice can be confirmed, so this needs two
		// taps in one round.
		if(const Object *select = Find("Choice/Select")) {
			Tap(*Find("Pack/Left"));
			// Cancel stands last in the list below, so an aim is given up only if none of the
			// targets before it can be found.
			Tap(*select);
		} else if(tapFirst({"YesNoPanel/Answers/No", "MiniGuide/Okay", "Reward/Pivot/Panel/Cards/Pack/Open",
		                    "Reward/Pivot/TakeAll", "TargetSelection/Enemy0", "TargetSelection/Enemy1",
		                    "TargetSelection/Enemy2", "TargetSelection/Enemies", "TargetSelection/Cancel"})) {
			continue;
		} else if(Find("Cards")) {
			// Strikes as long as the strike can be used and ends the turn otherwise, so the fight
			// always moves on.
			const bool canStrike = Hero().전투스킬셋->GetSkill(SkillID::Warrior_공격)->UsableNow();
			Tap(canStrike ? Card("베기") : *Find("TurnEnd"));
		} else if(const Object *eye = Find("Eye")) {
			Tap(*eye); // the cards are hidden
		}
	}
}

}

// What lands side by side lands in any order; the bar must not keep the number that came last.
TEST_F(FightScreens, TellsTheTrueLifeOnceAllIsShown)
{
	Begin(101);
	Data_Character &enemy = Enemy(0);
	// The blow reports the life it left behind, but by the time it is shown the data already says
	// 7. The bar has to end with the data and not with the number that came along with the blow.
	ActiveEntity::Create(ActiveEntity::DataOnly, &Hero(), &enemy)->Add피해(5)->ApplyDataAndGraphic();
	enemy.현재생명력 = 7;
	WaitSeconds(1);
	EXPECT_TRUE(TextOf(*enemy.hud->GetObject().Find("Health/Label")).starts_with("7/"));
	// The maximum changes here without any blow, and the second half of the label has to follow
	// it.
	Global_CampaignData::유물::AddNew유물(ArtifactID::왕의보검); // costs life
	EXPECT_TRUE(TextOf(*Hero().hud->GetObject().Find("Health/Label")).ends_with(std::to_string(Hero().최대생명력())));
}

// They make room for what skills are paid with, and take it back once it is spent.
TEST_F(FightScreens, EffectsStandBelowTheirBar)
{
	Begin(101);
	auto &effects = *Enemy(0).hud->GetObject().Find("Effects")->Get<SubUI_EffectList>();
	// Two of the six effects below are registered as costs and so stand in a row of their own; the
	// other four go among the icons.
	effects.RegisterCostEffect(EffectID::화살);
	effects.RegisterSecondaryCostEffect(EffectID::영혼);
	for(const EffectID id :
	    {EffectID::화살, EffectID::영혼, EffectID::공격력, EffectID::방어력, EffectID::활력, EffectID::면역})
		effects.SetEffect(&Enemy(0), id, 2, true);
	WaitSeconds(0.5f); // they come with a bounce
	const auto bottom = [](const Object &object) { return (object.World() * object.Area().min).y; };
	for(const auto &icon : effects.GetObject().Find("Costs")->Children())
		EXPECT_GE(bottom(*icon), bottom(effects.GetObject()) - 0.02f);

	// The largest sideways distance of an icon from the middle of the list, measured after a frame
	// in which the icons can find their places.
	const auto spread = [&] {
		player::Wait();
		float most = 0;
		for(const auto &icon : effects.GetObject().Find("Icons")->Children())
			most = std::max(most, std::abs(icon->Position().x - effects.GetObject().Position().x));
		return most;
	};
	// With both costs gone the icons may use the whole room again, so they must not lie further
	// out than before.
	const float before = spread();
	effects.RemoveEffect(EffectID::화살);
	effects.RemoveEffect(EffectID::영혼);
	EXPECT_LE(spread(), before);
}

// There is room for a few of them at a size that can be read. A finger on the rest tells all.
TEST_F(FightScreens, ManyEffectsAreAllWithinReach)
{
	Begin(101);
	Data_Character &enemy = Enemy(0);
	const std::vector<EffectID> given{EffectID::공격력, EffectID::방어력, EffectID::출혈,   EffectID::재생,
	                                  EffectID::흡혈,   EffectID::활력,   EffectID::중독,   EffectID::면역,
	                                  EffectID::화상,   EffectID::기절,   EffectID::무방비, EffectID::상처};
	// Twelve effects, of which one gets the value 1 and the others 5. That one is later expected
	// to be left out of the row.
	for(const EffectID id : given)
		enemy.effectList.TryAddEffect(*Effect::GetNewEffect(id, id == EffectID::방어력 ? 1 : 5));
	// The list of effects was filled directly, so the screen has to be told of each effect by its
	// event.
	for(const EffectID id : given)
		UI::Call_UIEvent(UIEventID::Combat_On효과변동, &enemy, enemy.GetEffect(id), enemy.GetEffectValue(id));
	WaitSeconds(0.5f); // they come with a bounce
	Object &icons = *enemy.hud->GetObject().Find("Effects/Icons");
	// Icons carry no name of their effect, so they are told apart by the path of their picture.
	const auto isShown = [&icons](std::string_view picture) {
		return std::ranges::any_of(icons.GetAllBelow<engine::Image>(), [picture](const engine::Image *image) {
			return image->IsActive() && image->PicturePath() == picture;
		});
	};
	for(const auto &icon : icons.Children())
		EXPECT_GE(icon->Area().size.y, 30);
	EXPECT_TRUE(isShown(Global_ResourceLoader::LoadIcon(EffectID::기절)));
	EXPECT_FALSE(isShown(Global_ResourceLoader::LoadIcon(EffectID::방어력)));
	player::Press(*icons.Find("More"));
	WaitSeconds(0.3f);
	Object &card = *Find("Tooltips/Effects");
	EXPECT_TRUE(IsInThePicture(card));
	// The card behind the last icon has to name all twelve, also those that already have an icon
	// of their own.
	for(const EffectID id : given) {
		const auto labels = card.GetAllBelow<engine::Label>();
		EXPECT_TRUE(std::ranges::any_of(labels, [id](const engine::Label *label) {
			return label->GetText().starts_with(EnumExtension::DataSheetName(id));
		})) << NameOf(id);
	}
}

// Side by side, 120 and 120 are no 120120. Without a bound, focus may have five digits.
TEST_F(FightScreens, LongAmountsStandApart)
{
	Begin(101);
	auto &effects = *Enemy(0).hud->GetObject().Find("Effects")->Get<SubUI_EffectList>();
	for(const int value : {120, 12345}) {
		for(const EffectID id : {EffectID::공격력, EffectID::방어력, EffectID::활력, EffectID::면역})
			effects.SetEffect(&Enemy(0), id, value, true);
		WaitSeconds(0.5f); // they come with a bounce
		const Object *before = nullptr;
		for(const engine::Label *amount : effects.GetObject().GetAllBelow<engine::Label>()) {
			const Object &object = amount->GetObject();
			if(!object.IsActive() || object.Name() != "Value")
				continue;
			// Amounts are compared only with the one before them in the same row; a new row starts
			// at the left again.
			if(before && std::abs(before->Position().y - object.Position().y) < 0.01f) {
				// Positions are in the world but widths in the units of the label. This is the
				// length of one such unit, by which the distance is divided.
				const float perUnit = (object.World() * Vec2{1, 0} - object.World() * Vec2{}).x;
				// Letters may have been shrunk to fit. A text that wants 40 at size 20 and is
				// shown at size 15 takes 40 * 15 / 20 = 30.
				const float width = amount->PreferredSize(0).x * amount->ShownSize() / amount->size;
				EXPECT_GT((object.Position() - before->Position()).x / perUnit, width + 5) << value;
			}
			before = &object;
		}
		// Without this the test would also pass if no amount were found at all.
		EXPECT_TRUE(before);
	}
}

TEST_F(FightScreens, AHundredArtifactsCanBeFoldedAgain)
{
	// Members 10 to 109 make exactly one hundred.
	for(std::size_t relic = 10; relic < 110; ++relic)
		Global_CampaignData::유물::AddNew유물(MembersOf<ArtifactID>()[relic]);
	Begin(101);
	// So many start out folded. Each tap turns this round, and the count is written only while
	// they are folded. The button itself must stay on the screen in both states, or nobody could
	// fold them again.
	for(const bool isFolded : {true, false, true}) {
		EXPECT_EQ(!TextOf(WaitFor("Fold/Count")).empty(), isFolded);
		EXPECT_TRUE(IsInThePicture(*Find("Fold")));
		Tap(*Find("Fold"));
		WaitSeconds(0.1f);
	}
}

// Above the fight. Once somebody is spared, it stands below the others.
TEST_F(FightScreens, WhatLiesOnEverybodyIsShownOnce)
{
	Begin(101);
	const auto shown = [](Object &list) { return list.Find("Icons")->GetAllBelow<Graphic_EffectIcon>().size(); };
	const auto below = [&shown](const Data_Character &who) { return shown(*who.hud->GetObject().Find("Effects")); };
	Object &above = *Find("TurnCount/TurnCount/Safe/Effects");
	// Given to everybody at once, the effect gets one icon above the fight and none below the
	// single figures.
	Global_CampaignData::캐릭터::전역효과::Add효과(EffectID::Outer_암전, 1);
	WaitSeconds(1);
	EXPECT_EQ(shown(above), 1);
	EXPECT_EQ(below(Hero()) + below(Enemy(0)), 0);
	// Once the hero is rid of it, it no longer lies on everybody. The icon above has to go, and
	// the enemy who still has the effect gets one of their own.
	Hero().ActMyself()->Add효과제거(EffectID::암전)->ApplyDataAndGraphic();
	WaitSeconds(1);
	EXPECT_EQ(shown(above), 0);
	EXPECT_EQ(below(Hero()), 0);
	EXPECT_EQ(below(Enemy(0)), 1);
}

TEST_F(FightScreens, TellsWhoActsNext)
{
	const Ref<Data_Character> thief = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Halfrin_Theif);
	thief->characterSide = CharacterSide::Ally;
	Global_CampaignData::캐릭터::ForceAddNewAlly(thief.get(), true);
	Begin(106);
	using Turns = std::vector<Data_Character *>;
	// Which of the two in the party begins is left open; the test takes them as they come. The
	// enemies follow from the last place to the first.
	Data_Character *first = Master_Combat::ComingTurns()[0], *second = Master_Combat::ComingTurns()[1];
	EXPECT_EQ(Master_Combat::ComingTurns(), (Turns{first, second, &Enemy(2), &Enemy(1), &Enemy(0)}));
	// Checks everybody named here, not just those expected to be marked, so a mark that is left
	// over is found as well.
	const auto standOut = [](const Turns &those) {
		for(const Data_Character *each : {&Hero(), &Enemy(0), &Enemy(1), &Enemy(2)})
			EXPECT_EQ(each->hud->GetObject().Find("Select")->IsActive(), std::ranges::count(those, each) > 0);
	};
	// Faces are counted from 1, so Order/4 is the fourth to act, Enemy(1). Whoever acts now stays
	// marked beside them, and Order/1 is that same one.
	for(const char *face : {"Order/4", "Order/1"}) {
		player::Press(*Find(face));
		standOut(face == std::string("Order/4") ? Turns{first, &Enemy(1)} : Turns{first});
		player::Release();
		standOut({first});
	}
	// The dead drop out of the order, and whoever has just ended their turn goes to its end.
	Enemy(1).ApplyCombatDead(false);
	Tap(*Find("TurnEnd"));
	WaitFor("ActionPanel");
	EXPECT_EQ(Master_Combat::ComingTurns(), (Turns{second, &Enemy(2), &Enemy(0), first}));
	// A stunned enemy loses the coming turn and so leaves the list at once, not only when the turn
	// would begin.
	Enemy(0).ActMyself()->Add효과부여(EffectID::기절, 1)->ApplyDataAndGraphic();
	EXPECT_EQ(Master_Combat::ComingTurns(), (Turns{second, &Enemy(2), first}));
	// Takes out the next after the one who acts now, here Enemy(2).
	Master_Combat::GlobalCommand::SkipNextTurn();
	EXPECT_EQ(Master_Combat::ComingTurns(), (Turns{second, first}));
	Master_Combat::GlobalCommand::SetDeadEnemy();
	WaitFor("CombatReward");
	EXPECT_FALSE(Find("Order/1"));
}

// What the tables say of her strike: its lowest and highest damage.
static int Strike(int value) { return Data_Skill::Create(SkillID::Warrior_공격)->Value(value); }
// Written as the screens write it, so 4 and 6 give 4~6.
static std::string DamageOf(int low, int high) { return std::to_string(low) + "~" + std::to_string(high); }

TEST_F(FightScreens, ASkillIsAimedAndHitsOnce)
{
	Begin(106);
	const int life = Enemy(1).현재생명력, points = Hero().현재행동력;
	Tap(Card("베기"));
	EXPECT_FALSE(Find("Cards"));
	EXPECT_TRUE(Find("Description"));
	WaitFor("TargetSelection/Enemy0");
	EXPECT_EQ(TextOf(*Find("TargetSelection/Damage1")), DamageOf(Strike(0), Strike(1)));
	// Her strike doesn't reach the third enemy. There is nothing to tap there, but the place of
	// the damage says why.
	EXPECT_FALSE(Find("TargetSelection/Enemy2"));
	EXPECT_NE(TextOf(*Find("TargetSelection/Damage2")).find("닿지 않음"), std::string::npos);
	// The second tap comes before the screen has changed. It must neither cost another point nor
	// strike again.
	TapTwiceAtOnce(*Find("TargetSelection/Enemy1"));
	WaitFor("Cards");
	EXPECT_EQ(Hero().현재행동력, points - 1);
	EXPECT_GE(life - Enemy(1).현재생명력, Strike(0));
	// Leaves room for one blow that is half as strong again as the highest of the table.
	EXPECT_LE(life - Enemy(1).현재생명력, Strike(1) * 3 / 2);
	const Object &hud = *Enemy(1).hud->GetObject().Find("Health/Label");
	const auto shown = [] { return std::to_string(Enemy(1).현재생명력) + "/" + std::to_string(Enemy(1).최대생명력()); };
	EXPECT_EQ(TextOf(hud), shown());
	// Healing that comes from outside any action has no blow to show, yet the label has to follow
	// at once.
	Enemy(1).ApplyWorld회복(1); // without an action
	EXPECT_EQ(TextOf(hud), shown());
}

TEST_F(FightScreens, WhoReadsHurtsNobody)
{
	Begin(106);
	const int life = Enemy(0).현재생명력;
	// Holding for 0.6 seconds counts as reading. Letting go afterwards must not choose the card,
	// so the hand is still there.
	player::Press(Card("베기"));
	WaitSeconds(0.6f);
	player::Release();
	EXPECT_TRUE(Find("Cards"));
	Tap(Card("베기"));
	// The same holds for a target: a long press shows who it is, and its release must not be taken
	// for the tap that strikes.
	player::Press(WaitFor("TargetSelection/Enemy0"));
	WaitSeconds(0.6f);
	EXPECT_TRUE(Find("Tooltips/Character"));
	player::Release();
	WaitSeconds(1);
	EXPECT_FALSE(Find("Tooltips/Character"));
	EXPECT_EQ(Enemy(0).현재생명력, life);
	// The aim has survived the reading, so a short tap still strikes.
	Tap(*Find("TargetSelection/Enemy0"));
	WaitFor("Cards");
	EXPECT_LT(Enemy(0).현재생명력, life);
}

TEST_F(FightScreens, AnAimShowsAWeakenedHit)
{
	Begin(106);
	// With a value of 3 the effect takes 3 from both ends of the range, and the aim has to show
	// this before the blow is struck.
	Hero().effectList.TryAddEffect(*Effect::GetNewEffect(EffectID::동상, 3));
	Tap(Card("베기"));
	EXPECT_EQ(TextOf(WaitFor("TargetSelection/Damage0")), DamageOf(Strike(0) - 3, Strike(1) - 3));
}

TEST_F(FightScreens, ACardTellsWhyItCostsMore)
{
	Begin(106);
	// Reads the text first and then uses the card, so each call tells what the card said before
	// that use. No time passes between press and release, which makes it a tap, and the aim opens.
	const auto isOverloaded = [] {
		player::Press(Card("베기"));
		const std::string text = TextOf(*Find("Description/Text"));
		player::Release();
		Tap(WaitFor("TargetSelection/Enemy0"));
		WaitFor("Cards");
		return text.find("과부하") != std::string::npos;
	};
	EXPECT_FALSE(isOverloaded());
	// The first use has made the skill dearer, and now the card has to give the reason.
	EXPECT_TRUE(isOverloaded());
}

// Used once before, so that it would take a point more.
TEST_F(FightScreens, ACardGreysThePointsThatAreWaived)
{
	// The cases build on each other: the artifact of the second is still there in the third. Out
	// of two points, two, then one, then none are still to be paid.
	const struct {
		std::function<void()> waive;
		int asked;
	} cases[] = {
	    {[] {}, 2},
	    {[] { Global_CampaignData::유물::AddNew유물(ArtifactID::엔버의모래시계); }, 1},
	    {[] { Hero().effectList.TryAddEffect(*Effect::GetNewEffect(EffectID::Inv_스킬무료사용, 1)); }, 0},
	};
	Begin(106);
	Tap(Card("베기"));
	Tap(WaitFor("TargetSelection/Enemy0"));
	WaitFor("Cards");
	for(const auto &[waive, asked] : cases) {
		waive();
		// Neither change redraws the hand by itself here, so the event asks for it before the
		// coins are counted.
		UI::Call_UIEvent(UIEventID::Combat_RefreshSkillUI);
		int white = 0, all = 0;
		// Waived points stay on the card in another colour. So the number of coins remains 2, and
		// only the white ones among them count as asked.
		for(const engine::Image *coin : Card("베기").Find("Cost")->GetAllBelow<engine::Image>()) {
			++all;
			white += coin->GetColor() == engine::Color{};
		}
		EXPECT_EQ(all, 2);
		EXPECT_EQ(white, asked);
	}
}

TEST_F(FightScreens, AnAimCanBeTakenBack)
{
	Begin(106);
	// Points are paid when the target is chosen, not when the card is, so taking back the aim must
	// leave them as they were.
	const int points = Hero().현재행동력;
	Tap(Card("베기"));
	Tap(WaitFor("TargetSelection/Cancel"));
	WaitFor("Cards");
	EXPECT_FALSE(Find("TargetSelection"));
	EXPECT_FALSE(Find("Description"));
	EXPECT_EQ(Hero().현재행동력, points);

	Tap(Card("베기")); // and so can the whole panel be put aside
	// During an aim the first tap on the eye leads back to the cards. From there it hides them and
	// shows them again.
	Tap(WaitFor("Eye"));
	EXPECT_TRUE(Find("Cards"));
	Tap(*Find("Eye"));
	EXPECT_FALSE(Find("Cards"));
	Tap(*Find("Eye"));
	EXPECT_TRUE(Find("Cards"));
}

// At the end of a climb she knows more than two dozen.
TEST_F(FightScreens, EveryCardOfAFullHandCanBeHit)
{
	using Party = Global_CampaignData::캐릭터;
	// The classes are taken one after the other, so that the skills of both can be learned below.
	for(const CharacterID hero : {CharacterID::Scarlett_Knight, CharacterID::Scarlett_Paladin})
		Party::UpgradePlayerClass(hero);
	for(const Ref<Data_Skill> &skill : Global_CampaignData::스킬트리::PlayerSkillSet()->GetAllSkills())
		if(skill->IsActive() && !skill->isTrained())
			skill->Train();
	Begin(106);
	const auto cards = Find("Cards")->GetAllBelow<SubUI_SkillButton>();
	EXPECT_GT(cards.size(), 24);
	// Width is measured in the card's own units. However many cards there are, they may not shrink
	// below what a finger can hit.
	for(const SubUI_SkillButton *card : cards)
		EXPECT_GT(card->GetObject().Area().size.x, 50);
}

TEST_F(FightScreens, CardsInTwoRowsKeepTheirNumbers)
{
	// A full set of skills and two artifacts together make the hand long enough for a second row.
	for(const Ref<Data_Skill> &skill : Global_CampaignData::스킬트리::PlayerSkillSet()->GetAllSkills())
		if(skill->IsActive() && !skill->isTrained())
			skill->Train();
	for(const ArtifactID teacher : {ArtifactID::귀환석, ArtifactID::라돈의갈고리})
		Global_CampaignData::유물::AddNew유물(teacher);
	Begin(106);
	Object &card = Card("베기");
	const Object &numbers = *card.Find("Beside");
	// A height below 100 shows that the cards do stand in two rows; otherwise the numbers beside
	// them would prove nothing.
	EXPECT_LT(card.Area().size.y, 100);
	EXPECT_TRUE(numbers.IsActive());
	EXPECT_TRUE(TextOf(numbers).starts_with("피해")) << TextOf(numbers);
}

TEST_F(FightScreens, ACardThatCantBePaidSaysSo)
{
	Begin(106);
	// Takes away exactly what is there, which leaves 0. The button that ends the turn then has to
	// glow, as nothing else is left to do.
	Hero().Add행동력(-Hero().현재행동력);
	UI::Call_UIEvent(UIEventID::Combat_RefreshSkillUI);
	EXPECT_TRUE(Find("TurnEnd/Glow"));
	Tap(Card("베기"));
	// The tap is answered with a message, and the hand stays where it is without an aim being
	// opened.
	EXPECT_TRUE(Find("Message"));
	EXPECT_TRUE(Find("Cards"));
	EXPECT_FALSE(Find("TargetSelection"));
}

TEST_F(FightScreens, ASummonAsksForAFreePlace)
{
	using Party = Global_CampaignData::캐릭터;
	Party::UpgradePlayerClass(CharacterID::Jade_Magister);
	Data_Skill *call = Global_CampaignData::스킬트리::GetSkill(SkillID::Magister_골렘소환_알파);
	if(!call->isTrained())
		call->Train();
	// Two more allies fill the places of the party, so the golem has nowhere to stand.
	const Ref<Data_Character> first = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Private),
	                          second = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Private);
	Party::ForceAddNewAlly(first.get(), true);
	Party::ForceAddNewAlly(second.get(), true);
	Begin(106);
	// The allies may come before the hero in the order, so turns are ended until it is hers.
	while(Datas::FocusedCharacter() != &Hero()) {
		Tap(WaitFor("TurnEnd"));
		WaitFor("Cards");
	}
	Tap(Card(EnumExtension::DataSheetName(call->id())));
	EXPECT_EQ(TextOf(WaitFor("Message/Label")), KeyExtension::GetText("NOTICE_NOPLACE"));
}

TEST_F(FightScreens, APotionIsDrunkOnce)
{
	Bag::TryAdd소모품(ConsumableID::생명력포션);
	Bag::TryAdd소모품(ConsumableID::생명력포션);
	Begin(106);
	// Set low enough for the potion to work in full: 20 and 30 make 50. A second one drunk by the
	// double tap would show as more.
	Hero().현재생명력 = 20;
	// The places on the screen are counted from 1, those of the bag from 0. So this is the potion
	// at place 1, and the one at place 0 has to remain.
	Tap(*Find("Bag/2"));
	Tap(WaitFor("Info/Buttons/Use"));
	EXPECT_FALSE(Find("Cards"));
	TapTwiceAtOnce(WaitFor("TargetSelection/Ally1"));
	WaitFor("Cards");
	EXPECT_EQ(Hero().현재생명력, 50);
	EXPECT_TRUE(Bag::GetConsumable(0));
	EXPECT_FALSE(Bag::GetConsumable(1));

	Tap(*Find("Bag/1"));
	// Throwing away needs a second yes, unlike drinking, which asks for a target.
	Tap(WaitFor("Info/Buttons/Remove"));
	Tap(WaitFor("YesNoPanel/Answers/Yes"));
	WaitSeconds(0.5f);
	EXPECT_TRUE(Bag::IsEmpty());
	EXPECT_FALSE(Find("Info"));
	Tap(*Find("Bag/1")); // there is nothing left to ask about
	EXPECT_FALSE(Find("Info"));
}

// Two of them come at once, and none is lost.
TEST_F(FightScreens, AFullBagAsksForEachNewItem)
{
	// Four fill the bag, so both of the following have to ask.
	for(int i = 0; i < 4; ++i)
		Bag::TryAdd소모품(ConsumableID::생명력포션);
	Begin(106);
	std::string heard;
	Bag::TryAdd소모품(ConsumableID::행동력포션, [&heard] { heard += "one "; });
	Bag::TryAdd소모품(ConsumableID::공격력포션, [&heard] { heard += "two "; });
	WaitFor("FullBag/Bag");
	Tap(*Find("FullBag/Bag/ItemCard"));
	// The second tap falls into the change from one question to the next. It must not answer for
	// the item that still waits.
	TapTwiceAtOnce(*Find("FullBag/Answers/Okay"));
	EXPECT_EQ(heard, "one ");
	WaitSeconds(0.5f);
	// Declining is an answer too: the callback is called although the item is lost.
	TapTwiceAtOnce(WaitFor("FullBag/Answers/Cancel"));
	WaitSeconds(0.5f);
	EXPECT_EQ(heard, "one two ");
	// The new item lies in the place of the card that was tapped, the first one.
	EXPECT_EQ(Bag::GetConsumable(0)->id(), ConsumableID::행동력포션);
	EXPECT_FALSE(Bag::HasConsumable(ConsumableID::공격력포션));
	EXPECT_FALSE(Find("FullBag/Bag"));
}

TEST_F(FightScreens, ATurnEndsOnce)
{
	// With an ally in the party, one turn can end without the round ending as well, which lets the
	// test tell the two apart.
	const Ref<Data_Character> friendly = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Private);
	Global_CampaignData::캐릭터::ForceAddNewAlly(friendly.get(), true);
	Begin(106);
	const Data_Character *first = Datas::FocusedCharacter();
	TapTwiceAtOnce(*Find("TurnEnd"));
	WaitFor("Cards");
	// Had both taps counted, the ally's turn would be over too and the first would be acting
	// again.
	EXPECT_NE(Datas::FocusedCharacter(), first);
	EXPECT_EQ(Datas::TurnCount(), 1);
	// Now the ally's turn ends, the enemies act, and the second round begins with the same
	// character as the first.
	Tap(*Find("TurnEnd"));
	WaitFor("Cards");
	EXPECT_EQ(Datas::FocusedCharacter(), first);
	EXPECT_EQ(TextOf(*Find("Round/Turn")), "2/4턴");
}

// Whatever lies under the finger may go at any time.
TEST_F(FightScreens, AHeldCardMayGo)
{
	Begin(106);
	player::Press(Card("베기"));
	EXPECT_TRUE(Find("Description"));
	// Rebuilds the hand while the finger is still down. The description belongs to a card that is
	// gone and must close without waiting for the release.
	UI::Call_UIEvent(UIEventID::Combat_RefreshSkillUI);
	player::Wait();
	EXPECT_FALSE(Find("Description"));
	// This release belongs to no card any more, so it must not choose the new one in the same
	// place.
	player::Release();
	EXPECT_TRUE(Find("Cards"));

	player::Press(*Hero().hud->GetObject().Find("Touch"));
	EXPECT_TRUE(Find("Tooltips/Character"));
	// Being hidden has to end a press just as being removed does.
	Hero().hud->GetObject().SetActive(false);
	player::Wait();
	EXPECT_FALSE(Find("Tooltips"));
	player::Release();
	// Shows that the broken presses have left nothing behind that blocks the fight.
	FinishTheFight();
}

TEST_F(FightScreens, AWholeFightIsWonAndRewarded)
{
	Begin(101);
	// Taken before the fight, as the points already there differ from what is won, which is at
	// least 4.
	const int points = Global_CampaignData::스킬트리::remainSkillPoint();
	FinishTheFight();
	// Counts how often the fight was left, so a reward that closes twice is found too.
	EXPECT_EQ(left, 1);
	EXPECT_GE(Global_CampaignData::스킬트리::remainSkillPoint(), points + 4);
}

// Somebody who taps wherever they like, as fast as they can, also during everything that moves.
TEST_F(FightScreens, WildTapsNeverBlockAFight)
{
	for(int i = 0; i < 4; ++i)
		Bag::TryAdd소모품(ConsumableID::생명력포션);
	Begin(141);
	// Both sides get so much life that the fight should outlast the tapping. The default has to be
	// set first, then the maximum worked out from it, then the life filled up to that maximum.
	Hero().최대생명력_Default = 5000;
	Hero().Calc최대생명력();
	Hero().SetFullHP();
	for(Data_Character *enemy : Datas::GetSameSideAvailable(CharacterSide::Enemy))
		enemy->SetHP(2000);
	WaitFor("Settings").SetActive(false); // from there one can leave the tower
	for(int frame = 0; frame < 10'000; ++frame) {
		const Vec2 place{engine::RandomBetween(0.f, 1280.f), engine::RandomBetween(0.f, 720.f)};
		const auto feed = [place](engine::InputEvent::Kind kind) { engine::Input::Feed({kind, place}); };
		// Press, move and release are drawn independently, so holds, drags and releases without a
		// press come about as well. The remaining numbers do nothing and leave a pause.
		switch(engine::RandomBetween(0, 8)) {
		case 0: // lets go somewhere else
			feed(engine::InputEvent::Release);
			break;
		case 1:
			feed(engine::InputEvent::Move);
			break;
		case 2: // twice at once
			feed(engine::InputEvent::Press);
			feed(engine::InputEvent::Release);
			[[fallthrough]];
		case 3:
		case 4:
			feed(engine::InputEvent::Press);
			feed(engine::InputEvent::Release);
			break;
		case 5:
			feed(engine::InputEvent::Press);
			break;
		default:
			break;
		}
		player::Wait();
	}
	// The last event may have been a press; a finger that is still down would disturb the taps
	// that follow.
	player::Release();
	// One point of life each, so that the fight can now end within the limit of FinishTheFight.
	for(Data_Character *enemy : Datas::GetSameSideAvailable(CharacterSide::Enemy))
		enemy->SetHP(1);
	FinishTheFight();
	// Winning and losing are both fine after such play, but exactly one of them has to be
	// reported, and once.
	EXPECT_EQ(left + lost, 1);
}

// The last round before a long fight wears the party out.
TEST_F(FightScreens, TheCounterTellsWhenAFightGetsLong)
{
	Begin(106);
	// The second number is the turn rounded up to a multiple of four: 4 stays 4, 5 becomes 8, 8
	// stays 8 and 9 becomes 12.
	for(const auto &[turn, text] : {std::pair(1, "1/4턴"), {4, "4/4턴"}, {5, "5/8턴"}, {8, "8/8턴"}, {9, "9/12턴"}}) {
		UI::Call_UIEvent(UIEventID::Combat_RefreshTurnCount, turn);
		EXPECT_EQ(TextOf(*Find("Round/Turn")), text);
	}
}

TEST_F(FightScreens, GuidesShowOneAfterAnother)
{
	using Guides = Global_LocalSaveLoadHelper::MiniGuideChecker;
	Begin(106);
	const MiniGuideType types[] = {MiniGuideType::장기전, MiniGuideType::밤전투, MiniGuideType::데들리};
	for(int times = 0; times < 2; ++times) // what matters again before it was read is explained again
		for(const MiniGuideType type : types)
			UI::Call_UIEvent(UIEventID::Global_EnqueueMiniGuide, type);
	std::set<std::string> texts;
	// Six guides come in the order in which they were queued. In the first three the guide hasn't
	// been read yet; in the second three it has, and is shown all the same.
	for(const bool isNew : {true, false})
		for(const MiniGuideType type : types) {
			Object &okay = WaitFor("MiniGuide/Okay");
			texts.insert(TextOf(*Find("MiniGuide/Text")));
			EXPECT_EQ(Guides::NeedToShowGuide(type), isNew);
			// The second tap must not close the guide that comes next, or the count of six
			// wouldn't work out.
			TapTwiceAtOnce(okay);
			EXPECT_FALSE(Guides::NeedToShowGuide(type));
			WaitSeconds(0.5f);
		}
	// Three types shown twice give three different texts, so no guide was shown with the words of
	// another.
	EXPECT_EQ(texts.size(), 3u);
	EXPECT_FALSE(Find("MiniGuide/Okay"));
}

// Whoever reads misses nothing of the fight.
TEST_F(FightScreens, AGuideHoldsTheFight)
{
	Begin(106);
	bool isPlayed = false;
	UI::Call_UIEvent(UIEventID::Global_EnqueueMiniGuide, MiniGuideType::데들리);
	// Queued behind the guide. The blow and the event after it have to wait until the guide is
	// closed, however long that takes.
	ActiveEntity::Create(&Hero(), &Enemy(0))->Add피해(5)->ApplyDataAndGraphic();
	Global_GraphicInterpreter::EnqueueEvent([&isPlayed] { isPlayed = true; });
	WaitSeconds(5);
	EXPECT_FALSE(isPlayed);
	// The queue counts as busy while it is held, so whoever waits for it to finish doesn't go on
	// too early.
	EXPECT_TRUE(Global_GraphicInterpreter::IsBusy());
	Tap(WaitFor("MiniGuide/Okay"));
	WaitSeconds(1);
	EXPECT_TRUE(isPlayed);
}

TEST_F(FightScreens, OnlyWhatCanBeGivenIsOffered)
{
	Begin(106);
	Data_CombatSet &fight = *Master_Combat::CombatInstance::_combatSet;
	fight.rewards = {"CONSUMABLE_0032", "CHAR_0999", "ARTIFACT_9999", "GOLD_30"}; // nothing, nobody, one's own purse
	const int gold = Global_CampaignData::유물::금화::CurrentAmount();
	bool isLeft = false;
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, &fight, [&isLeft] { isLeft = true; });
	const Object &takeAll = WaitFor("Reward/Pivot/TakeAll");
	WaitSeconds(1);
	// Taking everything must still work when some of it couldn't be offered: the screen closes and
	// the 30 gold arrive once.
	player::Tap(takeAll);
	WaitSeconds(1);
	EXPECT_TRUE(isLeft);
	EXPECT_EQ(Global_CampaignData::유물::금화::CurrentAmount(), gold + 30);
	errors.clear(); // which say what couldn't be given
}

// One of the pack must be chosen first. Where that is said, it hides nothing that can be tapped.
TEST_F(FightScreens, RewardsWaitForAChoice)
{
	Begin(106);
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, Master_Combat::CombatInstance::_combatSet.get(), [] {});
	// The pack hasn't been opened yet, so instead of closing, the screen answers with a message.
	Tap(WaitFor("Reward/Pivot/TakeAll"));
	EXPECT_GT(player::PlaceOf(*Find("Message")).y - 32, player::PlaceOf(*Find("Reward/Pivot/Panel/Cards")).y + 135);
}

// And not behind the screen on which it lies.
TEST_F(FightScreens, ARewardThatIsThrownAwayGoesUpInSmoke)
{
	Begin(106);
	Data_CombatSet &fight = *Master_Combat::CombatInstance::_combatSet;
	fight.rewards = {"GOLD_30"};
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, &fight, [] {});
	Tap(WaitFor("Card/Discard"));
	// Looked for below the card, since an effect that isn't part of that screen could be drawn
	// behind it.
	const Vfx_OneShot *smoke = WaitFor("Panel/Cards/Card").GetBelow<Vfx_OneShot>();
	ASSERT_TRUE(smoke);
	// The first number of the world matrix is the width scale with those of all parents applied.
	// The smoke must not shrink with the screen it hangs in.
	EXPECT_NEAR(smoke->GetObject().World().x.x, 1, 0.1f); // as large as in the fight
}

// Also the one that comes out of the pack.
TEST_F(FightScreens, AllRewardsFitOnTheScreen)
{
	Begin(106);
	Data_CombatSet &fight = *Master_Combat::CombatInstance::_combatSet;
	fight.rewards = {"REWARDSET_0001", "GOLD_30", "SKILLPOINT_4", "EXP_1", "GOLD_20", "GOLD_10", "EXP_2", "GOLD_5"};
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, &fight, [] {});
	// The chosen card joins the others afterwards, so the row has to find room once more.
	Tap(WaitFor("Pack/Open"));
	WaitFor("Choice");
	WaitSeconds(3);
	Tap(*Find("Pack/Right"));
	Tap(*Find("Choice/Select"));
	WaitSeconds(2);
	// Holds each width once, rounded to whole pixels. One entry at the end means that all cards
	// were shrunk alike, and that there was at least one.
	std::set<int> widths;
	for(const auto &card : WaitFor("Reward/Pivot/Panel/Cards").Children()) {
		const engine::Box area = card->Area();
		const Vec2 left = engine::WorldToScreen(card->World() * area.min),
		           right = engine::WorldToScreen(card->World() * area.Max());
		EXPECT_GT(left.x, 0);
		EXPECT_LT(right.x, engine::ScreenSize().x);
		widths.insert(std::lround(right.x - left.x));
	}
	EXPECT_EQ(widths.size(), 1u);
}

// A dialogue waits for its answer, so it must hear of one also when somebody takes the choice away.
TEST_F(FightScreens, ADialogueHearsOfItsTargetOnce)
{
	// The least that can ask for a target: one figure on the other side, no prediction and no
	// damage. It lives on the stack, so it has to outlast the questions below.
	struct Somebody final : ICombatTargetSelectable {
		CombatSelectConstraint GetSelectConstraint() override
		{
			return CombatSelectConstraint::SingleOtherSideTargetable();
		}
		bool UseDamagePrediction() const override { return false; }
		int MajorMaxDamage() override { return 0; }
		int MajorMinDamage() override { return 0; }
	} choice;
	Begin(106);
	std::string heard;
	// Each answer leaves its own word, the place of the target or none, so a missing and a doubled
	// answer both show in the string.
	const auto ask = [&] {
		UI::Call_UIEvent(
		    UIEventID::Combat_OpenTargetSelectUI_DLEvent, &choice,
		    [&heard](Data_CombatTarget *target) { heard += std::to_string(target->targetIndex) + " "; },
		    [&heard] { heard += "none "; });
		WaitFor("TargetSelection");
		EXPECT_TRUE(Find("TargetSelection/Question")) << "whom for what?";
	};
	ask();
	Tap(*Find("TargetSelection/Enemy2"));
	WaitSeconds(0.2f);
	// Empties the string while comparing, so that the next question is judged by its own answer
	// alone.
	EXPECT_EQ(std::exchange(heard, {}), "2 ");
	ask();
	Tap(*Find("TargetSelection/Cancel"));
	WaitSeconds(0.2f);
	EXPECT_EQ(std::exchange(heard, {}), "none ");
	ask();
	// Nobody taps here. Closing the panels from outside has to count as choosing nobody, or the
	// dialogue would wait forever.
	UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
	WaitSeconds(0.2f);
	EXPECT_EQ(std::exchange(heard, {}), "none ");
}

TEST_F(FightScreens, BubblesHangTowardsTheMiddleWhoeverSpokeBefore)
{
	Begin(106);
	// The enemy speaks twice with the hero in between, so a bubble that keeps the side of the
	// speaker before would be found in both directions.
	for(Data_Character *speaker : {&Enemy(0), &Hero(), &Enemy(0)}) {
		const Ref<Data_Dialog> words = new Data_Dialog(speaker, "UI_COMMON_YES");
		UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, words.get());
		WaitSeconds(0.5f);
		const float bubble = player::PlaceOf(WaitFor("Paper/Text")).x;
		// The party stands on the left, so her bubble lies to the right of her and an enemy's to
		// the left of them.
		EXPECT_EQ(bubble > player::PlaceOf(speaker->graphic->GetObject()).x, speaker == &Hero());
		WaitSeconds(4);
	}
}

TEST_F(FightScreens, EveryoneWhoWaitsForALineIsTold)
{
	Begin(106);
	std::string heard;
	// Makes a callback that adds its word, so the string tells who was called, how often and in
	// which order.
	const auto says = [&heard](const char *word) { return [&heard, word] { heard += word; }; };
	const std::vector<Ref<Data_Dialog>> lines{new Data_Dialog(&Hero(), "UI_COMMON_YES"),
	                                          new Data_Dialog(nullptr, "UI_COMMON_NO"),
	                                          new Data_Dialog(&Enemy(0), "UI_COMMON_NO")};
	// An empty chain has nothing to show, so its callback is due at once, before any time passes.
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, {}, says("nothing "));
	EXPECT_EQ(std::exchange(heard, {}), "nothing ");
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialogChain, lines);
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, says("first "));
	WaitSeconds(0.5f);
	// Cuts off the chain that is still running. Whoever waited for that one is told right away,
	// while the new lines go on.
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, says("second "));
	EXPECT_EQ(std::exchange(heard, {}), "first ");
	EXPECT_TRUE(Find("Bubble"));
	// Two seconds aren't enough for the new chain to end, but four are.
	WaitSeconds(2);
	EXPECT_EQ(heard, "");
	WaitSeconds(2);
	EXPECT_EQ(std::exchange(heard, {}), "second ");
	EXPECT_FALSE(Find("Bubble"));

	// An answer may lead to the next question.
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChainSingleChoice, {}, "UI_COMMON_OKAY", [&] {
		// This callback opens the next question while the first is still being answered, so
		// closing the first must not take the second with it.
		heard += "asked ";
		UI::Call_UIEvent(UIEventID::Combat_ShowDialogChainWithChoices, {},
		                 {{says("yes "), "UI_COMMON_YES"}, {says("no "), "UI_COMMON_NO"}});
	});
	Tap(WaitFor("Choices/1"));
	// The new question has two answers; a third would be left over from before.
	EXPECT_FALSE(Find("Choices/3"));
	TapTwiceAtOnce(WaitFor("Choices/2"));
	WaitSeconds(0.2f);
	EXPECT_EQ(heard, "asked no ");
	EXPECT_FALSE(Find("Choices"));
}

// Whatever is explained, and wherever the finger rests, all cards lie within the picture and beside the finger.
TEST_F(FightScreens, TooltipsStayInThePicture)
{
	Begin(106);
	// The outer values lie near or beyond the edges. The two in the middle lie close together,
	// where a card may have to change sides.
	for(const float x : {-9.f, -0.1f, 0.f, 9.f})
		for(const float y : {-5.f, 5.f}) {
			UI::Call_UIEvent(UIEventID::ToolTipShow_Skill, SkillID::Feline_멀티샷, {x, y});
			WaitSeconds(0.3f);
			const Object &tooltips = *Find("Tooltips");
			const float finger = engine::WorldToScreen({x, y}).x;
			EXPECT_GE(tooltips.Children().size(), 1u);
			for(const auto &card : tooltips.Children()) {
				const engine::Box area = card->Area();
				const Vec2 least = engine::WorldToScreen(card->World() * area.min),
				           most = engine::WorldToScreen(card->World() * area.Max());
				// A card has to lie wholly to the right or wholly to the left of the finger; above
				// or below it isn't enough.
				EXPECT_TRUE(least.x > finger || most.x < finger) << "the finger hides it";
				EXPECT_GE(least.y, -1);
				EXPECT_LE(most.y, 721);
			}
			UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
			player::Wait();
			EXPECT_FALSE(Find("Tooltips"));
		}
}

TEST_F(FightScreens, EveryMonsterHasSomethingToTell)
{
	Begin(106);
	for(const CharacterID id : MembersOf<CharacterID>()) {
		const CharacterTableData *data = pack.GetTableData(id);
		// Skips ids that have no row of their own or no table data, and those without skills, as
		// these have nothing that could be listed.
		if(!Members<CharacterRow>::Find(id) || !data || data->unitskills.empty())
			continue;
		const Ref<Data_Character> monster = Global_CharacterDataGenerator::GetCharacterData(id);
		UI::Call_UIEvent(UIEventID::ToolTipShow_Character, monster.get(), {0, 0});
		EXPECT_FALSE(Find("Tooltips/Character/Traits/First")->Children().empty()) << monster->ToString();
		UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
		player::Wait();
		// These characters never join the fight, so the test has to dispose of them itself.
		monster->Dispose();
	}
}

TEST_F(FightScreens, ATitleLeavesRoomForWhatAMonsterCanDo)
{
	Begin(106);
	const Ref<Data_Character> worker = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Goku_Worker);
	worker->GrantSelf({{EffectID::재빠른}});
	UI::Call_UIEvent(UIEventID::ToolTipShow_Character, worker.get(), {0, 0});
	EXPECT_GE(Find("Tooltips/Character/Traits/First")->Children().size(), 6u); // its title, two traits, three skills
	UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
	player::Wait();
	worker->Dispose();
}

TEST_F(FightScreens, AMonsterTellsHowHardItHitsNow)
{
	Begin(106);
	Data_Character &mushroam = Enemy(0);
	const Ref<Data_Skill> strike = mushroam.전투스킬셋->GetSkill(SkillID::Mushroam_공격);
	// Five on the attack make a blow half as strong again, which the card is expected to show
	// below.
	mushroam.GrantSelf({{EffectID::공격력, 5}});
	UI::Call_UIEvent(UIEventID::ToolTipShow_Character, &mushroam, {0, 0});
	std::string told;
	// The number may stand in any of the labels, so the texts are joined and searched as one.
	for(const engine::Label *label : Find("Tooltips/Character")->GetAllBelow<engine::Label>())
		told += label->GetText();
	// The division is that of whole numbers, so a highest value of 7 would have to appear as 10.
	EXPECT_NE(told.find(std::to_string(strike->Value(1) * 3 / 2)), told.npos) << told;
	UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
	player::Wait();
}

// A hero who has learned much gets a wider card and a smaller one, but none that ends below the screen.
TEST_F(FightScreens, AHeroWhoKnowsEverythingFitsOnACard)
{
	Global_CampaignData::캐릭터::UpgradePlayerClass(CharacterID::Scarlett_Knight);
	for(const Ref<Data_Skill> &skill : Global_CampaignData::스킬트리::PlayerSkillSet()->GetAllSkills())
		if(!skill->isObsolete() && !skill->isTrained())
			skill->Train();
	Begin(106);
	UI::Call_UIEvent(UIEventID::ToolTipShow_Character, &Hero(), {0, 0});
	WaitSeconds(0.3f);
	// Both columns have to be well filled, or the check of the height below would say little.
	for(const char *column : {"Tooltips/Character/Traits/First", "Tooltips/Character/Traits/Second"})
		EXPECT_GE(Find(column)->Children().size(), 7u);
	for(const auto &card : Find("Tooltips")->Children()) {
		// Checked from top to bottom on a screen 720 high, with a pixel to spare, as more lines
		// make a card grow in height first.
		EXPECT_GE(engine::WorldToScreen(card->World() * card->Area().min).y, -1);
		EXPECT_LE(engine::WorldToScreen(card->World() * card->Area().Max()).y, 721);
	}
	UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
	player::Wait();
}

// What the text of a card names stands beside it, on the side that has room.
TEST_F(FightScreens, WhatATooltipNamesStaysInThePictureToo)
{
	Begin(106);
	for(const float x : {-6.f, -0.1f, 0.f, 6.f}) {
		UI::Call_UIEvent(UIEventID::ToolTipShow_Skill, SkillID::Warrior_약점노리기, {x, 0});
		WaitSeconds(0.3f);
		const Object &tooltips = *Find("Tooltips");
		// The skill itself and the one thing its text names.
		EXPECT_EQ(tooltips.Children().size(), 2u);
		for(const auto &card : tooltips.Children())
			EXPECT_TRUE(IsInThePicture(*card)) << x;
		UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
		player::Wait();
	}
}

// So does what the wide card of somebody with many skills names, and none hides another or is too small to be read.
TEST_F(FightScreens, WhatAWideTooltipNamesHasRoomBesideIt)
{
	Begin(106);
	// Has enough skills for the wide card, and these name at least two more things that get cards
	// of their own.
	const Ref<Data_Character> boss = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Gilia);
	for(const float x : {-6.f, -3.f, 0.f, 3.f, 6.f}) {
		UI::Call_UIEvent(UIEventID::ToolTipShow_Character, boss.get(), {x, 0});
		WaitSeconds(0.3f);
		const auto &cards = Find("Tooltips")->Children();
		EXPECT_GE(cards.size(), 3u);
		// The left and the right end of a card in the world.
		const auto edges = [](const Object &card) {
			return std::pair((card.World() * card.Area().min).x, (card.World() * card.Area().Max()).x);
		};
		// The first card is the wide one; the others are measured against its ends.
		const auto [left, right] = edges(*cards.front());
		for(const auto &card : cards) {
			EXPECT_TRUE(IsInThePicture(*card)) << x;
			// Cards may shrink to make room, but below 0.7 of their size they would be too small
			// to read.
			EXPECT_GE(card->Scale().x, 0.7f) << x;
			// The first can't lie beside itself. The others must begin behind its right end or end
			// before its left one, give or take 0.01.
			if(card != cards.front())
				EXPECT_TRUE(edges(*card).first >= right - 0.01f || edges(*card).second <= left + 0.01f) << x;
		}
		UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
		player::Wait();
	}
	boss->Dispose();
}

// Its last blow takes it off the field. It must not run away once more, back over the stage.
TEST_F(FightScreens, WhoFleesInItsShadowStaysAway)
{
	const Ref<Data_Character> halfrin = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Halfrin_Shadow);
	Global_CampaignData::캐릭터::ForceAddNewAlly(halfrin.get(), true);
	Begin(101);
	const engine::Weak<Figure> figure = halfrin->graphic;
	// The figure is made of several pictures, and one of them within 9 of the middle is enough for
	// it to be seen.
	const auto isSeen = [&figure] {
		return std::ranges::any_of(figure->GetObject().GetAllBelow<engine::Sprite>(), [](const engine::Sprite *part) {
			return std::abs(part->GetObject().Position().x) < 9;
		});
	};
	ASSERT_TRUE(isSeen());
	halfrin->HandleAction(halfrin->전투스킬셋->GetSkill(SkillID::Halfrin_그림자탈주),
	                      Ref<Data_CombatTarget>(new Data_CombatTarget(CharacterSide::Enemy)).get(), false);
	float seen = 0;
	// Keeps the last moment at which the figure was seen. If it left after one second and came
	// back after five, this would be 5 or more and the test would fail.
	for(float now = 0; now < 8; now += 0.1f, WaitSeconds(0.1f))
		seen = isSeen() ? now : seen;
	EXPECT_LT(seen, 3);
}

// Whom a skill would finish is marked by light around the bar; the bar itself keeps its colour.
TEST_F(FightScreens, ABarGlowsOnceASkillWouldFinishIt)
{
	const Ref<Data_Skill> scythe = Data_Skill::Create(SkillID::Reaper_사신의낫);
	// Whether somebody can be finished is judged by skills that have an owner and are trained, so
	// both are set before the fight begins.
	scythe->SetOwner(&Hero());
	scythe->SetTrain();
	Begin(101);
	Object &bar = Enemy(0).hud->GetObject();
	// Refreshes the bar first, because the life below is set directly. The colour of the filling
	// is checked on each call, with and without the glow.
	const auto glows = [&] {
		Enemy(0).CombatRefresh생명력(false);
		EXPECT_EQ(bar.Find("Health/Fill")->Get<engine::Image>()->GetColor(), engine::Color{});
		return bar.Find("Glow")->IsActive();
	};
	EXPECT_FALSE(glows());
	Enemy(0).현재생명력 = 1;
	EXPECT_TRUE(glows());
	// The light has to go out again once the enemy is healed.
	Enemy(0).SetFullHP();
	EXPECT_FALSE(glows());
	scythe->Disable();
}
