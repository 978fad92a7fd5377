/*
 * Holds the tree of hero classes as one table and answers questions about it by searching the
 * rows. Each row names just the class before it: the way back follows these links, and the ways
 * forward are the rows that point to a class. Nothing changes the table once it is built, so
 * pointers into it may be kept.
 */
#include "campaign/hero_classes.h"

#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/skill_id.h"

#include <algorithm>

using enum SkillID;
// Each row needs an id of its own and stands behind the row it grows out of. Fields must be named
// in the order in which HeroClass declares them; one left out stays empty. An upgrade can replace
// a skill from two steps back, as Warrior_포식 becomes Reaper_영혼강탈. The same skill can also turn
// into different ones: Warrior_전력방어 becomes Knight_철통방어 or Lancer_방세전환, so a replacement has to be
// looked up in the row of the class in question.
static const HeroClass classes[] = {
    {.id = CharacterID::Scarlett_Warrior,
     .skills = {Share_이동, {Share_치명타, Share_데들리}, {Warrior_공격, Warrior_포식}},
     .known = {Warrior_공격, Warrior_방어, Warrior_더블슬래시}},
    {.id = CharacterID::Scarlett_Knight,
     .before = CharacterID::Scarlett_Warrior,
     .artifact = ArtifactID::수호의방패,
     .skills = {{Knight_철통방어, Knight_거인사냥}},
     .upgrades = {{Warrior_전력방어, Knight_철통방어},
                  {Warrior_카운터디펜스, Knight_요새화},
                  {Warrior_약점노리기, Knight_단호한응징}}},
    {.id = CharacterID::Scarlett_Lancer,
     .before = CharacterID::Scarlett_Warrior,
     .artifact = ArtifactID::스파이럴랜스,
     .skills = {{Lancer_급소찌르기, Lancer_혼신의일격}},
     .upgrades = {{Warrior_약점노리기, Lancer_급소찌르기},
                  {Warrior_카운터디펜스, Lancer_경계태세},
                  {Warrior_전력방어, Lancer_방세전환}}},
    {.id = CharacterID::Scarlett_Paladin,
     .before = CharacterID::Scarlett_Knight,
     .artifact = ArtifactID::라스트리의성표,
     .skills =
         {{Paladin_신성보호, Paladin_크루세이드}, Paladin_축복, Paladin_고행자, {Paladin_생명활성, Paladin_홀리나이트}},
     .upgrades = {{Knight_포인트가드, Paladin_신성보호},
                  {Knight_거인사냥, Paladin_신의징벌},
                  {Knight_타워실드, Paladin_홀리실드},
                  {Knight_티탄즈배리어, Paladin_홀리배리어}}},
    {.id = CharacterID::Scarlett_ArchKnight,
     .before = CharacterID::Scarlett_Knight,
     .artifact = ArtifactID::육중한대검,
     .skills = {{ArchKnight_전광석화, ArchKnight_그레이트월},
                ArchKnight_연격,
                ArchKnight_무거운일격,
                {ArchKnight_소드마스터, ArchKnight_에고소드}},
     .upgrades = {{Knight_단호한응징, ArchKnight_전광석화},
                  {Knight_거인사냥, ArchKnight_체크메이트},
                  {Knight_타워실드, ArchKnight_대검방어술},
                  {Knight_티탄즈배리어, ArchKnight_그레이트월}}},
    {.id = CharacterID::Scarlett_Reaper,
     .before = CharacterID::Scarlett_Lancer,
     .artifact = ArtifactID::운명의랜턴,
     .skills = {{Reaper_영혼강탈, Reaper_불멸자}},
     .upgrades = {{Warrior_포식, Reaper_영혼강탈},
                  {Lancer_사우전드드롭스, Reaper_죽음의저주},
                  {Lancer_아크로배틱, Reaper_에테르},
                  {Lancer_혼신의일격, Reaper_소울스트라이크}}},
    {.id = CharacterID::Scarlett_Berserker,
     .before = CharacterID::Scarlett_Lancer,
     .artifact = ArtifactID::분노의쌍도끼,
     .skills = {{Berserker_페이탈블로우, Berserker_라스트발키리아}},
     .upgrades = {{Lancer_전진찌르기, Berserker_페이탈블로우},
                  {Lancer_사우전드드롭스, Berserker_블러디드롭스},
                  {Lancer_아크로배틱, Berserker_아드레날린},
                  {Lancer_혼신의일격, Berserker_최후의일격}}},
    {.id = CharacterID::Jade_Mage,
     .skills = {Share_이동,
                {Share_치명타, Share_데들리},
                {Mage_공격, Mage_매직미사일},
                Mage_가속,
                {Mage_파이어볼, Mage_텔레포트}},
     .known = {Mage_공격, Mage_마나집중, Mage_매직미사일, Mage_가속}},
    {.id = CharacterID::Jade_Sorcerer,
     .before = CharacterID::Jade_Mage,
     .artifact = ArtifactID::수정구,
     .skills = {{Sorcerer_인페르노, Sorcerer_플래시}, Sorcerer_파이어애로우, {Sorcerer_화염전이, Sorcerer_스톤스킨}},
     .upgrades = {{Mage_파이어볼, Sorcerer_인페르노},
                  {Mage_가속, Sorcerer_증폭},
                  {Mage_블링크, Sorcerer_플래시},
                  {Mage_파이어애로우, Sorcerer_파이어애로우}}},
    {.id = CharacterID::Jade_Magister,
     .before = CharacterID::Jade_Mage,
     .artifact = ArtifactID::마도서,
     .skills = {{Magister_파이어버스트, Magister_미러이미지}, {Magister_이중영창, Magister_지식의보고}},
     .upgrades = {{Mage_파이어볼, Magister_파이어버스트},
                  {Mage_가속, Magister_마나공급},
                  {Mage_블링크, Magister_미러이미지}}},
    {.id = CharacterID::Jade_ArchMage,
     .before = CharacterID::Jade_Sorcerer,
     .artifact = ArtifactID::현자의로브,
     .skills = {{ArchMage_메가플레어, ArchMage_궁니르}, {ArchMage_증폭마법진, ArchMage_타임스톱}},
     .upgrades = {{Sorcerer_익스플로전, ArchMage_메가플레어},
                  {Sorcerer_템페스트, ArchMage_디스트럭션},
                  {Sorcerer_아이스스톰, ArchMage_영구동토},
                  {Sorcerer_썬더, ArchMage_궁니르}}},
    {.id = CharacterID::Jade_Druid,
     .before = CharacterID::Jade_Sorcerer,
     .artifact = ArtifactID::세계수의잎,
     .skills = {{Druid_생츄어리, Druid_천벌}, {Druid_송곳뿌리, Druid_알프헤임}},
     .upgrades = {{Mage_힐링필드, Druid_생츄어리},
                  {Sorcerer_템페스트, Druid_스톰레이지},
                  {Sorcerer_아이스스톰, Druid_아이스에이지},
                  {Sorcerer_썬더, Druid_천벌}}},
    {.id = CharacterID::Jade_Warlock,
     .before = CharacterID::Jade_Magister,
     .artifact = ArtifactID::어둠의징표,
     .skills = {{Warlock_부당계약, Warlock_죽음의향연}, {Warlock_다크스피어, Warlock_역천의비술}},
     .upgrades = {{Magister_결속, Warlock_부당계약},
                  {Magister_페인버스트, Warlock_디스페어},
                  {Magister_비책전개, Warlock_죽음의향연},
                  {Magister_골렘강화_알파, Warlock_골렘개조}}},
    {.id = CharacterID::Jade_Summoner,
     .before = CharacterID::Jade_Magister,
     .artifact = ArtifactID::마나제어장치,
     .skills = {Summoner_긴급전송,
                Summoner_집중포화,
                Summoner_최고출력전개,
                Summoner_구조개선,
                {Summoner_골렘소환_베타, Summoner_모듈_강습}},
     .upgrades = {{Mage_텔레포트, Summoner_긴급전송},
                  {Magister_페인버스트, Summoner_집중포화},
                  {Magister_비책전개, Summoner_최고출력전개},
                  {Magister_골렘강화_알파, Summoner_구조개선}}},
    {.id = CharacterID::Iris_Ranger,
     .skills = {Share_이동, {Share_치명타, Share_데들리}, {Ranger_공격, Ranger_손쉬운사냥}},
     .known = {Ranger_공격, Ranger_방어, Ranger_트리플샷}},
    {.id = CharacterID::Iris_Hunter,
     .before = CharacterID::Iris_Ranger,
     .artifact = ArtifactID::사냥꾼의활,
     .skills = {{Hunter_윈드러너, Hunter_지원사격},
                {Hunter_그래플링, Hunter_절단화살},
                Hunter_함정설계,
                Hunter_생존본능,
                {Hunter_덩굴화살, Hunter_사냥시작}},
     .upgrades = {{Ranger_위기탈출, Hunter_윈드러너},
                  {Ranger_정령의노래, Hunter_숲의노래},
                  {Ranger_손쉬운사냥, Hunter_지원사격}}},
    {.id = CharacterID::Iris_Engineer,
     .before = CharacterID::Iris_Ranger,
     .artifact = ArtifactID::마나변환장치,
     .skills = {{Engineer_긴급탈출, Engineer_합성추출물}, {Engineer_엔트로피역전, Engineer_파이널샷}},
     .upgrades = {{Ranger_위기탈출, Engineer_긴급탈출},
                  {Ranger_저격, Engineer_프리즘스트라이크},
                  {Ranger_신경독, Engineer_합성추출물}}},
};

// The span looks at the table itself and copies nothing. The rows hold vectors and are built at
// start-up, so a static object in another source file can't count on them while it is being set up
// itself.
std::span<const HeroClass> HeroClass::All() { return classes; }

const HeroClass *HeroClass::Find(CharacterID id)
{
	// Compares the id of each row and stops at the first match, so a second row with the same id
	// would never be found.
	const auto found = std::ranges::find(classes, id, &HeroClass::id);
	// The table is a plain array, so the iterator is already a pointer to the row. It belongs to
	// the table, and callers must not delete it.
	return found == std::end(classes) ? nullptr : found;
}

// Walks back from the class to its root. Scarlett_Paladin leads to Scarlett_Knight and then
// Scarlett_Warrior, so the result is Warrior, Knight, Paladin. A hero's first class gives just
// itself, and an id without a row gives an empty list.
std::vector<CharacterID> HeroClass::WayTo(CharacterID id)
{
	std::vector<CharacterID> way;
	// Each step goes in at the front, which turns the walk back into the order of growth. The test
	// of before keeps an empty optional from being read and ends the walk at a first class. Rows
	// that named each other in a circle would keep it going forever, so the links must lead to a
	// root.
	for(const HeroClass *each = Find(id); each; each = each->before ? Find(*each->before) : nullptr)
		way.insert(way.begin(), each->id);
	return way;
}

// Gives the direct steps only, in the order of the table: Scarlett_Warrior gives Scarlett_Knight
// and Scarlett_Lancer, but not Scarlett_Paladin, which comes after Knight. A class at the end of
// its branch gives an empty list, and so does an unknown id.
std::vector<CharacterID> HeroClass::After(CharacterID id)
{
	std::vector<CharacterID> next;
	// An optional without a value equals no id, so first classes drop out here without a test of
	// their own.
	for(const HeroClass &each : classes)
		if(each.before == id)
			next.push_back(each.id);
	return next;
}
