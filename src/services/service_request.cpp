#include "services/service_request.h"

#include <algorithm>
#include <ranges>

#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/read_number.h"

namespace Viza {

ServiceRequest ToServiceRequest(const WebRequest& request, std::string_view address) {
  const std::string path = request.address.substr(address.size());
  const std::size_t end = std::min(path.find('?'), path.size());
  ServiceRequest asked{PercentDecode(path.substr(0, end)), {}, request.body.value_or("")};
  if (end < path.size()) asked.query = path.substr(end + 1);
  for (const auto& [name, value] : request.headers) {
    if (name == kTicketHeader) asked.ticket = value;
    if (name == kContentHashHeader) asked.contentHash = ReadNumber<int>(value).value_or(0);
    if (name == kProtocolVersionHeader) asked.protocolVersion = ReadNumber<int>(value).value_or(0);
  }
  return asked;
}

std::string QueryValue(std::string_view query, std::string_view name) {
  for (const auto part : std::views::split(query, '&')) {
    const std::string_view pair(part.begin(), part.end());
    if (pair.starts_with(name) && pair.substr(name.size()).starts_with('='))
      return PercentDecode(pair.substr(name.size() + 1));
  }
  return {};
}

}  // namespace Viza
