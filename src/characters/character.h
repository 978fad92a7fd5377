// One combatant, in a fight and on the map: the hero, a companion, a summon, a story character or a monster.
#pragma once

#include "characters/affector.h"
#include "characters/character_row.h"
#include "core/ids/character_side.h"
#include "core/random.h"
#include "effects/effect_list.h"
#include "engine/life.h"

#include <string>
#include <utility>
#include <vector>

class Data_SkillSet;
struct CharacterHud;
struct Figure;
enum class SkillID : int;

struct Data_Character : Affector {
	// How it has fared in the present fight.
	struct Data_CombatProgress {
		bool IsDead = false;
		bool IsCalled = false;     // into the running fight
		bool WasInParty = false;   // which it has left by its death
		int TurnCount = 0;         // own turns, those spent unable to act left out
		bool 수동턴종료됨 = false; // by whoever plays it
		bool 강제턴종료됨 = false; // by a rule

		int GetOverloadAmount(SkillID id) const;
		void Overload(SkillID id);
		void ResetAllOverload() { overload.clear(); }
		void DecreaseAllOverload();
		bool GetLockSkill(SkillID id) const;
		void SetLockSkill(SkillID id, bool locked);

	private:
		std::vector<std::pair<SkillID, int>> overload;
		std::vector<SkillID> locked;
	};

	explicit Data_Character(const CharacterRow &row);
	~Data_Character() override;
	Data_Character *Owner() const override { return const_cast<Data_Character *>(this); }

	// --- identity and place
	CharacterID characterID() const { return row.id; }
	SpeciesID speciesID() const { return row.species; }
	CharacterSide 상대진영() const
	{
		return characterSide == CharacterSide::Enemy ? CharacterSide::Ally : CharacterSide::Enemy;
	}
	int relativeOrder() const; // how many of its side stand before it, those in hiding left out
	std::string ToString() const;
	bool IsPlayer() const; // the hero of the run

	// --- numbers
	int 최대생명력();
	void Calc최대생명력();
	int 최대행동력();
	void SetHP(int hp); // as it is, also beyond the maximum
	void SetFullHP();
	void CombatRefresh생명력(bool 최대생명력변동);
	void WorldRefresh생명력();
	void Add행동력(int value);

	// --- effects
	bool HasEffect(EffectID id) const { return effectList.Contains(id); }
	Effect *GetEffect(EffectID id) const { return effectList.GetEffect(id); }
	int GetEffectValue(EffectID id) const { return effectList.GetEffectAmount(id); }
	std::vector<EffectID> GetTitleEffecIDtList() const;
	void AddInnateEffect(EffectID id);
	void GrantSelf(const std::vector<EffectGrant> &effects); // one action of its own
	void ForgetFight(); // all that it has left on it, and the block
	// When one character turns into another.
	void CloneEffectList(Data_Character &other);
	void MergeEffectList(Data_Character &other);
	void ShowEffects(); // to a figure and a display that are new
	void InheritTitleEffect(Data_Character &other);
	void InheritCharacter(Data_Character &other);

	// --- skills
	void AddSkill_동적생성(SkillID id, bool trainImmediately);
	int GetSkillOverloadAmount(SkillID id) const { return progress.GetOverloadAmount(id); }
	void Overload(SkillID id) { progress.Overload(id); }
	void ResetAllOverload();
	bool IsSkillLocked(SkillID id) const { return progress.GetLockSkill(id); }
	void SetLockSkill(SkillID id, bool locked) { progress.SetLockSkill(id, locked); }

	// --- state
	bool IsDead() const { return progress.IsDead; }
	int TurnCount() const { return progress.TurnCount; }
	bool IsDisposed() const { return isDisposed; }
	bool IsAvailable() const;
	bool Is행동불가상태이상() const;
	bool Is은신() const;
	bool Is불사상태() const;
	bool 턴끝남() const;
	virtual bool Is노예() const { return false; }
	virtual bool Is동료로취급함() const { return false; }
	virtual int 친밀도수치값() const { return 0; }

	// --- life
	virtual void OnCreate(); // by the factory, once it is constructed
	virtual void LoadAsAllyCharacter(const std::vector<std::string_view> &tokens);
	void LoadAsEnemyCharacter(const std::vector<std::string_view> &tokens);
	virtual void UpgradeFrom(Data_Character &other);
	void InitRandomSeed(const Ref<Global_Random::RandomClass> &base);
	virtual void OnCreatedDuringCombat(int 시작생명력); // below 0: as many as it has
	void AttachCombatGraphic(Figure *figure, CharacterHud *hud);
	void Dispose(); // hears nothing more, has no effects, is no longer there for the rules
	void ClearDispose();

	// --- what an action does to it; the datum records the change
	void ApplyCombat피해(ActiveEntity *피해Entity, int dataIndex);
	void ApplyCombat회복(ActiveEntity *회복Entity, int dataIndex);
	void ApplyCombat방어도(ActiveEntity *방어Entity, int dataIndex);
	void ApplyCombat생명력대입(ActiveEntity *entity, int dataIndex);
	void ApplyCombat방어도대입(ActiveEntity *entity, int dataIndex);
	void ApplyCombat효과(ActiveEntity *효과Entity, int dataIndex);
	void ApplyCombatDead(bool showEscape);
	void ApplyCombatDead(ActiveEntity *원인영향체, int dataIndex);
	void ApplyCombatAlive() { progress.IsDead = false; }
	void SetDead();
	void SetEscape(bool excludeFromAlly);
	void ApplyWorld피해(int amount);
	void ApplyWorld회복(int amount);

	// --- its turn
	void AutoTurnPlay();
	void HandleAction(Data_Skill *skill, Data_CombatTarget *target, bool useCost = true);
	void HandleAction(SkillID id, Data_Character *target); // no target, no action
	void HandleAction(SkillID id, CharacterSide side);
	void HandleAction(SkillID id, CharacterSide side, int index);
	void HandleAction_Stay() { progress.수동턴종료됨 = true; }
	void ForceTurnEnd() { progress.강제턴종료됨 = true; }
	void AddTurnCount();
	void FightWith(Data_SkillSet *skills); // and no more with those that it had

	// --- whom it picks; null when nobody qualifies
	using CheckCharacterCondition = bool (*)(const Data_Character &);
	Data_Character *GetSingleTarget(const std::vector<Data_Character *> &candidates); // the front more often
	Data_Character *GetSingleTarget_Auto();
	Data_Character *GetSingleTargetWithCondition(CheckCharacterCondition condition);
	Data_Character *GetSingleTarget_Random(bool 표적우선);
	Data_Character *GetSingleTarget_MostFront() const;
	Data_Character *GetSingleTarget_MostBack() const;
	Data_Character *GetOurSingle_MostFront() const;
	Data_Character *GetOurSingle_MostBack() const;
	Data_Character *GetSingleTarget_Lowest현재생명력() const;
	Data_Character *GetOurSingle_Lowest현재생명력() const;
	Data_Character *GetSingleTarget_Lowest생명력비율() const;
	Data_Character *GetSingleTarget_Lowest최대생명력() const;

	const CharacterRow &row;
	CharacterSide characterSide = CharacterSide::Ally;
	int characterOrder = 0; // 0 front, 1 middle, 2 back; the neutral character behind the fight has -1
	int 최대생명력_Default = 0;
	int 현재생명력 = 0;
	int 현재방어도 = 0; // block, gone as its side's turn begins
	int 현재행동력 = 0;
	Data_Character *standIn = nullptr; // who fights in its place; what it has learned works for that one meanwhile
	Ref<Data_SkillSet> 전투스킬셋;     // null for a character without skills
	EffectList effectList;
	Data_CombatProgress progress;

	engine::Weak<Figure> graphic; // null outside a fight that is shown
	engine::Weak<CharacterHud> hud;

	Ref<Global_Random::RandomClass> 랜덤클래스, 랜덤_스킬, 랜덤_타겟팅, 랜덤_데들리;
	Ref<Global_Random::RandomClass> 랜덤_행동; // of those whose turns are a matter of luck

protected:
	void Bind() override;

private:
	void OnStartCombat();
	void OnStartTeamTurn();
	void OnDead(Data_Character *dying, ActiveEntity *cause, int dataIndex);
	void OnSelfDispose();
	void JudgeDeath(ActiveEntity *원인영향체, int dataIndex);
	bool TryDeadly(ActiveEntity *원인영향체, int dataIndex);
	bool RollCritical(ActiveEntity *action);
	void PayAP(Data_Skill *skill);
	void PayAdditionalCosts(Data_Skill *skill);
	void OverloadAfterUse(Data_Skill *skill, bool mayMiss);
	void Handle정지장Action(Data_Skill *skill, bool useCost);

	int maxHP = -1; // worked out when next asked
	int 랜덤_치명 = 0;
	std::vector<std::pair<int, Ref<Global_Random::RandomClass>>> 랜덤_치명_데이터;
	bool isDisposed = false;
};
