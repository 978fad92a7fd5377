/*
 * Turns the game's own marks into colour tags and names, and sets the result on a label.
 * TextRich::SetText runs the steps in order: marks first, then keys, then darker colours if the
 * label's letters are dark. Marks and keys share ReplaceBetween, which walks through the text once
 * and lets a callback answer for each bracketed piece. The keys found on the way are kept for
 * tooltips until the next text is set.
 */
#include "ui/framework/rich_text.h"

#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/characters.h"
#include "engine/log.h"
#include "engine/template.h"
#include "engine/ui/label.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

const engine::ComponentType<TextRich> type{"TextRich"};

// Hands every piece between a pair of brackets to the call and puts its answer in place.
template <class Call>
std::string ReplaceBetween(std::string_view str, char open, char close, const char *unmatched, Call replace)
{
	std::string result;
	std::size_t at = 0;
	try {
		for(std::size_t begin; (begin = str.find(open, at)) != std::string_view::npos;) {
			result += str.substr(at, begin - at);
			// Moved on before the piece is handled, so that on a failure it points at the opening
			// bracket: "ab<!7" reports index 2.
			at = begin;
			const std::size_t end = str.find(close, begin);
			if(end == std::string_view::npos)
				throw TarselStringParseException(unmatched);
			result += replace(str.substr(begin, end + 1 - begin));
			// The search goes on behind the piece, so brackets in an answer are not parsed again.
			at = end + 1;
		}
	} catch(const TarselException &failure) {
		engine::LogException(failure);
		// Counted in characters, not bytes, since a Korean letter takes several bytes.
		return "Parsing Error at Index : " + std::to_string(engine::ToCharacters(str.substr(0, at)).size());
	}
	return result += str.substr(at);
}

}

// "<!7~9>" has six characters; from the third on, three are taken, "7~9", which drops both
// brackets and the marker. The label's own tags, such as "<color=...>", have no marker in second
// place and pass through.
std::string TextConstructor::ToRichText(std::string_view str)
{
	constexpr std::pair<char, std::string_view> colors[] = {
	    {'!', "#ffaa55"}, {'#', "#66ff66"}, {'$', "#ffddaa"},   {'&', "#dd77ff"},
	    {'*', "#ff2222"}, {'@', "#88ffff"}, {'~', "#dddddd99"},
	};
	for(const auto &[marker, color] : colors)
		if(str.size() > 2 && str[1] == marker)
			return "<color=" + std::string(color) + ">" + std::string(str.substr(2, str.size() - 3)) + "</color>";
	return std::string(str);
}

std::string TextConstructor::ParseRichText(std::string_view str)
{
	return ReplaceBetween(str, '<', '>', "<와 >의 짝이 맞지않음.", ToRichText);
}

std::string TextConstructor::ReplaceAllKeys(std::string_view str, std::vector<std::string> &referenceKeys,
                                            bool thingsOnly)
{
	return ReplaceBetween(str, '[', ']', "[와 ]의 짝이 맞지않음.", [&](std::string_view piece) {
		const char marker = piece[1];
		const bool linked = marker != '#' && marker != '*';
		// Cuts off the brackets, and the marker if there is one: "[EFFECT_0002]" and
		// "[#EFFECT_0002]" both leave "EFFECT_0002".
		std::string key(piece.substr(linked ? 1 : 2, piece.size() - (linked ? 2 : 3)));
		std::string name;
		if(const std::size_t words = key.find('|'); words != key.npos) {
			name = key.substr(words + 1);
			key.resize(words);
		}
		// The answer isn't used; the call is there to refuse a key that names no kind of thing.
		if(thingsOnly)
			Key::GetKeyType(key);
		// The list is not emptied here, so a caller may gather the keys of several texts; SetText
		// clears its own beforehand.
		if(linked && std::find(referenceKeys.begin(), referenceKeys.end(), key) == referenceKeys.end())
			referenceKeys.push_back(key);
		if(name.empty())
			name = KeyExtension::GetName(key);
		return marker == '*' ? name : "<color=#ffffaa>" + name + "</color>";
	});
}

// As the eye sees it, from 0 to 1.
static float BrightnessOf(engine::Color color)
{
	// Undoes the sRGB curve, since the weights below hold for linear light. They add up to 1, so
	// white gives 1.
	const auto light = [](float part) {
		return part <= 0.04f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f);
	};
	return 0.2126f * light(color.r) + 0.7152f * light(color.g) + 0.0722f * light(color.b);
}

// Expects six hex digits after each mark. They are overwritten in place, so the length and the
// position stay valid, and a seventh and eighth digit for opacity are left alone.
std::string TextConstructor::ForPaper(std::string text)
{
	constexpr std::string_view mark = "<color=#";
	constexpr float darkEnough = 0.13f; // a contrast of 4.5 to 1
	for(std::size_t at = 0; (at = text.find(mark, at)) != std::string::npos;) {
		at += mark.size();
		float parts[3] = {};
		for(int i = 0; i < 3; ++i)
			parts[i] = static_cast<float>(std::strtol(text.substr(at + i * 2, 2).c_str(), nullptr, 16)) / 255;
		// All three parts shrink by the same factor, which keeps the hue. #ff2222 starts at about
		// 0.23 and falls below the limit after five rounds, as #c51a1a.
		while(BrightnessOf({parts[0], parts[1], parts[2]}) > darkEnough)
			for(float &part : parts)
				part *= 0.95f;
		for(int i = 0; i < 3; ++i) {
			const int value = static_cast<int>(parts[i] * 255);
			text[at + i * 2] = "0123456789abcdef"[value / 16];
			text[at + i * 2 + 1] = "0123456789abcdef"[value % 16];
		}
	}
	return text;
}

engine::Color RarityMethod::ToColor(Rarity rarity)
{
	switch(rarity) {
	case Rarity::Common:
		return {1, 1, 1, 1};
	case Rarity::Uncommon:
		return {0.05f, 0.9f, 0, 1};
	case Rarity::Rare:
		return {0.78f, 0.5f, 1, 1};
	case Rarity::Unique:
		return {1, 0.88f, 0, 1};
	default:
		return {0.95f, 0.8f, 0.6f, 1};
	}
}

void TextRich::Describe(engine::Fields &fields)
{
	fields.Optional("refText", _refText);
	fields("customParse", _customParse);
	fields("useReference", _useReference);
	fields("constKeyOnAwake", _constKeyOnAwake);
}

void TextRich::OnCreate()
{
	if(!_refText)
		_refText = GetObject().Get<engine::Label>();
	if(!_refText)
		throw TarselException("글자가 없는 곳의 TextRich : " + GetObject().Name());
	if(_constKeyOnAwake) {
		// The key is kept because the label's text is about to be replaced by the words, and a
		// change of language needs it again.
		_originalConstKey = _refText->GetText();
		OnLanguageChanged();
	}
}

void TextRich::OnLanguageChanged()
{
	if(_constKeyOnAwake)
		_refText->SetText(KeyExtension::GetText(_originalConstKey));
}

// This is the finished text with its tags, not the value that was given to SetText.
const std::string &TextRich::GetText() const { return _refText->GetText(); }

void TextRich::SetText(std::string_view value)
{
	std::string text(value);
	if(_customParse)
		text = TextConstructor::ParseRichText(text);
	if(_useReference) {
		_referenceKeys.clear();
		text = TextConstructor::ReplaceAllKeys(text, _referenceKeys);
	}
	// Dark letters are taken as a sign of a light ground. The limit is about a grey of 0.48.
	const bool isOnPaper = BrightnessOf(_refText->GetColor()) < 0.2f;
	_refText->SetText(isOnPaper ? TextConstructor::ForPaper(std::move(text)) : std::move(text));
}
