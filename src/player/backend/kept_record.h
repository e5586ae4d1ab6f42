#pragma once
#include <functional>
#include <optional>

#include "player/backend/call.h"
#include "player/player_data.h"

namespace Viza {

/// Where one of the player's records is in a reply and where in the player's data, and who hears that it is
/// another.
template <class News, class Record>
struct KeptRecord {
  std::optional<Record> News::*news;
  bool News::*hasChanged;
  std::optional<Record> PlayerDataRecords::*held;
  std::function<void()> raise;
};

/// Asks the server whether a record is still good. What comes replaces the player's, changed or not.
template <class Function, class Record>
void Check(const Function& function, const KeptRecord<typename Function::Reply, Record>& record,
           std::function<void(bool hasChanged)> onCheck, ErrorAction onError,
           std::function<void()> onFinished = {}) {
  Call(
      function,
      [record, onCheck = std::move(onCheck)](const auto& reply) {
        PlayerData::instance().*record.held = reply.*record.news;
        if (reply.*record.hasChanged) record.raise();
        Run(onCheck, reply.*record.hasChanged);
      },
      std::move(onError), std::move(onFinished));
}

}  // namespace Viza
