/*
 * Settles by count first: several titles share one fixed colour and an empty list gives nothing,
 * so the switch reads front() with exactly one title, and an id without a case gives nothing as
 * well.
 */
#include "ui/hud/titles.h"

#include "core/ids/effect_id.h"

std::optional<engine::Color> TitleColor(const std::vector<EffectID> &titles)
{
	if(titles.size() > 1)
		return engine::Color{1, 0.79f, 0.29f, 1};
	if(titles.empty())
		return {};
	switch(titles.front()) {
	case EffectID::쑥쑥자라는:
		return engine::Color{0.45f, 0.85f, 0.4f, 1};
	case EffectID::재빠른:
		return engine::Color{0.5f, 0.85f, 1, 1};
	case EffectID::탄력적인:
		return engine::Color{1, 0.6f, 0.75f, 1};
	case EffectID::퍼트리는:
		return engine::Color{0.72f, 0.5f, 0.95f, 1};
	case EffectID::비명지르는:
		return engine::Color{1, 0.62f, 0.3f, 1};
	case EffectID::불사의:
		return engine::Color{0.92f, 0.3f, 0.32f, 1};
	case EffectID::완강한:
		return engine::Color{0.75f, 0.75f, 0.82f, 1};
	default:
		return {};
	}
}
