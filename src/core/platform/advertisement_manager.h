#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/platform/tracking_manager.h"
#include "engine/component.h"
#include "online/platform/rewarded_video.h"

namespace Viza {

/// Lets AdvertisementManager show a spinner and messages, and mute the music.
class IAdvertisementUI {
 public:
  virtual ~IAdvertisementUI() = default;
  virtual void ShowSpinner() = 0;
  virtual void CloseSpinner() = 0;
  virtual void SetMusicMuted(bool isMuted) = 0;
  virtual void ShowToast(std::string_view text) = 0;
  virtual void ShowAlert(std::string_view title, std::string_view text) = 0;
};

/// Each callback may be empty. At most one of `onSuccess` and `onFail` is called, and `onClosed` may follow.
/// `onNotShown` is called instead if no advertisement is ready, if another request replaces this one, or if
/// the manager's host is inactive or gone.
struct AdvertisementCallbacks {
  std::function<void()> onSuccess, onFail, onClosed, onNotShown;
};

/// Shows rewarded videos, one at a time, and decides whether the player has earned the reward.
class AdvertisementManager : public Referable {
 public:
  AdvertisementManager(Component* host, TrackingManager& tracking, IAdvertisementUI& ui);

  void ShowAdvertise(const std::string& placement, AdvertisementCallbacks callbacks);
  void OnPauseChanged(bool paused) { m_service.SetPaused(paused); }

 private:
  enum class AdEventTypes { Opened, Unavailable, Available, Click, Rewarded, Closed, Failed };
  struct AdEvent {
    AdEventTypes type;
    std::optional<AdError> error = {};  // only for Failed
  };

  void SubscribeToService();
  void Record(AdEventTypes type, std::string_view line, std::optional<AdError> error = {});
  static bool Contains(const std::vector<AdEvent>& events, AdEventTypes type);

  Routine Run(std::string placement, AdvertisementCallbacks callbacks);
  void Prepare();
  void ReportOutcome(const std::vector<AdEvent>& events, float elapsed,
                     const AdvertisementCallbacks& callbacks);
  void HandleError(const AdError& error, const AdvertisementCallbacks& callbacks);
  bool TryUseFreeReward(const AdError& error);
  void ShowAdError(const AdError& error);
  void Finish();

  TrackingManager& m_tracking;
  IAdvertisementUI& m_ui;
  RewardedVideo& m_service = RewardedVideo::Instance();
  Ref<Component> m_host;
  RoutineHandle m_routine;
  std::function<void()> m_onNotShown;  // callback of the running request
  std::vector<AdEvent> m_eventStream;
  bool m_hasSpinner = false;
};

}  // namespace Viza
