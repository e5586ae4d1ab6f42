#include "services/functions/server_functions.h"

namespace Viza {
namespace {

struct WrittenRecord {
  std::string key;
  std::string value;
};
BOOST_DESCRIBE_STRUCT(WrittenRecord, (), (key, value))

JsonObject Write(FunctionCall& call, const WrittenRecord& record) {
  call.account.WriteText(record.key, record.value);
  return {};
}
SERVER_FUNCTION(testWrite, Write)

}  // namespace
}  // namespace Viza
