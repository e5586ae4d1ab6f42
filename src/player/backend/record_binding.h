#pragma once
#include <functional>
#include <optional>

#include "player/backend/call_server_function.h"
#include "player/player_data.h"

namespace Viza {

/// Where to find a record that the server may replace: `recordInReply` and `changedInReply` in the server's
/// replies, `stored` in PlayerData. `raiseChanged` raises the record's event.
template <class News, class Record>
struct RecordBinding {
  std::optional<Record> News::* recordInReply;
  bool News::* changedInReply;
  std::optional<Record> PlayerDataRecords::* stored;
  std::function<void()> raiseChanged;
};

/// Returns a handler that stores the record of a reply, calls `raiseChanged` if the record has changed, and
/// then `onStored`. The server reports each change only once, and that reply may have been lost. So the
/// handler also compares the record with the stored one.
template <class News, class Record>
std::function<void(const News&)> MakeRecordHandler(const RecordBinding<News, Record>& record,
                                                   std::function<void(bool hasChanged)> onStored) {
  return [record, onStored = std::move(onStored)](const News& reply) {
    std::optional<Record>& stored = PlayerData::instance().*record.stored;
    const bool hasRecordChanged =
        reply.*record.changedInReply || WriteJson(stored) != WriteJson(reply.*record.recordInReply);
    stored = reply.*record.recordInReply;
    if (hasRecordChanged) record.raiseChanged();
    Run(onStored, hasRecordChanged);
  };
}

/// Requests the current record from the server.
template <class Function, class Record>
void RequestRecord(const Function& function, const RecordBinding<typename Function::Reply, Record>& record,
                   std::function<void(bool hasChanged)> onCheck, ErrorAction onError,
                   std::function<void()> onFinished = {}) {
  Call(function, MakeRecordHandler(record, std::move(onCheck)), std::move(onError), std::move(onFinished));
}
/// Requests a new record early, which may cost something.
template <class Function, class Record>
void RenewRecord(const Function& function, const RecordBinding<typename Function::Reply, Record>& record,
                 std::function<void(bool hasChanged)> onRenewed, ErrorAction onError,
                 std::function<void()> onFinished = {}) {
  CallTransaction(function, MakeRecordHandler(record, std::move(onRenewed)), std::move(onError),
                  std::move(onFinished));
}

}  // namespace Viza
