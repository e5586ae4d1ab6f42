#include "services/functions/server_functions.h"
#include "services/served_title_data.h"

namespace Viza {
namespace {

struct Parameters {
  int hashCode = -1;  // of the copy that the client has
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (hashCode))

JsonObject GetTitleData(FunctionCall& call, const Parameters& parameters) {
  const std::int32_t hashCode = call.titleData.HashCode();
  JsonObject reply;
  reply.Add("hashCode", std::int64_t{hashCode});
  if (parameters.hashCode == hashCode) return reply;
  JsonObject data;
  for (const auto& [key, text] : call.titleData.Texts()) data.Add(key, text);
  reply.Add("data", std::move(data));
  return reply;
}
SERVER_FUNCTION(getTitleData, GetTitleData)

}  // namespace
}  // namespace Viza
