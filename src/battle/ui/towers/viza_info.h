#pragma once
#include <optional>
#include <vector>

#include "battle/ui/battle_panel.h"
#include "battle/ui/battle_widget.h"
#include "battle/ui/towers/panel_subject.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/towers/viza_type.h"

namespace Viza {

class InfoItem;
class NormalTowerBase;

/// Describes a die on a field, or a tower of a deck. Any touch closes the panel.
class VizaInfo : public BattleWidget, public IBattlePanel {
 public:
  void OpenWithFieldTower(const NormalTowerBase& tower);
  /// `full` also shows the tower's attack speed, damage and other values, if the player's own hand contains
  /// the tower.
  void OpenWithTowerInformation(VizaType type, bool full = false) {
    ReserveVizaInfo({.vizaType = type, .full = full});
    ShowReservedVizaInfo();
  }

  void Close() override;
  void OnFrame() override;
  void ShowExample(VizaType type);
  void Preview() { ShowExample(VizaType::Fire); }

 private:
  /// The subject of the panel. Towers of a deck have neither `side` nor `position`.
  struct Info {
    VizaType vizaType{};
    const Player* side = nullptr;
    FieldPosition position;
    bool full = false;
    bool operator==(const Info&) const = default;
  };
  bool TryOpen(const Info& info);  // false if the current touch has just closed the panel for this subject
  void ReserveVizaInfo(const Info& info) { reservedVizaInfo = info; }
  void ShowReservedVizaInfo();  // closes the panel if nothing is reserved
  void Show(const NormalTowerBase& tower, VizaType type, bool detailed, int powerUp,
            std::optional<std::int64_t> damage);

  Ref<Image> vizaCard;
  Ref<Label> nameText, rarityText, familyText, descriptionText;
  std::vector<Ref<InfoItem>> infoItems;  // the first one shows the tower's attack target
  Ref<Animator> animator;
  std::optional<Info> reservedVizaInfo;
  PanelSubject<Info> m_subject;
  COMPONENT(VizaInfo, BattleWidget, vizaCard, nameText, rarityText, familyText, descriptionText, infoItems,
            animator, Preview)
};

}  // namespace Viza
