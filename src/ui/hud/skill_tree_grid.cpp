/*
 * Builds a tree of skill slots for the hero or a companion, lays it out in columns joined by
 * lines, and shows how far each skill has come. Init makes and arranges the slots, and
 * LoadVariableSkills may add more and arrange again; icons, states and line colours come only with
 * Refresh, which must follow. Each slot has two ids: the layout rests on the place it was made
 * for, while states and the choice use the skill it shows now. A tap changes the choice and then
 * calls the function given to Init, whose owner asks for the chosen id.
 */
#include "ui/hud/skill_tree_grid.h"

#include "artifacts/skill_lore.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/character.h"
#include "core/enum_names.h"
#include "core/ids/character_id.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "skills/skill_set.h"

#include <algorithm>
#include <cmath>

using namespace Global_CampaignData;
using engine::Vec2;

static const engine::ComponentType<SubUI_SkillSlot> slotType{"SubUI_SkillSlot"};
static const engine::ComponentType<SubUI_SkillTreeGrid> gridType{"SubUI_SkillTreeGrid"};
static const engine::ComponentType<SubUI_SkillInfo> infoType{"SubUI_SkillInfo"};

// --- a slot

void SubUI_SkillSlot::SetSkillID(SkillID id)
{
	const Ref<Data_Skill> skill = Data_Skill::Create(id);
	refSkillID = id;
	// SetState picks the shape of the frame from this, so the id has to be set before the state.
	// An id without a skill counts as not active.
	_isActiveSkill = skill && skill->IsActive();
	_skillIcon->SetPicture(Global_ResourceLoader::LoadIcon(id));
}

void SubUI_SkillSlot::SetState(SkillSlotState state)
{
	using enum SkillSlotState;
	// Five states share three looks: learned, open, and closed for the rest. The signs below tell
	// the closed ones apart: a lock if something must be unlocked, the other sign for 잠김, and
	// neither if only the means are lacking.
	const bool learned = state == 배운스킬임, open = state == 배우지않음_현재습득가능;
	// What is used is square, what just works is round.
	_frame->SetPicture(std::string(_isActiveSkill ? "Panel/Skill/" : "Badge/Skill/") + (learned ? "Learned"
	                                                                                    : open  ? "Open"
	                                                                                            : "Closed"));
	const float light = learned ? 1 : open ? 0.75f : 0.5f;
	_skillIcon->SetColor({light, light, light, 1});
	_lockImage->SetActive(state == 배우지않음_현재습득불가_언락필요);
	_lockImage_Obsolete->SetActive(state == 잠김);
}

void SubUI_SkillSlot::ShowTrainEffect()
{
	// Back to full first, so that a flash that is repeated before the last one has faded starts
	// bright again.
	_trainEffect->SetColor({1, 1, 1, 1});
	Animate(*_trainEffect, 0.5f, 0.f, &engine::Image::GetAlpha, &engine::Image::SetAlpha);
}

// --- the words of its description

static bool HasLinkedWord(SkillID id)
{
	const std::string text = Global_DataSheetLoader::Instance().GetDescriptionByID(id);
	// In "[#a] and [word]" the first bracket is passed over and the second counts. A bracket at
	// the very end has nothing behind it and doesn't count.
	for(std::size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1))
		if(at + 1 < text.size() && text[at + 1] != '#' && text[at + 1] != '*')
			return true;
	return false;
}

void SubUI_SkillInfo::SetData(SkillID id)
{
	_currentSkillID = id;
	// None is ruled out before its description would be looked up.
	GetObject().SetActive(id != SkillID::None && HasLinkedWord(id));
}

void SubUI_SkillInfo::ShowTooltip()
{
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow_SkillInfo, _currentSkillID, GetObject().Position());
}

// --- what the tree holds

void SubUI_SkillTreeGrid::Describe(engine::Fields &fields)
{
	fields("skills", _skills);
	fields("prefabSlot", _prefabSlot);
}

// More than those of its line, if it was promoted out of another one.
static std::vector<SkillRange> SkillsOfCompanion(const Data_Character *companion)
{
	std::vector<SkillRange> skills;
	// Without a skill set the list stays empty, and so does the tree.
	if(const Data_SkillSet *set = 캐릭터::동료스킬::GetAllySkillSet(companion))
		for(const Ref<Data_Skill> &skill : set->GetAllSkills())
			skills.emplace_back(skill->id());
	return skills;
}

void SubUI_SkillTreeGrid::Init(Data_Character *owner, std::function<void()> onSelected)
{
	// Must be known before the first AddSlot, which treats the hero's slots differently.
	_skillTreeOwner = owner;
	_onSelected = std::move(onSelected);
	// The order of the names becomes the order of the slots, which GetSkillSlotButton counts by.
	// An unknown name is logged and skipped, and the rest still get their slots.
	for(const std::string &name : _skills)
		if(const std::optional<SkillID> id = ParseEnum<SkillID>(name))
			AddSlot(*id);
		else
			engine::LogError("there is no skill " + name);
	if(_skills.empty()) {
		// A hero has a tree for each class, which bears its name.
		const auto named =
		    owner == 캐릭터::PlayerCharacter() ? ParseEnum<CharacterID>(GetObject().Name()) : std::nullopt;
		// Only for the hero is the object's name read as a class; for a companion it is ignored
		// and the skill set decides.
		for(const SkillID place : PlacesOf(owner, named ? 스킬트리::SkillsOf(*named) : SkillsOfCompanion(owner)))
			AddSlot(place);
	}
	// Waits for all slots, since each looks for the skill before it among them.
	Arrange();
}

void SubUI_SkillTreeGrid::AddSlot(SkillID id)
{
	SubUI_SkillSlot *slot = _prefabSlot.Make(_slotParent).Get<SubUI_SkillSlot>();
	// The shown id is left at -1, so the first Refresh sees a difference and loads the icon.
	slot->place = id;
	slot->_button->onClick.Add(this, [this, slot] { OnClickSlot(slot); });
	if(_skillTreeOwner == 캐릭터::PlayerCharacter()) // who sees better skills in the same place
		slot->GetObject().Find("Obsolete")->Get<engine::Image>()->SetPicture("Sign/Forgotten");
	_skillSlots.emplace_back(slot);
}

void SubUI_SkillTreeGrid::LoadVariableSkills()
{
	constexpr int most = 12; // that there is room for
	const bool isHero = _skillTreeOwner == 캐릭터::PlayerCharacter();
	const Data_SkillSet *skills =
	    isHero ? 스킬트리::PlayerSkillSet() : 캐릭터::동료스킬::GetAllySkillSet(_skillTreeOwner.get());
	// Goes up only after the other tests have passed, so skills that don't qualify or already have
	// a slot use up no room. Whatever comes after the twelfth is left out.
	int count = 0;
	for(const Ref<Data_Skill> &skill : skills->GetAllSkills())
		if(skill->Has(SkillProperty::가변스킬임) && skill->isTrained() &&
		   !std::ranges::count(_skillSlots, skill->id(), [](const Slot &slot) { return slot->place; }) &&
		   count++ < most)
			AddSlot(skill->id());
	Arrange();
}

// --- where everything stands

namespace {

struct Cell {
	// A negative column marks a skill that has no cell yet; the search for gaps goes by that.
	int column = -1, row = -1;
	bool operator==(const Cell &) const = default;
};

// What follows a skill stands to the right of it, each further branch a row below. What stands alone fills the gaps.
class TreeLayout {
public:
	explicit TreeLayout(std::vector<std::vector<int>> following) : following(std::move(following))
	{
		// The parameter of the same name is empty after the move, so this body has to say
		// this->following.
		cells.resize(this->following.size());
		// Skills that follow another one are no starting points. Arrange lets each follow at most
		// one other, so a ring has no start, Place never enters it, and the recursion ends.
		std::vector<bool> isBranch(cells.size());
		for(const std::vector<int> &branches : this->following)
			for(const int branch : branches)
				isBranch[static_cast<std::size_t>(branch)] = true;
		// The first free row. If A is followed by B and C, they take (0,0), (1,0) and (1,1), Place
		// returns 1, and the next tree starts in row 2.
		int rows = 0;
		for(std::size_t i = 0; i < cells.size(); ++i)
			if(!isBranch[i] && !this->following[i].empty())
				rows = Place(i, {0, rows}) + 1;
		// Skills that stand alone thus fill a column of at least five before they move on to the
		// next.
		rows = std::max(rows, 5);
		// Cells are tried down each column in turn: with five rows, attempt 7 is column 1, row 2.
		// There are endless columns, so a free cell is always found.
		for(std::size_t i = 0; i < cells.size(); ++i)
			for(int at = 0; cells[i].column < 0; ++at)
				if(const Cell free{at / rows, at % rows}; !std::ranges::count(cells, free))
					cells[i] = free;
	}
	std::vector<Cell> cells;

private:
	int Place(std::size_t skill, Cell at) // the last row that it takes
	{
		cells[skill] = at;
		// Starts one row above, so that the first branch lands beside its skill and each further
		// one below all that the last took up. At row 2 without branches this stays 1, and the
		// maximum below still returns 2.
		int row = at.row - 1;
		for(const int next : following[skill])
			row = Place(static_cast<std::size_t>(next), {at.column + 1, row + 1});
		return std::max(row, at.row);
	}
	std::vector<std::vector<int>> following;
};

}

void SubUI_SkillTreeGrid::Arrange()
{
	std::vector<std::vector<int>> following(_skillSlots.size());
	for(std::size_t i = 0; i < _skillSlots.size(); ++i) {
		const Ref<Data_Skill> skill = Data_Skill::Create(_skillSlots[i]->place);
		// Only called after the check below, which makes sure that there is a skill and a first
		// entry.
		const auto isNeeded = [&skill](const Slot &slot) { return slot->place == skill->prevSkills().front(); };
		if(!skill || skill->prevSkills().empty())
			continue;
		// Only the first needed skill decides the place and the line. If it has no slot in this
		// tree, the skill is laid out as if it needed nothing.
		if(const auto before = std::ranges::find_if(_skillSlots, isNeeded); before != _skillSlots.end())
			following[static_cast<std::size_t>(before - _skillSlots.begin())].push_back(static_cast<int>(i));
	}
	const std::vector<Cell> cells = TreeLayout(following).cells;
	// Starts at one by one, so that a tree without slots doesn't divide by zero.
	Cell most{1, 1};
	for(const Cell cell : cells)
		most = {std::max(most.column, cell.column + 1), std::max(most.row, cell.row + 1)};

	const engine::Box area = GetObject().Area();
	// In an area 900 wide, eight columns are 112.5 apart, while four would be 225 and are held at
	// 150.
	const Vec2 step{std::min(150.f, area.size.x / static_cast<float>(most.column)),
	                area.size.y / static_cast<float>(most.row)};
	for(std::size_t i = 0; i < cells.size(); ++i) {
		engine::Object &slot = _skillSlots[i]->GetObject();
		// Leaves 8 units between rows: a slot 100 high in rows of 81 shrinks to 0.75. Slots are
		// never enlarged.
		slot.SetScale(std::min(1.f, step.y / (slot.Area().size.y + 8)));
		// The half step centres a slot in its cell. Rows are counted down from the upper edge, so
		// row 0 is at the top.
		slot.SetLocalPosition({area.min.x + step.x * (static_cast<float>(cells[i].column) + 0.5f),
		                       area.Max().y - step.y * (static_cast<float>(cells[i].row) + 0.5f)});
	}

	// Arrange may run twice, so the old lines go first. New ones are drawn only after the slots
	// have moved, because Connect reads their positions.
	for(const Line &line : std::exchange(_lines, {}))
		line.box->GetObject().Destroy();
	for(std::size_t i = 0; i < following.size(); ++i)
		for(const int next : following[i])
			Connect(_skillSlots[i], _skillSlots[static_cast<std::size_t>(next)]);
}

void SubUI_SkillTreeGrid::Connect(const Slot &from, const Slot &to)
{
	// From (0,0) to (100,-50) the line runs to (50,0), down to (50,-50) and on to the end. Between
	// slots of equal height the middle piece is left out.
	const Vec2 begin = from->GetObject().LocalPosition(), end = to->GetObject().LocalPosition();
	const float middle = (begin.x + end.x) / 2;
	AddLine(from, begin, {middle, begin.y});
	if(begin.y != end.y)
		AddLine(from, {middle, begin.y}, {middle, end.y});
	AddLine(from, {middle, end.y}, end);
}

void SubUI_SkillTreeGrid::AddLine(const Slot &from, Vec2 begin, Vec2 end)
{
	constexpr float width = 5;
	engine::Object &object = engine::Object::Create("Line", _lineParent);
	engine::Frame frame;
	// The width is added both ways: a level piece of 50 becomes 55 by 5, and the overhang of 2.5
	// at each end closes the corners.
	frame.size = {std::abs(end.x - begin.x) + width, std::abs(end.y - begin.y) + width};
	object.SetFrame(frame);
	object.SetLocalPosition((begin + end) * 0.5f);
	engine::ColorBox &box = object.Add<engine::ColorBox>();
	// Otherwise a line could take the taps meant for what lies beneath it.
	box.catchesPointer = false;
	_lines.push_back({&box, from});
}

// --- what has been learned

SkillSlotState SubUI_SkillTreeGrid::StateOf(SkillID id) const
{
	using enum SkillSlotState;
	const bool isHero = _skillTreeOwner == 캐릭터::PlayerCharacter();
	const Data_SkillSet *skills =
	    isHero ? 스킬트리::PlayerSkillSet() : 캐릭터::동료스킬::GetAllySkillSet(_skillTreeOwner.get());
	if(!skills) // whoever is shown has just left
		return 배우지않음_현재습득불가_언락필요;
	if(skills->IsTrained(id))
		return skills->GetSkill(id)->isObsolete() ? 잠김 : 배운스킬임;
	// What follows asks the hero's own skill tree, so anything a companion hasn't learned simply
	// looks locked.
	if(!isHero)
		return 배우지않음_현재습득불가_언락필요;
	if(스킬트리::Trainable(id))
		return 배우지않음_현재습득가능;
	return 스킬트리::Unlocked(id) ? 배우지않음_현재습득불가_언락은됐지만자원부족 : 배우지않음_현재습득불가_언락필요;
}

// A class change may have put something better in a place, and a certain book shuffles them all.
static SkillID SkillAt(const SubUI_SkillSlot &slot)
{
	// The shuffle comes first: what is upgraded is the skill that it has put there, not the one
	// that belongs there.
	return 스킬트리::GetUpgradedID(Artifact_이계의서_스킬랜덤::섞인후ID(slot.place));
}

void SubUI_SkillTreeGrid::Refresh()
{
	for(const Slot &slot : _skillSlots) {
		const SkillID id = SkillAt(*slot);
		if(id != slot->refSkillID)
			slot->SetSkillID(id);
		slot->SetState(StateOf(id));
	}
	// Comes after the slots, as it reads the ids that they have just been given. A skill that was
	// learned and then outgrown keeps its line lit.
	for(const Line &line : _lines) {
		const bool learned = StateOf(line.from->refSkillID) == SkillSlotState::배운스킬임 ||
		                     StateOf(line.from->refSkillID) == SkillSlotState::잠김;
		line.box->SetColor(learned ? engine::Color{1, 0.79f, 0.29f, 1} : engine::Color{0.38f, 0.34f, 0.46f, 1});
	}
}

// --- choosing

SkillID SubUI_SkillTreeGrid::currentSelectedSkillID() const
{
	return _currentSelectedSlot ? _currentSelectedSlot->refSkillID : SkillID::None;
}

void SubUI_SkillTreeGrid::OnClickSlot(const Slot &slot)
{
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
	// A second tap on the same slot clears the choice.
	_currentSelectedSlot = slot.Get() == _currentSelectedSlot.Get() ? nullptr : slot.Get();
	_selectEffect->SetActive(static_cast<bool>(_currentSelectedSlot));
	if(slot->GetObject().Parent() != _slotParent.Get()) // a lesson has lifted it above everything
		_selectEffect->SetPosition(slot->GetObject().Position());
	else
		// Beside its slot, not on the same spot of the screen: a tree that is just popping up has no size yet.
		_selectEffect->SetLocalPosition(_slotParent->LocalPosition() + slot->GetObject().LocalPosition());
	// Comes last, because the listener reads the new choice from this tree.
	_onSelected();
}

bool SubUI_SkillTreeGrid::Shows(SkillID id) const
{
	// Works out the skill anew instead of reading the shown id, which a tree that hasn't been
	// refreshed yet doesn't have.
	return std::ranges::any_of(_skillSlots, [id](const Slot &slot) { return SkillAt(*slot) == id; });
}

void SubUI_SkillTreeGrid::FocusSkill(SkillID id)
{
	// Needs a Refresh beforehand, as it compares shown ids. It acts like a tap, so it would clear
	// a choice that already stands on this skill. The copy keeps the loop independent of what the
	// listener does to the slots.
	for(const Slot &slot : std::vector(_skillSlots))
		if(slot->refSkillID == id)
			OnClickSlot(slot);
}

void SubUI_SkillTreeGrid::ShowTrainEffect()
{
	if(_currentSelectedSlot)
		_currentSelectedSlot->ShowTrainEffect();
}

engine::Button &SubUI_SkillTreeGrid::GetSkillSlotButton(int index) const
{
	return *_skillSlots.at(static_cast<std::size_t>(index))->_button;
}
