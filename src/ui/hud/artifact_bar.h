// An artifact as a small picture. Held down, it explains itself.
#pragma once

#include "engine/template.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/hud/tooltip_source.h"

enum class ArtifactID : int;

// For all screens but the bar.
class SubUI_ArtifactImage final : public TooltipSource {
public:
	void SetData(ArtifactID artifactID, bool focusUse); // grows while it is held?
	void Set반투명();

protected:
	void ShowTooltip() override;

private:
	engine::Child<engine::Image> _image{this, "Picture"};
	engine::Child<engine::Label> _text{this, "Name", engine::ChildLink::Optional};
	ArtifactID _artifactID{};
};
