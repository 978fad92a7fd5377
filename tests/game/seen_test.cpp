// Looks at the screens of a run as they are drawn, on a desk and on a phone, with 45 artifacts in the bar: what is
// written can be read, what can be tapped is large enough for a finger, and the bar hides nothing. SHOTS=folder keeps
// the pictures.
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/skill_tree.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/shop_type.h"
#include "devtools/console.h"
#include "engine/drawing/painter.h"
#include "game/tapper.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "run/trade.h"
#include "story/dialog.h"

#include <algorithm>
#include <cmath>

using namespace Global_CampaignData;

namespace {

// How much lighter one of them is, from 1 for the same to 21 for black on white.
float Contrast(engine::Color a, engine::Color b)
{
	const auto light = [](engine::Color color) {
		const auto part = [](float value) {
			return value <= 0.04f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
		};
		return 0.2126f * part(color.r) + 0.7152f * part(color.g) + 0.0722f * part(color.b) + 0.05f;
	};
	const float one = light(a), other = light(b);
	return std::max(one, other) / std::min(one, other);
}

struct Finger : Tapper {
	using Tapper::AllButtons;
	using Tapper::PathOf;
	using Tapper::Reach;
};

struct Seen : Screens, testing::WithParamInterface<Vec2> {
	Seen()
	{
		engine::SetScreenSize(GetParam());
		환경::needToShow몇일째 = false;
		for(int relic = 10; relic < 55; ++relic)
			유물::AddNew유물(MembersOf<ArtifactID>()[static_cast<std::size_t>(relic)], false, false);
	}

	void Look(const std::string &moment)
	{
		WaitSeconds(1);
		Draw(with);
		if(const char *folder = std::getenv("SHOTS"))
			with.Save(std::string(folder) + "/" + moment + "_" + std::to_string(static_cast<int>(GetParam().x)) +
			          ".png");
		LookAtTexts(moment);
		LookAtButtons(moment);
		LookAtArtifacts(moment);
	}

	static void FillTheBag()
	{
		for(int i = 0; i < 4; ++i)
			소모품::TryAdd소모품(ConsumableID::생명력포션, nullptr, false);
	}
	static void JoinAThief()
	{
		const Ref<Data_Character> who = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Halfrin_Theif);
		who->characterSide = CharacterSide::Ally;
		캐릭터::ForceAddNewAlly(who.get(), true);
	}

private:
	static void Draw(engine::Painter &painter)
	{
		const Vec2 size = engine::ScreenSize();
		painter.Begin(static_cast<int>(size.x), static_cast<int>(size.y));
		engine::DrawStage(painter);
	}
	static engine::Box PixelsOf(const Object &object)
	{
		const engine::Box area = object.Area();
		const Vec2 a = engine::WorldToScreen(object.World() * area.min),
		           b = engine::WorldToScreen(object.World() * area.Max());
		return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::abs(a.x - b.x), std::abs(a.y - b.y)}};
	}

	// The same picture is drawn without any text; where the two differ stands what can be seen of it.
	void LookAtTexts(const std::string &at)
	{
		std::vector<engine::Label *> labels;
		for(Object *root : {&Stage::SceneRoot(), &Stage::KeptRoot()})
			for(engine::Label *label : root->GetAllBelow<engine::Label>())
				if(label->GetObject().IsActive() && !label->GetObject().IsOver() && !label->GetText().empty())
					labels.push_back(label);
		std::vector<int> shown;
		for(engine::Label *label : labels)
			shown.push_back(std::exchange(label->shownCharacters, 0));
		Draw(without);
		for(std::size_t i = 0; i < labels.size(); ++i)
			labels[i]->shownCharacters = shown[i];

		for(engine::Label *label : labels) {
			if(ScreenOver(label->GetObject()))
				continue;
			const bool isDull = label->shade.r < 1; // can't be used just now
			EXPECT_GE(ContrastOf(*label), isDull ? 2.8f : 4.4f) << Words(at, *label);
			const float pixels = label->size * PixelsOf(label->GetObject()).size.y / label->GetObject().Area().size.y;
			EXPECT_GE(pixels, GetParam().y / 45) << Words(at, *label);
		}
	}
	// Of what can be seen of it, from its clearest point; as good as any if nothing can.
	float ContrastOf(const engine::Label &label)
	{
		engine::Box box = PixelsOf(label.GetObject());
		const Vec2 inside = label.GetObject().Area().size;
		const float beyond = std::max(0.f, label.PreferredSize(0).x - inside.x) * box.size.y / inside.y;
		box = {box.min - Vec2{beyond, 0}, box.size + Vec2{2 * beyond, 0}};
		float best = 0;
		for(int y = std::max(0, static_cast<int>(box.min.y)); y < std::min(GetParam().y, box.Max().y); ++y)
			for(int x = std::max(0, static_cast<int>(box.min.x)); x < std::min(GetParam().x, box.Max().x); ++x) {
				const engine::Color text = with.PixelAt(x, y), ground = without.PixelAt(x, y);
				if(std::abs(text.r - ground.r) + std::abs(text.g - ground.g) + std::abs(text.b - ground.b) > 0.02f)
					best = std::max(best, Contrast(text, label.outline > 0 ? label.outlineColor : ground));
			}
		return best > 0 ? best : 21;
	}
	static std::string Words(const std::string &at, const engine::Label &label)
	{
		return at + ": " + Finger::PathOf(label.GetObject()) + " | " + label.GetText();
	}

	// The artifacts lie over most screens, and have to leave room for what is there.
	static void LookAtArtifacts(const std::string &at)
	{
		auto &bar = *WaitFor("Fold").Parent()->Get<engine::Graphic>();
		bar.catchesPointer = true; // to be found also between them
		for(const engine::Graphic *graphic : Stage::SceneRoot().GetAllBelow<engine::Graphic>())
			if(const Object *screen = ScreenOver(graphic->GetObject()); screen && screen->Name() == "Artifacts")
				ADD_FAILURE() << at << ": " << Finger::PathOf(graphic->GetObject());
		bar.catchesPointer = false;
	}
	static const Object *ScreenOver(const Object &object) // null for none
	{
		const auto screenOf = [](const Object *each) {
			while(each->Parent() && each->Parent()->Name() != "Screens")
				each = each->Parent();
			return each;
		};
		const std::vector<engine::Graphic *> hits = engine::Pointer::HitsAt(player::PlaceOf(object));
		const Object *screen = hits.empty() ? nullptr : screenOf(&hits.front()->GetObject());
		return screen == screenOf(&object) ? nullptr : screen;
	}
	// A finger also feels what lies a little beside it.
	static void LookAtButtons(const std::string &at)
	{
		for(engine::Button *button : Finger::AllButtons())
			if(Finger::Reach(&button->GetObject())) {
				const Vec2 size = PixelsOf(button->GetObject()).size;
				EXPECT_GE(std::min(size.x, size.y), GetParam().y * 0.06f)
				    << at << ": " << Finger::PathOf(button->GetObject());
			}
	}

	static engine::Painter &Own(int which) // opened once: they read all that can be drawn
	{
		static engine::Painter painters[2];
		return painters[which];
	}
	engine::Painter &with = Own(0), &without = Own(1);
};

}

// A hand of eleven cards, and somebody with more effects than there is room for.
TEST_P(Seen, AFullHand)
{
	JoinAThief();
	FillTheBag();
	int learned = 0;
	for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
		if(skill->IsActive() && !skill->isTrained() && ++learned < 9)
			skill->Train();
	월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(106));
	Show("Combat");
	WaitFor("ActionPanel");
	for(int effect = 1; effect < 16; ++effect)
		Global_CommandLine::ParseText("/E E1 " + std::to_string(effect) + " 12");
	WaitSeconds(3);
	Look("fight");
	Tap(Find("Cards")->GetBelow<SubUI_SkillButton>()->GetObject());
	Look("aim");
}

TEST_P(Seen, TheBoardAndTheParty)
{
	JoinAThief();
	FillTheBag();
	Show("World");
	Tap(WaitFor("MiniGuide/Okay")); // of companions
	WaitSeconds(1);
	Look("board");
	Tap(*Find("Skills"));
	Look("skills");
	Tap(WaitFor("SkillTab/SkillTab/Window/Close"));
	WaitSeconds(1);
	Tap(WaitFor("Status"));
	Look("party");
	for(const char *place : {"Front", "Middle", "Back"})
		if(!Find("MemberPage"))
			Tap(WaitFor(std::string("PartyPage/Window/Places/") + place + "/Touch"));
	Look("member");
}

TEST_P(Seen, WhatIsOffered)
{
	FillTheBag();
	Show("World");
	WaitFor("Roll");
	소모품::TryAdd소모품(ConsumableID::공격력포션, nullptr, false);
	Look("bag");
	Tap(WaitFor("FullBag/Answers/Cancel"));
	Global_CommandLine::ParseText("/REWARD 1");
	WaitSeconds(3);
	Look("reward");
}

TEST_P(Seen, AShop)
{
	Show("World");
	WaitFor("Roll");
	Global_CommandLine::ParseText("/SHOP");
	WaitSeconds(2);
	Look("shop");
}

TEST_P(Seen, WhatIsDealtAtAFight)
{
	FillTheBag();
	월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(101));
	Show("Combat");
	WaitFor("ActionPanel");
	const Ref<Data_Dialog> words = new Data_Dialog(&Hero(), "SDIALOG_THINKING");
	UI::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, words.get());
	Look("words");
	TradeMaker::InitAndCreateTrade();
	TradeMaker::StartPreladedTrade([](int) {});
	Look("trade");
	Tap(WaitFor("Trade/Trade/End"));
	WaitSeconds(1);
	UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ShopType::필라인상점, nullptr);
	Look("merchant");
	Tap(WaitFor("Shop/Buttons/Leave"));
	WaitSeconds(1);
	Data_CombatSet &fight = *Master_Combat::CombatInstance::_combatSet;
	fight.rewards = {"REWARDSET_0001", "GOLD_30", "SKILLPOINT_4", "EXP_1", "GOLD_20", "GOLD_10", "EXP_2"};
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, &fight, [] {});
	Look("spoils");
}

TEST_P(Seen, ACamp)
{
	소모품::TryAdd소모품(ConsumableID::생명력포션, nullptr, false);
	Show("World");
	WaitFor("Roll");
	Global_CommandLine::ParseText("/REST");
	WaitSeconds(4);
	Look("camp");
}

INSTANTIATE_TEST_SUITE_P(Sizes, Seen, testing::Values(Vec2{1280, 720}, Vec2{800, 360}),
                         [](const auto &each) { return "Wide" + std::to_string(static_cast<int>(each.param.x)); });
