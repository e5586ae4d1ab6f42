// The part of MainScene that starts matches.
#include <algorithm>

#include "core/app_service.h"
#include "core/loading/progress_loading_screen.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/alert_popup.h"
#include "core/popups/yes_no_popup.h"
#include "engine/format.h"
#include "lobby/clan/guild_panel.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/main_server_checker.h"
#include "player/backend/clan_component.h"
#include "player/backend/failure_text.h"
#include "player/backend/lobby_component.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
#include "player/session/connection_problem.h"
#include "player/session/current_game.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "popups/modes/match_with_friend_popup.h"
#include "popups/modes/matching_popup.h"
#include "popups/modes/new_nickname.h"
#include "popups/modes/quorin_popup.h"
#include "popups/modes/random_mirror_info_popup.h"
#include "records/functions/tickets.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "texts/clans.h"
#include "texts/common.h"
#include "texts/failures.h"
#include "texts/modes.h"
#include "texts/session.h"
#include "texts/text_getter.h"

namespace Viza {

void MainScene::Alert(std::string_view title, std::string_view text) { AlertPopup::Open(title, text); }

/// Blocks the screen until the returned function is called.
static std::function<void()> ShowProgressScreen() {
  return [token = ProgressLoadingScreen::instance()->Append()] {
    ProgressLoadingScreen::instance()->Remove(token);
  };
}
/// Returns a function that calls `hideProgress`, and then `next` if the lobby is still open.
static std::function<void()> MakeSuccessHandler(std::function<void()> hideProgress, MainScene* lobby,
                                                void (MainScene::*next)()) {
  return [=, lobby = Ref<MainScene>(lobby)] {
    hideProgress();
    if (lobby) (lobby.Get()->*next)();
  };
}

/// Returns a function that calls `hideProgress` and then, if the lobby is still open, shows why the request
/// has failed.
static ErrorAction MakeErrorHandler(std::function<void()> hideProgress, MainScene* lobby) {
  return [=, lobby = Ref<MainScene>(lobby)](const std::string& reason) {
    hideProgress();
    if (lobby) AlertPopup::Open(Texts::failToCreateFriendRoomTitle(), FailureText(reason));
  };
}

/// The expected duration of the search, in seconds.
static int EstimateSearchSeconds(GameMode mode) {
  const ConstantsGeneral& general = TitleData::instance().constants().general;
  if (mode == GameMode::Coop || mode == GameMode::Dungeon) return general.ejet;
  if (mode != GameMode::Battle) return general.djet;
  const int secondsByTrophies =
      static_cast<int>(general.jetpert * static_cast<float>(PlayerData::instance().BattleTrophy()));
  return std::max(general.minjet, std::min(secondsByTrophies, general.maxjet));
}

static MatchWithFriendPopup& OpenFriendMatchPopup(MainScene& lobby, GameMode mode, std::string_view dungeonId,
                                                  int dungeonLevel) {
  const auto alert = [](Texts::TextGetter title, Texts::TextGetter text) {
    return [=] { AlertPopup::Open(title(), MatchProblemText(NicknameErrorOr(text()))); };
  };
  return lobby.OpenPopup<MatchWithFriendPopup>([&](MatchWithFriendPopup& popup) {
    popup.SetPopup(
        mode, dungeonId, dungeonLevel,
        {.onCreateFail = alert(Texts::failToCreateFriendRoomTitle, Texts::failToCreateFriendRoomText),
         .onJoinFail = alert(Texts::failToJoinFriendRoomTitle, Texts::failToJoinFriendRoomText),
         .onNetworkFail = alert(Texts::failToMatchByNetworkTitle, Texts::failToMatchByNetworkText),
         .onRoomFull = [] {
           // The second line is about clan invitations, so it isn't shown.
           const std::string_view text = Texts::sharedGameIsTaken();
           AlertPopup::Open(Texts::failToJoinFriendRoomTitle(), text.substr(0, text.find('\n')));
         }});
  });
}

void MainScene::PlayBattle() {
  if (GuidanceHelper::IsCurrentRunningTriggerFirst()) AppService::Tracking().Event("Tutorial_Lobby_End");
  AppService::Tracking().Event("PlayBattle_Click");
  serverChecker->Check();
  OpenQuickMatchUI(GameMode::Battle, {}, 0);
}

void MainScene::OpenQuickMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) {
  AppService::Tracking().Event("OpenQuickMatchUI");
  const Match match{.gameMode = gameMode,
                    .dungeonId = std::string(dungeonId),
                    .dungeonLevel = dungeonLevel,
                    .owner = this,
                    .afterFail = [this] { OnMatchFailed(); }};
  if (!OnlineManager::instance->QuickMatch(match))
    return Alert(Texts::failToMatchByNetworkTitle(), NicknameErrorOr(Texts::failToMatchByNetworkText()));
  OpenMatchingPopup(EstimateSearchSeconds(gameMode), {});
  NotifyMatchingUIOpened();
}

/// Repeats the last search, because its battle didn't begin. Does nothing if the player is already searching
/// again.
void MainScene::SearchAgain() {
  const GameMode mode = currentGameMode;
  const Ref<MatchSearch>& last = OnlineManager::instance->search;
  if (last && last->IsRunning()) return;
  if (const std::string code = last ? last->HostedRoomPassword() : ""; !code.empty()) {
    if (last->RequestedMatch().isSharedWithClan) {
      GoToClan();
      return GetPanel<GuildPanel>()->PlayInClan(mode, code);
    }
    return OpenFriendMatchPopup(*this, mode, *currentDungeonId, last->RequestedMatch().dungeonLevel)
        .ReopenRoom(code);
  }
  if (mode == GameMode::Mirror) return PayAndPlayMirrorMode();
  OpenQuickMatchUI(mode, *currentDungeonId, currentDungeonLevel);
}

/// Shows the running search. Closing the popup cancels the search. `afterCancel` only runs if there was still
/// a search to cancel.
void MainScene::OpenMatchingPopup(int estimatedSeconds, std::function<void()> afterCancel) {
  m_matchingPopup = &OpenPopup<MatchingPopup>([&](MatchingPopup& popup) {
    popup.SetupText(currentGameMode);
    popup.SetEstimatedTime(estimatedSeconds);
    popup.onClose.Add(this, [this, afterCancel] { OnlineManager::instance->CancelMatch(this, afterCancel); });
  });
}

/// Calls and clears OpenedMatchingUI, so that the popup from which the match was started can close.
void MainScene::NotifyMatchingUIOpened() {
  if (const auto notify = std::exchange(OpenedMatchingUI, {})) notify();
}

/// Closes the popup of a search that has failed, and shows the reason.
void MainScene::OnMatchFailed() {
  if (m_matchingPopup) m_matchingPopup->Close();
  m_matchingPopup = nullptr;
  Alert(Texts::failToMatchByNetworkTitle(), MatchProblemText(Texts::failToMatchByNetworkText()));
}

// ---- Friends and clan

void MainScene::OpenFriendMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) {
  OpenFriendMatchPopup(*this, gameMode, dungeonId, dungeonLevel);
  NotifyMatchingUIOpened();
}

/// Opens the clan's page to play with another member. Ignores the given dungeon, because clans play the clan
/// dungeon that is currently open.
void MainScene::OpenPlayInClan(GameMode gameMode, std::string_view, int) {
  if (!ClanComponent::Joined()) return Alert(Texts::playInClan(), Texts::clanError_notClanMember());
  AppService::Tracking().EventPlayInClanButton(gameMode);
  NotifyMatchingUIOpened();
  GoToClan();
  if (GuildPanel* page = GetPanel<GuildPanel>()) page->PlayInClan(gameMode);
}

// ---- Mirror duels and the Quorin modes

void MainScene::OpenMirrorModeInfoUI() {
  OpenPopup<RandomMirrorInfoPopup>([](RandomMirrorInfoPopup& popup) {
    popup.SetTitle(Texts::mirrorModeInfoPopupTitle());
    popup.SetText(
        Texts::mirrorModeInfoPopupBodyText1(),
        Format(Texts::mirrorModeInfoPopupBodyText2(), Constants::randomMirrorModeDeckCriticalDamage));
  });
}

/// Asks the player to use a ticket for a mirror duel. If they have none, first requests back the ticket of an
/// interrupted search, which the server may still have.
void MainScene::PlayEvent(GameMode) {
  serverChecker->Check();
  if (PlayerData::instance().MirrorTickets() > 0) return AskToUseMirrorTicket();
  const auto hideProgress = ShowProgressScreen();
  LobbyComponent::ReturnMirrorModeTicket(
      {}, MakeSuccessHandler(hideProgress, this, &MainScene::AskToUseMirrorTicket),
      [hideProgress, self = Ref<MainScene>(this)](const std::string& reason) {
        hideProgress();
        if (!self) return;
        if (reason == Functions::kNoTicketInUse) return self->AskToBuyMirrorTicket();
        self->Alert(Texts::requestFailed(), FailureText(reason));
      });
}

/// Offers a ticket for diamonds, if the player has enough of them.
void MainScene::AskToBuyMirrorTicket() {
  static constexpr int kPrice = Constants::randomMirrorModeTicketDiaPrice;
  if (PlayerData::instance().Diamonds() < kPrice)
    return Alert(Texts::requestFailed(), Texts::alertPopupFailedWithTicket());
  OpenPopup<YesNoPopup>([this](YesNoPopup& popup) {
    popup.SetPopup(Texts::notificationTitle(), Format("{0}\n{1}", Texts::alertPopupFailedWithTicket(),
                                                      Format(Texts::alertPopupBuyForTicket(), kPrice)));
    popup.onYes.Add(this, [this] {
      const auto hideProgress = ShowProgressScreen();
      LobbyComponent::MirrorModeTicketBuyAndUse(
          {}, MakeSuccessHandler(hideProgress, this, &MainScene::PlayMirrorMode),
          MakeErrorHandler(hideProgress, this));
    });
  });
}

void MainScene::AskToUseMirrorTicket() {
  OpenPopup<YesNoPopup>([this](YesNoPopup& popup) {
    popup.SetPopup(Texts::notificationTitle(), Texts::confirmMirrorModeText(),
                   Texts::mirrorModePopupAlertLinkYes(), Texts::configPopupAlertLinkNo());
    popup.onYes.Add(this, &MainScene::PayAndPlayMirrorMode);
  });
}

/// Pays with a ticket and starts the search. The server takes no ticket if the player has already paid for a
/// duel that hasn't begun.
void MainScene::PayAndPlayMirrorMode() {
  const auto hideProgress = ShowProgressScreen();
  LobbyComponent::ConsumeMirrorModeTicket({},
                                          MakeSuccessHandler(hideProgress, this, &MainScene::PlayMirrorMode),
                                          MakeErrorHandler(hideProgress, this));
}

/// Searches for a mirror duel, for which the player has already used a ticket. Requests the ticket back if
/// the search fails or is cancelled.
void MainScene::PlayMirrorMode() {
  AppService::Tracking().EventJoinButton(JoinButtons::Join_Mirror);
  const Match match{.gameMode = GameMode::Mirror, .dungeonId = {}, .owner = this, .afterFail = [this] {
                      OnMatchFailed();
                      ReturnMirrorModeTicket();
                    }};
  if (OnlineManager::instance->QuickMatch(match)) {
    return OpenMatchingPopup(TitleData::instance().constants().general.ejet,
                             [this] { ReturnMirrorModeTicket(); });
  }
  Alert(Texts::failToMatchByNetworkTitle(), Texts::failToMatchByNetworkText());
  ReturnMirrorModeTicket();
}

/// Requests the ticket back. The server refuses this if the ticket was already returned, or if its duel has
/// begun.
void MainScene::ReturnMirrorModeTicket() {
  const auto request = [](const RequestCallback& end) {
    LobbyComponent::ReturnMirrorModeTicket({}, [end] { end(RequestResult::Succeeded); }, end);
  };
  StartRoutine(
      RunWithRetries(request, {}, [hideProgress = ShowProgressScreen()](RequestResult) { hideProgress(); }));
}

void MainScene::OpenQuorinModePopup(const std::function<void()>& onOpened) {
  serverChecker->Check();
  OpenPopup<QuorinPopup>([&](QuorinPopup& popup) {
    popup.SetFlow(std::exchange(quorinPopupFlow, QuorinPopupFlow::Released()));
  });
  if (onOpened) onOpened();
}

}  // namespace Viza
