#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/draw/camera.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/ui/input.h"
#include "engine/world.h"

namespace Engine {

/// A world whose clock the test drives. An error that it logs fails the test, unless the test takes it
/// out of `errors`.
class OneWorld : public ::testing::Test {
 protected:
  explicit OneWorld(WorldSettings settings = {.dataFolder = {}, .virtualUtc = 1'700'000'000})
      : world(std::move(settings)), m_scope(world) {
    SetLogSink([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) errors.emplace_back(line);
    });
  }
  void TearDown() override { EXPECT_EQ(errors, std::vector<std::string>()); }

  /// Runs frames that are each one fixed step long.
  void Frames(int count = 1) {
    for (int i = 0; i < count; ++i) world.RunFrame(0.02f);
  }
  /// Clicks with the mouse, at a point of the window or on an object.
  void Tap(Vec2 screen) {
    NextInput().MouseDown(screen);
    Frames();
    NextInput().MouseUp(screen);
    Frames();
  }
  void Tap(const SceneObject& object) { Tap(Camera::Main().WorldToScreen(object.WorldPosition())); }
  SceneObject& NewObject(std::string_view name) { return world.GetStage().ActiveScene().AddChild(name); }

  World world;
  std::vector<std::string> errors;

 private:
  World::Scope m_scope;
};

}  // namespace Engine
