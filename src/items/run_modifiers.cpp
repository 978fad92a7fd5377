/*
 * Turns the ids of adversities and oaths into live objects and adds up the gold that they take at
 * the start. Create finds the registered row and throws if there is none; an oath also needs its
 * line in the data table, which its constructor fetches or throws. Bind attaches the row's rule
 * and Init runs its one-time part, and both skip what a row leaves null.
 */
#include "items/run_modifiers.h"

#include "core/enum_names.h"
#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "engine/log.h"

Ref<Adversity> Adversity::Create(int id)
{
	engine::Log("Add New Adversity : Tarsel." + Key::Make("Adversity", id));
	if(const AdversityRow *row = Members<AdversityRow>::Find(id))
		return new Adversity(*row);
	throw TarselException("정의된 시련을 찾을 수 없음. ID : " + Key::Make("Adversity", id));
}

void Adversity::Bind()
{
	if(row.rule)
		row.rule(*this);
}
void Adversity::Init()
{
	if(row.init)
		row.init();
}

static const MagnaCartaTableData &TableRow(MagnaCartaID id)
{
	if(const MagnaCartaTableData *data = Global_DataSheetLoader::Instance().GetMagnaCartaTableData(id))
		return *data;
	throw TarselException("정의된 서약을 찾을 수 없음. ID : " + Key::GetKey(id));
}

int GoldLostAtStart(int level, const std::vector<MagnaCartaID> &oaths)
{
	int lost = 0;
	// Adversities pile up: each one whose id is not above the level counts, not just the one of
	// that level.
	for(const AdversityRow *row : Members<AdversityRow>::List())
		if(row->id <= level)
			lost += row->goldLost;
	for(const MagnaCartaID id : oaths)
		if(const MagnaCartaRow *row = Members<MagnaCartaRow>::Find(id); row && row->takesGold)
			lost += TableRow(id).values.at(0);
	return lost;
}

Data_MagnaCarta::Data_MagnaCarta(const MagnaCartaRow &row) : row(row), data(TableRow(row.id)) {}

Ref<Data_MagnaCarta> Data_MagnaCarta::Create(MagnaCartaID id)
{
	engine::Log("Add New Carta : Tarsel.MagnaCarta_" + NameOrNumber(id));
	if(const MagnaCartaRow *row = Members<MagnaCartaRow>::Find(id))
		return new Data_MagnaCarta(*row);
	throw TarselException("정의된 서약을 찾을 수 없음. ID : " + Key::GetKey(id));
}

int Data_MagnaCarta::difficulty() const { return data.difficulty; }
int Data_MagnaCarta::Value() const { return data.values.at(0); }

void Data_MagnaCarta::Bind()
{
	if(row.rule)
		row.rule(*this);
}
void Data_MagnaCarta::Init()
{
	if(row.init)
		row.init(*this);
}
