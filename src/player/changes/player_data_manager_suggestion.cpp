#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "engine/format.h"
#include "engine/log.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_helper.h"
#include "rules/towers/viza_type.h"

// After new towers or a lost battle, the lobby may suggest replacing or upgrading a tower of the deck.

namespace Viza {

std::int64_t PlayerDataManager::GetDPS(VizaType type) {
  return TitleData::instance().constants().GetDPS(type, 1, 1);
}

void PlayerDataManager::InvokeTowersAcquired(const std::vector<VizaType>& towers) {
  if (towers.empty()) return;
  const VizaType best = *std::ranges::max_element(towers, {}, GetDPS);
  const auto tower = PlayerData::instance().GetViza(best);
  if (!tower || tower->ClassLevel < 1) return;
  // Uses the time when the player got the first card, because more cards don't make an old tower new. For a
  // new tower, AcquiredAt is 0 until the account is read again.
  m_bestNewTower = {best, tower->ClassLevel,
                    tower->AcquiredAt > 0 ? tower->AcquiredAt : TimeHelper::NowTimestamp()};
  PublishGrowthPopupAvailableNoti();
  OnTowersAcquired.Raise({.towerType = best});
}

void PlayerDataManager::PublishGrowthPopupAvailableNoti() {
  Log(Format("$$$ PublishGrowthPopupAvailableNoti {0} now={1} acquiredAt={2}", m_bestNewTower.type,
             TimeHelper::NowTimestamp(), m_bestNewTower.timestamp));
  auto suggestion = GetReplacable();
  if (!suggestion) suggestion = GetUpgradable();
  m_suggestion = suggestion.value_or(GrowthSuggestion());
  Log(Format("$$$ PublishGrowthPopupAvailableNoti replacable={0} upgradable={1}",
             m_suggestion.type == GrowthPopupType::Replace, m_suggestion.type == GrowthPopupType::Upgrade));
  AppService::UINotification().Publish(NotificationType::GrowthPopupAvailable, 0, suggestion ? 1 : 0);
}

/// Returns the slot of the tower that the new tower should replace. This is the weakest tower of the same
/// family, or of the whole deck if it has none of that family. Returns -1 if the new tower is weaker, or if
/// it is already in the deck.
static int GetReplacableSlot(VizaType type) {
  const Deck* deck = PlayerData::instance().CurrentDeck();
  if (!deck || PlayerData::instance().IsOnCurrentDeck(type)) return -1;
  std::vector<VizaType> candidates;
  std::ranges::copy_if(deck->Dices, std::back_inserter(candidates), [type](VizaType each) {
    return VizaHelper::GetFamily(each) == VizaHelper::GetFamily(type);
  });
  if (candidates.empty()) candidates = deck->Dices;
  const auto weakest = std::ranges::min_element(candidates, {}, PlayerDataManager::GetDPS);
  if (weakest == candidates.end() || PlayerDataManager::GetDPS(*weakest) > PlayerDataManager::GetDPS(type))
    return -1;
  return PlayerData::instance().GetVizaIndexFromVizaType(*weakest);
}

std::optional<GrowthSuggestion> PlayerDataManager::GetReplacable() const {
  const TitleData_ConstantsGrowthPopup& limits = TitleData::instance().constants().gp;
  if (m_bestNewTower.type == VizaType::None || m_bestNewTower.level > 1 ||
      m_dismissedTowers.contains(m_bestNewTower.type) ||
      !limits.IsReplacable(PlayerData::instance().BattleTrophy()) ||
      !limits.IsReplacableTime(TimeHelper::NowTimestamp() - m_bestNewTower.timestamp))
    return std::nullopt;
  const int slot = GetReplacableSlot(m_bestNewTower.type);
  if (slot < 0) return std::nullopt;
  return GrowthSuggestion{GrowthPopupType::Replace, slot, m_bestNewTower.level, m_bestNewTower.type};
}

std::optional<GrowthSuggestion> PlayerDataManager::GetUpgradable() const {
  const PlayerData& data = PlayerData::instance();
  const Deck* deck = data.CurrentDeck();
  if (!m_lastGameMode || !m_hasLostWithOwnDeck || !deck ||
      !TitleData::instance().constants().gp.IsUpgradable(data.BattleTrophy()))
    return std::nullopt;
  std::optional<GrowthSuggestion> strongest;
  for (const VizaType type : deck->Dices) {
    const auto tower = data.GetViza(type);
    if (!tower) continue;
    const int levels = RarityRule::GetUpgradableLevel(RarityRule::GetRarity(type), tower->ClassLevel,
                                                      tower->Count, data.Coins());
    if (levels > 0 && (!strongest || GetDPS(type) > GetDPS(strongest->towerType)))
      strongest = {GrowthPopupType::Upgrade, data.GetVizaIndexFromVizaType(type), levels, type};
  }
  return strongest;
}

}  // namespace Viza
