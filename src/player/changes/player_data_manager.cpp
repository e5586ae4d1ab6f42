#include "player/changes/player_data_manager.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "player/changes/player_counter.h"
#include "player/player_progress.h"
#include "records/player_history.h"
#include "rules/ranks/exp_rule.h"
#include "rules/ranks/trophy_rule.h"

namespace Viza {

static const PerWorld<PlayerDataManager> s_manager;
PlayerDataManager& PlayerDataManager::instance() { return s_manager; }

int PlayerDataManager::GetDisplayedCount(AddAmountType counter) const {
  int amount = (PlayerData::instance().*PlayerCounter::Of(counter).getAmount)();
  for (const RewardAmountField& reward : kRewardAmountFields)
    for (const Gain& gain : unseenGains)
      for (const AddedResult& result : gain.results)
        if (reward.counter == counter) amount -= result.*reward.amount;
  return amount;
}

ManagedPlayerData PlayerDataManager::GetDisplayedCounters() const {
  const PlayerData& data = PlayerData::instance();
  ManagedPlayerData now{
      .battleTrophy = data.BattleTrophy(), .maxBattleTrophy = data.MaxBattleTrophy(), .exp = data.Exp()};
  for (const PlayerCounter& counter : kPlayerCounters)
    if (counter.displayedAmount) now.*counter.displayedAmount = GetDisplayedCount(counter.type);
  return now;
}

const ManagedPlayerData& PlayerDataManager::InitialPlayerData() {
  if (!m_displayedCounters) SetOldData();
  return *m_displayedCounters;
}

void PlayerDataManager::SetOldData() {
  const bool isFirst = !m_displayedCounters;
  m_displayedCounters = GetDisplayedCounters();
  if (isFirst) CheckNotification();
}

// ---- Battles

void PlayerDataManager::StartGame(GameMode mode) {
  m_lastGameMode = mode;
  SetOldData();
}

void PlayerDataManager::EndGame(const PlayerData_History& game) {
  const bool usesOwnDeck = game.gameMode == GameMode::Battle || game.gameMode == GameMode::Dungeon;
  m_hasLostWithOwnDeck = usesOwnDeck && !game.wasBattleWithFriend && game.Outcome() == BattleOutcome::Lost;
}

void PlayerDataManager::RejoinedAfterGameFinished(const PlayerData_History& game) {
  StartGame(game.gameMode);
  // Stops at 0, because the player may already have spent the rewards, and crowns are reset with their
  // season.
  const auto subtract = [](int& shown, int won) { shown = std::max(shown - won, 0); };
  subtract(m_displayedCounters->battleTrophy, game.trophyDiff);
  subtract(m_displayedCounters->maxBattleTrophy, game.maxTrophyDiff);
  // Outside a season, `earnedCrown` isn't added to the player's crowns.
  if (IsSeasonOngoing()) subtract(m_displayedCounters->crowns, game.earnedCrown);
  subtract(m_displayedCounters->coopTickets, game.wonTicket);
  subtract(m_displayedCounters->coins, game.GetCoinsWithBoost());
  subtract(m_displayedCounters->diamonds, game.wonDiamond);
  if (game.Outcome() != BattleOutcome::Void) subtract(m_displayedCounters->exp, 1);
}

PlayerDataReasonChanged PlayerDataManager::GetChangeReason() const {
  if (!m_lastGameMode) return PlayerDataReasonChanged::Initial;
  switch (*m_lastGameMode) {
    case GameMode::Battle:
      return PlayerDataReasonChanged::Battle;
    case GameMode::Coop:
      return PlayerDataReasonChanged::Coop;
    case GameMode::Mirror:
      return PlayerDataReasonChanged::Mirror;
    default:
      return PlayerDataReasonChanged::Initial;
  }
}

/// Returns the position in the lobby from which trophies and coins fly after a game.
Vec2 PlayerDataManager::GetRewardStartPosition() const {
  if (!m_lastGameMode) return {};
  switch (*m_lastGameMode) {
    case GameMode::Battle:
      return m_battleButtonPosition;
    case GameMode::Coop:
      return m_quorinButtonPosition;
    case GameMode::Dungeon:
      return lastDungeonItem;
    default:
      return m_quorinButtonPosition + Vec2{1, 0};
  }
}

// ---- The lobby

void PlayerDataManager::StartLobby(Vec2 battleButtonPosition, Vec2 quorinButtonPosition) {
  m_battleButtonPosition = battleButtonPosition;
  m_quorinButtonPosition = quorinButtonPosition;
  Refresh(true);
}

void PlayerDataManager::Refresh(bool checkTier) {
  const ManagedPlayerData now = GetDisplayedCounters();
  const std::optional<ManagedPlayerData> old = std::exchange(m_displayedCounters, now);
  if (!old) return CheckNotification();

  const auto raiseIfChanged = [&](AddAmountType type, Vec2 from, bool overPopups = false) {
    const PlayerCounter& counter = PlayerCounter::Of(type);
    const int before = (*old).*counter.displayedAmount, after = now.*counter.displayedAmount;
    if (before == after) return;
    PlayerDataChangeArgument change = MakeChangeArgument(from);
    change.counter = type;
    change.addAmount = after - before;
    change.finalAmount = after;
    change.overPopups = overPopups;
    (this->*counter.changedEvent).Raise(change);
  };
  const Vec2 rewardStartPosition = GetRewardStartPosition();
  RaiseTrophyEvents(*old, now, checkTier);
  raiseIfChanged(AddAmountType::CoopTicket, rewardStartPosition, true);
  raiseIfChanged(AddAmountType::PlatinumTicket, m_battleButtonPosition, true);
  raiseIfChanged(AddAmountType::Coin, rewardStartPosition);
  raiseIfChanged(AddAmountType::Diamond, m_battleButtonPosition);
  raiseIfChanged(AddAmountType::Crown, rewardStartPosition);
  raiseIfChanged(AddAmountType::CoopAdmission, m_battleButtonPosition);
  raiseIfChanged(AddAmountType::DungeonHeart, m_battleButtonPosition);
  RaiseExpEvents(*old, now);
  CheckNotification();
}

PlayerDataChangeArgument PlayerDataManager::MakeChangeArgument(Vec2 from) const {
  PlayerDataChangeArgument change;
  change.from = from;
  change.flyingType = FlyingType::Default;
  change.reason = GetChangeReason();
  return change;
}

void PlayerDataManager::RaiseTrophyEvents(const ManagedPlayerData& old, const ManagedPlayerData& now,
                                          bool checkTier) {
  // If the previous refresh has raised OnTierChanged, this one doesn't.
  const bool hadRaisedTierChanged = std::exchange(m_hasRaisedTierChanged, false);
  if (old.battleTrophy == now.battleTrophy && old.maxBattleTrophy == now.maxBattleTrophy) return;
  const int oldTier = TrophyRule::GetTier(old.battleTrophy), tier = TrophyRule::GetTier(now.battleTrophy);
  if (checkTier && tier != oldTier && !hadRaisedTierChanged) {
    m_hasRaisedTierChanged = true;
    AppService::Tracking().Event("progress_tier_up_" + std::to_string(tier));
    OnTierChanged.Raise(oldTier, tier);
    PlayerData::CheckSpecialDeal("TierChanged");
  }
  PlayerDataChangeArgument change = MakeChangeArgument(GetRewardStartPosition());
  change.addAmount = now.battleTrophy - old.battleTrophy;
  change.finalAmount = now.battleTrophy;
  change.addMaxAmount = now.maxBattleTrophy - old.maxBattleTrophy;
  change.finalMaxAmount = now.maxBattleTrophy;
  OnTrophiesChanged.Raise(change);
}

void PlayerDataManager::RaiseExpEvents(const ManagedPlayerData& old, const ManagedPlayerData& now) {
  const bool hadRaisedLevelChanged = std::exchange(m_hasRaisedLevelChanged, false);
  if (old.exp == now.exp) return;
  PlayerDataChangeArgument change = MakeChangeArgument(GetRewardStartPosition());
  change.addAmount = change.addMaxAmount = now.exp - old.exp;
  change.finalAmount = change.finalMaxAmount = now.exp;
  OnExpChanged.Raise(change);
  const int oldLevel = ExpRule::GetLevel(old.exp), level = ExpRule::GetLevel(now.exp);
  // The level is only lower after the server has restored an older backup.
  if (level <= oldLevel || hadRaisedLevelChanged) return;
  m_hasRaisedLevelChanged = true;
  AppService::Tracking().Event("progress_level_up_" + std::to_string(level));
  OnLevelChanged.Raise(oldLevel, level);
}

void PlayerDataManager::Reset() {
  m_displayedCounters.reset();
  levelBeforeLevelUp.reset();
  m_lastGameMode.reset();
  m_hasLostWithOwnDeck = false;
  m_bestNewTower = {};
  m_dismissedTowers.clear();
  unseenGains.clear();
  m_suggestion = {};
}

// ---- Local changes

void PlayerDataManager::Show(PlayerDataChangeArgument change) {
  const PlayerCounter& counter = PlayerCounter::Of(change.counter);
  const int shown = GetDisplayedCount(change.counter);
  change.finalAmount = shown;
  change.reason = PlayerDataReasonChanged::Lobby;
  (this->*counter.changedEvent).Raise(change);
  // Refresh must not display this change again.
  if (m_displayedCounters && counter.displayedAmount) (*m_displayedCounters).*counter.displayedAmount = shown;
  if (change.counter == AddAmountType::CoopTicket || change.counter == AddAmountType::PlatinumTicket)
    PublishTicketChestAvailableNoti();
}

}  // namespace Viza
