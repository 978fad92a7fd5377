// Makes the pixels of a picture from its look.
#pragma once

namespace engine {

class Pixels;
struct Look;

Pixels Compose(const Look &look, float density);

}
