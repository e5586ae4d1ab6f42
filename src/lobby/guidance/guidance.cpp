#include "player/guidance/guidance.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "engine/format.h"
#include "lobby/guidance/guide_runner.h"
#include "lobby/scene/main_scene.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"

namespace Viza {

bool Guidance::Ongoing() { return GuideRunner::IsValueCreated() && GuideRunner::instance()->Ongoing(); }
GuidanceTrigger Guidance::OngoingTrigger() {
  return GuideRunner::IsValueCreated() ? GuideRunner::instance()->OngoingTrigger() : GuidanceTrigger::Nothing;
}
void Guidance::SetTrigger(GuidanceTrigger trigger) {
  Log(Format("Set {0}.", NameOf(trigger)));
  GuideRunner::instance()->StartGuide(GuideSequenceData::GetSequences(trigger));
}
void Guidance::ForceStop() {
  if (GuideRunner::IsValueCreated()) GuideRunner::instance()->ForceStop();
}
void Guidance::Throw(GuidanceException exception) {
  if (exception == GuidanceException::NoMatchingStartingMainQuest) ForceStop();
}

bool GuidanceHelper::IsFirstGuideDue() {
  const PlayerData& player = PlayerData::instance();
  return isPlayerDataReady && player.GamePlayed() == 0 && player.guidance.Available(GuidanceTrigger::First);
}

bool GuidanceHelper::CheckMainSceneGuide() {
  if (!MainScene::Instance()) return false;
  Log("MainScene CheckGuide.");
  if (Guidance::Ongoing() || !IsFirstGuideDue()) return false;
  AppService::Tracking().Event("Tutorial_Lobby_Start");
  Guidance::SetTrigger(GuidanceTrigger::First);
  return true;
}

bool GuidanceHelper::CheckConditionalGuide(GuidanceTrigger trigger) {
  const bool isDue = trigger == GuidanceTrigger::Attendance && Guidance::OngoingTrigger() != trigger &&
                     isPlayerDataReady && PlayerData::instance().guidance.Available(trigger);
  if (isDue) Guidance::SetTrigger(trigger);
  return isDue;
}

std::optional<int> GuidanceHelper::CheckFreeDailyDeal() {
  const auto& daily = PlayerData::instance().dailyDeal;
  if (!daily) return {};
  const auto found = std::ranges::find_if(
      daily->deals, [](const auto& deal) { return deal.price == PriceType::Free && !deal.collected; });
  return found == daily->deals.end() ? std::nullopt : std::optional(found->id);
}

bool GuidanceHelper::IsCurrentRunningTriggerFirst() {
  return Guidance::OngoingTrigger() == GuidanceTrigger::First;
}
bool GuidanceHelper::OngoingGuidanceLockSwipePanel() {
  const GuidanceTrigger trigger = Guidance::OngoingTrigger();
  return trigger == GuidanceTrigger::First || trigger == GuidanceTrigger::Second ||
         trigger == GuidanceTrigger::Test;
}
bool GuidanceHelper::ImmediatelyGetDailyDeal() {
  return Guidance::OngoingTrigger() == GuidanceTrigger::Second;
}

}  // namespace Viza
