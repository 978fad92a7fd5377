// Whole files as texts.
#pragma once

#include <string>

namespace engine {

// One that can't be opened or read is a DataError.
std::string ReadTextFile(const std::string &path);

}
