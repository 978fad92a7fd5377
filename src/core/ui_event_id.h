// The commands with which rules and screens reach each other, see ui_event.h for how to use them.
// Each says what everyone who raises or serves it passes; the comment tells what the name leaves open.
// Objects come as plain pointers: who keeps one past the call holds it in the way of its kind.
#pragma once

#include "core/ui_event.h"
#include "engine/geometry.h"
#include "engine/json.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
// Lists the commands of the bus as compile-time constants that tie a number and a printable name
// to argument types. Whoever raises a command and whoever serves it derive the same tuple type
// from the same constant, which is what makes the untyped pointer between them readable. The
// number finds the handlers at run time, while the name serves the log. Types from other headers
// are merely declared, so including the list does not pull in their definitions. Arguments travel
// by reference and a raise returns after its last handler, so a handler that goes on later must
// copy what it needs.
class Button;
// The second half of what OnSelectRewardCard hands over, in commands 63 and 193. Since the card
// changes hands there, a callee that ignores the pointer leaves the card with nobody to put it
// away.
class Component;
class Object;
}
// An incomplete struct is enough for these commands, because UIEvent only names its argument types
// and stores none of them. Code that looks inside the object needs the header that defines it, and
// so does code that passes a pointer to a derived class, since the compiler must see the
// inheritance to convert it. Merely passing the same pointer on needs neither.
struct Artifact;
struct BackendError;
// Command 15 carries an item pointer and a callback that takes one too, so the callee can hand the
// item back and the raiser need not capture it.
struct CatalogItem;
// Commands 106, 108, 165 and 168 pass the object itself, while 95 and 96 pass a ConsumableID with
// the number of a slot. The enum class does not convert to or from int by itself, so those two
// cannot be swapped by mistake.
struct Consumable;
// Passed by const reference, like the login, panel, tooltip and ending data below. The reference
// stays one all the way to the handler, so nothing is copied on the way and the raiser may build
// the value right in the call. Such a temporary is gone once the raise returns, so a handler that
// shows it for longer keeps a copy.
struct Data_CampaignOption;
// Commands 73 to 76 tell the new amount of a character's value, while 84 to 87 tell a change. A
// block of 5 that gains 3 is raised as 8 by command 73; a gain of 3 in command 84 is raised as 3.
// A display that adds up the first kind, or shows the second as a total, is wrong from the first
// raise on.
struct Data_Character;
struct Data_CombatSet;
struct Data_CombatTarget;
// Command 116 passes one dialog as a bare pointer, but 117 to 120 pass vectors of Ref. A handler
// that shows a chain over many frames copies the vector and holds the Refs with it; keeping only
// the reference would leave it with a vector that belongs to the raiser.
struct Data_Dialog;
// Command 120 has these by value inside a vector. Naming a reference to that vector type does not
// instantiate it, so the declaration suffices here; building the vector or reading its elements
// takes the full definition.
struct Data_DialogChoice;
// The vector in command 148 is const, but the dice that it points to are not, so a handler can
// still change them. Copying the vector copies bare pointers and keeps no die alive. The same goes
// for the rewards in command 112 and the tiles in command 151.
struct Data_Dice;
struct Data_EndingParameter;
struct Data_Event;
struct Data_LoginInfo;
struct Data_NoticePanel;
struct Data_Path;
struct Data_PurchasePanel;
struct Data_RandomEvent;
// Commands 192 and 193 differ in what their callbacks take: the first gives only the chosen
// reward, the second also the card that showed it. A callback written for one does not fit the
// other.
struct Data_Reward;
struct Data_RewardSet;
struct Data_RootBattleEvent;
struct Data_Skill;
struct Data_StartQuestionOption;
struct Data_Tile;
struct Data_Tooltip;
struct Data_YesNoPanel;
// Commands 127 and 128 are raised even when the event was not found, so a handler tests for null
// before it reads the row.
struct DLEventTableData;
// Command 140 passes the amount now and then the one before: an effect that grows from 2 to 5 is
// raised as 5, 2. Both are plain ints, so the compiler does not notice a swap, and a handler that
// subtracts the wrong way round shows a gain as a loss.
struct Effect;
struct Graphic_CameraWork;
struct Graphic_WorldScarlett;
// Command 107 carries its own callbacks, one that takes the target and one without arguments.
// Commands 105 and 106 carry none, so what comes of those selections has to travel by another way
// than the raise itself.
struct ICombatTargetSelectable;
struct MagnaCartaOption;
// Null has a meaning of its own in command 32. Commands 36 and 37 take the same pointer type next
// to the records but promise nothing about null, so the two cases should not be treated as one.
struct PlayerLeaderboardEntry;
struct RecordScoreInfo;
struct SubUI_RewardCardBundle;
// Commands 265 and 266 both carry the event, so several waits can be told apart by their pointers.
// A pair without arguments, such as 248 and 249, gives its handlers nothing to match one raise
// with the other.
struct WaitForEvent;
// Unlike the structs above, an enum class declared with its underlying type is already complete,
// so these go by value. The type after the colon must agree with the one in the defining header,
// or the two declarations do not compile together. Naming one of the values still takes that
// header.
enum class ArtifactID : int;
enum class CampaignBonus : int;
enum class CampaignMode : int;
enum class CharacterID : int;
enum class CharacterSelectEffectType : int;
enum class ChoiceRewardTitle : int;
enum class ConsumableID : int;
enum class CurrencyType : int;
enum class CutSceneType : int;
enum class EffectID : int;
enum class GachaType : int;
enum class GuideHandOption : int;
enum class GuideType : int;
enum class InventoryTab : int;
enum class LobbyGuideType : int;
enum class LobbyMenu : int;
enum class MagnaCartaID : int;
enum class MiniGuideType : int;
enum class ProfileMenu : int;
enum class SceneType : int;
enum class ShopType : int;
enum class SkillID : int;
// Command 171 passes the value before first and the one now second, the opposite order of the
// amounts in command 140. Both have this same type, so a swap compiles.
enum class Tendency : int;
enum class TileType : int;

// Each number must belong to one command only. Handlers are looked up by number alone, and their
// arguments are cast to the type of the command with which they registered; two commands that
// share a number would still compile, but a raise of one would make the handlers of the other read
// a tuple of the wrong type. Gaps do no harm, as between 175 and 178, because the numbers are keys
// of a map and not indices. An Action may be empty where a command allows none, and calling an
// empty std::function throws, so a handler tests it first.
struct UIEventID {
	using Action = std::function<void()>;
	using OnChooseReward = std::function<void(Data_Reward *chosen)>;
	// The card is the callee's now, to keep or to put away.
	using OnSelectRewardCard = std::function<void(Data_Reward *chosen, engine::Component *card)>;
	using Vec2 = engine::Vec2;

// COMMAND(121, Combat_RefreshTurnCount, int) becomes a constexpr UIEvent<int> that holds 121 and
// the text "Combat_RefreshTurnCount"; with no types given it becomes a UIEvent<>. The text is made
// from the identifier, so renaming a command also changes its line in the log. Commas between
// types are no trouble, since the variadic part puts them back as written. The constants belong to
// the struct, so no UIEventID object is needed to use them.
#define COMMAND(number, name, ...) static constexpr UIEvent<__VA_ARGS__> name{number, #name};

	// The title: log-in, lobby and its pages
	COMMAND(0, Share_ToggleQuit)
	COMMAND(1, Title_OpenEULA)
	COMMAND(2, Title_Open로딩UI)
	COMMAND(3, Title_Close로딩UI)
	COMMAND(4, Title_Open로그인UI)
	COMMAND(5, Title_Open로그인UI_NickNameStep, const Data_LoginInfo &)
	COMMAND(6, Title_Close로그인UI)
	COMMAND(7, Title_Open크레딧수집UI, Action)
	COMMAND(8, Title_Close크레딧수집UI)
	COMMAND(9, Tield_Open프로필위젯)
	COMMAND(10, Title_Open캠페인설정UI,
	        std::function<void(CampaignMode, int level, const std::vector<MagnaCartaID> &oaths, int rankLevel,
	                           bool useMasterKey)>,
	        CharacterID)
	COMMAND(11, Title_Close캠페인설정UI)
	COMMAND(12, Title_Open로비UI)
	COMMAND(13, Title_Close로비UI)
	COMMAND(14, Title_Open로비메뉴UI, LobbyMenu) // every page of the lobby opens or closes itself
	COMMAND(15, Title_Open상점아이템정보UI, CatalogItem *, std::function<void(CatalogItem *)>)
	COMMAND(16, Title_Close상점아이템정보UI)
	COMMAND(17, Title_On구매성공)
	COMMAND(18, Title_Open출석UI)
	COMMAND(19, Title_Open출석UI_WithCloseEvent, Action)
	COMMAND(20, Title_Close출석UI)
	COMMAND(21, Title_Open업적UI)
	COMMAND(22, Title_Close업적UI)
	COMMAND(23, Title_Open이벤트UI, Data_Event *, Action) // what follows its closing, or none
	COMMAND(24, Title_Close이벤트UI)
	COMMAND(25, Title_Open도감UI)
	COMMAND(26, Title_Close도감UI)
	COMMAND(27, Title_Open공지UI, Action) // what follows its closing, or none
	COMMAND(28, Title_Close공지UI)
	COMMAND(29, Title_Open우편UI)
	COMMAND(30, Title_Close우편UI)
	COMMAND(31, Title_Open프로필UI)
	COMMAND(32, Title_Open프로필With랭킹기록UI, const PlayerLeaderboardEntry *) // none shows the player's own records
	COMMAND(33, Title_Close프로필UI)
	COMMAND(34, Title_Open프로필메뉴UI, ProfileMenu)
	COMMAND(35, Title_Close프로필메뉴UI)
	COMMAND(36, Title_Open랭킹기록UI, const PlayerLeaderboardEntry *, const engine::Json &)
	COMMAND(37, Title_Open랭킹기록UI_연승기록, const PlayerLeaderboardEntry *, const engine::Json &)
	COMMAND(38, Title_Open해금관리UI)
	COMMAND(39, Title_Open기록UI, const engine::Json &)
	COMMAND(40, Title_Open기록UI_연승기록, const engine::Json &)
	COMMAND(41, Title_Open기록점수UI, const RecordScoreInfo &)
	COMMAND(42, Title_Close기록점수UI)
	COMMAND(43, Title_Open기록선택UI)
	COMMAND(44, Title_Close기록선택UI)
	COMMAND(45, Title_Open인벤토리UI, InventoryTab)
	COMMAND(46, Title_Open아이콘변경UI)
	COMMAND(47, Title_아이콘변경)
	COMMAND(48, Title_Open캐릭터선택UI)
	COMMAND(49, Title_Close캐릭터선택UI)
	COMMAND(50, Title_Open시작유물선택UI, std::function<void(ArtifactID)>, CharacterID, CampaignBonus)
	COMMAND(51, Title_Open시작소모품선택UI, std::function<void(ConsumableID)>, CampaignBonus)
	COMMAND(52, Title_Close시작아이템선택UI)
	COMMAND(53, Title_Open서약선택UI, std::function<void(const MagnaCartaOption &)>)
	COMMAND(54, Title_Close서약선택UI)
	COMMAND(55, Title_Open진행중인랭크기록UI, const engine::Json &)
	COMMAND(56, Title_Close진행중인랭크기록UI)
	COMMAND(57, Title_OpenCashShopUI)
	COMMAND(58, Title_CloseCashShopUI)
	COMMAND(59, Title_OnCloseCashShopUI)
	COMMAND(60, Title_Open시작선택, const Data_CampaignOption &, const std::vector<std::string> &,
	        std::function<void(const Data_StartQuestionOption &)>)
	COMMAND(61, Share_Open컷씬, CutSceneType, Action)
	COMMAND(62, Share_Close컷씬)
	COMMAND(63, Title_OpenUnlockGachaChoice, ChoiceRewardTitle, const std::vector<std::string> &, OnSelectRewardCard)
	COMMAND(64, Title_OpenStuffGachaResult, const std::vector<std::string> &)
	COMMAND(65, Title_Open가챠확률UI, GachaType)
	COMMAND(66, Title_Close가챠확률UI)
	COMMAND(67, Title_Refresh가챠UI)
	COMMAND(68, Title_인벤토리갱신)
	COMMAND(69, Title_On재화소모클라이언트눈속임연출, CurrencyType, int)
	COMMAND(70, Title_Open계정삭제동의패널)
	COMMAND(71, Title_베타옵션레인저갱신)

	// What the rules tell the displays
	COMMAND(72, Global_On유물효과발동, Artifact *)
	COMMAND(73, Combat_On방어도변동, Data_Character *, int)                // its block now
	COMMAND(74, Combat_On생명력변동, Data_Character *, int, int)           // life now, and at most
	COMMAND(75, Combat_On효과변동, Data_Character *, Effect *, int)        // its amount now
	COMMAND(76, Combat_On효과변동_전용UI, Data_Character *, Effect *, int) // for effects with a display of their own
	COMMAND(77, Combat_On효과및방어도초기화, Data_Character *)
	COMMAND(78, Combat_On캐릭터선택됨, Data_Character *, CharacterSelectEffectType)
	COMMAND(79, Combat_On캐릭터선택끝남, Data_Character *)
	COMMAND(80, Combat_On행동력변동)
	COMMAND(81, Combat_Show장기전연출)
	COMMAND(82, World_On전직)
	COMMAND(83, Global_OnSP변동)
	COMMAND(84, World_On생명력변동, int)   // the change
	COMMAND(85, World_On스테미너변동, int) // the change
	COMMAND(86, World_On금화변동, int)     // the change
	COMMAND(87, World_OnSP변동, int)       // the change
	COMMAND(88, Global_On성향수치변동)
	COMMAND(89, Global_On성향단계변동)
	COMMAND(90, Global_On유물수치변동, ArtifactID, int) // its counter now
	COMMAND(91, Global_On유물갱신, Artifact *)
	COMMAND(92, Global_On유물갱신_With등장연출, Artifact *, Vec2)
	COMMAND(93, Global_On유물제거, Artifact *)
	COMMAND(94, Global_On소모품갱신)
	COMMAND(95, Global_On소모품갱신_With등장연출, ConsumableID, int)       // its slot
	COMMAND(96, Global_On소모품갱신_With스크롤회수연출, ConsumableID, int) // its slot
	COMMAND(97, Global_On소모품팝업강제종료)
	COMMAND(98, Global_On동료해산)

	// The fight
	COMMAND(99, Combat_On전투씬로드)
	COMMAND(100, Combat_On휴식시작)
	COMMAND(101, Combat_OpenActionUI, Data_Character *)
	COMMAND(102, Combat_RefreshSkillUI)
	COMMAND(103, Combat_ShowSkillDescription, Data_Skill *)
	COMMAND(104, Combat_HideSkillDescription)
	COMMAND(105, Combat_OpenTargetSelectUI_Skill, Data_Character *, Data_Skill *)
	COMMAND(106, Combat_OpenTargetSelectUI_Consumable, Consumable *)
	COMMAND(107, Combat_OpenTargetSelectUI_DLEvent, ICombatTargetSelectable *, std::function<void(Data_CombatTarget *)>,
	        Action)
	COMMAND(108, Combat_OpenDescriptionUI_Consumable, Consumable *)
	COMMAND(109, Combat_OnTargetSelectCanceled)
	COMMAND(110, Combat_CloseAllActionUI)
	COMMAND(111, Combat_CloseSelectTargetUI)
	COMMAND(112, Combat_OpenTrade, const std::vector<Data_Reward *> &, std::function<void(int exchanges)>)
	COMMAND(113, Combat_OpenBattleEvent, Data_RootBattleEvent *, Action) // what follows, or none
	COMMAND(114, Combat_SetNextBattleEvent, const std::string &, Action)
	COMMAND(115, Combat_CloseBattleEvent)
	COMMAND(116, Combat_ShowSimpleDialog, Data_Dialog *)
	COMMAND(117, Combat_ShowSimpleDialogChain, const std::vector<Ref<Data_Dialog>> &)
	COMMAND(118, Combat_ShowDialogChain, const std::vector<Ref<Data_Dialog>> &, Action)
	COMMAND(119, Combat_ShowDialogChainSingleChoice, const std::vector<Ref<Data_Dialog>> &, const std::string &, Action)
	COMMAND(120, Combat_ShowDialogChainWithChoices, const std::vector<Ref<Data_Dialog>> &,
	        const std::vector<Data_DialogChoice> &)
	COMMAND(121, Combat_RefreshTurnCount, int)
	COMMAND(122, Combat_OpenTurnCount)
	COMMAND(123, Combat_CloseTurnCount)
	COMMAND(124, Combat_OpenPasswordEvent, std::function<void(const std::string &word)>)
	COMMAND(125, Combat_ClosePasswordEvent)
	COMMAND(126, Combat_SetActiveFastBtnForCutScene, bool)
	COMMAND(127, Combat_LoadDLEvent_FromRootDL, const DLEventTableData *) // none when there is no such event
	COMMAND(128, Combat_LoadDLEvent_FromPrevDL, const DLEventTableData *) // none when there is no such event
	COMMAND(129, Combat_LoadSimpleDLEvent, const std::string &, Data_Character *)
	COMMAND(130, Combat_AddSimpleDLEvent, const std::string &, Data_Character *)
	COMMAND(131, Combat_ForceStopDLevent)
	COMMAND(132, Combat_LoadEndingScene, const Data_EndingParameter &, Action)
	COMMAND(133, Combat_OpenLastryDialog, const Data_EndingParameter &, Action)

	// The world
	COMMAND(134, World_On월드씬로드)
	COMMAND(135, World_On월드캐릭터로드, Graphic_WorldScarlett *)
	COMMAND(136, World_Open몇일째, int)
	COMMAND(137, WorldCombat_On시간변동)
	COMMAND(138, World_OnTileEventEnd, TileType, bool, bool) // uses stamina, spends time
	COMMAND(139, World_HandleTileEvent, TileType)
	COMMAND(140, World_전역효과변동, Effect *, int, int) // its amount now, and before
	COMMAND(141, WShortCut_RollDice)
	COMMAND(142, World_OpenDiceUI)
	COMMAND(143, World_RollDiceUIWithPresets, const std::vector<int> &)
	COMMAND(144, World_RollDiceUI_All)
	COMMAND(145, World_CloseDiceUI)
	COMMAND(146, World_On주사위선택, Data_Dice *)
	COMMAND(147, World_On타일좌표선택, Data_Path *, bool) // backwards?
	COMMAND(148, World_예상도착지점보이기, const std::vector<Data_Dice *> &)
	COMMAND(149, World_예상도착지점숨기기)
	COMMAND(150, World_방향선택버튼보이기)
	COMMAND(151, World_타일이미지로드_월드씬진입시, const std::vector<Data_Tile *> &)
	COMMAND(152, World_타일이미지교체_단일, Data_Tile *)
	COMMAND(153, World_타일이미지새로고침)
	COMMAND(154, World_TileGizmo비활성화)
	COMMAND(155, World_TileGizmo활성화)
	COMMAND(156, World_Open전직UI)
	COMMAND(157, World_Close전직UI)
	COMMAND(158, World_Open노숙UI)

	// Screens of the run
	COMMAND(159, Share_OpenShopUI, ShopType, std::function<void(int bought)>)
	COMMAND(160, Share_OpenRestUI, Action)
	COMMAND(161, Share_CloseRestUI)
	COMMAND(162, Share_OpenFeastUI, Action)
	COMMAND(163, Share_CloseFeastUI)
	COMMAND(164, Share_AddRestPoint, int)
	COMMAND(165, World_OpenTargetSelectUI_Consumable, Consumable *)
	COMMAND(166, World_CloseTargetSelectUI)
	COMMAND(167, Share_OpenChangeAllyUI, Data_Character *, bool, Action) // needs a skill set?
	COMMAND(168, Share_OpenChangeConsumableUI, Consumable *, Action)
	COMMAND(169, World_Open동료정보창, Data_Character *)
	COMMAND(170, World_Close동료정보창)
	COMMAND(171, World_OnRefresh성향수치, Tendency, Tendency) // before, and now
	COMMAND(172, World_CloseVPChange)
	COMMAND(173, World_On상태탭알림)
	COMMAND(174, World_RecommendSkill)
	COMMAND(175, World_CloseRecommendSkill)
	COMMAND(178, World_On플레이어데미지)
	COMMAND(179, World_On플레이어사망)
	COMMAND(180, Share_ShowOverlayOuch)
	COMMAND(181, Share_HideConsumableUI)
	COMMAND(182, Share_OnCloseAllySkillTab)
	COMMAND(183, Share_OnClosePlayerSkillTab)
	COMMAND(184, Share_OnCloseStatusTab)
	COMMAND(185, Share_OpenSkillTab)
	COMMAND(186, Share_OpenSkillTabWithFocus, SkillID)
	COMMAND(187, Share_OpenAllySkillTab, Data_Character *)
	COMMAND(188, Share_ClosePlayerSkillTab)
	COMMAND(189, Share_CloseAllySkillTab)
	COMMAND(190, Share_OpenStatusTab)
	COMMAND(191, Share_CloseStatusTab)
	COMMAND(192, Share_OpenChoiceRewardUI, ChoiceRewardTitle, Data_RewardSet *, OnChooseReward)
	COMMAND(193, Share_OpenChoiceRewardUI_WithCardBundle, ChoiceRewardTitle, SubUI_RewardCardBundle *,
	        OnSelectRewardCard)
	COMMAND(194, Share_CloseChoiceRewardUI)
	COMMAND(195, Combat_OpenCombatRewardUI, Data_CombatSet *, Action)
	COMMAND(196, Combat_HideCombatRewardUI)
	COMMAND(197, Combat_ReshowCombatRewardUI)
	COMMAND(198, Combat_CloseCombatRewardUI)

	// Pop-ups and panels of every scene
	COMMAND(199, Share_OpenUnlockUI)
	COMMAND(200, Share_CloseUnlockUI)
	COMMAND(201, Share_OpenRandomEventUI, Data_RandomEvent *, Action)
	COMMAND(202, Share_CloseRandomEventUI)
	COMMAND(203, Share_OpenScoreUI, Action, bool) // was the run won?
	COMMAND(204, Share_CloseScoreUI)
	COMMAND(205, Share_OpenSettingUI)
	COMMAND(206, Share_CloseSettingUI)
	COMMAND(207, Share_OpenHelpUI)
	COMMAND(208, Share_CloseHelpUI)
	COMMAND(209, Share_Open쿠폰UI)
	COMMAND(210, Share_Close쿠폰UI)
	COMMAND(211, Share_OpenRegisterUI)
	COMMAND(212, Share_CloseRegisterUI)
	COMMAND(213, Share_ErrorRegisterUI, const BackendError *)
	COMMAND(214, Share_OpenIDPWUI)
	COMMAND(215, Share_CloseIDPWUI)
	COMMAND(216, Share_ErrorIDPWUI, const BackendError *)
	COMMAND(217, Share_OpenUploadErorrUI)
	COMMAND(218, Share_CloseUploadErorrUI)
	COMMAND(219, Share_캐릭터초상화갱신)
	COMMAND(220, Share_노치대응)
	COMMAND(221, Share_Show상단바재화)
	COMMAND(222, Share_Hide상단바재화)
	COMMAND(223, Share_OpenYesNoPopUp, const Data_YesNoPanel &)
	COMMAND(224, Share_CloseYesNoPopUp)
	COMMAND(225, Share_OpenNoticePopUp, const Data_NoticePanel &)
	COMMAND(226, Share_CloseNoticePopUp)
	COMMAND(227, Share_OpenPurchasePopUp, const Data_PurchasePanel &)
	COMMAND(228, Share_ClosePurchasePopUp)
	COMMAND(229, Share_NetworkError)
	COMMAND(230, Share_AbnormalAccessDetected, int)
	// The message, where it came from, and the recent log.
	COMMAND(231, Share_ErrorGenerated, const std::string &, const std::string &, const std::vector<std::string> &)

	// Tooltips; the point is where they show
	COMMAND(232, ToolTipShow_Reward, Data_Reward *, Vec2)
	COMMAND(233, ToolTipShow_Skill, SkillID, Vec2)
	COMMAND(234, ToolTipShow_SkillInfo, SkillID, Vec2)
	COMMAND(235, ToolTipShow_Effect, EffectID, Vec2)
	COMMAND(236, ToolTipShow_EffectInstance, Effect *, Vec2)
	COMMAND(237, ToolTipShow_Artifact, ArtifactID, Vec2)
	COMMAND(238, ToolTipShow_Consumable, ConsumableID, Vec2)
	COMMAND(239, ToolTipShow_Character, Data_Character *, Vec2)
	COMMAND(240, ToolTipShow_Ally, CharacterID, Vec2)
	COMMAND(241, ToolTipShow_Tile, TileType, Vec2)
	COMMAND(242, ToolTipShow_Achievement, int, Vec2) // an achievement
	COMMAND(243, ToolTipShow, const Data_Tooltip &, Vec2)
	COMMAND(244, ToolTipHide_Current)
	COMMAND(245, PopUpOpen_LegacyUnlock)
	COMMAND(246, PopUpOpen_LegacyExlore)
	COMMAND(247, PopUpClose_Current)

	// The canvas over all scenes
	COMMAND(248, Global_입력차단)
	COMMAND(249, Global_입력차단해제)
	COMMAND(250, Global_네트워크대기)
	COMMAND(251, Global_네트워크대기해제)
	COMMAND(252, Global_암전)
	COMMAND(253, Global_암전해제)
	COMMAND(254, Global_모든암전해제)
	COMMAND(255, Global_암전즉시해제)
	COMMAND(256, Global_일정시간동안암전, float)
	COMMAND(257, Global_ShowMsg, const std::string &)       // the key of its text
	COMMAND(258, Global_ShowMsg_Error, const std::string &) // the same in red
	COMMAND(259, Global_ShowMsg_NotImplemented)
	COMMAND(260, Global_OnCameraMoved, Vec2) // by how much

	// Guides
	COMMAND(261, Global_OpenGuide, GuideType, Action)
	COMMAND(262, Global_CloseGuide)
	COMMAND(263, Global_EnqueueMiniGuide, MiniGuideType)

	// Scene changes
	COMMAND(264, Global_씬이동, SceneType)
	COMMAND(265, Global_씬이동대기, WaitForEvent *)
	COMMAND(266, Global_씬이동대기해제, WaitForEvent *)
	COMMAND(267, Global_씬이동차단)

	// The tutorial
	COMMAND(268, Tutorial_On월드씬로드, Graphic_CameraWork *, Graphic_WorldScarlett *)
	COMMAND(269, Tutorial_Open월드튜토리얼UI)
	COMMAND(270, Tutorial_On전투씬로드, Action) // starts the fight
	COMMAND(271, Tutorial_HideWorldUI)
	COMMAND(272, Tutorial_AppearWorldUI)
	COMMAND(273, Tutorial_OpenDiceUI_WithPreset, int) // the face that every die will show
	COMMAND(274, Tutorial_ShowWorld말풍선_아무곳이나터치시진행, const std::string &, Vec2, Action)
	COMMAND(275, Tutorial_ShowWorld말풍선_자동진행, const std::string &, Vec2, Action)
	// One after another, so many seconds each.
	COMMAND(276, Tutorial_ShowWorld말풍선_대사반복, const std::vector<std::string> &, Vec2, float)
	COMMAND(277, Tutorial_HideWorld말풍선)
	COMMAND(278, Tutorial_World입력차단)
	COMMAND(279, Tutorial_World입력차단해제)
	// What to lift to the front, and the only button that works.
	COMMAND(280, Tutorial_World버튼클릭강제하기, engine::Object *, engine::Button *, Action)
	COMMAND(281, Tutorial_ShowCombatButtle_Quen아무곳이나터치시진행, const std::string &, Action)
	COMMAND(282, Tutorial_ShowCombatButtle_Quen자동진행, const std::string &, Action)
	COMMAND(283, Tutorial_ShowCombatButtle_Cube, const std::string &, Action)
	COMMAND(284, Tutorial_HideCombatBubble)
	COMMAND(285, Tutorial_Combat입력차단)
	COMMAND(286, Tutorial_Combat입력차단해제)
	COMMAND(287, Tutorial_Combat스킬사용강제하기, SkillID)
	COMMAND(288, Tutorial_Combat스킬사용강제해제)
	COMMAND(289, Tutorial_Combat액션UI딜레이, bool)
	COMMAND(290, Tutorial_Combat행동력전부소모강제하기)
	COMMAND(291, Tutorial_Combat행동력전부소모강제해제)
	COMMAND(292, Tutorial_ShowGuideHand, Vec2, float, GuideHandOption) // turned by so many degrees
	COMMAND(293, Tutorial_HideGuideHand)
	COMMAND(294, Tutorial_Lobby_툴팁로드, LobbyGuideType)
	COMMAND(295, Tutorial_Lobby_아무곳이나터치, Action)
	COMMAND(296, Tutorial_Lobby_대상버튼클릭강제, engine::Object *, engine::Button *, Action)

#undef COMMAND
};
