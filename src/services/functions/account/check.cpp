#include "services/functions/account/login_record.h"

namespace Viza {
namespace {

/// Tells the client once when its records are out of date.
JsonObject Check(FunctionCall& call, const NoParameters&) {
  auto login = call.account.Read<LoginRecord>(kLoginRecord);
  JsonObject reply;
  reply.Add("needUpdate", login.hasNews);
  login.hasNews = false;
  call.account.Write(kLoginRecord, login);
  return reply;
}
SERVER_FUNCTION(check, Check)

}  // namespace
}  // namespace Viza
