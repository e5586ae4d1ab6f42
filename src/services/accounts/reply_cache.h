#pragma once
#include <functional>

#include "engine/json_value.h"
#include "online/service_transport.h"
#include "services/database.h"

namespace Viza {

struct Caller;

/// Remembers for some minutes the replies to calls that have changed something. If a client repeats a call
/// because the reply was lost, it gets the same reply again.
class ReplyCache {
 public:
  explicit ReplyCache(Database& database);

  /// Returns the remembered reply, or the result of `handle`. Call it within the transaction that does the
  /// work.
  JsonValue HandleOnce(const Caller& caller, const ServiceRequest& request,
                       const std::function<JsonValue()>& handle);

 private:
  Database& m_database;
};

}  // namespace Viza
