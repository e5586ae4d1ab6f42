#pragma once
#include <deque>
#include <vector>

#include "lobby/scene/sub_job.h"

namespace Viza {

class BaseScene;

/// Runs the jobs of a scene one after the other. Each job waits until IsPlayerIdle() returns true.
class SceneSubJobs {
 public:
  explicit SceneSubJobs(const BaseScene& scene) : m_scene(scene) {}

  void Add(SubJob job);
  /// Schedules the job, or changes the time of a scheduled job with the same name. Ignores a job whose time
  /// has passed.
  void Add(ScheduledSubJob job);

  /// Runs the jobs until the scene ends.
  Routine Execute();

 protected:
  bool HasJobs() const { return !jobs.empty(); }

 private:
  /// Whether the scene is idle, and the player neither types nor touches anything.
  bool IsPlayerIdle() const;
  Routine ExecuteJob();
  void Schedule();

  const BaseScene& m_scene;
  std::deque<SubJob> jobs;
  std::vector<ScheduledSubJob> scheduledJobs;
};

}  // namespace Viza
