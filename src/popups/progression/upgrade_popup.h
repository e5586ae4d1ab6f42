#pragma once
#include <string>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class InfoItem;

/// Celebrates an upgrade: the new level, and how the numbers have grown. A touch hurries it on. While one
/// more level can be had, it offers that too.
class UpgradePopup : public FullPopup {
 public:
  /// The player's record holds the new level already.
  void Show(VizaType type, int addedLevels);
  void Show(KingTowerType type);

  void OnUpgradePressed();
  void OnCloseButtonPressed() { Close(); }
  void OnCreated() override;
  void OnEscapeButtonClicked() override { Close(); }
  void OnTouchDown(PointerEvent& touch) override;
  void Preview();

  /// "Critical Damage", as a heading.
  static std::string CriticalDamageTitle();

 private:
  /// A number before and after.
  struct Growth {
    Sprite icon;
    std::string title;
    float before = 0, after = 0;
    Common::Unit unit{};
  };
  void Play(std::string_view name, const Sprite& shown, Colour hue, int levelBefore, int levelAfter);
  Routine Celebrate(int levelAfter);
  void ShowGrowth(std::size_t row, float share);

  Ref<Image> picture, rays;
  Ref<Label> nameText, levelText, upgradeCostText;
  Ref<SceneObject> buttons, upgradeButton;
  Ref<Animator> pictureAnimator;
  std::vector<Ref<InfoItem>> items;

  std::vector<Growth> m_growth;
  RoutineHandle m_celebration;
  VizaType m_tower{};
  KingTowerType m_king{};
  bool m_offersMore = false, m_isHurried = false;
  COMPONENT(UpgradePopup, FullPopup, picture, rays, nameText, levelText, upgradeCostText, buttons,
            upgradeButton, pictureAnimator, items, OnUpgradePressed, OnCloseButtonPressed, Preview)
};

}  // namespace Viza
