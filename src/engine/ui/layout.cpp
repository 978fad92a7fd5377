/*
 * Sizes and places the children of rows, columns and grids, and fits boxes to what they hold. Each
 * frame the topmost layout starts Arrange, which goes down the tree: it stretches the children,
 * arranges what is below them, then lets FitSize change the box itself, and places the children
 * last because places depend on final sizes. A FitSize with no enabled layout on its object or its
 * parent applies itself.
 */
#include "engine/ui/layout.h"

#include "engine/template.h"
#include "engine/ui/graphic.h"

#include <algorithm>

namespace engine {

namespace {

const ComponentType<Row> rowType{"Row"};
const ComponentType<Column> columnType{"Column"};
const ComponentType<Grid> gridType{"Grid"};
const ComponentType<FitSize> fitType{"FitSize"};

}

void ReadField(const FieldValue &from, Margins &to)
{
	std::vector<float> n;
	ReadField(from, n);
	// [24, 16] gives 24 left and right and 16 top and bottom. An empty list or three numbers ends
	// in Fail.
	if(n.size() == 1)
		to = {n[0], n[0], n[0], n[0]};
	else if(n.size() == 2)
		to = {n[0], n[0], n[1], n[1]};
	else if(n.size() == 4)
		to = {n[0], n[1], n[2], n[3]};
	else
		from.Fail("one, two or four numbers are wanted here");
}

// --- what all layouts share

Layout *Layout::Of(const Object *object)
{
	Layout *layout = object->Get<Layout>();
	return layout && layout->IsEnabled() ? layout : nullptr;
}

void Layout::Describe(Fields &fields)
{
	fields("padding", padding);
	fields("align", align);
}

std::vector<Object *> Layout::Children() const
{
	std::vector<Object *> all;
	for(const auto &child : GetObject().Children()) {
		const Frame *frame = child->GetFrame();
		// Equal anchors mean a size of its own, which a layout can set.
		if(frame && frame->anchorMin == frame->anchorMax && child->IsActiveSelf() && !child->IsOver())
			all.push_back(child.get());
	}
	return all;
}

Box Layout::Inside() const
{
	const Box box = GetObject().Area();
	return {box.min + Vec2{padding.left, padding.bottom}, box.size - padding.Sum()};
}

// The position belongs to the child's origin, not its corner. A box 100 wide around its origin has
// min.x -50, so a lower left of 20 puts the origin at 70.
void Layout::Put(Object &child, Vec2 lowerLeft) { child.SetLocalPosition(lowerLeft - child.Area().min); }

void Layout::LateUpdate()
{
	// Above another layout it is that one's turn, which needs the sizes from here.
	if(!Of(GetObject().Parent()))
		Arrange(GetObject(), false);
}

void Layout::Arrange(Object &object) { Arrange(object, true); }

// Without always, only children with a Layout or FitSize are visited, and nothing is placed while
// the children, their sizes and the box are as before.
void Layout::Arrange(Object &object, bool always)
{
	Layout *layout = Of(&object);
	FitSize *fit = object.Get<FitSize>();
	// Children that break lines have their height only once they know their width, and that may depend on the others.
	for(int round = 0; round < 3; ++round) {
		// Before the children, because a child's own layout needs the width it is given here.
		if(layout)
			layout->Stretch();
		for(const auto &child : object.Children())
			if(child->IsActiveSelf() && !child->IsOver() && (always || child->Get<Layout>() || child->Get<FitSize>()))
				Arrange(*child, always);
		// A changed box changes what Stretch hands out, so another round follows. Without a
		// FitSize one round is enough.
		if(!fit || !fit->Apply(layout))
			break;
	}
	if(!layout)
		return;
	// The pointers are only compared, in order, so adding, removing or reordering children counts
	// as a change. Positions are left out, which lets a child stay where a hand put it.
	std::vector<std::pair<const Object *, Vec2>> now;
	for(const Object *child : layout->Children())
		now.emplace_back(child, child->Area().size);
	if(always || now != layout->before || object.Area() != layout->boxBefore) {
		layout->before = std::move(now);
		layout->boxBefore = object.Area();
		layout->Place();
	}
}

// --- rows and columns

void Line::Describe(Fields &fields)
{
	Layout::Describe(fields);
	fields("spacing", spacing);
	fields("stretch", stretch);
	fields("share", share);
}

Vec2 Line::ContentSize() const
{
	float along = 0, across = 0;
	const std::vector<Object *> children = Children();
	for(const Object *child : children) {
		const Vec2 size = child->Area().size;
		along += upright ? size.y : size.x;
		across = std::max(across, upright ? size.x : size.y);
	}
	// Three children have two gaps: 40 high each with a spacing of 8, they take 136.
	if(children.size() > 1)
		along += spacing * static_cast<float>(children.size() - 1);
	return padding.Sum() + (upright ? Vec2{across, along} : Vec2{along, across});
}

void Line::Stretch()
{
	if(!stretch && !share)
		return;
	const std::vector<Object *> children = Children();
	const Vec2 room = Inside().size;
	const float count = static_cast<float>(children.size()), gaps = spacing * (count - 1);
	// Inside 320 with three children and gaps of 10, each gets (320 - 20) / 3 = 100.
	const Vec2 even = upright ? Vec2{room.x, (room.y - gaps) / count} : Vec2{(room.x - gaps) / count, room.y};
	for(Object *child : children) {
		Vec2 size = child->Area().size;
		// In a column stretch sets the width and share the height; in a row it is the other way
		// round.
		if(upright ? stretch : share)
			size.x = even.x;
		if(upright ? share : stretch)
			size.y = even.y;
		if(size != child->Area().size)
			child->SetSize(size);
	}
}

void Line::Place()
{
	const Box inside = Inside();
	// ContentSize counts the padding and inside doesn't, so it is added back. With 64 to spare and
	// align.y 0.5, a column begins 32 below the top.
	const Vec2 spare = inside.size + padding.Sum() - ContentSize();
	Vec2 at = upright ? Vec2{0, inside.Max().y - spare.y * (1 - align.y)} : Vec2{inside.min.x + spare.x * align.x, 0};
	for(Object *child : Children()) {
		const Vec2 size = child->Area().size;
		if(upright) {
			Put(*child, {inside.min.x + (inside.size.x - size.x) * align.x, at.y - size.y});
			at.y -= size.y + spacing;
		} else {
			Put(*child, {at.x, inside.min.y + (inside.size.y - size.y) * align.y});
			at.x += size.x + spacing;
		}
	}
}

// --- grids

void Grid::Describe(Fields &fields)
{
	Layout::Describe(fields);
	fields("cell", cell);
	fields("spacing", spacing);
	fields("columns", columns);
}

int Grid::Columns(int count) const
{
	int room = columns;
	// n cells have n - 1 gaps, so one more gap makes the division exact: 320 wide with cells of
	// 100 and gaps of 10 gives 330 / 110 = 3. The 0.01 keeps rounding from losing a column.
	if(room <= 0)
		room = static_cast<int>((Inside().size.x + spacing.x + 0.01f) / std::max(cell.x + spacing.x, 1.f));
	// No more columns than children, so that a short row is still aligned as a whole.
	return std::clamp(room, 1, std::max(count, 1));
}

Vec2 Grid::ContentSize() const
{
	const int count = static_cast<int>(Children().size()), across = Columns(count);
	if(count == 0)
		return padding.Sum();
	// Rows are rounded up: seven children in three columns need (7 + 2) / 3 = 3. The gap after the
	// last cell is taken off again.
	const Vec2 cells{static_cast<float>(across), static_cast<float>((count + across - 1) / across)};
	return padding.Sum() + cells * (cell + spacing) - spacing;
}

void Grid::Stretch()
{
	for(Object *child : Children())
		if(child->Area().size != cell)
			child->SetSize(cell);
}

void Grid::Place()
{
	const std::vector<Object *> children = Children();
	const int across = Columns(static_cast<int>(children.size()));
	const Box inside = Inside();
	const Vec2 spare = inside.size + padding.Sum() - ContentSize();
	const Vec2 corner{inside.min.x + spare.x * align.x, inside.Max().y - spare.y * (1 - align.y)};
	for(std::size_t i = 0; i < children.size(); ++i) {
		const Vec2 place{static_cast<float>(i % across), static_cast<float>(i / across)};
		const Vec2 upperLeft = place * (cell + spacing);
		// Rows count downward while y goes up, and Put wants the lower corner, hence one cell
		// height less.
		Put(*children[i], {corner.x + upperLeft.x, corner.y - upperLeft.y - cell.y});
	}
}

// --- boxes as large as what they hold

void FitSize::Describe(Fields &fields)
{
	fields("width", width);
	fields("height", height);
	fields("widest", widest);
	fields("least", least);
}

void FitSize::LateUpdate()
{
	// Otherwise Arrange calls Apply, at the right moment between children and parent.
	if(!Layout::Of(&GetObject()) && !Layout::Of(GetObject().Parent()))
		Apply(nullptr);
}

bool FitSize::Apply(const Layout *layout)
{
	Object &object = GetObject();
	const Vec2 before = object.Area().size;
	Vec2 size = before;
	if(layout) {
		const Vec2 content = layout->ContentSize();
		if(width)
			size.x = widest > 0 ? std::min(content.x, widest) : content.x;
		if(height)
			size.y = content.y;
	} else if(const Graphic *graphic = object.Get<Graphic>()) {
		// A hair more, so that the last word doesn't break to a new line.
		if(width)
			size.x = std::max(graphic->PreferredSize(widest).x + 0.5f, least.x);
		// Measured at the width just chosen, since that decides where lines break.
		if(height)
			size.y = graphic->PreferredSize(size.x).y;
	}
	// Comes after widest, so least wins when the two disagree.
	if(width)
		size.x = std::max(size.x, least.x);
	if(height)
		size.y = std::max(size.y, least.y);
	// A change of less than 0.01 counts as none, or rounding could cause further rounds in
	// Arrange.
	if((size - before).SquaredLength() < 1e-4f)
		return false;
	object.SetSize(size);
	return true;
}

}
