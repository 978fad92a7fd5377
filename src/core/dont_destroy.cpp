// A mark for objects of a scene that outlive it, such as the canvas over all scenes.
#include "engine/template.h"

namespace {

struct Global_DontDestroy : engine::Component {
	void OnCreate() override { GetObject().KeepAcrossScenes(); }
};
const engine::ComponentType<Global_DontDestroy> type{"Global_DontDestroy"};

}
