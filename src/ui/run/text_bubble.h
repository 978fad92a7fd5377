// A speech bubble that types out what somebody says.
#pragma once

#include "engine/characters.h"
#include "engine/template.h"
#include "ui/framework/typing_text.h"

#include <algorithm>
#include <functional>
#include <string>

struct Data_Character;

enum class TextBubbleDirection : int { FromLeftToRight, FromRightToLeft };

// How long a line stays once all of it is there. The eye has followed what was typed, but long lines are read again.
inline float TimeToRead(std::string_view line)
{
	return std::clamp(static_cast<float>(engine::ToCharacters(line).size()) * 0.05f, 1.f, 4.f);
}

// Hangs to one side of the speaker.
class SpeechBubble : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void SetDirection(TextBubbleDirection direction);

private:
	engine::Weak<engine::Object> _bubbleRect, _textRect;
	TextBubbleDirection _currentDirection = TextBubbleDirection::FromLeftToRight;
};

class Graphic_EventTextBubble final : public SpeechBubble {
public:
	void OnCreate() override;
	void OnEnable() override { ResetScale(); }

	void ShowText(const std::string &textkey, std::function<void()> onEnd); // once all of it is there
	engine::Routine Say(std::string textkey);                               // until it is read
	void Skip(); // shows the rest at once, or ends the reading
	void Hide();
	void Shake(float duration);
	void ResetScale() { GetObject().SetScale(0); }

	// From the speaker's place, in the world.
	static engine::Vec2 GetBubbleOffset(const Data_Character &speaker);

private:
	engine::Child<TypingText> _txtBubble{this, "Text"};
	bool _wasTapped = false;
};
