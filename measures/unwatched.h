// The ground for runs that nobody watches: the game's tables, a device that forgets, and no figures.
#pragma once

#include "characters/figure.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"

struct Unwatched {
	Unwatched()
	{
		engine::SetInfoLogged(false);
		static struct : FigureLoader {
		} nobody;
		FigureLoader::Instance = &nobody;
		EffectControl::Activate();
	}
	const engine::PlayerData device;
	const Global_DataSheetLoader data;
};
