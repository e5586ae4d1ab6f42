#pragma once
#include "lobby/frame/scene_sub_jobs.h"

namespace Viza {

class MainScene;

/// What the lobby has to do and to tell by itself after its start or after a game.
class MainSceneSubJobs : public SceneSubJobs {
 public:
  explicit MainSceneSubJobs(const MainScene& scene);
  /// `triggered`: a guide has begun, so that nothing else greets the player.
  void AddSubJobs(bool triggered);

 private:
  void AddCheckEventMode();
  static Routine CheckEventMode();
};

}  // namespace Viza
