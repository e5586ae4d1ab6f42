#pragma once
#include "engine/clock.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/progress.h"
#include "rules/constants/bots.h"
#include "rules/time_helper.h"
#include "services/one_player.h"

namespace Viza {

/// A player who claims rewards and buys things. A test can first give them money or progress, or let time
/// pass.
class ServerFunctionsFixture : public OnePlayer {
 protected:
  using OnePlayer::OnePlayer;

  /// Calls a server function and stores its reply in `reply`. Returns whether the call succeeded.
  bool TryCall(const std::string& function, const std::string& parameters = "{}") {
    reply = Call(function, parameters);
    return reply.Get<bool>("success");
  }
  std::string GetErrorDetails() { return reply.Get<std::string>("errorDetails"); }

  void GrantReward(RewardType type, int amount) {
    Call("testGrant", WriteJson(MailReward{.type = type, .amount = amount}));
  }
  void AddProgress(ProgressType type, std::int64_t amount) {
    auto progress = Read<PlayerGameProgress>("gameProgress");
    progress.AddProgress(type, amount);
    Write(PlayerDataKey::gameProgress, progress);
  }
  /// Replaces the player's whole record, which also clears the name and the number of victories.
  void SetMaxTrophies(int trophies) {
    Write(PlayerDataKey::player, PlayerData_Player{.max_battle_trophy = trophies});
  }
  void Wait(std::int64_t seconds) {
    now += seconds;
    world.GetClock().SetUnixSeconds(now);
    SignIn("one");  // signs in again, because sessions end after some days
  }
  void WaitForMidnight() { Wait(TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()) - now); }

  /// Reports the result of a game to the server, as the room service does: the player has won against a bot,
  /// or played with one. `game` is the mode in a room's name, such as "GB" for a duel. `reported` adds values
  /// to the result.
  void EndGame(const std::string& user, const std::string& game, int seconds,
               const RoomTable& reported = {}) {
    const std::string bot(Constants::botUserIds[0]),
        room = "kr-1-" + game + "-" + std::to_string(++m_gameCount);
    const int milliseconds = seconds * 1'000;
    RoomResult roomResult{.room = room,
                          .game = RoomName::Parse(room),
                          .winner = {.user = user, .playedMilliseconds = milliseconds},
                          .loser = {.user = bot, .playedMilliseconds = milliseconds},
                          .isAdmittedByLoser = true,
                          .roomMilliseconds = milliseconds,
                          .battleMilliseconds = milliseconds,
                          .values = {{"winner", user}, {"loser", bot}, {"wave", 12}, {"duration", seconds}}};
    for (const auto& [name, value] : reported.entries) roomResult.values.Set(name, value);
    services.MakeRoomServiceHost([this] { return now; })->SaveResult(roomResult);
  }

  /// Returns the account data that the client reads.
  std::string ReadAllData() { return WriteJson(GetAccountInfo()); }

  JsonObject reply;

 private:
  int m_gameCount = 0;
};

/// Returns the parameters of a call as JSON: `others`, then `value` under `name`.
inline std::string MakeParameters(const std::string& name, int value, const std::string& others = "") {
  return "{" + others + "\"" + name + "\":" + std::to_string(value) + "}";
}

}  // namespace Viza
