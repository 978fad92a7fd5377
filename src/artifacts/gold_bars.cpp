// Bars that are worth their gold the moment they are found, and never held.
#include "artifacts/words.h"
#include "campaign/artifacts.h"

static void TurnsIntoGold(Artifact &self) { Global_CampaignData::유물::금화::Add(self.EffectValue(0)); }

static const ArtifactRow rows[] = {
    {.id = ArtifactID::금괴_소, .onGet = TurnsIntoGold},
    {.id = ArtifactID::금괴_중, .onGet = TurnsIntoGold},
    {.id = ArtifactID::금괴_대, .onGet = TurnsIntoGold},
};
static const Members<ArtifactRow> added(rows);
