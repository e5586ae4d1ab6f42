#pragma once
#include "engine/clock.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/progress.h"
#include "rules/time_helper.h"
#include "services/one_player.h"

namespace Viza {

/// A player who claims and buys, and whom a test makes rich, able or patient first.
class Customer : public OnePlayer {
 protected:
  using OnePlayer::OnePlayer;

  /// Calls a function and keeps its reply; whether it was accepted.
  bool Try(const std::string& function, const std::string& parameters = "{}") {
    reply = Call(function, parameters);
    return reply.Get<bool>("success");
  }
  std::string Refusal() { return reply.Get<std::string>("errorDetails"); }

  void Earn(RewardType type, int amount) {
    Call("testGrant", WriteJson(MailReward{.type = type, .amount = amount}));
  }
  void Count(ProgressType type, std::int64_t amount) {
    auto progress = Read<PlayerGameProgress>("gameProgress");
    progress.AddProgress(type, amount);
    Write(PlayerDataKey::gameProgress, progress);
  }
  void HaveTrophies(int trophies) {
    Write(PlayerDataKey::player, PlayerData_Player{.max_battle_trophy = trophies});
  }
  void Wait(std::int64_t seconds) {
    now += seconds;
    world.GetClock().SetUnixSeconds(now);
    SignIn("one");  // sessions end after some days
  }
  void WaitForMidnight() { Wait(TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()) - now); }

  /// All that the client can see of the account.
  std::string Everything() { return WriteJson(Info()); }

  JsonObject reply;
};

/// The parameters of a call with one number.
inline std::string Number(const std::string& name, int value, const std::string& others = "") {
  return "{" + others + "\"" + name + "\":" + std::to_string(value) + "}";
}

}  // namespace Viza
