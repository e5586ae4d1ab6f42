#include "lobby/battle/battle_panel.h"

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/loading/loading_screen.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/bridge.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "lobby/battle/advertisement_buff_lobby.h"
#include "lobby/battle/battle_button.h"
#include "lobby/battle/quorin_button.h"
#include "lobby/offers/shop_shortcut_button.h"
#include "lobby/quests/seven_days_mission_popup.h"
#include "lobby/ranking/leaderboard_bubble.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/menu_box.h"
#include "player/badges/quest_manager.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/badges/seven_days_mission_manager.h"
#include "player/changes/player_data_manager.h"
#include "player/guidance/guidance.h"
#include "player/lobby/leaderboard_requests.h"
#include "player/lobby/lobby_data.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/online_manager.h"
#include "popups/quests/quest_main_popup.h"
#include "popups/ranking/leaderboard_popup.h"
#include "popups/season/season_reset_popup.h"
#include "popups/shop/advertisement_buff_popup.h"
#include "popups/shop/advertisement_store_popup.h"
#include "popups/trophies/tier_popup.h"
#include "records/quests/new_quest_helper.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/battles/coop_rule.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "texts/failures.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(BattlePanel);

// ---- Life cycle

void BattlePanel::OnCreated() {
  BasePanel::OnCreated();
  battleButton->SetOnClick([this] {
    if (OnClickBattleButton) OnClickBattleButton();
  });
  quorinButton->SetOnClick([this] {
    if (OnClickCoopButton) OnClickCoopButton();
  });
  sevenDaysMissionButton->SetActive(false);
  leaderboardBubble->Close();
  BattleArenaNotifier::OnLocalLeaderboardChanged->Add(this, &BattlePanel::OnLocalLeaderboardChanged);
  // The player's rank also changes when others in their league win duels.
  LeaderboardRequests::BattleArenaDataReceived->Add(this, [this](const auto& arena) {
    if (arena.Player && leaderboardBubble->Object().IsSelfActive())
      OnLocalLeaderboardChanged(*arena.Player, nullptr, PlayerData::instance().leaderboard.GetEndTime());
  });
}

void BattlePanel::OnStarted() {
  ShowLoadingState();
  StartRoutine(StartUp());
}

void BattlePanel::ShowLoadingState() {
  OnlineManager* session = OnlineManager::instance;
  if (!session) return;
  const auto show = [this](LoadingStates state) { loadingText->text = NameOf(state); };
  show(session->loadingState());
  session->OnLoadingStateChanged.Add(this, show);
}

void BattlePanel::RefreshShopShortcut() { shopShortcutButton->RefreshShortcuts(); }

Routine BattlePanel::StartUp() {
  while (!isPlayerDataReady) co_await Seconds{0.1f};
  // Stores the counters' current values if none are stored yet, so that later changes are shown.
  PlayerDataManager::instance().InitialPlayerData();
  Init();
  StartRoutine(PollRank(), m_leaderboardRoutine);
  PlayerData::instance().SevenDaysMissionChanged.Add(
      this, &BattlePanel::SetSevenDaysMissionButtonActiveBasedOnCheck);
  SetSevenDaysMissionButtonActiveBasedOnCheck();
}

/// Requests the player's rank in their leaderboard group. Repeats the request every minute while the bubble
/// shows the rank.
Routine BattlePanel::PollRank() {
  constexpr float kPollIntervalSeconds = 60;
  for (std::string requestedGroup;; co_await Seconds{kPollIntervalSeconds}) {
    const std::string group = PlayerData::instance().leaderboard.group;
    if (group.empty() || (group == requestedGroup && !leaderboardBubble->Object().IsSelfActive())) continue;
    requestedGroup = group;
    co_await LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType::Rank, group);
  }
}

void BattlePanel::OnEnabled() {
  QuestManager::OnEnabled();
  SevenDaysMissionManager::OnEnabled();
}

void BattlePanel::OnDisabled() {
  QuestManager::OnDisabled();
  SevenDaysMissionManager::OnDisabled();
  sevenDaysMissionBtnTimeRoutine.Stop();
}

/// Whether the page is in the middle of the screen. Allows for rounding errors of the scaled layout.
bool BattlePanel::IsCentred() const {
  return Object().Size().y > 0 && std::abs(Object().WorldPosition().x) < 0.001f;
}

/// Updates the button for card chests. When the page first becomes visible, also shows how the player's
/// coins, trophies and other counters have changed.
void BattlePanel::OnFrame() {
  cardChestButton->interactable = PlayerData::instance().CoopTickets() >=
                                  CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  if (!isNotLobbyStarted || !isPlayerDataReady || !IsCentred() || LoadingScreen::IsVisible()) return;
  isNotLobbyStarted = false;
  bool dontLoadTitleData = false;
  lobbyBridge->TryGet(DontLoadTitleDataKey, dontLoadTitleData);
  PlayerDataManager::instance().StartLobby(battleButton->Object().WorldPosition(),
                                           quorinButton->Object().WorldPosition());
  StartRoutine(PollLobbyData(dontLoadTitleData));
}

// ---- Events

void BattlePanel::OnPlayerDataChanged() {
  BasePanel::OnPlayerDataChanged();
  PlayerDataManager::instance().CheckNotification();
  battleButton->Setup();
  adBuffLobby->Bind();
}

/// Shows the new tier. First waits while a popup explains the reset for a new season. When the tier's popup
/// is closed, the counters are updated again, without the check for a new tier.
static Routine ShowTierPopup(int previous, int tier) {
  BaseScene& scene = *Spotlight::sceneCommand();
  while (dynamic_cast<SeasonResetPopup*>(scene.GetCurrentPopup())) co_await NextFrame{};
  scene.OpenPopup<TierPopup>([&](TierPopup& popup) {
    popup.SetPopup(previous, tier);
    popup.onClose.Add(&popup, [] { PlayerDataManager::instance().CloseTierPopup(); });
  });
}

void BattlePanel::OnTierChanged(int previous, int tier) {
  Log(Format("OnTierChanged {0} {1}", previous, tier));
  // Runs on the scene, because a hidden page can't start routines.
  Spotlight::sceneCommand()->StartRoutine(ShowTierPopup(previous, tier));
}

void BattlePanel::OnLevelChanged(int previous, int level) {
  Log(Format("OnLevelChanged {0} {1}", previous, level));
  if (mainScene) mainScene->QueueLevelUpPopup(previous, level);
}

void BattlePanel::OnPanelChanged(bool isCurrent) {
  BasePanel::OnPanelChanged(isCurrent);
  menuBox->HideMenuBox();
}

bool BattlePanel::TryCloseMenuOrCancel() {
  const bool wasMenuOpen = menuBox->IsOpen();
  menuBox->HideMenuBox();
  return shopShortcutButton->CloseOffersList() || wasMenuOpen;
}

void BattlePanel::OnLocalLeaderboardChanged(const LeaderboardPlayer& player, const LeaderboardPlayer*,
                                            DateTime endTime) {
  const BaseScene* scene = Spotlight::sceneCommand();
  if (GuidanceHelper::OngoingGuidanceLockSwipePanel()) return;
  if (scene && dynamic_cast<LeaderboardPopup*>(scene->GetCurrentPopup())) return;
  leaderboardBubble->SetData(player, endTime, [this] { OnLeagueButtonClicked(); });
}

// ---- The seven-day missions

void BattlePanel::SetSevenDaysMissionButtonActiveBasedOnCheck() {
  const bool areMissionsOpen =
      SealedContentsManager::instance().IsUnsealed(SealedContentsTypes::SevenDaysMission).Confirmed();
  const bool isShown =
      areMissionsOpen && !SevenDaysMissionHelper::IsLimitTimeOver(PlayerData::instance().sevenDaysMission);
  sevenDaysMissionButton->SetActive(isShown);
  if (isShown) StartRoutine(ShowSevenDaysCountdown(), sevenDaysMissionBtnTimeRoutine);
}

Routine BattlePanel::ShowSevenDaysCountdown() {
  while (const auto& missions = PlayerData::instance().sevenDaysMission) {
    const Ticks left = TimeHelper::LeftTicks(missions->totalLimitTimestamp);
    if (left <= Ticks::zero()) break;
    sevenDaysTimeText->text = SevenDaysMissionHelper::LobbyButtonTimeToString(left);
    co_await Seconds{10};
  }
  sevenDaysMissionButton->SetActive(false);
}

// ---- Buttons

void BattlePanel::OnQuestButtonClicked() {
  // While the game loads new quests, the popup would close at once.
  const PlayerData& player = PlayerData::instance();
  if (QuestDailyExtension::GetLeftSecs(player.quest_daily) <= 0 || !player.quest_largeAdBox)
    return ToastMessage::instance()->ShowMessageWithSound(Texts::notYetTryLater());
  Spotlight::sceneCommand()->OpenPopup<QuestMainPopup>([](QuestMainPopup& popup) { popup.OpenWithSetup(0); });
}
void BattlePanel::OnMissionButtonClicked() {
  Spotlight::sceneCommand()->OpenPopup<SevenDaysMissionPopup>([this](SevenDaysMissionPopup& popup) {
    popup.OpenWithSetup([this] { SetSevenDaysMissionButtonActiveBasedOnCheck(); });
  });
}
void BattlePanel::OnLeagueButtonClicked() {
  leaderboardBubble->Close();
  if (mainScene) mainScene->GoToLeaderboard(LeaderboardTabType::Local, LeaderboardWeeklyTab::Clan, true);
}
void BattlePanel::OnAdBuffButtonClicked() {
  AppService::Tracking().Event("act_open_adBuff_button");
  Spotlight::sceneCommand()->OpenPopup<AdvertisementBuffPopup>();
}
void BattlePanel::OnAdStoreButtonClicked() {
  AppService::Tracking().Event("act_open_adStore_button");
  Spotlight::sceneCommand()->OpenPopup<AdvertisementStorePopup>(
      [](AdvertisementStorePopup& popup) { popup.Populate(); });
}

void BattlePanel::OnClickCardChestBtn() {
  if (mainScene) mainScene->FocusPanelItem(PanelContentType::ShopChest);
}
bool BattlePanel::CheckPrice(int) {
  const bool hasEnoughTickets = PlayerData::instance().CoopTickets() >=
                                CoopRule::GetChestPriceInTickets(TitleData::instance().garage(), 1);
  if (!hasEnoughTickets)
    AlertPopup::Open(Texts::alertPopupBuyDailyDealFailedTitle(), Texts::alertPopupFailedWithTicket());
  return hasEnoughTickets;
}

/// Shows the page with its optional parts.
void BattlePanel::Preview() {
  LoadExampleContent();
  PlayerData::instance().gameProgress.Set(ProgressType::GamePlayed, 50);
  SealedContentsManager::instance().Init();
  SealedContentsManager::instance().RefreshAll();
  battleButton->Preview();
  adBuffLobby->Preview();
  shopShortcutButton->Preview();
  sevenDaysMissionButton->SetActive(true);
  leaderboardBubble->SetData({.position = 11}, TimeHelper::UtcNow() + std::chrono::hours(14), {});
}

}  // namespace Viza
