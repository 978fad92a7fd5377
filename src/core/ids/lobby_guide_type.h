// The hints that lead a new player through the lobby.
#pragma once

enum class LobbyGuideType : int { 캠페인시작, 깬업적이있음, 유산탭소개, 탐색발굴소개, 시작유물소모품 };
