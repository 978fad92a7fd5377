// The figures of the heroes.
#include "presentation/figures/figure_kind.h"

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// Scarlett's later classes move like her first one, until they have rows of their own with .like = &warrior.
const AddedFigure warrior({
    .name = "Warrior",
    .who = {CharacterID::Scarlett_Warrior, CharacterID::Scarlett_Knight, CharacterID::Scarlett_Lancer,
            CharacterID::Scarlett_Paladin, CharacterID::Scarlett_ArchKnight, CharacterID::Scarlett_Reaper,
            CharacterID::Scarlett_Berserker},
    .sounds = {"ASH_Warrior", "ASH_Scarlett_CommonSFX", "ASH_Scarlett_VoicePack"},
    .acts =
        {
            {{Warrior_공격, Warrior_악식, Warrior_포식, G_라이트닝소드, G_마그마스피어, G_독성격류}, "Attack"},
            {{Warrior_방어, Warrior_카운터디펜스, Warrior_전력방어}, "Defense"},
            {{Warrior_더블슬래시}, "DoubleSlash"},
            {{Warrior_횡베기}, "Across"},
            {{Warrior_약점노리기}, "WeakPoint"},
            {{Warrior_데들리스트라이크}, "DeadlyStrike"},
        },
    .moves =
        {
            {"Across", Field + Vec2{1, 0}},
            {"Attack", Front},
            {"DoubleSlash", Front},
            {"WeakPoint", Front, 0.15f, 0.35f},
            {"DeadlyStrike", Front, 1},
        },
    .events = {{0, {OneShot("Warrior_Across", Victims + Up(0.7f))}}},
});

}
