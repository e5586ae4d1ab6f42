#include "popups/quests/achievement_popup.h"

#include <algorithm>

#include "core/content/example_content.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "popups/quests/achievement_list_item.h"
#include "records/quests/achievement_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data.h"

namespace Viza {

REGISTER_COMPONENT(AchievementPopup);

void AchievementPopup::Setup() {
  const std::vector<AchievementItem> achievements = GetAchievementListItems();
  while (m_items.size() < achievements.size()) {
    auto& item = *Instantiate(listItemTemplate.name, listItemParent.Get()).Get<AchievementListItem>();
    item.OnReward = [this] { RefreshDoneText(); };
    m_items.emplace_back(&item);
  }
  for (std::size_t i = 0; i < achievements.size(); ++i) m_items[i]->Setup(achievements[i]);
  scroll->SetPosition(0);  // claimable achievements are at the top
  RefreshDoneText();
}

std::vector<AchievementItem> AchievementPopup::GetAchievementListItems() {
  const PlayerData& player = PlayerData::instance();
  std::vector<AchievementItem> items = TitleData::instance().achievement().achievements;
  std::ranges::stable_sort(items, {}, [&](const AchievementItem& item) {
    if (!AchievementHelper::IsPlayerOnAchievement(player, item)) return 2;
    return AchievementHelper::IsAchievementGoalSatisfied(player, item) ? 0 : 1;
  });
  return items;
}

void AchievementPopup::RefreshDoneText() {
  int done = 0, all = 0;
  for (const AchievementItem& item : TitleData::instance().achievement().achievements) {
    done += AchievementHelper::GetStep(PlayerData::instance(), item);
    all += static_cast<int>(item.Organized().size());
  }
  doneCountText->text = Format("{0}/{1}", done, all);
  doneSlider->maximum = static_cast<float>(all);
  doneSlider->SetSilently(static_cast<float>(done));
}

void AchievementPopup::Preview() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  player.gameProgress.Set(ProgressType::KillMonstersCount, 2'640);
  player.gameProgress.Set(ProgressType::MergeCount, 200);
  player.gameProgress.Set(ProgressType::WinCount, 7);
  player.achievement.playerAchievement["UpgradeAnyKingTower"] = 100;
  Setup();
}
/// Example of a player who can claim the last reward of each achievement.
void AchievementPopup::PreviewVeteran() {
  LoadExampleContent();
  PlayerData& player = PlayerData::instance();
  for (const AchievementItem& item : TitleData::instance().achievement().achievements) {
    player.achievement.playerAchievement[std::string(NameOf(item.type))] = std::ssize(item.Organized()) - 1;
    player.gameProgress.Set(AchievementHelper::AchievementTypeToProgressType(item.type), 1'234'567);
  }
  Setup();
}

}  // namespace Viza
