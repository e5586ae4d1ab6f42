#pragma once
#include <deque>
#include <vector>

#include "lobby/frame/sub_job.h"

namespace Viza {

class BaseScene;

/// What waits to be shown in a scene: one job after the other, and each only while no popup is open, no guide
/// runs and the player neither types nor touches anything, so that nothing talks to him in between.
class SceneSubJobs {
 public:
  explicit SceneSubJobs(const BaseScene& scene) : m_scene(scene) {}

  void Add(SubJob job);
  /// A time that has passed already is no time any more.
  void Add(ScheduledSubJob job);

  /// Runs as long as the scene.
  Routine Execute();

 protected:
  /// A job that has had to wait for an answer looks once more before it opens a window.
  bool IsPlayerFree() const;

 private:
  Routine ExecuteJob();
  void Schedule();

  const BaseScene& m_scene;
  std::deque<SubJob> jobs;
  std::vector<ScheduledSubJob> scheduledJobs;
};

}  // namespace Viza
