// What players may call themselves, and whether their game is the present one.
#pragma once

#include <optional>
#include <string>
#include <string_view>

// What is wrong with it, in words for the player; none when it is fine.
std::optional<std::string> ProblemOfNickname(std::string_view name);
bool HasOnlyNameLetters(std::string_view name); // and at least one

// For an account that other devices can reach: 3 to 16 letters and digits, 8 to 20 with some of each.
bool IsFitId(std::string_view id);
bool IsFitPassword(std::string_view password);

// Part by part, as numbers: 1.10 is newer than 1.9. What can't be compared counts as newer.
bool IsNewerVersion(std::string_view server, std::string_view client);
