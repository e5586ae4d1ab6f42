#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"

namespace Viza {

class AchievementListItem;
struct AchievementItem;

/// Lists all achievements with the player's progress.
class AchievementPopup : public Popup {
 public:
  void Setup();
  /// Returns all achievements: claimable ones first, completed ones last, otherwise in the order of the
  /// content.
  static std::vector<AchievementItem> GetAchievementListItems();

  void Preview();
  void PreviewVeteran();

 private:
  void RefreshDoneText();

  TemplateName listItemTemplate;
  Ref<SceneObject> listItemParent;
  Ref<Label> doneCountText;
  Ref<Slider> doneSlider;
  Ref<ScrollView> scroll;
  std::vector<Ref<AchievementListItem>> m_items;
  COMPONENT(AchievementPopup, Popup, listItemTemplate, listItemParent, doneCountText, doneSlider, scroll,
            Preview, PreviewVeteran)
};

}  // namespace Viza
