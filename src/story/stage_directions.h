// What happens on the stage in the middle of a talk. Each is a row, and stands with the figures that it moves:
//
//     static Routine 길리아쓰러짐(bool skips)
//     {
//         ...
//         if(!skips)
//             co_await Seconds(1.5f);
//     }
//     static const StageDirection rows[] = {
//         {"<cut_gilia_down>", 길리아쓰러짐},                                    // the talk waits for its end
//         {"<act_run_neut>", {}, [](Data_Character *) { ... }},                  // ... until all of it was played
//         {"<vfx_bgm_stop>", {}, [](Data_Character *) { ... }},                  // ... not at all
//     };
//     static const Members<StageDirection> added(rows);
//
// How a line begins says how long the talk waits: "<cut", "<act" or "<vfx". A tag without a row is passed over.
#pragma once

#include "core/members.h"
#include "engine/routine.h"

#include <string_view>

struct Data_Character;

struct StageDirection {
	std::string_view id;                            // the whole line
	engine::Routine (*scene)(bool skips) = nullptr; // skips: the player doesn't want to see it all
	void (*act)(Data_Character *speaker) = nullptr; // whoever spoke last, or null

	static bool Is(std::string_view line)
	{
		return line.starts_with("<cut") || line.starts_with("<act") || line.starts_with("<vfx");
	}
};
