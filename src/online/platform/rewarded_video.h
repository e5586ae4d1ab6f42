#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/event.h"
#include "online/platform/platform_calls.h"

namespace Viza {

struct AdError {
  int code = 0;
  std::string description;
};

/// The revenue from showing an advertisement.
struct AdImpression {
  std::string adNetwork, adUnit, instanceName;
  std::optional<double> revenue;
};

/// Videos for which the player gets a reward. This implementation shows nothing: a video ends at once.
///
/// After Show has returned, either `closed` or `showFailed` is raised.
class RewardedVideo {
 public:
  static RewardedVideo& Instance();  // the current World's instance

  void ValidateIntegration() {}
  void Start(std::string_view /*applicationKey*/) {}
  bool IsReady() const { return isReady; }
  void Show(const std::string& placement);
  void SetPaused(bool) {}

  // Most events contain a text about the video, for the log.
  Event<const AdError&, const std::string&> showFailed;
  Event<const std::string&> opened, closed, becameAvailable;
  Event<const std::string&, const std::string&> rewarded, clicked;  // the placement and the text
  Event<> becameUnavailable;
  Event<const AdError&> loadFailed;
  Event<const std::optional<AdImpression>&> impressionRecorded;

  PlatformCalls calls;
  bool isSupported = true;  // whether this platform has a service for videos
  bool isReady = true;
  AdError simulatedError{520, "No internet connection"};  // reported when a video fails
};

}  // namespace Viza
