#pragma once
#include <optional>
#include <vector>

#include "battle/ui/battle_panel.h"
#include "battle/ui/battle_widget.h"
#include "battle/ui/towers/told_until_touch.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "rules/towers/viza_type.h"

namespace Viza {

class InfoItem;
class NormalTowerBase;

/// Tells about a die on a field, or a tower of a deck. Any touch closes it.
class VizaInfo : public BattleWidget, public IBattlePanel {
 public:
  void OpenWithFieldTower(const NormalTowerBase& tower);
  /// With `full` also its statistics, if the own hand holds it.
  void OpenWithTowerInformation(VizaType type, bool full = false) {
    ReserveVizaInfo({.vizaType = type, .full = full});
    ShowReservedVizaInfo();
  }

  void Close() override;
  void OnFrame() override;
  void ShowExample(VizaType type);
  void Preview() { ShowExample(VizaType::Fire); }

 private:
  /// What is shown. A kind of a deck has no place.
  struct Info {
    VizaType vizaType{};
    const Player* side = nullptr;
    FieldPosition position;
    bool full = false;
    bool operator==(const Info&) const = default;
  };
  bool Open(const Info& info);  // false: the touch has just closed the same
  void ReserveVizaInfo(const Info& info) { reservedVizaInfo = info; }
  void ShowReservedVizaInfo();  // or closes what is shown
  void Show(const NormalTowerBase& tower, VizaType type, bool detailed, int powerUp,
            std::optional<std::int64_t> damage);

  Ref<Image> vizaCard;
  Ref<Label> nameText, rarityText, familyText, descriptionText;
  std::vector<Ref<InfoItem>> infoItems;  // the first tells the target
  Ref<Animator> animator;
  std::optional<Info> reservedVizaInfo;
  ToldUntilTouch<Info> m_told;
  COMPONENT(VizaInfo, BattleWidget, vizaCard, nameText, rarityText, familyText, descriptionText, infoItems,
            animator, Preview)
};

}  // namespace Viza
