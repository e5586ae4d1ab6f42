#include "records/functions/account.h"
#include "services/functions/server_functions.h"
#include "services/served_title_data.h"

namespace Viza::Functions {
namespace {

TitleDataReply Handle(FunctionCall& call, const GetTitleData& request) {
  TitleDataReply reply{.hashCode = call.titleData.GetHashCode()};
  if (request.hashCode == reply.hashCode) return reply;
  reply.data.emplace();
  for (const auto& [key, text] : call.titleData.GetTexts()) (*reply.data)[key] = text;
  return reply;
}
REGISTER_SERVER_FUNCTION(GetTitleData)

}  // namespace
}  // namespace Viza::Functions
