// What the terminal tells players. It must be there even if the game's tables can't be read.
#pragma once

#include "engine/failure.h"

// Both point to string literals, which live as long as the program, so a Words can be copied and
// kept freely.
struct Words {
	const char *kr, *en;
};

constexpr Words noSound{"소리 장치를 찾지 못해 소리 없이 진행합니다. 장치가 생기면 소리도 돌아옵니다.",
                        "There is no sound device, so the game is silent until there is one."};
constexpr Words unsaved{"마지막 진행을 저장하지 못했습니다. 디스크에 빈 공간이 있는지 확인해 주세요.",
                        "What was done last could not be saved. Is the disk full?"};

constexpr Words WordsFor(engine::StartFailure::Reason reason)
{
	// There is no default case, so that a compiler can warn when a new Reason has no words here.
	switch(reason) {
	case engine::StartFailure::IsRunning:
		return {"게임이 이미 열려 있습니다.", "The game is open already."};
	case engine::StartFailure::NoFolder:
		return {"게임을 저장할 폴더를 쓸 수 없습니다.", "The folder for saved games can't be used."};
	case engine::StartFailure::DiskFull:
		return {"디스크가 가득 차서 게임을 시작할 수 없습니다.", "The disk is full, so the game can't begin."};
	case engine::StartFailure::NoScreen:
		return {"게임을 보여 줄 화면이 없습니다.", "There is no screen to show the game on."};
	}
	// Reached only by a value outside the cases above; both pointers are then null.
	return {};
}
