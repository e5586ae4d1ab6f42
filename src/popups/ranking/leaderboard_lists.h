/*
 * Declares the recycling lists for the players and the clans of a leaderboard, each of which owns
 * its items and fills a row from the item at that row's index.
 */
#pragma once
#include "core/scenes/lobby_commands.h"
#include "engine/ui/recycling_list.h"
#include "records/leaderboard_records.h"

namespace Viza {

class LeaderboardScrollList : public RecyclingList {
 public:
  ListItems<LeaderboardPlayer> Data{*this};

  /// Sets which results and rewards the rows show.
  void SetMode(LeaderboardTabType type, bool isViewingReward, bool isBeginner);
  /// Appends the next page of the leaderboard.
  void OnReceivedNewModelsForInsert(const std::vector<LeaderboardPlayer>& page);
  void UpdateViewsHolder(ViewsHolder& holder) override;

 private:
  // These belong to the list and not to its items, so one mode applies to all rows.
  LeaderboardTabType m_type = LeaderboardTabType::Global;
  bool m_isViewingReward = true, m_isBeginnerLeaderboard = false;
  COMPONENT(LeaderboardScrollList, RecyclingList)
};

class LeaderboardClanScrollList : public RecyclingList {
 public:
  ListItems<LeaderboardClan> Data{*this};
  void UpdateViewsHolder(ViewsHolder& holder) override;
  COMPONENT(LeaderboardClanScrollList, RecyclingList)
};

}  // namespace Viza
