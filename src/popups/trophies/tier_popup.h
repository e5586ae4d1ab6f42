#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

class LabeledViza;
class TierIcon;

/// Shows the change to another trophy tier. After a rise, also lists the towers that the new tier unlocks.
class TierPopup : public Popup {
 public:
  void SetPopup(int prevTier, int tier);
  void Preview();
  void PreviewTierLoss() { SetPopup(3, 2); }

 private:
  Ref<TierIcon> tierIcon;
  Ref<Label> content;
  Ref<SceneObject> unlockedObject, unlockedCards, rays;
  std::vector<Ref<LabeledViza>> m_cards;
  COMPONENT(TierPopup, Popup, tierIcon, content, unlockedObject, unlockedCards, rays, Preview,
            PreviewTierLoss)
};

}  // namespace Viza
