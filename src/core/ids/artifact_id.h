// Every artifact. Gold is held as one too.
#pragma once

enum class ArtifactID : int {
#define MEMBER(name, value) name = value,
#include "core/ids/artifact_id.inc"
#undef MEMBER
};
