#pragma once
#include <functional>

#include "engine/json_value.h"
#include "online/service_transport.h"
#include "services/database.h"

namespace Viza {

struct Caller;

/// What signed-in players have been answered in the last minutes, as far as it has changed something: who
/// asks again, because nothing reached him, gets the same answer.
class GivenAnswers {
 public:
  explicit GivenAnswers(Database& database);

  /// Within the transaction that does the work.
  JsonValue Once(const Caller& caller, const ServiceRequest& request,
                 const std::function<JsonValue()>& answer);

 private:
  Database& m_database;
};

}  // namespace Viza
