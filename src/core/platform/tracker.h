/*
 * Separates the game's analytics calls from what is done with them. Callers use one interface, and
 * the object behind it decides what happens: BotTracker gives the event calls empty bodies, so
 * simulated games can run the same code as real ones. TrackingManager calls Initialize once, right
 * after it creates the tracker and before it passes on anything else.
 */
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/platform/tracking_types.h"
#include "online/platform/rewarded_video.h"

namespace Viza {

/// Receives the analytics events.
class ITracker {
 public:
  virtual ~ITracker() = default;
  virtual void Initialize() = 0;
  // The name is only a view, so an implementation that keeps it after the call must copy it.
  virtual void Event(std::string_view name, const EventParameters& parameters) = 0;
  virtual void SetDeviceToken(const std::string& token) = 0;
  virtual void OnPauseChanged(bool paused) = 0;
  virtual void TrackAdRevenueEvent(const std::optional<AdImpression>& impression) = 0;
};

/// For simulated games. Sends nothing.
class BotTracker : public ITracker {
 public:
  void Initialize() override;
  void Event(std::string_view, const EventParameters&) override {}
  void SetDeviceToken(const std::string&) override {}
  void OnPauseChanged(bool) override {}
  void TrackAdRevenueEvent(const std::optional<AdImpression>&) override {}
};

/// Sends the events, and adds data about the player to each one.
class MobileTracker : public ITracker {
 public:
  void Initialize() override;
  void Event(std::string_view name, const EventParameters& parameters) override;
  // Neither tracker uses the token, so passing one through the interface has no effect.
  void SetDeviceToken(const std::string&) override {}
  void OnPauseChanged(bool paused) override;
  void TrackAdRevenueEvent(const std::optional<AdImpression>& impression) override;

 private:
  void LogSocialActivation();
  bool m_isStartingSocialEvents = false;
};

}  // namespace Viza
