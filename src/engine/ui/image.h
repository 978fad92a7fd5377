// A picture on a canvas.
#pragma once

#include "engine/ui/graphic.h"

#include <string>
#include <string_view>

namespace engine {

class FieldValue;
class Picture;

enum class Side : unsigned char { Left, Right, Bottom, Top };
void ReadField(const FieldValue &from, Side &to);

class Image : public Graphic {
public:
	void Describe(Fields &fields) override;
	void Draw(Painter &painter, const Paint &paint) const override;
	Vec2 PreferredSize(float width) const override;

	// "" shows nothing.
	void SetPicture(std::string_view path);
	const std::string &PicturePath() const;

	float GetFill() const { return fill; }
	void SetFill(float part) { fill = part; }
	void SetNativeSize(); // its box becomes as large as the picture

	float fill = 1;             // how much of it shows, from 0 to 1 ...
	Side fillFrom = Side::Left; // ... beginning at this side
	bool keepsShape = false;    // as large as its box allows, but never distorted
	bool additive = false;

private:
	const Picture *picture = nullptr;
};

}
