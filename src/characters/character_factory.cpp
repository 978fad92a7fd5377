/*
 * Turns an identifier or a table key into a character ready for play. The row found for the
 * identifier decides which class is constructed, OnCreate then runs on the finished object, and a
 * reference goes into everybody. The overloads that take a key or a level only settle on an
 * identifier and hand it on, so an unknown one ends in the same logged null. ForgetTheGone later
 * thins out that list.
 */
#include "characters/character_factory.h"

#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "engine/failure.h"
#include "run/reward_generator.h"

template class Members<CharacterRow>;

static std::vector<Ref<Data_Character>> everybody;

static Ref<Data_Character> Make(const CharacterRow &row)
{
	// The row's own maker goes first, even when the row has companion traits as well.
	if(row.make)
		return row.make(row);
	return row.companion ? new Data_AllyCharacter(row) : new Data_Character(row);
}

Ref<Data_Character> Global_CharacterDataGenerator::GetCharacterData(CharacterID id)
{
	if(engine::InfoLogged())
		engine::Log("Create character : Tarsel.Data_" + NameOrNumber(id));
	const CharacterRow *row = Members<CharacterRow>::Find(id);
	if(!row) {
		engine::LogError("ID : " + NameOrNumber(id));
		engine::LogError("There is no such character.");
		return nullptr;
	}
	const Ref<Data_Character> character = Make(*row);
	// OnCreate is virtual, so it waits for the whole object: called from the base constructor, it
	// would not reach an override.
	if(!engine::Guarded([&] { character->OnCreate(); })) {
		engine::LogError("ID : " + NameOrNumber(id));
		character->Dispose(); // nothing half made keeps listening
		return nullptr;
	}
	everybody.push_back(character);
	return character;
}

Ref<Data_Character> Global_CharacterDataGenerator::GetCharacterData(std::string_view key)
{
	if(key != "RANDOM_MONSTER")
		return GetCharacterData(Key::GetID<CharacterID>(key));
	const CharacterTableData *monster =
	    Global_DataSheetLoader::Instance().GetRandomMonsterTableData(Global_CampaignData::월드::CurrentFloor());
	return monster ? GetCharacterData(monster->id) : nullptr;
}

Ref<Data_Character> Global_CharacterDataGenerator::GetRandom모험가동료Data(int level)
{
	return GetCharacterData(Global_RewardGenerator::GetRandomAllyID(level, true));
}
Ref<Data_Character> Global_CharacterDataGenerator::GetRandom동료Data(int level)
{
	return GetCharacterData(Global_RewardGenerator::GetRandomAllyID(level, false));
}

void Global_CharacterDataGenerator::ForgetTheGone()
{
	// A count of 1 means that this list holds the last reference, and erasing it destroys the
	// character.
	std::erase_if(everybody, [](const Ref<Data_Character> &each) { return each->use_count() == 1; });
}
