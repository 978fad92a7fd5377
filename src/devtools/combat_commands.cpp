// Commands of a fight. Targets are A1 to A3 for the party and E1 to E3 for the others, from the front.
#include "characters/active_entity.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/ids/ending_type.h"
#include "core/ui_event_id.h"
#include "devtools/console.h"
#include "run/combat.h"
#include "story/endings.h"

namespace Datas = Master_Combat::Datas;

// Never returns null: a malformed token, an unknown place and an empty one all throw, so the
// handlers use the result unchecked. "E2" gives the enemy side and '2' - '1' = 1, the second
// place.
static Data_Character *GetTargetCharacter(const std::string &token)
{
	if(token.size() != 2)
		throw TarselException("명령인수 형식이 맞지않음 : " + token);
	// Capitals are enough, as Tokens has raised the whole line: "e2" arrives as "E2". The size
	// check above makes both characters readable.
	if((token[0] != 'A' && token[0] != 'E') || token[1] < '1' || token[1] > '3')
		throw TarselException("타겟 캐릭터를 찾을 수 없음 : " + token);
	Data_Character *target =
	    Datas::GetIfAvailable(token[0] == 'A' ? CharacterSide::Ally : CharacterSide::Enemy, token[1] - '1');
	if(!target)
		throw TarselException("아무도 없는 자리 : " + token);
	return target;
}

// The step is a template argument because a CommandRow holds a plain function pointer, which can
// carry no extra value. "/HEAL A1 5" runs Heal with 5 on the first of the party. A bad target or
// number throws before anything is applied.
template <auto add> static bool Handle_Action(const Tokens &tokens)
{
	Data_Character *target = GetTargetCharacter(tokens.Word(1));
	add(ActiveEntity::Create(target), tokens.Number(2))->ApplyDataAndGraphic();
	return true;
}
using Node = ActiveEntity::Node;
// These four share one signature so that each fits Handle_Action. Negative amounts reach them
// unchanged.
static Node Damage(Node node, int amount) { return node->Add피해(amount); }
static Node Heal(Node node, int amount) { return node->Add회복(amount); }
static Node Defend(Node node, int amount) { return node->Add방어도(amount); }
static Node ChangeAP(Node node, int amount) { return node->AddAP변동(amount); }

// The effect is named by its number: "/E A1 3 2" gives effect 3 with an amount of 2.
static bool Handle_Effect(const Tokens &tokens)
{
	const auto effect = tokens.As<EffectID>(2);
	const int amount = tokens.Number(3);
	ActiveEntity::Create(GetTargetCharacter(tokens.Word(1)))->Add효과부여(effect, amount)->ApplyDataAndGraphic();
	return true;
}

static void KillEnemies()
{
	for(Data_Character *enemy : Datas::GetSameSideAvailable(CharacterSide::Enemy))
		enemy->ApplyCombatDead(false);
}

// Targets fall one by one as they are read. In "/KILL E1 X9" the first is dead before the second
// fails the line.
static bool Handle_Kill(const Tokens &tokens)
{
	if(tokens.Word(1) == "ALL")
		KillEnemies();
	else
		for(std::size_t i = 1; i < tokens.Count(); ++i)
			GetTargetCharacter(tokens.Word(i))->ApplyCombatDead(false);
	return true;
}

// The interpreter is cleared first, so the clearing cannot take away anything the deaths bring.
static bool Handle_Escape(const Tokens &)
{
	Global_GraphicInterpreter::Debug_ClearAll();
	KillEnemies();
	return true;
}

// An unknown word does not fail: it becomes EndingType::None and is sent too. Hero and numbers are
// fixed, since this command also works without a run.
static bool Handle_Ending(const Tokens &tokens)
{
	const std::string &code = tokens.Word(1);
	const EndingType ending = code == "SNO"   ? EndingType::Nothingness
	                          : code == "SNM" ? EndingType::Normal
	                          : code == "SMJ" ? EndingType::MeetJade
	                          : code == "SSN" ? EndingType::SadNormal
	                                          : EndingType::None;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_LoadEndingScene,
	                                   {ending, CharacterID::Scarlett_Warrior, 1, false}, nullptr);
	return true;
}

// Apart from "/ENDING" these need the combat scene, because their targets are looked up in
// Master_Combat.
static const CommandRow rows[] = {
    {"/ATTACK", Where::Combat, Handle_Action<Damage>}, {"/DAMAGE", Where::Combat, Handle_Action<Damage>},
    {"/HEAL", Where::Combat, Handle_Action<Heal>},     {"/DEFEND", Where::Combat, Handle_Action<Defend>},
    {"/AP", Where::Combat, Handle_Action<ChangeAP>},   {"/E", Where::Combat, Handle_Effect},
    {"/EFFECT", Where::Combat, Handle_Effect},         {"/KILL", Where::Combat, Handle_Kill},
    {"/ESCAPE", Where::Combat, Handle_Escape},         {"/ENDING", Where::Anywhere, Handle_Ending},
};
static const Members<CommandRow> added(rows);
