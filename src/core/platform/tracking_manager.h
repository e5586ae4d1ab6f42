#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "core/platform/tracker.h"
#include "core/platform/tracking_types.h"
#include "online/loading_states.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Each name, in lower case, is the name of an analytics event.
DEFINE_ENUM(JoinButtons, Join_Quick_Battle, Join_Quick_Coop, Join_Mirror, Join_Quick_Dungeon)

/// Sends the game's analytics events. If sending fails, the exception is logged and doesn't reach the caller.
class TrackingManager {
 public:
  TrackingManager();

  void Event(std::string_view name, const EventParameters& parameters = {});
  void EventMainQuestComplete(std::int32_t questId);
  void EventHomeLoadingState(LoadingStates state, std::int32_t seconds);
  void EventJoinButton(GameMode mode);
  void EventJoinButton(JoinButtons button);
  void EventPlayInClanButton(GameMode mode);

  void TrackAdRevenueEvent(const std::optional<AdImpression>& impression);
  void SetDeviceToken(const std::string& token) { m_tracker->SetDeviceToken(token); }
  void OnPauseChanged(bool paused) { m_tracker->OnPauseChanged(paused); }

 private:
  std::unique_ptr<ITracker> m_tracker;
};

}  // namespace Viza
