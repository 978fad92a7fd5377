// All skill books, by who can read them. What they teach stands in skills/books/.
#include "core/constants.h"
#include "items/skill_book.h"

using enum ConsumableID;
using enum 스킬북적성;

// The second argument decides who can read: 공통 is open to everybody, the others go by the table of
// readers. A new book needs a line here and a skill numbered 5000 above it.
static const ConsumableRow rows[] = {
    Book(스킬북_활력의문신, 공통),   Book(스킬북_거인의힘, 공통),     Book(스킬북_가시외피, 공통),
    Book(스킬북_바람의길, 공통),     Book(스킬북_환류, 공통),         Book(스킬북_카운터플레이, 공통),
    Book(스킬북_전술적재배치, 공통), Book(스킬북_치명적한수, 공통),   Book(스킬북_면역력, 공통),
    Book(스킬북_철인, 공통),         Book(스킬북_치명적연쇄, 공통),   Book(스킬북_원기왕성, 공통),
    Book(스킬북_라이트닝소드, 근접), Book(스킬북_마그마스피어, 근접), Book(스킬북_유술, 근접),
    Book(스킬북_독성격류, 근접),     Book(스킬북_태클, 근접),         Book(스킬북_공명, 마법),
    Book(스킬북_스크롤복제, 마법),   Book(스킬북_마법각성, 마법),     Book(스킬북_스파크, 마법),
    Book(스킬북_오버차지, 마법),     Book(스킬북_자연의파동, 자연),   Book(스킬북_성장의파도, 자연),
    Book(스킬북_정령강타, 자연),     Book(스킬북_정화, 자연),         Book(스킬북_자연의정기, 자연),
    Book(스킬북_차원균열, 어둠),     Book(스킬북_블러드크러쉬, 어둠), Book(스킬북_파멸의일격, 어둠),
    Book(스킬북_그로기임팩트, 타락), Book(스킬북_속사, 원거리),       Book(스킬북_다크피스톨, 원거리),
    Book(스킬북_야수화, 야만),       Book(스킬북_피의노래, 야만),     Book(스킬북_폭풍연타, 투지),
    Book(스킬북_파동권, 투지),       Book(스킬북_헤비크러쉬, 투지),   Book(스킬북_날카로운일격, 기교),
    Book(스킬북_곡예, 기교),         Book(스킬북_포션연성, 지혜),     Book(스킬북_인버전, 지혜),
    Book(스킬북_담금질, 의지),       Book(스킬북_결의, 의지),         Book(스킬북_배수의진, 의지),
    Book(스킬북_고립된표적, 은밀),   Book(스킬북_경량화, 은밀),       Book(스킬북_그림자춤, 은밀),
    Book(스킬북_집념, 수호),         Book(스킬북_제물의식, 영혼),     Book(스킬북_영혼흡수, 영혼),
    Book(스킬북_강제수복, 마나),     Book(스킬북_페더라이트, 마나),   Book(스킬북_불의격노, 마나),
    Book(스킬북_마력흡수, 마나),     Book(스킬북_원소학, 원소),       Book(스킬북_서리칼날, 원소),
    Book(스킬북_프로즌하트, 원소),   Book(스킬북_파이로클라즘, 고위),
};
// Must follow the table, which is filled when the program starts and not at compile time.
static const Members<ConsumableRow> added(rows);

static ConsumableRow Blank(ConsumableID id, 스킬북적성 suits) // there is nothing to learn from it
{
	// Starts from a full book and takes away, so the talent, aims and kind remain. As the talent
	// is still set, SkillBook::Taught goes on naming a skill number for it.
	ConsumableRow book = Book(id, suits);
	book.onWorld = nullptr;
	book.onCombat = nullptr;
	// Replaces the usual refusal altogether: neither the scene nor the party is asked, and the
	// answer is the same everywhere.
	book.refusal = [](const Consumable &) { return CONSTKEY::MSG_소모품사용불가; };
	return book;
}
// A table apart from the one above, because these rows are altered after they are built. To make
// one of them readable, move it up there as a plain Book.
static const ConsumableRow blankRows[] = {Blank(스킬북_각성, 공통), Blank(스킬북_골렘소환_엡실론, 마법),
                                          Blank(스킬북_가호, 신성)};
static const Members<ConsumableRow> addedBlank(blankRows);
