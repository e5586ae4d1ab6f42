#pragma once
#include <optional>

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/shop/shop_section.h"
#include "player/backend/renewal_pace.h"
#include "player/backend/shop_component.h"
#include "texts/text_producer.h"

namespace Viza {

/// A stall whose deals come anew at their time, or earlier for coins: four times a day, and dearer each time,
/// unless its renewal is free.
class RenewedDeals : public ShopSection {
 public:
  void OnPanelVisible(bool visible) override { m_isVisible = visible; }
  void OnFrame() override;

 protected:
  struct Term {
    int refreshCount = 0, nextRefreshTimestamp = 0;
  };
  /// Which deals a stall has: the player's current term of them, and the calls that renew them.
  struct Kind {
    std::optional<Term> (*term)();  // of the player's current deals
    void (*check)(ShopComponent::OnCheck, ErrorAction);
    void (*renew)(const PriceAmount&, ShopComponent::OnCheck, ErrorAction, ShopComponent::Done);
    Texts::Producer renewedText;
    bool isFree = false;
    int CostAfter(int renewals) const;
  };
  explicit RenewedDeals(const Kind& kind) : m_kind(kind) {}

  int RefreshCount() const;
  int RefreshCost() const;
  bool IsRenewable() const;  // today
  bool RenewForCoins();      // false when the player has too few
  void Renew(int coins);     // that the player has agreed to
  void SetRenewPending(bool pending);
  static void RefuseRenewal(std::string_view reason);

  virtual void UpdateRefreshButton();
  /// Covers each item while the stall waits for new deals.
  virtual void SetItemsRenewing(bool renewing) = 0;

  Ref<Label> timeLeftText, renewText, renewCostText;
  Ref<Button> renewButton;
  Ref<SceneObject> renewButtonLoading, coinIconObject;

 private:
  void CheckDeals(int nextRefresh);

  const Kind m_kind;
  TimeHelper::EachSecond m_second;
  RenewalPace m_pace;
  int m_checkedRefreshTime = 0;  // the services were asked about the deals that end then
  bool m_isVisible = false, m_isRenewPending = false;
  COMPONENT(RenewedDeals, ShopSection, timeLeftText, renewText, renewCostText, renewButton,
            renewButtonLoading, coinIconObject)
};

}  // namespace Viza
