#pragma once
#include <deque>
#include <optional>
#include <set>
#include <vector>

#include "battle/core/player.h"
#include "bots/bot_brain_skills.h"
#include "bots/bot_strategy.h"
#include "bots/game_data_bridge.h"
#include "bots/rest.h"
#include "engine/component.h"
#include "rules/constants/bots.h"

namespace Viza {

class NormalTowerBase;

/// Plays one side of a battle in a person's place, through the same calls as a person's touches.
///
/// It lives below the battle's object. A host sets it up, and chooses the side, before it starts.
class BotBrain : public Component {
 public:
  struct Settings {
    BotStrategy strategy;
    // For the play service, which decides for bots of the type "pelk"
    std::string revision, version;
    float epsilon = 0;                          // how often it plays at random
    int botLevel = Constants::botDefaultLevel;  // from 1 to 10: how well it does as it is told
    std::string deckId;                         // of the service's deck; empty: it has another
    bool isPerson = false;                      // in a simulation: if no expert, he may look on
  };
  void Setup(Settings settings) { m_settings = std::move(settings); }
  Ref<Viza::Player> player;  // without a choice, the own side of the scene's battle

  /// Whether it knows how to. Others do so only when nothing else is left.
  bool PowersUp() const;

  void OnStarted() override;
  void Terminate() {
    if (IsRemote()) gameDataBridge.Terminate();
  }
  void ReportDeckResult(const GameResultInformation& gameResult) const {
    GameDataBridge::ReportDeckResult(m_settings.deckId, gameResult);
  }

 private:
  Routine Begin();
  Routine Process();
  void Initialize();
  bool IsOver() const;
  bool IsRemote() const { return m_settings.strategy.type == "pelk"; }

  /// After ten seconds without a deed the other player would think that it is frozen. So it buys anything in
  /// time.
  Routine EndRests();
  void EndRest();

  // ---- Its own decisions
  Routine DoCommon();
  Routine ActPowerUp();
  std::optional<int> FindPowerUp() const;  // a slot of the hand
  Routine ActSummon();
  Routine ActBasicMerge();
  bool MergeBasic(NormalTowerBase& l, NormalTowerBase& r, int count) const;

  // ---- What the play service decides
  Routine DoRemote();
  float DrawPause(bool hasAnswer) const;  // until the next question
  Routine ProcessAction();
  void ProcessPlayAction(const PlayAction& action);
  void ProcessMerge(const PlayAction& action);
  void ProcessPowerUp(const PlayAction& action);
  NormalTowerBase* GetTower(const std::optional<std::vector<int>>& coordinate) const;
  bool MergePair(std::optional<VizaField::Types> mustInclude, std::optional<VizaField::Types> mustExclude);
  bool SummonInstead();
  /// An action that the bot's level forbids: something else may take its place. After ten that nothing has
  /// replaced it is done all the same.
  static bool MustDo(int& blockCount) { return blockCount >= MAX_BLOCK_COUNT; }
  static void Count(bool isReplaced, int& blockCount) { blockCount = isReplaced ? 0 : blockCount + 1; }

  static constexpr int MAX_BLOCK_COUNT = 10;
  Settings m_settings;
  GameDataBridge gameDataBridge;
  Rest m_rest;
  int actionCount = 0;
  std::deque<PlayAction> actionQueue;
  int mergeBlockCount = 0, skillBlockCount = 0, powerUpBlockCount = 0;

  int maxVizaCount = 18;  // on a full board
  std::set<VizaType> noPowerups, noMerges, mergeAlways;
  std::vector<VizaType> jokerPreferences;
  std::vector<BotBrainSkillNeuronNetwork> neuronNetworks;
};

}  // namespace Viza
