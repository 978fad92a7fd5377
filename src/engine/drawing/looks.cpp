/*
 * Reads a folder of tables into one Tables object and answers lookups by name or path from it. A
 * Reader fills a fresh Tables in a fixed order: the .yaml files, a check of the styles, the .csv
 * rows that refer to them, then the pictures that other pictures ask for. LoadLooks puts the
 * result in place once the whole folder has been read, and Looks loads the default folder when a
 * lookup comes first. Pointers to styles and looks lead into these tables and end with the next
 * LoadLooks.
 */
#include "engine/drawing/looks.h"

#include "engine/drawing/fonts.h"
#include "engine/drawing/pictures.h"
#include "engine/drawing/shelf.h"
#include "engine/failure.h"
#include "engine/parse.h"
#include "engine/template.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>

namespace engine {

namespace {

using Colors = std::map<std::string, Color, std::less<>>;

struct Tables {
	Colors colors;
	std::map<std::string, LookStyle, std::less<>> styles;
	std::map<std::string, Look, std::less<>> looks;
	std::map<std::string, std::shared_ptr<const ParticleRecipe>, std::less<>> particles;
};
std::unique_ptr<Tables> present;

Tables &Looks()
{
	if(!present)
		LoadLooks(AssetsFolder() + "/looks");
	return *present;
}

[[noreturn]] void Fail(const std::string &what) { throw std::runtime_error(what); }

// The first word gives the colour, the later ones change it from left to right. The named colours
// come as an argument because the Reader needs those it has read so far; asking Looks() during the
// first load would start that load again.
Color ReadColor(std::string_view text, const Look &look, const Colors &colors)
{
	const std::string first(text.substr(0, text.find(' ')));
	Color color;
	if(const std::optional<Color> written = ParseColor(first))
		color = *written;
	else if(first.starts_with('#'))
		Fail("\"" + first + "\" is no colour");
	else if(first.starts_with('$')) {
		const std::string *value = look.Fill(first);
		// A gap filled by another gap is refused, so a value like "$color" can't make this
		// function call itself without end.
		if(!value || value->starts_with('$'))
			Fail("nothing fills \"" + first + "\"");
		// The filling may bring changes of its own, which apply first: "$color *0.5" with "gold
		// *0.5" in the gap ends at a quarter of gold's brightness.
		color = ReadColor(*value, look, colors);
	} else if(const auto named = colors.find(first); named != colors.end())
		color = named->second;
	else
		Fail("there is no colour \"" + first + "\"");

	// In "gold *0.7 +0.3" the spaces at 4 and 9 give the changes "*0.7" and "+0.3"; the last one
	// runs to the end of the text.
	for(size_t at = text.find(' '); at != text.npos;) {
		const size_t next = text.find(' ', ++at);
		const std::string change(text.substr(at, next == text.npos ? next : next - at));
		at = next;
		// Two spaces in a row make an empty change. The min keeps substr in range then, as its
		// std::out_of_range would slip past WithPlace, which catches runtime errors.
		const float amount = ReadNumber(change.substr(std::min<size_t>(1, change.size())));
		// * and + keep the alpha, and / touches nothing else: /0.5 multiplies it, so 0.8 becomes
		// 0.4. Nothing is clamped here, so *2 can take a part past 1.
		if(change[0] == '*')
			color = {color.r * amount, color.g * amount, color.b * amount, color.a};
		else if(change[0] == '+')
			color = Lerp(color, Color{}.WithAlpha(color.a), amount);
		else if(change[0] == '/')
			color.a *= amount;
		else
			Fail("\"" + change + "\" does not change a colour");
	}
	return color;
}

// What a setting holds: a letter for each of its words (n a number, c a colour, w any text, e an emoji, s a style, p a path),
// + for more of the last.
struct SettingKind {
	std::string_view name, words;
};
// ReadLayers relies on the order: the entries that say what a layer is stand first, shapeCount of
// them. A new one of that sort belongs among them and raises the count.
constexpr SettingKind layerSettings[] = {
    // These say what it is; a layer has one of them, or layers of its own.
    {"emoji", "e"},
    {"text", "w"},
    {"box", "nn"},
    {"ellipse", "nn"},
    {"polygon", "nnnnnn+"},
    {"part", "s"},
    {"picture", "p"},
    // These say where and how.
    {"at", "nn"},
    {"high", "n"},
    {"cut", "n"},
    {"scale", "nn"},
    {"about", "nn"},
    {"turn", "n"},
    {"color", "c+"},
    {"round", "n"},
    {"soft", "n"},
    {"hollow", "n"},
    {"hue", "n"},
    {"saturation", "n"},
    {"mist", "c"},
    {"edge", "nc"},
    {"shadow", "nnnc"},
    {"repeat", "n"},
    {"step", "nn"},
    {"vary", "nn"},
    {"within", "nn"},
};
constexpr int shapeCount = 7;
// Only these settings of a style are checked by kind. Others may have any name, since they serve
// to fill gaps.
constexpr SettingKind styleSettings[] = {{"size", "nn"}, {"pivot", "nn"}, {"border", "n+"}};

// Reads a whole folder and throws, with file and line, if anything in it is wrong.
class Reader {
public:
	explicit Reader(const std::string &folder) : tables(std::make_unique<Tables>())
	{
		std::vector<std::filesystem::path> files;
		std::error_code none; // a folder that isn't there has no files
		for(const auto &entry : std::filesystem::directory_iterator(folder, none))
			files.push_back(entry.path());
		// A folder is listed in no certain order. Sorting fixes which files come first, which
		// matters because a colour can build on earlier ones and a later one of the same name
		// replaces it.
		std::sort(files.begin(), files.end());
		const auto ReadEach = [&](const char *kind, void (Reader::*read)()) {
			for(const auto &path : files)
				if(path.extension() == kind) {
					file = path.string();
					line = 1;
					WithPlace([&] { (this->*read)(); });
				}
		};
		ReadEach(".yaml", &Reader::ReadYaml);
		// Waits until all .yaml files are read, because a part may name a style from a later file.
		// The look has no values, so gaps that the style doesn't fill itself are passed over.
		for(const auto &[name, style] : tables->styles) {
			file = style.file;
			line = style.line;
			Look open;
			open.style = &style;
			WithPlace([&] { Check(open); });
		}
		ReadEach(".csv", &Reader::ReadRows);
		// Comes last, as a picture may show one whose row is in a later file. The path needs a row
		// of exactly its name here; a family's row doesn't count.
		for(const auto &[path, place] : shown)
			if(!tables->looks.contains(path))
				throw DataError(place.first, place.second, "there is no picture \"" + path + "\"");
	}

	std::unique_ptr<Tables> tables;

private:
	// Turns a failure inside the step into a DataError with its place. YAML's own mark is used if
	// it has one, otherwise the line that was noted last.
	template <class Step> void WithPlace(Step step)
	{
		try {
			step();
		} catch(const YAML::Exception &failure) {
			throw DataError(file, failure.mark.is_null() ? line : failure.mark.line + 1, failure.msg);
		} catch(const std::runtime_error &failure) {
			throw DataError(file, line, failure.what());
		}
	}

	// Notes where it is, for failures.
	const YAML::Node &At(const YAML::Node &node)
	{
		// YAML counts lines from 0.
		line = node.Mark().line + 1;
		return node;
	}

	// Flattens nested lists, so the points [[0, 0], [9, 0], [5, 8]] become six words. A scalar
	// stays one word even with spaces in it, which keeps "$color *0.7" together.
	Words ReadWords(const YAML::Node &node)
	{
		if(At(node).IsScalar())
			return {node.Scalar()};
		Words words;
		for(const YAML::Node &item : node)
			for(std::string &word : ReadWords(item))
				words.push_back(std::move(word));
		return words;
	}

	// --- styles, colours, particles
	void ReadYaml()
	{
		for(const auto &part : YAML::LoadFile(file)) {
			const std::string kind = At(part.first).Scalar();
			for(const auto &entry : part.second) {
				const std::string name = At(entry.first).Scalar();
				// A colour may use those read before it but no gap, as the empty look fills none.
				// Colours and particles of the same name replace the earlier ones, while a second
				// style is an error.
				if(kind == "colors")
					tables->colors[name] = ReadColor(At(entry.second).Scalar(), {}, tables->colors);
				else if(kind == "styles" && !tables->styles.emplace(name, ReadStyle(entry.second)).second)
					Fail("there is a style \"" + name + "\" already");
				else if(kind == "styles")
					continue;
				else if(kind == "particles")
					tables->particles[name] = std::make_shared<ParticleRecipe>(ReadParticles(entry.second));
				else
					Fail("there are colors, styles and particles, but no \"" + kind + "\"");
			}
		}
	}

	LookStyle ReadStyle(const YAML::Node &node)
	{
		LookStyle style;
		// Kept because the style is checked after all files are read, when the reader's own place
		// has moved on.
		style.file = file;
		style.line = At(node).Mark().line + 1;
		for(const auto &setting : node) {
			const std::string name = At(setting.first).Scalar();
			if(name == "layers")
				style.layers = ReadLayers(setting.second);
			else
				style.settings[name] = ReadWords(setting.second);
		}
		return style;
	}

	std::vector<LookLayer> ReadLayers(const YAML::Node &node)
	{
		std::vector<LookLayer> layers;
		for(const YAML::Node &item : At(node)) {
			// The reference holds while the layer is filled: the recursion below grows a vector of
			// its own, not this one.
			LookLayer &layer = layers.emplace_back();
			layer.line = At(item).Mark().line + 1;
			int shapes = 0;
			for(const auto &setting : item) {
				const std::string name = At(setting.first).Scalar();
				const auto *kind = std::find_if(std::begin(layerSettings), std::end(layerSettings),
				                                [&name](const SettingKind &each) { return each.name == name; });
				// The position in layerSettings tells: "box" at 2 is below 7 and counts, "at" at 7
				// doesn't. "layers" isn't in the table and is asked for by name.
				shapes += name == "layers" || kind < layerSettings + shapeCount;
				if(name == "layers")
					layer.layers = ReadLayers(setting.second);
				else if(kind == std::end(layerSettings))
					Fail("nobody knows the setting \"" + name + "\"");
				else
					layer.settings[name] = ReadWords(setting.second);
			}
			if(shapes != 1)
				Fail("a layer is one of emoji, text, box, ellipse, polygon, part, picture and layers");
		}
		return layers;
	}

	ParticleRecipe ReadParticles(const YAML::Node &node)
	{
		// These tables lead from a setting's name to the field it sets, so a new field of one of
		// the three types needs just an entry here.
		static const std::map<std::string_view, float ParticleRecipe::*> numbers{
		    {"rate", &ParticleRecipe::rate},
		    {"burst", &ParticleRecipe::burst},
		    {"duration", &ParticleRecipe::duration},
		    {"drag", &ParticleRecipe::drag},
		    {"grow", &ParticleRecipe::grow}};
		static const std::map<std::string_view, Vec2 ParticleRecipe::*> pairs{
		    {"area", &ParticleRecipe::area},   {"gravity", &ParticleRecipe::gravity},
		    {"fade", &ParticleRecipe::fade},   {"life", &ParticleRecipe::life},
		    {"size", &ParticleRecipe::size},   {"speed", &ParticleRecipe::speed},
		    {"angle", &ParticleRecipe::angle}, {"direction", &ParticleRecipe::direction},
		    {"turn", &ParticleRecipe::turn}};
		static const std::map<std::string_view, bool ParticleRecipe::*> switches{
		    {"additive", &ParticleRecipe::additive},
		    {"mixed", &ParticleRecipe::mixed},
		    {"prewarm", &ParticleRecipe::prewarm}};
		ParticleRecipe recipe;
		for(const auto &setting : At(node)) {
			const std::string name = At(setting.first).Scalar();
			const Words words = ReadWords(setting.second);
			// The branches below take the first or last word without asking whether there is one.
			if(words.empty())
				Fail("\"" + name + "\" is empty");
			if(name == "picture")
				recipe.picture = words[0];
			else if(name == "colors") {
				recipe.colors.clear();
				for(const std::string &word : words)
					recipe.colors.push_back(ReadColor(word, {}, tables->colors));
			} else if(const auto number = numbers.find(name); number != numbers.end())
				recipe.*number->second = ReadNumber(words[0]);
			else if(const auto pair = pairs.find(name); pair != pairs.end()) // one number stands for both
				recipe.*pair->second = {ReadNumber(words.front()), ReadNumber(words.back())};
			else if(const auto on = switches.find(name); on != switches.end())
				recipe.*on->second = setting.second.as<bool>();
			else
				Fail("nobody knows the setting \"" + name + "\"");
		}
		// Tested after all settings, so the default of 1 to 1 passes, [0.5, 2] passes, and 0 or
		// [2, 0.5] fails.
		if(recipe.life.x <= 0 || recipe.life.y < recipe.life.x)
			Fail("particles need a life longer than 0, the shorter one first");
		return recipe;
	}

	// --- a row for each picture
	void ReadRows()
	{
		std::ifstream from(file);
		std::vector<std::string> columns;
		std::string row;
		// Counts in the member, not in a local variable, so that failures name the row.
		for(line = 1; std::getline(from, row); ++line) {
			// Windows line ends leave this behind, and it would stick to the last cell.
			if(row.ends_with('\r'))
				row.pop_back();
			if(row.empty())
				continue;
			// Splits at every comma and knows no quotes, so a value can't contain one. "a,,b"
			// makes three cells, the middle one empty.
			std::vector<std::string> cells(1);
			for(const char c : row)
				if(c == ',')
					cells.emplace_back();
				else
					cells.back() += c;
			if(columns.empty()) {
				columns = cells;
				if(columns.size() < 2 || columns[0] != "path" || columns[1] != "style")
					Fail("the first columns are path and style");
				continue;
			}
			// A row may be shorter than the table; the columns it lacks are gaps left open.
			if(cells.size() < 2 || cells.size() > columns.size())
				Fail("the row has " + std::to_string(cells.size()) + " cells, the table " +
				     std::to_string(columns.size()));
			Look look;
			look.style = &StyleOf(cells[1]);
			// An empty cell is not stored, otherwise it would fill the gap with nothing and hide
			// the style's usual value.
			for(size_t i = 2; i < cells.size(); ++i)
				if(!cells[i].empty())
					look.values[columns[i]] = cells[i];
			// These cells name further styles whose settings become values, the first word of
			// each. emplace doesn't overwrite, so the row's own cells win, then body, gear and
			// worn in this order; all of them go before the settings of the row's main style.
			for(const char *part : {"body", "gear", "worn"})
				if(const auto found = look.values.find(part); found != look.values.end())
					for(const auto &[name, words] : StyleOf(found->second).settings) // fill what the row leaves open
						if(!words.empty())
							look.values.emplace(name, words.front());
			Check(look);
			if(!tables->looks.emplace(cells[0], std::move(look)).second)
				Fail("\"" + cells[0] + "\" has a row already");
		}
	}

	const LookStyle &StyleOf(const std::string &name) const
	{
		const auto found = tables->styles.find(name);
		if(found == tables->styles.end())
			Fail("there is no style \"" + name + "\"");
		return found->second;
	}

	// --- Whatever a picture will ask its look for, so that a slip shows when the tables are read.
	void Check(const Look &look)
	{
		for(const SettingKind &kind : styleSettings)
			if(const auto found = look.style->settings.find(kind.name); found != look.style->settings.end())
				Check(kind, found->second, look);
		// With values the noted line stays at the row, since its words may be what doesn't fit the
		// layer.
		const bool byStyle = look.values.empty();
		Check(look.style->layers, look, byStyle);
	}

	void Check(const std::vector<LookLayer> &layers, const Look &look, bool byStyle)
	{
		for(const LookLayer &layer : layers) {
			if(byStyle)
				line = layer.line;
			for(const SettingKind &kind : layerSettings)
				if(const auto found = layer.settings.find(kind.name); found != layer.settings.end())
					Check(kind, found->second, look);
			Check(layer.layers, look, byStyle);
		}
	}

	void Check(const SettingKind &kind, const Words &words, const Look &look)
	{
		const bool more = kind.words.back() == '+';
		// "nnnc" takes exactly 4 words; "nnnnnn+" has 7 letters less the plus, so 6 or more.
		const size_t least = kind.words.size() - more;
		if(words.size() < least || (words.size() > least && !more))
			Fail("\"" + std::string(kind.name) + "\" takes " + std::to_string(least) + (more ? " or more" : "") +
			     (least == 1 && !more ? " value" : " values"));
		for(size_t i = 0; i < words.size(); ++i) {
			// Words past the last letter are read like the last one.
			const char letter = kind.words[std::min(i, least - 1)];
			// Null is a gap that nothing fills, which is allowed, so the tests below pass over it.
			const std::string *word = look.Fill(words[i]);
			if(word && letter == 'n')
				ReadNumber(*word);
			if(word && letter == 'e' && !HasEmoji(*word))
				Fail("\"" + *word + "\" is no emoji");
			// Takes the word as written, because Fill gives just the filling of "$color *0.7" and
			// drops the change after it.
			if(word && letter == 'c')
				ReadColor(words[i], look, tables->colors);
			if(word && letter == 'p')
				shown.emplace(*word, std::pair(file, line));
			if(word && letter == 's') {
				// Counts how deep parts lie in parts; a style that contains itself would go on
				// forever, so a fifth level is refused. A failure needn't count back, since it
				// ends the whole Reader.
				if(++depth > 4)
					Fail("\"" + *word + "\" is a part of itself");
				// The part's gaps are filled from the look that uses it, not from the settings of
				// the part's own style.
				Check(StyleOf(*word).layers, look, false);
				--depth;
			}
		}
	}

	std::string file;
	int line = 1, depth = 0;                                // of parts in parts
	std::map<std::string, std::pair<std::string, int>> shown; // pictures in pictures, and where they are asked for
};

}

// The look's own values go first, then the first word of the style's setting. The result may point
// to the word passed in, so that must live as long as the result is used.
const std::string *Look::Fill(const std::string &word) const
{
	if(!word.starts_with('$'))
		return &word;
	// The name ends at the first space: "$color *0.7" asks for "color".
	const std::string name = word.substr(1, word.find(' ') - 1);
	if(const auto own = values.find(name); own != values.end())
		return &own->second;
	if(style)
		if(const auto usual = style->settings.find(name); usual != style->settings.end() && !usual->second.empty())
			return &usual->second.front();
	return nullptr;
}

Vec2 Look::Pair(std::string_view setting, Vec2 usual) const
{
	const std::vector<float> numbers = ReadNumbers(style->settings, setting, *this);
	// One unfilled gap is enough to get the usual pair, never half of each.
	return numbers.size() < 2 ? usual : Vec2{numbers[0], numbers[1]};
}

// A number left out moves the later ones up: [10, $h, 5] without h gives 10 and 5. Callers have to
// go by the count.
std::vector<float> ReadNumbers(const Settings &settings, std::string_view name, const Look &look)
{
	std::vector<float> numbers;
	if(const auto found = settings.find(name); found != settings.end())
		for(const std::string &word : found->second)
			if(const std::string *filled = look.Fill(word))
				numbers.push_back(ReadNumber(*filled));
	return numbers;
}

void LoadLooks(const std::string &folder)
{
	// If the Reader throws, the assignment doesn't happen and the former tables stay in use.
	present = Reader(folder).tables;
	RefreshPictures();
}

const LookStyle *FindStyle(std::string_view name)
{
	const auto &styles = Looks().styles;
	const auto found = styles.find(name);
	return found == styles.end() ? nullptr : &found->second;
}

static const Look *FindRow(std::string_view path)
{
	const auto &looks = Looks().looks;
	auto found = looks.find(path);
	// A figure in other clothes, "Character/Elf_2", looks as usual until it gets a row of its own.
	const size_t mark = path.find_last_not_of("0123456789");
	// For "Character/Elf_2" the mark is 13, the underscore, and the first 13 characters are looked
	// up. Without digits after it, or without the underscore, the path stays as it is.
	if(found == looks.end() && mark != path.npos && mark + 1 < path.size() && path[mark] == '_')
		found = looks.find(path.substr(0, mark));
	return found == looks.end() ? nullptr : &found->second;
}

// Tries the path's own row, then climbs its folders for a family whose "like" leads to a model. A
// look made from both is stored, so even a lookup can add to the tables.
const Look *FindLook(std::string_view path)
{
	auto &looks = Looks().looks;
	if(const auto own = looks.find(path); own != looks.end())
		return &own->second;
	const size_t last = path.rfind('/');
	const Look *family = nullptr, *model = nullptr;
	// Slash 0 has to end the loop, as slash - 1 would wrap around and search from the end again.
	for(size_t slash = last; slash != path.npos && slash > 0 && !model; slash = path.rfind('/', slash - 1)) {
		const Look *above = FindRow(std::string(path.substr(0, slash)) + "/*");
		const auto like = above ? above->values.find("like") : decltype(above->values.end()){};
		if(above && like != above->values.end())
			model = FindRow(like->second + std::string(path.substr(slash)));
		// The nearest folder's row is remembered even without a model; one further out counts only
		// if it led to the model.
		if(model || slash == last)
			family = above;
	}
	if(!model) {
		const Look *usual = FindRow(path);
		return usual ? usual : family;
	}
	// A model is found only through a family's row, so family isn't null here. The copy keeps the
	// family's style, and the model's values replace those of the same name.
	Look look = *family;
	look.values.erase("emoji"); // which stands for those whom nobody has drawn
	for(const auto &[name, value] : model->values)
		look.values[name] = value;
	// Stored under the full path, so the next call finds it at once. Adding to a std::map leaves
	// pointers given out earlier valid.
	return &looks.emplace(path, std::move(look)).first->second;
}

// Shared, so a recipe still in use outlives a new LoadLooks.
std::shared_ptr<const ParticleRecipe> FindParticleRecipe(std::string_view name)
{
	const auto &particles = Looks().particles;
	const auto found = particles.find(name);
	return found == particles.end() ? nullptr : found->second;
}

Color ReadColor(const std::string &text, const Look &look) { return ReadColor(text, look, Looks().colors); }

float ReadNumber(const std::string &text)
{
	const std::optional<float> number = ParseNumber<float>(text);
	if(!number)
		Fail("\"" + text + "\" is no number");
	return *number;
}

}
