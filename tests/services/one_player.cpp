#include "services/functions/server_functions.h"

namespace Viza {
namespace {

struct TestWrite {
  std::string key;
  std::string value;
  SERVER_CALL(TestWrite, Functions::EmptyReply, key, value)
};

Functions::EmptyReply Handle(FunctionCall& call, const TestWrite& record) {
  call.account.WriteText(record.key, record.value);
  return {};
}
REGISTER_SERVER_FUNCTION(TestWrite)

}  // namespace
}  // namespace Viza
