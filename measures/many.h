// The same thing very often, on all cores: each of them is a process of its own, since the rules know but one run.
#pragma once

#include <functional>
#include <string>
#include <vector>

// A line for each number below count, in no order. prepare is called once in each process. With LINES_TO=FILE they are
// kept, to ask them more; ONE=NUMBER makes that line alone.
std::vector<std::string> Many(int count, const std::function<std::function<std::string(int)>()> &prepare);
