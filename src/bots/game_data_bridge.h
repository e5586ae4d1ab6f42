#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle/core/player.h"
#include "engine/routine.h"
#include "rules/bots/play_snapshot.h"
#include "rules/constants/bots.h"

namespace Viza {

struct GameResultInformation;

/// Sends snapshots of a battle to the play service. The service either plays one side and replies with
/// actions, or only receives the snapshots. Each battle is a separate play with an id.
class GameDataBridge {
 public:
  using PlayerData = PlaySnapshot::PlayerData;
  using KingTower = PlaySnapshot::KingTower;
  using Monster = PlaySnapshot::Monster;
  using Gimmick = PlaySnapshot::Gimmick;

  struct Settings {
    std::string serviceType;  // a PelkServiceType: whether the service plays or only receives snapshots
    std::string revision, version;
    float epsilon = 0;  // how often the service should try a random action, from 0 to 1
    int botLevel = Constants::botDefaultLevel;
  };
  /// Creates a play. If that fails, `PlayId` stays empty and no snapshots are sent.
  Routine Create(Settings settings);
  /// Starts recording the actions of both sides.
  void Initialize(Player& thePlayer, Player& theOpponent);
  /// Sends a snapshot, and stores the actions from the reply.
  Routine Process();
  /// Returns the actions of the last reply, and removes them.
  std::vector<PlayAction> PopAllPlayAction() { return std::exchange(playActions, {}); }
  void Terminate();
  const std::string& PlayId() const { return playId; }

  /// Reports the result of a game with one of the play service's decks.
  static void ReportDeckResult(const std::string& deckId, const GameResultInformation& gameResult);

  // ---- The steps of `Process`
  PlaySnapshotData TakeSnapshot();
  std::string MakeQueryString() const;
  /// Reads the actions from a reply.
  static std::vector<PlayAction> PutPlayAction(const std::string& reply);
  /// The handicaps of a bot's level: the SP that it can't spend, and the percentage of attacks on its dice
  /// that it notices.
  static int GetPenaltySP(int scost, int botLevel);
  static int GetDodgeProb(int botLevel);

 private:
  std::string GetAddress(const std::string& what) const;
  /// How much of a side's record has already been sent.
  struct SentAmounts {
    std::size_t actions = 0;
    std::int64_t damage = 0;
  };
  /// Describes a side. Includes only actions and damage that `sent` doesn't contain yet, and adds them to it.
  static PlayerData GetPlayerData(const Player& side, SentAmounts& sent);
  bool IsRecordOnly() const { return m_settings.serviceType == Constants::PelkServiceType::PushPlayData; }

  Ref<Player> player, opponent;
  SentAmounts m_playerSent, m_opponentSent;
  Settings m_settings;
  std::string playId;
  int currentNo = 0, prevSnapshotTimestamp = 0;
  std::vector<PlayAction> playActions;
};

}  // namespace Viza
