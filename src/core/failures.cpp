/*
 * Both constructors build a log message from the id through NameOrNumber and keep the raw id, and
 * for an effect the owner pointer, so a catcher needn't parse the text.
 */
#include "core/failures.h"

#include "core/enum_names.h"
#include "core/ids/effect_id.h"
#include "core/ids/skill_id.h"

SkillNotFoundException::SkillNotFoundException(SkillID skillID)
    : TarselNotImplementedException("스킬트리에서 스킬 " + NameOrNumber(skillID) + "을 찾을 수 없음"), _refID(skillID)
{
}

EffectNotExistInListException::EffectNotExistInListException(const Data_Character *owner, const std::string &ownerName,
                                                             EffectID effectID)
    : InWorldException(ownerName + "에게서 효과 " + NameOrNumber(effectID) + "을 찾을 수 없음"), _refOwner(owner),
      _refID(effectID)
{
}
