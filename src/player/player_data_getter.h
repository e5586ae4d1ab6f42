#pragma once
#include <string>
#include <string_view>

#include "engine/json.h"
#include "engine/log.h"
#include "online/accounts/account_calls.h"

namespace Viza::PlayerDataGetter {

/// Reads a record of the account's data. Returns a default one if the record is missing or can't be parsed;
/// `wasRead` is false then.
template <class Record>
Record GetSafely(const UserDataMap& userData, std::string_view key, bool* wasRead = nullptr) {
  if (wasRead) *wasRead = false;
  const UserDataRecord* record = userData.Find(std::string(key));
  if (!record) return {};
  std::string problem;
  std::optional<Record> value = ReadJson<Record>(record->Value, &problem);
  if (!value) {
    Log(std::string(key) + " data mismatch: [json] - " + problem);
    return {};
  }
  if (wasRead) *wasRead = true;
  return std::move(*value);
}

}  // namespace Viza::PlayerDataGetter
