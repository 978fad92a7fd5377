// What using a skill does, and what skills do by themselves.
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "items/skill_book.h"
#include "rules/scripted_player.h"
#include "rules/skill_uses.h"

namespace {

// The expected texts follow from the fixed values 20;21;2;3;4;5: 전력방어 blocks for the first, adds
// 공격력 by the second and takes 방어력 by the third, hence block 20, +21 and -2. A whole side as target
// means those who stand there, e0 and e2 for the enemies. The last braces name an effect that is
// there beforehand: 정조준일격 finds 3 화살 that way and hits for 60, three times the first value.
const UseCase uses[] = {
    // the Warrior
    {SkillID::Warrior_더블슬래시, "a0", "e0", "a0>e0 hit, hit"},
    {SkillID::Warrior_횡베기, "a0", "e", "a0>a0 ... (a0>e0 hit; a0>e2 hit)"},
    {SkillID::Warrior_약점노리기, "a0", "e2", "a0>e2 piercing hit (a0>e2 +출혈 2)"},
    {SkillID::Warrior_전력방어, "a0", "a0", "a0>a0 block 20 (a0>a0 +공격력 21; a0>a0 +방어력 -2)"},
    {SkillID::Share_이동, "a0", "a1", "a0>a0 move 1"},

    // monsters of the forest
    {SkillID::OldTreant_공격, "e0", "a0", "e0>a0 hit (e0>a0 +현기증 2; e0>e0 no 반사)"},
    {SkillID::KnightBoar_공격, "e0", "a0", "e0>a0 hit (e0>e0 -투지 2; e0>a0 move 1)"},
    {SkillID::MadFlower_봉오리흔들기, "e0", "a1", "e0>a1 +당황 20 (e0>e0 block 21)"},
    {SkillID::Mushlord_빨강포자폭발, "e0", "a", "e0>e0 ... (e0>a0 hit; e0>a1 hit), +포자 2"},
    {SkillID::Leylia_암흑폭발, "e0", "a",
     "e0>e0 -요정 2, +Inv_레일리아암흑폭발 1 (e0>a0 critical hit; e0>a1 critical hit)"},
    {SkillID::Leylia_타락의명상, "e0", "e0", "e0>e0 +요정 3", {"e0", EffectID::Inv_레일리아잠식, 6}},
    {SkillID::Deeroth_송곳뿌리,
     "e0",
     "a",
     "e0>e0 -Inv_카운트용공용 2 (e0>a1 hit, +기절 1)",
     {"e0", EffectID::Inv_카운트용공용, 6}},
    {SkillID::JTB_잭의몸통박치기, "e0", "a0", "e0>a0 hit (e0>a0 move 2, +메스꺼움 21)"},

    // cubes
    {SkillID::Cube_섬멸, "e0", "e0", "e0>e0 ... (e0>a0 hit; e0>a1 hit)"},
    {SkillID::Cube_자가점검, "e0", "e0", "e0>e0 +무적 20 (e0>e0 no 출혈)", {"e0", EffectID::출혈, 3}},

    // Felines
    {SkillID::Feline_방어, "a1", "a1", "a1>a1 block 20 (a1>a1 move 2)"},
    {SkillID::Feline_멀티샷, "a1", "e0", "a1>e0 ... (a1>e0 hit; a1>e2 hit)"},
    {SkillID::Feline_멀티샷, "e0", "a", "e0> ... (e0>a0 hit; e0>a1 hit)"}, // as those of the other side use it
    {SkillID::Feline_인챈티드애로우, "a1", "e0", "a1>e0 piercing hit (a1>e0 +출혈 2)", {"e0", EffectID::출혈, 1}},
    {SkillID::Feline_정조준일격, "a1", "e0", "a1>e0 hit 60 (a1>a1 no 화살)", {"a1", EffectID::화살, 3}},
};

TEST_F(Skills, DoWhatTheySay) { ExpectUses(uses); }

// --- numbers that depend on how the target is

TEST_F(Skills, LookAtTheWounds)
{
	// Half of what there is at full health, and half of what the third value makes of it: 2 in a hundred.
	At("e0").현재생명력 = At("e0").최대생명력() / 2;
	// The first value is 20, so at half health the hit comes to 20 / 2 = 10. Build makes the
	// action without carrying it out, so e0 is still at half health for the next two checks.
	EXPECT_EQ(Tell(Build("a1", SkillID::Feline_숨통끊기, "e0")), "a1>e0 hit 10");
	EXPECT_EQ(Tell(Build("e0", SkillID::Cube_방어, "e0")), "e0>e0 block 10 (e0>e0 +반격 21)");
	EXPECT_EQ(Tell(Build("e0", SkillID::Cube_회복, "e0")), "e0>e0 heal " + std::to_string(At("e0").현재생명력));
}

// --- what a kill is worth

struct KillCase {
	SkillID known; // by whoever kills
	const char *killer;
	SkillID with;
	// What the killer must have more of afterwards, in the fixed order HP, AP, arrows, SP, gold;
	// empty means that none of the five may change.
	const char *gained;
};
// The first two rows belong together: 데들리스트라이크 pays when it strikes the last blow itself, and
// nothing when the killer merely knows it. 타오르는투지 pays for a kill by another skill. The amounts
// are the fixed values again: 20, 21 or 2.
const KillCase kills[] = {
    {SkillID::Warrior_데들리스트라이크, "a0", SkillID::Warrior_데들리스트라이크, "AP 2"},
    {SkillID::Warrior_데들리스트라이크, "a0", SkillID::Warrior_공격, ""},
    {SkillID::Warrior_악식, "a0", SkillID::Warrior_악식, "HP 2"},
    {SkillID::Warrior_포식, "a0", SkillID::Warrior_포식, "SP 2"},
    {SkillID::Warrior_타오르는투지, "a0", SkillID::Warrior_공격, "AP 20"},
    {SkillID::Feline_공격, "a1", SkillID::Feline_공격, "arrows 21 gold 2"}, // as every Feline knows how to
};

TEST_F(Skills, PayForKills)
{
	for(const KillCase &kill : kills) {
		SCOPED_TRACE(std::string(NameOf(kill.known)) + " by " + std::string(NameOf(kill.with)));
		Data_Character &killer = At(kill.killer);
		Data_Skill &known = Learn(kill.killer, kill.known);
		// With one skill in both roles it is learned once, so that a second copy can't answer the
		// same kill.
		Data_Skill &weapon = kill.known == kill.with ? known : Learn(kill.killer, kill.with);
		killer.현재생명력 = killer.최대생명력() / 2;
		// The order of these five must match the names in the loop below, which pairs them by
		// index. The killer is held by reference, so the second call reads what the kill has
		// changed.
		const auto state = [&killer] {
			return std::array{killer.현재생명력, killer.현재행동력, killer.GetEffectValue(EffectID::화살),
			                  스킬트리::remainSkillPoint(), 유물::금화::CurrentAmount()};
		};
		const auto before = state();
		At("e0").현재생명력 = 1;
		Use(kill.killer, weapon, "e0");
		EXPECT_TRUE(At("e0").IsDead());
		const auto after = state();
		std::string gained;
		for(std::size_t i = 0; i < after.size(); ++i)
			if(after[i] != before[i])
				gained += (gained.empty() ? "" : " ") + std::string(std::array{"HP", "AP", "arrows", "SP", "gold"}[i]) +
				          ' ' + std::to_string(after[i] - before[i]);
		EXPECT_EQ(gained, kill.gained);
		// A skill retired here can't pay for the kills of later cases, and a new monster takes the
		// place of the dead one.
		known.SetObsolete();
		PutMonster(0);
	}
}

// --- one arrow for each volley, until there are none or nobody is left

TEST_F(Skills, ArrowsRainUntilTheyAreSpent)
{
	// Counts volleys by the damage: each takes 20, the first value, so 1000 - 940 = 60 lost points
	// are three volleys. Both monsters start from full health and must have lost the same, since a
	// volley strikes the whole side.
	const auto volleys = [this](int arrows) {
		Give("a0", EffectID::화살, arrows);
		At("e0").SetFullHP();
		At("e2").SetFullHP();
		const Ref<Data_CombatTarget> all = new Data_CombatTarget(CharacterSide::Enemy);
		At("a0").HandleAction(&Learn("a0", SkillID::Feline_화살비), all.get(), false);
		EXPECT_EQ(At("a0").GetEffectValue(EffectID::화살), 0);
		EXPECT_EQ((1000 - At("e0").현재생명력) / 20, (1000 - At("e2").현재생명력) / 20);
		return (1000 - At("e0").현재생명력) / 20;
	};
	EXPECT_EQ(volleys(0), 1); // whatever is left in the hands
	EXPECT_EQ(volleys(3), 3);

	Give("a0", EffectID::화살, 5);
	At("e0").현재생명력 = At("e2").현재생명력 = 30;
	At("a0").HandleAction(&Learn("a0", SkillID::Feline_화살비),
	                      Ref<Data_CombatTarget>(new Data_CombatTarget(CharacterSide::Enemy)).get(), false);
	// 30 life outlasts one volley (30 - 20 = 10) but not the second. Two arrows are spent, and 5 -
	// 2 = 3 remain because nobody is left to shoot at.
	EXPECT_EQ(At("a0").GetEffectValue(EffectID::화살), 3);
}

// --- what it costs, and how often

TEST_F(Skills, GetHarderWithEachUseInATurn)
{
	Data_Character &hero = At("a0");
	Data_Skill &strike = *스킬트리::GetSkill(SkillID::Warrior_공격);
	// Three points pay for exactly two uses: the first costs 1 and leaves 2, the second costs 2
	// and leaves 0. A third would cost 3.
	hero.현재행동력 = 3;
	for(const int left : {2, 0}) {
		ASSERT_TRUE(strike.UsableNow());
		hero.HandleAction(&strike, Ref<Data_CombatTarget>(new Data_CombatTarget(&At("e0"))).get());
		EXPECT_EQ(hero.현재행동력, left);
	}
	EXPECT_EQ(strike.costAP(), 3);
	EXPECT_FALSE(strike.UsableNow());
	Bus::CallOn팀별턴시작(CharacterSide::Ally);
	EXPECT_EQ(strike.costAP(), 1);
}

// Her fairies come the slower, the more there were.
TEST_F(Skills, DarkExplosionsAreCounted)
{
	for(int explosion = 1; explosion <= 3; ++explosion) {
		Build("e0", SkillID::Leylia_암흑폭발, "a")->ApplyDataAndGraphic();
		EXPECT_EQ(At("e0").GetEffectValue(EffectID::Inv_레일리아암흑폭발), explosion);
	}
}

TEST_F(Skills, TakeArrows)
{
	Data_Skill &shot = Learn("a1", SkillID::Feline_공격), &shots = Learn("a1", SkillID::Feline_멀티샷);
	// Plenty of points, so that a refusal has to come from the missing arrows.
	At("a1").현재행동력 = 9;
	EXPECT_FALSE(shot.UsableNow() || shots.UsableNow());
	Give("a1", EffectID::화살, 4);
	EXPECT_TRUE(shots.UsableNow());
	At("a1").HandleAction(&shots,
	                      Ref<Data_CombatTarget>(new Data_CombatTarget(&At("e0"))).get()); // one for each who is there
	EXPECT_EQ(At("a1").GetEffectValue(EffectID::화살), 2);
	At("a1").HandleAction(&shot, Ref<Data_CombatTarget>(new Data_CombatTarget(&At("e0"))).get());
	EXPECT_EQ(At("a1").GetEffectValue(EffectID::화살), 0);
}

TEST_F(Skills, CanBeLimited)
{
	// A row made by hand, with two uses, so that the test doesn't hang on the table. Drained, the
	// count is back at 2 after 시간흐름 and at 1 when serialized, which is why the loaded copy has a
	// single use.
	const SkillRow row{.id = SkillID::Warrior_공격, .uses = {2, SkillUseCountResetPhase::전투시작및시간흐름시충전}};
	const Ref<Data_Skill> skill = new Data_Skill(row);
	skill->SetOwner(&At("a0"));
	At("a0").현재행동력 = 9;
	skill->Train();
	const auto spend = [&] {
		while(skill->HasUsableCount())
			skill->DecreaseUsableCount();
	};
	spend();
	EXPECT_FALSE(skill->UsableNow());
	// Without the count it would be usable, which shows that the count and not the points made the
	// refusal.
	EXPECT_TRUE(skill->UsableNow_WithoutUsableCount());
	Bus::CallOn시간흐름(1);
	EXPECT_TRUE(skill->UsableNow());

	// A loaded one remembers what is left.
	skill->DecreaseUsableCount();
	EXPECT_EQ(skill->Serialize(), "0_1_11");
	const Ref<Data_Skill> loaded = new Data_Skill(row);
	loaded->SetOwner(&At("a0"));
	loaded->Deserialize({"0", "1", "11"});
	EXPECT_TRUE(loaded->HasUsableCount());
	loaded->DecreaseUsableCount();
	EXPECT_FALSE(loaded->HasUsableCount());

	spend();
	// Both are retired with no uses left, so the next 시간흐름, which refilled the count before, must
	// leave it at none.
	for(const Ref<Data_Skill> &each : {skill, loaded})
		each->SetObsolete();
	Bus::CallOn시간흐름(1);
	EXPECT_FALSE(skill->HasUsableCount());
}

// What is learned in the middle of a fight has luck of its own at once.
TEST_F(Skills, CanBeLearnedInAFight)
{
	스킬트리::AddSingleSkill(SkillID::Feline_공격, true);
	// Both arguments are the same, so chance can't change the answer; what counts is that the draw
	// works right after learning.
	EXPECT_EQ(스킬트리::GetSkill(SkillID::Feline_공격)->GetRandomSkillValue(2, 2), 2);
}

// Neither by itself nor by what the next class makes of it.
TEST_F(Skills, WorkNoMoreOnceGivenBack)
{
	스킬트리::AddSingleSkill(SkillID::Knight_타워실드, true);
	스킬트리::AddSingleSkill(SkillID::Paladin_홀리실드, false);
	// Locked first and upgraded after, so that the start of her turn would show block from either
	// way of staying at work: the lock ignored, or the upgrade reviving it.
	스킬트리::GetSkill(SkillID::Knight_타워실드)->Lock();
	스킬트리::SkillUpgrade(SkillID::Knight_타워실드, SkillID::Paladin_홀리실드);
	Bus::CallOn개별턴시작(&At("a0"));
	EXPECT_EQ(At("a0").현재방어도, 0);
}

// --- with the game's own numbers

struct Failures {
	std::vector<std::string> all;
	// Keeps each logged text whose level isn't Info. The listener holds a pointer to this object,
	// so the object must stay where it is; being declared after the vector, the handle is also
	// destroyed before it.
	const std::shared_ptr<void> log = engine::ListenToLog([this](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			all.emplace_back(text);
	});
};

// Goes through all that somebody could do in a turn.
struct Rehearsal : Listener {
	void Bind() override
	{
		// Runs as soon as the effects at the start of a turn are done, for whoever's turn it is.
		// Actions are built and dropped without being applied, so the fight goes on unaltered
		// except for what building itself does.
		On(Bus::on개별턴시작_효과처리완료시점, [](Data_Character *who) {
			if(Master_Combat::Datas::GetSameSideAvailable(who->상대진영()).empty())
				return; // they fell as the turn began
			for(const Ref<Data_Skill> &skill : who->전투스킬셋->GetAvailableActiveSkills())
				if(const Ref<Data_CombatTarget> target = TargetOf(*skill, who))
					EXPECT_TRUE(skill->BuildAction(who, target.get())) << NameOf(skill->id());
		});
	}
	static Ref<Data_CombatTarget> TargetOf(Data_Skill &skill, Data_Character *who)
	{
		// Those that call somebody, leave or die do it as they are built.
		static constexpr SkillID unrehearsed[] = {SkillID::ChaosAngel_카오스퍼니쉬먼트, SkillID::Slave_사냥개풀기,
		                                          SkillID::Elf_정신연결};
		if(std::ranges::count(unrehearsed, skill.id()))
			return nullptr;
		// What isn't aimed at one character gets a whole side: the opponents if damage is
		// predicted for it, else the user's own.
		const CombatSelectConstraint rule = skill.GetSelectConstraint();
		if(rule.type != CombatSelectConstraint::Type::SelectSingle)
			return new Data_CombatTarget(skill.UseDamagePrediction() ? who->상대진영() : who->characterSide);
		// Opponents are tried first; a skill that may be used on friends alone falls through to
		// the second side.
		for(const CharacterSide side : {who->상대진영(), who->characterSide})
			for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(side))
				if(rule.isSelectable(who, each, each->characterOrder, side))
					return new Data_CombatTarget(each);
		return nullptr;
	}
};

// The table holds all the values that a skill reads, whoever knows it.
TEST_F(Campaign, WhoKnowsEverythingCanFight)
{
	Failures failures;
	const Ref<Rehearsal> rehearsal = new Rehearsal;
	rehearsal->Enable();
	ScriptedPlayer player;
	int seed = 0;
	for(const CharacterID companion :
	    {CharacterID::Feline_Leader, CharacterID::Halfrin_Shadow, CharacterID::Elf_Elder, CharacterID::Drokan_Master,
	     CharacterID::Zheral_Bishop, CharacterID::Zheral_Archon, CharacterID::Slave_Master, CharacterID::ChiefMaid,
	     CharacterID::ArchAngel, CharacterID::ChaosAngel}) {
		SCOPED_TRACE(NameOf(companion));
		// Seeded before the campaign begins, with a number of its own for each companion from 1 to
		// 10, so that a failing run can be repeated.
		Seed(++seed);
		Begin();
		Join(companion);
		for(const ConsumableRow *book : Members<ConsumableRow>::List())
			for(const Ref<Data_Character> &reader : 캐릭터::allies())
				if(Global_DataSheetLoader::Instance().GetTableData(book->id) && book->suits && reader &&
				   SkillBook::is적성에맞음(reader.get(), *book->suits))
					Consumable::Create(book->id)->CallAffectOnWorld(reader.get());
		for(const Data_SkillSet *set :
		    {스킬트리::PlayerSkillSet(), 캐릭터::동료스킬::GetAllySkillSet(캐릭터::allies()[0].get())})
			for(const Ref<Data_Skill> &skill : set->GetAllSkills())
				if(!skill->isTrained())
					skill->Train();
		for(const int fight : {106, 144, 3000}) {
			player.Fight(fight);
			// Exactly one of the two must be set: equal values mean that the fight came to no
			// clear end.
			EXPECT_NE(player.won, player.lost);
			if(player.lost)
				break;
		}
		DeleteCampaign();
	}
	rehearsal->Disable();
	// Compared with an empty list rather than tested for emptiness, so that a failure prints the
	// texts.
	EXPECT_EQ(failures.all, std::vector<std::string>());
}

// --- monsters know what they do

TEST_F(Campaign, MonstersKnowWhatTheyDo)
{
	Begin();
	Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
	Failures failures;
	struct Uses : Listener {
		void Bind() override
		{
			On(Bus::on스킬사용할예정_카운터체크, [this](Data_Character *, Data_Skill *skill, Data_CombatTarget *) {
				if(!std::ranges::count(skills, skill->id()))
					skills.push_back(skill->id());
			});
		}
		std::vector<SkillID> skills;
	};
	const Ref<Uses> used = new Uses;
	used->Enable();

	// Whatever their gauges say, they find something to do, and sooner or later everything they know.
	using enum EffectID;
	static constexpr EffectID gauges[] = {정기,
	                                      개화,
	                                      광포화,
	                                      요정,
	                                      포자,
	                                      화살,
	                                      영혼,
	                                      분노,
	                                      투지,
	                                      요력,
	                                      주문,
	                                      행동력,
	                                      철갑,
	                                      도마뱀표피,
	                                      쿠엔블링크,
	                                      Inv_머쉬컬러,
	                                      Inv_큐브컬러,
	                                      Inv_레일리아잠식,
	                                      Inv_카운트용공용,
	                                      Inv_하킨스페이즈,
	                                      Inv_하킨스페이즈전환,
	                                      Inv_하킨스_영원한절규,
	                                      Inv_길리아_페이즈전환,
	                                      Inv_고쿠족투사_투사의고함,
	                                      Inv_고쿠족주술사_커스스트라이크,
	                                      Inv_이빨거미_발악,
	                                      Inv_주문외우기,
	                                      Inv_섀도우뱃_숨어있음,
	                                      Inv_석화의시선,
	                                      Inv_라슬_포식대상,
	                                      Inv_라슬_턴카운트,
	                                      Inv_라슬_페이즈3전환,
	                                      Inv_라슬짭퉁_포식대상,
	                                      마나,
	                                      강화};
	// Somebody else's idea, an answer, or for more than one enemy.
	using Skill = SkillID;
	static constexpr SkillID others[] = {Skill::Hound_방어,
	                                     Skill::StoneGolem_거암다지기,
	                                     Skill::Harkins_이터널어비스_1,
	                                     Skill::Doctor_견인,
	                                     Skill::TrueHarkins_절망의사자,
	                                     Skill::Croydon_허무의감옥,
	                                     Skill::Gilia_요새화,
	                                     Skill::Gilia_무장해제,
	                                     Skill::Gilia_몸풀기,
	                                     Skill::Gilia_발목부수기,
	                                     Skill::Gilia_상처헤집기,
	                                     Skill::Akheton_강화,
	                                     Skill::WhiteSkull_Swordsman_망자의기다림,
	                                     Skill::WhiteSkull_Swordsman_망자의부활, // in their graves
	                                     Skill::WhiteSkull_Archer_망자의기다림,
	                                     Skill::WhiteSkull_Archer_망자의부활,
	                                     Skill::WhiteSkull_Leader_망자의기다림,
	                                     Skill::WhiteSkull_Leader_망자의부활};
	const Ref<Global_Random::RandomClass> luck = Global_Random::CreateInstanceBySeed(1);
	Data_Character &hero = *캐릭터::PlayerCharacter();
	hero.최대생명력_Default = 100'000; // outlives all of them
	hero.Calc최대생명력();
	hero.SetFullHP();
	for(const CharacterID id : MembersOf<CharacterID>()) {
		const CharacterRow *row = Members<CharacterRow>::Find(id);
		const CharacterTableData *data = Global_DataSheetLoader::Instance().GetTableData(id);
		if(!row || !row->turn || !data || data->unitskills.empty())
			continue;
		SCOPED_TRACE(NameOf(id));
		used->skills.clear();
		for(int turn = 0; turn < 200; ++turn) {
			const Ref<Data_Character> monster = Global_CharacterDataGenerator::GetCharacterData(id);
			std::array<Ref<Data_Character>, 3> enemies;
			const int place = luck->Next(0, 3);
			enemies[place] = monster;
			// The Popo stands one place further, starting over after the last: behind a monster at
			// 0 or 1, but in front of one at 2, since (2 + 1) % 3 = 0.
			if(turn % 4 == 0) // somebody to stand before
				enemies[(place + 1) % 3] = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo);
			for(int at = 0; at < 3; ++at)
				if(enemies[at]) {
					enemies[at]->characterSide = CharacterSide::Enemy;
					enemies[at]->characterOrder = at;
				}
			월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, enemies, nullptr, "", "", ""));
			Instance::Init();
			Instance::LoadCharacters(false, false);
			Bus::CallOn전투시작();
			// Clears what the start of the fight gave, so that the next loop decides. The first 11
			// turns (0 to 10) stay without gauges; from then on each has an even chance of coming,
			// with 1 to 6 stacks in seven cases of eight and 50 in the eighth.
			for(const EffectID gauge : gauges)
				monster->effectList.TryRemoveEffect(gauge);
			for(const EffectID gauge : gauges)
				if(turn > 10 && luck->Next(0, 2))
					monster->effectList.TryAddEffect(
					    *Effect::GetNewEffect(gauge, luck->Next(0, 8) ? luck->Next(1, 7) : 50));
			monster->effectList.TryRemoveEffect(EffectID::웅크림);
			for(int before = luck->Next(1, 4); before > 0; --before)
				monster->AddTurnCount();
			monster->현재행동력 = 3;
			// From one to ten tenths of full health. The division can round down to 0, as 9 * 1 /
			// 10 does, so at least 1 is kept.
			monster->현재생명력 = std::max(monster->최대생명력() * luck->Next(1, 11) / 10, 1);
			// On odd turns the monster is left alone, without whoever the start of the fight
			// called. The Popo isn't touched by this, as it comes with every fourth turn, which is
			// even.
			for(int summoned = 0; summoned < 3; ++summoned)
				if(Data_Character *each = Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, summoned);
				   each && each != monster.get() && turn % 2)
					each->Dispose();
			if(luck->Next(0, 2))
				hero.effectList.TryRemoveEffect(Inv_암막);
			hero.현재방어도 = luck->Next(0, 2);
			monster->AutoTurnPlay();
			Master_Combat::GlobalCommand::DisposeCombat();
			// The same hero goes through every fight, so wounds and effects must not reach the
			// next one.
			hero.SetFullHP();
			hero.effectList.Clear(true);
		}
		for(const SkillID skill : data->unitskills)
			EXPECT_TRUE(std::ranges::count(used->skills, skill) || std::ranges::count(others, skill))
			    << NameOf(skill) << " is never used";
		// Taking the list out empties it, so that one monster's messages aren't counted against
		// the next.
		EXPECT_EQ(std::exchange(failures.all, {}), std::vector<std::string>());
	}
	used->Disable();
}

}
