/*
 * Shows the player's trophies on a gauge for one segment of the trophy road, between the reward
 * that can be claimed and the next one. A change of trophies waits for the lobby's counter, then
 * goes through ShowTrophies and AnimateGauge, and the rewards are bound when the gauge has
 * stopped. The highest trophies select the segment and the state of the rewards, while the current
 * trophies set the gauge and the number.
 */
#include "lobby/trophies/trophy_road_button.h"

#include <algorithm>
#include <cmath>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "lobby/counters/flying_unit.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "popups/trophies/trophy_reward_button.h"
#include "popups/trophies/trophy_road_popup.h"
#include "records/trophy_road.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(TrophyRoadButton);

void TrophyRoadButton::OnStarted() { StartRoutine(BindWhenReady()); }

Routine TrophyRoadButton::BindWhenReady() {
  while (!isPlayerDataReady) co_await Seconds{0.1f};
  PlayerDataManager::instance().OnTrophiesChanged.Add(this, &TrophyRoadButton::OnTrophiesChanged);
  PlayerDataManager::instance().OnTrophyRoadChanged.Add(this, &TrophyRoadButton::BindInitial);
  // Shows the values that the lobby showed last. Later changes arrive as events.
  const ManagedPlayerData& shown = PlayerDataManager::instance().InitialPlayerData();
  // Set beforehand so that ShowTrophies finds no difference to the previous value, and the first
  // display has no gain to animate.
  m_trophy = shown.battleTrophy;
  ShowTrophies(m_trophy, shown.maxBattleTrophy);
}

void TrophyRoadButton::BindInitial() {
  const PlayerData& player = PlayerData::instance();
  ShowTrophies(player.BattleTrophy(), player.MaxBattleTrophy());
}

// ---- The gauge. It shows the part of the road that contains m_maxTrophy.

void TrophyRoadButton::OnTrophiesChanged(const PlayerDataChangeArgument& args) {
  StartRoutine(ShowTrophiesAfterAnimation(args.finalAmount, args.finalMaxAmount), m_updateRoutine);
}

/// Updates the gauge after the lobby's trophy counter has finished its animation.
Routine TrophyRoadButton::ShowTrophiesAfterAnimation(int trophy, int maxTrophy) {
  // Gives the counter a frame in which to start, because one that isn't animating yet counts as
  // finished below. The wait also ends if there is no active counter.
  co_await NextFrame{};
  co_await Until{[] {
    const FlyingUnit* counter = FlyingUnit::FindActive(AddAmountType::Trophy);
    return !counter || !counter->IsAnimating();
  }};
  ShowTrophies(trophy, maxTrophy);
}

void TrophyRoadButton::ShowTrophies(int trophy, int maxTrophy) {
  const auto& rewards = PlayerData::instance().trophyRewards;
  const int previous = std::exchange(m_trophy, trophy);
  // A negative m_maxTrophy means that nothing was shown yet. The new maximum then stands in for
  // the previous one, so no change of segment is played.
  const int previousMaxTrophy = m_maxTrophy < 0 ? maxTrophy : m_maxTrophy;
  m_maxTrophy = maxTrophy;
  const int previousSegmentStart = TrophyRoad::SegmentOf(rewards, previousMaxTrophy).StartTrophies();
  const int currentSegmentStart = TrophyRoad::SegmentOf(rewards, m_maxTrophy).StartTrophies();
  if (previousSegmentStart == currentSegmentStart) return ShowCurrentSegment(previous);
  // Two steps are needed when a new segment is reached. Going from 180 to 230 trophies with
  // segments that start at 100, 200 and 300, the gauge first moves from 0.8 to 1 in the old
  // segment. ShowCurrentSegment then moves it from 0 to 0.3 in the new one.
  AnimateGauge({previousSegmentStart, currentSegmentStart, previous, currentSegmentStart},
               [=, this] { ShowCurrentSegment(previous); });
}

void TrophyRoadButton::ShowCurrentSegment(int previousTrophy) {
  const auto segment = TrophyRoad::SegmentOf(PlayerData::instance().trophyRewards, m_maxTrophy);
  // After the last reward there is no next one. The end of -1 is then below the start, which makes
  // ProgressOf return 1, a full gauge.
  AnimateGauge({segment.StartTrophies(), segment.next ? segment.next->trophy : -1, previousTrophy, m_trophy},
               [this] { BindTrophyReward(); });
}

float TrophyRoadButton::GaugeMove::ProgressOf(int trophies) const {
  if (end <= start) return 1;
  // Trophies below the start count as 0. In a segment from 200 to 300, 180 gives 0 and 230 gives
  // 0.3.
  return static_cast<float>(std::max(trophies - start, 0)) / static_cast<float>(end - start);
}

void TrophyRoadButton::AnimateGauge(const GaugeMove& move, std::function<void()> onFinal) {
  const TrophyReward* next = TrophyRoad::SegmentOf(PlayerData::instance().trophyRewards, m_maxTrophy).next;
  const std::string goal = next ? "/" + Texts::GetCommonInt(next->trophy) : "";
  // Counts only what lies above the start of the segment. From 180 to 230 in a segment that starts
  // at 200 the gain is 30, so the number runs from 200 to 230. A loss is negative, and the number
  // runs down.
  const int gained = std::max(move.to, move.start) - std::max(move.from, move.start);
  // Otherwise the old animation and the new one would both write to the text and the slider.
  m_animation.Cancel();
  // The fraction runs from 1 to 0, so the gauge starts at move.from and ends at move.to. Without a
  // gain the duration is 0, but onFinal is still passed on, since the rewards are bound through
  // it.
  m_animation = TweenValue(
      Object(), 1, 0,
      [=, this](float remainingFraction) {
        gaugeText->text =
            Texts::GetCommonInt(m_trophy - static_cast<int>(static_cast<float>(gained) * remainingFraction)) +
            goal;
        gaugeSlider->SetSilently(
            std::lerp(move.ProgressOf(move.to), move.ProgressOf(move.from), remainingFraction));
      },
      {.seconds = gained == 0 ? 0.0f : 1.0f, .onEnd = std::move(onFinal)});
}

// ---- The rewards

void TrophyRoadButton::BindTrophyReward() {
  const auto& rewards = PlayerData::instance().trophyRewards;
  const TrophyReward *claimable = nullptr, *next = TrophyRoad::SegmentOf(rewards, m_maxTrophy).next;
  // The loop doesn't stop at the first match, so the last earnable reward in the list is the one
  // shown.
  for (const TrophyReward& reward : rewards)
    if (StateOf(reward, m_maxTrophy) == TrophyRewardButtonState::Earnable) claimable = &reward;
  leftRewardBalloon->SetActive(claimable != nullptr);
  rightRewardBalloon->SetActive(next != nullptr);
  // Must follow the two SetActive calls, because the margins depend on which balloons are active.
  PlaceGauge();
  BindRewardButton(leftRewardButton, claimable);
  BindRewardButton(rightRewardButton, next);
}

void TrophyRoadButton::PlaceGauge() {
  // Margin at an end with a reward, and at an end without one.
  constexpr float kMarginWithReward = 198, kMarginWithoutReward = 76;
  const float left = leftRewardBalloon->IsSelfActive() ? kMarginWithReward : kMarginWithoutReward;
  const float right = rightRewardBalloon->IsSelfActive() ? kMarginWithReward : kMarginWithoutReward;
  gauge->GetOrAddRect().SetMargins(left, 0, right, 0);
}

void TrophyRoadButton::BindRewardButton(const Ref<TrophyRewardButton>& button, const TrophyReward* reward) {
  // The button keeps its old content, which isn't seen because BindTrophyReward has hidden its
  // balloon.
  if (!reward) return;
  // Copies the trophy number, so that a later tap doesn't need the reward pointer.
  const auto open = [this, trophy = reward->trophy] { OpenTrophyRoadPopup(trophy); };
  button->SetButton(*reward, open, open);
  const TrophyRewardButtonState state = StateOf(*reward, m_maxTrophy);
  button->SetState(state);
  UpdateTrophyRewardBadge(*button, *reward, m_maxTrophy);
  if (state == TrophyRewardButtonState::Earnable)
    AppService::Tracking().Event(Format("Trophy_Road_able_to_claim_{0}", reward->trophy));
}

void TrophyRoadButton::OpenTrophyRoadPopup(int targetTrophy) {
  Spotlight::sceneCommand()->OpenPopup<TrophyRoadPopup>([=](TrophyRoadPopup& popup) {
    popup.Bind(targetTrophy);
    // BindInitial listens to this event, so closing the popup binds the rewards again, even if the
    // trophies are the same.
    popup.onClose.Add(&popup, [] { PlayerDataManager::instance().OnTrophyRoadChanged.Raise(); });
  });
}

}  // namespace Viza
