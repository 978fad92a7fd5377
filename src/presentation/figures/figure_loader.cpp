// Puts figures on the stage.
#include "core/resource_loader.h"
#include "engine/sprite.h"
#include "engine/template.h"
#include "presentation/figures/graphic_character.h"
#include "run/world_scene.h"

namespace {

struct Figures final : FigureLoader {
	// The static object at the end of the block registers itself here while static objects are
	// constructed, so Instance leads to this loader only from then on.
	Figures() { Instance = this; }

	// A fight that isn't shown has no places, and no figures.
	Figure *LoadCharacterGraphic(CharacterID id, engine::Object *place, std::optional<int> skin) override
	{
		if(!place)
			return nullptr;
		// The look is resolved once, so the kind and the picture path that Init gets always agree
		// on the skin.
		const std::string look = Global_ResourceLoader::SkinName(id, skin);
		const FigureKind &kind = FigureKind::Of(id, look);
		engine::Object &object = Global_ResourceLoader::LoadCharacterGraphic(id, place, skin);
		// A kind with its own class builds it through make. Init has to follow at once, as it
		// binds the kind and the animator.
		Graphic_Character &figure = kind.make ? kind.make(object) : object.Add<Graphic_Character>();
		figure.Init(kind, "Character/" + look);
		return &figure;
	}

	CharacterHud *LoadCombatHUD(engine::Object *place) override
	{
		// Without a place or a template the result is null, which callers must expect.
		if(!place || !engine::HasTemplate("UI/CombatHUD"))
			return nullptr;
		return Global_ResourceLoader::LoadCombatHUD(place).Get<CharacterHud>();
	}

	Graphic_WorldScarlett *LoadWorldCharacter(CharacterID id) override
	{
		engine::Object &object = Global_ResourceLoader::LoadWorldCharacterGraphic(id);
		object.Find("Body/Graphic")
		    ->Get<engine::Sprite>()
		    ->SetPicture("Character/" + Global_ResourceLoader::SkinName(id));
		return object.Get<Graphic_WorldScarlett>();
	}
} figures;

}
