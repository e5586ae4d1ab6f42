#pragma once
#include <string_view>
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "rules/rewards/gacha_rule.h"
#include "rules/time_helper.h"

namespace Viza {

class ProbabilityPopupItem;

/// Tells how likely each tower of a gacha's chest is: the very chances by which the services draw.
class ProbabilityPopup : public Popup {
 public:
  /// `originated` is the chest's name, if it has one.
  void BindPopup(const std::vector<RarityDistribution>& probDists,
                 const std::vector<GachaLowChanceInfo>& lowChanceInfos,
                 const std::vector<VizaType>& chanceUpTowers, std::string_view originated);
  /// `fill` binds it: now, and when other towers are likelier from another day on.
  void FollowDays(std::function<void()> fill);
  void OnFrame() override;
  void Preview();

 private:
  TemplateName itemTemplate;
  Ref<Label> titleLabel;
  Ref<SceneObject> list;
  Ref<ScrollView> scroll;
  std::vector<Ref<ProbabilityPopupItem>> m_items;
  std::function<void()> m_fill;
  DateTime m_nextDay{};
  COMPONENT(ProbabilityPopup, Popup, itemTemplate, titleLabel, list, scroll, Preview)
};

}  // namespace Viza
