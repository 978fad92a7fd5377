// What the player has chosen on this device. A change takes effect at once and lasts from SaveOption on.
#pragma once

#include <array>
#include <string>
#include <vector>

enum class Language : int { KR, EN, JP, CN };
enum class SceneType : int;

// Reads as its value; a new one is applied to the game.
template <class Value> class Setting {
public:
	constexpr Setting(Value value, void (*apply)(Value) = nullptr) : value(value), apply(apply) {}
	operator Value() const { return value; }
	void operator=(Value newValue)
	{
		value = newValue;
		if(apply)
			apply(newValue);
	}

private:
	Value value;
	void (*apply)(Value);
};

namespace Global_UserData {

struct 설정 {
	static Setting<float> volumeSFX, volumeBGM; // 0 to 1; music and ambience are one
	static Setting<bool> displayStandingIllust; // large pictures of the characters
	static Setting<bool> skillRecommend;        // hints on the map
	static Setting<bool> lowGraphic, highFPS;   // without post-processing; 60 pictures a second in place of 30
	static Setting<bool> quickBattle;           // fights run half as fast again
	static Setting<bool> smartKey;              // a choice that has only one answer is made without a tap
	static Setting<bool> notch;                 // screens keep clear of the device's notch
	static Setting<bool> skinAnimation;         // looks that move
	static Setting<Language> language;          // of the texts
	static Setting<bool> betaAll, betaArtifact, betaConsumable, betaDamagePrediction, betaRanger, betaOtherWorld;

	// In the order in which they are kept and shown.
	static constexpr std::array switches{&displayStandingIllust, &skillRecommend, &lowGraphic, &highFPS,
	                                     &quickBattle,           &smartKey,       &notch,      &skinAnimation};
	static constexpr std::array betas{&betaAll,    &betaArtifact,  &betaConsumable, &betaDamagePrediction,
	                                  &betaRanger, &betaOtherWorld};

	static void OnLoadUserData(); // once, at the start of the program
	static void SaveOption();

	// Scenes that tell something go at their own pace.
	static void DisableQuickBattle_ForCutscene();
	static void EnableQuickBattle_ForCutscene();
	static void OnSceneChanged(SceneType scene);
};

// The latest lines of the log, for a player who reports a problem.
struct 로그 {
	static constexpr std::size_t MAX_LOG = 50;
	static void Listen(); // from now on
	static void UploadLog(const std::string &message);
};

}
