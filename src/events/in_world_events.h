// The one channel through which the rules of a run talk to each other. The code that plays a run raises these events
// at fixed points; characters, effects, artifacts, skills, oaths, achievements and scores react to them.
//
// Names ending in 예정 come before something happens: a handler may still change or cancel the datum it is shown.
// The onCalc events carry a value that every handler adjusts in turn; whoever raised it then reads the result.
// Every event comes to every listener: who cares only about its own owner compares the characters itself.
#pragma once

#include "events/event.h"

#include <string>
#include <vector>

struct ActiveEntity;
struct Artifact;
struct Consumable;
struct DataEntity;
struct Data_Character;
struct Data_CombatTarget;
struct Data_Dice;
struct Data_RandomEventButton;
struct Data_Skill;
struct Effect;
struct ICombatTargetSelectable;
struct UI_RestTile;
enum class AdversityType : int;
enum class CharacterSide : int;
enum class RewardType : int;
enum class SceneType : int;
enum class TileType : int;

// Each event is followed by its raiser. Where several events share one, they are its stages, in their order.
struct Global_InWorldEventSystem {
	// The kinds of events, by what their handlers are told.
	using On이벤트 = Event<>;
	using On팀이벤트 = Event<CharacterSide>;                            // 대상팀
	using On캐릭터이벤트 = Event<Data_Character *>;                     // 대상자
	using On캐릭터이벤트With생명력 = Event<Data_Character *, int, int>; // 대상자, 현재생명력, 최대생명력
	using On액션 = Event<ActiveEntity *, int>;                          // 영향체, dataIndex
	using On액션With수치값 = Event<ActiveEntity *, int, int>;           // 영향체, dataIndex, 수치값
	using On액션영향_캐릭터 = Event<Data_Character *, ActiveEntity *, int>; // 대상자, 원인영향체, dataIndex
	using On액션영향_캐릭터_데들리 =
	    Event<Data_Character *, ActiveEntity *, int, ActiveEntity *>; // 대상자, 원인영향체, dataIndex, 데들리
	using On액션영향_캐릭터_사망할예정 =
	    Event<Data_Character *, ActiveEntity *, int, DataEntity *>; // 대상자, 원인영향체, dataIndex, 사망여부
	using On스킬사용 = Event<Data_Character *, Data_Skill *, Data_CombatTarget *>; // 사용자, 스킬, 타겟
	using On스킬사용With수치값 = Event<Data_Character *, Data_Skill *, int>;       // 사용자, 스킬, 수치값
	using On스킬이벤트 = Event<Data_Skill *>;                                      // 스킬
	using On효과이벤트 = Event<Effect *>;                                          // effect
	using On유물이벤트 = Event<Artifact *>;                                        // artifact
	using On소모품이벤트 = Event<Consumable *>;                                    // 소모품
	using On타일이벤트 = Event<TileType>;                                          // 타일타입
	using On주사위굴림 = Event<const std::vector<Data_Dice *> &, bool>; // 주사위, 모든주사위굴려짐
	using On주사위선택 = Event<Data_Dice *>;                            // 주사위
	using On랜덤이벤트선택 = Event<Data_RandomEventButton *>;           // 대상
	using On이벤트With수치값 = Event<int>;                              // 수치값
	using On이벤트With대상수치값 = Event<Data_Character *, int>;        // 대상자, 수치값
	using On씬이벤트 = Event<SceneType>;                                // 씬
	using On휴식스킬등록 = Event<UI_RestTile *>;                        // restUI
	using OnCalc데이터_0형식 = Event<DataEntity *>;                     // 정보체
	using OnCalc데이터_1형식 = Event<Data_Character *, DataEntity *>;   // 대상, 정보체
	using OnCalc데이터_2형식 = Event<Data_Character *, Data_Character *, DataEntity *>; // 정보계산주체, 부체, 정보체
	using OnCalc데이터_3형식 = Event<Data_Character *, Data_Character *, ICombatTargetSelectable *,
	                                 DataEntity *>; // 정보계산주체, 부체, 매개체, 정보체
	using OnCalc스킬데이터 = Event<Data_Character *, Data_Skill *, DataEntity *>; // 사용자, 스킬, 정보체
	using OnCalc보상데이터 = Event<RewardType, DataEntity *>;                     // 보상종류, 정보체
	using OnCalc데들리 = Event<ActiveEntity *, int, DataEntity *>; // 원인영향체, dataIndex, 데들리확률정보체
	using OnCalc시련데이터 = Event<AdversityType, DataEntity *>;   // 데이터종류, 정보체

	// A fight: its opening and its end
	static inline On이벤트 on전투시작전_초기화;
	static void CallOn전투시작전_초기화() { on전투시작전_초기화(); }
	static inline On이벤트 on전투시작전_배틀이벤트체크;
	static void CallOn전투시작전_배틀이벤트체크() { on전투시작전_배틀이벤트체크(); }
	static inline On이벤트 on마지막전투시작;
	static void CallOn마지막전투시작() { on마지막전투시작(); }
	static inline On이벤트 on전투시작전_외부효과부여;
	static inline On이벤트 on전투시작전_외부효과부여_처리완료;
	static inline On캐릭터이벤트 on전투시작전_캐릭터초기화;
	static inline On이벤트 on전투시작전처리;
	static inline On이벤트 on전투시작;
	static inline On이벤트 on전투시작준비끝;
	static void CallOn전투시작();
	static inline On이벤트 on전투종료전_배틀이벤트체크;
	static void CallOn전투종료전_배틀이벤트체크() { on전투종료전_배틀이벤트체크(); }
	static inline On이벤트 on마지막전투종료;
	static void CallOn마지막전투종료() { on마지막전투종료(); }
	static inline On이벤트 on전투종료_처리전;
	static inline On이벤트 on전투종료;
	static inline On이벤트 on전투종료_처리후;
	static void CallOn전투종료();
	static inline On이벤트 on전투승리;
	static void CallOn전투승리() { on전투승리(); }

	// Whole turns and the turns of a side
	static inline On이벤트 on후안의맥주잔발동;
	static void CallOn후안의맥주잔발동() { on후안의맥주잔발동(); }
	static inline On이벤트 on전체턴시작;
	static void CallOn전체턴시작() { on전체턴시작(); }
	static inline On이벤트 on전체턴종료;
	static void CallOn전체턴종료() { on전체턴종료(); }
	static inline On팀이벤트 on팀별턴시작전_배틀이벤트체크;
	static void CallOn팀별턴시작전_배틀이벤트체크(CharacterSide 대상팀) { on팀별턴시작전_배틀이벤트체크(대상팀); }
	static inline On팀이벤트 on팀별턴시작_효과회수시점;
	static inline On팀이벤트 on팀별턴시작_타워실드;
	static inline On팀이벤트 on팀별턴시작;
	static inline On팀이벤트 on팀별턴시작_후처리;
	static inline On팀이벤트 on팀별턴시작_처리완료;
	static inline On팀이벤트 on팀별턴시작_튜토리얼용;
	static void CallOn팀별턴시작(CharacterSide 대상팀);
	static inline On팀이벤트 on팀별턴종료;
	static void CallOn팀별턴종료(CharacterSide 대상팀) { on팀별턴종료(대상팀); }

	// A character's turn
	static inline On캐릭터이벤트 on개별턴시작전_배틀이벤트체크;
	static void CallOn개별턴시작전_배틀이벤트체크(Data_Character *대상자) { on개별턴시작전_배틀이벤트체크(대상자); }
	static inline On캐릭터이벤트 on개별턴시작전처리_캐릭터재배치시점;
	static inline On캐릭터이벤트 on개별턴시작전처리;
	static inline On캐릭터이벤트 on개별턴시작전처리_기력페널티부여시점;
	static void CallOn개별턴시작전처리(Data_Character *대상자);
	static inline On캐릭터이벤트 on개별턴시작_선처리시점;
	static inline On캐릭터이벤트 on개별턴시작_효과적용시점;
	static inline On캐릭터이벤트 on개별턴시작_효과회수시점;
	static inline On캐릭터이벤트 on개별턴시작_효과부여시점;
	static inline On캐릭터이벤트 on개별턴시작_효과처리완료시점;
	static inline On캐릭터이벤트 on개별턴시작_효과처리완료완료시점;
	static inline On캐릭터이벤트 on개별턴시작_효과처리완료완료완료시점;
	static inline On캐릭터이벤트 on개별턴시작_효과처리완료완료완료완료시점;
	static void CallOn개별턴시작(Data_Character *대상자);
	static inline On캐릭터이벤트 on개별턴시작후_배틀이벤트체크;
	static void CallOn개별턴시작후_배틀이벤트체크(Data_Character *대상자) { on개별턴시작후_배틀이벤트체크(대상자); }
	static inline On캐릭터이벤트 on전투행동_배틀이벤트체크;
	static void CallOn전투행동_배틀이벤트체크(Data_Character *대상자) { on전투행동_배틀이벤트체크(대상자); }
	static inline On캐릭터이벤트 on길리아전용페이즈_배틀이벤트체크;
	static void CallOn길리아전용페이즈_배틀이벤트체크(Data_Character *대상자)
	{
		on길리아전용페이즈_배틀이벤트체크(대상자);
	}
	static inline On이벤트 on사망_배틀이벤트체크;
	static void CallOn사망_배틀이벤트체크() { on사망_배틀이벤트체크(); }
	static inline On캐릭터이벤트 on개별턴종료_효과적용전시점;
	static inline On캐릭터이벤트 on개별턴종료_효과적용시점;
	static inline On캐릭터이벤트 on개별턴종료_효과회수시점;
	static inline On캐릭터이벤트 on개별턴종료_효과부여시점;
	static void CallOn개별턴종료(Data_Character *대상자);

	// More from the fight
	static inline On이벤트 on몬스터난입체크;
	static void CallOn몬스터난입체크() { on몬스터난입체크(); }
	static inline On캐릭터이벤트 on전투중캐릭터생성;
	static void CallOn전투중캐릭터생성(Data_Character *대상자) { on전투중캐릭터생성(대상자); }
	static inline On캐릭터이벤트 on시간역행;
	static void CallOn시간역행(Data_Character *대상자) { on시간역행(대상자); }
	static inline On캐릭터이벤트 onHUD초기화;
	static void CallOnHUD초기화(Data_Character *대상자) { onHUD초기화(대상자); }
	static inline On캐릭터이벤트With생명력 onHUDHP갱신;
	static void CallOnHUDHP갱신(Data_Character *대상자, int 현재생명력, int 최대생명력)
	{
		onHUDHP갱신(대상자, 현재생명력, 최대생명력);
	}

	// Damage
	static inline On액션 on피해입힐예정;
	static inline On액션 on피해입힐예정_빗나감체크;
	static void CallOn피해입힐예정(ActiveEntity *영향체, int dataIndex);
	static inline On액션 on피해입을예정_무적체크;
	static inline On액션 on피해입을예정_보호체크;
	static inline On액션 on피해입을예정;
	static inline On액션 on피해입을예정_후순위;
	static void CallOn피해입을예정(ActiveEntity *영향체, int dataIndex);
	static inline On액션 on피해입음;
	static void CallOn피해입음(ActiveEntity *영향체, int dataIndex) { on피해입음(영향체, dataIndex); }
	static inline On액션With수치값 on생명력피해입음;
	static void CallOn생명력피해입음(ActiveEntity *영향체, int dataIndex, int 수치값)
	{
		on생명력피해입음(영향체, dataIndex, 수치값);
	}
	static inline On액션With수치값 on초과피해발생;
	static void CallOn초과피해발생(ActiveEntity *영향체, int dataIndex, int 수치값)
	{
		on초과피해발생(영향체, dataIndex, 수치값);
	}
	static inline On액션With수치값 on방어피해입고생존;
	static void CallOn방어피해입고생존(ActiveEntity *영향체, int dataIndex, int 수치값)
	{
		on방어피해입고생존(영향체, dataIndex, 수치값);
	}
	static inline On액션With수치값 on생명력피해입고생존;
	static void CallOn생명력피해입고생존(ActiveEntity *영향체, int dataIndex, int 수치값)
	{
		on생명력피해입고생존(영향체, dataIndex, 수치값);
	}
	static inline On액션 on피해입고생존;
	static void CallOn피해입고생존(ActiveEntity *영향체, int dataIndex) { on피해입고생존(영향체, dataIndex); }
	static inline On액션 on크리티컬피해입고생존;
	static void CallOn크리티컬피해입고생존(ActiveEntity *영향체, int dataIndex)
	{
		on크리티컬피해입고생존(영향체, dataIndex);
	}

	// Healing, block and maximum life
	static inline On액션 on회복할예정;
	static inline On액션 on회복할예정_후순위;
	static void CallOn회복할예정(ActiveEntity *영향체, int dataIndex);
	static inline On액션 on회복;
	static void CallOn회복(ActiveEntity *영향체, int dataIndex) { on회복(영향체, dataIndex); }
	static inline On액션 on방어도획득할예정;
	static inline On액션 on방어도획득할예정_획득취소체크;
	static inline On액션 on방어도획득할예정_획득확정됨;
	static inline On액션 on방어도획득할예정_금강석;
	static void CallOn방어도획득할예정(ActiveEntity *영향체, int dataIndex);
	static inline On액션 on방어도획득;
	static void CallOn방어도획득(ActiveEntity *영향체, int dataIndex) { on방어도획득(영향체, dataIndex); }
	static inline On액션 on턴시작방어도초기화할예정;
	static void CallOn턴시작방어도초기화할예정(ActiveEntity *영향체, int dataIndex)
	{
		on턴시작방어도초기화할예정(영향체, dataIndex);
	}
	static inline On캐릭터이벤트 on최대생명력변동;
	static void CallOn최대생명력변동(Data_Character *대상자) { on최대생명력변동(대상자); }

	// Effects given and taken
	static inline On액션 on효과부여할예정_선처리;
	static inline On액션 on효과부여할예정_선처리완료;
	static inline On액션 on효과부여할예정;
	static inline On액션 on효과부여할예정_일반면역;
	static inline On액션 on효과부여할예정_처리완료;
	static inline On액션 on효과부여할예정_처리완료완료;
	static void CallOn효과부여할예정(ActiveEntity *영향체, int dataIndex);
	static inline On액션 on효과부여;
	static void CallOn효과부여(ActiveEntity *영향체, int dataIndex) { on효과부여(영향체, dataIndex); }
	static inline On액션 on효과회수할예정;
	static void CallOn효과회수할예정(ActiveEntity *영향체, int dataIndex) { on효과회수할예정(영향체, dataIndex); }
	static inline On액션 on효과완전히회수될예정;
	static void CallOn효과완전히회수될예정(ActiveEntity *영향체, int dataIndex)
	{
		on효과완전히회수될예정(영향체, dataIndex);
	}
	static inline On액션 on효과회수;
	static void CallOn효과회수(ActiveEntity *영향체, int dataIndex) { on효과회수(영향체, dataIndex); }
	static inline On액션 on효과제거;
	static void CallOn효과제거(ActiveEntity *영향체, int dataIndex) { on효과제거(영향체, dataIndex); }

	// Movement
	static inline On액션 on이동할예정;
	static void CallOn이동할예정(ActiveEntity *영향체, int dataIndex) { on이동할예정(영향체, dataIndex); }
	static inline On액션 on순간이동할예정;
	static void CallOn순간이동할예정(ActiveEntity *영향체, int dataIndex) { on순간이동할예정(영향체, dataIndex); }
	static inline On액션영향_캐릭터 on이동;
	static void CallOn이동(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex)
	{
		on이동(대상자, 원인영향체, dataIndex);
	}

	// Death
	static inline On액션영향_캐릭터_데들리 on데들리;
	static void CallOn데들리(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex, ActiveEntity *데들리);
	static inline On액션영향_캐릭터_사망할예정 on사망할예정_라스트발키리아;
	static inline On액션영향_캐릭터_사망할예정 on사망할예정;
	static inline On액션영향_캐릭터_사망할예정 on사망할예정_후순위;
	static void CallOn사망할예정(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex, DataEntity *사망여부);
	static inline On액션영향_캐릭터 on사망_Dispose이전;
	static void CallOn사망_Dispose이전(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex)
	{
		on사망_Dispose이전(대상자, 원인영향체, dataIndex);
	}
	static inline On액션영향_캐릭터 on사망;
	static void CallOn사망(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex);
	static inline On캐릭터이벤트 on월드사망;
	static void CallOn월드사망(Data_Character *대상자);
	static inline On캐릭터이벤트 on도망;
	static void CallOn도망(Data_Character *대상자);

	// Use of a skill
	static inline On스킬사용 on스킬사용할예정_카운터체크;
	static void CallOn스킬사용할예정_카운터체크(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟)
	{
		on스킬사용할예정_카운터체크(사용자, 스킬, 타겟);
	}
	static inline On스킬사용 on스킬사용할예정_선처리;
	static inline On스킬사용 on스킬사용할예정_당황체크;
	static inline On스킬사용 on스킬사용할예정_도발선체크;
	static inline On스킬사용 on스킬사용할예정_도발입찰;
	static inline On스킬사용 on스킬사용할예정_최종타겟판단;
	static void CallOn스킬사용할예정_타겟체크(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟);
	static inline On스킬사용 on스킬사용할예정;
	static void CallOn스킬사용할예정(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟);
	static inline On스킬사용 on스킬계산완료;
	static void CallOn스킬계산완료(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟)
	{
		on스킬계산완료(사용자, 스킬, 타겟);
	}
	static inline On스킬사용 on스킬사용;
	static inline On스킬사용 on스킬사용_처리완료;
	static void CallOn스킬사용(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟);
	static inline On스킬사용With수치값 on스킬AP소모;
	static void CallOn스킬AP소모(Data_Character *사용자, Data_Skill *스킬, int 수치값)
	{
		on스킬AP소모(사용자, 스킬, 수치값);
	}
	static inline On캐릭터이벤트 on전투행동;
	static void CallOn전투행동(Data_Character *대상자) { on전투행동(대상자); }
	static inline On액션 on리퍼운명달성;
	static void CallOn리퍼운명달성(ActiveEntity *영향체, int dataIndex) { on리퍼운명달성(영향체, dataIndex); }
	static inline On이벤트 on리퍼운명변경;
	static void CallOn리퍼운명변경() { on리퍼운명변경(); }

	// Calculations of the fight: each handler adjusts the same value in turn
	static inline OnCalc데이터_2형식 onCalc피해량;
	static void CallOnCalc피해량(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc피해량(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalc받는피해량;
	static void CallOnCalc받는피해량(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc받는피해량(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalc치명타율;
	static void CallOnCalc치명타율(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc치명타율(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalc치명타피해량;
	static void CallOnCalc치명타피해량(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc치명타피해량(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_3형식 onCalc피해량예측;
	static void CallOnCalc피해량예측(Data_Character *정보계산주체, Data_Character *부체,
	                                 ICombatTargetSelectable *매개체, DataEntity *정보체)
	{
		onCalc피해량예측(정보계산주체, 부체, 매개체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalc회복량;
	static void CallOnCalc회복량(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc회복량(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalc받는회복량;
	static void CallOnCalc받는회복량(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc받는회복량(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalc획득할방어도;
	static void CallOnCalc획득할방어도(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalc획득할방어도(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_2형식 onCalcAP변동;
	static void CallOnCalcAP변동(Data_Character *정보계산주체, Data_Character *부체, DataEntity *정보체)
	{
		onCalcAP변동(정보계산주체, 부체, 정보체);
	}
	static inline OnCalc데이터_1형식 onCalc방어도초기화후전환철갑량;
	static void CallOnCalc방어도초기화후전환철갑량(Data_Character *대상, DataEntity *정보체)
	{
		onCalc방어도초기화후전환철갑량(대상, 정보체);
	}
	static inline OnCalc데이터_1형식 onCalc최대생명력;
	static void CallOnCalc최대생명력(Data_Character *대상, DataEntity *정보체) { onCalc최대생명력(대상, 정보체); }
	static inline OnCalc데이터_1형식 onCalc최대행동력;
	static void CallOnCalc최대행동력(Data_Character *대상, DataEntity *정보체) { onCalc최대행동력(대상, 정보체); }
	static inline OnCalc데이터_1형식 onCalc사거리;
	static void CallOnCalc사거리(Data_Character *대상, DataEntity *정보체) { onCalc사거리(대상, 정보체); }
	static inline OnCalc스킬데이터 onCalc스킬기본소모AP;
	static void CallOnCalc스킬기본소모AP(Data_Character *사용자, Data_Skill *스킬, DataEntity *정보체)
	{
		onCalc스킬기본소모AP(사용자, 스킬, 정보체);
	}
	static inline OnCalc스킬데이터 onCalc스킬소모AP;
	static void CallOnCalc스킬소모AP(Data_Character *사용자, Data_Skill *스킬, DataEntity *정보체)
	{
		onCalc스킬소모AP(사용자, 스킬, 정보체);
	}
	static inline OnCalc데들리 onCalc데들리_죽음거부;
	static inline OnCalc데들리 onCalc데들리;
	static void CallOnCalc데들리(ActiveEntity *원인영향체, int dataIndex, DataEntity *데들리확률정보체);

	// Calculations of the world, the rest and the run
	static inline OnCalc데이터_0형식 onCalc휴식기력회복량;
	static void CallOnCalc휴식기력회복량(DataEntity *정보체) { onCalc휴식기력회복량(정보체); }
	static inline OnCalc데이터_0형식 onCalc기도선성향증가량;
	static void CallOnCalc기도선성향증가량(DataEntity *정보체) { onCalc기도선성향증가량(정보체); }
	static inline OnCalc데이터_0형식 onCalc기도회복량;
	static void CallOnCalc기도회복량(DataEntity *정보체) { onCalc기도회복량(정보체); }
	static inline OnCalc데이터_0형식 onCalc기도버프획득량;
	static void CallOnCalc기도버프획득량(DataEntity *정보체) { onCalc기도버프획득량(정보체); }
	static inline OnCalc데이터_0형식 onCalc수련SP획득량;
	static void CallOnCalc수련SP획득량(DataEntity *정보체) { onCalc수련SP획득량(정보체); }
	static inline OnCalc데이터_0형식 onCalc수련동료경험치획득량;
	static void CallOnCalc수련동료경험치획득량(DataEntity *정보체) { onCalc수련동료경험치획득량(정보체); }
	static inline OnCalc데이터_0형식 onCalc치료회복량;
	static void CallOnCalc치료회복량(DataEntity *정보체) { onCalc치료회복량(정보체); }
	static inline OnCalc데이터_0형식 onCalc만찬기력획득량;
	static void CallOnCalc만찬기력획득량(DataEntity *정보체) { onCalc만찬기력획득량(정보체); }
	static inline OnCalc데이터_0형식 onCalc만찬효과;
	static void CallOnCalc만찬효과(DataEntity *정보체) { onCalc만찬효과(정보체); }
	static inline OnCalc데이터_0형식 onCalc이벤트SP획득량;
	static void CallOnCalc이벤트SP획득량(DataEntity *정보체) { onCalc이벤트SP획득량(정보체); }
	static inline OnCalc데이터_0형식 onCalc함정피해량;
	static void CallOnCalc함정피해량(DataEntity *정보체) { onCalc함정피해량(정보체); }
	static inline OnCalc데이터_0형식 onCalc월드이동기력소모;
	static void CallOnCalc월드이동기력소모(DataEntity *정보체) { onCalc월드이동기력소모(정보체); }
	static inline OnCalc데이터_0형식 onCalc리롤소모값;
	static void CallOnCalc리롤소모값(DataEntity *정보체) { onCalc리롤소모값(정보체); }
	static inline OnCalc데이터_0형식 onCalc주사위갯수;
	static void CallOnCalc주사위갯수(DataEntity *정보체) { onCalc주사위갯수(정보체); }
	static inline OnCalc데이터_0형식 onCalc스킬SP요구량;
	static void CallOnCalc스킬SP요구량(DataEntity *정보체) { onCalc스킬SP요구량(정보체); }
	static inline OnCalc데이터_0형식 onCalc전직필요SP;
	static void CallOnCalc전직필요SP(DataEntity *정보체) { onCalc전직필요SP(정보체); }
	static inline OnCalc데이터_0형식 onCalc금화획득량;
	static void CallOnCalc금화획득량(DataEntity *정보체) { onCalc금화획득량(정보체); }
	static inline OnCalc데이터_0형식 on금화획득할예정;
	static void CallOn금화획득할예정(DataEntity *정보체) { on금화획득할예정(정보체); }
	static inline OnCalc데이터_0형식 onCalc소모품칸;
	static void CallOnCalc소모품칸(DataEntity *정보체) { onCalc소모품칸(정보체); }
	static inline OnCalc보상데이터 onCalc보상수치;
	static void CallOnCalc보상수치(RewardType 보상종류, DataEntity *정보체) { onCalc보상수치(보상종류, 정보체); }
	static inline OnCalc데이터_0형식 onCalc장기전시점;
	static void CallOnCalc장기전시점(DataEntity *정보체) { onCalc장기전시점(정보체); }
	static inline OnCalc데이터_0형식 onCalc장기전주기;
	static void CallOnCalc장기전주기(DataEntity *정보체) { onCalc장기전주기(정보체); }
	static inline OnCalc데이터_0형식 onCalc보스클리어회복량;
	static void CallOnCalc보스클리어회복량(DataEntity *정보체) { onCalc보스클리어회복량(정보체); }
	static inline OnCalc시련데이터 onCalc시련데이터;
	static void CallOnCalc시련데이터(AdversityType 데이터종류, DataEntity *정보체)
	{
		onCalc시련데이터(데이터종류, 정보체);
	}

	// The run, its floors and scenes
	static inline On이벤트 on전부Dispose필요;
	static void CallOn전부Dispose필요() { on전부Dispose필요(); }
	static inline On이벤트 on캠페인시작;
	static void CallOn캠페인시작();
	static inline On이벤트 on캠페인종료;
	static void CallOn캠페인종료();
	static inline On이벤트 on클리어;
	static void CallOn클리어() { on클리어(); }
	static inline On이벤트 on캠페인종료처리완료;
	static void CallOn캠페인종료처리완료() { on캠페인종료처리완료(); }
	static inline On이벤트With수치값 on층진입;
	static inline On이벤트With수치값 on층진입_처리완료;
	static void CallOn층진입(int 수치값);
	static inline On이벤트With수치값 on월드맵로드;
	static void CallOn월드맵로드(int 수치값) { on월드맵로드(수치값); }
	static inline On씬이벤트 on씬전환;
	static void CallOn씬전환(SceneType 씬) { on씬전환(씬); }

	// World map, dice and tiles
	static inline On주사위굴림 on주사위굴림;
	static void CallOn주사위굴림(const std::vector<Data_Dice *> &주사위, bool 모든주사위굴려짐)
	{
		on주사위굴림(주사위, 모든주사위굴려짐);
	}
	static inline On주사위선택 on주사위선택;
	static void CallOn주사위선택(Data_Dice *주사위) { on주사위선택(주사위); }
	static inline On이벤트 on주사위리롤;
	static void CallOn주사위리롤() { on주사위리롤(); }
	static inline On타일이벤트 on타일도착;
	static void CallOn타일도착(TileType 타일타입);
	static inline On타일이벤트 on타일도착_외부효과감소시점;
	static void CallOn타일도착_외부효과감소시점(TileType 타일타입) { on타일도착_외부효과감소시점(타일타입); }
	static inline On타일이벤트 on타일이벤트종료;
	static void CallOn월드타일이벤트종료(TileType 타일타입) { on타일이벤트종료(타일타입); }
	static inline On이벤트 on갈림길도착;
	static void CallOn갈림길도착() { on갈림길도착(); }
	static inline On이벤트 on갈림길선택;
	static void CallOn갈림길선택() { on갈림길선택(); }

	// Rest, feast and camp
	static inline On이벤트 on휴식진입;
	static void CallOn휴식진입() { on휴식진입(); }
	static inline On휴식스킬등록 on휴식스킬등록;
	static void CallOn휴식스킬등록(UI_RestTile *restUI) { on휴식스킬등록(restUI); }
	static inline On이벤트 on휴식;
	static void CallOn휴식() { on휴식(); }
	static inline On이벤트With수치값 on휴식포인트남기고종료;
	static void CallOn휴식포인트남기고종료(int 수치값) { on휴식포인트남기고종료(수치값); }
	static inline On이벤트 on기도;
	static void CallOn기도() { on기도(); }
	static inline On이벤트 on수련;
	static void CallOn수련() { on수련(); }
	static inline On이벤트 on치료;
	static void CallOn치료() { on치료(); }
	static inline On이벤트 on만찬;
	static void CallOn만찬() { on만찬(); }
	static inline On이벤트 on노숙;
	static void CallOn노숙() { on노숙(); }
	static inline On이벤트 on수면할예정;
	static void CallOn수면할예정() { on수면할예정(); }
	static inline On이벤트 on수면;
	static void CallOn수면() { on수면(); }
	static inline On이벤트 on고문;
	static void CallOn고문() { on고문(); }

	// Time, stamina, tendency, gold and skill points
	static inline On이벤트 on하루시작;
	static void CallOn하루시작() { on하루시작(); }
	static inline On이벤트With수치값 on시간흐름_효과회수시점;
	static inline On이벤트With수치값 on시간흐름;
	static void CallOn시간흐름(int 수치값);
	static inline On이벤트With수치값 on기력소모;
	static void CallOn기력소모(int 수치값) { on기력소모(수치값); }
	static inline On이벤트With수치값 on성향수치변동;
	static void CallOn성향수치변동(int 수치값) { on성향수치변동(수치값); }
	static inline On이벤트With수치값 on금화획득;
	static void CallOn금화획득(int 수치값) { on금화획득(수치값); }
	static inline On이벤트With수치값 on금화소모;
	static void CallOn금화소모(int 수치값) { on금화소모(수치값); }
	static inline On이벤트With수치값 onSP소모;
	static void CallOnSP소모(int 수치값) { onSP소모(수치값); }
	static inline On이벤트 on상점방문;
	static void CallOn상점방문() { on상점방문(); }
	static inline On이벤트With수치값 on상점구매;
	static void CallOn상점구매(int 수치값) { on상점구매(수치값); }

	// Party, skills, class and items
	static inline On스킬이벤트 on스킬배울예정;
	static void CallOn스킬배울예정(Data_Skill *스킬) { on스킬배울예정(스킬); }
	static inline On스킬이벤트 on스킬배움;
	static void CallOn스킬배움(Data_Skill *스킬) { on스킬배움(스킬); }
	static inline On캐릭터이벤트 on전직;
	static void CallOn전직(Data_Character *대상자) { on전직(대상자); }
	static inline On캐릭터이벤트 on동료획득;
	static void CallOn동료획득(Data_Character *대상자) { on동료획득(대상자); }
	static inline On캐릭터이벤트 on동료해산할예정;
	static void CallOn동료해산할예정(Data_Character *대상자) { on동료해산할예정(대상자); }
	static inline On캐릭터이벤트 on동료친밀도상승;
	static void CallOn동료친밀도상승(Data_Character *대상자) { on동료친밀도상승(대상자); }
	static inline On캐릭터이벤트 on동료경험치획득;
	static void CallOn동료경험치획득(Data_Character *대상자) { on동료경험치획득(대상자); }
	static inline On효과이벤트 on전역효과부여할예정;
	static void CallOn전역효과부여할예정(Effect *effect) { on전역효과부여할예정(effect); }
	static inline On효과이벤트 on전역효과부여;
	static void CallOn전역효과부여(Effect *effect) { on전역효과부여(effect); }
	static inline On유물이벤트 on유물획득;
	static void CallOn유물획득(Artifact *artifact) { on유물획득(artifact); }
	static inline On소모품이벤트 on소모품획득;
	static void CallOn소모품획득(Consumable *소모품) { on소모품획득(소모품); }
	static inline On소모품이벤트 on소모품사용할예정;
	static void CallOn소모품사용할예정(Consumable *소모품) { on소모품사용할예정(소모품); }
	static inline On소모품이벤트 on소모품사용;
	static void CallOn소모품사용(Consumable *소모품) { on소모품사용(소모품); }
	static inline On소모품이벤트 on월드소모품사용;
	static void CallOn월드소모품사용(Consumable *소모품) { on월드소모품사용(소모품); }
	static inline On소모품이벤트 on소모품버림;
	static void CallOn소모품버림(Consumable *소모품) { on소모품버림(소모품); }
	static inline On이벤트With대상수치값 on월드회복할예정;
	static void CallOn월드회복할예정(Data_Character *대상자, int 수치값) { on월드회복할예정(대상자, 수치값); }
	static inline On이벤트With대상수치값 on월드회복;
	static void CallOn월드회복(Data_Character *대상자, int 수치값) { on월드회복(대상자, 수치값); }
	static inline On랜덤이벤트선택 on랜덤이벤트선택;
	static void CallOn랜덤이벤트선택(Data_RandomEventButton *대상) { on랜덤이벤트선택(대상); }

	// What the bus asks of the characters and the fight, which set these at the start of the program.
	static inline std::string (*TextOf)(const Data_Character *) = [](const Data_Character *) {
		return std::string("?");
	};
	static inline Data_Character *(*GetCharacter)(CharacterSide side, int place) =
	    [](CharacterSide, int) -> Data_Character * { return nullptr; };
};

using Bus = Global_InWorldEventSystem;
