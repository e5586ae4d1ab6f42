/*
 * Waits until the player's data is ready, then initialises the sections found on the panel's
 * object and below it. From then on, changes of the panel's visibility are passed on to them.
 */
#include "lobby/shop/shop_panel.h"

#include "core/app_service.h"
#include "core/platform/customer_support_manager.h"
#include "lobby/shop/shop_section.h"
#include "player/player_data_ready.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(ShopPanel);

void ShopPanel::OnStarted() {
  Init();
  StartRoutine(StartSections());
}

std::vector<ShopSection*> ShopPanel::Sections() const {
  std::vector<ShopSection*> sections;
  Object().CollectHereAndBelow(sections, true);
  return sections;
}

Routine ShopPanel::StartSections() {
  while (!isPlayerDataReady) co_await Seconds(0.1f);
  m_areSectionsStarted = true;
  for (ShopSection* section : Sections()) {
    section->Init();
    section->OnPanelVisible(visible);
  }
}

void ShopPanel::OnPanelVisible(bool isVisible) {
  BasePanel::OnPanelVisible(isVisible);
  shopNotice->SetActive(LocalizationManager::MustShowRefundNotice());
  // Until StartSections has run, the sections haven't had Init and aren't told anything. They
  // catch up there, because it passes the current visibility right after Init.
  if (!m_areSectionsStarted) return;
  for (ShopSection* section : Sections()) section->OnPanelVisible(isVisible);
}

void ShopPanel::OpenRefundDetails() { AppService::CustomerSupport().OpenRefund(); }

}  // namespace Viza
