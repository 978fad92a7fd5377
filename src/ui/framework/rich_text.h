// The texts of the game may colour numbers and words, and name things by their key:
//
//     "<!7~9> 피해를 주고 [EFFECT_0013]을 <#2> 부여합니다."
//
// <!..> and its like become colours; [KEY] becomes the name of the thing, [#KEY] the same without a tooltip, and [*KEY]
// the name in plain letters.
#pragma once

#include "core/ids/rarity.h"
#include "engine/geometry.h"
#include "engine/object.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Label;
}

namespace TextConstructor {

// One mark with its brackets, such as "<!7>"; what is none of the game's own comes back unchanged.
std::string ToRichText(std::string_view str);

// Both fail softly: a bracket without its partner makes the whole text a line that says where it stands.
std::string ParseRichText(std::string_view str);
// "[EFFECT_0002]" shows the name of what it links, "[EFFECT_0002|stunned]" the words that fit the sentence.
// Collects the keys that a tooltip can explain, each once. With thingsOnly every key must name a kind of thing.
std::string ReplaceAllKeys(std::string_view str, std::vector<std::string> &referenceKeys, bool thingsOnly = false);

// The colours are made for dark panels. On paper they become dark enough to be read.
std::string ForPaper(std::string text);

}

namespace RarityMethod {

engine::Color ToColor(Rarity rarity);

}

// Drives a label whose text is written as above.
class TextRich final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	engine::Label &RAW() const { return *_refText; }
	const std::string &GetText() const;
	void SetText(std::string_view value);
	// Null when this label doesn't link anything.
	const std::vector<std::string> *ReferenceKeys() const { return _useReference ? &_referenceKeys : nullptr; }
	void OnLanguageChanged();

private:
	engine::Weak<engine::Label> _refText; // that of the same object, unless a template names another
	bool _customParse = true, _useReference = true;
	bool _constKeyOnAwake = false; // the label's own text is a key
	std::string _originalConstKey;
	std::vector<std::string> _referenceKeys;
};
