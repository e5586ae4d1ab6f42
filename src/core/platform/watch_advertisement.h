#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "core/platform/tracking_types.h"

namespace Viza {

/// The names of the analytics events for a feature's advertisements.
struct AdvertisementEventNames {
  std::string start, complete, fail, close;
  EventParameters parameters = {};  // sent with each event

  /// Returns the names for a feature. For "ad_quest_refresh", these are "ad_quest_refresh_start",
  /// "…_complete", "…_fail" and "…_close".
  static AdvertisementEventNames Of(const std::string& feature);
};

/// Shows a rewarded advertisement and sends its analytics events. Calls `onWatched` when the player gets the
/// reward, and `onFailed` if they don't get it because of an error. Calls `onEnd` when the advertisement is
/// closed, and also if the player doesn't get the reward. `onEnd` can be called twice, because a failed
/// advertisement may also be closed.
void WatchAdvertisement(std::string_view placement, const AdvertisementEventNames& events,
                        std::function<void()> onWatched, std::function<void()> onEnd = {},
                        const std::function<void()>& onFailed = {});

}  // namespace Viza
