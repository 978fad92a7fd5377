/*
 * Keeps the player's tendency as a number and derives a grade from it. Changes pass through
 * SetPlayerVp, which counts them, updates the stored grade and notifies display and hooks. A
 * second number remembers what the world last showed, so a change made elsewhere can be presented
 * there later.
 */
#include "core/ids/tendency.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "characters/character.h"
#include "characters/figure.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"

using 성향 = Global_CampaignData::캐릭터::성향;
using UI = Global_UIEventSystem;

namespace {
struct State {
	int vp = 0, shownVp = 0; // shown when the world was last seen
	int changes = 0;
} state;
}

Tendency 성향::Calc성향등급(int vp)
{
	using enum Tendency;
	// The upper bounds are inclusive: -20 is still 냉혹한, -19 to 20 is 평범, and 80 is the first 구원자.
	if(vp <= -80)
		return 인간말종;
	if(vp <= -50)
		return 악질적인;
	if(vp <= -20)
		return 냉혹한;
	if(vp <= 20)
		return 평범;
	if(vp <= 49)
		return 상냥한;
	return vp <= 79 ? 자비로운 : 구원자;
}

int 성향::PlayerVp() { return state.vp; }
int 성향::성향변동횟수() { return state.changes; }

void 성향::SetPlayerVp(int value)
{
	const int before = state.vp;
	state.vp = value;
	if(state.vp != before)
		++state.changes;
	if(const Tendency grade = Calc성향등급(); grade != 성향등급) {
		// Sent before the grade is overwritten, because it carries the old one as well.
		UI::Call_UIEvent(UIEventID::World_OnRefresh성향수치, 성향등급, grade);
		성향등급 = grade;
		UI::Call_UIEvent(UIEventID::Global_On성향단계변동);
	}
	if(Global_SceneManager::CurrentScene() == SceneType::World)
		state.shownVp = state.vp;
	else if(Data_Character *player = PlayerCharacter(); player && player->graphic)
		player->graphic->On플레이어성향변동();
	// Also called when the value stayed the same, then with 0.
	Bus::CallOn성향수치변동(state.vp - before);
	UI::Call_UIEvent(UIEventID::Global_On성향수치변동);
}

bool 성향::피냄새남() { return 전역효과::Get효과Value(EffectID::Outer_피냄새) > 0; }

void 성향::RefreshVP_ForWorldOnly()
{
	UI::Call_UIEvent(UIEventID::World_OnRefresh성향수치, Calc성향등급(state.shownVp), Calc성향등급());
	state.shownVp = state.vp;
}

void 성향::Init() { Reset(); }

std::string 성향::Serialized성향() { return Join({state.vp, state.shownVp, state.changes}, ','); }

void 성향::LoadData(std::string_view text)
{
	const SavedFields fields(text, ',', 2, 3);
	state.vp = fields.Int(0);
	state.shownVp = fields.Int(1);
	state.changes = fields.Count() > 2 ? fields.Int(2) : 0; // older saves don't have it
	// The grade isn't saved, so it is worked out anew.
	성향등급 = Calc성향등급();
}

void 성향::Reset()
{
	state = {};
	성향등급 = Calc성향등급();
}
