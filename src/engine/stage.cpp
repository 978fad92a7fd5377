/*
 * Owns the tree of objects and drives it frame by frame from Advance. Components are listed
 * through Register and Unregister by the kinds of step they ask for, and Advance walks those lists
 * in a fixed order, with routines, tweens and sounds between the updates and the late updates.
 * Destroyed objects are gathered by Bury and freed in BuryTheDead, so that pointers to them hold
 * until the walk that met them is over. The static functions share one State, whose tree is made
 * by the first call of SceneRoot.
 */
#include "engine/stage.h"

#include "engine/failure.h"
#include "engine/sound/source.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/tween.h"

#include <algorithm>

namespace engine {

namespace {

// The components that want one kind of step, in the order in which they became active.
// A place is emptied when its component goes, also in the middle of a walk, and closed up after it.
struct StepList {
	std::vector<Component *> all;

	// Emptying the place instead of erasing it keeps the indices of a running Walk right.
	void Remove(Component *component)
	{
		const auto place = std::find(all.begin(), all.end(), component);
		if(place != all.end())
			*place = nullptr;
	}
	template <class Call> void Walk(Call call)
	{
		// The count is taken beforehand, so a component added during the walk waits for the next
		// one. An index stays good when that addition makes the vector move its memory; an
		// iterator would not.
		for(std::size_t i = 0, count = all.size(); i < count; ++i)
			if(Component *component = all[i]; component && !component->IsOver())
				Guarded([&] { call(*component); });
		std::erase(all, nullptr);
	}
};

struct State {
	std::unique_ptr<Object> root;
	Object *scene = nullptr, *kept = nullptr;
	StepList start, update, late, fixed;
	std::vector<Object *> dead;
	std::string sceneName, nextScene;
	float fixedTime = 0;
};

State state;

constexpr float fixedStep = 0.02f;

// Both parameters are taken by value, so they live in the coroutine's own frame while it waits.
Routine Delayed(float seconds, std::function<void()> call)
{
	co_await Seconds(seconds);
	call();
}

Routine DelayedReal(float seconds, std::function<void()> call)
{
	co_await RealSeconds(seconds);
	call();
}

}

// Both branches are made together on the first call, which is why KeptRoot calls this before it
// reads its pointer.
Object &Stage::SceneRoot()
{
	if(!state.root) {
		state.root.reset(new Object("Stage"));
		state.root->active = true;
		state.kept = &Object::Create("Kept", state.root.get());
		state.scene = &Object::Create("Scene", state.root.get());
	}
	return *state.scene;
}

Object &Stage::KeptRoot()
{
	SceneRoot();
	return *state.kept;
}

void Stage::LoadScene(std::string name) { state.nextScene = std::move(name); }
const std::string &Stage::CurrentScene() { return state.sceneName; }

void Stage::After(float seconds, std::function<void()> call) { Routines::Start(Delayed(seconds, std::move(call))); }
void Stage::AfterReal(float seconds, std::function<void()> call)
{
	Routines::Start(DelayedReal(seconds, std::move(call)));
}

void Stage::Advance(float realSeconds)
{
	Time::Advance(realSeconds);

	if(!state.nextScene.empty()) {
		// The old scene takes its last steps before the new one is built. The name is read only
		// after that, so a LoadScene called in a last step still decides what comes next.
		for(const auto &object : SceneRoot().children)
			object->Destroy();
		BuryTheDead();
		state.sceneName = std::exchange(state.nextScene, {});
		Instantiate("Scene/" + state.sceneName, state.scene);
	}

	// What is left over stays for the next frame: 0.05 seconds of game time give two steps of 0.02
	// and leave about 0.01.
	for(state.fixedTime += Time::Delta(); state.fixedTime >= fixedStep; state.fixedTime -= fixedStep)
		state.fixed.Walk([](Component &component) { component.FixedUpdate(); });

	// First steps may bring in further components, which have theirs in the same frame.
	while(!state.start.all.empty()) {
		// Walking a list of its own leaves state.start free to gather the components that these
		// first steps bring in, and the loop runs until none are left.
		StepList first;
		std::swap(first.all, state.start.all);
		first.Walk([](Component &component) {
			// Unregister can't reach this swapped list, so a component switched off in the
			// meantime is passed over here and stays unstarted, to be listed again by Register.
			// One that was switched off and on again may be in both lists; started lets only the
			// first go through.
			if(component.on && !std::exchange(component.started, true))
				component.OnStart();
		});
	}
	state.update.Walk([](Component &component) { component.Update(); });
	Routines::Step();
	Tweens::Step();
	StepSounds(realSeconds);
	state.late.Walk([](Component &component) { component.LateUpdate(); });
	BuryTheDead();
}

void Stage::Register(Component &component)
{
	if((component.steps & Component::Start) && !component.started)
		state.start.all.push_back(&component);
	if(component.steps & Component::EachFrame)
		state.update.all.push_back(&component);
	if(component.steps & Component::Late)
		state.late.all.push_back(&component);
	if(component.steps & Component::Fixed)
		state.fixed.all.push_back(&component);
}

void Stage::Unregister(Component &component)
{
	if((component.steps & Component::Start) && !component.started)
		state.start.Remove(&component);
	if(component.steps & Component::EachFrame)
		state.update.Remove(&component);
	if(component.steps & Component::Late)
		state.late.Remove(&component);
	if(component.steps & Component::Fixed)
		state.fixed.Remove(&component);
}

void Stage::Bury(Object &object) { state.dead.push_back(&object); }

// Last steps may destroy further objects; those below a dead one go with it.
void Stage::BuryTheDead()
{
	while(!state.dead.empty()) {
		// Taking the list away lets Bury gather what the last steps destroy, for another round.
		const std::vector<Object *> dead = std::exchange(state.dead, {});
		std::vector<Object *> tops;
		for(Object *object : dead) {
			const auto isDeadToo = [&dead](const Object *above) {
				return std::find(dead.begin(), dead.end(), above) != dead.end();
			};
			bool below = false;
			// If an object and its grandchild both died, only the object becomes a top, since
			// freeing it frees the grandchild too.
			for(const Object *above = object->parent; above && !below; above = above->parent)
				below = isDeadToo(above);
			if(!below)
				tops.push_back(object);
		}
		for(Object *object : tops)
			object->Retire();
		// What a last step destroyed may lie in these trees; it is freed with them.
		const auto inTops = [&tops](const Object *object) {
			for(; object; object = object->parent)
				if(std::find(tops.begin(), tops.end(), object) != tops.end())
					return true;
			return false;
		};
		// This must come before the freeing, since it follows the parent pointers of objects that
		// are about to go.
		std::erase_if(state.dead, inTops);
		for(Object *object : tops) {
			auto &siblings = object->parent->children;
			const auto self = std::find_if(siblings.begin(), siblings.end(),
			                               [object](const auto &each) { return each.get() == object; });
			// Moved out first, the object is freed at the end of this round of the loop, when the
			// list of siblings is already in order again.
			const std::unique_ptr<Object> last = std::move(*self);
			siblings.erase(self);
		}
	}
}

void Stage::Clear()
{
	Routines::StopAll();
	if(state.root) {
		// What is kept serves the scene to its end.
		for(Object *top : {state.scene, state.kept}) {
			for(const auto &object : top->children)
				object->Destroy();
			BuryTheDead();
		}
	}
	// Last steps may have started routines anew, so they are stopped a second time.
	Routines::StopAll();
	Tweens::StopAll();
	state = {};
}

}
