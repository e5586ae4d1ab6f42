#include "services/functions/server_functions.h"

namespace Viza {
namespace {

struct TestWrite {
  std::string key;
  std::string value;
  SERVER_CALL(TestWrite, Functions::NoReply, key, value)
};

Functions::NoReply Answer(FunctionCall& call, const TestWrite& record) {
  call.account.WriteText(record.key, record.value);
  return {};
}
ANSWERS(TestWrite)

}  // namespace
}  // namespace Viza
