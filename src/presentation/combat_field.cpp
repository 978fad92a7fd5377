// Tells the rules where the figures and displays of a fight stand.
#include "engine/template.h"
#include "run/combat.h"

namespace {

using Places = std::vector<engine::Weak<engine::Object>>;

// Hands the places named in its template to the static members of the fight as it is created, so
// whatever reads them there needs this field to exist first.
class CombatField final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override
	{
		fields("allies", _alliesPos);
		fields("allyHuds", _alliesHUDPos);
		fields("enemies", _enemiesPos);
		fields("enemyHuds", _enemiesHUDPos);
		fields("party", _restPos);
		fields("partyHuds", _restHUDPos);
		fields("back", _backCharPos);
		fields("skullKey", _skullKeyPos);
		fields("arbiter", _arbiterPos);
		fields("pet", _restPosPet);
		fields("campFire", _campFire);
	}

	void OnCreate() override
	{
		using Fight = Master_Combat::CombatInstance;
		const auto fill = [](auto &stands, const Places &places, const Places &huds) {
			// Place and display of a figure share an index. The lists need at least as many
			// entries as there are stands, as at() throws on a shorter one; further entries are
			// ignored.
			for(std::size_t i = 0; i < stands.size(); ++i)
				stands[i] = {places.at(i), huds.at(i)};
		};
		fill(Fight::_alliesPos, _alliesPos, _alliesHUDPos);
		fill(Fight::_enemiesPos, _enemiesPos, _enemiesHUDPos);
		fill(Fight::_restPos, _restPos, _restHUDPos);
		Fight::_backCharPos = _backCharPos;
		Fight::_skullKeyPos = _skullKeyPos;
		Fight::_arbiterPos = _arbiterPos;
		Fight::_restPosPet = _restPosPet;
		Fight::_campFirePos = _campFire;
		// These are static and would otherwise carry over from the fight before.
		Fight::_infiniteVfxList.clear();
		Fight::_isRestPhase = false;
	}

private:
	Places _alliesPos, _alliesHUDPos, _enemiesPos, _enemiesHUDPos, _restPos, _restHUDPos;
	engine::Weak<engine::Object> _backCharPos, _skullKeyPos, _arbiterPos, _restPosPet, _campFire;
};
const engine::ComponentType<CombatField> type{"CombatField"};

}
