#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "battle/core/player.h"
#include "rules/for_debug.h"
#include "rules/towers/viza_type.h"
#include "tools/debug_panel_scene.h"

namespace Viza {

/// A developer's panel over a test battle. It puts dice on both boards, changes their pips, clears slots, and
/// changes the speed of the monsters.
class InGameBalanceScene : public DebugPanelScene {
 public:
  /// The contents of a slot: a die, an obstacle, or neither.
  struct FieldInfo {
    VizaType TowerType = VizaType::None;
    Gimmick::Types GimmickType = Gimmick::Types::None;
    bool EmptyField() const { return TowerType == VizaType::None && GimmickType == Gimmick::Types::None; }
  };
  // The contents of a slot on the player's own board.
  FieldInfo operator[](FieldPosition at) const { return InfoOf(GetPlayer(), at); }
  FieldInfo GetOtherInfo(FieldPosition at) const;

  // ---- The board that is being edited
  void Summon(VizaType type);  // on all empty selected slots
  void ChangeSelectedPips(int step);
  void LevelUpTowers(int step);
  void RemoveSelected();
  void RemoveAllTowers();
  void RemoveAllGimmicks();

  void SelectGrid(FieldPosition at);  // deselects the slot if it was selected
  bool IsSelectedGrid(FieldPosition at) const { return m_selectedSlots.contains({at.x, at.y}); }
  void SetEditedSide(bool isOpponent);

 protected:
  void OnDrawPanel() override;
  /// Creates the battle's scene. A few seconds after the battle, the game returns to the scene where the test
  /// was set up.
  void OpenBattleThenReturn(const std::string& scene);
  /// Derived classes can draw more controls here, below those for the selection.
  virtual void DrawExtraButtons(Box) {}
  /// Prepares an offline battle with the developer's choices from the `testBattleBridge`, if there are any.
  void ApplyDebugSetup();
  Player* GetPlayer() const;  // null outside a battle

  std::vector<ForDebug::DeckTowerInfo> NormalTowers{{VizaType::Fire, 1, 0},
                                                    {VizaType::Frozen, 1, 0},
                                                    {VizaType::Wind, 1, 0},
                                                    {VizaType::Electric, 1, 0},
                                                    {VizaType::Soul, 1, 0}};
  KingTowerType kingTower = KingTowerType::Iron;
  int criticalDamage = 120;
  bool ForceSummon = false;  // only the tower at `ForceSummonIndex` in the deck is summoned
  int ForceSummonIndex = 0;

 private:
  void ApplyForceSummon() const;
  Player* EditedSide() const;
  static FieldInfo InfoOf(Player* side, FieldPosition at);
  std::optional<FieldInfo> GetFirstSelectedInfo() const;
  template <class F>
  void ForEachSelectedSlot(F change);
  int Columns() const;
  void DrawField(Box panel);
  void DrawSelectionButtons(Box at);
  void DrawBoardButtons(Box row);
  void DrawBottomRow();
  void ReleaseSelection();
  void Fold();
  void Exit();

  std::set<std::pair<int, int>> m_selectedSlots;  // rows and columns
  bool m_unfoldDevGUI = false, m_editingOtherDeck = false, m_multiSelection = false;
  COMPONENT(InGameBalanceScene, DebugPanelScene, criticalDamage, ForceSummon, ForceSummonIndex)
};

}  // namespace Viza
