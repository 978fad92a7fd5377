// What the columns of each table hold.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// The rows of a table, in its order. For every type of rows.h.
template <class Row> std::vector<Row> ReadRows(const std::string &file, std::string_view text);
