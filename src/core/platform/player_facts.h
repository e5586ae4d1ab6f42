#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/world.h"

namespace Viza {

/// Data about the player for analytics, the support desk and reminders. The defaults are for a player who
/// hasn't signed in.
struct PlayerFacts {
  std::optional<std::string> playFabId;
  // The player's account at a sign-in provider: a name and the id, such as "Facebook\n1234". Without such an
  // account, only the id of the device. Don't log that one, because it is sufficient to sign in.
  std::string signInId;

  bool hasPlayerRecord = false;
  std::optional<std::string> nickname = "";
  std::int32_t tier = 0, trophy = 0, winStreak = 0, coins = 0, diamonds = 0, ruby = 0, criticalDamage = 0;
  bool wantsReminders = true;
  bool hasClaimableMainQuest = false;  // the quest is done, but its reward isn't claimed
  std::int32_t coopAdmission = 0, coopTicketsRefreshAt = 0;

  /// Set by PlayerData. Called whenever the data is needed.
  static inline const PerWorld<std::function<PlayerFacts()>> read;
  static PlayerFacts Now() { return read.Get() ? read.Get()() : PlayerFacts(); }
};

}  // namespace Viza
