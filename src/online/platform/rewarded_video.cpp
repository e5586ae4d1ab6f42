#include "online/platform/rewarded_video.h"

#include "engine/world.h"

namespace Viza {

RewardedVideo& RewardedVideo::Instance() {
  static const PerWorld<RewardedVideo> videos;
  return videos;
}

void RewardedVideo::Show(const std::string& placement) {
  static const std::string kVideoInfo = "local video";
  calls.Begin([this, placement](bool succeeded) {
    if (!succeeded) return showFailed.Raise(simulatedError, kVideoInfo);
    opened.Raise(kVideoInfo);
    impressionRecorded.Raise(AdImpression{"local", "rewarded_video", placement, 0});
    World::Current().Post([this, placement] {
      rewarded.Raise(placement, kVideoInfo);
      World::Current().Post([this] { closed.Raise(kVideoInfo); });
    });
  });
}

}  // namespace Viza
