// What happens in a fight is built as a tree of these, applied at once and played back later.
//
//     ActiveEntity::Create(ActiveEntity::Warrior_공격, user, target)->Add피해(7)->ApplyDataAndGraphic();
//
// A node says who acts and on whom, and carries data in their order. Under each datum hang the nodes that follow from
// it. While a tree is applied, listeners may hang further nodes under the datum that is just being applied.
#pragma once

#include "characters/data_entity.h"
#include "core/ids/active_entity_type.h"

#include <boost/container/small_vector.hpp>

#include <functional>
#include <memory>
#include <vector>

struct Artifact;
struct Consumable;
struct Data_Character;
struct Data_CombatPosition;
enum class CharacterSide : int;

struct ActiveEntity : Shared<ActiveEntity> {
	using Type = ActiveEntityType;
	using enum ActiveEntityType;
	using Node = Ref<ActiveEntity>;
	using Nodes = std::vector<Node>;
	// Makes a node that follows once the datum was applied, or none.
	using Builder = std::function<Node(ActiveEntity *parent, int dataIndex)>;

	// --- who acts, on whom. Without a type it is data only: nothing is shown for the node itself.
	// A character acts:
	static Node Create(Type type, Data_Character *src, Data_Character *dst);
	static Node Create(Type type, Data_Character *src, Data_CombatPosition dst);
	static Node Create(Data_Character *src, Data_Character *dst) { return Create(DataOnly, src, dst); }
	static Node Create(Data_Character *src, Data_CombatPosition dst);
	// Nobody acts:
	static Node Create(Type type, Data_Character *dst);
	static Node Create(Type type, Data_CombatPosition dst);
	static Node Create(Data_Character *dst) { return Create(DataOnly, dst); }
	static Node Create(Data_CombatPosition dst);
	static Node Create(); // and on nobody
	// An effect, an artifact or an item acts; 근원주체 is the character it comes from:
	static Node Create(Type type, Effect *src, Data_Character *dst, Data_Character *근원주체);
	static Node Create(Type type, Effect *src, Data_CombatPosition dst, Data_Character *근원주체);
	static Node Create(Type type, Artifact *src, Data_Character *dst, Data_Character *근원주체);
	static Node Create(Type type, Artifact *src, Data_CombatPosition dst, Data_Character *근원주체);
	static Node Create(Type type, Consumable *src, Data_Character *dst); // comes from whoever has the turn
	static Node Create(Effect *src, Data_Character *dst, Data_Character *근원주체);
	static Node Create(Artifact *src, Data_Character *dst, Data_Character *근원주체);
	static Node Create(Consumable *src, Data_Character *dst);

	static Node Create유물효과발동(Artifact *artifact); // only shows that the artifact works
	static Node Create유물수치변동(Artifact *artifact, int valueDelta);
	static Node Create반격(Data_Character *src, Data_Character *dst, int value);

	// --- data. Amounts pass through the calculation hooks as they are added.
	Node Add커스텀데이터(DataEntity data);
	Node Add추상이벤트(); // a moment without a change, for what follows from it
	Node Add이동(int 도착위치) { return Add커스텀데이터(DataEntity::이동(도착위치)); }
	Node Add순간이동(int 도착위치) { return Add커스텀데이터(DataEntity::순간이동(도착위치)); }
	Node Add회복(int 기본회복량);
	Node Add고정회복(int 기본회복량) { return Add커스텀데이터(DataEntity::회복량(기본회복량)); }
	Node Add생명력지정(int 지정생명력) { return Add커스텀데이터(DataEntity::생명력지정(지정생명력)); }
	Node Add방어도지정(int 지정방어도) { return Add커스텀데이터(DataEntity::방어도지정(지정방어도)); }
	Node Add방어도(int 기본방어도);
	Node Add고정방어도(int 고정방어도) { return Add커스텀데이터(DataEntity::고정방어도(고정방어도)); }
	Node Add피해(int 기본피해량, DataEntity::Property 속성 = DataEntity::None);
	Node Add피해(DataEntity 피해) { return AddDamage(std::move(피해), DataEntity::None); }
	Node Add방어무시피해(int 기본피해량, DataEntity::Property 속성 = DataEntity::None);
	Node Add고정피해(int 기본피해량, DataEntity::Property 속성 = DataEntity::None);
	Node Add방어무시고정피해(int 기본피해량, DataEntity::Property 속성 = DataEntity::None);
	Node Add반격피해(int 기본피해량);
	Node AddAP변동(int 변동량);
	Node Add경험치(int 추가량) { return Add커스텀데이터(DataEntity::경험치(추가량)); }
	Node Add효과부여(EffectID 효과ID, int 부여량);
	Node Add고정효과부여(EffectID 효과ID, int 부여량) { return Add커스텀데이터(DataEntity::효과부여(효과ID, 부여량)); }
	Node Add효과회수(EffectID 효과ID, int 회수량) { return Add커스텀데이터(DataEntity::효과회수(효과ID, 회수량)); }
	Node Add효과제거(EffectID 효과ID) { return Add커스텀데이터(DataEntity::효과제거(효과ID)); }
	Node Add효과제거(bool (*condition)(const Effect &)); // each of the target's that meets it

	// Mixes up a whole side, at once. The datum at the index shows it.
	Node ShuffleSide(CharacterSide side, int index);

	// --- what follows from the datum at an index
	Node AddPreprocessEntity(Node child, int index); // right after it
	Node AddSubEntity(Node child, int index);        // then
	Node AddChainEntity(Builder builder, int index); // made when those are done

	// Changes the state of the game now and hands the tree to the playback. For the root only.
	void ApplyDataAndGraphic();

	// --- reading
	int EventCount() const { return static_cast<int>(data.size()); }
	DataEntity *GetData(int index) const { return data.at(index).entity.get(); } // null for an abstract event
	DataEntity &UniqueData() const;
	const Nodes &GetPreprocessEntities(int index) const;
	const Nodes &GetSubEntities(int index) const;
	const Nodes &GetChainEntities(int index) const;
	bool HasSubEntity(Type type, int index) const;

	Data_Character *대상캐릭터() const; // who stands at the aimed place now, or the character aimed at
	const Data_CombatPosition *대상위치() const { return place.get(); }
	bool targetIsNull() const;     // aimed at a place where nobody is left
	bool 캐릭터is표면주체() const; // a character acts in person
	bool 주체없음() const;

	~ActiveEntity() override;

	const Type type;
	Ref<Data_Character> 주체캐릭터; // for effects, artifacts and items: whom they come from
	Ref<Effect> 주체효과;
	Ref<Artifact> 주체유물;
	Ref<Consumable> 주체소모품;
	ActiveEntity *parentEntity = nullptr, *rootEntity = nullptr;
	bool isRoot = false;

private:
	struct Children : engine::Pooled {
		Nodes preprocess, sub, chain;
		std::vector<Builder> builders;
	};
	struct Datum {
		std::unique_ptr<DataEntity> entity;
		std::unique_ptr<Children> children; // most data have none
	};

	ActiveEntity(Type type, Data_Character *주체캐릭터, Data_Character *대상캐릭터);
	ActiveEntity(Type type, Data_Character *주체캐릭터, Data_CombatPosition 대상위치);
	Data_Character *HookSource() const; // for whom an amount is calculated, or null when it isn't
	Node AddDamage(DataEntity damage, DataEntity::Property 속성);
	Children &ChildrenOf(int index);
	void ApplyDataDimension();
	void ApplyChild(ActiveEntity &child);
	void ApplyEachData(int index);
	void ApplyMove(int index);
	void ShowMoves(const std::vector<Ref<Data_Character>> &moved, int index);
	void ApplyTeleport(int index);
	void LogAction() const;
	void LogData(const DataEntity &datum) const;

	Ref<Data_Character> target;
	std::unique_ptr<Data_CombatPosition> place;
	boost::container::small_vector<Datum, 2> data; // more are rare
};
