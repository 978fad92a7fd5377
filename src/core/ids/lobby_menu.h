// The pages of the lobby.
#pragma once

enum class LobbyMenu : int { 유산, 상점, 랭킹, 입장 };
