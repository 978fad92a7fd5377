/*
 * Creates the adversities and oaths of a run, switches them on and off, and keeps the ids of its
 * expansions. Starting and loading a run both go through Begin and differ in whether Init is
 * called. Saves hold just numbers, the level or the ids, from which loading creates the objects
 * anew. Adversities and oaths are appended to their lists, so a reset has to come before either.
 */
#include "campaign/modifiers.h"

#include "campaign/saved_text.h"
#include "core/constants.h"
#include "core/ids/expansion_id.h"
#include "core/run_save.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "items/run_modifiers.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using namespace Global_CampaignData;
using Save = Global_CampaignSaveLoadHelper;

// The rules begin to listen first; what a modifier does at the start of a run is done once and saved with the run.
template <class Modifier> static void Begin(const Ref<Modifier> &modifier, bool isNewCampaign)
{
	modifier->Enable();
	if(isNewCampaign)
		modifier->Init();
}

// Each modifier is switched off before the list lets go of it; one that stayed enabled would go on
// acting after its run.
template <class Modifier> static void End(std::vector<Ref<Modifier>> &modifiers)
{
	for(const Ref<Modifier> &modifier : modifiers)
		modifier->Disable();
	modifiers.clear();
}

// --- adversity

static int level;
static std::vector<Ref<Adversity>> adversities;

// Level 3 creates the adversities 1, 2 and 3, and level 0 none.
static void BeginLevel(int value, bool isNewCampaign)
{
	level = value;
	for(int id = 1; id <= level; ++id)
		시련::AddNewAdversity(id, isNewCampaign);
}

int 시련::CurrentAdvValue() { return level; }
const std::vector<Ref<Adversity>> &시련::advList() { return adversities; }
bool 시련::CheckExist(AdversityType type)
{
	return std::ranges::any_of(adversities, [type](const Ref<Adversity> &each) { return each->advType() == type; });
}

// The level stays as it is, and it is all that gets saved, so an adversity added by itself does
// not come back with a load.
void 시련::AddNewAdversity(int id, bool isNewCampaign)
{
	const Ref<Adversity> adversity = Adversity::Create(id);
	// It joins the list only afterwards, so CheckExist does not find this one yet while Enable and
	// Init run.
	Begin(adversity, isNewCampaign);
	adversities.push_back(adversity);
}

void 시련::OnCreateNewCampaign(int advValue) { BeginLevel(advValue, true); }
void 시련::SaveCurrentState() { Save::Save(SaveDataKey::시련, std::to_string(level)); }
void 시련::LoadLastCampaign()
{
	// A run without a saved level counts as level 0. The clamp keeps a bad number from asking for
	// adversities above the highest level.
	BeginLevel(std::clamp(ToInt(Save::Load(SaveDataKey::시련).value_or("0")), 0, CONST::ADVERSITY_MAX), false);
}
void 시련::OnResetCampaignData() { End(adversities); }

// --- oaths

static std::vector<Ref<Data_MagnaCarta>> oaths;

const std::vector<Ref<Data_MagnaCarta>> &대헌장::cartaList() { return oaths; }

int 대헌장::totalDifficulty()
{
	int total = 0;
	for(const Ref<Data_MagnaCarta> &oath : oaths)
		total += oath->difficulty();
	return total;
}

bool 대헌장::CheckExist(MagnaCartaID id)
{
	return std::ranges::any_of(oaths, [id](const Ref<Data_MagnaCarta> &oath) { return oath->id() == id; });
}

void 대헌장::AddNewCarta(MagnaCartaID id, bool isNewCampaign)
{
	const Ref<Data_MagnaCarta> oath = Data_MagnaCarta::Create(id);
	Begin(oath, isNewCampaign);
	oaths.push_back(oath);
}

void 대헌장::OnCreateNewCampaign(const std::vector<MagnaCartaID> &cartas)
{
	for(const MagnaCartaID id : cartas)
		AddNewCarta(id, true);
}

void 대헌장::SaveCurrentState()
{
	Save::Save(SaveDataKey::대헌장,
	           Join(oaths, ',', [](const Ref<Data_MagnaCarta> &oath) { return Number(oath->id()); }));
}

void 대헌장::LoadLastCampaign()
{
	const std::string text = Save::Load(SaveDataKey::대헌장).value_or("");
	// Passing false skips Init, whose effects are already part of the saved run.
	for(const std::string_view number : SplitList(text, ','))
		AddNewCarta(static_cast<MagnaCartaID>(ToInt(number)), false);
}

void 대헌장::OnResetCampaignData() { End(oaths); }

engine::Json 대헌장::GetCampaignRecord()
{
	// It starts as an object so that a run without oaths records an empty one and not null.
	engine::Json cartas = engine::Json::object();
	for(const Ref<Data_MagnaCarta> &oath : oaths)
		cartas[Key::GetKey(oath->id())] = oath->difficulty();
	return {{"Cartas", cartas}, {"TotalDifficulty", totalDifficulty()}};
}

// --- expansions

static std::vector<ExpansionID> expansions;

const std::vector<ExpansionID> &추가컨텐츠::expansionList() { return expansions; }
bool 추가컨텐츠::CheckExist(ExpansionID id) { return std::ranges::count(expansions, id) > 0; }

// Expansions are bare ids with nothing to enable, so the whole list is simply replaced.
void 추가컨텐츠::OnCreateNewCampaign(const std::vector<ExpansionID> &chosen) { expansions = chosen; }
void 추가컨텐츠::SaveCurrentState() { Save::Save(SaveDataKey::추가컨텐츠, Join(expansions, ',', Number)); }
void 추가컨텐츠::LoadLastCampaign()
{
	const std::string text = Save::Load(SaveDataKey::추가컨텐츠).value_or("");
	expansions.clear();
	for(const std::string_view number : SplitList(text, ','))
		expansions.push_back(static_cast<ExpansionID>(ToInt(number)));
}
void 추가컨텐츠::OnResetCampaignData() { expansions.clear(); }

engine::Json 추가컨텐츠::GetCampaignRecord()
{
	engine::Json list = engine::Json::array();
	for(const ExpansionID id : expansions)
		list.push_back(Number(id));
	return {{"ExpansionList", list}};
}
