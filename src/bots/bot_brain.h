#pragma once
#include <deque>
#include <optional>
#include <set>
#include <vector>

#include "battle/core/player.h"
#include "bots/bot_brain_skills.h"
#include "bots/bot_strategy.h"
#include "bots/game_data_bridge.h"
#include "engine/component.h"
#include "rules/constants/bots.h"

namespace Viza {

class NormalTowerBase;

/// Plays one side of a battle.
///
/// The creator calls Setup, and can set `player`, before the component starts.
class BotBrain : public Component {
 public:
  struct Settings {
    BotStrategy strategy;
    // For the play service, which decides for bots of the type "pelk"
    std::string revision, version;
    float epsilon = 0;                          // probability of a random action, from 0 to 1
    int botLevel = Constants::botDefaultLevel;  // how strong a "pelk" bot is, from 1 to 10
    // the play service's id of the bot's deck; empty if the deck isn't from the service
    std::string deckId;
    bool simulatesPerson = false;  // simulates a person, who may do nothing for a while
  };
  void Setup(Settings settings) { m_settings = std::move(settings); }
  Ref<Viza::Player> player;  // the side that the bot plays; if null, the client's own side

  void OnStarted() override;
  void Terminate() {
    if (UsesPlayService()) gameDataBridge.Terminate();
  }
  void ReportDeckResult(const GameResultInformation& gameResult) const {
    GameDataBridge::ReportDeckResult(m_settings.deckId, gameResult);
  }

 private:
  Routine RunWhenReady();
  Routine Process();
  void Initialize();
  bool IsOver() const;
  bool UsesPlayService() const { return m_settings.strategy.type == "pelk"; }

  /// Prevents the bot from looking frozen: if it has done nothing for some seconds, it summons, merges or
  /// powers up as soon as it can.
  Routine PreventIdling();
  void ExecuteAnyAction();
  /// Returns false if the bot's strategy or level restricts power-ups.
  bool BuysPowerUpsFreely() const;

  // ---- The bot's own decisions
  Routine DoCommon();
  Routine ActPowerUp();
  std::optional<int> FindPowerUp() const;
  Routine ActSummon();
  Routine ActBasicMerge();
  /// Merges two dice if the bot's strategy allows it. Returns whether they were merged.
  bool MergeBasic(NormalTowerBase& l, NormalTowerBase& r, int count) const;

  // ---- Decisions of the play service
  Routine QueueRemoteActions();
  float RollPauseSeconds(bool hasActions) const;  // until the next request
  Routine ProcessAction();
  void ProcessPlayAction(const PlayAction& action);
  void ProcessMerge(const PlayAction& action);
  void ProcessPowerUp(const PlayAction& action);
  NormalTowerBase* GetTower(const std::optional<std::vector<int>>& coordinate) const;
  bool TryMergePair(std::optional<VizaField::Types> allowedTypes,
                    std::optional<VizaField::Types> excludedTypes);
  bool TrySummonInstead();
  /// Whether the bot has failed ten times in a row to replace an action that its level forbids. It then stops
  /// trying.
  static bool HasBlockedTooOften(int blockCount) { return blockCount >= MAX_BLOCK_COUNT; }
  static void UpdateBlockCount(bool wasReplaced, int& blockCount) {
    blockCount = wasReplaced ? 0 : blockCount + 1;
  }

  static constexpr int MAX_BLOCK_COUNT = 10;
  Settings m_settings;
  GameDataBridge gameDataBridge;
  int actionCount = 0;  // number of requests to the play service
  std::deque<PlayAction> actionQueue;
  int mergeBlockCount = 0, skillBlockCount = 0, powerUpBlockCount = 0;

  int maxVizaCount = 18;  // number of dice on a full board
  std::set<VizaType> noPowerups, noMerges, mergeAlways;
  std::vector<VizaType> jokerPreferences;
  std::vector<BotBrainSkillNeuronNetwork> neuronNetworks;
};

}  // namespace Viza
