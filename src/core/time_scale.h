// How fast the game's time runs: the product of everything that asks for a scale.
#pragma once

struct Global_Time {
	// One request. It is lifted when it ends, so whoever wants slow time keeps it.
	class [[nodiscard]] TimeScaleInstance {
	public:
		TimeScaleInstance() = default;
		TimeScaleInstance(float scale, bool applyNow);
		TimeScaleInstance(TimeScaleInstance &&other) noexcept;
		TimeScaleInstance &operator=(TimeScaleInstance &&other) noexcept;
		~TimeScaleInstance() { Resume(); }

		void Apply();
		void Resume();
		bool IsApplied() const { return _scalerID >= 0; }

	private:
		float _scale = 1;
		int _scalerID = -1; // the slot that holds the scale while it is applied
	};

	static TimeScaleInstance SetTimeScale(float timeScale) { return {timeScale, true}; }
	static TimeScaleInstance ReserveTimeScale(float timeScale) { return {timeScale, false}; }
	static void SetTimeScale(float timeScale, float duration_UnscaledTime); // real seconds
	static float TimeScale();

	// For testers: with the left Shift key held, up and down change the speed by a fifth, left and right undo it.
	static void EnableDebugMode();
};
