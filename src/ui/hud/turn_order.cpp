// Who acts in the running side turn, one after the other: those who have are dull, and whoever does now stands out.
#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/character_select_effect_type.h"
#include "core/resource_loader.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/ui/image.h"
#include "run/combat.h"

#include <algorithm>

class SubUI_TurnOrder final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("faces", _faces); }
	void OnCreate() override
	{
		Global_UIEventSystem::Register_UIEvent(UIEventID::Combat_On캐릭터선택됨, this,
		                                       &SubUI_TurnOrder::OnCharacterSelected);
		for(const auto &face : _faces)
			face->GetObject().SetActive(false);
	}

private:
	void OnCharacterSelected(Data_Character *who, CharacterSelectEffectType type);

	std::vector<engine::Weak<engine::Image>> _faces;
};
static const engine::ComponentType<SubUI_TurnOrder> type{"SubUI_TurnOrder"};

void SubUI_TurnOrder::OnCharacterSelected(Data_Character *who, CharacterSelectEffectType type)
{
	if(type != CharacterSelectEffectType::턴표시)
		return;
	using Fight = Master_Combat::CombatInstance;
	std::vector<Data_Character *> turns;
	for(const auto &each :
	    who->characterSide == CharacterSide::Ally ? Fight::_alliesOnTurnStart : Fight::_enemiesOnTurnStart)
		if(each && each->IsAvailable())
			turns.push_back(each.get());
	const auto now = std::ranges::find(turns, who) - turns.begin();
	for(std::size_t i = 0; i < _faces.size(); ++i) {
		engine::Image &face = *_faces[i];
		face.GetObject().SetActive(i < turns.size());
		if(i >= turns.size())
			continue;
		const bool isNow = static_cast<std::ptrdiff_t>(i) == now, isOver = static_cast<std::ptrdiff_t>(i) < now;
		const std::string look = turns[i]->graphic ? turns[i]->graphic->Appearance() : "";
		face.SetPicture(Global_ResourceLoader::LoadCharacterIcon(turns[i]->characterID(), look));
		face.SetColor(isOver ? engine::Color{0.5f, 0.5f, 0.55f, 0.8f} : engine::Color{});
		engine::Tweens::Stop(face.GetObject());
		ScaleTo(face.GetObject(), isNow ? 1.35f : 1, 0.2f)->With(engine::Ease::OutBack);
	}
}
