#include "lobby/frame/scene_sub_jobs.h"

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
  Routine Note(std::string name) {
    done += name;
    co_return;
  }
  Routine Fail() {
    throw std::runtime_error("no such thing");
    co_return;
  }
  static std::int64_t In(int seconds) {
    return World::Current().GetClock().UtcTicks() + seconds * Clock::kTicksPerSecond;
  }
  Host host;
  SceneSubJobs jobs{host};
  std::string done;
};

TEST_F(SubJobs, RunInOrderWhileThePlayerIsIdle) {
  host.idle = false;
  for (const char* name : {"a", "b", "a", "c"}) jobs.Add(SubJob{name, Note(name)});
  Scene().Start(jobs.Execute());
  Frames(5);
  EXPECT_EQ(done, "");
  host.idle = true;
  Frames(5);
  EXPECT_EQ(done, "abc") << "a job that is already waiting must not be added again";
}

TEST_F(SubJobs, WaitWhileThePlayerDragsOrTypes) {
  auto& field = Scene().Object().AddChild("Field").Add<TextField>();
  NextInput().MouseDown({1, 1});
  Frames();
  jobs.Add(SubJob{"a", Note("a")});
  Scene().Start(jobs.Execute());
  Frames(5);
  EXPECT_EQ(done, "");
  NextInput().MouseUp({1, 1});
  field.Edit();
  Frames(5);
  EXPECT_EQ(done, "");
  field.EndEdit();
  Frames(5);
  EXPECT_EQ(done, "a");
}

TEST_F(SubJobs, GoOnAfterOneThatFails) {
  jobs.Add(SubJob{"broken", Fail()});
  jobs.Add(SubJob{"a", Note("a")});
  Scene().Start(jobs.Execute());
  Frames(5);
  EXPECT_EQ(done, "a");
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

TEST_F(SubJobs, WaitForTheirTime) {
  jobs.Add(ScheduledSubJob("past", Note("past"), In(-1)));
  jobs.Add(ScheduledSubJob("a", Note("a"), In(1)));
  jobs.Add(ScheduledSubJob("a", Note("later"), In(2)));
  Scene().Start(jobs.Execute());
  Frames(75);
  EXPECT_EQ(done, "") << "the second call should have moved the job to a later time";
  Frames(30);
  EXPECT_EQ(done, "a");
}

}  // namespace
}  // namespace Viza
