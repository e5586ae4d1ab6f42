// Scenes in which developers can test one feature at a time, for example with `game --scene
// TestRedBadgeScene`.
#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/scenes/base_scene.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"
#include "popups/quests/attendance_popup.h"
#include "start/loader.h"

namespace Viza {

/// Shows badges that count one or two kinds of notifications, and buttons that change the counts.
class TestRedBadgeScene : public BaseScene {
 public:
  void OnStarted() override {
    using enum NotificationType;
    for (const int index : {0, 1}) AppService::UINotification().Publish(DungeonHeartAvailable, index, 1);
    AppService::UINotification().Publish(TowerUpgradeable, 0, 1);
  }

 private:
  static void ShowOnlyBadge(int index) {
    AppService::UINotification().Clear(NotificationType::DungeonHeartAvailable);
    AppService::UINotification().Publish(NotificationType::DungeonHeartAvailable, index, 1);
  }
  void OnClickBtn2() { ShowOnlyBadge(0); }
  void OnClickBtn3() { ShowOnlyBadge(1); }
  COMPONENT(TestRedBadgeScene, BaseScene, OnClickBtn2, OnClickBtn3)
};
REGISTER_COMPONENT(TestRedBadgeScene);

/// Signs in, then shows a button that opens the attendance popup.
class TestAttendancePopupScene : public BaseScene {
 public:
  void OnCreated() override {
    BaseScene::OnCreated();
    if (!Loader::Loaded()) Instantiate("loader");
  }
  void OnStarted() override {
    OnlineManager& session = **OnlineManager::instance;
    session.resetScene = "TestAttendancePopupScene";
    AuthManager::instance().OnPlayerDataChanged.Add(this, [this] {
      Log("the player's data has arrived");
      showAttendancePopupBtn->SetActive(true);
    });
    session.InitAuth(false);
  }

 private:
  void OnClickShowAttendancePopup() {
    OpenPopup<AttendancePopup>([](AttendancePopup& popup) { popup.Setup(); });
  }
  Ref<SceneObject> showAttendancePopupBtn;
  COMPONENT(TestAttendancePopupScene, BaseScene, showAttendancePopupBtn, OnClickShowAttendancePopup)
};
REGISTER_COMPONENT(TestAttendancePopupScene);

}  // namespace Viza
