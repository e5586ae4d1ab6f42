#pragma once
#include "tools/debug_panel_scene.h"

namespace Viza {

/// A developer's view of the current battle: its phase, whether this client is the master, and both players'
/// round-trip times. It can simulate a bad connection, and pause an offline battle.
class DebugUI : public DebugPanelScene {
 public:
  static void Open();  // stays open when the scene changes
  void ToggleLagSimulation() { m_showsLagSimulation = !m_showsLagSimulation; }

 protected:
  void OnDrawPanel() override;

 private:
  void DrawLagSimulation();
  bool m_showsLagSimulation = false;
  COMPONENT(DebugUI, DebugPanelScene)
};

}  // namespace Viza
