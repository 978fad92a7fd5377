// The stage: the objects of the current scene, those that survive scene changes, and what happens in a frame.
#pragma once

#include "engine/object.h"

#include <functional>
#include <string>

namespace engine {

class Stage {
public:
	// One frame, so many real seconds after the last one: first steps, updates, routines, tweens, late updates,
	// and at the end everything that was destroyed goes.
	static void Advance(float realSeconds);

	static Object &SceneRoot();
	static Object &KeptRoot(); // objects that scene loads leave alone

	// Loads the template Scene/NAME in place of the current scene when the next frame begins; the last call wins.
	static void LoadScene(std::string name);
	static const std::string &CurrentScene();

	// Runs something after so many seconds of game or real time, at the earliest on the next frame.
	static void After(float seconds, std::function<void()> call);
	static void AfterReal(float seconds, std::function<void()> call);

	// Ends every object, routine and tween at once. For the end of the program and between tests.
	static void Clear();

private:
	friend class Object;
	friend class Component;
	static void Register(Component &component);
	static void Unregister(Component &component);
	static void Bury(Object &object);
	static void BuryTheDead();
};

}
