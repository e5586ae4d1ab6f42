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

/// What has changed here since the player's records were last read: PlayerData adds it to every counter that
/// it shows. The next read brings the server's own totals and clears it.
class PlayerCache {
 public:
  static PlayerCache& instance();  // of the current world

  /// Forgets the changes; what screens hand to each other stays.
  void Reset();

  // ---- Changes

  int coins = 0, ruby = 0;
  int coopTickets = 0, platinumTickets = 0, mirrorTickets = 0, coopAdmission = 0, dh = 0;
  int RewardAmounts = 0;
  int win = 0, lose = 0, winStreak = 0, battleTrophy = 0;
  int maxBattleTrophy = 0, maxCoopWave = 0;  // not changes: the best itself
  int Crowns = 0;
  std::vector<InventoryKingTower> kingTowers;  // these replace the server's entries
  std::vector<InventoryViza> dices;

  int diamonds() const { return _diamonds; }
  void SetDiamonds(int change);

  void Change(AddAmountType counter, int addAmount);
  /// Changes a counter and lets the lobby animate it; with `justEffect` only the latter.
  struct UpdateCounter {
    AddAmountType counter;
    void operator()(int addAmount, Vec2 from = {}, bool overPopups = false, bool justEffect = false,
                    FlyingType flyingType = FlyingType::None) const;
  };
  static constexpr UpdateCounter UpdateCoins{AddAmountType::Coin}, UpdateDiamonds{AddAmountType::Diamond},
      UpdateRuby{AddAmountType::Ruby}, UpdateCoopTickets{AddAmountType::CoopTicket},
      UpdatePlatinumTickets{AddAmountType::PlatinumTicket}, UpdateMirrorTickets{AddAmountType::MirrorTicket},
      UpdateCoopAdmission{AddAmountType::CoopAdmission}, UpdateDungeonHeart{AddAmountType::DungeonHeart};
  /// Animates only: AddCrowns changes the crowns.
  void UpdateCrowns(int addAmount, Vec2 from = {}, bool overPopups = false,
                    FlyingType flyingType = FlyingType::None);
  void UpdateCoinsWithoutFx(int addAmount) { coins += addAmount; }
  void UpdateDiamondsWithoutFx(int addAmount) { SetDiamonds(_diamonds + addAmount); }
  void AddCrowns(int crowns) { Crowns += crowns; }
  void ResetCrowns() { Crowns = 0; }
  void RenewDungeonHeart() { RewardAmounts = 0; }

  /// Cards or class levels of a tower, also of one that is new to the player.
  void UpdateSingleViza(VizaType towerType, int addCount, int addClassLevel);
  void UpdateKingTower(KingTowerType kingType, int addCount, int addClassLevel);

  // ---- The end of a battle

  /// Applies a finished game once: a game that the server has counted already is only shown.
  void ProcessGameResult(const GameResultInformation& result);
  /// The same for a game of which only the account tells. False when that doesn't know it.
  bool ProcessCountedGame(const std::string& gameId);

  /// The player has left his last game, and his partner goes on: it counts when that one ends it.
  void AwaitGame(const std::string& gameId);
  /// Whether the account that was read last doesn't tell of the last game yet: it still goes on without him,
  /// or its services couldn't save it until now. The program may have started again since.
  bool IsLastGameUncounted() const;

  std::optional<PlayerData_History> lastHistory;  // the last finished game, for the result and the lobby
  void ClearLastHistoryCache() { lastHistory.reset(); }

  std::int64_t BestTowerDamageInPreviousBattleStage = 0;  // of one tower, on either side
  VizaType BestTowerTypeInPreviousBattleStage{};
  std::vector<std::pair<VizaType, std::int64_t>> OpponentPlayerDeckInPreviousBattleStage;  // with damages
  VizaType PickupLegendTowerInPreviousBattleStage{};
  void ClearPreviousBattleStageCache();

  // ---- What screens hand to each other

  // The player's last standing in the battle arena
  LeaderboardPlayer lastLocalLeaderboardPlayer;
  std::optional<LeaderboardPlayer> lastLocalLeaderboardRival;
  int lastLocalLeaderboardPlayerWPoint = -1;
  DateTime lastLocalLeaderboardEndTime;

  OrderedMap<std::string, Mail> mailMap;  // every letter seen since the start, by id
  void UpdateInbox(const Inbox& inbox);

  /// Progress of the current main quest that only the client counts.
  static int GetClientQuestCacheValue(QuestType type);
  void AddClientQuestCacheValue(QuestType type, int value);
  Event<QuestType> OnClientCacheChanged;

 private:
  int _diamonds = 0;
};

}  // namespace Viza
