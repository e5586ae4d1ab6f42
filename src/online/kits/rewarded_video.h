#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/event.h"
#include "online/kits/kit_calls.h"

namespace Viza {

struct AdError {
  int code = 0;
  std::string description;
};

/// What an advertisement earned by being seen.
struct AdImpression {
  std::string adNetwork, adUnit, instanceName;
  std::optional<double> revenue;
};

/// Videos for which the player gets a reward. Here there is always one ready, and it is over at once.
///
/// After Show, either `closed` or `showFailed` always comes, on a later frame.
class RewardedVideo {
 public:
  static RewardedVideo& Instance();  // of the current world

  void ValidateIntegration() {}
  void Start(std::string_view /*applicationKey*/) {}
  bool IsReady() const { return isReady; }
  void Show(const std::string& placement);
  void SetPaused(bool) {}

  // Most tell about the video in a text for the log.
  Event<const AdError&, const std::string&> showFailed;
  Event<const std::string&> opened, closed, available;
  Event<const std::string&, const std::string&> rewarded, clicked;  // first the placement
  Event<> unavailable;
  Event<const AdError&> loadFailed;
  Event<const std::optional<AdImpression>&> impression;

  KitCalls calls;
  bool isSupported = true;  // whether this platform has such a service at all
  bool isReady = true;
  AdError failure{520, "No internet connection"};  // of a video that fails
};

}  // namespace Viza
