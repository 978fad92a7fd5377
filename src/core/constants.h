// The fixed numbers of the game's rules, and the text keys of its short notices.
#pragma once

#include <string_view>

namespace CONST {
// Being inline, these may stand in a header that many .cpp files include and still be one object
// each; being constexpr, the whole numbers can serve as array sizes and case labels.
inline constexpr std::string_view VERSION = "1.0.0"; // of the game
inline constexpr int DICE_MAX = 4;
inline constexpr int ALLY_COUNT_MAX = 3;
inline constexpr int ENEMY_COUNT_MAX = 3;
inline constexpr int REWARD_COUNT_MAX = 3;
inline constexpr int CONSUMABLE_BAG_SIZE_DEFUALT = 4;
// Two places above the default of 4, which is all the room that enlarging the bag can give.
inline constexpr int CONSUMABLE_BAG_SIZE_MAX = 6;
inline constexpr int FLOOR_COUNT = 8;
// One less than FLOOR_COUNT, as floors counted from 0 to 7 are eight. The two have to change
// together.
inline constexpr int FLOOR_MAX = 7;
// Lies above FLOOR_MAX, so a table of FLOOR_COUNT entries has no place for it, and a check against
// FLOOR_MAX shuts it out.
inline constexpr int FLOOR_OF_PUMPKINS = 10; // beside the tower, while its season lasts
inline constexpr int THEME_COUNT = 3;        // floor themes
inline constexpr int DAY_LENGTH = 12;        // hours
// Leaves 8 hours of daylight: counted from 0, hours 0 to 7 are day and 8 to 11 are night.
inline constexpr int NIGHT_LENGTH = 4;       // hours, the last ones of a day
// Two hours short of a day. After a rest at hour 3 the next one is possible at hour 13, which is
// hour 1 of the following day.
inline constexpr int COOLTIME_REST = 10;     // hours between rests
inline constexpr int WEATHER_START_SHORT = 6;
inline constexpr int WEATHER_START_LONG = 8;
// The three limits rise from penalty to buff to maximum and must keep that order. A run starts
// with 12, between the first two.
inline constexpr int STAMINA_PENALTY_BOUNDARY = -1;
inline constexpr int STAMINA_BUFF_BOUNDARY = 20;
inline constexpr int STAMINA_MAX = 30;
inline constexpr int STAMINA_PENALTY_TURN = 4;     // the round from which a long battle costs stamina
// Together with the line above, the losses fall in rounds 4, 8, 12 and so on; a battle won in
// round 3 costs nothing.
inline constexpr int STAMINA_PENALTY_INTERVAL = 4; // rounds between the losses
inline constexpr int DEFAULT_RANDOMEVENT = 1000;
inline constexpr int DEFAULT_RANDOMEVENT_END = 7010;
inline constexpr int DEFAULT_START_GOLD = 250;
inline constexpr int DEFAULT_START_SP = 8;
inline constexpr int DEFAULT_START_STAMINA = 12;
inline constexpr int ADVERSITY_MAX = 10;
inline constexpr int GACHA_PRICE_STUFF = 100;
inline constexpr int GACHA_PRICE_UNLOCK = 200;
inline constexpr int MULTIGATCHA_NUM = 5;
inline constexpr int BACKEND_REQUEST_DELAY = 2; // seconds between tries
// Five tries with pauses of 2 seconds between them mean 8 seconds of waiting, besides the time
// that the requests take.
inline constexpr int BACKEND_REQUEST_COUNT_MAX = 5;
inline constexpr int RECORD_COUNT_MAX = 20; // run records kept on the device
// A float holds 0.1 only nearly. Added up ten times it ends slightly above 1, so multiply by the
// level instead of summing step by step.
inline constexpr float ADVERSITY_SCORE_BONUS = 0.1f;
inline constexpr float ADVERSITY_COIN_BONUS = 0.05f;
inline constexpr float MAGNACARTA_COIN_BONUS = 0.025f;
inline constexpr int SKIN_DEFAULT_UNIQUENUM = 99;
inline constexpr int MAGNACARTA_SCORE_PER_DIFFICULTY = 500;
inline constexpr int MAX_LOAD_COUNT = 5; // times that a ranked run may be reloaded
inline constexpr int CURRENT_SAVE_VERSION = 7;
inline constexpr int CURRENT_ARTIFACTLOCK_VERSION = 2;
// The limits are kept by rarity, and the four together allow 31 sealed artifacts.
inline constexpr int BANCARD_MAX_COMMON = 10; // common artifacts that an account may seal
inline constexpr int BANCARD_MAX_UNCOMMON = 10;
inline constexpr int BANCARD_MAX_RARE = 7;
inline constexpr int BANCARD_MAX_UNIQUE = 4;
}

// A refusal or notice is the key of its text. It is shown with the command Global_ShowMsg.
namespace CONSTKEY {
// The views point at literals, which live as long as the program, so a key may be passed on and
// kept without a copy. The text after the equals sign is what gets looked up; the constant's own
// name can change freely.
inline constexpr std::string_view MSG_에러 = "NOTICE_ERROR";
inline constexpr std::string_view MSG_돈부족 = "NOTICE_NOTENOUGH_GOLD";
inline constexpr std::string_view MSG_유물없음 = "NOTICE_NOTENOUGH_ARTIFACT";
inline constexpr std::string_view MSG_소모품없음 = "NOTICE_NOTENOUGH_CONSUMABLE";
inline constexpr std::string_view MSG_음식없음 = "NOTICE_NOTENOUGH_FOOD";
inline constexpr std::string_view MSG_동료경험치부족 = "NOTICE_NOTENOUGH_ALLYEXP";
inline constexpr std::string_view MSG_기력부족 = "NOTICE_NOTENOUGH_STAMINA";
inline constexpr std::string_view MSG_동료칸부족 = "NOTICE_NOTENOUGH_ALLYSLOT";
inline constexpr std::string_view MSG_크리스탈없음 = "NOTICE_NOTENOUGH_CRYSTAL";
inline constexpr std::string_view MSG_티켓없음 = "NOTICE_NOTENOUGH_TICKET";
inline constexpr std::string_view MSG_마스터열쇠없음 = "NOTICE_NOTENOUGH_MASTERKEY";
inline constexpr std::string_view MSG_후원자코인없음 = "NOTICE_NOTENOUGH_DONATIONCOIN";
inline constexpr std::string_view MSG_이미구매한상품 = "NOTICE_ALREADYBOUGHT";
inline constexpr std::string_view MSG_조각없음 = "NOTICE_NOTENOUGH_LEGACYPIECE";
inline constexpr std::string_view MSG_주화없음 = "NOTICE_NOTENOUGH_ANCIENTCOIN";
inline constexpr std::string_view MSG_시작유물해금안됨 = "NOTICE_NOTUNLOCKED_STARTARTIFACT";
inline constexpr std::string_view MSG_아이템부족 = "NOTICE_NOTENOUGH_ITEM";
inline constexpr std::string_view MSG_시작유물이글로벌밴됨 = "NOTICE_STARTARTIFACTBAN";
inline constexpr std::string_view MSG_타겟없음 = "NOTICE_NOTARGET";
inline constexpr std::string_view MSG_빈자리없음 = "NOTICE_NOPLACE";
// This and the next two tell apart what a skill lacks: its cost, its resource or its remaining
// uses.
inline constexpr std::string_view MSG_소모값없음 = "NOTICE_NOTENOUGH_COST";
inline constexpr std::string_view MSG_기술자원없음 = "NOTICE_NOTENOUGH_RESOURCE";
inline constexpr std::string_view MSG_기술횟수없음 = "NOTICE_NOTENOUGH_USES";
inline constexpr std::string_view MSG_휴식포인트없음 = "NOTICE_NOTENOUGH_RESTPOINT";
inline constexpr std::string_view MSG_휴식불가 = "NOTICE_CANTREST";
// A pair of opposites: this one refuses what needs rolled dice, the next one what is only possible
// before the roll.
inline constexpr std::string_view MSG_주사위굴려야됨 = "NOTICE_REQUIREDICEOPENED";
inline constexpr std::string_view MSG_주사위굴리기전 = "NOTICE_REQUIREDICECLOSED";
// The opposite of MSG_전투중에만사용가능 below; swapping them would tell the player the reverse of the
// rule.
inline constexpr std::string_view MSG_전투중사용불가 = "NOTICE_NOCOMBATUSE";
inline constexpr std::string_view MSG_플레이어턴에만사용가능 = "NOTICE_ONLYPLAYERTURN";
inline constexpr std::string_view MSG_아군턴에만사용가능 = "NOTICE_ONLYALLYTURN";
inline constexpr std::string_view MSG_전투중에만사용가능 = "NOTICE_ONLYCOMBATUSE";
// Narrower than the two about combat in general: it is this one fight that forbids the use.
inline constexpr std::string_view MSG_현재전투에서사용불가 = "NOTICE_CANNOTUSEINCURRENTCOMBAT";
inline constexpr std::string_view MSG_스킬사용불가 = "NOTICE_CANNOTUSETHISSKILL";
inline constexpr std::string_view MSG_소모품사용불가 = "NOTICE_CANNOTUSETHISCONSUMABLE";
inline constexpr std::string_view MSG_슬롯없음 = "NOTICE_NOSLOT";
inline constexpr std::string_view MSG_보상선택해야함 = "NOTICE_REWARDCHOICEFIRST";
// The nickname refusals are kept apart by cause, from here to MSG_GM사칭닉네임, so that the player
// learns what to change.
inline constexpr std::string_view MSG_이미존재하는닉네임 = "NOTICE_DUPLICATENICK";
inline constexpr std::string_view MSG_정규표현식미통과닉네임 = "NOTICE_REGEXNICK";
inline constexpr std::string_view MSG_부적절한닉네임 = "NOTICE_NOTALLOWEDNICK";
inline constexpr std::string_view MSG_너무짧은닉네임 = "NOTICE_SHORTNICK";
inline constexpr std::string_view MSG_너무긴닉네임 = "NOTICE_LONGNICK";
inline constexpr std::string_view MSG_GM사칭닉네임 = "NOTICE_GMNICK";
inline constexpr std::string_view MSG_내랭킹없음 = "NOTICE_NOMYRANK";
inline constexpr std::string_view MSG_네트워크에러 = "NOTICE_NETWORKERROR";
inline constexpr std::string_view MSG_구현중인기능 = "NOTICE_NOTIMPLEMENTED";
inline constexpr std::string_view MSG_튜토중못함 = "NOTICE_CANNOTATTUTORIAL";
inline constexpr std::string_view MSG_로비에서사용불가 = "NOTICE_CANNOTATLOBBY";
inline constexpr std::string_view MSG_씬이동중불가 = "NOTICE_CANNOTDURINGSCENECHANGE";
inline constexpr std::string_view MSG_구버전의기록 = "NOTICE_OLDRECORD";
inline constexpr std::string_view MSG_달성되지않은업적 = "NOTICE_NOTACHIEVEDACHIEVEMENT";
// Spelled without the underscore that NOTICE_NOTENOUGH_ARTIFACT has. Keys follow no strict
// pattern, so copy them and do not build them from parts.
inline constexpr std::string_view MSG_유물사용횟수부족 = "NOTICE_NOTENOUGHARTIFACTVALUE";
inline constexpr std::string_view MSG_유물잠금슬롯부족 = "NOTICE_NOTENOUGHBANSLOT";
inline constexpr std::string_view MSG_유물잠금꽉참 = "NOTICE_ARTIFACTFULLBAN";
inline constexpr std::string_view MSG_현재수행불가 = "NOTICE_CANNOTACTION";
// Has no NOTICE_ in front, so code that knows keys by that beginning would miss it.
inline constexpr std::string_view CONDITION불만족 = "NOPE";
// This and the next are tags to compare with, not keys of a text. Capitals count in the
// comparison.
inline constexpr std::string_view BACKEND_신규상품태그 = "New";
inline constexpr std::string_view BACKEND_단종상품태그 = "Discontinued";
}
