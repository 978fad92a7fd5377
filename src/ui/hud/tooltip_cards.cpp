/*
 * Fills tooltip cards from table rows and live characters or effects, then sizes and places a root
 * card with its sub-cards around a touched point. A setter writes the texts first; after that
 * GetSubToolTipKeys can tell which further things those texts name. SetProperPositionOfRootToolTip
 * comes last, because it measures the filled cards. Cards about characters are built from smaller
 * effect cards, whose list serves both the keys and the split into two columns.
 */
#include "ui/hud/tooltip_cards.h"

#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/ally_character.h"
#include "core/format.h"
#include "core/main_camera.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "engine/failure.h"
#include "engine/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "skills/skill_set.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/hyper_text.h"
#include "ui/hud/titles.h"
#include "ui/hud/tooltip_data.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <span>

using engine::ComponentType;
using engine::Vec2;
using EnumExtension::DataSheetName;
using KeyExtension::GetText;

static const ComponentType<ToolTip_Skill> skillType{"ToolTip_Skill"};
static const ComponentType<ToolTip_SkillInfo> skillInfoType{"ToolTip_SkillInfo"};
static const ComponentType<ToolTip_Effect> effectType{"ToolTip_Effect"};
static const ComponentType<ToolTip_Artifact> artifactType{"ToolTip_Artifact"};
static const ComponentType<ToolTip_Consumable> consumableType{"ToolTip_Consumable"};
static const ComponentType<ToolTip_Achievement> achievementType{"ToolTip_Achievement"};
static const ComponentType<ToolTip_Etc> etcType{"ToolTip_Etc"};
static const ComponentType<ToolTip_Character> characterType{"ToolTip_Character"};
static const ComponentType<ToolTip_Effects> effectsType{"ToolTip_Effects"};
static const ComponentType<ToolTip_Ally> allyType{"ToolTip_Ally"};

// --- where they stand

static constexpr float fromFinger = 50;

// Starts at 60% of the final scale and tweens up to it. Placement counts with the final scale, so
// a card has its proper place from the first frame.
static void Grow(engine::Object &card, float scale, float seconds)
{
	card.SetScale(0.6f * scale);
	ScaleTo(card, scale, seconds)->InRealTime();
}

// How far something of that length must move to lie within the canvas, whose middle is 0.
static float BackOntoCanvas(float middle, float length, float canvas)
{
	// With a canvas of 1920, a middle of 900 and a length of 400, the far end lies at 1100, so the
	// answer is -140; a middle of -900 gives 140. Something longer than the canvas sticks out at
	// both ends, and then the positive end wins: a card that is too high keeps its top in view.
	const float over = middle + length / 2 - canvas / 2, under = -canvas / 2 - (middle - length / 2);
	return over > 0 ? -over : std::max(under, 0.f);
}

void ToolTip_Base::OnCreate()
{
	// Checked once here, since SetAlignment dereferences the frame without asking.
	if(!GetObject().GetFrame())
		throw engine::DataError(GetObject().Name() + " is a tooltip without a frame");
}

// Moves the pivot, not the card: Left puts the pivot on the right edge, so the card extends to the
// left of its position. The vertical pivot stays in the middle, which the placement below relies
// on.
void ToolTip_Base::SetAlignment(ToolTipAlignment alignment)
{
	_alignment = alignment;
	engine::Frame frame = *GetObject().GetFrame();
	frame.pivot = {alignment == ToolTipAlignment::Left ? 1 : alignment == ToolTipAlignment::Right ? 0 : 0.5f, 0.5f};
	GetObject().SetFrame(frame);
}

ToolTipAlignment ToolTip_Base::GetProperAlignment(Vec2 worldPosition)
{
	return worldPosition.x >= MainCamera::CameraWorldPosition().x ? ToolTipAlignment::Left : ToolTipAlignment::Right;
}

void ToolTip_Base::RebuildLayout() { engine::Layout::Arrange(GetObject()); }

// Adds up unscaled heights, so the layout of the cards must be rebuilt before. No cards give 0.
static float HeightOf(std::span<ToolTip_Base *const> cards)
{
	float height = 0;
	for(const ToolTip_Base *card : cards)
		height += card->Size().y;
	return height;
}

// The order matters: alignment and layout come before any measuring, the scales follow from the
// sizes, and the positions follow from the scaled sizes. World coordinates serve only to choose
// the side and to find the starting point.
void ToolTip_Base::SetProperPositionOfRootToolTip(Vec2 worldPosition, Vec2 canvas,
                                                  const std::vector<ToolTip_Base *> &subCards)
{
	engine::Object &root = GetObject();
	SetAlignment(GetProperAlignment(worldPosition));
	RebuildLayout();
	// A card that cannot divide itself still gets wider, up to 55% of the canvas: on a canvas of
	// 1920, a width of 500 becomes 900, while 700 stops at 1056.
	if(Size().y > canvas.y) { // more than fits: it gets wider first, and then smaller
		DivideInTwo();
		root.SetSize({std::min(Size().x * 1.8f, canvas.x * 0.55f), Size().y});
		RebuildLayout();
	}
	const float scale = std::min(1.f, canvas.y / Size().y);
	const Vec2 size = Size() * scale;
	// Starts at 1 so that the division by it below also works without sub-cards.
	float cardWidth = 1;
	for(ToolTip_Base *card : subCards) {
		card->SetAlignment(_alignment);
		card->RebuildLayout();
		cardWidth = std::max(cardWidth, card->Size().x);
	}
	// The others stand in one column, or in two where they can be larger.
	std::span<ToolTip_Base *const> first = subCards, second;
	// Counts the leading cards that reach half of the total height. Three cards of 600 give 2, as
	// 600 is below 900 and 1200 is not. The first column is thus never the lower one, and its
	// scale suits the second too.
	std::size_t half = 0;
	while(HeightOf(first.first(half)) < HeightOf(first) / 2)
		++half;
	const auto scaleFor = [&](std::size_t cards) {
		return std::min(1.f, canvas.y / std::max(HeightOf(first.first(cards)), 1.f));
	};
	float columnScale = scaleFor(first.size());
	// Two columns must also share the width that the root leaves. Three cards of 600 on a height
	// of 1080 get 0.6 in one column but 0.9 in two, if the width allows it. When both are equal,
	// one column stays.
	const float scaleInTwo = std::min(scaleFor(half), (canvas.x - size.x) / (2 * cardWidth));
	if(scaleInTwo > columnScale) {
		columnScale = scaleInTwo;
		second = first.subspan(half);
		first = first.first(half);
	}
	cardWidth *= columnScale;
	Sound_Global::Instance->Play(Sound_Global::UI_텍스트팝업);

	// Set in the world and read back on the canvas, which converts the point. Half the height is
	// then added, so the card's lower edge starts level with the finger.
	root.SetPosition(worldPosition);
	Vec2 place = root.AnchoredPosition();
	place.y += size.y / 2;
	place.y += BackOntoCanvas(place.y, size.y, canvas.y);
	const float side = _alignment == ToolTipAlignment::Left ? -1 : 1;
	place.x += side * fromFinger;
	// The pivot is on the edge that faces the finger, so the middle of the card lies half a width
	// further out.
	place.x += BackOntoCanvas(place.x + side * size.x / 2, size.x, canvas.x);

	// They stand beyond the root. If they have no room there they go to the other side of the finger, and a wide root
	// moves aside for them.
	const float width = second.empty() ? cardWidth : 2 * cardWidth;
	float columnX = place.x + side * size.x, outwards = side;
	// On a canvas of 1920, take a root of 800 to the left of a finger at 500, and sub-cards 700
	// wide. The root's near edge is at 450 and its far edge at -350, so the sub-cards would end at
	// -1050. They go right instead: furthest is 260, both meet there, and the sub-cards end at
	// 960.
	if(std::abs(columnX + side * width) > canvas.x / 2) {
		const float furthest = canvas.x / 2 - width;
		outwards = -side;
		columnX = -side * std::min(-side * place.x + 2 * fromFinger, furthest);
		place.x = -side * std::min(-side * place.x, furthest);
		for(ToolTip_Base *card : subCards)
			card->SetAlignment(side < 0 ? ToolTipAlignment::Right : ToolTipAlignment::Left);
	}
	root.SetAnchoredPosition(place);
	Grow(root, scale, 0.1f);

	// Each column is centred on the root, shifted onto the canvas and filled from the top down. An
	// empty second column places nothing.
	for(const auto column : {first, second}) {
		const float columnHeight = HeightOf(column) * columnScale;
		float top = place.y + BackOntoCanvas(place.y, columnHeight, canvas.y) + columnHeight / 2;
		for(const ToolTip_Base *card : column) {
			const float height = card->Size().y * columnScale;
			card->GetObject().SetAnchoredPosition({columnX, top - height / 2});
			Grow(card->GetObject(), columnScale, 0.2f);
			top -= height;
		}
		columnX += outwards * cardWidth;
	}
}

// --- cards with a text

// Nothing hides the label, which may be a HyperText.
template <class Label> static void ShowText(Label &label, const std::optional<std::string> &text)
{
	// An empty string still counts as a text and keeps the label active; NothingIfEmpty turns it
	// into nothing where the label should vanish.
	label.GetObject().SetActive(text.has_value());
	if(text)
		label.SetText(*text);
}

static std::optional<std::string> NothingIfEmpty(std::string text)
{
	return text.empty() ? std::nullopt : std::optional(std::move(text));
}

void ToolTip_Text::Describe(engine::Fields &fields)
{
	fields.Optional("txtName", _txtName);
	fields("txtDescription", _txtDescription);
}

// Asks the main description alone. Names in an additional text or a flavour add no keys.
std::vector<std::string> ToolTip_Text::GetSubToolTipKeys() const { return _txtDescription->ReferenceKeys(); }

void ToolTip_Skill::Describe(engine::Fields &fields)
{
	ToolTip_Text::Describe(fields);
	fields("tkActive", _tkActive);
	fields("tkPassive", _tkPassive);
	fields.Optional("txtType", _txtType);
	fields("costIcons", _costIcons);
	fields.Optional("costText", _costText);
	fields("rangeSingles", _rangeSingles);
}

void ToolTip_Skill::SetSkillData(SkillID id)
{
	// A skill without a row still gets its name and description, but counts as passive, without
	// cost or range.
	const SkillTableData *row = Global_DataSheetLoader::Instance().GetTableData(id);
	_txtName->SetText(DataSheetName(id));
	_txtDescription->SetText(DescriptionOf(id));
	if(_txtType)
		_txtType->SetText(GetText(row && row->isactiveskill ? _tkActive : _tkPassive));
	ShowCost(row && row->isactiveskill, row ? row->actionpointrequired : 0);
	ShowRange(row ? row->range : 0);
}

void ToolTip_Skill::ShowCost(bool isActive, int actionPoints)
{
	_costParent->SetActive(isActive);
	// With a label, one icon stands beside a text such as "x3"; without it, 3 points light the
	// first three icons, and points beyond the number of icons are not shown.
	const int icons = _costText ? 1 : actionPoints;
	for(int i = 0; i < static_cast<int>(_costIcons.size()); ++i)
		_costIcons[i]->SetActive(i < icons);
	if(_costText)
		_costText->SetText(Format("x{0}", actionPoints));
}

// How many places it reaches from the front, or the whole side.
void ToolTip_Skill::ShowRange(int range)
{
	// A range of 2 lights the first two places and 6 shows the sign for all. Other values, such as
	// 0 or 4, hide the whole part.
	const bool all = range == 6, some = range >= 1 && range <= 3;
	_rangeParent->SetActive(all || some);
	_rangeAll->SetActive(all);
	for(int i = 0; i < static_cast<int>(_rangeSingles.size()); ++i)
		_rangeSingles[i]->SetActive(some && i < range);
}

void ToolTip_SkillInfo::SetSkillData(SkillID id) { _txtDescription->SetText(DescriptionOf(id)); }

void ToolTip_Effect::Describe(engine::Fields &fields)
{
	ToolTip_Text::Describe(fields);
	fields.Optional("titleVfxImage", _titleVfxImage);
}

// Hides the additional text every time, so a caller that has one must show it after this call.
template <class ID> void ToolTip_Effect::Show(ID id, const std::string &description)
{
	_effectIcon->SetPicture(Global_ResourceLoader::LoadIcon(id));
	_txtName->SetText(DataSheetName(id));
	_txtDescription->SetText(description);
	ShowText(*_txtAdditionalDescription, {});
}

void ToolTip_Effect::SetEffect(EffectID id) { Show(id, DescriptionOf(id).main); }
void ToolTip_Effect::SetSkill(SkillID id, const std::string &description) { Show(id, description); }

// SetEffect writes the plain name and hides the additional text, so both are put in afterwards: an
// amount of 3 adds " 3" to the name, and the additional text is a pattern that takes the effect's
// value.
void ToolTip_Effect::SetEffectInstance(Effect *effect)
{
	SetEffect(effect->id());
	if(effect->Countable())
		_txtName->SetText(DataSheetName(effect->id()) + ' ' + std::to_string(effect->EffectAmount()));
	if(const std::string additional = DescriptionOf(effect->id()).additional; !additional.empty())
		ShowText(*_txtAdditionalDescription, Format(additional, effect->GetAdditionalTooltipValue()));
}

void ToolTip_Effect::SetTitleVfxColor(engine::Color color)
{
	if(_titleVfxImage)
		_titleVfxImage->SetColor(color);
}

void ToolTip_Artifact::SetArtifactData(ArtifactID id)
{
	_txtName->SetText(DataSheetName(id));
	_txtName->SetColor(RarityMethod::ToColor(EnumExtension::GetRarity(id)));
	_txtDescription->SetText(DescriptionOf(id));
	_txtFlavor->SetText(Global_DataSheetLoader::Instance().GetFlavorByID(id));
}

void ToolTip_Consumable::SetConsumableData(ConsumableID id)
{
	const Description description = DescriptionOf(id);
	_txtName->SetText(DataSheetName(id));
	_txtName->SetColor(RarityMethod::ToColor(EnumExtension::GetRarity(id)));
	_txtDescription->SetText(description.main);
	// The line goes together with the text below it, so neither stands alone.
	_lineForAdditional->SetActive(!description.additional.empty());
	ShowText(*_txtAdditionalDescription, NothingIfEmpty(description.additional));
}

void ToolTip_Achievement::SetAchievementData(int id)
{
	// The number is padded to four digits, so 7 gives ACHIEVEMENT_0007. Name and condition are
	// both found by this key.
	const std::string key = Format("ACHIEVEMENT_{0:D4}", id);
	_txtName->SetText(KeyExtension::GetName(key));
	_txtDescription->SetText(Global_DataSheetLoader::Instance().GetDesconditionByKey(key));
}

void ToolTip_Etc::Describe(engine::Fields &fields)
{
	ToolTip_Text::Describe(fields);
	fields("sizeFitter", _sizeFitter);
}

void ToolTip_Etc::SetData(const Data_Tooltip &data)
{
	_txtName->SetText(data.Name);
	ShowText(*_txtDescription, data.Description);
	ShowText(*_txtFlavor, data.Flavor);
	_sizeFitter->width = data.preferredHorizental;
}

// --- cards about characters

void ToolTip_Traits::Describe(engine::Fields &fields)
{
	fields.Optional("txtName", _txtName);
	fields("effectToolTipParent", _effectToolTipParent);
	fields.Optional("secondColumn", _secondColumn);
	fields("prefabInnate", _prefabInnate);
	fields("prefabLine", _prefabLine);
}

// A line goes in before every card but the first, so the children alternate: cards at even places,
// lines at odd ones. DivideInTwo counts on this, so nothing else may be put below this parent.
ToolTip_Effect &ToolTip_Traits::AddCard(const engine::Prefab &prefab)
{
	if(!_effectToolTipParent->Children().empty())
		_prefabLine.Make(_effectToolTipParent);
	_innateToolTipList.push_back(prefab.Make(_effectToolTipParent).Get<ToolTip_Effect>());
	return *_innateToolTipList.back();
}

// At the line that is nearest to the middle.
void ToolTip_Traits::DivideInTwo()
{
	if(!_secondColumn || _innateToolTipList.size() < 2)
		return;
	// Compares positions of the children, so the layout must have been rebuilt since the last card
	// was added.
	const float middle = _effectToolTipParent->Area().Center().y;
	// A copy, because giving children another parent changes the list that is being read.
	std::vector<engine::Object *> all;
	for(const auto &child : _effectToolTipParent->Children())
		all.push_back(child.get());
	const auto fromMiddle = [&](std::size_t line) { return std::abs(all[line]->LocalPosition().y - middle); };
	std::size_t end = 1;
	for(std::size_t line = 3; line < all.size(); line += 2)
		if(fromMiddle(line) < fromMiddle(end))
			end = line;
	all[end]->SetActive(false);
	for(std::size_t i = end; i < all.size(); ++i)
		all[i]->SetParent(_secondColumn);
	_secondColumn->SetActive(true);
}

void ToolTip_Character::Describe(engine::Fields &fields)
{
	ToolTip_Traits::Describe(fields);
	fields("prefabTitle", _prefabTitle);
}

// Keeps the order in which the cards name things, and takes a key once even if several cards name
// it.
std::vector<std::string> ToolTip_Character::GetSubToolTipKeys() const
{
	std::vector<std::string> keys;
	for(const ToolTip_Effect *card : _innateToolTipList)
		for(const std::string &key : card->GetSubToolTipKeys())
			if(!std::ranges::count(keys, key))
				keys.push_back(key);
	return keys;
}

static std::vector<Ref<Data_Skill>> SkillsOf(const Data_SkillSet *skills, bool active)
{
	// Unavailable skills are left out of both kinds. A character without a skill set simply has
	// none.
	const auto fits = [active](const Data_Skill &skill) { return skill.IsActive() == active && skill.isAvailable(); };
	return skills ? skills->GetSkills(fits) : std::vector<Ref<Data_Skill>>();
}

// Cards appear in the order they are added: titles, innate traits, passive skills, then active
// ones. The titles are also put before the name, and their colour is shared by the name and the
// title cards.
void ToolTip_Character::SetData(Data_Character *character)
{
	std::string name;
	const std::vector<EffectID> titles = character->GetTitleEffecIDtList();
	const std::optional<engine::Color> titleColor = TitleColor(titles);
	for(const EffectID title : titles) {
		name += DataSheetName(title) + ' ';
		ToolTip_Effect &card = AddCard(_prefabTitle);
		card.SetEffectInstance(character->GetEffect(title));
		if(titleColor)
			card.SetTitleVfxColor(*titleColor);
	}
	name += DataSheetName(character->characterID());
	if(titleColor)
		_txtName->SetColor(*titleColor);
	_txtName->SetText(name);
	// Counts the characters of the finished name, titles included: 22 give size 14, 17 give 16, 13
	// give 18, and up to 12 keep the size of the label.
	const std::size_t length = _txtName->Characters().size();
	_txtName->size = length > 20 ? 14 : length > 15 ? 16 : length > 12 ? 18 : _txtName->size;

	for(const Ref<Effect> &trait :
	    character->effectList.GetObjListWithCondition([](const Effect &each) { return each.is고유특성(); }))
		AddCard(_prefabInnate).SetEffectInstance(trait.get());
	std::set<std::string> told; // some have a skill several times
	const auto addSkills = [&](const std::vector<Ref<Data_Skill>> &skills) {
		for(const Ref<Data_Skill> &skill : skills) {
			const bool isAimedForUs = character->characterSide == CharacterSide::Ally; // which tells more at the target
			const std::string text = isAimedForUs ? DescriptionOf(skill->id()) : DescriptionAsFelt(*skill);
			// The key joins name and text, so the same skill with a different description still
			// gets a card of its own.
			if(told.insert(DataSheetName(skill->id()) + text).second)
				AddCard(_prefabInnate).SetSkill(skill->id(), text);
		}
	};
	addSkills(SkillsOf(character->전투스킬셋.get(), false));
	if(!character->IsPlayer()) // what it can do tells what it is up to
		addSkills(SkillsOf(character->전투스킬셋.get(), true));
}

void ToolTip_Effects::SetData(Effect *touched)
{
	// The touched effect goes first and skips the filter that the others must pass. Without a
	// target, its companions come from the campaign's global effects.
	std::vector<Ref<Effect>> effects{touched};
	for(const Ref<Effect> &each :
	    touched->target ? touched->target->effectList.All() : Global_CampaignData::캐릭터::전역효과::ReadOnlyList())
		if(each.get() != touched && each->ShowAtUI() && !each->HasPrivateUI() && !each->IsOfThePlace())
			effects.push_back(each);
	for(const Ref<Effect> &each : effects)
		AddCard(_prefabInnate).SetEffectInstance(each.get());
	// The first card belongs to the touched effect, provided that no card was added before this
	// call. Keys of effects that already have a card here are removed, so none is explained twice.
	_linked = _innateToolTipList.front()->GetSubToolTipKeys();
	for(const Ref<Effect> &each : effects)
		std::erase(_linked, Key::GetKey(each->id()));
}

// The arbiter explains the modules that it was given.
std::vector<std::string> ToolTip_Ally::GetSubToolTipKeys() const
{
	// Before SetData no character is set, so the comparison fails and the list stays empty. Keys
	// come from trained modules, not from the description or the trait cards.
	std::vector<std::string> keys;
	if(_refCharacterID == CharacterID::Arbiter)
		for(const SkillID module :
		    {SkillID::Summoner_모듈_폭격, SkillID::Summoner_모듈_추격, SkillID::Summoner_모듈_공명,
		     SkillID::Summoner_모듈_지원, SkillID::Summoner_모듈_강습})
			if(Global_CampaignData::스킬트리::IsTrained(module))
				keys.push_back(Key::GetKey(module));
	return keys;
}

void ToolTip_Ally::SetData(CharacterID id)
{
	_refCharacterID = id;
	_txtName->SetText(DataSheetName(id));
	_txtDescription->SetText(Global_DataSheetLoader::Instance().GetDescriptionByID(id));
	// Only ids are known here, not running effects, so these cards show neither an amount nor an
	// additional text.
	for(const EffectID trait : GetInnateEffects(id))
		AddCard(_prefabInnate).SetEffect(trait);
}
