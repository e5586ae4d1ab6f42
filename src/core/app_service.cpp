#include "core/app_service.h"

#include "core/badges/ui_notification_manager.h"
#include "core/device/input_manager.h"
#include "core/platform/advertisement_manager.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/popup_advertisement_ui.h"
#include "core/platform/push_scheduler.h"
#include "core/platform/tracking_manager.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/ui/input.h"
#include "online/platform/store_prices.h"
#include "rules/rewards/products_list.h"
#include "texts/localization_manager.h"

namespace Viza {

AppService::AppService() = default;
AppService::~AppService() = default;

/// Returns a product's price from the game's own product list, as there is no real store.
static std::optional<StorePrice> FindStorePrice(std::string_view productId) {
  const ProductsList::Product* product = ProductsList::GetProduct(productId);
  if (!product) return std::nullopt;
  return StorePrice{static_cast<double>(product->price), std::string(product->currency)};
}

void AppService::Init() {
  CreateMembers();
  StorePrices::SetPriceLookup(FindStorePrice);
  NextInput().multiTouch = false;
}

/// The order matters: a member may use those created before it.
void AppService::CreateMembers() {
  _tracking = std::make_unique<TrackingManager>();
  LocalizationManager::SetupTextData(LocalizationManager::GetInitialLanguage());
  _input = std::make_unique<InputManager>();
  _customerSupport = std::make_unique<CustomerSupportManager>();
  _uiNotification = std::make_unique<UINotificationManager>();
  _customerSupport->onReceiveCsAction.Add(
      this, [this](int unread) { _uiNotification->OnUnreadSupportMessages(unread); });
  _pushScheduler = std::make_unique<PushScheduler>();
  _advertisementUI = std::make_unique<PopupAdvertisementUI>();
  _advertisement = std::make_unique<AdvertisementManager>(this, *_tracking, *_advertisementUI);
}

void AppService::OnStarted() { _customerSupport->StartSupport(); }

void AppService::OnFrame() {
  _input->Update();
  RunTasks();
}

void AppService::EnqueueTask(std::function<void()> action) {
  const std::lock_guard lock(_lock);
  _executionQueue.push(std::move(action));
}

void AppService::RunTasks() {
  while (true) {
    std::function<void()> task;
    {
      const std::lock_guard lock(_lock);
      if (_executionQueue.empty()) return;
      task = std::move(_executionQueue.front());
      _executionQueue.pop();
    }
    CatchAndLog("task", task);
  }
}

void AppService::OnPauseChanged(bool paused) {
  _tracking->Event("OnApplicationPause", {{"Status", ToText(paused)}});
  _tracking->OnPauseChanged(paused);
  _advertisement->OnPauseChanged(paused);
  _pushScheduler->OnPauseChanged(paused);
}

void AppService::Quit() { World::Current().GetStage().Quit(); }

}  // namespace Viza
