/*
 * Keeps what a companion carries from fight to fight: experience, favour, skill points and
 * permanent bonuses. Bind ties these to the event bus: victories and kills feed Add경험치, passing
 * time feeds On시간소모, and the preparation before a fight turns favour and bonuses into effects. The
 * stage is not stored but read from the character's ID through CompanionLine, so a promotion needs
 * another object, which UpgradeFrom fills from the old one. 친밀도_Default holds the favour itself;
 * 친밀도() derives from it the one that works in a fight.
 */
#include "characters/ally_character.h"

#include "campaign/artifacts.h"
#include "campaign/companion_lines.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "core/enum_names.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/ally_tier.h"
#include "core/ids/artifact_id.h"
#include "core/numbers.h"
#include "core/text.h"
#include "engine/log.h"

#include <algorithm>

using Favor = AllyFavorability;
using Party = Global_CampaignData::캐릭터;

static bool Holds(ArtifactID artifact) { return Global_CampaignData::유물::Has유물(artifact); }

Data_AllyCharacter::Data_AllyCharacter(const CharacterRow &row)
    : Data_Character(row), 친밀도_Default(Favor::일반), 초기친밀도(Favor::일반)
{
}

// The cast relies on AllyTier being numbered the way StageOf counts stages.
static AllyTier TierOf(CharacterID id) { return static_cast<AllyTier>(CompanionLine::StageOf(id)); }
AllyTier Data_AllyCharacter::tier() const { return TierOf(characterID()); }
bool Data_AllyCharacter::is자동승급가능한다음단계존재() const
{
	return CompanionLine::After(characterID()).has_value();
}
int Data_AllyCharacter::동료티어수치값() const { return row.companion->tierValue.value_or(static_cast<int>(tier())); }
bool Data_AllyCharacter::Is노예() const { return 친밀도_Default < Favor::일반; }
int Data_AllyCharacter::친밀도수치값() const { return static_cast<int>(친밀도_Default) - 1; }

void Data_AllyCharacter::동료생명력영구증가(int 증가량)
{
	if(증가량 == 0)
		return;
	추가생명력 += 증가량;
	// The base class answers this event by marking its maximum as stale; the next reading asks
	// onCalc최대생명력, where Bind adds 추가생명력. Current hit points don't rise with it.
	Bus::CallOn최대생명력변동(this);
}

// --- experience

int Data_AllyCharacter::승급필요경험치() const
{
	if(!is경험치사용함())
		return -1;
	// Tier 2 needs 16, or 24 with the artifact. The two maids have fixed numbers instead, which
	// the artifact raises as well: 14 becomes 21.
	int need = 8 * static_cast<int>(tier());
	if(characterID() == CharacterID::Maid)
		need = 14;
	else if(characterID() == CharacterID::ChiefMaid)
		need = 20;
	return Holds(ArtifactID::랭크8단계) ? ToWhole(static_cast<float>(need) * 1.5f) : need;
}

void Data_AllyCharacter::Add경험치(int amount)
{
	if(!is경험치사용함())
		return;
	Bus::CallOn동료경험치획득(this);
	const int need = 승급필요경험치();
	// Once the bar is full nothing more is added, so further gains don't pay the skill point below
	// again. The event above has gone out all the same.
	if(현재경험치 >= need)
		return;
	현재경험치 += amount;
	if(현재경험치 >= need)
		스킬습득포인트 += tier() == AllyTier::Lv1 && Holds(ArtifactID::군주의서) ? 2 : 1;
}

void Data_AllyCharacter::On전투승리()
{
	const int floor = Global_CampaignData::월드::CurrentFloor(), value = 동료티어수치값();
	// Double experience goes to tier value 1 on floors 3 and 4, and to tier value 2 on floors 5 to
	// 7.
	const bool learnsMore = floor <= 4 ? floor >= 3 && value == 1 : floor <= 7 && value == 2;
	Add경험치(learnsMore ? 2 : 1);
}

// --- favour

Favor Data_AllyCharacter::친밀도() const
{
	// Counts one step up by number, so it relies on the enum's order; the upper bound keeps 맹우
	// from being passed. The stored favour stays as it is, and the raise ends with the artifact.
	const bool raised = speciesID() == SpeciesID::Feline && 친밀도_Default >= Favor::일반 &&
	                    친밀도_Default < Favor::맹우 && Holds(ArtifactID::캣닢);
	return static_cast<Favor>(static_cast<int>(친밀도_Default) + (raised ? 1 : 0));
}

void Data_AllyCharacter::SetAs구매한노예() { 친밀도_Default = 초기친밀도 = Favor::노예_구매; }
void Data_AllyCharacter::SetAs굴복시킨노예() { 친밀도_Default = 초기친밀도 = Favor::노예_굴복; }
void Data_AllyCharacter::SetAs계약관계() { 친밀도_Default = 초기친밀도 = Favor::계약관계; }
// From here on only the current favour moves; 초기친밀도 keeps the value it began with.
void Data_AllyCharacter::SetAs계약완료() { 친밀도_Default = Favor::일반; }
void Data_AllyCharacter::해방거절() { 친밀도_Default = Favor::노예_해방거절; }
void Data_AllyCharacter::해방수락() { 친밀도_Default = Favor::일반; }

void Data_AllyCharacter::Befriend(Favor next)
{
	친밀도_Default = next;
	Bus::CallOn동료친밀도상승(this);
}

void Data_AllyCharacter::Add친밀도()
{
	// Whoever is enslaved rises to 일반 without the event, while 맹우 and 계약관계 stay where they are.
	switch(친밀도_Default) {
	case Favor::일반:
		return Befriend(Favor::유대감);
	case Favor::유대감:
		return Befriend(Favor::전우애);
	case Favor::전우애:
		return Befriend(Favor::맹우);
	case Favor::노예_해방거절:
	case Favor::노예_굴복:
	case Favor::노예_구매:
		친밀도_Default = Favor::일반;
		return;
	default:
		return;
	}
}

void Data_AllyCharacter::On시간소모(int 소모량)
{
	함께소모시간 += 소모량;
	// The count starts again after each step: 10 for 유대감, then 20 more for 전우애. What exceeds the
	// threshold is dropped, so 9 + 3 leaves 0, not 2. Time alone doesn't lead to 맹우.
	const bool bonds = 친밀도_Default == Favor::일반 && 함께소모시간 >= 10;
	if(!bonds && !(친밀도_Default == Favor::유대감 && 함께소모시간 >= 20))
		return;
	함께소모시간 = 0;
	Befriend(bonds ? Favor::유대감 : Favor::전우애);
}

// --- life

int Data_AllyCharacter::SkillsLearnedBefore(const CharacterRow &row)
{
	// Stage 3 gives 2 skills. A row without companion data gives 0, and so has to be tested first.
	return row.companion && row.companion->usesExperience ? std::max(CompanionLine::StageOf(row.id) - 1, 0) : 0;
}

void Data_AllyCharacter::OnCreate()
{
	Data_Character::OnCreate();
	// The extra point matches Add경험치, where the artifact makes the first tier's point count
	// double.
	if(const int learned = SkillsLearnedBefore(row); learned > 0)
		스킬습득포인트 = learned + (Holds(ArtifactID::군주의서) ? 1 : 0);
}

void Data_AllyCharacter::Bind()
{
	Data_Character::Bind();
	On(Bus::on전투승리, [this] { On전투승리(); });
	On(Bus::on전투시작전_외부효과부여, [this] { 친밀도효과및_영구능력치부여(); });
	// Hears every death and looks for itself behind the cause. The experience hangs below the
	// killing action, so it is applied as part of it, and a companion fighting as an enemy earns
	// none.
	On(Bus::on사망, [this](Data_Character *, ActiveEntity *cause, int index) {
		if(cause->주체캐릭터.get() == this && is경험치사용함() && characterSide == CharacterSide::Ally)
			cause->AddSubEntity(Act()->Add경험치(1), index);
	});
	On(Bus::on시간흐름, [this](int 소모량) { On시간소모(소모량); });
	OnMine(Bus::onCalc최대생명력, [this](Data_Character *, DataEntity *hp) { hp->Add증가량(추가생명력); });
}

// What it fights with besides its skills.
void Data_AllyCharacter::친밀도효과및_영구능력치부여()
{
	const auto favourOf = [](Favor favor) -> std::optional<EffectID> {
		switch(favor) {
		case Favor::유대감:
			return EffectID::유대감;
		case Favor::전우애:
			return EffectID::전우애;
		case Favor::맹우:
			return EffectID::맹우;
		default:
			return favor <= Favor::노예_구매 ? std::optional(EffectID::노예) : std::nullopt;
		}
	};
	bool ownFavour = true;
	if(characterSide == CharacterSide::Ally) {
		const bool loyal = Holds(ArtifactID::왕의보검), whipped = Holds(ArtifactID::노예장의플레일);
		if(loyal)
			GrantSelf({{EffectID::충성}});
		if(whipped)
			GrantSelf({{EffectID::노예}});
		// On the hero's side either artifact replaces the companion's own favour, and both
		// together grant both effects. As an enemy it keeps its own.
		ownFavour = !loyal && !whipped;
	}
	if(const auto favour = favourOf(친밀도()); favour && ownFavour)
		GrantSelf({{*favour}});

	const auto receive = [this](EffectID id, int amount) { Act()->Add효과부여(id, amount)->ApplyDataAndGraphic(); };
	if(characterSide == CharacterSide::Enemy) {
		if(tier() == AllyTier::Lv3)
			receive(EffectID::전우애, 1);
		else if(tier() == AllyTier::Lv2)
			receive(EffectID::유대감, 1);
		if(Global_CampaignData::월드::CurrentCombatSetKey() == "BATTLESET_2102")
			receive(EffectID::풋내기신도, 1);
	}
	if(추가공격력 != 0)
		receive(EffectID::공격력, 추가공격력);
	if(추가방어력 != 0)
		receive(EffectID::방어력, 추가방어력);
}

void Data_AllyCharacter::OnCreatedDuringCombat(int 시작생명력)
{
	// The place has to be set before the base class starts the fight for it. A negative slot
	// leaves the order unchanged.
	if(const int slot = Party::GetEmptySlot(); slot >= 0)
		characterOrder = slot;
	Data_Character::OnCreatedDuringCombat(시작생명력);
}

void Data_AllyCharacter::LoadAsAllyCharacter(const std::vector<std::string_view> &tokens)
{
	Data_Character::LoadAsAllyCharacter(tokens);
	현재경험치 = ToInt(tokens.at(3));
	친밀도_Default = static_cast<Favor>(ToInt(tokens.at(4)));
	함께소모시간 = ToInt(tokens.at(5));
	초기친밀도 = static_cast<Favor>(ToInt(tokens.at(6)));
	스킬습득포인트 = ToInt(tokens.at(7));
	추가공격력 = ToInt(tokens.at(8));
	추가방어력 = ToInt(tokens.at(9));
	추가생명력 = ToInt(tokens.at(10));
	if(engine::InfoLogged())
		engine::Log("아군캐릭터 로드함 ID : " + NameOrNumber(characterID()));
}

void Data_AllyCharacter::UpgradeFrom(Data_Character &old)
{
	const auto &other = dynamic_cast<Data_AllyCharacter &>(old);
	현재생명력 = other.현재생명력;
	초기친밀도 = other.초기친밀도;
	친밀도_Default = other.친밀도_Default;
	함께소모시간 = other.함께소모시간;
	// Only the surplus over the old tier's need is carried on: 17 of 16 leaves 1. A promotion
	// before the bar is full starts at 0.
	현재경험치 = std::max(other.현재경험치 - other.승급필요경험치(), 0);
	스킬습득포인트 = other.스킬습득포인트;
	추가공격력 = other.추가공격력;
	추가방어력 = other.추가방어력;
	추가생명력 = other.추가생명력;
}

bool Data_AllyCharacter::IsAbleToAutoTurnPlay() const { return !IsDisposed() && !Party::PlayerCharacter()->IsDead(); }

std::vector<EffectID> GetInnateEffects(CharacterID id)
{
	switch(id) {
	case CharacterID::ElementalRabbit:
		return {EffectID::충실한펫};
	case CharacterID::LittleDevil:
		return {EffectID::피로맺은계약, EffectID::이계의존재};
	case CharacterID::AncientGolem:
		return {EffectID::고대의유산, EffectID::출혈면역};
	case CharacterID::WingSlime:
		return {EffectID::슬라임점액질, EffectID::부식성};
	case CharacterID::Arbiter:
		// Can be asked while there is no hero, hence the first test.
		if(Party::PlayerCharacter() && Party::PlayerCharacter()->HasEffect(EffectID::Inv_오버클럭))
			return {EffectID::중재자의눈, EffectID::출력상승, EffectID::오버클럭};
		return {EffectID::중재자의눈, EffectID::출력상승};
	default:
		return {};
	}
}
