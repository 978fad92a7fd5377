// What is shown on the board of a floor: what each tile holds, where a roll leads, and the ways at a fork.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/world.h"
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/dice_type.h"
#include "core/ids/effect_id.h"
#include "core/ids/expansion_id.h"
#include "core/ids/floor_theme.h"
#include "core/ids/tile_type.h"
#include "core/resource_loader.h"
#include "core/ui_event_id.h"
#include "engine/drawing/pictures.h"
#include "engine/fade.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "events/in_world_events.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/random_event_generator.h"
#include "run/world_scene.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>
#include <cmath>

using namespace Global_CampaignData;
using UI = Global_UIEventSystem;
using engine::Child, engine::Image, engine::Object, engine::Vec2;

// The first component is the length of one canvas unit in the world; its inverse turns distances
// in the world into canvas units.
static constexpr float canvasUnits = 1 / engine::CanvasInWorld.x.x; // in a unit of the world

// --- a tile

class SubUI_TileGizmo final : public engine::Component {
public:
	void SetData(TilePosition position, TileType type);
	void SetSprite(const std::string &sprite);
	void SetVisited(bool on);
	void ToggleNightOverlay(bool on) { ShowOverlay(_imgOverlay, _imgOverlay_Glow, "Tile/Night", on, on); }
	void ToggleHalloweenOverlay(bool on);
	void HideGizmo_ForRankGame2();
	engine::OpacityGroup &Thing() const { return *_thing; } // what stands on the tile

	TilePosition logicalPos;
	// Stays the real type even when the pad is drawn as empty, so RefreshTileImage and SetVisited
	// can still go by it.
	TileType refTileType{};

private:
	void OnDataSet();
	void MarkBoss();
	static void ShowOverlay(const Child<Image> &overlay, const Child<Image> &glow, const std::string &picture, bool on,
	                        bool glows);

	Child<Image> _pad{this, "Pad"};
	Child<Object> _trImage{this, "Stand"}, _shadow{this, "Shadow"};
	Child<engine::OpacityGroup> _thing{this, "Thing"}, _opacity{this, "Stand"};
	Child<Image> _imgGizmo{this, "Icon"}, _imgGizmoAdditive{this, "Glow"};
	Child<Image> _imgOverlay{this, "Overlay"}, _imgOverlay_Glow{this, "OverlayGlow"};
	Child<Image> _imgLittleOverlay{this, "LittleOverlay"}, _imgLittleOverlay_Glow{this, "LittleOverlayGlow"};
	Child<ThingTooltip> _about{this, "Icon"};
};
static const engine::ComponentType<SubUI_TileGizmo> gizmoType{"SubUI_TileGizmo"};

void SubUI_TileGizmo::SetData(TilePosition position, TileType type)
{
	logicalPos = position;
	refTileType = type;
	_about->SetThing(type);
	GetObject().SetPosition(월드::GetWorldPos(position));
	// The tile (2, 3) gets -5 and (1, 1) gets -2, so the one with the smaller sum is drawn later
	// and lies on top.
	GetObject().Get<engine::SortingGroup>()->order = -(position.x + position.y); // those in front hide those behind
	_pad->SetPicture("Tile/" + std::string(NameOf(type)));
	// Types up to Empty have no icon; the empty text makes SetSprite hide icon and shadow.
	SetSprite(type > TileType::Empty ? Global_ResourceLoader::LoadIcon(type) : "");
	OnDataSet();
}

// The glow gets the same picture but is not switched here; OnDataSet decides whether it shows.
void SubUI_TileGizmo::SetSprite(const std::string &sprite)
{
	_imgGizmo->GetObject().SetActive(!sprite.empty());
	_shadow->SetActive(!sprite.empty());
	_imgGizmo->SetPicture(sprite);
	_imgGizmoAdditive->SetPicture(sprite);
}

// The party has been there. Only backwards does a way lead there again.
void SubUI_TileGizmo::SetVisited(bool on)
{
	// Also called with false, which brings back the pad of the real type and full opacity.
	_pad->SetPicture("Tile/" + std::string(NameOf(on ? TileType::Empty : refTileType)));
	_opacity->SetOpacity(on ? 0.4f : 1);
}

void SubUI_TileGizmo::ShowOverlay(const Child<Image> &overlay, const Child<Image> &glow, const std::string &picture,
                                  bool on, bool glows)
{
	overlay->GetObject().SetActive(on);
	// The glow needs its overlay: if that is off, glows makes no difference.
	glow->GetObject().SetActive(on && glows);
	overlay->SetPicture(picture);
	glow->SetPicture(picture);
}

void SubUI_TileGizmo::ToggleHalloweenOverlay(bool on)
{
	// By day this overlay stands without its glow, unlike the one for the night, whose glow comes
	// and goes with it.
	ShowOverlay(_imgOverlay, _imgOverlay_Glow, "Tile/Halloween", on, 환경::is밤());
}

void SubUI_TileGizmo::HideGizmo_ForRankGame2()
{
	SetSprite("");
	// SetSprite leaves the glow's switch alone, so a glow that was on must be put out separately.
	_imgGizmoAdditive->GetObject().SetActive(false);
	_pad->SetPicture("Tile/Empty");
}

// A gizmo is used again when its tile changes type. So glow, overlay, movement and place are reset
// first, and only then does the new type add its own.
void SubUI_TileGizmo::OnDataSet()
{
	_imgGizmoAdditive->GetObject().SetActive(false);
	ToggleNightOverlay(false); // something else may have been here
	// The back and forth of a map tile would go on moving the stand, so it has to stop before the
	// place is put back.
	engine::Tweens::Stop(*_trImage);
	_trImage->SetLocalPosition({});
	if(IsEliteOrBoss(refTileType))
		MarkBoss();
	if(refTileType == TileType::ConstEvent_Map) {
		_imgGizmoAdditive->GetObject().SetActive(true);
		// The height is meant in the world, but the local position counts in canvas units, hence
		// the factor.
		MoveLocalYTo(*_trImage, 0.3f * canvasUnits, 0.5f)->With(engine::Ease::InOutSine)->BackAndForth();
	}
}

void SubUI_TileGizmo::MarkBoss()
{
	_imgGizmo->GetObject().SetScale(1.5f);
	_trImage->SetLocalPosition(Vec2{0.3f, -0.15f} * canvasUnits); // the way comes from the left, or from behind
	// Without a trait the small overlay is not touched at all. By day it stands there without a
	// glow.
	if(const std::optional<EffectID> trait = 월드::TraitOfCurrentBoss())
		ShowOverlay(_imgLittleOverlay, _imgLittleOverlay_Glow, Global_ResourceLoader::LoadIcon(*trait), true,
		            환경::is밤());
}

// --- where a roll leads

// The die that leads to a tile, above it. A tap goes there; a finger that stays is told what is there.
class Graphic_TileOverlay final : public engine::Component, public engine::PointerListener {
public:
	void SetData(const Data_Path &path, Data_Dice *dice)
	{
		_path = path.entirePath();
		_dice = dice;
		_type = 월드::GetTileType(path.destPos());
		GetObject().SetPosition(월드::GetWorldPos(path.destPos()));
		// Takes the bare value, so a backwards 3 shows the same picture here as a normal 3, unlike
		// in the dice area.
		_refDice->SetPicture(Global_ResourceLoader::LoadDice(dice->Value));
	}
	// Above the tile, unless that would hide the one behind. Where several dice lead to the same, they stand on each
	// other: there is no room for that below. Nor is there if the next sign in front stands above its own tile.
	void PlaceSign(int place, int count, bool isFreeBelow)
	{
		// A step of 1 in both directions is the tile behind, -1 the one in front. A place outside
		// the map and one of type None both count as no tile.
		const auto isTile = [this](int step) {
			const TilePosition here = _path->destPos();
			const Data_Tile *tile = 월드::CurrentFloorMap()->Find({here.x + step, here.y + step});
			return tile && tile->type != TileType::None;
		};
		// Signs at the same tile stand 54 apart: places 0, 1 and 2 get heights of 82, 136 and 190.
		// The place below is taken only by a single sign with a tile behind it, none in front and
		// no other sign in the way.
		if(count > 1 || !isFreeBelow || !isTile(1) || isTile(-1))
			return _sign->SetAnchoredPosition({0, 82 + 54 * static_cast<float>(place)});
		_sign->SetAnchoredPosition({0, -72});
		// Below the tile the tip moves to the upper edge of the sign and turns round, so that it
		// still points at the tile.
		_tip->SetAnchoredPosition({0, 29});
		_tip->SetRotation(180);
	}

	TilePosition Destination() const { return _path->destPos(); }

	void OnPress(const engine::PointerEvent &) override
	{
		// Once a way is chosen, later presses count neither as a tap nor as holding.
		_isPointerDown = _isTap = !_clicked;
		_heldFor = 0;
	}
	void OnRelease(const engine::PointerEvent &) override
	{
		// Chooses only if the press began here, was not lost and did not last long enough to open
		// the tooltip.
		if(std::exchange(_isPointerDown, false) && _isTap)
			Choose();
		UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
	}
	void OnPressLost() override
	{
		// A lost press counts as neither a tap nor a hold, so a release that still comes chooses
		// nothing.
		_isPointerDown = false;
		UI::Call_UIEvent(UIEventID::ToolTipHide_Current);
	}
	void Update() override
	{
		// Time is added only while a finger is down and the press can still be a tap, so the
		// tooltip opens once for each press, after more than 0.15 seconds.
		if(!_isPointerDown || !_isTap || (_heldFor += engine::Time::Delta()) <= 0.15f)
			return;
		// From here on the release only hides the tooltip and no longer goes there.
		_isTap = false;
		UI::Call_UIEvent(UIEventID::ToolTipShow_Tile, _type, GetObject().Position());
	}

private:
	void Choose()
	{
		_clicked = true;
		// Hiding the preview below destroys this very overlay. Die and path are therefore held by
		// local Refs, and no member may be used after that event.
		const Ref<Data_Dice> dice = _dice;
		const Ref<Data_Path> path = _path;
		ChooseDie(*dice);
		UI::Call_UIEvent(UIEventID::World_예상도착지점숨기기);
		UI::Call_UIEvent(UIEventID::World_On타일좌표선택, path.get(), dice->IsBackwards());
		UI::Call_UIEvent(UIEventID::World_CloseDiceUI);
	}

	Child<Image> _refDice{this, "Die"};
	Child<engine::Object> _sign{this, "Sign"}, _tip{this, "Tip"};
	Ref<Data_Path> _path; // all the way there
	Ref<Data_Dice> _dice;
	TileType _type{};
	bool _isPointerDown = false, _isTap = false, _clicked = false;
	float _heldFor = 0;
};
static const engine::ComponentType<Graphic_TileOverlay> overlayType{"Graphic_TileOverlay"};

// --- all of it

class UI_FloorMapHUD final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabSelectObject", _prefabSelectObject);
		fields("prefabTileGizmo", _prefabTileGizmo);
	}

	void LoadAllTileGizmoUI(const std::vector<Data_Tile *> &tiles);
	void UpdateTileGizmoUI(Data_Tile *tile);
	void RefreshTileImage();
	void DisableTileGizmos()
	{
		for(const auto &gizmo : _tileGizmos)
			gizmo->Thing().SetOpacity(0);
	}
	void EnableTileGizmos()
	{
		for(const auto &gizmo : _tileGizmos)
			FadeTo(gizmo->Thing(), 1, 0.3f);
	}

	void ShowPreview(const std::vector<Data_Dice *> &dice);
	void HidePreview();

private:
	void DrawPath(const Data_Path &path, Data_Dice *dice);

	engine::Prefab _prefabSelectObject, _prefabTileGizmo;
	std::vector<engine::Weak<SubUI_TileGizmo>> _tileGizmos;
	std::vector<engine::Weak<Graphic_TileOverlay>> _currentShowingTileOverlay;
};
static const engine::ComponentType<UI_FloorMapHUD> hudType{"UI_FloorMapHUD"};

void UI_FloorMapHUD::LoadAllTileGizmoUI(const std::vector<Data_Tile *> &tiles)
{
	for(Data_Tile *tile : tiles)
		UpdateTileGizmoUI(tile);
	// With this artifact the player sees only where the map tiles are; all others look empty.
	if(유물::Has유물(ArtifactID::랭크2단계))
		for(const auto &gizmo : _tileGizmos)
			if(gizmo->refTileType != TileType::ConstEvent_Map)
				gizmo->HideGizmo_ForRankGame2();
}

void UI_FloorMapHUD::UpdateTileGizmoUI(Data_Tile *tile)
{
	// A gizmo is recognised by its place and not by its tile, so there is at most one for each
	// place.
	auto found = std::ranges::find_if(_tileGizmos,
	                                  [tile](const auto &gizmo) { return gizmo->logicalPos == tile->logicalPos(); });
	// A tile that has become None loses its gizmo; if it never had one, nothing happens.
	if(tile->type == TileType::None) {
		if(found != _tileGizmos.end()) {
			(*found)->GetObject().Destroy();
			_tileGizmos.erase(found);
		}
		return;
	}
	// Inserting can move the whole list, so the iterator is replaced by the one that insert
	// returns and stays usable for SetData.
	if(found == _tileGizmos.end())
		found = _tileGizmos.insert(found, _prefabTileGizmo.Make(&GetObject()).Get<SubUI_TileGizmo>());
	(*found)->SetData(tile->logicalPos(), tile->type);
}

void UI_FloorMapHUD::RefreshTileImage()
{
	// Setting the pictures anew would show again what LoadAllTileGizmoUI has hidden.
	if(유물::Has유물(ArtifactID::랭크2단계))
		return;
	const bool night = 환경::is밤(), depths = 월드::현재테마() == FloorTheme::시설_진;
	for(const auto &gizmo : _tileGizmos) {
		// Without a floor map, or without a tile at that place, the mark of the visit stays as it
		// was.
		if(const Data_Tile *tile = 월드::CurrentFloorMap() ? 월드::CurrentFloorMap()->Find(gizmo->logicalPos) : nullptr)
			gizmo->SetVisited(tile->isArrivedBefore);
		switch(gizmo->refTileType) {
		case TileType::Monster:
		case TileType::HardMonster:
			// In 시설_진 plain monsters have one picture for day and night. Hard ones, and plain ones
			// elsewhere, follow the time through AtThisTime.
			if(depths && gizmo->refTileType == TileType::Monster)
				gizmo->SetSprite("Sprite/Tile/Depths");
			else
				gizmo->SetSprite(Global_ResourceLoader::LoadIcon(환경::AtThisTime(gizmo->refTileType)));
			break;
		case TileType::Shop:
			gizmo->ToggleNightOverlay(night);
			break;
		case TileType::RandomEvent:
			// The overlay depends on more than the tile, so it is switched on or off at each
			// refresh while the expansion is there.
			if(추가컨텐츠::CheckExist(ExpansionID::할로윈2021))
				gizmo->ToggleHalloweenOverlay(Global_RandomEventGenerator::IsRandomEventReady(6000));
			break;
		default:
			break;
		}
	}
}

// Adds to what is already shown, so HidePreview has to come first. The dice area sees to that, as
// its Show removes the old dice before it sends the new ones.
void UI_FloorMapHUD::ShowPreview(const std::vector<Data_Dice *> &dice)
{
	std::vector<Data_Dice *> seen;
	for(Data_Dice *die : dice) {
		// Dice alike in value and kind lead to the same tiles and are drawn once. From two normal
		// 3s, a backwards 3 and a Mystery die, two are drawn; the Mystery one must not give its
		// way away.
		const auto isSame = [die](const Data_Dice *other) {
			return other->Value == die->Value && other->diceType == die->diceType;
		};
		if(die->diceType == DiceType::Mystery || std::ranges::any_of(seen, isSame))
			continue;
		seen.push_back(die);
		DrawPath(*die->Way(), die);
	}
	// Placed in a second pass, because a sign must know all others that share its tile or stand in
	// front. The place is the number of earlier signs there, so three at one tile get 0, 1 and 2,
	// each with a count of 3.
	const auto &shown = _currentShowingTileOverlay;
	for(auto overlay = shown.begin(); overlay != shown.end(); ++overlay) {
		const TilePosition here = (*overlay)->Destination();
		const auto isThere = [here](const auto &other) { return other->Destination() == here; };
		// Seen from (5, 5), signs at (3, 3) and (2, 2) are in the way. One at (4, 4) need not be
		// asked about here, as PlaceSign already looks for a tile there.
		const auto isInFront = [here](const auto &other) {
			const int steps = here.x - other->Destination().x;
			return here.y - other->Destination().y == steps && (steps == 2 || steps == 3);
		};
		(*overlay)->PlaceSign(static_cast<int>(std::count_if(shown.begin(), overlay, isThere)),
		                      static_cast<int>(std::ranges::count_if(shown, isThere)),
		                      std::ranges::none_of(shown, isInFront));
	}
}

// Follows each branch to its end, so a die whose way forks once into two gets two overlays.
void UI_FloorMapHUD::DrawPath(const Data_Path &path, Data_Dice *dice)
{
	for(const Ref<Data_Path> &branch : path.subPaths)
		DrawPath(*branch, dice);
	// A way that forks has no end of its own; its branches have drawn theirs already.
	if(path.HasSubPath())
		return;
	Graphic_TileOverlay *overlay = _prefabSelectObject.Make(&GetObject()).Get<Graphic_TileOverlay>();
	overlay->SetData(path, dice);
	_currentShowingTileOverlay.emplace_back(overlay);
}

void UI_FloorMapHUD::HidePreview()
{
	// Emptied before anything is destroyed. The call may come from one of these overlays, when it
	// has just been chosen.
	for(const auto &overlay : std::exchange(_currentShowingTileOverlay, {}))
		overlay->GetObject().Destroy();
}

class Interface_FloorMapHUD final : public Interface_Base<UI_FloorMapHUD> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		// The dice area sends both events for the preview; an overlay that was tapped sends the
		// second one too.
		DoOn(UIEventID::World_예상도착지점보이기, &UI_FloorMapHUD::ShowPreview);
		DoOn(UIEventID::World_예상도착지점숨기기, &UI_FloorMapHUD::HidePreview);
		DoOn(UIEventID::World_타일이미지로드_월드씬진입시, &UI_FloorMapHUD::LoadAllTileGizmoUI);
		DoOn(UIEventID::World_타일이미지교체_단일, &UI_FloorMapHUD::UpdateTileGizmoUI);
		DoOn(UIEventID::World_타일이미지새로고침, &UI_FloorMapHUD::RefreshTileImage);
		DoOn(UIEventID::World_TileGizmo비활성화, &UI_FloorMapHUD::DisableTileGizmos);
		DoOn(UIEventID::World_TileGizmo활성화, &UI_FloorMapHUD::EnableTileGizmos);
	}
};
static const engine::ComponentType<Interface_FloorMapHUD> controllerType{"Interface_FloorMapHUD"};

// --- the ways at a fork

class SelectDirection final : public UI_SelectDirection {
public:
	void Describe(engine::Fields &fields) override { fields("prefabDirectionButton", _prefabDirectionButton); }

	void Init(TilePosition current, const std::vector<Ref<Data_Path>> &ways) override
	{
		// Reset before the buttons exist, so that an answer from an earlier fork is not taken for
		// this one.
		TempSelectComplete = false;
		_veil->SetActive(true);
		const Vec2 here = 월드::GetWorldPos(current);
		for(int i = 0; i < static_cast<int>(ways.size()); ++i) {
			// The arrow stands above a way that leads up and below the others. There it hides none of the next tiles,
			// and no thumb hits two of them.
			const Data_Path &path = *ways[static_cast<std::size_t>(i)];
			const Vec2 tile = 월드::GetWorldPos(path.startPos()), way = tile - here;
			// A level way counts as one that leads down, so its arrow stands below.
			const Vec2 out{0, way.y > 0 ? 1.4f : -1.05f};
			Object &button = _prefabDirectionButton.Make(&GetObject());
			button.SetPosition(tile + out * 0.6f);
			// The parts are placed after the button, since moving it would carry them along. The
			// field lies on the end of the way, the badge at the full distance from its first
			// tile.
			button.Find("Field")->SetPosition(월드::GetWorldPos(path.destPos()) + Vec2{0, 0.15f});
			button.Find("Badge")->SetPosition(tile + out);
			// Turns radians into degrees: a way of (1, 1) gives 45, one of (0, -1) gives -90.
			button.Find("Badge/Arrow")->SetRotation(std::atan2(way.y, way.x) * 57.29578f);
			// The number is copied into the handler and is the place of the way in the list passed
			// to Init.
			button.Get<engine::Button>()->onClick.Add(this, [this, i] { OnClickBtn(i); });
			// In the tutorial there is but one way to go on.
			button.Get<engine::Button>()->SetInteractable(캠페인모드 != CampaignMode::튜토리얼 ||
			                                              path.startPos().x > current.x);
			btns.emplace_back(&button);
		}
	}

private:
	void OnClickBtn(int index)
	{
		// Written before the flag, so whoever sees that the choice is made also finds the right
		// way.
		_selectedIndex = index;
		TempSelectComplete = true;
		_veil->SetActive(false);
		// All buttons go, not only the one tapped, and the list is empty for the next fork.
		for(const engine::Weak<Object> &button : std::exchange(btns, {}))
			button->Destroy();
	}

	Child<Object> _veil{this, "Veil"};
	engine::Prefab _prefabDirectionButton;
	std::vector<engine::Weak<Object>> btns;
};
static const engine::ComponentType<SelectDirection> directionType{"UI_SelectDirection"};
