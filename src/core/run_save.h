// The run in progress as it is kept on this device: a text for each part of it, where play stopped, the version of the
// format, and a flag that says whether there is a run at all.
// A save of the whole run is one engine::KeyValueStore::Transaction, so that the slots and the random streams always
// belong together.
#pragma once

#include <optional>
#include <string>
#include <string_view>

enum class SaveDataKey : int {
	캠페인모드,
	플레이어,
	동료,
	동료스킬,
	성향,
	전역효과,
	스킬포인트,
	스킬업그레이드,
	스킬트리,
	유물,
	유물풀,
	소모품,
	월드,
	플로어맵,
	랜덤이벤트기록,
	주사위,
	환경,
	점수,
	시련,
	대헌장,
	추가컨텐츠,
	시작설정,
	누적상태,
	누적횟수,
	패배원인,
	업적,
};

enum class SaveFlagKey : int { is진행중캠페인존재 };

// Where play stopped: the number before the first ':' of the play state. What follows it tells the rest.
enum class PlayStateType : int {
	대기_주사위굴리기전,
	주사위굴림, // the dice lie there
	전투진입,
	타일이벤트중_랜덤이벤트,
	타일이벤트중_휴식, // a camp
	타일이벤트중_상점,
	타일이벤트중_전투씬, // a fight is over, and something follows it
	이동중,              // up to the tile to which the dice lead
};

struct Global_CampaignSaveLoadHelper {
	// Marks the run as one of the present version.
	static void InitCampaignData();
	static bool CheckSaveVersion();

	static void Save(SaveDataKey type, std::string_view value);
	static std::optional<std::string> Load(SaveDataKey type); // none when there is no such text
	static void Reset(SaveDataKey type);
	static void SetFlag(SaveFlagKey type, bool value, bool immediateWrite);
	static bool IsFlag(SaveFlagKey type);
	static void WriteFile();
	static void DeleteLastCampaignData();

	// The whole run as one text, for the copy that the backend keeps. It ends with the random streams, which older ones
	// lack.
	static std::string Serialize();
	// Puts the run of such a text in place of the one on this device; an empty text means that there is none.
	// A damaged text is a TarselStringParseException, and the run stays as it was.
	static void Deserialize(std::string_view dataStr);

	static std::string GetSaveKey(SaveDataKey type);
	static std::string GetFlagKey(SaveFlagKey type);

	struct PlayState {
		static void WriteState_기본();
		static void WriteState_전투진입(std::string_view serializedCombatSet);
		static void WriteState(PlayStateType where, std::string_view what);
		static std::string LoadState();
	};
};
