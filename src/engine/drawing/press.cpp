/*
 * Compares each tile's stamps with those of the last frame by a hash and prints only the tiles
 * where it differs. Print cuts the sheet when it is a new one, sorts the stamps into tiles, and
 * then lets the calling thread and its helpers take due tiles from one counter. The lists are
 * written only while no helper is inside, so the pixel work itself needs no lock.
 */
#include "engine/drawing/press.h"

#include "engine/drawing/raster.h"
#include "engine/drawing/sheet.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstring>
#include <mutex>
#include <thread>

namespace engine {

// The sheet is cut into tiles. A tile is printed only if its stamps differ from last time's.
struct Press::Crew {
	struct Tile {
		explicit Tile(const Area &area) : area(area) {}
		Area area;
		uint64_t mark = 0, lastMark = 0; // made of all its stamps
		std::vector<uint32_t> stamps;
	};
	static constexpr int tileWidth = 256, tileHeight = 24;
	static_assert(tileWidth <= longestSpan);

	uint32_t sheetId = 0;
	int columns = 0;
	std::vector<Tile> tiles;

	// The work at hand. The caller does its share, then lets nobody in any more and waits until all have left.
	const std::vector<Stamp> *stamps = nullptr;
	Sheet *onto = nullptr;
	std::vector<Tile *> due;
	std::vector<Area> changed; // the same, with neighbours in one
	std::atomic<size_t> next{0};

	std::mutex door;
	std::condition_variable come, gone;
	bool open = false, closing = false;
	int inside = 0;
	std::vector<std::thread> hands;

	void Work()
	{
		// The counter gives a tile to one thread alone. Within the tile the stamps keep their
		// order, since later ones lie over earlier ones.
		for(size_t i; (i = next++) < due.size();)
			for(uint32_t index : due[i]->stamps)
				PrintWithin((*stamps)[index], *onto, due[i]->area);
	}

	void Serve()
	{
		std::unique_lock lock(door);
		for(;;) {
			// While it isn't open, due is not even looked at, for Print may be rebuilding it
			// without the lock.
			come.wait(lock, [this] { return closing || (open && next < due.size()); });
			if(closing)
				return;
			++inside;
			lock.unlock();
			Work();
			lock.lock();
			if(--inside == 0)
				gone.notify_one();
		}
	}

	void Cut(const Sheet &sheet)
	{
		if(sheetId == sheet.Id())
			return;
		sheetId = sheet.Id();
		// New tiles have a mark of 0 and Sort begins at 1, so even a tile without stamps counts as
		// changed on a new sheet. A sheet of 1280 by 720 gives 5 columns and 30 rows.
		tiles.clear();
		columns = (sheet.Width() + tileWidth - 1) / tileWidth;
		for(int top = 0; top < sheet.Height(); top += tileHeight)
			for(int left = 0; left < sheet.Width(); left += tileWidth)
				tiles.emplace_back(Area{left, top, std::min(left + tileWidth, sheet.Width()),
				                        std::min(top + tileHeight, sheet.Height())});
	}

	void Sort()
	{
		for(Tile &tile : tiles) {
			tile.lastMark = tile.mark;
			tile.mark = 1;
			tile.stamps.clear();
		}
		constexpr uint64_t prime = 0x9E3779B97F4A7C15;
		for(size_t i = 0; i < stamps->size(); ++i) {
			const Stamp &stamp = (*stamps)[i];
			uint64_t words[sizeof(Stamp) / 8], mark = 0;
			std::memcpy(words, &stamp, sizeof words);
			for(uint64_t word : words) {
				mark = (mark ^ word) * prime;
				mark ^= mark >> 32;
			}
			const Area &area = stamp.area;
			// Stamps must lie within the sheet, as the tile's index isn't checked.
			for(int row = area.top / tileHeight; row * tileHeight < area.bottom; ++row)
				for(int column = area.left / tileWidth; column * tileWidth < area.right; ++column) {
					Tile &tile = tiles[row * columns + column];
					// Nothing below can be seen any more, so it is neither printed nor part of the
					// mark. A change down there doesn't make the tile due.
					if(stamp.opaque && area.Covers(tile.area)) {
						tile.mark = 1;
						tile.stamps.clear();
					}
					tile.mark = (tile.mark ^ mark) * prime;
					tile.stamps.push_back(static_cast<uint32_t>(i));
				}
		}
		due.clear();
		changed.clear();
		for(Tile &tile : tiles) {
			if(tile.mark == tile.lastMark)
				continue;
			due.push_back(&tile);
			if(!changed.empty() && changed.back().top == tile.area.top && changed.back().right == tile.area.left)
				changed.back().right = tile.area.right;
			else
				changed.push_back(tile.area);
		}
	}
};

Press::Press() : crew(std::make_unique<Crew>()) {}

Press::~Press()
{
	{
		std::lock_guard lock(crew->door);
		crew->closing = true;
	}
	crew->come.notify_all();
	for(std::thread &hand : crew->hands)
		hand.join();
}

const std::vector<Area> &Press::Print(const std::vector<Stamp> &stamps, Sheet &onto)
{
	crew->stamps = &stamps;
	crew->onto = &onto;
	crew->Cut(onto);
	crew->Sort();
	if(crew->due.empty())
		return crew->changed;

	crew->next = 0;
	constexpr size_t fewTiles = 8; // not worth waking anybody
	if(crew->due.size() <= fewTiles) {
		crew->Work();
		return crew->changed;
	}
	// The caller is one of the four at most. Where the number of processors is unknown it is 0,
	// and the caller works alone.
	if(crew->hands.empty())
		for(unsigned i = 1; i < std::min(4u, std::thread::hardware_concurrency()); ++i)
			crew->hands.emplace_back([this] { crew->Serve(); });
	{
		std::lock_guard lock(crew->door);
		crew->open = true;
	}
	crew->come.notify_all();
	crew->Work();
	std::unique_lock lock(crew->door);
	// The counter has run out, but others may still be printing their last tile. Leaving before
	// they are done would let the next frame change the lists under them.
	crew->open = false;
	crew->gone.wait(lock, [this] { return crew->inside == 0; });
	return crew->changed;
}

}
