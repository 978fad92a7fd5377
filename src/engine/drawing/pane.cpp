/*
 * Brings a finished sheet into an SDL window, either as a texture through a renderer or by writing
 * into the window's own surface. The Pane chooses one of the two ways when it is made and keeps
 * it. Show passes on just the changed areas, or the whole sheet if it is another one or the window
 * has lost its content. That loss is noted by Watch, which SDL calls for events, and is used up by
 * the next Show.
 */
#include "engine/drawing/pane.h"

#include "engine/drawing/raster.h"
#include "engine/drawing/sheet.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace engine {

struct Pane::Way {
	virtual ~Way() = default;
	virtual void Show(const Sheet &sheet, const std::vector<Area> &changed) = 0;
};

namespace {

[[noreturn]] void Fail() { throw std::runtime_error(std::string("can't draw into the window: ") + SDL_GetError()); }

// Whether the window's driver really has a card, and doesn't calculate on the processor what is cheaper done here.
bool HasCard()
{
	using GetString = const char *(*)(unsigned name);
	constexpr unsigned rendererName = 0x1F01;
	const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
	const char *found = getString ? getString(rendererName) : nullptr;
	// Without the function or an answer the name stays empty, which counts as no card.
	const std::string_view name = found ? found : "";
	return !name.empty() && std::ranges::none_of(std::array{"llvmpipe", "softpipe", "swrast", "SwiftShader"},
	                                             [name](const char *each) { return name.find(each) != name.npos; });
}

SDL_Renderer *FindCard(SDL_Window *window)
{
	// The driver alone takes a hundred megabytes, so it isn't even asked where there can be no card.
	if(!std::filesystem::exists("/dev/dri") && !std::filesystem::exists("/dev/nvidiactl"))
		return nullptr;
	SDL_Renderer *renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
	// The exchange also sets the pointer to null, so the caller gets null and not a destroyed
	// renderer.
	if(renderer && !HasCard())
		SDL_DestroyRenderer(std::exchange(renderer, nullptr));
	return renderer;
}

}

// Owns the renderer and its texture; the texture has to go first.
struct Pane::ByCard final : Way {
	explicit ByCard(SDL_Renderer *renderer) : renderer(renderer)
	{
		// SDL reads this hint when a texture is made, so it is set before the first Show makes
		// one.
		SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
	}
	~ByCard() override
	{
		if(texture)
			SDL_DestroyTexture(texture);
		SDL_DestroyRenderer(renderer);
	}

	void Show(const Sheet &sheet, const std::vector<Area> &changed) override
	{
		int width = 0, height = 0;
		if(texture)
			SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
		// Also true at the first Show, when both are still 0. A new texture is blank, which works
		// out because Pane::Show passes all of a sheet that it hasn't shown before.
		if(width != sheet.Width() || height != sheet.Height()) {
			if(texture)
				SDL_DestroyTexture(texture);
			texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STREAMING, sheet.Width(),
			                            sheet.Height());
			if(!texture)
				Fail();
			// The sheet replaces what is there, whatever its alpha says.
			SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
		}
		for(const Area &area : changed) {
			const SDL_Rect part{area.left, area.top, area.right - area.left, area.bottom - area.top};
			// The stride counts pixels, SDL wants bytes, 4 for each.
			SDL_UpdateTexture(texture, &part, sheet.Row(area.top) + area.left, sheet.Stride() * 4);
		}
		// Draws the whole texture even after a small change, since SDL doesn't promise that the
		// last picture is still there after presenting.
		SDL_RenderCopy(renderer, texture, nullptr, nullptr);
		SDL_RenderPresent(renderer);
	}

	SDL_Renderer *renderer;
	SDL_Texture *texture = nullptr;
};

struct Pane::ByHand final : Way {
	explicit ByHand(SDL_Window *window) : window(window) {}

	static bool CanShowIn(SDL_Window *window)
	{
		const SDL_Surface *surface = SDL_GetWindowSurface(window);
		// Both formats have 32 bits with red, green and blue in the sheet's places, so pixels are
		// copied unconverted.
		return surface && (surface->format->format == SDL_PIXELFORMAT_RGB888 ||
		                   surface->format->format == SDL_PIXELFORMAT_ARGB8888);
	}

	void Show(const Sheet &sheet, const std::vector<Area> &changed) override
	{
		SDL_Surface *surface = SDL_GetWindowSurface(window); // another one after each change of size
		if(!surface)
			Fail();
		// A sheet of 640 by 360 in a window of 1280 by 720 gives 2 and fits. In one of 1000 by 720
		// it gives 1, which doesn't, and the sheet is stretched. A window narrower than the sheet
		// gives 0 and is stretched too.
		const int times = surface->w / sheet.Width();
		const bool isWhole = surface->w == times * sheet.Width() && surface->h == times * sheet.Height();
		parts.clear();
		for(const Area &area : changed)
			parts.push_back(isWhole ? Repeat(sheet, area, times, *surface) : Stretch(sheet, area, *surface));
		SDL_UpdateWindowSurfaceRects(window, parts.data(), static_cast<int>(parts.size()));
	}

	static uint32_t *At(SDL_Surface &surface, int x, int y)
	{
		// The pitch is in bytes, so it is added before the cast to pixels.
		return reinterpret_cast<uint32_t *>(static_cast<char *>(surface.pixels) + y * surface.pitch) + x;
	}

	// Each pixel becomes a square of them.
	static SDL_Rect Repeat(const Sheet &sheet, const Area &area, int times, SDL_Surface &surface)
	{
		const int width = area.right - area.left;
		for(int y = area.top; y < area.bottom; ++y) {
			const uint32_t *from = sheet.Row(y) + area.left;
			uint32_t *const first = At(surface, area.left * times, y * times);
			if(times == 1)
				std::memcpy(first, from, width * sizeof(uint32_t));
			else if(times == 2)
				for(int x = 0; x < width; ++x)
					first[2 * x] = first[2 * x + 1] = from[x];
			else
				for(int x = 0; x < width; ++x)
					std::fill_n(first + x * times, times, from[x]);
			// The first row is finished by now and is copied into the times - 1 rows below it.
			for(int i = 1; i < times; ++i)
				std::memcpy(At(surface, area.left * times, y * times + i), first, width * times * sizeof(uint32_t));
		}
		return {area.left * times, area.top * times, width * times, (area.bottom - area.top) * times};
	}

	// Pixels between those of the sheet are mixed from their neighbours, so that each reaches a little around itself.
	static SDL_Rect Stretch(const Sheet &sheet, const Area &area, SDL_Surface &surface)
	{
		// Both ends reach one sheet pixel further, because the mixing carries a change to its
		// neighbours. With 100 pixels on 150, the area 10 to 20 covers 13 to 32 instead of 15 to
		// 30.
		const auto from = [](int at, int size, int most) { return std::max(0, (at - 1) * most / size); };
		const auto to = [](int at, int size, int most) { return std::min(most, (at + 1) * most / size + 1); };
		const Area reached{from(area.left, sheet.Width(), surface.w), from(area.top, sheet.Height(), surface.h),
		                   to(area.right, sheet.Width(), surface.w), to(area.bottom, sheet.Height(), surface.h)};
		PrintScaled(sheet, surface.w, surface.h, reached, At(surface, reached.left, reached.top), surface.pitch / 4);
		return {reached.left, reached.top, reached.right - reached.left, reached.bottom - reached.top};
	}

	SDL_Window *window;
	std::vector<SDL_Rect> parts;
};

Pane::Pane(SDL_Window *window) : window(window)
{
	if(SDL_Renderer *card = FindCard(window))
		way = std::make_unique<ByCard>(card);
	else if(ByHand::CanShowIn(window))
		way = std::make_unique<ByHand>(window);
	else if(SDL_Renderer *any = SDL_CreateRenderer(window, -1, 0)) // where windows have no memory of their own
		way = std::make_unique<ByCard>(any);
	else
		Fail();
	// Comes last, so a constructor that throws leaves no watch behind. SDL keeps this address, so
	// the Pane has to stay where it is until its destructor removes the watch.
	SDL_AddEventWatch(Watch, this);
}

Pane::~Pane() { SDL_DelEventWatch(Watch, this); }

int Pane::Watch(void *pane, SDL_Event *event)
{
	if(event->type == SDL_WINDOWEVENT &&
	   (event->window.event == SDL_WINDOWEVENT_EXPOSED || event->window.event == SDL_WINDOWEVENT_SIZE_CHANGED))
		static_cast<Pane *>(pane)->isLost = true;
	// SDL ignores what a watch returns.
	return 0;
}

void Pane::Show(const Sheet &sheet, const std::vector<Area> &changed)
{
	const bool isOther = std::exchange(shown, sheet.Id()) != sheet.Id();
	// The exchange stands left of the || so that the flag is reset in either case. It is reset
	// before drawing, so a loss noted meanwhile counts for the next Show.
	if(std::exchange(isLost, false) || isOther)
		way->Show(sheet, {{0, 0, sheet.Width(), sheet.Height()}});
	else if(!changed.empty())
		way->Show(sheet, changed);
}

}
