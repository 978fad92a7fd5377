// How the board of a floor is looked at: the table below it, the camera that follows the hero, and the finger that
// pulls the board along.
#include "campaign/world.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "presentation/combat_background.h"
#include "run/floor_map.h"
#include "run/world_scene.h"

#include <algorithm>

using namespace engine;
using UI = Global_UIEventSystem;

namespace {

// --- the table

class Graphic_WorldBG final : public Component {
public:
	void OnCreate() override
	{
		GetObject().Get<Image>()->SetPicture(std::string("Background/World/") + PlaceOfFloor());
	}
};
const ComponentType<Graphic_WorldBG> backgroundType{"Graphic_WorldBG"};

// --- the camera

// Carries the camera. It goes no further from the middle of the board than its template says, or than a large board
// needs.
class CameraWork final : public Graphic_CameraWork {
public:
	void Describe(Fields &fields) override
	{
		fields("minX", _min.x);
		fields("maxX", _max.x);
		fields("minY", _min.y);
		fields("maxY", _max.y);
	}

	void OnCreate() override
	{
		UI::Register_UIEvent(UIEventID::World_타일이미지로드_월드씬진입시, this, &CameraWork::FindMiddle);
	}

	void LateUpdate() override
	{
		if(_isTracking && _trackingTarget)
			MoveTo(GetObject().Position() + (_trackingTarget->Position() - GetObject().Position()) * 0.1f);
	}

	void MovePosition(Vec2 way) override { MoveTo(GetObject().Position() + way); }
	void SetTrackingState(bool isActive) override { _isTracking = isActive; }
	void SetTrackingTarget(Object &target, bool setPositionImmediately) override
	{
		_trackingTarget = &target;
		_isTracking = true;
		if(setPositionImmediately)
			GetObject().SetPosition(ClampPosition(target.Position()));
	}

private:
	void FindMiddle(const std::vector<Data_Tile *> &tiles)
	{
		if(tiles.empty())
			return;
		Vec2 least = FloorMap::GetWorldPos(tiles[0]->logicalPos()), most = least;
		for(const Data_Tile *tile : tiles) {
			const Vec2 place = FloorMap::GetWorldPos(tile->logicalPos());
			least = {std::min(least.x, place.x), std::min(least.y, place.y)};
			most = {std::max(most.x, place.x), std::max(most.y, place.y)};
		}
		_middle = (least + most) * 0.5f;
		const Vec2 room{6.6f, 2.4f}; // to each side, between the widgets
		_further = {std::max(0.f, (most.x - least.x) / 2 - room.x), std::max(0.f, (most.y - least.y) / 2 - room.y)};
	}

	Vec2 ClampPosition(Vec2 position) const
	{
		const Vec2 least = _middle + _min - _further, most = _middle + _max + _further;
		return {std::clamp(position.x, least.x, most.x), std::clamp(position.y, least.y, most.y)};
	}

	void MoveTo(Vec2 position)
	{
		const Vec2 before = GetObject().Position(), now = ClampPosition(position);
		if((now - before).SquaredLength() < 1e-10f)
			return;
		GetObject().SetPosition(now);
		UI::Call_UIEvent(UIEventID::Global_OnCameraMoved, before - now);
	}

	Vec2 _min, _max, _middle, _further;
	Weak<Object> _trackingTarget;
	bool _isTracking = true;
};
const ComponentType<CameraWork> cameraType{"Graphic_CameraWork"};

// --- the finger

// The whole board hangs below it, so that it can also be pulled by what stands on a tile.
class WorldMovement final : public Component, public DragListener {
public:
	void Describe(Fields &fields) override { fields("camera", _camera); }

	void OnBeginDrag(const PointerEvent &) override
	{
		_isDragging = true;
		_camera->SetTrackingState(false);
	}
	void OnDrag(const PointerEvent &event) override { _deltaPos = _deltaPos - event.way; }
	void OnEndDrag(const PointerEvent &) override
	{
		_isDragging = false;
		_camera->SetTrackingState(true);
	}
	void FixedUpdate() override
	{
		if(_isDragging)
			_camera->MovePosition(std::exchange(_deltaPos, {}));
	}

private:
	Weak<Graphic_CameraWork> _camera;
	Vec2 _deltaPos;
	bool _isDragging = false;
};
const ComponentType<WorldMovement> movementType{"WorldMovement"};

}
