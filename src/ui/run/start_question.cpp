// Before a run the innkeeper asks where the hero comes from, who they were and what they want. Each answer goes into
// the bag, and the player may add something that the account has laid by.
#include "account/campaigns.h"
#include "campaign/options.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "items/run_modifiers.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/show_hide_graphics.h"
#include "ui/framework/typing_text.h"
#include "ui/hud/item_card.h"

#include <algorithm>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Both the upper bound of a draw and the number of selects per answer, so the "Select" children
// must be laid out in groups of this size.
constexpr int variations = Data_StartQuestionOption::variations;
// Questions 0 to 2 have answers. Index 3 stands for the innkeeper's line before the bag, and
// OnClickLast moves on to 4 while the bag is open.
constexpr int lastQuestion = 3; // for the bag

// --- which of the three it is to be, where the player may say so

class SubUI_SQArtifactSelect final : public ItemCard {
public:
	SubUI_SQArtifactSelect() { _focusUse = true; }
	// Called again whenever the question is shown, so the handler is set rather than added.
	void SetData(ArtifactID id, std::function<void()> onClick)
	{
		Show(id);
		GetObject().Get<engine::Button>()->onClick.Set(std::move(onClick));
	}
};
const engine::ComponentType<SubUI_SQArtifactSelect> selectType{"SubUI_SQArtifactSelect"};

// --- the bag

class SubUI_SQPrepare final : public engine::Component {
public:
	using OnSQPrepareCompleted = std::function<void(std::optional<ArtifactID>, std::optional<ConsumableID>)>;

	void Init(const Data_CampaignOption &option, std::vector<ArtifactID> answers, OnSQPrepareCompleted onComplete);
	void Show();
	void Hide();

private:
	// An empty id means nothing is chosen. The place outlives a cleared id, so choosing again
	// fills the same spot instead of taking another.
	template <class ID> struct Choice {
		std::optional<ID> id;
		engine::Weak<ItemCard> place; // in the bag, from the first choice on
	};
	ItemCard &NextPlace();
	int StartGold(const Data_CampaignOption &option, const std::vector<ArtifactID> &answers) const;
	template <class ID> void Choose(Choice<ID> &choice, std::optional<ID> id, ItemCard &button);
	void OnClickArtifact();
	void OnClickConsumable();
	void OnClickReady();

	engine::Children<ItemCard> _bag{this, "Thing"};
	engine::Child<engine::Label> _txtGold{this, "Gold"};
	engine::Child<engine::Button> _startArtifactBtn{this, "StartArtifact"},
	    _startConsumableBtn{this, "StartConsumable"}, _btnReady{this, "Ready"};
	engine::Child<ItemCard> _imgStartArtifact{this, "StartArtifact/Card"},
	    _imgStartConsumable{this, "StartConsumable/Card"};
	Choice<ArtifactID> _startArtifact;
	Choice<ConsumableID> _startConsumable;
	// Index of the next unused place; only Init sets it back. The fullest bag needs eight: gold,
	// rank, three answers, the tiara's consumable and the two chosen things.
	std::size_t _nextPlace = 0;
	CharacterID _hero{};
	CampaignBonus _bonus{};
	OnSQPrepareCompleted _onComplete;
};
const engine::ComponentType<SubUI_SQPrepare> prepareType{"SubUI_SQPrepare"};

// The tiara's gold counts once however often it is among the answers, and its first value is read
// only if it is there. What the difficulty and the cartas cost is taken off last.
int SubUI_SQPrepare::StartGold(const Data_CampaignOption &option, const std::vector<ArtifactID> &answers) const
{
	const ArtifactTableData &tiara = *Global_DataSheetLoader::Instance().GetTableData(ArtifactID::수정티아라);
	const bool isRoyal = std::ranges::count(answers, ArtifactID::수정티아라);
	return CONST::DEFAULT_START_GOLD + (isRoyal ? tiara.artifactvalues.at(0) : 0) +
	       Global_UserData::캠페인::해금::CurrentUnlockData().gold -
	       GoldLostAtStart(option.advDifficulty, option.cartas);
}

// Hands out places in order and never takes one back before the next Init. Whoever needs a place
// again has to remember it, as Choice does.
ItemCard &SubUI_SQPrepare::NextPlace()
{
	ItemCard &place = *_bag.at(_nextPlace++);
	place.GetObject().SetActive(true);
	return place;
}

void SubUI_SQPrepare::Init(const Data_CampaignOption &option, std::vector<ArtifactID> answers,
                           OnSQPrepareCompleted onComplete)
{
	_onComplete = std::move(onComplete);
	_hero = option.character;
	_bonus = option.campaignBonus;
	_nextPlace = 0;
	// An earlier opening may have left more places showing than this one will use.
	for(const auto &place : _bag)
		place->GetObject().SetActive(false);
	NextPlace().Show(ArtifactID::금화);
	_txtGold->SetText(std::to_string(StartGold(option, answers)));
	// Counts on from the first rank's ID: level 0 shows that one, level 2 the one two values
	// later. The rank artifacts must therefore stay consecutive in ArtifactID.
	if(option.campaignMode == CampaignMode::랭크게임)
		NextPlace().Show(static_cast<ArtifactID>(static_cast<int>(ArtifactID::랭크1단계) + option.rankLevel));
	for(const ArtifactID answer : answers)
		NextPlace().Show(answer);
	if(std::ranges::count(answers, ArtifactID::수정티아라))
		NextPlace().Show(ConsumableID::요정의눈물);
	// Has to come before the two calls of Choose. With no remembered place they only empty the
	// buttons; with one left from an earlier opening they would hide a place that now belongs to
	// something else.
	_startArtifact = {};
	_startConsumable = {};
	Choose(_startArtifact, {}, *_imgStartArtifact);
	Choose(_startConsumable, {}, *_imgStartConsumable);
	_startArtifactBtn->onClick.Set(this, &SubUI_SQPrepare::OnClickArtifact);
	_startConsumableBtn->onClick.Set(this, &SubUI_SQPrepare::OnClickConsumable);
	_btnReady->onClick.Set(this, &SubUI_SQPrepare::OnClickReady);
}

// The button shows it, and so does the bag.
template <class ID> void SubUI_SQPrepare::Choose(Choice<ID> &choice, std::optional<ID> id, ItemCard &button)
{
	choice.id = id;
	button.Show(id ? ItemCard::Thing(*id) : ItemCard::Thing());
	button.GetObject().Find("Empty")->SetActive(!id);
	// A place is taken at the first real choice, so the bag has no gaps for things not chosen. If
	// the consumable is chosen first, it stands before the artifact.
	if(id && !choice.place)
		choice.place = &NextPlace();
	// Nothing has been chosen since Init, so there is nothing in the bag to hide.
	if(!choice.place)
		return;
	// Clearing the choice hides its place but keeps it reserved.
	choice.place->GetObject().SetActive(id.has_value());
	if(id)
		choice.place->Show(*id);
}

void SubUI_SQPrepare::OnClickArtifact()
{
	// The old choice goes before the selection opens. If onSelect is never called, the player
	// starts without an artifact.
	Choose(_startArtifact, {}, *_imgStartArtifact);
	// The callback is handed to another screen and may be called after the bag is gone, hence the
	// weak reference.
	const auto onSelect = [bag = engine::Weak<SubUI_SQPrepare>(this)](ArtifactID id) {
		if(bag)
			bag->Choose(bag->_startArtifact, std::optional(id), *bag->_imgStartArtifact);
	};
	UI::Call_UIEvent(UIEventID::Title_Open시작유물선택UI, onSelect, _hero, _bonus);
}

void SubUI_SQPrepare::OnClickConsumable()
{
	Choose(_startConsumable, {}, *_imgStartConsumable);
	const auto onSelect = [bag = engine::Weak<SubUI_SQPrepare>(this)](ConsumableID id) {
		if(bag)
			bag->Choose(bag->_startConsumable, std::optional(id), *bag->_imgStartConsumable);
	};
	UI::Call_UIEvent(UIEventID::Title_Open시작소모품선택UI, onSelect, _bonus);
}

void SubUI_SQPrepare::Show()
{
	// Activated before the pop-up plays. The callback owns the input block and lets go of it once
	// the pop-up has finished showing; the shared pointer lets copies of the callback share that
	// one block.
	GetObject().SetActive(true);
	GetObject().Get<Graphic_PopUp>()->Show([block = std::make_shared<InputBlock>()]() mutable { block.reset(); });
}

void SubUI_SQPrepare::OnClickReady()
{
	// Taken out before it is called, so a second click while the bag is closing finds nothing and
	// returns.
	const OnSQPrepareCompleted onComplete = std::exchange(_onComplete, nullptr);
	if(!onComplete)
		return;
	onComplete(_startArtifact.id, _startConsumable.id);
	Hide();
}

void SubUI_SQPrepare::Hide()
{
	// Going back also ends here. Without its callback, the ready button can't complete a bag that
	// is already on its way out.
	_onComplete = nullptr;
	GetObject().Get<Graphic_PopUp>()->Hide(
	    [panel = engine::Weak<engine::Object>(&GetObject()), block = std::make_shared<InputBlock>()]() mutable {
		    // The block is released first, whether or not the panel still exists.
		    block.reset();
		    if(panel)
			    panel->SetActive(false);
	    });
}

// --- the questions

class UI_StartQuestion final : public UI_Base {
public:
	using OnStartQuestionEnd = std::function<void(const Data_StartQuestionOption &)>;

	void OnCreate() override;
	// Starts the chain that the other methods carry on through callbacks: a question is typed, its
	// choices appear, a click types the innkeeper's reply, the gift is shown and the next question
	// follows. At index 3 the bag takes over, and End hands the answers to onSQEnd.
	void StartQuestion(const Data_CampaignOption &option, const OnStartQuestionEnd &onSQEnd);

private:
	// The narrower buttons are for questions with five answers, the wider ones for those with
	// three.
	static constexpr float SIZE_DEFAULT = 292, SIZE_SMALL = 235, SIZE_Y = 83;

	bool canSelectArtifact() const;
	void Type(TypingText &text, const std::string &key, void (UI_StartQuestion::*then)(), float delay);
	void After(float seconds, void (UI_StartQuestion::*then)());
	void ShowCurrentQuestion();
	void ShowChoices();
	void HideChoices();
	void OnClickChoice(int choice, int value);
	void OnClickBack();
	void NextStep();
	void ShowPrepareButton()
	{
		_btnPrepare->GetObject().SetActive(true);
		_btnBack->GetObject().SetActive(true);
	}
	void OnClickLast();
	void OnPrepared();
	void End();

	engine::Child<TypingText> _txtQuestionUpper{this, "Answer"}, _txtQuestionLower{this, "Question"};
	engine::Child<engine::Button> _btnSkip{this, "Skip"}, _btnPrepare{this, "Prepare"}, _btnBack{this, "Back"};
	engine::Children<engine::Button> _btnChoice{this, "Choice"};
	engine::Children<SubUI_SQArtifactSelect> _artifactSelects{this, "Select"}; // three for each choice
	engine::Child<ItemCard> _artifactImage{this, "Gift"};
	engine::Child<engine::Label> _txtHero{this, "HeroName"};
	engine::Children<engine::Label> _lines{this, "Line"}; // of the guest book, one for each answer
	engine::Child<engine::Image> _imgHero{this, "Hero"};
	engine::Child<SubUI_SQPrepare> _prepareUI{this, "Bag"};
	// Runs from 0 to 4: three questions, the line before the bag, and the open bag. OnClickBack
	// relies on it to know what to undo.
	int _questionIndex = 0;
	// Empty until StartQuestion. canSelectArtifact and OnClickLast read it without a check, so
	// neither may run earlier.
	std::optional<Data_CampaignOption> _option;
	// Carries the gift from OnClickChoice to NextStep, which runs only after the reply has been
	// typed.
	ArtifactID _addedArtifactID{};
	Data_StartQuestionOption _answers;
	OnStartQuestionEnd _onSQEnd;
	std::optional<int> _drawn[2]; // of each answer's gifts; asking again draws no better one
};
const engine::ComponentType<UI_StartQuestion> screenType{"UI_StartQuestion"};

void UI_StartQuestion::OnCreate()
{
	UI_Base::OnCreate();
	_btnSkip->onClick.Add([this] {
		_txtQuestionUpper->Skip();
		_txtQuestionLower->Skip();
	});
	_btnPrepare->onClick.Add(this, &UI_StartQuestion::OnClickLast);
	_btnBack->onClick.Add(this, &UI_StartQuestion::OnClickBack);
	_btnPrepare->GetObject().SetActive(false);
	_artifactImage->GetObject().SetActive(false);
	HideChoices();
}

// In 시련의탑 this holds only at the highest adversity, in 라스트리대헌장 at any. Elsewhere the variation is
// drawn.
bool UI_StartQuestion::canSelectArtifact() const
{
	return _option->campaignMode == CampaignMode::라스트리대헌장 ||
	       (_option->campaignMode == CampaignMode::시련의탑 && _option->advDifficulty == CONST::ADVERSITY_MAX);
}

void UI_StartQuestion::StartQuestion(const Data_CampaignOption &option, const OnStartQuestionEnd &onSQEnd)
{
	// Copied, because the questions go on long after the caller has returned.
	_option = option;
	_onSQEnd = onSQEnd;
	_answers = {};
	_questionIndex = 0;
	for(const auto &line : _lines)
		line->SetText("");
	Global_Random::Init(); // there is no run yet to draw from
	_txtHero->SetText(EnumExtension::DataSheetName(option.character));
	_imgHero->SetPicture(Global_ResourceLoader::LoadCharacterIcon(option.character));
	// A value of -1 means the player chose the answer but no particular gift, so OnClickChoice
	// draws one. The selects pass a value from 0 up instead.
	for(int choice = 0; choice < static_cast<int>(_btnChoice.size()); ++choice)
		_btnChoice[choice]->onClick.Set([this, choice] { OnClickChoice(choice, -1); });
	ShowCurrentQuestion();
}

// The wait can outlast the screen, so the call is dropped if the screen is gone.
void UI_StartQuestion::After(float seconds, void (UI_StartQuestion::*then)())
{
	Global_AsyncDelegate::InvokeDelay(
	    [screen = engine::Weak<UI_StartQuestion>(this), then] {
		    if(screen)
			    (screen.Get()->*then)();
	    },
	    seconds);
}

void UI_StartQuestion::Type(TypingText &text, const std::string &key, void (UI_StartQuestion::*then)(), float delay)
{
	// Compares addresses: whichever of the two texts is about to be typed shows, and the other is
	// hidden.
	_txtQuestionUpper->GetObject().SetActive(&text == _txtQuestionUpper.Get());
	_txtQuestionLower->GetObject().SetActive(&text == _txtQuestionLower.Get());
	text.Stream(GetText(key), [screen = engine::Weak<UI_StartQuestion>(this), then, delay] {
		if(!screen)
			return;
		// Without a delay the next step runs directly from the text's own callback.
		if(delay > 0)
			screen->After(delay, then);
		else
			(screen.Get()->*then)();
	});
}

void UI_StartQuestion::ShowCurrentQuestion()
{
	if(_questionIndex == lastQuestion)
		return Type(*_txtQuestionLower, "STARTQUESTION_3", &UI_StartQuestion::ShowPrepareButton, 0.5f);
	Type(*_txtQuestionLower, Format("STARTQUESTION_{0}", _questionIndex), &UI_StartQuestion::ShowChoices, 0.5f);
}

void UI_StartQuestion::ShowChoices()
{
	// The first two questions have five answers, the third has three. Buttons beyond that are
	// hidden.
	const int question = _questionIndex, count = question < 2 ? 5 : 3;
	_btnBack->GetObject().SetActive(true);
	for(int choice = 0; choice < static_cast<int>(_btnChoice.size()); ++choice) {
		engine::Object &button = _btnChoice[choice]->GetObject();
		button.SetActive(choice < count);
		if(choice >= count)
			continue;
		button.SetSize({count == 5 ? SIZE_SMALL : SIZE_DEFAULT, SIZE_Y});
		button.Find("Label")->Get<engine::Label>()->SetText(GetText(Format("STARTQUESTION_{0}_{1}", question, choice)));
		for(int value = 0; value < variations; ++value) {
			// The selects lie in one row, grouped by answer: answer 2 with value 1 is at 2 * 3 + 1
			// = 7.
			SubUI_SQArtifactSelect &select = *_artifactSelects.at(choice * variations + value);
			// The third question has a single gift for each answer, so there is nothing to select
			// even where the mode allows it.
			const bool isShown = question < 2 && canSelectArtifact();
			select.GetObject().SetActive(isShown);
			if(isShown)
				select.SetData(Data_StartQuestionOption::ArtifactFor(question, choice, value),
				               [this, choice, value] { OnClickChoice(choice, value); });
		}
	}
	engine::Pointer::HasNewMeaning(GetObject());
}

void UI_StartQuestion::HideChoices()
{
	// The back button goes too, so nobody can step back while a reply is being typed or a delay is
	// running. ShowChoices or ShowPrepareButton brings it back.
	_btnBack->GetObject().SetActive(false);
	for(const auto &button : _btnChoice)
		button->GetObject().SetActive(false);
}

// To the question before, and from the first one back to the inn.
void UI_StartQuestion::OnClickBack()
{
	HideChoices();
	_artifactImage->GetObject().SetActive(false);
	_btnPrepare->GetObject().SetActive(false);
	if(_questionIndex > lastQuestion) // what the answers bring can be read only in the bag
		_prepareUI->Hide();
	// From the open bag, 4 becomes 3: no line is erased and the innkeeper speaks the last line
	// again. From there 3 becomes 2, which erases the third line in the guest book and asks the
	// third question anew.
	if(_questionIndex > 0) {
		if(--_questionIndex < lastQuestion)
			_lines.at(_questionIndex)->SetText("");
		return ShowCurrentQuestion();
	}
	// Leaving from the first question still calls onSQEnd, but with empty answers. End comes
	// before the screen closes.
	_answers = {};
	End();
	OnClickClose();
}

void UI_StartQuestion::OnClickChoice(int choice, int value)
{
	HideChoices();
	_artifactImage->GetObject().SetActive(false);
	// Moves on at once, so that ShowCurrentQuestion, called after the reply, already finds the
	// next question.
	const int question = _questionIndex++;
	_lines.at(question)->SetText(GetText(Format("STARTQUESTION_{0}_{1}", question, choice)));
	// Drawn once per question, not per answer. If 1 was drawn, going back and giving another
	// answer brings variation 1 of that answer.
	if(question < 2 && value < 0 && !_drawn[question])
		_drawn[question] = Global_Random::GetRandom(SeedType::랜덤바리에이션)->Next(0, variations);
	// The third question always uses 0. Otherwise a selected value wins over the draw, which the
	// lines above have made whenever no value was given.
	const int variation = question == 2 ? 0 : value >= 0 ? value : *_drawn[question];
	_addedArtifactID = _answers.Answer(question, choice, variation);
	// Question 1, answer 4 and variation 2 give the key STARTQUESTION_ANSWER_1_4_2, so there has
	// to be a text for each combination.
	Type(*_txtQuestionUpper, Format("STARTQUESTION_ANSWER_{0}_{1}_{2}", question, choice, variation),
	     &UI_StartQuestion::NextStep, 0);
}

// The artifact appears on the counter, then the innkeeper goes on asking.
void UI_StartQuestion::NextStep()
{
	engine::Object &gift = _artifactImage->GetObject();
	_artifactImage->Show(_addedArtifactID);
	gift.SetActive(true);
	gift.SetScale(0);
	ScaleTo(gift, 1, 0.3f)->With(engine::Ease::OutBack);
	// Counted from the start of the 0.3 seconds of growing, so the gift stands at full size for
	// about 1.2 seconds.
	After(1.5f, &UI_StartQuestion::ShowCurrentQuestion);
}

void UI_StartQuestion::OnClickLast()
{
	_btnPrepare->GetObject().SetActive(false);
	_artifactImage->GetObject().SetActive(false);
	_txtQuestionLower->GetObject().SetActive(false);
	// Marks the bag as open, so that OnClickBack hides it.
	++_questionIndex;
	// The three IDs are read without a check: the button that leads here appears only after all
	// three questions have been answered.
	_prepareUI->Init(*_option, {*_answers.출신유물ID, *_answers.신분유물ID, *_answers.목적유물ID},
	                 [this](std::optional<ArtifactID> artifact, std::optional<ConsumableID> item) {
		                 _answers.시작유물ID = artifact;
		                 _answers.시작소모품ID = item;
		                 // Once the bag is packed there is no going back; only the farewell is
		                 // left.
		                 _btnBack->GetObject().SetActive(false);
		                 OnPrepared();
	                 });
	_prepareUI->Show();
}

void UI_StartQuestion::OnPrepared()
{
	const int line = Global_Random::GetRandom(SeedType::랜덤텍스트)->Next(0, 3);
	Type(*_txtQuestionUpper, Format("STARTQUESTION_LAST_{0}", line), &UI_StartQuestion::End, 0);
}

void UI_StartQuestion::End()
{
	// Emptied before the call, so the caller hears of the end at most once for each StartQuestion.
	if(const OnStartQuestionEnd onEnd = std::exchange(_onSQEnd, nullptr))
		onEnd(_answers);
}

class Interface_StartQuestion final : public Interface_Base<UI_StartQuestion> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open시작선택, &Interface_StartQuestion::OpenAndAsk);
		CloseOn(UIEventID::Share_AbnormalAccessDetected); // then no run begins
	}

private:
	// The unnamed list comes with the event and isn't used.
	void OpenAndAsk(const Data_CampaignOption &option, const std::vector<std::string> &,
	                const UI_StartQuestion::OnStartQuestionEnd &onSQEnd)
	{
		Open();
		// The screen gets 1.5 seconds before the first question. Option and callback are captured
		// by copy, since the references end with this call; if the screen is gone by then, neither
		// the questions nor onSQEnd follow.
		Global_AsyncDelegate::InvokeDelay(
		    [screen = _refObject, option, onSQEnd] {
			    if(!screen)
				    return;
			    screen->StartQuestion(option, onSQEnd);
			    Sound_Title::Instance->PlayStartQuestion();
		    },
		    1.5f);
	}
};
const engine::ComponentType<Interface_StartQuestion> controllerType{"Interface_StartQuestion"};

}
