#pragma once
#include <functional>

#include "player/backend/play_fab_communicator.h"

namespace Viza {

/// The current world's player has paid for a mirror game. Without that he gets no place in one.
inline void HaveMirrorTicket(std::function<void()> done) {
  const auto write = [](std::string key, std::string value, std::function<void()> then) {
    JsonObject record;
    record.Add("key", std::move(key));
    record.Add("value", std::move(value));
    PlayFabCommunicator::ExecuteCloudScript({"testWrite"}, std::move(record),
                                            [then = std::move(then)](const auto&) { then(); }, {});
  };
  write("player", "{}", [] {});
  write(".mirror_ticket", "true", std::move(done));
}

}  // namespace Viza
