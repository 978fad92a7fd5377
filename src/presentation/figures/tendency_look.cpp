/*
 * Chooses which of three sets of objects on a figure is active, by the player's current tendency
 * grade. Creation and Refresh go through the same method, which sets all three sets anew, so it
 * can be called at any time.
 */
#include "presentation/figures/tendency_look.h"

#include "campaign/party.h"
#include "core/ids/tendency.h"
#include "engine/template.h"

static const engine::ComponentType<Graphic_VpCharacter> type{"Graphic_VpCharacter"};

void Graphic_VpCharacter::Describe(engine::Fields &fields)
{
	fields("defaultVpObjects", _defaultVpObjects);
	fields("goodVpObjects", _goodVpObjects);
	fields("evilVpObjects", _evilVpObjects);
}

void Graphic_VpCharacter::On플레이어성향변동()
{
	const int grade = static_cast<int>(Global_CampaignData::캐릭터::성향::성향등급);
	const auto show = [](const std::vector<engine::Weak<engine::Object>> &objects, bool on) {
		for(const engine::Weak<engine::Object> &object : objects)
			object->SetActive(on);
	};
	// Grades -1, 0 and 1 are neutral, 2 is already good and -2 evil. The ranges leave no gap and
	// don't overlap.
	show(_defaultVpObjects, grade >= -1 && grade <= 1);
	show(_goodVpObjects, grade > 1);
	show(_evilVpObjects, grade < -1);
}

void Graphic_VpCharacter::Refresh(const engine::Object &figure)
{
	if(Graphic_VpCharacter *look = figure.Get<Graphic_VpCharacter>())
		look->On플레이어성향변동();
}
