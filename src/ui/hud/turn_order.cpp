// Who acts now, and who comes after, one after the other. Some look alike: who is meant stands out while a finger rests
// on the face.
#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/character_select_effect_type.h"
#include "core/resource_loader.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer.h"
#include "run/combat.h"
#include "run/combat_loop.h"

#include <algorithm>
#include <cmath>
#include <utility>

using UI = Global_UIEventSystem;

// Face i stands for the character at _turns[i], and Refresh sets both together. A press announces
// the character of the nearest face as selected, and letting go announces the end of it; _held
// remembers whom in between.
class SubUI_TurnOrder final : public engine::Component, public engine::PointerListener {
public:
	void Describe(engine::Fields &fields) override { fields("faces", _faces); }
	void OnCreate() override
	{
		UI::Register_UIEvent(UIEventID::Combat_On캐릭터선택됨, this,
		                     [this](Data_Character *, CharacterSelectEffectType type) {
			                     // OnPress sends this same event with 순서표시. The check keeps a
			                     // press from rebuilding the row under the finger.
			                     if(type == CharacterSelectEffectType::턴표시)
				                     Refresh();
		                     });
		// LetGo sends the second of these, so letting go of a face refreshes the row too.
		for(const auto &event : {UIEventID::Combat_OpenActionUI, UIEventID::Combat_On캐릭터선택끝남}) // some fell
			UI::Register_UIEvent(event, this, [this](const auto &...) { Refresh(); });
		for(const auto &face : _faces)
			face->GetObject().SetActive(false);
	}
	void OnPress(const engine::PointerEvent &event) override
	{
		// Hidden faces count as endlessly far. With faces at x 1, 2 and 3 and the finger at 2.2,
		// the distances are 1.2, 0.2 and 0.8, so the second is meant.
		const auto distance = [&event](const engine::Weak<engine::Image> &face) {
			return face->IsActive() ? std::abs(face->GetObject().Position().x - event.world.x) : 1e9f;
		};
		const auto nearest = std::ranges::min_element(_faces, {}, distance) - _faces.begin();
		// With no turns all faces are hidden and equally far, so the first one wins; its index 0
		// is not below the size 0, and nothing is selected.
		if(nearest >= std::ssize(_turns) || _turns[nearest] == Master_Combat::Datas::FocusedCharacter())
			return; // who acts now stands out anyway
		// Kept as the character and not as an index, because a Refresh during the press may put
		// somebody else at that place.
		_held = _turns[nearest];
		UI::Call_UIEvent(UIEventID::Combat_On캐릭터선택됨, _held.get(), CharacterSelectEffectType::순서표시);
	}
	void OnRelease(const engine::PointerEvent &) override { LetGo(); }
	void OnPressLost() override { LetGo(); }

private:
	void LetGo()
	{
		// Emptied before the event goes out, so a second call finds nobody and sends nothing. If
		// the held one has come to act meanwhile, no end is announced and they go on standing out.
		const Ref<Data_Character> who = std::exchange(_held, nullptr);
		if(who && who != Master_Combat::Datas::FocusedCharacter())
			UI::Call_UIEvent(UIEventID::Combat_On캐릭터선택끝남, who.get());
	}
	void Refresh()
	{
		const std::vector<Data_Character *> turns = Master_Combat::ComingTurns();
		_turns.assign(turns.begin(), turns.end());
		// Faces beyond the turns are hidden, and turns beyond the faces are not drawn.
		for(std::size_t i = 0; i < _faces.size(); ++i) {
			_faces[i]->GetObject().SetActive(i < turns.size());
			if(i >= turns.size())
				continue;
			const Data_Character &who = *turns[i];
			_faces[i]->SetPicture(Global_ResourceLoader::LoadCharacterIcon(who.characterID(),
			                                                               who.graphic ? who.graphic->Appearance() : "",
			                                                               who.characterSide == CharacterSide::Enemy));
		}
	}

	std::vector<engine::Weak<engine::Image>> _faces;
	std::vector<Ref<Data_Character>> _turns; // of whom these are
	Ref<Data_Character> _held;
};
static const engine::ComponentType<SubUI_TurnOrder> type{"SubUI_TurnOrder"};
