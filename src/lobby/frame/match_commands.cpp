// The ways from the lobby into a match.
#include <algorithm>

#include "core/app_service.h"
#include "core/kits/customer_support_manager.h"
#include "core/kits/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "lobby/clan/guild_panel.h"
#include "lobby/frame/main_scene.h"
#include "lobby/frame/main_server_checker.h"
#include "player/backend/clan_component.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "popups/modes/match_with_friend_popup.h"
#include "popups/modes/matching_popup.h"
#include "popups/modes/quorin_popup.h"
#include "rules/title_data.h"
#include "texts/texts.h"

namespace Viza {

void MainScene::Alert(std::string_view title, std::string_view text) {
  OpenPopup<AlertPopup>([&](AlertPopup& popup) {
    popup.SetTitle(title);
    popup.SetText(text);
  });
}

/// How long the search will take, in seconds.
static int EstimateOf(GameMode mode) {
  const ConstantsGeneral& general = TitleData::instance().constants().general;
  if (mode == GameMode::Coop || mode == GameMode::Dungeon) return general.ejet;
  if (mode != GameMode::Battle) return general.djet;
  const int byTrophies =
      static_cast<int>(general.jetpert * static_cast<float>(PlayerData::instance().BattleTrophy()));
  return std::max(general.minjet, std::min(byTrophies, general.maxjet));
}

void MainScene::PlayBattle() {
  if (GuidanceHelper::IsCurrentRunningTriggerFirst()) AppService::Tracking().Event("Tutorial_Lobby_End");
  AppService::Tracking().Event("PlayBattle_Click");
  serverChecker->Check();
  OpenQuickMatchUI(GameMode::Battle, {}, 0);
}

void MainScene::OpenQuickMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) {
  AppService::Tracking().Event("OpenQuickMatchUI");
  const OnlineManager::Match match{.gameMode = gameMode,
                                   .dungeonId = std::string(dungeonId),
                                   .dungeonLevel = dungeonLevel,
                                   .owner = this,
                                   .afterFail = [this] { GiveUpMatch(); }};
  if (!OnlineManager::instance->QuickMatch(match))
    return Alert(Texts::failToMatchByNetworkTitle(), Texts::failToMatchByNetworkText());
  OpenMatching(EstimateOf(gameMode));
  if (OpenedMatchingUI) OpenedMatchingUI();
}

void MainScene::OpenMatching(int estimatedSeconds) {
  m_matching = &OpenPopup<MatchingPopup>([&](MatchingPopup& popup) {
    popup.SetupText();
    popup.SetEstimatedTime(estimatedSeconds);
    popup.onClose.Add(this, [] { OnlineManager::instance->CancelMatch(); });
  });
}

/// The search has ended without an opponent: nobody waits for ever.
void MainScene::GiveUpMatch() {
  if (m_matching) m_matching->Close();
  m_matching = nullptr;
  Alert(Texts::failToMatchByNetworkTitle(), Texts::failToMatchByNetworkText());
}

// ---- With a friend, or with the clan

void MainScene::OpenFriendMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) {
  const auto alert = [this](Texts::Producer title, Texts::Producer text) {
    return [=, this] { Alert(title(), text()); };
  };
  OpenPopup<MatchWithFriendPopup>([&](MatchWithFriendPopup& popup) {
    popup.SetPopup(
        gameMode, dungeonId, dungeonLevel,
        {.onCreateFail = alert(Texts::failToCreateFriendRoomTitle, Texts::failToCreateFriendRoomText),
         .onJoinFail = alert(Texts::failToJoinFriendRoomTitle, Texts::failToJoinFriendRoomText),
         .onNetworkFail = alert(Texts::failToMatchByNetworkTitle, Texts::failToMatchByNetworkText)});
  });
  if (OpenedMatchingUI) OpenedMatchingUI();
}

/// The clan's page knows its own buttons.
void MainScene::OpenPlayInClan(GameMode gameMode, std::string_view, int) {
  if (!ClanComponent::Data.Get()) return Alert(Texts::playInClan(), Texts::clanError_notClanMember());
  if (OpenedMatchingUI) OpenedMatchingUI();
  GoToClan();
  if (GuildPanel* clan = GetPanel<GuildPanel>()) clan->PlayInClan(gameMode);
}

// ---- The other game modes

void MainScene::OpenMirrorModeInfoUI() { AppService::CustomerSupport().OpenMirrorModeInfo(); }
void MainScene::PlayEvent(GameMode) {}

void MainScene::OpenQuorinModePopup(const std::function<void()>& onOpened) {
  serverChecker->Check();
  OpenPopup<QuorinPopup>([&](QuorinPopup& popup) {
    popup.SetFlow(std::exchange(quorinPopupFlow, QuorinPopupFlow::Released()));
  });
  if (onOpened) onOpened();
}

}  // namespace Viza
