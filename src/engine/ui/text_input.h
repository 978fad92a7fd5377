// A field to write in, one line or many. Hangul shows while its syllables are put together.
#pragma once

#include "engine/ui/control.h"

#include <string>
#include <string_view>

namespace engine {

class ColorBox;
enum class Key : int;
struct InputEvent;
class Label;

class TextInput final : public Control, public PointerListener {
public:
	void Describe(Fields &fields) override;
	void OnCreate() override;
	void Update() override;
	void OnDisable() override { Leave(); }

	std::string GetText() const;
	void SetText(std::string_view text); // the mark goes to its end
	void ChooseAll();                    // what is written next takes its place
	Listeners<const std::string &> onChange;
	Listeners<> onSubmit; // Return, in a field of one line

	bool IsWriting() const;
	void Enter(); // keys and letters come here from now on, and to no other field
	void Leave();

	bool manyLines = false;
	bool secret = false; // shows dots
	int longest = 0;     // in characters; 0 is any

	void OnPress(const PointerEvent &event) override;

private:
	void Write(std::u32string_view letters);
	void Read(const InputEvent &event);
	void Press(Key key);
	void EnterNext();
	void Edit(std::size_t from, std::size_t count, std::u32string_view letters);
	void GiveWay(); // if all is chosen
	void Show();
	void PlaceMark();
	void KeepInSight(const Box &place);

	std::u32string text, composing; // what is being put together stands at the mark and is no part of the text yet
	std::size_t mark = 0;
	bool allChosen = false;
	double lastWork = 0; // the mark blinks only while nothing happens
	Weak<Label> label;   // fills the box with a Mask through which it is seen
	Weak<Label> hint;    // shows while there is nothing else
	Weak<ColorBox> markBox;
};

}
