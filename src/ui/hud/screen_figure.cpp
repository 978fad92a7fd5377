/*
 * Loads a character's figure as a child of the given place, then turns, scales and returns it.
 */
#include "ui/hud/screen_figure.h"

#include "presentation/figures/graphic_character.h"

Figure *StandOnScreen(engine::Object &place, CharacterID id, float scale, std::optional<int> skin)
{
	Figure *figure = FigureLoader::Instance->LoadCharacterGraphic(id, &place, skin);
	if(!figure)
		return nullptr;
	figure->SetDirection(CharacterSide::Ally);
	// Multiplies the scale the figure came with: 0.5 becomes 25 at the default of 50.
	figure->GetObject().SetScale(figure->GetObject().Scale() * scale);
	if(auto *graphic = dynamic_cast<Graphic_Character *>(figure))
		graphic->StandAmongWidgets();
	return figure;
}
