#pragma once
#include <optional>
#include <set>
#include <vector>

#include "battle/core/player.h"
#include "bots/bot_brain_skills.h"
#include "bots/bot_strategy.h"
#include "engine/component.h"

namespace Viza {

class NormalTowerBase;

/// Plays one side of a battle in a person's place, through the same calls as a person's touches.
///
/// It lives below the battle's object. A host sets it up, and chooses the side, before it starts.
class BotBrain : public Component {
 public:
  void Setup(BotStrategy strategy) { botStrategy = std::move(strategy); }
  Ref<Viza::Player> player;  // without a choice, the own side of the scene's battle

  void OnStarted() override;

 private:
  Routine Begin();
  Routine Process();
  void Initialize();
  bool IsOver() const;

  // ---- Its own decisions
  Routine DoCommon();
  Routine ActPowerUp();
  std::optional<int> FindPowerUp() const;  // a slot of the hand
  Routine ActSummon();
  Routine ActBasicMerge();
  bool MergeBasic(NormalTowerBase& l, NormalTowerBase& r, int count) const;

  BotStrategy botStrategy;
  int maxVizaCount = 18;  // on a full board
  std::set<VizaType> noPowerups, noMerges, mergeAlways;
  std::vector<VizaType> jokerPreferences;
  std::vector<BotBrainSkillNeuronNetwork> neuronNetworks;
};

}  // namespace Viza
