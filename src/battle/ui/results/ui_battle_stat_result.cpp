#include "battle/ui/results/ui_battle_stat_result.h"

#include <algorithm>

#include "battle/ui/results/ui_battle_stat_panel.h"
#include "battle/ui/towers/viza_info.h"
#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "player/changes/player_cache.h"
#include "rules/constants/board.h"
#include "rules/global_common.h"

namespace Viza {

REGISTER_COMPONENT(UIBattleStatResult);

void UIBattleStatResult::Setup(const Player& player, const Player& opponent, BattleOutcome outcome) {
  currentPlayer = &player;
  currentOpponent = &opponent;
  m_outcome = outcome;
  Object().SetActive(true);
  if (std::exchange(isFirstOpen, false)) PlayGraphBarSound();
  SetMode(static_cast<int>(BattleStatMode::Damage));
}

void UIBattleStatResult::SetMode(int newMode) {
  const auto mode = static_cast<BattleStatMode>(newMode);
  damageTab->SetSilently(mode == BattleStatMode::Damage);
  killTab->SetSilently(mode == BattleStatMode::Kill);
  if (!currentPlayer || !currentOpponent) return;
  std::int64_t highest = 0;
  for (const Player* side : {currentPlayer.Get(), currentOpponent.Get()})
    for (int slot = 0; slot < Constants::handVizaCount; ++slot)
      highest = std::max(highest, UIBattleStatPanel::GetValue(*side, slot, mode));
  playerPanel->Setup(mode, *currentPlayer, highest);
  opponentPanel->Setup(mode, *currentOpponent, highest);
  const bool isDuel = !currentPlayer->battle.IsCoopLike();  // partners win and lose together
  const bool hasWon = isDuel && m_outcome == BattleOutcome::Won;
  const bool hasLost = isDuel && m_outcome == BattleOutcome::Lost;
  playerPanel->ShowOutcome(hasWon, hasLost);
  opponentPanel->ShowOutcome(hasLost, hasWon);
}

void UIBattleStatResult::ShowTower(const UIBattleStatPanel& side, VizaType type) {
  vizaInfo->OpenWithTowerInformation(type, &side == playerPanel.Get());
}

void UIBattleStatResult::Close() { Object().SetActive(false); }

void UIBattleStatResult::PlayGraphBarSound() { StartRoutine(PlayBarSounds(), m_barSounds); }

Routine UIBattleStatResult::PlayBarSounds() {
  constexpr float kSeconds = UIBattleStatItem::kFillSeconds;
  bool flip = true;
  int frame = 0;
  for (float time = 0; time < kSeconds; time += World::Current().GetClock().DeltaTime()) {
    if (frame++ % 3 == 0) {
      PlaySound(flip ? "GaugePoint1" : "GaugePoint2", time / kSeconds * 0.3f);
      flip = !flip;
    }
    co_await NextFrame{};
  }
}

std::pair<VizaType, std::int64_t> GetBestDamageTower(const Player& player, const Player& opponent) {
  std::pair<VizaType, std::int64_t> best{};
  for (int slot = 0; slot < Constants::handVizaCount; ++slot)
    for (const Player* side : {&player, &opponent})
      if (const std::int64_t damage = side->HandDamageDealt.At(slot); damage >= best.second)
        best = {side->GetVizaType(slot), damage};
  return best;
}

void CacheTowerDamage(const Player& player, const Player& opponent) {
  if (GlobalCommon::dungeonLevelEnv) return;  // a developer's dungeon test doesn't count
  PlayerCache& cache = PlayerCache::instance();
  std::tie(cache.BestTowerTypeInPreviousBattleStage, cache.BestTowerDamageInPreviousBattleStage) =
      GetBestDamageTower(player, opponent);
  auto& deck = cache.OpponentPlayerDeckInPreviousBattleStage;
  deck.clear();
  for (int slot = 0; slot < Constants::handVizaCount; ++slot)
    deck.emplace_back(opponent.GetVizaType(slot), opponent.HandDamageDealt.At(slot));
  std::ranges::stable_sort(deck, std::greater(), &std::pair<VizaType, std::int64_t>::second);
}

void UIBattleStatResult::Preview() {
  playerPanel->ShowExample();
  opponentPanel->ShowExample();
}

}  // namespace Viza
