#include "bots/headless_session.h"

#include "engine/device/application.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"

namespace Viza {

OnlineManager& OpenHeadlessSession(const std::string& deviceId) {
  AddTemplate("scenes/MainScene", "<Object/>");
  for (const std::string scene : {"BattleScene", "CoopScene", "MirrorScene", "DungeonScene"})
    AddTemplate("scenes/" + scene,
                "<Object component=\"" + scene +
                    "\"><Canvas ref=\"canvas\"><Object name=\"Popups\"/></Canvas></Object>");
  Application::current->deviceId = deviceId;
  AuthManager::instance().preloadsPictures = false;
  Stage& stage = World::Current().GetStage();
  auto& session = stage.ActiveScene().AddChild("Session").Add<OnlineManager>();
  session.resetScene = "MainScene";
  stage.LoadScene(session.resetScene);
  return session;
}

}  // namespace Viza
