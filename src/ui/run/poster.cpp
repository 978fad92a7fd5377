/*
 * Loads a hero's portrait object into the given place, swaps its picture for the poster of the
 * same skin and sets its look by the party's current grade.
 */
#include "ui/run/poster.h"

#include "campaign/party.h"
#include "core/resource_loader.h"
#include "engine/ui/image.h"

Graphic_Portrait *LoadPoster(CharacterID id, engine::Object &place, std::optional<int> skin)
{
	engine::Object *object = Global_ResourceLoader::LoadCharacterPortraitObject(id, &place, skin);
	if(!object)
		return nullptr;
	object->Get<engine::Image>()->SetPicture("Poster/" + Global_ResourceLoader::SkinName(id, skin));
	auto *portrait = object->Get<Graphic_Portrait>();
	portrait->SetAs(PortraitOf(Global_CampaignData::캐릭터::성향::성향등급));
	return portrait;
}
