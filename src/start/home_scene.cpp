#include "start/home_scene.h"

#include "core/app_service.h"
#include "core/content/version_checker.h"
#include "core/content/wave_info_cache.h"
#include "core/images/cloud_sprite_cache.h"
#include "core/kits/tracking_manager.h"
#include "core/loading/home_loading_screen.h"
#include "core/popups/alert_popup.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/screen_off_time_controller.h"
#include "core/sound/background_music.h"
#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/outcome.h"
#include "online/accounts/account_client.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"
#include "rules/global_common.h"
#include "rules/title_data.h"
#include "start/loader.h"
#include "texts/localization_manager.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(HomeScene);

using SceneType = ScreenOffTimeController::SceneType;

void HomeScene::OnCreated() {
  BaseScene::OnCreated();
  ScreenOffTimeController::OnSceneCreated(SceneType::HomeScene);
}
void HomeScene::OnStarted() {
  m_startTime = World::Current().GetClock().RealTime();
  Start(StartUp());
}
void HomeScene::OnDestroyed() {
  ScreenOffTimeController::OnSceneDestroyed(SceneType::HomeScene);
  BaseScene::OnDestroyed();
}

Routine HomeScene::StartUp() {
  AppService::Tracking().Event("Loading_Screen_seen");
  for (int i = 0; i < waitLoadingScreenFrames; ++i) co_await NextFrame{};
  if (!Loader::Loaded()) Instantiate(loader.name);
  HomeLoadingScreen* screen = HomeLoadingScreen::instance();
  screen->StartShowHints();
  Start(PlayMusic());

  Report(LoadingStates::Initializing);
  screen->SetProgress(0.1f);
  co_await Pass(std::make_shared<VersionChecker>(Dialogs()));
  Report(LoadingStates::VersionChecked);
  screen->SetProgress(0.2f);
  co_await Pass(std::make_shared<RevisionChecker>(Dialogs()));
  AppService::Tracking().Event("revision_checked");
  screen->SetProgress(0.3f);
  co_await SignIn();
  screen->SetProgress(0.65f);
  screen->LoadScene("MainScene");
}

Routine HomeScene::PlayMusic() {
  co_await Until{[] { return HomeLoadingScreen::instance()->StartMusic(); }};
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->PlayMusic("Main");
}

void HomeScene::Report(LoadingStates state) {
  const float seconds = World::Current().GetClock().RealTime() - m_startTime;
  AppService::Tracking().EventHomeLoadingState(state, static_cast<std::int32_t>(seconds));
}

Routine HomeScene::Pass(std::shared_ptr<StartCheck> check) {
  while (!check->HasPassed()) co_await check->Check(true);
}

static void LogIn(std::function<void()> onSuccess, std::function<void()> onError) {
  AccountClient::Instance().Send(
      LoginWithCustomID{.CustomId = Application::current->deviceId,
                        .CreateAccount = true,
                        .InfoRequestParameters = AuthManager::InfoRequestParams},
      [onSuccess](const LoginResult& login) {
        AuthManager::instance().OnLoginSuccess(login);
        onSuccess();
      },
      [onError](const AccountError& error) {
        LogError("Sign-in failed: " + error.GenerateErrorReport());
        onError();
      });
}

/// A known account is only brought up to date.
static void Register(std::function<void()> onSuccess, std::function<void()> onError) {
  JsonObject language;
  language.Add("Language", std::to_string(static_cast<int>(LocalizationManager::CurrentSystemLanguage())));
  PlayFabCommunicator::ExecuteCloudScript(
      {PlayerData::Registered() ? "validate" : "register"}, std::move(language),
      [onSuccess](const JsonObject&) { onSuccess(); }, std::move(onError));
}

static void ReadRecord(std::function<void()> onSuccess, std::function<void()> onError) {
  AuthManager::instance().RefreshPlayerData(std::move(onSuccess), std::move(onError));
}

Routine HomeScene::SignIn() {
  co_await Insist(LogIn);
  Report(LoadingStates::PlayFabLoginSuccess);
  co_await Insist(PlayFabCommunicator::LoadTitleData);
  co_await Insist(Register);
  co_await Insist(ReadRecord);
  isPlayerDataReady = true;
  AuthManager::instance().InvokePlayerDataChanged();
  PlayerData::UpdatePushToken();
  if (TitleData::instance().dungeon().activated) WaveInfoCache::instance()->Preload();
  CloudSpriteCache::instance()->Preloading(GlobalCommon::Theme::Preloadings);
}

Routine HomeScene::Insist(Step step) {
  while (true) {
    const Outcome outcome;
    step(outcome.Success(), outcome.Failure());
    co_await outcome;
    if (outcome.Succeeded()) co_return;
    co_await AskToRetry();
  }
}

Routine HomeScene::AskToRetry() {
  const Outcome again;
  OpenAlert(Texts::connectionProblemPopupTitle(), Texts::connectionProblemPopupText(), again.Success());
  co_await again;
}

// ---- Dialogs, above the title screen

int HomeScene::DialogOrder() const { return CanvasSortingOrder() + 10; }

void HomeScene::OpenAlert(std::string_view title, std::string_view text, std::function<void()> onClosed) {
  OpenPopup<AlertPopup>(
      [&](AlertPopup& popup) {
        popup.SetTitle(title);
        popup.SetText(text);
        popup.onClose.Add(&popup, std::move(onClosed));
      },
      DialogOrder());
}

StartCheckDialogs HomeScene::Dialogs() {
  const Ref<HomeScene> self = this;
  return {.alert =
              [self](std::string_view title, std::string_view text, StartCheckDialogs::Action onClosed) {
                self->OpenAlert(title, text, std::move(onClosed));
              },
          .ask =
              [self](std::string_view title, std::string_view text, StartCheckDialogs::Action onYes,
                     StartCheckDialogs::Action onNo) {
                const auto fill = [&](YesNoPopup& popup) {
                  const auto saidYes = std::make_shared<bool>(false);
                  popup.SetPopup(title, text);
                  popup.onYes.Add(&popup, [saidYes] { *saidYes = true; });
                  popup.onClose.Add(&popup, [=] { *saidYes ? onYes() : onNo(); });
                };
                self->OpenPopup<YesNoPopup>(fill, self->DialogOrder());
              }};
}

}  // namespace Viza
