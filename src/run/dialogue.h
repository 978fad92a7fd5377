// Whether somebody is speaking, for those who must wait until it is over.
#pragma once

class Dialogue {
public:
	static bool IsShowing() { return speaking > 0; }

	// Held by a screen for as long as it lets somebody speak.
	struct Speaking {
		Speaking() { ++speaking; }
		Speaking(const Speaking &) = delete;
		~Speaking() { --speaking; }
	};

private:
	static inline int speaking = 0;
};
