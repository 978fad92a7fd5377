/*
 * Parses a rich text, swaps its keys for words and refills the key list, which is emptied first so
 * that no key of an earlier text lingers.
 */
#include "ui/hud/hyper_text.h"

#include "engine/template.h"
#include "ui/framework/rich_text.h"

static const engine::ComponentType<HyperText> type{"HyperText"};

void HyperText::SetText(std::string_view value)
{
	_referenceKeys.clear();
	Label::SetText(TextConstructor::ReplaceAllKeys(TextConstructor::ParseRichText(value), _referenceKeys, true));
}
