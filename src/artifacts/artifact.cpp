/*
 * Builds artifacts from their rows, hooks up their rules, moves their counters and turns them into
 * text and back. An artifact needs both a row among the Members and a line in the data sheet, and
 * creation throws if either is missing. The hooks of a row are optional, so each is tested before
 * it is called. Once disposed, an artifact stays inactive, and since the flag is saved too,
 * loading doesn't wake it.
 */
#include "artifacts/artifact.h"

#include "campaign/saved_text.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"

template class Members<ArtifactRow>;

static const ArtifactTableData &TableRow(ArtifactID id)
{
	const ArtifactTableData *data = Global_DataSheetLoader::Instance().GetTableData(id);
	if(!data)
		throw TarselException("정의된 유물을 찾을 수 없음. ID : " + NameOrNumber(id));
	return *data;
}

Artifact::Artifact(const ArtifactRow &row)
    : row(row), effectValues(TableRow(row.id).artifactvalues), rarity(TableRow(row.id).rarity)
{
}

Ref<Artifact> Artifact::Create(ArtifactID id)
{
	if(engine::InfoLogged())
		engine::Log("Create Artifact : Tarsel.Artifact_" + NameOrNumber(id));
	if(const ArtifactRow *row = Members<ArtifactRow>::Find(id))
		return new Artifact(*row);
	throw TarselException("정의된 유물을 찾을 수 없음. ID : " + NameOrNumber(id));
}

Ref<Artifact> Artifact::Create(std::string_view serialized)
{
	// The parts are id, counter and flag, as Serialize writes them: 12_5_0 is artifact 12 with a
	// counter of 5, not disposed.
	const std::vector<std::string_view> tokens = Split(serialized, '_');
	const Ref<Artifact> artifact = Create(static_cast<ArtifactID>(ToInt(tokens.at(0))));
	artifact->Deserialize(tokens);
	return artifact;
}

std::string Artifact::ToString() const { return EnumExtension::DataSheetName(row.id); }

void Artifact::Bind()
{
	if(row.rule)
		row.rule(*this);
}

void Artifact::ActiveArtifact()
{
	if(!inactive)
		Enable();
}

void Artifact::DisposeArtifact()
{
	inactive = true;
	Disable();
}

void Artifact::Lose()
{
	// Tested before DisposeArtifact sets the flag, so a second Lose doesn't run onLose again.
	if(!inactive && row.onLose)
		row.onLose(*this);
	DisposeArtifact();
}

void Artifact::OnGetArtifact_BeforeEnable()
{
	if(row.beforeEnable)
		row.beforeEnable(*this);
}
void Artifact::OnGetArtifact()
{
	if(row.onGet)
		row.onGet(*this);
}

void Artifact::ApplyCombat유물수치변동(ActiveEntity *action, int dataIndex)
{
	DataEntity &datum = *action->GetData(dataIndex);
	// The sum is made in 64 bits, so it can't overflow before Kept gets it. The datum holds both
	// ends of the change: a counter of 3 changed by 2 leaves 3 and 5.
	datum.유물변화 = {value, Kept(static_cast<long long>(value) + datum.FinalValue())};
	value = datum.유물변화.after;
	if(row.onValueChange)
		row.onValueChange(*this, datum.유물변화.before, value);
}

void Artifact::ApplyWorld유물수치변동(int deltaValue)
{
	const int before = value;
	value = Kept(static_cast<long long>(value) + deltaValue);
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물수치변동, row.id, value);
	if(row.onValueChange)
		row.onValueChange(*this, before, value);
}

bool Artifact::ShowsCounter() const
{
	return Has(ArtifactProperty::수치표시) && (!row.showsCounter || row.showsCounter(*this));
}

std::optional<int> Artifact::ToValueForDisplay(int thatValue) const
{
	if(!ShowsCounter())
		return std::nullopt;
	if(thatValue >= 0)
		return thatValue;
	// With this property -2 is shown as 0, without it nothing is shown.
	return Has(ArtifactProperty::음수면0으로표기) ? std::optional(0) : std::nullopt;
}

std::string Artifact::Serialize() const
{
	return std::to_string(static_cast<int>(row.id)) + '_' + std::to_string(value) + '_' + (inactive ? '1' : '0');
}

void Artifact::Deserialize(const std::vector<std::string_view> &tokens)
{
	// A text without the third part counts as active. The counter is set directly, so loading
	// doesn't call onValueChange.
	const int savedValue = ToInt(tokens.at(1)), flag = tokens.size() > 2 ? ToInt(tokens[2]) : 0;
	value = savedValue;
	inactive = flag & 1;
}

// The run's gold is an artifact whose counter is the amount.
static const ArtifactRow rows[] = {
    {.id = ArtifactID::금화, .properties = ArtifactProperty::수치표시 | ArtifactProperty::유물카운트제외}};
static const Members<ArtifactRow> added(rows);
