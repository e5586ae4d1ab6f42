#pragma once
#include <optional>
#include <vector>

#include "core/popups/popup.h"
#include "core/scenes/lobby_commands.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "player/lobby/battle_arena_notifier.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

class LeaderboardClanScrollList;
class LeaderboardItem;
class LeaderboardScrollList;
class SeasonLeaderboardTitle;
class TabGroup;
struct WeeklyDungeonLeaderboardRow;

/// The leaderboards: the player's group in the daily league, the seasons, and the weekly and clan dungeons.
class LeaderboardPopup : public FullPopup {
 public:
  using TabType = LeaderboardTabType;
  using WeeklyTab = LeaderboardWeeklyTab;

  void Show(TabType tab = TabType::Local, WeeklyTab weeklyTab = WeeklyTab::Clan);
  void OnTabChanged(int tab);
  void OnWeeklyTabChanged(int tab);
  void OnLeftLeaderboardClick() { BrowseSeasons(-1); }
  void OnRightLeaderboardClick() { BrowseSeasons(1); }
  void OnExpertToggled();
  /// Lets the player choose the flag that others see in the lists.
  void OnFlagClicked();
  /// Opens the help page about the displayed leaderboard.
  void OpenInfo();
  void OnInventoryClicked();

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void Preview();
  void PreviewSeason();
  void PreviewWeekly();
  void PreviewClans();
  void PreviewPending();

 private:
  void Load();
  // These request a leaderboard, and show it when the reply arrives.
  void GetLocalLeaderboard();
  void GetGlobalLeaderboard();
  void RequestWeeklyLeaderboard();
  void FetchNextPage();
  void BrowseSeasons(int step);
  void ShowToastMessageNotReady();
  int LatestSeason() const;
  void ReloadOnSeasonChange();
  void ReloadIfOpen();
  void ShowSeasonHeader(int rank);
  /// Updates the remaining time. Hides the daily league when it has ended.
  void UpdateRemaining();
  void ShowFlag();
  void BindBottoms();  // updates the buttons at the bottom

  void OnBattleArenaData(const BattleArenaNotifier::BattleArenaData& data);
  void OnWeeklyRows(const std::vector<WeeklyDungeonLeaderboardRow>& rows);
  void OnWeeklyClanRows(const std::vector<WeeklyDungeonLeaderboardRow>& rows);
  void ShowRows(std::vector<LeaderboardPlayer> rows, const LeaderboardPlayer* mine);
  /// Shows the list of clans if `isClan`, otherwise the list of players.
  void OnChangedWeeklyTabMode(bool isClan);
  /// Hides the lists, and shows why there is nothing to display.
  void ShowEmptyMessage(std::string_view reason);

  Ref<TabGroup> tabGroup, weeklyTabGroup;
  std::vector<Ref<SceneObject>> tabHeaders;  // one for each tab
  Ref<LeaderboardScrollList> playerList;
  Ref<LeaderboardClanScrollList> clanList;
  Ref<LeaderboardItem> myItem;
  Ref<SeasonLeaderboardTitle> seasonTitle;
  Ref<Button> previousSeasonButton, nextSeasonButton;
  Ref<Image> myFlag;
  Ref<Animator> inventoryAnimator;
  Ref<RedBadge> inventoryBadge;
  Ref<Label> remainingValue, emptyMessageText, expertText, weeklyRankText;

  TabType m_tab = TabType::Local;
  WeeklyTab m_weeklyTab = WeeklyTab::Clan;
  int m_season = 0;  // the displayed season
  // The last season with a leaderboard, and whether a season is running.
  std::optional<std::pair<int, bool>> m_seasonState;
  int m_nextPageKey = 0;
  bool m_isBeginnerLeaderboard = true;
  Rect m_listAreaWithOwnRow;  // the area of the list when the player's own row is below it
  RoutineHandle m_request;
  COMPONENT(LeaderboardPopup, FullPopup, tabGroup, weeklyTabGroup, tabHeaders, playerList, clanList, myItem,
            seasonTitle, previousSeasonButton, nextSeasonButton, myFlag, inventoryAnimator, inventoryBadge,
            remainingValue, emptyMessageText, expertText, weeklyRankText, OnLeftLeaderboardClick,
            OnRightLeaderboardClick, OnExpertToggled, OnFlagClicked, OpenInfo, OnInventoryClicked, Preview,
            PreviewSeason, PreviewWeekly, PreviewClans, PreviewPending)
};

}  // namespace Viza
