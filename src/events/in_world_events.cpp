// The raisers that do more than raise one event: chains of stages, and those that leave a line in the log.
#include "events/in_world_events.h"

#include "core/enum_names.h"
#include "core/ids/character_side.h"
#include "core/ids/tile_type.h"
#include "engine/log.h"

// On the hot path the text is put together only when somebody reads it.
template <class Text> static void Info(Text text)
{
	// The callable runs at most once, before Info returns. With the log off it doesn't run, so it
	// must do nothing the game depends on.
	if(engine::InfoLogged())
		engine::Log(text());
}

void Bus::CallOn시간흐름(int 수치값)
{
	// Raised before the general stage, whose handlers so find effects already run down by the same
	// hours.
	on시간흐름_효과회수시점(수치값);
	on시간흐름(수치값);
}

// Both stages get the same 데들리확률정보체, so the second works on what the first left in it.
void Bus::CallOnCalc데들리(ActiveEntity *원인영향체, int dataIndex, DataEntity *데들리확률정보체)
{
	onCalc데들리_죽음거부(원인영향체, dataIndex, 데들리확률정보체);
	onCalc데들리(원인영향체, dataIndex, 데들리확률정보체);
}

void Bus::CallOn피해입힐예정(ActiveEntity *영향체, int dataIndex)
{
	on피해입힐예정(영향체, dataIndex);
	on피해입힐예정_빗나감체크(영향체, dataIndex);
}

// No stage is skipped, whatever an earlier one did: later handlers must look at the entity itself
// to learn that the damage was changed or cancelled.
void Bus::CallOn피해입을예정(ActiveEntity *영향체, int dataIndex)
{
	on피해입을예정_무적체크(영향체, dataIndex);
	on피해입을예정_보호체크(영향체, dataIndex);
	on피해입을예정(영향체, dataIndex);
	on피해입을예정_후순위(영향체, dataIndex);
}

// Keeps the four stages of CallOn피해입을예정 in the same order. Change both together, or the prediction
// drifts from the real hit.
void Bus::CallOnCalc피해입을예측(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable *means,
                                 DataEntity *damage)
{
	onCalc피해입을예측_무적체크(attacker, victim, means, damage);
	onCalc피해입을예측_보호체크(attacker, victim, means, damage);
	onCalc피해입을예측(attacker, victim, means, damage);
	onCalc피해입을예측_후순위(attacker, victim, means, damage);
}

void Bus::CallOn회복할예정(ActiveEntity *영향체, int dataIndex)
{
	on회복할예정(영향체, dataIndex);
	on회복할예정_후순위(영향체, dataIndex);
}

void Bus::CallOn방어도획득할예정(ActiveEntity *영향체, int dataIndex)
{
	on방어도획득할예정(영향체, dataIndex);
	// Refusal has to be settled before 획득확정됨, yet the two stages below are raised even after a
	// refusal.
	on방어도획득할예정_획득취소체크(영향체, dataIndex);
	on방어도획득할예정_획득확정됨(영향체, dataIndex);
	on방어도획득할예정_금강석(영향체, dataIndex);
}

void Bus::CallOn효과부여할예정(ActiveEntity *영향체, int dataIndex)
{
	on효과부여할예정_선처리(영향체, dataIndex);
	on효과부여할예정_선처리완료(영향체, dataIndex);
	on효과부여할예정(영향체, dataIndex);
	on효과부여할예정_일반면역(영향체, dataIndex);
	on효과부여할예정_처리완료(영향체, dataIndex);
	on효과부여할예정_처리완료완료(영향체, dataIndex);
}

// The stages share 사망여부: if the first sets it to 0, the other two still run and find that 0,
// unless a handler changes it again.
void Bus::CallOn사망할예정(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex, DataEntity *사망여부)
{
	on사망할예정_라스트발키리아(대상자, 원인영향체, dataIndex, 사망여부);
	on사망할예정(대상자, 원인영향체, dataIndex, 사망여부);
	on사망할예정_후순위(대상자, 원인영향체, dataIndex, 사망여부);
}

void Bus::CallOn스킬사용할예정_타겟체크(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟)
{
	on스킬사용할예정_당황체크(사용자, 스킬, 타겟);
	on스킬사용할예정_도발선체크(사용자, 스킬, 타겟);
	on스킬사용할예정_도발입찰(사용자, 스킬, 타겟);
	on스킬사용할예정_최종타겟판단(사용자, 스킬, 타겟);
}

void Bus::CallOn스킬사용할예정(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟)
{
	on스킬사용할예정_선처리(사용자, 스킬, 타겟);
	// Settles the target first, so that handlers of the next stage can act on the final one.
	CallOn스킬사용할예정_타겟체크(사용자, 스킬, 타겟);
	on스킬사용할예정(사용자, 스킬, 타겟);
}

void Bus::CallOn스킬사용(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟)
{
	on스킬사용(사용자, 스킬, 타겟);
	on스킬사용_처리완료(사용자, 스킬, 타겟);
}

void Bus::CallOn팀별턴시작(CharacterSide 대상팀)
{
	Info([=] {
		// Two literals can't be added, hence the std::string. A side other than Ally reads as the
		// enemy.
		return std::string("[Data]----------") + (대상팀 == CharacterSide::Ally ? "아군 팀" : "적군 팀") + "의 턴 시작";
	});
	on팀별턴시작_효과회수시점(대상팀);
	on팀별턴시작_타워실드(대상팀);
	on팀별턴시작(대상팀);
	on팀별턴시작_후처리(대상팀);
	on팀별턴시작_처리완료(대상팀);
	on팀별턴시작_튜토리얼용(대상팀);
}

void Bus::CallOn개별턴시작전처리(Data_Character *대상자)
{
	on개별턴시작전처리_캐릭터재배치시점(대상자);
	on개별턴시작전처리(대상자);
	on개별턴시작전처리_기력페널티부여시점(대상자);
}

void Bus::CallOn개별턴시작(Data_Character *대상자)
{
	Info([=] { return "[Data]-----" + TextOf(대상자) + "의 턴 시작"; });
	on개별턴시작_선처리시점(대상자);
	on개별턴시작_효과적용시점(대상자);
	on개별턴시작_효과회수시점(대상자);
	on개별턴시작_효과부여시점(대상자);
	on개별턴시작_효과처리완료시점(대상자);
	on개별턴시작_효과처리완료완료시점(대상자);
	on개별턴시작_효과처리완료완료완료시점(대상자);
	on개별턴시작_효과처리완료완료완료완료시점(대상자);
}

void Bus::CallOn개별턴종료(Data_Character *대상자)
{
	Info([=] { return "[Data]-----" + TextOf(대상자) + "의 턴 종료"; });
	on개별턴종료_효과적용전시점(대상자);
	// Acting comes before running down, so an effect with 1 turn left still acts before it drops
	// to 0. One given in the last stage escapes this turn's countdown.
	on개별턴종료_효과적용시점(대상자);
	on개별턴종료_효과회수시점(대상자);
	on개별턴종료_효과부여시점(대상자);
}

// Allies in places 0 and 2 and an enemy in place 0 give three 캐릭터초기화 calls, in that order; empty
// places are skipped.
void Bus::CallOn전투시작()
{
	Info([] { return "[Data]-----전투 시작"; });
	on전투시작전_외부효과부여();
	on전투시작전_외부효과부여_처리완료();
	// The places are read as they come: someone summoned meanwhile into a later place takes part.
	for(CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
		for(int place = 0; place < 3; ++place)
			if(Data_Character *character = GetCharacter(side, place))
				on전투시작전_캐릭터초기화(character);
	on전투시작전처리();
	on전투시작();
	on전투시작준비끝();
}

void Bus::CallOn전투종료()
{
	Info([] { return "[Data]-----전투 종료"; });
	on전투종료_대역퇴장();
	on전투종료_처리전();
	on전투종료();
	on전투종료_처리후();
}

void Bus::CallOn층진입(int 수치값)
{
	Info([] { return "[Data]-----층 진입"; });
	on층진입(수치값);
	on층진입_처리완료(수치값);
}

void Bus::CallOn데들리(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex, ActiveEntity *데들리)
{
	// Logged before the handlers run, so whatever they log stands below this line.
	Info([=] { return "[Data] " + TextOf(대상자) + "의 데들리 상태 돌입"; });
	on데들리(대상자, 원인영향체, dataIndex, 데들리);
}

void Bus::CallOn사망(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex)
{
	Info([=] { return "[Data] " + TextOf(대상자) + "의 사망"; });
	on사망(대상자, 원인영향체, dataIndex);
}

void Bus::CallOn월드사망(Data_Character *대상자)
{
	// The same text as in CallOn사망, so this line alone doesn't tell which death it was.
	Info([=] { return "[Data] " + TextOf(대상자) + "의 사망"; });
	on월드사망(대상자);
}

void Bus::CallOn도망(Data_Character *대상자)
{
	Info([=] { return "[Data] " + TextOf(대상자) + "의 도망"; });
	on도망(대상자);
}

void Bus::CallOn타일도착(TileType 타일타입)
{
	Info([=] { return NameOrNumber(타일타입) + "에 도착"; });
	on타일도착(타일타입);
}

void Bus::CallOn캠페인시작()
{
	Info([] { return "[Data]-----캠페인 시작"; });
	on캠페인시작();
}

void Bus::CallOn캠페인종료()
{
	Info([] { return "[Data]-----캠페인 종료"; });
	on캠페인종료();
}
