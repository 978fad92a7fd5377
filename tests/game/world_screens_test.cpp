// The board of a floor, as a player sees and touches it.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/skill_tree.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/shop_type.h"
#include "core/ids/skill_id.h"
#include "core/main_camera.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "engine/ui/image.h"
#include "game/screens.h"
#include "items/consumable.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/random_event.h"
#include "run/random_event_generator.h"
#include "run/world_scene.h"

#include <algorithm>

using namespace Global_CampaignData;

namespace {

// Each test begins on a board whose Roll button is there. The helpers know dice and tiles by the
// path of the picture shown, so the tests compare what a player would see and not what the game
// has stored. The flag is cleared before the scene is shown.
struct WorldScreens : Screens {
	WorldScreens()
	{
		환경::needToShow몇일째 = false;
		Show("World");
		WaitFor("Roll");
	}

	// A missing parent gives an empty list and no failure, so a test that expects nothing also
	// passes once the whole panel is gone.
	static std::vector<std::string> PicturesBelow(const std::string &path, std::string_view name)
	{
		std::vector<std::string> pictures;
		if(Object *parent = Find(path))
			for(const engine::Image *image : parent->GetAllBelow<engine::Image>())
				if(image->GetObject().Name() == name)
					pictures.push_back(image->PicturePath());
		return pictures;
	}
	static std::vector<std::string> Dice() { return PicturesBelow("Dice", "Face"); }
	static std::vector<std::string> Destinations() { return PicturesBelow("Map", "Die"); }
	// To be called while a destination is shown, since what Find() returns is used unchecked.
	static Object &FirstDestination() { return Find("Map/Destination")->Find("Sign/Card/Die")[0]; }
	static void Answer(const char *button) { Tap(WaitFor(button)); }
};

}

TEST_F(WorldScreens, ADieLeadsWhereItsFaceIsShown)
{
	Tap(*Find("Roll"));
	const std::vector<std::string> dice = Dice();
	ASSERT_EQ(dice.size(), 2u);
	EXPECT_NE(dice[0], dice[1]);
	for(const std::string &face : dice)
		EXPECT_TRUE(std::ranges::count(Destinations(), face)) << face;

	// The path of the picture ends in the number of the face: "Sprite/Dice/3" gives 3. This holds
	// for faces of one digit.
	const int value = dice[0].back() - '0';
	// Asked before the tap, because the path is reckoned from where the party stands now.
	const Ref<Data_Path> way = 월드::GetPath(value, false);
	WaitSeconds(0.5f);
	Tap(*Find("Dice")->GetAllBelow<engine::Image>()[0]->GetObject().Parent());
	EXPECT_TRUE(Destinations().empty());
	// Half a second before setting out, half a second for each tile and a little to spare: a 3
	// takes 2.2 seconds.
	WaitSeconds(0.5f + 0.5f * static_cast<float>(value) + 0.2f);
	// With a fork on the way the party stops at the last tile before the branches, and otherwise
	// where the path ends.
	EXPECT_EQ(월드::PlayerLogicalPos(), way->HasSubPath() ? way->paths.back() : way->destPos());
}

TEST_F(WorldScreens, TheExhaustedAreToldWhatADieCosts)
{
	// Two more than there is, so that from here on a die is paid for with life.
	캐릭터::UseStamina(캐릭터::PlayerStamina() + 2);
	const int life = 캐릭터::PlayerCharacter()->현재생명력, cost = LifeForDie();
	const std::string told = "생명력 -" + std::to_string(cost);
	EXPECT_EQ(TextOf(*Find("Roll/Cost")), told);
	Tap(*Find("Roll"));
	EXPECT_EQ(TextOf(*Find("Hint")), told);
	WaitSeconds(0.5f);
	Tap(*Find("Dice")->GetAllBelow<engine::Image>()[0]->GetObject().Parent());
	EXPECT_EQ(캐릭터::PlayerCharacter()->현재생명력, life - cost);
}

TEST_F(WorldScreens, ADieThatWouldKillSaysSo)
{
	캐릭터::UseStamina(캐릭터::PlayerStamina() + 2);
	const int cost = LifeForDie();
	// Meant to leave one more than a die costs: with a life of 40 and a cost of 5 the harm is 34,
	// and 6 remain. One throw can then be survived, which is why the button still names the plain
	// price.
	캐릭터::PlayerCharacter()->ApplyWorld피해(캐릭터::PlayerCharacter()->현재생명력 - cost - 1);
	EXPECT_EQ(TextOf(*Find("Roll/Cost")), "생명력 -" + std::to_string(cost));
	Tap(*Find("Roll"));
	Tap(*Find("Reroll")); // which costs stamina, and with it life
	// The second roll makes the die dearer than what is left, so the question warns of it, and the
	// hint repeats it after the Yes.
	EXPECT_NE(TextOf(WaitFor("YesNoPanel/Content")).find("쓰러집니다"), std::string::npos);
	Tap(*Find("YesNoPanel/Answers/Yes"));
	WaitSeconds(0.5f);
	EXPECT_EQ(TextOf(WaitFor("Hint")), "쓰러집니다");
}

TEST_F(WorldScreens, ARecommendedSkillTellsWhatItDoes)
{
	player::Press(WaitFor("Recommended/Safe/Skills/First/About"));
	// Long enough to count as holding. The release that follows must not count as a tap too, or
	// the skill tree would open; the short tap further down does open it.
	WaitSeconds(0.6f);
	EXPECT_TRUE(Find("Tooltips/Skill"));
	player::Release();
	WaitSeconds(1);
	EXPECT_FALSE(Find("SkillTab/SkillTab"));
	Tap(WaitFor("Recommended/Safe/Skills/First/About"));
	EXPECT_TRUE(Find("SkillTab/SkillTab"));
}

TEST_F(WorldScreens, NoSkillIsRecommendedForLife)
{
	유물::AddNew유물(ArtifactID::붉은역오망성);
	// Adding the difference makes it exactly 8 whatever the run began with: from 3 it adds 5.
	// Elsewhere in these tests points and stamina are set the same way.
	스킬트리::AddSkillPoint(8 - 스킬트리::remainSkillPoint());
	Tap(WaitFor("Recommended/Safe/Skills/First/Learn"));
	// The first skill took four of the eight. The next is dearer than the four left, and holding
	// this artifact must not bring it up all the same.
	EXPECT_EQ(스킬트리::remainSkillPoint(), 4);
	EXPECT_FALSE(Find("Recommended/Safe/Skills/First")); // it would take five
}

// Whatever happens on the way, what was learned before it is known.
TEST_F(WorldScreens, AThrowKeepsWhatWasLearned)
{
	const int points = 스킬트리::remainSkillPoint();
	Tap(WaitFor("Recommended/Safe/Skills/First/Learn"));
	EXPECT_LT(스킬트리::remainSkillPoint(), points);
	Tap(*Find("Roll"));
	// Nothing here saves by hand, so the throw itself must have done it. The comma belongs to the
	// comparison: without it, 1 would also match a saved 12.
	EXPECT_TRUE(Global_CampaignSaveLoadHelper::Load(SaveDataKey::스킬포인트)
	                .value_or("")
	                .starts_with(std::to_string(스킬트리::remainSkillPoint()) + ','));
}

// Whoever is called away while the full bag asks comes back to the tile, and not to one that has given nothing.
TEST_F(WorldScreens, WhatAsksForAPlaceIsNotLeftOutOfTheSave)
{
	// Reads the saved state, not the running one, since that is what somebody who comes back would
	// get.
	const auto hasEnded = [] { return Global_CampaignSaveLoadHelper::PlayState::LoadState() == "0"; };
	// Ends because each potion takes a place of its own, also when it is of the same kind.
	while(소모품::HasEmptySlot())
		소모품::TryAdd소모품(ConsumableID::생명력포션);
	월드::주사위::SetStatus(월드::주사위::상태::굴린후);
	// Puts a known state into the save, with the die thrown and the tile not yet done, against
	// which the rest is measured.
	Master_World::SaveOnTheBoard();
	// One more than fits, so the game has to ask what shall go.
	소모품::TryAdd소모품(ConsumableID::행동력포션);
	// The tile ends while the question is still open. Saved now, it would count as done and the
	// potion would be lost.
	UI::Call_UIEvent(UIEventID::World_OnTileEventEnd, TileType::Treasure, true, true);
	WaitFor("FullBag/Bag");
	EXPECT_FALSE(hasEnded());
	Tap(*Find("FullBag/Bag/ItemCard"));
	Tap(WaitFor("FullBag/Answers/Okay"));
	WaitSeconds(1);
	EXPECT_TRUE(hasEnded());
	EXPECT_TRUE(Global_CampaignSaveLoadHelper::Load(SaveDataKey::소모품).value_or("").starts_with("1"));
}

// The statue gives it for what was spent last, and that may have ended the tile.
TEST_F(WorldScreens, AGiftThatNobodyHasTakenIsNotLeftOutOfTheSave)
{
	const auto save = [] { return Global_CampaignSaveLoadHelper::Load(SaveDataKey::유물); };
	유물::금화::Add(900);
	유물::AddNew유물(ArtifactID::검은소조각상);
	Master_World::SaveOnTheBoard();
	// Taken before the gold is spent, so that any save made while the gift is being offered shows
	// up as a difference.
	const auto before = save();
	// Spending is what makes the statue offer something. The 900 given before make sure that 800
	// can be paid.
	유물::금화::ForceSubtract(800);
	UI::Call_UIEvent(UIEventID::World_OnTileEventEnd, TileType::RandomEvent, false, false);
	WaitFor("Choice");
	EXPECT_EQ(save(), before);
	WaitSeconds(3);
	Tap(*Find("Pack/Left"));
	Tap(*Find("Choice/Select"));
	WaitSeconds(2);
	// Once the gift is chosen the save must change, otherwise the comparison above would also hold
	// for a game that never saves.
	EXPECT_NE(save(), before);
}

// Whoever leaves a roll without choosing gets the same one again.
TEST_F(WorldScreens, ARollCannotBeWishedAway)
{
	Tap(*Find("Roll"));
	const std::vector<std::string> before = Dice();
	// Closes the dice and takes the signs off the map without a choice, as leaving the roll would
	// do.
	UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	UI::Call_UIEvent(UIEventID::World_예상도착지점숨기기);
	WaitSeconds(1);
	UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
	Tap(WaitFor("Roll"));
	// The same faces in the same order, although Roll was tapped a second time.
	EXPECT_EQ(Dice(), before);
}

TEST_F(WorldScreens, ASecondRollCostsStaminaAndLetsOneChoose)
{
	Tap(*Find("Roll"));
	WaitSeconds(0.5f);
	// Read after the first roll, so that the difference below is the price of the second alone.
	const int stamina = 캐릭터::PlayerStamina();
	Tap(*Find("Reroll"));
	Answer("Yes");
	WaitSeconds(1);
	EXPECT_EQ(캐릭터::PlayerStamina(), stamina - 1);
	// The second roll offers all four numbers instead of two, and after it there is none to
	// follow.
	EXPECT_EQ(Dice(), (std::vector<std::string>{"Sprite/Dice/1", "Sprite/Dice/2", "Sprite/Dice/3", "Sprite/Dice/4"}));
	EXPECT_FALSE(Find("Reroll"));

	// Nor is there a third once a new class has taken the dice away and the run was left.
	UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	WaitSeconds(1);
	UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
	Master_World::SaveOnTheBoard();
	// Twice, because the second time loads what the first has left behind: a mark that survives
	// one loading could still be lost at the next.
	for(int life = 0; life < 2; ++life) {
		ASSERT_TRUE(RunSteps::ContinueCampaign());
		WaitSeconds(3);
	}
	Tap(WaitFor("Roll"));
	WaitSeconds(0.5f);
	EXPECT_EQ(Dice().size(), 2);
	EXPECT_FALSE(Find("Reroll"));
}

TEST_F(WorldScreens, APotionTakesThePlaceOfARoll)
{
	const std::vector<std::string> every{"Sprite/Dice/1", "Sprite/Dice/2", "Sprite/Dice/3", "Sprite/Dice/4"};
	// The first round drinks before any roll, the second after one, and both must end with the
	// same four dice.
	for(const bool hasRolled : {false, true}) {
		if(hasRolled)
			Tap(WaitFor("Roll"));
		소모품::TryAdd소모품(ConsumableID::주사위포션);
		소모품::GetConsumable(ConsumableID::주사위포션)->ForceUse();
		WaitSeconds(0.5f);
		EXPECT_EQ(Dice(), every);
		std::vector<std::string> destinations = Destinations(); // at a fork a face shows twice
		// Drops repeats that stand side by side: 1, 1, 2, 3, 4 becomes 1, 2, 3, 4. Were the two
		// signs of a face apart, the repeat would stay and the comparison fail.
		destinations.erase(std::ranges::unique(destinations).begin(), destinations.end());
		EXPECT_EQ(destinations, every);
		EXPECT_TRUE(Find("Reroll")) << "that was no second roll";
		// Closing and opening again brings back the Roll button that the second round taps.
		UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
		WaitSeconds(1);
		UI::Call_UIEvent(UIEventID::World_OpenDiceUI);
	}
}

TEST_F(WorldScreens, ATileIsChosenByATapAndExplainedByAFingerThatStays)
{
	// A single die of 1, so there is one number to look at and the walk is a single step.
	UI::Call_UIEvent(UIEventID::World_RollDiceUIWithPresets, {1});
	WaitSeconds(0.5f);
	player::Press(FirstDestination());
	WaitSeconds(0.3f);
	EXPECT_TRUE(Find("Etc")) << "what is there";
	player::Release();
	WaitSeconds(0.6f);
	EXPECT_FALSE(Find("Etc"));
	// An empty position is the tile the party starts on: the finger that stayed has moved nobody.
	EXPECT_EQ(월드::PlayerLogicalPos(), TilePosition{});

	Tap(FirstDestination());
	WaitSeconds(0.7f);
	EXPECT_NE(월드::PlayerLogicalPos(), TilePosition{});
	EXPECT_FALSE(Find("Dice"));
}

// Tiles are diamonds: whoever touches one anywhere means it, and not the one beside it.
TEST_F(WorldScreens, TilesSideBySideShareNoGround)
{
	UI::Call_UIEvent(UIEventID::World_RollDiceUIWithPresets, {1, 2, 3, 4});
	WaitSeconds(0.5f);
	// At least one area for each of the four numbers, and more where a fork lets a number lead to
	// two tiles.
	const auto tiles = Find("Map")->GetAllBelow<engine::TouchArea>();
	EXPECT_GE(tiles.size(), 4u);
	for(const engine::TouchArea *tile : tiles)
		for(const Vec2 corner : {Vec2{30, 30}, Vec2{30, -30}, Vec2{-30, 30}, Vec2{-30, -30}}) {
			// The corners are given in the tile's own measure and carried through its placing into
			// the world and then onto the screen. At each of them other pictures may lie, but no
			// touch area except this one.
			const Vec2 place = tile->GetObject().World() * corner;
			for(const engine::Graphic *each : engine::Pointer::HitsAt(engine::WorldToScreen(place)))
				EXPECT_TRUE(each == tile || !dynamic_cast<const engine::TouchArea *>(each));
		}
}

// Nobody walks past the last tile.
TEST_F(WorldScreens, DiceThatLeadToOneTileAllShow)
{
	// Follows the first branch at each fork to the tile where a throw would end. The Ref to the
	// branch is made before the path that holds it is let go.
	const auto end = [](int value) {
		Ref<Data_Path> path = 월드::GetPath(value, false);
		while(path->HasSubPath())
			path = Ref<Data_Path>(path->subPaths.front());
		return path->destPos();
	};
	// Once 1 and 2 end on the same tile, the party stands right before the last one. The 60 steps
	// keep the test from hanging should that never come.
	for(int step = 0; step < 60 && end(1) != end(2); ++step)
		월드::SetArriveAt(end(1));
	UI::Call_UIEvent(UIEventID::World_RollDiceUIWithPresets, {1, 2, 3, 4});
	WaitSeconds(0.5f);
	// The height of the tile itself goes first and those of the dice after it. With one
	// destination for all four numbers that makes five.
	std::vector<float> heights{Find("Map/Destination")->Position().y};
	for(engine::Image *image : Find("Map")->GetAllBelow<engine::Image>())
		if(image->GetObject().Name() == "Die")
			heights.push_back(image->GetObject().Position().y);
	ASSERT_EQ(heights.size(), 5u);
	for(std::size_t i = 1; i < heights.size(); ++i) // below the tile they would come to lie behind the dice
		EXPECT_GT(heights[i], heights[i - 1] + 0.1f);
}

// On the board of every floor, wherever the party stands, each number that leads somewhere can be read.
TEST_F(WorldScreens, NoDieHidesAnother)
{
	for(int floor = 1; floor <= 6; ++floor) {
		월드::SetFloor(floor);
		// Shown anew, since the scene on the screen was built for the floor before.
		Show("World");
		WaitFor("Roll");
		for(const Data_Tile &tile : 월드::CurrentFloorMap()->GetTileDatas()) {
			월드::SetArriveAt(tile.logicalPos());
			const RolledDice dice = RollEveryNumber();
			// These are bare pointers, and dice owns what they point to, so it has to live until
			// the event has been called.
			std::vector<Data_Dice *> shown;
			for(const Ref<Data_Dice> &die : dice)
				shown.push_back(die.get());
			UI::Call_UIEvent(UIEventID::World_예상도착지점보이기, shown);
			std::vector<Vec2> places;
			for(const engine::Image *image : Find("Map")->GetAllBelow<engine::Image>())
				if(image->GetObject().Name() == "Die")
					places.push_back(engine::WorldToScreen(image->GetObject().Position()));
			// Looks at the places before this one, so each pair is compared once and no sign with
			// itself.
			for(auto place = places.begin(); place != places.end(); ++place) {
				const auto hides = [place](Vec2 other) {
					// Too close in both directions at once: 39 across and 10 up hides, 45 across
					// on the same height does not.
					return std::abs(place->x - other.x) < 40 && std::abs(place->y - other.y) < 40;
				};
				EXPECT_TRUE(std::none_of(places.begin(), place, hides))
				    << floor << ": " << tile.logicalPos().x << ' ' << tile.logicalPos().y;
			}
			UI::Call_UIEvent(UIEventID::World_예상도착지점숨기기);
			// A frame in which the old signs can go, before those for the next tile are counted.
			player::Wait();
		}
	}
}

TEST_F(WorldScreens, AForkWaitsForAnArrow)
{
	// Up to the first fork of whatever board this is.
	Ref<Data_Path> way = 월드::GetPath(9999, false);
	ASSERT_TRUE(way->HasSubPath());
	// With four tiles up to the fork this is a 7, so steps are left over for the branch.
	const int steps = static_cast<int>(way->paths.size()) + 3; // well beyond the arrow
	// Where the same throw ends if the second branch is taken. It is asked before the party moves,
	// as the path begins where it stands.
	const TilePosition second = 월드::GetPath(steps, false)->subPaths[1]->destPos();
	const Ref<Data_Dice> far = new Data_Dice(DiceType::Normal, steps);
	UI::Call_UIEvent(UIEventID::World_On주사위선택, far.get());
	Object &arrow = WaitFor("Way");
	// The party waits at the fork with the rest of its steps unspent.
	EXPECT_EQ(월드::PlayerLogicalPos(), way->destPos());
	std::vector<Object *> arrows;
	// The arrows are siblings of one name, in the order of the branches. The check on the field
	// below makes sure that arrow 1 really belongs to branch 1.
	for(const auto &child : arrow.Parent()->Children())
		if(child->Name() == "Way")
			arrows.push_back(child.get());
	ASSERT_EQ(arrows.size(), way->subPaths.size());
	EXPECT_NEAR(arrows[1]->Find("Field")->Position().x, 월드::GetWorldPos(second).x, 0.01f);
	Tap(*arrows[1]->Find("Field"));
	WaitSeconds(2);
	EXPECT_EQ(월드::PlayerLogicalPos(), second);
	EXPECT_FALSE(Find("Way"));
}

// --- the view

TEST_F(WorldScreens, TheBoardIsPulledAsFarAsItGoesAndComesBack)
{
	const Vec2 home = MainCamera::CameraWorldPosition();
	// Remembers which point of the world lies under the finger. As long as the board follows, that
	// point stays under it.
	const Vec2 finger{900, 620}, held = engine::ScreenToWorld(finger);
	player::Press(finger);
	for(int i = 1; i <= 5; ++i)
		player::Move(finger - Vec2{20, 6} * static_cast<float>(i));
	player::Wait(3);
	const Vec2 now = engine::ScreenToWorld(finger - Vec2{100, 30}); // the board has gone with the finger
	EXPECT_NEAR(now.x, held.x, 0.01f);
	EXPECT_NEAR(now.y, held.y, 0.01f);
	// Pulls on to 670 from where the finger began, far enough to reach the end of the board.
	for(int i = 0; i < 20; ++i)
		player::Move(finger - Vec2{100.f + 30 * static_cast<float>(i), 0});
	player::Wait(3);
	const float end = MainCamera::CameraWorldPosition().x;
	// That is x 20, still on the screen. The camera must not move any further, and so it is
	// compared exactly.
	player::Move(finger - Vec2{880, 0});
	player::Wait(3);
	EXPECT_EQ(MainCamera::CameraWorldPosition().x, end);
	player::Release();
	WaitSeconds(2);
	EXPECT_NEAR(MainCamera::CameraWorldPosition().x, home.x, 0.01f);
}

TEST_F(WorldScreens, MonstersAreWorseByNight)
{
	const auto count = [](const char *icon) { return std::ranges::count(PicturesBelow("Map", "Icon"), icon); };
	const auto monsters = count("Sprite/Tile/2"), hard = count("Sprite/Tile/11");
	ASSERT_GT(monsters, 0);
	환경::Debug_SetTime(9);
	// The time alone does not change the pictures already on the map.
	UI::Call_UIEvent(UIEventID::World_타일이미지새로고침);
	EXPECT_EQ(count("Sprite/Tile/2"), 0);
	EXPECT_EQ(count("Sprite/Tile/11"), monsters);
	// Picture 2 becomes 11, and what was 11 by day becomes 12. Had the old ones stayed, the count
	// of 11 before this would have been too high.
	EXPECT_EQ(count("Sprite/Tile/12"), hard);

	// The sign of a night market goes when a map turns up in its place, which is anywhere but at the end.
	const auto signs = [] { return PicturesBelow("Map", "Overlay").size(); };
	// Each call may put the map elsewhere, so it is repeated until the sign has gone, at most 1000
	// times.
	for(int i = 0; i < 1000 && signs() > 1; ++i)
		월드::Load보물지도(true);
	EXPECT_EQ(signs(), 1);
}

TEST_F(WorldScreens, TheHeroIsShownAsSheIs)
{
	Hero().ApplyWorld피해(10);
	EXPECT_EQ(TextOf(*Find("Health/Label")),
	          std::to_string(Hero().현재생명력) + "/" + std::to_string(Hero().최대생명력()));
	// 12 stamina show 11 marks and 15 show 14, while 5 still show 11. The last pair goes down from
	// 15, for which a negative amount is restored, and sees that the extra marks disappear again.
	for(const auto &[stamina, marks] : {std::pair{5, 11}, {15, 14}, {12, 11}}) {
		캐릭터::RestoreStamina(stamina - 캐릭터::PlayerStamina());
		const auto &all = Find("Stamina/Marks")->Children();
		EXPECT_EQ(std::ranges::count_if(all, [](const auto &mark) { return mark->IsActive(); }), marks) << stamina;
		EXPECT_EQ(TextOf(*Find("Stamina/Amount/Number")), std::to_string(stamina));
	}
}

// --- what the party holds

TEST_F(WorldScreens, AFoldedBarShowsWhatCounts)
{
	// The sword shows its counter only once she knows the skill that counts on it.
	for(const ArtifactID id : {ArtifactID::스파이럴랜스, ArtifactID::육중한대검})
		유물::AddNew유물(id);
	const auto shown = [] {
		std::vector<std::string> icons = PicturesBelow("Artifacts", "Icon");
		return icons.size();
	};
	// The bar is laid out over the next frames, so each count is taken after a short wait.
	player::Wait(2);
	const std::size_t all = shown();
	Tap(*Find("Fold"));
	player::Wait(2);
	const std::size_t counting = shown();
	// What disappears from the bar must agree with the number on the button.
	EXPECT_EQ(counting, all - 2);
	EXPECT_EQ(TextOf(*Find("Fold/Count")), "+2");
	유물::AddNew유물(ArtifactID::라스트리의성표);
	player::Wait(2);
	EXPECT_EQ(shown(), counting + 1) << "what is new can be seen";
	Tap(*Find("Fold"));
	player::Wait(2);
	EXPECT_EQ(shown(), all + 1);
	EXPECT_EQ(TextOf(*Find("Fold/Count")), "");
}

// What flies into the bar holds the scene, and lets it go even if it is lost on the way.
TEST_F(WorldScreens, AFoundArtifactHoldsTheSceneUntilItHasLanded)
{
	유물::AddNew유물(ArtifactID::스파이럴랜스, Arrival::Seen);
	EXPECT_TRUE(SceneHold::IsAny());
	WaitSeconds(2.2f);
	EXPECT_FALSE(SceneHold::IsAny());
	// Taken away while it is still flying, so it never lands. The hold has to end nevertheless, or
	// the scene would stand still for good.
	유물::AddNew유물(ArtifactID::수호의방패, Arrival::Seen);
	유물::Remove유물(ArtifactID::수호의방패);
	WaitSeconds(2.2f);
	EXPECT_FALSE(SceneHold::IsAny());
}

TEST_F(WorldScreens, APotionIsForWhomeverIsChosen)
{
	// Called off in both cases. The potion has to be in the bag still, since it is used again
	// below.
	for(const ConsumableID healing : {ConsumableID::치유스크롤, ConsumableID::생명력포션}) {
		소모품::TryAdd소모품(healing);
		소모품::GetConsumable(healing)->ForceUse();
		Tap(WaitFor("Cancel")); // there is nothing to heal yet
		WaitSeconds(1);
	}
	Hero().ApplyWorld피해(70);
	const int hurt = Hero().현재생명력;
	소모품::GetConsumable(ConsumableID::생명력포션)->ForceUse();
	Tap(WaitFor("Okay"));
	// Okay without a choice must neither heal nor close the question, because the next taps go on
	// in it.
	EXPECT_EQ(Hero().현재생명력, hurt) << "nobody was chosen yet";
	Tap(*Find("Party/3/Touch"));
	Tap(*Find("Okay"));
	EXPECT_GT(Hero().현재생명력, hurt);
	EXPECT_FALSE(소모품::HasConsumable(ConsumableID::생명력포션));
}

// --- skills

TEST_F(WorldScreens, ASkillIsReadPaidForAndLearned)
{
	using enum SkillID;
	스킬트리::AddSkillPoint(8 - 스킬트리::remainSkillPoint());
	UI::Call_UIEvent(UIEventID::Share_OpenSkillTabWithFocus, Warrior_포식); // 악식 must come before
	Tap(WaitFor("Train"));
	EXPECT_FALSE(스킬트리::IsTrained(Warrior_포식));
	// The refusal names the skill that is missing.
	EXPECT_NE(TextOf(*Find("Window/Cost")).find(EnumExtension::DataSheetName(Warrior_악식)), std::string::npos);
	UI::Call_UIEvent(UIEventID::Share_OpenSkillTabWithFocus, Warrior_횡베기);
	WaitSeconds(1);
	Tap(WaitFor("Train"));
	EXPECT_TRUE(스킬트리::IsTrained(Warrior_횡베기));
	// Five of the eight were paid, and the three left turn up on the button of the tree later on.
	EXPECT_EQ(스킬트리::remainSkillPoint(), 3);
	EXPECT_EQ(TextOf(*Find("Train/Label")), KeyExtension::GetText("UI_SKILLTAB_LEARNT"))
	    << "its price still stands there";
	Tap(WaitFor("Window/Close"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("Train"));
	Tap(*Find("Skills"));
	Tap(WaitFor("Window/Close"));
	WaitSeconds(1);
	EXPECT_EQ(TextOf(*Find("Skills/Notice/Number")), "3") << "what is left can still be spent";

	캐릭터::UpgradePlayerClass(CharacterID::Scarlett_Knight); // who has something better than 카운터디펜스
	UI::Call_UIEvent(UIEventID::Share_OpenSkillTabWithFocus, Warrior_침착한대응);
	WaitSeconds(1);
	// For her new class the line names the knight's skill in place of a price.
	EXPECT_NE(TextOf(*Find("Window/Cost")).find(EnumExtension::DataSheetName(Knight_요새화)), std::string::npos);
}

// Of the three that come latest in the tree, the cheaper ones that can be paid.
TEST_F(WorldScreens, SkillsToLearnWaitBesideTheDice)
{
	using enum SkillID;
	// Takes away exactly what is there, and with no points nothing is offered.
	스킬트리::AddSkillPoint(-스킬트리::remainSkillPoint());
	EXPECT_FALSE(Find("First"));
	EXPECT_EQ(TextOf(*Find("Skills/Notice/Number")), "0");
	스킬트리::AddSkillPoint(20);
	const std::string first = TextOf(*Find("First/About/Name"));
	const int points = 스킬트리::remainSkillPoint();
	Tap(*Find("First/Learn"));
	EXPECT_LT(스킬트리::remainSkillPoint(), points);
	ASSERT_TRUE(Find("First"));
	// Another skill has moved up into the first place.
	EXPECT_NE(TextOf(*Find("First/About/Name")), first);
	Tap(*Find("First/About")); // opens the tree there
	WaitSeconds(1);
	EXPECT_EQ(TextOf(WaitFor("Window/Content/Skill/Name")), TextOf(*Find("First/About/Name")));
	Tap(*FindShown(WaitFor("Window/Trees"), "Chosen")); // the frame is around it
	EXPECT_FALSE(Find("Window/Content/Skill"));
	Tap(WaitFor("Window/Close"));
	WaitSeconds(1);
	// Ends because each dismissal takes one away and the next moves up. When no first is left
	// there can be no second either.
	while(Find("First"))
		Tap(*Find("First/Dismiss"));
	EXPECT_FALSE(Find("Second"));
}

// They hide nothing of what is open, also when somebody wants to see them all.
TEST_F(WorldScreens, TooManyArtifactsWaitFolded)
{
	// Ids without a name give back their own number as text and are skipped, so gaps in the list
	// do no harm.
	for(int id = 0; 유물::artifactList().size() < 45; ++id)
		if(NameOrNumber(ArtifactID(id)) != std::to_string(id))
			유물::AddNew유물(ArtifactID(id));
	// A corner is given in shares of the area, {0, 0} for its least x and y and {1, 1} for its
	// greatest, and comes back as a place in the world.
	const auto end = [](const Object &object, Vec2 corner) {
		const engine::Box area = object.Area();
		return object.World() * Vec2{area.min.x + area.size.x * corner.x, area.min.y + area.size.y * corner.y};
	};
	WaitSeconds(0.1f);
	const std::string folded = TextOf(WaitFor("Fold/Count"));
	EXPECT_TRUE(folded.starts_with('+')) << folded;
	// The first tap unfolds the bar, which empties the count, and the second folds it again. Both
	// times its lower edge must stay above the hero's board.
	for(const std::string &count : {std::string(), folded}) {
		Tap(*Find("Fold"));
		WaitSeconds(0.1f);
		EXPECT_EQ(TextOf(*Find("Fold/Count")), count);
		EXPECT_GT(end(*Find("Fold")->Parent(), {0, 0}).y, end(*Find("Hero/Board"), {0, 1}).y);
	}
	UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::일반상점, nullptr);
	WaitSeconds(1);
	// The right edge of the bar ends before the left edge of the shop begins.
	EXPECT_LT(end(*Find("Fold")->Parent(), {1, 0}).x, end(*Find("Shop"), {0, 0}).x);
}

// Beside a story there is room for one row, and all of them need the whole screen.
TEST_F(WorldScreens, ArtifactsStayInANarrowerWindow)
{
	engine::SetScreenSize({1680, 720});
	// These are places in the list of members and not ids, so each one is an artifact that exists.
	for(std::size_t relic = 10; relic < 60; ++relic)
		유물::AddNew유물(MembersOf<ArtifactID>()[relic]);
	OpenRandomEvent(Global_RandomEventGenerator::GetNewRandomEvent(1030), nullptr);
	WaitSeconds(2);
	Tap(WaitFor("Fold"));
	WaitSeconds(0.1f);
	// The window shrinks while the bar is unfolded, so it has to be laid out again for the new
	// width without being tapped.
	engine::SetScreenSize({1280, 720});
	WaitSeconds(0.1f);
	for(const auto &relic : Find("Fold")->Parent()->Children())
		if(relic->IsActive())
			EXPECT_LT(player::PlaceOf(*relic).x, 1280);
}

// The party camps on the spot once it has won.
TEST_F(WorldScreens, TheLastFightWarnsWhoHasNothingToEat)
{
	월드::MovePlayerTo(FloorMap::bossShopLogicalPos, false);
	// Lets the board take notice of the new place, where the button for the last fight is waited
	// for.
	UI::Call_UIEvent(UIEventID::WorldCombat_On시간변동);
	// The first round has no food. The ration given at its end is what makes the second one free
	// of the warning.
	for(const bool isHungry : {true, false}) {
		Tap(WaitFor("BossBattle"));
		const std::string question = TextOf(WaitFor("YesNoPanel/Content"));
		EXPECT_EQ(question.find("야영") != std::string::npos, isHungry) << question;
		// With No the fight does not begin, and the question can be asked a second time.
		Tap(*Find("YesNoPanel/Answers/No"));
		WaitSeconds(1);
		소모품::TryAdd소모품(ConsumableID::비상식량);
	}
}
