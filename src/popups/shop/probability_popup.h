#pragma once
#include <string_view>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "rules/rewards/gacha_rule.h"

namespace Viza {

class ProbabilityPopupItem;

/// Tells how likely each tower of a gacha's chest is: the very chances by which the services draw.
class ProbabilityPopup : public Popup {
 public:
  /// `originated` is the chest's name, if it has one.
  void BindPopup(const std::vector<RarityDistribution>& probDists,
                 const std::vector<GachaLowChanceInfo>& lowChanceInfos,
                 const std::vector<VizaType>& chanceUpTowers, std::string_view originated);
  void Preview();

 private:
  TemplateName itemTemplate;
  Ref<Label> titleLabel;
  Ref<SceneObject> list;
  Ref<ScrollView> scroll;
  std::vector<Ref<ProbabilityPopupItem>> m_items;
  COMPONENT(ProbabilityPopup, Popup, itemTemplate, titleLabel, list, scroll, Preview)
};

}  // namespace Viza
