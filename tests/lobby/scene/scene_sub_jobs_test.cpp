/*
 * Checks when queued jobs run: in order, while the host is idle and the player neither drags nor
 * types, and not before their scheduled time. Each test fills the queue, starts Execute as a
 * routine of the scene and runs frames. The jobs append their names to one string, which shows
 * what ran and in which order.
 */
#include "lobby/scene/scene_sub_jobs.h"

#include "engine/ui/input.h"
#include "engine/ui/text_field.h"
#include "fixtures/one_scene.h"

namespace Viza {
namespace {

class SubJobs : public OneScene {
 protected:
  struct Host : BaseScene {
    bool IsIdle() const override { return idle; }
    bool idle = true;
  };
  // Takes the name by value, because the coroutine may run after the caller's string is gone.
  Routine RecordingJob(std::string name) {
    finishedJobs += name;
    co_return;
  }
  Routine FailingJob() {
    throw std::runtime_error("no such thing");
    // Never reached, but it makes this function a coroutine, so the exception arises inside the
    // routine and not at the call.
    co_return;
  }
  static std::int64_t UtcTicksFromNow(int seconds) {
    return World::Current().GetClock().UtcTicks() + seconds * Clock::kTicksPerSecond;
  }
  Host host;
  SceneSubJobs jobs{host};
  std::string finishedJobs;
};

TEST_F(SubJobs, RunInOrderWhileThePlayerIsIdle) {
  host.idle = false;
  for (const char* name : {"a", "b", "a", "c"}) jobs.Add(SubJob{name, RecordingJob(name)});
  Scene().StartRoutine(jobs.Execute());
  RunFrames(5);
  EXPECT_EQ(finishedJobs, "");
  host.idle = true;
  RunFrames(5);
  EXPECT_EQ(finishedJobs, "abc") << "a job that is already waiting must not be added again";
}

TEST_F(SubJobs, WaitWhileThePlayerDragsOrTypes) {
  auto& field = Scene().Object().AddChild("Field").Add<TextField>();
  NextInput().MouseDown({1, 1});
  RunFrames();
  jobs.Add(SubJob{"a", RecordingJob("a")});
  Scene().StartRoutine(jobs.Execute());
  RunFrames(5);
  EXPECT_EQ(finishedJobs, "");
  NextInput().MouseUp({1, 1});
  // Editing begins before a frame has seen the release, so there is no gap in which the job could
  // run.
  field.BeginEdit();
  RunFrames(5);
  EXPECT_EQ(finishedJobs, "");
  field.EndEdit();
  RunFrames(5);
  EXPECT_EQ(finishedJobs, "a");
}

TEST_F(SubJobs, ContinueAfterAFailedJob) {
  jobs.Add(SubJob{"broken", FailingJob()});
  jobs.Add(SubJob{"a", RecordingJob("a")});
  Scene().StartRoutine(jobs.Execute());
  RunFrames(5);
  EXPECT_EQ(finishedJobs, "a");
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

TEST_F(SubJobs, WaitForTheirScheduledTime) {
  jobs.Add(ScheduledSubJob("past", RecordingJob("past"), UtcTicksFromNow(-1)));
  jobs.Add(ScheduledSubJob("a", RecordingJob("a"), UtcTicksFromNow(1)));
  // The same name changes the time of the waiting job but not its routine, so "a" is recorded in
  // the end and not "later".
  jobs.Add(ScheduledSubJob("a", RecordingJob("later"), UtcTicksFromNow(2)));
  Scene().StartRoutine(jobs.Execute());
  RunFrames(75);
  EXPECT_EQ(finishedJobs, "") << "the second call should have moved the job to a later time";
  RunFrames(30);
  EXPECT_EQ(finishedJobs, "a");
}

}  // namespace
}  // namespace Viza
