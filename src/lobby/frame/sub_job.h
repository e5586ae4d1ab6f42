#pragma once
#include <cstdint>
#include <string>

#include "engine/routine.h"

namespace Viza {

/// Something that the lobby does once the player is idle. Jobs of one name are the same job.
struct SubJob {
  std::string Identifier;
  Engine::Routine Routine;
};

/// One whose time is still to come.
struct ScheduledSubJob : SubJob {
  ScheduledSubJob(std::string identifier, Engine::Routine routine, std::int64_t tick);
  void UpdateTick(std::int64_t tick);
  std::int64_t Tick = 0;  // UTC; due once it is past
};

}  // namespace Viza
