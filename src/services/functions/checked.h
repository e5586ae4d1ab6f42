#pragma once
#include <string_view>

#include "engine/json.h"

namespace Viza {

/// A record that is made anew from time to time, brought up to date.
template <class Record>
struct Checked {
  Record record;
  bool isNew = false;

  /// The reply that the client takes it from.
  JsonObject Reply(std::string_view key, std::string_view flag = "refreshed") const {
    JsonObject reply;
    reply.Add(std::string(key), ToJson(record));
    reply.Add(std::string(flag), isNew);
    return reply;
  }
};

}  // namespace Viza
