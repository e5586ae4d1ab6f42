#pragma once
#include <string>
#include <string_view>

#include "engine/json.h"
#include "engine/log.h"
#include "online/accounts/account_calls.h"

namespace Viza::PlayerDataGetter {

/// A record of the account's data; a new one when it is missing or cannot be read. Only a caller to whom
/// that matters asks whether it was read.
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
