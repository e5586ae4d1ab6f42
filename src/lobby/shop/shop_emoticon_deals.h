/*
 * Declares a shop section whose work per frame depends on a stored visibility flag: OnPanelVisible
 * just records it, and OnFrame reads it later.
 */
#pragma once
#include "engine/draw/label.h"
#include "lobby/shop/shop_section.h"
#include "player/backend/renewal_timer.h"

namespace Viza {

class UIShopEmoticon;

/// Sells a few emoticons for diamonds. The server changes them from time to time.
class ShopEmoticonDeals : public ShopSection {
 public:
  void Init() override;
  void OnPanelVisible(bool visible) override { m_isVisible = visible; }
  void OnFrame() override;
  void OnInfoButtonClicked();
  void Preview();

 private:
  void OnPlayerDataChanged();
  void OnShopEmoticonClicked(UIShopEmoticon& slot);
  void Buy(Emoticon::Types type, Vec2 from);
  void SetRequesting(bool requesting);
  // The caller must pass the returned function on to whatever ends the request, or the panel
  // stays.
  std::function<void()> ShowPendingPanel();

  // Their number limits how many offers can be shown.
  std::vector<Ref<UIShopEmoticon>> deals;
  Ref<Label> timeLeftLabel;
  // Its active state also serves as the mark of a running request.
  Ref<SceneObject> pendingPanel;
  TimeHelper::SecondTicker m_updateTimer;
  RenewalTimer m_renewalTimer;
  bool m_isVisible = false;
  COMPONENT(ShopEmoticonDeals, ShopSection, deals, timeLeftLabel, pendingPanel, OnInfoButtonClicked, Preview)
};

}  // namespace Viza
