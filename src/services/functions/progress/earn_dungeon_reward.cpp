#include <algorithm>

#include "records/dungeons/dungeon_chapter_helper.h"
#include "records/dungeons/dungeon_progress.h"
#include "records/functions/progress.h"
#include "records/player_keys.h"
#include "rules/dungeons/dungeon_helper.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

using Rewards = std::span<const MailReward>;

/// Marks the reward for a dungeon's level as claimed, and returns it. Refuses if the player can't claim it.
Rewards ClaimLevelRewards(PlayerData_Dungeon& player, const Dungeon& content,
                          const EarnDungeonReward& claim) {
  const Dungeon_Dungeon* dungeon = DungeonHelper::GetDungeon(content, claim.id);
  if (!dungeon || claim.level != DungeonHelper::GetClaimedDungeonLevel(player, dungeon) + 1 ||
      claim.level > DungeonHelper::GetCompletedDungeonLevel(player, dungeon))
    throw Refused("this level has no reward to claim");
  DungeonHelper::RewardDungeon(player, claim.id, claim.level);
  return DungeonHelper::GetLevelRewards(dungeon, claim.level);
}

Rewards ClaimChapterRewards(PlayerData_Dungeon& player, const Dungeon& content,
                            const EarnDungeonReward& claim) {
  const Dungeon_Chapter* chapter = DungeonChapterHelper::GetChapter(content, claim.id);
  if (!chapter || DungeonChapterHelper::IsRewarded(player, chapter) ||
      !DungeonChapterHelper::IsCompleteChapter(claim.id, {content, player, {}}))
    throw Refused("this chapter has no reward to claim");
  player.rewardedChapters.push_back(claim.id);
  return chapter->rewards;
}

/// Marks the reward for one victory in a weekly or clan dungeon as claimed, and returns it.
Rewards ClaimClearRewards(PlayerData_Dungeon& player, const Dungeon& content,
                          const EarnDungeonReward& claim) {
  const Dungeon_WeeklyDungeon* dungeon = DungeonHelper::FindWeeklyOrClanDungeon(content, claim.id);
  if (!dungeon || DungeonHelper::GetWeeklyDungeonClaimed(player, claim.id) >=
                      DungeonHelper::CountClearsWithReward(player, *dungeon))
    throw Refused("this dungeon has no reward to claim");
  DungeonHelper::RewardDungeon(player, claim.id, 0);
  return dungeon->rewards;
}

Rewards ClaimFinalRewards(PlayerData_Dungeon& player, const Dungeon& content,
                          const EarnDungeonReward& claim) {
  const Dungeon_WeeklyDungeon* dungeon = DungeonHelper::FindWeeklyOrClanDungeon(content, claim.id);
  if (!dungeon || DungeonHelper::IsClaimedFinal(player, dungeon) ||
      DungeonHelper::GetWeeklyDungeonProgress(player, claim.id) < dungeon->repeat)
    throw Refused("this dungeon has no final reward to claim");
  player.rewardedWeeklyFinal.push_back(claim.id);
  return dungeon->finalRewards;
}

Rewards ClaimRewards(PlayerData_Dungeon& player, const EarnDungeonReward& claim) {
  const Dungeon& content = TitleData::instance().dungeon();
  switch (claim.rewardType) {
    case EarnDungeonRewardType::Dungeon:
      return ClaimLevelRewards(player, content, claim);
    case EarnDungeonRewardType::Chapter:
      return ClaimChapterRewards(player, content, claim);
    case EarnDungeonRewardType::Weekly:
    case EarnDungeonRewardType::Clan:
      return ClaimClearRewards(player, content, claim);
    case EarnDungeonRewardType::WeeklyFinal:
      return ClaimFinalRewards(player, content, claim);
    case EarnDungeonRewardType::None:
      break;
  }
  throw Refused("no such reward");
}

DungeonRewardReply Handle(FunctionCall& call, const EarnDungeonReward& claim) {
  auto player = call.account.Read<PlayerData_Dungeon>(PlayerDataKey::dungeon);
  std::vector<AddedResult> results;
  for (const MailReward& reward : ClaimRewards(player, claim)) results.push_back(Grant(call, reward));
  call.account.Write(PlayerDataKey::dungeon, player);
  auto [addedResults, towerInfos] = MakeGrantReply(std::move(results));
  return {std::move(addedResults), std::move(towerInfos), std::move(player)};
}
REGISTER_SERVER_FUNCTION(EarnDungeonReward)

}  // namespace
}  // namespace Viza::Functions
