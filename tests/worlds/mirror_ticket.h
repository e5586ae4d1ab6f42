#pragma once
#include <functional>
#include <string>

#include "player/backend/play_fab_communicator.h"
#include "worlds/games_to_open.h"

namespace Viza {

/// Gives the current world's player what the server requires for a mirror game: enough played games and a
/// paid ticket.
inline void HaveMirrorTicket(std::function<void()> done,
                             int gamesPlayed = GamesToOpen(SealedContentsTypes::QuorinModeClassic)) {
  const auto write = [](std::string key, std::string value, std::function<void()> then) {
    JsonObject record;
    record.Add("key", std::move(key));
    record.Add("value", std::move(value));
    PlayFabCommunicator::ExecuteCloudScript({"testWrite"}, std::move(record),
                                            [then = std::move(then)](const auto&) { then(); }, {});
  };
  write("player", "{}", [] {});
  write("gameProgress", R"({"progress":{"GamePlayed":)" + std::to_string(gamesPlayed) + "}}", [] {});
  write(".mirror_ticket", "true", std::move(done));
}

}  // namespace Viza
