// The endings of the story. The account counts them under their names.
#pragma once

enum class EndingType : int { None, Nothingness, Normal, MeetJade, KillQuen, SadNormal, HarkinsDead, FixedNuman, True };
