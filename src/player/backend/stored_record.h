#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "engine/json.h"
#include "player/backend/callbacks.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"

namespace Viza {

/// Nothing when the reply has no such record, or one that cannot be read.
template <class Record>
std::optional<Record> RecordIn(const JsonObject& reply, std::string_view key) {
  return reply.Get<std::optional<Record>>(key);
}

/// Where a reply keeps one of the player's records, and who hears that it is another.
template <class Record>
struct StoredRecord {
  std::string_view flag;  // whether it has changed
  std::string_view key;
  std::optional<Record> PlayerDataRecords::*record;
  std::function<void()> raise;
};

/// Asks the server whether a record is still good. What comes replaces the player's, changed or not.
template <class Record>
void Check(const ServerFunctionName& function, StoredRecord<Record> stored,
           std::function<void(bool hasChanged)> onCheck, ErrorAction onError,
           std::function<void()> onFinished = {}) {
  PlayFabCommunicator::ExecuteCloudScript(
      function, {},
      [stored = std::move(stored), onCheck = std::move(onCheck)](const JsonObject& reply) {
        PlayerData::instance().*stored.record = RecordIn<Record>(reply, stored.key);
        const bool hasChanged = reply.Get<bool>(stored.flag);
        if (hasChanged) stored.raise();
        Run(onCheck, hasChanged);
      },
      std::move(onError), std::move(onFinished));
}

}  // namespace Viza
