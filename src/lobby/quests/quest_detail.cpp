#include "lobby/quests/quest_detail.h"

#include <algorithm>

#include "engine/format.h"
#include "player/player_progress.h"
#include "popups/rewards/shop_reward_icon.h"

namespace Viza {

REGISTER_COMPONENT(QuestDetail);

void QuestDetail::SetupMainQuest(const MainQuest* quest) {
  currentQuest = quest ? std::optional(*quest) : std::nullopt;
  UpdateDetail();
}

void QuestDetail::UpdateDetail() {
  Object().SetActive(currentQuest.has_value());
  if (!currentQuest) return;
  std::string text = QuestHelper::GetQuestText(*currentQuest);
  if (const int goal = currentQuest->targetValue; goal > 0) {
    const auto progress = std::clamp<std::int64_t>(QuestHelper::GetMainQuestProgress(*currentQuest), 0, goal);
    text += Format(" ({0:N0}/{1:N0})", progress, goal);
  }
  questDetailText->text = text;
  questTypeImage->sprite = "pool/" + QuestHelper::GetQuestTypeSprite(currentQuest->type);
  rewardIcon->BindIcon(currentQuest->rewardId);
}

}  // namespace Viza
