#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "core/kits/tracking_types.h"

namespace Viza {

/// What the analytics call the steps of a feature's advertisements.
struct AdvertisementEvents {
  std::string start, complete, fail, close;
  EventParameters parameters = {};  // of each

  /// "ad_quest_refresh" has the events "ad_quest_refresh_start", "…_complete", "…_fail" and "…_close".
  static AdvertisementEvents Of(const std::string& feature);
};

/// Shows a rewarded advertisement and counts its steps. `onWatched` comes when the player has earned what was
/// promised. `onOver` ends what waited for it: after a failure, at its closing, or when it never came; it may
/// come twice. `onFailed`: it broke off.
void WatchAdvertisement(std::string_view placement, const AdvertisementEvents& events,
                        std::function<void()> onWatched, std::function<void()> onOver = {},
                        const std::function<void()>& onFailed = {});

}  // namespace Viza
