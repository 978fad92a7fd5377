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
class Resting;
enum class AdversityType : int;
enum class CharacterSide : int;
enum class RewardType : int;
enum class SceneType : int;
enum class TileType : int;

// EVENT(kind, name) stands for the event on<name> and its raiser CallOn<name>. Events that one raiser raises in turn
// are its STAGEs, in their order, and the raiser follows them.
#define STAGE(kind, name) static inline kind on##name;
#define EVENT(kind, name) STAGE(kind, name) static constexpr kind::Raiser CallOn##name{on##name};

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
	using On휴식스킬등록 = Event<Resting *>;                            // 휴식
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
	EVENT(On이벤트, 전투시작전_초기화)                // the very first: what the last fight left behind is cleared
	EVENT(On이벤트, 전투시작전_배틀이벤트체크)        // an opening dialogue may begin
	EVENT(On이벤트, 마지막전투시작)                   // the last boss of the run, right before the next chain
	STAGE(On이벤트, 전투시작전_외부효과부여)          // party-wide effects and the weather are given to everyone
	STAGE(On이벤트, 전투시작전_외부효과부여_처리완료) // after those
	STAGE(On캐릭터이벤트, 전투시작전_캐릭터초기화)    // for each ally, then for each enemy
	STAGE(On이벤트, 전투시작전처리)                   // everyone is ready
	STAGE(On이벤트, 전투시작)                         // the fight begins
	STAGE(On이벤트, 전투시작준비끝)                   // the first turn follows
	static void CallOn전투시작();
	EVENT(On이벤트, 전투종료전_배틀이벤트체크) // it is decided; a closing dialogue may begin
	EVENT(On이벤트, 마지막전투종료)            // the last boss of the run, right before the next chain
	STAGE(On이벤트, 전투종료_대역퇴장)         // the end; whoever stood in for somebody has left after it
	STAGE(On이벤트, 전투종료_처리전)           // the end, before all else
	STAGE(On이벤트, 전투종료)                  // the end
	STAGE(On이벤트, 전투종료_처리후)           // the end, after all else
	static void CallOn전투종료();
	EVENT(On이벤트, 전투승리) // won, and the hero lives; the reward follows

	// Whole turns and the turns of a side
	EVENT(On이벤트, 후안의맥주잔발동)              // the beer mug keeps the hero from tiring in a long fight
	EVENT(On이벤트, 전체턴시작)                    // a round begins, allies first
	EVENT(On이벤트, 전체턴종료)                    // both sides had their turn
	EVENT(On팀이벤트, 팀별턴시작전_배틀이벤트체크) // a dialogue may come before the side's turn
	STAGE(On팀이벤트, 팀별턴시작_효과회수시점)     // effects that last so many turns of a side run down
	STAGE(On팀이벤트, 팀별턴시작_타워실드)         // after that, for the tower shield
	STAGE(On팀이벤트, 팀별턴시작)                  // block goes, overload is forgotten
	STAGE(On팀이벤트, 팀별턴시작_후처리)           // after the side's start
	STAGE(On팀이벤트, 팀별턴시작_처리완료)         // all of it is done
	STAGE(On팀이벤트, 팀별턴시작_튜토리얼용)       // for the tutorial alone
	static void CallOn팀별턴시작(CharacterSide 대상팀);
	EVENT(On팀이벤트, 팀별턴종료) // everyone had their turn, or it was cut short

	// A character's turn
	EVENT(On캐릭터이벤트, 개별턴시작전_배틀이벤트체크)         // enemies: a dialogue may come first
	STAGE(On캐릭터이벤트, 개별턴시작전처리_캐릭터재배치시점)   // who hatches, grows, flees or returns does so now
	STAGE(On캐릭터이벤트, 개별턴시작전처리)                    // action points are filled up
	STAGE(On캐릭터이벤트, 개별턴시작전처리_기력페널티부여시점) // what low stamina costs
	static void CallOn개별턴시작전처리(Data_Character *대상자);
	STAGE(On캐릭터이벤트, 개별턴시작_선처리시점)                   // the turn is this character's now
	STAGE(On캐릭터이벤트, 개별턴시작_효과적용시점)                 // effects act: bleeding, burning and the like
	STAGE(On캐릭터이벤트, 개별턴시작_효과회수시점)                 // effects that last so many own turns run down
	STAGE(On캐릭터이벤트, 개별턴시작_효과부여시점)                 // effects are given
	STAGE(On캐릭터이벤트, 개별턴시작_효과처리완료시점)             // effects are done
	STAGE(On캐릭터이벤트, 개별턴시작_효과처리완료완료시점)         // after that
	STAGE(On캐릭터이벤트, 개별턴시작_효과처리완료완료완료시점)     // after that
	STAGE(On캐릭터이벤트, 개별턴시작_효과처리완료완료완료완료시점) // the last word of the start
	static void CallOn개별턴시작(Data_Character *대상자);
	EVENT(On캐릭터이벤트, 개별턴시작후_배틀이벤트체크)     // enemies: a boss may change its phase
	EVENT(On캐릭터이벤트, 전투행동_배틀이벤트체크)         // allies: after each action of the player
	EVENT(On캐릭터이벤트, 길리아전용페이즈_배틀이벤트체크) // enemies: after each of their actions
	EVENT(On이벤트, 사망_배틀이벤트체크)                   // who died, gives up or retreats may speak
	STAGE(On캐릭터이벤트, 개별턴종료_효과적용전시점)       // the turn ends, before the effects
	STAGE(On캐릭터이벤트, 개별턴종료_효과적용시점)         // effects act
	STAGE(On캐릭터이벤트, 개별턴종료_효과회수시점)         // effects run down
	STAGE(On캐릭터이벤트, 개별턴종료_효과부여시점)         // effects are given
	static void CallOn개별턴종료(Data_Character *대상자);

	// More from the fight
	EVENT(On이벤트, 몬스터난입체크)            // won, but further monsters may break in
	EVENT(On캐릭터이벤트, 전투중캐릭터생성)    // somebody joined the running fight
	EVENT(On캐릭터이벤트, 시간역행)            // time was turned back for this character
	EVENT(On캐릭터이벤트, HUD초기화)           // a display was bound to its character; skills may add gauges
	EVENT(On캐릭터이벤트With생명력, HUDHP갱신) // the display shows this life

	// Damage
	STAGE(On액션, 피해입힐예정)            // first of all, by the one who strikes
	STAGE(On액션, 피해입힐예정_빗나감체크) // it may miss
	static void CallOn피해입힐예정(ActiveEntity *영향체, int dataIndex);
	STAGE(On액션, 피해입을예정_무적체크) // the invulnerable take none
	STAGE(On액션, 피해입을예정_보호체크) // somebody may stand in
	STAGE(On액션, 피해입을예정)          // by the one who is struck
	STAGE(On액션, 피해입을예정_후순위)   // the last chance; then block, plating and life go
	static void CallOn피해입을예정(ActiveEntity *영향체, int dataIndex);
	EVENT(On액션, 피해입음)                     // it hurt
	EVENT(On액션With수치값, 생명력피해입음)     // with the life lost
	EVENT(On액션With수치값, 초과피해발생)       // with the damage beyond the last of life
	EVENT(On액션With수치값, 방어피해입고생존)   // with the block and plating lost; the character lives
	EVENT(On액션With수치값, 생명력피해입고생존) // with the life lost; the character lives
	EVENT(On액션, 피해입고생존)                 // it hurt; the character lives
	EVENT(On액션, 크리티컬피해입고생존)         // the same for a critical hit

	// Healing, block and maximum life
	STAGE(On액션, 회복할예정)        // about to heal
	STAGE(On액션, 회복할예정_후순위) // the last chance
	static void CallOn회복할예정(ActiveEntity *영향체, int dataIndex);
	EVENT(On액션, 회복)                          // healed
	STAGE(On액션, 방어도획득할예정)              // about to gain block
	STAGE(On액션, 방어도획득할예정_획득취소체크) // it may be refused
	STAGE(On액션, 방어도획득할예정_획득확정됨)   // it is certain now
	STAGE(On액션, 방어도획득할예정_금강석)       // for the diamond, last
	static void CallOn방어도획득할예정(ActiveEntity *영향체, int dataIndex);
	EVENT(On액션, 방어도획득)               // gained block
	EVENT(On액션, 턴시작방어도초기화할예정) // the block of the last round is about to go
	EVENT(On캐릭터이벤트, 최대생명력변동)   // something changed the most life one can have

	// Effects given and taken
	STAGE(On액션, 효과부여할예정_선처리)       // about to be given, before all else
	STAGE(On액션, 효과부여할예정_선처리완료)   // after that
	STAGE(On액션, 효과부여할예정)              // about to be given
	STAGE(On액션, 효과부여할예정_일반면역)     // the immune refuse it or take less
	STAGE(On액션, 효과부여할예정_처리완료)     // after that
	STAGE(On액션, 효과부여할예정_처리완료완료) // the last chance
	static void CallOn효과부여할예정(ActiveEntity *영향체, int dataIndex);
	EVENT(On액션, 효과부여)             // given
	EVENT(On액션, 효과회수할예정)       // some of it is about to be taken back
	EVENT(On액션, 효과완전히회수될예정) // the last of it is about to go
	EVENT(On액션, 효과회수)             // some of it was taken back
	EVENT(On액션, 효과제거)             // all of it was removed

	// Movement
	EVENT(On액션, 이동할예정)      // about to walk to another place; may be stopped
	EVENT(On액션, 순간이동할예정)  // about to leap to another place; may be stopped
	EVENT(On액션영향_캐릭터, 이동) // for each character whose place changed

	// Death
	STAGE(On액션영향_캐릭터_데들리, 데들리) // at death's door instead of dead
	static void CallOn데들리(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex, ActiveEntity *데들리);
	STAGE(On액션영향_캐릭터_사망할예정, 사망할예정_라스트발키리아) // about to die, first of all for the last valkyrie
	STAGE(On액션영향_캐릭터_사망할예정, 사망할예정) // about to die: a value other than 1, or new life, prevents it
	STAGE(On액션영향_캐릭터_사망할예정, 사망할예정_후순위) // the last chance
	static void CallOn사망할예정(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex, DataEntity *사망여부);
	EVENT(On액션영향_캐릭터, 사망_Dispose이전) // dying, but still there with all effects
	STAGE(On액션영향_캐릭터, 사망)             // dead
	static void CallOn사망(Data_Character *대상자, ActiveEntity *원인영향체, int dataIndex);
	STAGE(On캐릭터이벤트, 월드사망) // dead outside a fight
	static void CallOn월드사망(Data_Character *대상자);
	STAGE(On캐릭터이벤트, 도망) // fled
	static void CallOn도망(Data_Character *대상자);

	// Use of a skill
	EVENT(On스킬사용, 스킬사용할예정_카운터체크)   // first of all, even for the dead
	STAGE(On스킬사용, 스킬사용할예정_선처리)       // its action points are paid
	STAGE(On스킬사용, 스킬사용할예정_당황체크)     // panic may choose another target
	STAGE(On스킬사용, 스킬사용할예정_도발선체크)   // before the taunts
	STAGE(On스킬사용, 스킬사용할예정_도발입찰)     // taunts bid for the attack
	STAGE(On스킬사용, 스킬사용할예정_최종타겟판단) // the highest bid gets it
	static void CallOn스킬사용할예정_타겟체크(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟);
	STAGE(On스킬사용, 스킬사용할예정) // about to be used on the target that was decided
	static void CallOn스킬사용할예정(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟);
	EVENT(On스킬사용, 스킬계산완료)      // its action is built, not yet applied
	STAGE(On스킬사용, 스킬사용)          // used
	STAGE(On스킬사용, 스킬사용_처리완료) // after that
	static void CallOn스킬사용(Data_Character *사용자, Data_Skill *스킬, Data_CombatTarget *타겟);
	EVENT(On스킬사용With수치값, 스킬AP소모) // with the action points it cost, also none
	EVENT(On캐릭터이벤트, 전투행동)         // the end of every skill and of every item used in a fight
	EVENT(On액션, 리퍼운명달성)             // the reaper fulfilled a fate
	EVENT(On이벤트, 리퍼운명변경)           // nobody raises it yet

	// Calculations of the fight: each handler adjusts the same value in turn
	EVENT(OnCalc데이터_2형식, Calc피해량)                   // damage dealt: attacker, victim
	EVENT(OnCalc데이터_2형식, Calc받는피해량)               // damage taken: victim, attacker
	EVENT(OnCalc데이터_2형식, Calc치명타율)                 // chance of a critical hit in percent: attacker, victim
	EVENT(OnCalc데이터_2형식, Calc치명타피해량)             // its damage in percent: attacker, victim
	EVENT(OnCalc데이터_3형식, Calc피해량예측)               // the damage shown before the choice of a target
	// The same as the hit lands, also if it is fixed or critical: each stands for the stage of a hit with its name
	EVENT(OnCalc데이터_3형식, Calc피해입힐예측)
	STAGE(OnCalc데이터_3형식, Calc피해입을예측_무적체크)
	STAGE(OnCalc데이터_3형식, Calc피해입을예측_보호체크)
	STAGE(OnCalc데이터_3형식, Calc피해입을예측)
	STAGE(OnCalc데이터_3형식, Calc피해입을예측_후순위)
	static void CallOnCalc피해입을예측(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable *means,
	                                   DataEntity *damage);
	EVENT(OnCalc데이터_3형식, Calc피해입음예측)             // it will have hurt
	EVENT(OnCalc데이터_2형식, Calc회복량)                   // healing given
	EVENT(OnCalc데이터_2형식, Calc받는회복량)               // nobody raises it yet
	EVENT(OnCalc데이터_2형식, Calc획득할방어도)             // block, and plating, given
	EVENT(OnCalc데이터_2형식, CalcAP변동)                   // action points given or taken
	EVENT(OnCalc데이터_1형식, Calc방어도초기화후전환철갑량) // plating that the last round's block leaves behind
	EVENT(OnCalc데이터_1형식, Calc최대생명력)               // the most life one can have
	EVENT(OnCalc데이터_1형식, Calc최대행동력)               // action points of a turn
	EVENT(OnCalc데이터_1형식, Calc사거리)                   // how far a skill of the character reaches
	EVENT(OnCalc스킬데이터, Calc스킬기본소모AP)             // what a skill costs, as a rule
	EVENT(OnCalc스킬데이터, Calc스킬소모AP)                 // what it costs this time
	STAGE(OnCalc데들리, Calc데들리_죽음거부)                // chance to live on at death's door in percent
	STAGE(OnCalc데들리, Calc데들리)                         // the same, once more
	static void CallOnCalc데들리(ActiveEntity *원인영향체, int dataIndex, DataEntity *데들리확률정보체);

	// Calculations of the world, the rest and the run
	EVENT(OnCalc데이터_0형식, Calc휴식기력회복량)       // stamina from a rest
	EVENT(OnCalc데이터_0형식, Calc기도선성향증가량)     // good tendency from a prayer
	EVENT(OnCalc데이터_0형식, Calc기도회복량)           // healing from a prayer
	EVENT(OnCalc데이터_0형식, Calc기도버프획득량)       // blessing from a prayer
	EVENT(OnCalc데이터_0형식, Calc수련SP획득량)         // skill points from training
	EVENT(OnCalc데이터_0형식, Calc수련동료경험치획득량) // the companions' experience from training
	EVENT(OnCalc데이터_0형식, Calc치료회복량)           // healing from treatment, in percent of the most life
	EVENT(OnCalc데이터_0형식, Calc만찬기력획득량)       // nobody raises it yet
	EVENT(OnCalc데이터_0형식, Calc만찬효과)             // what a food is worth at a feast
	EVENT(OnCalc데이터_0형식, Calc이벤트SP획득량)       // skill points from an event
	EVENT(OnCalc데이터_0형식, Calc함정피해량)           // damage from a trap
	EVENT(OnCalc데이터_0형식, Calc월드이동기력소모)     // stamina that a tile costs
	EVENT(OnCalc데이터_0형식, Calc리롤소모값)           // stamina that rolling again costs
	EVENT(OnCalc데이터_0형식, Calc주사위갯수)           // nobody raises it yet
	EVENT(OnCalc데이터_0형식, Calc스킬SP요구량)         // skill points that a skill costs
	EVENT(OnCalc데이터_0형식, Calc전직필요SP)           // skill points that the next class costs
	EVENT(OnCalc데이터_0형식, Calc금화획득량)           // gold gained, also when it is only shown
	EVENT(OnCalc데이터_0형식, 금화획득할예정)           // the same value, only when it is really gained
	EVENT(OnCalc데이터_0형식, Calc소모품칸)             // room in the bag
	EVENT(OnCalc보상데이터, Calc보상수치)               // gold or skill points on a reward card
	EVENT(OnCalc데이터_0형식, Calc장기전시점)           // rounds until a fight counts as long
	EVENT(OnCalc데이터_0형식, Calc장기전주기)           // rounds between the penalties of a long fight
	EVENT(OnCalc데이터_0형식, Calc보스클리어회복량)     // nobody raises it yet
	EVENT(OnCalc시련데이터, Calc시련데이터)             // the price of an item in a shop

	// The run, its floors and scenes
	EVENT(On이벤트, 전부Dispose필요) // every object of the run lets go of its events
	STAGE(On이벤트, 캠페인시작)      // a run began
	static void CallOn캠페인시작();
	STAGE(On이벤트, 캠페인종료) // a run ended, other than by giving up
	static void CallOn캠페인종료();
	EVENT(On이벤트, 클리어)                    // it was won
	EVENT(On이벤트, 캠페인종료처리완료)        // after those two
	STAGE(On이벤트With수치값, 층진입)          // on a new floor
	STAGE(On이벤트With수치값, 층진입_처리완료) // after that
	static void CallOn층진입(int 수치값);
	EVENT(On이벤트With수치값, 월드맵로드) // the floor's map is there, its tiles not yet drawn
	EVENT(On씬이벤트, 씬전환)             // a scene began

	// World map, dice and tiles
	EVENT(On주사위굴림, 주사위굴림) // dice were rolled
	EVENT(On주사위선택, 주사위선택) // a die was chosen to move by
	EVENT(On이벤트, 주사위리롤)     // dice were rolled again
	STAGE(On타일이벤트, 타일도착)   // the party came to a tile
	static void CallOn타일도착(TileType 타일타입);
	EVENT(On타일이벤트, 타일도착_외부효과감소시점) // party-wide effects that last so many tiles have run down
	STAGE(On타일이벤트, 타일이벤트종료)            // what the tile brought is over; stamina and time are spent next
	static void CallOn월드타일이벤트종료(TileType 타일타입) { on타일이벤트종료(타일타입); }
	EVENT(On이벤트, 갈림길도착) // nobody raises it yet
	EVENT(On이벤트, 갈림길선택) // nobody raises it yet

	// Rest, feast and camp
	EVENT(On이벤트, 휴식진입)                       // the camp after a floor's last fight
	EVENT(On휴식스킬등록, 휴식스킬등록)             // a rest begins; skills may add ways to spend it
	EVENT(On이벤트, 휴식)                           // a rest is over
	EVENT(On이벤트With수치값, 휴식포인트남기고종료) // with the rest points left
	EVENT(On이벤트, 기도)                           // prayed
	EVENT(On이벤트, 수련)                           // trained
	EVENT(On이벤트, 치료)                           // treated
	EVENT(On이벤트, 만찬)                           // feasted
	EVENT(On이벤트, 노숙)                           // nobody raises it yet
	EVENT(On이벤트, 수면할예정)                     // nobody raises it yet
	EVENT(On이벤트, 수면)                           // nobody raises it yet
	EVENT(On이벤트, 고문)                           // nobody raises it yet

	// Time, stamina, tendency, gold and skill points
	EVENT(On이벤트, 하루시작)                        // a new day, before its time passes
	STAGE(On이벤트With수치값, 시간흐름_효과회수시점) // party-wide effects that last so many hours run down
	STAGE(On이벤트With수치값, 시간흐름)              // with the hours that passed
	static void CallOn시간흐름(int 수치값);
	EVENT(On이벤트With수치값, 기력소모)     // with the stamina left
	EVENT(On이벤트With수치값, 성향수치변동) // with the change of the tendency
	EVENT(On이벤트With수치값, 금화획득)     // with the gold gained
	EVENT(On이벤트With수치값, 금화소모)     // with the gold spent
	EVENT(On이벤트With수치값, SP소모)       // with the skill points spent
	EVENT(On이벤트, 상점방문)               // a shop opened
	EVENT(On이벤트With수치값, 상점구매)     // with the price paid

	// Party, skills, class and items
	EVENT(On스킬이벤트, 스킬배울예정)             // about to be learnt
	EVENT(On스킬이벤트, 스킬배움)                 // learnt and paid
	EVENT(On캐릭터이벤트, 전직)                   // with the hero in the new class
	EVENT(On캐릭터이벤트, 동료획득)               // a companion joined
	EVENT(On캐릭터이벤트, 동료친밀도상승)         // a companion thinks better of the party
	EVENT(On캐릭터이벤트, 동료경험치획득)         // a companion is about to gain experience
	EVENT(On효과이벤트, 전역효과부여할예정)       // a party-wide effect is about to come
	EVENT(On효과이벤트, 전역효과부여)             // it came
	EVENT(On유물이벤트, 유물획득)                 // an artifact was gained
	EVENT(On소모품이벤트, 소모품획득)             // an item came into the bag
	EVENT(On소모품이벤트, 소모품사용할예정)       // about to be used
	EVENT(On소모품이벤트, 소모품사용)             // used, anywhere
	EVENT(On소모품이벤트, 월드소모품사용)         // used outside a fight
	EVENT(On소모품이벤트, 소모품버림)             // thrown away
	EVENT(On이벤트With대상수치값, 월드회복할예정) // about to heal outside a fight; the amount stands
	EVENT(On이벤트With대상수치값, 월드회복)       // healed outside a fight
	EVENT(On랜덤이벤트선택, 랜덤이벤트선택)       // an answer was chosen and its consequences have begun

	// What the bus asks of the characters and the fight, which set these at the start of the program.
	static inline std::string (*TextOf)(const Data_Character *) = [](const Data_Character *) {
		return std::string("?");
	};
	static inline Data_Character *(*GetCharacter)(CharacterSide side, int place) =
	    [](CharacterSide, int) -> Data_Character * { return nullptr; };
};

#undef EVENT
#undef STAGE

using Bus = Global_InWorldEventSystem;
