#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "records/inbox.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// The mails that the services write, by their names in the content.
DEFINE_ENUM(MailName, league, season, seasonTrack, quests, sevenDays, weeklyDungeon, clanDungeon)

/// Sends the player a mail of the content's templates; the arguments fill {0}, {1} … in its texts. For
/// another player, make a call with that player's account.
void SendMail(FunctionCall& call, MailName name, std::vector<MailReward> rewards,
              const std::vector<std::string>& arguments = {});

/// The same for many rewards: each kind at once, in as many letters as they need.
void SendRewards(FunctionCall& call, MailName name, const std::vector<MailReward>& rewards,
                 const std::vector<std::string>& arguments = {});

/// The same for rewards of the shop.
void SendShopRewards(FunctionCall& call, MailName name, const std::vector<int>& rewardIds,
                     const std::vector<std::string>& arguments = {});

/// Moves mail whose time is over to the deleted ones. Whether there was any.
bool RemoveExpiredMail(FunctionCall& call);
/// On the first visit of a day: until then the calendar may turn out to have run ahead.
void EmptyDeletedMail(FunctionCall& call);
/// Mail whose time is not over after all.
void BringBackMail(FunctionCall& call);

}  // namespace Viza
