// Keeps every touch away from the whole game for as long as it lives. Screens hold it in a std::optional while they
// move, so that whatever becomes of them, touches come back.
#pragma once

class InputBlock {
public:
	InputBlock();
	InputBlock(const InputBlock &) = delete;
	~InputBlock();
};
