// Relics that the party holds for the rest of a run. Each is a row: its traits, and what it listens to while it works.
//
//     // The first hit of a fight that the hero takes does nothing.
//     static void 낡은방패(Artifact &self)
//     {
//         self.On(Bus::on전투시작, [&self] { self.note = 1; });
//         self.OnAtMe(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
//             if(std::exchange(self.note, 0))
//                 hit->GetData(index)->수치초기화(0);
//         });
//     }
//     static const ArtifactRow rows[] = {{.id = ArtifactID::낡은방패, .rule = 낡은방패}};
//     static const Members<ArtifactRow> added(rows);
//
// artifacts/words.h has the words for this.
#pragma once

#include "characters/affector.h"
#include "core/ids/artifact_id.h"
#include "core/ids/rarity.h"
#include "core/members.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class ArtifactProperty : int {
	없음 = 0,
	수치표시 = 1,        // its icon shows the counter
	음수면0으로표기 = 3, // and a negative one as 0
	음수여도딤처리하지않음 = 4,
	거래불가 = 8,
	유물카운트제외 = 16,     // where artifacts are counted or charged for
	모험가선호레어유물 = 32, // a rare one that may be traded
};
template <> inline constexpr bool isFlags<ArtifactProperty> = true;

struct ArtifactRow {
	using Rule = void (*)(Artifact &self);

	ArtifactID id;
	ArtifactProperty properties = ArtifactProperty::없음;
	Rule rule = nullptr;         // what it listens to while it works
	Rule beforeEnable = nullptr; // once, when it is gained, before it works
	Rule onGet = nullptr;        // once, when it is gained, after that; loading a run does neither
	Rule onLose = nullptr;       // once, when it is taken away or given away; the end of a run isn't meant
	void (*onValueChange)(Artifact &self, int before, int after) = nullptr;
	bool (*showsCounter)(const Artifact &self) = nullptr; // of those with 수치표시; always if not given
};
extern template class Members<ArtifactRow>;

struct Artifact : HeroAffector {
	explicit Artifact(const ArtifactRow &row);
	static Ref<Artifact> Create(ArtifactID id); // one that doesn't exist is a failure
	static Ref<Artifact> Create(std::string_view serialized);

	ArtifactID artifactID() const { return row.id; }
	bool Has(ArtifactProperty property) const { return ::Has(row.properties, property); }
	std::string ToString() const;
	int EffectValue(int index) const { return effectValues.at(index); } // a number of its row in the table

	bool IsDisposed() const { return inactive; }
	void ActiveArtifact();  // unless it was removed
	void DisposeArtifact(); // for good
	void Lose();            // the same, in the middle of a run
	void OnGetArtifact_BeforeEnable();
	void OnGetArtifact();

	// The counter changes inside an action, or outright.
	void ApplyCombat유물수치변동(ActiveEntity *action, int dataIndex);
	void ApplyWorld유물수치변동(int deltaValue);
	bool ShowsCounter() const; // on its icon
	std::optional<int> ToValueForDisplay(int thatValue) const;
	std::optional<int> ToValueForDisplay() const { return ToValueForDisplay(value); }

	std::string Serialize() const;

	const ArtifactRow &row;
	const std::vector<int> &effectValues;
	const Rarity rarity;
	int value = 0; // its counter, saved with the run
	int note = 0;  // for its rule to remember something during a fight; not saved

protected:
	void Bind() override;

private:
	void Deserialize(const std::vector<std::string_view> &tokens);
	bool inactive = false;
};
