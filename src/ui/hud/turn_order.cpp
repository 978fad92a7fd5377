// Who acts now, and who comes after, one after the other.
#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/character_select_effect_type.h"
#include "core/resource_loader.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/image.h"
#include "run/combat_loop.h"

using UI = Global_UIEventSystem;

class SubUI_TurnOrder final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("faces", _faces); }
	void OnCreate() override
	{
		UI::Register_UIEvent(UIEventID::Combat_On캐릭터선택됨, this,
		                     [this](Data_Character *, CharacterSelectEffectType type) {
			                     if(type == CharacterSelectEffectType::턴표시)
				                     Refresh();
		                     });
		UI::Register_UIEvent(UIEventID::Combat_OpenActionUI, this, [this](const auto &...) { Refresh(); }); // some fell
		for(const auto &face : _faces)
			face->GetObject().SetActive(false);
	}

private:
	void Refresh() const
	{
		const std::vector<Data_Character *> turns = Master_Combat::ComingTurns();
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
};
static const engine::ComponentType<SubUI_TurnOrder> type{"SubUI_TurnOrder"};
