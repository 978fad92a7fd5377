// For guides that let one thing alone be touched.
#pragma once

#include "engine/object.h"
#include "engine/ui/layout.h"

// Something that is lifted above the darkness for a while, as large as before; a gap keeps its place.
struct Lifted {
	engine::Weak<engine::Object> object, parent, gap;
	engine::Frame frame;
	int index = 0;

	void Lift(engine::Object &what, engine::Object &plane)
	{
		object = &what;
		parent = what.Parent();
		index = what.SiblingIndex();
		engine::Layout::Arrange(*parent); // its place may still be to come
		frame = *what.GetFrame();
		const engine::Frame alone{.pivot = frame.pivot, .size = what.Area().size};
		const engine::Vec2 place = what.Position();
		what.SetParent(&plane, true);
		what.SetFrame(alone);
		what.SetPosition(place);
		gap = &engine::Object::Create("Gap", parent.Get());
		gap->SetFrame(frame);
		gap->SetSiblingIndex(index);
	}
	void PutBack()
	{
		if(gap)
			gap->Destroy();
		if(!object)
			return;
		if(!parent)
			return object->Destroy();
		object->SetParent(parent.Get(), true);
		object->SetSiblingIndex(index);
		object->SetFrame(frame);
	}
};
