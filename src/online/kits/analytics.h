#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/json_value.h"
#include "online/kits/kit_calls.h"

namespace Viza {

/// The analytics service: named events with an ordered list of values, in which a key may appear twice.
/// Here they end in a local log.
class AnalyticsService {
 public:
  using Value = std::variant<std::string, std::int64_t, double>;
  using Parameters = std::vector<std::pair<std::string, Value>>;

  static AnalyticsService& Instance();  // of the current world

  void Log(std::string_view event, const Parameters& parameters);

  /// Hears every event that is sent.
  std::function<void(std::string_view event, const Parameters& parameters)> onSent;
};

/// A social network's events of this application: each with a table of values. Nothing is taken before the
/// start has succeeded.
class SocialEvents {
 public:
  static SocialEvents& Instance();  // of the current world

  bool IsStarted() const { return m_isStarted; }
  void Start(std::function<void()> onEnd);
  void Log(std::string_view event, const JsonObject& parameters);
  void ActivateApplication() { Log("activated", {}); }

  KitCalls calls;
  std::function<void(std::string_view event, const JsonObject& parameters)> onSent;

 private:
  bool m_isStarted = false;
};

}  // namespace Viza
