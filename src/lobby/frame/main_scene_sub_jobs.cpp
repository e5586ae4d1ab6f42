#include "lobby/frame/main_scene_sub_jobs.h"

#include "engine/format.h"
#include "engine/log.h"
#include "lobby/frame/main_scene.h"
#include "player/lobby/event_mode_checker.h"

namespace Viza {

MainSceneSubJobs::MainSceneSubJobs(const MainScene& scene) : SceneSubJobs(scene) {}

void MainSceneSubJobs::AddSubJobs(bool) { AddCheckEventMode(); }

void MainSceneSubJobs::AddCheckEventMode() { Add(SubJob{"checkEventMode", CheckEventMode()}); }

Routine MainSceneSubJobs::CheckEventMode() {
  EventModeChecker checker;
  co_await checker.Check(true);
  Log("[event_mode] checked");
}

}  // namespace Viza
