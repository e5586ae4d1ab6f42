/*
 * Shows the rewards of a rank with the picture of its chest, and opens their combined contents
 * when the chest is tapped. SetPopup displays the rewards and keeps a copy, which OnChestClicked
 * merges into one chest for ChestInfoPopup. SetPopup has to run first, because the click reuses
 * its title, picture and rewards.
 */
#include "popups/ranking/reward_info_popup.h"

#include <algorithm>
#include <iterator>

#include "core/scenes/spotlight.h"
#include "player/player_data.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/rewards/reward_list.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/ranking.h"

namespace Viza {

REGISTER_COMPONENT(RewardInfoPopup);

void RewardInfoPopup::SetPopup(std::string_view title, const std::vector<MailReward>& rewards, int rank,
                               const Sprite& chest) {
  titleText->text = title;
  rankText->text = Texts::GetOridinalRank(rank);
  chestImage->sprite = chest;
  m_rewards = rewards;
  ShowRewards(*rewardList, rewards);
}

// Adds up the coins and diamonds, but appends the lists as they are, so the same tower can appear
// in several entries. Without an inner chest, nothing changes.
static void AddContents(const std::optional<Chest>& inner, Chest& chest) {
  if (!inner) return;
  chest.coin += inner->coin;
  chest.diamond += inner->diamond;
  std::ranges::copy(inner->currencies, std::back_inserter(chest.currencies));
  std::ranges::copy(inner->towers, std::back_inserter(chest.towers));
  std::ranges::copy(inner->kingTowers, std::back_inserter(chest.kingTowers));
}

/// Returns a chest with the coins, diamonds and towers of the rewards. Chests among the rewards are replaced
/// by their contents.
static Chest CombineIntoChest(const std::vector<MailReward>& rewards) {
  Chest chest;
  // For example, 12,000 coins and a chest that holds 3,000 give 15,000 coins. Rewards of other
  // types than those below add nothing.
  for (const MailReward& reward : rewards) {
    if (reward.type == RewardType::Chest)
      AddContents(TrophyRule::GetChest(TitleData::instance().garage(), reward.chestId,
                                       PlayerData::instance().BattleTrophy(), 0),
                  chest);
    if (reward.type == RewardType::Coin) chest.coin += reward.amount;
    if (reward.type == RewardType::Diamond) chest.diamond += reward.amount;
    // Each such reward becomes an entry of its own, whose list of towers holds just this one.
    if (reward.type == RewardType::Viza || reward.type == RewardType::Tower)
      chest.towers.push_back(
          {RarityRule::GetRarity(reward.towerType), 1, reward.amount, 100, {reward.towerType}});
  }
  return chest;
}

void RewardInfoPopup::OnChestClicked() {
  Spotlight::sceneCommand()->OpenPopup<ChestInfoPopup>([this](ChestInfoPopup& popup) {
    popup.SetPopupAsRankReward(titleText->text.GetDisplayedText(), CombineIntoChest(m_rewards),
                               chestImage->sprite, {});
  });
}

// Has a reward for each type that CombineIntoChest handles except Tower, which shares its branch
// with Viza.
void RewardInfoPopup::Preview() {
  SetPopup(Texts::leaderboardRankReward(),
           {{.type = RewardType::Coin, .amount = 12'000},
            {.type = RewardType::Diamond, .amount = 500},
            {.type = RewardType::Viza, .amount = 3, .towerType = VizaType::SolarWind, .limitedId = 1},
            {.type = RewardType::Viza, .amount = 12, .towerType = VizaType::Fire},
            {.type = RewardType::Chest, .amount = 1, .chestId = "kingsLegacy"}},
           12, "pool/rank_chest_5");
}

}  // namespace Viza
