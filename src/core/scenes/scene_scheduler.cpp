/*
 * New actions wait in waitQueue, and Flush sorts them into taskList after the due ones have run.
 * An action that schedules another for a past time therefore can't keep the loop in RunDueTasks
 * going.
 */
#include "core/scenes/scene_scheduler.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(SceneScheduler);

void SceneScheduler::Schedule(std::int32_t time, std::function<void()> action) {
  waitQueue.push_back({time, std::move(action)});
}

void SceneScheduler::OnFrame() {
  try {
    if (++frameCount > UpdatePerCount) {
      frameCount = 0;
      RunDueTasks();
    }
  } catch (...) {
    Flush();  // adds new tasks; the remaining due tasks run at the next check
    throw;
  }
  Flush();
}

void SceneScheduler::RunDueTasks() {
  const std::int32_t now = World::Current().GetClock().UnixSeconds();
  while (!taskList.empty() && taskList.front().TimeStamp <= now) {
    // The task leaves the list before it runs. If the action throws, it isn't run again, and if it
    // clears the list, the running function still exists.
    const SceneTask due = std::move(taskList.front());
    taskList.pop_front();
    due.TaskAction();
  }
}

void SceneScheduler::Flush() {
  for (SceneTask& task : std::exchange(waitQueue, {})) {
    const auto later = [&](const SceneTask& other) { return other.TimeStamp >= task.TimeStamp; };
    taskList.insert(std::find_if(taskList.begin(), taskList.end(), later), std::move(task));
  }
}

void SceneScheduler::OnDestroyed() {
  taskList.clear();
  waitQueue.clear();
}

}  // namespace Viza
