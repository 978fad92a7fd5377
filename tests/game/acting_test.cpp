// Every item and every skill as they are seen, done by every kind of figure that can learn them: a blow lands when
// something strikes, whoever is hit flinches, and what flies and flashes does so where they are. To see what happens,
// and when:
//
//     TELL=1 PART="Scarlett_Reaper Lancer_투창" build/quick/test_game --gtest_filter=*Acting*
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/companion_lines.h"
#include "campaign/hero_classes.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/enum_names.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/resource_loader.h"
#include "core/tables/rows.h"
#include "engine/animator.h"
#include "game/rehearsal.h"
#include "game/screens.h"
#include "items/consumable.h"
#include "items/skill_book.h"
#include "presentation/effects/effect_objects.h"
#include "presentation/effects/vfx_pool.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "skills/skill_set.h"

#include <cstdio>
#include <cstdlib>
#include <set>

using Fight = Master_Combat::CombatInstance;

namespace {

// Seconds between two looks at the stage. The moment with index i belongs to the time i * frame.
constexpr float frame = 0.05f;
constexpr float unnoticed = 0.16f; // so much later is still together

struct Actor {
	std::string name;
	Ref<Data_Character> who;
	bool isFoe; // of the one who acts
	// Where the figure stood, along x, before anything began.
	float home = 0;
	// The last value heard of, so that a loss can be told from a gain. It has to match what Watch
	// sets.
	int life = 1000;
	bool isAimedAt = false;
	std::vector<float> blows = {}; // when they land
	struct Moment {
		std::string state;
		float place;
	};
	std::vector<Moment> moments = {}; // frame by frame

	// Takes the nearest frame: 0.12 / 0.05 + 0.5 = 2.9 gives index 2. A time after the end gives
	// the last moment. Time must not be negative, and there has to be at least one moment.
	const Moment &At(float time) const
	{
		return moments.at(std::min(static_cast<std::size_t>(time / frame + 0.5f), moments.size() - 1));
	}
};

// Something that flies or flashes. What flies counts where and when it arrives.
struct Picture {
	// Weak, because the record is kept after the effect itself is gone.
	engine::Weak<Object> object;
	std::string name;
	enum Kind { Flash, Stream, Bullet } kind;
	// When it was first seen, when a bullet was last seen moving, and when it was last seen at
	// all.
	float begins, arrives, ends;
	// Follows a bullet to its last place; for the others it remains where they were first seen.
	Vec2 place;

	float Strikes() const { return kind == Bullet ? arrives : begins; }
	// Less than 1 apart along x, when it strikes, 0.3 seconds later or one frame before. Height
	// doesn't matter.
	bool IsOver(const Actor &actor) const
	{
		const auto isAt = [&](float time) { return std::abs(place.x - actor.At(time).place) < 1; };
		return isAt(Strikes()) || isAt(Strikes() + 0.3f) ||
		       isAt(std::max(Strikes() - frame, 0.f)); // who may be on the way
	}
};

// What was seen of one skill or item. Watch adds to it once a frame, Judge compares it all when
// the action is over and turns what doesn't fit into faults, and Tell writes it down for a reader.
struct Performance {
	std::vector<Actor> cast; // who acts comes first
	std::vector<Picture> pictures;
	std::vector<std::string> faults;
	float now = 0;

	void Watch();
	void LookBelow(Object &parent);
	void Judge();
	std::string Tell() const;

	// The same fault in several blows is told once.
	void Blame(const std::string &fault)
	{
		if(std::ranges::find(faults, fault) == faults.end())
			faults.push_back(fault);
	}
};

// Looks at the direct children only. The first sight of an effect makes a record and later ones
// prolong it, so calling this every frame gives its time on stage.
void Performance::LookBelow(Object &parent)
{
	for(const auto &child : parent.Children()) {
		const Vfx_Base *effect = child->IsActive() ? child->Get<Vfx_Base>() : nullptr;
		const bool isFlash = dynamic_cast<const Vfx_OneShot *>(effect),
		           isBullet = dynamic_cast<const Vfx_Bullet *>(effect);
		if(!isFlash && !isBullet && !dynamic_cast<const Vfx_Stream *>(effect))
			continue;
		const Vec2 place = child->Position();
		const auto known =
		    std::ranges::find(pictures, child.get(), [](const Picture &each) { return each.object.Get(); });
		if(known == pictures.end()) {
			pictures.push_back({child.get(), child->Name(),
			                    isFlash    ? Picture::Flash
			                    : isBullet ? Picture::Bullet
			                               : Picture::Stream,
			                    now, now, now, place});
			continue;
		}
		known->ends = now;
		// Shorter steps than 0.01 count as standing still, so the last real movement is the
		// arrival.
		if(isBullet && (known->place - place).SquaredLength() > 1e-4f) {
			known->place = place;
			known->arrives = now;
		}
	}
}

void Performance::Watch()
{
	LookBelow(*Stage::SceneRoot().Find("VFX"));
	// Some effects hang on the figures instead of lying below VFX, so both places are searched.
	for(Actor &each : cast)
		if(const Graphic_Character *figure = Graphic_Character::Of(each.who.get())) {
			LookBelow(figure->GetObject());
			each.moments.push_back({figure->MainAnimator().CurrentState(), figure->GetObject().Position().x});
		} else {
			// A moment is added all the same, or the indexes would no longer fit the time. The
			// place is far from everything, so nothing seems to lie over the missing figure.
			each.moments.push_back({"Gone", 99});
		}
}

// Has to come after the last Watch, as it looks ahead from each blow. It also removes the pictures
// that belong to any blow, so Tell doesn't show them if it is called afterwards.
void Performance::Judge()
{
	std::erase_if(pictures,
	              [](const Picture &each) { return each.name == "Hit" || each.name == "Blocked"; }); // of any blow
	const Actor &self = cast.front();
	// The third foe is last in the cast, and the sign of its home tells on which side the foes
	// stand.
	const float middle = cast.back().home > 0 ? 4.4f : -4.4f; // of the foes
	const auto isLarge = [&](const Picture &each) {           // and strikes all of them, as long as it is there
		return std::abs(each.place.x - middle) < 0.5f || std::abs(each.place.x) < 0.5f;
	};
	const auto isHit = [](const Actor &each) { return each.isFoe && !each.blows.empty(); };
	const auto isHitAt = [](const Actor &each, float time, float within = 0.3f) {
		return each.isFoe &&
		       std::ranges::any_of(each.blows, [&](float blow) { return std::abs(blow - time) < within; });
	};
	for(const Picture &each : pictures) {
		// The actor has gone to strike, yet a flash appears where it came from just as somebody is
		// hit: it was probably tied to the wrong place.
		const bool isAway = std::abs(self.At(each.begins).place - self.home) > 1.5f;
		if(each.kind == Picture::Flash && isAway && std::abs(each.place.x - self.home) < 0.5f &&
		   std::ranges::any_of(cast, [&](const Actor &other) { return isHitAt(other, each.begins, 0.1f); }))
			Blame(each.name + " stays at home");
	}
	for(const Actor &victim : cast) {
		if(&victim == &self)
			continue;
		for(const float blow : victim.blows) {
			// One of the two frames after the blow has to show something other than Idle; with a
			// blow at 1.00 these are 1.05 and 1.10.
			if(victim.At(blow + frame).state.ends_with("Idle") && victim.At(blow + 2 * frame).state.ends_with("Idle"))
				Blame(victim.name + " doesn't flinch");
			const float striker = self.At(blow).place;
			// The actor has left its home and stands less than 3.2 from the home of somebody who
			// is aimed at or hit at about the same time. That also explains blows to those beside
			// the target.
			const bool isStruck = // by who stands before them
			    std::abs(striker - self.home) > 0.7f && std::ranges::any_of(cast, [&](const Actor &each) {
				    return (each.isAimedAt || isHitAt(each, blow)) &&
				           std::abs(striker - each.home) < 3.2f; // and who is behind
			    });
			// A picture explains one blow to a victim, not a later one. With blows at 1.00 and
			// 1.30, a flash at 1.00 is used up by the first, since 1.00 is earlier than 1.30 -
			// 0.16.
			const auto hasStruck = [&](const Picture &each) { // an earlier blow; a rain goes on
				return each.kind != Picture::Stream && !each.name.ends_with("Drops") &&
				       std::ranges::any_of(victim.blows, [&](float earlier) {
					       return earlier < blow - unnoticed && each.Strikes() <= earlier;
				       });
			};
			const bool isShot = std::ranges::any_of(pictures, [&](const Picture &each) {
				// Positive if the picture came before the blow. Up to 0.16 after it still passes
				// as together.
				const float early = blow - each.Strikes();
				if(hasStruck(each))
					return false;
				// A large picture covers all the foes, but reaches the actor's friend only from
				// the middle of the stage.
				const bool isOverAll = isLarge(each) && (victim.isFoe || std::abs(each.place.x) < 0.5f);
				// Something large may work for as long as it is seen, so here its end counts and
				// not how long ago it began.
				if(isOverAll && each.kind != Picture::Bullet)
					return early > -unnoticed && each.ends >= blow - 0.3f;
				// For a blow at 1.00, a bullet that arrived at 0.85 explains it and one from 0.75
				// doesn't; a flash may be from 0.70.
				return each.IsOver(victim) && early > -unnoticed &&
				       early < (each.kind == Picture::Bullet ? 0.21f : 0.36f);
			});
			if(!isStruck && !isShot)
				Blame("nothing strikes " + victim.name);
		}
		for(const Picture &each : pictures) {
			// Pictures that also lie over the actor are left out, as they may belong to the actor.
			if(!victim.isFoe || each.kind == Picture::Stream || each.IsOver(self) || !each.IsOver(victim))
				continue;
			// Only if somebody else was hit and the picture lies over none of those. An action
			// that hits nobody may show what it likes.
			if(!isHit(victim) && !isLarge(each) && std::ranges::any_of(cast, isHit) &&
			   std::ranges::none_of(cast, [&](const Actor &other) { return isHit(other) && each.IsOver(other); }))
				Blame(each.name + " lies over " + victim.name + ", who isn't hit");
			// Measured from the last blow, so a picture between two blows isn't late.
			if(isHit(victim) && each.Strikes() > victim.blows.back() + unnoticed)
				Blame(each.name + " comes late to " + victim.name);
		}
	}
}

std::string Performance::Tell() const
{
	std::string text;
	// Longer lines are cut at 199 characters.
	const auto add = [&](auto... words) {
		char line[200];
		std::snprintf(line, sizeof line, words...);
		text += line;
	};
	for(const Picture &each : pictures)
		add("    %.2f-%.2f %s at %.1f %.1f, arrives %.2f\n", each.begins, each.ends, each.name.c_str(), each.place.x,
		    each.place.y, each.arrives);
	for(const Actor &each : cast) {
		add("    %s at home at %.1f", each.name.c_str(), each.home);
		for(const float blow : each.blows)
			add(", hit %.2f", blow);
		// Begins with the resting state, so only changes are written.
		std::string last = "Idle";
		for(std::size_t i = 0; i < each.moments.size(); ++i)
			if(each.moments[i].state != last) {
				last = each.moments[i].state;
				add(", %.2f %s at %.1f", static_cast<float>(i) * frame, last.c_str(), each.moments[i].place);
			}
		text += '\n';
	}
	return text;
}

struct Acting : Screens {
	Acting()
	{
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_CampaignData::월드::SetCurrentCombatSet(
		    new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
		engine::Instantiate("Combat/Field");
		Fight::Init();
		Global_GraphicInterpreter::SetInstant(false);
	}

	// The part of a hero's name before the underscore, so Scarlett_Reaper belongs to Scarlett. A
	// hero class counts as such even if its row is also a companion's.
	static std::string GroupOf(const CharacterRow &row)
	{
		const std::string name(NameOf(row.id));
		return HeroClass::Find(row.id) ? name.substr(0, name.find('_')) : row.companion ? "Companions" : "Others";
	}
	static std::set<SkillID> SkillsOf(CharacterID who);
	static bool IsWanted(const std::string &name);
	Data_Character &Enter(CharacterID who);
	using Use = std::function<void(Data_CombatTarget *aim)>;
	void Watch(const std::string &name, ICombatTargetSelectable &what, const Use &use);
	void Play(CharacterID who, SkillID id);

	// Set by Enter, which therefore has to be called before Watch.
	std::string us, them; // the sides by their letters
};
struct ActingBy : Acting, testing::WithParamInterface<const char *> {};

// Gathers from the classes on the way to this one, the skill sets, the character's table and the
// books it can read. A set, because the same skill may come from several of them.
std::set<SkillID> Acting::SkillsOf(CharacterID who)
{
	std::set<SkillID> skills;
	const auto add = [&](const std::vector<SkillRange> &ranges) {
		for(const SkillRange &range : ranges)
			for(int id = static_cast<int>(range.first); id <= static_cast<int>(range.last); ++id)
				skills.insert(static_cast<SkillID>(id));
	};
	for(const CharacterID stage : HeroClass::WayTo(who))
		add(HeroClass::Find(stage)->skills);
	add(Global_SkillSetLoader::SkillsOf(who));
	if(const CharacterTableData *data = pack.GetTableData(who))
		skills.insert(data->unitskills.begin(), data->unitskills.end());
	// Made only to ask the books whether they suit this character.
	const Ref<Data_Character> reader = new Data_Character(*Members<CharacterRow>::Find(who));
	if(HeroClass::Find(who) || CompanionLine::Of(who))
		for(const ConsumableRow *book : Members<ConsumableRow>::List())
			if(const auto skill = SkillBook::Taught(book->id);
			   skill && SkillBook::is적성에맞음(reader.get(), *book->suits))
				skills.insert(*skill);
	// A range may run over numbers without a skill, and a row without build has nothing to play.
	std::erase_if(skills, [](SkillID id) {
		const SkillRow *row = Members<SkillRow>::Find(id);
		return !row || !row->build;
	});
	return skills;
}

// The actor in the middle, behind a friend, and three to be hit.
Data_Character &Acting::Enter(CharacterID who)
{
	const CharacterRow &row = *Members<CharacterRow>::Find(who);
	const bool isAlly = row.playedByUser || row.companion;
	us = isAlly ? "a" : "e", them = isAlly ? "e" : "a";
	Data_Character &self = Rehearsal::Put(us + "1", who);
	for(const std::string &place : {us + "0", them + "0", them + "1", them + "2"})
		Rehearsal::Put(place, CharacterID::Popo);
	// The rest of the fight is to treat the actor as the one whose turn it is to act.
	Fight::_focusedCharacter = &self;
	for(const auto &means : {row.cost, row.secondaryCost})
		if(means)
			Rehearsal::Give(us + "1", *means, 12); // enough for more than one wave
	// Effects left from an earlier action or from putting the figures there would be taken for
	// part of this one.
	for(const auto &effect : Stage::SceneRoot().Find("VFX")->Children())
		effect->Destroy();
	// Half a second, so that the homes Watch notes are where the figures come to rest.
	for(int i = 0; i < 10; ++i) // until they stand there
		Stage::Advance(frame);
	return self;
}

void Acting::Watch(const std::string &name, ICombatTargetSelectable &what, const Use &use)
{
	Performance play;
	// Judge relies on this order: the actor is first and a foe is last.
	for(const auto &[part, place] : {std::pair{"the actor", us + "1"},
	                                 {"the friend", us + "0"},
	                                 {"the first foe", them + "0"},
	                                 {"the second foe", them + "1"},
	                                 {"the third foe", them + "2"}}) {
		Data_Character &each = Rehearsal::At(place);
		// Before the listener is registered, so that setting the life isn't counted as a blow.
		each.SetHP(1000);
		play.cast.push_back({part, &each, place.starts_with(them), each.graphic->GetObject().Position().x});
	}
	Object &ear = Object::Create("Ear");
	UI::Register_UIEvent(UIEventID::Combat_On생명력변동, &ear, [&](Data_Character *victim, int life, int) {
		// Only a loss is a blow: 1000 to 940 counts, 940 to 1000 doesn't, but it is remembered for
		// the next comparison.
		for(Actor &each : play.cast)
			if(each.who.get() == victim && std::exchange(each.life, life) > life)
				each.blows.push_back(play.now);
	});

	std::vector<Ref<Data_CombatTarget>> targets = what.GetSelectConstraint().Targets(play.cast.front().who.get());
	if(targets.empty()) // it wants somebody who is prepared for it
		targets.push_back(new Data_CombatTarget(&Rehearsal::At(them + "1")));
	// The middle one: the second of three, the second of two, or the only one.
	const Ref<Data_CombatTarget> aim = targets[targets.size() / 2];
	// Stays false for everybody if the aim has no single target or is on the actor's own side.
	for(Actor &each : play.cast)
		each.isAimedAt = each.isFoe && each.who.get() == aim->singleTarget;
	use(aim.get());

	constexpr int wayHome = 5; // frames
	// Ends after five quiet frames in a row, a quarter of a second, or after 12 seconds. One busy
	// frame starts the count again, so a short pause within an action doesn't end it.
	for(int calm = 0; calm < wayHome && play.now < 12; play.now += frame) {
		Stage::Advance(frame);
		play.Watch();
		calm = Global_GraphicInterpreter::IsBusy() ? 0 : calm + 1;
	}
	// The listener holds references to what lives in this method, so its owner has to go before
	// the method returns.
	ear.Destroy();
	if(Global_GraphicInterpreter::IsBusy())
		play.Blame("it never ends");
	play.Judge();
	if(std::getenv("TELL"))
		std::printf("%s\n%s", name.c_str(), play.Tell().c_str());
	for(const std::string &fault : play.faults)
		ADD_FAILURE() << name << ": " << fault;
	// Takes the errors away while comparing them, so that they aren't blamed on the next skill as
	// well.
	EXPECT_EQ(std::exchange(errors, {}), "") << name;
}

// Enter puts a fresh figure in place, so the skill is learned after it.
void Acting::Play(CharacterID who, SkillID id)
{
	Data_Character &self = Enter(who);
	Data_Skill &skill = Rehearsal::Learn(self, id);
	Watch(std::string(NameOf(who)) + " " + std::string(NameOf(id)), skill,
	      [&](Data_CombatTarget *aim) { self.HandleAction(&skill, aim, false); });
}

// Without PART everything is wanted. The part may reach over the space between character and
// skill.
bool Acting::IsWanted(const std::string &name)
{
	const char *part = std::getenv("PART");
	return !part || name.find(part) != name.npos;
}

}

TEST_P(ActingBy, ShowsWhatEverySkillDoes)
{
	std::set<std::pair<const FigureKind *, SkillID>> played; // those who share their animations are seen once
	for(const CharacterRow *row : Members<CharacterRow>::List()) {
		if(GroupOf(*row) != GetParam())
			continue;
		const HeroClass *heroClass = HeroClass::Find(row->id);
		// Held only while this class plays and taken away below, so it can't change what the next
		// one does.
		if(heroClass && heroClass->artifact)
			Global_CampaignData::유물::AddNew유물(*heroClass->artifact);
		// The plus turns each lambda into a plain function pointer; without it the two would be of
		// different types and couldn't share a list.
		for(int (*const skin)(CharacterID) : {+[](CharacterID) { return 0; }, +[](CharacterID) { return 1; }}) {
			const StandIn clothes(Global_ResourceLoader::currentSkin, skin);
			const std::string who(NameOf(row->id));
			const FigureKind &kind = FigureKind::Of(row->id, who + "_" + std::to_string(skin(row->id)));
			for(const SkillID skill : SkillsOf(row->id)) {
				// The name is asked first, so a skill that isn't wanted isn't noted as played.
				if(IsWanted(who + " " + std::string(NameOf(skill))) && played.insert({&kind, skill}).second)
					Play(row->id, skill);
			}
		}
		if(heroClass && heroClass->artifact)
			Global_CampaignData::유물::Remove유물(*heroClass->artifact);
	}
}
// These have to match what GroupOf returns. A hero with a new first name is played by nobody until
// it is added here.
INSTANTIATE_TEST_SUITE_P(Acting, ActingBy, testing::Values("Scarlett", "Jade", "Iris", "Companions", "Others"));

TEST_F(Acting, ShowsWhatEveryItemDoes)
{
	// Items with suits are left out here, because those are the books whose skills the other test
	// plays.
	for(const ConsumableRow *row : Members<ConsumableRow>::List())
		if(const std::string name(NameOf(row->id)); row->onCombat && !row->suits && IsWanted(name)) {
			// The cast is put up anew for each item, so that none meets what the one before it has
			// left.
			Enter(CharacterID::Scarlett_Warrior);
			const Ref<Consumable> item = Consumable::Create(row->id);
			if(!row->refusal || row->refusal(*item).empty()) // tents are for camps
				Watch(name, *item, [&](Data_CombatTarget *aim) { item->CallAffectOnCombat(aim); });
		}
}
