#pragma once
#include <optional>

#include "battle/ui/battle_panel.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class UIKingTowerInfo;

/// Tells about the king of somebody's deck. Any touch closes it, also one on that king.
class KingTowerSimpleInfo : public Component, public IBattlePanel {
 public:
  void SetupAndOpen(KingTowerType type, int classLevel);
  void Close() override;

  void OnFrame() override;
  void Preview() { SetupAndOpen(KingTowerType::Frozen, 4); }

 private:
  struct Told {
    KingTowerType type{};
    int classLevel = 0;
    bool operator==(const Told&) const = default;
  };
  void CloseOnTouch();

  Ref<SceneObject> panel;
  Ref<Image> kingImage;
  Ref<Label> towerNameText, towerLevelText;
  Ref<UIKingTowerInfo> kingTowerInfo;
  std::optional<Told> m_told, m_closed;  // now, and until the last touch
  double m_touchedAt = -1;               // real time
  COMPONENT(KingTowerSimpleInfo, Component, panel, kingImage, towerNameText, towerLevelText, kingTowerInfo,
            Preview)
};

}  // namespace Viza
