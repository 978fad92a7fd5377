/*
 * Runs objects through their whole life, mostly from templates written to a temporary folder. A
 * witness component adds each callback to one shared string, and comparing that string shows both
 * which callbacks came and in what order. Creating objects and switching them on or off calls back
 * at once, while starts, updates, scene changes and the callbacks of destruction wait for
 * Stage::Advance. Boxes and tweens are checked by worked positions instead.
 */
#include "engine/object.h"

#include "engine/failure.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/tween.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

std::string heard;

struct Witness : Component {
	std::string name;
	bool hidesItself = false;
	// A template writes this as a path from the component's own object, so ".." is the parent.
	Weak<Object> other;
	void Describe(Fields &fields) override
	{
		fields("name", name);
		fields("hidesItself", hidesItself);
		fields.Optional("other", other);
	}
	void OnCreate() override
	{
		Say("create");
		// Switching the object off in the middle of its creation is the hard case: OnEnable must
		// then not follow.
		if(hidesItself)
			GetObject().SetActive(false);
	}
	void OnEnable() override { Say("enable"); }
	void OnStart() override { Say("start"); }
	void Update() override { Say("update"); }
	void LateUpdate() override { Say("late"); }
	void OnDisable() override { Say("disable"); }
	void OnDestroy() override { Say("destroy"); }
	void Say(const char *what) const { heard += name + "." + what + " "; }
};
const ComponentType<Witness> type{"Witness"};

// Gives each test an empty stage and its own assets folder. Both are global, so the destructor
// clears the stage and puts the former folder back before it deletes the files.
struct StageTest : testing::Test {
	StageTest()
	{
		heard.clear();
		std::filesystem::create_directories(folder + "/templates/Scene");
		SetAssetsFolder(folder);
	}
	~StageTest() override
	{
		Stage::Clear();
		SetAssetsFolder(assets);
		std::filesystem::remove_all(folder);
	}
	void Write(const std::string &path, const std::string &text) const
	{
		std::ofstream(folder + "/templates/" + path + ".yaml") << text;
	}
	// Hands over what was heard and empties it, so each check sees only the callbacks since the
	// one before.
	std::string Heard() const { return std::exchange(heard, {}); }

	// Initialised before the constructor's body runs, and so before SetAssetsFolder replaces the
	// value that has to be restored.
	const std::string assets = AssetsFolder();
	const std::string folder = testing::TempDir() + "stage_test_" + std::to_string(getpid());
};

std::string FailureOf(const std::function<void()> &call)
{
	try {
		call();
	} catch(const std::exception &failure) {
		return failure.what();
	}
	return "none";
}

}

TEST_F(StageTest, StepsComeInOrder)
{
	Write("Pair", "components: [Witness: {name: a}]\n"
	              "children: [{name: Below, components: [Witness: {name: b}]}]\n");
	Object &pair = Instantiate("Pair");
	EXPECT_EQ(Heard(), "a.create a.enable b.create b.enable ");
	Stage::Advance(0.1f);
	// All starts come before the first update, and all updates before the first late update,
	// parent before child within each round.
	EXPECT_EQ(Heard(), "a.start b.start a.update b.update a.late b.late ");
	pair.SetActive(false);
	pair.SetActive(true);
	// Neither create nor start comes a second time, here or in the next step.
	EXPECT_EQ(Heard(), "a.disable b.disable a.enable b.enable ");
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "a.update b.update a.late b.late ");

	const Weak<Object> handle = &pair;
	const Weak<Witness> below = pair.Find("Below")->Get<Witness>();
	pair.Destroy();
	// Weak handles are empty as soon as Destroy returns, the child's too, although the callbacks
	// come only with the next step. There the child goes before its parent, the reverse of
	// creation.
	EXPECT_FALSE(handle);
	EXPECT_FALSE(below);
	EXPECT_EQ(Heard(), "");
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "b.disable b.destroy a.disable a.destroy ");
}

TEST_F(StageTest, AnObjectMayHideItselfWhileItIsCreated)
{
	Write("Shy", "components: [Witness: {name: a, hidesItself: true}]\n");
	Object &shy = Instantiate("Shy");
	EXPECT_FALSE(shy.IsActive());
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "a.create ");
	shy.SetActive(true);
	EXPECT_EQ(Heard(), "a.enable ");
}

TEST_F(StageTest, ScenesReplaceEachOther)
{
	Write("Scene/One", "components: [Witness: {name: one}]\n");
	Write("Scene/Two", "components: [Witness: {name: two}]\n");
	Object::Create("Servant").KeepAcrossScenes();
	Stage::LoadScene("One");
	Stage::Advance(0.1f);
	// Throws away what the first scene said, so that the next checks hear only the change.
	Heard();
	Stage::LoadScene("Two");
	EXPECT_EQ(Heard(), "");
	Stage::Advance(0.1f);
	// One step does the whole change: the old scene is gone before the new one is created, and the
	// new one already gets its start and first update.
	EXPECT_EQ(Heard(), "one.disable one.destroy two.create two.enable two.start two.update two.late ");
	EXPECT_TRUE(Stage::KeptRoot().Find("Servant"));
}

TEST_F(StageTest, TemplatesBuildOnTemplates)
{
	Write("Base", "frame: {size: [100, 50]}\n"
	              "components: [Witness: {name: base}]\n"
	              "children: [{name: Label, components: [Witness: {name: label, other: ..}]}]\n");
	// Children are matched by name: Label changes the one from Base and keeps its other field,
	// while Added is new, which makes two children.
	Write("Derived", "template: Base\n"
	                 "frame: {position: [10, 0]}\n"
	                 "children:\n"
	                 "  - {name: Label, components: [Witness: {name: changed}]}\n"
	                 "  - {name: Added}\n");
	Object &derived = Instantiate("Derived");
	// Derived writes no name of its own, so that of Base remains.
	EXPECT_EQ(derived.Name(), "Base");
	EXPECT_EQ(derived.Area().size, (Vec2{100, 50}));
	EXPECT_EQ(derived.Position(), (Vec2{10, 0}));
	ASSERT_EQ(derived.Children().size(), 2u);
	const Witness &label = *derived.Find("Label")->Get<Witness>();
	EXPECT_EQ(label.name, "changed");
	// The path must lead to the parent in this instance, not to anything made from Base itself.
	EXPECT_EQ(label.other.Get(), &derived);
	EXPECT_EQ(Instantiate("Base").Find("Label")->Get<Witness>()->name, "label"); // stays as it was
}

TEST_F(StageTest, RowsOfASheetAreTemplates)
{
	std::filesystem::create_directories(folder + "/templates/Sheet");
	// A row fills in fields of the component above it. One gives only a name and keeps
	// hidesItself: true, and it gets the child Label as well.
	Write("Sheet", "components: [Witness: {name: nobody, hidesItself: true}]\n"
	               "children: [{name: Label}]\n"
	               "rows:\n"
	               "  One: {name: one}\n"
	               "  Two: {name: two, hidesItself: false}\n");
	// A file of its own wins over the row of the same name, and the path is still listed only once
	// below.
	Write("Sheet/Two", "components: [Witness: {name: of its own}]\n");
	Object &one = Instantiate("Sheet/One");
	EXPECT_EQ(one.Name(), "One");
	EXPECT_EQ(one.Get<Witness>()->name, "one");
	EXPECT_TRUE(one.Get<Witness>()->hidesItself && one.Find("Label"));
	EXPECT_EQ(Instantiate("Sheet/Two").Get<Witness>()->name, "of its own");
	EXPECT_EQ(FailureOf([] { Instantiate("Sheet/Three"); }), "there is no template Sheet/Three");
	EXPECT_EQ(TemplatePaths(), (std::vector<std::string>{"Sheet", "Sheet/One", "Sheet/Two"}));
}

TEST_F(StageTest, BrokenTemplatesNameTheirPlace)
{
	// Each message names the line of the mistake, which is why some texts begin with a line break
	// or spread over several lines.
	const struct {
		const char *text, *failure;
	} cases[] = {
	    {"components:\n  - Nobody: {}\n", "templates/Broken.yaml:2: there is no component \"Nobody\""},
	    {"components:\n  - Witness:\n      nmae: a\n", "templates/Broken.yaml:3: Witness has no field \"nmae\""},
	    {"components: [Witness: {other: Missing}]\n",
	     "templates/Broken.yaml:1: there is no object \"Missing\" from here"},
	    {"\ncolour: red\n", "templates/Broken.yaml:2: an object has no \"colour\""},
	    {"components: [Witness: {hidesItself: maybe}]\n",
	     "templates/Broken.yaml:1: \"maybe\" is neither true nor false"},
	    {"template: Broken\n", "templates/Broken.yaml:1: the template Broken contains itself"},
	    {"children:\n  - template: Nowhere\n", "templates/Broken.yaml:2: there is no template Nowhere"},
	};
	for(const auto &each : cases) {
		Write("Broken", each.text);
		EXPECT_EQ(FailureOf([] { Instantiate("Broken"); }), each.failure);
		SetAssetsFolder(folder); // forgets what was read
	}
	// A path that climbs out of the templates folder gets the same answer as an unknown name.
	EXPECT_EQ(FailureOf([] { Instantiate("../../etc/passwd"); }), "there is no template ../../etc/passwd");
	Stage::Advance(0.1f);
	// A failed Instantiate leaves no object in the scene, and no callback has run, even where only
	// a later field such as other was wrong.
	EXPECT_TRUE(Stage::SceneRoot().Children().empty());
	EXPECT_EQ(Heard(), "");
}

TEST_F(StageTest, BrokenDataEndTheProgram)
{
	Write("Broken", "\ncolour: red\n");
	// Runs in the child process of EXPECT_EXIT, whose exit status carries HasFailed back to the
	// test. The message is matched against what the child wrote to stderr.
	const auto run = [](auto step) {
		Guarded(step);
		std::_Exit(Program::HasFailed() ? 1 : 0);
	};
	// A missing template is reported and the program may go on, hence status 0; a template with
	// wrong content marks the program as failed, hence 1.
	EXPECT_EXIT(run([] { Instantiate("Missing"); }), testing::ExitedWithCode(0), "there is no template Missing");
	EXPECT_EXIT(run([] { Instantiate("Broken"); }), testing::ExitedWithCode(1), "templates/Broken.yaml:2: an object");
}

TEST_F(StageTest, BoxesFollowTheirParents)
{
	Object &canvas = Object::Create("Canvas");
	canvas.SetFrame({{0, 0}, {0, 0}, {0.5f, 0.5f}, {0, 0}, {1280, 720}});
	Object &corner = Object::Create("Corner", &canvas);
	corner.SetFrame({{1, 0}, {1, 0}, {1, 0}, {-20, 10}, {100, 40}});
	Object &stretched = Object::Create("Stretched", &corner);
	stretched.SetFrame({{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-10, -10}});

	// The canvas is centred on 0, so its lower right corner is (640, -360); adding (-20, 10) gives
	// (620, -350).
	EXPECT_EQ(corner.Position(), (Vec2{620, -350}));
	// Tied to both corners of its parent, the box takes the parent's size plus its own: 100 - 10
	// by 40 - 10. Its centre is that of the parent, which spans 520 to 620 and -350 to -310.
	EXPECT_EQ(stretched.Area().size, (Vec2{90, 30}));
	EXPECT_EQ(stretched.Position(), (Vec2{570, -330}));
	canvas.SetSize({1560, 720});
	// Half of 1560 is 780, less 20 is 760. The stretched box moves along by 140, from 570 to 710,
	// which the scale then multiplies.
	EXPECT_EQ(corner.Position(), (Vec2{760, -350}));
	canvas.SetScale(0.015f);
	EXPECT_FLOAT_EQ(stretched.Position().x, 710 * 0.015f);

	Object &elsewhere = Object::Create("Elsewhere");
	const Vec2 before = stretched.Position();
	// With true the object stays where it is seen: the scale it had from the canvas must become
	// its own, since the new parent has none to give.
	stretched.SetParent(&elsewhere, true);
	EXPECT_NEAR(stretched.Position().x, before.x, 1e-4f);
	EXPECT_NEAR(stretched.Scale().x, 0.015f, 1e-6f);
}

TEST_F(StageTest, TweensEndWithTheirTarget)
{
	Object &object = Object::Create("Moving");
	int arrived = 0, ended = 0;
	MoveXTo(object, 10, 1)->With(Ease::Linear)->Then([&] { ++arrived; })->Finally([&] { ++ended; });
	// Overlaps the first tween on the same object. It starts at 0.5 and is half done at 1, so y is
	// 2 while x arrives at 10; neither may overwrite the other's axis.
	MoveBy(object, {0, 4}, 1)->With(Ease::Linear)->After(0.5f);
	Stage::Advance(0.5f);
	EXPECT_EQ(object.Position(), (Vec2{5, 0}));
	Stage::Advance(0.5f);
	EXPECT_EQ(object.Position(), (Vec2{10, 2}));
	// Tens count arrivals and ones count endings, so 11 is one of each.
	EXPECT_EQ(arrived * 10 + ended, 11);

	MoveXTo(object, 0, 1)->Then([&] { ++arrived; })->Finally([&] { ++ended; });
	object.Destroy();
	Stage::Advance(0.5f);
	// Destroying the target skips Then but still runs Finally: one arrival, two endings.
	EXPECT_EQ(arrived * 10 + ended, 12);
}
