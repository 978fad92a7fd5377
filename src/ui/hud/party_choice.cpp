/*
 * Lets one of several characters be picked in two steps: a tap on a slot stores and marks the
 * choice, and the confirm button hands it to the callback. Set has to run before the screen is
 * used, since it fills the slots and gives the buttons their handlers. After the callback the
 * gauges read the characters again.
 */
#include "ui/hud/party_choice.h"

#include "characters/ally_character.h"
#include "core/ids/ally_favorability.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "ui/hud/screen_figure.h"

#include <algorithm>
#include <utility>

static const engine::ComponentType<SubUI_TargetAllyCharacter> slotType{"SubUI_TargetAllyCharacter"};

void SubUI_TargetAllyCharacter::SetCharacter(Data_Character *character)
{
	_refCharacter = character;
	for(const auto &before : _characterPivot->Children())
		before->Destroy();
	StandOnScreen(*_characterPivot, character->characterID(), 56);
	_txtName->SetText(EnumExtension::DataSheetName(character->characterID()));
	_about->SetThing(Key::GetKey(character->characterID()));
	RefreshGauge();
	const auto *companion = dynamic_cast<const Data_AllyCharacter *>(character);
	// The cast gives null for a character that is no Data_AllyCharacter; it gets no icon, just
	// like a companion whose level is 일반.
	const bool isSpecial = companion && companion->친밀도() != AllyFavorability::일반;
	_imgFavor->GetObject().SetActive(isSpecial);
	if(isSpecial)
		_imgFavor->SetPicture(Global_ResourceLoader::LoadIcon(companion->친밀도()));
}

void SubUI_TargetAllyCharacter::RefreshGauge()
{
	_gauge->SetValue(_refCharacter->현재생명력, _refCharacter->최대생명력());
}

void UI_PartyChoice::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("targets", _targets);
}

void UI_PartyChoice::Set(const std::vector<Data_Character *> &choices, OnSelectTarget onSelect)
{
	_onSelect = std::move(onSelect);
	_btnOkay->onClick.Set(this, [this] {
		// Reading the choice also empties it, so a second tap on the button finds null and the
		// callback runs once for each choice.
		const Ref<Data_Character> chosen = std::exchange(_currentSelectedCharacter, nullptr);
		if(!chosen)
			return;
		_onSelect(chosen.get());
		for(const auto &target : _targets) // it shows for a moment what that did
			if(target->GetObject().IsActiveSelf())
				target->RefreshGauge();
	});
	_btnCancel->onClick.Set(this, &UI_PartyChoice::OnClickClose);
	for(const auto &target : _targets)
		target->GetObject().SetActive(false);
	// With 5 choices and 4 slots the first 4 are shown; with 2 choices the other 2 slots stay
	// hidden by the loop above.
	for(std::size_t i = 0; i < std::min(choices.size(), _targets.size()); ++i) {
		SubUI_TargetAllyCharacter &target = *_targets[i];
		target.GetObject().SetActive(true);
		target.SetCharacter(choices[i]);
		target._btnSelect->onClick.Set(this, [this, &target] { Choose(target); });
	}
	_selectEffect->SetActive(false);
	_btnOkay->SetInteractable(false);
}

void UI_PartyChoice::Choose(const SubUI_TargetAllyCharacter &target)
{
	_currentSelectedCharacter = target.refCharacter();
	_selectEffect->SetActive(true);
	_selectEffect->SetPosition(target.GetObject().Position());
	_btnOkay->SetInteractable(true);
}
