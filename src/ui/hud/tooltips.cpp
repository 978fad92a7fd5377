// Cards that explain what a finger rests on, and beside it everything that its text names. They stay until the hand is
// lifted. Whoever wants one says so on the command bus, see tooltip_source.h.
#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/ui/pointer.h"
#include "run/reward.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/tooltip_cards.h"
#include "ui/hud/tooltip_data.h"

using engine::Vec2;
using UI = Global_UIEventSystem;

// Builds the cards under its own object, from one template for each kind. Show makes the main card
// and then one for each key that this card reports. Those come from Make and not from Show, so
// they aren't asked for keys of their own and the nesting ends after one level.
class UI_ToolTip final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;

	// A card made from that template and filled with the data, and beside it those that its text names.
	template <class Card, class Param, class Data>
	Card &Show(const engine::Prefab &prefab, void (Card::*fill)(Param), const Data &data, Vec2 position);

	// Public because Interface_ToolTip names them through pointers to members.
	engine::Prefab _skill, _skillInfo, _effect, _effects, _artifact, _consumable, _character, _ally, _achievement, _etc;

private:
	template <class Card, class Param, class Data>
	Card &Make(const engine::Prefab &prefab, void (Card::*fill)(Param), const Data &data);
	ToolTip_Base *LoadToolTipFromKey(const std::string &key);
};
static const engine::ComponentType<UI_ToolTip> screenType{"UI_ToolTip"};

void UI_ToolTip::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("skill", _skill);
	fields("skillInfo", _skillInfo);
	fields("effect", _effect);
	fields("effects", _effects);
	fields("artifact", _artifact);
	fields("consumable", _consumable);
	fields("character", _character);
	fields("ally", _ally);
	fields("achievement", _achievement);
	fields("etc", _etc);
}

// Card is deduced from the filling method, so the template has to carry that very component. Param
// and Data are deduced apart, since the method may take its argument in another form than the
// const reference that is passed here.
template <class Card, class Param, class Data>
Card &UI_ToolTip::Make(const engine::Prefab &prefab, void (Card::*fill)(Param), const Data &data)
{
	Card &card = *prefab.Make(&GetObject()).Get<Card>();
	(card.*fill)(data);
	return card;
}

template <class Card, class Param, class Data>
Card &UI_ToolTip::Show(const engine::Prefab &prefab, void (Card::*fill)(Param), const Data &data, Vec2 position)
{
	Card &root = Make(prefab, fill, data);
	std::vector<ToolTip_Base *> subCards;
	// Asked for after Make, when the card has been filled and knows its data. Keys without a card
	// give null and are left out, so subCards holds no null pointers.
	for(const std::string &key : root.GetSubToolTipKeys())
		if(ToolTip_Base *card = LoadToolTipFromKey(key))
			subCards.push_back(card);
	// Placed last, because the layout needs the finished subcards as well as the size of this
	// screen.
	root.SetProperPositionOfRootToolTip(position, GetObject().Area().size, subCards);
	engine::Pointer::BeginReading();
	return root;
}

// Uses the same templates and filling methods as the events for these four kinds in
// Interface_ToolTip::OnCreate, so a subcard has the same content as a main card. A new kind needs
// an entry in both places.
ToolTip_Base *UI_ToolTip::LoadToolTipFromKey(const std::string &key)
{
	switch(Key::GetKeyType(key)) {
	case Key::Type::Effect:
		return &Make(_effect, &ToolTip_Effect::SetEffect, Key::GetID<EffectID>(key));
	case Key::Type::Skill:
		return &Make(_skill, &ToolTip_Skill::SetSkillData, Key::GetID<SkillID>(key));
	case Key::Type::Artifact:
		return &Make(_artifact, &ToolTip_Artifact::SetArtifactData, Key::GetID<ArtifactID>(key));
	case Key::Type::Consumable:
		return &Make(_consumable, &ToolTip_Consumable::SetConsumableData, Key::GetID<ConsumableID>(key));
	default:
		return nullptr; // of characters there is no such card
	}
}

// Ties the command bus to the screen. Most events lead straight to a template and its filling
// method; rewards, tiles and camera moves need steps of their own.
class Interface_ToolTip final : public Interface_Base<UI_ToolTip> {
public:
	void OnCreate() override;

private:
	// The screen is handed in when the event comes, so the template is given as a pointer to a
	// member and looked up then. The lambda copies both pointers because it outlives this call,
	// and takes the data as auto because each event brings another type.
	template <class Event, class Fill> void ShowOn(const Event &event, engine::Prefab UI_ToolTip::*prefab, Fill fill)
	{
		OpenOn(event, [prefab, fill](UI_ToolTip &screen, const auto &data, Vec2 position) {
			screen.Show(screen.*prefab, fill, data, position);
		});
	}
	void ShowReward(Data_Reward *reward, Vec2 position);
	void ShowTile(TileType type, Vec2 position);
	void RefreshTooltipPos(Vec2 delta);

	// Set by ShowTile alone, so cards of other kinds stay where they are when the camera moves.
	engine::Weak<ToolTip_Etc> _toolTip; // of a tile: it goes along with the map
};
static const engine::ComponentType<Interface_ToolTip> controllerType{"Interface_ToolTip"};

void Interface_ToolTip::OnCreate()
{
	Interface_Base::OnCreate();
	ShowOn(UIEventID::ToolTipShow_Skill, &UI_ToolTip::_skill, &ToolTip_Skill::SetSkillData);
	ShowOn(UIEventID::ToolTipShow_SkillInfo, &UI_ToolTip::_skillInfo, &ToolTip_SkillInfo::SetSkillData);
	ShowOn(UIEventID::ToolTipShow_Effect, &UI_ToolTip::_effect, &ToolTip_Effect::SetEffect);
	ShowOn(UIEventID::ToolTipShow_EffectInstance, &UI_ToolTip::_effects, &ToolTip_Effects::SetData);
	ShowOn(UIEventID::ToolTipShow_Artifact, &UI_ToolTip::_artifact, &ToolTip_Artifact::SetArtifactData);
	ShowOn(UIEventID::ToolTipShow_Consumable, &UI_ToolTip::_consumable, &ToolTip_Consumable::SetConsumableData);
	ShowOn(UIEventID::ToolTipShow_Character, &UI_ToolTip::_character, &ToolTip_Character::SetData);
	ShowOn(UIEventID::ToolTipShow_Ally, &UI_ToolTip::_ally, &ToolTip_Ally::SetData);
	ShowOn(UIEventID::ToolTipShow_Achievement, &UI_ToolTip::_achievement, &ToolTip_Achievement::SetAchievementData);
	ShowOn(UIEventID::ToolTipShow, &UI_ToolTip::_etc, &ToolTip_Etc::SetData);
	// One event closes whichever card is open, so the sender needn't say what it had shown.
	CloseOn(UIEventID::ToolTipHide_Current);
	CallOn(UIEventID::ToolTipShow_Reward, &Interface_ToolTip::ShowReward);
	CallOn(UIEventID::ToolTipShow_Tile, &Interface_ToolTip::ShowTile);
	CallOn(UIEventID::Global_OnCameraMoved, &Interface_ToolTip::RefreshTooltipPos);
}

// As the thing that it gives. Companions and packs explain themselves elsewhere.
void Interface_ToolTip::ShowReward(Data_Reward *reward, Vec2 position)
{
	// Sends the matching event again instead of making a card, so a reward is explained by the
	// same handlers as the thing itself. std::visit needs an overload for each alternative, which
	// is why the empty ones below have to stay.
	struct {
		Vec2 position;
		void operator()(const char *amount)
		{
			// Used as a text key, whatever its name says: the bools choose the constructor that
			// looks up name and description, here without flavor.
			UI::Call_UIEvent(UIEventID::ToolTipShow, Data_Tooltip(amount, true, false, false), position);
		}
		void operator()(ArtifactID id) { UI::Call_UIEvent(UIEventID::ToolTipShow_Artifact, id, position); }
		void operator()(ConsumableID id) { UI::Call_UIEvent(UIEventID::ToolTipShow_Consumable, id, position); }
		void operator()(SkillID id) { UI::Call_UIEvent(UIEventID::ToolTipShow_Skill, id, position); }
		void operator()(CharacterID) {}
		void operator()(std::monostate) {}
	} explain{position};
	std::visit(explain, reward->Look().about);
}

void Interface_ToolTip::ShowTile(TileType type, Vec2 position)
{
	// While this artifact is owned, tiles get no card at all.
	if(Global_CampaignData::유물::Has유물(ArtifactID::랭크2단계))
		return;
	// The hour can turn the tile into another type. This has to come before the name is taken, as
	// the text key is made from it.
	type = Global_CampaignData::환경::AtThisTime(type);
	// Opens the screen first, because _refObject is used right after.
	Open();
	// The name of the type in capitals is the text key: one called Camp would be looked up as
	// CAMP. It brings name and flavor but no description.
	_toolTip = &_refObject->Show(_refObject->_etc, &ToolTip_Etc::SetData,
	                             Data_Tooltip(ToUpper(NameOf(type)), false, false, true), position);
}

void Interface_ToolTip::RefreshTooltipPos(Vec2 delta)
{
	if(_toolTip)
		_toolTip->GetObject().SetPosition(_toolTip->GetObject().Position() + delta);
}
