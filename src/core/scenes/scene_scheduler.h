#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <list>

#include "engine/component_type.h"

namespace Viza {

/// Runs actions at wall-clock times for as long as its scene lives. Reads the clock on every 31st frame only.
class SceneScheduler : public Component {
 public:
  /// A time already past runs at the next check.
  void Schedule(std::int32_t time, std::function<void()> action);
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  struct SceneTask {
    std::int32_t TimeStamp;
    std::function<void()> TaskAction;
  };
  void RunDue();
  void Flush();

  static constexpr int UpdatePerCount = 30;
  std::list<SceneTask> taskList;  // by time; of equal times the latest first
  std::deque<SceneTask> waitQueue;
  int frameCount = 0;
  COMPONENT(SceneScheduler, Component)
};

}  // namespace Viza
