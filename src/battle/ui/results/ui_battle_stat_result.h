#pragma once
#include <vector>

#include "battle/ui/battle_panel.h"
#include "battle/ui/battle_widget.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/toggle.h"
#include "rules/battles/battle_outcome.h"

namespace Viza {

class UIBattleStatPanel;
class VizaInfo;

DEFINE_ENUM(BattleStatMode, None, Damage, Kill)

/// Compares the towers of both players after a game, by their damage or by their kills.
class UIBattleStatResult : public BattleWidget, public IBattlePanel {
 public:
  void Setup(const Player& player, const Player& opponent, BattleOutcome outcome);
  void SetMode(int mode);  // `mode` is a BattleStatMode
  void ShowTower(const UIBattleStatPanel& side, VizaType type);
  void Close() override;
  void Preview();

  // ---- The sound of the bars as they fill
  void PlayGraphBarSound();
  void Stop() { m_barSounds.Stop(); }

 private:
  Routine PlayBarSounds();

  Ref<UIBattleStatPanel> playerPanel, opponentPanel;
  Ref<VizaInfo> vizaInfo;
  Ref<Toggle> damageTab, killTab;
  Ref<const Player> currentPlayer, currentOpponent;
  BattleOutcome m_outcome{};  // the local player's outcome; only used in duels
  bool isFirstOpen = true;
  RoutineHandle m_barSounds;
  COMPONENT(UIBattleStatResult, BattleWidget, playerPanel, opponentPanel, vizaInfo, damageTab, killTab,
            SetMode, Close, PlayGraphBarSound, Stop, Preview)
};

/// Stores in PlayerCache the damage of each of the opponent's towers. Also stores which tower in the duel has
/// done the most damage.
void CacheTowerDamage(const Player& player, const Player& opponent);
/// Returns the tower with the most damage in a duel, and its damage. In a tie, prefers the later slot, then
/// the opponent's tower.
std::pair<VizaType, std::int64_t> GetBestDamageTower(const Player& player, const Player& opponent);

}  // namespace Viza
