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

/// A developer's panel over a test battle: puts dice on both boards, changes their pips, clears slots, and
/// drives the monsters faster or slower.
class InGameBalanceScene : public DebugPanelScene {
 public:
  /// What a slot holds: a die, an obstacle, or neither.
  struct FieldInfo {
    VizaType TowerType = VizaType::None;
    Gimmick::Types GimmickType = Gimmick::Types::None;
    bool EmptyField() const { return TowerType == VizaType::None && GimmickType == Gimmick::Types::None; }
  };
  FieldInfo operator[](FieldPosition at) const { return InfoOf(GetPlayer(), at); }  // on the own board
  FieldInfo GetOtherInfo(FieldPosition at) const;

  // ---- Changes, on the board that is edited
  void Summon(VizaType type);  // on an empty selected slot
  void LevelUpSelected(int step);
  void LevelUpTowers(int step);
  void RemoveSelected();
  void RemoveAllTowers();
  void RemoveAllGimmicks();

  void SelectGrid(FieldPosition at);  // once more: not any longer
  bool IsSelectedGrid(FieldPosition at) const { return m_selected.contains({at.x, at.y}); }
  void EditOther(bool isOther);

 protected:
  void OnDrawPanel() override;
  /// The battle's scene stands in this one, below the panel.
  void OpenBattle(const std::string& scene);
  /// For more controls, below those for the selection.
  virtual void DrawMore(Box) {}
  /// The test begins in a battle for one, with the deck that waits for it.
  void ApplyDebugSetup();
  Player* GetPlayer() const;  // the own side, once the battle has begun

  std::vector<ForDebug::DeckTowerInfo> NormalTowers{{VizaType::Fire, 1, 0},
                                                    {VizaType::Frozen, 1, 0},
                                                    {VizaType::Wind, 1, 0},
                                                    {VizaType::Electric, 1, 0},
                                                    {VizaType::Soul, 1, 0}};
  KingTowerType kingTower = KingTowerType::Iron;
  int criticalDamage = 120;
  bool ForceSummon = false;  // only one tower of the deck, the one at this place, comes
  int ForceSummonIndex = 0;

 private:
  void ApplyForceSummon() const;
  Player* Edited() const;
  static FieldInfo InfoOf(Player* side, FieldPosition at);
  std::optional<FieldInfo> FirstSelected() const;
  template <class F>
  void ForSelected(F change);
  int Columns() const;
  void DrawField(Box panel);
  void DrawSelectionButtons(Box at);
  void DrawFunctions(Box field);
  void DrawBottomRow();
  void ReleaseSelection();
  void Fold();
  void Exit();

  std::set<std::pair<int, int>> m_selected;  // rows and columns
  bool m_unfoldDevGUI = false, m_editingOtherDeck = false, m_multiSelection = false;
  COMPONENT(InGameBalanceScene, DebugPanelScene, criticalDamage, ForceSummon, ForceSummonIndex)
};

}  // namespace Viza
