/*
 * Builds the actions of skills against fixed opponents and compares them, as text, with what is
 * expected. The suite first swaps the skill table for one in which every skill has the same
 * values, so differences come from the skills' code. Each test then gets a fresh fight, with two
 * allies and monsters at places 0 and 2. Build makes an action without handling it, Tell writes it
 * out with everything nested in it, and ExpectUses does both for each case; Use hands a skill to
 * its user to be carried out.
 */
#include "rules/skill_uses.h"

namespace {

std::string SameValues(const std::string &file)
{
	const std::string text = Global_DataSheetLoader::ReadFromPack(file);
	if(file != "skills.csv")
		return text;
	std::string same = "key,isactiveskill,prevskills,replacedskill,skillpointrequired,actionpointrequired,skilltype,"
	                   "range,skillvalues\n";
	// Only the key is kept from each skill's line; the other columns are the same for all, and
	// lines without a SKILL_ key are dropped.
	for(const std::string_view line : Split(text, '\n'))
		if(line.starts_with("SKILL_"))
			same += std::string(line.substr(0, line.find(','))) + ",TRUE,,,0,1,0,1," + values + '\n';
	return same;
}

struct NoCriticalHits : Listener {
	void Bind() override
	{
		// Sets the chance to 0, so that no hit depends on luck.
		On(Bus::onCalc치명타율, [](Data_Character *, Data_Character *, DataEntity *chance) { chance->수치초기화(0); });
	}
};

}

void Skills::SetUpTestSuite()
{
	Campaign::SetUpTestSuite();
	data.emplace(SameValues);
}

void Skills::TearDownTestSuite()
{
	// The altered tables are dropped before the usual ones are set up again for the suites that
	// follow.
	data.reset();
	Campaign::SetUpTestSuite();
}

Skills::Skills() : noCriticalHits(new NoCriticalHits)
{
	Begin();
	Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
	월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
	Instance::Init();
	Join(CharacterID::Feline_Private); // who steps in front of her
	캐릭터::SwapAllies(0, 1);
	Instance::LoadCharacters(false, false);
	PutMonster(0);
	PutMonster(2);
	for(const char *ally : {"a0", "a1"})
		At(ally).InitRandomSeed(Global_Random::CreateInstance());
	noCriticalHits->Enable();
}

void Skills::PutMonster(int place, CharacterID id)
{
	const Ref<Data_Character> monster = Global_CharacterDataGenerator::GetCharacterData(id);
	monster->characterSide = CharacterSide::Enemy;
	monster->characterOrder = place;
	monster->최대생명력_Default = 1000;
	// Comes after the new maximum, so that the monster starts with all 1000.
	monster->SetFullHP();
	monster->InitRandomSeed(Global_Random::CreateInstance());
	Instance::Enemies()[place] = monster;
}

Data_Character &Skills::At(std::string_view place)
{
	// A letter and one digit: a0 is the ally at 0, and any letter but a means the enemies.
	return *Master_Combat::Datas::GetCharacter(place[0] == 'a' ? CharacterSide::Ally : CharacterSide::Enemy,
	                                           place[1] - '0');
}

void Skills::Give(std::string_view place, EffectID effect, int amount)
{
	At(place).effectList.TryAddEffect(*Effect::GetNewEffect(effect, amount));
}

Data_Skill &Skills::Learn(std::string_view place, SkillID id)
{
	// Held here until the destructor disables it; the reference returned stays good as the list
	// grows, since only the Refs move.
	learned.push_back(Data_Skill::Create(id));
	learned.back()->SetOwner(&At(place));
	learned.back()->InitRandomSeed(Global_Random::CreateInstance());
	learned.back()->SetTrain();
	return *learned.back();
}

Node Skills::Build(std::string_view user, SkillID skill, const char *at)
{
	const CharacterSide side = at[0] == 'a' ? CharacterSide::Ally : CharacterSide::Enemy;
	// A letter alone, such as "e", aims at the whole side, as its second character is the closing
	// zero; "e2" aims at one place.
	const Ref<Data_CombatTarget> target =
	    at[1] ? new Data_CombatTarget(side, at[1] - '0') : new Data_CombatTarget(side);
	return Learn(user, skill).BuildAction(&At(user), target.get());
}

void Skills::Use(std::string_view user, Data_Skill &skill, std::string_view target)
{
	At(user).HandleAction(&skill, Ref<Data_CombatTarget>(new Data_CombatTarget(&At(target))).get(), false);
}

Skills::~Skills()
{
	for(const Ref<Data_Skill> &skill : learned)
		skill->Disable();
	noCriticalHits->Disable();
}

std::string Skills::Tell(const DataEntity *datum)
{
	using Type = DataEntity::Type;
	if(!datum)
		return "...";
	const std::string amount = ' ' + std::to_string(datum->FinalValue());
	const auto effect = [&](char sign) {
		if(!datum->ref효과)
			return std::string(1, sign);
		return sign + std::string(NameOf(datum->ref효과->id())) + ' ' + std::to_string(datum->ref효과->EffectAmount());
	};
	switch(datum->type) {
	case Type::피해량: {
		// The draw may give either number, so both are written as a bare "hit" and the expected
		// text holds for each.
		const bool drawn = datum->FinalValue() == 20 || datum->FinalValue() == 21; // between the first two values
		return std::string(datum->Has(DataEntity::방어도무시) ? "piercing " : "") +
		       (datum->Has(DataEntity::크리티컬) ? "critical " : "") + "hit" + (drawn ? "" : amount);
	}
	case Type::회복량:
		return "heal" + amount;
	case Type::방어도:
		return "block" + amount;
	case Type::이동:
		return "move" + amount;
	case Type::효과부여:
		return effect('+');
	case Type::효과회수:
		return effect('-');
	case Type::효과제거:
		return "no " + std::string(NameOf(datum->ref효과->id()));
	default:
		return "other" + amount;
	}
}

std::string Skills::Tell(const Node &action)
{
	std::string text = Place(action->주체캐릭터.get()) + '>' + Place(action->대상캐릭터());
	// What an event sets off follows it in brackets, parted by semicolons, as in "hit (...; ...),
	// block 5".
	for(int i = 0; i < action->EventCount(); ++i) {
		text += (i > 0 ? ", " : " ") + Tell(action->GetData(i));
		std::string children;
		for(const Node &child : action->GetSubEntities(i))
			children += (children.empty() ? " (" : "; ") + Tell(child);
		text += children.empty() ? "" : children + ')';
	}
	return text;
}

void Skills::ExpectUses(std::span<const UseCase> cases)
{
	for(const UseCase &use : cases) {
		SCOPED_TRACE(NameOf(use.skill));
		// Given before the action is built, as it may change the result, and taken away
		// afterwards, because all cases share one fight.
		if(use.before.place)
			Give(use.before.place, use.before.effect, use.before.amount);
		EXPECT_EQ(Tell(Build(use.user, use.skill, use.target)), use.action);
		if(use.before.place)
			At(use.before.place).effectList.TryRemoveEffect(use.before.effect);
	}
}
