#include "engine/failure.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "game/pack.h"

#include <gtest/gtest.h>

// Every component, field and path that a template names must exist.
TEST(TemplatesTest, EveryTemplateOfTheGameLoads)
{
	for(const std::string &path : engine::TemplatePaths())
		try {
			engine::Instantiate(path);
		} catch(const engine::DataError &failure) {
			ADD_FAILURE() << failure.what();
		}
	engine::Stage::Clear();
}
