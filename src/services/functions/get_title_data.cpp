#include "records/functions/account.h"
#include "services/functions/server_functions.h"
#include "services/served_title_data.h"

namespace Viza::Functions {
namespace {

TitleDataReply Handle(FunctionCall& call, const GetTitleData& request) {
  TitleDataReply news{.hashCode = call.titleData.GetHashCode()};
  if (request.hashCode == news.hashCode) return news;
  news.data.emplace();
  for (const auto& [key, text] : call.titleData.GetTexts()) (*news.data)[key] = text;
  return news;
}
REGISTER_SERVER_FUNCTION(GetTitleData)

}  // namespace
}  // namespace Viza::Functions
