/*
 * Keeps the register of added kinds and finds the row that holds for an action, an event or an
 * animation's state. Each AddedFigure enters itself as it is constructed, and FigureKind::Of later
 * picks one by look or by character. From there a search goes along the likes and comes last to
 * Everybody, and the first kind with a fitting row decides.
 */
#include "presentation/figures/figure_kind.h"

#include "characters/data_entity.h"
#include "core/enum_names.h"
#include "presentation/figures/graphic_character.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

using Vec2 = engine::Vec2;
using namespace show;
using enum ActiveEntityType;

namespace {

// A static within a function is made at its first use. The kinds are globals in several files,
// whose order of construction isn't fixed, so a plain global here might not exist yet when the
// first of them enters itself. The same holds for KindsByCharacter.
std::vector<const FigureKind *> &Kinds()
{
	static std::vector<const FigureKind *> kinds;
	return kinds;
}
std::unordered_map<CharacterID, const FigureKind *> &KindsByCharacter()
{
	static std::unordered_map<CharacterID, const FigureKind *> kinds;
	return kinds;
}

// Those who come into a fight that has begun stand hidden in their place until this is shown.
std::vector<ActiveEntityType> Arrivals()
{
	// These four lack the ending that is searched for below and must be named; a new type with
	// that ending is taken up by itself.
	std::vector<ActiveEntityType> arrivals{Popo_진화완료, Tyracco_도착, Cube_복제완료, 부활완료};
	for(const ActiveEntityType type : MembersOf<ActiveEntityType>())
		if(NameOf(type).ends_with("_소환완료"))
			arrivals.push_back(type);
	return arrivals;
}

// The colour of mushrooms and pumpkins says what they do next.
void ChangeColor(Graphic_Character &figure, Ref<Showing> showing)
{
	// The stacks after the change choose one of three colours, so 4 gives colour 1. Without an
	// event or a datum the colour stays.
	if(const DataEntity *datum = showing->action->EventCount() > 0 ? showing->action->GetData(0) : nullptr)
		figure.SetColor(datum->효과변화.after % 3);
}

// What any figure does, unless its kind does it in another way.
const FigureKind &Everybody()
{
	// The last stop of each search, so any kind can override a row by having its own. The first
	// row has only types: FindAct then returns an act that IsUnseen, which differs from finding
	// none. Rows with steps time the landing themselves; the beetle leaves at 0.16 seconds and
	// lands at 1.16.
	static const FigureKind everybody{
	    .acts =
	        {
	            {{방어도초기화, SP획득, 동료능력개방완료, Warrior_이동, 귀환, 일기장부여}}, // nothing to see
	            {{반격}, "Counter"},
	            {.types = {반격모드돌입}, .turnsOn = "CounterMode"},
	            {.types = {반격모드해제}, .turnsOff = "CounterMode"},
	            {.types = Arrivals(), .appears = true},
	            {.types = {Mushroam_색깔변경, Mushlord_색깔변경}, .rule = ChangeColor},
	            {.types = {역천의비술_부활완료}, .appears = true, .steps = {Shake(), OneShot("RageBuff", Subject)}},

	            // --- skills that everybody can learn, and things that everybody can throw
	            {{G_환류}, "GSpell1", {OneShot("Reflux", Subject + Up(1))}},
	            {{G_배수의진}, "GSpell1", {OneShot("Will", Subject + Up(1))}},
	            {{G_페더라이트}, "GSpell1", {OneShot("Featherite", Subject + Up(1))}},
	            {.types = {아이스스톰},
	             .trigger = "MagicSpell",
	             .steps = {Ready("IceStorm", Subject + Up(3)), Wait(0.5f), Launch(Enemies + Up(1.5f)), WaitForArrival(),
	                       LandAll()}},
	            {.types = {인페르노},
	             .trigger = "MagicSpell",
	             .steps = {Ready("Inferno", Subject + Up(3)), Wait(0.5f), Launch(Enemies + Up(1.5f)), WaitForArrival(),
	                       LandAll()}},
	            {{돈던지기}, "ThrowThing"},
	            {.types = {갈고리던지기},
	             .trigger = "ThrowThing",
	             .steps = {OneShotOnTarget("Chains", Up(0.7f)), Wait(0.66f), Land(), Wait(0.33f)}},
	            {.types = {풍뎅이날리기},
	             .trigger = "ThrowThing",
	             .steps = {Ready("Beetle", Subject + Up(1.5f)), Wait(0.16f), Launch(Target + Up(0.7f)), Wait(1), Land(),
	                       LittleShake(), Wait(0.3f)}},
	            {.types = {폭탄던지기},
	             .trigger = "ThrowThing",
	             .steps = {Ready("Bomb", Subject + Up(2)), Wait(1), Launch(Target + Up(0.7f)), Wait(0.5f), Land(),
	                       LittleShake(), Wait(0.3f)}},

	            // --- what follows from a spell, also while its caster is busy
	            {.types = {매직미사일},
	             .steps = {Bullet("MagicMissile", Subject + Vec2{1.8f, 0.7f}, Target + Up(0.7f)), Wait(0.3f), Land()}},
	            {.types = {체인라이트닝}, .steps = {Wait(0.2f), OneShot("ChainLightning", Target + Up(0.7f)), Land()}},
	            {.types = {아이스버그}, .steps = {OneShot("Icebug", TargetPlace), Wait(0.7f), Land()}},
	        },
	    .moves = {{"Back", Home}, {"DummyAction", Front, 0.3f, 0.15f}},
	};
	return everybody;
}

}

AddedFigure::AddedFigure(FigureKind kind) : FigureKind(std::move(kind))
{
	// "Drokan" gets "ASH_Drokan". A kind without a name, such as one that others are only like,
	// gets no bank.
	if(sounds.empty() && *name)
		sounds = {std::string("ASH_") + name};
	Kinds().push_back(this);
	// emplace keeps the first entry and returns false for a second one. For a global kind the
	// throw comes before main and nothing can catch it, so a double listing stops the program at
	// its start.
	for(const CharacterID id : who)
		if(!KindsByCharacter().emplace(id, this).second)
			throw std::logic_error("a figure is listed twice: " + NameOrNumber(id));
}

const FigureKind &FigureKind::Of(CharacterID id, std::string_view look)
{
	// Has no rows, but a search from it still goes on to Everybody.
	static const FigureKind placeholder;
	// A look that a kind claims goes before the character. An empty one must be skipped, since it
	// would match the first kind that claims no look.
	if(!look.empty())
		if(const auto own = std::ranges::find(Kinds(), look, &FigureKind::look); own != Kinds().end())
			return **own;
	const auto found = KindsByCharacter().find(id);
	return found == KindsByCharacter().end() ? placeholder : *found->second;
}

std::vector<const FigureKind *> FigureKind::All() { return Kinds(); }

// Drokan leads to brawler, then to Everybody, then to null. Without the comparison Everybody would
// follow itself for ever, and a ring of likes would do the same.
const FigureKind *FigureKind::Next() const { return like ? like : this == &Everybody() ? nullptr : &Everybody(); }

// Own rows come first, and within a kind the earlier row wins. The maid has none for G_태클, so
// brawler's "GTackle" is returned.
const FigureKind::Act *FigureKind::FindAct(ActiveEntityType type) const
{
	for(const FigureKind *kind = this; kind; kind = kind->Next())
		for(const Act &act : kind->acts)
			if(std::ranges::find(act.types, type) != act.types.end())
				return &act;
	return nullptr;
}

const FigureKind::Event *FigureKind::FindEvent(int number) const
{
	for(const FigureKind *kind = this; kind; kind = kind->Next())
		for(const Event &event : kind->events)
			if(event.number == number)
				return &event;
	return nullptr;
}

// Stops after the first kind that has any row for the state, so the moves of two kinds are never
// mixed. Rows of that one kind all come, in their written order; the result is empty if no kind
// has one.
std::vector<const FigureKind::Move *> FigureKind::FindMoves(std::string_view state) const
{
	std::vector<const Move *> found;
	for(const FigureKind *kind = this; kind && found.empty(); kind = kind->Next())
		for(const Move &move : kind->moves)
			if(move.state == state)
				found.push_back(&move);
	return found;
}
