#pragma once
#include <functional>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "records/deals.h"
#include "rules/time_helper.h"

namespace Viza {

class VizaGauge;
struct AddedResult;

/// One of the daily deals with its price. After the purchase it shows how far the new cards bring the player.
/// It buys nothing itself: its opener does.
class ShopDealPopup : public Popup {
 public:
  using Action = std::function<void()>;

  void SetTitle(std::string_view text) { titleText->text = text; }
  void SetContent(const CommonReward& deal, Action onYes);
  /// Coins and diamonds fly to their counters from here.
  void SetContentResult(const AddedResult& added);
  /// While the server is asked.
  void SetPending(bool isPending);

  void OnYesPressed();
  void OnCreated() override;
  void OnFrame() override;
  void Preview();
  void PreviewNew();
  void PreviewFree();
  void PreviewCollected();

 private:
  void OnDailyDealChanged();
  void ShowTower(int amount);
  void CountDown(int cards);

  Ref<Label> titleText, priceText;
  Ref<Label> amountText, cardsText;  // coins or diamonds below their picture, cards beside their tower
  Ref<Image> picture, priceSign;
  Ref<SceneObject> glow, collectedObject, loadingObject, priceObject;
  Ref<VizaGauge> vizaGauge;
  Ref<SceneObject> newObject;  // in the gauge's place, while the player hasn't got the tower
  Ref<Button> yesButton;

  VizaType m_tower{};
  Action m_onYes;
  bool m_isCollected = false;
  int m_dealsOf = 0;  // when the deals were drawn that it belongs to
  TimeHelper::EachSecond m_second;
  COMPONENT(ShopDealPopup, Popup, titleText, priceText, amountText, cardsText, picture, priceSign, glow,
            collectedObject, loadingObject, priceObject, vizaGauge, newObject, yesButton, OnYesPressed,
            Preview, PreviewNew, PreviewFree, PreviewCollected)
};

}  // namespace Viza
