/*
 * Gives graphics their saved fields and draws plain boxes. Drawing multiplies the tint by the
 * shade, so a widget can be darkened without changing its own colour.
 */
#include "engine/ui/graphic.h"

#include "engine/template.h"

namespace engine {

namespace {
const ComponentType<ColorBox> colorBoxType{"ColorBox"};
const ComponentType<TouchArea> touchAreaType{"TouchArea"};
}

void Graphic::Describe(Fields &fields)
{
	Visual::Describe(fields);
	fields("catchesPointer", catchesPointer);
}

void ColorBox::Describe(Fields &fields)
{
	Graphic::Describe(fields);
	fields("additive", additive);
}

void ColorBox::Draw(Painter &painter, const Paint &paint) const
{
	painter.Fill(GetObject().Area(), GetObject().World(), paint.tint * shade, additive);
}

}
