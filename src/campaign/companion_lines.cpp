/*
 * Answers who follows whom in a line of companions, from one constant table. Of finds the row that
 * holds a character, StageOf and At translate between a character and its stage in that row, and
 * After joins these two to find the next promotion. A character outside the table is no failure:
 * it gets null, stage 0, itself, or no successor. Nothing here changes at run time, so the answers
 * depend on the table alone.
 */
#include "campaign/companion_lines.h"

#include "core/ids/character_id.h"
#include "core/ids/skill_id.h"

#include <algorithm>

using enum SkillID;
// Each row gives the stages from lowest to highest, the skills of the line, and one list of base
// skills per stage, so the first and the last part must have the same length. A later list names
// only what that stage adds: the second stage of the first row adds Halfrin_암살 alone. A character
// may stand in one row only, since the search stops at the first match.
static const CompanionLine lines[] = {
    {{CharacterID::Halfrin_SlowHand, CharacterID::Halfrin_Theif, CharacterID::Halfrin_Shadow},
     {Share_이동,
      Halfrin_기척숨기기,
      {Halfrin_공격, Halfrin_방어},
      {Halfrin_독바르기, Halfrin_그림자탈주},
      {Halfrin_독살, Halfrin_기회주의자}},
     {{Share_이동, Halfrin_기척숨기기, Halfrin_공격, Halfrin_방어, Halfrin_독바르기, Halfrin_단검던지기},
      {Halfrin_암살},
      {Halfrin_그림자탈주}}},
    {{CharacterID::Elf_Wanderer, CharacterID::Elf_Pilgrim, CharacterID::Elf_Elder},
     {Share_이동, Elf_인내하는자, {Elf_공격, Elf_방어}, {Elf_자연의보호, Elf_한계돌파}, {Elf_가호, Elf_인탱글}},
     {{Share_이동, Elf_인내하는자, Elf_공격, Elf_방어, Elf_자연의보호, Elf_치유의손길},
      {Elf_바람의격노},
      {Elf_한계돌파}}},
    {{CharacterID::Drokan_Servant, CharacterID::Drokan_Blacksmith, CharacterID::Drokan_Master},
     {Share_이동,
      Drokan_탈피,
      {Drokan_공격, Drokan_방어},
      {Drokan_인상찌푸리기, Drokan_투혼},
      {Drokan_기합, Drokan_룬새기기}},
     {{Share_이동, Drokan_탈피, Drokan_공격, Drokan_방어, Drokan_마그마스킨, Drokan_인상찌푸리기},
      {Drokan_철판덧대기},
      {Drokan_투혼}}},
    {{CharacterID::Zheral_Layman, CharacterID::Zheral_Priest, CharacterID::Zheral_Bishop},
     {Share_이동,
      Zheral_즈랄의가르침,
      Zheral_공격,
      {Zheral_피묻은기도, Zheral_자폭},
      {Zheral_찢어발기기, Zheral_함께일때우린강하다}},
     {{Share_이동, Zheral_즈랄의가르침, Zheral_공격, Zheral_피묻은기도, Zheral_살점찢기},
      {Zheral_산제물선포},
      {Zheral_자폭}}},
    {{CharacterID::Slave_Chaser, CharacterID::Slave_Merchant, CharacterID::Slave_Master},
     {Share_이동,
      Slave_포박술,
      {Slave_공격, Slave_방어},
      {Slave_기절시키기, Slave_사냥개풀기},
      {Slave_고함, Slave_수적우세}},
     {{Share_이동, Slave_포박술, Slave_공격, Slave_방어, Slave_기절시키기, Slave_사슬당기기},
      {Slave_목표지목},
      {Slave_사냥개풀기}}},
    {{CharacterID::ArchAngel},
     {Share_이동,
      Angel_이계의존재,
      {ArchAngel_공격, ArchAngel_디바인소드},
      {ArchAngel_천상의사도, ArchAngel_천상의분노}},
     {{Share_이동, Angel_이계의존재, ArchAngel_공격, ArchAngel_디바인소드}}},
    {{CharacterID::ChaosAngel},
     {Share_이동,
      Angel_이계의존재,
      {ChaosAngel_공격, ChaosAngel_카오스퍼니쉬먼트},
      {ChaosAngel_지저의사도, ChaosAngel_지저의분노}},
     {{Share_이동, Angel_이계의존재, ChaosAngel_공격, ChaosAngel_카오스퍼니쉬먼트}}},
    {{CharacterID::Maid, CharacterID::ChiefMaid},
     {Share_이동,
      Maid_시종,
      {Maid_가방휘두르기, Maid_방어},
      {ChiefMaid_시종장, ChiefMaid_침착함},
      {ChiefMaid_노련한가방휘두르기, ChiefMaid_노련한방어},
      Maid_비상품꺼내기,
      ChiefMaid_메이드장의부름,
      {Maid_관찰력, Maid_펜은칼보다강하다}},
     {{Share_이동, Maid_시종, Maid_가방휘두르기, Maid_방어, Maid_비상품꺼내기},
      {ChiefMaid_시종장, ChiefMaid_침착함, ChiefMaid_노련한가방휘두르기, ChiefMaid_노련한방어,
       ChiefMaid_메이드장의부름}}},
    {{CharacterID::Zheral_Archon},
     {Share_이동,
      Zheral_즈랄의가르침,
      ZheralArchon_깨달은자,
      {ZheralArchon_집정관의기도, ZheralArchon_피의교리},
      {ZheralArchon_수혈, ZheralArchon_블러드마스터리}},
     {{Share_이동, Zheral_즈랄의가르침, ZheralArchon_깨달은자, ZheralArchon_집정관의기도, ZheralArchon_피의강타,
       ZheralArchon_자기희생, ZheralArchon_피의교리}}},
    {{CharacterID::Feline_Private, CharacterID::Feline_Mercenary, CharacterID::Feline_Leader},
     {Share_이동, {Feline_노련한용병, Feline_명사수}, {Feline_공격, Feline_날렵한화살}},
     {{Share_이동, Feline_노련한용병, Feline_명사수, Feline_공격, Feline_방어, Feline_멀티샷, Feline_전술재장전},
      {Feline_파쇄살},
      {Feline_숨통끊기}}},
};

// The pointer leads into the constant table, so it stays valid while the program runs, and the
// caller doesn't own it.
const CompanionLine *CompanionLine::Of(CharacterID id)
{
	const auto found = std::ranges::find_if(
	    lines, [id](const CompanionLine &line) { return std::ranges::count(line.stages, id) > 0; });
	return found == std::end(lines) ? nullptr : found;
}

int CompanionLine::StageOf(CharacterID id)
{
	// The place in the row counts from 0 and the stage from 1: Elf_Pilgrim is at index 1 and so
	// has stage 2.
	const CompanionLine *line = Of(id);
	return line ? static_cast<int>(std::ranges::find(line->stages, id) - line->stages.begin()) + 1 : 0;
}

CharacterID CompanionLine::At(CharacterID member, int stage)
{
	// A stage outside the line is pulled to its nearest end: stage 3 of Maid gives ChiefMaid, as
	// that line has two, and stage 0 gives Maid. Every row needs at least one stage, because clamp
	// may not be given an upper bound below its lower one.
	const CompanionLine *line = Of(member);
	return line ? line->stages[std::clamp(stage, 1, static_cast<int>(line->stages.size())) - 1] : member;
}

std::optional<CharacterID> CompanionLine::After(CharacterID id)
{
	// Both cases without a successor show as the same id coming back. ArchAngel asks for stage 2
	// and is held at 1; a character outside the lines asks for stage 1 and gets itself.
	// Halfrin_SlowHand asks for stage 2 and gets Halfrin_Theif.
	const CharacterID next = At(id, StageOf(id) + 1);
	return next == id ? std::nullopt : std::optional(next);
}
