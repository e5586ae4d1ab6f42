/*
 * Sends the game's events, together with data about the player, to an analytics service and a
 * social service. The social service gets each named event, but analytics gets it only once push
 * messaging has found the device able to receive messages. Starting the tracker and returning from
 * a pause also log an activation with the social service. Advertising revenue goes to analytics
 * alone.
 */
#include "core/platform/tracker.h"

#include "core/platform/player_facts.h"
#include "core/platform/push_messaging_manager.h"
#include "engine/device/application.h"
#include "engine/format.h"
#include "engine/json_value.h"
#include "engine/log.h"
#include "online/platform/analytics.h"

namespace Viza {
namespace {

EventParameters DefaultParameters() {
  const PlayerFacts player = PlayerFacts::Now();
  EventParameters parameters;
  // An id or nickname without a value is left out, whereas the numbers are sent even for a player
  // who hasn't signed in, as 0.
  if (player.playFabId) parameters.emplace_back("PlayFabID", *player.playFabId);
  if (player.nickname) parameters.emplace_back("Nickname", *player.nickname);
  parameters.emplace_back("Trophy", player.trophy);
  parameters.emplace_back("WinStreak", player.winStreak);
  parameters.emplace_back("Coins", player.coins);
  parameters.emplace_back("Diamonds", player.diamonds);
  parameters.emplace_back("Ruby", player.ruby);
  parameters.emplace_back("CriticalDamage", player.criticalDamage);
  parameters.emplace_back("Version", Application::current->version);
  return parameters;
}

/// Converts a value to the types that the analytics service accepts: text, std::int64_t and double.
struct ToAnalyticsValue {
  // A parameter without a value becomes an empty text, so its key is still sent.
  AnalyticsService::Value operator()(std::monostate) const { return std::string(); }
  AnalyticsService::Value operator()(bool flag) const { return ToText(flag); }
  AnalyticsService::Value operator()(std::int32_t number) const { return std::int64_t{number}; }
  AnalyticsService::Value operator()(float number) const { return double{number}; }
  // Takes the types that need no conversion. For the types above, the plain overloads win, because
  // C++ prefers them to an equally good template.
  template <class T>
  AnalyticsService::Value operator()(const T& value) const {
    return value;
  }
};

struct ToSocialValue {
  // Only std::int32_t is converted here. A flag is passed on as it is, while ToAnalyticsValue
  // turns it into text.
  JsonValue operator()(std::int32_t number) const { return std::int64_t{number}; }
  template <class T>
  JsonValue operator()(const T& value) const {
    return value;
  }
};

void SendToAnalytics(std::string_view name, const EventParameters& parameters) {
  AnalyticsService::Parameters all;
  for (const auto& [key, value] : parameters) all.emplace_back(key, std::visit(ToAnalyticsValue(), value));
  for (const auto& [key, value] : DefaultParameters())
    all.emplace_back(key, std::visit(ToAnalyticsValue(), value));
  AnalyticsService::Instance().Log(name, all);
}

/// Sends the event with data about the player. Each key can only occur once in the table, so the player's
/// data replaces parameters with the same key.
void SendToSocial(std::string_view name, const EventParameters& parameters) {
  JsonObject table;
  const auto add = [&](const EventParameters& more) {
    for (const auto& [key, value] : more)
      if (!table.Find(key)) table.Add(key, std::visit(ToSocialValue(), value));
  };
  // Must come before the event's own parameters, because `add` keeps the first value of a key. If
  // the player has 200 coins and the event has a parameter "Coins" of 50, 200 is sent.
  add(DefaultParameters());
  add(parameters);
  SocialEvents::Instance().Log(name, table);
}

}  // namespace

void BotTracker::Initialize() { Log("botTracker Initialized"); }

void MobileTracker::Initialize() {
  PushMessagingManager::instance().Initialize();
  LogSocialActivation();
}

void MobileTracker::Event(std::string_view name, const EventParameters& parameters) {
  if (name.empty()) return;
  // The registration sets ValidApp in a callback, so events before that go to the social service
  // only.
  if (PushMessagingManager::instance().ValidApp()) SendToAnalytics(name, parameters);
  SendToSocial(name, parameters);
}

void MobileTracker::OnPauseChanged(bool paused) {
  // While the service is still starting, the callback in LogSocialActivation will log the
  // activation, and a resume must not start the service a second time.
  if (!paused && !m_isStartingSocialEvents) LogSocialActivation();
}

void MobileTracker::TrackAdRevenueEvent(const std::optional<AdImpression>& impression) {
  if (!impression) return;
  // Doesn't go through Event, so neither ValidApp nor the social service is involved. An unknown
  // revenue is sent as 0.
  SendToAnalytics("ad_impression", {{"ad_platform", "local"},
                                    {"ad_source", impression->adNetwork},
                                    {"ad_unit_name", impression->adUnit},
                                    {"ad_format", impression->instanceName},
                                    {"currency", "USD"},
                                    {"value", impression->revenue.value_or(0)}});
}

void MobileTracker::LogSocialActivation() {
  SocialEvents& events = SocialEvents::Instance();
  if (events.IsStarted()) return events.LogActivation();
  // Set before Start, because the callback clears it. If the callback ran within Start and the
  // flag were set afterwards, it would stay true and OnPauseChanged would log no more activations.
  m_isStartingSocialEvents = true;
  // The callback uses `this`, so the tracker must exist until the service has started.
  events.Start([this] {
    SocialEvents::Instance().LogActivation();
    m_isStartingSocialEvents = false;
  });
}

}  // namespace Viza
