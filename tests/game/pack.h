// The game's fixed data, read once for all tests.
#pragma once

#include "core/tables/data_sheet_loader.h"

inline const Global_DataSheetLoader pack;
