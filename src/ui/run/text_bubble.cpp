/*
 * Pops a bubble up, streams a text into it and, for Say, keeps it there until it is read. ShowText
 * does the streaming, and Say waits for its end and then for a tap or a timer. Skip serves both
 * halves: it completes a text that still streams, and its flag ends the reading. The scaling runs
 * in real time, whatever the speed of the game.
 */
#include "ui/run/text_bubble.h"

#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/character_id.h"
#include "core/tables/key.h"
#include "core/waiting.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "ui/framework/typing_text.h"

using engine::ScaleTo;
using engine::Tweens;

static const engine::ComponentType<Graphic_EventTextBubble> type{"Graphic_EventTextBubble"};

void SpeechBubble::Describe(engine::Fields &fields)
{
	fields("bubbleRect", _bubbleRect);
	fields("textRect", _textRect);
}

void Graphic_EventTextBubble::OnCreate()
{
	if(auto *button = GetObject().GetBelow<engine::Button>(true))
		button->onClick.Add(this, &Graphic_EventTextBubble::Skip);
}

void Graphic_EventTextBubble::ShowText(const std::string &textkey, std::function<void()> onEnd)
{
	Tweens::Stop(GetObject());
	ScaleTo(GetObject(), 1.1f, 0.2f)->InRealTime()->Then([this] { ScaleTo(GetObject(), 1, 0.1f)->InRealTime(); });
	_txtBubble->Stream(KeyExtension::GetText(textkey), std::move(onEnd));
}

// The key is taken by value because the routine lives on after the caller's string may be gone.
engine::Routine Graphic_EventTextBubble::Say(std::string textkey)
{
	const Ref<WaitForEvent> isShown = new WaitForEvent;
	ShowText(textkey, isShown->Callback());
	co_await isShown;
	// A tap that hurried the typing has set this too, and would end the reading before it began.
	_wasTapped = false;
	// 40 characters stay for 2 + 0.5 s. Short lines get 1.5 s in all and very long ones 4.5 s,
	// since TimeToRead keeps within 1 and 4.
	const double end = engine::Time::RealNow() + TimeToRead(KeyExtension::GetText(textkey)) + 0.5f;
	co_await engine::Until([this, end] { return _wasTapped || engine::Time::RealNow() > end; });
}

void Graphic_EventTextBubble::Skip()
{
	_wasTapped = true;
	if(!_txtBubble->IsStreaming())
		return;
	// The pop is cut short as well, so that the full text doesn't stand in a bubble half grown.
	Tweens::Stop(GetObject());
	GetObject().SetScale(1);
	_txtBubble->Skip();
}

void Graphic_EventTextBubble::Hide()
{
	Tweens::Stop(GetObject());
	ScaleTo(GetObject(), 0, 0.2f)->InRealTime();
}

void Graphic_EventTextBubble::Shake(float duration) { engine::Shake(GetObject(), 20, duration, 10); }

void SpeechBubble::SetDirection(TextBubbleDirection direction)
{
	if(direction == _currentDirection)
		return;
	_currentDirection = direction;
	constexpr engine::Vec2 mirror{-1, 1};
	// Mirroring turns the present state over and sets no fixed side. Hence the early return above:
	// a second call for the same side would turn the bubble back.
	_bubbleRect->SetAnchoredPosition(_bubbleRect->AnchoredPosition() * mirror);
	_bubbleRect->SetScale(_bubbleRect->Scale() * mirror);
	_textRect->SetScale(_bubbleRect->Scale()); // so that the letters are not
}

engine::Vec2 Graphic_EventTextBubble::GetBubbleOffset(const Data_Character &speaker)
{
	switch(speaker.characterID()) {
	case CharacterID::Harkins:
	case CharacterID::HologramCroydon:
	case CharacterID::HologramHarkins:
		return {0, 3};
	default:
		return {0, speaker.graphic ? speaker.graphic->OverHead() - 0.45f : 2.3f};
	}
}
