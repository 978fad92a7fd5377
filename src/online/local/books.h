// The database in which the local backend keeps everything, and the copies that mend it.
#pragma once

#include "engine/storage/database.h"

#include <filesystem>

// A damaged file is set aside, and the newest good copy takes its place, as it does for one that is gone. Without a
// path the books are in memory.
engine::Database OpenBooks(const std::filesystem::path &path);

// Belongs into each transaction: by it the books are known to be older than their copy.
void CountChange(const engine::Database &books);

// The first copy is of now, the second one of the end of the session before.
void CopyBooks(const engine::Database &books, const std::filesystem::path &path, bool isNewSession);
