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

/// The client of the play service, which gets to see a battle in snapshots. It either plays one side and
/// answers with actions, or only records. Each battle is a play of its own there: created, fed, terminated.
class GameDataBridge {
 public:
  using PlayerData = PlaySnapshot::PlayerData;
  using KingTower = PlaySnapshot::KingTower;
  using Monster = PlaySnapshot::Monster;
  using Gimmick = PlaySnapshot::Gimmick;

  struct Settings {
    std::string serviceType;  // of Constants::PelkServiceType: who plays, or who records
    std::string revision, version;
    float epsilon = 0;  // how often the service is to try something random
    int botLevel = Constants::botDefaultLevel;
  };
  /// Opens a play. When the service doesn't answer there is none, and all else does nothing.
  Routine Create(Settings settings);
  /// From now on both sides' actions are recorded.
  void Initialize(Player& thePlayer, Player& theOpponent);
  /// One snapshot, and the answer to it.
  Routine Process();
  /// The last answer; each is taken once.
  std::vector<PlayAction> PopAllPlayAction() { return std::exchange(playActions, {}); }
  void Terminate();
  const std::string& PlayId() const { return playId; }

  /// How a game with one of the service's bot decks has ended.
  static void ReportDeckResult(const std::string& deckId, const GameResultInformation& gameResult);

  // ---- Its steps
  PlaySnapshotData TakeSnapshot();
  std::string PlayQuery() const;
  /// The actions that an answer asks for.
  static std::vector<PlayAction> PutPlayAction(const std::string& answer);
  /// The handicaps of a bot's level, told with each request: summon points that the service may not count
  /// on, and percent of chances that it lets pass.
  static int GetPenaltySP(int scost, int botLevel);
  static int GetDodgeProb(int botLevel);

 private:
  std::string Address(const std::string& what) const;
  /// How much of a side's record has been told.
  struct Read {
    std::size_t actions = 0;
    std::int64_t damage = 0;
  };
  static PlayerData GetPlayerData(const Player& side, Read& read);
  bool IsJustPush() const { return m_settings.serviceType == Constants::PelkServiceType::PushPlayData; }

  Ref<Player> player, opponent;
  Read m_playersRead, m_opponentsRead;
  Settings m_settings;
  std::string playId;
  int currentNo = 0, prevSnapshotTimestamp = 0;
  std::vector<PlayAction> playActions;
};

}  // namespace Viza
