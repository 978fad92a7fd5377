/*
 * Builds the data of actions and turns their base, factors and additions into one whole number.
 * Adjustments gather in separate parts, and nothing is rounded until FinalValue or FinalValue_Ceil
 * takes the Product. A miss makes both zero, whatever the parts hold.
 */
#include "characters/data_entity.h"

#include "core/numbers.h"
#include "effects/effect.h"
#include "events/in_world_events.h"

#include <algorithm>

DataEntity::DataEntity(Type type, int 기본값, Property properties) : type(type), properties(properties), 기본값(기본값)
{
}
DataEntity::DataEntity(Type type, Ref<Effect> 효과)
    : type(type), properties(Property::None), ref효과(std::move(효과)), 기본값(0)
{
}
DataEntity::DataEntity(const DataEntity &) = default;
DataEntity::~DataEntity() = default;

DataEntity DataEntity::방어무시고정피해량(int 고정피해)
{
	return DataEntity(Type::피해량, 고정피해, 방어도무시 | 고정수치);
}
DataEntity DataEntity::효과부여(EffectID 효과ID, int 부여량)
{
	return DataEntity(Type::효과부여, Effect::GetNewEffect(효과ID, 부여량));
}
DataEntity DataEntity::효과회수(EffectID 효과ID, int 회수량)
{
	return DataEntity(Type::효과회수, Effect::GetNewEffect(효과ID, 회수량));
}
DataEntity DataEntity::효과제거(EffectID 효과ID) { return DataEntity(Type::효과제거, Effect::GetNewEffect(효과ID, 0)); }

void DataEntity::수치초기화(int value)
{
	기본값 = value;
	기본배수 = 합배수 = 곱배수 = 1;
	증가량 = 추가량 = 0;
}

void DataEntity::효과무효화()
{
	is효과무효 = true;
	AddProperty(효과면역됨);
}

void DataEntity::효과무효취소()
{
	is효과무효 = false;
	RemoveProperty(효과면역됨);
}

void DataEntity::빗나감(bool 텍스트도출력)
{
	is빗나감 = true;
	is빗나감텍스트출력 = 텍스트도출력;
}

void DataEntity::Macro_치명타피해로설정(Data_Character *타격자, Data_Character *피격자, bool 데미지증폭안함)
{
	AddProperty(크리티컬);
	if(데미지증폭안함)
		return;
	// The percentage is a datum of its own, so listeners adjust the 150 and not the damage.
	// Untouched, it multiplies 곱배수 by 1.5.
	DataEntity percent = 고유데이터(150);
	Bus::CallOnCalc치명타피해량(타격자, 피격자, &percent);
	곱배수 *= static_cast<float>(percent.FinalValue()) / 100;
}

// The grouping is part of the rules: another one would round differently.
float DataEntity::Product() const
{
	// Base 10, 기본배수 1.5, 증가량 5, 합배수 2 and 곱배수 1.5 give 1.5 * ((15 + 5) * 2) = 60.
	const float base = std::max(기본배수, 0.f) * static_cast<float>(기본값) + static_cast<float>(증가량);
	return 곱배수 * (base * std::max(합배수, 0.f));
}

int DataEntity::FinalValue() const { return is빗나감 ? 0 : Sum(ToWhole(Product()), 추가량); }
int DataEntity::FinalValue_Ceil() const { return is빗나감 ? 0 : Sum(ToWholeUp(Product()), 추가량); }
