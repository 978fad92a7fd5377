// Looks at what is shown as a player does, on a desk and on a phone, and tells what is hard to read or to hit.
#pragma once

#include "engine/drawing/painter.h"
#include "engine/ui/scroll_view.h"
#include "game/tapper.h"

#include <algorithm>
#include <cmath>

class Eye : Tapper {
public:
	// Draws the screen as it stands, and keeps the picture if it shall.
	std::vector<std::string> Look(const std::string &file = "")
	{
		complaints.clear();
		Draw();
		if(!file.empty())
			painter.Save(file);
		LookAtTexts();
		for(Object *root : {&Stage::SceneRoot(), &Stage::KeptRoot()})
			LookAtWhatCanBeTouched(*root);
		LookAtWhatArtifactsHide();
		LookAtWhatBarsHide();
		return complaints;
	}

private:
	void Want(float wanted, float is, const char *what, const std::string &where)
	{
		char number[16];
		std::snprintf(number, sizeof number, " %.1f: ", static_cast<double>(is));
		if(is < wanted && !where.starts_with("Kept/Debug"))
			complaints.push_back(what + (number + where));
	}

	// --- what can be read

	// The same picture is drawn without any text; where the two differ stands what can be seen of it.
	void LookAtTexts()
	{
		const int width = static_cast<int>(engine::ScreenSize().x), height = static_cast<int>(engine::ScreenSize().y);
		seen.clear();
		for(int y = 0; y < height; ++y)
			for(int x = 0; x < width; ++x)
				seen.push_back(painter.PixelAt(x, y));
		std::vector<engine::Label *> labels;
		for(Object *root : {&Stage::SceneRoot(), &Stage::KeptRoot()})
			for(engine::Label *label : root->GetAllBelow<engine::Label>())
				if(label->GetObject().IsActive() && !label->GetObject().IsOver() && !label->GetText().empty())
					labels.push_back(label);
		std::vector<int> shown;
		for(engine::Label *label : labels)
			shown.push_back(std::exchange(label->shownCharacters, 0));
		Draw();
		for(std::size_t i = 0; i < labels.size(); ++i)
			labels[i]->shownCharacters = shown[i];

		const std::vector<Object *> fronts = FrontsAt(labels);
		const engine::Label *before = nullptr;
		for(std::size_t i = 0; i < labels.size(); ++i) {
			const engine::Label *label = labels[i];
			const Object &object = label->GetObject();
			if(IsCovered(object, fronts[i]) || IsFadingOut(object))
				continue;
			const std::string where = PathOf(object) + " | " + label->GetText();
			if(before && before->GetObject().Parent() == object.Parent() && Touch(WordsOf(*before), WordsOf(*label)))
				complaints.push_back("runs into " + before->GetText() + ": " + where);
			before = label;
			const bool isDull = label->shade.r < 1; // can't be used just now
			Want(isDull ? 2.8f : 4.5f, ContrastOf(*label), "contrast", where);
			// Where much stands side by side, as in a large hand, letters may shrink a little.
			const float scale = PixelsOf(object).size.y / object.Area().size.y;
			Want(engine::ScreenSize().y / 45, label->size * scale, "letters", where);
			Want(engine::ScreenSize().y / 58, label->ShownSize() * scale, "shrunk letters", where);
		}
	}
	// What its letters cover, which is more or less than its box.
	static engine::Box WordsOf(const engine::Label &label)
	{
		const engine::Text &text = label.LaidOut();
		const Vec2 room = label.GetObject().Area().size - text.Size();
		const float left = static_cast<float>(text.alignX) / 2, top = static_cast<float>(text.alignY) / 2;
		const Vec2 corner = label.GetObject().Area().min + Vec2{room.x * left, room.y * (1 - top)};
		return PixelsOf(label.GetObject(), {corner, text.Size()});
	}
	static bool Touch(const engine::Box &one, const engine::Box &other)
	{
		const Vec2 from{std::max(one.min.x, other.min.x), std::max(one.min.y, other.min.y)},
		    to{std::min(one.Max().x, other.Max().x), std::min(one.Max().y, other.Max().y)};
		const float lines = std::min(one.size.y, other.size.y);
		return to.x - from.x > 1 && to.y - from.y > lines / 3; // lines have some air
	}
	// At its clearest point; as good as any if nothing can be seen of it.
	float ContrastOf(const engine::Label &label)
	{
		engine::Box box = PixelsOf(label.GetObject());
		const Vec2 inside = label.GetObject().Area().size, screen = engine::ScreenSize();
		const float beyond = std::max(0.f, label.PreferredSize(0).x - inside.x) * box.size.y / inside.y;
		box = {box.min - Vec2{beyond, 0}, box.size + Vec2{2 * beyond, 0}};
		float clearest = 0, contrast = 21;
		for(int y = std::max(0, static_cast<int>(box.min.y)); y < std::min(screen.y, box.Max().y); ++y)
			for(int x = std::max(0, static_cast<int>(box.min.x)); x < std::min(screen.x, box.Max().x); ++x) {
				const engine::Color text = seen[static_cast<std::size_t>(y * static_cast<int>(screen.x) + x)],
				                    behind = painter.PixelAt(x, y),
				                    ground = label.outline > 0 ? label.outlineColor : behind;
				if(Difference(text, behind) > 0.02f && Difference(text, ground) > clearest) {
					clearest = Difference(text, ground);
					contrast = Contrast(text, ground);
				}
			}
		return contrast;
	}
	static float Difference(engine::Color a, engine::Color b)
	{
		return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
	}
	// How much lighter one of them is, from 1 for the same to 21 for black on white.
	static float Contrast(engine::Color a, engine::Color b)
	{
		const auto light = [](engine::Color color) {
			const auto part = [](float value) {
				return value <= 0.04f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
			};
			return 0.2126f * part(color.r) + 0.7152f * part(color.g) + 0.0722f * part(color.b) + 0.05f;
		};
		const float one = light(a), other = light(b);
		return std::max(one, other) / std::min(one, other);
	}

	template <class Component> static std::vector<Object *> FrontsAt(const std::vector<Component *> &all)
	{
		std::vector<Vec2> places;
		for(const Component *each : all)
			places.push_back(player::PlaceOf(each->GetObject()));
		return engine::Pointer::FrontsAt(places);
	}
	static const Object *ScreenOf(const Object *object)
	{
		while(object->Parent() && object->Parent()->Name() != "Screens")
			object = object->Parent();
		return object;
	}
	// By another screen, or by what is drawn later on the same one.
	static bool IsCovered(const Object &object, const Object *front)
	{
		if(!front || ScreenOf(front) != ScreenOf(&object))
			return front;
		if(front->Get<engine::TouchArea>())
			return false; // which can't be seen
		const auto wayTo = [](const Object *each) {
			std::vector<int> way;
			for(; each->Parent(); each = each->Parent())
				way.insert(way.begin(), each->SiblingIndex());
			return way;
		};
		return wayTo(&object) < wayTo(front);
	}
	// They lie over most screens, and have to leave room for what is there.
	void LookAtWhatArtifactsHide()
	{
		Object *fold = Screens::Find("Fold");
		if(!fold)
			return;
		auto &bar = *fold->Parent()->Get<engine::Graphic>();
		bar.catchesPointer = true; // to be found also between them
		const std::vector<engine::Graphic *> graphics = Stage::SceneRoot().GetAllBelow<engine::Graphic>();
		const std::vector<Object *> fronts = FrontsAt(graphics);
		for(std::size_t i = 0; i < graphics.size(); ++i)
			if(const Object *screen = fronts[i] ? ScreenOf(fronts[i]) : nullptr;
			   screen && screen->Name() == "Artifacts" && screen != ScreenOf(&graphics[i]->GetObject()))
				complaints.push_back("behind the artifacts: " + PathOf(graphics[i]->GetObject()));
		bar.catchesPointer = false;
	}
	// That of a list stands at its right edge once there is more than fits.
	void LookAtWhatBarsHide()
	{
		for(const engine::ScrollView *list : Stage::SceneRoot().GetAllBelow<engine::ScrollView>()) {
			const Object &window = list->GetObject();
			const engine::Box free = PixelsOf(window, {window.Area().min, window.Area().size - Vec2{6, 0}});
			if(list->upright && list->content)
				for(const engine::Graphic *each : list->content->GetAllBelow<engine::Graphic>())
					if(PixelsOf(each->GetObject()).Max().x > free.Max().x + 0.1f)
						complaints.push_back("behind the bar: " + PathOf(each->GetObject()));
		}
	}
	// At the end of a list that goes on.
	static bool IsFadingOut(const Object &object)
	{
		for(const Object *each = &object; each; each = each->Parent())
			if(each->Get<engine::ScrollView>()) {
				const engine::Box window = PixelsOf(*each);
				const float place = player::PlaceOf(object).y, end = engine::ScreenSize().y / 12;
				return place < window.min.y + end || place > window.Max().y - end;
			}
		return false;
	}

	// --- what can be touched

	void LookAtWhatCanBeTouched(Object &from)
	{
		if(!from.IsActive() || from.IsOver())
			return;
		const bool feels = std::ranges::any_of(from.Components(), [](const auto &component) {
			return dynamic_cast<engine::PointerListener *>(component.get());
		});
		if(feels && Reach(&from))
			LookAtRoomFor(from);
		for(const auto &child : from.Children())
			LookAtWhatCanBeTouched(*child);
	}
	// A thumb isn't quite on the middle. What only explains itself may be smaller: another try costs nothing.
	void LookAtRoomFor(const Object &object)
	{
		const Vec2 place = player::PlaceOf(object), screen = engine::ScreenSize();
		if(place.x < 0 || place.y < 0 || place.x > screen.x || place.y > screen.y)
			return;
		if(const Vec2 size = PixelsOf(object).size; size.x * size.y > screen.x * screen.y / 4)
			return; // all around a window
		const float thumb = screen.y / (object.Get<engine::Control>() ? 12.f : 18.f);
		for(const Vec2 way : {Vec2{1, 0}, Vec2{0, 1}}) {
			const auto isFelt = [&](float far) { return engine::Pointer::FeltAt(place + way * far) == &object; };
			if(isFelt(thumb / 2) && isFelt(-thumb / 2))
				continue;
			float room = 1;
			for(const float side : {-1.f, 1.f})
				for(float far = 1; far < thumb && isFelt(side * far); ++far)
					++room;
			Want(thumb, room, way.x > 0 ? "width" : "height", PathOf(object));
		}
	}

	// --- pictures

	void Draw()
	{
		const Vec2 size = engine::ScreenSize();
		painter.Begin(static_cast<int>(size.x), static_cast<int>(size.y));
		engine::DrawStage(painter);
	}
	static engine::Box PixelsOf(const Object &object) { return PixelsOf(object, object.Area()); }
	static engine::Box PixelsOf(const Object &object, const engine::Box &area)
	{
		const Vec2 a = engine::WorldToScreen(object.World() * area.min),
		           b = engine::WorldToScreen(object.World() * area.Max());
		return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::abs(a.x - b.x), std::abs(a.y - b.y)}};
	}
	engine::Painter painter;
	std::vector<engine::Color> seen; // with all texts, row by row
	std::vector<std::string> complaints;
};
