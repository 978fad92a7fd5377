// One number of the rules: a datum of an action, or a value that passes through a calculation hook.
//
//     // Seven percent, or what the listeners make of it in turn.
//     if(roll < Hooked(7, Bus::CallOnCalc치명타율, attacker, victim)) ...
#pragma once

#include "core/flags.h"
#include "engine/ref.h"

struct Data_Character;
struct Effect;
struct ForetoldAttack;
enum class ConsumableID : int;
enum class EffectID : int;

// Marks that a datum carries for those who read it.
enum class DataEntityProperty : int {
	None = 0,
	방어도무시 = 1,
	고정수치 = 2,
	크리티컬 = 4,
	반격무시 = 8,
	낙인데미지 = 16,
	효과면역됨 = 32,
	충격파주체 = 64,
	사냥꾼의표식 = 128,
	불속성 = 256,
	얼음속성 = 512,
	전기속성 = 1024,
	숲속성 = 2048,
	어둠속성 = 4096,
	반격피해 = 8192,
};
template <> inline constexpr bool isFlags<DataEntityProperty> = true;

struct DataEntity : engine::Pooled {
	enum class Type : int {
		없음,
		피해량,
		회복량,
		방어도,
		생명력직접대입,
		방어도직접대입,
		이동,
		SP변동,
		AP변동,
		기력변동,
		경험치,
		효과부여,
		효과회수,
		효과제거,
		순간이동,
		소모품획득 = 20,
		유물수치변동 = 100,
		금화수치변동,
	};
	using Property = DataEntityProperty;
	using enum DataEntityProperty;
	struct Change { // of a number when the datum was applied
		int before = 0, after = 0;
	};

	explicit DataEntity(Type type, int 기본값 = 0, Property properties = Property::None);
	DataEntity(Type type, Ref<Effect> 효과);
	DataEntity(const DataEntity &);
	~DataEntity();

	static DataEntity 고유데이터(int 기본값) { return DataEntity(Type::없음, 기본값); }
	static DataEntity 피해량(int 기본피해) { return DataEntity(Type::피해량, 기본피해); }
	static DataEntity 방어무시피해량(int 기본피해) { return DataEntity(Type::피해량, 기본피해, 방어도무시); }
	static DataEntity 고정피해량(int 고정피해) { return DataEntity(Type::피해량, 고정피해, 고정수치); }
	static DataEntity 방어무시고정피해량(int 고정피해);
	static DataEntity 반격무시피해량(int 기본피해) { return DataEntity(Type::피해량, 기본피해, 반격무시); }
	static DataEntity 회복량(int 기본회복) { return DataEntity(Type::회복량, 기본회복); }
	static DataEntity 고정회복량(int 고정회복) { return DataEntity(Type::회복량, 고정회복, 고정수치); }
	static DataEntity 방어도(int 기본방어) { return DataEntity(Type::방어도, 기본방어); }
	static DataEntity 고정방어도(int 고정방어) { return DataEntity(Type::방어도, 고정방어, 고정수치); }
	static DataEntity 생명력지정(int 지정생명력) { return DataEntity(Type::생명력직접대입, 지정생명력); }
	static DataEntity 방어도지정(int 지정방어도) { return DataEntity(Type::방어도직접대입, 지정방어도); }
	static DataEntity 이동(int 도착위치) { return DataEntity(Type::이동, 도착위치); }
	static DataEntity 순간이동(int 도착위치) { return DataEntity(Type::순간이동, 도착위치); }
	static DataEntity AP변동(int 변동량) { return DataEntity(Type::AP변동, 변동량); }
	static DataEntity SP변동(int 변동량) { return DataEntity(Type::SP변동, 변동량); }
	static DataEntity 기력변동(int 변동량) { return DataEntity(Type::기력변동, 변동량); }
	static DataEntity 경험치(int 추가량) { return DataEntity(Type::경험치, 추가량); }
	static DataEntity 소모품획득(ConsumableID 소모품ID)
	{
		return DataEntity(Type::소모품획득, static_cast<int>(소모품ID));
	}
	static DataEntity 유물수치변동(int 기본값) { return DataEntity(Type::유물수치변동, 기본값); }
	static DataEntity 금화수치변동(int 기본값) { return DataEntity(Type::금화수치변동, 기본값); }
	static DataEntity 효과부여(EffectID 효과ID, int 부여량);
	static DataEntity 효과회수(EffectID 효과ID, int 회수량);
	static DataEntity 효과제거(EffectID 효과ID);

	// --- how listeners adjust it. Factors: 1.2 adds a fifth, 0.7 takes three tenths away.
	void Add기본값(int amount) { 기본값 += amount; }
	void Add기본배수(float factor) { 기본배수 += factor - 1; }
	void Add증가량(int amount) { 증가량 += amount; }
	void Add배수(float factor) { 합배수 += factor - 1; }    // two of 1.5 make 2
	void Add배수_곱연산(float factor) { 곱배수 *= factor; } // two of 1.5 make 2.25
	void Add추가량(int amount) { 추가량 += amount; }        // after all factors
	void 수치초기화(int value);                             // as if nobody had touched it, with another base

	bool Has(Property property) const { return ::Has(properties, property); }
	void AddProperty(Property property) { properties |= property; }
	void RemoveProperty(Property property) { properties &= ~property; }
	void ResetProperty() { properties = Property::None; }

	void 효과무효화(); // shown as immune
	void 효과무효화_면역아님() { is효과무효 = true; }
	void 효과무효취소();
	void 이동무효화() { is이동무효 = true; }
	void 빗나감(bool 텍스트도출력);
	// The hit becomes a critical one, and harder by what the two characters make of it.
	void Macro_치명타피해로설정(Data_Character *타격자, Data_Character *피격자, bool 데미지증폭안함);

	int FinalValue() const;      // cut toward zero
	int FinalValue_Ceil() const; // the next whole number above
	// What a hit took: from hit points, from block and plating, and altogether.
	int LifeLost() const { return 생명력변화.before - 생명력변화.after; }
	int ArmourLost() const { return 방어도변화.before - 방어도변화.after + 철갑변화.before - 철갑변화.after; }
	int 총피해량() const { return LifeLost() + ArmourLost(); }
	bool TookLastArmour() const { return ArmourLost() > 0 && 방어도변화.after + 철갑변화.after == 0; }

	Type type;
	Property properties;
	Ref<Effect> ref효과; // that is granted, taken back or removed
	bool is효과무효 = false, is이동무효 = false, is빗나감 = false, is빗나감텍스트출력 = false;

	int 기본값;
	float 기본배수 = 1;
	int 증가량 = 0;
	float 합배수 = 1, 곱배수 = 1;
	int 추가량 = 0;

	// What applying it changed, for listeners and for the playback.
	Change 생명력변화, 방어도변화, 철갑변화, 효과변화, 유물변화;
	int 이시점의최대생명력 = 0;

	ForetoldAttack *foretold = nullptr; // the attack that it belongs to, while that is only foretold

private:
	float Product() const;
};

// A number as it comes out of a calculation hook, which is told what it is about.
template <class Hook, class... About> int Hooked(int base, const Hook &raise, About... about)
{
	DataEntity number = DataEntity::고유데이터(base);
	raise(about..., &number);
	return number.FinalValue();
}
