// Which column of the text table the game reads. Players read Korean; whoever looks after the game may want another.
#pragma once

#include "core/tables/rows.h"

inline std::string TextKeyTableData::*textColumn = &TextKeyTableData::kr;
