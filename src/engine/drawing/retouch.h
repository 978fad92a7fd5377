// Edges, shadows and colours for sheets.
#pragma once

#include "engine/drawing/sheet.h"
#include "engine/geometry.h"

namespace engine {

// Of half the size, each pixel the mean of four.
Sheet Halved(const Sheet &sheet);
// White wherever something visible of the sheet is not farther away than this many pixels.
// The new sheet is larger by margin on each side.
Sheet Grown(const Sheet &sheet, float distance, int margin);
// What is visible, softened. The new sheet is larger by margin on each side.
Sheet Blurred(const Sheet &sheet, float radius, int margin);
// Turns the colours around the colour wheel, then takes some away: 0 leaves gray, 1 all.
void Recolor(Sheet &sheet, float degrees, float saturation);
// Brings what is visible nearer to a colour, as far as that one is opaque.
void Veil(Sheet &sheet, Color color);

// Larger, with edges as sharp as before: for drawings of even colours.
Sheet Enlarged(const Sheet &sheet, int width, int height);

}
