/*
 * Turns the words of the command line into Options and holds the text that --help prints. Words
 * are read from left to right, so an option given twice keeps its last value. A mistake is thrown
 * as a runtime_error with a text for the player; main prints it and ends with 1 before a window is
 * opened.
 */
#include "app/options.h"

#include "engine/parse.h"

#include <stdexcept>
#include <string_view>

const char *const Options::usage = R"(Usage: ./play [--size WIDTHxHEIGHT] [--input FILE] [--seed NUMBER]
       ./play --headless [--frames NUMBER] [--shot FILE.png] ...

  --size      of the picture in pixels, 1280x720 unless said otherwise
  --input     taps and keys to replay, a line each: "30 tap 640 360", "95 key Escape"
  --seed      makes chance fall the same way each time
  --language  EN reads the texts in English, for those who look after the game
  --console   is for those who build the game: a button for commands such as /FLOOR 3, /BATTLE 101, /EVENT 12,
              /SHOP or /GET GOLD 500 (src/devtools lists them all). Left Shift and the arrows change the speed,
              left Ctrl and Space save a picture
  --no-music, --no-effects
              keep silent what somebody at work has heard often enough
  --log       shows in the terminal what the game notes down; without a window it always does
  --scene     begins in a scene made to try something: AnimationTest, CharacterTest, ToolTipTest or NicknameTest
  --headless  plays without a window or sound, a sixtieth of a second a frame, and keeps nothing
  --frames    how many frames that takes
  --shot      writes a picture of the last one

The account and the run in progress are kept in ~/.local/share/sevenfloors (in $XDG_DATA_HOME/sevenfloors, if that is
set).
)";

// Both bounds are allowed values. Number follows from the bounds unless it is named, so the sizes
// are read as int, while --frames and --seed name their own types.
template <class Number> static Number Whole(std::string_view text, Number least, Number most, const std::string &what)
{
	const std::optional<Number> value = engine::ParseNumber<Number>(text);
	if(!value || *value < least || *value > most)
		throw std::runtime_error(what + " takes a whole number from " + std::to_string(least) + " to " +
		                         std::to_string(most) + ", not \"" + std::string(text) + "\"");
	return *value;
}

Options Options::Read(int count, char **words)
{
	Options options;
	for(int i = 1; i < count; ++i) {
		const std::string word = words[i];
		// Moves i past the value, so that the loop doesn't take it for an option. Whatever follows
		// is taken as it stands: in "--seed --log" the seed is "--log", which Whole refuses.
		const auto next = [&]() -> std::string {
			if(i + 1 >= count)
				throw std::runtime_error(word + " needs something after it");
			return words[++i];
		};
		if(word == "--help") {
			// Reading goes on after this, so a wrong option further on still fails instead of
			// showing the help.
			options.help = true;
		} else if(word == "--headless") {
			options.headless = options.log = true;
		} else if(word == "--log") {
			options.log = true;
		} else if(word == "--console") {
			options.console = true;
		} else if(word == "--no-music") {
			options.music = false;
		} else if(word == "--no-effects") {
			options.effects = false;
		} else if(word == "--scene") {
			options.scene = next();
		} else if(word == "--frames") {
			options.frames = Whole<long>(next(), 1, 100'000'000, word);
		} else if(word == "--shot") {
			options.shot = next();
		} else if(word == "--input") {
			options.input = next();
		} else if(word == "--seed") {
			options.seed = Whole<unsigned>(next(), 0, 4294967295u, word);
		} else if(word == "--language") {
			options.language = next();
			// Checked here because main only compares with EN and would pass over a misspelt
			// language in silence.
			if(options.language != "KR" && options.language != "EN")
				throw std::runtime_error("--language is KR or EN, not \"" + options.language + "\"");
		} else if(word == "--size") {
			const std::string size = next();
			// For "1280x720" cross is 4: the first 4 characters give the width and those from 5 on
			// the height. size is a variable of its own because the two views point into it.
			const std::size_t cross = size.find('x');
			if(cross == std::string::npos)
				throw std::runtime_error("--size is written like 1280x720, not \"" + size + "\"");
			options.width = Whole(std::string_view(size).substr(0, cross), 160, 8192, word);
			options.height = Whole(std::string_view(size).substr(cross + 1), 90, 8192, word);
		} else {
			throw std::runtime_error("there is no option \"" + word + "\"; --help lists them");
		}
	}
	// Checked after the loop, since --headless may stand behind the options that need it. The
	// number of frames tells only by not being 1 that it was given, so "--frames 1" passes with a
	// window too.
	if(!options.headless && (!options.shot.empty() || options.frames != 1))
		throw std::runtime_error("--frames and --shot go with --headless");
	return options;
}
