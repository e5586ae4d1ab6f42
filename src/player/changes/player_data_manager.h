#pragma once
#include <cstdint>
#include <deque>
#include <optional>
#include <set>
#include <vector>

#include "engine/event.h"
#include "player/changes/gain.h"
#include "player/changes/player_data_change_argument.h"
#include "rules/battles/battle_types.h"

namespace Viza {

struct PlayerData_History;

/// The displayed counters at one moment.
struct ManagedPlayerData {
  int battleTrophy = 0, maxBattleTrophy = 0;
  int coopTickets = 0, platinumTickets = 0;
  int coins = 0, diamonds = 0, crowns = 0;
  int coopAdmission = 0, dh = 0;
  int exp = 0, clover = 0;
};

DEFINE_ENUM(GrowthPopupType, None, Replace, Upgrade)

/// The lobby's suggestion to replace a tower of the deck with a new one, or to upgrade a tower of the deck.
struct GrowthSuggestion {
  GrowthPopupType type{};
  int slot = -1;  // index in the selected deck
  int addLevel = -1;
  VizaType towerType{};  // the tower to add to the deck, or to upgrade
};

/// Turns changes of the player's counters into events that the lobby animates, and publishes the badges that
/// depend on them.
class PlayerDataManager : public Referable {
 public:
  static PlayerDataManager& instance();  // the current world's instance

  using CounterEvent = Event<const PlayerDataChangeArgument&>;
  CounterEvent OnCoinsChanged, OnDiamondsChanged, OnRubyChanged, OnCloverChanged, OnCrownsChanged,
      OnCoopTicketChanged, OnPlatinumTicketChanged, OnMirrorTicketChanged, ChangedCoopAdmission,
      ChangedDungeonHeart;
  CounterEvent OnTrophiesChanged;  // `finalMaxAmount` is the new `maxBattleTrophy`
  CounterEvent OnExpChanged;       // experience is the number of games played
  Event<int, int> OnTierChanged;   // from, to
  Event<int, int> OnLevelChanged;  // from, to a higher level
  Event<const TowerChangedArgument&> OnTowerUpdated, OnTowerAcquired;
  Event<const TowerChangedArgument&> OnTowersAcquired;  // the argument is the best tower among the rewards
  Event<> OnTrophyRoadChanged;                          // the popup of the trophy road was closed
  Event<> OnLeaderboardOutdated;                        // the player has changed their name or flag

  // ---- Displaying the counters in the lobby

  /// Returns the counters from which Refresh displays the differences. Calls SetOldData if there are none.
  const ManagedPlayerData& InitialPlayerData();
  /// Uses the current counters as the displayed ones, so that Refresh only displays later changes.
  void SetOldData();
  /// Call this when a battle begins. The lobby will then display what the battle has changed.
  void StartGame(GameMode mode);
  void EndGame(const PlayerData_History& game);
  /// Call this if the account already contains the finished game. The lobby will then display what the game
  /// has changed, as if its result had only just arrived.
  void RejoinedAfterGameFinished(const PlayerData_History& game);
  /// Call this when the lobby appears. Displays what has changed. The arguments are the positions of the
  /// battle button and the Quorin button.
  void StartLobby(Vec2 battleButtonPosition, Vec2 quorinButtonPosition);
  /// Raises the events of the counters that have changed since they were last displayed. Ignores rubies,
  /// mirror tickets and clovers. Without `checkTier`, doesn't raise OnTierChanged.
  void Refresh(bool checkTier);
  void RefreshLobby() { Refresh(true); }
  void CloseTierPopup() { Refresh(false); }
  void Reset();

  // Position of the dungeon that the player last selected in the list of dungeons. The rewards of a dungeon
  // game fly from here.
  Vec2 lastDungeonItem;
  /// The level before a level-up that still has to be displayed; empty if there is none. Kept during another
  /// battle, so that the lobby can display the level-up afterwards.
  std::optional<int> levelBeforeLevelUp;

  /// Displays a local change at once. Fills in its final amount.
  void Show(PlayerDataChangeArgument change);
  /// Returns the counter without the gains that the player hasn't seen yet.
  int GetDisplayedCount(AddAmountType counter) const;

  std::deque<Gain> unseenGains;  // gains that still have to be displayed, in this order

  // ---- Badges

  void CheckNotification();  // publishes all badges below, and the one for the daily reward
  void PublishTicketChestAvailableNoti();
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
  /// Stops suggesting to add this tower to the deck, because the player has replaced it there.
  void StopSuggesting(VizaType tower) { m_dismissedTowers.insert(tower); }
  const GrowthSuggestion& Suggestion() const { return m_suggestion; }
  static std::int64_t GetDPS(VizaType type);

 private:
  struct AcquiredTower {
    VizaType type{};
    int level = 0;
    int timestamp = 0;
  };

  ManagedPlayerData GetDisplayedCounters() const;
  PlayerDataReasonChanged GetChangeReason() const;
  Vec2 GetRewardStartPosition() const;
  PlayerDataChangeArgument MakeChangeArgument(Vec2 from) const;
  void RaiseTrophyEvents(const ManagedPlayerData& old, const ManagedPlayerData& now, bool checkTier);
  void RaiseExpEvents(const ManagedPlayerData& old, const ManagedPlayerData& now);

  std::optional<GrowthSuggestion> GetReplacable() const;
  std::optional<GrowthSuggestion> GetUpgradable() const;

  /// Refresh() displays the differences from these counters.
  std::optional<ManagedPlayerData> m_displayedCounters;
  std::optional<GameMode> m_lastGameMode;
  bool m_hasLostWithOwnDeck = false;
  Vec2 m_battleButtonPosition, m_quorinButtonPosition;
  // Whether the previous refresh has raised OnTierChanged or OnLevelChanged
  bool m_hasRaisedTierChanged = false, m_hasRaisedLevelChanged = false;
  AcquiredTower m_bestNewTower;  // the best tower of the last rewards
  std::set<VizaType> m_dismissedTowers;
  GrowthSuggestion m_suggestion;
};

}  // namespace Viza
