// A scene in which developers can test parts of the interface: `game --scene TestInterfaceScene`.
#include "core/scenes/base_scene.h"
#include "engine/draw/camera.h"
#include "engine/draw/label.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/ui/input.h"
#include "online/accounts/account_client.h"
#include "player/session/online_manager.h"
#include "start/loader.h"
#include "tools/legged_pin.h"

namespace Viza {

/// Contains a pin whose leg follows the mouse, a button that calls the server, and the wheel of fortune.
class TestInterfaceScene : public BaseScene {
 public:
  void OnCreated() override {
    BaseScene::OnCreated();
    if (!Loader::Loaded()) Instantiate("loader");
  }
  void OnStarted() override {
    OnlineManager::instance->resetScene = "TestInterfaceScene";
    OnlineManager::instance->InitAuth(false);
  }
  void OnFrame() override { pin->SetTarget(Camera::Main().ScreenToWorld(CurrentInput().mouse)); }

 private:
  Ref<LeggedPin> pin;
  COMPONENT(TestInterfaceScene, BaseScene, pin)
};
REGISTER_COMPONENT(TestInterfaceScene);

/// Calls a server function directly, without the game's usual handling of requests and errors.
class TestCloudScript : public Component {
 private:
  void OnClick() {
    static constexpr const char* kFunction = "testRoomCreate";
    resultText->text = kFunction;
    AccountClient::Instance().Send(
        ExecuteCloudScript{.FunctionName = kFunction},
        [](const ExecuteCloudScriptResult& result) { Log(WriteJson(result)); },
        [](const AccountError& error) { Log(error.GenerateErrorReport()); });
  }
  Ref<Label> resultText;
  COMPONENT(TestCloudScript, Component, resultText, OnClick)
};
REGISTER_COMPONENT(TestCloudScript);

}  // namespace Viza
