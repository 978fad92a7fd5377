/*
 * Fills in a player's icon, frame, name and, where there is one, frame effect. The player's own
 * look comes from the account data, another's from the statistics of a leaderboard entry, and both
 * end in ShowKeys, which turns keys into pictures.
 */
#include "ui/lobby/identity.h"

#include "account/profile.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "online/catalog_item.h"

using namespace Global_UserData;

static const engine::ComponentType<SubUI_Identity> type{"SubUI_Identity"};

void SubUI_Identity::ShowOwn()
{
	_txtUserName->SetText(닉네임());
	ShowKeys(프로필::iconKey, 프로필::frameKey, 프로필::frameEffectKey);
}

// Who has chosen nothing wears what everybody has.
void SubUI_Identity::Show(const PlayerLeaderboardEntry &player)
{
	// Statistics hold bare numbers, so the kind is added to make a key; a missing one counts as
	// 9999.
	const auto worn = [&player](const char *statistic, const char *kind) {
		const auto found = player.statistics.find(statistic);
		return Key::Make(kind, found == player.statistics.end() ? 9999 : found->second);
	};
	_txtUserName->SetText(player.displayName);
	ShowKeys(worn("P_Icon", "ICON"), worn("P_Frame", "FRAME"), worn("P_FrameEffect", "FRAMEEFFECT"));
}

void SubUI_Identity::ShowKeys(const std::string &icon, const std::string &frame, const std::string &frameEffect)
{
	_imgIcon->SetPicture(Global_ResourceLoader::LoadIcon_ProfileIcon(icon));
	_imgFrame->SetPicture(Global_ResourceLoader::LoadIcon_ProfileIcon(frame));
	if(_frameEffect)
		_frameEffect->Refresh(frameEffect);
}
