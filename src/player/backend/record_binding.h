#pragma once
#include <functional>
#include <optional>

#include "player/backend/call.h"
#include "player/player_data.h"

namespace Viza {

/// Where to find a record that the server may replace: `news` and `hasChanged` in the server's replies,
/// `held` in PlayerData. `raise` raises the record's event.
template <class News, class Record>
struct RecordBinding {
  std::optional<Record> News::*news;
  bool News::*hasChanged;
  std::optional<Record> PlayerDataRecords::*held;
  std::function<void()> raise;
};

/// Returns a handler that stores the record of a reply, and calls `raise` if the record has changed. The
/// server reports each change only once, and that reply may have been lost. So the handler also compares the
/// record with the stored one.
template <class News, class Record>
std::function<void(const News&)> Keep(const RecordBinding<News, Record>& record,
                                      std::function<void(bool hasChanged)> onKept) {
  return [record, onKept = std::move(onKept)](const News& reply) {
    std::optional<Record>& held = PlayerData::instance().*record.held;
    const bool isAnother = reply.*record.hasChanged || WriteJson(held) != WriteJson(reply.*record.news);
    held = reply.*record.news;
    if (isAnother) record.raise();
    Run(onKept, reply.*record.hasChanged);
  };
}

/// Requests the current record from the server.
template <class Function, class Record>
void Check(const Function& function, const RecordBinding<typename Function::Reply, Record>& record,
           std::function<void(bool hasChanged)> onCheck, ErrorAction onError,
           std::function<void()> onFinished = {}) {
  Call(function, Keep(record, std::move(onCheck)), std::move(onError), std::move(onFinished));
}
/// Requests a new record early, which may cost something.
template <class Function, class Record>
void Renew(const Function& function, const RecordBinding<typename Function::Reply, Record>& record,
           std::function<void(bool hasChanged)> onRenewed, ErrorAction onError,
           std::function<void()> onFinished = {}) {
  Trade(function, Keep(record, std::move(onRenewed)), std::move(onError), std::move(onFinished));
}

}  // namespace Viza
