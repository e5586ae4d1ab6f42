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
  ServiceRequest serviceRequest{PercentDecode(path.substr(0, end)), {}, request.body.value_or("")};
  if (end < path.size()) serviceRequest.query = path.substr(end + 1);
  for (const auto& [name, value] : request.headers) {
    if (name == kTicketHeader) serviceRequest.ticket = value;
    if (name == kContentHashHeader) serviceRequest.contentHash = ReadNumber<int>(value).value_or(0);
    if (name == kProtocolVersionHeader) serviceRequest.protocolVersion = ReadNumber<int>(value).value_or(0);
  }
  return serviceRequest;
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
