// The artifacts that the party holds, gold first. Folded, only those stay that count something.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "core/local_save.h"
#include "core/resource_loader.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/animator.h"
#include "engine/fade.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/tooltip_source.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

using 유물 = Global_CampaignData::유물;
using UI = Global_UIEventSystem;
using engine::Child, engine::ChildLink, engine::Color, engine::Image, engine::Label, engine::Object;

// Shows the party's artifacts as a grid of widgets and keeps it in step with campaign events.
// Interface_Artifacts binds the events to UI_Artifacts, which makes a widget for an artifact,
// finds it again by ID and hands it new values; the subclasses of SubUI_Artifact override how a
// value looks. LateUpdate compares the room given by the RoomForArtifacts enabled last with the
// widgets lying in the grid, and folds or fits them anew after a change. An artifact that comes
// with an effect starts outside the grid, carried by SubUI_ArtifactAppearVfx, while a placeholder
// keeps its cell.
static constexpr Color white{1, 1, 1, 1}, grey{0.5f, 0.5f, 0.5f, 1}, clear{0, 0, 0, 0};

// Whatever tween still runs on the image is stopped first, or two of them would fight over its
// colour. The ease is linear unless the caller chains another onto the returned tween, as the
// necklace does.
static Ref<engine::Tween> Recolor(Image &image, Color color, float seconds)
{
	engine::Tweens::Stop(image);
	Ref<engine::Tween> tween = ColorTo(image, color, seconds);
	tween->With(engine::Ease::Linear);
	return tween;
}

// --- one of them

class SubUI_Artifact : public TooltipSource {
public:
	SubUI_Artifact() { _focusUse = true; }
	void SetIcon(const std::string &sprite) { _artifactIcon->SetPicture(sprite); }
	virtual void SetData(Artifact *artifact)
	{
		// Has to be set before SetValueOnly, which asks the artifact how the value is to be shown.
		_refArtifact = artifact;
		SetValueOnly(artifact->value);
	}
	virtual void SetValueOnly(int value);
	void Play_OnEffect() { GetObject().Get<engine::Animator>()->Play("Active"); }
	bool IsFoldable() const { return !_refArtifact->ShowsCounter(); }
	ArtifactID ID() const { return _refArtifact->artifactID(); }

protected:
	void ShowTooltip() override { UI::Call_UIEvent(UIEventID::ToolTipShow_Artifact, ID(), GetObject().Position()); }

	Child<Image> _artifactIcon{this, "Icon"};
	Child<Label> _txtValue{this, "Value", ChildLink::Optional};
	Ref<Artifact> _refArtifact;
};
static const engine::ComponentType<SubUI_Artifact> widgetType{"SubUI_Artifact"};

void SubUI_Artifact::SetValueOnly(int value)
{
	// Only an artifact with a counter turns grey, and only below zero: -1 dims it, 0 doesn't. The
	// property exempts an artifact from that.
	const bool dims = _refArtifact->ShowsCounter() && !_refArtifact->Has(ArtifactProperty::음수여도딤처리하지않음);
	_artifactIcon->SetColor(dims && value < 0 ? grey : white);
	if(!_txtValue)
		return;
	// Without a value to display the label is emptied, so that no misleading 0 stands there.
	const std::optional<int> shown = _refArtifact->ToValueForDisplay(value);
	_txtValue->SetText(shown ? std::to_string(*shown) : "");
}

// --- those that show their counter in a way of their own

// Dark once it has stopped.
class SubUI_Artifact_GreedyDice final : public SubUI_Artifact {
public:
	void Describe(engine::Fields &fields) override { fields("colorOnDisable", _colorOnDisable); }
	// 0 and less count as stopped. The base version is replaced entirely, so no label is written
	// here.
	void SetValueOnly(int value) override { _artifactIcon->SetColor(value < 1 ? _colorOnDisable : white); }

private:
	Color _colorOnDisable = grey;
};
static const engine::ComponentType<SubUI_Artifact_GreedyDice> diceType{"SubUI_Artifact_GreedyDice"};

// The thousands of its counter say which fate it has called.
class SubUI_Artifact_Lantern final : public SubUI_Artifact {
public:
	void Describe(engine::Fields &fields) override { fields("colors", _colors); }
	void SetData(Artifact *artifact) override
	{
		_refArtifact = artifact;
		// Without a value for display it counts as 0: the text reads 0 and both lights are off.
		SetValueOnly(artifact->ToValueForDisplay().value_or(0));
	}
	void SetValueOnly(int value) override
	{
		// 2015 gives the text 15 and the fate 2, so both lights take the second colour. 40 gives
		// the fate 0 and turns them off.
		_txtValue->SetText(std::to_string(value % 1000));
		const int fate = value / 1000;
		for(const Child<Image> *light : {&_glow, &_ring}) {
			(*light)->GetObject().SetActive(fate != 0);
			// Fates count from 1, the list from 0. A fate outside the list leaves the lights on in
			// the colour they had.
			if(fate >= 1 && fate <= static_cast<int>(_colors.size()))
				(*light)->SetColor(_colors[static_cast<std::size_t>(fate - 1)]);
		}
	}

private:
	std::vector<Color> _colors; // of destroying, protecting and enduring
	Child<Image> _glow{this, "Glow"}, _ring{this, "Ring"};
};
static const engine::ComponentType<SubUI_Artifact_Lantern> lanternType{"SubUI_Artifact_Lantern"};

// Glimmers as long as there is something in it.
class SubUI_Artifact_LastryNeckless final : public SubUI_Artifact {
public:
	void SetData(Artifact *artifact) override
	{
		_refArtifact = artifact;
		// No fading when the artifact is set, for it is then a state and not a change;
		// SetValueOnly takes half a second.
		Light(artifact->value, 0);
	}
	void SetValueOnly(int value) override { Light(value, 0.5f); }

private:
	// The seconds matter only for going dark. With something in it the glimmer starts over at each
	// call, so going from 3 to 2 restarts it.
	void Light(int value, float seconds)
	{
		if(value < 1) {
			Recolor(*_glow, clear, seconds);
			return;
		}
		// The swing runs between the colour it starts from and grey. Without this it would start
		// wherever the last one was stopped.
		_glow->SetColor(clear);
		Recolor(*_glow, grey, 1)->With(engine::Ease::OutSine)->BackAndForth();
	}
	Child<Image> _glow{this, "Glow"};
};
static const engine::ComponentType<SubUI_Artifact_LastryNeckless> necklaceType{"SubUI_Artifact_LastryNeckless"};

// Opens in two steps, and withers.
class SubUI_Artifact_TimeFlower final : public SubUI_Artifact {
public:
	void Describe(engine::Fields &fields) override { fields("colorOfMiddle", _colorOfMiddle); }
	void SetData(Artifact *artifact) override
	{
		_refArtifact = artifact;
		Bloom(artifact->value, 0);
	}
	void SetValueOnly(int value) override { Bloom(value, 0.5f); }

private:
	void Bloom(int value, float seconds)
	{
		// Any other value leaves the flower as it was. 0 is a white picture without glow, 1 adds
		// the glow in the middle colour, 2 greys the picture and whitens the glow.
		if(value < 0 || value > 2)
			return;
		Recolor(*_artifactIcon, value == 2 ? grey : white, seconds);
		Recolor(*_glow, value == 0 ? clear : value == 1 ? _colorOfMiddle : white, seconds);
	}
	Color _colorOfMiddle;
	Child<Image> _glow{this, "Glow"};
};
static const engine::ComponentType<SubUI_Artifact_TimeFlower> flowerType{"SubUI_Artifact_TimeFlower"};

// --- one that is new

// Shows what was found, and takes it to its place in the bar. Nobody leaves the scene meanwhile.
class SubUI_ArtifactAppearVfx final : public engine::Component {
public:
	void Init(SubUI_Artifact &widget, Object &placeholder)
	{
		_widget = &widget;
		_placeholder = &placeholder;
		// As a child of the effect the widget flies along with it, but would also be destroyed
		// with it. That is why Fly has to hand it over before it ends.
		widget.GetObject().SetParent(_artifactParent);
		widget.GetObject().SetLocalPosition({});
		widget.GetObject().SetScale(1);
		StartRoutine(Fly());
	}

private:
	engine::Routine Fly()
	{
		co_await engine::Seconds(1.5f);
		// The target is read only now, because the grid may have been laid out anew during the
		// wait.
		if(_placeholder)
			MoveTo(GetObject(), _placeholder->Position(), 0.5f)->With(engine::Ease::OutExpo);
		// Exactly as long as the flight, so the widget changes its parent on arrival.
		co_await engine::Seconds(0.5f);
		// It may have been lost on the way.
		if(_placeholder && _widget) {
			Object &widget = _widget->GetObject();
			widget.SetParent(_placeholder->Parent());
			// Must be read while the placeholder still exists. The widget thereby lands in the
			// cell that was kept for it, before the fold button.
			widget.SetSiblingIndex(_placeholder->SiblingIndex());
			// Fit scales the grid as a whole, so a widget inside it has to be at 1.
			widget.SetScale(1);
		}
		if(_placeholder)
			_placeholder->Destroy();
		GetObject().Destroy();
	}

	Child<Object> _artifactParent{this, "Place"};
	engine::Weak<SubUI_Artifact> _widget;
	engine::Weak<Object> _placeholder;
	// Takes effect by existing: it goes with this component, once Fly has destroyed the object.
	SceneHold _hold;
};
static const engine::ComponentType<SubUI_ArtifactAppearVfx> appearType{"SubUI_ArtifactAppearVfx"};

// --- all of them

// What the scene leaves to the bar, or a screen on it while that is open. What has no place there is folded away.
class RoomForArtifacts final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override
	{
		fields("columns", columns);
		fields("rows", rows);
		fields("endsInTheMiddle", endsInTheMiddle);
	}
	// The room enabled last is the one that counts. Rooms may be disabled in any order, since
	// OnDisable takes out its own entry wherever it is, and the one before it counts again.
	void OnEnable() override { all.push_back(this); }
	void OnDisable() override { std::erase(all, this); }
	// At least one room must be enabled, for back() of an empty vector is undefined.
	static const RoomForArtifacts &Now() { return *all.back(); } // the bar itself has one

	int columns = 0, rows = 0;
	bool endsInTheMiddle = false; // what follows moves away on wider screens, and leaves room for more columns

private:
	// Shared by all rooms. The bare pointers hold only because a room takes itself out on being
	// disabled.
	static inline std::vector<const RoomForArtifacts *> all;
};
static const engine::ComponentType<RoomForArtifacts> roomType{"RoomForArtifacts"};

class UI_Artifacts final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabVfx", _prefabVfx);
	}
	void OnCreate() override;
	void LateUpdate() override;

	void AddNewArtifact_WithVfx(Artifact *artifact, engine::Vec2 position);
	void RefreshArtifact(Artifact *artifact);
	void RemoveArtifact(Artifact *artifact);
	void UpdateArtifactValue(ArtifactID id, int value)
	{
		// A value for an artifact without a widget is dropped.
		if(SubUI_Artifact *widget = Find(id))
			widget->SetValueOnly(value);
	}
	void ActiveArtifact(Artifact *artifact)
	{
		if(SubUI_Artifact *widget = Find(artifact->artifactID()))
			widget->Play_OnEffect();
	}

private:
	SubUI_Artifact *Find(ArtifactID id) const;
	SubUI_Artifact &Make(Artifact *artifact, Object &parent);
	void AddNewArtifact(Artifact *artifact);
	int Count() const;
	int ColumnsIn(float width) const;
	int Columns() const;
	int ColumnsOnScreen() const { return ColumnsIn(_grid->GetObject().Parent()->Area().size.x) - 1; } // with its edges
	void ShowFolded(bool fold);
	void Fit();

	Child<engine::Grid> _grid{this, "Artifacts"};
	std::array<int, 4> _room{}; // columns, rows, the columns of the whole screen, and whether it is full
	int _count = 0;             // how many were fitted in there
	Child<engine::Button> _btnFold{this, "Fold"};
	Child<Image> _imgFold{this, "Fold/Arrow"};
	Child<Label> _txtFoldCount{this, "Fold/Count"};
	engine::Prefab _prefabVfx;
	std::vector<engine::Weak<SubUI_Artifact>> _artifactUIList;
	static inline bool _isFold = false; // in every scene
};
static const engine::ComponentType<UI_Artifacts> screenType{"UI_Artifacts"};

void UI_Artifacts::OnCreate()
{
	UI_Base::OnCreate();
	_btnFold->onClick.Add(this, [this] {
		// Goes by what is shown and not by the last _isFold: a full bar folds by itself while
		// _isFold may still be false, and a click must then unfold it.
		_isFold = _imgFold->GetObject().IsActiveSelf(); // the arrow shows while nothing is folded away
		Global_LocalSaveLoadHelper::SetRecentArtifactFold(_isFold);
		ShowFolded(_isFold);
	});
	for(const Ref<Artifact> &artifact : 유물::artifactList())
		AddNewArtifact(artifact.get());
	// Nothing is folded yet. _room starts as zeros, which no measurement equals, as a room of zero
	// cells counts as full; so the first LateUpdate calls ShowFolded.
	_isFold = Global_LocalSaveLoadHelper::GetRecentShowedArtifactFold();
}

// Those that lie in the bar. Others are on their way.
int UI_Artifacts::Count() const
{
	// A destroyed widget reads as empty, and one in flight has another parent. Placeholders aren't
	// in the list at all.
	return static_cast<int>(std::ranges::count_if(_artifactUIList, [this](const engine::Weak<SubUI_Artifact> &widget) {
		return widget && widget->GetObject().Parent() == &_grid->GetObject();
	}));
}

int UI_Artifacts::ColumnsIn(float width) const
{
	// With a cell of 70 and a spacing of 10, a width of 1280 gives 16 columns. floor also rounds
	// negative widths down: -40 gives -1, so a narrower screen costs a column.
	return static_cast<int>(std::floor(width / (_grid->cell.x + _grid->spacing.x)));
}

int UI_Artifacts::Columns() const
{
	const RoomForArtifacts &room = RoomForArtifacts::Now();
	// Only the width beyond 1280 counts, and half of it if what follows ends in the middle. With
	// 80 for a column, a width of 1600 leaves 320, half is 160, and that adds two columns.
	const float wider = _grid->GetObject().Parent()->Area().size.x - 1280;
	return room.columns + (room.endsInTheMiddle ? ColumnsIn(wider / 2) : 0);
}

void UI_Artifacts::LateUpdate()
{
	const int columns = Columns(), rows = RoomForArtifacts::Now().rows, count = Count();
	// 6 columns and 2 rows are 12 cells: 11 artifacts and the button fit, the twelfth artifact
	// makes the bar full.
	const bool isFull = count >= columns * rows; // with the button
	// exchange stores the new measure while comparing it, so folding is decided only when the
	// measure changes. Otherwise a full bar that the player unfolds would close again in the next
	// frame. Folding because it is full leaves _isFold, the player's own choice, untouched.
	if(const std::array now{columns, rows, ColumnsOnScreen(), static_cast<int>(isFull)};
	   now != std::exchange(_room, now))
		ShowFolded(_isFold || isFull);
	else if(count != _count)
		Fit(); // what is new stays in sight
	_count = count;
}

SubUI_Artifact *UI_Artifacts::Find(ArtifactID id) const
{
	// Widgets still in flight are found too, so a changed value reaches them before they arrive.
	for(const engine::Weak<SubUI_Artifact> &widget : _artifactUIList)
		if(widget && widget->ID() == id)
			return widget;
	return nullptr;
}

SubUI_Artifact &UI_Artifacts::Make(Artifact *artifact, Object &parent)
{
	SubUI_Artifact &widget =
	    *Global_ResourceLoader::LoadArtifactUI(artifact->artifactID(), &parent).Get<SubUI_Artifact>();
	widget.SetIcon(Global_ResourceLoader::LoadIcon(artifact->artifactID()));
	// Comes before the list and before IsFoldable, since Find and IsFoldable both read the
	// artifact that is set here.
	widget.SetData(artifact);
	_artifactUIList.emplace_back(&widget);
	// Only ever switches the button on. ShowFolded decides whether it goes away again.
	if(widget.IsFoldable())
		_btnFold->GetObject().SetActive(true);
	return widget;
}

void UI_Artifacts::AddNewArtifact(Artifact *artifact)
{
	// A disposed artifact gets no widget, whether it comes from the campaign's list or through
	// RefreshArtifact.
	if(artifact->IsDisposed())
		return;
	Make(artifact, _grid->GetObject());
	// The new widget was appended behind the button, which has to close the row.
	_btnFold->GetObject().SetAsLast();
}

void UI_Artifacts::AddNewArtifact_WithVfx(Artifact *artifact, engine::Vec2 position)
{
	// Keeps the cell during the flight and gives the effect its target.
	Object &placeholder = Object::Create("Placeholder", &_grid->GetObject());
	placeholder.SetFrame({});
	_btnFold->GetObject().SetAsLast();
	Object &effect = _prefabVfx.Make(&GetObject());
	effect.SetPosition(position);
	// The widget is made under the screen and not under the grid, so Count passes it over until it
	// arrives. The count then changes, and LateUpdate fits the grid to it.
	effect.Get<SubUI_ArtifactAppearVfx>()->Init(Make(artifact, GetObject()), placeholder);
}

void UI_Artifacts::RefreshArtifact(Artifact *artifact)
{
	// Serves for adding as well: an artifact without a widget gets one, without the flight.
	if(SubUI_Artifact *widget = Find(artifact->artifactID()))
		widget->SetData(artifact);
	else
		AddNewArtifact(artifact);
}

void UI_Artifacts::RemoveArtifact(Artifact *artifact)
{
	if(SubUI_Artifact *widget = Find(artifact->artifactID()))
		widget->GetObject().Destroy();
	// Sweeps out all dead links, not only this one. The loops over the list test each link, so one
	// that is left over is merely skipped.
	std::erase_if(_artifactUIList, [](const auto &widget) { return !widget; });
}

void UI_Artifacts::ShowFolded(bool fold)
{
	bool isFoldable = false;
	for(const engine::Weak<SubUI_Artifact> &widget : _artifactUIList) {
		// A widget in flight is left alone, or it would vanish before the player's eyes.
		if(!widget || widget->GetObject().Parent() != &_grid->GetObject())
			continue;
		isFoldable |= widget->IsFoldable();
		widget->GetObject().SetActive(!fold || !widget->IsFoldable());
	}
	_btnFold->GetObject().SetActive(isFoldable);
	// The arrow also stores the state: the button's click and Fit both read from it whether the
	// bar is folded. So it must be set before Fit.
	_imgFold->GetObject().SetActive(!fold);
	Fit();
}

void UI_Artifacts::Fit()
{
	int hidden = 0;
	for(const engine::Weak<SubUI_Artifact> &widget : _artifactUIList)
		hidden += widget && !widget->GetObject().IsActiveSelf();
	_txtFoldCount->SetText(_imgFold->GetObject().IsActiveSelf() ? "" : "+" + std::to_string(hidden));
	// A few take the room of many, and are easier to hold. Those who want to see more than there is room for still have
	// all of them, with the button, on the screen.
	constexpr float large = 1.4f;
	// One more for the button, which takes a cell as well.
	const int shown = Count() - hidden + 1, roomColumns = Columns(), roomRows = RoomForArtifacts::Now().rows;
	// Larger cells mean fewer of them: a room of 10 columns and 3 rows holds 7 by 2 at this size,
	// so up to 14 cells, button included, are shown large.
	const int columns = static_cast<int>(roomColumns / large), rows = static_cast<int>(roomRows / large);
	const bool areFew = shown <= columns * rows;
	// The division rounds up: with 3 rows, 35 cells need 12 columns. If the room has 10 and the
	// screen 15, it stays at 12; 20 cells need 7 but get 10, and 50 need 17 but get 15 and more
	// rows. The rows must not be 0, and clamp requires the room to have no more columns than the
	// screen.
	_grid->columns = areFew ? columns : std::clamp((shown + roomRows - 1) / roomRows, roomColumns, ColumnsOnScreen());
	_grid->GetObject().SetScale(areFew ? large : 1);
}

class Interface_Artifacts final : public Interface_Base<UI_Artifacts> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		DoOn(UIEventID::Global_On유물갱신_With등장연출, &UI_Artifacts::AddNewArtifact_WithVfx);
		// Also brings in artifacts that have no widget yet; only the event above goes with the
		// flight.
		DoOn(UIEventID::Global_On유물갱신, &UI_Artifacts::RefreshArtifact);
		DoOn(UIEventID::Global_On유물제거, &UI_Artifacts::RemoveArtifact);
		DoOn(UIEventID::Global_On유물효과발동, &UI_Artifacts::ActiveArtifact);
		DoOn(UIEventID::Global_On유물수치변동, &UI_Artifacts::UpdateArtifactValue);
	}
};
static const engine::ComponentType<Interface_Artifacts> controllerType{"Interface_Artifacts"};
