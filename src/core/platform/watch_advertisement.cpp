/*
 * Wraps the callbacks of a rewarded advertisement, so that an outcome first sends its event and
 * then runs the caller's function. The start event goes out before the advertisement is requested,
 * so it is sent even if none can be shown.
 */
#include "core/platform/watch_advertisement.h"

#include "core/app_service.h"
#include "core/platform/advertisement_manager.h"
#include "core/platform/tracking_manager.h"

namespace Viza {

AdvertisementEventNames AdvertisementEventNames::Of(const std::string& feature) {
  return {feature + "_start", feature + "_complete", feature + "_fail", feature + "_close"};
}

void WatchAdvertisement(std::string_view placement, const AdvertisementEventNames& events,
                        std::function<void()> onWatched, std::function<void()> onEnd,
                        const std::function<void()>& onFailed) {
  // Copies all it needs, because the callbacks may run after the arguments of WatchAdvertisement
  // are gone.
  const auto step = [parameters = events.parameters](const std::string& event, std::function<void()> then) {
    return [=] {
      AppService::Tracking().Event(event, parameters);
      if (then) then();
    };
  };
  const auto failed = [onEnd, onFailed] {
    if (onEnd) onEnd();
    if (onFailed) onFailed();
  };
  step(events.start, {})();
  AppService::Advertisement().ShowAdvertise(std::string(placement),
                                            {.onSuccess = step(events.complete, std::move(onWatched)),
                                             .onFail = step(events.fail, failed),
                                             .onClosed = step(events.close, onEnd),
                                             .onNotShown = onEnd});
}

}  // namespace Viza
