#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/event.h"
#include "player/changes/player_data_change_argument.h"
#include "records/inbox.h"
#include "records/leaderboard_records.h"
#include "records/player_history.h"
#include "rules/quests/quest_types.h"
#include "rules/time_helper.h"
#include "rules/towers/tower_records.h"

namespace Viza {

struct GameResultInformation;

/// Contains the local changes since the player's records were last read, and data about the last battle, the
/// battle arena, mail and quests. PlayerData includes the changes in the values that it returns. The next
/// read loads the server's totals and clears the changes.
class PlayerCache {
 public:
  static PlayerCache& instance();  // the current world's instance

  /// Clears the changes, but not the data in the other sections of this class.
  void Reset();

  // ---- Changes

  int coins = 0, ruby = 0;
  int coopTickets = 0, platinumTickets = 0, mirrorTickets = 0, coopAdmission = 0, dh = 0;
  int RewardAmounts = 0;
  int win = 0, lose = 0, winStreak = 0, battleTrophy = 0;
  int maxBattleTrophy = 0, maxCoopWave = 0;  // new best values, not differences
  int Crowns = 0;
  std::vector<InventoryKingTower> kingTowers;  // changed towers, which replace the server's entries
  std::vector<InventoryViza> dices;

  int diamonds() const { return _diamonds; }
  void SetDiamondChange(int change);

  void Change(AddAmountType counter, int addAmount);
  /// Changes a counter and lets the lobby animate the change. With `justEffect`, only animates it.
  struct CounterUpdater {
    AddAmountType counter;
    void operator()(int addAmount, Vec2 from = {}, bool overPopups = false, bool justEffect = false,
                    FlyingType flyingType = FlyingType::None) const;
  };
  static constexpr CounterUpdater UpdateCoins{AddAmountType::Coin}, UpdateDiamonds{AddAmountType::Diamond},
      UpdateRuby{AddAmountType::Ruby}, UpdateCoopTickets{AddAmountType::CoopTicket},
      UpdatePlatinumTickets{AddAmountType::PlatinumTicket}, UpdateMirrorTickets{AddAmountType::MirrorTicket},
      UpdateCoopAdmission{AddAmountType::CoopAdmission}, UpdateDungeonHeart{AddAmountType::DungeonHeart};
  /// Animates a change and updates the badge for season rewards. AddCrowns changes the number of crowns.
  void UpdateCrowns(int addAmount, Vec2 from = {}, bool overPopups = false,
                    FlyingType flyingType = FlyingType::None);
  void UpdateCoinsWithoutFx(int addAmount) { coins += addAmount; }
  void UpdateDiamondsWithoutFx(int addAmount) { SetDiamondChange(_diamonds + addAmount); }
  void AddCrowns(int crowns) { Crowns += crowns; }
  void ResetCrowns() { Crowns = 0; }
  /// Resets the change of `RewardAmounts`. Doesn't change the number of hearts.
  void RenewDungeonHeart() { RewardAmounts = 0; }

  /// Adds cards or class levels to a tower, even if the player doesn't own it yet.
  void UpdateSingleViza(VizaType towerType, int addCount, int addClassLevel);
  void UpdateKingTower(KingTowerType kingType, int addCount, int addClassLevel);

  // ---- The end of a battle

  /// Applies the result of a finished game. If the account already contains the game, only prepares its
  /// display.
  void ProcessGameResult(const GameResultInformation& result);
  /// Prepares the display of a game that the account already contains. Returns false if it doesn't contain
  /// the game.
  bool TryUseSavedResult(const std::string& gameId);

  /// Remembers a game that the player has left or finished, for IsLastGameMissingInAccount. If their partner
  /// plays on, the game doesn't count until the partner has finished it.
  void RememberLastGame(const std::string& gameId);
  /// Whether the player's last game is missing in the account data that was last read. For example, their
  /// partner may still be playing. Returns false two hours after the player left or finished the game,
  /// because the account doesn't keep old games.
  bool IsLastGameMissingInAccount() const;

  // The last finished game, for the result screen and the lobby. The lobby clears it.
  std::optional<PlayerData_History> lastHistory;
  void ClearLastHistoryCache() { lastHistory.reset(); }

  // The kind of dice that dealt the most damage in the last duel, on either side, and its damage.
  std::int64_t BestTowerDamageInPreviousBattleStage = 0;
  VizaType BestTowerTypeInPreviousBattleStage{};
  // The opponent's towers, each with its damage.
  std::vector<std::pair<VizaType, std::int64_t>> OpponentPlayerDeckInPreviousBattleStage;
  VizaType PickupLegendTowerInPreviousBattleStage{};
  void ClearPreviousBattleStageCache();

  // ---- The battle arena, mail and quests

  // The player's latest known row in the battle arena. The rival is the highest row above it with the same
  // points; null if there is none.
  LeaderboardPlayer lastLocalLeaderboardPlayer;
  std::optional<LeaderboardPlayer> lastLocalLeaderboardRival;
  int lastLocalLeaderboardPlayerWPoint = -1;
  DateTime lastLocalLeaderboardEndTime;

  OrderedMap<std::string, Mail> mailMap;  // the key is the mail's id; deleted mail stays here
  void UpdateInbox(const Inbox& inbox);

  /// Returns the progress that this client has counted for main quests of this type. AddClientQuestCacheValue
  /// does nothing unless the current main quest has this type.
  static int GetClientQuestCacheValue(QuestType type);
  void AddClientQuestCacheValue(QuestType type, int value);
  Event<QuestType> OnClientCacheChanged;

 private:
  int _diamonds = 0;
};

}  // namespace Viza
