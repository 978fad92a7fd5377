/*
 * Builds the picture of a look by drawing the layers of its style one after another onto a sheet,
 * from back to front. Draw sorts out gaps, named parts and repeats; DrawOne gets one shape on a
 * sheet of its own from Shape, retouches it and puts shadow, edge and shape onto the target. Shape
 * comes back to Draw for groups and starts a second Composer for pictures. Lengths are in units of
 * the look and become pixels through density, which changes for a while inside evenly scaled
 * groups. Pixels hold colours already multiplied by their opacity.
 */
#include "engine/drawing/compose.h"

#include "engine/drawing/fonts.h"
#include "engine/drawing/looks.h"
#include "engine/drawing/raster.h"
#include "engine/drawing/retouch.h"
#include "engine/drawing/text.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace engine {

namespace {

int Ceil(float value) { return static_cast<int>(std::ceil(value)); }

// How far a point lies outside of a shape around the origin; less than 0 inside.
float FromBox(Vec2 p, Vec2 half, float round)
{
	// The box is made smaller by the radius and the distance is lessened by it again, which rounds
	// the corners. With half 10 by 10 and round 2, the point (13, 0) has beyond (5, -8), so it
	// lies 5 - 2 = 3 outside.
	const Vec2 beyond{std::abs(p.x) - half.x + round, std::abs(p.y) - half.y + round};
	const Vec2 outside{std::max(beyond.x, 0.f), std::max(beyond.y, 0.f)};
	return outside.Length() + std::min(std::max(beyond.x, beyond.y), 0.f) - round;
}

float FromEllipse(Vec2 p, Vec2 half)
{
	// Divides how far the scaled length is from 1 by how steeply it changes there. For a circle
	// this is exact: half 10 and a point at 13 give 1.3 * 0.3 / 0.13 = 3. For other ellipses it is
	// an estimate. In the very middle it would be 0 / 0, so the smaller half is taken.
	const Vec2 once{p.x / half.x, p.y / half.y}, twice{once.x / half.x, once.y / half.y};
	const float steep = twice.Length();
	return steep == 0 ? -std::min(half.x, half.y) : once.Length() * (once.Length() - 1) / steep;
}

float FromPolygon(Vec2 p, const std::vector<Vec2> &corners)
{
	float nearest = 1e9f;
	bool inside = false;
	for(size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
		const Vec2 a = corners[i], side = corners[j] - a, to = p - a;
		// The nearest point of a side is the foot of the perpendicular, held between the two
		// corners by the clamp.
		const float along = std::clamp((to.x * side.x + to.y * side.y) / side.SquaredLength(), 0.f, 1.f);
		nearest = std::min(nearest, (to - side * along).SquaredLength());
		// Counts the sides that a ray to the right crosses; an odd number means inside. A level
		// side has both ends on the same side of p.y, so it is passed over before the division by
		// side.y.
		if((a.y > p.y) != (corners[j].y > p.y) && (p.x < a.x + side.x * (p.y - a.y) / side.y))
			inside = !inside;
	}
	return inside ? -std::sqrt(nearest) : std::sqrt(nearest);
}

// Draws one look at one density. The stored emoji and the random sequence are shared by all layers
// and live as long as the Composer, so the order in which layers are drawn decides which random
// numbers they get.
class Composer {
public:
	Composer(const Look &look, float density) : look(look), density(density) {}

	Sheet Whole()
	{
		// 96 units at a density of 1.5 make 144 pixels; a tiny look still gets one pixel each way.
		const Vec2 size = look.Pair("size", {96, 96}) * density;
		Sheet sheet(std::max(1, static_cast<int>(std::round(size.x))),
		            std::max(1, static_cast<int>(std::round(size.y))));
		for(const LookLayer &layer : look.style->layers)
			Draw(layer, sheet);
		return sheet;
	}

private:
	// --- settings; one with a gap that nothing fills counts as not given
	float Number(const Settings &settings, std::string_view name, float usual) const
	{
		const std::vector<float> numbers = ReadNumbers(settings, name, look);
		return numbers.empty() ? usual : numbers[0];
	}
	Vec2 Pair(const Settings &settings, std::string_view name, Vec2 usual) const
	{
		const std::vector<float> numbers = ReadNumbers(settings, name, look);
		return numbers.size() < 2 ? usual : Vec2{numbers[0], numbers[1]};
	}
	// Null if the setting is missing or if a single one of its words can't be filled. Whoever gets
	// words back may therefore use the result of Fill on each of them without asking again.
	const Words *Given(const LookLayer &layer, std::string_view name) const
	{
		const auto found = layer.settings.find(name);
		if(found == layer.settings.end())
			return nullptr;
		for(const std::string &word : found->second)
			if(!look.Fill(word))
				return nullptr;
		return &found->second;
	}

	// --- layers
	struct Variant {
		Vec2 at, scale;
		float turn;
	};

	void Draw(const LookLayer &layer, Sheet &onto)
	{
		// A setting that is absent does no harm, but one that is there with an open gap drops the
		// whole layer. Without this, a text with a gap would fall through to the next kind in
		// Shape.
		for(const char *needed : {"emoji", "text", "box", "ellipse", "color", "part", "picture"})
			if(layer.settings.contains(needed) && !Given(layer, needed))
				return;
		// The layers of the named style go straight onto the same sheet and fill their gaps from
		// the same look. The place, scale and repeat of this layer play no part; a name without a
		// style draws nothing.
		if(const Words *part = Given(layer, "part")) {
			if(const LookStyle *style = FindStyle(*look.Fill((*part)[0])))
				for(const LookLayer &below : style->layers)
					Draw(below, onto);
			return;
		}
		const int count = static_cast<int>(Number(layer.settings, "repeat", 1));
		const Vec2 at = Pair(layer.settings, "at", {}), step = Pair(layer.settings, "step", {});
		const Vec2 about = Pair(layer.settings, "about", {}); // stays where it is when the rest is turned and scaled
		const Vec2 vary = Pair(layer.settings, "vary", {});   // the size by a part, the place by a distance
		// From -1 to 1 in steps of a thousandth, as the remainder runs from 0 to 2000.
		const auto Random = [this] { return static_cast<float>(random() % 2001) / 1000 - 1; };
		for(int i = 0; i < count; ++i) {
			// Repeats lie evenly around at: three of them take -1, 0 and 1 steps, two take -0.5
			// and 0.5.
			Variant variant{at + step * (static_cast<float>(i) - static_cast<float>(count - 1) / 2),
			                Pair(layer.settings, "scale", {1, 1}), Number(layer.settings, "turn", 0)};
			// Turning and scaling work around the middle of the shape, so the shape is moved back
			// by as much as about was carried off. With about at (10, 0) and a scale of 2 it would
			// land at 20, hence a shift of -10.
			variant.at += about - Affine::From({}, variant.turn, variant.scale).Direction(about);
			// Each repeat takes three numbers from the shared sequence, so one more repeat changes
			// the variation of all that is drawn after it. A single shape takes none.
			if(count > 1) {
				variant.scale = variant.scale * (1 + vary.x * Random());
				variant.at += Vec2{Random(), Random() * 0.3f} * vary.y;
			}
			DrawOne(layer, variant, onto);
		}
	}

	void DrawOne(const LookLayer &layer, const Variant &variant, Sheet &onto)
	{
		Sheet own = Shape(layer, variant, onto);
		if(own.Width() <= 1)
			return;
		const float hue = Number(layer.settings, "hue", 0), saturation = Number(layer.settings, "saturation", 1);
		if(hue != 0 || saturation != 1)
			Recolor(own, hue, saturation);
		if(const Words *mist = Given(layer, "mist"))
			Veil(own, ReadColor((*mist)[0], look));
		if(const Vec2 window = Pair(layer.settings, "within", {}); window.x > 0)
			KeepWithin(own, window * density / 2);

		// Both are made after recolouring and cutting, so they follow the outline that is really
		// seen; the shadow follows the edge where there is one. The edge is given as width and
		// colour, the shadow as two distances, blur and colour. Widths are turned into pixels
		// here, distances only in Put.
		const Words *edge = Given(layer, "edge"), *shadow = Given(layer, "shadow");
		Sheet around(1, 1);
		if(edge) {
			const float width = ReadNumber(*look.Fill((*edge)[0])) * density;
			around = Grown(own, width, Ceil(width) + 1);
		}
		if(shadow) {
			const auto Value = [&](int i) { return ReadNumber(*look.Fill((*shadow)[i])); };
			const float blur = Value(2) * density;
			Put(Blurred(edge ? around : own, blur, Ceil(blur * 2) + 1), variant.at + Vec2{Value(0), Value(1)},
			    ReadColor((*shadow)[3], look), onto);
		}
		if(edge)
			Put(around, variant.at, ReadColor((*edge)[1], look), onto);
		Put(own, variant.at, {}, onto);
	}

	// What lies outside of an ellipse around the middle is cut away.
	static void KeepWithin(Sheet &sheet, Vec2 half)
	{
		constexpr uint32_t two = 0x00ff00ff;
		for(int y = 0; y < sheet.Height(); ++y)
			for(int x = 0; x < sheet.Width(); ++x) {
				const Vec2 place{x + 0.5f - sheet.Width() / 2.f, y + 0.5f - sheet.Height() / 2.f};
				// From 0 to 256, not 255, so that a fully kept pixel comes out of the shift by 8
				// unchanged.
				const auto part = static_cast<uint32_t>(std::clamp(0.5f - FromEllipse(place, half), 0.f, 1.f) * 256);
				uint32_t &pixel = sheet.Row(y)[x];
				// Two channels are multiplied at once, each with 16 bits of room: 255 * 256 =
				// 65280 doesn't spill into its neighbour. Opacity shrinks along with the colours,
				// which keeps them multiplied by it.
				pixel = ((pixel & two) * part >> 8 & two) | ((pixel >> 8 & two) * part & ~two);
			}
	}

	// A sheet whose middle lies at this distance from the middle of the other.
	void Put(const Sheet &sheet, Vec2 at, Color tint, Sheet &onto) const
	{
		// Half of the spare room plus the way, in whole pixels: 40 within 100 and a way of 5 begin
		// at 35. The way up is negated below because rows count downwards.
		const auto Corner = [](int outer, int inner, float way) {
			return static_cast<int>(std::round(static_cast<float>(outer - inner) / 2 + way));
		};
		StampList stamps;
		stamps.Begin(onto.Width(), onto.Height());
		stamps.AddCopy(sheet, Corner(onto.Width(), sheet.Width(), at.x * density),
		               Corner(onto.Height(), sheet.Height(), -at.y * density), Paint{.tint = tint});
		Print(stamps.all, onto);
	}

	// The layer alone, around the middle of a sheet of its own; of one pixel if there is nothing to see.
	Sheet Shape(const LookLayer &layer, const Variant &variant, const Sheet &onto)
	{
		const Color color = Given(layer, "color") ? ReadColor((*Given(layer, "color"))[0], look) : Color{};
		if(!layer.layers.empty()) {
			// What becomes larger or smaller on the whole is drawn that large at once: its edges stay sharp.
			const bool isEven = variant.turn == 0 && variant.scale.x == variant.scale.y && variant.scale.x > 0;
			const float usual = density;
			// All that is drawn below reads density, so this alone enlarges the whole group. It
			// has to be set back before the return, or the layers that follow would be enlarged
			// too.
			if(isEven)
				density *= variant.scale.x;
			// Large enough for all of it that is seen after it was moved and made smaller.
			const float shrinks = isEven ? 1 : std::min({1.f, std::abs(variant.scale.x), std::abs(variant.scale.y)});
			// The way counts twice because the group is drawn around its middle. With 100 pixels
			// seen, a way of 10 units at density 1 and a shrinking to 0.5, the room is (100 + 20)
			// / 0.5 = 240. The limit of 0.1 keeps a scale near 0 from asking for an endless sheet.
			const auto Room = [&](int seen, float way) {
				return Ceil((static_cast<float>(seen) + 2 * std::abs(way) * usual) / std::max(shrinks, 0.1f));
			};
			Sheet group(Room(onto.Width(), variant.at.x), Room(onto.Height(), variant.at.y));
			for(const LookLayer &below : layer.layers)
				Draw(below, group);
			density = usual;
			if(isEven)
				return group;
			// Back to units, since Placed multiplies by density itself.
			const Vec2 size{group.Width() / density, group.Height() / density};
			Pixels pixels(std::move(group));
			return Placed(pixels, size, variant, color);
		}
		const float high = Number(layer.settings, "high", 64);
		if(const Words *emoji = Given(layer, "emoji")) {
			const std::string &name = *look.Fill((*emoji)[0]);
			const float cut = Number(layer.settings, "cut", 0);
			// The height handed over is the one in pixels on the target; it only chooses among the
			// stored sizes. The size in units follows from high and the proportions of the sheet.
			Pixels &pixels = EmojiPixels(name, cut, high * density * std::abs(variant.scale.y));
			const Sheet &sheet = pixels.Whole();
			return Placed(pixels, {high * sheet.Width() / sheet.Height(), high}, variant, color);
		}
		if(const Words *picture = Given(layer, "picture")) {
			const float larger = std::abs(variant.scale.y);
			// Drawn at the density at which it will be seen, so it needs hardly any resampling.
			// The second Composer begins its own random sequence, so the picture inside doesn't
			// use up numbers of this one. The size is divided by the same factor, because Placed
			// applies the scale again.
			Pixels pixels(Composer(*FindLook(*look.Fill((*picture)[0])), density * larger).Whole());
			const Vec2 size{static_cast<float>(pixels.Whole().Width()), static_cast<float>(pixels.Whole().Height())};
			return Placed(pixels, size / (density * larger), variant, {});
		}
		if(const Words *words = Given(layer, "text")) {
			// The scale goes into the size of the font, so letters are drawn at their final size
			// instead of being stretched. Only the upright scale counts here.
			const Text text(*look.Fill((*words)[0]),
			                {.size = high * variant.scale.y * density, .color = color, .bold = true});
			Sheet sheet(Ceil(text.Size().x) + 2, Ceil(text.Size().y) + 2);
			StampList stamps;
			stamps.Begin(sheet.Width(), sheet.Height());
			stamps.AddText(text, {{}, {static_cast<float>(sheet.Width()), static_cast<float>(sheet.Height())}}, {}, {},
			               -1);
			Print(stamps.all, sheet);
			return sheet;
		}
		return Filled(layer, variant, onto);
	}

	// Hardly smaller than it will be seen, in one of few sizes.
	Pixels &EmojiPixels(const std::string &name, float cut, float height)
	{
		constexpr float usual = 128, step = 48;
		// A height of 200 gives (200 - 128) / 48 = 1.5, so 2 steps, and the sheet grows by 1 + 2 *
		// 48 / 128 = 1.75. Up to about 140 it stays as the font made it. Rounding to steps lets
		// similar sizes share one entry.
		const int steps = height < 1.1f * usual ? 0 : Ceil((height - usual) / step);
		const std::tuple key{name, cut, steps};
		const auto found = emojis.find(key);
		if(found != emojis.end())
			return found->second;
		Sheet sheet = WithoutFoot(EmojiSheet(name), cut);
		const float times = 1 + static_cast<float>(steps) * step / usual;
		if(steps > 0)
			sheet = Enlarged(sheet, Ceil(sheet.Width() * times), Ceil(sheet.Height() * times));
		// Elements of a map stay where they are when others are added, so the reference remains
		// good as long as the Composer lives.
		return emojis.emplace(key, std::move(sheet)).first->second;
	}

	// Without the lowest part, such as the shoulders below a head.
	static Sheet WithoutFoot(Sheet sheet, float part)
	{
		// With a part of 0.25, 75 of 100 rows are kept. The others are cleared, not removed, so
		// proportions and middle stay as they were.
		const int kept = Ceil(static_cast<float>(sheet.Height()) * (1 - std::clamp(part, 0.f, 1.f)));
		for(int y = kept; y < sheet.Height(); ++y)
			std::fill_n(sheet.Row(y), sheet.Width(), 0u);
		return sheet;
	}

	// Pixels at this size, turned. Where they shrink, they are made twice as large first, which keeps fine lines clean.
	Sheet Placed(Pixels &pixels, Vec2 size, const Variant &variant, Color tint) const
	{
		const bool shrinks = size.y * std::abs(variant.scale.y) * density < static_cast<float>(pixels.Whole().Height());
		const int times = shrinks ? 2 : 1;
		const Affine transform = Affine::From({}, variant.turn, variant.scale * density * static_cast<float>(times));
		const Vec2 across = transform.Direction({size.x, 0}), up = transform.Direction({0, size.y});
		// The sums are the width and height of the turned rectangle. Even numbers put its middle
		// on a border between pixels and leave no odd row or column when the sheet is halved.
		Sheet sheet(2 * Ceil((std::abs(across.x) + std::abs(up.x)) / 2),
		            2 * Ceil((std::abs(across.y) + std::abs(up.y)) / 2));
		StampList stamps;
		stamps.Begin(sheet.Width(), sheet.Height());
		const Affine toMiddle{{1, 0}, {0, 1}, {sheet.Width() / 2.f, sheet.Height() / 2.f}};
		stamps.Add(pixels, {-size / 2, size}, toMiddle * transform, Paint{.tint = tint});
		Print(stamps.all, sheet);
		return shrinks ? Halved(sheet) : sheet;
	}

	// A shape in its colours, which run from its top to its bottom.
	Sheet Filled(const LookLayer &layer, const Variant &variant, const Sheet &onto) const
	{
		const Vec2 box = Pair(layer.settings, "box", {}), ellipse = Pair(layer.settings, "ellipse", {});
		const std::vector<float> numbers = ReadNumbers(layer.settings, "polygon", look);
		std::vector<Vec2> corners;
		for(size_t i = 0; i + 1 < numbers.size(); i += 2)
			corners.push_back({numbers[i], numbers[i + 1]});
		// Half the size around the origin; a box goes before an ellipse. A polygon takes its
		// farthest corner each way, so even one that lies to one side gets a sheet centred on the
		// origin.
		Vec2 half = box.x > 0 ? box / 2 : ellipse / 2;
		for(const Vec2 corner : corners)
			half = {std::max(half.x, std::abs(corner.x)), std::max(half.y, std::abs(corner.y))};
		if(half.x <= 0 || half.y <= 0)
			return {1, 1};

		std::vector<Color> colors;
		if(const Words *words = Given(layer, "color"))
			for(const std::string &word : *words)
				colors.push_back(ReadColor(word, look));
		if(colors.empty())
			colors.emplace_back();
		// The last colour is there twice so that ColorAt can always read stop + 1. Two colours
		// make a list of three and way runs from 0 to 1; at the bottom stop is 1 and the next is
		// 2.
		colors.push_back(colors.back());

		// At least one pixel wide: this smooths the edge and keeps Cover from dividing by 0.
		const float round = Number(layer.settings, "round", 0),
		            soft = std::max(Number(layer.settings, "soft", 0), 1 / density);
		const float wall = Number(layer.settings, "hollow", 0);
		// The rounding of a polygon is added outside its corners and needs room, while that of a
		// box is taken from within.
		const float reach = soft + (corners.empty() ? 0 : round);
		const Affine transform = Affine::From({}, variant.turn, variant.scale * density), back = transform.Inverse();
		const Vec2 across = transform.Direction({half.x + reach, 0}), up = transform.Direction({0, half.y + reach});
		Vec2 extent{std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
		// Soft lights reach far beyond their picture. What nobody will see of them is never made.
		if(!Given(layer, "edge") && !Given(layer, "shadow"))
			extent = {std::min(extent.x, onto.Width() / 2.f + std::abs(variant.at.x) * density + 1),
			          std::min(extent.y, onto.Height() / 2.f + std::abs(variant.at.y) * density + 1)};
		Sheet sheet(2 * Ceil(extent.x), 2 * Ceil(extent.y));
		// From the middle of a pixel to the shape's own units, without its turn and scale. The
		// sign of y changes because rows count downwards.
		const auto Place = [&](float x, float y) {
			return back.Direction({x + 0.5f - sheet.Width() / 2.f, sheet.Height() / 2.f - y - 0.5f});
		};
		const auto Outside = [&](Vec2 p) {
			const float outside = box.x > 0       ? FromBox(p, half, round)
			                      : ellipse.x > 0 ? FromEllipse(p, half)
			                                      : FromPolygon(p, corners) - round;
			// Leaves a band inwards from the edge. With a wall of 4, distances 0 and -4 both
			// become 0, -2 stays -2 in the middle of the band, and -10 becomes 6, which is outside
			// again.
			return wall > 0 ? std::abs(outside + wall / 2) - wall / 2 : outside;
		};
		// Half covered right at the edge, from full to nothing across soft. Edges wider than two
		// pixels are eased at both ends, so that no line shows where the fading begins.
		const auto Cover = [&](float outside) {
			const float cover = std::clamp(0.5f - outside / soft, 0.f, 1.f);
			return soft * density > 2 ? cover * cover * (3 - 2 * cover) : cover;
		};
		const auto ColorAt = [&](Vec2 p) {
			const float way =
			    std::clamp((half.y - p.y) / (2 * half.y), 0.f, 1.f) * static_cast<float>(colors.size() - 2);
			const size_t stop = static_cast<size_t>(way);
			return Lerp(colors[stop], colors[stop + 1], way - static_cast<float>(stop));
		};
		const bool isEven = variant.turn == 0; // the colour stays along a row

		// Coarse measuring begins with edges 24 pixels wide: soft 4 at density 10 gives 40 / 12, a
		// step of 3.
		if(const int step = std::min(static_cast<int>(soft * density / 12), 16); step > 1) {
			const auto CoverAt = [&](int x, int y) { return Cover(Outside(Place(x, y))); };
			FillSoftly(sheet, step, isEven, CoverAt, [&](int x, int y) { return ColorAt(Place(x, y)); });
			return sheet;
		}
		// The smaller scale is used so that a distance in units never promises more pixels than
		// there are in the tighter direction.
		const float pixels = density * std::min(std::abs(variant.scale.x), std::abs(variant.scale.y)); // in a unit
		for(int y = 0; y < sheet.Height(); ++y)
			for(int x = 0; x < sheet.Width();) {
				const Vec2 p = Place(x, y);
				const float outside = Outside(p);
				// Far from the edge the next pixels need no measuring: the edge can't come nearer by more than they are
				// wide. (The distance from an ellipse is a rough one.)
				const float certain = (std::abs(outside) - soft / 2) * pixels * (ellipse.x > 0 ? 0.4f : 1.f);
				const int end = std::min(sheet.Width(), x + std::max(1, static_cast<int>(certain)));
				const float cover = Cover(outside);
				if(cover <= 0) {
					x = end;
					continue;
				}
				const Color color = ColorAt(p);
				// Without a turn the whole stretch has one colour and one cover. With a turn the
				// colour changes along the row, so only one pixel is written at a time.
				const int run = isEven ? end : x + 1;
				// The pattern of Dithered repeats every four pixels, so four values fill a run of
				// any length. Both loops count from the start of the run, which keeps them in step
				// with x.
				uint32_t four[4];
				for(int i = 0; i < std::min(4, run - x); ++i)
					four[i] = Dithered(color, cover, x + i, y);
				for(int i = 0; x < run; ++i, ++x)
					sheet.Row(y)[x] = four[i & 3];
			}
		return sheet;
	}

	// A soft edge changes slowly: how much it covers is measured here and there, and lies evenly in between.
	template <class CoverAt, class ColorAt>
	static void FillSoftly(Sheet &sheet, int step, bool isEven, const CoverAt &coverAt, const ColorAt &colorAt)
	{
		// One point every step pixels and one past the right end: width 100 and step 16 give 8
		// points, the last at 112. Each stretch thus has a value on both sides.
		std::vector<float> above(sheet.Width() / step + 2), below(above.size());
		const auto Measure = [&](std::vector<float> &row, int y) {
			for(size_t i = 0; i < row.size(); ++i)
				row[i] = coverAt(static_cast<int>(i) * step, y);
		};
		Measure(below, 0);
		for(int y = 0; y < sheet.Height(); ++y) {
			if(y % step == 0) {
				// The lower row of the last band is the upper row of this one, so each row is
				// measured once. The call before the loop supplies the first.
				above.swap(below);
				Measure(below, y + step);
			}
			const float down = static_cast<float>(y % step) / static_cast<float>(step);
			const auto Here = [&](size_t i) { return above[i] + (below[i] - above[i]) * down; };
			Color color = colorAt(0, y); // stays along an even row
			for(size_t i = 0; i + 1 < above.size(); ++i) {
				float cover = Here(i);
				const float next = Here(i + 1), change = (next - cover) / static_cast<float>(step);
				if(cover <= 0 && next <= 0)
					continue;
				const int begin = static_cast<int>(i) * step, end = std::min(sheet.Width(), begin + step);
				for(int x = begin; x < end; ++x, cover += change) {
					if(!isEven)
						color = colorAt(x, y);
					sheet.Row(y)[x] = Dithered(color, cover, x, y);
				}
			}
		}
	}

	static uint32_t Dithered(Color color, float cover, int x, int y)
	{
		// A fraction that depends on the place is added before the cut to whole numbers, so 100.5
		// becomes 100 here and 101 there, and slow changes show no bands. All channels share it,
		// so no colour exceeds the opacity.
		const float lift = (static_cast<float>(ditherLift[y & 3][x & 3]) + 0.5f) / 16,
		            opacity = std::clamp(color.a, 0.f, 1.f) * cover;
		const auto Part = [&](float value) {
			return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * opacity * 255 + lift);
		};
		return Part(1) << 24 | Part(color.r) << 16 | Part(color.g) << 8 | Part(color.b);
	}

	const Look &look;
	float density;
	std::map<std::tuple<std::string, float, int>, Pixels> emojis; // those drawn so far
	// The fixed seed gives a look the same variation each time it is composed.
	std::minstd_rand random{11};
};

}

Pixels Compose(const Look &look, float density)
{
	Composer composer(look, density);
	Sheet sheet = composer.Whole();
	sheet.opaque = true;
	for(int y = 0; y < sheet.Height() && sheet.opaque; ++y)
		sheet.opaque =
		    std::all_of(sheet.Row(y), sheet.Row(y) + sheet.Width(), [](uint32_t pixel) { return pixel >> 24 == 255; });
	Pixels pixels(std::move(sheet));
	pixels.density = density;
	const std::vector<float> border = ReadNumbers(look.style->settings, "border", look);
	// Fewer than four numbers are used in turn: 8 alone gives 8 on each side, 8 and 4 give 8, 4,
	// 8, 4.
	if(!border.empty())
		pixels.border = {border[0], border[1 % border.size()], border[2 % border.size()], border[3 % border.size()]};
	return pixels;
}

}
