// Effects that do nothing themselves: skills, artifacts and the turns of characters look for them.
#include "effects/words.h"

// Registers effects that are mostly bare entries, an id with properties and a duration, for other
// code to ask about. 웅크림 alone has a rule: a hit that its carrier survives removes it whole,
// before its duration is up.
static void 웅크림(Effect &self)
{
	self.OnAtMe(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(self.Act()->Add효과제거(EffectID::웅크림), index);
	});
}

// PartOfLife<30> only supplies the number in the tooltip; that row has no rule.
static const EffectRow rows[] = {
    {EffectID::죽은척, 중첩가능 | 절대적, N턴후회수_진영턴시작},
    {EffectID::웅크림, 중첩가능 | 절대적, N턴후회수_진영턴시작, 웅크림},
    {EffectID::죄책감},
    {EffectID::무덤},
    {EffectID::이동불가, 중첩가능 | 부정적영향, N턴후회수_개별턴종료},
    {EffectID::격분, 절대적},
    {EffectID::파괴의운명, 절대적},
    {EffectID::수호의운명, 절대적},
    {EffectID::방랑의운명, 절대적},
    {EffectID::예언, 절대적},
    {EffectID::예언_파괴, 중첩가능 | 절대적, N턴후회수_개별턴시작},
    {EffectID::예언_수호, 중첩가능 | 절대적, N턴후회수_개별턴시작},
    {EffectID::예언_방랑, 중첩가능 | 절대적, N턴후회수_개별턴시작},
    {EffectID::고통, 중첩가능 | 절대적},
    {EffectID::빈틈감지, 중첩가능 | 절대적},
    {.id = EffectID::영원한흉터, .properties = 중첩가능 | 절대적, .tooltipValue = PartOfLife<30>},
    {EffectID::잠식, 부정적영향},
    {EffectID::정지장, 부정적영향 | 절대적},
};
static const Members<EffectRow> added(rows);
