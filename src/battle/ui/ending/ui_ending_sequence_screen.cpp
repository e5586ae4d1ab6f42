#include "battle/ui/ending/ui_ending_sequence_screen.h"

#include "battle/ui/canvas/game_ui_canvas.h"
#include "battle/ui/results/room_result.h"

namespace Viza {

REGISTER_COMPONENT(UIEndingSequenceScreen);

void UIEndingSequenceScreen::SetupAndPlay(const EndSequenceParameter& parameter) {
  Object().SetActive(true);
  playerKingTower->Setup(parameter.PlayerKing);
  opponentKingTower->Setup(parameter.OpponentKing);
  animator->SetTrigger(parameter.IsPlayerWin ? "PlayerWin" : "EnemyWin");
}

void UIEndingSequenceScreen::TriggerTrophyCount() {
  if (!GetBattle() || !GetBattle()->Result() || GetBattle()->gameMode == GameMode::Mirror) return;
  const GameResultRewards own = GetRewardsOf(GetBattle()->Player);
  if (!own.isCounted) return;
  playerTrophy->TriggerTrophyCount(own.history.trophyDiff);
  opponentTrophy->TriggerTrophyCount(GetRewardsOf(GetBattle()->Opponent).history.trophyDiff);
}

Routine UIEndingSequenceScreen::ProcessResult() {
  co_await EndOfFrame{};
  if (auto* canvas = Object().GetHereOrAbove<GameUICanvas>()) canvas->ProcessGameResult();
}

void UIEndingSequenceScreen::Preview() {
  SetupAndPlay({KingTowerType::Frozen, KingTowerType::Iron, true});
  playerTrophy->TriggerTrophyCount(30);
  opponentTrophy->TriggerTrophyCount(-21);
}

}  // namespace Viza
