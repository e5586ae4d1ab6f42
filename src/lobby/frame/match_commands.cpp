// The ways from the lobby into a match.
#include <algorithm>

#include "core/app_service.h"
#include "core/kits/customer_support_manager.h"
#include "core/kits/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/toast_message.h"
#include "lobby/frame/main_scene.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "popups/modes/matching_popup.h"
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

static void ShowComingSoon() { ToastMessage::instance()->ShowMessageWithSound(Texts::naviBar_commingSoon()); }

void MainScene::OpenFriendMatchUI(GameMode, std::string_view, int) { ShowComingSoon(); }
void MainScene::OpenPlayInClan(GameMode, std::string_view, int) { ShowComingSoon(); }
void MainScene::OpenMirrorModeInfoUI() { AppService::CustomerSupport().OpenMirrorModeInfo(); }
void MainScene::PlayEvent(GameMode) { ShowComingSoon(); }
void MainScene::OpenQuorinModePopup(const std::function<void()>&) { ShowComingSoon(); }

}  // namespace Viza
