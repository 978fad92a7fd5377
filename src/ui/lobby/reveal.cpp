/*
 * Turns the text of a reward into picture, count and name, and plays the opening of a box for each
 * reward. ShowOpen puts rewards into a queue, and the first of them starts Reveal, which works
 * through the queue and then hides the whole object. The waiting parts run as routines of their
 * own under UntilTapped, so that a tap can end one of them without ending Reveal.
 */
#include "ui/lobby/reveal.h"

#include "core/format.h"
#include "core/ids/currency_type.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "engine/tween.h"
#include "online/backend_key.h"

#include <algorithm>

using KeyExtension::GetText;

// "CR_50" splits into a known currency and an amount, giving the count "x50". "ICON_0007" has two
// words as well, but ICON is no currency, so it is looked up as an item and its count stays empty.
GivenThing::GivenThing(const std::string &text)
{
	const std::vector<std::string_view> words = Split(text, '_');
	static constexpr std::string_view currencies[] = {"CR", "AC", "MK", "ET", "DC"};
	if(words.size() == 2 && std::ranges::count(currencies, words[0])) {
		picture = Global_ResourceLoader::LoadIcon(BackendKey::GetCurrencyType(words[0]), false);
		count = Format("x{0}", words[1]);
		name = Format(GetText(Format("UI_TITLE_LEGACY_STUFF_{0}", words[0])), words[1]);
	} else {
		picture = text == "RankReward" ? Global_ResourceLoader::LoadIcon_RankReward()
		                               : Global_ResourceLoader::LoadIcon_InventoryItem(text);
		name = KeyExtension::GetName(text);
	}
}

static const engine::ComponentType<SubUI_MailRewardOpen> type{"SubUI_MailRewardOpen"};

void SubUI_MailRewardOpen::ShowOpen(const std::string &reward)
{
	_rewardQueue.push_back(reward);
	// A size of 1 means the queue was empty and no Reveal is running. Later rewards are only
	// added, and the running loop reaches them.
	if(_rewardQueue.size() == 1) {
		GetObject().SetActive(true);
		StartRoutine(Reveal());
	}
}

engine::Routine SubUI_MailRewardOpen::Reveal()
{
	// Stops just the part now waited for. A tap in the short pause between two parts finds a
	// finished one and skips nothing.
	_btnSkip->onClick.Set([this] { engine::Routines::Stop(_part); });
	// A reward leaves the queue only after its showing. Removed earlier, it would let ShowOpen see
	// an empty queue and start a second Reveal beside this one.
	for(; !_rewardQueue.empty(); _rewardQueue.pop_front()) {
		const GivenThing reward(_rewardQueue.front());
		_imgIcon->SetPicture(reward.picture);
		_txtName->SetText(reward.name);
		_thing->SetScale(0);
		_box->SetActive(true);
		co_await UntilTapped(Rattle());
		// After a tap the box may still be shaking, so the movement is brought to its end first.
		engine::Tweens::Complete(*_box);
		Sound_Title::Instance->Play(Sound_Title::상자_열림);
		co_await engine::Seconds(0.2f);
		Sound_Title::Instance->Play(Sound_Title::상자아이템_등장);
		_box->SetActive(false);
		engine::ScaleTo(*_thing, 1, 0.3f)->With(engine::Ease::OutBack);
		co_await UntilTapped(Stay());
	}
	GetObject().SetActive(false);
}

engine::Routine SubUI_MailRewardOpen::UntilTapped(engine::Routine part)
{
	_part = StartRoutine(std::move(part));
	// Watches the part frame by frame, so being stopped by a tap counts the same as running out.
	while(_part->IsRunning())
		co_await engine::NextFrame();
}

// Lasts 1.5 seconds untapped: 0.4 before the shake, then 0.3 and 0.8, which together match its
// 1.1.
engine::Routine SubUI_MailRewardOpen::Rattle()
{
	co_await engine::Seconds(0.4f);
	Sound_Title::Instance->Play(Sound_Title::상자_달그락);
	engine::Shake(*_box, 8, 1.1f);
	co_await engine::Seconds(0.3f);
	Sound_Title::Instance->Play(Sound_Title::상자_기대감);
	co_await engine::Seconds(0.8f);
}

engine::Routine SubUI_MailRewardOpen::Stay() { co_await engine::Seconds(2.3f); }
