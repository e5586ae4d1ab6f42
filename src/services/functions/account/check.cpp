#include "records/functions/account.h"
#include "services/functions/account/login_record.h"

namespace Viza::Functions {
namespace {

VersionCheckReply Handle(FunctionCall& call, const Check&) {
  auto login = call.account.Read<LoginRecord>(kLoginRecordKey);
  const bool hasNews = std::exchange(login.hasNews, false);
  call.account.Write(kLoginRecordKey, login);
  return {hasNews};
}
REGISTER_SERVER_FUNCTION(Check)

}  // namespace
}  // namespace Viza::Functions
