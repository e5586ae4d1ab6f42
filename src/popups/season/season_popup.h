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

/// The season's tiers with their rewards, and how far the player is.
class SeasonPopup : public FullPopup {
 public:
  void Bind();
  void OnCreated() override;
  void OnFrame() override;
  void OnPurchasePassClicked();
  void Preview();
  void PreviewBubble();
  void PreviewPass();
  void PreviewGathered();

  /// Tells of one reward at a time.
  SpeechBubble& Bubble() const { return *speechBubble; }

  /// While the server is asked nothing else can be pressed.
  void SetPending(bool pending);
  /// It has answered, and nobody waits for it any more. Until the player has seen what came, which takes him
  /// as long as he likes, nothing else can be pressed either.
  void OnTaken();
  /// Something was taken and seen, or a request has failed: the account tells what comes next.
  void OnAnswered();
  /// Scrolls to the next reward to take; false when there is none.
  bool TryScrollingEarnable(bool immediately);

 private:
  void BindHead();
  void BindTierItems();
  void Refresh();
  void ScrollTo(int tierIndex, bool immediately);

  TemplateName tierItemSource;
  Ref<Image> banner, crownPanelTexture;
  Ref<Label> numberLabel, titleLabel, crownLabel, nextTierLabel, remainTimeLabel;
  Ref<Slider> crownSlider;
  Ref<SceneObject> purchasePassQuori, purchasedPassQuori, pendingObject;
  Ref<ScrollView> scroll;
  Ref<SpeechBubble> speechBubble;
  std::vector<Ref<SeasonTierItem>> m_items;
  std::unique_ptr<CloudSpriteBinder> m_bannerBinder, m_crownPanelBinder;
  TimeHelper::EachSecond m_second;
  COMPONENT(SeasonPopup, FullPopup, tierItemSource, banner, crownPanelTexture, numberLabel, titleLabel,
            crownLabel, nextTierLabel, remainTimeLabel, crownSlider, purchasePassQuori, purchasedPassQuori,
            pendingObject, scroll, speechBubble, OnPurchasePassClicked, Preview, PreviewBubble, PreviewPass,
            PreviewGathered)
};

}  // namespace Viza
