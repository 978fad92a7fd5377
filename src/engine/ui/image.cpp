/*
 * Draws a picture into its object's box, whole or in part, and optionally in its own proportions.
 * Only a pointer to the picture is kept, and its path serves as its identity when fields are
 * described or a picture is set.
 */
#include "engine/ui/image.h"

#include "engine/drawing/pictures.h"
#include "engine/template.h"

#include <algorithm>

namespace engine {

namespace {
const ComponentType<Image> type{"Image"};
}

void ReadField(const FieldValue &from, Side &to)
{
	// The words must stand in the order of the enumeration, as their index becomes the value.
	to = static_cast<Side>(ReadWord(from, {"Left", "Right", "Bottom", "Top"}));
}

void Image::Describe(Fields &fields)
{
	Graphic::Describe(fields);
	std::string path = PicturePath();
	fields("picture", path);
	// Goes through the setter, which does nothing when the path is still the same.
	SetPicture(path);
	fields("fill", fill);
	fields("fillFrom", fillFrom);
	fields("keepsShape", keepsShape);
	fields("additive", additive);
}

void Image::SetPicture(std::string_view path)
{
	if(path != PicturePath())
		picture = path.empty() ? nullptr : &GetPicture(path);
}

const std::string &Image::PicturePath() const
{
	static const std::string none;
	return picture ? picture->Path() : none;
}

Vec2 Image::PreferredSize(float) const { return picture ? picture->Size() : Vec2{}; }

void Image::SetNativeSize()
{
	if(picture)
		GetObject().SetSize(picture->Size());
}

void Image::Draw(Painter &painter, const Paint &paint) const
{
	const float part = std::clamp(fill, 0.f, 1.f);
	// Written this way round, the test also turns away a fill that is NaN.
	if(!picture || !(part > 0))
		return;
	Box place = GetObject().Area();
	if(keepsShape) {
		const Vec2 natural = picture->Size();
		// The smaller ratio fits both ways: a 100 by 100 picture in a box of 200 by 100 gets
		// min(2, 1) = 1 and is centred.
		const float scale = std::min(place.size.x / natural.x, place.size.y / natural.y);
		place = {place.Center() - natural * (scale / 2), natural * scale};
	}
	Paint own = paint;
	own.tint = paint.tint * shade;
	own.additive = additive;
	switch(fillFrom) {
	case Side::Left:
		own.part = {{0, 0}, {part, 1}};
		break;
	case Side::Right:
		// Parts are fractions of the picture: a quarter from the right starts at 0.75 and is 0.25
		// wide.
		own.part = {{1 - part, 0}, {part, 1}};
		break;
	case Side::Bottom:
		own.part = {{0, 0}, {1, part}};
		break;
	case Side::Top:
		own.part = {{0, 1 - part}, {1, part}};
		break;
	}
	painter.Draw(*picture, place, GetObject().World(), own);
}

}
