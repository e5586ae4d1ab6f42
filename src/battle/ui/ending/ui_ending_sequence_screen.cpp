#include "battle/ui/ending/ui_ending_sequence_screen.h"

#include <algorithm>

#include "battle/ui/canvas/game_ui_canvas.h"
#include "battle/ui/results/room_result.h"
#include "online/rooms/room_client.h"
#include "rules/battles/battle_rule.h"
#include "rules/battles/game_mode_helper.h"

namespace Viza {

REGISTER_COMPONENT(UIEndingSequenceScreen);

void UIEndingSequenceScreen::SetupAndPlay(const EndSequenceParameter& parameter) {
  Object().SetActive(true);
  playerKingTower->Setup(parameter.PlayerKing);
  opponentKingTower->Setup(parameter.OpponentKing);
  animator->SetTrigger(parameter.IsPlayerWin ? "PlayerWin" : "EnemyWin");
}

void UIEndingSequenceScreen::TriggerTrophyCount() {
  const RoomTable* result = RoomResult();
  // Only duels with strangers are about trophies
  if (!GetBattle() || !result || GetBattle()->gameMode == GameMode::Mirror ||
      GameModeHelper::IsBattleWF(RoomClient::Instance().CurrentRoom()->Name()))
    return;
  // As they came: who comes back to a result has an account that holds it already.
  const Player &player = GetBattle()->Player, &opponent = GetBattle()->Opponent;
  const bool isWin = HasWon(player, *result);
  const int winnerTrophy = result->Get<int>("winnerTrophy"), loserTrophy = result->Get<int>("loserTrophy");
  const int streak = (isWin ? player : opponent).GetWinStreak();
  const int owned = (isWin ? opponent : player).GetTrophy();  // nobody loses more than that

  int won = BattleRule::wonTrophy(winnerTrophy, loserTrophy, std::max(0, streak) + 1);
  const int lost = std::min(owned, BattleRule::lostTrophy(winnerTrophy, loserTrophy));
  if (GetBattle()->gameMode == GameMode::Battle && result->Get<bool>("isBattleBoosted")) won *= 2;
  playerTrophy->TriggerTrophyCount(isWin ? won : -lost);
  opponentTrophy->TriggerTrophyCount(isWin ? -lost : won);
}

Routine UIEndingSequenceScreen::ProcessResult() {
  co_await EndOfFrame{};
  if (auto* canvas = Object().GetAbove<GameUICanvas>()) canvas->ProcessGameResult();
}

void UIEndingSequenceScreen::Preview() {
  SetupAndPlay({KingTowerType::Frozen, KingTowerType::Iron, true});
  playerTrophy->TriggerTrophyCount(30);
  opponentTrophy->TriggerTrophyCount(-21);
}

}  // namespace Viza
