#include "lobby/scene/scene_sub_jobs.h"

#include <algorithm>

#include "core/debug_extension.h"
#include "core/platform/crash_report_extensions.h"
#include "core/scenes/base_scene.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/ui/input.h"
#include "engine/ui/text_field.h"

namespace Viza {

using DebugExtension::LogSubjob;

static std::int64_t UtcTicks() { return World::Current().GetClock().UtcTicks(); }

ScheduledSubJob::ScheduledSubJob(std::string identifier, Engine::Routine routine, std::int64_t tick)
    : SubJob{std::move(identifier), std::move(routine)} {
  UpdateTick(tick);
}

void ScheduledSubJob::UpdateTick(std::int64_t tick) {
  if (UtcTicks() < tick) Tick = tick + 1;
}

void SceneSubJobs::Add(SubJob job) {
  if (std::ranges::count(jobs, job.Identifier, &SubJob::Identifier)) return LogSubjob("Already added Job");
  jobs.push_back(std::move(job));
}

void SceneSubJobs::Add(ScheduledSubJob job) {
  if (UtcTicks() >= job.Tick) return;
  const auto existingJob = std::ranges::find(scheduledJobs, job.Identifier, &ScheduledSubJob::Identifier);
  if (existingJob == scheduledJobs.end()) return scheduledJobs.push_back(std::move(job));
  existingJob->UpdateTick(job.Tick);
  LogSubjob("Updated Schedule.");
}

Routine SceneSubJobs::Execute() {
  while (true) {
    co_await ExecuteJob();
    co_await EndOfFrame{};
    Schedule();
  }
}

bool SceneSubJobs::IsPlayerIdle() const {
  return m_scene.IsIdle() && !TextField::EditedField() && !CurrentInput().IsTouched();
}

/// Waits until the player is idle, then runs the first job of the queue. If it fails, the later jobs still
/// run.
Routine SceneSubJobs::ExecuteJob() {
  if (jobs.empty()) co_return;
  LogSubjob(Format("jobs:{0}", jobs.size()));
  while (!IsPlayerIdle()) co_await NextFrame{};
  Schedule();  // adds the jobs that have become due meanwhile
  SubJob job = std::move(jobs.front());
  jobs.pop_front();
  LogSubjob("Start " + job.Identifier + ".");
  try {
    co_await std::move(job.Routine);
    LogSubjob(job.Identifier + " is done.");
  } catch (const std::exception& e) {
    LogError("[subjob] " + job.Identifier + " failed: " + e.what());
    CrashReportExtensions::LogException(e);
  }
}

void SceneSubJobs::Schedule() {
  const auto isWaiting = [now = UtcTicks()](const ScheduledSubJob& job) { return job.Tick >= now; };
  const auto due = std::ranges::stable_partition(scheduledJobs, isWaiting);
  for (ScheduledSubJob& job : due) Add(SubJob{std::move(job.Identifier), std::move(job.Routine)});
  scheduledJobs.erase(due.begin(), due.end());
}

}  // namespace Viza
