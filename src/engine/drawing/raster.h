// Turns stamps into pixels.
#pragma once

#include "engine/drawing/stamps.h"

namespace engine {

void Print(const std::vector<Stamp> &stamps, Sheet &onto);

// What of one stamp lies within an area no wider than the longest span.
constexpr int longestSpan = 256;
void PrintWithin(const Stamp &stamp, Sheet &onto, const Area &area);

// An area of what the sheet looks like at another size. Rows are written below each other, the first one to onto.
void PrintScaled(const Sheet &sheet, int width, int height, const Area &area, uint32_t *onto, int stride);

}
