/*
 * Turns identifiers, keys and numbers into picture paths, and puts templates into the scene. The
 * methods that return a string build a path, and only the one for cut scenes checks that its
 * picture exists. Those that return objects instantiate a template, and several try a special one
 * before they fall back to a general one. Clothes enter through SkinName, which asks currentSkin
 * when the caller names no skin.
 */
#include "core/resource_loader.h"

#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/skill_id.h"
#include "core/tables/key.h"
#include "engine/drawing/pictures.h"
#include "engine/template.h"
#include "engine/ui/image.h"

static std::string Sprite(std::string_view folder, int number)
{
	return "Sprite/" + std::string(folder) + '/' + std::to_string(number);
}
static std::string Sprite(std::string_view folder, std::string_view name)
{
	return "Sprite/" + std::string(folder) + '/' + std::string(name);
}
// Identifiers go by their number: artifact 12 gives "Sprite/Artifact/12".
template <Key::Identifier ID> static std::string Sprite(std::string_view folder, ID id)
{
	return Sprite(folder, static_cast<int>(id));
}

// Effects and skills are many: their pictures lie in folders by kind, so that each kind can have a look of its own.
struct Kind {
	int first; // up to the next kind
	std::string_view folder;
};
// The last kind that begins at or below the identifier wins, so the table must ascend. Effect 5600
// passes 0, 2000, 3000, 5000 and 5500, stops before 6000 and gives "Sprite/Effect/Immunity/5600".
// A negative identifier matches no kind and gives an empty path.
template <class ID, size_t count> static std::string SpriteByKind(const Kind (&kinds)[count], ID id)
{
	std::string_view folder;
	for(const Kind &kind : kinds)
		if(kind.first <= static_cast<int>(id))
			folder = kind.folder;
	return folder.empty() ? "" : Sprite(folder, id);
}

std::string Global_ResourceLoader::LoadIcon(EffectID id)
{
	static constexpr Kind kinds[] = {{0, "Effect/Normal"},      {2000, "Effect/Weather"},  {3000, "Effect/Stamina"},
	                                 {5000, "Effect/Innate"},   {5500, "Effect/Immunity"}, {6000, "Effect/Cost"},
	                                 {9000, "Effect/Notice"},   {10000, "Effect/Outer"},   {11000, "Effect/OuterEvent"},
	                                 {40000, "Effect/OuterEtc"}};
	// This one effect has a fixed picture outside the folders by kind.
	return id == EffectID::방어도 ? "Sprite/Effect/Shield" : SpriteByKind(kinds, id);
}

std::string Global_ResourceLoader::LoadIcon(SkillID id)
{
	// Skill 7299 still lies in "Skill/S" and 7300 in "Skill/J", which goes on to 8999.
	static constexpr Kind kinds[] = {{0, "Skill/Players"},    {2000, "Skill/Artifacts"}, {3000, "Skill/Allies1"},
	                                 {4000, "Skill/Allies2"}, {5000, "Skill/Allies3"},   {6000, "Skill/Books"},
	                                 {7000, "Skill/S"},       {7300, "Skill/J"},         {9000, "Skill/Etc"}};
	return id == SkillID::Share_이동 ? "Sprite/Skill/Move" : SpriteByKind(kinds, id);
}

std::string Global_ResourceLoader::LoadIcon(ArtifactID id) { return Sprite("Artifact", id); }
std::string Global_ResourceLoader::LoadIcon(ConsumableID id) { return Sprite("Consumable", id); }
std::string Global_ResourceLoader::LoadIcon(CurrencyType type, bool nativeSize)
{
	return Sprite(nativeSize ? "Currency/NativeSize" : "Currency", type);
}
std::string Global_ResourceLoader::LoadIcon(TileType type) { return Sprite("Tile", type); }

std::string Global_ResourceLoader::LoadIcon(AllyFavorability favorability)
{
	using enum AllyFavorability;
	// Borrows the pictures of effects, and the three 노예 states share one. Without a default, a
	// compiler can warn when a new enumerator has no case. 일반 has no icon and ends at the empty
	// path.
	switch(favorability) {
	case 노예_해방거절:
	case 노예_굴복:
	case 노예_구매:
		return LoadIcon(EffectID::노예);
	case 유대감:
		return LoadIcon(EffectID::유대감);
	case 전우애:
		return LoadIcon(EffectID::전우애);
	case 맹우:
		return LoadIcon(EffectID::맹우);
	case 계약관계:
		return LoadIcon(EffectID::계약);
	case 일반:
		break;
	}
	return "";
}

std::string Global_ResourceLoader::LoadIcon_Shop(std::string_view itemKey) { return Sprite("CashShop", itemKey); }

std::string Global_ResourceLoader::LoadIcon_Skin(std::string_view skinKey)
{
	// Skin numbers and shop keys follow no common formula, so each skin needs its own entry: 201
	// leads to "Sprite/CashShop/SHOP_SKIN_0009". A number that isn't listed gives an empty path.
	static constexpr std::pair<int, std::string_view> icons[] = {
	    {0, "SHOP_SKIN_0000"},     {1, "SHOP_SKIN_0005"},     {100, "SHOP_SKIN_0001"},   {101, "SHOP_SKIN_0006"},
	    {200, "SHOP_SKIN_0002"},   {201, "SHOP_SKIN_0009"},   {300, "SHOP_SKIN_0003"},   {301, "SHOP_SKIN_0013"},
	    {400, "SHOP_SKIN_0004"},   {401, "SHOP_SKIN_0011"},   {500, "SHOP_SKIN_1004"},   {501, "SHOP_SKIN_0007"},
	    {600, "SHOP_SKIN_1007"},   {1000, "SHOP_SKIN_0008"},  {1200, "SHOP_SKIN_0010"},  {1300, "SHOP_SKIN_0014"},
	    {1500, "SHOP_SKIN_0012"},  {10000, "SHOP_SKIN_1001"}, {10001, "SHOP_SKIN_1010"}, {20000, "SHOP_SKIN_1002"},
	    {20001, "SHOP_SKIN_1011"}, {30000, "SHOP_SKIN_1003"}, {30001, "SHOP_SKIN_1012"}, {40000, "SHOP_SKIN_1005"},
	    {50000, "SHOP_SKIN_1006"}, {60000, "SHOP_SKIN_1013"}, {70000, "SHOP_SKIN_1009"}};
	const int skin = Key::ExtractIndex(skinKey);
	for(const auto &[number, icon] : icons)
		if(number == skin)
			return LoadIcon_Shop(icon);
	return "";
}

std::string Global_ResourceLoader::LoadIcon_ProfileIcon(std::string_view profileKey)
{
	// The part before the first underscore, or the whole key when it has none. Comparing the whole
	// part keeps FRAMEEFFECT apart from FRAME.
	const std::string_view kind = profileKey.substr(0, profileKey.find('_'));
	const int number = Key::ExtractIndex(profileKey);
	if(kind == "FRAME")
		return Sprite("Profile/Frame", number);
	if(kind == "ICON")
		return Sprite("Profile/Icon", number);
	if(kind == "FRAMEEFFECT")
		return Sprite("Profile/FrameEffect", number);
	// An unknown kind is an error here, while LoadIcon_InventoryItem answers it with an empty
	// path.
	throw TarselException("여기까지 오면 안됨");
}

std::string Global_ResourceLoader::LoadIcon_InventoryItem(std::string_view itemKey)
{
	const std::string_view kind = itemKey.substr(0, itemKey.find('_'));
	// The type given to GetID picks the LoadIcon overload, and with it the folder.
	if(kind == "ARTIFACT")
		return LoadIcon(Key::GetID<ArtifactID>(itemKey));
	if(kind == "CONSUMABLE")
		return LoadIcon(Key::GetID<ConsumableID>(itemKey));
	// Lets through just the kinds that LoadIcon_ProfileIcon knows, so its exception can't come
	// from this call.
	if(kind == "ICON" || kind == "FRAME" || kind == "FRAMEEFFECT")
		return LoadIcon_ProfileIcon(itemKey);
	if(kind == "SKIN")
		return LoadIcon_Skin(itemKey);
	// System items use their full key as the name of the picture, not a number.
	return kind == "SYSTEM" ? LoadIcon_Shop(itemKey) : "";
}

std::string Global_ResourceLoader::LoadIcon_Attendance(std::string_view item) { return Sprite("Attendance", item); }
std::string Global_ResourceLoader::LoadIcon_Badge(CharacterID id) { return Sprite("Character/Badge", id); }
std::string Global_ResourceLoader::LoadCharacterIcon(CharacterID id, std::string_view look, bool isFoe)
{
	// Being a foe counts before the identifier: 1200 gets the ring of a friend, but that of a foe
	// when isFoe is set. A look that is given replaces the character's name in the path.
	const std::string ring = isFoe ? "Face/Foe/" : static_cast<int>(id) < 1000 ? "Face/Hero/" : "Face/Friend/";
	return ring + (look.empty() ? NameOrNumber(id) : std::string(look));
}
std::string Global_ResourceLoader::LoadAchievementIcon(int grade) { return Sprite("Achievement", grade); }
std::string Global_ResourceLoader::LoadDice(int value) { return Sprite("Dice", value); }
std::string Global_ResourceLoader::LoadRandomEventCutScene(int eventID)
{
	const std::string path = Sprite("RandomEvent", eventID);
	return engine::HasPicture(path) ? path : Sprite("RandomEvent", "default");
}

// Can be replaced to tell which skin a character wears; until then everyone wears the default.
// SkinName calls it unchecked, so it must never be null.
int (*Global_ResourceLoader::currentSkin)(CharacterID) = [](CharacterID) { return CONST::SKIN_DEFAULT_UNIQUENUM; };

std::string Global_ResourceLoader::SkinName(CharacterID id, std::optional<int> skin)
{
	// A skin that is passed in counts even when it is the default one; only a missing value asks
	// currentSkin.
	const int number = skin ? *skin : currentSkin(id);
	const std::string name = NameOrNumber(id);
	// The default skin has no suffix; any other number n gives the name with "_n" behind it.
	return number == CONST::SKIN_DEFAULT_UNIQUENUM ? name : name + '_' + std::to_string(number);
}

engine::Object &Global_ResourceLoader::Load(std::string_view folder, std::string_view name, Object *parent)
{
	return engine::Instantiate(std::string(folder) + std::string(name), parent);
}

engine::Object &Global_ResourceLoader::LoadWorldCharacterGraphic(CharacterID id)
{
	const std::string own = "Character/World/" + SkinName(id);
	return engine::Instantiate(engine::HasTemplate(own) ? own : "Character/World/Hero");
}
engine::Object &Global_ResourceLoader::LoadCharacterGraphic(CharacterID id, Object *parent, std::optional<int> skin)
{
	// Tries the template of the skin, then that of the character, and ends at the shared "Figure",
	// so the caller always asks for some object.
	for(const std::string &name : {SkinName(id, skin), NameOrNumber(id)}) // most clothes change nothing but the picture
		if(engine::HasTemplate("Character/" + name))
			return engine::Instantiate("Character/" + name, parent);
	return engine::Instantiate("Figure", parent);
}
engine::Object *Global_ResourceLoader::LoadCharacterPortraitObject(CharacterID id, Object *parent,
                                                                   std::optional<int> skin)
{
	const std::string own = "Portrait/" + SkinName(id, skin);
	const std::string path = engine::HasTemplate(own) ? own : "Portrait/" + NameOrNumber(id);
	// With neither a portrait for the skin nor one for the character the result is null, which
	// callers have to expect.
	if(!engine::HasTemplate(path))
		return nullptr;
	engine::Object &portrait = engine::Instantiate(path, parent);
	// Sets the picture of the skin even on the character's general template, which would otherwise
	// show its own.
	if(auto *picture = portrait.Get<engine::Image>()) // most clothes change nothing else
		picture->SetPicture(own);
	return &portrait;
}
engine::Object &Global_ResourceLoader::LoadSylph(Object *parent) { return Load("Character/Special/", "Sylph", parent); }

static std::string FloorMapPath(int floor, int variation)
{
	return "FloorMap/" + std::to_string(floor) + '_' + std::to_string(variation);
}
engine::Object &Global_ResourceLoader::LoadFloorMap(int floor, int variation)
{
	return engine::Instantiate(FloorMapPath(floor, variation));
}
int Global_ResourceLoader::FloorMapVariationCount(int floor)
{
	// Variation 0 is counted without a test, so the result is at least 1. Counting stops at the
	// first gap: with 3_1 and 3_2 but no 3_3, floor 3 has three variations, 0 to 2.
	int count = 1;
	while(engine::HasTemplate(FloorMapPath(floor, count)))
		++count;
	return count;
}

engine::Object &Global_ResourceLoader::LoadCombatHUD(Object *parent) { return Load("UI/", "CombatHUD", parent); }
engine::Object &Global_ResourceLoader::LoadArtifactUI(ArtifactID id, Object *parent)
{
	const std::string number = std::to_string(static_cast<int>(id));
	// An artifact without a template of its own number gets the common one.
	return Load("Artifact/", engine::HasTemplate("Artifact/" + number) ? number : "Template", parent);
}

engine::Object &Global_ResourceLoader::LoadAllySkillTreeGrid(Object *parent)
{
	return Load("UI/SKillTree/", "Ally", parent);
}

static std::string HeroLine(CharacterID id)
{
	static constexpr const char *heroes[] = {"Scarlett", "Jade", "Iris"};
	// Ten identifiers belong to each hero: 0 to 9 are Scarlett, 10 to 19 Jade and 20 to 29 Iris.
	// From 30 on it throws, before the array is read out of bounds.
	const int line = static_cast<int>(id) / 10;
	if(line < 0 || line > 2)
		throw TarselException("여기까지 오면 안됨");
	return heroes[line];
}
engine::Object &Global_ResourceLoader::LoadDefaultSkillTreeGrid(CharacterID id, Object *parent)
{
	const std::string hero = HeroLine(id);
	// Identifier 12 gives "UI/SKillTree/Jade/Jade_Default", one grid for the whole line.
	return Load("UI/SKillTree/", hero + '/' + hero + "_Default", parent);
}
engine::Object &Global_ResourceLoader::LoadSkillTreeGrid(CharacterID id, Object *parent)
{
	// Lies in the folder of the hero's line, but under the character's own name, so each
	// identifier can have its own grid.
	return Load("UI/SKillTree/", HeroLine(id) + '/' + NameOrNumber(id), parent);
}
