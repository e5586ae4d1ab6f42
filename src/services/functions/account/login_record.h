#pragma once
#include "services/functions/server_functions.h"

namespace Viza {

/// What the services remember of a player's visits.
struct LoginRecord {
  int lastLogin = 0;     // Unix seconds
  bool hasNews = false;  // records have changed since the client read them
};
BOOST_DESCRIBE_STRUCT(LoginRecord, (), (lastLogin, hasNews))

inline constexpr std::string_view kLoginRecord = ".login";

}  // namespace Viza
