#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <queue>

#include "core/objects/persistent_singleton.h"

namespace Viza {

class AdvertisementManager;
class CustomerSupportManager;
class IAdvertisementUI;
class InputManager;
class PushScheduler;
class TrackingManager;
class UINotificationManager;

/// Owns managers that live as long as the application, and runs tasks from other threads on the main thread.
/// Created at first use.
class AppService : public PersistentSingleton<AppService> {
 public:
  static TrackingManager& Tracking() { return *instance()->_tracking; }
  static InputManager& Input() { return *instance()->_input; }
  static CustomerSupportManager& CustomerSupport() { return *instance()->_customerSupport; }
  static UINotificationManager& UINotification() { return *instance()->_uiNotification; }
  static AdvertisementManager& Advertisement() { return *instance()->_advertisement; }

  /// Queues an action that runs on the main thread. May be called from any thread.
  void EnqueueTask(std::function<void()> action);
  /// Ends the application after this frame.
  void Quit();

  AppService();
  ~AppService() override;
  void Init() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnPauseChanged(bool paused) override;

 private:
  void CreateMembers();
  void RunTasks();

  std::unique_ptr<TrackingManager> _tracking;
  std::unique_ptr<InputManager> _input;
  std::unique_ptr<CustomerSupportManager> _customerSupport;
  std::unique_ptr<UINotificationManager> _uiNotification;
  std::unique_ptr<PushScheduler> _pushScheduler;
  std::unique_ptr<IAdvertisementUI> _advertisementUI;
  std::unique_ptr<AdvertisementManager> _advertisement;

  std::mutex _lock;  // guards the queue
  std::queue<std::function<void()>> _executionQueue;
};

}  // namespace Viza
