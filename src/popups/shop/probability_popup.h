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

/// Lists the chance of each tower in a gacha.
class ProbabilityPopup : public Popup {
 public:
  /// `chestName` may be empty.
  void BindPopup(const std::vector<RarityDistribution>& probDists,
                 const std::vector<GachaLowChanceInfo>& lowChanceInfos,
                 const std::vector<VizaType>& chanceUpTowers, std::string_view chestName);
  /// `fill` should call BindPopup. It is called now and after each midnight (UTC), as the towers with higher
  /// chances can change.
  void FillNowAndDaily(std::function<void()> fill);
  void OnFrame() override;
  void Preview();

 private:
  TemplateName itemTemplate;
  Ref<Label> titleLabel;
  Ref<SceneObject> list;
  Ref<ScrollView> scroll;
  std::vector<Ref<ProbabilityPopupItem>> m_items;
  std::function<void()> m_fill;
  DateTime m_nextFillAt{};
  COMPONENT(ProbabilityPopup, Popup, itemTemplate, titleLabel, list, scroll, Preview)
};

}  // namespace Viza
