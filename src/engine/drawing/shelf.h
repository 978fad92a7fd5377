// Where the pixels of pictures are kept while they are in use.
#pragma once

namespace engine {

class Picture;
class Pixels;

// Before a frame: pictures are made with this many pixels in a unit of the canvas (more or less), and those that
// nobody has drawn for long may go.
void BeginPictures(float density);
// Made if need be. They stay until the next BeginPictures.
Pixels &PixelsFor(const Picture &picture);
// After the tables of looks were read anew.
void RefreshPictures();

}
