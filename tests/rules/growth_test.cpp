// Long fights in which nobody falls: what grows a little in each turn has grown by then, and what grows by a factor is
// beyond all measure.
#include "rules/run.h"
#include "rules/sensible_player.h"

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/hero_classes.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/row_columns.h"
#include "engine/chance.h"
#include "engine/log.h"

using namespace Global_CampaignData;

namespace {

// A player that keeps both sides alive for 50 rounds and remembers the largest block or visible
// effect that it met, and whose it was.
struct Endurance : SensiblePlayer {
	// Builds a fresh campaign for one hero. The way to the hero's class begins with the class that
	// the campaign starts with; the later ones become the wishes for Learn.
	void Prepare(const HeroClass &hero, int number)
	{
		DeleteCampaign();
		Global_Random::Init();
		// The fight's number seeds both the engine's chance and the player's taste, so a fight
		// that fails can be played again with the same rolls.
		engine::SeedChance(static_cast<unsigned>(number));
		taste.seed(static_cast<unsigned>(number));
		const std::vector<CharacterID> way = HeroClass::WayTo(hero.id);
		wishes = {way.begin() + 1, way.end()};
		CreateNewCampaign({CampaignMode::시련의탑, 0, way[0], CampaignBonus::None, {}, 0, {}}, {}, 0);
		월드::SetFloor(5);
		월드::LoadFloorMap();
		// The points have to be there before Learn spends them.
		스킬트리::AddSkillPoint(300);
		Learn();
	}
	// The set is prepared before the combat is initialised, and the scene goes back to World
	// afterwards, so that the next Prepare does not begin inside a combat scene.
	void FightFor50Rounds(int set)
	{
		tactics = {};
		월드::PrepareCombatSet(set);
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(true);
		Master_Combat::CombatInstance::Init();
		Master_Combat::CombatInstance::LoadCharacters(false, false);
		Master_Combat::StartCombat();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
	}

	// Before the turn is played, both sides are topped up, cleansed and measured. Noting happens
	// on every turn, so a value that shrinks again later is still caught.
	void Fight(Data_Character &who) override
	{
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(Data_Character *each : Master_Combat::Datas::GetSameSideAvailable(side)) {
				// Lifts life to two fifths of the maximum in whole numbers, 22 for a maximum of
				// 55, and leaves anyone above that as they are.
				each->현재생명력 = std::max(each->현재생명력, each->최대생명력() * 2 / 5);
				for(const EffectID ailment : each->effectList.GetIdListWithCondition(Is정화가능))
					each->effectList.TryRemoveEffect(ailment); // nobody would live to have so many
				Note(*each, "block", each->현재방어도);
				for(const Ref<Effect> &effect : each->effectList.All())
					if(effect->ShowAtUI())
						Note(*each, NameOf(effect->id()), effect->EffectAmount());
			}
		if(Master_Combat::Datas::TurnCount() < 50)
			return SensiblePlayer::Fight(who);
		// Once 50 rounds are reached the combat is told to end, and the character whose turn it is
		// still completes an action by staying.
		Master_Combat::GlobalCommand::SetForceCombatEnd(false);
		who.HandleAction_Stay();
		Global_GraphicInterpreter::CancelWait();
	}
	void Note(const Data_Character &who, std::string_view what, int amount)
	{
		// Only a larger amount replaces the record, so the text names the first time that the
		// maximum was reached.
		if(amount > most) {
			most = amount;
			whose = std::string(NameOf(who.characterID())) + "'s " + std::string(what) + " in round " +
			        std::to_string(Master_Combat::Datas::TurnCount());
		}
	}
	int most = 0;
	std::string whose;
};

struct Growth : Campaign {};

}

TEST_F(Growth, ComesToAnEnd)
{
	using enum CharacterID;
	static constexpr CharacterID companions[] = {Drokan_Master, Halfrin_Shadow, Elf_Elder,    Zheral_Archon,
	                                             Feline_Leader, ChiefMaid,      Drokan_Master};
	// Only classes that nothing comes after are taken, so each hero has a whole way of skills to
	// learn.
	std::vector<const HeroClass *> heroes;
	for(const HeroClass &each : HeroClass::All())
		if(HeroClass::After(each.id).empty())
			heroes.push_back(&each);
	const std::string table = Global_DataSheetLoader::ReadFromPack("battle_sets.csv");
	engine::SetInfoLogged(false);
	const Ref<Listener> fate = new Listener;
	// Sets the coming death to zero, for the blows that take more than the life topped up in
	// Fight.
	fate->On(Bus::on사망할예정, [](Data_Character *, ActiveEntity *, int, DataEntity *dies) { dies->수치초기화(0); });
	std::size_t fight = 0;
	for(const BattleSetTableData &set : ReadRows<BattleSetTableData>("battle_sets.csv", table)) {
		const bool isFight = set.tiletype.ends_with("MONSTER") || set.tiletype == "ELITE";
		// The check for an empty list comes first, since the next one reads its first floor.
		if(set.appearfloors.empty() || set.appearfloors[0] < 3 || !isFight)
			continue;
		Endurance player;
		player.Prepare(*heroes[fight % heroes.size()], static_cast<int>(fight));
		// The distance between the two companions grows by one after seven fights: fight 0 takes
		// places 0 and 1 of the list, fight 8 takes 1 and 3.
		for(std::size_t i = 0; i < 2; ++i)
			if(auto *friendly = dynamic_cast<Data_AllyCharacter *>(Join(companions[(fight + i * (1 + fight / 7)) % 7])))
				for(int talks = 0; talks < 3; ++talks)
					friendly->Add친밀도();
		// Takes every fifth artifact of a pool, from a start that moves with the fight: fight 7
		// takes 2, 7, 12 and so on. Five fights in a row cover all the positions.
		for(const auto &pool : {유물::commonArtifactPool(), 유물::uncommonArtifactPool(), 유물::rareArtifactPool(),
		                        유물::uniqueArtifactPool()})
			for(std::size_t i = fight % 5; i < pool.size(); i += 5)
				if(!유물::Has유물(pool[i]))
					유물::AddNew유물(pool[i]);
		player.FightFor50Rounds(set.index);
		EXPECT_LT(player.most, 100'000) << player.whose << ", " << set.key;
		++fight;
	}
	// Without this the test would also pass if the table or the filter above yielded no fight at
	// all.
	EXPECT_GT(fight, 30);
	// The listener hangs on a global event and the log switch is global too, so both are undone
	// for the tests that follow.
	fate->Disable();
	engine::SetInfoLogged(true);
}
