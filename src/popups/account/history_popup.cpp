/*
 * Filters and sorts finished games and hands them to a recycling list. SetPopup works on its own
 * copy of the records and moves it into the list's data, from which UpdateViewsHolder later fills
 * a row by its index. Preview takes the same path with made-up games.
 */
#include "popups/account/history_popup.h"

#include <algorithm>

#include "core/content/example_content.h"
#include "popups/account/history_item.h"
#include "rules/time_helper.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(HistoryList);
REGISTER_COMPONENT(HistoryPopup);

void HistoryList::UpdateViewsHolder(ViewsHolder& holder) {
  holder.View<HistoryItem>().SetItem(Data[holder.itemIndex]);
}

void HistoryPopup::SetPopup(std::vector<PlayerData_History> histories) {
  // Drops games without a positive end time first, so they also don't count for the empty message
  // below.
  std::erase_if(histories, [](const PlayerData_History& game) { return game.endedAt <= 0; });
  // The latest end time comes first. Games with equal end times keep the order in which they were
  // passed in.
  std::ranges::stable_sort(histories, std::greater(), &PlayerData_History::endedAt);
  emptyMessage->SetActive(histories.empty());
  items->SetPosition(0);
  // Comes last because it moves `histories` away, and the emptiness test above still needs it.
  items->Data.ResetItems(std::move(histories));
}

void HistoryPopup::Preview() {
  LoadExampleContent();
  using enum VizaType;
  const int now = TimeHelper::NowTimestamp();
  const PlayerData_History game{.isWin = true,
                                .winnerKing = "Frozen",
                                .winnerVizaTypes = {Fire, Soul, Wind, Laser, Joker},
                                .winnerVizaAttrs = {{Fire}},
                                .loserNickName = "Otto",
                                .loserTrophy = 1'263,
                                .loserKing = "Iron|3",
                                .loserVizaTypes = {Electric, Thermo, Lucky, Sniper, Combo}};
  std::vector<PlayerData_History> games(5, game);
  // Game 0 ended 300 before now, and each further one 2,700 earlier, so game 4 gets now - 11'100.
  // The times already descend, so sorting keeps the games at these indices.
  for (std::size_t i = 0; i < games.size(); ++i) games[i].endedAt = now - 300 - 2'700 * static_cast<int>(i);
  games[0].trophyDiff = 30, games[0].wonCoin = 120, games[0].earnedCrown = 2;
  games[1].isWin = false, games[1].trophyDiff = -21, games[1].winnerNickName = "Светлана";
  games[2].gameMode = GameMode::Coop, games[2].wave = 134, games[2].maxWaveDiff = 12;
  games[2].wonTicket = 42, games[2].earnedCrown = 2, games[2].loserNickName = "Mira-Luise";
  games[3].gameMode = GameMode::Mirror, games[3].wonDiamond = 25, games[3].loserNickName = "小林";
  games[4].gameMode = GameMode::Dungeon, games[4].gameId = "kr-1.0.0-GDD001_1-17", games[4].wave = 17;
  games[4].finalWave = 30;
  SetPopup(games);
}

}  // namespace Viza
