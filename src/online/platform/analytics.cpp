#include "online/platform/analytics.h"

#include "engine/world.h"
#include "online/platform/platform_log.h"

namespace Viza {

AnalyticsService& AnalyticsService::Instance() {
  static const PerWorld<AnalyticsService> service;
  return service;
}

void AnalyticsService::Log(std::string_view event, const Parameters& parameters) {
  if (onSent) onSent(event, parameters);
  JsonList list;  // not an object, because a key can occur twice
  for (const auto& [key, value] : parameters)
    list.push_back(JsonList{key, std::visit([](const auto& held) { return JsonValue(held); }, value)});
  PlatformLog::Instance().Write("analytics",
                                {{{"event", std::string(event)}, {"parameters", std::move(list)}}});
}

SocialEvents& SocialEvents::Instance() {
  static const PerWorld<SocialEvents> events;
  return events;
}

void SocialEvents::Start(std::function<void()> onEnd) {
  calls.Begin([this, onEnd = std::move(onEnd)](bool succeeded) {
    m_isStarted = succeeded;
    if (onEnd) onEnd();
  });
}

void SocialEvents::Log(std::string_view event, const JsonObject& parameters) {
  if (!m_isStarted) return;
  if (onSent) onSent(event, parameters);
  PlatformLog::Instance().Write("social", {{{"event", std::string(event)}, {"parameters", parameters}}});
}

}  // namespace Viza
