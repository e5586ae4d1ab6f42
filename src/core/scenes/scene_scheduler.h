#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <list>

#include "engine/component_type.h"

namespace Viza {

/// Runs actions at given Unix times while its scene exists. It only checks the clock in every 31st frame.
class SceneScheduler : public Component {
 public:
  /// If the time has already passed, the action runs at one of the next two checks.
  void Schedule(std::int32_t time, std::function<void()> action);
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  struct SceneTask {
    std::int32_t TimeStamp;
    std::function<void()> TaskAction;
  };
  void RunDueTasks();
  void Flush();

  static constexpr int UpdatePerCount = 30;
  std::list<SceneTask> taskList;  // sorted by time; of equal times the latest addition comes first
  std::deque<SceneTask> waitQueue;
  int frameCount = 0;
  COMPONENT(SceneScheduler, Component)
};

}  // namespace Viza
