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

int PlayerDataManager::GetDisplayed(AddAmountType counter) const {
  int amount = (PlayerData::instance().*PlayerCounter::Of(counter).shown)();
  for (const RewardAmount& reward : kRewardAmounts)
    for (const Gain& gain : gains)
      for (const AddedResult& result : gain.results)
        if (reward.counter == counter) amount -= result.*reward.amount;
  return amount;
}

ManagedPlayerData PlayerDataManager::GetDisplayedCounters() const {
  const PlayerData& data = PlayerData::instance();
  ManagedPlayerData now{
      .battleTrophy = data.BattleTrophy(), .maxBattleTrophy = data.MaxBattleTrophy(), .exp = data.Exp()};
  for (const PlayerCounter& counter : kPlayerCounters)
    if (counter.lastShown) now.*counter.lastShown = GetDisplayed(counter.type);
  return now;
}

const ManagedPlayerData& PlayerDataManager::InitialPlayerData() {
  if (!m_oldData) SetOldData();
  return *m_oldData;
}

void PlayerDataManager::SetOldData() {
  const bool isFirst = !m_oldData;
  m_oldData = GetDisplayedCounters();
  if (isFirst) CheckNotification();
}

// ---- Battles

void PlayerDataManager::StartGame(GameMode mode) {
  m_lastGame = mode;
  SetOldData();
}

void PlayerDataManager::EndGame(const PlayerData_History& game) {
  const bool isWithOwnDeck = game.gameMode == GameMode::Battle || game.gameMode == GameMode::Dungeon;
  m_gameLost = isWithOwnDeck && !game.wasBattleWithFriend && game.Outcome() == BattleOutcome::Lost;
}

void PlayerDataManager::RejoinedAfterGameFinished(const PlayerData_History& game) {
  StartGame(game.gameMode);
  // Stops at 0, because the player may already have spent the rewards, and crowns are reset with their
  // season.
  const auto takeOut = [](int& shown, int won) { shown = std::max(shown - won, 0); };
  takeOut(m_oldData->battleTrophy, game.trophyDiff);
  takeOut(m_oldData->maxBattleTrophy, game.maxTrophyDiff);
  // Outside a season, `earnedCrown` isn't added to the player's crowns.
  if (IsSeasonOngoing()) takeOut(m_oldData->crowns, game.earnedCrown);
  takeOut(m_oldData->coopTickets, game.wonTicket);
  takeOut(m_oldData->coins, game.wonCoin);
  takeOut(m_oldData->diamonds, game.wonDiamond);
  if (game.Outcome() != BattleOutcome::Void) takeOut(m_oldData->exp, 1);
}

PlayerDataReasonChanged PlayerDataManager::ReasonChanged() const {
  if (!m_lastGame) return PlayerDataReasonChanged::Initial;
  switch (*m_lastGame) {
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
Vec2 PlayerDataManager::FromPlayed() const {
  if (!m_lastGame) return {};
  switch (*m_lastGame) {
    case GameMode::Battle:
      return m_battleFrom;
    case GameMode::Coop:
      return m_coopFrom;
    case GameMode::Dungeon:
      return lastDungeonItem;
    default:
      return m_coopFrom + Vec2{1, 0};
  }
}

// ---- The lobby

void PlayerDataManager::StartLobby(Vec2 battleFrom, Vec2 coopFrom) {
  m_battleFrom = battleFrom;
  m_coopFrom = coopFrom;
  Refresh(true);
}

void PlayerDataManager::Refresh(bool checkTier) {
  const ManagedPlayerData now = GetDisplayedCounters();
  const std::optional<ManagedPlayerData> old = std::exchange(m_oldData, now);
  if (!old) return CheckNotification();

  const auto show = [&](AddAmountType type, Vec2 from, bool overPopups = false) {
    const PlayerCounter& counter = PlayerCounter::Of(type);
    const int before = (*old).*counter.lastShown, after = now.*counter.lastShown;
    if (before == after) return;
    PlayerDataChangeArgument change = ChangeSinceLastShown(from);
    change.counter = type;
    change.addAmount = after - before;
    change.finalAmount = after;
    change.overPopups = overPopups;
    (this->*counter.changed).Raise(change);
  };
  const Vec2 fromPlayed = FromPlayed();
  RefreshTrophies(*old, now, checkTier);
  show(AddAmountType::CoopTicket, fromPlayed, true);
  show(AddAmountType::PlatinumTicket, m_battleFrom, true);
  show(AddAmountType::Coin, fromPlayed);
  show(AddAmountType::Diamond, m_battleFrom);
  show(AddAmountType::Crown, fromPlayed);
  show(AddAmountType::CoopAdmission, m_battleFrom);
  show(AddAmountType::DungeonHeart, m_battleFrom);
  RefreshExp(*old, now);
  CheckNotification();
}

PlayerDataChangeArgument PlayerDataManager::ChangeSinceLastShown(Vec2 from) const {
  PlayerDataChangeArgument change;
  change.from = from;
  change.flyingType = FlyingType::Default;
  change.reason = ReasonChanged();
  return change;
}

void PlayerDataManager::RefreshTrophies(const ManagedPlayerData& old, const ManagedPlayerData& now,
                                        bool checkTier) {
  // If the previous refresh has raised OnTierChanged, this one doesn't.
  const bool wasTierChangedInvoked = std::exchange(m_isTierChangedInvoked, false);
  if (old.battleTrophy == now.battleTrophy && old.maxBattleTrophy == now.maxBattleTrophy) return;
  const int oldTier = TrophyRule::GetTier(old.battleTrophy), tier = TrophyRule::GetTier(now.battleTrophy);
  if (checkTier && tier != oldTier && !wasTierChangedInvoked) {
    m_isTierChangedInvoked = true;
    AppService::Tracking().Event("progress_tier_up_" + std::to_string(tier));
    OnTierChanged.Raise(oldTier, tier);
    PlayerData::CheckSpecialDeal("TierChanged");
  }
  PlayerDataChangeArgument change = ChangeSinceLastShown(FromPlayed());
  change.addAmount = now.battleTrophy - old.battleTrophy;
  change.finalAmount = now.battleTrophy;
  change.addMaxAmount = now.maxBattleTrophy - old.maxBattleTrophy;
  change.finalMaxAmount = now.maxBattleTrophy;
  OnTrophiesChanged.Raise(change);
}

void PlayerDataManager::RefreshExp(const ManagedPlayerData& old, const ManagedPlayerData& now) {
  const bool wasLevelChangedInvoked = std::exchange(m_isLevelChangedInvoked, false);
  if (old.exp == now.exp) return;
  PlayerDataChangeArgument change = ChangeSinceLastShown(FromPlayed());
  change.addAmount = change.addMaxAmount = now.exp - old.exp;
  change.finalAmount = change.finalMaxAmount = now.exp;
  OnExpChanged.Raise(change);
  const int oldLevel = ExpRule::GetLevel(old.exp), level = ExpRule::GetLevel(now.exp);
  if (level == oldLevel || wasLevelChangedInvoked) return;
  m_isLevelChangedInvoked = true;
  AppService::Tracking().Event("progress_level_up_" + std::to_string(level));
  OnLevelChanged.Raise(oldLevel, level);
}

void PlayerDataManager::Reset() {
  m_oldData.reset();
  levelBefore.reset();
  m_lastGame.reset();
  m_gameLost = false;
  m_acquired = {};
  m_takenOut.clear();
  gains.clear();
  m_suggestion = {};
}

// ---- Local changes

void PlayerDataManager::Show(PlayerDataChangeArgument change) {
  const PlayerCounter& counter = PlayerCounter::Of(change.counter);
  const int shown = GetDisplayed(change.counter);
  change.finalAmount = shown;
  change.reason = PlayerDataReasonChanged::Lobby;
  (this->*counter.changed).Raise(change);
  // Refresh must not display this change again.
  if (m_oldData && counter.lastShown) (*m_oldData).*counter.lastShown = shown;
  if (change.counter == AddAmountType::CoopTicket || change.counter == AddAmountType::PlatinumTicket)
    PublishTicketsChangedNoti();
}

}  // namespace Viza
