/*
 * Turns the YAML files of a folder into motions and tables of animation states, and answers by
 * path which table and by name which state is meant. Motions are read before tables, because rows
 * keep plain pointers to them. Each table then gets the rows of its nearest family, and a state is
 * put together from the rows that fit when its name is first asked for. The first request loads
 * the default folder; a later load replaces everything, and the tables and states handed out
 * before die with it.
 */
#include "engine/animation.h"

#include "engine/failure.h"
#include "engine/parse.h"
#include "engine/template.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <filesystem>
#include <optional>

namespace engine {

// What a line says; what it leaves open comes from the next line that fits.
struct AnimationTable::Row {
	std::string name; // a star at its beginning or end stands for anything
	const Motion *motion = nullptr;
	// Empty means not said, which isn't the same as 0 or "": only an empty field is filled from a
	// later row.
	std::optional<float> seconds, beat;
	std::optional<AnimationState::Kind> kind;
	std::optional<std::string> next, parameter;
	int value = 1;
	std::optional<std::vector<AnimationEvent>> events;

	bool IsNamed() const { return name.find('*') == name.npos; }
	bool Fits(std::string_view state) const
	{
		// "Hit*" is a beginning, "*Hit" an end, "*Hit*" any part. A lone "*" counts as open to the
		// left with nothing after it, and every name ends with nothing, so it fits all.
		std::string_view word = name;
		const bool opensLeft = word.starts_with('*'), opensRight = word.size() > 1 && word.ends_with('*');
		word = word.substr(opensLeft, word.size() - opensLeft - opensRight);
		return opensLeft && opensRight ? state.find(word) != state.npos
		       : opensLeft             ? state.ends_with(word)
		       : opensRight            ? state.starts_with(word)
		                               : state == word;
	}
};

struct AnimationTables {
	std::map<std::string, std::unique_ptr<Motion>> motions;
	std::map<std::string, AnimationTable, std::less<>> tables;

	// Reads a whole folder and throws, with file and line, if anything in it is wrong.
	explicit AnimationTables(const std::string &folder)
	{
		std::vector<std::filesystem::path> files;
		std::error_code none; // a folder that isn't there has no files
		for(const auto &entry : std::filesystem::directory_iterator(folder, none))
			if(entry.path().extension() == ".yaml")
				files.push_back(entry.path());
		// The folder is listed in no fixed order, but order matters: a motion of the same name in
		// a later file replaces the earlier one, while rows of the same table are added behind
		// those of earlier files, which win.
		std::sort(files.begin(), files.end());

		std::vector<std::pair<std::string, YAML::Node>> roots;
		for(const auto &path : files) {
			file = path.string();
			Guard([&] {
				roots.emplace_back(file, YAML::LoadFile(file));
				for(const auto &part : roots.back().second)
					if(const std::string kind = part.first.Scalar(); kind != "motions" && kind != "animations")
						Fail(part.first, "there are motions and animations, but no \"" + kind + "\"");
			});
		}
		// A table may use the motions of any file.
		for(const char *kind : {"motions", "animations"})
			for(const auto &[name, root] : roots) {
				// Fail and Guard name the file from this member, so it has to follow the loop.
				file = name;
				// A file without this part gives a node with nothing to walk through.
				Guard([&, node = root[kind]] {
					for(const auto &entry : node) {
						if(*kind == 'm')
							motions[entry.first.Scalar()] = std::make_unique<Motion>(ReadMotion(entry.second));
						else
							ReadRows(tables[entry.first.Scalar()], entry.second);
					}
				});
			}
		// The rows of a family come after one's own; the shorter paths stand first.
		for(auto &[path, table] : tables) {
			// With a, a/b and a/b/c, the rows of a are already in a/b when a/b/c takes them over.
			// Find also skips a missing step, so a/b/c can take straight from a.
			if(const std::size_t slash = path.rfind('/'); slash != path.npos)
				if(const AnimationTable *family = Find(std::string_view(path).substr(0, slash)))
					table.rows.insert(table.rows.end(), family->rows.begin(), family->rows.end());
			// Who is named comes before who is only meant, too.
			std::stable_partition(table.rows.begin(), table.rows.end(), [](const auto &row) { return row->IsNamed(); });
			// Only now may Find be called: it keeps the state it builds, so rows added or moved
			// later would have no effect on it.
			for(const auto &row : table.rows)
				if(const AnimationState *state = row->IsNamed() ? table.Find(row->name) : nullptr)
					if(state->kind == AnimationState::Rest)
						table.rests.push_back(state);
		}
	}

	const AnimationTable *Find(std::string_view path) const
	{
		for(;;) {
			if(const auto found = tables.find(path); found != tables.end())
				return &found->second;
			const std::size_t slash = path.rfind('/');
			if(slash == path.npos)
				return nullptr;
			path = path.substr(0, slash);
		}
	}

private:
	std::string file;

	[[noreturn]] void Fail(const YAML::Node &node, const std::string &what) const
	{
		// yaml-cpp counts lines from 0.
		throw DataError(file, node.Mark().line + 1, what);
	}
	template <class Step> void Guard(Step step) const
	{
		try {
			step();
		} catch(const YAML::Exception &failure) {
			throw DataError(file, failure.mark.line + 1, failure.msg);
		}
	}

	float Number(const YAML::Node &node) const
	{
		const std::optional<float> number = ParseNumber<float>(node.Scalar());
		if(!number)
			Fail(node, "a number is wanted here");
		return *number;
	}
	Vec2 Pair(const YAML::Node &node) const
	{
		if(!node.IsSequence() || node.size() != 2)
			Fail(node, "two numbers are wanted here");
		return {Number(node[0]), Number(node[1])};
	}

	// --- motions
	void Read(const std::vector<YAML::Node> &words, float &to) const { to = Number(words[0]); }
	void Read(const std::vector<YAML::Node> &words, Vec2 &to) const
	{
		// One number serves for both: scale 2 is {2, 2}, while [2, 3] is {2, 3}.
		to = {Number(words[0]), Number(words[words.size() - 1])};
	}
	void Read(const std::vector<YAML::Node> &words, std::string &to) const { to = words[0].Scalar(); }
	void Read(const std::vector<YAML::Node> &words, Color &to) const
	{
		const std::optional<Color> color = ParseColor(words[0].Scalar());
		if(!color)
			Fail(words[0], "a colour is written #rrggbb or #rrggbbaa");
		to = *color;
	}

	template <class Value> MotionTrack<Value> ReadTrack(const YAML::Node &node, const Value &usual) const
	{
		MotionTrack<Value> track;
		if(!node.IsMap())
			Fail(node, "a track says what is to be at which part of the whole: {0.5: ...}");
		for(const auto &entry : node) {
			MotionKey<Value> key{Number(entry.first), usual, Ease::InOutSine};
			std::vector<YAML::Node> words;
			// A single value has nothing to walk through below, so it is put in by hand.
			if(!entry.second.IsSequence())
				words.push_back(entry.second);
			for(const YAML::Node &word : entry.second)
				words.push_back(word);
			// A lone word is always the value, so a picture may bear the name of an ease.
			if(words.size() > 1)
				if(const std::optional<Ease> ease = FindEase(words.back().Scalar())) {
					key.ease = *ease;
					words.pop_back();
				}
			if(words.empty() || words.size() > 2)
				Fail(entry.second, "this is one value, or two, and perhaps an ease");
			Read(words, key.value);
			track.push_back(std::move(key));
		}
		std::stable_sort(track.begin(), track.end(), [](const auto &a, const auto &b) { return a.at < b.at; });
		// The track has to cover the whole from 0 to 1. A scale of {0.5: 2} becomes 1 at 0, 2 at
		// 0.5 and 1 again at 1; an empty track gets its first key here, so back() below has
		// something to return.
		if(track.empty() || track.front().at > 0)
			track.insert(track.begin(), {0, usual, Ease::Linear});
		if(track.back().at < 1)
			track.push_back({1, usual, Ease::InOutSine});
		return track;
	}

	void ReadPart(Motion &motion, const std::string &path, const YAML::Node &node) const
	{
		MotionPart part;
		part.path = path;
		// Only the main part may hold "parts" and "strike", which ReadMotion reads itself.
		for(const auto &entry : node) {
			const std::string name = entry.first.Scalar();
			if(name == "move")
				part.move = ReadTrack(entry.second, Vec2{});
			else if(name == "turn")
				part.turn = ReadTrack(entry.second, 0.f);
			else if(name == "scale")
				part.scale = ReadTrack(entry.second, Vec2{1, 1});
			else if(name == "tint")
				part.tint = ReadTrack(entry.second, Color{});
			else if(name == "picture")
				part.picture = ReadTrack(entry.second, std::string());
			else if(path != MotionPart::main || (name != "parts" && name != "strike"))
				Fail(entry.first, "nothing has a \"" + name + "\" to move");
		}
		motion.parts.push_back(std::move(part));
	}

	Motion ReadMotion(const YAML::Node &node) const
	{
		Motion motion;
		// The main part goes in first, ahead of those listed under "parts".
		ReadPart(motion, MotionPart::main, node);
		for(const auto &part : node["parts"])
			ReadPart(motion, part.first.Scalar(), part.second);
		if(node["strike"])
			motion.strike = ReadStrike(node["strike"]);
		return motion;
	}

	Vec2 ReadStrike(const YAML::Node &node) const
	{
		const Vec2 strike = Pair(node);
		// Asks for what must hold and turns it round, so that a NaN fails as well.
		if(!(0 <= strike.x && strike.x <= strike.y && strike.y <= 1))
			Fail(node, "a strike goes from one part of the whole to a later one");
		return strike;
	}

	// --- states
	void ReadRows(AnimationTable &table, const YAML::Node &node) const
	{
		for(const auto &entry : node) {
			auto row = std::make_shared<AnimationTable::Row>();
			row->name = entry.first.Scalar();
			for(const auto &cell : entry.second) {
				const std::string name = cell.first.Scalar();
				const YAML::Node &value = cell.second;
				if(name == "motion") {
					const auto found = motions.find(value.Scalar());
					if(found == motions.end())
						Fail(value, "there is no motion \"" + value.Scalar() + "\"");
					row->motion = found->second.get();
				} else if(name == "seconds") {
					row->seconds = Number(value);
					if(*row->seconds <= 0)
						Fail(value, "a state takes some time");
				} else if(name == "beat") {
					row->beat = Number(value);
					if(*row->beat <= 0)
						Fail(value, "a beat takes some time");
				} else if(name == "is") {
					const std::string kind = value.Scalar();
					if(kind != "action" && kind != "reaction" && kind != "rest")
						Fail(value, "a state is an action, a reaction or rest");
					row->kind = kind == "action"     ? AnimationState::Action
					            : kind == "reaction" ? AnimationState::Reaction
					                                 : AnimationState::Rest;
				} else if(name == "next") {
					row->next = value.Scalar();
				} else if(name == "when") {
					// [speed, 2] asks for the value 2; the name alone leaves it at 1.
					row->parameter = value.IsSequence() ? value[0].Scalar() : value.Scalar();
					if(value.IsSequence())
						row->value = static_cast<int>(Number(value[1]));
				} else if(name == "events") {
					// Made even if nothing follows: an empty list is an answer and keeps out the
					// events of later rows.
					row->events.emplace();
					for(const YAML::Node &event : value)
						row->events->push_back(ReadEvent(event));
				} else {
					Fail(cell.first, "a state has no \"" + name + "\"");
				}
			}
			table.rows.push_back(std::move(row));
		}
	}

	// "CallCustomEvent 2 @0.4": its name, perhaps a value, perhaps a time.
	AnimationEvent ReadEvent(const YAML::Node &node) const
	{
		AnimationEvent event;
		std::string word;
		std::string_view rest = node.Scalar();
		for(bool first = true; !rest.empty(); first = false) {
			const std::size_t space = rest.find(' ');
			word = rest.substr(0, space);
			rest = space == rest.npos ? std::string_view() : rest.substr(space + 1);
			if(first)
				event.name = word;
			else if(word == "@each")
				event.each = true;
			else if(word.starts_with("@each-")) {
				// Leaves out the six characters of "@each-", so "@each-0.1" gives 0.1 ahead.
				const std::optional<float> ahead = ParseNumber<float>(word.substr(6));
				if(!ahead)
					Fail(node, "so many seconds before a datum are written \"@each-0.1\"");
				event.each = true;
				event.ahead = *ahead;
			} else if(word == "true" || word == "false")
				event.value = word == "true";
			else {
				// isTime counts as 1 or 0 characters to skip: "@0.5" sets at, "2" sets value.
				const bool isTime = word[0] == '@';
				const std::optional<float> number = ParseNumber<float>(word.substr(isTime));
				if(!number)
					Fail(node, "an event is written \"Name 2 @0.5\"");
				(isTime ? event.at : event.value) = *number;
			}
		}
		return event;
	}
};

static std::unique_ptr<AnimationTables> present;

const AnimationState *AnimationTable::Find(std::string_view name, bool named) const
{
	// With named, a row must bear the very name; rows with stars alone aren't enough. Checked
	// before states is touched, so a name that fits nothing leaves no empty entry.
	const auto fitting = std::find_if(rows.begin(), rows.end(),
	                                  [&](const auto &row) { return row->Fits(name) && (!named || row->IsNamed()); });
	if(fitting == rows.end())
		return nullptr;
	std::unique_ptr<AnimationState> &state = states[std::string(name)];
	if(state)
		return state.get();

	// Each field comes from the first row that has it. If "Attack" says seconds 1 and "*" says
	// seconds 2 and beat 0.5, the state Attack gets 1 and 0.5.
	Row all;
	for(const auto &row : rows) {
		if(!row->Fits(name))
			continue;
		const auto fill = [](auto &to, const auto &from) {
			if(!to)
				to = from;
		};
		// value has no empty state of its own, so it goes along with parameter, and must be taken
		// before parameter is filled below.
		if(!all.parameter && row->parameter)
			all.value = row->value;
		fill(all.motion, row->motion);
		fill(all.seconds, row->seconds);
		fill(all.beat, row->beat);
		fill(all.kind, row->kind);
		fill(all.next, row->next);
		fill(all.parameter, row->parameter);
		// kind has been filled by now, this row's included. Once the state is known to rest, it
		// takes events only from rows without stars.
		if(all.kind != AnimationState::Rest || row->IsNamed()) // whoever rests has no part in what the others do
			fill(all.events, row->events);
	}
	// Static, so the pointer stays good and a state without a motion still has one to show.
	static const Motion still;
	state = std::make_unique<AnimationState>();
	state->name = name;
	state->motion = all.motion ? all.motion : &still;
	state->seconds = all.seconds.value_or(0.5f);
	state->beat = all.beat.value_or(0);
	state->kind = all.kind.value_or(AnimationState::Action);
	state->next = all.next.value_or("");
	state->parameter = all.parameter.value_or("");
	state->value = all.value;
	state->events = all.events.value_or(std::vector<AnimationEvent>());
	return state.get();
}

const AnimationTable *FindAnimationTable(std::string_view path)
{
	if(!present)
		LoadAnimations(AssetsFolder() + "/animations");
	return present->Find(path);
}

void ReadField(const FieldValue &from, const AnimationTable *&to)
{
	const AnimationTable *found = FindAnimationTable(from.Text());
	if(!found)
		from.Fail("there are no animations \"" + from.Text() + "\"");
	to = found;
}

// The new tables are complete before the old ones go: a folder with a mistake throws and leaves
// the old ones in use.
void LoadAnimations(const std::string &folder) { present = std::make_unique<AnimationTables>(folder); }

}
