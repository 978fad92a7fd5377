// The console for those who build the game: commands that jump to a place, and give or take what a run has. Each line
// is one command; what it says is in capitals by the time a command reads it.
//
//     static bool Handle_Gold(const Tokens &tokens)
//     {
//         금화::Add(tokens.Number(1));
//         return true;
//     }
//     static const CommandRow rows[] = {{"/GOLD", Where::Run, Handle_Gold}};
//     static const Members<CommandRow> added(rows);
#pragma once

#include "core/members.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"

#include <string>
#include <string_view>
#include <vector>

class Tokens {
public:
	explicit Tokens(std::string_view line);
	std::size_t Count() const { return words.size(); }
	// One that is missing, or no number, fails the line.
	const std::string &Word(std::size_t index) const;
	int Number(std::size_t index, int most = 999'999'999) const;         // of which two can be added
	int Steps(std::size_t index) const { return Number(index, 99'999); } // of what is gone through one by one
	template <class ID> ID As(std::size_t index) const { return static_cast<ID>(Number(index)); }
	bool IsOneOf(std::size_t index, std::initializer_list<std::string_view> choices) const;

private:
	std::vector<std::string> words; // the first is the command
};

enum class Where { Anywhere, Run, Title, World, Combat }; // Run: wherever there is one

struct CommandRow {
	std::string_view id; // its word
	Where where;
	bool (*handle)(const Tokens &tokens); // false when it can't be done now
};

class Global_CommandLine : public engine::Component {
public:
	static void EnableCommand();          // for the whole run of the program
	static void EnableScreenCaptureKey(); // the left Ctrl key and Space save a picture

	static bool ParseText(std::string_view line); // fails for a line that makes no sense

	void OnCreate() override;
	void OnClickExcuteCommand();

private:
	void ShowResult(const std::string &text);

	engine::Child<engine::TextInput> _commandInputField{this, "Commands"};
	engine::Child<engine::Label> _txtResult{this, "Result"};
	engine::Child<engine::Button> _btnExecute{this, "Execute"};
};
