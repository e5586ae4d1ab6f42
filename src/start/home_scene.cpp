#include "start/home_scene.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/content/version_checker.h"
#include "core/loading/home_loading_screen.h"
#include "core/platform/class_tracking.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/bridge.h"
#include "core/scenes/screen_off_time_controller.h"
#include "core/sound/background_music.h"
#include "core/sound/sound_manager.h"
#include "engine/clock.h"
#include "engine/device/data_files.h"
#include "engine/device/web.h"
#include "engine/format.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"
#include "player/session/connection_problem.h"
#include "player/session/online_manager.h"
#include "player/session/rejoin_info.h"
#include "player/session/sign_in_texts.h"
#include "rules/constants/lobby.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"
#include "start/loader.h"
#include "texts/common.h"
#include "texts/failures.h"
#include "texts/session.h"

namespace Viza {

REGISTER_COMPONENT(HomeScene);

using SceneType = ScreenOffTimeController::SceneType;

static PerWorld<bool> isFirstHomeScene = true;

static double CappedRealTime() { return World::Current().GetClock().CappedRealTime(); }
static OnlineManager& Session() { return **OnlineManager::instance; }
static constexpr ClassTracking Track{"HomeScene"};

void HomeScene::OnCreated() {
  BaseScene::OnCreated();
  ScreenOffTimeController::OnSceneCreated(SceneType::HomeScene);
}
void HomeScene::OnStarted() { StartRoutine(StartUp()); }
void HomeScene::OnDestroyed() {
  ScreenOffTimeController::OnSceneDestroyed(SceneType::HomeScene);
  BaseScene::OnDestroyed();
}

Routine HomeScene::StartUp() {
  HomeLoadingScreen* screen = HomeLoadingScreen::instance();
  screen->SetProgress(0.03f);
  loadingStartedAt = CappedRealTime();
  m_loadingTimeout.Restart();
  AppService::Tracking().Event("Loading_Screen_seen");
  if (!Loader::Loaded()) {
    for (int i = 0; i < waitLoadingScreenFrames; ++i) co_await NextFrame{};
    Instantiate(loader.name);
  }
  StartRoutine(PlayMusic());
  Session().OnLoadingStateChanged.Add(this, &HomeScene::UpdateLoading);
  Session().InvokeLoadingStateChanged(LoadingStates::Initializing);
  co_await RepeatUntilPassed(std::make_shared<VersionChecker>(CreateDialogs()));
  Session().InvokeLoadingStateChanged(LoadingStates::VersionChecked);
  co_await RepeatUntilPassed(std::make_shared<RevisionChecker>(CreateDialogs()));
  AppService::Tracking().Event("revision_checked");
  screen->StartShowHints();
  StartSession();
}

Routine HomeScene::PlayMusic() {
  co_await Until{
      [] { return !HomeLoadingScreen::instance() || HomeLoadingScreen::instance()->StartMusic(); }};
  BackgroundMusic* music = BackgroundMusic::instance();
  if (std::exchange(isFirstHomeScene.Get(), false)) {
    if (SoundManager* sounds = SoundManager::instance())
      audioSource->SetVolume(audioSource->Volume() * sounds->MasterSFXVolume());
    audioSource->Play();
    if (music && audioSource->Volume() > 0) music->KeepPlayingUntilEnd(*audioSource);
  }
  if (music) music->PlayMusic("Main");
}

Routine HomeScene::RepeatUntilPassed(std::shared_ptr<StartCheck> check) {
  while (!check->HasPassed()) {
    co_await check->Check(true);
    if (CappedRealTime() < m_nextCheckAt)
      co_await Until{[this] { return CappedRealTime() >= m_nextCheckAt; }};
  }
}

void HomeScene::DelayNextCheck() {
  constexpr double kDelaySeconds = 2;  // seconds, as long as the message is shown
  m_nextCheckAt = CappedRealTime() + kDelaySeconds;
  ToastMessage::instance()->ShowMessage(Texts::checkingVersionText());
}

void HomeScene::StartSession() {
  m_step = Step::Session;
  m_loadingTimeout.Restart();
  if (std::exchange(Session().isAccountUsedElsewhere, false))
    return OpenAlert(Texts::notificationTitle(), Texts::playedElsewhereText(), [this] { StartSession(); });
  // Doesn't start the session if the game has no permission to read its files. Without the player's login, it
  // would create a new account.
  if (const std::string& file = DataFiles::UnreadablePath(); !file.empty())
    return OpenAlert(Texts::requestFailed(), Format(Texts::fileLockedText(), file),
                     [this] { StartSession(); });
  AuthManager::instance().SetOnSilentLoginFailed(this, [this] { OpenAlertPopup("SetOnSilentLoginFailed"); });
  AuthManager::instance().onAccountMissing.Set(this, [this](auto provider) { AskForAccount(provider); });
  Log(Format("HomeScene:Init reset={0}", Session().isReset));
  Session().StartOrResumeSession();
}

/// Moves the progress bar, at most to `kMaxProgress`. The rest of the bar is for loading the next scene.
void HomeScene::UpdateLoading(LoadingStates state) {
  constexpr float kMaxProgress = 0.65f;
  if (state != LoadingStates::Disconnected && state > m_highestLoadingState) {
    m_highestLoadingState = state;
    m_loadingTimeout.Restart();
  }
  if (state != LoadingStates::Disconnected)
    progress = std::min(progress + (state <= LoadingStates::VersionChecked ? 0.05f : 0.1f), kMaxProgress);
  AppService::Tracking().EventHomeLoadingState(
      state, static_cast<std::int32_t>(CappedRealTime() - loadingStartedAt));
  if (HomeLoadingScreen* screen = HomeLoadingScreen::instance()) screen->SetProgress(progress);
}

void HomeScene::OnFrame() {
  const bool isSessionReady = m_step == Step::Session && Session().isFullyReady();
  if (isSessionReady) CloseOutageMessage();
  // Banned players can't connect to the rooms, so a new connection means that the ban has ended.
  if (m_step == Step::Session && Session().banned &&
      Session().loadingState() == LoadingStates::ConnectedToMaster)
    return Session().Reset("HomeScene: the ban has ended");
  if (popupOpen) return;
  // Informs the player if loading takes too long, even while they return to a battle.
  if (!isSessionReady) {
    m_loadingTimeout.Update();
    if (m_loadingTimeout.HasExpired()) return OpenAlertPopup("CheckAlert");
  }
  if (m_step == Step::Checks) return;
  const AuthManager& auth = AuthManager::instance();
  if (auth.IsUnknownError) return ShowUnknownPopup(auth.UnknownReason);
  if (Session().banned) return ShowBanPopup();
  if (isSessionReady) GoToNextScene();
  if (m_step == Step::Session && m_debugLogTimer.TryTick()) WriteDebug();
}

void HomeScene::WriteDebug() const {
  const RoomClient& client = RoomClient::Instance();
  const int roomTime = World::Current().GetClock().RoomMilliseconds();
  Log(Format("debug {0}, {1}, {2} = ", m_step == Step::NextScene, popupOpen, Session().isFullyReady()) +
      Format("{0} + {1} + ", client.IsConnected(), static_cast<int>(client.ReachedServer())) +
      Format("{0} + {1} + {2}", client.IsReady(), roomTime, *isPlayerDataReady));
}

void HomeScene::GoToNextScene() {
  m_step = Step::NextScene;
  m_loadingTimeout.Restart();
  const auto load = [](const char* scene) { HomeLoadingScreen::instance()->LoadScene(scene); };
  const bool isNew = AuthManager::instance().IsNewUser ||
                     PlayerData::instance().player.nickname.size() < Constants::kMinNicknameLength;
  if (isNew && HasTemplate("scenes/TutorialScene")) return load("TutorialScene");
  Log("HomeScene:TryToRejoin");
  const std::string room = RejoinInfo::Room;
  Session().TryToRejoin(this, [=] {
    if (!room.empty()) PassBattleOutcomeToLobby(room);
    load("MainScene");
  });
}

/// Handles a battle to which the player couldn't return. If the server hasn't counted it, the lobby reports
/// that it was interrupted, or searches for a match again.
void HomeScene::PassBattleOutcomeToLobby(const std::string& room) {
  PlayerCache& changes = PlayerCache::instance();
  if (!changes.TryUseSavedResult(room))
    return lobbyBridge->Set(MissedBattleMessageKey, std::string(Texts::gameInterruptedText()));
  lobbyBridge->Set(SearchAgainKey, false);  // the battle had begun, so the lobby doesn't search again
  RejoinInfo::AnnounceMissedResult(*changes.lastHistory);
}

// ---- Messages and questions

/// Closes the message about the outage as soon as the server replies again. The player needn't press
/// anything.
Routine HomeScene::CloseOutageMessageWhenReachable() {
  constexpr float kPollIntervalSeconds = 3;
  // If the server replies to every request, something else has caused the delay. The message then stays open
  // for this many replies.
  constexpr int kMaxReplies = 10;
  int replyCount = 0;
  if (RoomClient::Instance().GetConnectError()) {  // the session itself keeps trying to connect
    co_await Until{[this] { return !m_outageMessage || !RoomClient::Instance().GetConnectError(); }};
    if (m_outageMessage) m_outageMessage->Close();
    co_return;
  }
  while (m_outageMessage) {
    const WebCall call =
        SendWebRequest(WebRequest::Get(*GlobalCommon::s3Endpoint + "/version/version_info",
                                       static_cast<float>(Constants::sendWebRequestTimeout)));
    co_await call;
    if (call.Reply().IsError()) {
      replyCount = kMaxReplies;  // the request failed, so the next successful one closes the message
    } else if (++replyCount > kMaxReplies && m_outageMessage) {
      co_return m_outageMessage->Close();
    }
    co_await Seconds{kPollIntervalSeconds};
  }
}

void HomeScene::OpenAlertPopup(const std::string& reason) {
  if (popupOpen) return;
  Track("OpenAlertPopup", {{"reason", reason}});
  ShowOfflineMessage([reason] { Session().LoadResetScene("HomeScene: OpenAlertPopup (" + reason + ")"); });
}

/// Closes the message about an outage without restarting the session. Called when the session has become
/// ready after all, or before another message opens.
void HomeScene::CloseOutageMessage() {
  if (!m_outageMessage) return;
  m_outageMessage->onClose.RemoveCodeHandlers();
  m_outageMessage->Close();
  m_outageMessage = nullptr;
  popupOpen = false;
}

void HomeScene::ShowOfflineMessage(std::function<void()> onClosed) {
  if (m_outageMessage)
    return m_outageMessage->onClose.Add(this, std::move(onClosed));  // the message is already open
  const AccountErrorCode refusal = AccountClient::Instance().LoginOrServiceError();
  if (refusal == AccountErrorCode::UpdateDue)
    return OpenAlert(Texts::versionCheckFail(), GameOutdatedText(), std::move(onClosed));
  if (refusal == AccountErrorCode::ServerOutdated)
    return OpenAlert(Texts::serverOutdatedTitle(), Texts::serverOutdatedText(), std::move(onClosed));
  // If the server runs inside the game, there is no connection or address to check.
  if (GlobalCommon::hasEmbeddedServer)
    return OpenAlert(Texts::requestFailed(), ConnectionProblemText(Texts::connectionProblemPopupText()),
                     std::move(onClosed));
  const bool isServerSilent = m_step == Step::Checks || !AccountClient::Instance().IsServerReachable();
  const std::string text = ConnectionProblemText(OfflineText(isServerSilent));
  OpenAlert(Texts::connectionProblemPopupTitle(), text, std::move(onClosed), [this](AlertPopup& popup) {
    m_outageMessage = &popup;
    StartRoutine(CloseOutageMessageWhenReachable(), m_reachabilityCheck);
  });
}

void HomeScene::SetSupportButton(AlertPopup& popup) {
  popup.SetConfirmButton(Texts::cs(), [] {
    AppService::CustomerSupport().OpenFAQs();
    AppService::UINotification().ClearCache(NotificationType::CustomerSupport, 0);
  });
}

void HomeScene::ShowUnknownPopup(const std::string& reason) {
  Track("ShowUnknownPopup", {{"reason", reason}});
  OpenAlert(
      Texts::unknownReason(), reason,
      [reason] { Session().Reset("HomeScene: ShowUnknownPopup(" + reason + ")"); }, SetSupportButton);
}

/// Shows the reason for the ban and when it ends. If it has already ended, restarts the session instead.
void HomeScene::ShowBanPopup() {
  const OnlineManager::Banned ban = *Session().banned;
  Track("ShowBanPopup", {{"reason", ban.reason}, {"until", ban.until}});
  const bool isPermanent = ban.until == "Indefinite";
  if (!isPermanent && TimeHelper::ToDateTime(ban.until) <= TimeHelper::UtcNow())
    return Session().Reset("HomeScene: ShowBanPopup (1)");
  const std::string until = Format(Texts::untilFormat(), ban.until + " UTC");
  const std::string text = isPermanent ? ban.reason : ban.reason + "\n(" + until + ")";
  // The general advice of the support desk doesn't help against a ban.
  const std::string help = Format("{0}\n({1})\n\n{2}", ban.reason,
                                  isPermanent ? Texts::bannedForeverText() : until, Texts::banAppealText());
  OpenAlert(
      Texts::banned(), text, [] { Session().Reset("HomeScene: ShowBanPopup (2)"); },
      [help](AlertPopup& popup) {
        popup.SetConfirmButton(Texts::cs(), [help] { AlertPopup::Open(Texts::cs(), help); });
      });
}

/// Asks the player how to continue, because their account doesn't exist. If `provider` is set, offers to sign
/// in with that provider. Otherwise, or if the player declines, offers a new account or another attempt.
void HomeScene::AskForAccount(std::optional<Authtypes> provider) {
  if (provider) {
    const std::string text = Format(Texts::configPopupAlertLink2BodyFormat(), GetLinkTarget(*provider));
    return Ask({.title = Texts::configPopupAlertLink2Title(),
                .text = text,
                .onYes = [=] { AuthManager::instance().SignInWith(*provider); },
                .onNo = [this] { AskForAccount({}); }});
  }
  Ask({.title = Texts::accountMissing_title(),
       .text = Texts::accountMissing_text(),
       .yes = Texts::accountMissing_anew(),
       .no = Texts::accountMissing_again(),
       .onYes = [] { AuthManager::instance().SignInOrCreateAccount(); },
       .onNo = [] { Session().InitAuth(false); }});
}

void HomeScene::Ask(const Question& question) {
  CloseOutageMessage();
  popupOpen = true;
  const auto fill = [&](YesNoPopup& popup) {
    const auto saidYes = std::make_shared<bool>(false);
    popup.SetPopup(question.title, question.text, question.yes, question.no);
    popup.onYes.Add(&popup, [saidYes] { *saidYes = true; });
    popup.onClose.Add(this, [=, this, onYes = question.onYes, onNo = question.onNo] {
      popupOpen = false;
      m_loadingTimeout.Restart();
      *saidYes ? onYes() : onNo();
    });
  };
  OpenPopup<YesNoPopup>(fill, CanvasSortingOrder() + 10);  // in front of the title screen
}

void HomeScene::OpenAlert(std::string_view title, std::string_view text, std::function<void()> onClosed,
                          std::function<void(AlertPopup&)> fill) {
  CloseOutageMessage();
  popupOpen = true;
  OpenPopup<AlertPopup>(
      [&](AlertPopup& popup) {
        popup.SetTitle(title);
        popup.SetText(text);
        if (fill) fill(popup);
        popup.onClose.Add(this, [this, onClosed = std::move(onClosed)] {
          popupOpen = false;
          m_outageMessage = nullptr;
          m_loadingTimeout.Restart();
          onClosed();
        });
      },
      CanvasSortingOrder() + 10);  // in front of the title screen
}

StartCheckDialogs HomeScene::CreateDialogs() {
  const Ref<HomeScene> self = this;
  const auto withCheckDelay = [self](StartCheckDialogs::Action action) {
    return [self, action = std::move(action)] {
      self->DelayNextCheck();
      action();
    };
  };
  return {.alert =
              [=](std::string_view title, std::string_view text, StartCheckDialogs::Action onClosed) {
                self->OpenAlert(title, text, withCheckDelay(std::move(onClosed)));
              },
          .showOfflineMessage =
              [self](StartCheckDialogs::Action onClosed) { self->ShowOfflineMessage(std::move(onClosed)); },
          .ask =
              [=](std::string_view title, std::string_view text, StartCheckDialogs::Action onYes,
                  StartCheckDialogs::Action onNo) {
                self->Ask({title, text, {}, {}, withCheckDelay(std::move(onYes)), std::move(onNo)});
              }};
}

}  // namespace Viza
