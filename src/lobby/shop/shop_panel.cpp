#include "lobby/shop/shop_panel.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/kits/customer_support_manager.h"
#include "lobby/frame/scroll_target_content.h"
#include "lobby/shop/shop_section.h"
#include "player/player_data_ready.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(ShopPanel);

void ShopPanel::OnStarted() {
  Init();
  Start(StartSections());
}

std::vector<ShopSection*> ShopPanel::Sections() const {
  std::vector<ShopSection*> sections;
  Object().GetAllBelow(sections, true);
  return sections;
}

Routine ShopPanel::StartSections() {
  while (!isPlayerDataReady) co_await Seconds(0.1f);
  m_isStarted = true;
  for (ShopSection* section : Sections()) {
    section->Init();
    section->OnPanelVisible(visible);
  }
}

void ShopPanel::OnPanelVisible(bool isVisible) {
  BasePanel::OnPanelVisible(isVisible);
  shopNotice->SetActive(LocalizationManager::MustShowRefundNotice());
  if (!m_isStarted) return;
  for (ShopSection* section : Sections()) section->OnPanelVisible(isVisible);
}

void ShopPanel::OpenRefundDetails() { AppService::CustomerSupport().OpenRefund(); }

ScrollTargetContent* ShopPanel::ScrollTo(std::string_view key, bool immediately) {
  ScrollTargetContent* target = BasePanel::ScrollTo(key, immediately);
  if (!target) return nullptr;
  SceneObject& place = target->Object();
  const Vec2 size = place.Size();
  const Vec2 top = scroll->content->ToWorld().Inverse() *
                   (place.ToWorld() * Vec2{0, size.y * (1 - place.GetRect().pivot.y)});
  const float position = -top.y - std::max(0.0f, scroll->ViewLength() - size.y) / 2;
  if (immediately) {
    scroll->SetPosition(std::clamp(position, 0.0f, scroll->Limit()));
  } else {
    scroll->GlideTo(position);
  }
  return target;
}

}  // namespace Viza
