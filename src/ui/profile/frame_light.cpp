/*
 * Turns a key into a row of a fixed table of lights and plays it on the image of its own object.
 * Refresh ends the running light, then starts an endless colour cycle and sets up the sparks, or
 * hides the object if the table has no such row.
 */
#include "ui/profile/frame_light.h"

#include "core/tables/key.h"
#include "engine/fade.h"
#include "engine/ui/image.h"

static const engine::ComponentType<Graphic_ProfileFrameEffect> type{"Graphic_ProfileFrameEffect"};

void Graphic_ProfileFrameEffect::Refresh(std::string_view key)
{
	using engine::Color;
	// Each blinks between its colours, and some throw sparks.
	static const struct {
		std::vector<Color> colors;
		float seconds;
		const char *sparks = nullptr;
	} lights[] = {{{{1, 0.85f, 0.3f, 1}, {1, 0.85f, 0.3f, 0.4f}}, 1, "FrameGold"},
	              {{{0.85f, 0.85f, 1, 1}, {0.85f, 0.85f, 1, 0.4f}}, 1, "FrameSilver"},
	              {{{0.8f, 0.8f, 0.8f, 0.9f}, {0.8f, 0.8f, 0.8f, 0.3f}}, 1},
	              {{{0.95f, 0.4f, 0.95f, 1}, {0.95f, 0.4f, 0.95f, 0.3f}}, 0.3f},
	              {{{1, 0.2f, 0.2f, 1},
	                {1, 1, 0.2f, 1},
	                {0.2f, 1, 0.2f, 1},
	                {0.2f, 1, 1, 1},
	                {0.3f, 0.3f, 1, 1},
	                {1, 0.2f, 1, 1}},
	               0.5f},
	              {{{0.4f, 0.55f, 1, 1}, {0.4f, 0.55f, 1, 0.4f}}, 1, "FrameEmbers"},
	              {{{0.2f, 0.9f, 0.3f, 1}, {0.2f, 0.9f, 0.9f, 1}}, 1, "FrameLeaves"}};
	// The seven rows answer to 0 to 6; 9999 lies beyond them and so puts the light out.
	const int number = Key::ExtractIndex(key);
	const bool isLit = number >= 0 && number < static_cast<int>(std::size(lights));
	// The old cycle never ends by itself; left running, it would fight the new one over the
	// colour.
	engine::Routines::Stop(_effectRoutine);
	engine::Image &light = *GetObject().Get<engine::Image>();
	engine::Tweens::Stop(light);
	GetObject().SetActive(isLit);
	if(!isLit)
		return;
	_effectRoutine = StartRoutine(Cycle(lights[number].colors, lights[number].seconds));
	const char *const sparks = lights[number].sparks;
	_sparks->GetObject().SetActive(sparks != nullptr);
	_sparks->GetObject().SetScale(GetObject().Area().size.x / 2);
	if(sparks)
		_sparks->SetRecipe(sparks);
}

engine::Routine Graphic_ProfileFrameEffect::Cycle(std::vector<engine::Color> colors, float seconds)
{
	engine::Image &light = *GetObject().Get<engine::Image>();
	light.SetColor(colors.front());
	// With two colours this goes 1, 0, 1, 0; with six it returns to the first after the last.
	for(std::size_t next = 1;; ++next) {
		ColorTo(light, colors[next % colors.size()], seconds);
		co_await engine::Seconds(seconds);
	}
}
