/*
 * Picks one tracker at construction and sends all events through it. The methods for particular
 * events only build a name and parameters, then end in Event, which keeps exceptions from the
 * tracker away from game code. Advertisement revenue has its own path to the tracker, with the
 * same protection.
 */
#include "core/platform/tracking_manager.h"

#include <array>

#include "core/debug_extension.h"
#include "engine/string_utils.h"
#include "rules/global_common.h"

namespace Viza {

TrackingManager::TrackingManager() {
  // The flag is read only here, so it must be set before the manager is created.
  if (GlobalCommon::simulation)
    m_tracker = std::make_unique<BotTracker>();
  else
    m_tracker = std::make_unique<MobileTracker>();
  m_tracker->Initialize();
}

void TrackingManager::Event(std::string_view name, const EventParameters& parameters) {
  CatchAndLog("analytics", [&] { m_tracker->Event(name, parameters); });
  DebugExtension::LogTrackEvent(std::string(name) + " sent.");
}

void TrackingManager::EventMainQuestComplete(std::int32_t questId) {
  const std::string id = std::to_string(questId);
  // Quest 12 sends "main_quest_complete_12", with the id as the text "12".
  Event("main_quest_complete_" + id, {{"quest_id", id}});
}

void TrackingManager::EventHomeLoadingState(LoadingStates state, std::int32_t seconds) {
  // The index is the numeric value of the state, so this order must match LoadingStates: state 1
  // sends "version_checked".
  constexpr std::array<std::string_view, 7> kEventNames = {
      "initializing",         "version_checked", "playfab_login_success", "requesting_photontoken",
      "photontoken_acquired", "connected",       "connected_to_master"};
  const auto index = static_cast<std::size_t>(state);
  // States without a name send nothing. A negative state becomes a huge index and is dropped too.
  if (index < kEventNames.size()) Event(kEventNames[index], {{"time", seconds}});
}

void TrackingManager::EventJoinButton(GameMode mode) { Event("join_quick_" + ToLower(NameOf(mode))); }
void TrackingManager::EventJoinButton(JoinButtons button) { Event(ToLower(NameOf(button))); }
void TrackingManager::EventPlayInClanButton(GameMode mode) {
  Event("join_play_in_clan_" + ToLower(NameOf(mode)));
}

void TrackingManager::TrackAdRevenueEvent(const std::optional<AdImpression>& impression) {
  CatchAndLog("ad revenue", [&] { m_tracker->TrackAdRevenueEvent(impression); });
}

}  // namespace Viza
