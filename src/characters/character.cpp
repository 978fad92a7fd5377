// A character's numbers, its life from creation to disposal, and how it begins and ends fights and turns.
#include "characters/character.h"

#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/statistics.h"
#include "characters/figure.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "run/combat.h"
#include "skills/skill_set.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;

// The bus names characters in the log.
[[maybe_unused]] static const bool busKnowsNames = [] {
	// Set during static initialisation, so it is in place before main begins. A null character
	// becomes an empty string.
	Bus::TextOf = [](const Data_Character *character) { return character ? character->ToString() : std::string(); };
	return true;
}();

// --- how it fares in a fight

int Data_Character::Data_CombatProgress::GetOverloadAmount(SkillID id) const
{
	const auto found = std::ranges::find(overload, id, &std::pair<SkillID, int>::first);
	return found == overload.end() ? 0 : found->second;
}

void Data_Character::Data_CombatProgress::Overload(SkillID id)
{
	const auto found = std::ranges::find(overload, id, &std::pair<SkillID, int>::first);
	if(found == overload.end())
		overload.emplace_back(id, 1);
	else
		++found->second;
}

void Data_Character::Data_CombatProgress::DecreaseAllOverload()
{
	// Entries at 1 would fall to 0, so they are removed before the rest go down: 1 and 3 become a
	// single entry of 2. A skill that isn't listed counts as 0.
	std::erase_if(overload, [](const auto &each) { return each.second < 2; });
	for(auto &[id, amount] : overload)
		--amount;
}

bool Data_Character::Data_CombatProgress::GetLockSkill(SkillID id) const { return std::ranges::count(locked, id) > 0; }

void Data_Character::Data_CombatProgress::SetLockSkill(SkillID id, bool lock)
{
	// Removing first keeps a skill in the list at most once, so locking it twice still needs only
	// one unlock.
	std::erase(locked, id);
	if(lock)
		locked.push_back(id);
}

// --- identity

Data_Character::Data_Character(const CharacterRow &row) : row(row), effectList(this) {}
Data_Character::~Data_Character() = default;

std::string Data_Character::ToString() const
{
	static constexpr const char *sides[] = {"아군", "적", "중립"}, *places[] = {"전방", "중앙", "후방"};
	// The place names cover orders 0 to 2 only; anything else, or a neutral character, is shown
	// without one. The side names are indexed by the enum's number and have to follow its order.
	const bool placed = characterSide != CharacterSide::Nuetral && characterOrder >= 0 && characterOrder < 3;
	return std::string(sides[static_cast<int>(characterSide)]) + ' ' + (placed ? places[characterOrder] : "") + ' ' +
	       EnumExtension::DataSheetName(row.id);
}

bool Data_Character::IsPlayer() const { return this == Party::PlayerCharacter(); }

int Data_Character::relativeOrder() const
{
	// Counts who is available and not hidden in front of this one. With orders 0, 1 and 2 and the
	// first one gone, the last has relative order 1.
	const auto &side = Master_Combat::Datas::GetSameSideAll(characterSide);
	return static_cast<int>(std::ranges::count_if(side, [this](const Ref<Data_Character> &each) {
		return each && each->characterOrder < characterOrder && each->IsAvailable() && !each->Is은신();
	}));
}

// --- numbers

int Data_Character::최대생명력()
{
	// -1 marks the stored maximum as stale. on최대생명력변동 sets it, so the sum is worked out only when
	// somebody asks.
	if(maxHP == -1)
		Calc최대생명력();
	return maxHP;
}

void Data_Character::Calc최대생명력()
{
	if(isDisposed && maxHP != -1)
		return; // nothing adds to it while somebody is away
	DataEntity hp = DataEntity::고유데이터(최대생명력_Default);
	Bus::CallOnCalc최대생명력(this, &hp);
	// The maximum never falls below 1. Current hit points are cut down to a lower maximum but
	// aren't raised with a higher one.
	maxHP = std::clamp(hp.FinalValue_Ceil(), 1, mostKept);
	현재생명력 = std::min(현재생명력, maxHP);
}

int Data_Character::최대행동력() { return Hooked(row.actionPoints, Bus::CallOnCalc최대행동력, this); }

void Data_Character::SetHP(int hp)
{
	Calc최대생명력();
	// Taken as it is, without a limit, so the caller has to keep it within the maximum.
	현재생명력 = hp;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On생명력변동, this, 현재생명력, maxHP);
}

void Data_Character::SetFullHP()
{
	// Needed although SetHP calculates too: the argument is read before that call begins and could
	// still be the stale -1.
	Calc최대생명력();
	SetHP(maxHP);
}

void Data_Character::CombatRefresh생명력(bool 최대생명력변동)
{
	if(최대생명력변동)
		Calc최대생명력();
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On생명력변동, this, 현재생명력, 최대생명력());
}

void Data_Character::WorldRefresh생명력()
{
	if(!IsPlayer())
		return;
	CombatRefresh생명력(true); // a fight may still be on the screen, behind its rewards
	Global_UIEventSystem::Call_UIEvent(UIEventID::World_On생명력변동, 0);
}

void Data_Character::Add행동력(int value)
{
	현재행동력 += value;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On행동력변동);
}

// --- effects

std::vector<EffectID> Data_Character::GetTitleEffecIDtList() const
{
	return effectList.GetIdListWithCondition([](const Effect &effect) { return effect.is타이틀효과(); });
}

void Data_Character::AddInnateEffect(EffectID id)
{
	if(const Ref<Effect> effect = Effect::GetNewEffect(id, 1))
		effectList.TryAddEffect(*effect);
}

void Data_Character::GrantSelf(const std::vector<EffectGrant> &effects)
{
	// One action carries all the grants, with this character as both doer and target, so they are
	// applied together.
	const ActiveEntity::Node action = ActMyself();
	for(const EffectGrant &effect : effects)
		action->Add효과부여(effect.id, effect.amount);
	action->ApplyDataAndGraphic();
}

void Data_Character::CloneEffectList(Data_Character &other)
{
	for(const Ref<Effect> &effect : other.effectList.All()) {
		if(!effect->is해제가능())
			continue;
		effectList.TryAddEffect(*effect);
		// The display gets this character's own effect and amount, which may differ from the
		// other's if it already had some.
		if(Effect *mine = GetEffect(effect->id()))
			Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On효과변동, this, mine, mine->EffectAmount());
	}
}

void Data_Character::MergeEffectList(Data_Character &other)
{
	// Removing first what the other also has makes its amounts replace this character's instead of
	// adding to them. Removable effects that only this one has are kept.
	for(const Ref<Effect> &effect : other.effectList.All())
		if(effect->is해제가능())
			effectList.TryRemoveEffect(effect->id());
	CloneEffectList(other);
}

void Data_Character::ShowEffects()
{
	for(const Ref<Effect> &effect : effectList.All()) {
		// Effects with a display of their own are left out here, but the figure below is told of
		// each one.
		if(effect->ShowAtUI() && !effect->HasPrivateUI())
			Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On효과변동, this, effect.get(),
			                                   effect->EffectAmount());
		if(graphic)
			graphic->ShowEffect(effect->id(), effect->EffectAmount());
	}
}

void Data_Character::ForgetFight()
{
	effectList.Clear(true);
	현재방어도 = 0;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On효과및방어도초기화, this);
	if(graphic)
		graphic->Clear_RefEffect();
}

void Data_Character::InheritTitleEffect(Data_Character &other)
{
	// Only the IDs are taken over; AddInnateEffect starts each title at amount 1.
	for(const EffectID id : other.GetTitleEffecIDtList())
		AddInnateEffect(id);
}

void Data_Character::InheritCharacter(Data_Character &other)
{
	CloneEffectList(other);
	현재방어도 = other.현재방어도;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On방어도변동, this, 현재방어도);
}

// --- skills

void Data_Character::AddSkill_동적생성(SkillID id, bool trainImmediately)
{
	전투스킬셋->AddSkill(id, trainImmediately);
}

void Data_Character::FightWith(Data_SkillSet *skills)
{
	// Handing over the set already in use must not dispose it, hence the comparison.
	if(전투스킬셋 && 전투스킬셋 != skills)
		전투스킬셋->DisposeAllSkill();
	전투스킬셋 = skills;
}

void Data_Character::ResetAllOverload()
{
	// With the artifact the hero's overload goes down by one per team turn instead of vanishing;
	// everybody else starts afresh.
	if(IsPlayer() && Global_CampaignData::유물::Has유물(ArtifactID::혁명가의깃발))
		progress.DecreaseAllOverload();
	else
		progress.ResetAllOverload();
}

// --- state

bool Data_Character::IsAvailable() const { return GetEffectValue(EffectID::언데드) >= 1 ? !IsDead() : !isDisposed; }

bool Data_Character::Is행동불가상태이상() const
{
	return std::ranges::any_of(
	    std::initializer_list<EffectID>{EffectID::기절, EffectID::혼절, EffectID::고대의유산, EffectID::봉인},
	    [this](EffectID id) { return GetEffectValue(id) > 0; });
}

bool Data_Character::Is은신() const
{
	if(GetEffectValue(EffectID::Inv_섀도우뱃_숨어있음) > 0)
		return true;
	// Playing dead needs somebody else who draws the eye.
	return GetEffectValue(EffectID::죽은척) > 0 &&
	       Master_Combat::Datas::HasAvailableWithCondition(characterSide, [](const Data_Character &each) {
		       // Looks at the effect's type rather than calling Is은신(), since two characters
		       // playing dead would then ask each other without end.
		       return !each.effectList.ContainsType(EffectType::은신류);
	       });
}

bool Data_Character::Is불사상태() const
{
	// The count includes this character, so the last one left on its side can die.
	return GetEffectValue(EffectID::불사의) >= 1 && Master_Combat::Datas::AvailableCount(characterSide) > 1;
}

bool Data_Character::턴끝남() const
{
	return progress.수동턴종료됨 || progress.강제턴종료됨 || Is행동불가상태이상() || isDisposed;
}

// --- life

void Data_Character::OnCreate()
{
	if(engine::InfoLogged())
		engine::Log("객체 생성 : " + NameOrNumber(row.id));
	Enable();
	const CharacterTableData *data = Global_DataSheetLoader::Instance().GetTableData(row.id);
	if(!data)
		throw TarselException("the character table has no row for " + NameOrNumber(row.id));
	최대생명력_Default = 현재생명력 = data->hp;
	전투스킬셋 = Global_SkillSetLoader::고정스킬셋로드(this);
	for(const EffectID id : row.innate)
		AddInnateEffect(id);
	// Comes last, so the row's own step finds hit points, skills and innate effects in place.
	if(row.onCreate)
		row.onCreate(*this);
}

void Data_Character::Bind()
{
	OnMine(Bus::on전투시작전_캐릭터초기화, [this](Data_Character *) {
		if(!progress.IsCalled) // who was called by then has started already
			OnStartCombat();
	});
	OnMine(Bus::on팀별턴시작, [this](CharacterSide) { OnStartTeamTurn(); });
	OnMine(Bus::on개별턴시작전처리, [this](Data_Character *) { 현재행동력 = 최대행동력(); });
	OnMine(Bus::on개별턴시작_효과적용시점, [this](Data_Character *) {
		AddTurnCount();
		progress.수동턴종료됨 = progress.강제턴종료됨 = false;
	});
	On(Bus::on전투종료, [this] { ForgetFight(); });
	// Uses On and not OnMine, because OnDead also has to hear of others' deaths to notice that it
	// is the last one left.
	On(Bus::on사망_Dispose이전,
	   [this](Data_Character *dying, ActiveEntity *cause, int index) { OnDead(dying, cause, index); });
	On(Bus::on전투시작전_초기화, [this] {
		effectList.Clear(true);
		현재방어도 = 0; // what was won after the last fight's end
		// Cleared before the characters are started. Whoever is created during the preparation
		// sets it again and so isn't started twice.
		progress.IsCalled = false;
		if(characterSide == CharacterSide::Enemy)
			SetFullHP();
	});
	OnMine(Bus::on최대생명력변동, [this](Data_Character *) { maxHP = -1; });
	On(Bus::on전부Dispose필요, [this] { OnSelfDispose(); });
	if(row.rule)
		row.rule(*this);
}

void Data_Character::LoadAsAllyCharacter(const std::vector<std::string_view> &tokens)
{
	현재생명력 = ToInt(tokens.at(2));
}

void Data_Character::LoadAsEnemyCharacter(const std::vector<std::string_view> &tokens)
{
	if(engine::InfoLogged())
		engine::Log("정보 로드 : " + NameOrNumber(row.id));
	현재생명력 = ToInt(tokens.at(2));
}

void Data_Character::UpgradeFrom(Data_Character &other) { 현재생명력 = other.현재생명력; }

void Data_Character::AttachCombatGraphic(Figure *figure, CharacterHud *display)
{
	graphic = figure;
	hud = display;
	if(figure) {
		// Holds the figure and the display themselves and not this, so it doesn't need the
		// character to be alive when it runs.
		figure->onDestroy = [figure = graphic, display = hud] {
			if(figure)
				figure->SetActive(false);
			if(display)
				display->GetObject().SetActive(false);
		};
		figure->SetDirection(characterSide);
	}
	if(display) {
		display->Init(this);
		display->GetObject().SetActive(true);
	}
	// Called even when figure or display is null, so a row's handler has to allow for that.
	if(row.onGraphic)
		row.onGraphic(*this);
}

void Data_Character::Dispose()
{
	if(isDisposed)
		return;
	effectList.Clear(false);
	// Has to come before Disable and the flag: afterwards its own handlers would no longer add
	// their share. From then on Calc최대생명력 keeps this value.
	최대생명력(); // the last that is known of it
	Disable();
	if(전투스킬셋)
		전투스킬셋->TemporaryDisposeAllSkill();
	isDisposed = true;
}

void Data_Character::ClearDispose()
{
	if(!isDisposed)
		return;
	// Undoes Dispose: listening resumes, the skills return and the innate effects are granted
	// anew. Hit points aren't restored here.
	Enable();
	if(전투스킬셋)
		전투스킬셋->ResetTemporaryDisposeAllSkill();
	for(const EffectID id : row.innate)
		AddInnateEffect(id);
	현재방어도 = 0; // like its effects, what it had is gone
	maxHP = -1;     // nobody told it what has changed since
	isDisposed = false;
}

void Data_Character::OnSelfDispose()
{
	if(isDisposed)
		engine::LogError("Dispose Flag가 true인데 이 함수가 호출된다고? 대상캐릭터 : " + NameOrNumber(row.id));
	Dispose();
}

// --- fights and turns

// The order of the draws is part of the game: the same seed gives the same fight.
void Data_Character::InitRandomSeed(const Ref<Global_Random::RandomClass> &base)
{
	랜덤클래스 = base;
	// Each stream is taken from base in turn, so adding or moving one shifts all that follow.
	// Skills are seeded from 랜덤_스킬 instead, so their number doesn't disturb targeting, and the
	// optional 랜덤_행동 comes last for the same reason.
	랜덤_스킬 = Global_Random::CreateInstance(base.get());
	랜덤_치명 = base->Next(10'000'000);
	랜덤_치명_데이터.clear();
	랜덤_타겟팅 = Global_Random::CreateInstance(base.get());
	랜덤_데들리 = Global_Random::CreateInstance(base.get());
	if(전투스킬셋)
		for(const Ref<Data_Skill> &skill : 전투스킬셋->GetAllSkills())
			skill->InitRandomSeed(Global_Random::CreateInstance(랜덤_스킬.get()));
	if(row.luck)
		랜덤_행동 = Global_Random::CreateInstance(base.get());
	for(const Ref<Effect> &trait : effectList.All())
		trait->luck = {};
}

void Data_Character::OnStartCombat()
{
	if(engine::InfoLogged())
		engine::Log("전투 시작 : " + NameOrNumber(row.id));
	// Resets the whole record, IsCalled included, so it must come before anything that counts for
	// this fight. The seeds follow before any grant or row step that may draw on them.
	progress = {};
	InitRandomSeed(Global_Random::CreateInstance());
	if(characterSide == CharacterSide::Enemy)
		SetFullHP();
	if(Master_Combat::Datas::AvailableCount(characterSide) == 1)
		GrantSelf({{EffectID::Inv_혼자남음체크}});
	if(!row.atStart.empty())
		GrantSelf(row.atStart);
	if(row.onStartCombat)
		row.onStartCombat(*this);
}

void Data_Character::OnCreatedDuringCombat(int 시작생명력)
{
	OnStartCombat();
	// Set after OnStartCombat, which has just wiped it. Without it the event that starts all
	// characters would start this one again.
	progress.IsCalled = true;
	// A negative value keeps what OnStartCombat left: full for an enemy, unchanged for an ally.
	if(시작생명력 >= 0)
		현재생명력 = 시작생명력;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On생명력변동, this, 현재생명력, 최대생명력());
}

// Block doesn't last, but half of what is left hardens into plating.
void Data_Character::OnStartTeamTurn()
{
	ResetAllOverload();
	const ActiveEntity::Node reset = ActiveEntity::Create(ActiveEntity::방어도초기화, this, this)->Add방어도지정(0);
	// Half is rounded down: 9 block gives 4 plating, 1 gives none, before listeners change it. The
	// old block can still be read here, because the reset is only applied at the end.
	if(const int plating = Hooked(현재방어도 / 2, Bus::CallOnCalc방어도초기화후전환철갑량, this); plating >= 1)
		reset->Add효과부여(EffectID::철갑, plating);
	// Listeners receive the action before it is applied, so they can still change what happens to
	// the block.
	Bus::CallOn턴시작방어도초기화할예정(reset.get(), 0);
	reset->ApplyDataAndGraphic();
}

void Data_Character::AddTurnCount()
{
	// A turn lost to stun or the like isn't counted, so patterns built on the turn count wait
	// instead of skipping a step.
	if(!Is행동불가상태이상())
		++progress.TurnCount;
}

void Data_Character::OnDead(Data_Character *dying, ActiveEntity *cause, int dataIndex)
{
	// The dying one still counts.
	if(dying != this && dying->characterSide == characterSide && characterSide != CharacterSide::Nuetral &&
	   Master_Combat::Datas::AvailableCount(characterSide) == 2)
		cause->AddSubEntity(ActMyself()->Add효과부여(EffectID::Inv_혼자남음체크, 1), dataIndex);
	if(dying != this)
		return;
	// A companion's death leaves 피냄새 whichever side it fought on, unless the same action captured
	// it.
	if(Is동료로취급함() && !cause->HasSubEntity(ActiveEntity::포획당함, dataIndex))
		Party::전역효과::Add효과(EffectID::Outer_피냄새, 2);
	if(IsPlayer())
		Global_CampaignData::누적기록::RecordDeath(cause);
}
