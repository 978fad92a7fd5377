// What makes a run harder or easier for its whole length: adversities, one for each level, and oaths. Each is a row:
// what it does once as the run begins, and what it listens to. Some do neither, and rules elsewhere ask whether they
// are in force.
#pragma once

#include "characters/affector.h"
#include "core/ids/adversity_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/members.h"

struct Data_MagnaCarta;
struct MagnaCartaTableData;

// What a trial of this level and oaths take of the gold that one begins with.
int GoldLostAtStart(int level, const std::vector<MagnaCartaID> &oaths);

struct AdversityRow {
	int id;
	AdversityType type;
	void (*rule)(Affector &self) = nullptr;
	void (*init)() = nullptr;
	int goldLost = 0; // of what one begins with
};

struct Adversity final : HeroAffector {
	explicit Adversity(const AdversityRow &row) : row(row) {}
	static Ref<Adversity> Create(int id); // one that doesn't exist is a failure

	AdversityType advType() const { return row.type; }
	void Init();

private:
	void Bind() override;
	const AdversityRow &row;
};

struct MagnaCartaRow {
	MagnaCartaID id;
	void (*rule)(Data_MagnaCarta &self) = nullptr;
	void (*init)(Data_MagnaCarta &self) = nullptr;
	bool takesGold = false; // as much as its number says, of what one begins with
};

struct Data_MagnaCarta final : HeroAffector {
	explicit Data_MagnaCarta(const MagnaCartaRow &row);
	static Ref<Data_MagnaCarta> Create(MagnaCartaID id); // one that doesn't exist is a failure

	MagnaCartaID id() const { return row.id; }
	int difficulty() const;
	int Value() const; // the number of its row in the table
	void Init();

private:
	void Bind() override;
	const MagnaCartaRow &row;
	const MagnaCartaTableData &data;
};
