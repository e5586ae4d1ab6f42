#pragma once
#include "tools/debug_panel_scene.h"

namespace Viza {

/// A developer's view of the current battle: its phase, whether this client is the master, and both players'
/// connections. It can slow down this client's connection, to test how the battle copes with that.
class DebugUI : public DebugPanelScene {
 public:
  static void Open();  // above all scenes, until the program ends
  void ToggleLagSimulation() { m_showsLagSimulation = !m_showsLagSimulation; }

 protected:
  void OnDrawPanel() override;

 private:
  void DrawLagSimulation();
  bool m_showsLagSimulation = false;
  COMPONENT(DebugUI, DebugPanelScene)
};

}  // namespace Viza
