#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/world.h"

namespace Viza {

/// What analytics, the support desk and reminders tell about the player. The defaults stand for a player who
/// has not signed in and has no record.
struct PlayerFacts {
  std::optional<std::string> playFabId;
  std::string accountId;  // as the player knows it: the service's name, a line break, the id there

  bool hasRecord = false;
  std::optional<std::string> nickname = "";
  std::int32_t tier = 0, trophy = 0, winStreak = 0, coins = 0, diamonds = 0, ruby = 0, criticalDamage = 0;
  bool wantsReminders = true;
  bool hasReachedMainQuest = false;  // its reward waits
  std::int32_t coopAdmission = 0, coopTicketsRefreshAt = 0;

  /// Set by those who keep the player's record; asked whenever the facts are needed.
  static inline const PerWorld<std::function<PlayerFacts()>> read;
  static PlayerFacts Now() { return read.Get() ? read.Get()() : PlayerFacts(); }
};

}  // namespace Viza
