// The game as a player has it, for hands that only write: tools/by_hand says how. Time passes while a command is
// carried out, and stands still in between.
#include "campaign/artifacts.h"
#include "core/enum_names.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/text_column.h"
#include "devtools/console.h"
#include "engine/chance.h"
#include "engine/drawing/painter.h"
#include "engine/storage/player_data.h"
#include "engine/ui/control.h"
#include "film.h"
#include "game/eye.h"
#include "game/rehearsal.h"
#include "online/local/local_backend.h"

#include <chrono>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>
#include <thread>

namespace {

using namespace Global_CampaignData;

// Carries out one written command at a time. Do finds the method for the first word and hands it
// the rest of the line unparsed, so each method reads its own arguments. Answers go to the
// standard output, indented by two spaces, and what can't be done is thrown for main to print.
class Hand : public Tapper {
public:
	explicit Hand(LocalBackend &backend) : backend(backend) {}
	void Do(const std::string &line)
	{
		std::istringstream words(line);
		std::string what, rest;
		// Skipping the blanks here lets the rest begin with its first word: "tap 640 360" calls
		// TapPlace with "640 360". A command that stands alone gets an empty rest.
		words >> what >> std::ws;
		std::getline(words, rest);
		const auto command = commands.find(what);
		if(command == commands.end())
			throw std::runtime_error("there is no command " + what);
		(this->*command->second)(rest);
	}

private:
	using Command = void (Hand::*)(const std::string &rest);
	static const std::map<std::string_view, Command> commands;

	// --- seeing

	static void Say(const Object &at, const std::string &text)
	{
		// The engine counts y from the bottom, but the output counts from the top. PlaceIn turns
		// it back, so a place printed here can be typed after tap as it is: on a screen 720 high,
		// y 700 is printed as 20 and read as 700 again.
		const Vec2 place = player::PlaceOf(at);
		std::cout << "  " << std::lround(place.x) << ' ' << std::lround(engine::ScreenSize().y - place.y) << "  "
		          << text << '\n';
	}
	void List(const std::string &) // what a finger can reach
	{
		// Both roots are searched, as objects may live outside the current scene. A control for
		// which Reach gives null is left out.
		for(Object *root : {&Stage::SceneRoot(), &Stage::KeptRoot()})
			for(engine::Control *control : root->GetAllBelow<engine::Control>())
				if(const Object *object = Reach(&control->GetObject())) {
					std::string words = PathOf(*object);
					for(const engine::Label *label : object->GetAllBelow<engine::Label>())
						if(label->GetObject().IsActive() && !label->GetText().empty())
							words += " | " + label->GetText();
					Say(*object, words);
				}
	}
	void Texts(const std::string &) // that can be read
	{
		TextsBelow(Stage::SceneRoot());
		TextsBelow(Stage::KeptRoot());
	}
	static void TextsBelow(const Object &from)
	{
		// Returning here leaves out everything below as well, so a label under a hidden parent
		// isn't listed even if it is active itself.
		if(!from.IsActive() || from.IsOver())
			return;
		if(const engine::Label *label = from.Get<engine::Label>(); label && !label->GetText().empty())
			Say(from, label->GetText());
		for(const auto &child : from.Children())
			TextsBelow(*child);
	}
	void State(const std::string &) // of the run
	{
		// The lines below ask for the state of a run, so this has to come first.
		if(!캐릭터::PlayerCharacter())
			return void(std::cout << "  no run\n");
		std::cout << "  floor " << 월드::CurrentFloor() << ", " << 유물::금화::CurrentAmount() << " gold, "
		          << 캐릭터::PlayerStamina() << " stamina\n";
		// The list is this method's own, so adding the enemies to it changes nothing in the game.
		// They are asked for only in the combat scene.
		std::vector<Data_Character *> present = 캐릭터::availableAllies();
		if(Global_SceneManager::CurrentScene() == SceneType::Combat)
			for(Data_Character *enemy : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy))
				present.push_back(enemy);
		for(Data_Character *who : present) {
			std::cout << "  " << (who->characterSide == CharacterSide::Ally ? "ally " : "enemy ") << who->characterOrder
			          << ' ' << NameOf(who->characterID()) << ' ' << who->현재생명력 << '/' << who->최대생명력() << " +"
			          << who->현재방어도;
			for(const Ref<Effect> &effect : who->effectList.All())
				if(effect->ShowAtUI())
					std::cout << ", " << effect->ToString() << ' ' << effect->EffectAmount();
			std::cout << '\n';
		}
	}
	void Shot(const std::string &file)
	{
		// Draws the stage as it stands, without letting time pass, at the full size of the screen.
		const Vec2 size = engine::ScreenSize();
		painter.Begin(static_cast<int>(size.x), static_cast<int>(size.y));
		engine::DrawStage(painter);
		painter.Save(file);
	}

	void Look(const std::string &)
	{
		for(const std::string &complaint : Eye().Look())
			std::cout << "  " << complaint << '\n';
	}

	// --- doing

	static Vec2 PlaceIn(const std::string &words)
	{
		Vec2 place;
		std::istringstream(words) >> place.x >> place.y;
		return {place.x, engine::ScreenSize().y - place.y};
	}
	void TapPlace(const std::string &place)
	{
		player::Press(PlaceIn(place));
		player::Release();
		// Half a second of game time lets the tap take effect before the next command looks at the
		// screen.
		WaitSeconds(0.5f);
	}
	void TapTwice(const std::string &place) // as somebody in a hurry, who sees nothing in between
	{
		for(int i = 0; i < 2; ++i)
			for(const auto kind : {engine::InputEvent::Press, engine::InputEvent::Release}) {
				// The events go straight to the input, and the second tap falls on the same place
				// whatever the first one has opened or closed there.
				engine::Input::Feed({kind, PlaceIn(place)});
				player::Wait(5);
			}
		WaitSeconds(0.5f);
	}
	void TapThing(const std::string &path)
	{
		Object *object = Screens::Find(path);
		if(!object)
			throw std::runtime_error("nothing is called " + path);
		Tap(*object);
		WaitSeconds(0.5f);
	}
	// The finger stays down after this command, until free lifts it, so that list or shot can show
	// what holding brings up.
	void Hold(const std::string &place)
	{
		player::Press(PlaceIn(place));
		WaitSeconds(1);
	}
	void Free(const std::string &)
	{
		player::Release();
		WaitSeconds(0.3f);
	}
	// The backend answers by the real clock, so that goes on a little, too.
	void Wait(const std::string &seconds)
	{
		// Goes in steps of at most a quarter second, each followed by a short real pause: 0.6
		// becomes 0.25, 0.25 and about 0.1. Text that is no number makes std::stof throw, which
		// main reports.
		for(float left = std::stof(seconds); left > 0; left -= 0.25f) {
			WaitSeconds(std::min(left, 0.25f));
			std::this_thread::sleep_for(std::chrono::milliseconds(10));
		}
	}
	void Type(const std::string &text) { player::Type(text); }
	void Press(const std::string &key)
	{
		// Pressing and letting go are fed as two separate replays with a wait between them, so
		// that the game can notice the key while it is down.
		for(const char *how : {"0 key ", "0 free "}) {
			engine::InputReplay(how + key, "").Feed(0, engine::ScreenSize().y);
			player::Wait();
		}
		WaitSeconds(0.5f);
	}

	// --- leaving it to somebody else

	void PlayOn(const std::string &taps)
	{
		for(int i = std::stoi(taps); i > 0 && !engine::Program::IsQuitting(); --i) {
			// Tries up to 80 times, a quarter second apart, which gives a move 20 seconds of game
			// time to become possible. If none does, the turn is counted all the same, so the loop
			// comes to an end.
			for(int patience = 80; patience > 0 && !Act(); --patience)
				WaitSeconds(0.25f);
			WaitSeconds(0.25f);
		}
		State("");
	}
	// From wherever it stands onto the board; somebody new has the first lesson there.
	void Enter(const std::string &hero)
	{
		// Without this the hero, still within reach after the tap, would be tapped in every round
		// and the buttons further down would never get their turn.
		bool isChosen = false;
		// Gives up after 400 rounds of at least half a second, and State then tells how far it
		// came.
		for(int i = 0; i < 400 && Global_SceneManager::CurrentScene() != SceneType::World; ++i) {
			// Once Confirm can be tapped, the toggles must be left alone, as another tap would
			// take the agreement back. Confirm itself is then found in the list below.
			if(CanTap("Terms/Service") && !CanTap("Terms/Confirm")) {
				TapThing("Terms/Service");
				TapThing("Terms/Privacy");
			} else if(CanTap("Name/Input")) {
				TapThing("Name/Input");
				// Five Hangul syllables, which keeps to the length and the letters that
				// ProblemOfNickname asks for.
				player::Type("눈길의손님");
				TapThing("Name/Confirm");
			} else if(!isChosen && CanTap("Heroes/" + hero)) {
				TapThing("Heroes/" + hero);
				isChosen = true;
			} else if(!Screens::IsCovered() && !TapAny(ReachableBelow("Guide/Dark"))) {
				// What the guide leaves open is tried first; this list follows only if nothing
				// there was tapped. Close stands at its end, behind the buttons that lead onward.
				TapFirst({"Terms/Confirm", "Loading/Start", "Doors/Guest", "CutScene/Skip", "CutScene/Next",
				          "Guide/Anywhere", "YesNoPanel/Answers/Yes", "NoticePanel/Okay", "Bag/Ready",
				          "StartQuestion/Prepare", "Choices/Choice1", "StartQuestion/Skip", "Campaign/Start",
				          "Enter/New", "Saved/Continue", "Menus/Menu3", "Close"});
			}
			WaitSeconds(0.5f);
		}
		State("");
	}
	void Console(const std::string &line)
	{
		std::cout << (Global_CommandLine::ParseText(line) ? "  done\n" : "  not now\n");
		WaitSeconds(0.5f);
	}

	// The backend's day, noon of "2030-10-15"; it stands still then, and seasons follow it from the next login on.
	void Date(const std::string &day)
	{
		int year, month, date;
		if(std::sscanf(day.c_str(), "%d-%d-%d", &year, &month, &date) != 3)
			throw std::runtime_error("a date looks like 2030-10-15");
		const std::chrono::sys_seconds noon =
		    std::chrono::sys_days(std::chrono::year(year) / month / date) + std::chrono::hours(12);
		// Seconds since 1970: the noon of 1970-01-02 would be 86400 + 43200 = 129600.
		backend.faults.clock = noon.time_since_epoch().count();
	}

	// --- the stage of a fight

	template <class Enum> static Enum Named(const std::string &name)
	{
		// An unknown name throws before the rehearsal is called, so a slip in writing changes
		// nothing in the fight.
		const std::optional<Enum> member = ParseEnum<Enum>(name);
		return member ? *member : throw std::runtime_error("nothing is called " + name);
	}
	void Put(const std::string &words)
	{
		std::istringstream in(words);
		std::string place, who;
		in >> place >> who;
		Rehearsal::Put(place, Named<CharacterID>(who));
		WaitSeconds(0.5f);
	}
	void Give(const std::string &words)
	{
		std::istringstream in(words);
		std::string place, effect;
		// Stays 1 if the line ends after the effect, since reading at the end of the stream leaves
		// the variable untouched.
		int amount = 1;
		in >> place >> effect >> amount;
		Rehearsal::Give(place, Named<EffectID>(effect), amount);
		WaitSeconds(0.5f);
	}
	void Cast(const std::string &words)
	{
		std::istringstream in(words);
		std::string place, skill, target;
		in >> place >> skill >> target;
		// The target may be left out and is then passed on as an empty string.
		Rehearsal::Cast(place, Named<SkillID>(skill), target);
		film.Take(words);
	}
	void Turn(const std::string &place)
	{
		Rehearsal::At(place).AutoTurnPlay();
		// Films until the turn has been played, with the place as title. The pictures join those
		// of earlier commands until sheet saves them.
		film.Take(place);
	}
	void Flee(const std::string &place)
	{
		Rehearsal::At(place).ApplyCombatDead(true);
		// Given a length, the film runs for just these 4 seconds and doesn't look at whether the
		// events have been played.
		film.Take(place, 4);
	}
	void TakeFilm(const std::string &seconds) { film.Take("", std::stof(seconds)); }
	void SaveFilm(const std::string &file) { film.Save(file); }

	LocalBackend &backend;
	engine::Painter painter;
	Film film;
};
// A new command needs an entry here besides its method. The keys are views of literals, which live
// as long as the program.
const std::map<std::string_view, Hand::Command> Hand::commands{
    {"list", &Hand::List}, {"texts", &Hand::Texts},   {"state", &Hand::State},    {"shot", &Hand::Shot},
    {"look", &Hand::Look}, {"tap", &Hand::TapPlace},  {"twice", &Hand::TapTwice}, {"on", &Hand::TapThing},
    {"hold", &Hand::Hold}, {"free", &Hand::Free},     {"wait", &Hand::Wait},      {"type", &Hand::Type},
    {"key", &Hand::Press}, {"auto", &Hand::PlayOn},   {"enter", &Hand::Enter},    {"console", &Hand::Console},
    {"date", &Hand::Date}, {"put", &Hand::Put},       {"give", &Hand::Give},      {"cast", &Hand::Cast},
    {"turn", &Hand::Turn}, {"flee", &Hand::Flee},     {"film", &Hand::TakeFilm},  {"sheet", &Hand::SaveFilm},
};

}

// by_hand FOLDER WIDTHxHEIGHT SEED LANGUAGE: the player of that folder, commands from the standard input
int main(int count, char **words)
{
	if(count != 5)
		return 2;
	if(words[4] == std::string_view("EN"))
		textColumn = &TextKeyTableData::en;
	Vec2 size;
	// Takes up the x between the numbers in "1280x720".
	char by;
	std::istringstream(words[2]) >> size.x >> by >> size.y;
	// Size and chance are settled before the first scene is loaded, so that it already starts with
	// them.
	engine::SetScreenSize(size);
	engine::SeedChance(static_cast<unsigned>(std::stoul(words[3])));
	const engine::PlayerData kept(words[1]); // the keyring holds the real game's login
	LocalBackend backend(words[1]);
	engine::SetInfoLogged(false);
	const auto ear = engine::ListenToLog([](engine::LogLevel level, std::string_view line) {
		// Warnings and errors of the game appear among the answers, marked like a failed command.
		if(level != engine::LogLevel::Info)
			std::cout << "  !! " << line << '\n';
	});
	Stage::LoadScene("Entry");
	Global_Time::EnableDebugMode();
	Global_CommandLine::EnableCommand();
	WaitSeconds(3);

	Hand hand(backend);
	for(std::string line; !engine::Program::IsQuitting() && std::getline(std::cin, line);) {
		std::cout << "> " << line << '\n';
		// A command that fails ends only itself; the game keeps its state and the next line is
		// read.
		try {
			hand.Do(line);
		} catch(const std::exception &failure) {
			std::cout << "  !! " << failure.what() << '\n';
		}
		// A line with a single dot closes each answer, and std::endl flushes it, so whoever reads
		// through a pipe knows that nothing more will come.
		std::cout << '.' << std::endl;
	}
	// The stage is emptied while the backend and the hand still exist, as both are destroyed only
	// at the end of main.
	Stage::Clear();
}
