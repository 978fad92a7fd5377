// A label that types its text out, character by character. The whole text has its place from the start, so lines never
// break anew while it is written.
#pragma once

#include "engine/ui/label.h"

#include <functional>
#include <string>

class TypingText : public engine::Label {
public:
	static constexpr float DefaultIntervalPerText = 0.03f; // seconds a character
	static constexpr float DefaultIntervalPerLine = 0.3f;  // seconds a line break

	// The end is told once the whole text is shown, also by Skip. A hidden text is whole at once.
	void Stream(std::string targetString, std::function<void()> onStreamEnd);
	void StreamAppend(const std::string &additionalString, std::function<void()> onStreamEnd);
	void SetTextWithoutEffect(std::string targetString); // tells no end
	void AddLineFeed();
	void Skip();
	void Stop(); // where it is
	void Clear();

	float TextStreamSpeed() const { return DefaultIntervalPerText / _intervalPerText; }
	void SetTextStreamSpeed(float speed) { _intervalPerText = DefaultIntervalPerText / speed; }
	float LineStreamSpeed() const { return DefaultIntervalPerLine / _intervalPerLine; }
	void SetLineStreamSpeed(float speed) { _intervalPerLine = DefaultIntervalPerLine / speed; }
	bool IsStreaming() const { return isStreaming; }

	bool useLineInterval = true; // whether a line break takes its time

protected:
	// Waits as long as a character takes; told what has gone into the present frame already.
	virtual engine::Routine Pace(float &passed);

	float _intervalPerText = DefaultIntervalPerText, _intervalPerLine = DefaultIntervalPerLine;

private:
	void Begin(int from, std::function<void()> onStreamEnd);
	engine::Routine TypeOut();

	engine::RoutineHandle _streamRoutine;
	std::function<void()> _onStreamEnd;
	bool isStreaming = false;
};

// The older way: every character waits its time, however fast that is.
class TypingText_Obsolete final : public TypingText {
public:
	static constexpr float DefaultIntervalPerText = 0.02f;
	static constexpr float DefaultIntervalPerLine = 1;

	TypingText_Obsolete() { SetStreamSpeed(1); }
	float StreamSpeed() const { return DefaultIntervalPerText / _intervalPerText; }
	void SetStreamSpeed(float speed)
	{
		_intervalPerText = DefaultIntervalPerText / speed;
		_intervalPerLine = DefaultIntervalPerLine / speed;
	}

protected:
	engine::Routine Pace(float &) override;
};
