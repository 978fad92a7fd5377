// A companion: somebody who joins the hero's party, learns, grows fond of the hero and may be promoted. Met as an
// enemy, the same character plays its own turn.
#pragma once

#include "characters/character.h"

enum class AllyFavorability : int;
enum class AllyTier : int;

struct Data_AllyCharacter : Data_Character {
	explicit Data_AllyCharacter(const CharacterRow &row);

	AllyTier tier() const; // its stage
	int 동료티어수치값() const;
	bool is경험치사용함() const { return row.companion->usesExperience; }
	bool is자동승급가능한다음단계존재() const;

	bool Is노예() const override;
	bool Is동료로취급함() const override { return row.companion->countsAsCompanion; }
	int 친밀도수치값() const override;

	// --- what lasts
	void 동료공격력영구증가(int 증가량) { 추가공격력 += 증가량; }
	void 동료방어력영구증가(int 증가량) { 추가방어력 += 증가량; }
	void 동료생명력영구증가(int 증가량);

	// --- experience
	bool 경험치IsMax() const { return 현재경험치 >= 승급필요경험치(); }
	int 승급필요경험치() const; // -1 for none
	void Add경험치(int amount);
	void On가변스킬습득() { --스킬습득포인트; }

	// --- favour
	AllyFavorability 친밀도() const; // as it works, which an artifact may raise
	void SetAs구매한노예();
	void SetAs굴복시킨노예();
	void SetAs계약관계();
	void SetAs계약완료();
	void 해방거절();
	void 해방수락();
	void Add친밀도();

	bool IsAbleToAutoTurnPlay() const;

	// How many skills this one has learned by the time it is first met.
	static int SkillsLearnedBefore(const CharacterRow &row);
	void OnCreate() override;
	void LoadAsAllyCharacter(const std::vector<std::string_view> &tokens) override;
	void UpgradeFrom(Data_Character &other) override;
	void OnCreatedDuringCombat(int 시작생명력) override;

	int 현재경험치 = 0;
	AllyFavorability 친밀도_Default, 초기친밀도;
	int 함께소모시간 = 0;
	int 스킬습득포인트 = 0;
	int 추가공격력 = 0, 추가방어력 = 0, 추가생명력 = 0;

protected:
	void Bind() override;

private:
	void 친밀도효과및_영구능력치부여();
	void On전투승리();
	void On시간소모(int 소모량);
	void Befriend(AllyFavorability next);
};

// The effects that a pet's tooltip lists.
std::vector<EffectID> GetInnateEffects(CharacterID id);
