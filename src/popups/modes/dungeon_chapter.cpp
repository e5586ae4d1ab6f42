#include "popups/modes/dungeon_chapter.h"

#include <algorithm>

#include "core/popups/popup.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "popups/modes/dungeon_badges.h"
#include "popups/modes/dungeon_claim_popup.h"
#include "popups/modes/dungeon_item.h"
#include "popups/modes/dungeon_reward_button.h"
#include "popups/modes/dungeon_steps.h"
#include "rules/dungeons/dungeon_helper.h"

namespace Viza {

REGISTER_COMPONENT(DungeonChapter);

static bool IsTimeLimited(const DungeonGroup& group) {
  return DungeonHelper::IsWeekly(group.id) || DungeonHelper::IsClan(group.id);
}

void DungeonChapter::SetChapter(const DungeonGroup& group) {
  const bool isFirstUpdate = m_group.id.empty();
  m_group = group;
  title->text = group.title;
  while (m_items.size() < group.dungeons.size())
    m_items.emplace_back(Instantiate("popups/dungeons/Item", dungeonsObject.Get()).Get<DungeonItem>());
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < group.dungeons.size());
    if (i >= group.dungeons.size()) continue;
    UpdateRewardBadges(group.dungeons[i]);
    m_items[i]->SetItem(group.dungeons[i]);
  }
  constexpr float kHeightWithPrize = 218, kHeightWithoutPrize = 138;
  head->SetSize({head->Size().x, group.prize ? kHeightWithPrize : kHeightWithoutPrize});
  progress->SetActive(group.prize.has_value());
  if (group.prize) {
    steps->SetLevel(group.prize->done, group.prize->goal);
    progressText->text = Format("{0}/{1}", group.prize->done, group.prize->goal);
    UpdateRewardBadges(*group.prize);
    InitRewardBadge(*redBadge, *group.prize);
    rewardButton->SetButton(*group.prize, [this] { OpenPrizePopup(); });
    for (SceneObject* object : {&steps->Object(), &progressText->Object()})
      object->SetActive(!group.prize->IsClaimable());  // the button to claim is in the same place
  }
  leaderboardButton->SetActive(IsTimeLimited(group));
  // Later updates don't fold or expand the chapter, because the player may have done so.
  if (isFirstUpdate) SetFolded(!IsTimeLimited(group) && group.IsFinished());
}

void DungeonChapter::SetFolded(bool isFolded) {
  dungeonsObject->SetActive(!isFolded);
  foldButton->SetActive(!isFolded && !IsTimeLimited(m_group));
  expandButton->SetActive(isFolded);
}

DungeonItem* DungeonChapter::FindItem(std::string_view dungeonId) const {
  return FindItem([=](const std::string& id) { return id == dungeonId; });
}
DungeonItem* DungeonChapter::FindItem(DungeonStageType stage) const {
  return FindItem([=](const std::string& id) { return DungeonHelper::GetDungeonStageType(id) == stage; });
}
DungeonItem* DungeonChapter::FindItem(const std::function<bool(const std::string&)>& isWanted) const {
  const auto found = std::ranges::find_if(m_items, [&](const Ref<DungeonItem>& item) {
    return item->Object().IsSelfActive() && isWanted(item->Entry().id);
  });
  return found == m_items.end() ? nullptr : found->Get();
}

void DungeonChapter::OpenPrizePopup() { DungeonClaimPopup::Open(*m_group.prize, rewardButton->Object()); }

void DungeonChapter::GoToLeaderboard() {
  const auto tab =
      DungeonHelper::IsClan(m_group.id) ? LeaderboardWeeklyTab::Clan : LeaderboardWeeklyTab::Individual;
  CloseSafely(Object().GetHereOrAbove<Popup>());
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand())
    lobby->GoToLeaderboard(LeaderboardTabType::Weekly, tab, true);
}

}  // namespace Viza
