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

/// What comes replaces the player's record, changed or not. To whoever has missed an answer it is another,
/// though the services have told of it before.
template <class News, class Record>
std::function<void(const News&)> Keep(const KeptRecord<News, Record>& record,
                                      std::function<void(bool hasChanged)> onKept) {
  return [record, onKept = std::move(onKept)](const News& reply) {
    std::optional<Record>& held = PlayerData::instance().*record.held;
    const bool isAnother = reply.*record.hasChanged || WriteJson(held) != WriteJson(reply.*record.news);
    held = reply.*record.news;
    if (isAnother) record.raise();
    Run(onKept, reply.*record.hasChanged);
  };
}

/// Asks the server whether a record is still good.
template <class Function, class Record>
void Check(const Function& function, const KeptRecord<typename Function::Reply, Record>& record,
           std::function<void(bool hasChanged)> onCheck, ErrorAction onError,
           std::function<void()> onFinished = {}) {
  Call(function, Keep(record, std::move(onCheck)), std::move(onError), std::move(onFinished));
}
/// Pays for another one.
template <class Function, class Record>
void Renew(const Function& function, const KeptRecord<typename Function::Reply, Record>& record,
           std::function<void(bool hasChanged)> onRenewed, ErrorAction onError,
           std::function<void()> onFinished = {}) {
  Trade(function, Keep(record, std::move(onRenewed)), std::move(onError), std::move(onFinished));
}

}  // namespace Viza
