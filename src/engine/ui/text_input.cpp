#include "engine/ui/text_input.h"

#include "engine/camera.h"
#include "engine/characters.h"
#include "engine/input.h"
#include "engine/template.h"
#include "engine/time.h"
#include "engine/ui/label.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
const ComponentType<TextInput> type{"TextInput"};

TextInput *writer = nullptr; // keys and letters go there; it leaves before it ends
long readFrame = -1;         // whose letters have been read, so that nobody reads them again after a Tab
// A syllable that a field has written while the system was still putting it together, and may hand over once more.
std::u32string finished;

bool IsFelt(const Object &object) // by a finger that taps it now
{
	return Pointer::FeltAt(WorldToScreen(object.World() * object.Area().Center())) == &object;
}
}

void TextInput::Describe(Fields &fields)
{
	Control::Describe(fields);
	fields("label", label);
	fields.Optional("hint", hint);
	fields("manyLines", manyLines);
	fields("secret", secret);
	fields("longest", longest);
}

void TextInput::OnCreate()
{
	label->marked = false;
	Show();
}

std::string TextInput::GetText() const { return ToText(text); }

void TextInput::SetText(std::string_view value)
{
	composing.clear();
	allChosen = false;
	mark = text.size();
	Edit(0, text.size(), ToCharacters(value));
}

void TextInput::ChooseAll()
{
	allChosen = !text.empty();
	mark = text.size();
	Show();
}

void TextInput::GiveWay()
{
	if(!std::exchange(allChosen, false))
		return;
	mark = 0;
	Edit(0, text.size(), {});
}

bool TextInput::IsWriting() const { return writer == this; }

void TextInput::Enter()
{
	if(IsWriting() || !IsActive() || !IsUsable())
		return;
	if(writer)
		writer->Leave();
	writer = this;
	lastWork = Time::RealNow();
	const Box area = GetObject().Area();
	const Vec2 corner = WorldToScreen(GetObject().World() * area.min);
	Input::StartText({corner, WorldToScreen(GetObject().World() * area.Max()) - corner}, ScreenSize().y);
	Show();
}

void TextInput::Leave()
{
	if(!IsWriting())
		return;
	allChosen = false;
	if(!composing.empty()) { // what stands there looks written, so it is
		finished = composing;
		Write(std::exchange(composing, {}));
	}
	writer = nullptr;
	Input::StopText();
	Show();
}

void TextInput::OnPress(const PointerEvent &event)
{
	if(!IsUsable())
		return;
	if(!composing.empty())
		Leave(); // else the system would go on with a syllable that now stands elsewhere
	Enter();
	allChosen = false;
	const Object &object = label->GetObject();
	mark = static_cast<std::size_t>(
	    std::clamp(label->LaidOut().CharacterAt(object.World().Inverse() * event.world, object.Area()), 0,
	               static_cast<int>(text.size())));
	Show();
}

void TextInput::Update()
{
	if(!IsWriting())
		return;
	if(std::exchange(readFrame, Time::FrameCount()) != Time::FrameCount())
		for(const InputEvent &event : Input::Events())
			if(writer) // who may change with each of them
				writer->Read(event);
	if(IsWriting())
		PlaceMark();
}

void TextInput::Read(const InputEvent &event)
{
	if(event.kind == InputEvent::Press && Pointer::FeltAt(event.position) != &GetObject()) {
		Leave();
	} else if(event.kind == InputEvent::Text) {
		composing.clear();
		if(const std::u32string letters = ToCharacters(event.text); letters != std::exchange(finished, {}))
			Write(letters);
	} else if(event.kind == InputEvent::Compose) {
		if(!event.text.empty())
			finished.clear();
		GiveWay();
		composing = ToCharacters(event.text);
		Show();
	} else if(event.kind == InputEvent::KeyDown) {
		finished.clear();
		if(composing.empty())
			Press(event.key);
	}
}

void TextInput::Press(Key key)
{
	const auto lineStart = [this](std::size_t from) {
		return from == 0 ? 0 : text.rfind(U'\n', from - 1) + 1; // npos + 1 is 0
	};
	if(allChosen && (key == Key::Backspace || key == Key::Delete))
		return GiveWay();
	switch(key) {
	case Key::Backspace:
		if(mark > 0)
			Edit(--mark, 1, {});
		break;
	case Key::Delete:
		Edit(mark, 1, {});
		break;
	case Key::Left:
		mark -= mark > 0;
		break;
	case Key::Right:
		mark += mark < text.size();
		break;
	case Key::Home:
		mark = lineStart(mark);
		break;
	case Key::End:
		mark = std::min(text.find(U'\n', mark), text.size());
		break;
	case Key::Up:
	case Key::Down: {
		// The character that stands nearest on the line above or below.
		const Box area = label->GetObject().Area();
		const Box here = label->LaidOut().MarkBefore(static_cast<int>(mark), area);
		const float way = key == Key::Up ? here.size.y : -here.size.y;
		mark = std::min<std::size_t>(label->LaidOut().CharacterAt(here.Center() + Vec2{0, way}, area), text.size());
		break;
	}
	case Key::Return:
		if(manyLines)
			Write(U"\n");
		else if(IsFelt(GetObject())) // otherwise a popup lies over it
			onSubmit();
		break;
	case Key::Tab:
		return EnterNext();
	default:
		return;
	}
	allChosen = false;
	Show();
}

// Of those that could be tapped now; after the last one comes the first.
void TextInput::EnterNext()
{
	Object *root = &GetObject();
	while(root->Parent())
		root = root->Parent();
	std::vector<TextInput *> fields = root->GetAllBelow<TextInput>();
	std::ranges::rotate(fields, std::ranges::find(fields, this) + 1);
	for(TextInput *field : fields) {
		const Object &object = field->GetObject();
		if(IsFelt(object))
			return field->Enter();
	}
}

void TextInput::Write(std::u32string_view letters)
{
	std::u32string fitting;
	for(const char32_t letter : letters)
		if(letter >= U' ' || (letter == U'\n' && manyLines))
			fitting += letter;
	if(!fitting.empty())
		GiveWay();
	if(longest > 0)
		fitting.resize(std::min(fitting.size(), longest - std::min<std::size_t>(longest, text.size())));
	const std::size_t at = mark;
	mark += fitting.size();
	Edit(at, 0, fitting);
}

void TextInput::Edit(std::size_t from, std::size_t count, std::u32string_view letters)
{
	std::u32string now = text;
	now.replace(from, count, letters);
	const bool changed = now != text;
	text = std::move(now);
	mark = std::min(mark, text.size());
	Show();
	if(changed)
		onChange(GetText());
}

void TextInput::Show()
{
	if(!label)
		return;
	lastWork = Time::RealNow();
	std::u32string shown = text;
	shown.insert(mark, composing);
	if(secret)
		shown.assign(shown.size(), U'●');
	if(hint)
		hint->GetObject().SetActive(shown.empty());
	label->SetText(ToText(shown));
	PlaceMark();
}

// Moves the text along behind its window until the mark shows.
void TextInput::KeepInSight(const Box &place)
{
	const Box area = label->GetObject().Area();
	const Vec2 spare = label->LaidOut().Size() + Vec2{2, 0} - area.size; // the mark stands behind the last letter
	const auto moved = [](float now, float least, float most) { return std::max(std::min(now, most), least); };
	Vec2 shift = -label->GetObject().AnchoredPosition();
	shift.x = moved(std::min(shift.x, std::max(spare.x, 0.f)), place.Max().x - area.Max().x, place.min.x - area.min.x);
	shift.y = moved(std::max(shift.y, std::min(-spare.y, 0.f)), place.Max().y - area.Max().y, place.min.y - area.min.y);
	label->GetObject().SetAnchoredPosition(-shift);
}

// A thin line, or a patch: over the syllable that is being put together, or over all that is chosen.
void TextInput::PlaceMark()
{
	if(!markBox) {
		if(!IsWriting())
			return;
		markBox = &Object::Create("Mark", &label->GetObject()).Add<ColorBox>();
		markBox->catchesPointer = false;
	}
	const Box area = label->GetObject().Area();
	const int at = static_cast<int>(mark), behind = at + static_cast<int>(composing.size());
	const Box first = label->LaidOut().MarkBefore(at, area), last = label->LaidOut().MarkBefore(behind, area);
	const float width = last.min.y == first.min.y ? last.min.x - first.min.x : 0;
	Frame frame;
	frame.pivot = {0, 0};
	frame.size = {std::max(width, 2.f), first.size.y};
	markBox->GetObject().SetFrame(frame);
	markBox->GetObject().SetLocalPosition(first.min);
	if(allChosen) { // all that is written
		const Box start = label->LaidOut().MarkBefore(0, area);
		frame.size = label->LaidOut().Size();
		markBox->GetObject().SetFrame(frame);
		markBox->GetObject().SetLocalPosition({start.min.x, start.Max().y - frame.size.y});
		return markBox->SetColor(label->GetColor().WithAlpha(0.3f));
	}
	const bool lit = IsWriting() && std::fmod(Time::RealNow() - lastWork, 1.0) < 0.6;
	KeepInSight({first.min, frame.size});
	markBox->SetColor(label->GetColor().WithAlpha(!lit ? 0 : width > 0 ? 0.3f : 1));
}

}
