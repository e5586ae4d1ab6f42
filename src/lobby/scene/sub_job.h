#pragma once
#include <cstdint>
#include <string>

#include "engine/routine.h"

namespace Viza {

/// A job that runs when the player is idle. A job isn't queued again while another one with its name is
/// waiting.
struct SubJob {
  std::string Identifier;
  Engine::Routine Routine;
};

/// A job that is queued at a given time.
struct ScheduledSubJob : SubJob {
  ScheduledSubJob(std::string identifier, Engine::Routine routine, std::int64_t tick);
  void UpdateTick(std::int64_t tick);
  std::int64_t Tick = 0;  // the job is due after this time, in UTC ticks
};

}  // namespace Viza
