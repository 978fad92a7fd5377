// Things as cards to choose from: in shops, at the fire, before a run.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/hud/tooltip_source.h"

#include <string>
#include <variant>

enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;

class ItemCard : public TooltipSource {
public:
	using Thing = std::variant<std::monostate, ArtifactID, ConsumableID, CharacterID>;

	void Describe(engine::Fields &fields) override;
	void Show(Thing thing);
	void SetChosen(bool isChosen) { _chosen->SetActive(isChosen); }
	void SetGrey(bool isGrey); // can't be had now

	const Thing &thing() const { return _thing; }
	template <class ID> const ID *As() const { return std::get_if<ID>(&_thing); } // null when it is something else
	std::string Name() const;
	std::string Description() const; // as a rich text

protected:
	void ShowTooltip() override;

	engine::Child<engine::Image> _icon{this, "Icon"};
	engine::Child<engine::Label> _txtName{this, "Name", engine::ChildLink::Optional};
	engine::Child<engine::Object> _figure{this, "Figure", engine::ChildLink::Optional},
	    _chosen{this, "Chosen", engine::ChildLink::Optional};

private:
	bool _showsKind = true; // by the colour of the card
	Thing _thing;
};
