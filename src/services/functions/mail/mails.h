#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "records/inbox.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The mails that the server sends, by their names in the content.
DEFINE_ENUM(MailName, league, season, seasonTrack, quests, sevenDays, weeklyDungeon, clanDungeon)

/// Sends the player a mail from the content's templates. The arguments replace {0}, {1} … in its texts. To
/// send a mail to another player, use a FunctionCall with that player's account.
void SendMail(FunctionCall& call, MailName name, std::vector<MailReward> rewards,
              const std::vector<std::string>& arguments = {});

/// Like SendMail, but for any number of rewards. Combines those of the same kind, and sends as many mails as
/// necessary.
void SendRewards(FunctionCall& call, MailName name, const std::vector<MailReward>& rewards,
                 const std::vector<std::string>& arguments = {});

/// Like SendRewards, but for rewards of the shop, by their ids.
void SendShopRewards(FunctionCall& call, MailName name, const std::vector<int>& rewardIds,
                     const std::vector<std::string>& arguments = {});

/// Moves expired mail to the deleted mail. Returns whether there was any.
bool MoveExpiredMailToDeleted(FunctionCall& call);
/// Removes the contents of deleted mail. After that, RestoreUnexpiredMail can't restore it.
void ClearDeletedMailContents(FunctionCall& call);
/// Restores deleted mail that hasn't expired yet. Used after the server's clock was ahead and has been
/// corrected.
void RestoreUnexpiredMail(FunctionCall& call);

}  // namespace Viza
