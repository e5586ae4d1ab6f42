#pragma once
#include "tools/debug_panel_scene.h"

namespace Viza {

/// A developer's view of the battle that is played: its phase, who is master, and both players' connections.
/// The own one can be made worse, to see what a battle makes of it.
class DebugUI : public DebugPanelScene {
 public:
  static void Open();  // above all scenes, as long as the program runs
  void ToggleLagSimulation() { m_showsLagSimulation = !m_showsLagSimulation; }

 protected:
  void OnDrawPanel() override;

 private:
  void DrawLagSimulation();
  bool m_showsLagSimulation = false;
  COMPONENT(DebugUI, DebugPanelScene)
};

}  // namespace Viza
