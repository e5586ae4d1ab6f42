#pragma once
#include "battle/ui/battle_panel.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

class RankRow;

/// Shows how a won duel lifts the player above a rival in the daily league.
class UIBattleRankResult : public Component, public IBattlePanel {
 public:
  void Setup();
  void OnConfirm();  // returns to the lobby
  void Close() override { OnConfirm(); }
  void Preview();

  // ---- Called by the animation. These functions change the ranks and points in PlayerCache, and show them.
  void SetNewRank();
  void SetRivalRank();
  void SetNewPoint();

 private:
  void Show();
  Ref<Label> newRank;
  Ref<RankRow> playerItem, rivalItem;
  COMPONENT(UIBattleRankResult, Component, newRank, playerItem, rivalItem, SetNewRank, SetRivalRank,
            SetNewPoint, OnConfirm, Preview)
};

}  // namespace Viza
