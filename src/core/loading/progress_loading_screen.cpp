#include "core/loading/progress_loading_screen.h"

#include <algorithm>

#include "engine/clock.h"

namespace Viza {

REGISTER_COMPONENT(ProgressLoadingScreen);

std::int64_t ProgressLoadingScreen::Append() {
  const std::int64_t token = World::Current().GetClock().UtcTicks();
  if (std::find(loadingList.begin(), loadingList.end(), token) == loadingList.end()) {
    loadingList.push_back(token);
    TurnOn(true);
  }
  return token;
}

void ProgressLoadingScreen::Remove(std::int64_t token) {
  if (std::erase(loadingList, token) && loadingList.empty()) TurnOn(false);
}

void ProgressLoadingScreen::ForceOff() {
  loadingList.clear();
  TurnOn(false);
}

}  // namespace Viza
