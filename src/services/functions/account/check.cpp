#include "records/functions/account.h"
#include "services/functions/account/login_record.h"

namespace Viza::Functions {
namespace {

NeededUpdate Answer(FunctionCall& call, const Check&) {
  auto login = call.account.Read<LoginRecord>(kLoginRecord);
  const bool hasNews = std::exchange(login.hasNews, false);
  call.account.Write(kLoginRecord, login);
  return {hasNews};
}
ANSWERS(Check)

}  // namespace
}  // namespace Viza::Functions
