/*
 * Builds the nodes of a fight's action tree and applies them to the game state. The Create
 * functions settle who acts and on whom, and the Add functions append data, running many amounts
 * through the Bus hooks at that moment rather than when they are applied. ApplyDataAndGraphic()
 * then walks the tree depth first from the root: each datum changes the state, then its
 * preprocess, sub and chain nodes follow. Listeners may hang more nodes under the current datum
 * during that walk, so the loops are written for lists that grow. The finished tree goes to the
 * graphic interpreter once all of it has been applied.
 */
#include "characters/active_entity.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/ally_character.h"
#include "characters/interpreter.h"
#include "core/failures.h"
#include "engine/failure.h"
#include "items/consumable.h"
#include "run/combat.h"
#include "run/combat_position.h"

using Node = ActiveEntity::Node;

// --- making nodes

ActiveEntity::ActiveEntity(Type type, Data_Character *주체캐릭터, Data_Character *대상캐릭터)
    : type(type), 주체캐릭터(주체캐릭터), target(대상캐릭터)
{
}
// A node aims either at a character or at a place. Here target stays null, and 대상캐릭터() asks the
// place each time.
ActiveEntity::ActiveEntity(Type type, Data_Character *주체캐릭터, Data_CombatPosition 대상위치)
    : type(type), 주체캐릭터(주체캐릭터), place(std::make_unique<Data_CombatPosition>(대상위치))
{
}
// Defined here because the header merely declares Data_CombatPosition, and unique_ptr needs the
// complete type to delete it.
ActiveEntity::~ActiveEntity() = default;

Node ActiveEntity::Create(Type type, Data_Character *src, Data_Character *dst)
{
	return new ActiveEntity(type, src, dst);
}
Node ActiveEntity::Create(Type type, Data_Character *src, Data_CombatPosition dst)
{
	return new ActiveEntity(type, src, dst);
}
Node ActiveEntity::Create(Data_Character *src, Data_CombatPosition dst) { return Create(DataOnly, src, dst); }
Node ActiveEntity::Create(Type type, Data_Character *dst) { return new ActiveEntity(type, nullptr, dst); }
Node ActiveEntity::Create(Type type, Data_CombatPosition dst) { return new ActiveEntity(type, nullptr, dst); }
Node ActiveEntity::Create(Data_CombatPosition dst) { return Create(DataOnly, dst); }
// The cast picks the character overload, so the node has no place and targetIsNull() is false.
// Data that need no target, such as 유물수치변동, are therefore still applied.
Node ActiveEntity::Create() { return Create(DataOnly, static_cast<Data_Character *>(nullptr)); }

// It acts in place of the character that it comes from.
template <class Source> static Node ActedBy(Source *source, Ref<Source> ActiveEntity::*role, const Node &node)
{
	(*node).*role = source;
	return node;
}
Node ActiveEntity::Create(Type type, Effect *src, Data_Character *dst, Data_Character *근원주체)
{
	return ActedBy(src, &ActiveEntity::주체효과, Create(type, 근원주체, dst));
}
Node ActiveEntity::Create(Type type, Effect *src, Data_CombatPosition dst, Data_Character *근원주체)
{
	return ActedBy(src, &ActiveEntity::주체효과, Create(type, 근원주체, dst));
}
Node ActiveEntity::Create(Type type, Artifact *src, Data_Character *dst, Data_Character *근원주체)
{
	return ActedBy(src, &ActiveEntity::주체유물, Create(type, 근원주체, dst));
}
Node ActiveEntity::Create(Type type, Artifact *src, Data_CombatPosition dst, Data_Character *근원주체)
{
	return ActedBy(src, &ActiveEntity::주체유물, Create(type, 근원주체, dst));
}
Node ActiveEntity::Create(Type type, Consumable *src, Data_Character *dst)
{
	// The user is fixed when the node is made: a later change of the focused character doesn't
	// alter it.
	return ActedBy(src, &ActiveEntity::주체소모품, Create(type, Master_Combat::Datas::FocusedCharacter(), dst));
}
Node ActiveEntity::Create(Effect *src, Data_Character *dst, Data_Character *근원주체)
{
	return Create(DataOnly, src, dst, 근원주체);
}
Node ActiveEntity::Create(Artifact *src, Data_Character *dst, Data_Character *근원주체)
{
	return Create(DataOnly, src, dst, 근원주체);
}
Node ActiveEntity::Create(Consumable *src, Data_Character *dst) { return Create(DataOnly, src, dst); }

Node ActiveEntity::Create유물효과발동(Artifact *artifact)
{
	return ActedBy(artifact, &ActiveEntity::주체유물, Create());
}
Node ActiveEntity::Create유물수치변동(Artifact *artifact, int valueDelta)
{
	return Create유물효과발동(artifact)->Add커스텀데이터(DataEntity::유물수치변동(valueDelta));
}
Node ActiveEntity::Create반격(Data_Character *src, Data_Character *dst, int value)
{
	// The value is taken as it is, since Add반격피해() calls no calculation hook.
	return Create(반격, src, dst)->Add반격피해(value);
}

// --- data

Data_Character *ActiveEntity::HookSource() const
{
	// At an empty place there is nobody to calculate for, so the base amount stays.
	if(targetIsNull())
		return nullptr;
	if(주체소모품 || 캐릭터is표면주체())
		return 주체캐릭터.get();
	// An artifact calculates for the player character, whatever its 주체캐릭터 is. An effect gets null,
	// so its healing, block and damage keep their base amounts.
	return 주체유물 ? Global_CampaignData::캐릭터::PlayerCharacter() : nullptr;
}

Node ActiveEntity::Add커스텀데이터(DataEntity datum)
{
	// The position in data is the index that the child functions and the Bus calls refer to, so
	// data are appended and keep their order.
	data.push_back({std::make_unique<DataEntity>(std::move(datum)), nullptr});
	return this;
}

Node ActiveEntity::Add추상이벤트()
{
	// Both pointers of this datum stay null. Applying skips the change but still walks whatever
	// hangs under the index.
	data.emplace_back();
	return this;
}

Node ActiveEntity::Add회복(int 기본회복량)
{
	// With a place as target, the hook sees whoever stands there now, while the amount later goes
	// to whoever stands there when the tree is applied.
	DataEntity healing = DataEntity::회복량(기본회복량);
	if(Data_Character *source = HookSource())
		Bus::CallOnCalc회복량(source, 대상캐릭터(), &healing);
	return Add커스텀데이터(std::move(healing));
}

Node ActiveEntity::Add방어도(int 기본방어도)
{
	DataEntity block = DataEntity::방어도(기본방어도);
	if(Data_Character *source = HookSource())
		Bus::CallOnCalc획득할방어도(source, 대상캐릭터(), &block);
	return Add커스텀데이터(std::move(block));
}

Node ActiveEntity::AddDamage(DataEntity damage, DataEntity::Property 속성)
{
	if(Data_Character *source = HookSource())
		Bus::CallOnCalc피해량(source, 대상캐릭터(), &damage);
	// Added after the hook, so listeners that calculate the damage don't see this property yet.
	damage.AddProperty(속성);
	return Add커스텀데이터(std::move(damage));
}
Node ActiveEntity::Add피해(int 기본피해량, DataEntity::Property 속성)
{
	return AddDamage(DataEntity::피해량(기본피해량), 속성);
}
Node ActiveEntity::Add방어무시피해(int 기본피해량, DataEntity::Property 속성)
{
	return AddDamage(DataEntity::방어무시피해량(기본피해량), 속성);
}
Node ActiveEntity::Add고정피해(int 기본피해량, DataEntity::Property 속성)
{
	// Fixed damage goes past AddDamage() and so past the hook; the property is still set.
	DataEntity damage = DataEntity::고정피해량(기본피해량);
	damage.AddProperty(속성);
	return Add커스텀데이터(std::move(damage));
}
Node ActiveEntity::Add방어무시고정피해(int 기본피해량, DataEntity::Property 속성)
{
	DataEntity damage = DataEntity::방어무시고정피해량(기본피해량);
	damage.AddProperty(속성);
	return Add커스텀데이터(std::move(damage));
}
Node ActiveEntity::Add반격피해(int 기본피해량)
{
	DataEntity damage = DataEntity::반격무시피해량(기본피해량);
	damage.AddProperty(DataEntity::반격피해);
	return Add커스텀데이터(std::move(damage));
}

Node ActiveEntity::AddAP변동(int 변동량)
{
	DataEntity change = DataEntity::AP변동(변동량);
	// HookSource() isn't asked here: changes by effects and artifacts are calculated too, and the
	// acting character passed on may be null.
	if(!targetIsNull())
		Bus::CallOnCalcAP변동(주체캐릭터.get(), 대상캐릭터(), &change);
	return Add커스텀데이터(std::move(change));
}

Node ActiveEntity::Add효과부여(EffectID 효과ID, int 부여량)
{
	if(!targetIsNull()) {
		// A plain carrier that lets the hooks work on a stack count. If they bring a gift of 3
		// down to -2, 0 is given; a negative amount is passed on as it comes out. Effects other
		// than the three named below keep their amount.
		DataEntity amount = DataEntity::고유데이터(부여량);
		if(효과ID == EffectID::반격 || 효과ID == EffectID::반사) // grow like a hit of the target's own
			Bus::CallOnCalc피해량(대상캐릭터(), 대상캐릭터(), &amount);
		else if(Data_Character *source = 효과ID == EffectID::철갑 ? HookSource() : nullptr)
			Bus::CallOnCalc획득할방어도(source, 대상캐릭터(), &amount);
		// What weakens a gift never turns it round.
		부여량 = 부여량 >= 0 ? std::max(amount.FinalValue(), 0) : amount.FinalValue();
	}
	return Add커스텀데이터(DataEntity::효과부여(효과ID, 부여량));
}

Node ActiveEntity::Add효과제거(bool (*condition)(const Effect &))
{
	// Needs a target that exists. The effects are picked now, one datum for each id, so one gained
	// before the tree is applied isn't included. If none meets the condition, no datum is added
	// and no new index exists.
	for(const EffectID id : 대상캐릭터()->effectList.GetIdListWithCondition(condition))
		Add효과제거(id);
	return this;
}

// --- what follows from a datum

ActiveEntity::Children &ActiveEntity::ChildrenOf(int index)
{
	// The datum must be there before anything is hung under it: at() throws for an index that
	// isn't.
	Datum &datum = data.at(index);
	if(!datum.children)
		datum.children = std::make_unique<Children>();
	return *datum.children;
}

// Whoever has one child often has some more.
static void Append(ActiveEntity::Nodes &children, Node child)
{
	if(children.empty())
		children.reserve(4);
	children.push_back(std::move(child));
}

Node ActiveEntity::AddPreprocessEntity(Node child, int index)
{
	Append(ChildrenOf(index).preprocess, std::move(child));
	return this;
}
Node ActiveEntity::AddSubEntity(Node child, int index)
{
	Append(ChildrenOf(index).sub, std::move(child));
	return this;
}
Node ActiveEntity::AddChainEntity(Builder builder, int index)
{
	// The builder is just stored here. It runs during applying, so it can look at what the datum
	// has done by then.
	ChildrenOf(index).builders.push_back(std::move(builder));
	return this;
}

// Lets the getters return a reference even for a datum without children, without allocating any.
static const ActiveEntity::Nodes noNodes;
const ActiveEntity::Nodes &ActiveEntity::GetPreprocessEntities(int index) const
{
	const Datum &datum = data.at(index);
	return datum.children ? datum.children->preprocess : noNodes;
}
const ActiveEntity::Nodes &ActiveEntity::GetSubEntities(int index) const
{
	const Datum &datum = data.at(index);
	return datum.children ? datum.children->sub : noNodes;
}
// Stays empty until the tree is applied, as the builders make these nodes then.
const ActiveEntity::Nodes &ActiveEntity::GetChainEntities(int index) const
{
	const Datum &datum = data.at(index);
	return datum.children ? datum.children->chain : noNodes;
}

bool ActiveEntity::HasSubEntity(Type type, int index) const
{
	// Looks at direct sub nodes alone, not at preprocess or chain nodes nor at anything deeper.
	for(const Node &child : GetSubEntities(index))
		if(child->type == type)
			return true;
	return false;
}

// --- reading

DataEntity &ActiveEntity::UniqueData() const
{
	// Holds for exactly one datum that isn't an abstract event; anything else throws.
	if(data.size() != 1 || !data[0].entity)
		throw InWorldException("이 ActiveEntity는 Unique한 Data를 가지고 있지 않습니다.");
	return *data[0].entity;
}

Data_Character *ActiveEntity::대상캐릭터() const { return place ? place->대상캐릭터() : target.get(); }

bool ActiveEntity::targetIsNull() const
{
	// A node aimed at a character is never null in this sense, even if that pointer is null.
	if(!place)
		return false;
	const Data_Character *character = place->대상캐릭터();
	// Someone who still stands there but isn't available counts as nobody.
	return !character || !character->IsAvailable();
}

// Checks the other sources too, because their nodes may carry 주체캐릭터 as the origin.
bool ActiveEntity::캐릭터is표면주체() const { return 주체캐릭터 && !주체효과 && !주체소모품 && !주체유물; }
bool ActiveEntity::주체없음() const { return !주체캐릭터 && !주체효과 && !주체소모품 && !주체유물; }

// --- applying

void ActiveEntity::ApplyDataAndGraphic()
{
	// Holds a reference of its own, so the node lasts through the call even if listeners let go of
	// theirs.
	const Node keep = this;
	if(주체효과 && !주체효과->IsEnabled())
		return; // taken off meanwhile: a burn that was washed off doesn't hurt any more
	// Both are set before applying: LogAction() reads isRoot, and ApplyChild() hands rootEntity
	// down.
	isRoot = true;
	rootEntity = this;
	// Playback gets the tree after the whole of it was applied. What was changed before a failure
	// isn't undone here.
	if(engine::Guarded([this] { ApplyDataDimension(); }))
		Global_GraphicInterpreter::Enqueue(this);
	else
		Global_GraphicInterpreter::CancelWait(); // nothing will be played that could end the player's wait
}

// Listeners add to the datum that is being applied, so every count is read again.
void ActiveEntity::ApplyDataDimension()
{
	if(engine::InfoLogged())
		LogAction();
	for(int index = 0; index < EventCount(); ++index) {
		// At an empty place the change is skipped, but the nodes below still get their turn.
		if(data[index].entity && !targetIsNull())
			ApplyEachData(index);
		// The child is copied into a Node of its own, since a listener may append to this list and
		// move its elements while the child is applied.
		for(std::size_t i = 0; i < GetPreprocessEntities(index).size(); ++i)
			ApplyChild(*Node(GetPreprocessEntities(index)[i]));
		for(std::size_t i = 0; i < GetSubEntities(index).size(); ++i)
			ApplyChild(*Node(GetSubEntities(index)[i]));
		// The children may come into being during the loops above, so the pointer is asked again
		// each time.
		for(std::size_t i = 0; data[index].children && i < data[index].children->builders.size(); ++i) {
			// Copied because a builder may add another one, which can move the vector under the
			// one that is running.
			const Builder builder = data[index].children->builders[i];
			if(const Node chained = builder(this, index)) {
				ApplyChild(*chained);
				data[index].children->chain.push_back(chained);
			}
		}
	}
}

void ActiveEntity::ApplyChild(ActiveEntity &child)
{
	// Plain pointers, as the parent already owns the child and a counted reference back would keep
	// both alive for good.
	child.parentEntity = this;
	child.rootEntity = rootEntity;
	child.ApplyDataDimension();
}

void ActiveEntity::ApplyEachData(int index)
{
	using Type = DataEntity::Type;
	// The entity lies on the heap, so this reference stays valid even if a listener adds data and
	// the vector moves.
	DataEntity &datum = *data[index].entity;
	// Reached without a character when the node was aimed at a null one. The exception leaves the
	// whole walk and ends up in Guarded().
	const auto its = [this]() -> Data_Character & {
		if(Data_Character *character = 대상캐릭터())
			return *character;
		throw InWorldException("nobody is there for this datum");
	};
	switch(datum.type) {
	case Type::피해량:
		its().ApplyCombat피해(this, index);
		break;
	case Type::회복량:
		its().ApplyCombat회복(this, index);
		break;
	case Type::방어도:
		its().ApplyCombat방어도(this, index);
		break;
	case Type::생명력직접대입:
		its().ApplyCombat생명력대입(this, index);
		break;
	case Type::방어도직접대입:
		its().ApplyCombat방어도대입(this, index);
		break;
	case Type::효과부여:
	case Type::효과회수:
	case Type::효과제거:
		its().ApplyCombat효과(this, index);
		break;
	case Type::이동:
		ApplyMove(index);
		break;
	case Type::순간이동:
		ApplyTeleport(index);
		break;
	case Type::SP변동:
		Global_CampaignData::스킬트리::AddSkillPoint(datum.FinalValue());
		break;
	case Type::AP변동:
		its().Add행동력(datum.FinalValue());
		break;
	case Type::기력변동:
		// The sign chooses the call, and each gets a positive amount: -2 uses 2 stamina, 0 does
		// nothing.
		if(const int stamina = datum.FinalValue(); stamina > 0)
			Global_CampaignData::캐릭터::RestoreStamina(stamina);
		else if(stamina < 0)
			Global_CampaignData::캐릭터::UseStamina(-stamina);
		break;
	case Type::경험치:
		// Others than allies, and a missing target, gain nothing and raise no error.
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(대상캐릭터()))
			companion->Add경험치(datum.FinalValue());
		break;
	case Type::소모품획득:
		// The value of this datum is an item's id, not an amount.
		Global_CampaignData::소모품::ForceCombatAdd소모품(static_cast<ConsumableID>(datum.FinalValue()));
		break;
	case Type::유물수치변동:
		주체유물->ApplyCombat유물수치변동(this, index);
		break;
	case Type::금화수치변동: {
		using Gold = Global_CampaignData::유물::금화;
		// Read before and after, so the datum holds what really changed rather than what was asked
		// for.
		const int before = Gold::CurrentAmount();
		if(const int gold = datum.FinalValue(); gold >= 1)
			Gold::Add(gold, Arrival::Quiet);
		else
			Gold::ForceSubtract(-gold, Gold::PaidInAFight);
		datum.유물변화 = {before, Gold::CurrentAmount()};
		break;
	}
	case Type::없음:
		break;
	}
	// Comes last, so the line shows the datum as applying left it.
	if(engine::InfoLogged())
		LogData(datum);
}

static bool LeadsElsewhere(const Data_Character &mover, int place)
{
	// Places run from 0 to 2. From place 1, 0 and 2 lead elsewhere, while 1, -1 and 3 don't.
	return place != mover.characterOrder && place >= 0 && place <= 2;
}

void ActiveEntity::ApplyMove(int index)
{
	const Ref<Data_Character> mover = 대상캐릭터();
	DataEntity &datum = *data[index].entity;
	if(!mover || !LeadsElsewhere(*mover, datum.FinalValue()))
		return;
	// Listeners may set is이동무효 here, so this has to come before anyone is moved.
	Bus::CallOn이동할예정(this, index);
	if(!datum.is이동무효)
		ShowMoves(Master_Combat::GlobalCommand::MoveCharacterOrder(mover.get(), datum.FinalValue()), index);
}

void ActiveEntity::ShowMoves(const std::vector<Ref<Data_Character>> &moved, int index)
{
	for(const Ref<Data_Character> &each : moved) {
		// This node has no data: it shows and logs a move already made. It is hung first, so that
		// sub nodes added by the 이동 listeners come after it.
		AddSubEntity(Create(이동, each.get(), each.get()), index);
		Bus::CallOn이동(each.get(), this, index);
	}
}

Node ActiveEntity::ShuffleSide(CharacterSide side, int index)
{
	// The order changes during this call, even if the tree is applied later. The datum at the
	// index must already exist.
	ShowMoves(Master_Combat::GlobalCommand::MoveCharsOrderRandom(side), index);
	return this;
}

void ActiveEntity::ApplyTeleport(int index)
{
	const Ref<Data_Character> mover = 대상캐릭터();
	DataEntity &datum = *data[index].entity;
	if(!mover || !LeadsElsewhere(*mover, datum.FinalValue()))
		return;
	Bus::CallOn순간이동할예정(this, index);
	if(datum.is이동무효)
		return;
	Master_Combat::GlobalCommand::MoveCharacterOrder_WithoutSwap(mover.get(), datum.FinalValue());
	// As a preprocess node the move comes ahead of the datum's sub nodes. Just the mover gets a
	// node and an 이동 call, unlike in ApplyMove(), where everyone who was moved does.
	AddPreprocessEntity(Create(이동, mover.get(), mover.get()), index);
	Bus::CallOn이동(mover.get(), this, index);
}
