/*
 * Runs the leaderboard popup. Choosing a tab leads to Load, which requests that tab's list, and
 * the reply ends in ShowRows, the list of clans or a message. Replies for the daily league and the
 * dungeons come through the notifiers subscribed in OnStarted, those for seasons through callbacks
 * given with the request. The player may have moved on by then, so the handlers first compare the
 * current tab, and where it matters the season or sub-tab, with the list they belong to. OnFrame
 * updates the remaining time and follows season changes.
 */
#include "popups/ranking/leaderboard_popup.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/images/picture_names.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_data_manager.h"
#include "player/lobby/leaderboard_requests.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/modes/flag_selection_popup.h"
#include "popups/ranking/leaderboard_item.h"
#include "popups/ranking/leaderboard_lists.h"
#include "popups/ranking/season_leaderboard_title.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "texts/account.h"
#include "texts/clans.h"
#include "texts/failures.h"
#include "texts/ranking.h"
#include "texts/time_texts.h"
#include "widgets/badges/rewardable_button.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(LeaderboardPopup);

static constexpr int kFirstLeaderboardSeason = 3;  // the first season with a leaderboard

void LeaderboardPopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
  myItem->isLeaflet = true;
  // ShowRows overwrites this rectangle when the player has no row of their own, so the original is
  // saved here to be restored later.
  m_listAreaWithOwnRow = playerList->Object().GetOrAddRect();
  tabGroup->onTabSelected.Add(this, &LeaderboardPopup::OnTabChanged);
  weeklyTabGroup->onTabSelected.Add(this, &LeaderboardPopup::OnWeeklyTabChanged);
  // Only a negative `end` asks for more rows. FetchNextPage ignores the call if no page is left or
  // one is already on its way.
  playerList->onOverscrolled.Add(this, [this](int end) {
    if (end < 0) FetchNextPage();
  });
}

void LeaderboardPopup::OnStarted() {
  FullPopup::OnStarted();
  PlayerData::instance().CountryCodeChanged.Add(this, [this](const std::string&) { ShowFlag(); });
  PlayerDataManager::instance().OnLeaderboardOutdated.Add(this, &LeaderboardPopup::ReloadIfOpen);
  AuthManager::instance().OnPlayerDataChanged.Add(this, &LeaderboardPopup::BindBottoms);
  LeaderboardRequests::BattleArenaDataReceived->Add(this, &LeaderboardPopup::OnBattleArenaData);
  // This event brings no rows, so the daily league is requested again with the group that
  // PlayerData holds by now.
  LeaderboardRequests::LocalLeaderboardNewAllocated->Add(this, [this] {
    if (m_tab == TabType::Local) ReloadIfOpen();
  });
  LeaderboardRequests::WeeklyDungeonLeaderboardReceived->Add(this, &LeaderboardPopup::OnWeeklyRows);
  LeaderboardRequests::WeeklyClanDungeonLeaderboardReceived->Add(this, &LeaderboardPopup::OnWeeklyClanRows);
}

// The season, the sub-tab and the choice of leaderboard are set before SetTabs, because the tab
// event runs OnTabChanged, which starts the first request with them.
void LeaderboardPopup::Show(TabType tab, WeeklyTab weeklyTab) {
  AppService::Tracking().Event("Daily_League_Popup_Open_Count");
  ShowFlag();
  BindBottoms();
  m_season = LatestSeason();
  // With no remembered state, the first check in ReloadOnSeasonChange only records the current one
  // and doesn't load the list a second time.
  m_seasonState.reset();
  // This is just the starting choice, made from the player's trophies. OnExpertToggled can change
  // it until the popup is shown again.
  m_isBeginnerLeaderboard = PlayerData::instance().BattleTrophy() < Constants::MAX_BEGINNER_BATTLE_TROPHY;
  m_weeklyTab = weeklyTab;
  tabGroup->SetTabs(static_cast<int>(tab));
}

void LeaderboardPopup::ShowFlag() {
  myFlag->sprite = PictureNames::Flag(PlayerData::instance().CountryCode());
}
void LeaderboardPopup::BindBottoms() {
  SetRewardable(*inventoryAnimator, inventoryBadge->Count() > 0, "button/dark");
}
void LeaderboardPopup::OnFlagClicked() { Spotlight::sceneCommand()->OpenPopup<FlagSelectionPopup>(); }

void LeaderboardPopup::OpenInfo() {
  CustomerSupportManager& support = AppService::CustomerSupport();
  if (m_tab == TabType::Local) return support.OpenBattleArena();
  m_tab == TabType::Global ? support.OpenLeaderboard() : support.OpenWeeklyDungeonRanking();
}

void LeaderboardPopup::OnInventoryClicked() {
  Close();
  // If there is no lobby command, the click only closes the popup.
  if (ILobbyCommand* lobby = Spotlight::lobbyCommand()) lobby->GoToInventory();
}

void LeaderboardPopup::ReloadIfOpen() {
  if (IsOpen()) Load();
}

void LeaderboardPopup::OnTabChanged(int tab) {
  m_tab = static_cast<TabType>(tab);
  if (m_tab == TabType::Weekly) AppService::Tracking().Event("Weekly_League_Tab_Open_Count");
  for (std::size_t i = 0; i < tabHeaders.size(); ++i) tabHeaders[i]->SetActive(static_cast<int>(i) == tab);
  // The weekly tab doesn't load here: selecting its sub-tab triggers OnWeeklyTabChanged, which
  // calls Load. Doing both would request the list twice.
  m_tab == TabType::Weekly ? weeklyTabGroup->SetTabs(static_cast<int>(m_weeklyTab)) : Load();
}

void LeaderboardPopup::OnWeeklyTabChanged(int tab) {
  m_weeklyTab = static_cast<WeeklyTab>(tab);
  // While another tab is open, the choice is only stored, and OnTabChanged applies it when the
  // weekly tab is opened.
  if (m_tab == TabType::Weekly) Load();
}

void LeaderboardPopup::Load() {
  UpdateRemaining();
  switch (m_tab) {
    case TabType::Local:
      return GetLocalLeaderboard();
    case TabType::Global:
      return GetGlobalLeaderboard();
    case TabType::Weekly:
      return RequestWeeklyLeaderboard();
  }
}

// ---- Common to all leaderboards

/// Shows a leaderboard of players. Keeps the scroll position if the list is already visible.
void LeaderboardPopup::ShowRows(std::vector<LeaderboardPlayer> rows, const LeaderboardPlayer* mine) {
  // For example, if season 7 is the current one and the player browses to season 6, `isPast` is
  // true and the rows don't show the reward view. The daily league and the dungeons use that view
  // regardless of the season.
  const bool isPast = m_season != TitleData::instance().season().number;
  const bool isViewingReward =
      m_tab != TabType::Global || (!isPast && SeasonLeaderboardTitle::CurrentSeasonActive());
  // Must come before the next call, which makes the list visible and would hide the difference
  // between a new list and an updated one.
  if (!playerList->Object().IsSelfActive()) playerList->SetPosition(0);
  OnChangedWeeklyTabMode(false);
  myItem->Object().SetActive(mine != nullptr);
  // Without an own row, the list takes the rectangle of the clan list. With one, it returns to the
  // area saved in OnCreated.
  playerList->Object().GetOrAddRect() = mine ? m_listAreaWithOwnRow : clanList->Object().GetOrAddRect();
  // The pinned row can't be tapped, so it shows no chest.
  if (mine) myItem->SetData(*mine, m_tab, m_tab == TabType::Local, m_isBeginnerLeaderboard);
  // The mode is set before the items, so that the new rows aren't filled with the tab and reward
  // flags of the previous list.
  playerList->SetMode(m_tab, isViewingReward, m_isBeginnerLeaderboard);
  playerList->Data.ResetItems(std::move(rows));
}

// Serves the daily league and the seasons too, through ShowRows. It doesn't touch the player's own
// row: for clans, that row was already hidden by ShowEmptyMessage when the request started.
void LeaderboardPopup::OnChangedWeeklyTabMode(bool isClan) {
  playerList->Object().SetActive(!isClan);
  clanList->Object().SetActive(isClan);
  emptyMessageText->Object().SetActive(false);
}

void LeaderboardPopup::ShowEmptyMessage(std::string_view reason) {
  playerList->Object().SetActive(false);
  clanList->Object().SetActive(false);
  myItem->Object().SetActive(false);
  emptyMessageText->Object().SetActive(true);
  emptyMessageText->text = reason;
}

void LeaderboardPopup::OnFrame() {
  // Comes first because it can change `m_season`, which decides whether UpdateRemaining has an end
  // date to show.
  ReloadOnSeasonChange();
  UpdateRemaining();
}

void LeaderboardPopup::UpdateRemaining() {
  // Gives the end of the displayed period, or nothing for a past season or when no matching
  // dungeon is running. The dungeon is looked up on other tabs as well, but used only on the
  // weekly one.
  const auto end = [&]() -> std::optional<DateTime> {
    const TitleData& content = TitleData::instance();
    if (m_tab == TabType::Local) return PlayerData::instance().leaderboard.GetEndTime();
    if (m_tab == TabType::Global && m_season == content.season().number) return content.season().EndDate();
    const Dungeon_WeeklyDungeon* dungeon = m_weeklyTab == WeeklyTab::Clan
                                               ? content.dungeon().GetOngoingClan()
                                               : content.dungeon().GetOngoingWeekly();
    if (m_tab == TabType::Weekly && dungeon) return TimeHelper::ToDateTimeIso8601Format(dungeon->endDate);
    return std::nullopt;
  }();
  const Ticks left = end ? TimeHelper::LeftTicks(*end) : Ticks(0);
  remainingValue->text =
      left > Ticks(0) ? std::string(Texts::leaderboardRemainingText()) + " " + TimeHelper::ToString(left)
                      : std::string(m_tab == TabType::Local ? "-" : "");
  // Although this is checked in each frame, the message hides the list, so the condition is false
  // again until new rows are shown.
  if (m_tab == TabType::Local && left <= Ticks(0) && playerList->Object().IsSelfActive())
    ShowEmptyMessage(Texts::leaderboardPendingText());  // the group's period has ended
}

// ---- The daily league

void LeaderboardPopup::GetLocalLeaderboard() {
  // Hides the previous tab's list at once. The text stays if the player has no group yet, or until
  // OnBattleArenaData receives players.
  ShowEmptyMessage(Texts::leaderboardPendingText());
  const std::string& group = PlayerData::instance().leaderboard.group;
  if (!group.empty())
    StartRoutine(LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType::Rank, group),
                 m_request);
}

void LeaderboardPopup::OnBattleArenaData(const BattleArenaNotifier::BattleArenaData& data) {
  // An empty reply leaves the pending text in place. If the data has no entry for the player, the
  // null pointer makes ShowRows hide the own row.
  if (m_tab == TabType::Local && !data.Players.empty())
    ShowRows(data.Players, data.Player ? &*data.Player : nullptr);
}

// ---- Seasons

int LeaderboardPopup::LatestSeason() const {
  const int number = TitleData::instance().season().number;
  // Until the start of the season in the title data has passed, the latest leaderboard is the
  // previous one. With number 8 and time left, the result is 7; once the ticks are negative, it is
  // 8.
  return SeasonLeaderboardTitle::TitleDataSeasonStartLeftTicks() >= Ticks(0) ? number - 1 : number;
}

/// Switches to the latest season when one begins or ends while the popup is open.
void LeaderboardPopup::ReloadOnSeasonChange() {
  const std::pair now(LatestSeason(), TitleData::instance().season().ongoing());
  // Stores the new pair and compares it with the former one. When season 8 starts, for instance,
  // (7, false) turns into (8, true) and the code below runs once.
  if (std::exchange(m_seasonState, now).value_or(now) == now) return;
  // The season changes even if another tab is open or the player was browsing an older season.
  // Only the reload depends on the tab.
  m_season = now.first;
  if (m_tab == TabType::Global) ReloadIfOpen();
}

void LeaderboardPopup::BrowseSeasons(int step) {
  // std::clamp needs an upper bound that isn't below the lower one, hence the inner std::max. If
  // the latest season is 5, a step of 1 from 5 stays at 5. If it is 2, the range shrinks to season
  // 3 alone.
  m_season =
      std::clamp(m_season + step, kFirstLeaderboardSeason, std::max(kFirstLeaderboardSeason, LatestSeason()));
  GetGlobalLeaderboard();
}

void LeaderboardPopup::ShowToastMessageNotReady() {
  ToastMessage::instance()->ShowMessageWithSound(Texts::leaderboardSeasonEndText());
}

void LeaderboardPopup::OnExpertToggled() {
  // Returns before the flag is flipped, so the choice is kept when there is no leaderboard to
  // switch.
  if (m_season < kFirstLeaderboardSeason) return ShowToastMessageNotReady();
  m_isBeginnerLeaderboard = !m_isBeginnerLeaderboard;
  GetGlobalLeaderboard();
}

void LeaderboardPopup::ShowSeasonHeader(int rank) {
  seasonTitle->SetInfo(m_season, rank, m_isBeginnerLeaderboard);
  previousSeasonButton->interactable = m_season > kFirstLeaderboardSeason;
  nextSeasonButton->interactable = m_season < LatestSeason();
  expertText->text =
      m_isBeginnerLeaderboard ? Texts::leaderboardBeginnerText() : Texts::leaderboardExpertText();
}

void LeaderboardPopup::GetGlobalLeaderboard() {
  // The rank isn't known before the reply, so the header starts with 0. If the player is among the
  // rows, the reply sets it again: position 4 becomes rank 5.
  ShowSeasonHeader(0);
  // Keeps a pull on the list from fetching a page of the previous leaderboard while this request
  // is running.
  m_nextPageKey = 0;
  if (m_season < kFirstLeaderboardSeason) return ShowEmptyMessage(Texts::leaderboardSeasonEndText());
  // Hiding the list also lets `fail` tell whether another reply has filled it in the meantime.
  ShowEmptyMessage("");
  const Ref<LeaderboardPopup> self = this;
  // The season and the choice of leaderboard are copied now, so that the reply can be compared
  // with what is displayed when it arrives.
  const auto show = [=, season = m_season, isBeginner = m_isBeginnerLeaderboard](
                        const std::vector<LeaderboardPlayer>& rows, int nextPageKey) {
    if (!self || self->m_tab != TabType::Global || self->m_season != season ||
        self->m_isBeginnerLeaderboard != isBeginner)
      return;  // the popup is gone or shows another list
    self->m_nextPageKey = nextPageKey;
    if (rows.empty()) return self->ShowEmptyMessage(Texts::seasonLeaderboardDesc());
    const auto mine = std::ranges::find_if(rows, &LeaderboardPlayer::me);
    self->ShowRows(rows, mine == rows.end() ? nullptr : &*mine);
    if (mine != rows.end()) self->ShowSeasonHeader(mine->position + 1);
  };
  const auto fail = [self](const std::string&) {  // keeps the list if another request has filled it
    if (self && self->m_tab == TabType::Global && !self->playerList->Object().IsSelfActive())
      self->ShowEmptyMessage(Texts::notYetTryLater());
  };
  // Key 0 requests the first page here, whereas 0 in `m_nextPageKey` means that there is nothing
  // to fetch. Further pages are loaded only for the beginners' leaderboard.
  if (m_isBeginnerLeaderboard)
    LobbyComponent::GetGlobalLeaderboardWithKey(m_season, true, 0, show, fail);
  else
    LobbyComponent::GetGlobalLeaderboard(m_season, show, fail);
}

void LeaderboardPopup::FetchNextPage() {
  if (m_tab != TabType::Global || !m_isBeginnerLeaderboard || m_nextPageKey == 0) return;
  // Taking the key also blocks further pulls while the page is loading. If the key is 50, the
  // member becomes 0; success then stores the key of the following page, and failure puts 50 back.
  const int page = std::exchange(m_nextPageKey, 0);
  // Both callbacks must call this before they use a member, since the popup may no longer exist
  // when they run.
  const auto isStillShown = [self = Ref<LeaderboardPopup>(this), season = m_season] {
    return self && self->m_tab == TabType::Global && self->m_isBeginnerLeaderboard &&
           self->m_season == season;
  };
  LobbyComponent::GetGlobalLeaderboardWithKey(
      m_season, true, page,
      [=, this](const std::vector<LeaderboardPlayer>& rows, int nextPageKey) {
        if (!isStillShown()) return;
        m_nextPageKey = nextPageKey;
        playerList->OnReceivedNewModelsForInsert(rows);
      },
      [=, this](const std::string&) {
        if (isStillShown()) m_nextPageKey = page;  // pulling the list again retries
      });
}

// ---- The weekly dungeon and the clan dungeon

void LeaderboardPopup::RequestWeeklyLeaderboard() {
  const bool hasNoClan = m_weeklyTab == WeeklyTab::Clan && !ClanComponent::Data.Get();
  ShowEmptyMessage(hasNoClan ? Texts::profilePopupClanExtra() : Texts::leaderboardPendingText());
  // Cleared because the handlers set it only if they find the player or the clan in the rows.
  weeklyRankText->text = "";
  const Dungeon& content = TitleData::instance().dungeon();
  // The sub-tab lets at most one of these two requests start. Without a running dungeon of that
  // kind, none does and the message above stays.
  if (const auto* dungeon = content.GetOngoingWeekly(); dungeon && m_weeklyTab == WeeklyTab::Individual)
    StartRoutine(LeaderboardRequests::GetWeeklyDungeonLeaderboard(StartDateKey(*dungeon)), m_request);
  if (const auto* dungeon = content.GetOngoingClan(); dungeon && m_weeklyTab == WeeklyTab::Clan)
    StartRoutine(LeaderboardRequests::GetWeeklyClanDungeonLeaderboard(StartDateKey(*dungeon)), m_request);
}

void LeaderboardPopup::OnWeeklyRows(const std::vector<WeeklyDungeonLeaderboardRow>& rows) {
  if (m_tab != TabType::Weekly || m_weeklyTab != WeeklyTab::Individual) return;
  // `rows` is empty if there are no results yet, or if the server has refused the request.
  if (rows.empty()) return ShowEmptyMessage(Texts::supportWeeklyDungeon());
  const PlayerData& player = PlayerData::instance();
  std::vector<LeaderboardPlayer> players;
  for (const WeeklyDungeonLeaderboardRow& row : rows) {
    // The reference is valid only until the next emplace_back, so each row is completed within its
    // own pass.
    LeaderboardPlayer& each = players.emplace_back(row.GetLeaderboardPlayer());
    if (!each.me()) continue;
    each.name = player.player.nickname;  // the server's data may be older
    each.country = player.CountryCode();
    each.purchased = player.season.PassQuori ? "true" : "false";
  }
  const auto mine = std::ranges::find_if(players, &LeaderboardPlayer::me);
  if (mine != players.end()) weeklyRankText->text = Texts::GetOridinalRank(mine->position + 1);
  ShowRows(players, mine == players.end() ? nullptr : &*mine);
}

void LeaderboardPopup::OnWeeklyClanRows(const std::vector<WeeklyDungeonLeaderboardRow>& rows) {
  if (m_tab != TabType::Weekly || m_weeklyTab != WeeklyTab::Clan) return;
  if (rows.empty()) {
    if (ClanComponent::Data.Get()) ShowEmptyMessage(Texts::supportWeeklyDungeon());
    return;  // players without a clan still see the hint to join one
  }
  std::vector<LeaderboardClan> clans;
  // The values are matched by position, so their order must follow the fields of LeaderboardClan.
  for (const WeeklyDungeonLeaderboardRow& row : rows)
    clans.push_back({row.position, row.registered_time, row.clan_name, row.clan_emblem_index,
                     row.clan_emblem_color, row.weekly_point, row.clan_id});
  const auto mine = std::ranges::find_if(
      clans, [](const LeaderboardClan& clan) { return ClanComponent::IsMyClanByName(clan.name); });
  // Must be read before the clans are moved into the list below, as `mine` points into this
  // vector.
  if (mine != clans.end()) weeklyRankText->text = Texts::GetOridinalRank(mine->position + 1);
  OnChangedWeeklyTabMode(true);
  clanList->Data.ResetItems(std::move(clans));
}

}  // namespace Viza
