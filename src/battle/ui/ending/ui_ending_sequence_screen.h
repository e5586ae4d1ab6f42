#pragma once
#include "battle/ui/battle_widget.h"
#include "battle/ui/ending/ending_sequence_king_tower.h"
#include "battle/ui/ending/ui_ending_sequence_trophy.h"

namespace Viza {

struct EndSequenceParameter;

/// The end of a duel: both kings fire, and the winner's shot hits the other king. Can also show the trophies
/// that the players have won and lost.
class UIEndingSequenceScreen : public BattleWidget {
 public:
  void SetupAndPlay(const EndSequenceParameter& parameter);
  void Preview();

  // ---- Called by the animation
  void FirePlayerCannon() { playerKingTower->PlayCannon(); }
  void FireOpponentCannon() { opponentKingTower->PlayCannon(); }
  void TriggerTrophyCount();
  void Finished() { StartRoutine(ProcessResult()); }  // opens the result screen

 private:
  Routine ProcessResult();

  Ref<EndingSequenceKingTower> playerKingTower, opponentKingTower;
  Ref<UIEndingSequenceTrophy> playerTrophy, opponentTrophy;
  Ref<Animator> animator;
  COMPONENT(UIEndingSequenceScreen, BattleWidget, playerKingTower, opponentKingTower, playerTrophy,
            opponentTrophy, animator, FirePlayerCannon, FireOpponentCannon, TriggerTrophyCount, Finished,
            Preview)
};

}  // namespace Viza
