#pragma once
#include <memory>
#include <vector>

#include "core/images/cloud_sprite_binder.h"
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "rules/time_helper.h"

namespace Viza {

class SeasonTierItem;
class SpeechBubble;

/// Shows the season's tiers with their rewards, and the player's progress.
class SeasonPopup : public FullPopup {
 public:
  void Bind();
  void OnCreated() override;
  void OnFrame() override;
  void OnPurchasePassClicked();
  void Preview();
  void PreviewBubble();
  void PreviewPass();
  void PreviewAllEarned();

  /// The bubble that explains a reward.
  SpeechBubble& Bubble() const { return *speechBubble; }

  /// Shows or hides the cover that blocks the buttons while a request is pending.
  void SetPending(bool pending);
  /// Called when the server has granted a reward. The buttons stay blocked until the player has seen it, but
  /// the cover no longer reports a slow reply.
  void OnRewardGranted();
  /// Called when a request has ended and the player has seen its reward, if any. Updates the popup.
  void UnblockAndRefresh();
  /// Scrolls to the next reward that can be claimed. Returns false if there is none.
  bool TryScrollingEarnable(bool immediately);

 private:
  void BindHeader();
  void BindTierItems();
  void Refresh();
  void ScrollTo(int tierIndex, bool immediately);

  TemplateName tierItemSource;
  Ref<Image> banner, crownPanelTexture;
  Ref<Label> numberLabel, titleLabel, crownLabel, nextTierLabel, remainTimeLabel;
  Ref<Slider> crownSlider;
  Ref<SceneObject> purchasePassButton, purchasedPassQuori, pendingObject;
  Ref<ScrollView> scroll;
  Ref<SpeechBubble> speechBubble;
  std::vector<Ref<SeasonTierItem>> m_items;
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder, m_crownPanelBinder;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(SeasonPopup, FullPopup, tierItemSource, banner, crownPanelTexture, numberLabel, titleLabel,
            crownLabel, nextTierLabel, remainTimeLabel, crownSlider, purchasePassButton, purchasedPassQuori,
            pendingObject, scroll, speechBubble, OnPurchasePassClicked, Preview, PreviewBubble, PreviewPass,
            PreviewAllEarned)
};

}  // namespace Viza
