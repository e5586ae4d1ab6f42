#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/json_value.h"
#include "online/platform/platform_calls.h"

namespace Viza {

/// The analytics service. It receives named events with an ordered list of values, in which a key may appear
/// twice. This implementation writes them to a local log.
class AnalyticsService {
 public:
  using Value = std::variant<std::string, std::int64_t, double>;
  using Parameters = std::vector<std::pair<std::string, Value>>;

  static AnalyticsService& Instance();  // the current World's instance

  void Log(std::string_view event, const Parameters& parameters);

  std::function<void(std::string_view event, const Parameters& parameters)> onSent;
};

/// Sends this application's events to a social network. Ignores them until Start has succeeded. This
/// implementation writes them to a local log.
class SocialEvents {
 public:
  static SocialEvents& Instance();  // the current World's instance

  bool IsStarted() const { return m_isStarted; }
  void Start(std::function<void()> onEnd);
  void Log(std::string_view event, const JsonObject& parameters);
  void LogActivation() { Log("activated", {}); }

  PlatformCalls calls;
  std::function<void(std::string_view event, const JsonObject& parameters)> onSent;

 private:
  bool m_isStarted = false;
};

}  // namespace Viza
