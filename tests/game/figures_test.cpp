// Figures that act, are hit and go, on a stage that is shown to nobody.
#include "characters/character.h"
#include "characters/character_row.h"
#include "characters/playback.h"
#include "core/enum_names.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/resource_loader.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "core/tables/table_reader.h"
#include "core/ui_event_id.h"
#include "effects/effect.h"
#include "engine/animator.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/pictures.h"
#include "engine/log.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "game/pack.h"
#include "items/consumable.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/figures/character_tween.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat.h"
#include "run/combat_position.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bitset>
#include <map>
#include <optional>

using engine::Object;
using engine::Stage;
using engine::Vec2;
using Type = ActiveEntityType;

namespace {

// Fixture for playing figures without a window. It builds a "VfxPool" on a fresh object, found by
// its registered name, and the tests then put characters on the stage with Put, hand them actions
// made by Act and move time on with Pass. Time on the stage stands still between calls of Pass, so
// a check made right after a play call sees what was shown at once.
struct Figures : testing::Test {
	Figures() { engine::ComponentTypes::Find("VfxPool")(Object::Create("Effects")); }
	~Figures() override
	{
		// The stage runs four more frames after it has been cleared. The rows are still alive
		// then, since members are destroyed after the destructor's body.
		Stage::Clear();
		Pass(0.2f);
	}
	// Advances in whole frames, so a span that is no multiple of the frame is rounded up. The
	// margin of 1e-4 absorbs rounding in the sum: four steps of 0.05 may add up to slightly less
	// than 0.2, and without it a fifth frame would follow. A frame of 0 would loop for ever.
	static void Pass(float seconds, float frame = 0.05f)
	{
		for(float time = 0; time < seconds - 1e-4f; time += frame)
			Stage::Advance(frame);
	}

	// Someone on the stage, whoever it is by the rules.
	Ref<Data_Character> Put(CharacterID id, CharacterSide side, Vec2 place)
	{
		// A second character with the same id shares the row of the first, because try_emplace
		// keeps what is there. But for the id the row holds defaults, so nothing here depends on
		// the game's tables.
		CharacterRow &row = rows.try_emplace(id, CharacterRow{.id = id}).first->second;
		const Ref<Data_Character> character = new Data_Character(row);
		character->characterSide = side;
		// The figure and its hud hang on a stand of their own, and it is the stand that is put at
		// the place. Moving a figure therefore shows in its local position or in a change of
		// parent.
		Object &stand = Object::Create("Place");
		stand.SetPosition(place);
		Figure *figure = FigureLoader::Instance->LoadCharacterGraphic(id, &stand);
		character->AttachCombatGraphic(figure, &Object::Create("Hud", &stand).Add<CharacterHud>());
		return character;
	}
	// The cast is unchecked and the graphic must still exist. A figure that has been destroyed may
	// leave the pointer null, so tests that outlast their figures look at it first.
	static Graphic_Character &FigureOf(const Ref<Data_Character> &character)
	{
		return static_cast<Graphic_Character &>(*character->graphic);
	}
	// Builds a root action with the wanted number of data, each a damage of 7 with one sub-entity
	// filed under the same index. With data 3 there are sub-entities at 0, 1 and 2; with 0 the
	// action is bare, and whatever a test then adds itself becomes datum 0. The user may be null,
	// for a hit that nobody deals.
	static ActiveEntity::Node Act(Type type, const Ref<Data_Character> &user, const Ref<Data_Character> &target,
	                              int data)
	{
		ActiveEntity::Node action = ActiveEntity::Create(type, user.get(), target.get());
		action->isRoot = true;
		action->rootEntity = action.get();
		for(int i = 0; i < data; ++i) {
			action->Add커스텀데이터(DataEntity::피해량(7));
			action->AddSubEntity(ActiveEntity::Create(user.get(), target.get()), i);
		}
		return action;
	}

	// A map leaves its nodes where they are, so the row given to one character stays valid when
	// other ids are added. As a member it also outlives the characters a test body holds.
	std::map<CharacterID, CharacterRow> rows;
};

// What an action has told of itself.
struct Heard : Shared<Heard> {
	std::string name;
	// The number of data the action was given, and how often its two callbacks were called.
	// Counting, rather than setting a flag, also catches a callback that comes twice.
	int data, landed = 0, ended = 0;
	bool late = false; // a datum after the end
};

}

namespace {
// What is done to the acting figures a quarter of a second after they have begun: nothing,
// switching them off, or destroying their object.
enum class Fate { Stays, Hidden, Destroyed };
struct Fates : Figures, testing::WithParamInterface<Fate> {};
}
INSTANTIATE_TEST_SUITE_P(Figures, Fates, testing::Values(Fate::Stays, Fate::Hidden, Fate::Destroyed));

// Whatever happens to a figure, nobody waits for it in vain.
TEST_P(Fates, LetEveryDatumLandOnceAndEndOnce)
{
	std::vector<Type> everybodys{Type::데들리돌입,   Type::사망,         Type::도망,         Type::포획당함,
	                             Type::방어도초기화, Type::반격모드돌입, Type::반격모드해제, Type::이동,
	                             Type::반격,         Type::DataOnly,     Type::동료승급,     Type::동료승급완료,
	                             Type::G_환류,       Type::인페르노,     Type::폭탄던지기,   Type::풍뎅이날리기,
	                             Type::매직미사일,   Type::부활완료,     Type::G_담금질};
	const Ref<Data_Character> victim = Put(CharacterID::Treant, CharacterSide::Enemy, {2, -1});
	std::vector<const FigureKind *> kinds = FigureKind::All();
	kinds.push_back(&FigureKind::Of(CharacterID::UnlishedOne)); // a placeholder
	// Guards against passing for nothing: with an empty or short list of kinds the loops below
	// would have little to check.
	ASSERT_GT(kinds.size(), 20u);

	std::vector<Ref<Heard>> all;
	std::vector<Ref<Data_Character>> users;
	for(const FigureKind *kind : kinds) {
		// A kind that lists nobody is played as the placeholder, as front() must not be called on
		// an empty list.
		const CharacterID id = kind->who.empty() ? CharacterID::UnlishedOne : kind->who.front();
		std::vector<Type> types = everybodys;
		for(const FigureKind::Act &act : kind->acts)
			types.insert(types.end(), act.types.begin(), act.types.end());
		// Each combination gets a figure of its own, and they are started before time moves, so
		// they play side by side. The counts cover an action that lands nothing, one that lands
		// once, and one that must land several times.
		for(const Type type : types)
			for(const int data : {0, 1, 4}) {
				const Ref<Data_Character> user = Put(id, CharacterSide::Ally, {-2, -1});
				const Ref<Heard> heard = new Heard;
				heard->name = std::string(NameOf(id)) + " " + std::string(NameOf(type)) + " " + std::to_string(data);
				heard->data = data;
				Object *place = user->graphic->GetObject().Parent();
				// A move needs a reserved place to go to. Here it is the stand the figure is
				// already on, so the move in the list has a goal though the figure stays put.
				user->graphic->ReserveMove(user->hud, place, place);
				// The action made here is let go at the end of this statement, while the callbacks
				// may come much later. They hold the record by a counted reference of their own,
				// so it lives as long as they do.
				user->graphic->PlayAsSubject(
				    Act(type, user, victim, data).get(),
				    [heard] {
					    ++heard->landed;
					    // Once set it stays set. Four landings and one end would look right by
					    // their numbers alone, even if the last landing came after the end.
					    heard->late = heard->late || heard->ended > 0;
				    },
				    [heard] { ++heard->ended; });
				all.push_back(heard);
				users.push_back(user);
			}
	}
	// Five frames: short acts are through by now, and longer ones are caught in the middle, which
	// is where hiding or destroying them matters.
	Pass(0.25f);
	// The pointer is tested first because an act may already have taken its figure away. For those
	// that stay neither branch applies.
	for(const Ref<Data_Character> &user : users)
		if(user->graphic && GetParam() == Fate::Hidden)
			user->graphic->SetActive(false);
		else if(user->graphic && GetParam() == Fate::Destroyed)
			user->graphic->GetObject().Destroy();
	Pass(9, 0.1f); // some of them slow time down for all
	// The demand is the same for the three fates. An action with 4 data whose figure was destroyed
	// after 0.25 seconds must still report 4 landings and then one end.
	for(const Ref<Heard> &heard : all)
		EXPECT_TRUE(heard->landed == heard->data && heard->ended == 1 && !heard->late)
		    << heard->name << ": " << heard->landed << " landed, ended " << heard->ended << " times";
}

// Plays the cases one after the other, each with a fresh figure, and compares the moments of the
// callbacks with the table. The tolerance of 0.07 leaves room for three frames of 0.02 seconds.
TEST_F(Figures, KeepToTheirTimes)
{
	struct Case {
		CharacterID who;
		Type type;
		int data;
		// Seconds from the start, one for each datum in the order of landing. A 0 means at once,
		// within the tolerance.
		std::vector<float> lands;
		float ends;
	};
	const Case cases[] = {
	    {CharacterID::UnlishedOne, Type::G_담금질, 3, {0.5f, 1, 1.5f}, 2}, // a placeholder keeps its beat
	    {CharacterID::Scarlett_Warrior, Type::폭탄던지기, 1, {1.5f}, 1.8f},
	    {CharacterID::Scarlett_Warrior, Type::DataOnly, 3, {0, 0, 0}, 0},
	    {CharacterID::Scarlett_Warrior, Type::Warrior_이동, 1, {0}, 0},
	    {CharacterID::Elf_Wanderer, Type::토네이도, 1, {0.2f}, 0.2f},
	    {CharacterID::Feline_Private, Type::화살비, 1, {0.4f}, 0.4f},
	    {CharacterID::Popo_Egg, Type::Popo_진화시작, 1, {0}, 0},
	    {CharacterID::Arbiter, Type::Arbiter_에너지전송, 2, {0.5f, 0.5f}, 0.5f},
	    {CharacterID::Arbiter, Type::Arbiter_새틀라이트빔, 4, {0.66f, 0.91f, 1.16f, 1.41f}, 1.41f},
	    {CharacterID::Gilia, Type::Gilia_경직, 1, {0}, 0}, // whoever falls keeps nobody waiting
	    {CharacterID::Feline_Private, Type::도망, 0, {}, 2.5f},
	    {CharacterID::Harkins, Type::도망, 0, {}, 3}, // the gate closes behind him first
	};
	const Ref<Data_Character> victim = Put(CharacterID::Treant, CharacterSide::Enemy, {2, -1});
	for(const Case &each : cases) {
		const Ref<Data_Character> user = Put(each.who, CharacterSide::Ally, {-2, -1});
		std::vector<float> lands;
		// Starting at -1 makes an end that is never reported fail, even where the table expects 0.
		float now = 0, ends = -1;
		user->graphic->PlayAsSubject(
		    Act(each.type, user, victim, each.data).get(), [&] { lands.push_back(now); }, [&] { ends = now; });
		// The callbacks write to locals of this round, so the loop has to outlast the latest end
		// in the table, which is 3. A longer case needs a longer loop.
		while(now < 3.2f) {
			// The clock goes first, so whatever happens within a frame is stamped with that
			// frame's end: 0.02 for the first.
			now += 0.02f;
			Pass(0.02f, 0.02f);
		}
		// This has to stop the test, as the loop below uses the same index for both lists.
		ASSERT_EQ(lands.size(), each.lands.size()) << NameOf(each.type);
		for(std::size_t i = 0; i < lands.size(); ++i)
			EXPECT_NEAR(lands[i], each.lands[i], 0.07f) << NameOf(each.type) << " " << i;
		EXPECT_NEAR(ends, each.ends, 0.07f) << NameOf(each.type);
	}
}

// Follows one attack out and back. The enemy at 6.4 is met at 4.8, that is 1.6 in front of it, and
// after 1.6 seconds in all the hero is back at -2. The scale tells the facing: allies keep 1,
// enemies are mirrored with -1.
TEST_F(Figures, GoToTheirTargetAndHome)
{
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1}),
	                          enemy = Put(CharacterID::KnightBoar, CharacterSide::Enemy, {6.4f, -1});
	const Object &figure = hero->graphic->GetObject();
	EXPECT_EQ(figure.Scale().x, 1);
	EXPECT_EQ(enemy->graphic->GetObject().Scale().x, -1);

	hero->graphic->PlayAsSubject(Act(Type::Warrior_공격, hero, enemy, 1).get(), {}, {});
	Pass(0.1f, 0.02f);
	EXPECT_GT(figure.Position().x, 1.9f); // of a long way only the end is shown
	Pass(0.3f, 0.02f);
	EXPECT_NEAR(figure.Position().x, 4.8f, 0.05f);
	Pass(1.2f);
	EXPECT_NEAR(figure.Position().x, -2, 1e-3f);

	// A way of 3 is shown from where it begins. Of a way of 10 to the left the last 4.5 are left,
	// so it starts at -10 + 4.5 = -5.5, already at the height of the goal.
	EXPECT_EQ(CharacterTween::GetPreferredStartPos({0, 0}, {3, 1}), (Vec2{0, 0}));
	EXPECT_EQ(CharacterTween::GetPreferredStartPos({0, 0}, {-10, 1}), (Vec2{-5.5f, 1}));
}

TEST_F(Figures, RaiseTheirWeaponUntilItStrikes)
{
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1}),
	                          enemy = Put(CharacterID::KnightBoar, CharacterSide::Enemy, {2, -1});
	// Looks the sprite up anew at each call and returns the path of its picture, so two calls can
	// be compared across a change of pose.
	const auto seen = [&] {
		return FigureOf(hero).MainAnimator().GetObject().Find("Graphic")->Get<engine::Sprite>()->PicturePath();
	};
	const std::string usual = seen();
	std::string atBlow;
	// The picture is taken inside the landing callback, as this is the moment in question: by then
	// the raised weapon must have come down again.
	hero->graphic->PlayAsSubject(Act(Type::Warrior_공격, hero, enemy, 1).get(), [&] { atBlow = seen(); }, {});
	// No time has passed yet, so the raised picture has to be there from the call itself.
	EXPECT_EQ(seen(), "Raised/Scarlett_Warrior");
	Pass(1.5f);
	EXPECT_EQ(atBlow, usual);
	EXPECT_EQ(seen(), usual);
	hero->graphic->PlayAsSubject(Act(Type::Warrior_공격, hero, hero, 1).get(), {}, {});
	EXPECT_EQ(seen(), usual); // not against one's own side
}

// The picture changes when the count of the effect goes from 1 to 2, not from 0 to 1, and goes
// back when the count falls to 0. In between the golem plays an ordinary throw, which must leave
// the raised pose alone.
TEST_F(Figures, StandReadyForAsLongAsAGreatBlowIsGathered)
{
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1}),
	                          golem = Put(CharacterID::StoneGolem, CharacterSide::Enemy, {2, -1});
	const auto seen = [&] {
		return FigureOf(golem).MainAnimator().GetObject().Find("Graphic")->Get<engine::Sprite>()->PicturePath();
	};
	const auto gather = [&](int before, int after) {
		const ActiveEntity::Node action =
		    Act(Type::DataOnly, golem, golem, 0)->Add커스텀데이터(DataEntity::효과부여(EffectID::분노, after));
		// The effect datum was made from the new count alone, so the step from the old one is
		// written in here. It is datum 0 because Act was asked for none.
		action->GetData(0)->효과변화 = {before, after};
		golem->graphic->PlayAsObject(action.get(), 0);
	};
	const std::string usual = seen();
	gather(0, 1);
	EXPECT_EQ(seen(), usual);
	gather(1, 2);
	EXPECT_EQ(seen(), "Raised/StoneGolem");
	golem->graphic->PlayAsSubject(Act(Type::StoneGolem_바위던지기, golem, hero, 1).get(), {}, {});
	Pass(2);
	EXPECT_EQ(seen(), "Raised/StoneGolem"); // that was another blow
	gather(2, 0);
	EXPECT_EQ(seen(), usual);
}

// One who stands behind another of the same side neither covers what that one holds nor is covered by it.
TEST_F(Figures, HaveRoomInAFullRow)
{
	constexpr int width = 400, height = 300; // units of the canvas, two to a pixel
	// The distance between two neighbours in a row, turned from world units into units of the
	// canvas and halved into pixels. An interval of 150 canvas units, for example, would be 75
	// pixels.
	const int apart = static_cast<int>(Data_CombatPosition::pos_x_interval / engine::CanvasInWorld.x.x / 2);
	engine::Painter painter;
	// Bright pixels by character, one bitset of 200 bits for each of 150 lines. Each picture is
	// painted once and then reused, as the same character comes up in many pairs.
	std::map<CharacterID, std::vector<std::bitset<width / 2>>> outlines;
	// Returns a reference into the map. The comparison below holds two of them at once, which
	// works because adding an entry to a map doesn't move the others.
	const auto outline = [&](CharacterID id) -> const auto &
	{
		auto &rows = outlines[id];
		if(rows.empty()) {
			const engine::Picture &picture = engine::GetPicture("Character/" + std::string(NameOf(id)));
			painter.Begin(width / 2, height / 2);
			// Draws at half size with the origin at pixel 100, the middle of the 200, so the
			// outlines of different characters share one reference point.
			painter.Draw(picture, picture.Natural(), {{0.5f, 0}, {0, 0.5f}, {width / 4.f, 30}});
			for(int y = 0; y < height / 2; ++y)
				for(int x = 0; x < width / 2; ++x) {
					const engine::Color color = painter.PixelAt(x, y);
					if(x == 0)
						rows.emplace_back();
					// Just the bright parts count. A grey of 0.5 sums to 1.5 and is marked, one of
					// 0.3 sums to 0.9 and is not, so dark parts may overlap freely.
					rows.back()[static_cast<std::size_t>(x)] = color.r + color.g + color.b > 1.2f;
				}
		}
		return rows;
	};
	const auto expectRoom = [&](CharacterID before, CharacterID behind) {
		// The shift moves the front outline by the distance of one place: with 75 pixels, bit 100
		// becomes bit 175, and what passes 199 drops out. What remains after the AND is covered in
		// both. The worst single line decides, and 3 pixels are allowed there.
		const auto &front = outline(before), &back = outline(behind);
		std::size_t deepest = 0;
		for(std::size_t y = 0; y < front.size(); ++y)
			deepest = std::max(deepest, (front[y] << static_cast<std::size_t>(apart) & back[y]).count());
		EXPECT_LE(deepest, 3u) << NameOf(before) << " stands in the way of " << NameOf(behind);
	};

	// Keys without this prefix, an empty one included, name no character and yield nothing, so
	// pairs with such a place are skipped.
	const auto who = [](const std::string &key) -> std::optional<CharacterID> {
		return key.starts_with("CHAR_") ? std::optional(Key::GetID<CharacterID>(key)) : std::nullopt;
	};
	for(const auto &set :
	    ReadRows<BattleSetTableData>("battle_sets.csv", Global_DataSheetLoader::ReadFromPack("battle_sets.csv")))
		for(const std::size_t place : {0u, 1u})
			if(const auto before = who(set.enemy[place]), behind = who(set.enemy[place + 1]); before && behind)
				expectRoom(*before, *behind);
	std::vector<CharacterID> heroes, companions;
	// The companion flag is asked first, so a row with both flags counts as a companion and not as
	// a hero.
	for(const CharacterRow *row : Members<CharacterRow>::List())
		if(row->companion)
			companions.push_back(row->id);
		else if(row->playedByUser)
			heroes.push_back(row->id);
	for(const CharacterID companion : companions) {
		for(const CharacterID hero : heroes) {
			expectRoom(hero, companion);
			expectRoom(companion, hero);
		}
		// The outer loop brings the pair in the other order too, so one call is enough here. A
		// companion is also compared with itself.
		for(const CharacterID other : companions)
			expectRoom(companion, other);
	}
}

// Two moves of one action: the display goes by way of the first place, and both end in the second.
TEST_F(Figures, MoveFromPlaceToPlaceAsTheirActionsAreShown)
{
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1});
	Object &figure = hero->graphic->GetObject(), &hud = hero->hud->GetObject();
	Object &first = Object::Create("First"), &second = Object::Create("Second");
	first.SetPosition({-4, -1});
	second.SetPosition({-6, -1});
	// Both places are reserved before anything is shown. The figure must stay at -2 until then,
	// and each move played below uses up one reservation, the oldest first.
	hero->graphic->ReserveMove(hero->hud, &first, &first);
	hero->graphic->ReserveMove(hero->hud, &second, &second);
	EXPECT_EQ(figure.Position(), (Vec2{-2, -1}));
	for(const float wanted : {-4.f, -6.f}) {
		int ended = 0;
		hero->graphic->PlayAsSubject(Act(Type::이동, hero, hero, 0).get(), {}, [&ended] { ++ended; });
		Pass(0.4f);
		EXPECT_EQ(ended, 1);
		EXPECT_NEAR(figure.Position().x, wanted, 1e-3f);
		EXPECT_NEAR(hud.Position().x, wanted, 1e-3f);
	}
	// The figure is at x -6 by now, so a local position of zero means its parent stands there too:
	// it hangs on the new place and no longer on the stand at -2.
	EXPECT_EQ(figure.LocalPosition(), Vec2{});
}

// An animation calls its event once for each datum, and what it shows belongs to that one.
TEST_F(Figures, AimEachShotAtItsOwnVictim)
{
	const Ref<Data_Character> hero = Put(CharacterID::Iris_Hunter, CharacterSide::Ally, {-2, -1});
	const ActiveEntity::Node volley = Act(Type::Hunter_에테리얼애로우, hero, hero, 0);
	// Deliberately not in order from left to right, so that picking victims by position instead of
	// by datum would be noticed.
	const std::vector<float> places{2, 6, 4};
	std::vector<Ref<Data_Character>> victims;
	for(int i = 0; i < 3; ++i) {
		victims.push_back(Put(CharacterID::Treant, CharacterSide::Enemy, {places[i], -1}));
		volley->Add커스텀데이터(DataEntity::피해량(7));
		volley->AddSubEntity(ActiveEntity::Create(hero.get(), victims.back().get()), i);
	}
	const Steps hit{show::OneShot("Hit", show::FirstVictim)};
	std::vector<float> shown;
	for(int i = 0; i < 3; ++i) {
		PlayEventSteps(hit, volley, i);
		// The last effect found is taken for the one just shown. Its x must be that of the victim
		// filed under datum i.
		shown.push_back(Stage::SceneRoot().GetAllBelow<Vfx_OneShot>(true).back()->GetObject().Position().x);
	}
	EXPECT_EQ(shown, places);
	for(int i = 0; i < 3; ++i) // and what meets them all together
		volley->AddSubEntity(ActiveEntity::Create(hero.get(), victims[i].get()), 1);
	// Datum 1 had one victim and gets three more, which makes four places. The second victim is
	// among them twice and is counted twice.
	EXPECT_EQ(PlacesOf(show::SecondVictims, *volley).size(), 4u);
}

TEST_F(Figures, ShowHowTheyTakeAHit)
{
	struct Case {
		CharacterID who;
		const char *before; // a parameter that is on
		// Block and plating as they were before the hit, counted together: 3 + 4 stops a damage of
		// 7, while 6 + 0 lets some of it through. The Treant shows no block even at 7 against 7;
		// it answers with its thorns if they are out.
		int damage, block, plating;
		const char *shown;
		// When false the action gets no user. Even in counter mode there is nobody to strike back
		// at then, and the figure shows plain pain.
		bool isStruck = true; // or does it just hurt?
	};
	const Case cases[] = {
	    {CharacterID::Scarlett_Warrior, "", 7, 0, 0, "Ouch"},
	    {CharacterID::Scarlett_Warrior, "", 7, 6, 0, "Ouch"},
	    {CharacterID::Scarlett_Warrior, "", 7, 3, 4, "Block"},
	    {CharacterID::Scarlett_Warrior, "", 0, 0, 0, "Idle"}, // missed
	    {CharacterID::Treant, "", 7, 7, 0, "Ouch"},
	    {CharacterID::Treant, "Thorns", 7, 7, 0, "ThornRevenge"},
	    {CharacterID::Gilia, "CounterMode", 7, 0, 0, "Counter"},
	    {CharacterID::Gilia, "CounterMode", 7, 0, 0, "Ouch", false},
	};
	const Ref<Data_Character> enemy = Put(CharacterID::KnightBoar, CharacterSide::Enemy, {2, -1});
	for(const Case &each : cases) {
		const Ref<Data_Character> victim = Put(each.who, CharacterSide::Ally, {-2, -1});
		const engine::Animator &animator = FigureOf(victim).MainAnimator();
		// An empty name means that no parameter is switched on.
		if(*each.before)
			FigureOf(victim).MainAnimator().SetBool(each.before, true);
		Pass(1); // until it has taken that stand
		DataEntity hit = DataEntity::피해량(each.damage);
		hit.방어도변화.before = each.block;
		hit.철갑변화.before = each.plating;
		const ActiveEntity::Node action =
		    Act(Type::KnightBoar_공격, each.isStruck ? enemy : nullptr, victim, 0)->Add커스텀데이터(hit);
		victim->graphic->PlayAsObject(action.get(), 0);
		// A single frame, so that the reaction is seen before it gives way to the resting state
		// again.
		Pass(0.05f);
		EXPECT_EQ(animator.CurrentState(), each.shown) << NameOf(each.who) << " " << each.block;
	}
}

TEST_F(Figures, ComeOutFromBehindABlockThatIsGone)
{
	const Ref<Data_Character> cube = Put(CharacterID::TutoCube, CharacterSide::Enemy, {2, -1});
	const engine::Animator &animator = FigureOf(cube).MainAnimator();
	cube->graphic->PlayAsSubject(Act(Type::TutoCube_수리, cube, cube, 1).get(), {}, {});
	Pass(2);
	EXPECT_EQ(animator.CurrentState(), "DefensiveIdle");
	const ActiveEntity::Node turn = Act(Type::방어도초기화, cube, cube, 0)->Add방어도지정(0);
	// The cube is both subject and object of this action. When its datum lands, the callback plays
	// the same datum on the receiving side, and with the block set to 0 the cube must leave its
	// cover.
	cube->graphic->PlayAsSubject(turn.get(), [&] { cube->graphic->PlayAsObject(turn.get(), 0); }, {});
	Pass(0.5f);
	EXPECT_EQ(animator.CurrentState(), "Idle");
}

// Their bearing tells how they are; the worst of it is seen first.
TEST_F(Figures, StandAsTheyFare)
{
	const Ref<Data_Character> golem = Put(CharacterID::StoneGolem, CharacterSide::Enemy, {2, -1});
	Graphic_Character &figure = FigureOf(golem);
	// Lets the animator run for 0.3 seconds before it is asked, so that a change of stance has
	// arrived.
	const auto stands = [&] {
		Pass(0.3f);
		return figure.MainAnimator().CurrentState();
	};
	EXPECT_EQ(stands(), "Idle");
	golem->graphic->SetBearing("Ready", true);
	EXPECT_EQ(stands(), "ReadyIdle");
	golem->graphic->SetBearing("Wounded", true);
	EXPECT_EQ(stands(), "WoundedIdle");
	// The former bearings are still on when the next is added, so this shows their rank: marks on
	// the ground come before Wounded, and Wounded before Ready.
	figure.Mark("StoneGolem_Target", {Vec2{-2, -1}, Vec2{-4, -1}});
	EXPECT_EQ(stands(), "PreparingIdle");
	figure.DropMarks();
	golem->graphic->SetBearing("Wounded", false);
	golem->graphic->SetBearing("Ready", false);
	EXPECT_EQ(stands(), "Idle");
}

// The state behind an aura may have two causes; it shines until both are gone. Some begin late, and stay to the end.
TEST_F(Figures, ShineAsLongAsAnEffectLasts)
{
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1}),
	                          harkins = Put(CharacterID::Harkins, CharacterSide::Enemy, {4, -1});
	// Shows one change of an effect on the figure, waits 1.2 seconds so that a stream that ends
	// can go, and returns how many streams are left below the figure.
	const auto changeOf = [&](const Ref<Data_Character> &who, EffectID id, int before, int after) {
		const ActiveEntity::Node action =
		    Act(Type::DataOnly, who, who, 0)->Add커스텀데이터(DataEntity::효과부여(id, after));
		action->GetData(0)->효과변화 = {before, after};
		who->graphic->PlayAsObject(action.get(), 0);
		Pass(1.2f);
		return who->graphic->GetObject().GetAllBelow<Vfx_Stream>(true).size();
	};
	const auto change = [&](EffectID id, int before, int after) { return changeOf(hero, id, before, after); };
	// The first two effects share one aura. The second doesn't add another, ending the first
	// leaves it lit, and it goes out when the second ends as well: 1, 1, 1, 0.
	EXPECT_EQ(change(EffectID::기절, 0, 2), 1u);
	EXPECT_EQ(change(EffectID::혼절, 0, 1), 1u);
	EXPECT_EQ(change(EffectID::기절, 2, 0), 1u);
	EXPECT_EQ(change(EffectID::혼절, 1, 0), 0u);
	EXPECT_EQ(change(EffectID::보호, 0, 1), 1u);
	hero->graphic->Clear_RefEffect();
	Pass(1.2f);
	EXPECT_TRUE(hero->graphic->GetObject().GetAllBelow<Vfx_Stream>(true).empty());

	std::vector<std::size_t> glows;
	// The old count is passed as 0 each time, so what matters is the new count and whether the
	// glow is already there. It starts at 2, survives the fall to 1 and ends at 0; the 1 after
	// that is not enough to light it again.
	for(const int spells : {1, 2, 1, 0, 1})
		glows.push_back(changeOf(harkins, EffectID::주문, 0, spells));
	EXPECT_EQ(glows, (std::vector<std::size_t>{0, 1, 1, 0, 0}));

	const auto lightsOf = [](std::string_view look) {
		return FigureKind::Of(CharacterID::Scarlett_Lancer, look).auras.size();
	};
	EXPECT_EQ(lightsOf("Scarlett_Lancer_1"), lightsOf("")); // in another dress her lance glows, too

	change(EffectID::정지장, 0, 1);
	EXPECT_EQ(FigureOf(hero).MainAnimator().CurrentState(), "FrozenIdle");
}

// Fates come one after the other; what tells of the last one stays when the fight is over.
TEST_F(Figures, KeepTheLanternOfTheirFate)
{
	const Ref<Data_Character> reaper = Put(CharacterID::Scarlett_Reaper, CharacterSide::Ally, {-2, -1});
	// Waits a second first, so that a lantern that is being replaced is gone before the names are
	// gathered.
	const auto lanterns = [&] {
		Pass(1);
		std::vector<std::string> names;
		for(const Vfx_Stream *lantern : reaper->graphic->GetObject().GetAllBelow<Vfx_Stream>())
			names.push_back(lantern->GetObject().Name());
		return names;
	};
	reaper->graphic->ShowEffect(EffectID::파괴의운명, 1);
	EXPECT_EQ(lanterns(), std::vector<std::string>{"Reaper_LanternOfRuin"});
	reaper->graphic->ShowEffect(EffectID::파괴의운명, 0);
	reaper->graphic->ShowEffect(EffectID::방랑의운명, 1);
	EXPECT_EQ(lanterns(), std::vector<std::string>{"Reaper_LanternOfRoads"});
	// The same call puts out the auras of the warrior in the test before, but the lantern has to
	// outlast it.
	reaper->graphic->Clear_RefEffect();
	EXPECT_EQ(lanterns(), std::vector<std::string>{"Reaper_LanternOfRoads"});
}

// Whoever binds two lives, the hands reach for each other.
TEST_F(Figures, HoldOutTheirHandsToEachOther)
{
	// The magister stands at -4, with the other once on the right and once on the left. The hands
	// meet about the middle, -3 and then -5: the one left of it keeps scale 1 and the one right of
	// it is mirrored.
	const Ref<Data_Character> magister = Put(CharacterID::Jade_Magister, CharacterSide::Ally, {-4, -1});
	for(const float place : {-2.f, -6.f}) {
		const Ref<Data_Character> other = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {place, -1});
		magister->graphic->PlayAsSubject(Act(Type::Magister_결속, magister, other, 2).get(), {}, {});
		const auto hands = Stage::SceneRoot().GetAllBelow<Vfx_OneShot>();
		ASSERT_EQ(hands.size(), 2u);
		for(const Vfx_OneShot *hand : hands)
			EXPECT_EQ(hand->GetObject().Scale().x, hand->GetObject().Position().x < (place - 4) / 2 ? 1 : -1);
		// Gives the hands time to go. Those of the first round would otherwise be counted in the
		// second, which expects exactly two.
		Pass(3);
	}
}

// What strikes again and again comes as an action each time. Whoever still had their hands full would show nothing.
TEST_F(Figures, HaveTheirHandsFreeForTheNextStrike)
{
	const Ref<Data_Character> enemy = Put(CharacterID::KnightBoar, CharacterSide::Enemy, {4, -1});
	static constexpr struct {
		CharacterID who;
		Type strike;
		int data;
	} cases[] = {{CharacterID::Scarlett_Reaper, Type::Reaper_그림리퍼, 4},
	             {CharacterID::Iris_Engineer, Type::무차별난사, 1},
	             {CharacterID::ForestSpirit, Type::스피릿블래스트, 1}};
	for(const auto &[id, strike, data] : cases) {
		const Ref<Data_Character> who = Put(id, CharacterSide::Ally, {-2, -1});
		int landed = 0;
		who->graphic->PlayAsSubject(Act(strike, who, enemy, data).get(), [&landed] { ++landed; }, {});
		// Stops in the very frame the last datum lands, or after 3 seconds if it doesn't. The
		// check for a running sequence is strict for that reason: the hands must be free at that
		// moment and not some time later.
		for(int frame = 0; frame < 60 && landed < data; ++frame)
			Pass(0.05f);
		EXPECT_EQ(landed, data) << NameOf(strike);
		EXPECT_FALSE(FigureOf(who).AnimationSequenceExist()) << NameOf(strike);
		// The rest of the show runs out here, while the counter its callback writes to still
		// exists.
		Pass(2);
	}
}

// Each blast is the last of the flames around the spirit's head, which is missing there from then on.
TEST_F(Figures, BlowTheirFlamesOneByOne)
{
	const Ref<Data_Character> spirit = Put(CharacterID::ForestSpirit, CharacterSide::Ally, {-2, -1}),
	                          enemy = Put(CharacterID::KnightBoar, CharacterSide::Enemy, {2, -1});
	const auto flames = [&] {
		std::vector<Vec2> places;
		for(const Vfx_Stream *flame : spirit->graphic->GetObject().GetAllBelow<Vfx_Stream>())
			places.push_back(flame->GetObject().Position());
		return places;
	};
	spirit->graphic->ShowEffect(EffectID::신령불, 3);
	const std::vector<Vec2> all = flames();
	ASSERT_EQ(all.size(), 3u);
	for(const std::size_t left : {2u, 1u}) {
		// With three flames the first shot must leave from the place of all[2], the second from
		// all[1]. The bullet is looked at before time moves, so it is still where it started.
		spirit->graphic->PlayAsSubject(Act(Type::스피릿블래스트, spirit, enemy, 1).get(), {}, {});
		EXPECT_EQ(Stage::SceneRoot().GetAllBelow<Vfx_Bullet>().back()->GetObject().Position(), all[left]);
		Pass(1);
		// No rules run here to take the flame away, so the new count is shown by hand. The
		// remaining flames must keep their places, without closing up.
		spirit->graphic->ShowEffect(EffectID::신령불, static_cast<int>(left)); // what it costs
		EXPECT_EQ(flames(), std::vector(all.begin(), all.begin() + static_cast<std::ptrdiff_t>(left)));
	}
}

// The great work of the arbiter wears it out before it has done.
TEST_F(Figures, TakeTheirStandAlsoWithTheirHandsFull)
{
	const Ref<Data_Character> arbiter = Put(CharacterID::Arbiter, CharacterSide::Ally, {-2, -1}),
	                          enemy = Put(CharacterID::KnightBoar, CharacterSide::Enemy, {2, -1});
	arbiter->graphic->PlayAsSubject(Act(Type::Arbiter_새틀라이트빔, arbiter, enemy, 4).get(), {}, {});
	// The first of the four beams has landed at about 0.66 and the next is due at 0.91, so the
	// second action comes in the middle of the first.
	Pass(0.8f);
	arbiter->graphic->PlayAsSubject(Act(Type::Arbiter_비활성, arbiter, arbiter, 1).get(), {}, {});
	Pass(4);
	EXPECT_EQ(FigureOf(arbiter).MainAnimator().CurrentState(), "DisableIdle");
}

TEST_F(Figures, BringSnowWithABlizzard)
{
	Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
	const Object &snow = *engine::Instantiate("Environment").Find("Blizzard");
	const Ref<Data_Character> mage = Put(CharacterID::Jade_ArchMage, CharacterSide::Ally, {-2, -1});
	EXPECT_FALSE(snow.IsActive());
	mage->graphic->PlayAsSubject(Act(Type::ArchMage_블리자드, mage, mage, 1).get(), {}, {});
	Pass(0.6f);
	EXPECT_TRUE(snow.IsActive());
	// The current scene and its listeners are global and would outlast this test, so both are set
	// back.
	Global_SceneManager::RegisterCurrentScene(SceneType::Entry);
	Global_UIEventSystem::Clear_SceneLocalUIEvent();
}

TEST_F(Figures, LeaveOnceTheyHaveBurntAway)
{
	const Ref<Data_Character> enemy = Put(CharacterID::Mushroam, CharacterSide::Enemy, {2, -1});
	int gone = 0;
	enemy->graphic->onDestroy = [&gone] { ++gone; };
	// Dying twice must not make the figure leave twice: the counter is still 0 after 0.9 seconds
	// and exactly 1 after 1.3.
	for(int i = 0; i < 2; ++i)
		enemy->graphic->PlayAsSubject(Act(Type::사망, enemy, enemy, 0).get(), {}, {});
	Pass(0.9f);
	EXPECT_EQ(gone, 0);
	Pass(0.4f);
	EXPECT_EQ(gone, 1);
}

// Whoever has fallen lies there until nothing is left, and whoever has run off the field doesn't stand there again.
TEST_F(Figures, AreNotSeenUprightOnceTheyHaveFallenOrLeft)
{
	// What has been seen of one figure so far. The flags stay set once they are: first that it was
	// down or away, then that it was upright or back in view after that.
	struct End {
		std::string name;
		Ref<Data_Character> who;
		bool isDown = false, isAway = false, rises = false, returns = false;
	};
	std::vector<End> ends;
	for(const FigureKind *kind : FigureKind::All())
		for(const Type type : {Type::사망, Type::도망})
			if(!kind->who.empty()) {
				const Ref<Data_Character> who = Put(kind->who.front(), CharacterSide::Enemy, {2, -1});
				who->graphic->PlayAsSubject(Act(type, who, who, 0).get(), {}, {});
				ends.push_back({std::string(NameOf(kind->who.front())) + " " + std::string(NameOf(type)), who});
			}
	const Ref<Data_Character> harkins = Put(CharacterID::Harkins, CharacterSide::Enemy, {2, -1});
	ends.push_back({"the true Harkins", harkins});
	FigureOf(harkins).MainAnimator().SetBool("True", true);
	harkins->graphic->PlayCue("TDie");

	for(float now = 0; now < 7; now += 0.05f) {
		Pass(0.05f);
		// The window is wider than a step of 0.05, so rounding can't make the loop miss it. The
		// cue may be given in two frames running.
		if(now > 4 && now < 4.06f)
			harkins->graphic->PlayCue("Vanish");
		for(End &each : ends) {
			const engine::Sprite *body =
			    each.who->graphic ? FigureOf(each.who).MainAnimator().GetObject().Find("Graphic")->Get<engine::Sprite>()
			                      : nullptr;
			// A body that is gone, switched off or almost dissolved can't be seen, so how it
			// stands doesn't matter.
			if(!body || !body->GetObject().IsActive() || body->dissolve > 0.95f)
				continue;
			const engine::Affine place = body->GetObject().World();
			// The sine of the body's lean, whichever way it falls: 0 when upright, 1 when lying
			// flat.
			const float tilt = std::abs(place.y.x) / place.y.Length();
			// The limits are set apart on purpose. A body is down beyond 0.9, about 64 degrees,
			// and has risen again below 0.5, which is 30 degrees, so swaying in between counts as
			// neither. Leaving the field works alike, with 10 and 9.
			each.rises = each.rises || (each.isDown && tilt < 0.5f);
			each.returns = each.returns || (each.isAway && std::abs(place.origin.x) < 9);
			each.isDown = each.isDown || tilt > 0.9f;
			each.isAway = each.isAway || std::abs(place.origin.x) > 10;
		}
	}
	// Without these counts the checks below would also pass if nobody had fallen or run.
	EXPECT_GT(std::ranges::count_if(ends, &End::isDown), 20);
	EXPECT_GT(std::ranges::count_if(ends, &End::isAway), 5);
	for(const End &each : ends) {
		EXPECT_FALSE(each.rises) << each.name;
		EXPECT_FALSE(each.returns) << each.name;
	}
}

// A hologram that is switched on again before it has faded away stays.
TEST_F(Figures, ComeBackWhileTheyFade)
{
	const Ref<Data_Character> ghost = Put(CharacterID::HologramHarkins, CharacterSide::Enemy, {2, -1});
	ghost->graphic->PlayCue("Off");
	Pass(0.5f);
	ghost->graphic->PlayCue("On");
	// Longer than the 1.2 seconds in which a fade is over further down, so a switching off that
	// was still pending would have shown by now.
	Pass(2);
	EXPECT_TRUE(ghost->graphic->GetObject().IsActive());
	ghost->graphic->PlayCue("Off");
	Pass(1.2f);
	EXPECT_FALSE(ghost->graphic->GetObject().IsActive());
}

// A record that is nearly erased.
TEST_F(Figures, TurnRedAsHolograms)
{
	for(const CharacterID id : {CharacterID::HologramCroydon, CharacterID::HologramHarkins}) {
		const Ref<Data_Character> ghost = Put(id, CharacterSide::Enemy, {2, -1});
		ghost->graphic->PlayCue("Red");
		EXPECT_EQ(ghost->graphic->Appearance(), std::string(NameOf(id)) + "/1");
	}
}

TEST_F(Figures, StandOnRedFeetOnlyToFight)
{
	bool &isPeace = Master_Combat::CombatInstance::_전투없이평화적으로끝남;
	// Set before the figure is put up, so that it is loaded in peace. The flag is global, and its
	// old value comes back at the end.
	const bool before = std::exchange(isPeace, true);
	const Ref<Data_Character> elf = Put(CharacterID::Elf_Wanderer, CharacterSide::Enemy, {2, -1});
	const auto foot = [&elf] {
		return FigureOf(elf).MainAnimator().GetObject().Find("Foot")->Get<engine::Sprite>()->PicturePath();
	};
	EXPECT_EQ(foot(), "Figure/Foot/Neutral");
	isPeace = false;
	// The foot is checked after the direction has been set anew, since the flag changed when the
	// figure was already standing.
	elf->graphic->SetDirection(CharacterSide::Enemy);
	EXPECT_EQ(foot(), "Figure/Foot/Enemy");
	isPeace = before;
}

// Her good and evil signs belong to her, whatever she wears.
TEST_F(Figures, KeepTheirSignsInOtherClothes)
{
	// The hook that picks the skin answers 0 while the figure is loaded and is put back right
	// away, so the figure has to keep the look it was loaded with.
	const auto usual = std::exchange(Global_ResourceLoader::currentSkin, [](CharacterID) { return 0; });
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1});
	Global_ResourceLoader::currentSkin = usual;
	EXPECT_EQ(hero->graphic->Appearance(), "Scarlett_Warrior_0");
	EXPECT_TRUE(FigureOf(hero).MainAnimator().GetObject().Find("Graphic/Good"));
}

// The eye of a replica gathers light, shines, and goes out.
TEST_F(Figures, LightTheirEyesBeforeTheyShoot)
{
	const Ref<Data_Character> replica = Put(CharacterID::SlayerReplica, CharacterSide::Enemy, {2, -1}),
	                          hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1});
	const engine::Animator &eyes =
	    *FigureOf(replica).MainAnimator().GetObject().Find("Graphic/Eyes")->Get<engine::Animator>();
	replica->graphic->PlayAsSubject(Act(Type::SlayerReplica_마나레이저, replica, hero, 1).get(), {}, {});
	std::vector<std::string> states;
	// Looks at the eyes once a frame for 1.5 seconds and notes a state when it differs from the
	// last one, so the list shows the order of states and not how long they took.
	for(int i = 0; i < 30; ++i) {
		Pass(0.05f);
		if(states.empty() || states.back() != eyes.CurrentState())
			states.push_back(eyes.CurrentState());
	}
	EXPECT_EQ(states, (std::vector<std::string>{"Loading", "On", "Off"}));
}

// Items and effects act without a figure of their own.
TEST_F(Figures, AreNotNeededByItemsAndEffects)
{
	std::string errors;
	// Gathers whatever is logged above plain information. The test ends by demanding that there
	// was nothing.
	const auto ear = engine::ListenToLog([&errors](engine::LogLevel level, std::string_view line) {
		if(level != engine::LogLevel::Info)
			errors += std::string(line) + "\n";
	});
	const Ref<Data_Character> hero = Put(CharacterID::Scarlett_Warrior, CharacterSide::Ally, {-2, -1}),
	                          enemy = Put(CharacterID::Mushroam, CharacterSide::Enemy, {2, -1});
	std::vector<ActiveEntity::Node> actions;
	static const ConsumableRow nothing{};
	const Ref<Consumable> scroll = new Consumable(nothing);
	// Walks through the enumerators by number, so whatever is declared between these two is played
	// as an item. Their order in the enum matters here.
	for(int type = static_cast<int>(Type::Scroll_불화살); type <= static_cast<int>(Type::만드라고라); ++type)
		actions.push_back(ActiveEntity::Create(static_cast<Type>(type), scroll.get(), enemy.get()));
	for(const auto &[id, type] : {std::pair{EffectID::출혈, Type::DataOnly},
	                              {EffectID::화상, Type::DataOnly},
	                              {EffectID::뇌전, Type::Effect_뇌전},
	                              {EffectID::폭탄, Type::폭탄터짐},
	                              {EffectID::폭탄, Type::폭탄이동},
	                              {EffectID::전도체, Type::DataOnly}})
		actions.push_back(ActiveEntity::Create(type, Effect::GetNewEffect(id, 1).get(), enemy.get(), hero.get()));

	for(const ActiveEntity::Node &action : actions) {
		// Two data, an abstract event and a damage of 3, which is why two landings are expected
		// below. Just the first of them has a sub-entity.
		action->Add추상이벤트()->Add커스텀데이터(DataEntity::피해량(3));
		action->AddSubEntity(ActiveEntity::Create(hero.get(), enemy.get()), 0);
		int landed = 0, ended = 0;
		// Goes straight to the pool that the fixture has set up, as neither a scroll nor an effect
		// has a figure to play the action.
		Global_VfxPool::Instance->ShowVfxAsSubject(
		    action.get(), [&] { ++landed; }, [&] { ++ended; });
		Pass(3);
		EXPECT_TRUE(landed == 2 && ended == 1) << NameOf(action->type) << " " << landed << " " << ended;
	}
	EXPECT_EQ(errors, "");
}
