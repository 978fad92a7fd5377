// The speech bubble of the talks. It types a line to an exact schedule and rests for a moment; a finger can hurry it.
#pragma once

#include "engine/routine.h"
#include "ui/run/text_bubble.h"

#include <functional>
#include <string>

namespace engine {
class Label;
}

class SubUI_DLBubble final : public SpeechBubble {
public:
	static constexpr float 버블자연대기시간_원본 = 0.8f; // seconds after the last character
	static constexpr float 글자당시간 = 0.07f, 골뱅이지연시간 = 0.1f;

	// How one line is shown.
	struct Manner {
		float 버블자연대기시간 = 버블자연대기시간_원본;
		bool 즉시출력모드 = false;              // all of it at once
		std::function<void()> onEndTyping = {}; // the last character is there
	};

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	// An '@' in the text is a short rest. The end is told once; a bubble that is busy refuses.
	void LoadDialog(const std::string &line, Manner manner, std::function<void()> onEndTypingAndWaiting);
	void TrySkip();   // shows all that is being typed, or ends the rest after it
	void Interrupt(); // nobody waits for the present line any more
	void SetActiveGraphic(bool isActive);
	void EnableBlinkObjectForNotAuto(); // the mark that waits for a finger

private:
	engine::Routine Type();
	engine::Routine Wait();
	engine::Routine Blink();
	void Begin(engine::Routine routine);
	void EndTyping();
	void Finish();

	engine::Weak<engine::Label> _txtDialog;
	engine::Weak<engine::Object> _blinkObjectForNotAutoParent, _blinkObjectForNotAuto;
	engine::RoutineHandle _typingRoutine, _blinkObjectRoutine;
	std::function<void()> _onEndTypingAndWaiting;
	Manner _manner;
	std::u32string _rawString; // with the rests
	bool _타이핑중 = false, _버블이현재유휴상태 = true, _isActiveGraphic = true;
	engine::Vec2 _recentScale{1, 1};
};
