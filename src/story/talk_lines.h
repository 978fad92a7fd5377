// The small language in which talks are written. A line is spoken, and may begin with how it is shown and by whom; or
// it is a tag, by which something happens on the stage (stage_directions.h) or the companions have their say.
#pragma once

#include "core/ids/species_id.h"

#include <string>
#include <string_view>
#include <vector>

struct Data_Character;

struct TalkLines {
	// The lines of a talk, from 0 up to the first gap.
	static std::vector<std::string> LoadDialogs(std::string_view dlEventKey);
	// "<rdl_80010_80090>": what the companions who are there say to it. Each people has lines of its own.
	static std::vector<std::string> DynamicLoadAllyReaction(std::string_view line);
	static std::string GetDLEventKey(int eventID) { return "DLEVENT_" + std::to_string(eventID); }
	static int SpeciesToIntModifier(SpeciesID species);

	// Who speaks: "<p_x>" the hero, "<h_n>" another Halfrin than the one before. Null when nobody is there.
	static Data_Character *화자추출(std::string_view code, Data_Character *previous);
	static Data_Character *단일화자추출(); // of a line that doesn't say
	// Fills in what a line that begins with "format" is about.
	static std::string Format(const std::string &line);
};

enum class SimpleDLEventType : int { 아군노예가도망치며하는말 = 90000, 적대상황에서도망치며하는말 = 90001 };
// Something short that one person says by the way, if their people has a line for it.
void LoadSimpleDLEvent(SimpleDLEventType type, Data_Character *talkStarter);
