#include "popups/quests/achievement_list_item.h"

#include "core/content/example_content.h"
#include "core/popups/spinner_popup.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/motion/tween.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "popups/rewards/reward_queue.h"
#include "popups/rewards/shop_reward_icon.h"
#include "records/quests/achievement_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/shop.h"
#include "rules/title_data.h"
#include "texts/common.h"

namespace Viza {

REGISTER_COMPONENT(AchievementListItem);

using namespace AchievementHelper;

void AchievementListItem::Setup(const AchievementItem& achievement) {
  const PlayerData& player = PlayerData::instance();
  m_achievement = achievement;
  m_animation.Stop();
  CancelTweens(Object());
  CancelTweens(progressSlider->Object());
  Object().scale = {1, 1};

  const bool isOngoing = IsPlayerOnAchievement(player, achievement);
  const bool isClaimable = isOngoing && IsAchievementGoalSatisfied(player, achievement);
  const AchievementStep step = GetCurrentAchievementValues(player, achievement);
  const std::int64_t progress = GetAchievementProgress(player, achievement);
  // Once all rewards are claimed, the previous goal equals the current one. The bar then starts at 0, because
  // its minimum must be below its maximum.
  progressSlider->minimum =
      isOngoing ? static_cast<float>(GetPrevAchievementGoal(player, achievement)) : 0.0f;
  ShowGoal({.name = std::string(GetAchievementText(achievement.type)),
            .progress = progress,
            .maximum = step.goal,
            .isDone = !isOngoing,
            .isClaimable = isClaimable});
  progressText->text =
      isOngoing ? Format("{0:N0} / {1:N0}", progress, step.goal) : std::string(Texts::completedText());
  rewardIcon->BindIcon(step.rewardId);
  if (!isOngoing) rewardIcon->Object().SetActive(false);
  details->SetSize({isClaimable ? 500.0f : 724.0f, details->Size().y});
}

void AchievementListItem::Preview() {
  LoadExampleContent();
  Setup(TitleData::instance().achievement().achievements.front());
}

// ---- Claiming the reward

void AchievementListItem::OnClickReward() {
  const PlayerData& player = PlayerData::instance();
  if (m_animation.IsRunning() || !IsPlayerOnAchievement(player, m_achievement)) return;
  const auto hideSpinner = ShowSpinner();
  const Ref<AchievementListItem> self = this;
  QuestComponent::RequestAchievementDone(
      m_achievement.type, GetStep(player, m_achievement),
      [=, type = m_achievement.type, step = GetStep(player, m_achievement),
       from = rewardIcon->Object().WorldPosition()](const AddedResult& added) {
        PlayerData::instance().achievement.AddStep(NameOf(type), step);
        PlayerData::instance().InvokeGameProgressChanged();  // updates the number of claimable rewards
        hideSpinner();
        QueueRewards({added}, from, [self] {
          PlaySound("Purchased");
          if (self) self->StartRefresh();
        });
      },
      [=](const std::string& error) {
        LogWarning("#ERROR " + error);
        hideSpinner();
        if (self) self->Setup(self->m_achievement);
      });
}

void AchievementListItem::StartRefresh() { StartRoutine(AnimateReset(), m_animation); }

/// Empties the bar, and then updates the item.
Routine AchievementListItem::AnimateReset() {
  constexpr float kDrainSeconds = 0.4f, kBounceSeconds = 0.08f;
  progressSlider->SetSilently(progressSlider->maximum);
  TweenSlider(*progressSlider, progressSlider->minimum, {.seconds = kDrainSeconds});
  co_await Seconds{kDrainSeconds};
  for (const float scale : {1.08f, 1.0f}) {
    TweenScale(Object(), {scale, scale}, {.seconds = kBounceSeconds});
    co_await Seconds{kBounceSeconds};
  }
  if (OnReward) OnReward();
  Setup(m_achievement);
}

}  // namespace Viza
