#pragma once
#include <optional>

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/shop/shop_section.h"
#include "player/backend/renewal_timer.h"
#include "player/backend/shop_component.h"
#include "texts/text_getter.h"

namespace Viza {

/// A section of the shop whose deals are renewed regularly. The player can also renew them earlier, a limited
/// number of times per day.
class RenewedDeals : public ShopSection {
 public:
  void OnPanelVisible(bool visible) override { m_isVisible = visible; }
  void OnFrame() override;

 protected:
  struct RefreshState {
    int refreshCount = 0, nextRefreshTimestamp = 0;
  };
  /// How a section reads and renews its deals.
  struct DealSource {
    // Returns the term of the current deals, or nullopt if they aren't loaded yet.
    std::optional<RefreshState> (*getRefreshState)();
    void (*check)(ShopComponent::OnCheck, ErrorAction);
    void (*renew)(const PriceAmount&, ShopComponent::OnCheck, ErrorAction, ShopComponent::Done);
    Texts::TextGetter renewedText;
    bool isRenewalFree = false;
    int RenewalCostAfter(int renewals) const;
  };
  explicit RenewedDeals(const DealSource& source) : m_source(source) {}

  int RefreshCount() const;
  int RenewalCost() const;
  bool HasRenewalLeft() const;  // whether there is a renewal left today
  bool TryRenewForCoins();      // returns false if the player has too few coins
  void Renew(int coins);        // `coins`: the price that was displayed
  void SetRenewPending(bool pending);
  static void ShowRenewalError(std::string_view reason);

  virtual void UpdateRefreshButton();
  /// Covers the items while new deals are requested.
  virtual void SetItemsRenewing(bool renewing) = 0;

  Ref<Label> timeLeftText, renewText, renewCostText;
  Ref<Button> renewButton;
  Ref<SceneObject> renewButtonLoading, coinIconObject;

 private:
  void CheckDeals(int nextRefresh);

  const DealSource m_source;
  TimeHelper::SecondTicker m_updateTimer;
  RenewalTimer m_renewalTimer;
  int m_checkedRefreshTime = 0;  // `nextRefreshTimestamp` of the deals at the last CheckDeals
  bool m_isVisible = false, m_isRenewPending = false;
  COMPONENT(RenewedDeals, ShopSection, timeLeftText, renewText, renewCostText, renewButton,
            renewButtonLoading, coinIconObject)
};

}  // namespace Viza
