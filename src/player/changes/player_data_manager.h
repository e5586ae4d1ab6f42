#pragma once
#include <cstdint>
#include <optional>
#include <set>
#include <vector>

#include "engine/event.h"
#include "player/changes/player_data_change_argument.h"
#include "rules/battles/battle_types.h"

namespace Viza {

struct PlayerData_History;

/// The shown counters at one moment.
struct ManagedPlayerData {
  int battleTrophy = 0, maxBattleTrophy = 0;
  int coopTickets = 0, platinumTickets = 0;
  int coins = 0, diamonds = 0, crowns = 0;
  int coopAdmission = 0, dh = 0;
  int exp = 0, clover = 0;
};

DEFINE_ENUM(GrowthPopupType, None, Replace, Upgrade)

/// What the lobby should suggest after new towers or a lost battle.
struct GrowthSuggestion {
  GrowthPopupType type{};
  int slot = -1;  // of the selected deck
  int addLevel = -1;
  VizaType towerType{};  // to take into the deck, or to upgrade
};

/// Turns changes of the player's counters into events that the lobby animates, and publishes the badges that
/// depend on them.
class PlayerDataManager : public Referable {
 public:
  static PlayerDataManager& instance();  // of the current world

  using Counter = Event<const PlayerDataChangeArgument&>;
  Counter OnCoinsChanged, OnDiamondsChanged, OnRubyChanged, OnCloverChanged, OnCrownsChanged,
      OnCoopTicketChanged, OnPlatinumTicketChanged, OnMirrorTicketChanged, ChangedCoopAdmission,
      ChangedDungeonHeart;
  Counter OnTrophiesChanged;       // with the best trophies as second value
  Counter OnExpChanged;            // games played
  Event<int, int> OnTierChanged;   // from, to
  Event<int, int> OnLevelChanged;  // from, to
  Event<const TowerChangedArgument&> OnTowerUpdated, OnTowerAcquired;
  Event<const TowerChangedArgument&> OnTowersAcquired;  // the best of them, without amounts
  Event<> OnTrophyRoadChanged;                          // the trophy road was left
  Event<> OnLeaderboardOutdated;                        // the player's own row shows what was

  // ---- The counters as the lobby last showed them

  const ManagedPlayerData& InitialPlayerData();
  void SetOldData();
  /// A battle begins: the lobby will show what it changed.
  void StartGame(GameMode mode);
  void EndGame(const PlayerData_History& game);
  /// The account has counted the game already. The lobby shows it all the same, from the counters as they
  /// were without it.
  void RejoinedAfterGameFinished(const PlayerData_History& game);
  /// The lobby is in view: shows what has changed. The positions are those of the battle button and of the
  /// co-op button.
  void StartLobby(Vec2 battleFrom, Vec2 coopFrom);
  /// Raises the events of all counters that have changed. `checkTier`: also that of a new trophy tier.
  void Refresh(bool checkTier);
  void RefreshLobby() { Refresh(true); }
  void CloseTierPopup() { Refresh(false); }
  void Reset();

  Vec2 lastDungeonItem;  // the dungeon whose game began last: its rewards fly from there
  /// What the lobby has shown last, while a new level waits to be shown; also until after the next battle.
  std::optional<int> levelBefore;

  /// Shows a change that was made here, through PlayerCache, at once. Its final amount is filled in.
  void Show(PlayerDataChangeArgument change);

  // ---- Badges

  void CheckNotification();
  void PublishTicketsChangedNoti();
  void PublishDungeonHeartAvailableNoti();
  void PublishDungeonStageRewardNoti();
  void PublishDungeonChapterRewardNoti();
  void PublishWeeklyDungeonRewardNoti();
  void PublishAdCoinAvailableNoti();
  void PublishAdBuffAvailableNoti();
  void PublishAdStoreProductRemainedNoti();
  void PublishClaimableSeasonReward();

  // ---- The suggestion to use a new tower, or to upgrade one

  void InvokeTowersAcquired(const std::vector<VizaType>& towers);
  void PublishGrowthPopupAvailableNoti();
  /// The player has tried this tower, and wants another in its place.
  void TakeOutOfDeck(VizaType tower) { m_takenOut.insert(tower); }
  const GrowthSuggestion& Suggestion() const { return m_suggestion; }
  static std::int64_t GetDPS(VizaType type);

 private:
  struct AcquiredTower {
    VizaType type{};
    int level = 0;
    int timestamp = 0;
  };

  PlayerDataReasonChanged ReasonChanged() const;
  Vec2 FromPlayed() const;
  PlayerDataChangeArgument ChangeSinceLastShown(Vec2 from) const;
  void RefreshTrophies(const ManagedPlayerData& old, const ManagedPlayerData& now, bool checkTier);
  void RefreshExp(const ManagedPlayerData& old, const ManagedPlayerData& now);

  // Each chooses a suggestion, if there is one.
  std::optional<GrowthSuggestion> GetReplacable() const;
  std::optional<GrowthSuggestion> GetUpgradable() const;

  std::optional<ManagedPlayerData> m_oldData;  // what the lobby last showed
  std::optional<GameMode> m_lastGame;          // none yet
  bool m_gameLost = false;
  Vec2 m_battleFrom, m_coopFrom;
  bool m_isTierChangedInvoked = false, m_isLevelChangedInvoked = false;  // by the refresh before
  AcquiredTower m_acquired;                                              // the last one
  std::set<VizaType> m_takenOut;
  GrowthSuggestion m_suggestion;
};

}  // namespace Viza
