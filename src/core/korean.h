// The little words that follow a name, by the sound it ends in.
#pragma once

#include <string_view>

namespace TextConstructor {

std::string_view Get을or를(std::string_view str);
std::string_view Get은or는(std::string_view str);
std::string_view Get이or가(std::string_view str);

}
