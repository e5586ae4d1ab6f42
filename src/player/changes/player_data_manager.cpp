#include "player/changes/player_data_manager.h"

#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "engine/outcome.h"
#include "online/accounts/account_client.h"
#include "player/backend/gacha_component.h"
#include "player/backend/lobby_component.h"
#include "player/backend/shop_component.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/ranks/exp_rule.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/time_helper.h"

namespace Viza {

static const PerWorld<PlayerDataManager> s_instance;
PlayerDataManager& PlayerDataManager::instance() { return s_instance; }

static ManagedPlayerData ShownNow() {
  const PlayerData& data = PlayerData::instance();
  return {.battleTrophy = data.BattleTrophy(),
          .maxBattleTrophy = data.MaxBattleTrophy(),
          .coopTickets = data.CoopTickets(),
          .platinumTickets = data.PlatinumTickets(),
          .coins = data.Coins(),
          .diamonds = data.Diamonds(),
          .crowns = data.SeasonCrowns(),
          .coopAdmission = data.CoopAdmissionTickets(),
          .dh = data.DungeonHearts(),
          .exp = data.Exp(),
          .clover = data.Clover()};
}

const ManagedPlayerData& PlayerDataManager::InitialPlayerData() {
  if (!m_oldData) SetOldData();
  return *m_oldData;
}

void PlayerDataManager::SetOldData() {
  const bool isFirst = !m_oldData;
  m_oldData = ShownNow();
  if (isFirst) CheckNotification();
}

// ---- Battles

void PlayerDataManager::StartGame(GameMode mode) {
  m_gamePlayed = true;
  m_gameMode = mode;
  SetOldData();
}

void PlayerDataManager::EndGame(const PlayerData_History& game) {
  m_gameLost = (game.gameMode == GameMode::Battle && !game.isWin && !game.wasBattleWithFriend) ||
               (game.gameMode == GameMode::Dungeon && !game.isCompleted);
}

void PlayerDataManager::RejoinedAfterGameFinished(const PlayerData_History& game) {
  if (!m_oldData) return;
  m_oldData->battleTrophy -= game.trophyDiff;
  m_oldData->maxBattleTrophy -= game.maxTrophyDiff;
  m_oldData->crowns -= game.earnedCrown;
  m_oldData->coopTickets -= game.wonTicket;
  m_oldData->coins -= game.wonCoin;
  m_oldData->diamonds -= game.wonDiamond;
}

PlayerDataReasonChanged PlayerDataManager::ReasonChanged() const {
  if (!m_gamePlayed) return PlayerDataReasonChanged::Initial;
  switch (m_gameMode) {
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

/// The place in the lobby from which the last game's rewards fly.
Vec2 PlayerDataManager::FromPlayed() const {
  if (!m_gamePlayed) return {};
  switch (m_gameMode) {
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

void PlayerDataManager::Refresh(bool checkTier) {
  const ManagedPlayerData now = ShownNow();
  const std::optional<ManagedPlayerData> old = std::exchange(m_oldData, now);
  if (!old) return CheckNotification();

  const auto raise = [this](const Counter& event, int before, int after, Vec2 from, bool overPopups = false) {
    if (before == after) return false;
    PlayerDataChangeArgument change = ChangeSinceLastShown(from);
    change.addAmount = after - before;
    change.finalAmount = after;
    change.overPopups = overPopups;
    event.Raise(change);
    return true;
  };
  const Vec2 fromPlayed = FromPlayed();
  RefreshTrophies(*old, now, checkTier);
  if (raise(OnCoopTicketChanged, old->coopTickets, now.coopTickets, fromPlayed, true))
    PublishTicketsChangedNoti();
  if (raise(OnPlatinumTicketChanged, old->platinumTickets, now.platinumTickets, m_battleFrom, true))
    PublishTicketsChangedNoti();
  raise(OnCoinsChanged, old->coins, now.coins, fromPlayed);
  raise(OnDiamondsChanged, old->diamonds, now.diamonds, m_battleFrom);
  raise(OnCrownsChanged, old->crowns, now.crowns, fromPlayed);
  raise(ChangedCoopAdmission, old->coopAdmission, now.coopAdmission, m_battleFrom);
  if (raise(ChangedDungeonHeart, old->dh, now.dh, m_battleFrom)) PublishDungeonHeartAvailableNoti();
  RefreshExp(*old, now);
  raise(OnCloverChanged, old->clover, now.clover, m_battleFrom);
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
  // Its popup closes with another refresh, which must not open it again.
  const bool wasTierChangedInvoked = std::exchange(m_isTierChangedInvoked, false);
  if (old.battleTrophy == now.battleTrophy && old.maxBattleTrophy == now.maxBattleTrophy) return;
  const int oldTier = TrophyRule::GetTier(old.battleTrophy), tier = TrophyRule::GetTier(now.battleTrophy);
  if (checkTier && tier != oldTier && !wasTierChangedInvoked) {
    m_isTierChangedInvoked = true;
    AppService::Tracking().Event("progress_tier_up_" + std::to_string(tier));
    OnTierChanged.Raise(oldTier, tier);
    ShopComponent::CheckSpecialDeal({}, {}, "TierChanged");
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
  if (!m_oldData) return;
  m_oldData.reset();
  m_gamePlayed = m_gameLost = false;
  m_acquired = {};
  m_suggestion = {};
}

/// Brings the player's data up to date, one call after the other.
static Routine SendLobbyCloudScript(bool dontLoadTitleData) {
  if (!dontLoadTitleData) {
    const Outcome refresh;
    AuthManager::instance().RefreshPlayerDataWithTitleData(refresh.Success(), refresh.Failure());
    // Once the player is signed out, a refresh is not answered.
    co_await Until{[refresh] { return !refresh.StillGoing() || !AccountClient::Instance().IsSignedIn(); }};
  }

  const Outcome inbox;
  LobbyComponent::UpdateInbox(inbox.Success(), inbox.Failure());
  co_await inbox;

  const InventoryTicket& ticket = PlayerData::instance().ticket;
  const int now = TimeHelper::NowTimestamp();
  if (now >= ticket.CoopTicketNextRefreshTimestamp || now >= ticket.dhts) {
    const Outcome renewal;
    LobbyComponent::RenewTickets(renewal.Success(), renewal.Failure());
    co_await renewal;
  }
  co_await GachaComponent::CheckGacha();
}

void PlayerDataManager::StartLobby(Component& scene, Vec2 battleFrom, Vec2 coopFrom, bool dontLoadTitleData) {
  m_battleFrom = battleFrom;
  m_coopFrom = coopFrom;
  Refresh(true);
  scene.Start(SendLobbyCloudScript(dontLoadTitleData));
}

// ---- Changes made here

void PlayerDataManager::RaiseLocal(const Counter& event, int shown, const PlayerDataChangeArgument& args,
                                   int ManagedPlayerData::*counter) {
  PlayerDataChangeArgument change = args;
  change.finalAmount = shown;
  change.reason = PlayerDataReasonChanged::Lobby;
  event.Raise(change);
  if (m_oldData && counter) (*m_oldData).*counter = shown;  // the next refresh does not show it again
}

void PlayerDataManager::InvokeCoinsChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnCoinsChanged, PlayerData::instance().Coins(), args, &ManagedPlayerData::coins);
}
void PlayerDataManager::InvokeDiamondsChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnDiamondsChanged, PlayerData::instance().Diamonds(), args, &ManagedPlayerData::diamonds);
}
void PlayerDataManager::InvokeRubyChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnRubyChanged, PlayerData::instance().Ruby(), args, nullptr);
}
void PlayerDataManager::InvokeCloverChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnCloverChanged, PlayerData::instance().Clover(), args, &ManagedPlayerData::clover);
}
void PlayerDataManager::InvokeCrownsChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnCrownsChanged, PlayerData::instance().SeasonCrowns(), args, &ManagedPlayerData::crowns);
}
void PlayerDataManager::InvokeCoopTicketsChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnCoopTicketChanged, PlayerData::instance().CoopTickets(), args,
             &ManagedPlayerData::coopTickets);
  PublishTicketsChangedNoti();
}
void PlayerDataManager::InvokePlatinumTicketsChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnPlatinumTicketChanged, PlayerData::instance().PlatinumTickets(), args,
             &ManagedPlayerData::platinumTickets);
  PublishTicketsChangedNoti();
}
void PlayerDataManager::InvokeMirrorTicketsChanged(const PlayerDataChangeArgument& args) {
  RaiseLocal(OnMirrorTicketChanged, PlayerData::instance().MirrorTickets(), args, nullptr);
}
void PlayerDataManager::InvokeChangedCoopAdmission(const PlayerDataChangeArgument& args) {
  RaiseLocal(ChangedCoopAdmission, PlayerData::instance().CoopAdmissionTickets(), args,
             &ManagedPlayerData::coopAdmission);
}
void PlayerDataManager::InvokeChangedDungeonHeart(const PlayerDataChangeArgument& args) {
  RaiseLocal(ChangedDungeonHeart, PlayerData::instance().DungeonHearts(), args, &ManagedPlayerData::dh);
}

}  // namespace Viza
