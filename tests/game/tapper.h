// Somebody who looks at which screens are open and taps what a person would: the dice, a card and whom it is for, an
// answer, a reward, the way out of a shop. Only what would feel the finger is tapped, so a screen that lies over
// another one, or that forgets to leave, is found out.
//
//     Tapper tapper;
//     tapper.PlayUntil([] { return Global_CampaignData::월드::CurrentFloor() == 2; });
#pragma once

#include "core/time_scale.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/pointer.h"
#include "game/screens.h"
#include "rules/tactics.h"
#include "run/combat.h"
#include "skills/skill.h"
#include "skills/skill_set.h"
#include "ui/hud/skill_button.h"

#include <cstdio>
#include <cstdlib>
#include <random>

class Tapper {
public:
	explicit Tapper(unsigned taste = 0) : taste(taste) {}

	// What is tapped as soon as it shows, by the way to its place; or the words of an answer.
	std::vector<std::string> wishes;

	// Fails and says what stands there when nothing has changed for a minute, or when it takes too long.
	template <class Condition> void PlayUntil(const Condition &isReached, float minutes = 60)
	{
		int idle = 0;
		for(int turn = 0; !isReached(); ++turn) {
			if(turn * beat > minutes * 60 || idle * beat > 60)
				throw std::runtime_error((idle * beat > 60 ? "nothing can be tapped: " : "it takes too long: ") +
				                         WhatStandsThere());
			idle = Act() ? 0 : idle + 1;
			WaitSeconds(beat);
		}
	}

	// Says whether there was something to do.
	bool Act()
	{
		if(Screens::IsCovered())
			return false;
		if(TapOn(Reach(FindWish())) || TapPopup())
			return true;
		if(FindWish())
			return false; // it is still on its way
		return TapLesson() || TapCamp() || TapTalk() || TapReward() || TapEvent() || TapFight() || TapBoard();
	}

	static bool CanTap(const std::string &path) { return !Screens::IsCovered() && Reach(path); }

	std::string WhatStandsThere() const
	{
		std::string names = Global_SceneManager::CurrentScene() == SceneType::Combat ? "in a fight" : "on the board";
		for(engine::Button *button : AllButtons())
			names += "\n  " + PathOf(button->GetObject()) + (Reach(&button->GetObject()) ? "" : " (covered)");
		return names;
	}

protected:
	// --- what can be tapped

	// The same object, if a finger on its middle would be felt by it.
	static Object *Reach(Object *object)
	{
		const engine::Button *button = object ? object->Get<engine::Button>() : nullptr;
		if(!object || !engine::IsUsable(*object) || (button && !button->IsInteractable()))
			return nullptr;
		const std::vector<engine::Graphic *> hits = engine::Pointer::HitsAt(player::PlaceOf(*object));
		for(const Object *each = hits.empty() ? nullptr : &hits.front()->GetObject(); each; each = each->Parent())
			if(each == object)
				return object;
		return nullptr;
	}
	static Object *Reach(const std::string &path) { return Reach(Screens::Find(path)); }
	static bool TapOn(Object *object)
	{
		if(!object)
			return false;
		if(std::getenv("TELL")) {
			const engine::Label *label = object->GetBelow<engine::Label>();
			std::fprintf(stderr, "%6.1f s  %s  %s\n", engine::Time::Now(), PathOf(*object).c_str(),
			             label ? label->GetText().c_str() : "");
		}
		Tap(*object);
		return true;
	}
	static bool TapFirst(std::initializer_list<const char *> paths)
	{
		return std::ranges::any_of(paths, [](const char *path) { return TapOn(Reach(path)); });
	}
	bool TapAny(const std::vector<Object *> &objects)
	{
		return !objects.empty() && TapOn(objects[taste() % objects.size()]);
	}

	static std::vector<engine::Button *> ButtonsBelow(Object *object)
	{
		std::vector<engine::Button *> buttons;
		if(object)
			for(engine::Button *button : object->GetAllBelow<engine::Button>())
				if(button->GetObject().IsActive() && !button->GetObject().IsOver() && button->IsInteractable())
					buttons.push_back(button);
		return buttons;
	}
	static std::vector<engine::Button *> AllButtons()
	{
		std::vector<engine::Button *> all = ButtonsBelow(&Stage::SceneRoot());
		for(engine::Button *button : ButtonsBelow(&Stage::KeptRoot()))
			all.push_back(button);
		return all;
	}
	static std::vector<Object *> ReachableBelow(const std::string &path)
	{
		std::vector<Object *> objects;
		for(engine::Button *button : ButtonsBelow(Screens::Find(path)))
			if(Object *object = Reach(&button->GetObject()))
				objects.push_back(object);
		return objects;
	}
	static std::string PathOf(const Object &object)
	{
		return (object.Parent() && object.Parent()->Parent() ? PathOf(*object.Parent()) + "/" : "") + object.Name();
	}

private:
	static constexpr float beat = 0.25f; // between taps

	// --- screen by screen

	Object *FindWish() const
	{
		for(const std::string &wish : wishes) {
			if(Object *found = Screens::Find(wish))
				return found;
			for(engine::Button *button : AllButtons())
				for(engine::Label *label : button->GetObject().GetAllBelow<engine::Label>())
					if(label->GetText() == wish)
						return &button->GetObject();
		}
		return nullptr;
	}

	static bool TapPopup()
	{
		return TapFirst({"YesNoPanel/Answers/Yes", "NoticePanel/Okay", "MiniGuide/Okay", "Guide/Next", "Guide/Okay",
		                 "FullBag/Answers/Cancel", "Score/Panel/Confirm", "Ending/Next", "LastQuestions/Answer",
		                 "LastQuestions/Next", "FullParty/Cancel", "CutScene/Next", "Become", "ClassUpgrade/Side0/Look",
		                 "SelectWorldTarget/SelectWorldTarget/Cancel"});
	}

	bool TapLesson()
	{
		if(Screens::Find("Lesson/Pointing/Hold")) {
			player::Press(*Screens::Find("Lesson/Pointing"));
			WaitSeconds(1.2f);
			player::Release();
			return true;
		}
		return TapFirst({"Lesson/Next"}) || TapAny(ReachableBelow("Lesson/Blocker"));
	}

	bool TapCamp()
	{
		if(Screens::Find("Feast"))
			return Screens::Find("Feast/Camp/About/Lines/FoodText")
			           ? TapFirst({"Feast/Camp/Feast"})
			           : TapAny(ReachableBelow("Feast/Camp/Food")) || TapFirst({"Feast/Camp/Starve"});
		if(Screens::Find("Rest"))
			return TapAny(ReachableBelow("Rest"));
		return false;
	}

	bool TapTalk()
	{
		return TapFirst({"Trade/Trade/End", "Password/Board/Enter"}) || TapAny(ReachableBelow("BattleEvent")) ||
		       TapAny(ReachableBelow("Talk/Talk/Choices")) || TapFirst({"Talk/Talk/Hurry"});
	}

	bool TapReward()
	{
		return TapFirst({"Choice/Select", "Reward/Pivot/Panel/Cards/Pack/Open", "Reward/Pivot/TakeAll"}) ||
		       (Screens::Find("Choice") && TapFirst({"Pack/Left", "Pack/Middle", "Pack/Right"}));
	}

	bool TapEvent()
	{
		return TapAny(ReachableBelow("RandomEvent/Choices")) || TapFirst({"RandomEvent/Skip", "Shop/Buttons/Leave"});
	}

	// As fast as the game goes, and with the tactics of ./bench balance.
	bool TapFight()
	{
		if(Global_Time::TimeScale() < 5 && TapFirst({"TurnCount/TurnCount/Safe/Fast"}))
			return true;
		if(const Ref<Data_CombatTarget> target = std::exchange(aim, nullptr); target && TapTarget(*target))
			return true;
		if(TapFirst({"TargetSelection/Enemy0", "TargetSelection/Enemy1", "TargetSelection/Enemy2",
		             "TargetSelection/Enemies", "TargetSelection/Ally0", "TargetSelection/Ally1",
		             "TargetSelection/Ally2", "TargetSelection/Allies", "TargetSelection/Cancel"}))
			return true;
		const Object *cards = Screens::Find("Cards");
		Data_Character *who = Master_Combat::Datas::FocusedCharacter();
		if(!Screens::Find("ActionPanel") || !cards || !who || !who->전투스킬셋)
			return TapFirst({"ActionPanel/Safe/Eye"});
		// The lesson asks for one card, and takes no other.
		for(SubUI_SkillButton *card : cards->GetAllBelow<SubUI_SkillButton>())
			if(const Object *frame = card->GetObject().Find("Forced"); frame && frame->IsActive())
				return TapOn(Reach(&card->GetObject()));
		const Tactics::Choice choice = tactics.Choose(*who);
		const auto skills = who->전투스킬셋->GetAvailableActiveSkills();
		std::size_t place = 0;
		for(SubUI_SkillButton *card : cards->GetAllBelow<SubUI_SkillButton>())
			if(!card->GetObject().IsOver() && place < skills.size() && skills[place++] == choice.skill &&
			   TapOn(Reach(&card->GetObject()))) {
				aim = choice.target;
				return true;
			}
		return TapFirst({"TurnEnd"}) ||
		       (Screens::Find("Lesson") && TapAny(ReachableBelow("Cards"))); // one is asked for
	}
	static bool TapTarget(const Data_CombatTarget &target)
	{
		const bool isAlly = target.targetSide == CharacterSide::Ally;
		const std::string name = target.targetType == CombatSelectConstraint::Type::SelectSide
		                             ? (isAlly ? "Allies" : "Enemies")
		                             : (isAlly ? "Ally" : "Enemy") + std::to_string(target.targetIndex);
		return TapOn(Reach("TargetSelection/" + name));
	}

	bool TapBoard()
	{
		if(Global_CampaignData::캐릭터::PlayerCharacter() && Global_CampaignData::캐릭터::PlayerStamina() < 7 &&
		   Screens::Find("Camping/Highlight") && TapFirst({"Camping"}))
			return true;
		if(TapFirst({"Recommended/Safe/Skills/First/Learn", "Roll", "ClassUpgrade", "BossBattle"}) ||
		   TapAny(ReachableBelow("Dice")))
			return true;
		std::vector<Object *> ways;
		for(engine::Button *button : AllButtons())
			if(button->GetObject().Name() == "Way" && Reach(&button->GetObject()))
				ways.push_back(&button->GetObject());
		return TapAny(ways);
	}

	std::minstd_rand taste;
	Tactics tactics;
	Ref<Data_CombatTarget> aim; // of the card that was tapped
};
