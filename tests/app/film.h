// What happens on the stage, picture by picture on one sheet.
#pragma once

#include "engine/drawing/painter.h"

#include <cstdint>
#include <string>
#include <vector>

class Film {
public:
	// Until all that was begun has been played, or for so many seconds of the game. The title stands on the first one.
	void Take(const std::string &title, float seconds = 0);
	void Save(const std::string &pngFile); // and begin another sheet

private:
	void TakePicture(const std::string &title);

	engine::Painter painter;
	std::vector<std::vector<uint32_t>> pictures;
};
